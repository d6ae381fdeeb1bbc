/*
 * Grenades, blasts, rockets and lying items are put through the weapon system and the world items
 * of a running mission, and the outcome is read back from sprite slots, map cells and item
 * records. A test first starts a map and lets a turn or two pass, since the global systems it then
 * calls belong to that mission. Shots and fuses only take effect as further turns run. Two ways of
 * observing are shared: LitCharges with CellAt follows grenades on the ground, while a Witness
 * takes the place of a soldier's sprite owner and notes the damage that would have reached him.
 */
#include "mission/weapons/Shots.h"
#include "campaign/ItemNumber.h"
#include "map/RouteFinder.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierRecord.h"
#include "mission/weapons/WorldItems.h"
#include "support/SquadHost.h"

#include <algorithm>
#include <map>
#include <random>
#include <set>
#include <tuple>

class ShotsTest : public SquadHost
{
protected:
    // Scans the whole sprite table, so the slots come in rising order. A slot number tells charges
    // apart only while the charge is lit; callers compare the lists from turn to turn to see which
    // are new or gone.
    std::vector<int> LitCharges() const
    {
        std::vector<int> lit;
        for (int slot = 0; slot < SPRITE_SLOTS; slot++)
            if (m_pSprites->Slot(slot).inUse && m_pSprites->Slot(slot).spriteClass == EVENT_CLASS_LIT_CHARGE)
                lit.push_back(slot);
        return lit;
    }
    static CellPoint CellAt(const SpriteSlot& sprite)
    {
        return {CellOf(sprite.x), CellOf(sprite.y), TruncatedLevel(sprite.z)};
    }
    // What reaches a soldier instead of wounding him.
    struct Witness : CEventReceiver
    {
        // Keeps the damages in order of arrival, so the length of felt is the number of hits;
        // direction holds just that of the last one.
        bool OnEvent(const MapEvent& event) override
        {
            felt.push_back(event.damage);
            direction = event.direction;
            return false;
        }
        std::vector<int> felt;
        float direction = 0;
    };
};

// From streets, houses and roofs, over walls and down into yards: a hundred at a time.
TEST_F(ShotsTest, GrenadesLandInTheCellThatTheyAreThrownAt)
{
    // Has to be a multiple of MAX_SHOTS: landings are gathered only after a full batch, so the
    // throws of a started batch would stand in expected but not in landed.
    constexpr int THROWS = 300;
    constexpr int FARTHEST = 12;
    using Place = std::tuple<int, int, int>;
    Start({.levelType = 5, .squad = {0}});
    Run(2);
    const MapGrid& grid = g_lpZoneMap->grid;
    // The cell below must be flagged as well, because cell.z is the level a soldier stands in and
    // his floor lies one level lower.
    const auto canStand = [&](const CellPoint& cell)
    {
        return grid.IsCellFlagged(cell.x, cell.y, cell.z - 1) &&
               m_pLocation->m_pRouteFinder->CanStand(cell.x, cell.y, cell.z, 1, 4);
    };
    // The fixed seed gives the same throws in every run. Braces evaluate their values from left to
    // right, so the order of the draws is fixed, too.
    std::minstd_rand random(3);
    // The upper end is left out: draw(1, 20) gives 1 to 19, and draw(-12, 12) gives -12 to 11.
    const auto draw = [&random](int from, int to) { return from + static_cast<int>(random() % (to - from)); };

    int inSight = 0, aimed = 0, thrown = 0;
    std::multiset<Place> expected, landed;
    while (thrown < THROWS)
    {
        const CellPoint from{draw(10, 120), draw(10, 120), draw(1, 20)};
        const CellPoint to{
            from.x + draw(-FARTHEST, FARTHEST), from.y + draw(-FARTHEST, FARTHEST), draw(1, 20)};
        if (!canStand(from) || !canStand(to) || from == to)
            continue;
        const WorldPoint hand = FloorCentre(from), target = FloorCentre(to);
        const float heading = AngleBetweenPoints(hand.x, hand.y, target.x, target.y);
        const auto aim = g_lpWeaponSystem->SolveBallisticAim(hand, target, heading, 6);
        // Measured from 48 above the thrower's floor to 32 above the target's. It serves only the
        // count at the end; a target out of sight is thrown at as well if an aim is found.
        const bool isSeen = !TraceLineNoTarget(
            *g_lpZoneMap, {hand.x, hand.y, hand.z + 48}, {target.x, target.y, target.z + 32}, false);
        inSight += isSeen;
        aimed += isSeen && aim;
        if (!aim)
            continue;
        ASSERT_NE(g_lpWeaponSystem->FireShot({.from = hand,
                      .heading = heading,
                      .elevation = aim->elevation,
                      .type = 6,
                      .speed = aim->speed}),
            -1);
        // A multiset, since two throws may be meant for the same cell and both have to arrive
        // there.
        expected.emplace(to.x, to.y, to.z);
        if (++thrown % MAX_SHOTS != 0)
            continue;
        // Holds the charges already counted. One that stays lit for many turns is counted in the
        // first of them, when it has just come to rest. The set is new for each batch, so 120
        // turns must be enough for all of the last batch to go off, or they would count twice.
        std::set<int> known;
        for (int turn = 0; turn < 120; turn++)
        {
            Run(1);
            const std::vector<int> lit = LitCharges();
            for (const int slot : lit)
                if (known.insert(slot).second)
                {
                    const CellPoint cell = CellAt(m_pSprites->Slot(slot));
                    landed.emplace(cell.x, cell.y, cell.z);
                }
            // Forgets slots that are no longer lit, so that a later charge in the same slot counts
            // as a new one.
            std::erase_if(known, [&lit](int slot) { return std::ranges::find(lit, slot) == lit.end(); });
        }
    }
    EXPECT_EQ(landed, expected);
    // Nine in ten, in whole numbers: of 250 targets in sight, 225 need an aim.
    EXPECT_GE(aimed, inSight * 9 / 10) << "of " << inSight << " that are seen";
}

// Counted from 0, the wall fills columns 6 to 9 of row 2, so (8, 1) and (8, 3) lie on opposite
// sides of it.
static const MapRows YARD = {
    "................",
    "................",
    "......####......",
    "..E.............",
    "................",
    "................",
};

TEST_F(ShotsTest, BlastsReachWhoeverTheySee)
{
    struct Case
    {
        const char* name;
        int column, row; // of the blast; the soldier stands in column 8 of row 3
        int stance;
        // A least of -1 means that nothing may be felt; otherwise there must be exactly one hit
        // within both bounds, ends included. The open cases lie 1, 3 and 7 columns from the
        // soldier.
        int least, most;
    };
    for (const auto& [name, column, row, stance, least, most] :
        {Case{"beside him", 9, 3, STANCE_STAND, 60, 80}, {"behind the wall", 8, 1, STANCE_STAND, -1, -1},
            {"at the rim", 11, 3, STANCE_STAND, 40, 60}, {"beyond it", 15, 3, STANCE_STAND, -1, -1},
            {"beside him, lying", 9, 3, STANCE_PRONE, 55, 80}})
    {
        SCOPED_TRACE(name);
        StartOnMap(YARD, {.squad = {0}});
        Run(2);
        Put(0, At(8, 3));
        SpriteOf().heading = 180;
        Soldier().EndStance = stance;
        // EndStance is only what he is to take up; Stance follows as turns run, and lying down
        // needs far more of them.
        Run(stance == STANCE_PRONE ? 120 : 5);
        ASSERT_EQ(Soldier().Stance, stance);
        Witness witness;
        SpriteOf().owner = &witness;
        g_lpWeaponSystem->StartFuse(FloorCentre(At(column, row)), 80, 3, 0);
        Run(25);
        EXPECT_EQ(witness.felt.size(), least == -1 ? 0U : 1U);
        for (const int felt : witness.felt)
        {
            EXPECT_GE(felt, least);
            EXPECT_LE(felt, most);
        }
        // The witness dies at the end of this round, and the sprite must not keep a pointer to it.
        SpriteOf().owner = g_lpPlayerCharacter;
    }
}

// Aimed as soldiers aim, over the head of a standing man, and at him from the other side of a wall.
TEST_F(ShotsTest, RocketsStopAtUnitsAndWalls)
{
    for (const bool behindWall : {false, true})
    {
        StartOnMap(YARD, {.squad = {0}});
        Run(2);
        // The rocket starts in row 5 and flies towards lower rows. In row 1 he stands directly
        // behind the wall, within the radius of 1, so the blast must be held back as well as the
        // rocket.
        Put(0, At(8, behindWall ? 1 : 3));
        Run(5);
        Witness witness;
        SpriteOf().owner = &witness;
        const WorldPoint from = FloorCentre(At(8, 5));
        g_lpWeaponSystem->FireShot({.from = from,
            .heading = 0,
            .elevation = -10,
            .type = 5,
            .speed = 24,
            .damage = 50,
            .radius = 1,
            .kind = 1});
        Run(10);
        // One entry with the full 50: the hit and its blast may not both count.
        EXPECT_EQ(witness.felt, behindWall ? std::vector<int>() : std::vector{50});
        SpriteOf().owner = g_lpPlayerCharacter;
    }
}

// Each lies in reach of its neighbours alone, so they go off one after the other.
TEST_F(ShotsTest, ABlastLightsTheNextGrenade)
{
    StartOnMap(YARD, {.squad = {0}});
    Run(2);
    for (const int column : {5, 7, 9})
    {
        // Two columns apart, starting two columns from the fuse in column 3.
        const CellPoint cell = At(column, 4);
        ASSERT_NE(
            g_lpWorldItems->AddWorldWeapon(GEAR_GRENADE, 5, {cell.x, cell.y, cell.z - 1}, ITEM_LYING), -1);
    }
    Run(1);
    g_lpWeaponSystem->StartFuse(FloorCentre(At(3, 4)), 70, 3, 0);

    std::map<int, int> burst; // by column, the turn in which it was gone
    for (int turn = 0; turn < 120; turn++)
    {
        std::set<int> before, after;
        for (const int slot : LitCharges())
            before.insert(CellAt(m_pSprites->Slot(slot)).x - SmallMap::LEFT);
        Run(1);
        for (const int slot : LitCharges())
            after.insert(CellAt(m_pSprites->Slot(slot)).x - SmallMap::LEFT);
        // A column that had a lit charge before the turn and has none after it has burst in this
        // turn.
        for (const int column : before)
            if (!after.contains(column))
                burst[column] = turn;
    }
    // Three grenades and the first charge. Checked before burst is read, because operator[] would
    // add a missing column as turn 0.
    ASSERT_EQ(burst.size(), 4U);
    // A grenade that is lit by a blast still burns for a while: if column 3 is gone in turn 24,
    // column 5 may not follow before turn 44.
    for (const int column : {5, 7, 9})
        EXPECT_GE(burst[column], burst[column - 2] + 20) << column;
}

TEST_F(ShotsTest, WhatLiesThereIsFoundTakenAndCounted)
{
    StartOnMap(YARD, {.squad = {0}});
    Run(2);
    CWorldItems& items = *g_lpWorldItems;
    const CellPoint floor{At(4, 4).x, At(4, 4).y, At(4, 4).z - 1};
    const auto isMarked = [&] { return g_lpZoneMap->grid.At(floor.x, floor.y, floor.z).item == 1; };
    std::vector<int> added;
    // Adds until -1 comes back; the count of free records then shows that it was the full table
    // that ended the loop.
    for (int item = 0; item != -1;)
        if (item = items.AddWorldWeapon(12, 7, floor, ITEM_LYING); item != -1)
            added.push_back(item);
    EXPECT_EQ(std::ranges::count(items.m_Items, ITEM_FREE, &ItemRecord::ItemState), 0);
    Run(1);

    // PickUpItem takes the class before the id and AddWorldWeapon the id before the class, so 7,
    // 12 here is the same item as 12, 7 above. The fourth value names a record to take, or is -1
    // for a new item.
    EXPECT_TRUE(items.PickUpItem(7, 12, 0, added.back(), false));
    EXPECT_EQ(items.m_Items[added.back()].ItemState, ITEM_CARRIED);
    EXPECT_FALSE(items.PickUpItem(7, 12, 0, -1, false)) << "there is no place for a new one";
    // The carried item keeps its record and must not be removed with the others. Those still lie
    // in the cell, which has to stay marked until the last of them is gone.
    added.pop_back();
    EXPECT_TRUE(isMarked());
    for (const int item : added)
        items.RemoveItem(item);
    EXPECT_FALSE(isMarked());
    EXPECT_EQ(items.FindWorldWeaponAt(floor), -1);
    EXPECT_NE(items.AddWorldWeapon(12, 7, floor, ITEM_LYING), -1);
}
