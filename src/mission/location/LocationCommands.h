#pragma once

#include "network/Commands.h"

#include <string_view>

// Commands that concern the mission as a whole.
bool IsTeamFight(); // between players: no menu stops it, and only the host can pause
// What the player has done who gives the present command: the others wonder why all stands still, or is over.
void TellOthers(std::string_view deed);
void OpenMenu(const CommandRecord& command);
void RestoreView(const CommandRecord& command); // of the player who gives it
void SetPause(const CommandRecord& command);
void SetRandomSeed(const CommandRecord& command);
void TurnMissionObject(const CommandRecord& command);
