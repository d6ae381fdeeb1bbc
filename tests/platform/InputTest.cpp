/*
 * Checks events, pointer, picture and key translation without a display. PostEvent feeds a queue
 * ordered by time, and the clock moves on by exactly what a test waits or sleeps, so times can be
 * compared for equality. The InputTest fixture opens a 640 by 480 window, which leaves an
 * Activated event in front of whatever a test posts. The conversions of text and keys at the end
 * need no running platform.
 */
#include "platform/Window.h"

#include "platform/Clock.h"
#include "platform/Internal.h"
#include "platform/KeyTable.h"
#include "support/HeadlessPlatform.h"

using namespace Platform;

namespace
{

class InputTest : public HeadlessPlatform
{
protected:
    InputTest() { EXPECT_TRUE(OpenWindow("Test", 640, 480)); }

    // A time of 0 is never ahead of the clock, so an event made without a time is due at once.
    static Event Make(EventKind kind, uint32_t time = 0, int x = 0, int y = 0)
    {
        Event event;
        event.kind = kind;
        event.time = time;
        event.x = x;
        event.y = y;
        return event;
    }
};

TEST_F(InputTest, TheWindowStartsActiveAndScriptedEventsComeInTheirTime)
{
    Event event;
    ASSERT_TRUE(TakeEvent(event));
    EXPECT_EQ(event.kind, EventKind::Activated);

    const uint32_t start = Milliseconds();
    PostEvent(Make(EventKind::ButtonUp, start + 200));
    PostEvent(Make(EventKind::ButtonDown, start + 50));
    EXPECT_FALSE(TakeEvent(event));
    // The wait may last 1000 ms but ends at the earliest event, the one for +50, although it was
    // posted second.
    WaitForEvent(1000);
    EXPECT_EQ(Milliseconds() - start, 50u);
    ASSERT_TRUE(TakeEvent(event));
    EXPECT_EQ(event.kind, EventKind::ButtonDown);
    // This wait runs out: 50 + 100 = 150 is still short of 200. The sleep then leads to 250, yet
    // the event keeps the time it was posted for.
    WaitForEvent(100);
    EXPECT_EQ(Milliseconds() - start, 150u);
    EXPECT_FALSE(TakeEvent(event));
    Sleep(100);
    ASSERT_TRUE(TakeEvent(event));
    EXPECT_EQ(event.time - start, 200u);
}

TEST_F(InputTest, ACloseRequestEndsEveryWaitForGood)
{
    PostEvent(Make(EventKind::CloseRequest));
    Event event;
    // Empties the queue. The last call fails and must leave the event as it was, since its kind is
    // looked at afterwards.
    while (TakeEvent(event))
    {
    }
    EXPECT_EQ(event.kind, EventKind::CloseRequest);
    const uint32_t start = Milliseconds();
    WaitForEvent(1000);
    EXPECT_EQ(Milliseconds(), start);
    EXPECT_TRUE(QuitRequested());
}

TEST_F(InputTest, ThePointerIsReportedWhereItIs)
{
    Event event;
    // Takes the Activated event away, so that the next one is the movement.
    TakeEvent(event);
    PostEvent(Make(EventKind::MouseMoved, 0, 900, -5));
    ASSERT_TRUE(TakeEvent(event));
    EXPECT_EQ(event.x, 639) << "beside the picture";
    EXPECT_EQ(event.y, 0);
    ConfinePointer(100, 100, 200, 150);
    // 300 lies beyond the right bound of 200 but inside the window, so it has to be reported
    // unchanged; only the edges of the window limit a position.
    MovePointer(300, 120);
    ASSERT_TRUE(TakeEvent(event));
    EXPECT_EQ(event.x, 300) << "not every system holds it in its bounds";
    EXPECT_EQ(event.y, 120);
}

TEST_F(InputTest, APictureIsKeptWithoutThePaddingOfItsRows)
{
    SetPictureSize(2, 2);
    // Each row has two pixels and one of padding. Three pixels of two bytes make the row length of
    // 6 given to Present, and the 99s must not turn up in the kept picture.
    const uint16_t pixels[] = {1, 2, 99, 3, 4, 99};
    Present(pixels, 6);
    EXPECT_EQ(LastPicture().pixels, (std::vector<uint16_t>{1, 2, 3, 4}));
    EXPECT_EQ(LastPicture().presented, 1u);
}

TEST(TypedText, BecomesOneByteOfWindows1252)
{
    // Windows-1252 agrees with Unicode from U+00A0 to U+00FF, so U+00E9 keeps its number, but it
    // has other characters from 0x80 to 0x9F: U+20AC becomes 0x80. Text is dropped if it has no
    // such byte, is not exactly one character, is a control character or breaks off within a UTF-8
    // sequence.
    const struct
    {
        const char* text;
        int byte; // -1: dropped
    } cases[] = {{"a", 'a'}, {"~", '~'}, {"\u00E9", 0xE9}, {"\u00FF", 0xFF}, {"\u20AC", 0x80},
        {"\u0178", 0x9F}, {"\u0416", -1}, {"\U0001F600", -1}, {"ab", -1}, {"", -1}, {"\x7F", -1},
        {"\u0081", -1}, {"\xC3", -1}};
    for (const auto& [text, byte] : cases)
    {
        const std::optional<uint8_t> typed = FromUtf8Character(text);
        EXPECT_EQ(typed ? *typed : -1, byte) << text;
    }
    EXPECT_EQ(ToUtf8("a\xE9\x80"), "a\u00E9\u20AC");
}

TEST(Keys, HaveTheNumbersThatTheGameAsksFor)
{
    // The place alone decides the scan code, while the character decides the key if there is one:
    // place 4 keeps scan code 30 but gives A or Q. Without a character the key comes from the
    // place, and an unknown place gives 0 for both.
    const struct
    {
        int place;
        int character;
        int scanCode;
        int key;
    } cases[] = {
        {4, 'a', 30, 'A'},
        {4, 'q', 30, 'Q'}, // the French layout
        {29, 'z', 44, 'Z'},
        {30, '1', 2, '1'},
        {39, '0', 11, '0'},
        {40, 13, 28, 13},
        {41, 27, 1, 27},
        {56, '/', 53, 0},
        {69, 0, 88, 123},
        {74, 0, 199, 36},
        {78, 0, 209, 34},
        {79, 0, 205, 39},
        {80, 0, 203, 37},
        {81, 0, 208, 40},
        {82, 0, 200, 38},
        {88, 0, 156, 13},
        {95, 0, 71, 103},
        {99, 0, 83, 110},
        {224, 0, 29, 17},
        {225, 0, 42, 16},
        {226, 0, 56, 18},
        {228, 0, 157, 17},
        {229, 0, 54, 16},
        {230, 0, 184, 18},
        {227, 0, 0, 0},
        {0, 0, 0, 0},
        {500, 0, 0, 0},
    };
    for (const auto& [place, character, scanCode, key] : cases)
    {
        const KeyNumbers numbers = TranslateKey(place, character, true);
        EXPECT_EQ(numbers.scanCode, scanCode) << place;
        EXPECT_EQ(numbers.key, key) << place;
    }
    // The same place gave key 103 in the table, where the last argument was true.
    const KeyNumbers home = TranslateKey(95, 0, false);
    EXPECT_EQ(home.scanCode, SCAN_KEYPAD_7);
    EXPECT_EQ(home.key, KEY_HOME);
}

} // namespace
