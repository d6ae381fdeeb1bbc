#pragma once

#include <cstdint>
#include <vector>

#include "map/RoutePath.h"
#include "map/SearchMarks.h"
#include "map/Sight.h"

// How far somebody's ways lead.
enum RouteMode
{
    WALKS_EVERYWHERE = 0,
    WALKS_TO_LADDER = 1, // as far as the first one
    WALKS_ON_LEVEL = 2,  // of those who are too big for stairs
    WALKS_NOWHERE = 5,
};

struct RouteRequest
{
    CellPoint start{}; // standing levels, 1 to 26
    CellPoint goal{};
    RouteMode mode = WALKS_EVERYWHERE;
    bool checkOccupants = false; // other units on the way block
    int moverSlot = NO_SLOT;     // the sprite that asks never blocks itself
    int clearanceSize = 1;       // of every floor on the way
    int bodySize = 1;            // in cells
    int bodyHeight = 4;          // in levels
    int maximumQueue = -1;       // cells looked at before the search gives up; -1 for as many as a level has
    bool (*shuns)(const CellPoint&) = nullptr; // where it leads only if no other way is as short
};

enum ReachedKind
{
    REACHED_WAITING = 1, // the flood stopped before it got past this cell
    REACHED_END = 2,     // the flood could not go on from here
};

struct ReachedCell
{
    CellPoint cell{};
    int heading = 0; // from the flood's start, in degrees
    ReachedKind kind = REACHED_WAITING;
};

struct FloodRequest
{
    CellPoint start{};
    CellPoint stop{};
    int generations = 0;
    int clearanceSize = 1;
    int bodySize = 1;
    int bodyHeight = 4;
    bool allowStairs = false;
    bool openFloors = false; // only where routes lead, too
};

// Finds the walks of soldiers and creatures. Every machine must find the same route for the same map, so the
// search is integer and its order fixed.
class CRouteFinder
{
public:
    explicit CRouteFinder(ZoneMap& map) : m_map(map) {}

    // Fills the route and answers true; otherwise leaves it as it was. A start that is the goal already gives
    // true and no waypoint for whoever stays on his level.
    bool FindRoute(const RouteRequest& request, Route& route);
    // Whoever is there now.
    bool CanStand(int x, int y, int z, int size, int height) const;
    // At most 150 cells: those at which the flood ended, then those at which it was stopped.
    std::vector<ReachedCell> FloodReachable(const FloodRequest& request);
    // All standing places to which a soldier can walk from there, by their numbers: see PlaceOf.
    std::vector<bool> FindReachable(const CellPoint& start);

    // Prepares a map for walking: collects its deployment points and marks every floor that units can reach
    // from them, with the room it offers.
    void PreCalculateRoute();
    // The same on a zone that is entered again, whose deployment points are collected already.
    void PreCalculateRouteForZone();

private:
    // One of the four straight steps, with the stairs it goes up and those it goes down.
    struct Step
    {
        int dx = 0;
        int dy = 0;
        CellType climb = CELL_EMPTY;
        CellType descend = CELL_EMPTY;
        bool climbsLadders = false; // the others climb down them
    };
    static const Step STEPS[4];

    struct WaveRules
    {
        int clearance = 1;
        int size = 1;
        int height = 4;
        bool openFloors = false; // straight steps keep to open passages, as diagonal ones always do
        bool plainSides = false; // diagonal steps need room for a plain body only beside them
        bool stairs = false;
        bool checkOccupants = false; // of all but the mover
        int moverSlot = NO_SLOT;
    };
    enum class WaveEnd
    {
        REACHED,
        EXHAUSTED,
        STOPPED, // after the number of generations asked for
        OVER_LIMIT
    };

    bool SearchFromGoal(
        const CellPoint& start, const CellPoint& goal, const RouteRequest& request, int limit, Route& route);
    bool SearchFromStart(
        const CellPoint& start, const CellPoint& goal, const RouteRequest& request, int limit, Route& route);
    bool IsDirectPathClear(const CellPoint& start, const CellPoint& goal, const RouteRequest& request,
        int clearance, int height) const;
    // The cells from one end of the last wave down to its origin; none when the way is lost.
    std::vector<CellPoint> TracePath(const CellPoint& from, const RouteRequest& request) const;
    bool FollowLink(CellPoint& cell, int& distance, bool first) const;

    void BeginWave(const CellPoint& origin);
    WaveEnd RunWave(const CellPoint& target, const WaveRules& rules, int limit, int generations,
        std::vector<ReachedCell>* ends = nullptr);
    void TakeSteps(int from, const WaveRules& rules);
    void TakePlainSteps(int place, const WaveRules& rules);
    bool IsFreeOfUnits(int place, const StepOffset& step) const;
    bool Fits(int x, int y, int z, const WaveRules& rules) const;
    void StepNearStairs(int fromPlace, const Step& step, const WaveRules& rules, bool fits);
    bool FindLink(const CellPoint& from, const Step& step, bool climbs, CellPoint& partner);
    void Put(int place);

    void FloodFrom(const DeploymentPoint& point);
    void FloodStep(const CellPoint& at, const Step& step);
    void MarkFloors();

    ZoneMap& m_map;
    SearchMarks m_marks;
    std::vector<int> m_queue; // places; the first m_nQueued are in use
    int m_nQueued = 0;
    int m_nGeneration = 0;
    std::vector<int> m_usedLinks; // a search takes each stair once
};
