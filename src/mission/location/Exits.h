#pragma once

#include "map/Geometry.h"
#include "map/MapGrid.h"

#include <cstdint>

// Where a squad walks out of a zone: two cells or more beside each other. Behind them is another zone of the
// same place, or none of it.

// In these missions they lead on.
bool HasExits(int32_t mission);
constexpr int NO_EXIT = -1;
constexpr int EXIT_OF_PLACE = 7;
int FindExit(const MapGrid& grid, const CellPoint& cell); // the kind of the exit that one stands in

// Those who have come to an exit leave the map. All go by the one that the first of them takes.
void LetSoldiersOut();
int FindLink(int exit); // the place of an exit among those of the zone, or -1
