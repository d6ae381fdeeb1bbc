#pragma once

#include "frontend/MissionText.h"

#include <string_view>

// What CGameState says of the mission, in words. Keeps there what the debriefing and the mission's menu tell
// again. The folder is that of the place's maps and ends with a slash.
MissionText ComposeBriefing(std::string_view levelFolder);
// The headquarters' file of a mission that goes on after a load: its briefing was read before.
void WriteReadBriefing();
