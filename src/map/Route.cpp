/*
 * Starts a route with every waypoint at -1, the unused mark.
 */
#include "map/Route.h"

#include <algorithm>

Route::Route()
{
    std::ranges::fill(WaypointX, -1);
    std::ranges::fill(WaypointY, -1);
    std::ranges::fill(WaypointZ, -1);
}
