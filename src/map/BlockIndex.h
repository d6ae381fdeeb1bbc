#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "map/MapGrid.h"
#include "map/TileStore.h"

constexpr int BLOCK_WIDTH = 16;
constexpr int BLOCK_DEPTH = 8;
constexpr int BLOCK_COLUMNS = 160;
constexpr int BLOCK_ROWS = 280;

enum StripClass : uint8_t
{
    STRIP_WALL = 0,
    STRIP_STAIRS = 1,
    STRIP_OPEN = 2, // of a cell that bodies pass: it never hides them
};

// One triangle of a cell's tile. Its box has its top left corner where the block has it.
struct StripEntry
{
    uint16_t triangle = 0; // in the tile store
    uint8_t x = 0;
    uint8_t y = 0;
    uint8_t level = 0;
    StripClass cellClass = STRIP_WALL;
    // In the light palette, counted from 1; 0 for none.
    uint16_t firstLight = 0;
    uint16_t secondLight = 0;
};

// The picture of the map cut into blocks of 16 x 8 pixels, with the triangles that start in each of them from
// back to front. What a later opaque triangle covers is left out. All triangles of a block point to one side,
// and reach 7 rows into the block below.
class BlockIndex
{
public:
    BlockIndex() { Clear(); }

    void Build(const MapGrid& grid, const TileStore& tiles);
    void Clear();

    static constexpr bool IsInside(int column, int row)
    {
        return static_cast<unsigned>(column) < BLOCK_COLUMNS && static_cast<unsigned>(row) < BLOCK_ROWS;
    }
    static constexpr bool IsLeft(int column, int row) { return ((column + row) & 1) != 0; }

    // No strips outside the picture.
    std::span<const StripEntry> Strips(int column, int row) const
    {
        if (!IsInside(column, row))
            return {};
        const int block = column + row * BLOCK_COLUMNS;
        return {m_strips.data() + m_starts[block], m_strips.data() + m_starts[block + 1]};
    }
    // The block of the picture in which a strip lies, counted row by row.
    static int BlockOf(const StripEntry& strip)
    {
        const TrianglePlace& place = TRIANGLE_PLACES[strip.triangle % TILE_TRIANGLES];
        return Left(strip.x, strip.y) + place.column +
               (Top(strip.x, strip.y, strip.level) + place.row) * BLOCK_COLUMNS;
    }
    // The one whose triangle covers a pixel of the picture: its own, or the one above that reaches down to
    // it.
    static constexpr int BlockOfPixel(int x, int y)
    {
        const int column = x / BLOCK_WIDTH, row = y / BLOCK_DEPTH;
        const int widest = 2 * (y % BLOCK_DEPTH + 1), pixel = x % BLOCK_WIDTH;
        const bool isOwn = IsLeft(column, row) ? pixel >= BLOCK_WIDTH - widest : pixel < widest;
        return column + (isOwn || row == 0 ? row : row - 1) * BLOCK_COLUMNS;
    }
    // The strips of all blocks, row by row.
    std::span<StripEntry> All() { return m_strips; }
    std::span<const StripEntry> All() const { return m_strips; }
    // The strips of one column of cells, from the lowest up, as places in All().
    std::span<const uint32_t> OfColumn(int x, int y) const
    {
        const int column = x + y * MAP_WIDTH;
        return {m_byCell.data() + m_columnStarts[column], m_byCell.data() + m_columnStarts[column + 1]};
    }

private:
    // The block at the top left corner of a cell's tile, which may lie outside the picture.
    static constexpr int Left(int x, int y) { return BLOCK_COLUMNS / 2 + 2 * (x - y); }
    static constexpr int Top(int x, int y, int level) { return 2 * (x + y - level) - 80; }

    std::vector<uint32_t> m_starts; // of each block in the list of all strips
    std::vector<StripEntry> m_strips;
    std::vector<uint32_t> m_columnStarts;
    std::vector<uint32_t> m_byCell;
};
