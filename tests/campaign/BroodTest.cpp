/*
 * Tests how the brood spreads, takes sites and attacks in a made-up city. The tests set up
 * m_Campaign, call the functions directly and read its tables and news again. The news are one
 * flat list, an event followed by its coordinates if it has them. Time passes only where a test
 * moves the clock itself.
 */
#include "campaign/Brood.h"

#include "campaign/CitySites.h"
#include "campaign/NewsEvents.h"
#include "support/CampaignHost.h"

#include <algorithm>
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace
{

constexpr int32_t SLUM = 17;
constexpr int32_t RIVER = 74;
constexpr int UPLINK = 6;

// Slums everywhere, and one site of each kind in the last column.
class BroodTest : public CampaignHost
{
protected:
    BroodTest()
    {
        m_Campaign.m_Tiles.Fill(SLUM);
        m_Campaign.m_Sites[0] = {47, 2, SITE_HQ, 1};
        m_Campaign.m_Sites[3] = {47, 8, SITE_LAB, 1};
        m_Campaign.m_Sites[UPLINK] = {47, 14, SITE_UPLINK, 1};
        m_Campaign.m_Sites[7] = {47, 20, SITE_FCP, 1};
    }

    int32_t StateAt(int x, int y) const { return m_Campaign.m_BroodGrid[{x, y}]; }
    int CountMissions(int32_t mission) const
    {
        return static_cast<int>(std::ranges::count_if(m_Campaign.m_Missions,
            [=](const CityMission& job) { return !job.IsFree() && job.m_nMission == mission; }));
    }
    // Goes tick by tick, so that ResolveBroodAttacks sees every value of the clock and none is
    // jumped over.
    void PassDays(int days)
    {
        for (int i = 0; i < days * DAY; i++)
        {
            m_Game.m_nStrategicClock++;
            ResolveBroodAttacks();
        }
    }
};

TEST_F(BroodTest, MatureLairsSpreadToOpenGroundOnly)
{
    // What lies three cells away is tested: (1, 13) gets a lair, (1, 7) was cleared and only
    // counts down, and the river at (4, 10) stays free.
    m_Campaign.m_BroodGrid[{1, 10}] = LAIR_MATURE; // no city three cells to the west
    m_Campaign.m_BroodGrid[{1, 7}] = CLEARED_FIRST;
    m_Campaign.m_Tiles[{4, 10}] = RIVER;
    GrowLairs();
    EXPECT_EQ(StateAt(1, 13), LAIR_GROWN);
    EXPECT_EQ(StateAt(0, 12), BROOD_SPREADING + 1);
    EXPECT_EQ(StateAt(1, 7), CLEARED_FIRST - 1);
    EXPECT_EQ(StateAt(4, 10), BROOD_FREE);
    GrowLairs();
    GrowLairs();
    EXPECT_EQ(StateAt(1, 13), LAIR_MATURE);
    EXPECT_EQ(StateAt(0, 12), BROOD_HELD);
}

TEST_F(BroodTest, ClearedGroundIsSafeForAWhile)
{
    // Difficulty and rounds of GrowLairs: on 0 the cell stays closed for five rounds and is free
    // after the fifth, on 2 after the second.
    for (const auto& [difficulty, cycles] : {std::pair{0, 5}, {1, 3}, {2, 2}})
    {
        m_Game.m_nDifficulty = difficulty;
        m_Campaign.m_BroodGrid.Fill(BROOD_HELD); // no room for new lairs
        MarkClearedCell({11, 11});
        for (int i = 0; i < cycles; i++)
        {
            EXPECT_FALSE(IsBroodCell({11, 11}) || IsCellOpenToBrood({11, 11}));
            GrowLairs();
        }
        EXPECT_EQ(StateAt(11, 11), BROOD_FREE) << difficulty;
    }
}

TEST_F(BroodTest, TheUplinkIsFoughtForAndNeverOverrun)
{
    // One cell is the uplink's own and two touch it, yet there is one mission and one piece of
    // news for all three.
    for (const CityCell cell : {CityCell{46, 14}, {47, 14}, {46, 13}})
        SpreadBrood(cell);
    EXPECT_EQ(CountMissions(33), 1);
    EXPECT_EQ(m_Campaign.m_Sites[UPLINK].m_nKind, SITE_UPLINK);
    EXPECT_THAT(m_Campaign.m_News, ElementsAre(NEWS_UPLINK_ATTACKED, 47, 14));
}

TEST_F(BroodTest, SitesFallUnlessTheyCanMove)
{
    m_Campaign.m_Sites[8] = {30, 10, SITE_FCP, 0};
    m_Campaign.m_Sites[11] = {30, 11, SITE_FUNDING, 0};
    m_Campaign.m_Sites[12] = {31, 11, SITE_FUNDING, 1};
    // The two inactive sites end up off the brood's ground, while the active one at (31, 11), a
    // cell further on, is lost.
    SpreadBrood({30, 11});
    EXPECT_EQ(m_Campaign.m_Sites[8].m_nKind, SITE_FCP);
    EXPECT_EQ(m_Campaign.m_Sites[11].m_nKind, SITE_FUNDING);
    EXPECT_FALSE(IsBroodCell(m_Campaign.m_Sites[8].Cell()) || IsBroodCell(m_Campaign.m_Sites[11].Cell()));
    EXPECT_EQ(m_Campaign.m_Sites[12].m_nKind, SITE_NONE);
    EXPECT_THAT(m_Campaign.m_News, IsEmpty());

    SpreadBrood({47, 20});
    EXPECT_EQ(m_Campaign.m_Sites[7].m_nKind, SITE_NONE);
    EXPECT_EQ(m_Campaign.m_Sites[8].m_bActive, 1) << "the next command post takes over";
    // The list then holds just this one event, so the loss of the command post made no news.
    SpreadBrood({47, 2});
    EXPECT_THAT(m_Campaign.m_News, ElementsAre(NEWS_CAMPAIGN_LOST));
}

TEST_F(BroodTest, StockIsSoldUntilItFitsTheBudget)
{
    WeaponRecord& gun = m_Database.m_Weapons.emplace_back();
    gun.m_nId = 2;
    gun.m_nWeight = 100;
    m_Campaign.m_WeaponStock[2] = 25;
    SpreadBrood({5, 5});
    // 25 guns of 100 weigh 2500; five are sold, which leaves 2000.
    EXPECT_EQ(m_Campaign.m_WeaponStock[2], 20);
}

TEST_F(BroodTest, AttacksStrikeFromNearbyAndStayUntilTheirSourceIsCleared)
{
    m_Game.m_nStrategicClock = 1000;
    LaunchBroodAttack({43, 2}); // four cells away: never strikes
    LaunchBroodAttack({45, 8});
    LaunchBroodAttack({45, 8});  // from there one comes already
    LaunchBroodAttack({47, 14}); // a site
    // Four calls make two entries: the repeated source and the one on a site add nothing.
    ASSERT_EQ(CountActiveTableEntries(), 2);
    EXPECT_TRUE(IsAttackKnown(m_Campaign.m_Attacks[0]));
    EXPECT_FALSE(IsAttackKnown(m_Campaign.m_Attacks[1]));

    PassDays(10);
    EXPECT_EQ(CountMissions(41) + CountMissions(62), 0);
    EXPECT_EQ(CountMissions(60) + CountMissions(61), 1) << "one battle at a time";
    EXPECT_TRUE(IsAttackKnown(m_Campaign.m_Attacks[1]));

    EXPECT_FALSE(RemoveBroodAttackAt({1, 1}));
    EXPECT_TRUE(RemoveBroodAttackAt({43, 2}));
    ResolveBroodAttacks();
    ASSERT_EQ(m_Campaign.m_Attacks.size(), 1u);
    // This attack has struck already and is still in the table, because its source was not
    // cleared.
    EXPECT_EQ(m_Campaign.m_Attacks[0].Source(), (CityCell{45, 8}));
}

TEST_F(BroodTest, AttacksStrikeByChance)
{
    constexpr int ATTACKS = 200;
    for (const auto& [difficulty, percentage] : {std::pair{0, 25}, {1, 50}, {2, 66}})
    {
        m_Game.m_nDifficulty = difficulty;
        int struck = 0;
        for (int i = 0; i < ATTACKS; i++)
        {
            // Both tables are emptied for each try; CountMissions goes through all missions and
            // would count an earlier battle again.
            m_Campaign.m_Attacks.clear();
            m_Campaign.m_Missions = {};
            LaunchAttackOn(SITE_FCP);
            PassDays(1);
            struck += CountMissions(42) + CountMissions(63);
        }
        // 25 percent of 200 means about 50 strikes, and roughly 30 to 70 pass. The standard
        // deviation is at most about 3.5 points, so 10 leaves room for chance.
        EXPECT_NEAR(struck * 100 / ATTACKS, percentage, 10);
    }
}

TEST_F(BroodTest, TheTableOfAttacksHasAnEnd)
{
    // The size has to stop at exactly the limit, so the 500 calls must be more than the table
    // holds.
    for (int i = 0; i < 500; i++)
        LaunchBroodAttack();
    EXPECT_EQ(m_Campaign.m_Attacks.size(), size_t{CCampaign::MAX_ATTACKS});
}

} // namespace
