/*
 * Draws a small town with CPlayfield and compares the result with a textbook drawing, then tests
 * what depends on the drawn picture: picking a cell by pixel, switching object lights, and saving
 * and restoring the lights of a zone. BuildTown takes the steps in order, first the block index,
 * then the shading, then the picture, and tests that change lights compare copies of the picture.
 * The tests at the end need no town; they cover the light palette, the loading of tile sets and
 * the cells marked as being on the screen.
 */
#include "map/Playfield.h"
#include "Fuzz.h"
#include "TileSet.h"
#include "map/ScreenMarks.h"
#include "support/DisplayFixture.h"
#include "support/NoUnits.h"
#include "support/SeenCells.h"
#include "support/SmallTown.h"
#include "support/TextbookPlayfield.h"

namespace
{

class PlayfieldTest : public DisplayFixture
{
protected:
    PlayfieldTest() { EXPECT_TRUE(SmallTown::SetUp(m_Playfield, 1)); }

    // Can be called again to change the shading. Object lights built earlier are lost by it and
    // have to be built anew.
    void BuildTown(const ZoneShading& shading)
    {
        m_Playfield.BuildBlockIndex();
        m_Playfield.BuildRegionShading(shading);
        m_Playfield.RenderPlayfield();
    }
    std::vector<uint16_t> Picture() const
    {
        // The view points into the playfield's own pixels, so they are copied; otherwise two
        // pictures taken at different times would compare equal.
        const PixelView view = m_Playfield.Picture();
        return {view.pixels, view.pixels + PLAYFIELD_WIDTH * PLAYFIELD_DEPTH};
    }

    // The order of these members matters: the map is constructed with the host and the playfield
    // with the map.
    NoUnits m_Host;
    ZoneMap m_Map{m_Host};
    CPlayfield m_Playfield{m_Map};
};

TEST_F(PlayfieldTest, EqualsTheTextbook)
{
    for (const ZoneShading& shading : {SmallTown::DAY, SmallTown::NIGHT,
             ZoneShading{.shadeLevel = -1, .waterLevel = 7, .shadeHigh = {15, 3, 9}, .waterHigh = {9, 9, 9}}})
    {
        SmallTown::Fill(m_Map.grid, 1);
        // The textbook gets the grid and the tiles but none of the lights or blocks that the
        // playfield works out, so a mistake there cannot slip into the expected picture.
        TextbookPlayfield textbook(m_Map.grid, m_Playfield.tiles);
        textbook.BuildBlocks();
        textbook.BuildLights(shading);
        textbook.Draw();
        BuildTown(shading);
        EXPECT_TRUE(textbook.Equals(m_Playfield));
        EXPECT_TRUE(textbook.WaterEquals(m_Map.occupancy));
        EXPECT_TRUE(textbook.PictureEquals(m_Playfield.Picture()));
    }
}

TEST_F(PlayfieldTest, FindsTheCellThatIsSeenAtAPixel)
{
    BuildTown(SmallTown::DAY);
    const std::vector<CellPoint> seen = FindSeenCells(m_Playfield);
    // Mismatches are counted so that a fault gives one failure instead of one for each pixel.
    // Where nothing is seen, both sides are expected to hold a default CellPoint.
    int wrong = 0;
    constexpr int TOP = 24, BOTTOM = PLAYFIELD_DEPTH - BLOCK_DEPTH; // nothing is drawn below
    for (int y = TOP; y < BOTTOM; y++)
        for (int x = 0; x < PLAYFIELD_WIDTH; x++)
            wrong +=
                m_Playfield.PickPlayfieldPixel(x, y).value_or(CellPoint{}) != seen[x + y * PLAYFIELD_WIDTH];
    EXPECT_EQ(wrong, 0);
    EXPECT_FALSE(m_Playfield.PickPlayfieldPixel(1000, 0));
    EXPECT_FALSE(m_Playfield.PickPlayfieldPixel(-1, 1000));
    EXPECT_FALSE(m_Playfield.PickPlayfieldPixel(1000, PLAYFIELD_DEPTH));
}

TEST_F(PlayfieldTest, SwitchesTheLightOfAnObject)
{
    BuildTown(SmallTown::DAY);
    const auto dark = Picture();
    const CellPoint inSight{65, 60, SmallTown::GROUND + 3};

    EXPECT_EQ(m_Playfield.BuildObjectLight(7, {2, 2, 5}, 3, 15, 15, 8), 0) << "out of sight";
    // A light that reached nothing cannot be switched on, and OBJECT_LIGHTS is one past the last
    // valid number.
    EXPECT_FALSE(m_Playfield.SetObjectLight(7, true));
    EXPECT_FALSE(m_Playfield.SetObjectLight(OBJECT_LIGHTS, true));

    const int reached = m_Playfield.BuildObjectLight(7, inSight, 3, 15, 15, 8);
    EXPECT_GT(reached, 50);
    EXPECT_GT(reached, m_Playfield.BuildObjectLight(8, inSight, 1, 15, 15, 8));
    const int lights = m_Playfield.lights.Count();
    // Building the same light again must find its colours in the palette. If it added them anew,
    // repeated calls would fill the palette up.
    EXPECT_EQ(m_Playfield.BuildObjectLight(7, inSight, 3, 15, 15, 8), reached);
    EXPECT_EQ(m_Playfield.lights.Count(), lights);

    EXPECT_TRUE(m_Playfield.SetObjectLight(7, true));
    const auto lit = Picture();
    EXPECT_NE(lit, dark);
    EXPECT_TRUE(m_Playfield.SetObjectLight(7, false));
    // Switching off has to change the picture at once, but equality with the first picture is
    // demanded after a full render.
    EXPECT_NE(Picture(), lit);
    m_Playfield.RenderPlayfield();
    EXPECT_EQ(Picture(), dark);
}

TEST_F(PlayfieldTest, ARevisitedZoneLooksAsItWasLeft)
{
    BuildTown(SmallTown::NIGHT);
    const auto before = Picture();
    const auto levelLight = m_Playfield.lights.Get(m_Playfield.levelLights[SmallTown::GROUND]);
    m_Playfield.BuildObjectLight(3, {65, 60, SmallTown::GROUND + 3}, 4, 15, 15, 15);
    // The light is on while the file is written, yet the restored picture must equal the one taken
    // before it was built: object lights do not come back with the file.
    m_Playfield.SetObjectLight(3, true);
    const std::vector<uint8_t> file = m_Playfield.WriteLights();
    const auto water = [this]
    {
        std::vector<std::pair<int, bool>> columns;
        for (const OccupancyCell& column : m_Playfield.map.occupancy.cells)
            columns.emplace_back(column.waterLevel, column.waterEdge);
        return columns;
    };
    const auto waterBefore = water();
    EXPECT_TRUE(m_Playfield.hasWaterLevels);
    EXPECT_EQ(file.size(), 16384 * 5 + 2 * m_Playfield.blocks.All().size() + LEVEL_CELLS);

    // Day shading replaces the lights and the water, so that ReadLights has something to restore.
    BuildTown(SmallTown::DAY);
    m_Playfield.BuildBlockIndex();
    EXPECT_FALSE(m_Playfield.SetObjectLight(3, true));
    EXPECT_TRUE(m_Playfield.ReadLights(file, SmallTown::NIGHT));
    m_Playfield.RenderPlayfield();
    EXPECT_EQ(Picture(), before);
    EXPECT_EQ(water(), waterBefore);
    EXPECT_EQ(m_Playfield.lights.Get(m_Playfield.levelLights[SmallTown::GROUND]), levelLight);

    EXPECT_FALSE(m_Playfield.ReadLights(std::span(file).first(100000), SmallTown::NIGHT));
    FuzzReader(file, 20,
        [&](const std::vector<uint8_t>& bytes)
        {
            m_Playfield.ReadLights(bytes, SmallTown::NIGHT);
            m_Playfield.RenderPlayfield();
        });
}

TEST(LightPalette, KeepsWhatItHoldsWhenFull)
{
    // Spreads the bits of i over four factors, so different numbers below 65536 give different
    // lights: 12345 is 0x3039 and becomes 9, 3, 0 and 3.
    const auto light = [](int i)
    {
        return LightFactors{
            uint8_t(i & 15), uint8_t(i >> 4 & 15), 0, 0, 0, 0, 0, uint8_t(i >> 8 & 15), uint8_t(i >> 12)};
    };
    LightPalette palette;
    for (int i = 0; i < LightPalette::SIZE; i++)
        ASSERT_EQ(palette.FindOrAddLight(light(i)), i + 1);
    // Entries are numbered from 1, which leaves 0 to say that there is no room. A light that is
    // already stored is still found in a full palette.
    EXPECT_EQ(palette.FindOrAddLight(light(LightPalette::SIZE)), 0);
    EXPECT_EQ(palette.FindOrAddLight(light(12345)), 12346);
}

TEST_F(DisplayFixture, LoadsTileSetsOfUpTo1024Tiles)
{
    const auto put = [&](std::vector<uint8_t> bytes) { PutFile("data/GraphicData.til", bytes); };
    Picture brick(TILE_WIDTH, TILE_HEIGHT);
    std::ranges::fill(brick.pixels, uint16_t{0x1234});
    Picture post = brick;
    for (int y = 0; y < TILE_HEIGHT; y++)
        for (int x = 0; x < TILE_WIDTH; x++)
            if (x < 28 || x > 35)
                post.Set(x, y, TRANSPARENT_PIXEL);

    std::vector<Picture> set(MAX_TILES, Picture(TILE_WIDTH, TILE_HEIGHT));
    set[2] = brick;
    set[1023] = post;
    put(WriteTileSet(set));
    auto tiles = std::make_unique<TileStore>();
    ASSERT_TRUE(tiles->Load("GraphicData.til"));
    EXPECT_EQ(tiles->OpaqueTriangles(2), 0xFFFF);
    EXPECT_EQ(tiles->VisibleTriangles(3), 0);
    // There is one bit for each of the 16 triangles of a tile. The post, eight pixels wide,
    // touches ten of them and fills none, so all its opaque bits are 0.
    EXPECT_EQ(tiles->VisibleTriangles(1023), 0b1101'1001'1001'1011);
    EXPECT_EQ(tiles->OpaqueTriangles(1023), 0);
    EXPECT_EQ(tiles->Pixels(2 * TILE_TRIANGLES)[0], 0x1234);

    set.push_back(brick);
    put(WriteTileSet(set));
    EXPECT_FALSE(tiles->Load("GraphicData.til"));
    EXPECT_FALSE(tiles->Load("missing.til"));
    EXPECT_EQ(tiles->OpaqueTriangles(2), 0xFFFF) << "a bad file leaves the tiles as they were";

    // The last tile may end early.
    std::vector<uint8_t> file = WriteTileSet({set.data(), 3});
    file.resize(file.size() - 200 * 2);
    // The header's length must match the shortened file. A tile has 4096 bytes, or 2048 pixels,
    // which is 128 for each triangle. Without the last 200 pixels the final triangle is gone and
    // the one before lacks 72, so bit 15 is not visible and bits 14 and 15 are not opaque.
    const uint32_t size = 3 * 4096 - 200 * 2;
    std::copy_n(reinterpret_cast<const uint8_t*>(&size), 4, file.begin() + 4);
    put(file);
    ASSERT_TRUE(tiles->Load("GraphicData.til"));
    EXPECT_EQ(tiles->VisibleTriangles(2), 0x7FFF);
    EXPECT_EQ(tiles->OpaqueTriangles(2), 0x3FFF);
    EXPECT_EQ(tiles->VisibleTriangles(1023), 0);
}

TEST(ScreenMarks, OpenWhatLiesOnThePicture)
{
    MapGrid grid;
    MarkCellsOnScreen(grid);
    struct
    {
        int x, y, z, passage;
    } const cases[] = {{55, 55, 2, 1}, {0, 0, 0, 0}, {129, 129, 25, 0}, {19, 20, 0, 0}, {20, 20, 0, 1},
        {20, 20, 1, 0}, {88, 88, 0, 1}, {89, 89, 0, 1}, {89, 90, 0, 0}, {89, 90, 1, 1}, {94, 55, 0, 1},
        {95, 55, 0, 0}, {55, 96, 0, 1}, {55, 97, 0, 0}};
    // The cases come in pairs on both sides of an edge. Height moves a cell up the picture: at the
    // top (20, 20) drops out when raised to level 1, at the bottom (89, 90) comes in.
    for (const auto& [x, y, z, passage] : cases)
        EXPECT_EQ(grid.At(x, y, z).passage, passage) << x << ' ' << y << ' ' << z;

    for (int x = 50; x < 60; x++)
    {
        grid.SetCellFlag(x, 55, 3, true);
        grid.SetCellFlag(x, 55, 9, true);
        for (int y = 0; y < 9; y++)
            grid.SetCellFlag(x - 50, y, 12, true); // out of sight
    }
    // Levels 3 and 9 have ten flagged cells each and the lower one wins; the answer is the level
    // above that floor. The larger patch at level 12 must not count.
    EXPECT_EQ(FindMainLevel(grid), 4);
}

} // namespace
