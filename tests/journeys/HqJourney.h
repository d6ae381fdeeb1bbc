#pragma once

#include "campaign/CityMissions.h"
#include "campaign/MissionSetUp.h"
#include "campaign/PersonnelFiles.h"
#include "campaign/Stages.h"
#include "devices/DirectInput.h"
#include "journeys/Journey.h"
#include "platform/Keys.h"
#include "services/GameFlags.h"
#include "services/Pacing.h"
#include "strategic/CityJobs.h"
#include "strategic/StrategicScreen.h"
#include "support/Showcase.h"

#include <algorithm>

// A new campaign with all pictures and texts, from the title page on.
class HqJourney : public Journey
{
protected:
    HqJourney() : Journey(Contents::SampleData) {}

    void SetUp() override
    {
        Journey::SetUp();
        SetUpCampaign();
    }

    // Most go without: decoding it for all the days of a campaign takes long.
    void LinkMusic() const
    {
        std::filesystem::create_directory_symlink(
            std::filesystem::path(SampleDataFolder()) / "music", m_Folder / "data" / "music");
    }

    // And comes back on another day.
    void CloseWindow()
    {
        Platform::RequestQuit();
        EXPECT_FALSE(Pass(3));
        End();
        g_DebugChoice = {};
        Start();
    }

    void SetUpCampaign(bool replacesOlder = false)
    {
        Click("new game");
        Click("new campaign");
        Click("start");
        if (replacesOlder)
            PostAnswer(Answer::Tick, 100);
        for (int pass = 0; pass < 60 && !g_lpStrategicScreen; pass++)
            Pass();
        ASSERT_NE(g_lpStrategicScreen, nullptr);
        Pass(2);
    }

    void Strike(int key)
    {
        const uint8_t edits = key == SCAN_RETURN ? KEY_RETURN : 0; // closes a line that is being typed
        for (const auto kind : {Platform::EventKind::KeyDown, Platform::EventKind::KeyUp})
        {
            Platform::PostEvent({.kind = kind, .key = edits, .scanCode = static_cast<uint8_t>(key)});
            Pass();
        }
    }
    void ClickAt(int x, int y)
    {
        PostClick(x, y);
        Pass(2);
    }
    void ClickOn(const ScreenRect& place)
    {
        ClickAt((place.left + place.right) / 2, (place.top + place.bottom) / 2);
    }
    // A pass with a click. Painting takes most of its time; but nobody's mouse is read in an unseen pass, so
    // it is read before.
    void PassWithClick(int x, int y, bool isPainted)
    {
        PostClick(x, y);
        if (!isPainted)
        {
            PumpEvents();
            g_pDirectInput->ProcessMouseEvents();
        }
        g_bSuppressDrawing = !isPainted;
        Pass();
        g_bSuppressDrawing = false;
    }
    void Keep(const std::string& name)
    {
        Pass();
        KeepPicture(name, BackBuffer());
    }
    void WaitForJob()
    {
        for (int pass = 0; pass < 400 && std::ranges::none_of(g_lpCampaign->m_Missions, HasStarted); pass++)
            Pass();
        Pass(12);
    }
    bool WaitFor(int32_t state, int passes = 300)
    {
        for (int pass = 0; pass < passes && g_nGameState != state; pass++)
            Pass();
        return g_nGameState == state;
    }
    // All jobs become that one.
    void ProvideJob(int mission = MISSION_DISGUISED_INITIATES, int locationKind = -1)
    {
        g_lpCampaign->m_nClockSpeed = 32;
        if (g_lpCampaign->m_News.empty())
            WaitForJob();
        for (CityMission& job : g_lpCampaign->m_Missions)
            if (!job.IsFree())
            {
                job.m_nMission = mission;
                if (locationKind != -1)
                    job.m_nLocationKind = locationKind;
            }
    }
    // Whether somebody lies in wait for the squad.
    static bool IsWaySafe()
    {
        const GameRandScope scope(MomentSeed(MOMENT_SET_UP));
        return ListJobs().empty() || GameRand() % 1000 >= AmbushChance(ListJobs().front());
    }
    // Of the first job, in a city where the way is safe.
    void OpenBriefing(int mission = MISSION_DISGUISED_INITIATES, int locationKind = -1)
    {
        for (int step = 0; step < 20 && g_nGameState == STATE_HQ; step++)
        {
            ProvideJob(mission, locationKind);
            while (!IsWaySafe())
                g_lpCampaign->m_nCampaignSeed++;
            Strike(SCAN_RETURN); // reads the news, opens the job, then goes
        }
        ASSERT_EQ(g_nGameState, STATE_VIEW_BRIEFING_TEXT);
        Pass(2);
    }
    // From the debriefing, to the mission that has just ended.
    void OpenMissionFile()
    {
        Strike(SCAN_RETURN);
        Strike(SCAN_RETURN);
        ASSERT_TRUE(WaitFor(STATE_HQ));
        Pass(2);
        while (!g_lpCampaign->m_News.empty())
            Strike(SCAN_RETURN);
        g_lpStrategicScreen->ShowFile(MISSION_FILES, 0);
        Pass(2);
    }
};
