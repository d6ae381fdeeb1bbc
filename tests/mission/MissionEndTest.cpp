#include "campaign/Campaign.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterGroup.h"
#include "mission/squad/PlayerCharacter.h"
#include "services/TweakFile.h"
#include "support/CreatureHost.h"

namespace
{

class MissionEndTest : public CreatureHost
{
protected:
    static inline const MapRows YARD = {"E...........", "............", "............", "............"};
};

TEST_F(MissionEndTest, TheLastCultistsDeathWins)
{
    for (const int mission : {0, 24})
    {
        SCOPED_TRACE(mission);
        StartOnMap(YARD, {.mission = mission, .squad = {0}});
        const int first = AddCultist(At(10, 1));
        const int last = AddCultist(At(10, 3));
        ASSERT_TRUE(first != -1 && last != -1);
        Creatures().TakeDamage(first, 1000, 0, -1);
        EXPECT_EQ(Run(5), TICK_GOES_ON);
        EXPECT_FALSE(m_pGame->m_bSuccess);
        Creatures().TakeDamage(last, 1000, 0, -1);
        EXPECT_EQ(Run(40), TICK_GOES_ON) << "nobody sees him fall";
        EXPECT_EQ(Run(20), TICK_OVER);
        EXPECT_TRUE(m_pGame->m_bSuccess && m_pGame->m_bObjectivesDone);
    }
}

TEST_F(MissionEndTest, TrainingEndsWithTheLastOpponentOrWithItsTime)
{
    constexpr int STEPS = 4;
    for (const bool theyReturn : {false, true})
    {
        SCOPED_TRACE(theyReturn);
        m_Furnish = [&](SmallMap&) { m_pGame->m_TrainingOptions = {STEPS, 1, 0, 1, theyReturn}; };
        StartOnMap(YARD, {.mission = MISSION_TRAINING, .squad = {0}});
        const int opponent = AddCultist(At(10, 3));
        ASSERT_NE(opponent, -1);
        Creatures().TakeDamage(opponent, 1000, 0, -1);
        EXPECT_EQ(Run(5), TICK_GOES_ON);
        EXPECT_EQ(m_pGame->m_bSuccess != 0, !theyReturn);
        EXPECT_EQ(Run(STEPS * STEP_TURNS + 60), TICK_OVER);
        EXPECT_TRUE(m_pGame->m_bSuccess);
    }
}

TEST_F(MissionEndTest, TheLastSoldiersDeathLosesWhatWasWon)
{
    for (const bool isDecisive : {false, true})
    {
        StartOnMap(YARD, {.squad = {0, 1}});
        m_pGame->m_MissionEndValues[0] = isDecisive;
        m_pGame->m_bObjectivesDone = m_pGame->m_bSuccess = 1;
        Squad().KillSoldier(0);
        EXPECT_EQ(Run(5), TICK_GOES_ON);
        Squad().KillSoldier(1);
        EXPECT_EQ(Run(5), isDecisive ? TICK_OVER_AT_ONCE : TICK_OVER);
        EXPECT_FALSE(m_pGame->m_bSuccess || m_pGame->m_bObjectivesDone);
    }
}

// Without anybody to kill a mission could never be won.
TEST_F(MissionEndTest, EveryMissionHasGroupsFarFromTheSquad)
{
    constexpr int FAR_AWAY = 500;
    LoadTweakFile();
    CCampaign campaign;
    g_lpCampaign = &campaign;
    constexpr struct
    {
        int mission, stage;
    } CASES[] = {{0, 0}, {24, 0}, {24, 2}, {24, 6}, {43, 0}, {43, 6}};
    for (const auto& [mission, stage] : CASES)
    {
        SCOPED_TRACE(testing::Message() << "mission " << mission << ", stage " << stage);
        Start({.mission = mission, .levelType = 5, .stage = stage, .hasBrood = true});
        const auto isPeople = [](const MonsterGroup& group) { return group.Type == MONSTER_CIVILIAN; };
        const auto people = std::ranges::count_if(Creatures().m_Groups, isPeople);
        EXPECT_GE(people, 5);
        EXPECT_GE(std::ssize(Creatures().m_Groups) - people, 2);
        for (const MonsterGroup& group : Creatures().m_Groups)
        {
            if (isPeople(group))
                continue; // they live there
            const DeploymentPoint& point = g_lpZoneMap->deployment.points[group.DeploymentPoint];
            const CellPoint& squad = m_pLocation->m_Deployed;
            EXPECT_GT(std::hypot(point.x - squad.x, point.y - squad.y) * CELL_SIZE, FAR_AWAY);
        }
    }
    g_lpCampaign = nullptr;
    g_Tweak = {};
}

} // namespace
