#pragma once

#include "map/Geometry.h"
#include "mission/squad/SoldierRecord.h"

// What the squad came in, and goes home with. Its sprite is MissionProgress::squadVehicle.

// Beside the cell where the squad got off: 0 to 3 by the side of the map from which it came.
void PlaceHummer(int side, const CellPoint& entry);
CellPoint FindMiddleOfVehicle(); // while there is one
bool IsInVehicle(const SoldierRecord& soldier);
bool IsStaying(const SoldierRecord& soldier); // outside, neither on his way to it nor about to fall
// Whoever gets in leaves to the others what they still have to lay down somewhere.
void LeaveGoods(int soldier);
// When the last of those outside has fallen, the others get out, if there is something left to do.
void LeaveVehicleInNeed();
