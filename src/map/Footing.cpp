/*
 * Works out where a body can stand and which of the eight steps lead on from there, redoing only
 * what lies in or beside changed columns. RefreshHolds must run before RefreshSteps, which reads
 * the holds and goal levels of neighbouring columns. A standing place has the index of its floor
 * cell, so standing level z is kept at level z - 1.
 */
#include "map/Footing.h"

#include <algorithm>
#include <bit>

// Gives the levels of the column that a step may lead to, a bit each.
static uint32_t RefreshColumn(const MapGrid& grid, int x, int y, Foothold* holds)
{
    // One bit a level; above the map everything is free.
    constexpr uint64_t ABOVE = ~uint64_t{0} << MAP_LEVELS;
    uint64_t free = ABOVE;
    uint64_t passable = ABOVE;
    uint64_t exits = 0;
    uint64_t stairs = 0;
    uint64_t ladders = 0;
    for (int z = 0; z < MAP_LEVELS; ++z)
    {
        const int type = grid.At(x, y, z).type;
        if (type == CELL_SOLID)
            continue;
        const uint64_t bit = uint64_t{1} << z;
        if (IsFreeType(type))
            free |= bit;
        if (IsFreeType(type) || type == CELL_OPENING_X || type == CELL_OPENING_Y)
            passable |= bit;
        if (type == CELL_LADDER_EXIT)
            exits |= bit;
        if (type == CELL_LADDER)
            ladders |= bit;
        if (IsStairType(type))
            stairs |= bit;
    }
    // Bit z is set when levels z to z + 2 are passable and z + 3 is passable or a ladder's exit,
    // the four levels of a body.
    const uint64_t room = passable & passable >> 1 & passable >> 2 & (passable | exits) >> 3;
    // A stair cell at level 4 marks standing levels 4 and 6, a ladder there marks 4, and an exit
    // marks 5.
    const uint64_t nearStairs = ladders | stairs | stairs << 2 | exits << 1;

    uint32_t goals = 0;
    for (int z = 1; z <= MAP_LEVELS; ++z, holds += LEVEL_CELLS)
    {
        const MapCell& floor = grid.At(x, y, z - 1);
        Foothold hold;
        hold.body = (room >> z & 1) && !IsNoFloorType(floor.type);
        hold.floor = SOLID_FLOORS.Has(floor.type);
        hold.open = floor.passage != 0;
        hold.clearance = floor.clearance;
        hold.stairs = nearStairs >> z & 1;
        hold.headroom = static_cast<uint8_t>(std::countr_one(free >> z));
        goals |= uint32_t{hold.stairs || (hold.body && hold.floor)} << (z - 1);
        *holds = hold;
    }
    return goals;
}

static uint16_t FindSteps(const std::vector<Foothold>& holds, int place)
{
    uint16_t steps = 0;
    // Neighbours are read without a bounds check, so place must not lie on the border. The
    // straight steps come first in STEP_OFFSETS, which keeps their stairs bits within 8 to 11.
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

void Footing::RefreshHolds(const MapGrid& grid, const std::vector<uint16_t>& columns)
{
    for (const uint16_t column : columns)
        m_goals[column] = RefreshColumn(grid, column % MAP_WIDTH, column / MAP_WIDTH, &holds[column]);
}

void Footing::RefreshSteps(const std::vector<uint16_t>& columns)
{
    std::vector<uint8_t> isNear(LEVEL_CELLS);
    for (const uint16_t column : columns)
    {
        const int x = column % MAP_WIDTH;
        const int y = column / MAP_WIDTH;
        // FindSteps looks at neighbouring columns, so a change reaches all nine here. The border
        // is left out because its neighbours would lie outside the map.
        for (int row = std::max(y - 1, 1); row <= std::min(y + 1, MAP_DEPTH - 2); ++row)
            for (int beside = std::max(x - 1, 1); beside <= std::min(x + 1, MAP_WIDTH - 2); ++beside)
                isNear[beside + row * MAP_WIDTH] = 1;
    }
    for (int column = 0; column < LEVEL_CELLS; ++column)
    {
        if (!isNear[column])
            continue;
        uint32_t goals = 0;
        for (const StepOffset& step : STEP_OFFSETS)
            goals |= m_goals[column + step.Places()];
        // Bit 0 of goals stands for the level at hand; if no neighbour can be stepped to there,
        // the place gets no steps without a search.
        for (int place = column; place < MAP_CELLS; place += LEVEL_CELLS, goals >>= 1)
            steps[place] = goals & 1 ? FindSteps(holds, place) : uint16_t{0};
    }
}

void Footing::Refresh(MapGrid& grid)
{
    const std::vector<uint16_t> changed = grid.TakeChangedColumns();
    if (changed.empty())
        return;
    RefreshHolds(grid, changed);
    RefreshSteps(changed);
}

void Footing::RefreshForMarking(MapGrid& grid)
{
    RefreshHolds(grid, grid.TakeChangedColumns());
}
