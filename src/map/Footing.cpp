#include "map/Footing.h"

#include <bit>

static void RefreshColumn(const MapGrid& grid, int x, int y, Foothold* holds)
{
    // One bit a level; above the map everything is free.
    constexpr uint64_t ABOVE = ~uint64_t{0} << MAP_LEVELS;
    uint64_t free = ABOVE;
    uint64_t passable = ABOVE;
    uint64_t exits = 0;
    for (int z = 0; z < MAP_LEVELS; ++z)
    {
        const int type = grid.At(x, y, z).type;
        const uint64_t bit = uint64_t{1} << z;
        if (IsFreeType(type))
            free |= bit;
        if (IsFreeType(type) || type == CELL_OPENING_X || type == CELL_OPENING_Y)
            passable |= bit;
        if (type == CELL_LADDER_EXIT)
            exits |= bit;
    }

    for (int z = 1; z <= MAP_LEVELS; ++z, holds += LEVEL_CELLS)
    {
        const MapCell& floor = grid.At(x, y, z - 1);
        const int here = grid.GetCellType(x, y, z);
        const bool room = (passable >> z & 7) == 7 && ((passable | exits) >> (z + 3) & 1);
        holds->body = room && !IsNoFloorType(floor.type);
        holds->floor = IsSolidFloorType(floor.type);
        holds->open = floor.passage != 0;
        holds->clearance = floor.clearance;
        holds->stairs = here == CELL_LADDER || IsStairType(here) || floor.type == CELL_LADDER_EXIT ||
                        IsStairType(grid.GetCellType(x, y, z - 2));
        holds->headroom = static_cast<uint8_t>(std::countr_one(free >> z));
    }
}

void Footing::Refresh(MapGrid& grid)
{
    for (const uint16_t column : grid.TakeChangedColumns())
        RefreshColumn(grid, column % MAP_WIDTH, column / MAP_WIDTH, &holds[column]);
}
