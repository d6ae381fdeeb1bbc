/*
 * Answers requests for a route between two cells. FindRoute checks both ends and picks a search by
 * the mode of walking. Each search first tries a straight line, then runs a wave over the map and
 * traces it back to its origin. SearchFromGoal starts the wave at the goal, so its trace is
 * already in walking order, while SearchFromStart has to turn its trace round. The waypoints of
 * the trace then go into the route.
 */
#include "map/RouteFinder.h"

#include <algorithm>

constexpr int MOST_CELLS = LEVEL_CELLS;

bool CRouteFinder::CanStand(int x, int y, int z, int size, int height) const
{
    if (!MapGrid::IsColumn(x, y))
        return false;
    const MapGrid& grid = m_map.grid;
    // Levels above the map are not looked at and so count as free.
    const int top = std::min(z + height, MAP_LEVELS);
    if (size > 1)
    {
        // A larger body needs every cell of its block free, cut off at the edges of the map. The
        // floor under it is not examined here, and openings block it.
        for (int level = z; level < top; ++level)
            for (int row = y; row < std::min(y + size, MAP_DEPTH); ++row)
                for (int column = x; column < std::min(x + size, MAP_WIDTH); ++column)
                    if (!IsFreeType(grid.GetCellType(column, row, level)))
                        return false;
        return true;
    }

    if (IsNoFloorType(grid.GetCellType(x, y, z - 1)))
        return false;
    for (int level = z; level < top; ++level)
    {
        const int type = grid.GetCellType(x, y, level);
        // A ladder exit may be at the fourth level of the body: standing at level 5, that is level
        // 8.
        const bool head = level == z + 3 && type == CELL_LADDER_EXIT;
        if (!IsFreeType(type) && type != CELL_OPENING_X && type != CELL_OPENING_Y && !head)
            return false;
    }
    return true;
}

// Five looks: along both sides of the body at its feet, along its middle above them, and along both sides of
// the floor.
bool CRouteFinder::IsDirectPathClear(const CellPoint& start, const CellPoint& goal,
    const RouteRequest& request, int clearance, int height) const
{
    // Without a distance there is no heading to trace along.
    if (start.x == goal.x && start.y == goal.y)
        return true;
    const auto clear = [&](int level, float heading, float offset, TraceMode mode, int size)
    {
        WorldPoint from = FloorCentre({start.x, start.y, level});
        WorldPoint to = FloorCentre({goal.x, goal.y, level});
        PolarOffset(from.x, from.y, heading, offset, from.x, from.y);
        PolarOffset(to.x, to.y, heading, offset, to.x, to.y);
        return !TraceLine2DSized(
            m_map, from, to.x, to.y, mode, request.moverSlot, true, request.checkOccupants, size);
    };
    constexpr float HALF_BODY = 3;
    // At right angles to the way, so that a positive offset gives one side of the body and a
    // negative one the other.
    const float side = 90 + AngleBetweenPoints(CellCorner(start), CellCorner(goal));

    if (!clear(start.z, side, HALF_BODY, TRACE_SIGHT, 0) || !clear(start.z, side, -HALF_BODY, TRACE_SIGHT, 0))
        return false;
    // The feet have been traced already, so from level 5 with height 4 this covers 6 to 8.
    const int top = start.z + height >= MAP_LEVELS ? MAP_LEVELS - 1 : start.z + height;
    for (int level = start.z + 1; level < top; ++level)
        if (!clear(level, side, 0, TRACE_SIGHT, 0))
            return false;
    return clear(start.z - 1, side, HALF_BODY, TRACE_FLOOR, clearance) &&
           clear(start.z - 1, side, -HALF_BODY, TRACE_FLOOR, clearance);
}

bool CRouteFinder::FindRoute(const RouteRequest& request, Route& route)
{
    CellPoint start = request.start;
    CellPoint goal = request.goal;
    for (const CellPoint& cell : {start, goal})
        if (!MapGrid::IsColumn(cell.x, cell.y) || cell.z < 1 || cell.z > MAP_LEVELS ||
            (cell.x == 0 && cell.y == 0))
            return false;
    // A cell whose floor is open is taken one level lower, though never below 1. Only the local
    // copies change, not the request.
    for (CellPoint* cell : {&start, &goal})
        if (m_map.grid.GetCellType(cell->x, cell->y, cell->z - 1) == CELL_OPEN)
            cell->z = std::max(cell->z - 1, 1);
    // Both ends are tested for a plain body, whatever size the request gives; the sizes asked for
    // come into play in SearchFromStart.
    if (!CanStand(start.x, start.y, start.z, 1, 4) || !CanStand(goal.x, goal.y, goal.z, 1, 4) ||
        !IsOnPlayfield(FloorCentre(goal)))
        return false;

    const int limit = request.maximumQueue == -1 ? MOST_CELLS : request.maximumQueue;
    switch (request.mode)
    {
    case WALKS_EVERYWHERE:
        return SearchFromGoal(start, goal, request, limit, route);
    case WALKS_TO_LADDER:
        if (!SearchFromGoal(start, goal, request, limit, route))
            return false;
        // The whole way is searched first and then cut, so a goal beyond the ladder must still be
        // reachable.
        TrimRouteAtStairLink(route, m_map.stairs);
        return true;
    case WALKS_ON_LEVEL:
        return SearchFromStart(start, goal, request, limit, route);
    case WALKS_NOWHERE:
        route.State = ROUTE_EMPTY;
    }
    return false;
}

bool CRouteFinder::SearchFromGoal(
    const CellPoint& start, const CellPoint& goal, const RouteRequest& request, int limit, Route& route)
{
    // The traces use the start's level for both ends, so they say nothing about a goal on another
    // level.
    if (start.z == goal.z && IsDirectPathClear(start, goal, request, 1, 4))
    {
        StoreDirectRoute(start, goal, route);
        return true;
    }
    BeginWave(goal);
    const WaveRules rules{.openFloors = true,
        .plainSides = true,
        .stairs = true,
        .checkOccupants = request.checkOccupants,
        .moverSlot = request.moverSlot};
    if (RunWave(start, rules, limit, limit) != WaveEnd::REACHED)
        return false;
    const std::vector<CellPoint> path = TracePath(start, request);
    // FindWaypoints reads the last cell of the path, so it must not get an empty one.
    if (path.empty())
        return false;
    const std::vector<CellPoint> waypoints = FindWaypoints(path);
    // The path ends at the origin of the wave, which is the goal after any lowering in FindRoute.
    StoreRoute(start, path.back(), waypoints, RouteLength(waypoints), route);
    return true;
}

bool CRouteFinder::SearchFromStart(
    const CellPoint& start, const CellPoint& goal, const RouteRequest& request, int limit, Route& route)
{
    // Nothing is stored, so the route still holds whatever it held before.
    if (start == goal)
        return true;
    if (start.z == goal.z &&
        IsDirectPathClear(start, goal, request, request.clearanceSize, request.bodyHeight))
    {
        StoreDirectRoute(start, goal, route);
        // StoreDirectRoute keeps the start that the route had, so the real one is entered
        // afterwards.
        route.StartX = start.x;
        route.StartY = start.y;
        route.StartZ = start.z;
        return true;
    }
    BeginWave(start);
    // Stairs stay off, so this wave keeps to one level, and the body's own size and clearance
    // apply.
    const WaveRules rules{.clearance = request.clearanceSize,
        .size = request.bodySize,
        .height = request.bodyHeight,
        .checkOccupants = request.checkOccupants,
        .moverSlot = request.moverSlot};
    if (RunWave(goal, rules, limit, limit) != WaveEnd::REACHED)
        return false;
    const std::vector<CellPoint> path = TracePath(goal, request);
    if (path.empty())
        return false;

    // The path runs from the goal to the start: turn it round, with the goal in and the start out.
    std::vector<CellPoint> waypoints = FindWaypoints(path);
    const int length = RouteLength(waypoints);
    // With goal (5, 5), a turn at (5, 3) and start (3, 3), the waypoints are (5, 3), (3, 3).
    // Dropping the start and adding the goal gives (5, 3), (5, 5). If only the start was there,
    // the goal alone remains.
    waypoints.pop_back();
    std::ranges::reverse(waypoints);
    waypoints.push_back(goal);
    StoreRoute(start, goal, waypoints, length, route);
    return true;
}
