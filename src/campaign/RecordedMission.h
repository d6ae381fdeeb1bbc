#pragma once

#include "campaign/MissionPart.h"
#include "campaign/Roster.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Every mission of a campaign is recorded from its launch to its end, and can be watched again: from the
// campaign as it was, how the mission was launched, and the commands of all turns.

class ByteReader;
class ByteWriter;

// All that a launch depends on beside the campaign.
struct LaunchRecord
{
    bool operator==(const LaunchRecord&) const = default;

    uint32_t seed = 0;                                 // of the set-up and of the first place
    int32_t slot = 0;                                  // in CCampaign::m_Missions
    std::array<int32_t, CGameState::MEMBERS> owners{}; // players; -1: stays at home
    bool canBeAmbushed = false;
    std::vector<uint32_t> placeSeeds; // the state of the random numbers when each place was entered
};
extern LaunchRecord g_LaunchRecord; // of the present mission

std::string WriteReplayHeader(const LaunchRecord& launch);
std::optional<LaunchRecord> ReadReplayHeader(std::string_view text);

// Sends the squad to the mission of that slot and keeps a checkpoint from before.
void RecordLaunch(uint32_t seed, int slot, const RosterAssignment& squad, bool canBeAmbushed);
// With other players: menus and briefings draw differently on each machine, but all build the same place.
void SeedSharedPlace();
// Before a place of the mission is entered: the recording begins or goes on, and so does a watched replay.
void EnterRecordedPlace();
// Of the mission that has just ended; empty when nobody can watch it.
extern std::string g_szLastReplay;
// The mission has ended or was left. Its recording is kept only if it ended.
void EndRecordedMission(bool isKept);

// --- Going on with a mission that was being played when its campaign was saved.

// Of the game that was loaded last; empty for none.
extern std::vector<uint8_t> g_SavedMission;
// Sets it up once more, with a checkpoint from before. False when there is none. The fault says, in words for
// the player, why it cannot go on where it was.
bool ResumeMidMissionGame(std::string& fault);
// It waits for the level and the squad to be where they were.
extern bool g_bResumePending;
const MissionPart& ResumedMission();
// It cannot go on after all, and begins anew.
constexpr const char* MISSION_BEGINS_ANEW =
    "What was saved of the mission is damaged, or from another version of Drevanox. It begins anew.";
void RestartMission();
// Missions carry their recording along.
void SaveRecording(ByteWriter& out);
bool LoadRecording(ByteReader& in);

// --- Watching

// The recording of a mission, counted from 1; empty when there is none.
std::string FindReplay(int32_t mission);
// Puts the campaign aside and sets the recorded mission up. Answers why it can't be watched, or an empty
// text; then nothing has changed.
std::string WatchReplay(const std::string& path);
// The campaign as it was before.
void LeaveReplay();
