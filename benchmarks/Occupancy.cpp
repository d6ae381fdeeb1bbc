/*
 * Times refilling an occupancy grid with the same 136 units in every pass, after one of two ways
 * of emptying it. Both rows run one function, and the flag given at registration chooses between
 * the grid's own clearing and a walk over all cells.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <random>

#include "map/Occupancy.h"

// Who stands where, taken anew every turn: eight soldiers and as many creatures as a mission can hold.

struct Unit
{
    int x;
    int y;
    int size;
};

static std::vector<Unit> MakeUnits()
{
    std::minstd_rand random(7);
    std::vector<Unit> units(136);
    for (Unit& unit : units)
        unit = {
            static_cast<int>(random() % 120), static_cast<int>(random() % 120), random() % 8 == 0 ? 4 : 1};
    return units;
}

static void Rebuild(benchmark::State& state, bool clearsWhole)
{
    const std::vector<Unit> units = MakeUnits();
    OccupancyGrid grid;
    for (auto _ : state)
    {
        if (clearsWhole)
        {
            for (OccupancyCell& cell : grid.cells)
                cell.count = 0;
            // Zeroing the counts leaves this list as it was, so it is emptied separately.
            grid.occupied.clear();
        }
        else
            grid.ClearOccupants();
        uint16_t slot = 0;
        for (const Unit& unit : units)
            grid.Enter(unit.x, unit.y, unit.size, {slot++, OCCUPANT_CREATURE, 48});
        benchmark::DoNotOptimize(grid.occupied.data());
    }
}

BENCHMARK_CAPTURE(Rebuild, ours, false)->Name("Occupancy of 136 units/ours");
BENCHMARK_CAPTURE(Rebuild, whole, true)->Name("Occupancy of 136 units/cleared whole");
