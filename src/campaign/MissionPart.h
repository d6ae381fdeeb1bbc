#pragma once

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

// A mission that is being played, at a moment from which it can go on. Saved games carry it behind the
// campaign as it was before the mission.
struct MissionPart
{
    enum class Moment
    {
        Start,     // the mission begins
        NextPlace, // the squad has finished a place and is on its way to the next
        NextZone,  // it goes from one zone of a place to another
    };

    // What the campaign says about the mission; of the start only what was told in the briefing.
    void PutBack() const;

    Moment moment = Moment::Start;
    CGameState game = *g_lpGameState;
    std::vector<MemberRecord> members = g_lpCharacterDatabase->m_Members;
    uint32_t randomState = 0;
    uint32_t levelSeed = 0; // of CLevel
    int32_t link = 0;       // of the zone that is left
    int32_t deploymentKind = 0;
    std::array<std::array<int32_t, 3>, 4> soldiers{}; // where they were last
    std::vector<uint8_t> blocks;                      // of the mission itself
};

std::vector<uint8_t> WriteMissionPart(const MissionPart& part);
// Nothing when the bytes are damaged.
std::optional<MissionPart> ReadMissionPart(std::span<const uint8_t> bytes);
