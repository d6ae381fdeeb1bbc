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
