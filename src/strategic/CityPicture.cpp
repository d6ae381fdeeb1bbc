/*
 * Paints the city map into one pixel buffer, layer upon layer, then derives two things from it and
 * the campaign: the cells where brood is new, and a small map with one colour per cell. The order
 * in DrawCityMap matters, because tiles are blended with the ground beneath them, brood lies on
 * top, and shrinking needs the finished picture. The brood states of the last drawing are kept for
 * comparison with the next.
 */
#include "strategic/CityPicture.h"

#include "campaign/Brood.h"
#include "campaign/City.h"
#include "display/Drawing2D.h"
#include "display/FrameBlits.h"
#include "display/PixelFormat.h"
#include "display/blit/BlitterTable.h"
#include "strategic/CityView.h"
#include "strategic/HqGraphics.h"

#include <algorithm>
#include <string>

namespace
{

// The right and lower bounds are inclusive, hence the - 1.
constexpr ClipRect WHOLE_CITY{0, 0, CITY_PICTURE_WIDTH - 1, CITY_PICTURE_HEIGHT - 1};

// Goes column by column, so lists filled through it are ordered by x, then y.
template <class Function> void ForEachCell(Function function)
{
    for (int x = 0; x < CITY_WIDTH; x++)
        for (int y = 0; y < CITY_HEIGHT; y++)
            function(CityCell{x, y});
}

// Each channel becomes the lighter of tile and ground.
void LightenCell(const SpriteFrame& tile, const PixelView& place)
{
    // Tile and place may differ in size, so the smaller one counts. The blitter takes the gaps
    // between rows in bytes, at two bytes a pixel: a tile 40 wide on a place 32 wide skips 16
    // bytes after each row of the tile.
    const int width = std::min(tile.Width(), place.width);
    g_BlitterTable.BlitSpriteLighten16Bit2BPP(tile.Pixels(), width, std::min(tile.Height(), place.height),
        2 * (tile.Width() - width), place.pixels, place.pitch - 2 * width);
}

// A block of houses for a city without pictures; nothing where there are no streets.
void DrawPlainTile(CityCell cell, const PixelView& place)
{
    const LevelType streets = CityTileClass(cell);
    if (streets == LEVEL_SEWERS)
        return;
    // Gives six shades from 60 to 110. Class 7, for example, has remainder 1 and becomes 70, with
    // blue at 90.
    const int light = 60 + 10 * (streets % 6);
    FillRect16(3, 3, CITY_CELL - 6, CITY_CELL - 6, RgbToPixel16(light, light, light + 20), place);
}

} // namespace

PixelView CityPicture::View()
{
    // Once the buffer has its size, resizing leaves the pixels alone, so each step paints over
    // what the steps before it left.
    m_Pixels.resize(size_t{CITY_PICTURE_WIDTH} * CITY_PICTURE_HEIGHT);
    return {m_Pixels.data(), CITY_PICTURE_WIDTH, CITY_PICTURE_HEIGHT, 2 * CITY_PICTURE_WIDTH};
}

void CityPicture::DrawCityMap(const HqGraphics& graphics, int skin)
{
    DrawGround(graphics, skin);
    DrawTiles(graphics);
    DrawBrood(graphics);
    NoteNewBrood();
    Shrink();
}

// The skin is an index into both tables and must be 0, 1 or 2. Skin 0 has no ground picture and
// keeps the plain fill.
void CityPicture::DrawGround(const HqGraphics& graphics, int skin)
{
    constexpr const char* GROUNDS[] = {nullptr, "trans", "brood"};
    constexpr const char* HIGHLIGHTS[] = {"norm hilite", "trans hilite", "brood hilite"};
    const std::string folder = "Sprites/Map tiles/tileable/";

    const PixelView picture = View();
    // Also wipes the previous drawing, which the buffer still holds.
    FillRect16(0, 0, picture.width, picture.height, RgbToPixel16(35, 8, 8), picture);
    // The name is put together only where there is one. Copies that reach beyond the right or
    // lower edge are cut off by the clip rectangle.
    if (const SpriteFrame* const ground = GROUNDS[skin] ? graphics.Load(folder + GROUNDS[skin]) : nullptr)
        for (int x = 0; x < picture.width; x += ground->Width())
            for (int y = 0; y < picture.height; y += ground->Height())
                BlitFrameToBuffer(x, y, ground, WHOLE_CITY, picture);
    const SpriteFrame* const highlight = graphics.Load(folder + HIGHLIGHTS[skin]);
    ForEachCell(
        [&](CityCell cell)
        {
            if (g_lpCampaign->m_Highlights[cell])
                BlitFrameToBuffer(CITY_CELL * cell.x, CITY_CELL * cell.y, highlight, WHOLE_CITY, picture);
        });
}

void CityPicture::DrawTiles(const HqGraphics& graphics)
{
    const PixelView picture = View();
    ForEachCell(
        [&](CityCell cell)
        {
            const PixelView place =
                picture.Part(CITY_CELL * cell.x, CITY_CELL * cell.y, CITY_CELL, CITY_CELL);
            const SpriteFrame* const tile = graphics.CityTile(g_lpCampaign->m_Tiles[cell]);
            // LightenCell reads plain rows of pixels, so a run-length tile is treated like a
            // missing one.
            if (tile && !tile->IsRunLength())
                LightenCell(*tile, place);
            else
                DrawPlainTile(cell, place);
        });
}

void CityPicture::DrawBrood(const HqGraphics& graphics)
{
    constexpr int NEST = 4; // the middle of the nine parts
    const PixelView picture = View();
    ForEachCell(
        [&](CityCell cell)
        {
            int state = g_lpCampaign->m_BroodGrid[cell];
            const bool isLair = state >= LAIR_GROWN && state <= LAIR_MATURE;
            // Brood that is no lair forms a pattern of three by three cells: cell 4, 5 takes part
            // 1 + 3 * 2 = 7. A lair shows the middle part wherever it lies.
            const int part = isLair ? NEST : cell.x % 3 + 3 * (cell.y % 3);
            // Shifts the lair states so that LAIR_GROWN becomes 2, which lets lairs and other
            // brood share the pictures 2 to 4. Other states draw nothing.
            state -= isLair ? LAIR_GROWN - 2 : 0;
            if (state < 2 || state > 4)
                return;
            const int x = CITY_CELL * cell.x;
            const int y = CITY_CELL * cell.y;
            // Without a picture, a square stands for the brood, its green rising with the state:
            // 120, 160, 200.
            if (const SpriteFrame* const brood = graphics.Brood(state, part))
                BlitFrameToBuffer(x, y, brood, WHOLE_CITY, picture);
            else
                FillRect16(x + 8, y + 8, 16, 16, RgbToPixel16(60, 40 + 40 * state, 30), picture);
        });
}

void CityPicture::NoteNewBrood()
{
    m_NewBrood.clear();
    // Has to be found out before the loop overwrites the old states. If all of them are zero there
    // is nothing to compare with, and no cell is noted as new.
    const bool isFirst = std::ranges::all_of(m_BroodBefore.m_Cells, [](int32_t state) { return state == 0; });
    ForEachCell(
        [&](CityCell cell)
        {
            int32_t& before = m_BroodBefore[cell];
            const int32_t state = g_lpCampaign->m_BroodGrid[cell];
            // Only the step from no brood to brood counts; a change from one brood state to
            // another is not new.
            const bool isBrood = state >= BROOD_SPREADING && state <= LAIR_MATURE;
            const bool wasBrood = before >= BROOD_SPREADING && before <= LAIR_MATURE;
            if (isBrood && !wasBrood && !isFirst)
                m_NewBrood.push_back(cell);
            // Remembered for every cell, new or not, so that the next drawing compares with this
            // one.
            before = state;
        });
}

void CityPicture::Shrink()
{
    constexpr int STEP = 4;
    // Every fourth pixel in each direction is enough for the mean; a cell 32 wide would give 8 * 8
    // = 64 samples.
    constexpr int SAMPLES = (CITY_CELL / STEP) * (CITY_CELL / STEP);
    const PixelView picture = View();
    ForEachCell(
        [&](CityCell cell)
        {
            int red = 0;
            int green = 0;
            int blue = 0;
            for (int x = 0; x < CITY_CELL; x += STEP)
                for (int y = 0; y < CITY_CELL; y += STEP)
                {
                    const Rgb colour =
                        PixelToRgb16(*picture.At(CITY_CELL * cell.x + x, CITY_CELL * cell.y + y));
                    red += colour.red;
                    green += colour.green;
                    blue += colour.blue;
                }
            // The mean of a city at night is dark.
            const auto brighten = [](int sum) { return std::min(2 * sum / SAMPLES, 255); };
            // Each channel is twice its mean, capped at 255: a mean of 50 becomes 100, and one of
            // 128 or more becomes 255.
            m_Small[cell] = RgbToPixel16(brighten(red), brighten(green), brighten(blue));
        });
}
