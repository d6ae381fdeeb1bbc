/*
 * Times two searches for the travel distances over one city with a fixed random pattern of held
 * cells. Both write their result to the campaign behind g_lpCampaign, which Measure sets first. It
 * then compares the two grids and times a search only if they agree.
 */
#include <benchmark/benchmark.h>

#include <queue>
#include <random>

#include "campaign/CitySites.h"

// Ways from the command post over a city of which the brood holds a third.

static CCampaign& ContestedCity()
{
    static CCampaign campaign = []
    {
        CCampaign city;
        city.m_Sites[7] = {12, 20, SITE_FCP, 1};
        std::minstd_rand random(3);
        for (int32_t& state : city.m_BroodGrid.m_Cells)
            state = random() % 3 == 0 ? BROOD_HELD : BROOD_FREE;
        return city;
    }();
    return campaign;
}

// Dijkstra's search, where entering a cell costs that cell's price. A cell found again more
// cheaply is pushed a second time, and its old entry stays in the queue.
static void FindTextbook()
{
    using Entry = std::pair<int32_t, std::pair<int, int>>; // the cheapest first
    std::priority_queue<Entry, std::vector<Entry>, std::greater<>> open;
    CityGrid<int32_t>& distances = g_lpCampaign->m_TravelDistances;
    distances.Fill(NEVER);
    const CityCell start = g_lpCampaign->m_Sites[7].Cell();
    distances[start] = 0;
    open.push({0, {start.x, start.y}});
    while (!open.empty())
    {
        const auto [distance, cell] = open.top();
        open.pop();
        // Drops such old entries: if a cell was pushed at 9 and then at 7, the 7 comes out first
        // and the 9 is passed over.
        if (distance > distances[{cell.first, cell.second}])
            continue;
        for (int x = cell.first - 1; x <= cell.first + 1; x++)
            for (int y = cell.second - 1; y <= cell.second + 1; y++)
            {
                if (!IsInCity({x, y}))
                    continue;
                const int32_t candidate = distance + CityStepCost({x, y});
                if (candidate >= distances[{x, y}])
                    continue;
                distances[{x, y}] = candidate;
                open.push({candidate, {x, y}});
            }
    }
}

static void Measure(benchmark::State& state, void (*find)())
{
    g_lpCampaign = &ContestedCity();
    ComputeTravelDistances();
    // Must be a copy, since the next search overwrites the same grid.
    const CityGrid<int32_t> ours = g_lpCampaign->m_TravelDistances;
    FindTextbook();
    if (ours != g_lpCampaign->m_TravelDistances)
        return state.SkipWithError("the two searches found different distances");
    for (auto _ : state)
    {
        find();
        benchmark::ClobberMemory();
    }
    g_lpCampaign = nullptr;
}

BENCHMARK_CAPTURE(Measure, ours, ComputeTravelDistances)->Name("TravelDistances/ours");
BENCHMARK_CAPTURE(Measure, textbook, FindTextbook)->Name("TravelDistances/textbook");
