/*
 * Times two ways to find the elevation and speed of a throw: the solver of the weapon system and a
 * plain trial of many flights. Both get the same 300 throws between places of the shared city, and
 * each reports how many it solved, so that speed can be weighed against success.
 */
#include <benchmark/benchmark.h>

#include <cmath>
#include <optional>
#include <random>

#include "SampleCity.h"
#include "mission/weapons/Shots.h"

// How to throw a grenade so that it lands in a cell of the sample city.

struct Throw
{
    WorldPoint from;
    WorldPoint to;
    float heading;
};

static const std::vector<Throw>& Throws()
{
    // Built once, from a fixed seed, so both ways face the same throws. The loop ends only at 300,
    // so the city must have places from 65 to 499 apart.
    static const std::vector<Throw> throws = []
    {
        std::minstd_rand random(11);
        const std::vector<CellPoint>& places = SharedCity().places;
        std::vector<Throw> list;
        while (list.size() < 300)
        {
            const WorldPoint from = FloorCentre(places[random() % places.size()]);
            const WorldPoint to = FloorCentre(places[random() % places.size()]);
            const int distance = DistanceBetweenPoints(from.x, from.y, to.x, to.y);
            if (distance > 64 && distance < 500)
                list.push_back({from, to, AngleBetweenPoints(from.x, from.y, to.x, to.y)});
        }
        return list;
    }();
    return throws;
}

// Starts 48 above the thrower's floor and flies until the arc stops, sinks below 0 or leaves the
// map. The position is checked before each step. A hit needs the target's column and a height less
// than 1 off.
static bool Lands(const Throw& aim, const BallisticAim& how)
{
    ArcFlight flight =
        StartArc({aim.from.x, aim.from.y, aim.from.z + 48}, aim.heading, how.elevation, how.speed);
    while (flight.at.z >= 0 && MapGrid::IsColumn(CellOf(flight.at.x), CellOf(flight.at.y)) &&
           !StepArc(SharedCity().map, flight, false))
        ;
    return CellOf(flight.at.x) == CellOf(aim.to.x) && CellOf(flight.at.y) == CellOf(aim.to.y) &&
           std::abs(flight.at.z - aim.to.z) < 1;
}

static std::optional<BallisticAim> Solve(const Throw& aim)
{
    static const CWeaponSystem weapons;
    return weapons.SolveBallisticAim(aim.from, aim.to, aim.heading, 6);
}

// Flies every speed at every elevation until one fits.
static std::optional<BallisticAim> Search(const Throw& aim)
{
    // Tries 13 elevations with 89 speeds each, so a throw that nothing fits costs 1157 flights.
    // The first fit wins, beginning at -15 and the lowest speed.
    for (float elevation = -15; elevation >= -75; elevation -= 5)
        for (float speed = 4; speed <= 48; speed += 0.5f)
            if (Lands(aim, {elevation, speed}))
                return BallisticAim{elevation, speed};
    return std::nullopt;
}

static void Measure(benchmark::State& state, std::optional<BallisticAim> (*solve)(const Throw&))
{
    g_lpZoneMap = &SharedCity().map;
    int found = 0;
    for (auto _ : state)
    {
        // Starts again in each round, so the counter tells of one pass over the throws.
        found = 0;
        for (const Throw& aim : Throws())
            found += solve(aim).has_value();
    }
    state.counters["found"] = found;
    state.SetItemsProcessed(static_cast<int64_t>(state.iterations() * Throws().size()));
    g_lpZoneMap = nullptr;
}

BENCHMARK_CAPTURE(Measure, ours, Solve)->Name("ThrownArcs/ours");
BENCHMARK_CAPTURE(Measure, textbook, Search)->Name("ThrownArcs/textbook");
