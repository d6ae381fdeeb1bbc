#pragma once

#include "shell/Screens.h"

// What frames a mission.
ArenaPtr<Screen> MakeBriefing(int32_t skin);
ArenaPtr<Screen> MakeDebriefing(int32_t skin, bool skinAdvanced);
