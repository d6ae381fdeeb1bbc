#pragma once

#include "network/Commands.h"

// Leaves only these units in a player's command, a bit each. False when nobody is left to carry it out.
bool KeepUnits(CommandRecord& command, uint32_t units);
