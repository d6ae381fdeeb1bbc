#pragma once

#include "campaign/TeamGame.h"

// The lobby of a team game, as long as its session lives. The host changes what all have agreed on; the
// others tell him what they wish, and see what has become of it.

void ListenToLobby();             // to be called for each new session
void OpenLobby(int32_t gameType); // the host, in a session that he has just opened

const TeamGame& GetTeamGame();
int GetLocalTeam(); // -1 as long as the host has given this player no place

// Once a pass. The host looks after those who have left, and everybody hears what has changed.
void FollowLobby();
// True once, on every machine: the host has started the game.
bool TakeTeamGameStart();
uint32_t GetTeamSeed(); // of the game that was started: from it everybody draws the same

// Somebody of another team has not left.
bool AreOpponentsHere();

// After the last fight the menus open with it, in the same session.
void ReturnToLobby();
bool TakeReturnToLobby(); // true once

// --- Wishes. The host's own are fulfilled at once.
void SendSlotRelease(); // a place in any team
void SendTeamChoice(int team);
void SendSlotChoice(int direction); // another colour for the team that this player leads
void HandOverTeam(int mate);        // who leads it from now on

// --- The host
void ChangeTeamGame(const TeamGame& game);
void StartTeamGame();
