/*
 * Plays through the menu of a mission and the bar of a replay by clicking on their lines and
 * buttons, and checks the code that comes back. The menu works in passes: Update has to run once
 * before a line can be looked for, and the Update after a click returns its result, 0 while the
 * menu stays open.
 */
#include "interface/InGameMenu.h"

#include "devices/DirectInput.h"
#include "interface/ReplayBar.h"
#include "platform/Clock.h"
#include "services/GameFlags.h"
#include "support/MissionHost.h"
#include "support/Showcase.h"

#include <numeric>

namespace
{

class InGameMenuTest : public MissionHost
{
protected:
    InGameMenuTest() { StartOnMap({"E"}); }
    ~InGameMenuTest() override
    {
        // The options are global, and a test here changes one of them.
        g_GameOptions = {};
        End();
    }

    void Click(const ScreenPoint& at)
    {
        PostClick(at.x, at.y);
        Platform::Sleep(50);
        m_Input.FlushKeyPresses();
    }
    int32_t Choose(CInGameMenu& menu, std::string_view line)
    {
        const auto middle = menu.Find(line);
        EXPECT_TRUE(middle) << line;
        // A line that is not found has already failed the test; the click then goes to the corner,
        // so that no empty value is read.
        Click(middle.value_or(ScreenPoint{}));
        const int32_t result = menu.Update();
        // One more pass, its result dropped, brings the menu up to date before the next line is
        // looked for.
        menu.Update();
        return result;
    }

    CDirectInput m_Input;
};

TEST_F(InGameMenuTest, SetsOptionsAndAsksBeforeTheMissionIsLost)
{
    CInGameMenu menu(0, CInGameMenu::Page::Main);
    menu.Update();
    KeepPicture("menu", BackBuffer());
    EXPECT_EQ(Choose(menu, "Back to headquarters"), 0) << "there are no saved games yet";

    Choose(menu, "Sound");
    KeepPicture("menu_sound", BackBuffer());
    const bool isSpoken = g_GameOptions.interfaceSpeech;
    Choose(menu, NetworkText(TEXT_INTERFACE_SPEECH));
    EXPECT_NE(g_GameOptions.interfaceSpeech, isSpoken);
    Choose(menu, "Back");

    EXPECT_EQ(Choose(menu, "Give up the mission"), 0);
    EXPECT_EQ(Choose(menu, "No, fight on"), 0);
    EXPECT_EQ(Choose(menu, "Give up the mission"), 0);
    EXPECT_EQ(Choose(menu, "Yes, it is lost"), MENU_END_MISSION);
    Platform::PostEvent({.kind = Platform::EventKind::KeyDown, .scanCode = SCAN_RETURN});
    m_Input.FlushKeyPresses();
    EXPECT_EQ(menu.Update(), MENU_END_MISSION) << "Return says yes";
}

TEST_F(InGameMenuTest, WhoeverOnlyReadsTheMissionTextGoesBackToTheMission)
{
    for (const uint8_t key : {SCAN_ESCAPE, SCAN_L})
    {
        CInGameMenu menu(0, CInGameMenu::Page::MissionText);
        menu.Update();
        Platform::PostEvent({.kind = Platform::EventKind::KeyDown, .scanCode = key});
        m_Input.FlushKeyPresses();
        EXPECT_EQ(menu.Update(), MENU_ESCAPE);
    }
}

TEST_F(InGameMenuTest, TheBarStopsAndEndsAReplay)
{
    const CPanelStyle style(0);
    CReplayBar bar;
    const auto press = [&](ButtonSign sign)
    {
        Click(CReplayBar::MiddleOf(sign));
        m_Input.ProcessMouseEvents();
        bar.Update(style, true);
    };
    press(ButtonSign::ReplayFast);
    EXPECT_TRUE(bar.IsFast());
    press(ButtonSign::ReplayStep);
    EXPECT_TRUE(bar.IsPaused() && bar.m_bSingleStep);

    // The same picture again does not grow darker.
    const auto sum = []
    {
        const PixelView picture = BackBuffer();
        // The type of the start value is the type of the sum. In 32 bits, some 65,000 white pixels
        // would be enough to overflow it.
        return std::accumulate(picture.pixels, picture.pixels + picture.width * picture.height, uint64_t{0});
    };
    const uint64_t before = sum();
    m_Input.ProcessMouseEvents();
    bar.Update(style, false);
    // A panel that is blended over itself once more would change the sum.
    EXPECT_EQ(sum(), before);
    press(ButtonSign::ReplayEnd);
    EXPECT_TRUE(bar.HasEnded());
}

} // namespace
