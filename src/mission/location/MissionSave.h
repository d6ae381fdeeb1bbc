#pragma once

#include "campaign/MissionPart.h"

#include <cstdint>
#include <vector>

// A mission on the way from one zone to the next, or from one place to the next. The squad goes on from these
// bytes alone, whether the game was closed meanwhile or not: what they lack is lost at once, and noticed.

// Writes them into the quick save, too.
std::vector<uint8_t> SaveMidMissionGame(int link, int deploymentKind, bool isBetweenPlaces);
// The next place can be made.
bool GoOnToPlace(const MissionPart& part);
// In a game that was closed meanwhile, the level in which the next zone lies has to be made first.
bool MakeLevelAgain(const MissionPart& part);
// The next zone can be entered, by the squad as it was.
bool LoadMission(const MissionPart& part);
