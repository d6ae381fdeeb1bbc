#pragma once

#include <span>
#include <vector>

#include "map/Geometry.h"
#include "map/MapCell.h"
#include "services/Memory.h"

// The cells of a zone. Every access is checked: what lies below the map or beside it is solid, what lies
// above it is empty, and writing outside does nothing.
//
// A unit that stands at level z fills the cells z, z + 1, ... of its column; its floor is the cell z - 1.
class MapGrid
{
public:
    MapGrid();

    static constexpr bool IsColumn(int x, int y)
    {
        return static_cast<unsigned>(x) < MAP_WIDTH && static_cast<unsigned>(y) < MAP_DEPTH;
    }
    static constexpr bool IsInside(int x, int y, int z)
    {
        return IsColumn(x, y) && static_cast<unsigned>(z) < MAP_LEVELS;
    }
    static constexpr int Index(int x, int y, int z) { return x + y * MAP_WIDTH + z * LEVEL_CELLS; }
    static constexpr CellPoint PointAt(int index)
    {
        return {index % MAP_WIDTH, index / MAP_WIDTH % MAP_DEPTH, index / LEVEL_CELLS};
    }

    const MapCell& At(int x, int y, int z) const
    {
        if (IsInside(x, y, z))
            return m_cells[Index(x, y, z)];
        return IsColumn(x, y) && z >= MAP_LEVELS ? OUTSIDE_EMPTY : OUTSIDE_SOLID;
    }
    // With the filter every type that a body or a look passes reads as CELL_EMPTY.
    int GetCellType(int x, int y, int z, bool filter = false) const
    {
        const int type = At(x, y, z).type;
        return filter && (IsFreeType(type) || type == CELL_LADDER_EXIT) ? int{CELL_EMPTY} : type;
    }
    // Whether a unit can stand on this floor. Row 0 never answers yes.
    bool IsCellFlagged(int x, int y, int z) const { return y > 0 && At(x, y, z).walkable; }
    // Whether a unit that needs a walkable square of `size` cells finds it on this floor.
    bool CellFitsSize(int x, int y, int z, int size) const
    {
        return IsInside(x, y, z) ? At(x, y, z).clearance + 1 >= size : size <= 0;
    }
    bool IsCellWalkable(int x, int y, int z) const { return IsColumn(x, y) && IsFreeType(At(x, y, z).type); }
    bool IsCellBlocking(int x, int y, int z) const { return SOLID_FLOORS.Has(At(x, y, z).type); }

    // These two keep to maps that may be edited; the walkable mark can always change.
    void SetCellType(int x, int y, int z, int type);
    void SetCellPassage(int x, int y, int z, int passage);
    void SetCellFlag(int x, int y, int z, bool walkable);

    // For every other change. Null outside the map. Write at once and don't keep the pointer: the column is
    // noted as changed now, and the route finder looks at it anew before its next search.
    MapCell* Edit(int x, int y, int z);

    // All cells at once, level by level and row by row, as they lie in files.
    std::span<const MapCell> Cells() const { return {m_cells.get(), MAP_CELLS}; }
    std::span<MapCell> EditAll();
    void Clear();

    // The columns (x + y * MAP_WIDTH) changed since the last call.
    std::vector<uint16_t> TakeChangedColumns();

    bool editable = true;

private:
    static constexpr MapCell OUTSIDE_SOLID{.type = CELL_SOLID};
    static constexpr MapCell OUTSIDE_EMPTY{};

    ArenaArray<MapCell> m_cells;
    std::vector<uint16_t> m_changed;
    std::vector<uint8_t> m_isChanged;
};
