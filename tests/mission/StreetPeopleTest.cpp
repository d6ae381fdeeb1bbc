/*
 * Checks how civilians and police behave towards the squad and towards enemies: whom they follow,
 * when they flee, hide or fire, and who hunts them. The tests draw a yard or street, add
 * creatures, and often write owner, target or action straight into the creature records to begin
 * in the middle of a situation. Then they run turns until a condition holds or the turns run out.
 * Creatures are addressed by record number, but targets and distances use the sprite handle kept
 * in the record.
 */
#include "support/CreatureHost.h"

#include "mission/creatures/Civilian.h"
#include "mission/units/UnitGeometry.h"

#include <algorithm>
#include <cstdlib>

namespace
{

class StreetPeople : public CreatureHost
{
protected:
    // A cultist who only stands there.
    int AddScarecrow(const CellPoint& cell)
    {
        // Both fields are needed for a mere target: he neither attacks nor leaves his cell, so
        // distances to him change only when the other one moves.
        const int record = AddCultist(cell);
        Creature(record).AttackRange = -1;
        Creature(record).FixedPosition = 1;
        return record;
    }
    // The result is in map units, so the tests compare it with multiples of CELL_SIZE.
    int DistanceBetween(int record, int other) const
    {
        return DistanceBetweenSprites(Creature(record).hSprite, Creature(other).hSprite);
    }
};

} // namespace

TEST_F(StreetPeople, PoliceFollowTheSquadAndShoot)
{
    MapRows yard(24, "........................");
    yard[20] = "....E...................";
    StartOnMap(yard, {.squad = {0}});
    const int officer = AddCivilian(At(6, 18), CIVILIAN_POLICE);
    const int passerby = AddCivilian(At(6, 22), CIVILIAN_UNARMED);
    Run(5);
    // Only the police join by themselves; an unarmed passerby two cells from the start still has
    // no owner.
    EXPECT_EQ(Creature(passerby).OwnerPlayer, -1);
    for (const CellPoint& to : {At(20, 20), At(4, 12)})
    {
        Send(0, to);
        Run(300);
        EXPECT_LE(DistanceBetweenSprites(Creature(officer).hSprite, Soldier().hSprite), 8 * CELL_SIZE);
    }

    const CellPoint before = CellOfCreature(officer);
    const CellPoint near = At(8, 12);
    // The mask 1 names soldier 0 alone, yet the officer who follows him has to move as well.
    Post(COMMAND_CALL_GROUP, {1, Packed(near), Floor(near)});
    Run(200);
    EXPECT_NE(CellOfCreature(officer), before) << "a call is for him, too";

    // The soldier must not fire by himself, or the lost health would not prove that the officer
    // shot.
    Soldier().AutoUse = 0;
    const CellPoint post = CellOfCreature(officer);
    const int enemy = AddScarecrow({post.x + 9, post.y, post.z});
    const int health = Creature(enemy).Health;
    EXPECT_TRUE(RunUntil([&] { return Creature(enemy).Health < health; }));
}

// The order that sends the soldier on was given before they knew him.
TEST_F(StreetPeople, PoliceWhoAreMetOnTheWayComeWithTheNextOrder)
{
    MapRows yard(30, "..............................");
    yard[28] = ".E............................";
    StartOnMap(yard, {.squad = {0, 1}});
    // He stands about halfway along the diagonal from the entry at column 1, row 28 to the goal at
    // column 28, row 1, so the soldier meets him while walking.
    const int officer =
        AddGroup(At(14, 14), {.type = MONSTER_CIVILIAN, .count = 1, .variant = CIVILIAN_POLICE}).front();
    Send(0, At(28, 1));
    ASSERT_TRUE(RunUntil([&] { return Creature(officer).OwnerPlayer == 0; }));
    RunUntil([&] { return !Soldier().AnimMoves; });
    // Being owned is not enough to be led: he stays behind until the next order, which is given
    // below.
    EXPECT_GT(DistanceBetweenSprites(Creature(officer).hSprite, Soldier().hSprite), 8 * CELL_SIZE);
    Send(0, At(20, 3));
    Run(600);
    EXPECT_LE(DistanceBetweenSprites(Creature(officer).hSprite, Soldier().hSprite), 8 * CELL_SIZE);

    // The officer is released within the call, with no turn run in between, although soldier 1 is
    // still there.
    Squad().KillSoldier(0);
    EXPECT_EQ(Creature(officer).OwnerPlayer, -1);
}

TEST_F(StreetPeople, FollowersRunFromEachEnemyOnce)
{
    MapRows street(15, "..............................");
    street[13] = "..........E...................";
    StartOnMap(street, {.squad = {0}});
    // Otherwise the soldier could shoot the enemy before the follower has to run from him.
    Soldier().AutoUse = 0;
    const int person =
        AddGroup(At(12, 7), {.type = MONSTER_CIVILIAN, .count = 1, .variant = CIVILIAN_POLICE}).front();
    // Set by hand, so the test need not wait until they meet.
    Creature(person).OwnerPlayer = 0;
    const int enemy = AddScarecrow(At(15, 7));
    const int distance = DistanceBetween(person, enemy);
    // He starts three cells from the enemy and has to get more than seven cells away.
    EXPECT_TRUE(RunUntil([&] { return DistanceBetween(person, enemy) > distance + 4 * CELL_SIZE; }));
}

TEST_F(StreetPeople, RunAgainWhenTheyAreAttackedAgain)
{
    StartOnMap(MapRows(20, "E..................."), {.squad = {}});
    const int person = AddCivilian(At(10, 10), CIVILIAN_UNARMED);
    const int enemy = AddScarecrow(At(10, 6));
    for (const char* const time : {"once", "again"})
    {
        // Ends the flight of the first round, so that a change of cell in the second can only come
        // from the second attack.
        Creatures().HaltAtOnce(person); // somebody was in the way
        const CellPoint before = CellOfCreature(person);
        // The victim is given as a sprite handle, the attacker as a record number.
        Creatures().ReactToAttack(Creature(person).hSprite, enemy);
        Run(40);
        EXPECT_NE(CellOfCreature(person), before) << time;
    }
}

TEST_F(StreetPeople, FireOnlyFromADistance)
{
    StartOnMap(
        {"....................", "....................", "....................", "E..................."},
        {.squad = {0}});
    const int person = AddCivilian(At(2, 1), CIVILIAN_ARMED);
    const int enemy = AddScarecrow(At(12, 1));
    // Both limits are excluded: he fires from 257 to 383 units, but not at 256 or 384.
    for (const auto& [distance, fires] : {std::pair{256, false}, {257, true}, {383, true}, {384, false}})
    {
        // Owner, action and target are set anew each round, since the update before may have
        // changed them and the next distance must be judged from the same state.
        Creature(person).OwnerPlayer = -1;
        Creature(person).CurrentAction = CIVILIAN_FLEES;
        Creature(person).TargetCreature = Creature(enemy).hSprite;
        // Both are in one row, so moving the enemy's x alone gives the exact distance. Only this
        // person's update is called and no turn is run, so nobody walks in between.
        g_lpSprite->Slot(Creature(enemy).hSprite).x =
            g_lpSprite->Slot(Creature(person).hSprite).x + static_cast<float>(distance);
        Creatures().ClassOf(person).Update(person);
        EXPECT_EQ(Creature(person).CurrentAction == CIVILIAN_FIRES, fires) << distance;
    }
}

TEST_F(StreetPeople, RunFromTheBroodAndCowerBehindWalls)
{
    MapRows yard(30, "..............................");
    // Each wall is five cells wide with gaps of two, so there is cover as well as a way through.
    // The crowd stands in row 6, between the enemy in row 2 and the first wall in row 8.
    for (const int row : {8, 14, 20})
        yard[row] = "..#####..#####..#####..#####..";
    yard[29] = "E.............................";
    StartOnMap(yard, {.squad = {0}});
    const int enemy = AddScarecrow(At(15, 2));
    std::vector<int> crowd;
    for (int column = 10; column < 18; column++)
        crowd.push_back(AddCivilian(At(column, 6), CIVILIAN_UNARMED));
    const auto hides = [this](int person) { return Creature(person).CurrentAction == CIVILIAN_HIDES; };
    EXPECT_TRUE(RunUntil([&] { return std::ranges::any_of(crowd, hides); }));
    // Only those who already hide are judged; the others may still be running in the open.
    for (const int person : crowd)
        EXPECT_FALSE(
            hides(person) && Creatures().HasLineOfFire(Creature(enemy).hSprite, Creature(person).hSprite));
    // Hiding is not the end: at last each of them waits farther from the enemy than his own attack
    // range.
    EXPECT_TRUE(RunUntil(
        [&]
        {
            return std::ranges::all_of(crowd,
                [&](int person)
                {
                    return DistanceBetween(person, enemy) > Creature(person).AttackRange &&
                           Creature(person).CurrentAction == CIVILIAN_WAITS;
                });
        }));
}

// Behind a wall without a door.
TEST_F(StreetPeople, AreHuntedByKindredOnlyIfTheyHaveGuns)
{
    for (const int variant : {CIVILIAN_UNARMED, CIVILIAN_ARMED})
    {
        StartOnMap(MapRows(20, "E..................."), {.squad = {}});
        const int person = AddCivilian(At(10, 6), variant);
        const int beast =
            AddGroup(At(10, 10), {.type = MONSTER_KINDRED, .count = 1, .behaviour = BEHAVIOUR_STAY}).front();
        // For the unarmed one the 200 turns have to run out without the beast ever choosing him,
        // so that case takes the full time.
        EXPECT_EQ(RunUntil([&] { return Creature(beast).TargetCreature == Creature(person).hSprite; }, 200),
            variant == CIVILIAN_ARMED);
    }
}

TEST_F(StreetPeople, AreLetGoBySomebodyWhoCannotReachThem)
{
    constexpr int TEN_SECONDS = 200;
    StartOnMap(
        {"..........######", "..........#....#", "..........#....#", "E.........######"}, {.squad = {0}});
    const int person = AddCivilian(At(9, 1), CIVILIAN_UNARMED);
    // From column 9 he is moved to column 12, into a room with walls all round that no hunter can
    // enter.
    g_lpSprite->Slot(Creature(person).hSprite).x += 3 * CELL_SIZE;
    const std::vector<int> group = AddCultists(At(6, 1), 2);
    Run(1);
    for (const int hunter : group)
    {
        // They must not be able to shoot either, or they would have no reason to give up.
        Creature(hunter).AttackRange = -1;
        Creature(hunter).TargetCreature = Creature(person).hSprite;
        Creature(hunter).TargetKind = CREATURE_TARGET_OTHER;
    }
    // Giving up must not come too soon: after five seconds, 100 turns, the target is still held.
    // It then has to go within the next 400.
    Run(TEN_SECONDS / 2);
    EXPECT_NE(Creature(group[0]).TargetCreature, -1);
    EXPECT_TRUE(RunUntil([&] { return Creature(group[0]).TargetCreature == -1; }, 2 * TEN_SECONDS));
    // Asked in the same turn, so the group lets go together and not one after another.
    EXPECT_EQ(Creature(group[1]).TargetCreature, -1);
}

// They may well stand at the end of the only stairs. LONG_MISSIONS=1 looks at all kinds of streets.
TEST_F(StreetPeople, LetTheSquadGoHomeFromEveryRoof)
{
    constexpr uint16_t CLIMBERS = 7; // one stays below, or the mission would end with the first roof
    const auto climbers = [this] { return Squad().Soldiers().first(3); };
    // Idle alone is not enough, as a soldier may be idle while an order still waits for him.
    const auto rests = [](const SoldierRecord& soldier)
    { return soldier.CurrentAction == ACTION_IDLE && soldier.PendingOrder == -1; };
    const bool isLong = std::getenv("LONG_MISSIONS") != nullptr;
    // Without the variable the loop begins at its last place and runs once.
    for (int place = isLong ? LEVEL_UPTOWN_RESIDENTIAL : LEVEL_DOCKS; place <= LEVEL_DOCKS; place++)
    {
        Start({.levelType = place});
        Run(2);
        const std::vector<int> police = AddGroup(Squad().Cell(0),
            {.type = MONSTER_CIVILIAN, .count = 4, .behaviour = BEHAVIOUR_STAY, .variant = CIVILIAN_POLICE});
        ASSERT_TRUE(RunUntil([&] { return Creature(police.front()).OwnerPlayer != -1; }));
        const auto stands = [this](int officer)
        { return Creature(officer).AttackX == -1 && Creature(officer).route.State == ROUTE_EMPTY; };

        for (int level = Squad().Cell(0).z + 1; level < MAP_LEVELS; level++)
            for (const StairEnd& top : g_lpZoneMap->stairs.tops[level])
            {
                const CellPoint roof{top.x, top.y, level};
                if (!m_pLocation->CanSquadReach(roof))
                    continue;
                SCOPED_TRACE(testing::Message()
                             << "in place " << place << " from " << top.x << ", " << top.y << ", " << level);
                Post(COMMAND_MOVE,
                    {CLIMBERS, static_cast<uint16_t>(top.x), static_cast<uint16_t>(top.y), Floor(roof)});
                // The order needs a few turns to take hold; before that the climbers still rest
                // from the last time, and the wait below would end at once.
                Run(3);
                ASSERT_TRUE(RunUntil([&] { return std::ranges::all_of(climbers(), rests); }, 2000));
                // The result is not checked: if the police are still walking after 600 turns, the
                // way home is tried all the same.
                RunUntil([&] { return std::ranges::all_of(police, stands); }, 600);
                Post(COMMAND_GO_HOME, {CLIMBERS});
                ASSERT_TRUE(RunUntil(
                    [&] { return std::ranges::none_of(climbers(), &SoldierRecord::Present); }, 2000));
                // Going home took the three off the map, so they have to get out again before the
                // next roof. This command takes a soldier's number, not a mask.
                for (const uint16_t soldier : {0, 1, 2})
                    Post(COMMAND_LEAVE_VEHICLE, {soldier});
                Run(3);
            }
    }
}
