/*
 * Soldiers are watched through their records and sprites while nobody gives them a command:
 * standing where they entered, passing into another zone, and waiting for a cell that is taken.
 * The tests start a map, write straight into the soldiers' records where a situation would be
 * tedious to play out, and run turns until the mission has reacted. Exact numbers of turns matter
 * where a wait has to end neither too early nor too late.
 */
#include "mission/squad/PlayerCharacter.h"
#include "support/MissionHost.h"

#include <cmath>
#include <set>
#include <string>

using SoldierTest = MissionHost;

static const MapRows YARD = {
    "............",
    "............",
    "............",
    ".....E......",
    "............",
    "............",
    "............",
    "............",
};

TEST_F(SoldierTest, FourBreatheWhereTheyEntered)
{
    StartOnMap(YARD);
    const auto soldiers = m_pLocation->m_pSquad->Soldiers();
    std::set<std::string> skins;
    std::set<std::pair<int, int>> cells;
    std::array<WorldPoint, 4> places;
    // Record i + 4 is the shadow of soldier i: that of soldier 2 is record 6.
    for (int i = 0; i < 4; i++)
    {
        const SoldierRecord& soldier = soldiers[i];
        const SpriteSlot& sprite = m_pSprites->Slot(soldier.hSprite);
        EXPECT_TRUE(soldier.Present);
        EXPECT_FALSE(sprite.hidden);
        EXPECT_GT(soldier.Health, 0);
        EXPECT_GE(soldier.CarryCapacity, 0);
        EXPECT_NE(soldier.HeldWeaponClass, 0);
        skins.insert(soldier.SpriteSkinName);
        cells.insert({soldier.TileX, soldier.TileY});
        places[i] = m_pSprites->GetPosition(soldier.hSprite);
        // The shadow that a power lends him waits unseen.
        EXPECT_TRUE(soldiers[i + 4].Dead);
        EXPECT_TRUE(m_pSprites->Slot(soldiers[i + 4].hSprite).hidden);
    }
    EXPECT_EQ(skins.size(), 4u);
    EXPECT_EQ(cells.size(), 4u);

    // The distinct frames of each soldier over 100 turns. Together with the unchanged position
    // they show that the animation plays without moving him from his place.
    std::array<std::set<int>, 4> frames;
    for (int turn = 0; turn < 100; turn++)
    {
        Run(1);
        for (int i = 0; i < 4; i++)
            frames[i].insert(m_pSprites->Slot(soldiers[i].hSprite).frameNumber);
    }
    for (int i = 0; i < 4; i++)
    {
        const WorldPoint now = m_pSprites->GetPosition(soldiers[i].hSprite);
        EXPECT_LT(std::hypot(now.x - places[i].x, now.y - places[i].y, now.z - places[i].z), 0.01F);
        EXPECT_EQ(soldiers[i].CurrentAction, ACTION_IDLE);
        EXPECT_GT(frames[i].size(), 8u) << "a breath has many frames";
    }
}

TEST_F(SoldierTest, WhoWalksOutStandsInTheNextZone)
{
    StartOnZones({YARD, YARD});
    auto soldiers = m_pLocation->m_pSquad->Soldiers();
    const int32_t gun = soldiers[0].ItemInHand;
    // Stands in for walking out, and leaves a move order that must be cleared on arrival. Soldier
    // 3 gets none of this, which makes him the one who stays behind.
    for (int i = 0; i < 3; i++)
    {
        soldiers[i].SavedPosX = 0;
        soldiers[i].ZoneAtCreation = 1;
        soldiers[i].PendingOrder = ACTION_MOVE;
    }
    ASSERT_TRUE(ChangeZone(0, 6));
    for (int i = 0; i < 3; i++)
    {
        EXPECT_TRUE(soldiers[i].Present);
        EXPECT_FALSE(m_pSprites->Slot(soldiers[i].hSprite).hidden);
        EXPECT_EQ(soldiers[i].PendingOrder, -1);
    }
    // The same item record as before the change, not a new gun.
    EXPECT_EQ(soldiers[0].ItemInHand, gun);
    EXPECT_TRUE(soldiers[3].Dead) << "stayed behind";
    EXPECT_EQ(soldiers[3].hSprite, -1);
    Run(50);
    EXPECT_EQ(soldiers[0].CurrentAction, ACTION_IDLE);
}

// Two soldiers who block each other's way would wait for ever, as would one before a crate that stays.
TEST_F(SoldierTest, NobodyWaitsForEver)
{
    StartOnMap(YARD);
    auto soldiers = m_pLocation->m_pSquad->Soldiers();
    // Makes one soldier wait for the very cell that the other stands in.
    const auto waitFor = [&](int soldier, int other)
    {
        soldiers[soldier].WaitingForCell = 1;
        soldiers[soldier].WaitCellX = soldiers[other].TileX;
        soldiers[soldier].WaitCellY = soldiers[other].TileY;
    };
    // Soldier 1 does not move, so the cell never becomes free. The wait must still hold after 50
    // turns and be given up by turn 65.
    waitFor(0, 1);
    Run(50);
    EXPECT_TRUE(soldiers[0].WaitingForCell);
    Run(15);
    EXPECT_FALSE(soldiers[0].WaitingForCell);

    waitFor(0, 1);
    waitFor(1, 0);
    // Far less than the 50 turns that a lone wait lasts, so it must be the mutual block that ends
    // it.
    Run(2);
    EXPECT_FALSE(soldiers[0].WaitingForCell) << "goes first";
}
