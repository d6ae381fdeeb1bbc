#pragma once

#include "campaign/Campaign.h"
#include "services/TweakFile.h"
#include "support/CarefulPlayer.h"
#include "support/CreatureHost.h"

// Whole missions, played by somebody who looks after his squad.
class PlayerHost : public CreatureHost
{
protected:
    PlayerHost()
    {
        LoadTweakFile();
        g_lpCampaign = &m_Campaign;
    }
    ~PlayerHost() override
    {
        End();
        g_lpCampaign = nullptr;
        g_Tweak = {};
        g_DebugChoice = {};
    }

    // Nobody has time to keep the hashes of all that.
    TickResult Pass()
    {
        m_Hashes.clear();
        m_Frames.clear();
        return Run(1);
    }
    // Until the mission is over, or for so many turns.
    TickResult PlayOn(CarefulPlayer& player, int longest)
    {
        TickResult result = TICK_GOES_ON;
        for (m_nTurns = 0; m_nTurns < longest && result == TICK_GOES_ON; m_nTurns++)
        {
            player.Think();
            result = Pass();
        }
        return result;
    }
    int CountFallen() const
    {
        return static_cast<int>(std::ranges::count_if(Squad().Soldiers(),
            [](const SoldierRecord& soldier) { return soldier.SoldierKind == SOLDIER_OWN && soldier.Dead; }));
    }

    CCampaign m_Campaign;
    int m_nTurns = 0; // of the last mission
};
