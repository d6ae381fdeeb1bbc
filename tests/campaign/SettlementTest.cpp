/*
 * Plays missions without their battles and checks what SettleMission makes of them. SetUpMission
 * prepares a job and its squad, the test then writes into the game state what a battle would have
 * left, End sets the outcome, and SettleMission carries it over into the campaign. It returns true
 * when another mission follows at once, as after a won ambush, and false when the squad is home.
 * Since so much depends on the stage of the campaign, most tests first choose one with ToStage.
 */
#include "campaign/Settlement.h"
#include "campaign/ItemNumber.h"

#include "campaign/Brood.h"
#include "campaign/CampaignClock.h"
#include "campaign/CitySites.h"
#include "campaign/Depot.h"
#include "campaign/Kits.h"
#include "campaign/MissionResults.h"
#include "campaign/MissionSetUp.h"
#include "campaign/NewsEvents.h"
#include "campaign/OwnMissions.h"
#include "campaign/Stages.h"
#include "support/RunningCampaign.h"

#include <algorithm>
#include <functional>
#include <gmock/gmock.h>

using testing::Contains;
using testing::Not;

namespace
{

class SettlementTest : public RunningCampaign
{
protected:
    static constexpr int SLOT = 3;
    static constexpr KitItem RIFLE{ITEM_RIFLE, GUN_WARDEN};

    SettlementTest() { ToStage(0); }

    // Starts afresh and enters the stage. Later stages go through STAGE_OF_LAIRS first, so they
    // find what that stage sets up. News and attacks are cleared at the end, because entering a
    // stage may add some and the tests count their own.
    void ToStage(int32_t stage)
    {
        Start();
        m_Campaign.m_Attacks.clear();
        // A fixed seed makes each stage begin alike in every run.
        const GameRandScope scope(1);
        if (stage >= STAGE_OF_LAIRS)
            EnterStage(STAGE_OF_LAIRS);
        if (stage != 0)
            EnterStage(stage);
        m_Campaign.m_News.clear();
        m_Campaign.m_Attacks.clear();
    }

    static RosterAssignment Squad()
    {
        RosterAssignment squad;
        for (int member = 0; member < 4; member++)
            squad.Assign(member, 0, true);
        return squad;
    }

    // Without a deadline the job can't run out while the clock moves, so what happens to it comes
    // from the mission itself.
    void Open(int32_t number, CityCell cell)
    {
        m_Campaign.m_Missions[SLOT] = {
            .m_nX = cell.x, .m_nY = cell.y, .m_nMission = number, .m_nLocationKind = 7, .m_nDeadline = NEVER};
    }
    // What the mission and its debriefing leave behind.
    void End(bool won)
    {
        m_Game.m_bSuccess = m_Game.m_bObjectivesDone = won;
        m_Game.m_bObjectivesLost = !won;
        m_Game.m_nMissionResult = 1;
    }
    // The order matters: during sees the mission already set up and may change kits, orders or the
    // mission number, but End comes after it and overwrites any outcome it sets.
    bool Play(
        int slot, bool won, const std::function<void()>& during = [] {})
    {
        SetUpMission(slot, Squad());
        during();
        End(won);
        return SettleMission();
    }
    // As many as he can carry without his pistol.
    void TakeRifles(int member)
    {
        m_Game.m_Kits[member].m_Items = {};
        std::fill_n(m_Game.m_Kits[member].m_Items.begin(), 5, RIFLE);
    }
    // There has to be a site of this kind, since the result of the search is used unchecked.
    CityCell SiteOf(CitySiteKind kind)
    {
        return std::ranges::find(m_Campaign.m_Sites, kind, &CitySite::m_nKind)->Cell();
    }
    int CountSitesOf(CitySiteKind kind)
    {
        return static_cast<int>(std::ranges::count(m_Campaign.m_Sites, kind, &CitySite::m_nKind));
    }
};

TEST_F(SettlementTest, WhoLeavesTheBriefingChangesNothing)
{
    Open(15, {20, 20});
    const CCampaign before = m_Campaign;
    const std::vector<MemberRecord> people = m_lpPeople->m_Members;
    LaunchMission(SLOT, Squad());
    EXPECT_EQ(m_Game.m_nMission, 15);
    EXPECT_FALSE(m_Game.m_szContactTitle.empty());
    // Without a mission result SettleMission takes the launch back, and says with false that no
    // mission follows.
    EXPECT_FALSE(SettleMission());
    EXPECT_EQ(m_Campaign, before);
    EXPECT_EQ(m_lpPeople->m_Members, people);
    EXPECT_FALSE(SettleMission()) << "there is nothing left to settle";
    EXPECT_EQ(m_Campaign, before);
}

TEST_F(SettlementTest, ANewMissionBeginsWithoutKills)
{
    for (int mission = 0; mission < 2; mission++)
    {
        Open(0, {20, 20});
        Play(SLOT, true,
            [this]
            {
                KitRecord& kit = m_Game.m_Kits[0];
                EXPECT_EQ(m_Game.m_nKills + kit.m_nKills + kit.m_nShotsFired + kit.m_nShotsHit, 0);
                // The first mission leaves a 7 in each counter, and the second must find them all
                // at 0 again. The sum is enough to check, as none of them counts below 0.
                m_Game.m_nKills = kit.m_nKills = kit.m_nShotsFired = kit.m_nShotsHit = 7;
            });
    }
}

TEST_F(SettlementTest, AMissionTakesFourHoursAndIsSettledOnce)
{
    Open(0, {20, 20});
    const int32_t start = m_Game.m_nStrategicClock;
    EXPECT_FALSE(Play(SLOT, true));
    EXPECT_EQ(m_Game.m_nStrategicClock, start + 4 * HOUR);
    EXPECT_EQ(m_Campaign.m_nStageCounter, 1);
    EXPECT_EQ((m_Campaign.m_Highlights[{20, 20}]), 1);
    // Settling a second time must do nothing, or the mission would count twice towards the next
    // stage.
    EXPECT_FALSE(SettleMission());
    EXPECT_EQ(m_Campaign.m_nStageCounter, 1);
    EXPECT_EQ(m_Campaign.m_IntelligenceFiles[27], 1) << "something new to read";
}

TEST_F(SettlementTest, ALostDefenceCostsTheSite)
{
    for (const bool won : {true, false})
    {
        SCOPED_TRACE(won);
        ToStage(0);
        const int labs = CountSitesOf(SITE_LAB);
        Open(60, SiteOf(SITE_LAB));
        Play(SLOT, won);
        EXPECT_EQ(CountSitesOf(SITE_LAB), won ? labs : labs - 1);
        // These points grow with what is lost, so they stay at 0 after a won defence.
        EXPECT_EQ(m_Campaign.m_nVictoryPoints > 0, !won);
    }
}

TEST_F(SettlementTest, AWonMissionHasItsOwnReward)
{
    const CityCell cell{20, 20};
    const int magazine = FindEquipmentKind(3);
    // One reward: prepare runs after the job is opened, measure reads a single value after it is
    // settled, and won and lost are what it should then be.
    struct Row
    {
        int32_t number;
        int32_t stage;
        std::function<void()> prepare;
        std::function<int32_t()> measure;
        int32_t won;
        int32_t lost;
    };
    // Mission 1 leads from stage 1 to 2, 22 makes a hive known, 33 turns a held cell to 11, and 44
    // brings the 5 ordered magazines into stock.
    const Row rows[] = {
        {1, 1, [] {}, [this] { return m_Campaign.m_nStage; }, 2, 1},
        {22, 6, [] {}, [this] { return m_Campaign.m_Hives[0].m_nActive; }, HIVE_KNOWN, HIVE_PLACED},
        {33, 5, [this, cell] { m_Campaign.m_BroodGrid[cell] = BROOD_HELD; },
            [this, cell] { return m_Campaign.m_BroodGrid[cell]; }, 11, BROOD_HELD},
        {44, 0,
            [this, magazine] { m_Campaign.m_OrderedItems[magazine] = 5, m_Campaign.m_EquipmentStock[3] = 0; },
            [this] { return m_Campaign.m_EquipmentStock[3]; }, 5, 0},
    };
    for (const Row& row : rows)
        for (const bool won : {true, false})
        {
            SCOPED_TRACE(testing::Message() << row.number << (won ? " won" : " lost"));
            // Each case starts over, since a won mission changes the campaign for the next one.
            ToStage(row.stage);
            Open(row.number, cell);
            row.prepare();
            Play(SLOT, won);
            EXPECT_EQ(row.measure(), won ? row.won : row.lost);
            // After a lost 44 the order of 5 stays open for another truck. In all other cases
            // nothing is on order.
            EXPECT_EQ(m_Campaign.m_OrderedItems[magazine], row.number == 44 && !won ? 5 : 0) << "they wait";
        }
}

TEST_F(SettlementTest, TheSourceOfAnAttackIsCleared)
{
    for (const bool won : {true, false})
    {
        ToStage(0);
        m_Campaign.m_Attacks = {{.m_nX = 20, .m_nY = 20, .m_nActive = ATTACK_KNOWN}};
        ASSERT_TRUE(OfferOwnMission({20, 20}));
        // Victories aren't counted while the player is on a mission of his own choice, and
        // counting has to be on again afterwards, won or lost.
        Play(CCampaign::OWN_MISSION, won, [this] { EXPECT_EQ(m_Campaign.m_bCountsVictories, 0); });
        EXPECT_EQ(m_Campaign.m_Attacks.empty(), won);
        EXPECT_EQ(m_Campaign.m_bCountsVictories, 1);
        EXPECT_TRUE(m_Campaign.m_Missions[CCampaign::OWN_MISSION].IsFree());
    }
}

TEST_F(SettlementTest, TheFirstLairHoldsTheKeyToTheOthers)
{
    ToStage(STAGE_OF_LAIRS);
    EXPECT_TRUE(ListOwnTargets().empty()) << "nobody sees a new lair";
    // Lairs have to grow before they can be chosen as a target.
    GrowLairs();
    const std::vector<CityCell> lairs = ListOwnTargets();
    ASSERT_FALSE(lairs.empty());
    const CityCell lair = lairs.front();
    ASSERT_TRUE(OfferOwnMission(lair));
    Play(CCampaign::OWN_MISSION, true, [this] { EXPECT_EQ(m_Game.m_nMission, 34); });
    // The first victory brings the key, which sets the sequence to -1, but the lair itself is
    // still there and can be attacked again.
    EXPECT_EQ(m_Campaign.m_nSequence, -1);
    EXPECT_TRUE(IsBroodCell(lair));

    // It ends below the ground, under another number.
    ASSERT_TRUE(OfferOwnMission(lair));
    Play(CCampaign::OWN_MISSION, true,
        [this]
        {
            EXPECT_EQ(m_Game.m_nMission, 46);
            // The settlement goes by the number the mission ends with. Left at 46, this would not
            // stand for the fight below the ground that destroys the lair.
            m_Game.m_nMission = 47;
        });
    EXPECT_FALSE(IsBroodCell(lair));
}

TEST_F(SettlementTest, HivesTellWhatTheyWere)
{
    const struct
    {
        int hive;
        int32_t ends;
        int32_t value;
        int32_t news;
    } rows[] = {{0, 38, 1, NEWS_PORTAL_HIVE}, {3, 50, 2, NEWS_BREEDING_HIVE}, {6, 56, 2, NEWS_PLAGUE_HIVE}};
    for (const auto& row : rows)
        for (const bool won : {true, false})
        {
            SCOPED_TRACE(testing::Message() << row.hive << won);
            ToStage(STAGE_OF_HIVES);
            // The reference stays good for the whole case because the stage is entered before it
            // is taken.
            const HiveObjective& hive = m_Campaign.m_Hives[row.hive];
            EXPECT_TRUE(IsTargetShown(hive.Cell()));
            ASSERT_TRUE(OfferOwnMission(hive.Cell()));
            Play(CCampaign::OWN_MISSION, won,
                [&]
                {
                    // An attack on a hive also ends under another number and at another kind of
                    // place than it began, and these decide which hive was beaten.
                    m_Game.m_nMission = row.ends;
                    m_Game.m_nLocationKind = 15;
                });
            EXPECT_EQ(hive.m_nValue, won ? row.value : 0);
            EXPECT_EQ(IsBroodCell(hive.Cell()), !won);
            EXPECT_EQ(std::ranges::count(m_Campaign.m_News, row.news) > 0, won);
            // Entry 14 drops out of the follow-ups when the portal hive is destroyed. After any
            // other hive, or a defeat, it is there once.
            EXPECT_EQ(std::ranges::count(m_Game.m_FollowUps, 14), won && row.hive == 0 ? 0 : 1);
        }
}

TEST_F(SettlementTest, TheDeadLeaveTheirPlaceAndOthersWaitAtTheMind)
{
    ToStage(STAGE_OF_THE_MIND);
    OfferPortal();
    const auto portal = std::ranges::find(m_Campaign.m_Missions, MISSION_PORTAL, &CityMission::m_nMission);
    ASSERT_NE(portal, m_Campaign.m_Missions.end());
    const auto member = [this](int place) -> MemberRecord& { return *m_lpPeople->GetMemberById(place + 1); };
    Play(static_cast<int>(portal - m_Campaign.m_Missions.begin()), true,
        [&]
        {
            // One member dies and another goes ahead through the portal, badly hurt and with a
            // full pack, while the other two of the squad come home.
            m_Game.m_Kits[0].m_nStatus = STATUS_DEAD;
            m_Game.m_Kits[1].m_nStatus = STATUS_GONE_AHEAD;
            TakeRifles(1);
            member(1).m_nHealth = 1;
        });
    EXPECT_TRUE(IsMemberGone(0));
    EXPECT_EQ(m_Game.m_Kits[0].m_Items[0], KitItem());
    // He isn't back at home but waits, healed to his full health although he arrived with 1.
    EXPECT_EQ(member(1).m_nReturnTime, MemberRecord::AT_THE_MIND);
    EXPECT_EQ(member(1).m_nHealth, member(1).m_nMaxHealth);
    EXPECT_TRUE(KitHasItem(m_Game.m_Kits[1], {STANDARD_ITEM_CLASS, STANDARD_ITEM_ID}));
    // Elsewhere a rifle too many goes to the store to make room for the standard item. Whoever
    // went ahead gets that item and keeps all five rifles.
    EXPECT_EQ(std::ranges::count(m_Game.m_Kits[1].m_Items, RIFLE), 5) << "he needs all that he has there";
    EXPECT_EQ(m_Game.m_Kits[0].m_nStatus, STATUS_AT_HOME);
    EXPECT_EQ(std::ranges::count_if(m_Campaign.m_Missions, [](const CityMission& mission)
                  { return !mission.IsFree() && mission.m_nMission == MISSION_PORTAL; }),
        1)
        << "the way stays open";

    // With the fourth one the last battle begins, at once and with these four.
    for (int place = 2; place < 4; place++)
    {
        member(place).m_bHired = 0;
        member(place).m_nReturnTime = MemberRecord::AT_THE_MIND;
    }
    // The job is looked up anew, since the portal is offered again after a mission and may have
    // another slot.
    const auto next = std::ranges::find_if(m_Campaign.m_Missions,
        [](const CityMission& mission) { return !mission.IsFree() && mission.m_nMission == MISSION_PORTAL; });
    RosterAssignment others;
    for (int place = 4; place < 8; place++)
        others.Assign(place, 0, true);
    SetUpMission(static_cast<int>(next - m_Campaign.m_Missions.begin()), others);
    m_Game.m_Kits[4].m_nStatus = STATUS_GONE_AHEAD;
    End(true);
    EXPECT_TRUE(SettleMission());
    EXPECT_EQ(m_Game.m_nMission, MISSION_MIND);
    EXPECT_EQ(m_Game.m_nLocationKind, 25);
    // Places 1 to 3 were waiting and 4 has just joined them. Place 0 is dead, and 5 to 7 of the
    // second squad don't take part.
    for (int place = 0; place < 8; place++)
        EXPECT_EQ(m_Game.m_Kits[place].m_bOnMission, place >= 1 && place <= 4) << place;
}

TEST_F(SettlementTest, AnAmbushDelaysTheMission)
{
    for (const bool won : {true, false})
        for (const int dead : {0, 1})
        {
            SCOPED_TRACE(testing::Message() << won << dead);
            ToStage(0);
            Open(14, {20, 20});
            SetUpMission(SLOT, Squad(), true);
            EXPECT_EQ(m_Game.m_nMission, MISSION_AMBUSH);
            EXPECT_EQ(m_Game.m_nLocationKind, 16);
            if (dead)
                m_Game.m_Kits[2].m_nStatus = STATUS_DEAD;
            End(won);
            const int32_t now = m_Game.m_nStrategicClock;
            // The squad goes on to its real mission only if it won and lost nobody.
            const bool goesOn = won && !dead;
            EXPECT_EQ(SettleMission(), goesOn);
            // An ambush isn't a mission of its own: it doesn't count for the stage, and the job it
            // interrupted stays open.
            EXPECT_EQ(m_Campaign.m_nStageCounter, 0);
            EXPECT_FALSE(m_Campaign.m_Missions[SLOT].IsFree());
            EXPECT_TRUE(m_Campaign.m_Missions[CCampaign::OWN_MISSION].IsFree());
            if (goesOn)
            {
                EXPECT_EQ(m_Game.m_nMission, 14);
                // Going on costs no time, as the four hours are counted for the mission itself.
                EXPECT_EQ(m_Game.m_nStrategicClock, now);
                m_Game.m_nMissionResult = 0; // the player calls them back, and sends them once more
                EXPECT_FALSE(SettleMission());
                // Whoever has just fought off an ambush isn't met by a second one at the same
                // moment. As soon as the clock moves, the danger is back.
                EXPECT_EQ(AmbushChance(SLOT), 0);
                UpdateClock(1);
                EXPECT_GT(AmbushChance(SLOT), 0);
            }
        }
}

TEST_F(SettlementTest, TheWayThroughTheBroodIsDangerous)
{
    const CityCell post = SiteOf(SITE_FCP);
    const auto active = std::ranges::find_if(
        m_Campaign.m_Sites, [](const CitySite& site) { return site.m_nKind == SITE_FCP && site.m_bActive; });
    ASSERT_NE(active, m_Campaign.m_Sites.end());
    m_Campaign.m_BroodGrid.Fill(BROOD_FREE);
    // A cell four columns from an active post, on the side where the city has room.
    const CityCell cell{active->m_nX < 24 ? active->m_nX + 4 : active->m_nX - 4, active->m_nY};
    Open(14, cell);
    // Each cell of the way adds to the chance: 5 where the brood is absent and 50 where it holds
    // the ground, so four cells give 20 or 200.
    EXPECT_EQ(AmbushChance(SLOT), 4 * 5);
    m_Campaign.m_BroodGrid.Fill(BROOD_HELD);
    EXPECT_EQ(AmbushChance(SLOT), 4 * 50);
    Open(MISSION_HQ, cell);
    // The defence of the headquarters needs no journey, so nobody can be ambushed on it.
    EXPECT_EQ(AmbushChance(SLOT), 0);
    EXPECT_TRUE(IsInCity(post));
}

TEST_F(SettlementTest, SpecimensAreWantedUntilOneIsBroughtHome)
{
    ToStage(3);
    Open(14, {20, 20});
    Play(SLOT, true,
        [this]
        {
            EXPECT_EQ(m_Game.m_nSpecialOrder, 1);
            EXPECT_EQ(m_Game.m_nSpecimenKind, 3);
            // End doesn't touch this, so the order counts as met when the mission is settled.
            m_Game.m_bOrderMet = 1;
        });
    EXPECT_THAT(m_Campaign.m_News, Contains(NEWS_FIRST_SPECIMEN + 1));
    EXPECT_EQ(
        m_Campaign.m_CreatureFiles[7] + m_Campaign.m_CreatureFiles[8] + m_Campaign.m_CreatureFiles[9], 3);
    EXPECT_GT(m_Campaign.m_ItemAvailability[FindEquipmentKind(40)], 0);
    m_Campaign.m_News.clear();
    Open(14, {20, 20});
    // A kind that was brought home isn't asked for again.
    Play(SLOT, true, [this] { EXPECT_NE(m_Game.m_nSpecialOrder, 1); });

    EXPECT_LE(m_Campaign.m_ItemAvailability[FindEquipmentKind(GEAR_SHELL_SUIT)], 0);
    ToStage(5);
    m_Campaign.m_nSequence = -1;  // the key of the lairs is there
    // Kind 6 is asked for once 2 is home, and after both the suit can be had.
    for (const int kind : {2, 6}) // one after the other
    {
        Open(14, {20, 20});
        Play(SLOT, true,
            [this, kind]
            {
                EXPECT_EQ(m_Game.m_nSpecimenKind, kind);
                m_Game.m_bOrderMet = 1;
            });
    }
    EXPECT_GT(m_Campaign.m_ItemAvailability[FindEquipmentKind(GEAR_SHELL_SUIT)], 0);

    ToStage(4);
    // Five failures pass without a word, and the sixth brings the news.
    for (int attempt = 1; attempt <= 6; attempt++)
    {
        m_Campaign.m_News.clear();
        Open(14, {20, 20});
        Play(SLOT, false, [this] { m_Game.m_bOrderMet = 0; });
        EXPECT_EQ(std::ranges::count(m_Campaign.m_News, NEWS_SPECIMEN_FAILED), attempt == 6) << attempt;
    }
}

TEST_F(SettlementTest, FindsGoToStockWhileTheBudgetLasts)
{
    // Finds lie in pairs of class and number, so three of them fill the first six entries with 5,
    // 36, 5, 36, 5, 36.
    const auto find = [this](int count)
    {
        for (int i = 0; i < count; i++)
        {
            m_Game.m_MissionItems[2 * i] = 5;
            m_Game.m_MissionItems[2 * i + 1] = 36;
        }
    };
    m_Campaign.m_EquipmentStock[36] = 0;
    Open(0, {20, 20});
    Play(SLOT, true, [&] { find(3); });
    EXPECT_EQ(m_Campaign.m_EquipmentStock[36], 3);
    Open(0, {20, 20});
    // The finds of a lost mission stay behind, and the stock remains at 3.
    Play(SLOT, false, [&] { find(3); });
    EXPECT_EQ(m_Campaign.m_EquipmentStock[36], 3);

    // Too much is a question, which costs funding sites, until none is left.
    m_Campaign.m_News.clear();
    // Adds as many weapons as the free budget can carry, so further finds don't fit.
    m_Campaign.m_WeaponStock[2] += EquipmentBudget() / m_lpPeople->GetWeaponById(2)->m_nWeight;
    for (const int count : {12, 8}) // in an ambush and in the mission after it
    {
        Open(0, {20, 20});
        Play(SLOT, true, [&] { find(count); });
    }
    // The 12 and the 8 wait together as one question. None of them is in stock until the player
    // accepts, and then 3 + 20 make 23.
    EXPECT_EQ(std::ranges::count(m_Campaign.m_News, NEWS_CACHE_FOUND), 1);
    EXPECT_EQ(m_Campaign.m_EquipmentStock[36], 3);
    const int32_t budget = BaseEquipmentBudget();
    EXPECT_TRUE(AcceptFoundCache());
    EXPECT_EQ(m_Campaign.m_EquipmentStock[36], 23);
    // Giving up a funding site raises the budget by 500, which is enough for these finds.
    EXPECT_EQ(BaseEquipmentBudget(), budget + 500);
    EXPECT_GE(EquipmentBudget(), 0);

    // Where no site is left that could pay for it all, what fits is taken.
    const int32_t rifles = m_Campaign.m_WeaponStock[2];
    // An excess this large can't be paid for by any sites that are left. The 5 small pieces still
    // fit, 23 + 5 = 28, but none of the 10,000 rifles, and the result is false.
    m_Campaign.m_FoundCache[FindEquipmentKind(36)] = 5;
    m_Campaign.m_FoundCache[FindWeaponKind(2)] = 10'000;
    m_Campaign.m_nFoundCacheExcess = 100'000;
    EXPECT_FALSE(AcceptFoundCache());
    EXPECT_EQ(m_Campaign.m_EquipmentStock[36], 28);
    EXPECT_EQ(m_Campaign.m_WeaponStock[2], rifles);
}

TEST_F(SettlementTest, WhatDoesNotFitIntoAPackGoesToTheStore)
{
    for (const bool won : {true, false})
    {
        SCOPED_TRACE(won);
        const int32_t before = StockOf(RIFLE);
        Open(0, {20, 20});
        Play(SLOT, won, [this] { TakeRifles(0); });
        EXPECT_TRUE(KitHasItem(m_Game.m_Kits[0], STANDARD_ITEM)) << "everybody keeps one";
        // The standard item takes the room of one rifle. After a victory that rifle goes to the
        // store, after a defeat it is lost, so the stock grows by 1 or by 0.
        EXPECT_EQ(StockOf(RIFLE), before + won);
    }
}

TEST_F(SettlementTest, TheDebriefingCountsAndAwards)
{
    // Concludes one mission with the first few of the squad dead and returns the experience to be
    // shared out. The counts of missions and victories run on from call to call, which gives 3 and
    // 2 below.
    const auto conclude = [this](bool won, int32_t dead)
    {
        m_Game.m_nCampaignLength = 1;
        Open(0, {20, 20});
        SetUpMission(SLOT, Squad());
        ClearMissionOutcome();
        End(won);
        for (int member = 0; member < dead; member++)
            m_Game.m_Kits[member].m_nStatus = STATUS_DEAD;
        ConcludeMission();
        return m_Game.m_fUnspentExperience;
    };
    EXPECT_EQ(conclude(true, 0), 60); // a mission with few kills
    EXPECT_EQ(conclude(false, 3), 120);
    EXPECT_EQ(conclude(true, 4), 0) << "nobody is left to learn";
    EXPECT_EQ(m_Game.m_nMissionCount, 3);
    EXPECT_EQ(m_Game.m_nMissionsWon, 2);

    // With true the debriefing belongs to a replay, so it gives no experience and leaves both
    // counts alone.
    ConcludeMission(true);
    EXPECT_EQ(m_Game.m_fUnspentExperience, 0) << "it was only watched";
    EXPECT_EQ(m_Game.m_nMissionCount, 3);
    EXPECT_EQ(m_Game.m_nMissionsWon, 2);

    // The Faithful grow stronger, at first.
    CreatureStatRecord& faithful = *m_lpPeople->GetCreatureById(15);
    RaiseCampaignThreat();
    EXPECT_EQ(m_Game.m_BroodTallies[2], 2);
    m_Game.m_nMissionCount = 8;
    faithful.m_nAccuracy = 25;
    faithful.m_nHealth = 15;
    RaiseCampaignThreat();
    // With 8 missions behind the squad the tally rises from 2 to 3, and creature 15 gains 1 in
    // accuracy and 2 in health.
    EXPECT_EQ(m_Game.m_BroodTallies[2], 3);
    EXPECT_EQ(faithful.m_nAccuracy, 26);
    EXPECT_EQ(faithful.m_nHealth, 17);
    // From this campaign stage on the same call raises the tally no further.
    m_Game.m_nCampaignStage = 2;
    RaiseCampaignThreat();
    EXPECT_EQ(m_Game.m_BroodTallies[2], 3);
}

} // namespace
