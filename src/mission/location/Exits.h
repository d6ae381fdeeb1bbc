#pragma once

#include "map/Geometry.h"
#include "map/MapGrid.h"

#include <cstdint>
#include <vector>

// Where a squad walks out of a zone: two cells or more beside each other. Behind them is another zone of the
// same place, or none of it.

// In these missions they lead on.
bool HasExits(int32_t mission);
constexpr int NO_EXIT = -1;
constexpr int EXIT_OF_PLACE = 7;
int FindExit(const MapGrid& grid, const CellPoint& cell); // the kind of the exit that one stands in

// Takes a soldier off the map who is on the way out and has come to the exit that he was sent to, if it leads
// anywhere. All go by the one that the first of them takes.
void LetOut(int soldier, const CellPoint& goal);
void CloseExits();      // all of the zone, for good
int FindLink(int exit); // the place of an exit among those of the zone, or -1
// Those that lead on, each by one of its cells.
std::vector<CellPoint> FindExitsOfZone();
