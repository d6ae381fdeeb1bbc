#include "map/Footing.h"

#include <algorithm>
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

static uint16_t FindSteps(const std::vector<Foothold>& holds, int place)
{
    uint16_t steps = 0;
    for (size_t i = 0; i < STEP_OFFSETS.size(); ++i)
    {
        const auto [dx, dy] = STEP_OFFSETS[i];
        const int beside = place + dx;
        const int ahead = place + dy * MAP_WIDTH;
        const Foothold to = holds[ahead + dx];
        const bool straight = dx == 0 || dy == 0;
        const bool sides = straight || (holds[beside].body && holds[ahead].body);
        // Nobody steps aslant into the map's first row.
        const bool firstRow = ahead % LEVEL_CELLS < MAP_WIDTH;
        if (straight && to.stairs)
            steps |= static_cast<uint16_t>(1 << (i + STEPS_STAIRS_SHIFT));
        else if (to.body && to.floor && to.open && sides && (straight || !firstRow))
            steps |= static_cast<uint16_t>(1 << i);
    }
    return steps;
}

void Footing::Refresh(MapGrid& grid)
{
    const std::vector<uint16_t> changed = grid.TakeChangedColumns();
    if (changed.empty())
        return;
    std::vector<uint8_t> around(LEVEL_CELLS);
    for (const uint16_t column : changed)
    {
        const int x = column % MAP_WIDTH;
        const int y = column / MAP_WIDTH;
        RefreshColumn(grid, x, y, &holds[column]);
        for (int row = std::max(y - 1, 1); row <= std::min(y + 1, MAP_DEPTH - 2); ++row)
            for (int near = std::max(x - 1, 1); near <= std::min(x + 1, MAP_WIDTH - 2); ++near)
                around[near + row * MAP_WIDTH] = 1;
    }
    for (int column = 0; column < LEVEL_CELLS; ++column)
        for (int place = column; around[column] && place < MAP_CELLS; place += LEVEL_CELLS)
            steps[place] = FindSteps(holds, place);
}
