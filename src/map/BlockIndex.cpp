#include "map/BlockIndex.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>

namespace
{

// Which blocks can still be seen while the map is walked from front to back. Blocks outside the picture count
// as covered, so nobody has to clip.
class OpenBlocks
{
public:
    OpenBlocks()
    {
        // The last row has no triangles: they would reach below the picture.
        for (int row = 0; row < BLOCK_ROWS - 1; row++)
            std::fill_n(m_rows[row + MARGIN].begin() + MARGIN / 8, BLOCK_COLUMNS / 8, uint8_t{0xFF});
    }

    // Of the tile whose box starts at that block, as a bit for each triangle.
    uint16_t OfTile(int column, int row) const
    {
        return (Four(column, row) >> 1 & 3) | Four(column, row + 1) << 2 | Four(column, row + 2) << 6 |
               Four(column, row + 3) << 10 | (Four(column, row + 4) >> 1 & 3) << 14;
    }
    void Cover(int column, int row)
    {
        m_rows[row + MARGIN][(column + MARGIN) / 8] &= ~(1 << (column + MARGIN) % 8);
    }

    static constexpr int MARGIN = 8;

private:
    // Tiles start at even columns, so two bytes always hold all four bits.
    int Four(int column, int row) const
    {
        const int bit = column + MARGIN;
        uint16_t bits = 0;
        std::memcpy(&bits, &m_rows[row + MARGIN][bit / 8], sizeof bits);
        return bits >> bit % 8 & 15;
    }

    std::array<std::array<uint8_t, (BLOCK_COLUMNS + 2 * MARGIN) / 8>, BLOCK_ROWS + 2 * MARGIN> m_rows{};
};

StripClass ClassOf(int type)
{
    if (type == CELL_OPEN)
        return STRIP_OPEN;
    return IsStairType(type) ? STRIP_STAIRS : STRIP_WALL;
}

struct FoundStrip
{
    uint16_t block = 0;
    StripEntry strip;
};

} // namespace

void BlockIndex::Clear()
{
    m_starts.assign(BLOCK_COLUMNS * BLOCK_ROWS + 1, 0);
    m_columnStarts.assign(LEVEL_CELLS + 1, 0);
    m_strips.clear();
    m_byCell.clear();
}

void BlockIndex::Build(const MapGrid& grid, const TileStore& tiles)
{
    Clear();
    const std::span<const MapCell> cells = grid.Cells();
    std::vector<FoundStrip> found; // from front to back
    found.reserve(size_t{4} * BLOCK_COLUMNS * BLOCK_ROWS);
    OpenBlocks open;
    for (int y = MAP_DEPTH - 1; y >= 0; y--)
        for (int x = MAP_WIDTH - 1; x >= 0; x--)
        {
            const int left = Left(x, y);
            if (left <= -4 || left >= BLOCK_COLUMNS)
                continue;
            const size_t before = found.size();
            for (int z = MAP_LEVELS - 1; z >= 0; z--)
            {
                const int top = Top(x, y, z);
                const MapCell& cell = cells[MapGrid::Index(x, y, z)];
                if (cell.tile < FIRST_DRAWN_TILE || top <= -5 || top >= BLOCK_ROWS)
                    continue;
                unsigned seen = tiles.VisibleTriangles(cell.tile) & open.OfTile(left, top);
                while (seen != 0)
                {
                    const int number = std::bit_width(seen) - 1;
                    seen &= ~(1u << number);
                    const int column = left + TRIANGLE_PLACES[number].column;
                    const int row = top + TRIANGLE_PLACES[number].row;
                    if (tiles.OpaqueTriangles(cell.tile) >> number & 1)
                        open.Cover(column, row);
                    const int block = column + row * BLOCK_COLUMNS;
                    m_starts[block + 1]++;
                    found.push_back({static_cast<uint16_t>(block),
                        {.triangle = static_cast<uint16_t>(cell.tile * TILE_TRIANGLES + number),
                            .x = static_cast<uint8_t>(x),
                            .y = static_cast<uint8_t>(y),
                            .level = static_cast<uint8_t>(z),
                            .cellClass = ClassOf(cell.type)}});
                }
            }
            m_columnStarts[x + y * MAP_WIDTH + 1] = static_cast<uint32_t>(found.size() - before);
        }

    for (size_t i = 1; i < m_starts.size(); i++)
        m_starts[i] += m_starts[i - 1];
    for (size_t i = 1; i < m_columnStarts.size(); i++)
        m_columnStarts[i] += m_columnStarts[i - 1];

    // Backwards through what was found is the order of columns, and within each block from back to front.
    m_strips.resize(found.size());
    m_byCell.resize(found.size());
    std::vector<uint32_t> next(m_starts.begin(), m_starts.end() - 1);
    for (size_t i = 0; i < found.size(); i++)
    {
        const FoundStrip& strip = found[found.size() - 1 - i];
        m_byCell[i] = next[strip.block]++;
        m_strips[m_byCell[i]] = strip.strip;
    }
}
