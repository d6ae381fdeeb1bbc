/*
 * Times 200 route searches by CRouteFinder beside the same searches by TextbookRoutes. Both take
 * one fixed list of journeys in the same order, and Measure refuses to time either unless all
 * their routes agree.
 */
#include <benchmark/benchmark.h>

#include <random>

#include "SampleCity.h"
#include "TextbookRoutes.h"

// Routes across the map for many units, other units in the way.

struct Journey
{
    CellPoint start;
    CellPoint goal;
};

static const std::vector<Journey>& Journeys()
{
    static const std::vector<Journey> journeys = []
    {
        std::minstd_rand random(11);
        std::vector<Journey> list(200);
        const std::vector<CellPoint>& places = SharedCity().places;
        // Within braces the start is drawn before the goal, so the fixed seed gives the same pairs
        // in each run. Nothing keeps the two apart: they can be one place.
        for (Journey& journey : list)
            journey = {places[random() % places.size()], places[random() % places.size()]};
        return list;
    }();
    return journeys;
}

static std::vector<Route> FindOurs()
{
    CRouteFinder finder(SharedCity().map);
    std::vector<Route> routes;
    for (const Journey& journey : Journeys())
        finder.FindRoute(
            {.start = journey.start, .goal = journey.goal, .checkOccupants = true}, routes.emplace_back());
    return routes;
}

static std::vector<Route> FindTextbook()
{
    TextbookRoutes finder(SharedCity().map);
    std::vector<Route> routes;
    for (const Journey& journey : Journeys())
        finder.FindRoute(journey.start, journey.goal, NO_SLOT, routes.emplace_back());
    return routes;
}

static void Measure(benchmark::State& state, std::vector<Route> (*find)())
{
    // The city and the journeys are built on first use, here at the latest, and so stay out of the
    // timed loop.
    if (FindOurs() != FindTextbook())
        return state.SkipWithError("the two searches found different routes");
    for (auto _ : state)
        benchmark::DoNotOptimize(find());
    state.SetItemsProcessed(static_cast<int64_t>(state.iterations() * Journeys().size()));
}

BENCHMARK_CAPTURE(Measure, ours, FindOurs)->Name("Routes/ours");
BENCHMARK_CAPTURE(Measure, textbook, FindTextbook)->Name("Routes/textbook");
