/*
 * Runs small squad missions to check where soldiers go when they are told to keep a cell or to
 * follow a mate. Goals are set directly on the squad or come in as posted commands; turns then
 * run, and cells or goal fields are compared with what was asked. Tests that run no turns between
 * goal and check look at the choice of the goal itself, the others at the walk that follows from
 * it. Commands name soldiers by a bit mask, so 1 is soldier 0, 4 is soldier 2 and 15 the first
 * four, while the squad's own methods take a plain number.
 */
#include "map/ZoneMap.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierRecord.h"
#include "support/SquadHost.h"

#include <cmath>

using GoalsTest = SquadHost;

// The open cell at column 18, row 2 has walls on all eight sides, so it can be named as a goal but
// not reached. APlaceIsKeptByOne depends on that.
static const MapRows YARD = {
    "....................",
    ".................###",
    "..E..............#.#",
    ".................###",
    "....................",
    "....................",
};

// Counts a diagonal step as one and ignores the level: from (13, 4) to (16, 3) it is max(3, 1) =
// 3. Tests that care about height have to compare z themselves.
static int DistanceBetween(const CellPoint& a, const CellPoint& b)
{
    return std::max(std::abs(a.x - b.x), std::abs(a.y - b.y));
}

TEST_F(GoalsTest, FollowersGoAlongAndAKeptPlaceIsTakenAgain)
{
    StartOnMap(YARD);
    Run(2);
    // With GOAL_SOLDIER the first coordinate holds the leader's number and the other two stay -1.
    Squad().SetMovementGoal(1, {0, -1, -1}, GOAL_SOLDIER);
    Squad().SetMovementGoal(2, {0, -1, -1}, GOAL_SOLDIER);
    Squad().SetMovementGoal(3, At(8, 4), GOAL_CELL);
    EXPECT_FALSE(Soldier(3).Selected);
    Send(0, At(16, 3));
    Run(300);
    EXPECT_EQ(Squad().Cell(0), At(16, 3));
    for (const int follower : {1, 2})
        EXPECT_LE(DistanceBetween(Squad().Cell(follower), At(16, 3)), 4);
    // Two followers may not end on one cell, which is why the check above allows them some
    // distance from their leader.
    EXPECT_NE(Squad().Cell(1), Squad().Cell(2));
    EXPECT_LE(DistanceBetween(Squad().Cell(3), At(8, 4)), 3) << "looks around there";

    Soldier(3).HoldsPlace = 1; // stays put
    // Put moves him but leaves his goal alone, so he has to walk back. With HoldsPlace set he must
    // reach the exact cell, where before anything within three cells would do.
    Put(3, At(1, 1));
    Run(200);
    EXPECT_EQ(Squad().Cell(3), At(8, 4));

    // The mask 8 is 1 << 3, soldier 3. After this the same Put as before must leave him where he
    // was put.
    Post(COMMAND_STOP, {8});
    Run(2);
    Put(3, At(1, 1));
    Run(200);
    EXPECT_EQ(Squad().Cell(3), At(1, 1)) << "it was told to forget that place";
}

TEST_F(GoalsTest, FollowersComeAsNearAsTheyCan)
{
    const CellPoint end = At(14, 1), fence = At(15, 1);
    StartOnMap({"......##############", "..E.................", "......##############"});
    // The passage is set on the block one level below the cell, the one a soldier at (15, 1)
    // stands on.
    g_lpZoneMap->grid.SetCellPassage(fence.x, fence.y, fence.z - 1, 0);
    Run(2);
    Put(0, At(2, 1));
    for (const int follower : {1, 2, 3})
    {
        Put(follower, At(2 + follower, 1)); // on the side of what lies behind the fence
        Squad().SetMovementGoal(follower, {0, -1, -1}, GOAL_SOLDIER);
    }
    Send(0, end);
    Run(300);
    EXPECT_EQ(Squad().Cell(0), end);
    // From column 6 on the way is one cell wide, so the three can only queue behind their leader:
    // at columns 13, 12 and 11 they are 1, 2 and 3 away from column 14.
    for (const int follower : {1, 2, 3})
        EXPECT_LE(DistanceBetween(Squad().Cell(follower), end), 3) << follower;
}

TEST_F(GoalsTest, WhoIsToldToKeepAPlaceOrToFollowLeavesWhatHeWasOnHisWayToDo)
{
    const CellPoint place = At(3, 4), far = At(15, 4);
    for (const bool follows : {false, true})
    {
        SCOPED_TRACE(follows);
        StartOnMap(YARD);
        Run(2);
        Soldier().HoldsPlace = 1; // he doesn't look around there
        const int thing = Soldier().Inventory[0];
        ASSERT_NE(thing, -1);
        // The order sends him to column 15 to lay the thing down there. Twenty turns later he must
        // still be on his way, or there would be no errand left to interrupt.
        Post(COMMAND_LAY_OR_TAKE, {0, Packed(far), Floor(far), static_cast<uint16_t>(thing)});
        Run(20);
        ASSERT_EQ(Soldier().CurrentAction, ACTION_GO_TAKE);
        if (follows)
            Post(COMMAND_GOAL_UNIT, {1, 1});
        else
            Post(COMMAND_GOAL_CELL, {1, Packed(place), Floor(place)});
        Run(3);
        const int column = Squad().Cell(0).x;
        // Run both ways: a follower is expected to get more than one column further right, a
        // keeper never within 200 turns. The one column of slack lets a keeper finish the step he
        // was in.
        EXPECT_EQ(RunUntil([&] { return Squad().Cell(0).x > column + 1; }, 200), follows)
            << "who keeps a place turns round at once";
        Run(200);
        // The thing would have left his pack at the far cell, so still carrying it shows that the
        // errand was dropped in both cases.
        EXPECT_TRUE(Squad().Carries(0, thing));
        EXPECT_TRUE(follows || Squad().Cell(0) == place);
    }
}

TEST_F(GoalsTest, AGuardWhoIsSentAwayStaysThereHoweverSoonHeIsLeftAlone)
{
    StartOnMap(YARD);
    Run(2);
    const CellPoint post = At(8, 4), elsewhere = At(14, 4);
    Soldier().HoldsPlace = 1;
    for (const uint16_t stance : {STANCE_STAND, STANCE_CROUCH, STANCE_PRONE})
    {
        SCOPED_TRACE(stance);
        // From the second stance on he starts from the cell where the last round left him, so the
        // old post is given to him anew each time.
        Post(COMMAND_GOAL_CELL, {1, Packed(post), Floor(post)});
        Post(COMMAND_CHANGE_STANCE, {1, stance});
        ASSERT_TRUE(RunUntil([&] { return Squad().Cell(0) == post && Soldier().Stance == stance; }));
        Post(COMMAND_SELECT_UNIT, {1, 0});
        Send(0, elsewhere);
        Run(4);
        // Bit 8 belongs to no soldier of the squad, so this empties the selection only four turns
        // after the order, while he is still walking.
        Post(COMMAND_SELECT_GROUP, {1 << 8, 0}); // nobody
        ASSERT_TRUE(RunUntil([&] { return Squad().Cell(0) == elsewhere; }));
        // RunUntil gives false when its turns run out first. Here that is the wanted result: in
        // 200 turns he must not start back to his post.
        EXPECT_FALSE(RunUntil([&] { return Squad().Cell(0) != elsewhere; }, 200));
    }
}

// However often he tries to get back to it, and with whoever follows him.
TEST_F(GoalsTest, AGuardWhosePlaceIsTakenComesWhenHeIsCalled)
{
    const CellPoint post = At(4, 4), meeting = At(8, 4), farther = At(12, 4);
    StartOnMap(YARD, {.squad = {0, 1, 2}});
    Run(2);
    // Soldier 1 stands on the post for the whole test, so soldier 0 can get no nearer than one
    // cell, which is what the loop waits for.
    Put(1, post);
    Post(COMMAND_GOAL_UNIT, {4, 0});
    for (int call = 0; call < 8; call++)
    {
        SCOPED_TRACE(call);
        Post(COMMAND_GOAL_CELL, {1, Packed(post), Floor(post)});
        ASSERT_TRUE(RunUntil([&] { return DistanceBetween(Squad().Cell(0), post) == 1; }));
        Run(100);
        // Masks 1 and 4 call soldier 0 and his follower, soldier 2, to different cells. The
        // follower has to obey his own call rather than stay with his leader.
        Post(COMMAND_CALL_GROUP, {1, Packed(meeting), Floor(meeting)});
        Post(COMMAND_CALL_GROUP, {4, Packed(farther), Floor(farther)});
        EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0) == meeting; }, 200));
        EXPECT_TRUE(RunUntil([&] { return Squad().Cell(2) == farther; }, 200));
    }
}

TEST_F(GoalsTest, WhoeverHoldsHisPositionStaysOnThePlateThatHeKeeps)
{
    StartOnMap(YARD);
    Run(2);
    const CellPoint place = At(8, 4);
    g_lpZoneMap->grid.SetCellType(place.x, place.y, place.z - 1, CELL_SWITCH_UP);
    Soldier(3).HoldsPlace = 1;
    Squad().SetMovementGoal(3, place, GOAL_CELL);
    ASSERT_TRUE(RunUntil([&] { return Squad().Cell(3) == place; }));
    EXPECT_FALSE(RunUntil([&] { return Squad().Cell(3) != place; })) << "a door may need him there";
}

// A soldier may follow another as long as the chain of leaders doesn't lead back to him. Here 0
// follows 1 and 1 follows 2, so 2 may not follow 0, but may follow 3, who follows nobody.
TEST_F(GoalsTest, NobodyFollowsInACircle)
{
    StartOnMap(YARD);
    const auto follows = [&](int soldier, int leader)
    {
        Squad().SetMovementGoal(soldier, {leader, -1, -1}, GOAL_SOLDIER);
        return Soldier(soldier).GoalActive != 0;
    };
    EXPECT_FALSE(follows(0, 0));
    EXPECT_TRUE(follows(0, 1));
    EXPECT_TRUE(follows(1, 2));
    EXPECT_FALSE(follows(2, 0));
    EXPECT_TRUE(follows(2, 3));
}

TEST_F(GoalsTest, NobodyFollowsTheFallen)
{
    StartOnMap(YARD);
    Squad().SetMovementGoal(1, {0, -1, -1}, GOAL_SOLDIER);
    // The counterexample: soldier 3 lives on, so this goal must outlast the death of soldier 0.
    Squad().SetMovementGoal(2, {3, -1, -1}, GOAL_SOLDIER);
    Squad().KillSoldier(0);
    EXPECT_FALSE(Soldier(1).GoalActive);
    EXPECT_TRUE(Soldier(2).GoalActive);
}

TEST_F(GoalsTest, APlaceIsKeptByOne)
{
    StartOnMap(YARD);
    // The first to ask gets the cell itself, and the next two are moved to different cells right
    // beside it. No turn runs in between, so the goals are already settled when they are set.
    for (const int soldier : {0, 1, 2})
        Squad().SetMovementGoal(soldier, At(8, 2), GOAL_CELL);
    const auto goalOf = [&](int soldier) {
        return CellPoint{Soldier(soldier).GoalX, Soldier(soldier).GoalY, Soldier(soldier).GoalLevel};
    };
    EXPECT_EQ(goalOf(0), At(8, 2));
    EXPECT_EQ(DistanceBetween(goalOf(1), At(8, 2)), 1);
    EXPECT_EQ(DistanceBetween(goalOf(2), At(8, 2)), 1);
    EXPECT_NE(goalOf(1), goalOf(2));
    Squad().SetMovementGoal(3, At(18, 2), GOAL_CELL);
    EXPECT_FALSE(Soldier(3).GoalActive) << "no way leads there";
    const CellPoint crate = At(5, 4);
    // This block is at walking level, not under it, so nobody can stand there and the goal has to
    // move to a neighbouring cell.
    g_lpZoneMap->grid.SetCellType(crate.x, crate.y, crate.z, CELL_SOLID);
    Squad().SetMovementGoal(3, crate, GOAL_CELL);
    EXPECT_EQ(DistanceBetween(goalOf(3), crate), 1);
}

// The street below is nearer than the end of a narrow roof, as the crow flies.
TEST_F(GoalsTest, WhoIsToKeepARoofWithOthersStaysUpThere)
{
    constexpr int LEVELS = 6;
    // Lifts columns 8 to 15 of one row by six levels, a roof one cell wide. Four soldiers can't
    // gather round the goal there but have to spread along it.
    m_Furnish = [](SmallMap& map)
    {
        for (int column = 8; column < 16; column++)
            map.Raise(At(column, 2).x, At(column, 2).y, SmallMap::GROUND + LEVELS);
        map.AddStairs(At(5, 2).x, At(5, 2).y, LEVELS);
    };
    StartOnMap({"................", "................", "..E.............", "................"});
    Run(2);
    const CellPoint roof{At(12, 2).x, At(12, 2).y, SmallMap::GROUND + LEVELS};
    Post(COMMAND_GOAL_CELL, {15, Packed(roof), Floor(roof)});
    const auto isUp = [&](int soldier) { return Squad().Cell(soldier).z == roof.z; };
    EXPECT_TRUE(RunUntil([&] { return isUp(0) && isUp(1) && isUp(2) && isUp(3); }));
}

TEST_F(GoalsTest, WhoComesBackFindsAFreePoint)
{
    StartOnMap(YARD);
    constexpr int RESPAWN = 14;
    const CellPoint home{Soldier().HomeX, Soldier().HomeY, Soldier().HomeLevel};
    EXPECT_EQ(Squad().PickRespawnPoint(0), home);
    auto& table = m_pLocation->m_pZoneMap->deployment;
    // The entries come in the order taken, outside and free. Row 30 lies far beyond the six rows
    // of the yard, so just the third one will do.
    for (const CellPoint& cell : {Squad().Cell(1), At(10, 30), At(12, 3)}) // taken, outside, free
        table.Add({.x = cell.x, .y = cell.y, .level = cell.z, .kind = RESPAWN});
    table.SortByKind();
    const uint32_t random = GetGameRandState();
    EXPECT_EQ(Squad().PickRespawnPoint(0), At(12, 3));
    // The choice must not draw from the game's random numbers, so their state is the same before
    // and after.
    EXPECT_EQ(GetGameRandState(), random);
}
