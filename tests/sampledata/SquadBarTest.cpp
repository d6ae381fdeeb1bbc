/*
 * Drives the in-game interface with posted mouse and key events and checks what becomes of the
 * selection, the camera and the mission. Posted events take effect when Pass runs a turn, so
 * checks come after a Pass. Begin starts a mission and enters it with the interface, which has to
 * leave again before another mission starts.
 */
#include "devices/DirectInput.h"
#include "interface/InGameInterface.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "support/MissionHost.h"
#include "support/PostMouse.h"
#include "support/Showcase.h"

#include <gmock/gmock.h>

using Platform::EventKind;

// A player with the squad's strips, windows and small map before him.
class SquadBarTest : public MissionHost
{
protected:
    // The interface is a member here and is destroyed before the base class's destructor runs. It
    // therefore leaves the location, and the mission that was given a pointer to it ends, while it
    // still exists.
    ~SquadBarTest() override
    {
        if (m_pLocation)
            m_Interface.LeaveLocation();
        End();
    }

    void Begin(int skin = 0)
    {
        Start(CITY, &m_Interface);
        m_pGame->m_nMissionSkin = skin;
        m_Interface.EnterLocation();
        Pass();
    }
    void Pass(int turns = 1)
    {
        for (int i = 0; i < turns; i++)
        {
            m_Input.FlushKeyPresses();
            Run(1);
        }
    }
    // Shorter than a pass.
    static void Click(const ScreenPoint& at, uint8_t button = 0)
    {
        PostMouse(EventKind::ButtonDown, at, button);
        PostMouse(EventKind::ButtonUp, at, button);
    }
    static void Strike(uint8_t key)
    {
        Platform::PostEvent({.kind = EventKind::KeyDown, .scanCode = key});
        Platform::PostEvent({.kind = EventKind::KeyUp, .scanCode = key});
    }
    void PullAllDown()
    {
        for (int window = 0; window < 4; window++)
        {
            Click({147 + 160 * window, 12});
            Pass();
        }
    }
    uint16_t Selected() const
    {
        // Bit i stands for soldier i: with the first and third selected the result is 1 | 4 = 5.
        uint16_t units = 0;
        for (int i = 0; i < 4; i++)
            units |= (m_pLocation->m_pSquad->Soldiers()[i].Selected != 0) << i;
        return units;
    }

    const MissionChoice CITY{.levelType = 5, .hasBrood = true};
    CDirectInput m_Input;
    CInGameInterface m_Interface;
};

TEST_F(SquadBarTest, AStripAnswersTheShortestClickAsItsKeyDoes)
{
    Begin();
    Post(COMMAND_SELECT_GROUP, {0xF00, 0});
    Pass(2);
    for (int soldier = 0; soldier < 4; soldier++)
        for (const bool byKey : {false, true})
        {
            // Each round starts from a place where no soldier is in sight, which undoes the
            // centring of the round before. The click comes first and only selects; the key then
            // finds him selected and brings him into sight.
            m_Interface.m_Camera.LookAt({2000, 1700});
            if (byKey)
                Strike(static_cast<uint8_t>(SCAN_F1 + soldier));
            else
                Click({60 + 160 * soldier, 5});
            Pass(2);
            EXPECT_EQ(Selected(), 1 << soldier);
            const bool wasThere = byKey; // the click had selected him already
            EXPECT_EQ(m_Interface.m_Camera.IsInSight(soldier), wasThere);
        }
}

TEST_F(SquadBarTest, WindowsAndTheLargeViewChangeNothingInTheMission)
{
    Begin();
    Post(COMMAND_SELECT_GROUP, {0xF, 0});
    PullAllDown();
    const CellPoint lead = m_pLocation->m_pSquad->Cell(0);
    // The cell is packed with x in the high byte and y in the low one: a lead at 10, 20 gives 256
    // * 11 + 14 = 2830. His y must be at least 6, or the subtraction would borrow from x.
    Post(COMMAND_FIRE_AT_GROUND, {0x3, static_cast<uint16_t>(256 * (lead.x + 1) + lead.y - 6),
                                     static_cast<uint16_t>(0x800 + lead.z - 1), 0});
    Pass(60);
    KeepPicture("windows", BackBuffer());
    Click({5 + 150 - 15, 119 - 15});
    Pass(40);
    KeepPicture("large-view", BackBuffer());
    Click({320, 240}); // an order, from within it
    Pass(40);
    m_Interface.LeaveLocation();

    // Turns and commands are set aside before the same mission starts again, this time without an
    // interface. Replaying the commands must give the same hashes, so whatever the windows and
    // views did to the mission has to be in those commands.
    const std::vector<TurnHashes> seen = std::move(m_Hashes);
    const std::vector<CommandFrame> frames = std::move(m_Frames);
    Start(CITY);
    Run(frames);
    EXPECT_EQ(m_Hashes, seen);
    End();
}

TEST_F(SquadBarTest, TheLargeViewEndsInManyWays)
{
    Begin();
    PullAllDown();
    const ScreenPoint before = m_Interface.m_Camera.Corner();
    const std::function<void()> ends[] = {[] {
                                              Click({320, 240}, 1);
                                          },
        [] {
            Click({20, 300}, 1);
        },
        [] { Strike(SCAN_ESCAPE); }, [] { Strike(SCAN_F1 + 1); }, [] { Strike(SCAN_1); },
        [] {
            Click({60, 5});
        }};
    for (size_t i = 0; i < std::size(ends); i++)
    {
        Click({5 + 150 - 15, 119 - 15});
        Pass(2);
        EXPECT_TRUE(m_Interface.m_Camera.m_Borrowed) << i;
        ends[i]();
        Pass(2);
        EXPECT_FALSE(m_Interface.m_Camera.m_Borrowed) << i;
        // Only the first way out is held to the old view, since later ones may select a soldier
        // and move the camera.
        EXPECT_TRUE(i > 0 || m_Interface.m_Camera.Corner().x == before.x);
    }
}

TEST_F(SquadBarTest, TheSmallMapShowsWhatIsClickedUntilASoldierIsInSight)
{
    Begin();
    Click({509 + 100, 365 + 90});
    Pass(3);
    // The corner lies half a 640 by 480 screen from the middle, so the clicked spot stands for
    // about 2000, 1800 in the view's coordinates.
    const ScreenPoint corner = m_Interface.m_Camera.Corner();
    EXPECT_NEAR(corner.x, 2000 - 320, 20);
    EXPECT_NEAR(corner.y, 1800 - 240, 20);
    Strike(SCAN_N);
    Pass(2);
    KeepPicture("large-map", BackBuffer());
}

TEST_F(SquadBarTest, Showcase)
{
    if (!std::getenv("SHOWCASE"))
        GTEST_SKIP();
    for (int skin = 0; skin < 3; skin++)
    {
        Begin(skin);
        SoldierRecord* const soldiers = m_pLocation->m_pSquad->Soldiers().data();
        soldiers[0].Selected = 1;
        Click({147 + 320, 12});
        Pass(5);
        soldiers[1].Health = soldiers[1].MaxHealth / 2;
        soldiers[2].Health = soldiers[2].MaxHealth / 6;
        soldiers[2].Wounded = 1;
        soldiers[3].Dead = 1;
        soldiers[1].MoveSpeed = PACE_WALK;
        m_pLocation->m_bTimeLimitArmed = true;
        m_pLocation->m_nTimeLimit = skin == 0 ? 28 : 75;
        g_lpSprite->scene.displayMode = skin % 2;
        const int creature = m_pLocation->m_pMonsters->m_Records[0].hSprite;
        g_lpSprite->SetVisible(creature, 1);
        const WorldPoint place = g_lpSprite->GetPosition(soldiers[0].hSprite);
        SpriteSlot& moved = g_lpSprite->Slot(creature);
        moved.x = place.x + 150;
        moved.y = place.y;
        m_Interface.Shake(place);
        // Painting directly, with no turn run after the values above were set by hand, shows them
        // before the mission can change them.
        m_Interface.Paint();
        KeepPicture("skin" + std::to_string(skin), BackBuffer());
        m_Interface.LeaveLocation();
    }
}
