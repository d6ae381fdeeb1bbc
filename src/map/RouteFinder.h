#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "map/Route.h"
#include "map/Sight.h"

struct RouteRequest
{
    CellPoint start; // standing levels, 1 to 26
    CellPoint goal;
    // 0, 9, 10: any level; 1, 3: the same, ending before the first ladder; 2, 4, 6: on the start's level
    // only.
    int mode = 10;
    bool checkOccupants = false; // other units on the way block
    int moverSlot = NO_SLOT;     // the sprite that asks never blocks itself
    int clearanceSize = 1;       // of every floor on the way
    int bodySize = 1;            // in cells
    int bodyHeight = 4;          // in levels
    int maximumQueue = -1;       // cells looked at before the search gives up; -1 for the most possible
};

enum ReachedKind
{
    REACHED_WAITING = 1, // the flood stopped before it got past this cell
    REACHED_END = 2,     // the flood could not go on from here
};

struct ReachedCell
{
    CellPoint cell;
    int heading = 0; // from the flood's start, in degrees
    ReachedKind kind = REACHED_WAITING;
};

struct FloodRequest
{
    CellPoint start;
    CellPoint stop;
    int generations = 0;
    int clearanceSize = 1;
    int bodySize = 1;
    int bodyHeight = 4;
    bool allowStairs = false;
};

// Finds the walks of soldiers and creatures. Every machine must find the same route for the same map, so the
// search is integer and its order fixed.
//
// CanStand looks at the mover and the occupant check of the last search. Searches that only the local player
// causes must therefore use a finder of their own.
class CRouteFinder
{
public:
    explicit CRouteFinder(ZoneMap& map);
    ~CRouteFinder();

    // Fills the route and answers true; otherwise leaves it as it was. A start that is the goal already gives
    // true and no waypoint in the modes 2, 4 and 6.
    bool FindRoute(const RouteRequest& request, Route& route);
    bool CanStand(int x, int y, int z, int size, int height) const;
    // At most 150 cells: those at which the flood ended, then those at which it was stopped.
    std::vector<ReachedCell> FloodReachable(const FloodRequest& request);

    // Prepares a map for walking: collects its deployment points and marks every floor that units can reach
    // from them, with the room it offers.
    void PreCalculateRoute(bool markFloor = true);
    // The same on a zone that is entered again, whose deployment points are collected already.
    void PreCalculateRouteForZone(bool markFloor = true);

    int m_nMoverSlot = NO_SLOT;
    bool m_bCheckOccupants = false;

private:
    ZoneMap& m_map;
};
