#pragma once

#include "campaign/Roster.h"
#include "services/Memory.h"

#include <functional>
#include <optional>
#include <string>

class CCharacterDatabase;

// What the headquarters begin with.
struct HqEntry
{
    bool isLaunchDue = false; // the next mission begins at once and is set up already
    int leftMission = -1;     // the slot of the job whose briefing was left
    RosterAssignment squad;   // who went last
};

// Loads the campaign that is asked for, begins a new one or settles the mission that has ended. Without a
// value the headquarters stay closed; the player has been told why. The database is made anew with a
// campaign.
std::optional<HqEntry> EnterHeadquarters(ArenaPtr<CCharacterDatabase>& database);

// How whole campaigns are read and written: each answers what went wrong, or an empty text. While there is
// none, nothing can be saved or loaded.
struct SavedGames
{
    std::function<std::string(const std::string& path)> load;
    std::function<std::string(const std::string& path)> save;
};
extern SavedGames g_SavedGames;
