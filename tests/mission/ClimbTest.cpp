/*
 * Sends soldiers and creatures up and down stairs and a ladder between a court and two roofs, and
 * checks that they arrive, that they free the way behind them, and what becomes of orders that
 * change while they climb. StartInCourt builds a new court with roofs of a given height, so tests
 * can call it in loops. Most tests then give an order, wait until somebody is on the stairs,
 * interfere, and run turns until the outcome shows. That wait matters: interfering too early would
 * test walking on flat ground. CountClimbers reads the claims from the zone map's stair tables.
 */
#include "campaign/ItemNumber.h"
#include "map/ZoneMap.h"
#include "mission/creatures/SatyrAnimations.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierAction.h"
#include "mission/squad/SoldierRecord.h"
#include "mission/units/UnitGeometry.h"
#include "support/CreatureHost.h"

#include <algorithm>
#include <numeric>
#include <ostream>

// Ground with a ladder up to a roof on its left side and a staircase up to another on its right.
static const MapRows COURT = {
    "    ..............    ",
    "    ..............    ",
    "    ....E.........    ",
    "    ..............    ",
    "    ..............    ",
};
constexpr int ROOF_WIDTH = 4;
constexpr int MIDDLE = SmallMap::TOP + 2;
constexpr int LADDER = SmallMap::LEFT + ROOF_WIDTH - 1; // where it stands, below the roof's edge
// The court is 22 cells wide: four under the left roof, fourteen of open ground and four under the
// right roof.
constexpr int LAST_COLUMN = SmallMap::LEFT + 21;

class ClimbTest : public CreatureHost
{
protected:
    void StartInCourt(int levels, std::vector<int> squad = {0})
    {
        m_Furnish = [levels](SmallMap& map) { AddRoofs(map, levels); };
        StartOnMap(COURT, {.squad = std::move(squad)});
        m_Roof = SmallMap::GROUND + levels;
        // Has to agree with AddRoofs, which builds the steps. With six levels they take the three
        // columns from LAST_COLUMN - 6 to LAST_COLUMN - 4, and the roof begins at LAST_COLUMN - 3.
        m_Stairs = LAST_COLUMN - ROOF_WIDTH - levels / 2 + 1;
    }
    void RunUntilSomebodyClimbs()
    {
        // Gives up after 100 turns without a word, so a test that depends on a climber has to
        // check for one itself.
        for (int turn = 0; turn < 100 && CountClimbers() == 0; turn++)
            Run(1);
    }
    // Of all claims on stairs and ladders.
    int CountClimbers() const
    {
        // Both ends of all stairs and ladders are added up, and a state other than 0 counts as one
        // more. One climber may therefore count several times, and the sum is good only for
        // telling none from some.
        int users = 0;
        for (const StairTable* table :
            {&m_pLocation->m_pZoneMap->stairs.bottoms, &m_pLocation->m_pZoneMap->stairs.tops})
            for (const StairList& list : *table)
                for (const StairEnd& end : list)
                    users += end.users + (end.state != 0);
        return users;
    }
    // Both goals on the roofs lie two cells behind the edge, so whoever gets there has left the
    // stairs or the ladder entirely.
    CellPoint LadderRoof() const { return {SmallMap::LEFT + 1, MIDDLE, m_Roof}; }
    CellPoint StairsRoof() const { return {LAST_COLUMN - 1, MIDDLE, m_Roof}; }
    static constexpr CellPoint GROUND{SmallMap::LEFT + 9, MIDDLE, SmallMap::GROUND};

    int m_Roof = 0;
    int m_Stairs = 0; // the first step

private:
    static void AddRoofs(SmallMap& map, int levels)
    {
        // The two roofs are mirrored, each four columns wide and as deep as the court's five rows.
        const int roof = SmallMap::GROUND + levels;
        for (int y = SmallMap::TOP; y < SmallMap::TOP + 5; y++)
            for (int x = 0; x < ROOF_WIDTH; x++)
            {
                map.Raise(SmallMap::LEFT + x, y, roof);
                map.Raise(LAST_COLUMN - x, y, roof);
            }
        map.AddLadder(LADDER, MIDDLE, levels);
        // Each step takes one cell for two levels, so the height should be even: levels / 2 would
        // drop the odd one and the steps would end below the roof.
        map.AddStairs(LAST_COLUMN - ROOF_WIDTH - levels / 2 + 1, MIDDLE, levels);
    }
};

struct ClimbCase
{
    const char* name;
    bool ladder;
    int levels;
    int moveSpeed;
    int longest; // turns, one way
};
static void PrintTo(const ClimbCase& c, std::ostream* out)
{
    *out << c.name;
}

class ClimbTable : public ClimbTest, public testing::WithParamInterface<ClimbCase>
{
};

TEST_P(ClimbTable, UpAndDownAgain)
{
    const ClimbCase& c = GetParam();
    StartInCourt(c.levels);
    Run(2);
    Soldier().MoveSpeed = c.moveSpeed;
    // The way down starts where the way up has ended, so a claim or a lock left over from the
    // first half would be met by the second.
    for (const CellPoint& to : {c.ladder ? LadderRoof() : StairsRoof(), GROUND})
    {
        Send(0, to);
        EXPECT_NE(TurnsUntilAll({to}, c.longest), -1)
            << "stays on level " << Soldier().Level << " with action " << Soldier().CurrentAction;
        // The height has to be exactly that of the level, which shows that he has come to rest on
        // the floor and not somewhere between two steps.
        EXPECT_EQ(SpriteOf().z, static_cast<float>(to.z * LEVEL_HEIGHT));
        EXPECT_EQ(CountClimbers(), 0);
        EXPECT_FALSE(Soldier().ActionLock);
    }
}

// Cultists run, and get there as surely; so do people, whatever they have to put away before a ladder. What
// the brood has changed has forgotten how to climb one, and its beasts are too broad for stairs.
TEST_P(ClimbTable, CreaturesToo)
{
    const ClimbCase& c = GetParam();
    // STAIRS means stairs but no ladder, so an Initiate is expected on the roof in the cases with
    // stairs and on the ground in those with a ladder.
    enum Skill
    {
        STAYS,
        STAIRS,
        STAIRS_AND_LADDERS,
    };
    struct Climber
    {
        const char* name;
        int type;
        Skill skill;
        int variant = 0;
    };
    constexpr Climber CLIMBERS[] = {{"a cultist", MONSTER_FAITHFUL, STAIRS_AND_LADDERS},
        {"an armed one of the people", MONSTER_CIVILIAN, STAIRS_AND_LADDERS, 0},
        {"the police", MONSTER_CIVILIAN, STAIRS_AND_LADDERS, 1},
        {"an unarmed one of the people", MONSTER_CIVILIAN, STAIRS_AND_LADDERS, 2},
        {"an Initiate", MONSTER_INITIATE, STAIRS}, {"a Satyr", MONSTER_SATYR, STAIRS},
        {"a Kindred", MONSTER_KINDRED, STAYS}, {"a Spawn", MONSTER_SPAWN, STAYS},
        {"a Titan", MONSTER_TITAN, STAYS}};
    for (const auto& [name, type, skill, variant] : CLIMBERS)
    {
        SCOPED_TRACE(name);
        StartInCourt(c.levels);
        const std::vector<int> group =
            AddGroup(GROUND, {.type = type, .count = 1, .behaviour = BEHAVIOUR_STAY, .variant = variant});
        ASSERT_EQ(group.size(), 1);
        const int climber = group.front();
        // They leave each other alone.
        Creature(climber).AttackRange = -1;
        Soldier().MoveSpeed = PACE_WALK;
        Run(2);
        for (const CellPoint& to : {c.ladder ? LadderRoof() : StairsRoof(), GROUND})
        {
            MonsterRecord& creature = Creature(climber);
            // The creature gets its goal directly in its record, without any order.
            creature.AttackX = to.x;
            creature.AttackY = to.y;
            creature.AttackZ = to.z;
            int turns = 0;
            // At least one turn is run before the first look, because the route is still empty
            // right after the goal was set. Being on the goal's cell is not enough: the route must
            // have ended too.
            do
                Run(1);
            while (++turns < 400 && (CellOfCreature(climber) != to || creature.route.State != ROUTE_EMPTY));
            // Whoever cannot climb has used up the 400 turns and must still be on the ground
            // level. There is no way down to try then, so the loop ends.
            if (skill == STAYS || (c.ladder && skill == STAIRS))
            {
                EXPECT_EQ(CellOfCreature(climber).z, GROUND.z);
                break;
            }
            EXPECT_LT(turns, 400) << "stays on level " << creature.Level << " with action "
                                  << creature.CurrentAction;
            EXPECT_EQ(CountClimbers(), 0);
            EXPECT_FALSE(creature.RouteLocked);
        }
    }
}

// The limits are turns for one way, and the same limit holds for going up and for going down.
INSTANTIATE_TEST_SUITE_P(Climbs, ClimbTable,
    testing::Values(ClimbCase{"four levels of stairs, walking", false, 4, 0, 200},
        ClimbCase{"six levels of stairs, walking", false, 6, 0, 220},
        ClimbCase{"two levels of stairs, running", false, 2, PACE_RUN, 110},
        ClimbCase{"four levels of stairs, running", false, 4, PACE_RUN, 120},
        ClimbCase{"six levels of stairs, running", false, 6, PACE_RUN, 130},
        ClimbCase{"a ladder of four levels", true, 4, 0, 300},
        ClimbCase{"a ladder of six levels", true, 6, PACE_RUN, 300}));

TEST_F(ClimbTest, WhoeverLeavesTheStairsFreesThem)
{
    using Leave = std::function<void(CPlayerCharacter&)>;
    // Each way acts on soldier 0 directly, without a command, so that only the turn after it can
    // notice that he is gone from the stairs.
    const std::pair<const char*, Leave> ways[] = {
        {"dies", [](CPlayerCharacter& squad) { squad.Soldiers()[0].Dead = 1; }},
        {"is thrown down",
            [](CPlayerCharacter& squad) { squad.Soldiers()[0].CurrentAction = ACTION_KNOCKED_BACK; }},
        {"is moved",
            [](CPlayerCharacter& squad) {
                // The cell given is the floor below him, one level under the one he stands on.
                squad.PlaceSoldierAtCell(0, {GROUND.x, GROUND.y, GROUND.z - 1});
            }},
        {"leaves the map", [](CPlayerCharacter& squad) { squad.RemoveSoldierFromMap(0); }},
    };
    for (const auto& [name, leave] : ways)
    {
        StartInCourt(6);
        Run(2);
        Send(0, StairsRoof());
        RunUntilSomebodyClimbs();
        // Without this check the test would pass for a soldier who never reached the stairs, since
        // the count would be 0 all along.
        EXPECT_NE(CountClimbers(), 0) << name;
        leave(Squad());
        Run(1);
        EXPECT_EQ(CountClimbers(), 0) << name;
    }
}

TEST_F(ClimbTest, ACultistKilledOnTheStairsFreesThem)
{
    StartInCourt(6);
    const int climber = AddCultist(GROUND);
    ASSERT_NE(climber, -1);
    Creature(climber).AttackRange = -1;
    Soldier().MoveSpeed = PACE_WALK;
    Run(2);
    const CellPoint to = StairsRoof();
    Creature(climber).AttackX = to.x;
    Creature(climber).AttackY = to.y;
    Creature(climber).AttackZ = to.z;
    RunUntilSomebodyClimbs();
    // The cultist has to be on the stairs when he is killed, otherwise there would be no claim to
    // free.
    ASSERT_NE(CountClimbers(), 0);
    Creatures().TakeDamage(climber, 1000, 0, -1);
    Run(3);
    EXPECT_FALSE(Creature(climber).Alive);
    EXPECT_EQ(CountClimbers(), 0);
}

TEST_F(ClimbTest, ASatyrRunsToTheStairsAndRisesBeforeThem)
{
    constexpr int NEAR = 100, STRIDE = 50; // it ends it first
    constexpr CellPoint START{SmallMap::LEFT + 5, MIDDLE, SmallMap::GROUND};
    for (const int levels : {2, 4, 6})
    {
        SCOPED_TRACE(levels);
        StartInCourt(levels);
        Run(1);
        Put(0, StairsRoof());
        Soldier().AutoUse = 0;
        const int satyr =
            AddGroup(START, {.type = MONSTER_SATYR, .count = 1, .behaviour = BEHAVIOUR_STAY}).front();
        const MonsterRecord& beast = Creature(satyr);
        Creature(satyr).TargetCreature = Soldier().hSprite;
        Creature(satyr).TargetKind = CREATURE_TARGET_SOLDIER;
        // The ground cell right before the first step, from which the distance is measured.
        const WorldPoint stairs = FloorCentre({m_Stairs - 1, MIDDLE, SmallMap::GROUND});
        // Starts at the size of the world, so a Satyr that never runs fails the first of the two
        // checks at the end.
        int nearest = WORLD_SIZE;
        // The check also keeps the record: as long as the running animation plays, it notes the
        // smallest distance to the stairs. The run has to stop between 50 and 100 units before
        // them, neither too early nor on the first step.
        const auto isUp = [&]
        {
            if (beast.lpAnimationSlot->Number == SATYR_RUN)
                nearest =
                    std::min(nearest, DistanceBetweenPoints(g_lpSprite->GetPosition(beast.hSprite), stairs));
            return CellOfCreature(satyr).z == m_Roof;
        };
        EXPECT_TRUE(RunUntil(isUp));
        EXPECT_LE(nearest, NEAR);
        EXPECT_GE(nearest, NEAR - STRIDE);
    }
}

TEST_F(ClimbTest, ABorrowedShapeIsGivenUpBehindTheStairsButForDeath)
{
    for (const bool dies : {false, true})
    {
        StartInCourt(6);
        TakeShape();
        Send(0, StairsRoof());
        EXPECT_TRUE(RunUntil([&] { return CountClimbers() != 0; }));
        // Takes him well onto the stairs before the shape ends.
        Run(20);
        EndShape();
        if (dies)
            Post(COMMAND_SOLDIER_DIES, {125});
        Run(3);
        // Three turns later the shape is gone only if he is dying. Otherwise he keeps it for now
        // and loses it further on, which the next wait checks.
        EXPECT_EQ(Soldier().CarrierCreature == -1, dies);
        EXPECT_TRUE(RunUntil([&] { return Soldier().CarrierCreature == -1; }));
        EXPECT_EQ(CountClimbers(), 0);
        if (dies)
            continue;
        Run(60);
        // Shows that he can still walk and use the stairs in his own shape.
        Send(0, GROUND);
        EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0) == GROUND; }));
    }
}

// A mate who rests where the ladder ends would block it for all others.
TEST_F(ClimbTest, AMateAtTheLaddersEndStopsNobody)
{
    for (const bool isInShape : {false, true})
    {
        StartInCourt(6, {0, 1});
        Run(2);
        for (SoldierRecord& soldier : Squad().Soldiers())
            soldier.Selected = 0;
        // The mate gets the roof's edge cell, where the ladder ends, and the goal is two cells
        // behind him.
        Put(1, {LADDER, MIDDLE, m_Roof});
        if (isInShape)
            TakeShape(1);
        Send(0, LadderRoof());
        EXPECT_NE(TurnsUntilAll({LadderRoof()}, 400), -1)
            << Soldier().CurrentAction << ", in a borrowed shape: " << isInShape;
    }
}

// Stopped half way up, the soldier stands at the upper end.
TEST_F(ClimbTest, WhoIsStoppedOnTheStairsFinishesThem)
{
    StartInCourt(6);
    Run(2);
    Send(0, StairsRoof());
    RunUntilSomebodyClimbs();
    // An ordinary stop is refused on the stairs, and the other call takes note of it for later.
    EXPECT_FALSE(Squad().StopSoldier(0));
    EXPECT_TRUE(Squad().StopBehindStairs(0));
    Run(80);
    // He ends on the first roof cell behind the steps, two cells short of StairsRoof, so the rest
    // of his way was dropped.
    EXPECT_EQ(Squad().Cell(0), (CellPoint{LAST_COLUMN - ROOF_WIDTH + 1, MIDDLE, m_Roof}));
    EXPECT_EQ(Soldier().CurrentAction, ACTION_IDLE);
}

TEST_F(ClimbTest, WhoeverStaysForLostGoodsFinishesTheStairs)
{
    StartInCourt(6, {0, 1});
    m_pGame->m_nMission = MISSION_HEART;
    ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_OF_MISSION, GEAR_BROOD_HEART, 1, -1, false));
    Put(0, StairsRoof());
    Run(2);
    Post(COMMAND_GO_HOME, {1});
    // The mate must die while this soldier is already on the stairs, since the change of plan on
    // the way down is what is tested.
    RunUntilSomebodyClimbs();
    Squad().KillSoldier(1);
    Run(80);
    // With six levels that is LAST_COLUMN - 7, the ground cell before the first step: he finishes
    // the stairs and goes no further towards home.
    EXPECT_EQ(Squad().Cell(0), (CellPoint{m_Stairs - 1, MIDDLE, SmallMap::GROUND}));
    EXPECT_EQ(Soldier().CurrentAction, ACTION_IDLE);
}

// A hole in the ground, or a portal: that is where everybody is at home.
TEST_F(ClimbTest, WhoFollowsAMateNoLongerLeavesTheMapOnHisOwn)
{
    constexpr uint16_t X = GROUND.x + 2, Y = GROUND.y, FLOOR = GROUND.z - 1;
    for (const bool goesHome : {false, true})
        for (const bool climbs : {false, true})
        {
            SCOPED_TRACE(testing::Message() << "goes home " << goesHome << ", climbs " << climbs);
            StartInCourt(6, {0, 1});
            // The way out serves both cases, as his home and as the goal of the order to leave by
            // the floor.
            g_lpZoneMap->grid.SetCellType(X, Y, FLOOR, CELL_WAY_OUT);
            Soldier().HomeX = X;
            Soldier().HomeY = Y;
            Put(0, StairsRoof());
            Run(2);
            if (goesHome)
                Post(COMMAND_GO_HOME, {1});
            else
                Post(COMMAND_LEAVE_BY_FLOOR, {1, X, Y, FLOOR});
            ASSERT_TRUE(RunUntil([&] { return Soldier().StairPhase != 0; }));
            // With climbs set, the new order reaches him while he is still on the stairs.
            // Otherwise this waits until he has left them and is walking on the ground.
            ASSERT_TRUE(climbs || RunUntil([&] { return Soldier().StairPhase == 0; }));
            // He is to follow soldier 1, and after 200 turns he must not have gone through the way
            // out to which he was sent before.
            Post(COMMAND_GOAL_UNIT, {1, 1});
            Run(200);
            EXPECT_TRUE(Soldier().IsInPlay());
            EXPECT_EQ(Squad().Cell(0).z, SmallMap::GROUND);
        }
}

TEST_F(ClimbTest, ASwitchRightBehindTheStairsIsUsedOnArrival)
{
    StartInCourt(6);
    Run(2);
    // The first roof cell behind the steps, so there is not a single step of walking between
    // leaving the stairs and using the switch.
    const CellPoint top{LAST_COLUMN - ROOF_WIDTH + 1, MIDDLE, m_Roof};
    Post(COMMAND_GO_TO_SWITCH, {0, Packed(top), Floor(top), 1});
    EXPECT_TRUE(RunUntil([&] { return Soldier().CurrentAction == ACTION_OPERATE_SWITCH; }));
    EXPECT_EQ(Squad().Cell(0), top);

    // He has to come down first, because at the top already he would use the switch without
    // climbing.
    Send(0, GROUND);
    ASSERT_NE(TurnsUntilAll({GROUND}, 400), -1);
    Post(COMMAND_GO_TO_SWITCH, {0, Packed(top), Floor(top), 1});
    RunUntilSomebodyClimbs();
    Send(0, GROUND);
    // RunUntil gives false when its turns run out, so this says that the switch was not used
    // during 400 turns.
    EXPECT_FALSE(RunUntil([&] { return Soldier().CurrentAction == ACTION_OPERATE_SWITCH; }, 400))
        << "told otherwise on the way up";
    EXPECT_EQ(Squad().Cell(0), GROUND);

    const int enemy = AddCultist(LadderRoof());
    Post(COMMAND_GO_TO_SWITCH, {0, Packed(top), Floor(top), 1});
    ASSERT_TRUE(RunUntil([&] { return Soldier().StairPhase != 0; }));
    Post(COMMAND_ATTACK_CREATURE, {1, static_cast<uint16_t>(enemy), 0, 1}); // from where he stands
    EXPECT_FALSE(RunUntil([&] { return Soldier().CurrentAction == ACTION_OPERATE_SWITCH; }, 200))
        << "sent against somebody on the way up";
}

TEST_F(ClimbTest, WhoIsSentAgainstSomebodyOnTheStairsTurnsToHimBehindThem)
{
    StartInCourt(6);
    Run(2);
    Put(0, StairsRoof());
    const int enemy = AddCultist(GROUND);
    Creature(enemy).Delay = 1000; // stunned
    // The first goal lies in the column beside the ladder, far behind the enemy as seen from the
    // stairs.
    const CellPoint beyond{LADDER + 1, MIDDLE - 2, SmallMap::GROUND};
    Send(0, beyond);
    ASSERT_TRUE(RunUntil([&] { return Soldier().StairPhase != 0; }));
    Post(COMMAND_ATTACK_CREATURE, {1, static_cast<uint16_t>(enemy), 0, 0});
    EXPECT_TRUE(RunUntil([&] { return Soldier().AnimFires != 0; }, 400));
    // The enemy is at column LEFT + 9 and the old goal at LEFT + 4. A soldier who went on with the
    // old way would pass column 9 before he fired.
    EXPECT_GT(Squad().Cell(0).x, GROUND.x) << "not past him to where he was sent before";
}

// The burst comes when he is about to go down. His old way would lead over the edge from where he is then.
TEST_F(ClimbTest, WhoDodgesAtTheTopOfTheStairsStillGoesDownByThem)
{
    constexpr int NOBODY = 6, NEAREST = 4;
    StartInCourt(6);
    Run(2);
    Put(0, StairsRoof());
    const int enemy = AddCultist(GROUND);
    Creature(enemy).Delay = 1000; // stunned
    Soldier().Selected = 0;
    // Keeps him from firing by himself until he has come to the edge.
    Soldier().AnswersWhom = NOBODY;
    const CellPoint beyond{LADDER + 1, MIDDLE - 2, SmallMap::GROUND};
    Squad().GiveOrder(0, ACTION_MOVE, beyond);
    // Waits until his next waypoint is on the ground while he still stands on the roof, the last
    // moment before he steps onto the stairs.
    ASSERT_TRUE(RunUntil([&] { return Soldier().route.WaypointZ[Soldier().WaypointIndex] == beyond.z; }));
    ASSERT_FALSE(Soldier().IsOnStairs());
    Soldier().AnswersWhom = NEAREST;
    Squad().AutoTarget(0);
    ASSERT_EQ(Soldier().CurrentAction, ACTION_FIRE);
    // Moves him two rows aside, to the last row of the roof, from where the straight line to the
    // next waypoint misses the stairs.
    SpriteOf().y += 2 * CELL_SIZE;
    Run(20);
    // With the enemy dead he takes up his old order again and has to find the way by the stairs
    // from his new place.
    Creatures().TakeDamage(enemy, 200000, 0, -1);
    EXPECT_NE(TurnsUntilAll({beyond}, 400), -1);
}

TEST_F(ClimbTest, WhoIsCalledBackOnTheStairsComesWhoeverWaitsBehindThem)
{
    StartInCourt(6);
    Run(2);
    const int enemy = AddCultist(StairsRoof());
    Creature(enemy).Delay = 1000; // stunned
    // The enemy has to survive on the roof, so that there is somebody behind the stairs all the
    // time.
    Creature(enemy).Health = 100000;
    const CellPoint top{LAST_COLUMN, MIDDLE - 2, m_Roof};
    Send(0, top);
    ASSERT_TRUE(RunUntil([&] { return Soldier().StairPhase != 0; }));
    Send(0, GROUND);
    // An unselected soldier still has to follow his last order, although an enemy is near.
    Post(COMMAND_SELECT_GROUP, {1 << 8, 0}); // nobody
    EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0) == GROUND; }, 400));
}

TEST_F(ClimbTest, AThingIsLaidDownRightBehindTheStairs)
{
    StartInCourt(6);
    Run(2);
    const CellPoint top{LAST_COLUMN - ROOF_WIDTH + 1, MIDDLE, m_Roof};
    // The inventory holds item numbers, and -1 is an empty place.
    const int thing = Soldier().Inventory[0];
    ASSERT_NE(thing, -1);
    Post(COMMAND_LAY_OR_TAKE, {0, Packed(top), Floor(top), static_cast<uint16_t>(thing)});
    EXPECT_TRUE(RunUntil([&] { return !Squad().Carries(0, thing); }, 400));

    Send(0, GROUND);
    ASSERT_NE(TurnsUntilAll({GROUND}, 400), -1);
    const int other = Soldier().Inventory[0];
    ASSERT_NE(other, -1);
    Post(COMMAND_LAY_OR_TAKE, {0, Packed(top), Floor(top), static_cast<uint16_t>(other)});
    ASSERT_TRUE(RunUntil([&] { return Soldier().StairPhase != 0; }));
    // The new goal replaces the order to lay the thing down, so he must still carry it 200 turns
    // later.
    Post(COMMAND_GOAL_CELL, {1, Packed(GROUND), Floor(GROUND)});
    EXPECT_FALSE(RunUntil([&] { return !Squad().Carries(0, other); }, 200)) << "given a place on the way up";
}

TEST_F(ClimbTest, AMateAtTheEdgeOfARoofIsGivenThingsThere)
{
    StartInCourt(4, {0, 1});
    Run(2);
    // The edge is a roof cell beside the stairs' row, while the other cell has the same height but
    // hangs over the open court.
    const CellPoint edge{LAST_COLUMN - ROOF_WIDTH + 1, MIDDLE + 1, m_Roof}, air{GROUND.x, GROUND.y, m_Roof};
    const int thing = Soldier().Inventory[0];
    ASSERT_NE(thing, -1);
    Post(COMMAND_LAY_OR_TAKE, {0, Packed(air), Floor(air), static_cast<uint16_t>(thing)});
    Run(4);
    // An order to a place without floor is refused with a message, and the thing stays with him
    // for the second half.
    EXPECT_EQ(
        m_pNetwork->m_ChatLines.front().text, "News: No way leads there. " + Soldier().ShortName + " stays.");

    Put(1, edge);
    Run(2);
    Post(COMMAND_GIVE_ITEM, {0, 1, static_cast<uint16_t>(thing)});
    EXPECT_TRUE(RunUntil([&] { return Item(thing).OwnerSoldier == 1; }, 400)) << "not in the street below";
}

// One comes down while the other wants up, on stairs that are one cell wide.
TEST_F(ClimbTest, TwoWhoMeetOnTheStairsTakeTurns)
{
    StartInCourt(6, {0, 1});
    Run(2);
    const CellPoint ground = GROUND;
    Put(1, {LAST_COLUMN, MIDDLE, m_Roof});
    Send(0, StairsRoof());
    Send(1, ground);
    int climbing = 0;
    for (int turn = 0; turn < 400; turn++)
    {
        Run(1);
        // The highest number of claims held at the same time. A result of 2 would mean that both
        // were on the stairs together, and 0 that neither took them.
        climbing = std::max(climbing, Soldier(0).HoldsStairLink + Soldier(1).HoldsStairLink);
    }
    EXPECT_EQ(climbing, 1);
    EXPECT_EQ(Squad().Cell(0), StairsRoof());
    EXPECT_EQ(Squad().Cell(1), ground);
}

// Whoever he leads may stand on the stairs' end already.
TEST_F(ClimbTest, ASoldierLetsHisFollowerGoDownFirst)
{
    StartInCourt(6);
    Run(2);
    // The follower stands on the last cell of the stairs' way and the soldier right behind him, so
    // the follower is in the way of the man he follows.
    constexpr int POLICE = 1, end = LAST_COLUMN - ROOF_WIDTH + 1;
    Put(0, {end + 1, MIDDLE, m_Roof});
    const int follower = AddCivilian({end, MIDDLE, m_Roof}, POLICE);
    // He has to belong to the soldier's player first, otherwise he would be a stranger who has no
    // reason to make room.
    ASSERT_TRUE(RunUntil([&] { return Creature(follower).OwnerPlayer == 0; }));
    Send(0, GROUND);
    EXPECT_NE(TurnsUntilAll({GROUND}, 300), -1);
}

TEST_F(ClimbTest, FourClimbOneLadder)
{
    StartInCourt(6, {0, 1, 2, 3});
    Run(2);
    const CellPoint corner = LadderRoof();
    // Four different cells, so that nobody has to wait for a place that a mate has taken.
    const std::vector<CellPoint> places = {corner, {corner.x, corner.y - 1, corner.z},
        {corner.x, corner.y + 1, corner.z}, {corner.x - 1, corner.y, corner.z}};
    for (int soldier = 0; soldier < 4; soldier++)
        Send(soldier, places[soldier]);
    EXPECT_NE(TurnsUntilAll(places, 500), -1);
}

TEST_F(ClimbTest, NobodyWaitsBelowASoldierWhoHoldsTheStairs)
{
    StartInCourt(8);
    const int climber = AddCultist(GROUND);
    ASSERT_NE(climber, -1);
    MonsterRecord& creature = Creature(climber);
    creature.AttackRange = -1;
    Soldier().MoveSpeed = PACE_WALK;
    Run(2);
    // The soldier takes the cell where the stairs end and stays there, so the cultist cannot get
    // up.
    Put(0, {LAST_COLUMN - ROOF_WIDTH + 1, MIDDLE, m_Roof});
    creature.AttackX = StairsRoof().x;
    creature.AttackY = StairsRoof().y;
    creature.AttackZ = StairsRoof().z;
    // A route is empty before it is planned as well. Waiting for a ready one first makes sure that
    // the empty one afterwards means he has given up.
    ASSERT_TRUE(RunUntil([&] { return creature.route.State == ROUTE_READY; }, 100));
    EXPECT_TRUE(RunUntil([&] { return creature.route.State == ROUTE_EMPTY; }, 150));
    Run(100);
    // Looked at again after 100 turns, to see that he does not start anew on the same blocked way.
    EXPECT_EQ(creature.route.State, ROUTE_EMPTY);
    EXPECT_EQ(creature.Level, SmallMap::GROUND);
}

TEST_F(ClimbTest, WhoStandsOnARoofIsSeenOverItsEdgeButNotThroughACeiling)
{
    StartInCourt(8);
    ASSERT_NE(AddCultist(GROUND), -1);
    Run(2);
    Put(0, StairsRoof());
    SpriteOf().heading = 270;
    constexpr int WALL = 4; // levels
    const auto build = [this](int x, int level)
    { m_pLocation->m_pZoneMap->grid.Edit(x, MIDDLE, m_Roof + level)->type = CELL_SOLID; };
    // A wall of four levels on the roof's edge, in the soldier's row. The cultist below still
    // counts as an attacker.
    for (int level = 0; level < WALL; level++)
        build(LAST_COLUMN - ROOF_WIDTH + 1, level);
    // Called directly, without a turn, so nobody moves between the change of the map and the
    // count.
    Creatures().UpdateSquadContacts();
    EXPECT_EQ(Soldier().AttackerCount, 1);
    // The ceiling lies right on top of the wall, four levels above the roof, and covers all four
    // roof columns of the row. With it the count drops to 0.
    for (int x = LAST_COLUMN - ROOF_WIDTH + 1; x <= LAST_COLUMN; x++)
        build(x, WALL);
    Creatures().UpdateSquadContacts();
    EXPECT_EQ(Soldier().AttackerCount, 0);
}
