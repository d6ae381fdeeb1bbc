#pragma once

#include "campaign/Campaign.h"
#include "campaign/MissionNumber.h"

// The eight stages of the campaign: how long they last, what they begin with, and how far the player is.

// What CCampaign::m_nStageCounter has to reach in stages 0 to 5.
int32_t StageEnd(int32_t stage);
// How much of the present stage is done, in per cent; -1 when that means nothing. Above 100 when the turning
// point is overdue.
int32_t MissionProgressPercent();

// To be called inside a GameRandScope, since stages begin with attacks, lairs or hives.
void EnterStage(int32_t stage);
// A mission is over and the city shows its results: the next stage may begin.
void CountSettledMission(int32_t mission, bool won);

// Opens the way to the Mind, in the last stage, unless it is open.
void OfferPortal();
// Who went through it waits there. A member is the place in the roster.
bool IsMemberAtMind(int member);
int CountMembersAtMind();
// Once four of them wait: prepares the last battle, which begins at once, in the slot of the player's own
// missions.
bool OfferLastBattle(CityCell portal);
