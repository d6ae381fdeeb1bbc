#pragma once

#include "campaign/Campaign.h"
#include "support/HeadlessPlatform.h"

// A test of the campaign between missions: an empty one, without a city, on normal difficulty.
class CampaignHost : public HeadlessPlatform
{
protected:
    CampaignHost() { g_lpCampaign = &m_Campaign; }
    ~CampaignHost() override { g_lpCampaign = nullptr; }

    CGameState m_Game;
    CCharacterDatabase m_Database;
    CCampaign m_Campaign;
};
