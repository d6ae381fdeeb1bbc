/*
 * Plays short missions on small drawn maps and checks how creatures are seen, hit, killed, brought
 * back and moved about. A test starts a map, adds single creatures or a group, and then alternates
 * between changing their records directly and running turns, because deaths, attacker lists and
 * returns only show after a turn has run. Creature records, sprites and groups are separate things
 * here: a record can be used again while the sprite of its former body is still on the map, and
 * several tests check just that boundary.
 */
#include "campaign/ItemNumber.h"
#include "support/CreatureHost.h"

#include <gmock/gmock.h>

#include "mission/creatures/FaithfulAnimations.h"
#include "mission/creatures/InitiateAnimations.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterGroup.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/squad/SoldierRecord.h"
#include "mission/weapons/WorldItems.h"
#include "services/TweakFile.h"
#include "support/SquadHost.h"

using testing::ElementsAre;

class WithCultists : public CreatureHost
{
protected:
    // A street at whose end two groups can enter play.
    void EnterStreet()
    {
        // Has to be set before StartOnMap, which builds the map with it. The points lie in columns
        // 20 and 21 while the squad starts in column 1, so both are far from it at first.
        m_Furnish = [](SmallMap& map)
        {
            for (const int column : {20, 21})
            {
                // The text of a map starts at LEFT and TOP within the grid, so its columns and
                // rows need these offsets. Row 1 is the middle of the street.
                MapCell& point =
                    *map.map.grid.Edit(SmallMap::LEFT + column, SmallMap::TOP + 1, SmallMap::GROUND);
                point.deployment = 1;
                point.kind = POINT_BROOD;
            }
        };
        StartOnMap({"..........................", ".E........................", ".........................."},
            {.squad = {0}});
    }
};

TEST_F(WithCultists, DieOnceHoweverManyHitsATurnBrings)
{
    StartOnMap({"..........", ".E........", ".........."}, {.squad = {0}});
    const int victim = AddCultist(At(7, 1));
    ASSERT_NE(victim, -1);
    Run(1);
    EXPECT_EQ(Soldier().Attackers[0], victim);

    const int sprite = Creature(victim).hSprite;
    // Damage equal to the health left brings it to exactly 0 and the call still returns true. A
    // blow that goes below returns false, as the test about falling shows with 1000.
    EXPECT_TRUE(Creatures().TakeDamage(victim, Creature(victim).Health, 0, 0)) << "none left, but not below";
    // These hits land before the next turn has dealt with the death. If each of them announced a
    // death of its own, the kill count below would be more than 1.
    for (int hit = 0; hit < 10; hit++)
        Creatures().TakeDamage(victim, 5, 0, 0);
    EXPECT_TRUE(Creatures().IsCreatureAlive(sprite)) << "until all machines hear of it";
    Run(2);
    EXPECT_FALSE(Creatures().IsCreatureAlive(sprite));
    EXPECT_EQ(m_pGame->m_Kits[0].m_nKills, 1);
    EXPECT_EQ(Soldier().AttackerCount, 0);
    EXPECT_TRUE(Creatures().m_Groups.empty());
    EXPECT_FALSE(m_pSprites->Slot(sprite).clickable) << "the body lies there, but out of the way";

    // The record number goes into the high byte and the creature type into the low one, here 0.
    // This death comes after the creature is gone from play, and must not be counted a second
    // time.
    Post(COMMAND_CREATURE_DIES, {static_cast<uint16_t>(256 * victim), 9, 0, 0});
    Run(3);
    EXPECT_EQ(m_pGame->m_Kits[0].m_nKills, 1);
}

TEST_F(WithCultists, AreKillsButPeopleAreNone)
{
    g_Tweak.values.singleKill = 10;
    StartOnMap({"..........", ".E........", ".........."}, {.squad = {0}});
    // Kills one creature, either by a hit from soldier 0 or by a posted death, and returns the
    // soldier's kills, the game's kills and the unspent experience. The cast gives all three the
    // same type, which std::array needs to deduce its own.
    const auto kill = [this](int victim, bool isTold = false)
    {
        const int type = Creature(victim).MonsterType;
        if (isTold) // by another machine
            Post(COMMAND_CREATURE_DIES, {static_cast<uint16_t>(256 * victim + type), 0, 0, 0});
        else
            TakeHit({.slot = Creature(victim).hSprite, .damage = 1000, .attacker = 0});
        Run(2);
        EXPECT_FALSE(Creature(victim).Alive);
        return std::array{m_pGame->m_Kits[0].m_nKills, m_pGame->m_nKills, int(m_pGame->m_fUnspentExperience)};
    };
    // The totals run on through the three calls, as they share one mission. Two civilians leave
    // them at 0, so the 1, 1 and 10 at the end come from the cultist alone.
    EXPECT_THAT(kill(AddCivilian(At(7, 1), 0)), ElementsAre(0, 0, 0));
    EXPECT_THAT(kill(AddCivilian(At(7, 1), 0), true), ElementsAre(0, 0, 0));
    EXPECT_THAT(kill(AddCultist(At(5, 1))), ElementsAre(1, 1, 10));
    g_Tweak = {};
}

TEST_F(WithCultists, LeaveGunsWithTheirMagazines)
{
    constexpr int SHOTGUN_KIND = 8;
    StartOnMap({"..........", ".E........", ".........."}, {.squad = {0}});
    const CellPoint cell = At(6, 1);
    // Packs the drop into three words: column and row, level and kind, and a count of 2. The level
    // sent is one below that of the cell. With cell.z at 3 and kind 8, the second word is 256 * 2
    // + 8 = 520.
    const auto drop = [&](int kind, int x)
    {
        Post(COMMAND_DROP_WEAPON,
            {static_cast<uint16_t>(256 * x + cell.y), static_cast<uint16_t>(256 * (cell.z - 1) + kind), 2});
    };
    drop(SHOTGUN_KIND, cell.x);
    drop(SHOTGUN_KIND, 3); // where no floor is
    drop(1, cell.x);       // nobody carries that
    Run(2);
    const auto lies = [](const ItemRecord& item) { return item.ItemState == ITEM_LYING; };
    // All three come from the first drop: the gun and what was dropped with it. The drop without a
    // floor and the one of an unknown kind must add nothing.
    EXPECT_EQ(std::ranges::count_if(m_pLocation->m_pItems->m_Items, lies), 3);
    // Searched one level below the cell, the same level that was packed into the command.
    const int gun = m_pLocation->m_pItems->FindWorldWeaponAt({cell.x, cell.y, cell.z - 1});
    ASSERT_NE(gun, -1);
    EXPECT_EQ(m_pLocation->m_pItems->m_Items[gun].ItemId, GUN_KETTLE);
}

// Forward when the blow comes from behind, if there is room; on stairs and in a hole there is none.
TEST_F(WithCultists, FallTheWayTheyArePushedIfThereIsRoom)
{
    constexpr int AHEAD = FAITHFUL_FALL_AHEAD, BACK = FAITHFUL_FALL_BACK;
    // Each case gives the angle of the blow, the walls around the victim, his stance and the
    // animation expected. A fall of -1 means that no body is left. Standing, he takes the other
    // direction if the first is blocked; crouching, he has only one fall, and a wall ahead rules
    // it out.
    const struct
    {
        int hitAngle;
        bool wallAhead;
        bool wallBehind;
        int stance;
        int fall;
    } cases[] = {
        {0, false, false, STANCE_STAND, AHEAD},
        {350, false, false, STANCE_STAND, AHEAD}, // across north
        {180, false, false, STANCE_STAND, BACK},
        {0, true, false, STANCE_STAND, BACK},
        {180, false, true, STANCE_STAND, AHEAD},
        {180, true, true, STANCE_STAND, -1},
        {180, false, true, STANCE_CROUCH, FAITHFUL_FALL_CROUCHING},
        {0, true, false, STANCE_CROUCH, -1},
    };
    for (const auto& [hitAngle, wallAhead, wallBehind, stance, fall] : cases)
    {
        SCOPED_TRACE(testing::Message() << hitAngle << " " << wallAhead << wallBehind << stance);
        // The victim stands in column 4 of row 2. A wall ahead is the # above him in row 1, a wall
        // behind the one below him in row 3.
        StartOnMap({".......", wallAhead ? ".E..#.." : ".E.....", ".......",
                       wallBehind ? "....#.." : ".......", "......."},
            {.squad = {0}});
        const int victim = AddCultist(At(4, 2));
        ASSERT_NE(victim, -1);
        Run(1);
        // Written straight into the record, since the damage below is dealt without a blow that
        // has a direction.
        Creature(victim).HitAngle = hitAngle;
        Creature(victim).Stance = stance;
        EXPECT_FALSE(Creatures().TakeDamage(victim, 1000, 0, -1));
        Run(2);
        EXPECT_FALSE(Creature(victim).InUse);
        EXPECT_EQ(Creature(victim).hSprite == -1, fall == -1) << "without a fall nothing is left of him";
        // Without a fall there may be no animation to look at, so the -1 is tested before the
        // pointer is followed.
        EXPECT_TRUE(fall == -1 || Creature(victim).lpAnimationSlot->Number == fall);
    }
}

TEST_F(WithCultists, SeeWhomNoWallHides)
{
    StartOnMap(
        {"..........", ".E......#.", "........#.", "........#.", "..........", ".........."}, {.squad = {0}});
    const int far = AddCultist(At(7, 1));
    // Column 9 lies behind the wall in column 8, so this one must be missing from the list
    // although he is close to the other.
    ASSERT_NE(AddCultist(At(9, 1)), -1);
    const int near = AddCultist(At(4, 1));
    Run(1);
    EXPECT_EQ(Soldier().AttackerCount, 2);
    // The order is by distance and not by creation: the one in column 4 was added last but comes
    // first. Entries after the last attacker hold -1.
    EXPECT_THAT(std::span(Soldier().Attackers).first(3), ElementsAre(near, far, -1));

    // Only the twenty nearest count.
    StartOnMap({"E.........", "..........", "..........", "..........", ".........."}, {.squad = {0}});
    // Fills columns 3 to 9 row by row, so that 25 creatures take up rows 0 to 3: number 24 stands
    // at column 3 + 24 % 7 = 6 in row 3.
    for (int i = 0; i < 25; i++)
        ASSERT_NE(AddCultist(At(3 + i % 7, i / 7)), -1);
    Run(1);
    EXPECT_EQ(Soldier().AttackerCount, MAX_ATTACKERS);
    EXPECT_TRUE(std::ranges::is_sorted(Soldier().AttackerSpare));
}

TEST_F(WithCultists, ComeBackInTheirOldRecords)
{
    EnterStreet();
    const int id = Creatures().CreateGroup({.type = MONSTER_FAITHFUL,
        .count = 3,
        .behaviour = BEHAVIOUR_STAY,
        .respawnState = RESPAWN_ONCE,
        .deploymentMode = DEPLOY_FAR_AWAY});
    ASSERT_NE(id, -1);
    // In the first pass the group dies and returns, which uses up its one respawn. In the second
    // it dies for good, and FindGroup then gives null.
    for (const bool comesBack : {true, false})
    {
        Run(1); // the squad is near enough to wake them
        const MonsterGroup& group = *Creatures().FindGroup(id);
        EXPECT_TRUE(group.Active);
        EXPECT_EQ(group.AliveCount, 3);
        for (const GroupMember& member : group.Members)
        {
            // A creature that returns must get the record it was created with, so this is checked
            // again in the second pass.
            EXPECT_EQ(member.Record, member.HomeRecord);
            Creatures().TakeDamage(member.Record, 1000, 1, -1);
        }
        Run(15);
        EXPECT_EQ(Creatures().FindGroup(id) != nullptr, comesBack);
    }
}

// They are somewhere else again before they have fallen.
TEST_F(WithCultists, LeaveOneBodyEachHoweverOftenTheyComeBack)
{
    constexpr int LIVES = 4;
    EnterStreet();
    const int id = Creatures().CreateGroup({.type = MONSTER_INITIATE,
        .count = 1,
        .behaviour = BEHAVIOUR_STAY,
        .respawnState = RESPAWN_ALWAYS,
        .deploymentMode = DEPLOY_FAR_AWAY});
    ASSERT_NE(id, -1);
    const auto countSprites = [this]
    {
        int used = 0;
        for (int slot = 0; slot < SPRITE_SLOTS; slot++)
            used += IsModelKind(m_pSprites->Slot(slot).kind) && m_pSprites->Slot(slot).inUse;
        return used;
    };
    // Counted before the first turn wakes the group, so it covers only the models that were there
    // without the creature.
    const int alone = countSprites();
    for (int life = 0; life < LIVES; life++)
    {
        Run(1);
        const int record = Creatures().FindGroup(id)->Members.front().Record;
        ASSERT_NE(record, -1);
        const int body = Creature(record).hSprite;
        Creatures().SendDeathMessage(record, INITIATE_FALL, 0, -1);
        // The record lives on with another sprite, so a changed handle shows that it has let go of
        // the old body.
        ASSERT_TRUE(RunUntil([&] { return Creature(record).hSprite != body; }));
        EXPECT_TRUE(m_pSprites->Slot(body).inUse && !m_pSprites->IsScriptFinished(body)) << "it still falls";
        // The same sum holds in all four lives. If bodies of earlier lives stayed in use, it would
        // grow by one with each round.
        EXPECT_EQ(countSprites(), alone + 1);
    }
}

TEST_F(WithCultists, ComeBackThoughTheSquadHasBeenEverywhereOrAreGone)
{
    struct Case
    {
        DeploymentMode mode;
        bool comesBack;
    };
    for (const auto& [mode, comesBack] : {Case{DEPLOY_FAR_AWAY, true}, Case{DEPLOY_NEAR_SQUAD, false}})
    {
        EnterStreet();
        const int id = Creatures().CreateGroup({.type = MONSTER_FAITHFUL,
            .count = 1,
            .behaviour = BEHAVIOUR_STAY,
            .respawnState = RESPAWN_ONCE,
            .deploymentMode = DEPLOY_FAR_AWAY});
        ASSERT_NE(id, -1);
        // Changed only after creation, so that both cases enter play in the same way and differ
        // just in how they may return.
        Creatures().FindGroup(id)->DeploymentMode = mode; // of its return
        // Column 18 is 2 and 3 columns from the points, against 19 and 20 from the start.
        Put(0, At(18, 1));                                // where both points are near
        Run(1);
        Creatures().TakeDamage(Creatures().FindGroup(id)->Members.front().Record, 1000, 1, -1);
        Run(15);
        const MonsterGroup* const group = Creatures().FindGroup(id);
        EXPECT_EQ(group != nullptr, comesBack) << "nobody waits for an empty group";
        // A missing group gives false before AliveCount is read, which is what the second case
        // expects.
        EXPECT_EQ(group && group->AliveCount == 1, comesBack);
    }
}

// Whatever way they take through the streets, over stairs and roofs.
TEST_F(WithCultists, WanderWithoutGettingStuck)
{
    Start({.mission = 0, .levelType = 5});
    ASSERT_TRUE(Creatures().InitialiseMonsters(MONSTER_FAITHFUL));
    int made = 0;
    // CreateGroup may find no place and return -1. At least three of the five attempts must
    // succeed, or the walk would test too little.
    for (int i = 0; i < 5; i++)
        made += Creatures().CreateGroup(
                    {.type = MONSTER_FAITHFUL, .count = 4, .deploymentMode = DEPLOY_ANYWHERE}) != -1;
    ASSERT_GT(made, 2);
    // Wakes the groups at once, without waiting for a squad to come near.
    for (MonsterGroup& group : Creatures().m_Groups)
        CMonster::ActivateGroup(group);

    std::array<CellPoint, MAX_MONSTERS> last;
    std::array<int, MAX_MONSTERS> resting{};
    std::array<int, MAX_MONSTERS> walked{};
    int longest = 0;
    for (int turn = 0; turn < 1500; turn++)
    {
        Run(1);
        for (int record = 0; record < MAX_MONSTERS; record++)
        {
            if (!Creature(record).InUse)
                continue;
            const CellPoint cell = CellOfCreature(record);
            // Standing still counts only while there is a route to follow. A creature without one
            // is resting, and its counter goes back to 0.
            const bool waits = cell == last[record] && Creature(record).route.State != ROUTE_EMPTY;
            resting[record] = waits ? resting[record] + 1 : 0;
            walked[record] += cell != last[record];
            longest = std::max(longest, resting[record]);
            last[record] = cell;
        }
    }
    EXPECT_LT(longest, 400);
    for (int record = 0; record < MAX_MONSTERS; record++)
        if (Creature(record).MonsterType != MONSTER_NONE)
        {
            EXPECT_TRUE(Creature(record).InUse) << record;
            EXPECT_GT(walked[record], 10) << record << " action " << Creature(record).CurrentAction
                                          << " route " << Creature(record).route.State;
            // In the middle of a route a creature may be on a cell where it could not stop, such
            // as a stair. Without a route it must be where one can stand.
            EXPECT_TRUE(
                Creature(record).route.State != ROUTE_EMPTY || CMonster::CanStandOn(last[record])) // it rests
                << record << " at " << last[record].x << ", " << last[record].y << ", " << last[record].z;
        }
}

TEST_F(WithCultists, PassEachOtherInADoor)
{
    // The wall in column 12 has a single gap, in row 2, and all six must go through it.
    StartOnMap({"............#............", "............#............", "E........................",
                   "............#............", "............#............"},
        {.squad = {}});
    std::vector<std::pair<int, CellPoint>> walkers;
    for (int i = 0; i < 3; i++)
    {
        // Three pairs trade places: columns 5 and 19, 7 and 17, 9 and 15. Each goal is therefore
        // taken at first by somebody who has to leave it.
        const CellPoint left = At(5 + 2 * i, 2);
        const CellPoint right = At(19 - 2 * i, 2);
        walkers.emplace_back(AddCultist(left), right);
        walkers.emplace_back(AddCultist(right), left);
    }
    Run(1);
    for (const auto& [record, to] : walkers)
    {
        ASSERT_NE(record, -1);
        // The targets are written after one turn has run, and from there the creatures find their
        // own way.
        Creature(record).AttackX = to.x;
        Creature(record).AttackY = to.y;
        Creature(record).AttackZ = to.z;
    }
    Run(400);
    for (const auto& [record, to] : walkers)
        EXPECT_EQ(CellOfCreature(record), to) << record;
}
