#pragma once

#include "network/Commands.h"

// Commands that concern the mission as a whole.
bool IsTeamFight(); // between players: no menu stops it, and only the host can pause
void OpenMenu(const CommandRecord& command);
void RestoreView(const CommandRecord& command); // of the player who gives it
void SetPause(const CommandRecord& command);
void SetRandomSeed(const CommandRecord& command);
void TurnMissionObject(const CommandRecord& command);
