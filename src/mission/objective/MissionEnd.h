#pragma once

#include "network/Commands.h"

#include <cstdint>

// How a turn ended.
enum TickResult : int32_t
{
    TICK_GOES_ON = 0,
    TICK_OVER = 1,
    TICK_NEXT_LOCATION = 2, // named by the campaign's m_nLocationKind and m_nMission
    TICK_TO_MENU = 3,
    TICK_OVER_AT_ONCE = 4, // the debriefing follows without further ado
    TICK_STUCK = 5,        // the next zone cannot be entered, which is no fault of the squad
};

TickResult CheckMissionEnd();

// Command 92: the player ends the mission from its menu.
void EndMissionByCommand(const CommandRecord& command);
