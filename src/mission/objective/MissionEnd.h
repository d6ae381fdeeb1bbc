#pragma once

#include "network/Commands.h"

#include <cstdint>

// How a turn ended.
enum TickResult : int32_t
{
    TICK_GOES_ON = 0,
    TICK_OVER = 1,
    TICK_NEXT_LOCATION = 2,
    TICK_TO_MENU = 3,
    TICK_OVER_AT_ONCE = 4, // the debriefing follows without further ado
};

TickResult CheckMissionEnd();

// Command 92: the player ends the mission from its menu.
void EndMissionByCommand(const CommandRecord& command);
