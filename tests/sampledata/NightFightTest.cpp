/*
 * Plays a fight at hour 0 and keeps pictures of it. Four soldiers are ordered to fire at the
 * ground, and their muzzle flashes are counted turn by turn. Gore is then spawned around the
 * target and pictured in flight and at rest.
 */
#include "devices/DirectInput.h"
#include "interface/InGameInterface.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/Gore.h"
#include "support/MissionHost.h"
#include "support/Showcase.h"

// What a player sees of a fight at night.
class NightFightTest : public MissionHost
{
protected:
    ~NightFightTest() override { End(); }

    CDirectInput m_Input;
    CInGameInterface m_Interface;
};

TEST_F(NightFightTest, ShotsLightTheStreetAndWhatWasHitLiesThere)
{
    Start({.levelType = 5, .hour = 0}, &m_Interface);
    m_Interface.EnterLocation();
    const std::span<SoldierRecord> soldiers = m_pLocation->m_pSquad->Soldiers().first(4);
    Run(10);
    Post(COMMAND_SELECT_GROUP, {0xF, 0});
    const CellPoint lead = m_pLocation->m_pSquad->Cell(0);
    const CellPoint target{lead.x + 1, lead.y - 6, lead.z - 1};
    // The cell's x and y share one number: x 40 and y 30 give 10270. This needs y below 256.
    Post(COMMAND_FIRE_AT_GROUND,
        {0xF, static_cast<uint16_t>(256 * target.x + target.y), static_cast<uint16_t>(0x800 + target.z), 0});
    const auto flashes = [&]
    {
        return std::ranges::count_if(soldiers, [](const SoldierRecord& soldier)
            { return g_lpDirect3D->Instance(g_lpSprite->Slot(soldier.hSprite).instance).muzzleFlash; });
    };
    int most = 0;
    for (int turn = 0; turn < 120; turn++)
    {
        Run(1);
        // A picture is kept at each new maximum, so the last one shows the most flashes at once.
        if (flashes() > most)
        {
            most = static_cast<int>(flashes());
            KeepPicture("fight-at-night", BackBuffer());
        }
    }
    EXPECT_GE(most, 2);

    // The remainders spread the pieces over neighbouring cells: type 9 lands at x - 1 and y - 1,
    // type 22 on the target itself.
    for (const int type : {1, 9, 19, 20, 0, 8, 22})
        SpawnGore({static_cast<float>(CellCentre(target.x - 2 + type % 4)),
                      static_cast<float>(CellCentre(target.y - 1 + type % 3)),
                      static_cast<float>((target.z + 1) * LEVEL_HEIGHT)},
            type, 90);
    Run(4);
    KeepPicture("gore-flies", BackBuffer());
    Run(30);
    KeepPicture("gore-lies", BackBuffer());
    m_Interface.LeaveLocation();
}
