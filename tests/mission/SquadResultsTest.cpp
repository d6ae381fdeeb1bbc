/*
 * RecordSquadResults carries the state of a running mission over into the campaign: health, kits,
 * fates, and what was found or salvaged. Its argument is true when the squad goes on to a next
 * place and false when it goes home, and several tests record the same mission in both ways to
 * compare them. The live side is reached through Soldier and Squad, the recorded side through the
 * kits and lists of the game state and the character database. Reading the recorded side before
 * the call therefore gives what was brought along.
 */
#include "mission/location/SquadResults.h"
#include "campaign/Kits.h"
#include "campaign/Settlement.h"
#include "mission/weapons/WorldItems.h"
#include "services/ByteReader.h"
#include "services/ByteWriter.h"
#include "support/SquadHost.h"

// What a mission leaves to the campaign.
class SquadResultsTest : public SquadHost
{
protected:
    // The squad is already in the yard when a test body begins.
    SquadResultsTest() { StartOnMap(OpenYard()); }

    static int CountInKit(int member, KitItem item)
    {
        return static_cast<int>(std::ranges::count(g_lpGameState->m_Kits[member].m_Items, item));
    }
    static int CountSalvaged(KitItem item)
    {
        const auto& salvage = g_lpGameState->m_MissionItems;
        int count = 0;
        // The list is flat, class and id in turn, and a class of -1 ends it: 3, 18, -1 holds one
        // item. The test of i + 1 keeps a list without an end mark from being read past its size.
        for (size_t i = 0; i + 1 < salvage.size() && salvage[i] != -1; i += 2)
            count += salvage[i] == item.m_nClass && salvage[i + 1] == item.m_nId;
        return count;
    }
    static int CountFound(KitItem item)
    {
        const std::array<int32_t, 2> pair{item.m_nClass, item.m_nId};
        return static_cast<int>(std::ranges::count(g_lpGameState->m_LevelItems, pair));
    }
};

constexpr KitItem GUN{2, 9};
// Shares the 9 with its gun; only the class tells them apart.
constexpr KitItem MAGAZINE{ITEM_MAGAZINE, 9};
constexpr KitItem MEDIKIT{ITEM_MEDICINE, 54};

TEST_F(SquadResultsTest, WoundsAndSpentRoundsComeHome)
{
    const int before = CountInKit(0, MAGAZINE);
    ASSERT_EQ(CountInKit(0, GUN), 1);
    ASSERT_GE(before, 2);
    SoldierRecord& soldier = Soldier();
    // The gun's record names its magazine by item number. One round less is enough for the
    // magazine to count as used.
    Item(Item(soldier.ItemInHand).Magazine).Rounds--;
    Squad().TakeDamage(0, soldier.MaxHealth / 4, 0, -1);
    // Taken between the blow and the medikit, since the way home records this value and the way on
    // the treated one.
    const int wounded = soldier.Health;
    Squad().AutoUseMedikit(0, true);
    const int treated = soldier.Health;
    ASSERT_GT(treated, wounded);

    RecordSquadResults(false);
    EXPECT_EQ(g_lpCharacterDatabase->GetMemberById(1)->m_nHealth, wounded) << "it still has to heal";
    EXPECT_EQ(CountInKit(0, GUN), 1);
    EXPECT_EQ(CountInKit(0, MAGAZINE), before - 1);
    EXPECT_EQ(CountInKit(0, MEDIKIT), 1) << "one of two was opened";
    EXPECT_EQ(CountInKit(1, MEDIKIT), 2);
    // Gear that he brought himself is not a find.
    EXPECT_EQ(CountFound(GUN), 0);

    // The same wounds and the same used magazine, recorded as on the way on.
    RecordSquadResults(true);
    EXPECT_EQ(CountInKit(0, MAGAZINE), before) << "filled up for the next place";
    EXPECT_EQ(g_lpCharacterDatabase->GetMemberById(1)->m_nHealth, treated);

    // This status brings the refill even with false.
    m_pGame->m_Kits[0].m_nStatus = STATUS_GONE_AHEAD;
    RecordSquadResults(false);
    EXPECT_EQ(CountInKit(0, MAGAZINE), before) << "the portal leads on, too";
}

TEST_F(SquadResultsTest, WhoeverCarriesAllHeCanHasItInTheNextPlace)
{
    // Stops at the first refusal, when he can carry no more; the load must then survive being
    // handed out again.
    while (g_lpWorldItems->PickUpItem(ITEM_GRENADE, GEAR_GRENADE, 0, -1, false))
    {
    }
    RecordSquadResults(true);
    const int32_t before = KitLoad(m_pGame->m_Kits[0]);
    GoOnToNextPlace();
    RecordSquadResults(true);
    EXPECT_EQ(KitLoad(m_pGame->m_Kits[0]), before);
}

TEST_F(SquadResultsTest, OnlyABoostThatLastsWearsOffOnTheWayOn)
{
    const int health = Soldier().Health;
    // Sets both: the health he falls back to when the boost ends, and the value expected in the
    // record while it still lasts.
    const int before = Soldier().DelayedHealth = health / 2;
    Soldier().DelayedHealthTicks = 20;
    RecordSquadResults(true);
    EXPECT_EQ(g_lpCharacterDatabase->GetMemberById(1)->m_nHealth, before);

    Soldier().Health = before - 1; // a blow has taken more than the boost gave
    // Longer than the 20 ticks left, so the boost is over. After that the fallback value must no
    // longer lower what is recorded.
    Run(30);
    Soldier().Health = health;
    RecordSquadResults(true);
    EXPECT_EQ(g_lpCharacterDatabase->GetMemberById(1)->m_nHealth, health);
}

TEST_F(SquadResultsTest, OnlyWhoWinsGathersWhatLiesThere)
{
    constexpr KitItem TOAD{3, 18};
    const CellPoint cell = Squad().Cell(0);
    // There are two toads: this one stays on the floor, and the next line gives soldier 1 another
    // of his own.
    g_lpWorldItems->AddItem({.floor = {cell.x, cell.y, cell.z - 1}, .id = TOAD.m_nId, .itemClass = 3});
    ASSERT_TRUE(g_lpWorldItems->PickUpItem(TOAD.m_nClass, TOAD.m_nId, 1, -1, false));
    Squad().KillSoldier(3);
    const int ownGuns = CountInKit(3, {2, 15});
    ASSERT_GT(ownGuns, 0);
    EXPECT_EQ(m_pGame->m_Kits[2].m_nStatus, STATUS_ON_MISSION);
    EXPECT_EQ(m_pGame->m_Kits[3].m_nStatus, STATUS_DEAD);

    RecordSquadResults(false);
    EXPECT_EQ(CountSalvaged(TOAD), 0);
    EXPECT_EQ(CountInKit(1, TOAD), 1);
    EXPECT_EQ(CountFound(TOAD), 1);

    // Nothing else differs from the first record. The finds are then 2 and not 3, so the carried
    // toad is not counted again.
    g_lpGameState->m_bSuccess = 1;
    RecordSquadResults(false);
    EXPECT_EQ(CountSalvaged(TOAD), 1);
    EXPECT_EQ(CountFound(TOAD), 2);
    EXPECT_EQ(CountSalvaged({2, 15}), 1) << "of the dead";
}

TEST_F(SquadResultsTest, SoldiersBehaveInTheNextFarPlaceAsTheyWereTold)
{
    // The first value has one bit for each soldier, so 2 means soldier 1. In the settings, the
    // second value picks what is changed: 0 the pace, 2 the range.
    Post(COMMAND_CHANGE_STANCE, {2, STANCE_CROUCH});
    Post(COMMAND_CHANGE_SETTING, {2, 0, PACE_WALK, 0});
    Post(COMMAND_CHANGE_SETTING, {2, 2, 10, 0});
    Run(2);
    // Copies only the SoldierState part of the record, the same part that is reset to its defaults
    // below.
    const SoldierState told = Soldier(1);
    ASSERT_EQ(told.MoveSpeed, PACE_WALK);
    ASSERT_EQ(told.EngageRange, 10);
    RecordSquadResults(false);
    // Through bytes and back, so the settings must be in the saved game and not just in memory.
    ByteWriter saved;
    m_pGame->Save(saved);
    ByteReader in(saved.Data());
    ASSERT_TRUE(m_pGame->Load(in, CGameState::BLOCK_VERSION));

    static_cast<SoldierState&>(Soldier(1)) = {};
    g_lpLevel->m_nLevelType = LEVEL_DOCKS;
    Squad().RestoreSquadSettings(1);
    EXPECT_EQ(Soldier(1).MoveSpeed, PACE_RUN) << "begins anew in the city";
    g_lpLevel->m_nLevelType = LEVEL_MAYA;
    Squad().RestoreSquadSettings(1);
    // The list needs member pointers of one type; a setting of another type would not compile
    // here.
    for (const auto setting : {&SoldierState::EndStance, &SoldierState::MoveSpeed, &SoldierState::EngageRange,
             &SoldierState::AnswersWhom, &SoldierState::HoldsPlace})
        EXPECT_EQ(Soldier(1).*setting, told.*setting);
}

TEST_F(SquadResultsTest, WhoLeavesHisFriendsLosesHisSoldiers)
{
    m_pGame->m_Kits[1].m_nOwner = m_pGame->m_Kits[3].m_nOwner = 1;
    for (int turn = 0; turn < 4; turn++)
    {
        Squad().KillSoldiersOfPlayer(1);
        Run(1);
    }
    for (const int member : {0, 1, 2, 3})
        EXPECT_EQ(m_pGame->m_Kits[member].m_nStatus, member % 2 == 1 ? STATUS_DEAD : STATUS_ON_MISSION);
}
