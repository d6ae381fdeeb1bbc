#pragma once

#include "campaign/Campaign.h"

// What is particular to each kind of mission: names for the briefing, counts and times by difficulty, the
// object that it is about, and the odds of special conditions.

// Writes them into CGameState. Draws from the game's generator.
void SetMissionParameters(const CityMission& mission);

// A piece that no mission was about yet, 0 to 4. When all were, they start again.
int PickUnusedArtifact();
int PickUnusedCrashItem();
