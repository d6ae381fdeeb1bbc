/*
 * Puts soldiers on small drawn maps and checks which stances, turns, dodges and steps the
 * surroundings allow. The fixture places one soldier on a cell with a given heading, and its
 * stance helper writes the wanted stance into his record and gives him 60 turns to take it. What
 * he did is then read back from his record, his sprite and the cell he ends on.
 */
#include "map/ZoneMap.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/EvasiveMove.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierAction.h"
#include "mission/squad/SoldierRecord.h"
#include "support/SquadHost.h"

#include <ostream>

class StanceTest : public SquadHost
{
protected:
    // Heading 90 looks along a row towards higher columns. It is written straight to the sprite,
    // so he faces that way without a turn order.
    void StartAlone(const MapRows& rows, const CellPoint& cell, float heading)
    {
        StartOnMap(rows, {.squad = {0}});
        Run(2);
        Put(0, cell);
        SpriteOf().heading = heading;
        Run(1);
    }
    // As the soldier's setting: it takes the stance as soon as it can.
    void Take(UnitStance stance)
    {
        Soldier().EndStance = stance;
        Run(60);
    }
};

static const MapRows ROOMS = {
    "############",
    "#E.........#",
    "#..........#",
    "#..........#",
    "#..........#",
    "############",
};

struct RoomCase
{
    const char* name;
    int column;
    int row;
    float heading;
    UnitStance asked;
    // Differs from the asked stance where the place refuses it; he then stays as he was.
    UnitStance taken;
};
static void PrintTo(const RoomCase& c, std::ostream* out)
{
    *out << c.name;
}
class StanceRoom : public StanceTest, public testing::WithParamInterface<RoomCase>
{
};
TEST_P(StanceRoom, DecidesWhoGoesDown)
{
    const RoomCase& c = GetParam();
    StartAlone(ROOMS, At(c.column, c.row), c.heading);
    Take(c.asked);
    EXPECT_EQ(Soldier().Stance, c.taken);
    Take(STANCE_STAND);
    EXPECT_EQ(Soldier().Stance, STANCE_STAND);
    EXPECT_EQ(Soldier().CurrentAction, ACTION_IDLE);
    EXPECT_FALSE(Soldier().ActionLock);
}
// The right wall is column 11. From column 9 one free cell is left ahead, too little to lie down
// in; from column 10 there is none, yet he can still kneel.
INSTANTIATE_TEST_SUITE_P(Rooms, StanceRoom,
    testing::Values(RoomCase{"free ground", 3, 3, 90, STANCE_PRONE, STANCE_PRONE},
        RoomCase{"a wall ahead: no room to lie", 9, 2, 90, STANCE_PRONE, STANCE_STAND},
        RoomCase{"a wall ahead: steps back to kneel", 10, 2, 90, STANCE_CROUCH, STANCE_CROUCH}));

TEST_F(StanceTest, AGroupKneelsTogetherAndLiesWhereMatesLeaveRoom)
{
    StartOnMap(ROOMS);
    Run(2);
    for (int soldier = 0; soldier < 4; soldier++)
    {
        Put(soldier, At(3 + soldier, 3));
        SpriteOf(soldier).heading = 90;
    }
    // The mask 15 means soldiers 0 to 3, who stand in columns 3 to 6 and face the same way. All
    // can kneel, but in the second round only the one in column 6 has free ground ahead, so the
    // others stay on their knees.
    for (const UnitStance stance : {STANCE_CROUCH, STANCE_PRONE})
    {
        Post(COMMAND_CHANGE_STANCE, {15, static_cast<uint16_t>(stance)});
        Run(100);
        EXPECT_EQ(Soldier(3).Stance, stance) << "nobody is before him";
        for (int soldier = 0; soldier < 3; soldier++)
            EXPECT_EQ(Soldier(soldier).Stance, STANCE_CROUCH) << soldier;
    }
}

TEST_F(StanceTest, NobodyRisesIntoACeiling)
{
    StartAlone(ROOMS, At(3, 3), 90);
    Take(STANCE_PRONE);
    ASSERT_EQ(Soldier().Stance, STANCE_PRONE);
    const CellPoint cell = Squad().Cell(0);
    const auto setCeiling = [&](CellType type)
    { m_pLocation->m_pZoneMap->grid.Edit(cell.x, cell.y, cell.z + 1)->type = type; };
    setCeiling(CELL_SOLID);
    Take(STANCE_STAND);
    EXPECT_EQ(Soldier().Stance, STANCE_PRONE);
    setCeiling(CELL_EMPTY);
    Take(STANCE_STAND);
    EXPECT_EQ(Soldier().Stance, STANCE_STAND);
}

TEST_F(StanceTest, WhoLiesTurnsAgainToTheSameHeading)
{
    StartAlone(ROOMS, At(5, 3), 90);
    Take(STANCE_PRONE);
    // The second round puts the heading back to 90 while he still lies, so the same order has to
    // turn him by 180 degrees once more.
    for (int i = 0; i < 2; i++)
    {
        SpriteOf().heading = 90;
        for (int turn = 0; turn < 150; turn++) // as long as the mouse is held
        {
            Post(COMMAND_TURN_SOLDIER, {0, 270, static_cast<uint16_t>(Soldier().hSprite)});
            Run(1);
        }
        Run(10);
        EXPECT_NEAR(SpriteOf().heading, 270, 3);
        EXPECT_EQ(Soldier().CurrentAction, ACTION_IDLE);
    }
}

TEST_F(StanceTest, DodgesNeedRoomAndTheRightStance)
{
    StartAlone(ROOMS, At(3, 3), 90);
    // He faces along row 3, so his right is row 4 and then the wall in row 5. With heading 0 his
    // right is along the row, where there is room.
    EXPECT_EQ(Squad().StartEvasiveMove(0, MOVE_ROLL_RIGHT, true), 0) << "a wall is two cells away";
    SpriteOf().heading = 0;
    EXPECT_EQ(Squad().StartEvasiveMove(0, MOVE_ROLL_RIGHT, true), ACTION_EVADE);
    Take(STANCE_CROUCH);
    EXPECT_EQ(Squad().StartEvasiveMove(0, MOVE_LEFT, true), 0);
    const float heading = SpriteOf().heading;
    // 0 means that no action was started, not that nothing happened: this move turns the sprite by
    // 4 degrees within the call.
    EXPECT_EQ(Squad().StartEvasiveMove(0, MOVE_TURN_RIGHT, true), 0);
    EXPECT_EQ(SpriteOf().heading, heading + 4);
}

// Wherever there was room for a move there is a place to stand after it.
TEST_F(StanceTest, NobodyDodgesIntoAWallOrOverAnEdge)
{
    static const MapRows YARD = {
        "#####   ####",
        "#E....##...#",
        "#..........#",
        " ....   ....",
        " ...........",
        "#..........#",
        "#####   ####",
    };
    StartAlone(YARD, At(3, 2), 90);
    int moved = 0;
    for (int i = 0; i < 600; i++)
    {
        constexpr int MOVES = MOVE_HOP_RIGHT + 1 - MOVE_AHEAD;
        const WorldPoint before = g_lpSprite->GetPosition(Soldier().hSprite);
        // 37 and 360 share no factor, so the headings repeat only after 360 rounds. He is not put
        // back between rounds, so each starts wherever the last one left him.
        SpriteOf().heading = static_cast<float>(i * 37 % 360);
        if (i % 20 == 0)
            Take(i % 40 == 0 ? STANCE_PRONE : STANCE_STAND);
        const int move = MOVE_AHEAD + i * 5 % MOVES;
        // The call only returns the action; the caller has to enter it in the record. On 0 the
        // current action must be left alone.
        if (const int action = Squad().StartEvasiveMove(0, move, true); action != 0)
            Soldier().CurrentAction = action;
        Run(40);
        const WorldPoint at = g_lpSprite->GetPosition(Soldier().hSprite);
        moved += at.x != before.x || at.y != before.y;
        ASSERT_TRUE(CMonster::CanStandOn(Squad().Cell(0)))
            << "move " << move << " in stance " << Soldier().Stance << " towards " << SpriteOf().heading
            << " from " << before.x << ", " << before.y << " to " << at.x << ", " << at.y;
    }
    // Without this the test would also pass if every move were refused.
    EXPECT_GT(moved, 100);
}

TEST_F(StanceTest, WhoWalksByKeyStopsAtTheWall)
{
    StartAlone(ROOMS, At(2, 2), 90);
    constexpr uint16_t KEY_AHEAD = 0x48;
    Post(COMMAND_NUMBER_LOCK, {1, 1});
    bool walks = false;
    for (int turn = 0; turn < 100; turn++)
    {
        Post(COMMAND_WALK_BY_KEY, {1, KEY_AHEAD, 0});
        Run(1);
        // Remembered over the whole loop, since he may already have stopped at the wall by the
        // last turn.
        walks |= Soldier().CurrentAction == ACTION_KEY_WALK;
    }
    EXPECT_TRUE(walks);
    Run(20);
    EXPECT_EQ(Soldier().CurrentAction, ACTION_IDLE);
    EXPECT_EQ(Squad().Cell(0), At(10, 2));
}
