#include "support/MissionHost.h"

#include <cmath>

static const MapRows STREET = {
    "........................",
    "..E.....................",
    "........................",
    "........................",
    "..............#.........",
};
constexpr int LEFT = SmallMap::LEFT;
constexpr int TOP = SmallMap::TOP;

class WalkTest : public MissionHost
{
protected:
    CPlayerCharacter& Squad() { return *m_pLocation->m_pSquad; }
    void Send(int soldier, int x, int y)
    {
        Squad().GiveOrder(soldier, ACTION_MOVE, {x, y, SmallMap::GROUND});
    }
    float Heading(int soldier) const
    {
        return m_pSprites->Slot(m_pLocation->m_pSquad->Soldiers()[soldier].hSprite).heading;
    }
};

// They set out two turns after the click at the latest and never stand still on the way.
TEST_F(WalkTest, AColumnRunsWithoutStutter)
{
    StartOnMap(STREET);
    Run(40);
    for (int soldier = 0; soldier < 4; soldier++)
        Send(soldier, LEFT + 20 - soldier, TOP + 1);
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
        EXPECT_EQ(Squad().Cell(soldier), (CellPoint{LEFT + 20 - soldier, TOP + 1, SmallMap::GROUND}))
            << soldier;
    }
}

TEST_F(WalkTest, SentToTheCellThatItIsCrossingItStopsThere)
{
    StartOnMap(STREET, {.squad = {0}});
    Run(2);
    Send(0, LEFT + 20, TOP + 1);
    Run(50);
    const CellPoint here = Squad().Cell(0);
    ASSERT_NE(here.x, LEFT + 20);
    Send(0, here.x, here.y);
    Run(80);
    EXPECT_EQ(Squad().Cell(0), here);
    EXPECT_EQ(Squad().Soldiers()[0].CurrentAction, ACTION_IDLE);
}

// With the back to a wall, but only where there is one.
TEST_F(WalkTest, RestsWithItsBackToTheWall)
{
    StartOnMap(STREET, {.squad = {0}});
    Run(2);
    Send(0, LEFT + 13, TOP + 4);
    Run(150);
    const float atWall = Heading(0);
    EXPECT_GT(atWall, 180) << "away from the wall towards +x";
    Send(0, LEFT + 3, TOP + 2);
    Run(150);
    EXPECT_GT(Heading(0), 180) << "as it came, towards -x";
    EXPECT_LT(Heading(0), 359);
}

// Routes ask for a start with room: who cuts a corner may be over a cell without any.
TEST_F(WalkTest, WalksOnFromAWallItIsCuttingAcross)
{
    StartOnMap(STREET, {.squad = {0}});
    Run(2);
    SpriteSlot& sprite = m_pSprites->Slot(Squad().Soldiers()[0].hSprite);
    sprite.x = static_cast<float>((LEFT + 14) * CELL_SIZE + 2);
    sprite.y = static_cast<float>((TOP + 4) * CELL_SIZE + 2);
    Run(1);
    Send(0, LEFT + 5, TOP + 1);
    Run(150);
    EXPECT_EQ(Squad().Cell(0), (CellPoint{LEFT + 5, TOP + 1, SmallMap::GROUND}));
}
