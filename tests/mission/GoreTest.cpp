/*
 * Checks the drops that fly out of a hit: they land on the street, fade away and leave the
 * simulation untouched. The drops are local sprites, which move on when the view paints, so the
 * tests need a view that steps them.
 */
#include "mission/weapons/Gore.h"
#include "mission/squad/PlayerCharacter.h"
#include "support/QuietView.h"
#include "support/SquadHost.h"

#include <set>

// What flies out of whoever was hit, on a street beside a wall.
class GoreTest : public SquadHost
{
protected:
    class Onlooker : public QuietView
    {
        void Paint() override { g_lpSprite->StepLocalSprites(); }
    };

    std::vector<int> Drops() const
    {
        // Drops have no mark of their own. They are told from other local sprites by having
        // exactly eight frames.
        std::vector<int> drops;
        for (int slot = FIRST_LOCAL_SLOT; slot < FIRST_LOCAL_SLOT + LOCAL_SLOTS; slot++)
            if (g_lpSprite->Slot(slot).inUse && g_lpSprite->Slot(slot).frames.size() == 8)
                drops.push_back(slot);
        return drops;
    }

    Onlooker m_Onlooker;
    MapRows m_Street{"##########", "..........", "..........", "...E......", "..........", ".........."};
};

TEST_F(GoreTest, FallsOntoTheStreetInFrontOfAWallAndFades)
{
    StartOnMap(m_Street, {}, &m_Onlooker);
    Run(3);
    const size_t before = Drops().size();
    WorldPoint at = FloorCentre(At(5, 1));
    at.z += 40;
    for (int burst = 0; burst < 60; burst++)
        SpawnGore(at, 19, 0, 10); // towards the wall
    // Sixty bursts have to leave more than 500 new sprites, over eight for each burst.
    EXPECT_GT(Drops().size(), before + 500);
    Run(40);
    for (const int drop : Drops())
    {
        const WorldPoint lies = g_lpSprite->GetPosition(drop);
        // Row 0 is the wall and the burst starts in row 1, so a smaller row would mean a drop went
        // in.
        EXPECT_GE(CellOf(lies.y), SmallMap::TOP + 1) << "not inside the wall";
        EXPECT_FLOAT_EQ(lies.z, SmallMap::GROUND * LEVEL_HEIGHT);
    }
    Run(70);
    EXPECT_EQ(Drops().size(), before);
}

TEST_F(GoreTest, ChangesNothingThatOthersSee)
{
    std::vector<TurnHashes> expected;
    for (const bool isSeen : {true, false})
    {
        // Without a view no drops are stepped, yet the hashes of the turns must be equal.
        StartOnMap(m_Street, {}, isSeen ? &m_Onlooker : nullptr);
        Run(3);
        Squad().TakeDamage(1, 5, 90, -1);
        Squad().KillSoldier(2);
        Post(COMMAND_FIRE_AT_GROUND, {1, Packed(At(8, 4)), 0x800 + SmallMap::GROUND - 1, 0});
        Run(120);
        if (isSeen)
            expected = m_Hashes;
    }
    EXPECT_EQ(m_Hashes, expected);
}
