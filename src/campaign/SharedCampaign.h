#pragma once

#include "campaign/Roster.h"

#include <cstdint>
#include <string>
#include <vector>

// A campaign of several players. The host decides; the others get it as it stands, and before each mission
// once more, so that every machine sets out from the same.

void ListenToHost(); // to be called for each new session

bool IsShared();    // with other players
bool IsLedByHost(); // another player decides

// Who leads whom on that mission: one for the host, one for the first guest, and so on.
RosterAssignment ShareSquad(int slot, const RosterAssignment& squad);

// --- The host
void SendCampaign();
// Everybody gets the campaign, and then sets out. The squad is shared out; after an ambush everybody keeps
// his own.
void PrepareSharedLaunch(int slot, const RosterAssignment& squad, bool isOnward = false);
bool IsSharedLaunchPrepared();

// --- A guest
// Keeps what has come from the host as a file to load, and answers its path; empty when it is no good.
std::string KeepSentCampaign(const std::vector<uint8_t>& game);

// --- Everybody, once a pass in the headquarters
enum class SharedStep
{
    None,
    Reload, // the host's campaign has come: the headquarters show it from now on
    Launch, // the mission is set up
};
// The host is quiet while he has nothing in hand that a newcomer should not see half done.
SharedStep FollowSharedCampaign(bool isQuiet);
