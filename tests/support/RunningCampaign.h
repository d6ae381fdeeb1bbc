#pragma once

#include "Contents.h"
#include "DataSet.h"
#include "campaign/CampaignStart.h"
#include "campaign/CampaignTexts.h"
#include "services/Archive.h"
#include "services/TweakFile.h"
#include "support/CampaignHost.h"

#include <memory>

// A test that lives through campaigns with the people, things and balance of the sample data.
class RunningCampaign : public CampaignHost
{
protected:
    RunningCampaign()
    {
        DataSet data;
        AddRoster(data);
        AddRecruitTexts(data);
        AddTuning(data);
        std::string error;
        EXPECT_TRUE(data.WriteTo(Platform::DataFolder(), error)) << error;
        EXPECT_TRUE(MountArchive("data/text.clt", "TXT"));
        LoadTweakFile();
        LoadCampaignTexts();
        Start();
    }
    ~RunningCampaign() override
    {
        UnmountArchives();
        g_Tweak = {};
        g_CampaignTexts = {};
    }

    // Another campaign. Difficulty and length are those of m_Game.
    void Start(uint32_t seed = 1)
    {
        m_lpPeople = std::make_unique<CCharacterDatabase>();
        g_nCitySeed = seed;
        g_nGameSeed = seed * 7919;
        StartNewCampaign();
    }

    std::unique_ptr<CCharacterDatabase> m_lpPeople;
};
