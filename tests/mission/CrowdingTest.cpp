/*
 * Puts soldiers and creatures in each other's way in narrow places and checks that they get past,
 * step aside or wait, but never end up inside a wall or behind a shut door. Put sets the start,
 * Send gives the goal, and then either a limit on turns or a check after each turn decides.
 * TurnsUntilAll gives the number of turns needed, or -1 if the goals were not reached in time.
 */
#include "map/ZoneMap.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "support/CreatureHost.h"

using CrowdingTest = CreatureHost;

// Two rooms, columns 1 to 6 and 17 to 22, joined by a passage one cell wide in row 2, columns 7 to
// 16.
static const MapRows PASSAGE = {
    "########################",
    "#......##########......#",
    "#..E...................#",
    "#......##########......#",
    "########################",
};

// Closes the cell marked D on all levels of the room, so that there is no way over the door
// either.
static void ShutDoor(SmallMap& map)
{
    const CellPoint door = map.letters.at('D');
    for (int level = 0; level < SmallMap::ROOM; level++)
        map.Set(door.x, door.y, door.z + level, CELL_CLOSED);
}

TEST_F(CrowdingTest, TwoWhoMeetInAPassageGetPast)
{
    StartOnMap(PASSAGE, {.squad = {0, 1}});
    Run(2);
    Put(0, At(3, 2));
    Put(1, At(20, 2));
    Send(0, At(20, 1));
    Send(1, At(3, 3));
    EXPECT_NE(TurnsUntilAll({At(20, 1), At(3, 3)}, 300), -1);
}

TEST_F(CrowdingTest, WhoRestsInTheWayStaysAndIsPassed)
{
    StartOnMap(PASSAGE, {.squad = {0, 1}});
    Run(2);
    Put(0, At(3, 2));
    Put(1, At(6, 1));
    Send(0, At(20, 2));
    // The measure for the runs below: soldier 1 stands in the room, off the straight way. With him
    // in the middle of the passage, getting past may cost ten turns more at most.
    const int alone = TurnsUntilAll({At(20, 2), At(6, 1)}, 300);
    ASSERT_NE(alone, -1);
    for (const bool selected : {false, true})
    {
        Put(0, At(3, 2));
        Put(1, At(12, 2));
        Soldier(1).Selected = selected;
        Send(0, At(20, 2));
        const int past = TurnsUntilAll({At(20, 2), At(12, 2)}, 300);
        EXPECT_NE(past, -1);
        EXPECT_LE(past, alone + 10);
    }
}

TEST_F(CrowdingTest, AColumnRunsWithoutStutter)
{
    StartOnMap(PASSAGE);
    Run(2);
    // The goals keep the order of the column. Soldier 0 goes from column 5 to 21 and soldier 3
    // from 2 to 18, 16 columns each, so nobody has to overtake.
    const std::vector<CellPoint> goals = {At(21, 2), At(20, 2), At(19, 2), At(18, 2)};
    for (int soldier = 0; soldier < 4; soldier++)
    {
        Put(soldier, At(5 - soldier, 2));
        Send(soldier, goals[soldier]);
    }
    int waits = 0;
    for (int turn = 0; turn < 60; turn++)
    {
        Run(1);
        for (int soldier = 0; soldier < 4; soldier++)
            waits += Soldier(soldier).WaitingForCell;
    }
    EXPECT_EQ(waits, 0);
    EXPECT_NE(TurnsUntilAll(goals, 200), -1);
}

TEST_F(CrowdingTest, OfTwoOnOneCellOneStepsAside)
{
    StartOnMap(PASSAGE, {.squad = {0, 1}});
    Run(2);
    Put(0, At(4, 2));
    Put(1, At(4, 2));
    Run(200);
    EXPECT_EQ(Squad().Cell(0), At(4, 2));
    EXPECT_NE(Squad().Cell(1), At(4, 2));
}

// The niche beside them is free, but not as long as a step that leads there aslant.
TEST_F(CrowdingTest, NobodyStepsAsideIntoAWall)
{
    StartOnMap({"###########", "#####.#####", "#....E....#", "###########"}, {.squad = {0, 1}});
    Run(2);
    Put(0, At(5, 2));
    Put(1, At(5, 2));
    // Moves him off the middle of the cell and turns him aslant, so that a step aside would point
    // past the niche above and into the wall.
    SpriteOf(1).x -= 3;
    SpriteOf(1).y += 4;
    m_pSprites->SetAngles(Soldier(1).hSprite, 217, 0);
    for (int turn = 0; turn < 300; turn++)
    {
        Run(1);
        const CellPoint cell = Squad().Cell(1);
        ASSERT_NE(g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z), CELL_SOLID) << "in turn " << turn;
    }
}

// Behind the door is all the room in the world.
TEST_F(CrowdingTest, NobodyStepsAsideThroughAShutDoor)
{
    m_Furnish = ShutDoor;
    StartOnMap({"##########", "#E.D.....#", "##########"}, {.squad = {0, 1}});
    Run(2);
    Put(0, At(2, 1));
    Put(1, At(2, 1));
    // Turned towards the door in column 3, the direction he must not step in. Moving back to
    // column 1 is allowed.
    m_pSprites->SetAngles(Soldier(1).hSprite, 90, 0);
    Run(300);
    EXPECT_LE(Squad().Cell(1).x, At(2, 1).x);
}

TEST_F(CrowdingTest, CreaturesInOneCellWaitBeforeAShutDoor)
{
    m_Furnish = ShutDoor;
    StartOnMap({"##########", "#E.....D.#", "##########"}, {.squad = {}});
    const std::array pair = {AddCultist(At(2, 1)), AddCultist(At(5, 1))};
    const SpriteSlot& first = m_pSprites->Slot(Creature(pair[0]).hSprite);
    // Brings the second creature to the x of the first. Both are in row 1 already, so they now
    // share a cell.
    m_pSprites->Slot(Creature(pair[1]).hSprite).x = first.x;
    // The route is found although the door is shut, so it is the walking itself that has to stop
    // before column 7.
    for (const int record : pair)
        ASSERT_EQ(Creatures().RequestRoute(record, At(8, 1), HUNTER_WALKS, HUNTER_IDLE), RouteAnswer::Found);
    for (int turn = 0; turn < 300; turn++)
    {
        Run(1);
        for (const int record : pair)
            ASSERT_LT(CellOfCreature(record).x, At(7, 1).x) << record << " in turn " << turn;
    }
}

TEST_F(CrowdingTest, WhoeverIsSelectedGoesOnOnceABeastIsOutOfHisWay)
{
    StartOnMap(PASSAGE, {.squad = {0}});
    Run(2);
    const int cultist = AddCultist(At(14, 2));
    // He stands close to the cultist while he waits, and must live long enough to go on.
    Soldier().Health = Soldier().MaxHealth = 10000;
    Send(0, At(20, 2));
    ASSERT_TRUE(RunUntil([&] { return Soldier().WaitingForCell != 0; }, 200));
    Run(20);
    Creatures().TakeDamage(cultist, 1000, 0, -1);
    // No second Send is given: the order from before the wait must still hold.
    EXPECT_NE(TurnsUntilAll({At(20, 2)}, 100), -1);
}

// Their goal changes all the time, and they stand in each other's way.
TEST_F(CrowdingTest, BeastsThatHuntARunnerStayInTheYard)
{
    constexpr int SPAWN = 2;
    const std::array CORNERS = {At(1, 1), At(18, 1), At(18, 14), At(1, 14)};
    // A yard of 16 rows and 20 columns with four blocks, in columns 4 to 7 and 12 to 15, which
    // leave lanes between them.
    MapRows yard(16, "....................");
    yard[1] = ".E..................";
    for (const size_t row : {5, 6, 9, 10})
        yard[row] = "....####....####....";
    StartOnMap(yard, {.squad = {0}});
    Run(1);
    std::vector<int> beasts;
    for (const CellPoint& at : {At(10, 3), At(10, 7), At(10, 12)})
        std::ranges::copy(
            AddGroup(at, {.type = SPAWN, .count = 2, .behaviour = BEHAVIOUR_ATTACK, .forcedVariant = 2}),
            std::back_inserter(beasts));
    for (int turn = 0; turn < 2400; turn++)
    {
        Soldier().Health = Soldier().MaxHealth;
        // A new corner every 60 turns: turn 0 gives the first, turn 60 the second, and turn 240
        // the first again. The 2400 turns make ten rounds.
        if (turn % 60 == 0)
            Send(0, CORNERS[turn / 60 % CORNERS.size()]);
        Run(1);
        for (const int beast : beasts)
            ASSERT_TRUE(m_pLocation->CanSquadReach(CellOfCreature(beast))) << "in turn " << turn;
    }
}
