#pragma once

#include "shell/Screens.h"

// The place of a mission and the mission itself, as the state machine runs them.
ArenaPtr<MissionLevel> MakeMissionLevel();
// Enters the place behind a loading picture. Null when it cannot be entered.
ArenaPtr<MissionScreen> MakeMission();
// Over the mission's last picture.
ArenaPtr<Screen> MakeInGameMenu(int32_t skin);
