#pragma once

#include <cstdint>
#include <string>

// How a campaign begins.

// What the screen that starts or continues a campaign leaves behind for the HQ, which is built next.

extern std::string g_szLoadPath; // the saved game to load; empty for a new campaign
extern uint32_t g_nCitySeed;     // the city is made from it
extern uint32_t g_nGameSeed;     // the state of the game's random numbers when the campaign started

// Where a campaign keeps its files. The same name may stand for several: one played alone, one with others,
// and one by e-mail, which has a folder of its own with all that belongs to it.
struct CampaignFolders
{
    std::string saves;
    std::string replays;
};
CampaignFolders FoldersOf(const std::string& game, int32_t gameType);
std::string EmailGameFolder(const std::string& game);

// Set once an HQ has been built; while it is false the next one starts with a new city.
extern bool g_bStrategicScreenEntered;
inline void ResetStrategicScreenEntry()
{
    g_bStrategicScreenEntered = false;
}

// Replaces g_lpCampaign, and all that CGameState keeps between missions, by the first day of a new war. The
// character database must be a new one.
void StartNewCampaign();
