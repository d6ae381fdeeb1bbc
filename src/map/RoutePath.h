#pragma once

#include <vector>

#include "map/Geometry.h"
#include "map/Route.h"
#include "map/Stairs.h"

// From the cells that a search went through to the waypoints of a route.

// The cells where a path turns or changes level, and its last one.
std::vector<CellPoint> FindWaypoints(const std::vector<CellPoint>& path);
int RouteLength(const std::vector<CellPoint>& waypoints);
// Keeps the waypoints nearest the start when there are more than a route holds.
void StoreRoute(const CellPoint& start, const CellPoint& goal, const std::vector<CellPoint>& waypoints,
    int length, Route& route);
// Leaves the route's start as it was. Callers take a route that starts at its goal for one with nowhere to
// go, but a unit sent to the cell that it stands on has to arrive there.
void StoreDirectRoute(const CellPoint& start, const CellPoint& goal, Route& route);
// What somebody's body touches on the way from there over that waypoint to the goal, in order. He stays in
// some cells for more than one step of this walk, and they come up as often.
std::vector<CellPoint> CellsOnWay(CellPoint from, const Route& route, int waypoint = 0);
// Ends the route before its first ladder.
void TrimRouteAtStairLink(Route& route, const StairLinks& stairs);
