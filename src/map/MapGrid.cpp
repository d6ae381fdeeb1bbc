/*
 * Holds a zone's cells in one block and remembers which columns were opened for writing. Edit and
 * EditAll note the columns, and TakeChangedColumns hands the list over and starts a new one.
 */
#include "map/MapGrid.h"

#include <algorithm>
#include <numeric>

MapGrid::MapGrid() : m_cells(MakeArenaArray<MapCell>(MAP_CELLS)), m_isChanged(LEVEL_CELLS)
{
    EditAll();
}

void MapGrid::SetCellType(int x, int y, int z, int type)
{
    // Setting the type that a cell already has leaves its column unnoted.
    if (!editable || At(x, y, z).type == type)
        return;
    if (MapCell* cell = Edit(x, y, z))
        cell->type = type & 127;
}

void MapGrid::SetCellPassage(int x, int y, int z, int passage)
{
    if (!editable)
        return;
    if (MapCell* cell = Edit(x, y, z))
        cell->passage = passage & 3;
}

void MapGrid::SetCellFlag(int x, int y, int z, bool walkable)
{
    if (At(x, y, z).walkable == walkable)
        return;
    if (MapCell* cell = Edit(x, y, z))
        cell->walkable = walkable;
}

MapCell* MapGrid::Edit(int x, int y, int z)
{
    if (!IsInside(x, y, z))
        return nullptr;
    const int column = x + y * MAP_WIDTH;
    // The flag keeps a column from entering the list twice. Cell (5, 2) is in column 265 on every
    // level.
    if (!m_isChanged[column])
    {
        m_isChanged[column] = 1;
        m_changed.push_back(static_cast<uint16_t>(column));
    }
    return &m_cells[Index(x, y, z)];
}

std::span<MapCell> MapGrid::EditAll()
{
    m_changed.resize(LEVEL_CELLS);
    std::iota(m_changed.begin(), m_changed.end(), uint16_t{0});
    std::fill(m_isChanged.begin(), m_isChanged.end(), uint8_t{1});
    return {m_cells.get(), MAP_CELLS};
}

void MapGrid::Clear()
{
    std::ranges::fill(EditAll(), MapCell{});
}

std::vector<uint16_t> MapGrid::TakeChangedColumns()
{
    // Flags have to fall together with the list, or later edits of these columns would go unnoted.
    for (const uint16_t column : m_changed)
        m_isChanged[column] = 0;
    return std::exchange(m_changed, {});
}
