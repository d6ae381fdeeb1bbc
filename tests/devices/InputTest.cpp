/*
 * Feeds made-up window events to the input object and checks what a game loop would see in each of
 * its passes. Events carry their own times and are all posted to one queue, and a pass takes in
 * those that are due by then. The mouse tests look at presses, holds, double clicks, drags and the
 * limits of the pointer, and the keyboard tests at pressed keys, typed characters and the chat
 * line. The chat line and some switches are global, so tests that change them put them back.
 */
#include "devices/ChatLine.h"
#include "devices/DirectInput.h"
#include "platform/Clock.h"
#include "services/GameFlags.h"
#include "support/HeadlessPlatform.h"

using Platform::Event;
using Platform::EventKind;

namespace
{

class InputTest : public HeadlessPlatform
{
protected:
    // The first call takes in whatever was waiting before the test, and only then is the start
    // time read.
    InputTest()
    {
        Platform::SetPictureSize(640, 480);
        m_Input.ProcessMouseEvents();
        m_nStart = Platform::Milliseconds();
    }

    // Times count from the start of the test.
    void Mouse(uint32_t time, EventKind kind, uint8_t button = 0, int x = 100, int y = 100)
    {
        Platform::PostEvent({.kind = kind, .time = m_nStart + time, .button = button, .x = x, .y = y});
    }
    void Wheel(int notches)
    {
        Platform::PostEvent({.kind = EventKind::Wheel, .wheel = notches, .x = 100, .y = 100});
    }
    void Key(EventKind kind, uint8_t scanCode, uint8_t key = 0)
    {
        Platform::PostEvent({.kind = kind, .key = key, .scanCode = scanCode});
    }
    void Tap(uint8_t scanCode, uint8_t key = 0, uint8_t character = 0)
    {
        Key(EventKind::KeyDown, scanCode, key);
        if (character != 0)
            Platform::PostEvent({.kind = EventKind::Character, .character = character});
        Key(EventKind::KeyUp, scanCode, key);
    }
    // Times must not go down from one call to the next, for the unsigned difference would wrap
    // round to a very long sleep. Key presses of the pass before are dropped first, so that those
    // of the new events are still there for the checks.
    void PassAt(uint32_t time)
    {
        Platform::Sleep(m_nStart + time - Platform::Milliseconds());
        m_Input.FlushKeyPresses();
        m_Input.ProcessMouseEvents();
    }

    CDirectInput m_Input;
    uint32_t m_nStart = 0;
};

} // namespace

// The passes come at uneven times on purpose, so that some events share a pass and others are seen
// one by one.
TEST_F(InputTest, MouseStatesOfEachPassFollowTheTimesOfTheEvents)
{
    // A short click, then a second press that makes a double click and never becomes a hold.
    Mouse(10, EventKind::ButtonDown);
    Mouse(30, EventKind::ButtonUp);
    // This press comes 300 after the first, soon enough for a double click. By the pass at 550 it
    // has been down for 240, longer than a hold needs, but as part of a double click it is not
    // taken for one.
    Mouse(310, EventKind::ButtonDown);
    Mouse(590, EventKind::ButtonUp);
    // A hold that starts and ends between two passes, and one that a pass sees.
    Mouse(1010, EventKind::ButtonDown);
    Mouse(1190, EventKind::ButtonUp);
    // The hold begins when more than 160 have gone by since the press: the pass at 2160 does not
    // see it yet, the one at 2161 does.
    Mouse(2000, EventKind::ButtonDown);
    Mouse(2300, EventKind::ButtonUp);
    // Only the left button can be held.
    Mouse(3000, EventKind::ButtonDown, 1);
    Mouse(3010, EventKind::ButtonDown, 2);

    // The three button fields are masks with bit 0 for the left button, so buttons 1 and 2
    // together give 2 + 4 = 6. A click within one pass shows as pressed and released but not as
    // down.
    struct Pass
    {
        uint32_t time, down, pressed, released;
        bool doubleClicked, held;
    };
    const Pass passes[] = {
        {50, 0, 1, 1, false, false},
        {100, 0, 0, 0, false, false},
        {350, 1, 1, 0, true, false},
        {550, 1, 0, 0, false, false},
        {600, 0, 0, 1, false, false},
        {1200, 0, 1, 1, false, false},
        {2050, 1, 1, 0, false, false},
        {2160, 1, 0, 0, false, false},
        {2161, 1, 0, 0, false, true},
        {2250, 1, 0, 0, false, true},
        {2350, 0, 0, 1, false, false},
        {3050, 6, 6, 0, false, false},
        {3500, 6, 0, 0, false, false},
    };
    for (const Pass& pass : passes)
    {
        SCOPED_TRACE(pass.time);
        PassAt(pass.time);
        EXPECT_EQ(m_Input.GetMouseButtons(), pass.down);
        EXPECT_EQ(m_Input.GetMouseButtonsPressed(), pass.pressed);
        EXPECT_EQ(m_Input.GetMouseButtonsReleased(), pass.released);
        EXPECT_EQ(m_Input.WasDoubleClicked(), pass.doubleClicked);
        EXPECT_EQ(m_Input.IsLeftButtonHeld(), pass.held);
    }
    // There were six presses, but the last two fell into the same pass, and five passes saw one.
    EXPECT_EQ(m_Input.m_nClickCounter, 5u);
}

TEST_F(InputTest, DoubleClicksAreCountedFromTheFirstPressOfTheSeries)
{
    struct Press
    {
        uint32_t time;
        bool doubleClick;
    };
    // The press at 410 is 400 after the first one at 10 and still counts. The one at 620 is only
    // 210 after its neighbour but 610 after the first, so it begins a new series, and 1120 is 500
    // after that.
    for (const Press& press : {Press{10, false}, {210, true}, {410, true}, {620, false}, {1120, true}})
    {
        SCOPED_TRACE(press.time);
        Mouse(press.time, EventKind::ButtonDown);
        Mouse(press.time + 20, EventKind::ButtonUp);
        PassAt(press.time + 40);
        EXPECT_EQ(m_Input.WasDoubleClicked(), press.doubleClick);
    }
}

TEST_F(InputTest, MoreThanTwoPixelsMakeADrag)
{
    Mouse(0, EventKind::ButtonDown);
    // This is two pixels off in both directions and no drag yet. The next move is three pixels
    // above the press, and that is enough.
    Mouse(10, EventKind::MouseMoved, 0, 98, 102);
    PassAt(20);
    EXPECT_FALSE(m_Input.IsDragging());
    Mouse(30, EventKind::MouseMoved, 0, 100, 97);
    PassAt(50);
    EXPECT_TRUE(m_Input.IsDragging());
    EXPECT_EQ(m_Input.GetMouseY(), 97);
    EXPECT_EQ(m_Input.GetPressY(), 100);
    Mouse(60, EventKind::ButtonUp, 0, 100, 97);
    PassAt(100);
    EXPECT_FALSE(m_Input.IsDragging());
}

TEST_F(InputTest, AClickCountsWhereItWasThoughTheHandHasMovedOn)
{
    Mouse(0, EventKind::ButtonDown, 0, 100, 100);
    Mouse(10, EventKind::ButtonUp, 0, 110, 100);
    Mouse(20, EventKind::MouseMoved, 0, 300, 200);
    Mouse(60, EventKind::ButtonDown, 1, 310, 200);
    Mouse(110, EventKind::ButtonUp, 1, 320, 200);
    Mouse(120, EventKind::MouseMoved, 0, 400, 200);
    // A pass with a click shows the pointer where the button was used, and a later pass catches
    // up. At 50 it is at the press, 100, although the hand is already at 300, which shows at 55.
    // In the same way the release at 320 is seen at 150, before the move to 400.
    for (const auto& [time, x] : {std::pair{50u, 100}, {55u, 300}, {100u, 310}, {150u, 320}, {200u, 400}})
    {
        PassAt(time);
        EXPECT_EQ(m_Input.GetMouseX(), x) << time;
    }
    // The press at 310 was made with another button and leaves the place of the left one's press
    // alone.
    EXPECT_EQ(m_Input.GetPressX(), 100);
}

TEST_F(InputTest, ReleasesGetThroughAFullQueue)
{
    Mouse(0, EventKind::ButtonDown);
    // These are to fill the queue between the press and its release. A lost release would leave
    // the button down.
    for (int i = 0; i < 60; ++i)
        Wheel(1);
    Mouse(200, EventKind::ButtonUp);
    PassAt(250);
    EXPECT_EQ(m_Input.GetMouseButtonsPressed(), 1u);
    EXPECT_EQ(m_Input.GetMouseButtonsReleased(), 1u);
    EXPECT_EQ(m_Input.GetMouseButtons(), 0u);
    EXPECT_FALSE(m_Input.IsLeftButtonHeld());
}

TEST_F(InputTest, TheWheelCountsOnlyWhenItsOptionIsOn)
{
    Wheel(1);
    PassAt(10);
    EXPECT_FALSE(m_Input.m_bWheelUp);
    m_Input.m_bIntelliMouse = true;
    Wheel(1);
    PassAt(20);
    EXPECT_TRUE(m_Input.m_bWheelUp);
    EXPECT_FALSE(m_Input.m_bWheelDown);
    // Only the sign matters, not the number of notches. The flag for the other direction is gone
    // with the new pass.
    Wheel(-2);
    PassAt(30);
    EXPECT_FALSE(m_Input.m_bWheelUp);
    EXPECT_TRUE(m_Input.m_bWheelDown);
    EXPECT_EQ(m_Input.GetMouseButtons(), 0u);
}

TEST_F(InputTest, SwappingTheButtonsUnderAFingerLosesNoRelease)
{
    Mouse(0, EventKind::ButtonDown, 0);
    PassAt(10);
    m_Input.m_bSwapButtons = true;
    Mouse(20, EventKind::ButtonUp, 0);
    // The finger went down as the left button and has to come up as the left one, or that button
    // would stay down. Only this new press follows the changed option and gives bit 1, the value
    // 2.
    Mouse(30, EventKind::ButtonDown, 0);
    PassAt(50);
    EXPECT_EQ(m_Input.GetMouseButtonsReleased(), 1u);
    EXPECT_EQ(m_Input.GetMouseButtons(), 2u);
}

TEST_F(InputTest, TheMouseIsIdleHalfASecondAfterTheLastMoveOrRelease)
{
    Mouse(100, EventKind::MouseMoved, 0, 200, 200);
    Mouse(700, EventKind::ButtonDown, 0, 200, 200);
    Mouse(1400, EventKind::ButtonUp, 0, 200, 200);
    struct Pass
    {
        uint32_t time;
        bool idle;
    };
    // Idle means that more than 500 have gone by: the move at 100 gives 600 and 601 as the two
    // sides of the limit, the release at 1400 gives 1900 and 1901. At 1300 the button has been
    // down for 600, but a mouse with a button down is not idle.
    for (const Pass& pass : {Pass{600, false}, {601, true}, {1300, false}, {1900, false}, {1901, true}})
    {
        SCOPED_TRACE(pass.time);
        PassAt(pass.time);
        EXPECT_EQ(m_Input.IsMouseIdle(), pass.idle);
    }
}

TEST_F(InputTest, LimitsMayBeGivenInAnyOrder)
{
    // The corners are given the wrong way round and still mean 20 to 300 across and 10 to 200
    // down.
    m_Input.SetMouseLimits(300, 200, 20, 10);
    Mouse(0, EventKind::MouseMoved, 0, 639, 0);
    PassAt(10);
    EXPECT_EQ(m_Input.GetMouseX(), 300);
    EXPECT_EQ(m_Input.GetMouseY(), 10);
}

TEST_F(InputTest, APointerThatWasHeldIsBelievedWhereItIs)
{
    Mouse(0, EventKind::MouseMoved, 0, 50, 400);
    PassAt(10);
    // New limits move the pointer at once, without waiting for a pass. The real place is
    // remembered behind them, so the move to 60 still shows as 186 here and comes out when the
    // limits are widened.
    m_Input.SetMouseLimits(186, 100, 460, 370);
    EXPECT_EQ(m_Input.GetMouseX(), 186);
    EXPECT_EQ(m_Input.GetMouseY(), 370);
    Mouse(20, EventKind::MouseMoved, 0, 60, 300);
    PassAt(30);
    EXPECT_EQ(m_Input.GetMouseX(), 186);
    m_Input.SetMouseLimits(0, 0, 639, 479);
    EXPECT_EQ(m_Input.GetMouseX(), 60);
    EXPECT_EQ(m_Input.GetMouseY(), 300);
}

TEST_F(InputTest, ClicksWaitWhileNobodySeesTheGame)
{
    Mouse(0, EventKind::ButtonDown);
    // The press is neither reported nor lost while drawing is suppressed. It stays in the queue
    // for the first pass after that.
    g_bSuppressDrawing = true;
    PassAt(50);
    EXPECT_EQ(m_Input.GetMouseButtons(), 0u);
    g_bSuppressDrawing = false;
    PassAt(100);
    EXPECT_EQ(m_Input.GetMouseButtons(), 1u);
}

TEST_F(InputTest, LosingTheWindowLetsEverythingGo)
{
    Mouse(0, EventKind::ButtonDown);
    Key(EventKind::KeyDown, SCAN_W);
    PassAt(50);
    EXPECT_TRUE(m_Input.IsKeyDown(SCAN_W));
    // No release follows for the key or the button, so the loss of the window alone has to clear
    // both. The event itself is handed on to the game, once.
    Platform::PostEvent({.kind = EventKind::Deactivated});
    PassAt(100);
    EXPECT_FALSE(m_Input.IsKeyDown(SCAN_W));
    EXPECT_EQ(m_Input.GetMouseButtons(), 0u);
    Event event;
    ASSERT_TRUE(m_Input.TakeWindowEvent(event));
    EXPECT_EQ(event.kind, EventKind::Deactivated);
    EXPECT_FALSE(m_Input.TakeWindowEvent(event));
}

TEST_F(InputTest, EachKeyPressIsSeenInExactlyOnePass)
{
    Tap(SCAN_SPACE); // shorter than a pass
    Key(EventKind::KeyDown, SCAN_LEFT_CTRL);
    PassAt(50);
    EXPECT_TRUE(m_Input.WasKeyPressed(SCAN_SPACE));
    // The key is already up again, but for this one pass it counts as down, so that code which
    // asks only for keys held down does not miss a short tap.
    EXPECT_TRUE(m_Input.IsKeyDown(SCAN_SPACE));
    EXPECT_TRUE(m_Input.WasKeyPressed(SCAN_LEFT_CTRL));
    EXPECT_TRUE(m_Input.WasKeyStruck(SCAN_LEFT_CTRL));

    PassAt(100);
    EXPECT_FALSE(m_Input.WasKeyPressed(SCAN_SPACE));
    EXPECT_FALSE(m_Input.IsKeyDown(SCAN_SPACE));
    EXPECT_FALSE(m_Input.WasKeyPressed(SCAN_LEFT_CTRL));
    EXPECT_TRUE(m_Input.IsKeyDown(SCAN_LEFT_CTRL));

    // Combinations rely on the held key being reported again.
    Tap(SCAN_P);
    PassAt(150);
    EXPECT_TRUE(m_Input.WasKeyPressed(SCAN_P));
    EXPECT_TRUE(m_Input.WasKeyPressed(SCAN_LEFT_CTRL));
    EXPECT_TRUE(m_Input.WasKeyStruck(SCAN_P));
    // This is where the two questions differ: a held key counts as pressed again when another key
    // goes down, but as struck only when it goes down itself.
    EXPECT_FALSE(m_Input.WasKeyStruck(SCAN_LEFT_CTRL)) << "a switch would flip back";
    PassAt(200);
    EXPECT_FALSE(m_Input.WasKeyPressed(SCAN_P));
    EXPECT_FALSE(m_Input.WasKeyPressed(SCAN_LEFT_CTRL));
}

TEST_F(InputTest, LoopsOfTheirOwnSeeEachPressOnce)
{
    // ReadKeyboard is called here without PassAt, as a loop with no passes of its own would do.
    // Each call replaces the presses of the call before, and with nothing new the last key is -1.
    Tap(SCAN_ESCAPE);
    m_Input.ReadKeyboard();
    EXPECT_EQ(m_Input.m_nLastKey, SCAN_ESCAPE);
    EXPECT_TRUE(m_Input.WasKeyPressed(SCAN_ESCAPE));
    m_Input.ReadKeyboard();
    EXPECT_EQ(m_Input.m_nLastKey, -1);
    EXPECT_FALSE(m_Input.WasKeyPressed(SCAN_ESCAPE));

    Tap(SCAN_ESCAPE);
    Tap(SCAN_SPACE);
    m_Input.ReadKeyboard();
    EXPECT_TRUE(m_Input.WasKeyPressed(SCAN_ESCAPE));
    EXPECT_TRUE(m_Input.WasKeyPressed(SCAN_SPACE));
}

TEST_F(InputTest, ADisabledKeyboardIsSilentButStillTypes)
{
    g_bKeyboardEnabled = false;
    m_Input.m_bTextField = true;
    Tap(SCAN_A, 'A', 'a');
    PassAt(50);
    EXPECT_EQ(m_Input.TakeTypedCharacter(), 'a');
    m_Input.m_bTextField = false;
    Key(EventKind::KeyDown, SCAN_A, 'A');
    PassAt(100);
    EXPECT_FALSE(m_Input.IsKeyDown(SCAN_A));
    // The switch is global and has to be on again for the tests that follow.
    g_bKeyboardEnabled = true;
}

TEST_F(InputTest, EverythingTypedWithinAPassArrivesInOrder)
{
    // This is typed while no text field is open, so it must not turn up among the characters
    // below.
    Tap(SCAN_X, 'X', 'x');
    PassAt(50);
    m_Input.m_bTextField = true;
    Tap(SCAN_A, 'A', 'a');
    Tap(SCAN_LEFT, KEY_LEFT);
    Key(EventKind::KeyRepeat, SCAN_LEFT, KEY_LEFT);
    Tap(SCAN_B, 'B', 'b');
    Tap(SCAN_RETURN, KEY_RETURN, '\r');
    PassAt(100);
    EXPECT_FALSE(m_Input.WasKeyPressed(SCAN_A));
    // The arrow has no character and arrives as an editing code, once for the press and once for
    // the repeat. The 0 at the end says that nothing is left.
    for (const int expected : {int{'a'}, int{TEXT_EDIT_LEFT}, int{TEXT_EDIT_LEFT}, int{'b'}, int{'\r'}, 0})
        EXPECT_EQ(m_Input.TakeTypedCharacter(), expected);
}

TEST_F(InputTest, TheChatLineOpensAndClosesWithReturn)
{
    m_Input.m_bChatAllowed = true;
    Tap(SCAN_RETURN, KEY_RETURN, '\r');
    PassAt(50);
    EXPECT_FALSE(m_Input.m_bTextEntry) << "nobody is there to read it";

    m_Input.m_bInSession = true;
    // The Return that opens the line is not part of the text, and letters typed in the same pass
    // already go into it.
    Tap(SCAN_RETURN, KEY_RETURN, '\r');
    Tap(SCAN_H, 'H', 'h');
    Tap(SCAN_I, 'I', 'i');
    PassAt(100);
    EXPECT_TRUE(m_Input.m_bTextEntry);
    EXPECT_EQ(g_szChatLine, "hi");

    Tap(SCAN_RETURN, KEY_RETURN, '\r');
    PassAt(150);
    EXPECT_FALSE(m_Input.m_bTextEntry);
    ChatMessage message;
    ASSERT_TRUE(m_Input.TakeChatMessage(message));
    EXPECT_EQ(message.text, "hi");
    EXPECT_EQ(message.request, 1);
    EXPECT_TRUE(g_szChatLine.empty());

    // An empty line closes without a message.
    Tap(SCAN_BACKSPACE, KEY_BACKSPACE, '\b');
    Tap(SCAN_RETURN, KEY_RETURN, '\r');
    // The line was closed before these two keys, and a Return alone would have opened it. It is
    // closed now because Backspace opens it too, and Return then found it empty.
    PassAt(200);
    EXPECT_FALSE(m_Input.m_bTextEntry);
    EXPECT_FALSE(m_Input.TakeChatMessage(message));

    // So does Escape, whatever was typed.
    Tap(SCAN_RETURN, KEY_RETURN, '\r');
    Tap(SCAN_H, 'H', 'h');
    Tap(SCAN_ESCAPE, KEY_ESCAPE, 27);
    PassAt(250);
    EXPECT_FALSE(m_Input.m_bTextEntry);
    EXPECT_FALSE(m_Input.TakeChatMessage(message));
    EXPECT_FALSE(m_Input.WasKeyStruck(SCAN_ESCAPE)) << "it has had its effect";
}

TEST_F(InputTest, PhrasesAreLeafedThroughInTheChatLine)
{
    m_Input.m_bChatAllowed = m_Input.m_bInSession = true;
    Tap(SCAN_RETURN, KEY_RETURN, '\r');
    // The typed line and the phrases form a ring. Down goes to the first phrase, one Up comes back
    // to the typed line, and the second Up goes round to the last phrase.
    for (const auto& [scanCode, key] : {std::pair{SCAN_DOWN, KEY_DOWN}, {SCAN_UP, KEY_UP}, {SCAN_UP, KEY_UP}})
        Tap(scanCode, key, 0);
    PassAt(50);
    EXPECT_EQ(g_nChatPhrase, CHAT_PHRASES - 1) << "the last one is above the typed line";
    Tap(SCAN_RETURN, KEY_RETURN, '\r');
    PassAt(100);
    ChatMessage message;
    ASSERT_TRUE(m_Input.TakeChatMessage(message));
    EXPECT_EQ(message.phrase, CHAT_PHRASES - 1);
    EXPECT_EQ(g_nChatPhrase, NO_PHRASE);
}

TEST(ChatLineTest, EditsAtTheCaretAndRefusesWhatDoesNotFit)
{
    ClearChatLine();
    // The caret goes back to stand behind the a, b is put in there, and Delete takes away the c,
    // which leaves "abd". 0xE4 is refused. Backspace at the start, Right at the end and Return
    // change nothing, so the result is ">abd!" with the caret at 5.
    const uint8_t keys[] = {'a', 'c', 'd', TEXT_EDIT_LEFT, TEXT_EDIT_LEFT, 'b', TEXT_EDIT_DELETE, 0xE4,
        TEXT_EDIT_HOME, '\b', '>', TEXT_EDIT_END, TEXT_EDIT_RIGHT, '!', '\r'};
    for (const uint8_t key : keys)
        ChatLineKey(key);
    EXPECT_EQ(g_szChatLine, ">abd!");
    EXPECT_EQ(g_nChatCaret, 5u);
    // Five characters are there already, so only 90 of these 100 fit into the limit of 95.
    for (int i = 0; i < 100; ++i)
        ChatLineKey('x');
    EXPECT_EQ(g_szChatLine.size(), 95u);
    ClearChatLine();
}
