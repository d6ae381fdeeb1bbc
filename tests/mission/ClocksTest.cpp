#include "mission/objective/Objective.h"
#include "support/MissionHost.h"

#include <gmock/gmock.h>

class ClocksTest : public MissionHost
{
protected:
    ClocksTest() : MissionHost(false) {}
    // g_GameOptions is global and one test switches pauseMode off, which would otherwise carry
    // over into later tests.
    ~ClocksTest() override { g_GameOptions = {}; }

    const MapRows YARD{"....", ".E..", "...."};
};

struct WatchedObjective : CObjective
{
    bool OnMissionEvent(int /*sprite*/, MissionEvent event, int /*extra*/) override
    {
        if (event == MissionEvent::TimeLimitReached)
            turns.push_back(g_nTickCounter);
        return true;
    }
    std::vector<uint32_t> turns;
};

TEST_F(ClocksTest, TellsAtEveryStepThatTheTimeIsUpWhileTheLimitIsArmed)
{
    StartOnMap(YARD);
    m_pLocation->m_pObjective = MakeArena<WatchedObjective>();
    g_lpObjective = m_pLocation->m_pObjective.get();
    const auto& watched = static_cast<const WatchedObjective&>(*m_pLocation->m_pObjective);
    m_pLocation->m_nTimeLimit = 1;
    m_pLocation->m_bTimeLimitArmed = true;
    Run(70);
    EXPECT_THAT(watched.turns, testing::ElementsAre(41, 62));
    // The reports came 21 ticks apart, so the next would be due at 83. Run(42) goes on to tick
    // 112, and the list must not grow.
    m_pLocation->m_bTimeLimitArmed = false;
    Run(42);
    EXPECT_EQ(watched.turns.size(), 2u);
    EXPECT_EQ(m_pLocation->m_nTimeLimit, 0);
}

TEST_F(ClocksTest, StandsStillInAPause)
{
    StartOnMap(YARD);
    Run(41);
    Post(COMMAND_PAUSE, {1});
    Run(100); // one more turn passes before the pause
    EXPECT_EQ(m_pLocation->m_nMissionClock, 2);
    EXPECT_EQ(m_pLocation->m_nTimeLimit, 178);
}

TEST_F(ClocksTest, EndsThePauseWhenItsAllowanceIsUsedUp)
{
    g_GameOptions.pauseMode = false;
    StartOnMap(YARD);
    Run(1);
    Post(COMMAND_PAUSE, {1});
    Run(2);
    // Set once the pause holds, so that the count starts from a known 5: five turns leave the
    // pause on, the sixth ends it.
    m_pLocation->m_nPauseAllowance = 5;
    Run(5);
    EXPECT_TRUE(g_bPaused);
    Run(1);
    EXPECT_FALSE(g_bPaused);
}
