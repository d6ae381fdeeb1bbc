#pragma once

#include "map/Geometry.h"

constexpr int ROUTE_WAYPOINTS = 150;

enum RouteState
{
    ROUTE_EMPTY = 0,
    ROUTE_FINISHED = 1,
    ROUTE_READY = 2,
    ROUTE_DIRECT = 3, // the unit heads for a cell without waypoints
};

// The path of one walking unit: the cells where it turns, in walking order. The first unused waypoint
// (all -1) ends it; a full route has no such mark.
struct Route
{
    Route();
    bool operator==(const Route&) const = default;
    CellPoint Goal() const { return {GoalX, GoalY, GoalZ}; }
    CellPoint Waypoint(int index) const { return {WaypointX[index], WaypointY[index], WaypointZ[index]}; }

    int WaypointX[ROUTE_WAYPOINTS]{};
    int WaypointY[ROUTE_WAYPOINTS]{};
    int WaypointZ[ROUTE_WAYPOINTS]{};
    int StartX = -1, StartY = -1, StartZ = -1;
    int GoalX = -1, GoalY = -1, GoalZ = -1;
    int Length = 0; // in cells
    int State = ROUTE_EMPTY;
};
