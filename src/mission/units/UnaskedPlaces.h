#pragma once

#include "map/RouteFinder.h"

// Whether the game itself may take somebody to that standing place: to follow, to look about, to dodge, to
// make room. Where a train comes by, below machines, on a hole, beside a mine or on a switch that decides the
// mission goes only whom the player sends there. It is asked of many cells.
bool MayComeUnasked(const CellPoint& cell);
// Those to which somebody gets from there in so many steps.
std::vector<ReachedCell> FindPlacesAround(const CellPoint& cell, int steps);
// A soldier's way, as he is or in another shape: round the switches that decide the mission and his own
// side's mines, unless it begins or ends there or nothing else leads on, and beside rails rather than along
// them.
bool FindSoldiersRoute(RouteRequest request, Route& route);
// Nobody goes before trains or to mines only to get round others: whether such a way leads farther there than
// the one that he is on, from that waypoint. Whoever stands there already gets away as he can.
bool IsDangerousDetour(const CellPoint& from, const Route& detour, const Route& present, int waypoint);
