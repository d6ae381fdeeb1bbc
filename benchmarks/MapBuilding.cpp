#include <benchmark/benchmark.h>

#include <cstring>

#include "SampleCity.h"
#include "TextbookRoutes.h"

// A map from its files to the marks on every floor that units reach. The other way floods it by asking the
// map about each cell, and finds the room of a floor by trying squares.

static void BuildOurs(ZoneMap& map)
{
    SharedCity().BuildCells(map);
    CRouteFinder(map).PreCalculateRoute();
}

static void BuildTextbook(ZoneMap& map)
{
    SharedCity().BuildCells(map);
    map.deployment.Collect(map.grid);
    TextbookRoutes(map).MarkFloors(map.deployment, map.grid);
}

static void Measure(benchmark::State& state, void (*build)(ZoneMap&))
{
    ZoneMap ours(SharedCity());
    ZoneMap textbook(SharedCity());
    BuildOurs(ours);
    BuildTextbook(textbook);
    const auto cells = ours.grid.Cells();
    if (std::memcmp(cells.data(), textbook.grid.Cells().data(), cells.size_bytes()) != 0)
        return state.SkipWithError("the two maps differ");
    for (auto _ : state)
        build(ours);
}

BENCHMARK_CAPTURE(Measure, ours, BuildOurs)->Name("MapBuilding/ours");
BENCHMARK_CAPTURE(Measure, textbook, BuildTextbook)->Name("MapBuilding/textbook");
