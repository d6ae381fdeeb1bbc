#pragma once

#include "shell/Screens.h"

// What frames a mission.
ArenaPtr<Screen> MakeBriefing(int32_t skin);
ArenaPtr<Screen> MakeDebriefing(int32_t skin, bool skinAdvanced);
ArenaPtr<Screen> MakeExperience(int32_t skin); // after the debriefing, which plays its sounds
