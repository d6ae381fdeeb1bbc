#pragma once

#include "network/Commands.h"

// Commands that concern the mission as a whole.
void OpenMenu(const CommandRecord& command);
void SetPause(const CommandRecord& command);
void TurnMissionObject(const CommandRecord& command);
