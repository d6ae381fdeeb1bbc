/*
 * Lets explosions, shots and lying weapons loose in one mission and checks that the game runs the
 * same whether or not it is drawn. Burn starts the mission, lays the items down, lights everything
 * and runs 48 turns, then hands back the hashes. The test burns once without a view and twice with
 * one, with explosion trails on and then off, and expects equal hashes each time.
 */
#include "devices/DirectInput.h"
#include "interface/InGameInterface.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/Explosions.h"
#include "mission/weapons/Shots.h"
#include "mission/weapons/WorldItems.h"
#include "support/MissionHost.h"
#include "support/Showcase.h"

// All that bursts, flies and lies there, in the streets of the sample city at night.
class FireworksTest : public MissionHost
{
protected:
    ~FireworksTest() override { End(); }

    // On the ground, beside the squad as the player sees it.
    WorldPoint Beside(int right, int down) const
    {
        const SoldierRecord& first = m_pLocation->m_pSquad->Soldiers()[0];
        const WorldPoint at = g_lpSprite->GetPosition(first.hSprite);
        // Screen directions run across both axes of the world. Beside(100, 0) adds 50 to x and
        // takes 50 from y, while Beside(0, 100) adds 100 to both.
        const auto halfRight = static_cast<float>(right) / 2, below = static_cast<float>(down);
        return {at.x + below + halfRight, at.y + below - halfRight, at.z};
    }
    void LayDown()
    {
        constexpr std::array CLASSES = {1, 2, 3, 4, 5, 6, 7, 8, 9, 11, 12, 30, 31, 99};
        for (int i = 0; i < std::ssize(CLASSES); i++)
        {
            // Two rows of seven, from -220 to 164 across the screen.
            const WorldPoint at = Beside(-220 + i % 7 * 64, i < 7 ? 90 : 130);
            g_lpWorldItems->AddWorldWeapon(
                0, CLASSES[i], {CellOf(at.x), CellOf(at.y), TruncatedLevel(at.z) - 1}, ITEM_LYING);
        }
    }
    void Light()
    {
        // Five in the upper row and four in the lower, 115 apart.
        constexpr std::array TYPES = {10, 6, 7, 8, 0, 4, 3, 2, 1};
        for (int i = 0; i < std::ssize(TYPES); i++)
            g_lpExplosions->Spawn({.at = Beside(-230 + i % 5 * 115, i < 5 ? -60 : 50),
                .type = TYPES[i],
                .scorch = true,
                .slowness = 1});
        // The type also serves as an offset, so that the shots start at different heights, from
        // 105 to 144 below.
        for (const int type : {5, 8, 40, 43, 44})
            g_lpWeaponSystem->FireShot({.from = Beside(-320, 100 + type),
                .heading = 0,
                .elevation = -10,
                .type = type,
                .speed = 16,
                .damage = 5,
                .radius = 64});
    }
    // The hashes of all turns.
    std::vector<TurnHashes> Burn(TurnView* view)
    {
        Start({.levelType = 5, .hour = 0}, view);
        // Without a view there is no interface to enter or leave, and the mission's steps are
        // otherwise the same.
        if (view)
            m_Interface.EnterLocation();
        Run(5);
        LayDown();
        Run(1);
        Light();
        for (int turn = 0; turn < 48; turn++)
        {
            Run(1);
            // Pictures are kept of only one run, as the run without trails would write over them
            // under the same names.
            if (view && g_DetailOptions.explosionTrails &&
                (turn == 3 || turn == 9 || turn == 18 || turn == 28 || turn == 47))
                KeepPicture("fireworks" + std::to_string(turn), BackBuffer());
        }
        if (view)
            m_Interface.LeaveLocation();
        return m_Hashes;
    }

    CDirectInput m_Input;
    CInGameInterface m_Interface;
};

TEST_F(FireworksTest, BurnTheSameWhetherAnybodyLooks)
{
    // A copy, because the next Burn records into the same member.
    const std::vector<TurnHashes> unseen = Burn(nullptr);
    EXPECT_EQ(Burn(&m_Interface), unseen);
    g_DetailOptions.explosionTrails = false;
    EXPECT_EQ(Burn(&m_Interface), unseen);
    // The option is global and has to be on again for later tests.
    g_DetailOptions.explosionTrails = true;
}
