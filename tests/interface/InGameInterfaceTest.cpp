/*
 * Drives the mission's interface with posted key and mouse events and checks what comes out: where
 * the view stands, which commands land in the local network frame and which pixels are painted.
 * Events wait in the platform's queue until m_Input.FlushKeyPresses takes them in, so a test
 * posts, flushes and then runs parts of the interface by hand or a whole turn with Run. Soldiers
 * and sprites are set at points of the map's picture, in the same coordinates as the corner of the
 * view.
 */
#include "interface/InGameInterface.h"

#include "devices/DirectInput.h"
#include "display/PixelFormat.h"
#include "interface/MapView.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/squad/PlayerCharacter.h"
#include "support/MissionHost.h"
#include "support/PostMouse.h"

#include <gmock/gmock.h>

using Platform::EventKind;
using testing::ElementsAre;

// A player at the keyboard of a mission on an empty field.
class InGameInterfaceTest : public MissionHost
{
protected:
    InGameInterfaceTest() : MissionHost(false)
    {
        StartOnMap({"E"}, {}, &m_Interface);
        m_Interface.EnterLocation();
        // Far from the borders, which lie at 0 and 1920 across and at 16 and 1744 down, so that a
        // test can scroll either way.
        MoveView(1000, 1000);
    }
    ~InGameInterfaceTest() override
    {
        // Both switches are global and would carry over into the next test.
        g_DebugChoice.freeCamera = false;
        g_bSuppressDrawing = false;
        m_Interface.LeaveLocation();
        End();
    }

    void MoveView(int x, int y)
    {
        m_Camera.m_fViewX = static_cast<float>(x);
        m_Camera.m_fViewY = static_cast<float>(y);
    }
    static void Press(uint8_t key) { Platform::PostEvent({.kind = EventKind::KeyDown, .scanCode = key}); }
    static void Release(uint8_t key) { Platform::PostEvent({.kind = EventKind::KeyUp, .scanCode = key}); }

    // Where the view is after each of the next passes.
    std::vector<int> Look(int passes, int ScreenPoint::*axis)
    {
        std::vector<int> places;
        for (int i = 0; i < passes; i++)
        {
            // Nothing sleeps between the passes, so the places that the tests expect depend on the
            // number of passes.
            m_Input.FlushKeyPresses();
            m_Interface.TakeInput();
            places.push_back(m_Camera.Corner().*axis);
        }
        return places;
    }

    // A soldier who is seen at that point of the map's picture.
    SoldierRecord& Place(int unit, int x, int y, bool moves)
    {
        // With the playfield's offset taken off, callers can use the numbers that Corner returns:
        // a soldier placed at x 1300 stands at the left border of a view whose corner is at 1300.
        const ScreenPoint ground = IsoToWorld(x - PLAYFIELD_X, y - PLAYFIELD_Y);
        m_Camera.SetUnitViewPosition(unit, {static_cast<float>(ground.x), static_cast<float>(ground.y), 0});
        SoldierRecord& soldier = m_pLocation->m_pSquad->Soldiers()[unit];
        soldier.SoldierKind = SOLDIER_OWN;
        soldier.Present = 1;
        soldier.AnimMoves = moves;
        return soldier;
    }

    // A black square that is seen at that point of the map's picture.
    int PutSprite(int x, int spriteClass)
    {
        const ScreenPoint ground = IsoToWorld(x - PLAYFIELD_X, 1000 - PLAYFIELD_Y);
        const WorldPoint at{static_cast<float>(ground.x), static_cast<float>(ground.y), 0};
        const int slot = g_lpSprite->CreateSprite(
            {.position = at, .spriteClass = spriteClass, .clickable = true}, m_BlackFrames);
        g_lpSprite->SetCoordinateSystem(slot, WORLD_COORDINATES);
        return slot;
    }

    CDirectInput m_Input;
    CInGameInterface m_Interface;
    CCamera& m_Camera = m_Interface.m_Camera;

private:
    static std::vector<uint16_t> MakeSquare()
    {
        constexpr uint16_t SIDE = 30;
        std::vector<uint16_t> square(2 + SIDE * SIDE);
        // A frame is its width, its height and then its pixels, here 2 + 30 * 30 = 902 numbers.
        // The pixels stay 0, which is black.
        square[0] = square[1] = SIDE;
        return square;
    }
    const std::vector<uint16_t> m_Black = MakeSquare();
    // Points into m_Black, which therefore has to be declared first.
    const std::array<const SpriteFrame*, 1> m_BlackFrames{
        reinterpret_cast<const SpriteFrame*>(m_Black.data())};
};

TEST_F(InGameInterfaceTest, ScrollsFasterAndSlowsDownUpToTheBordersOfTheMap)
{
    Press(SCAN_LEFT);
    // The speed grows by 16 with each pass up to 48: 1000 - 16 = 984, less 32 is 952, less 48 is
    // 904, less 48 is 856.
    EXPECT_THAT(Look(4, &ScreenPoint::x), ElementsAre(984, 952, 904, 856));
    Release(SCAN_LEFT);
    // It falls the same way: 32 to 824, 16 to 808, then the view stands still.
    EXPECT_THAT(Look(3, &ScreenPoint::x), ElementsAre(824, 808, 808));

    struct Border
    {
        int mouseX, mouseY, x, y;
    };
    for (const Border& border :
        {Border{639, 240, 1920, 1000}, {0, 240, 0, 1000}, {320, 479, 1000, 1744}, {320, 0, 1000, 16}})
    {
        MoveView(1000, 1000);
        m_Input.SetMouseX(border.mouseX);
        m_Input.SetMouseY(border.mouseY);
        // A border is at most 1000 away, about 22 passes at this speed. The remaining ones show
        // that the view stops there.
        Look(40, &ScreenPoint::x);
        EXPECT_EQ(m_Camera.Corner().x, border.x);
        EXPECT_EQ(m_Camera.Corner().y, border.y);
    }
    EXPECT_EQ(m_Camera.m_VerticalEdge, CCamera::EDGE_TOP);
}

TEST_F(InGameInterfaceTest, AnswersTheShortestClickAndEscapeUndoesItFirst)
{
    const auto posted = [this]
    {
        m_Input.FlushKeyPresses();
        m_Interface.TakeInput();
        m_Interface.HandleMapView();
        m_Interface.HandlePanels();
        m_Interface.HandleHotKeys();
        std::vector<uint32_t> types;
        for (const CommandRecord& command : ReadFrame(m_pNetwork->m_LocalFrame.Close()))
            types.push_back(command.type);
        return types;
    };
    const auto click = [&](const char* button)
    {
        const ScreenPoint at = m_Interface.Find(button).value();
        // Both events are posted before the next pass, so the button is up again by the time the
        // interface first looks at it.
        for (const EventKind kind : {EventKind::ButtonDown, EventKind::ButtonUp})
            PostMouse(kind, at);
        return posted();
    };
    posted();
    EXPECT_THAT(click("Pause"), testing::Contains(COMMAND_PAUSE));

    // This order still waits for its place. The first Escape gives it up, and the key is released
    // for a pass so that the second one counts as a new press.
    click("Everybody to a place");
    Press(SCAN_ESCAPE);
    EXPECT_THAT(posted(), testing::Not(testing::Contains(COMMAND_OPEN_MENU)));
    Release(SCAN_ESCAPE);
    posted();
    Press(SCAN_ESCAPE);
    EXPECT_THAT(posted(), testing::Contains(COMMAND_OPEN_MENU));
}

TEST_F(InGameInterfaceTest, HoldsTheLeadUnitInSight)
{
    Place(0, 1300, 1200, false);
    m_Camera.m_nLeadUnit = 0;
    Press(SCAN_RIGHT);
    // Without the soldier, 20 passes would carry the view to 1912. It stops when he is at its left
    // border.
    Look(20, &ScreenPoint::x);
    EXPECT_EQ(m_Camera.Corner().x, 1300);

    // A soldier who walks in sight takes the lead, and the view goes where he goes.
    Place(1, 1500, 1200, true);
    Look(20, &ScreenPoint::x);
    EXPECT_EQ(m_Camera.m_nLeadUnit, 1);
    EXPECT_EQ(m_Camera.Corner().x, 1500);
    Release(SCAN_RIGHT);
    // Across, the last speed runs out with 32 and 16 more, 1548 in all, just short of his 1550.
    // Down, the view follows until its corner is 500 above him.
    Place(1, 1550, 1800, true);
    Look(4, &ScreenPoint::x);
    EXPECT_EQ(m_Camera.Corner().x, 1548) << "slowing down, within the soldier's bounds";
    EXPECT_EQ(m_Camera.Corner().y, 1300);

    // A click must hit what the player sees, so that nobody else moves the view before it.
    Press(SCAN_LEFT_ALT);
    Look(4, &ScreenPoint::x);
    Place(1, 1550, 1900, true);
    EXPECT_THAT(Look(2, &ScreenPoint::y), ElementsAre(1300, 1300));
    Release(SCAN_LEFT_ALT);
    EXPECT_THAT(Look(1, &ScreenPoint::y), ElementsAre(1400)) << "he has run out of sight";

    // No one leads now, but soldier 1 still has AnimMoves set from above.
    m_Camera.m_nLeadUnit = -1;
    Look(1, &ScreenPoint::x);
    EXPECT_EQ(m_Camera.m_nLeadUnit, 1) << "a walker leads when nobody does";

    g_DebugChoice.freeCamera = true;
    Press(SCAN_RIGHT);
    Look(20, &ScreenPoint::x);
    EXPECT_EQ(m_Camera.Corner().x, 1920);
}

// Down a hole, into the vehicle or through an exit: his sprite waits in a corner of the map.
TEST_F(InGameInterfaceTest, StaysWhereTheLeadUnitHasLeft)
{
    SoldierRecord& soldier = Place(0, 1300, 1200, false);
    // If the camera went by the sprite of an absent soldier, it would be drawn towards that
    // corner.
    soldier.hSprite = m_pSprites->CreateSprite({.position = {32, 32, 32}}, {});
    soldier.Present = 0;
    m_Camera.m_nLeadUnit = 0;
    EXPECT_THAT(Look(2, &ScreenPoint::x), ElementsAre(1000, 1000));
}

TEST_F(InGameInterfaceTest, JumpsToAUnitUnlessCtrlIsHeld)
{
    Place(0, 700, 900, false).ZoneAtCreation = 0;
    // He comes to the middle of the screen: 700 - 320 = 380 and 900 - 240 = 660. A second jump has
    // nothing left to move.
    EXPECT_EQ(m_Camera.JumpToUnit(0), CCamera::Jump::Moved);
    EXPECT_EQ(m_Camera.Corner().x, 380);
    EXPECT_EQ(m_Camera.Corner().y, 660);
    EXPECT_EQ(m_Camera.JumpToUnit(0), CCamera::Jump::Stayed);

    MoveView(1000, 1000);
    Press(SCAN_LEFT_CTRL);
    m_Input.FlushKeyPresses();
    EXPECT_EQ(m_Camera.JumpToUnit(0), CCamera::Jump::Suppressed);
    Press(SCAN_T);
    m_Input.FlushKeyPresses();
    EXPECT_EQ(m_Camera.JumpToUnit(0), CCamera::Jump::Moved);
}

TEST_F(InGameInterfaceTest, SwitchesOnceForEachPress)
{
    const auto pass = [&]
    {
        m_Input.FlushKeyPresses();
        return Run(1);
    };
    // Space is not released, so it is still down in the passes below. If a held key counted again,
    // the pause would end there.
    Press(SCAN_SPACE);
    pass();
    for (const uint8_t key : {SCAN_M, SCAN_A})
    {
        Press(key);
        pass();
        EXPECT_TRUE(g_bPaused);
        EXPECT_EQ(g_lpSprite->scene.displayMode, 0) << "bars over the selected until the first press";
    }

    Press(SCAN_ESCAPE);
    m_Input.FlushKeyPresses();
    // The press of Escape has to outlast the turns without drawing and open the menu once drawing
    // is back.
    g_bSuppressDrawing = true;
    Run(1);
    EXPECT_EQ(Run(1), TICK_GOES_ON) << "turns that are made up for take no input";
    g_bSuppressDrawing = false;
    Run(1);
    EXPECT_EQ(pass(), TICK_TO_MENU);
}

TEST_F(InGameInterfaceTest, DotsOfTargetLinesMarchAlsoInAPause)
{
    g_bPaused = true;
    std::vector<int> phases;
    for (int turn = 0; turn < 9; turn++)
    {
        Run(1);
        phases.push_back(m_Display.m_nMarchingPhase);
    }
    // The phase counts down to 1 and starts again at 8, so nine turns show the wrap.
    EXPECT_THAT(phases, ElementsAre(7, 6, 5, 4, 3, 2, 1, 8, 7));
}

TEST_F(InGameInterfaceTest, ShowsTheMapInSmallWithoutThoseWhoLiveThere)
{
    constexpr uint16_t GROUND = 20 << 11 | 40 << 5 | 10;
    // Each colour is four fifths as bright in the small map: 20 becomes 16, 40 becomes 32 and 10
    // becomes 8.
    constexpr uint16_t GROUND_IN_SMALL = 16 << 11 | 32 << 5 | 8;
    const PixelView picture = m_pLocation->m_pPlayfield->Picture();
    std::fill_n(picture.pixels, picture.width * picture.height, GROUND);

    PutSprite(800, EVENT_CLASS_HYDRANT);
    PutSprite(1600, EVENT_CLASS_SOLDIER);

    Run(1);
    const PixelView small = m_Interface.m_Overview.Picture();
    EXPECT_EQ(*small.At(0, 0), GROUND_IN_SMALL);
    EXPECT_EQ(*small.At(255, 222), GROUND_IN_SMALL);
    // Ten pixels of the map make one here, so the hydrant at 800, 1000 is found just past 80, 100.
    // The soldier at 1600 would be at 161, 101 and has to be missing.
    EXPECT_EQ(*small.At(81, 101), 0);
    EXPECT_EQ(*small.At(161, 101), GROUND_IN_SMALL);
}

TEST_F(InGameInterfaceTest, TheTipOfTheMapLeavesTheTimeInSight)
{
    m_pLocation->m_bTimeLimitArmed = true;
    m_pLocation->m_nTimeLimit = 200;
    const ScreenPoint map = m_Interface.Find("overview").value();
    const auto look = [&](int top)
    {
        m_Input.FlushKeyPresses();
        Run(1);
        std::vector<uint16_t> pixels;
        for (int y = top; y < top + TIME_LIMIT_BOX.height; y++)
            for (int x = 0; x < TIME_LIMIT_BOX.width; x++)
                pixels.push_back(*BackBuffer().At(TIME_LIMIT_BOX.x + x, y));
        return pixels;
    };
    PostMouse(EventKind::MouseMoved, map);
    const int above = TIME_LIMIT_BOX.y - 2 * TIME_LIMIT_BOX.height;
    // Both areas are read before the mouse has rested long enough for a tip, to be compared with
    // the same areas after the sleep.
    const std::vector<uint16_t> time = look(TIME_LIMIT_BOX.y), ground = look(above);
    Platform::Sleep(1000);
    EXPECT_NE(look(above), ground) << "no tip";
    EXPECT_EQ(look(TIME_LIMIT_BOX.y), time);
}

TEST_F(InGameInterfaceTest, OpponentsShowOnlyWhereTheyAreSeen)
{
    constexpr ScreenPoint CORNER{900, 800}, SMALL_MAP{509, 365};
    constexpr int X = 1200, Y = 1000, SCALE = 20;
    m_pGame->m_nMission = GAME_ARENA;
    m_pLocation->m_pSquad->m_nLocalTeam = 1;
    MoveView(CORNER.x, CORNER.y);
    Place(0, 1000, Y, false).Team = 1;
    SoldierRecord& opponent = Place(1, X, Y, false);
    // Place makes everybody an own soldier, so team and kind have to be set after it.
    opponent.Team = 2;
    opponent.SoldierKind = SOLDIER_ALLY;
    opponent.hSprite = PutSprite(X, EVENT_CLASS_SOLDIER);
    const auto isMarked = [&]
    {
        m_Interface.Paint();
        // One pixel stands for 20 of the map: 1200 / 20 = 60 and 1000 / 20 = 50, so the mark is
        // looked for at 569, 415.
        return *BackBuffer().At(SMALL_MAP.x + X / SCALE, SMALL_MAP.y + Y / SCALE) ==
               RgbToPixel16(ColourOf(opponent));
    };
    const auto isFound = [&]
    {
        std::vector<HitRecord> hits;
        DrawMapView({.camera = CORNER, .origin = {}}, hits);
        return std::ranges::count(hits, opponent.hSprite, &HitRecord::slot) != 0;
    };
    EXPECT_FALSE(isMarked());
    opponent.Attackers[0] = SOLDIER_ID; // the first soldier sees it
    opponent.AttackerCount = 1;
    EXPECT_TRUE(isMarked());
    EXPECT_TRUE(isFound());
    // He is still in sight of the first soldier, yet the active power takes him off the small map
    // and out of what a click can hit.
    opponent.Speciality = SPECIALITY_HIDER;
    opponent.ActivePower = 1;
    EXPECT_FALSE(isMarked());
    EXPECT_FALSE(isFound());
}
