#pragma once

#include "map/Geometry.h"
#include "network/Commands.h"

// Places that a mission wants searched for something that has to be made harmless.

// True when the soldier who searches there has found one: every machine hears of it.
bool SearchUsePoint(const CellPoint& cell);

// Command 101.
void ClearUsePoint(const CommandRecord& command);
