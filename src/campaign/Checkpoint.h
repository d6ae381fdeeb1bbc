#pragma once

#include "campaign/Campaign.h"

#include <optional>

// The campaign as it stood before the mission that is being set up. Whoever leaves the briefing, or the
// mission by way of a saved game, finds it unchanged.
class CampaignCheckpoint
{
public:
    void Take();
    void PutBack(); // nothing happens if none was taken
    void Drop() { m_State.reset(); }

private:
    struct State
    {
        CCampaign campaign;
        std::vector<MemberRecord> members;
        std::vector<uint8_t> gameState;
        std::vector<int32_t> recentEvents;
    };
    std::optional<State> m_State;
};
extern CampaignCheckpoint g_Checkpoint;
