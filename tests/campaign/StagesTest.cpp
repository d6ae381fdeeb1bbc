/*
 * Drives a campaign through its stages and checks what moves it on, how progress is shown and
 * which mission the player is offered at a cell. Most tests put stage, counters, sites or hives
 * straight into the shared campaign and then call the function in question. Others settle missions
 * or run the clock and watch the stage, the news and the mission slots change. Stages count from
 * 0, so stage 1 is the second.
 */
#include "campaign/Stages.h"

#include "campaign/Brood.h"
#include "campaign/CampaignClock.h"
#include "campaign/CityMissions.h"
#include "campaign/CitySites.h"
#include "campaign/Kits.h"
#include "campaign/NewsEvents.h"
#include "campaign/OwnMissions.h"
#include "support/RunningCampaign.h"

#include <algorithm>
#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;

namespace
{

class StagesTest : public RunningCampaign
{
protected:
    // The news are cleared first, so what is found afterwards came from entering the stage or
    // later.
    void Enter(int32_t stage)
    {
        m_Campaign.m_News.clear();
        EnterStage(stage);
    }
    // Free slots are skipped, whatever number they hold. The pointer leads into the campaign's own
    // slots, so it must not be used once that mission has been removed.
    const CityMission* Find(int32_t number) const
    {
        const auto mission = std::ranges::find_if(m_Campaign.m_Missions,
            [=](const CityMission& job) { return !job.IsFree() && job.m_nMission == number; });
        return mission == m_Campaign.m_Missions.end() ? nullptr : &*mission;
    }
};

TEST_F(StagesTest, ANewCampaignInheritsNothing)
{
    const CCampaign first = m_Campaign;
    EXPECT_THAT(first.m_News, ElementsAre(NEWS_STAGE));
    EXPECT_EQ(first.m_Recruits.size(), 3u);
    EXPECT_EQ(first.m_WeaponStock[9], 4);
    EXPECT_GE(EquipmentBudget(), 0);

    // Cleared news, three days on the clock and leftover experience are traces of an old campaign.
    // The second Start has to remove them all for the comparison to hold.
    m_Campaign.m_News.clear();
    UpdateClock(3 * DAY);
    m_Game.m_fUnspentExperience = 5;
    Start();
    EXPECT_EQ(m_Campaign, first);
    EXPECT_EQ(m_Game.m_fUnspentExperience, 0);
    EXPECT_EQ(m_Game.m_nMissionsPerDay, 2);
    UpdateClock(100);
    EXPECT_FALSE(m_Campaign.m_Missions[0].IsFree());
}

TEST_F(StagesTest, ProgressFollowsTheLengthOfTheCampaign)
{
    // Set here because the rows below are worked out for these two values.
    g_Tweak.values.stageTwo = 6;
    g_Tweak.values.stageThreeShort = 10;
    const struct
    {
        int length;
        int stage;
        int count;
        int progress;
    } cases[] = {
        {0, 0, 3, 99},
        {0, 1, 4, -1},
        {0, 1, 5, 33},
        {0, 1, 9, 100},
        {1, 1, 15, 100},
        {2, 1, 21, 100},
        {0, 2, 5, 33},
        {0, 3, 5, 33},
        {0, 3, 10, 49},
        {0, 4, 10, 66},
        {0, 4, 15, 77},
        {0, 5, 11, 110},
        {0, 5, 12, 120},
    };
    for (const auto& row : cases)
    {
        m_Game.m_nCampaignLength = row.length;
        // The stage is stored in both the game and the campaign, and the two are kept equal here.
        m_Game.m_nCampaignStage = m_Campaign.m_nStage = row.stage;
        m_Campaign.m_nStageCounter = row.count;
        EXPECT_EQ(MissionProgressPercent(), row.progress)
            << row.length << ' ' << row.stage << ' ' << row.count;
    }
}

TEST_F(StagesTest, OrdinaryJobsTurnIntoTheOneThatClosesTheSecondStage)
{
    m_Campaign.m_nStage = 1;
    // At a count of 7 mission 0 stays as it is. From 8 on, 0 and 28 turn into 1, while 40, 44, 58
    // and 63 keep their own numbers.
    for (const auto& [count, number, effective] :
        {std::tuple{7, 0, 0}, {8, 0, 1}, {8, 28, 1}, {8, 40, 40}, {8, 44, 44}, {8, 63, 63}, {8, 58, 58}})
    {
        m_Campaign.m_nStageCounter = count;
        EXPECT_EQ(EffectiveMissionNumber({.m_nMission = number}), effective) << number;
    }
}

TEST_F(StagesTest, ACampaignPassesAllStages)
{
    constexpr int32_t ANY = 0;
    // Settles that many missions with the same result and returns the stage that the campaign is
    // in afterwards.
    const auto settle = [this](int count, int32_t mission, bool won)
    {
        while (count-- > 0)
            CountSettledMission(mission, won);
        return m_Campaign.m_nStage;
    };
    // Won ambushes do not count, so nine of them leave the first stage as it was. Ordinary
    // missions count even when lost: the third one begins stage 1.
    EXPECT_EQ(settle(9, MISSION_AMBUSH, true), 0);
    EXPECT_EQ(settle(2, ANY, false), 0);
    EXPECT_EQ(settle(1, ANY, false), 1);
    EXPECT_EQ(m_Campaign.m_Attacks.size(), 1u);
    // Ordinary missions do not end this stage, however many are won. It takes a win of
    // MISSION_DISGUISED_INITIATES; losing it changes nothing.
    EXPECT_EQ(settle(20, ANY, true), 1);
    EXPECT_EQ(settle(1, MISSION_DISGUISED_INITIATES, false), 1);
    EXPECT_EQ(settle(1, MISSION_DISGUISED_INITIATES, true), 2);
    EXPECT_EQ(settle(2, ANY, true), 2);
    EXPECT_EQ(settle(1, ANY, true), 3);
    EXPECT_EQ(settle(3, ANY, true), 4);
    EXPECT_EQ(settle(3, ANY, true), 5);
    EXPECT_EQ(m_Campaign.m_nSequence, 0);

    EXPECT_EQ(settle(20, ANY, true), 5);
    EXPECT_EQ(settle(1, MISSION_UPLINK, true), 5) << "days must pass first";
    // Stands in for the days that have to pass, without running the clock.
    m_Campaign.m_nStageCounter = 4;
    EXPECT_EQ(settle(1, MISSION_UPLINK, true), 6);

    for (const HiveObjective& hive : m_Campaign.PortalHives())
    {
        // Settled before this hive's objective is met, to show that one open objective is enough
        // to hold the stage. After the last one, progress stays at 99 until another mission is
        // settled.
        EXPECT_EQ(settle(1, ANY, true), 6);
        MeetObjectiveAt(hive.Cell(), 1);
    }
    EXPECT_EQ(MissionProgressPercent(), 99);
    m_Campaign.m_News.clear();
    EXPECT_EQ(settle(1, ANY, true), 7);
    EXPECT_THAT(m_Campaign.m_News, ElementsAre(NEWS_ALL_PORTALS_FOUND, NEWS_STAGE));

    // The portal stays open until four are through.
    for (int id = 1; id <= 4; id++)
    {
        // Looked up anew in each round, because the portal is removed below and offered again when
        // the mission is settled.
        const CityMission* portal = Find(MISSION_PORTAL);
        ASSERT_NE(portal, nullptr);
        // Copied, as the cell is still needed after the offer and for the removal of the mission
        // it came from.
        const CityCell cell = portal->Cell();
        EXPECT_FALSE(OfferLastBattle(cell));
        MemberRecord* member = m_lpPeople->GetMemberById(id);
        member->m_bHired = 0;
        // No longer hired and with this return time, the member counts as having gone through the
        // portal. Each one adds 25 percent, and at four the last battle can be offered.
        member->m_nReturnTime = MemberRecord::AT_THE_MIND;
        RemoveCityMission(m_Campaign.FindMissionAt(cell), false, true);
        EXPECT_EQ(settle(1, MISSION_PORTAL, true), 7);
        EXPECT_EQ(MissionProgressPercent(), 25 * id);
    }
    EXPECT_TRUE(OfferLastBattle({5, 5}));
    EXPECT_EQ(Find(MISSION_MIND)->m_nLocationKind, LEVEL_MIND);
}

TEST_F(StagesTest, TheBroodSeizesTheUplinkWhenItsTimeHasCome)
{
    Enter(5);
    m_Campaign.m_BroodGrid.Fill(BROOD_FREE);
    // The second condition ends the loop if the campaign is over before the uplink is attacked, so
    // the test fails instead of running on.
    while (!Find(MISSION_UPLINK) && !IsCampaignOver())
        FastForwardClock(HOUR);
    EXPECT_EQ(m_Campaign.m_nStageCounter, StageEnd(5) + 2);
    EXPECT_THAT(m_Campaign.m_News, Contains(NEWS_UPLINK_ATTACKED));
}

TEST_F(StagesTest, ThePlayerSetsOutForWhatHeKnows)
{
    m_Campaign.m_BroodGrid.Fill(BROOD_FREE);
    m_Campaign.m_Attacks = {{.m_nX = 1, .m_nY = 1, .m_nActive = ATTACK_KNOWN},
        {.m_nX = 2, .m_nY = 1, .m_nActive = ATTACK_KNOWN, .m_bLate = 1},
        {.m_nX = 3,
            .m_nY = 1,
            .m_nTargetX = m_Campaign.m_Sites[0].m_nX,
            .m_nTargetY = m_Campaign.m_Sites[0].m_nY,
            .m_nActive = ATTACK_RUNNING}};
    m_Campaign.m_Sites[0] = {4, 1, SITE_HQ, 1};
    // The headquarters has just been moved to 4, 1. The attack was built with the site's earlier
    // position, so it has to be aimed again.
    m_Campaign.m_Attacks[2].m_nTargetX = 4;
    m_Campaign.m_Attacks[2].m_nTargetY = 1;
    m_Campaign.m_BroodGrid[{10, 10}] = LAIR_NEW;
    m_Campaign.m_BroodGrid[{11, 10}] = BROOD_HELD;
    // The hives lie in one row, hive n at 20 + n, 20. A cell such as 24, 20 in the cases below
    // therefore means hive 4.
    for (int hive = 0; hive < CCampaign::HIVES; hive++)
        m_Campaign.m_Hives[hive] = {.m_nX = 20 + hive, .m_nY = 20, .m_nActive = HIVE_PLACED};
    m_Campaign.m_Hives[4].m_nActive = HIVE_KNOWN;
    m_Campaign.m_Hives[5].m_bDone = 1;

    constexpr int32_t NONE = -1;
    const struct
    {
        int stage;
        int sequence;
        CityCell cell;
        int32_t mission;
        int32_t site;
    } cases[] = {
        {2, -1, {1, 1}, 58, 0},
        {2, -1, {2, 1}, 59, 0},
        {2, -1, {3, 1}, NONE, 0},
        {5, 0, {3, 1}, 58, 0},
        {4, -1, {10, 10}, NONE, 0},
        {5, 0, {10, 10}, 34, 0},
        {6, -1, {10, 10}, 46, 0},
        {5, 0, {11, 10}, NONE, 0},
        {6, -1, {22, 20}, 51, 3},
        {6, -1, {24, 20}, 48, 0},
        {6, -1, {25, 20}, NONE, 0},
        {6, -1, {26, 20}, 54, 3},
        {6, -1, {-1, -1}, NONE, 0},
    };
    for (const auto& row : cases)
    {
        SCOPED_TRACE(testing::Message() << row.stage << ": " << row.cell.x << ", " << row.cell.y);
        // The slot is emptied for each case, so a refused offer must leave its mission at -1 and
        // not show the number of the case before.
        CityMission& own = m_Campaign.m_Missions[CCampaign::OWN_MISSION] = {};
        m_Campaign.m_nStage = row.stage;
        m_Campaign.m_nSequence = row.sequence;
        EXPECT_EQ(OfferOwnMission(row.cell), row.mission != NONE);
        EXPECT_EQ(own.m_nMission, row.mission);
        EXPECT_EQ(own.m_nSite, row.site);
    }
    EXPECT_EQ(m_Game.m_nBroodValue, 6);
}

} // namespace
