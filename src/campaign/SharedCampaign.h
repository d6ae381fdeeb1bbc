#pragma once

#include <cstdint>
#include <string>
#include <vector>

class SharedHeadquarters;

// A campaign of several players, in the session that this program has open.

void ListenToHost(); // to be called for each new session

bool IsShared();                              // with friends; teams share nothing
bool IsLedByHost();                           // another player's clock counts here
SharedHeadquarters* FindSharedHeadquarters(); // null for a player who is alone

// Keeps what has come from the host as a file to load, and answers its path; empty when it is no good.
std::string KeepSentCampaign(const std::vector<uint8_t>& game);

// The name under which it is kept here: other friends may have another campaign of the same name.
std::string NameAtHome(const std::string& name, const std::string& path);

// --- In the headquarters, once a pass
enum class SharedStep
{
    None,
    Reload, // the host's campaign has come: the headquarters show it from now on
    Launch, // the mission is set up
};
SharedStep FollowSharedCampaign();
void LetTimePass(int steps); // alone, too
