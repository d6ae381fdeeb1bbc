/*
 * Times 10000 sight lines by TraceLine beside a plain cell-to-cell walk of the same lines. Looks
 * draws the pairs of eyes once from the shared city, and Measure compares how every line ends in
 * both ways before it times either.
 */
#include <benchmark/benchmark.h>

#include <cmath>
#include <random>

#include "SampleCity.h"
#include "map/Sight.h"

// Who sees whom: lines between units' eyes, stopped by walls and by other units.

struct Look
{
    WorldPoint from;
    WorldPoint to;
};

static const std::vector<Look>& Looks()
{
    static const std::vector<Look> looks = []
    {
        std::minstd_rand random(5);
        const std::vector<CellPoint>& places = SharedCity().places;
        const auto eye = [&]
        {
            const CellPoint& cell = places[random() % places.size()];
            // Runs from 1.5 to 30.4, so an eye keeps off the near edges of its cell: a draw of 137
            // gives 13.7 + 1.5 = 15.2.
            const auto inside = [&] { return static_cast<float>(random() % 290) / 10 + 1.5f; };
            return WorldPoint{static_cast<float>(cell.x * CELL_SIZE) + inside(),
                static_cast<float>(cell.y * CELL_SIZE) + inside(),
                static_cast<float>(cell.z * LEVEL_HEIGHT + 47)};
        };
        std::vector<Look> list;
        while (list.size() < 10000)
        {
            const Look look{eye(), eye()};
            if (RoundedDistance2D(look.from.x, look.from.y, look.to.x, look.to.y) < 700)
                list.push_back(look);
        }
        return list;
    }();
    return looks;
}

static std::vector<TraceBlock> TraceOurs()
{
    std::vector<TraceBlock> results;
    for (const Look& look : Looks())
        results.push_back(TraceLine(SharedCity().map, look.from, look.to, NO_SLOT).block);
    return results;
}

// The walk as one writes it first: from the point where the line stands to the nearest boundary, a little
// beyond it, and what does that cell hold?
static TraceBlock Walk(const ZoneMap& map, const Look& look)
{
    // A step ends right on a boundary, where rounding could still yield the cell just left; this
    // small push puts the point into the next one.
    constexpr float BEYOND = 0.002f;
    WorldPoint at = look.from;
    TraceBlock block = TRACE_START;
    const auto toBoundary = [](float value, float way, float size)
    {
        // The share of the way left until the next boundary. With size 32, 70 lies 6 into its
        // cell: a way of 52 meets the boundary after 26 / 52 = 0.5, a way of -12 after -6 / -12 =
        // 0.5. An axis without movement gets a huge share and is not chosen.
        const float into = std::fmod(value, size);
        return way == 0 ? 1e10f : (way > 0 ? size - into : -into) / way;
    };
    for (;;)
    {
        const int x = CellOf(at.x);
        const int y = CellOf(at.y);
        const int type = map.grid.GetCellType(x, y, TruncatedLevel(at.z));
        if (type != CELL_EMPTY && type != CELL_OPENING_X && type != CELL_OPENING_Y)
            return block;
        const OccupancyCell& cell = map.occupancy.At(x, y);
        for (int i = 0; i < cell.count; ++i)
        {
            // Tested only at the height where the line enters the cell. A unit 48 high with feet
            // at 96 stops a line at 143, not at 144.
            const float feet = map.host.GetSpritePosition(cell.occupants[i].slot).z;
            if (at.z >= feet && at.z < feet + cell.occupants[i].height)
                return block;
        }
        // Comes after the tests for walls and units, so these stop a line even in its last cell.
        if (x == CellOf(look.to.x) && y == CellOf(look.to.y) &&
            TruncatedLevel(at.z) == TruncatedLevel(look.to.z))
            return TRACE_CLEAR;
        // Measured afresh from the present point, so the small pushes don't lead the line away
        // from its end.
        const WorldPoint way{look.to.x - at.x, look.to.y - at.y, look.to.z - at.z};
        const float partX = toBoundary(at.x, way.x, CELL_SIZE);
        const float partY = toBoundary(at.y, way.y, CELL_SIZE);
        const float partZ = toBoundary(at.z, way.z, LEVEL_HEIGHT);
        const float part = std::min({partX, partY, partZ});
        // Names the side through which the next cell is entered; on a tie x goes before y and y
        // before z.
        block = part == partX ? TRACE_X : part == partY ? TRACE_Y : TRACE_Z;
        at = {at.x + way.x * part, at.y + way.y * part, at.z + way.z * part};
        if (block == TRACE_X)
            at.x += std::copysign(BEYOND, way.x);
        else if (block == TRACE_Y)
            at.y += std::copysign(BEYOND, way.y);
        else
            at.z += std::copysign(BEYOND, way.z);
    }
}

static std::vector<TraceBlock> TraceTextbook()
{
    std::vector<TraceBlock> results;
    for (const Look& look : Looks())
        results.push_back(Walk(SharedCity().map, look));
    return results;
}

static void Measure(benchmark::State& state, std::vector<TraceBlock> (*trace)())
{
    if (TraceOurs() != TraceTextbook())
        return state.SkipWithError("the two walks end differently");
    for (auto _ : state)
        benchmark::DoNotOptimize(trace());
    state.SetItemsProcessed(static_cast<int64_t>(state.iterations() * Looks().size()));
}

BENCHMARK_CAPTURE(Measure, ours, TraceOurs)->Name("SightLines/ours");
BENCHMARK_CAPTURE(Measure, textbook, TraceTextbook)->Name("SightLines/textbook");
