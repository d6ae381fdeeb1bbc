#pragma once

#include "campaign/Campaign.h"
#include "campaign/Roster.h"
#include "services/Memory.h"
#include "strategic/HqPage.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

class CCharacterDatabase;

// What is this player's own while his host's campaign takes the place of the one that he had.
struct OwnPlace
{
    SubScreen screen = MAP_SCREEN;
    int member = 0; // whom he was equipping
    std::vector<int32_t> news;
    std::vector<NewFile> newFiles;
    uint32_t knownSites = 0;
    int32_t scrollX = 0;
    int32_t scrollY = 0;
};

// What the headquarters begin with.
struct HqEntry
{
    bool isLaunchDue = false; // the next mission begins at once and is set up already
    bool isLoaded = false;    // nothing has happened since it was saved
    bool isMissionOver = false;
    std::string friendsMission; // the recording of it, when his turn has just been opened
    int leftMission = -1;       // the slot of the job whose briefing was left
    RosterAssignment squad;     // who went last and lives
    std::optional<OwnPlace> place;
};

// Loads the campaign that is asked for, begins a new one or settles the mission that has ended. Without a
// value the headquarters stay closed; the player has been told why. The database is made anew with a
// campaign.
std::optional<HqEntry> EnterHeadquarters(ArenaPtr<CCharacterDatabase>& database);

// Writes the campaign for the friend who plays on, and lets the news tell of the file. False when there was
// no room for it and the player has given up.
bool SendTurn();
