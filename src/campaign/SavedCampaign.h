#pragma once

#include "campaign/CampaignStart.h"
#include "campaign/Checkpoint.h"
#include "services/GameFlags.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// A campaign in the layout of saved games, without its envelope.

// What a saved game holds: the running campaign, until another one is read.
struct SavedCampaign
{
    CampaignSnapshot now; // names and folders are those of the running campaign
    uint32_t citySeed = g_nCitySeed;
    bool interfaceSpeech = g_GameOptions.interfaceSpeech;
    DebugChoice debug = g_DebugChoice; // of testers
    std::vector<std::string> papers;   // the files of the missions, by their numbers
    std::vector<uint8_t> mission;      // how the one that was being played goes on; empty for none
};

constexpr size_t MOST_PAPERS = 256;

// The path is only noted in the file.
std::vector<uint8_t> WriteSavedCampaign(const SavedCampaign& saved, std::string_view path);

class ByteReader;
class ByteWriter;

enum class SavedGameFault
{
    None,
    Damaged,
    Newer,
    OtherData, // the game's data lack somebody who serves there
};
// Reads whatever bytes. The result is of no use after a fault.
SavedGameFault ReadSavedCampaign(std::span<const uint8_t> bytes, SavedCampaign& saved);

// One number for what friends who share a campaign must have alike: not what each has read, looks at or means
// to order.
uint32_t HashCampaign();

// The roster alone.
void WriteRoster(ByteWriter& out, const std::vector<MemberRecord>& members);
SavedGameFault ReadRoster(ByteReader& in, int version, std::vector<MemberRecord>& members);
