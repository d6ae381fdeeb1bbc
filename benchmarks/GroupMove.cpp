/*
 * Times ShareOutPlaces against a search through all orders, on one table of 9 x 9 lengths below
 * 1000. Row i holds the ways of soldier i, and entry i of the search's result is his place.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <limits>
#include <numeric>
#include <random>

#include "mission/squad/GroupMove.h"

// Nine soldiers are sent to nine cells, so that all ways together are the shortest.

using Ways = std::vector<std::vector<int>>;

static Ways MakeWays()
{
    std::minstd_rand random(3);
    Ways ways(9, std::vector<int>(9));
    for (std::vector<int>& row : ways)
        std::ranges::generate(row, [&random] { return static_cast<int>(random() % 1000); });
    return ways;
}

static std::vector<int> TryAllOrders(const Ways& ways)
{
    std::vector<int> order(ways.size());
    // Starts in ascending order, because next_permutation reports the end when it comes round to
    // it; otherwise some of the 9! = 362880 orders would be missed.
    std::iota(order.begin(), order.end(), 0);
    std::vector<int> best;
    int shortest = std::numeric_limits<int>::max();
    do
    {
        int length = 0;
        for (size_t i = 0; i < order.size(); i++)
            length += ways[i][order[i]];
        // On equal lengths the first order found stays.
        if (length < shortest)
        {
            shortest = length;
            best = order;
        }
    } while (std::ranges::next_permutation(order).found);
    return best;
}

static void ShareOut(benchmark::State& state, std::vector<int> (*share)(const Ways&))
{
    const Ways ways = MakeWays();
    for (auto _ : state)
        benchmark::DoNotOptimize(share(ways));
}

BENCHMARK_CAPTURE(ShareOut, ours, ShareOutPlaces)->Name("Nine cells for nine soldiers/ours");
BENCHMARK_CAPTURE(ShareOut, orders, TryAllOrders)->Name("Nine cells for nine soldiers/all orders");
