/*
 * Follows the people of the roster and their equipment between missions: who joins a squad, who is
 * on leave, what a kit gets out of stock and how orders arrive. The tests change the campaign's
 * fields directly, call one step such as CheckMissionSquad, ApplyRememberedKits or SettleOrders,
 * and read the same fields again. Several of them repeat the call, because what a step does
 * depends on what the one before it left behind.
 */
#include "campaign/Roster.h"

#include "campaign/CampaignClock.h"
#include "campaign/CityMissions.h"
#include "campaign/Depot.h"
#include "campaign/Kits.h"
#include "campaign/MissionSetUp.h"
#include "campaign/NewsEvents.h"
#include "campaign/Recruits.h"
#include "support/RunningCampaign.h"

#include <algorithm>

namespace
{

class RosterTest : public RunningCampaign
{
protected:
    // Places count from 0 and the numbers of the members from 1, so place 8 is member 9.
    MemberRecord& Member(int place) { return *m_lpPeople->GetMemberById(place + 1); }
    int Count(int member, KitItem item)
    {
        return static_cast<int>(std::ranges::count(m_Game.m_Kits[member].m_Items, item));
    }
};

TEST_F(RosterTest, APlayerTakesFourMembersWhoAreFree)
{
    RosterAssignment squad;
    // Member 0 is not available, so nobody can take him even while the squad is empty.
    squad.m_Available[0] = 0;
    EXPECT_FALSE(squad.Assign(0, 0, true));
    for (int member = 1; member <= 4; member++)
        EXPECT_TRUE(squad.Assign(member, 0, true));
    EXPECT_FALSE(squad.Assign(5, 0, true)) << "that would be the fifth";
    EXPECT_FALSE(squad.Assign(1, 1, true)) << "he is taken";
    EXPECT_FALSE(squad.Assign(1, 1, false)) << "only his player releases him";
    EXPECT_TRUE(squad.Assign(1, 0, false));
    EXPECT_TRUE(squad.Assign(1, 1, true));
    EXPECT_EQ(squad.m_nTaken, 4);

    std::array<uint16_t, CGameState::MEMBERS> owners;
    // 0xFFFF stands for nobody, and 500 is no player who can own a member, so of the two entries
    // just the one of member 7 counts. SetAll replaces the earlier squad of four but leaves alone
    // who is available.
    owners.fill(0xFFFF);
    owners[7] = 2;
    owners[8] = 500;
    squad.SetAll(owners);
    EXPECT_EQ(squad.m_nTaken, 1);
    EXPECT_EQ(squad.m_PerPlayer[2], 1);
    EXPECT_EQ(squad.m_Available[0], 0);
}

TEST_F(RosterTest, RanksGrowWithSkills)
{
    MemberRecord& member = Member(0);
    member.m_nAccuracy = member.m_nConcealment = member.m_nThirdSkill = member.m_nSkill = 95;
    member.m_nHealth = 255;
    EXPECT_EQ(MemberRank(0), 4);
    // The same skills are worth nothing without the rank base, so both go into the rank.
    member.m_nRankBase = 0;
    EXPECT_EQ(MemberRank(0), 0);
}

TEST_F(RosterTest, TheWoundedTakeLeaveOnceAndComeBack)
{
    for (int member = 0; member < 8; member++)
        Member(member).m_nHealth = 0;
    m_Campaign.m_News.clear();
    CheckMissionSquad();
    // Eight are hurt but two may leave at a time. The news number is the first one plus the place
    // of the member, here 0 and 1.
    EXPECT_EQ(m_Campaign.m_News, (std::vector<int32_t>{NEWS_FIRST_INJURED, NEWS_FIRST_INJURED + 1}));
    EXPECT_TRUE(IsMemberUnfit(0));
    EXPECT_FALSE(IsMemberGone(0));
    CheckMissionSquad();
    EXPECT_EQ(m_Campaign.m_News.size(), 2u) << "two are away already";
    // Leave lasts longer than a day: exactly DAY later the member is still away, and one tick
    // after that he is back.
    m_Game.m_nStrategicClock += DAY - 1;
    UpdateClock(1);
    EXPECT_FALSE(Member(0).m_bHired);
    UpdateClock(1);
    EXPECT_TRUE(Member(0).m_bHired);
    CheckMissionSquad();
    EXPECT_TRUE(Member(0).m_bHired) << "once is enough";
    // With the first two back there is room again, and the next in line goes.
    EXPECT_FALSE(Member(2).m_bHired);
}

TEST_F(RosterTest, ARecruitIsGivenWhatThereIs)
{
    constexpr KitItem GRENADE{5, 36};
    m_Campaign.m_RememberedKits[8][0] = GRENADE; // of somebody who died
    ASSERT_TRUE(HireRecruit(0));
    EXPECT_EQ(Member(8).m_nId, 9);
    EXPECT_TRUE(KitHasItem(m_Game.m_Kits[8], STANDARD_ITEM));
    // Hiring doesn't hand out the grenade that place 8 remembers, but it doesn't forget it either:
    // with one in stock the call below provides it.
    EXPECT_EQ(Count(8, GRENADE), 0);
    m_Campaign.m_EquipmentStock[36] = 1;
    EXPECT_EQ(ApplyRememberedKits(8, false), -1);
    EXPECT_EQ(Count(8, GRENADE), 1);
    EXPECT_FALSE(HireRecruit(20));
}

TEST_F(RosterTest, RememberedKitsComeOutOfStock)
{
    constexpr KitItem GRENADE{5, 36};
    m_Campaign.m_EquipmentStock[36] = 0;
    // The result -1 means that nothing was lacking. The stock is 0 before and after, so the two
    // grenades he keeps are his own.
    EXPECT_EQ(ApplyRememberedKits(0, true), -1);
    EXPECT_EQ(Count(0, GRENADE), 2);
    EXPECT_EQ(m_Campaign.m_EquipmentStock[36], 0);

    // One is gone for good.
    const auto& items = m_Game.m_Kits[1].m_Items;
    // With false as the last argument the grenade doesn't return to stock, so the next call can't
    // give it back and reports a shortage.
    EXPECT_TRUE(RemoveKitItem(1, static_cast<int>(std::ranges::find(items, GRENADE) - items.begin()), false));
    EXPECT_EQ(ApplyRememberedKits(1, false), 1);
    EXPECT_EQ(Count(1, GRENADE), 1);
    m_Campaign.m_RememberedKits[1] = {};
    EXPECT_EQ(ApplyRememberedKits(1, false), -1);
    EXPECT_EQ(Count(1, GRENADE), 1) << "nothing to remember, nothing to change";
}

TEST_F(RosterTest, OrdersComeWithAMissionAndReturnsAtOnce)
{
    // Stock is counted by item number, but orders and availability by kind, so each number has to
    // be translated first.
    const int grenade = FindEquipmentKind(36);
    const int medikit = FindEquipmentKind(54);
    m_Campaign.m_EquipmentStock[54] = 3;
    const int32_t available = m_Campaign.m_ItemAvailability[medikit];
    m_Campaign.m_StockOrders[grenade] = 4;
    // A negative order is a return. It takes effect at once: 3 in stock become 1, and 2 more are
    // available.
    m_Campaign.m_StockOrders[medikit] = -2;
    SettleOrders();
    EXPECT_EQ(m_Campaign.m_EquipmentStock[54], 1);
    EXPECT_EQ(m_Campaign.m_ItemAvailability[medikit], available + 2);
    EXPECT_EQ(m_Campaign.m_OrderedItems[grenade], 4);
    EXPECT_EQ(m_Campaign.m_Missions[0].m_nMission, 44);

    m_Campaign.m_StockOrders[grenade] = 1;
    SettleOrders();
    EXPECT_EQ(m_Campaign.m_StockOrders[grenade], 1) << "it waits while a truck is on its way";

    // The 4 that nobody fetched stay in m_OrderedItems, and the waiting order of 1 joins them,
    // which makes 5.
    RemoveCityMission(0, true, false);
    SettleOrders();
    EXPECT_EQ(m_Campaign.m_Missions[0].m_nMission, 44);
    EXPECT_EQ(m_Campaign.m_OrderedItems[grenade], 5) << "what nobody fetched comes as well";

    RemoveCityMission(0, true, false);
    SettleOrders();
    EXPECT_TRUE(m_Campaign.m_Missions[0].IsFree()) << "it waits for a new order";
    // A stock as large as the whole budget leaves no room, yet one piece may still be ordered,
    // because a new order is what sends the truck with the 5 left behind.
    m_Campaign.m_EquipmentStock[54] = BaseEquipmentBudget();
    ASSERT_EQ(RoomForOrders(), 0);
    ChangeOrder(medikit, 2);
    EXPECT_EQ(m_Campaign.m_StockOrders[medikit], 1) << "no more than brings the rest";
    SettleOrders();
    EXPECT_EQ(m_Campaign.m_Missions[0].m_nMission, 44);
    EXPECT_EQ(m_Campaign.m_OrderedItems[grenade], 5);
    ChangeOrder(medikit, 1);
    EXPECT_EQ(m_Campaign.m_StockOrders[medikit], 0) << "all of it is on its way";

    RemoveCityMission(0, true, false);
    // While supplies are halted, what is left over opens the mission without a new order, unlike
    // above.
    m_Campaign.m_bSuppliesHalted = 1;
    SettleOrders();
    EXPECT_FALSE(m_Campaign.m_Missions[0].IsFree()) << "no order can bring it any more";
}

TEST_F(RosterTest, AMissionIsSetUpAlikeEachTime)
{
    // Sets up the same job from the same seed, and checks that SetUpMission leaves the state of
    // the game's random numbers as it found it.
    const auto setUp = [this](int32_t number, int32_t difficulty)
    {
        m_Game.m_nDifficulty = difficulty;
        m_Campaign.m_Missions[0] = {
            .m_nX = 20, .m_nY = 21, .m_nMission = number, .m_nLocationKind = 7, .m_nDeadline = NEVER};
        const GameRandScope scope(7);
        const uint32_t state = GetGameRandState();
        SetUpMission(0, {});
        EXPECT_EQ(GetGameRandState(), state);
        return m_Game.m_nMissionQuantity;
    };
    // The bounds are indexed by difficulty: mission 28 at difficulty 1 may ask for 12 to 20, while
    // mission 4 has a fixed quantity.
    const struct
    {
        int32_t number;
        std::array<int32_t, 3> least;
        std::array<int32_t, 3> most;
    } rows[] = {{4, {4, 8, 12}, {4, 8, 12}}, {28, {8, 12, 16}, {12, 20, 24}}, {35, {6, 12, 18}, {9, 15, 21}}};
    for (const auto& row : rows)
        for (int32_t difficulty = 0; difficulty < 3; difficulty++)
        {
            const int32_t quantity = setUp(row.number, difficulty);
            EXPECT_GE(quantity, row.least[difficulty]) << row.number;
            EXPECT_LE(quantity, row.most[difficulty]) << row.number;
            const std::string name = m_Game.m_szPlaceName1 + m_Game.m_szPlaceName2;
            EXPECT_EQ(setUp(row.number, difficulty), quantity);
            EXPECT_EQ(m_Game.m_szPlaceName1 + m_Game.m_szPlaceName2, name);
            EXPECT_GT(name.size(), 6u);
        }

    // There is always a piece that 18 can be about.
    for (int i = 0; i < 12; i++)
    {
        setUp(18, 1);
        // The piece follows from the variant: 21 gives 198, 22 gives 199.
        EXPECT_EQ(m_Game.m_nArtefactType, m_Game.m_nVariant - 21 + 198);
    }
}

} // namespace
