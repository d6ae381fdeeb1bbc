#pragma once

#include "map/Geometry.h"

// Whether the game itself may take somebody to that standing place: to follow, to look about, to dodge, to
// make room. Where a train comes by, below machines, on a hole or beside a mine goes only whom the player
// sends there. It is asked of many cells.
bool MayComeUnasked(const CellPoint& cell);
