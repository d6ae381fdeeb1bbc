#pragma once

#include "map/Geometry.h"

// The lift beside the reactor of the submarine base, which leaves when all stand on it.
bool IsLiftAwaited(); // some stand on it below, and the others don't
// Only the lift leads up there, and it is still below.
bool IsLiftNeeded(const CellPoint& floor);
