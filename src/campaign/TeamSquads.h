#pragma once

#include "campaign/Roster.h"
#include "services/Memory.h"

#include <cstdint>

class CCharacterDatabase;

// Between the lobby of a team game and its fights. In headquarters of his own everybody chooses soldiers, all
// of even strength, and arms them; once all are ready, the host names the map. Only who comes and with what
// travels: whoever they are, every machine knows by itself.

bool IsTeamGameType(int32_t gameType);

void EnterTeamHeadquarters(ArenaPtr<CCharacterDatabase>& database); // after a fight, too
void StockByEquipmentLevel(int level);                              // 0 to 3

// --- From the word "ready" to the fight
void ListenToSquads(); // to be called for each new session
// Once all have gone into the fight: whoever is back from it first may be ready before the others are home.
void ForgetSquads();
RosterAssignment& GetTeamChoice();  // who comes along with this player
void SendPlayerSetup(bool isReady); // he can take his word back until the map is named
bool IsPlayerReady(uint32_t player);
// Once a pass. The host launches the fight when all are ready.
void FollowTeamLaunch();
bool IsTeamLaunchDue();
// True once, on every machine: CGameState has the fight in it.
bool TakeTeamLaunch();

// After a fight: false when it was the last one of the game, and all are back in their lobby.
bool IsAnotherMapDue();
