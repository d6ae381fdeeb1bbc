#pragma once

#include "campaign/CharacterDatabase.h"

// People who would join the squad. The campaign's own random numbers make them, so that a campaign meets the
// same ones whatever else has happened.

// Somebody whose surname nobody in the roster has. The kind, 0 or 1, chooses among two sets of lives.
void GenerateRecruit(MemberRecord& recruit, int kind);
// To those who wait to be hired; nothing happens while too many do.
void AddRecruit(int kind);
// Every day at midnight: more of them the fewer soldiers there are, so that no lost squad decides a campaign.
void ReceiveRecruits();
// Gives one of those who wait a free place in the roster. False when there is none.
bool HireRecruit(int recruit);
