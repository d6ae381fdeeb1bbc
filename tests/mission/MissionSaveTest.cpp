/*
 * Checks that soldiers, items and level variables survive a change of zones, and that a saved
 * mission with bad contents is either refused or can be played on. The squad has to walk out
 * before its zone is changed or saved. The tests on saved games then go from SaveZone and
 * SaveMidMissionGame to ReadMissionPart and GoOn, and either of the last two may turn the bytes
 * down.
 */
#include "mission/location/MissionSave.h"

#include "Fuzz.h"
#include "mission/squad/CarriedItems.h"
#include "services/ByteWriter.h"
#include "support/CreatureHost.h"

namespace
{

class MissionSaveTest : public CreatureHost
{
protected:
    MissionSaveTest() { StartOnZones({OpenYard(), OpenYard()}); }
    void WalkOut()
    {
        for (SoldierRecord& soldier : Squad().Soldiers())
            soldier.SavedPosX = 0;
    }
};

// What has to do with the place where a soldier stands.
void TakePlace(SoldierState& soldier, const SoldierState& from)
{
    const auto take = [&](auto... fields) { ((soldier.*fields = from.*fields), ...); };
    using State = SoldierState;
    // These fields come from the new state and so compare equal; what is not listed here has to
    // arrive as it was.
    take(&State::hSprite, &State::PosX, &State::PosY, &State::PosZ, &State::TileX, &State::TileY,
        &State::TileLevel, &State::Level, &State::SavedPosX, &State::SavedPosY, &State::SavedPosZ,
        &State::ZoneAtCreation, &State::Present, &State::Selected, &State::PendingAnimations,
        &State::PendingParams, &State::AnimMoves, &State::AnimFires, &State::CueCounter,
        &State::CorpseSprite);
}

uint32_t HashOf(const SoldierState& soldier)
{
    StateHash hash;
    hash.AddWhole(soldier);
    return hash.Value();
}

TEST_F(MissionSaveTest, TheSquadForgetsNothingOnItsWay)
{
    Run(2);
    // The high byte is the soldier's index: 256 * 3 + 125 is 893, and 893 / 256 gives 3, the one
    // expected dead below.
    Post(COMMAND_SOLDIER_DIES, {256 * 3 + 125});
    // Here soldiers are bits: 2 is 1 << 1, soldier 1.
    Post(COMMAND_CHANGE_STANCE, {2, STANCE_CROUCH});
    Post(COMMAND_TAKE_THROWABLE, {4});
    Run(200);
    // Set after the long run, so that no turn can alter these values before they are copied.
    Soldier(0).SetHealth(12);
    Soldier(0).DelayedHealth = 5;
    Soldier(0).DelayedHealthTicks = 900;
    Soldier(1).QuickItemClass[1] = 9;
    Soldier(1).QuickItemType[1] = 50;
    m_pLevel->m_aLevelVars[7] = 3;
    EXPECT_TRUE(Soldier(3).Dead);
    EXPECT_EQ(Soldier(1).EndStance, STANCE_CROUCH);
    const std::vector<SoldierState> before(Squad().Soldiers().begin(), Squad().Soldiers().end());
    const std::string name = Soldier(1).ShortName;
    const auto items = g_lpWorldItems->m_Items;

    WalkOut();
    ASSERT_TRUE(ChangeZone(0, 6));
    for (int i = 0; i < std::ssize(before); i++)
    {
        SoldierState expected = before[i];
        TakePlace(expected, Soldier(i));
        expected.EndStance = STANCE_STAND; // as whoever comes in
        EXPECT_EQ(HashOf(Soldier(i)), HashOf(expected)) << "soldier " << i;
    }
    EXPECT_EQ(Soldier(1).ShortName, name);
    EXPECT_EQ(m_pLevel->m_aLevelVars[7], 3);
    for (int i = 0; i < MAX_ITEMS; i++)
    {
        EXPECT_EQ(Item(i).ItemState, items[i].ItemState);
        EXPECT_TRUE(IsSameKind(Item(i), items[i]));
        EXPECT_EQ(Item(i).Rounds, items[i].Rounds);
        EXPECT_EQ(Item(i).OwnerSoldier, items[i].OwnerSoldier);
    }
}

TEST_F(MissionSaveTest, SoldiersWithoutAPlaceInTheRosterAreRefused)
{
    Run(2);
    WalkOut();
    ASSERT_TRUE(m_pLocation->SaveZone());
    // Zeroed before the bytes are written: they can still be read, and it is GoOn that has to
    // refuse them.
    Soldier(0).RosterSlot = 0; // they are counted from 1
    const auto part = ReadMissionPart(SaveMidMissionGame(0, 6, false));
    ASSERT_TRUE(part);
    EXPECT_FALSE(m_pLocation->GoOn(*part));
}

TEST_F(MissionSaveTest, DamagedBytesHurtNobody)
{
    constexpr int COPIES = 80;
    Run(2);
    WalkOut();
    ASSERT_TRUE(m_pLocation->SaveZone());
    const std::vector<uint8_t> whole = SaveMidMissionGame(0, 6, false);
    const auto part = ReadMissionPart(whole);
    ASSERT_TRUE(part);
    ByteWriter zones; // whose files have tests of their own
    m_pLevel->SaveLocations(zones);
    // The blocks end the file and begin with the zones. With 1000 bytes in all, 400 of blocks and
    // 300 of zones, first is at 600 and last at 900, which leaves 600 bytes of head and 100 of
    // tail to damage.
    const auto first = whole.end() - std::ssize(part->blocks);
    const auto last = first + std::ssize(zones.Data());

    std::mt19937 random(1);
    int entered = 0;
    for (int copy = 0; copy < COPIES; copy++)
    {
        std::vector<uint8_t> head{whole.begin(), first}, tail{last, whole.end()};
        std::vector<uint8_t>& changed = copy % 2 == 0 ? head : tail;
        changed = Mutate(changed, random);
        head.insert(head.end(), first, last);
        head.insert(head.end(), tail.begin(), tail.end());
        m_pLevel->m_nZone = 0;
        const auto damaged = ReadMissionPart(head);
        if (!damaged || !m_pLocation->GoOn(*damaged))
            continue;
        entered++;
        Run(3);
        // A copy that was let in must also stand a few turns and another save.
        m_pLocation->SaveZone();
    }
    // Both outcomes have to occur, or the loop would have tried only one of them.
    EXPECT_GT(entered, 0);
    EXPECT_LT(entered, COPIES);
}

} // namespace
