#pragma once

#include "campaign/Campaign.h"

#include <optional>

// All that a campaign consists of, as it stood when this was made.
struct CampaignSnapshot
{
    void PutBack() const; // for the same game data only

    CCampaign campaign = *g_lpCampaign;
    CGameState game = *g_lpGameState;
    std::vector<MemberRecord> members = g_lpCharacterDatabase->m_Members;
    std::vector<CreatureStatRecord> creatures = g_lpCharacterDatabase->m_Creatures; // one of them grows
};

// The campaign as it stood before the mission that is being set up. Whoever leaves the briefing finds it
// unchanged.
class CampaignCheckpoint
{
public:
    void Take() { m_Snapshot.emplace(); }
    void PutBack(); // nothing happens if none was taken
    void Drop() { m_Snapshot.reset(); }
    const std::optional<CampaignSnapshot>& Get() const { return m_Snapshot; }

private:
    std::optional<CampaignSnapshot> m_Snapshot;
};
extern CampaignCheckpoint g_Checkpoint;
