#pragma once

#include "campaign/Checkpoint.h"

// Whether a campaign that came from outside can be played. What would break a rule makes it unsound; what
// only looks odd is put right.

bool IsCitySound(const CCampaign& campaign); // the streets and the brood in them
bool IsCampaignSound(const CCampaign& campaign);
void MendSquad(std::vector<MemberRecord>& members, CGameState& game);
void MendCampaign(CampaignSnapshot& snapshot);
