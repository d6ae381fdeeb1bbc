/*
 * Paints sprites of one colour over a small town and compares the screen with what the map and its
 * walls predict. A test chooses a place with FreeCells, centres the view on it with LookAt, adds a
 * sprite with MakePicture, and lets StepSprites take it in before Paint draws it. The map,
 * sprites, playfield and view belong to the fixture, so changes to the map or the camera carry on
 * through the rest of a test.
 */
#include "TownFixture.h"
#include "services/GameFlags.h"
#include "support/SeenCells.h"

#include <gmock/gmock.h>

#include <random>

namespace
{
class Compositor : public TownFixture
{
protected:
    // A cell that can be seen in the middle of the view, with nothing in it.
    std::vector<CellPoint> FreeCells(int count)
    {
        // The fixed seed gives the same cells in each run. A cell may come twice.
        std::mt19937 random(7);
        std::vector<CellPoint> cells;
        while (static_cast<int>(cells.size()) < count)
        {
            const CellPoint cell{
                static_cast<int>(20 + random() % 90), static_cast<int>(20 + random() % 90), 6};
            const ScreenPoint at = WorldToPlayfield(CellCentre(cell.x), CellCentre(cell.y), 96);
            // The distance from the left and upper edges leaves room for the 320 and 240 that
            // LookAt subtracts.
            if (at.x > 400 && at.x < 2100 && at.y > 400 && at.y < 1800 &&
                m_Map.grid.At(cell.x, cell.y, cell.z).tile == 0)
                cells.push_back(cell);
        }
        return cells;
    }
    // Puts the centre of the cell's floor at 320, 240 on the screen. Pictures begin 32 pixels to
    // its right, hence the 352 in the tests.
    void LookAt(const CellPoint& cell)
    {
        const ScreenPoint at = WorldToPlayfield(FloorCentre(cell));
        m_View.camera = {at.x - 320, at.y - 240};
    }
};

TEST_F(Compositor, HidesExactlyWhatWallsInFrontCover)
{
    constexpr int WIDTH = 50, HEIGHT = 70;
    int hidden = 0;
    for (const CellPoint& cell : FreeCells(40))
    {
        LookAt(cell);
        const int slot = MakePicture({.position = FloorCentre(cell), .cell = cell}, WIDTH, HEIGHT, 0x1234);
        m_Sprites.StepSprites(0);
        ShowMap();
        // The map without the sprite is the start of the expected picture; the sprite's colour is
        // then put in wherever no wall covers it.
        std::vector<uint16_t> expected = ScreenPixels();
        std::vector<bool> covered(expected.size());
        for (int y = cell.y; y < std::min(cell.y + 30, MAP_DEPTH); y++)
            for (int x = cell.x; x < std::min(cell.x + 30, MAP_WIDTH); x++)
                for (int z = cell.z; z < MAP_LEVELS && (x > cell.x || y > cell.y); z++)
                    EachPixelOfCell(m_Playfield, {x, y, z},
                        [&](int column, int row)
                        {
                            // The pixels come in coordinates of the whole playfield and are moved
                            // into the view.
                            column -= m_View.camera.x;
                            row -= m_View.camera.y;
                            if (column >= 0 && column < 640 && row >= 0 && row < 480)
                                covered[column + row * 640] = true;
                        });
        for (int y = 240; y < 240 + HEIGHT; y++)
            for (int x = 352; x < 352 + WIDTH; x++)
                if (covered[x + y * 640])
                    hidden++;
                else
                    expected[x + y * 640] = 0x1234;
        Paint();
        EXPECT_TRUE(ScreenPixels() == expected) << cell.x << " " << cell.y;
        // Without a useful cell, the position alone must lead to the same walls and the same
        // picture.
        m_Sprites.Slot(slot).occlusionCell = {0, 0, 0};
        Paint();
        EXPECT_TRUE(ScreenPixels() == expected) << "found by its position";
        m_Sprites.RemoveSprite(slot);
    }
    // Keeps the test from passing with hardly anything hidden: more than 2000 of the 40 * 3500
    // sprite pixels must lie behind walls.
    EXPECT_GT(hidden, 2000);
}

TEST_F(Compositor, ShowsLargeFramesWholeAndCutsThemAtTheScreen)
{
    const CellPoint cell = FreeCells(1)[0];
    LookAt(cell);
    // The picture's upper left corner was at 352, 240, so this shift brings it to 0, 0, where 640
    // by 480 pixels fill the screen exactly.
    m_View.camera = {m_View.camera.x + 352, m_View.camera.y + 240};
    const int slot = MakePicture({.position = FloorCentre(cell), .cell = {129, 129, 25}}, 640, 480, 0x1234);
    m_Sprites.StepSprites(0);
    Paint();
    EXPECT_EQ(std::ranges::count(ScreenPixels(), 0x1234), 640 * 480);
    // At 700 the picture lies wholly beside the screen, at 630 only ten columns are left. Each
    // move is undone afterwards, so the distances do not add up.
    for (const int move : {-700, -630, -100, 100, 470, 630, 700})
    {
        m_View.camera.x += move;
        m_View.camera.y += move / 2;
        m_Sprites.PrepareView(m_View);
        m_Sprites.DrawAll(m_View, m_Hits);
        m_View.camera.x -= move;
        m_View.camera.y -= move / 2;
    }
    // Nothing of all that is left for the next frame.
    EXPECT_EQ(
        std::count(m_Playfield.Scratch(), m_Playfield.Scratch() + 640 * 480, TRANSPARENT_PIXEL), 640 * 480);
    m_Sprites.RemoveSprite(slot);
}

TEST_F(Compositor, LightsFramesLikeTheirFloor)
{
    // Nothing but grass.
    const std::span<MapCell> cells = m_Map.grid.EditAll();
    // Cells are stored level by level, so all indices below (GROUND + 1) * LEVEL_CELLS are the
    // ground and what lies under it.
    for (int i = 0; i < MAP_CELLS; i++)
        cells[i] = {
            .tile = i < (SmallTown::GROUND + 1) * LEVEL_CELLS ? uint16_t{SmallTown::GRASS} : uint16_t{0}};
    // The index and the shading have to be built anew once the cells have changed.
    m_Playfield.BuildBlockIndex();
    m_Playfield.BuildRegionShading(SmallTown::NIGHT);
    const CellPoint cell = FreeCells(1)[0];
    LookAt(cell);
    // Cars count from four levels further down.
    for (const auto& [spriteClass, level] : {std::pair{int{EVENT_CLASS_NONE}, 6}, {1, 10}})
    {
        const int slot = MakePicture(
            {.position = FloorCentre(cell), .spriteClass = spriteClass, .cell = {129, 129, level}}, 30, 30,
            0x8410);
        m_Sprites.Slot(slot).wallMode = 0;
        m_Sprites.StepSprites(0);
        Paint();
        const Rgb unlit = PixelToRgb16(0x8410), lit = PixelToRgb16(*BackBuffer().At(367, 268));
        // Night halves the red and leaves three quarters of the blue. The tolerance of 8 is one
        // step of a five-bit colour.
        EXPECT_NEAR(lit.red, unlit.red / 2, 8);
        EXPECT_NEAR(lit.blue, unlit.blue * 3 / 4, 8);
        m_Sprites.RemoveSprite(slot);
    }
}

TEST_F(Compositor, LeavesWhatStaysInThePictureOfTheMapOnce)
{
    const CellPoint cell = FreeCells(1)[0];
    LookAt(cell);
    const int slot = MakePicture({.position = FloorCentre(cell), .cell = {129, 129, 25}}, 20, 20);
    m_Sprites.Slot(slot).fadeLevel = BLEND_HALF;
    m_Sprites.Slot(slot).alwaysProcess = true;
    // Reads the picture of the map, not the screen, at a point 8 columns and 10 rows inside the
    // sprite.
    const auto pictured = [&]
    { return *m_Playfield.Picture().At(m_View.camera.x + 360, m_View.camera.y + 250); };

    const uint16_t before = pictured();
    // The sprite must go into the map's picture even while drawing is suppressed.
    g_bSuppressDrawing = true;
    m_Sprites.StepSprites(0);
    g_bSuppressDrawing = false;
    const uint16_t after = pictured();
    EXPECT_NE(after, before);
    // A half blend laid on twice would change the pixel again, so neither a further step nor Paint
    // may repeat it.
    m_Sprites.StepSprites(1);
    EXPECT_EQ(pictured(), after);
    Paint();
    EXPECT_EQ(*BackBuffer().At(360, 250), after);

    // Rendering the playfield wipes the sprite out of the picture; the next step has to notice
    // this and put it back.
    m_Playfield.RenderPlayfield();
    EXPECT_EQ(pictured(), before);
    m_Sprites.StepSprites(2);
    EXPECT_EQ(pictured(), after);
}
} // namespace
