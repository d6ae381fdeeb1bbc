/*
 * Turns the cells of a finished search into a route and works on stored routes. FindWaypoints
 * reduces a path to its corners, RouteLength measures them and StoreRoute writes them into the
 * fixed arrays, where -1 marks the end. CellsOnWay and TrimRouteAtStairLink later walk those
 * arrays up to that mark or to the last slot.
 */
#include "map/RoutePath.h"

#include <algorithm>
#include <cstdlib>

// The first cell after the anchor sets the direction, and the next one must lie a whole number of
// such steps away. From (2, 2) over (3, 3), the cell (5, 5) is three steps on and fits, while (5,
// 4) does not.
static bool IsSameLine(const CellPoint& anchor, const CellPoint& first, const CellPoint& next)
{
    const int stepX = first.x - anchor.x;
    const int stepY = first.y - anchor.y;
    const int length = std::max(std::abs(next.x - anchor.x), std::abs(next.y - anchor.y));
    return next.x == anchor.x + stepX * length && next.y == anchor.y + stepY * length;
}

std::vector<CellPoint> FindWaypoints(const std::vector<CellPoint>& path)
{
    std::vector<CellPoint> waypoints;
    const auto add = [&](const CellPoint& cell)
    {
        if (waypoints.empty() || waypoints.back() != cell)
            waypoints.push_back(cell);
    };
    size_t anchor = 0;
    for (size_t i = 1; i < path.size(); ++i)
        if (path[i].z != path[anchor].z)
        {
            // Both ends of a level change become waypoints, since TrimRouteAtStairLink recognises
            // a ladder by the cell before the change.
            add(path[i - 1]);
            add(path[i]);
            anchor = i;
        }
        else if (!IsSameLine(path[anchor], path[anchor + 1], path[i]))
        {
            add(path[i - 1]);
            // The corner itself becomes the anchor, so that path[i] gives the new direction.
            anchor = i - 1;
        }
    add(path.back());
    return waypoints;
}

int RouteLength(const std::vector<CellPoint>& waypoints)
{
    int length = 0;
    for (size_t i = 1; i < std::min<size_t>(waypoints.size(), ROUTE_WAYPOINTS); ++i)
    {
        const int dx = std::abs(waypoints[i].x - waypoints[i - 1].x);
        const int dy = std::abs(waypoints[i].y - waypoints[i - 1].y);
        // A diagonal step counts as one cell, so (3, 4) to (6, 7) adds 3. A change of level within
        // one column counts its levels, and an uneven offset such as 2 by 1 adds nothing.
        if (dx == dy && dx > 0)
            length += dx;
        else if (dx == 0 && dy == 0)
            length += std::abs(waypoints[i].z - waypoints[i - 1].z);
        else if (dx == 0 || dy == 0)
            length += dx + dy;
    }
    return length;
}

void StoreRoute(const CellPoint& start, const CellPoint& goal, const std::vector<CellPoint>& waypoints,
    int length, Route& route)
{
    const int count = std::min(static_cast<int>(waypoints.size()), ROUTE_WAYPOINTS);
    // A route cut short gets its last stored waypoint as goal: of 160 waypoints 150 are kept, and
    // the 150th is where it ends.
    const CellPoint end = count < static_cast<int>(waypoints.size()) ? waypoints[count - 1] : goal;
    // Clears what an earlier, longer route left behind the new waypoints.
    route = Route();
    for (int i = 0; i < count; ++i)
    {
        route.WaypointX[i] = waypoints[i].x;
        route.WaypointY[i] = waypoints[i].y;
        route.WaypointZ[i] = waypoints[i].z;
    }
    route.StartX = start.x;
    route.StartY = start.y;
    route.StartZ = start.z;
    route.GoalX = end.x;
    route.GoalY = end.y;
    route.GoalZ = end.z;
    route.Length = length;
    route.State = ROUTE_READY;
}

void StoreDirectRoute(const CellPoint& start, const CellPoint& goal, Route& route)
{
    const int distance = RoundedDistance2D(CellCorner(start), CellCorner(goal));
    // The old start is copied into a temporary first, because StoreRoute resets the route before
    // it writes the start.
    StoreRoute({route.StartX, route.StartY, route.StartZ}, goal, {goal}, distance / CELL_SIZE, route);
}

std::vector<CellPoint> CellsOnWay(CellPoint from, const Route& route, int waypoint)
{
    constexpr int STRIDE = CELL_SIZE / 8, HALF_BODY = CELL_SIZE / 4;
    std::vector<CellPoint> cells;
    for (int node = waypoint; node < ROUTE_WAYPOINTS && route.WaypointX[node] != -1; node++)
    {
        const CellPoint to = route.Waypoint(node);
        const int dx = CELL_SIZE * (to.x - from.x), dy = CELL_SIZE * (to.y - from.y);
        // Counting at least one stride keeps steps above 0, so a waypoint in the same cell causes
        // no division by zero.
        const int steps = std::max({std::abs(dx), std::abs(dy), STRIDE}) / STRIDE;
        for (int step = 0; step <= steps; step++)
            for (const int aside : {-HALF_BODY, HALF_BODY})
            {
                // The two sides of the body lie apart in x when the way runs along y, and in y
                // otherwise, diagonals included.
                const int x = CellCentre(from.x) + dx * step / steps + (dx == 0 ? aside : 0);
                const int y = CellCentre(from.y) + dy * step / steps + (dx == 0 ? 0 : aside);
                cells.push_back({x / CELL_SIZE, y / CELL_SIZE, to.z});
            }
        from = to;
    }
    return cells;
}

void TrimRouteAtStairLink(Route& route, const StairLinks& stairs)
{
    for (int i = 1; i < ROUTE_WAYPOINTS && route.WaypointZ[i] != -1; ++i)
    {
        const int last = i - 1;
        const int x = route.WaypointX[last];
        const int y = route.WaypointY[last];
        const int z = route.WaypointZ[last];
        if (route.WaypointZ[i] == z || z >= MAP_LEVELS)
            continue;
        // A climb is looked up among the stairs that begin on this level, a descent among those
        // that end on it.
        const StairList& ends = (route.WaypointZ[i] > z ? stairs.bottoms : stairs.tops)[z];
        const auto end = std::ranges::find_if(ends, [&](const StairEnd& e) { return e.x == x && e.y == y; });
        // Other stairs don't end the route; the loop goes on to the next change of level.
        if (end == ends.end() || end->kind != STAIR_LADDER)
            continue;
        std::fill(route.WaypointX + last, route.WaypointX + ROUTE_WAYPOINTS, -1);
        std::fill(route.WaypointY + last, route.WaypointY + ROUTE_WAYPOINTS, -1);
        std::fill(route.WaypointZ + last, route.WaypointZ + ROUTE_WAYPOINTS, -1);
        // The waypoint at the ladder has been cleared too, but its cell becomes the goal. If it
        // was the first, no waypoint is left and the goal stays as it was.
        if (last > 0)
        {
            route.GoalX = x;
            route.GoalY = y;
            route.GoalZ = z;
        }
        return;
    }
}
