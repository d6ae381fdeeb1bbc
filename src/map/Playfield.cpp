/*
 * Paints the whole zone into one large picture of triangular blocks, and works back from a pixel
 * of that picture to the cell seen there. BuildBlockIndex derives the strips of each block from
 * the map and the loaded tiles, RenderPlayfield paints them with their lights, and
 * PickPlayfieldPixel looks through the same strips. Painting and picking must therefore agree on
 * strip order and triangle layout.
 */
#include "map/Playfield.h"

#include <algorithm>

#include "display/PixelFormat.h"
#include "services/GameFlags.h"

CPlayfield* g_lpPlayfield = nullptr;

constexpr int SCRATCH_PIXELS = (SCRATCH_DEPTH + 2 * CPlayfield::SCRATCH_SPARE_ROWS) * SCRATCH_WIDTH;

CPlayfield::CPlayfield(ZoneMap& zoneMap)
    : map(zoneMap), m_bitmap(MakeArenaArray<uint16_t>(PLAYFIELD_WIDTH * PLAYFIELD_DEPTH)),
      m_scratch(MakeArenaArray<uint16_t>(SCRATCH_PIXELS))
{
    std::fill_n(m_scratch.get(), SCRATCH_PIXELS, TRANSPARENT_PIXEL);
    g_nSeeThroughMode = SEE_THROUGH_MODES - 1;
}

void CPlayfield::BuildBlockIndex()
{
    // The records of object lights hold strip numbers, which lose their meaning once the index is
    // built anew, so both are emptied together.
    FreeBlockLists();
    blocks.Build(map.grid, tiles);
}

void CPlayfield::FreeBlockLists()
{
    blocks.Clear();
    for (auto& records : m_objectLights)
        records.clear();
}

void CPlayfield::RenderPlayfield()
{
    redraws++;
    std::fill_n(m_bitmap.get(), PLAYFIELD_WIDTH * PLAYFIELD_DEPTH, uint16_t{0});
    for (int row = 0; row < BLOCK_ROWS; row++)
        for (int column = 0; column < BLOCK_COLUMNS; column++)
            DrawBlock(column, row, true);
}

void CPlayfield::DrawBlock(int column, int row, bool secondLights)
{
    const bool left = BlockIndex::IsLeft(column, row);
    const auto drawPlain = left ? g_BlitterTable.BlitLeftTriangle2BPP : g_BlitterTable.BlitRightTriangle2BPP;
    const auto drawLit =
        left ? g_BlitterTable.BlitRGBMixLeftTriangle2BPP : g_BlitterTable.BlitRGBMixRightTriangle2BPP;
    uint16_t* const box = Picture().At(column * BLOCK_WIDTH, row * BLOCK_DEPTH);
    // Later strips cover earlier ones, and PickPlayfieldPixel relies on this order.
    for (const StripEntry& strip : blocks.Strips(column, row))
    {
        const uint16_t* const pixels = tiles.Pixels(strip.triangle);
        const uint16_t light = secondLights && strip.secondLight != 0 ? strip.secondLight : strip.firstLight;
        if (light == 0 || lights.Get(light) == UNCHANGED_LIGHT)
            drawPlain(pixels, box);
        else
            drawLit(pixels, box, lights.Get(light));
    }
}

std::optional<CellPoint> CPlayfield::PickPlayfieldPixel(int x, int y) const
{
    if (x < 0 || y < 0 || x >= PLAYFIELD_WIDTH || y >= PLAYFIELD_DEPTH)
        return {};
    const int column = x / BLOCK_WIDTH, inRow = x % BLOCK_WIDTH;
    int row = y / BLOCK_DEPTH, line = y % BLOCK_DEPTH;
    // The block's own triangles widen from their first line on; beside them those of the block above end.
    const int width = 2 * (line + 1);
    if (BlockIndex::IsLeft(column, row) ? inRow < BLOCK_WIDTH - width : inRow >= width)
    {
        row--;
        line += BLOCK_DEPTH;
    }
    const bool left = BlockIndex::IsLeft(column, row);
    // This also catches a row of -1 from the step above: y is then less than BLOCK_DEPTH, so that
    // row never reaches the strip lookup.
    if (y < BLOCK_DEPTH * (1 + left + column % 2))
        return {};

    constexpr std::array<int, 15> LINE_STARTS{0, 2, 6, 12, 20, 30, 42, 56, 72, 86, 98, 108, 116, 122, 126};
    const int lineWidth = line < BLOCK_DEPTH ? width : 2 * BLOCK_WIDTH - 2 * (line + 1);
    const int pixel = LINE_STARTS[line] + (left ? inRow - (BLOCK_WIDTH - lineWidth) : inRow);
    const std::span<const StripEntry> strips = blocks.Strips(column, row);
    // Goes from the topmost strip down, past those that are transparent here.
    for (auto strip = strips.rbegin(); strip != strips.rend(); ++strip)
        if (tiles.Pixels(strip->triangle)[pixel] != TRANSPARENT_PIXEL)
            return CellPoint{strip->x, strip->y, strip->level};
    return {};
}
