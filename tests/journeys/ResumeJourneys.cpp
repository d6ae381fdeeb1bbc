#include "journeys/HqJourney.h"

#include "campaign/LevelType.h"
#include "mission/level/Level.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/Turn.h"
#include "network/Network.h"
#include "support/CarefulPlayer.h"

#include <map>

namespace
{

// Somebody closes the window in the middle of a mission, and goes on another day.
class ResumeJourney : public HqJourney
{
protected:
    using Hashes = std::map<uint32_t, TurnHashes>; // by turn

    ResumeJourney() { g_DebugChoice.squadUnhurt = true; }
    ~ResumeJourney() override { g_DebugChoice = {}; }

    bool WaitFor(int32_t state, int passes = 300)
    {
        for (int pass = 0; pass < passes && g_nGameState != state; pass++)
            Pass();
        return g_nGameState == state;
    }
    void BeginMission(int mission, int locationKind)
    {
        for (int step = 0; step < 20 && g_nGameState == STATE_HQ; step++)
        {
            g_lpCampaign->m_nClockSpeed = 32;
            if (g_lpCampaign->m_News.empty())
                WaitForJob();
            for (CityMission& job : g_lpCampaign->m_Missions)
                if (!job.IsFree())
                {
                    job.m_nMission = mission;
                    job.m_nLocationKind = locationKind;
                }
            Strike(SCAN_RETURN);
        }
        ASSERT_EQ(g_nGameState, STATE_VIEW_BRIEFING_TEXT);
        Pass(2);
        Strike(SCAN_RETURN);
        ASSERT_TRUE(WaitFor(STATE_MISSION));
    }
    // Somebody who has understood the mission plays on. Turns that nobody looks at take less time.
    Hashes Play(int turns, bool untilNextZone = false)
    {
        Hashes hashes;
        CarefulPlayer player(*g_lpLocation, *g_lpNetwork, 10);
        const int zone = g_lpLevel->m_nZone;
        for (int i = 0; i < turns && g_nGameState == STATE_MISSION; i++)
        {
            if (untilNextZone && g_lpLevel->m_nZone != zone)
                break;
            player.Think();
            g_bSuppressDrawing = true;
            Pass();
            if (g_nGameState == STATE_MISSION)
                hashes[g_nTickCounter] = HashTurn();
        }
        return hashes;
    }
    void CloseWindowAndGoOn()
    {
        Platform::RequestQuit();
        EXPECT_FALSE(Pass(3));
        End();
        Start();
        Click("new game");
        Click("load game");
        ClickAt(300, 142 + 15 + 7);
        ClickAt(300, 142 + 30 + 7);
        Click("load");
        ASSERT_TRUE(WaitFor(STATE_MISSION));
    }
};

TEST_F(ResumeJourney, TheNextZoneIsTheSame)
{
    BeginMission(MISSION_SUBMARINE_BASE, LEVEL_SUBMARINE_BASE);
    Play(6000, true);
    ASSERT_EQ(g_nGameState, STATE_MISSION);
    EXPECT_NE(g_lpLevel->m_nZone, 0);
    Hashes played;
    played[g_nTickCounter] = HashTurn();
    played.merge(Play(300));
    CloseWindowAndGoOn();
    Hashes resumed;
    resumed[g_nTickCounter] = HashTurn();
    resumed.merge(Play(300));
    EXPECT_EQ(resumed.size(), played.size());
    for (const auto& [turn, hash] : resumed)
        for (size_t part = 0; part < TurnHashes::PARTS.size(); part++)
            ASSERT_EQ(hash.parts[part], played.at(turn).parts[part])
                << TurnHashes::PARTS[part] << " in turn " << turn;
}

} // namespace
