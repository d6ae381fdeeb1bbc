#pragma once

#include "campaign/Roster.h"

// The player who gives a soldier's orders.
struct Commander
{
    uint16_t player = 0;
    bool isLocal = true;
    int32_t team = 1; // where players fight each other: its colour, from 1 on
};

// Prepares the kit record of a member, 0 to 23, who goes along on a mission of the campaign.
void SendAlong(int member, Commander commander = {});

// Sends the squad to the mission of that slot: keeps a checkpoint, lets the brood lie in ambush on the way,
// and writes all that briefing, level and mission need into CGameState.
void LaunchMission(int slot, const RosterAssignment& squad);
// The same without checkpoint and way. With the interruption, the ambush takes the mission's place.
void SetUpMission(int slot, const RosterAssignment& squad, bool interrupted = false);
// The training that the menus have asked for: the squad gets new kits. False when nobody was chosen.
bool SetUpTrainingMission();
// Nobody is sent alone while others could go with him. At the last battle the squad is there already.
bool IsSquadComplete(int slot, const RosterAssignment& squad);
// The chance of an ambush, in thousandths.
int32_t AmbushChance(int slot);

// What a briefing begins with: no outcome yet, and whether the war hangs on this mission.
void ClearMissionOutcome();
// As if the mission had been played. Where a way leads on, the first soldier took it to the first place.
void SkipToOutcome(bool won);
