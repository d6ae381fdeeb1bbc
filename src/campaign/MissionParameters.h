#pragma once

#include "campaign/Campaign.h"

#include <string_view>

// What is particular to each kind of mission: names for the briefing, counts and times by difficulty, the
// object that it is about, and the odds of special conditions.

// The small pictures on the city map, by their numbers.
enum MapSign : int32_t
{
    SIGN_CULT,
    SIGN_CREATURES,
    SIGN_RESCUE,
    SIGN_FIND,
    SIGN_HOLD,
    SIGN_DESTROY,
    SIGN_CONVOY,
    SIGN_SUPPLIES,
    SIGN_HQ,
    SIGN_LAB,
    SIGN_POST,
    SIGN_NEST,
    SIGN_UPLINK,
    SIGN_FUNDING,
};

// How the city map calls a mission. The name has some 14 letters at most.
struct MissionLabel
{
    std::string_view name;
    MapSign sign = SIGN_CREATURES;
};
MissionLabel LabelOfMission(int32_t number);

// Writes them into CGameState. Draws from the game's generator.
void SetMissionParameters(const CityMission& mission);

// A piece that no mission was about yet, 0 to 4. When all were, they start again.
int PickUnusedArtifact();
int PickUnusedCrashItem();
