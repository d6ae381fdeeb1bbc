#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierAction.h"
#include "mission/squad/SoldierRecord.h"
#include "support/SquadHost.h"

#include <cmath>

static const MapRows STREET = {
    "........................",
    "..E.....................",
    "..............#.........",
    "........................",
    "........................",
};
using WalkTest = SquadHost;

// They set out two turns after the click at the latest and never stand still on the way.
TEST_F(WalkTest, AColumnRunsWithoutStutter)
{
    StartOnMap(STREET);
    Run(40);
    for (int soldier = 0; soldier < 4; soldier++)
        Send(soldier, At(20 - soldier, 1));
    Run(2);
    std::array<int, 4> pauses{};
    for (int turn = 0; turn < 250; turn++)
    {
        std::array<WorldPoint, 4> before;
        for (int soldier = 0; soldier < 4; soldier++)
            before[soldier] = m_pSprites->GetPosition(Squad().Soldiers()[soldier].hSprite);
        Run(1);
        for (int soldier = 0; soldier < 4; soldier++)
        {
            const SoldierRecord& record = Squad().Soldiers()[soldier];
            const WorldPoint now = m_pSprites->GetPosition(record.hSprite);
            const bool moved = std::hypot(now.x - before[soldier].x, now.y - before[soldier].y) > 0.5F;
            pauses[soldier] += record.CurrentAction != ACTION_IDLE && !moved;
        }
    }
    for (int soldier = 0; soldier < 4; soldier++)
    {
        EXPECT_LE(pauses[soldier], 1) << soldier;
        EXPECT_EQ(Squad().Cell(soldier), At(20 - soldier, 1)) << soldier;
    }
}

TEST_F(WalkTest, SentToTheCellThatItIsCrossingItStopsThere)
{
    StartOnMap(STREET, {.squad = {0}});
    Run(2);
    Send(0, At(20, 1));
    Run(50);
    const CellPoint here = Squad().Cell(0);
    ASSERT_NE(here, At(20, 1));
    Send(0, here);
    Run(80);
    EXPECT_EQ(Squad().Cell(0), here);
    EXPECT_EQ(Squad().Soldiers()[0].CurrentAction, ACTION_IDLE);
}

// With the back to a wall, but only where there is one.
TEST_F(WalkTest, RestsWithItsBackToTheWall)
{
    struct Arrival
    {
        int fromX, fromY, toX, toY;
        float heading;
    };
    constexpr Arrival ARRIVALS[] = {
        {10, 2, 13, 2, 270}, // straight at a wall
        {11, 0, 13, 2, 315}, // aslant, with the wall on one side
        {11, 4, 13, 2, 225}, {17, 0, 15, 2, 45}, {17, 4, 15, 2, 135},
        {3, 0, 5, 2, 135}, // in the open: as it came
    };
    StartOnMap(STREET, {.squad = {0}});
    for (const Arrival& arrival : ARRIVALS)
    {
        Put(0, At(arrival.fromX, arrival.fromY));
        Run(2);
        Send(0, At(arrival.toX, arrival.toY));
        EXPECT_NE(TurnsUntilAll({At(arrival.toX, arrival.toY)}, 100), -1);
        EXPECT_NEAR(SpriteOf().heading, arrival.heading, 3)
            << "from " << arrival.fromX << ' ' << arrival.fromY;
    }
}

// Routes ask for a start with room: who cuts a corner may be over a cell without any.
TEST_F(WalkTest, WalksOnFromAWallItIsCuttingAcross)
{
    StartOnMap(STREET, {.squad = {0}});
    Run(2);
    const CellPoint wall = At(14, 2);
    SpriteOf().x = static_cast<float>(wall.x * CELL_SIZE + 2);
    SpriteOf().y = static_cast<float>(wall.y * CELL_SIZE + 2);
    Run(1);
    Send(0, At(5, 1));
    Run(150);
    EXPECT_EQ(Squad().Cell(0), At(5, 1));
}
