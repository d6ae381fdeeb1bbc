/*
 * Puts questions on screen at 800 by 600 and checks the answers and pixels that come back. Input
 * is queued before RunMessageBox is called, since that call holds the test up until there is an
 * answer; clicks and keys therefore carry a delay in milliseconds, and the time that has passed
 * tells which of them answered. The drawing tests first fill the back buffer with one colour and
 * then look for pixels that have changed.
 */
#include "devices/DirectInput.h"
#include "network/Network.h"
#include "network/ToyGame.h"
#include "platform/Clock.h"
#include "platform/Window.h"
#include "support/DisplayFixture.h"

namespace
{

void AddBoxContent(DataSet& set)
{
    AddFonts(set);
    AddMessages(set);
}

class MessageBoxTest : public DisplayFixture
{
protected:
    MessageBoxTest()
    {
        // m_Input and m_Network are constructed before this body runs, so the sprites need a call
        // of their own once the pictures are mounted.
        MountSamplePictures(AddBoxContent);
        EXPECT_TRUE(m_Display.SetMode(800, 600));
        m_Input.SetMouseLimits(0, 0, 799, 599);
        m_Network.LoadCursorSprites();
    }

    CDirectInput m_Input;
    CNetwork m_Network;
};

TEST_F(MessageBoxTest, AnswersWithTheButtonThatWasClicked)
{
    struct Case
    {
        MessageBoxMode mode;
        int x;
        int32_t answer;
    };
    for (const Case& test : {Case{BOX_TICK, 400, ANSWER_TICK}, Case{BOX_CROSS, 400, ANSWER_CROSS},
             Case{BOX_TICK_AND_CROSS, 380, ANSWER_TICK}, Case{BOX_TICK_AND_CROSS, 404, ANSWER_CROSS}})
    {
        const uint32_t start = Platform::Milliseconds();
        PostClick(430, 308, 100); // beside the buttons
        // This later click has to be the one that answers: had the click at 430 counted, the box
        // would have closed after about 100 ms and not 1000.
        PostClick(test.x, 308, 1000);
        EXPECT_EQ(m_Network.RunMessageBox("Well?", test.mode), test.answer) << test.mode << " " << test.x;
        EXPECT_GE(Platform::Milliseconds() - start, 1000u);
    }
}

TEST_F(MessageBoxTest, IsNotAnsweredByQuickClicksThatGoOn)
{
    const uint32_t start = Platform::Milliseconds();
    PostClick(380, 308);
    m_Input.ProcessMouseEvents(); // opens it
    // Gaps of 200 and then three times 150 ms still belong to the click that opened the box. The
    // one at 1100 comes 450 ms after the last of them and counts as new.
    for (const uint32_t after : {200, 350, 500, 650})
        PostClick(381, 309, after);
    PostClick(380, 308, 1100);
    EXPECT_EQ(m_Network.RunMessageBox("Lose it?", BOX_TICK_AND_CROSS), ANSWER_TICK);
    EXPECT_GE(Platform::Milliseconds() - start, 1100u);
}

TEST_F(MessageBoxTest, IsAnsweredByKeysButNotByTheOneThatOpenedIt)
{
    const auto post = [](Platform::EventKind kind, uint8_t code, uint32_t after)
    { Platform::PostEvent({.kind = kind, .time = Platform::Milliseconds() + after, .scanCode = code}); };
    for (const auto& [key, answer] :
        {std::pair(SCAN_RETURN, ANSWER_TICK), std::pair(SCAN_ESCAPE, ANSWER_CROSS)})
    {
        post(Platform::EventKind::KeyDown, SCAN_RETURN, 0);
        Platform::Sleep(10);
        // Takes in the press of Return before the box opens, so that key is already down. In the
        // first round it has to be released and pressed anew before it answers.
        g_pDirectInput->ReadKeyboard();
        post(Platform::EventKind::KeyUp, SCAN_RETURN, 50);
        post(Platform::EventKind::KeyDown, static_cast<uint8_t>(key), 500);
        post(Platform::EventKind::KeyUp, static_cast<uint8_t>(key), 550);
        const uint32_t start = Platform::Milliseconds();
        EXPECT_EQ(m_Network.RunMessageBox("Well?", BOX_TICK_AND_CROSS), answer);
        EXPECT_GE(Platform::Milliseconds() - start, 500u);
    }
}

TEST_F(MessageBoxTest, AnEmptyQuestionIsNotAgreedTo)
{
    PostClick(380, 308, 100);
    EXPECT_EQ(m_Network.RunMessageBox("    ", BOX_TICK_AND_CROSS), ANSWER_CROSS);
}

TEST_F(MessageBoxTest, TheCrossStaysWhenAFriendFallsSilent)
{
    ToyGame game(1, 2, {});
    Session& host = game.GetSession(0);
    const uint32_t boris = game.GetSession(1).GetLocalId();
    m_Network.m_pSession.reset(&host); // lent
    const auto findBottom = [&]
    {
        // Column 400 is searched upwards from the last row; the first pixel that is not 0x1234 is
        // the lower edge of what was drawn.
        m_Display.ClearSurface(BACK_BUFFER, 0x1234);
        m_Network.AskToGoOnWithout({boris});
        int y = 599;
        while (y > 0 && *BackBuffer().At(400, y) == 0x1234)
            y--;
        return y;
    };
    const int bottom = findBottom();
    EXPECT_GT(bottom, 300);
    game.m_Players[1].reset();
    EXPECT_TRUE(game.PassUntil([&] { return host.IsMissed(boris); }));
    EXPECT_EQ(findBottom(), bottom);
    // The ToyPlayer holds this Session by value, so m_Network must give it up before its own
    // destructor would delete it.
    m_Network.m_pSession.release();
}

TEST_F(MessageBoxTest, ClosesWithTheWindow)
{
    Platform::RequestQuit();
    EXPECT_EQ(m_Network.RunMessageBox("Replace it?", BOX_TICK_AND_CROSS), ANSWER_CROSS);
}

TEST_F(MessageBoxTest, FramesItsTextInWholeTilesOfEverySide)
{
    constexpr uint16_t GROUND = 0x1234;
    const std::string text = "The connection has ended.";
    const int width = m_Network.m_lpFont->GetTextWidth(text);
    const int height = m_Network.m_lpFont->m_nHeight;
    // The text is cut to whole tiles of 22 and a fixed border is added: a width of 150 gives 132 +
    // 46 = 178 and left = 311, so the box spans columns 311 to 488.
    const int left = (800 - (width - width % 22 + 46)) / 2;
    const int top = (600 - (height - height % 22 + 40)) / 2;
    for (int32_t side = BOX_NORMAL; side <= BOX_FRONT_END; side++)
    {
        m_Network.LoadMessageBoxGraphics(side);
        m_Display.ClearSurface(BACK_BUFFER, GROUND);
        EXPECT_EQ(m_Network.UpdateMessageBox(text, BOX_TICK), ANSWER_OPEN);
        const PixelView screen = BackBuffer();
        for (int x = left; x < 800 - left; x++)
        {
            // The frame has no gap, and nothing lies outside it.
            ASSERT_NE(*screen.At(x, top + 1), 0) << side << " " << x;
            ASSERT_NE(*screen.At(x, 600 - top - 2), 0) << side << " " << x;
            ASSERT_EQ(*screen.At(x, top - 1), GROUND);
        }
        EXPECT_EQ(*screen.At(left - 1, 300), GROUND);
        EXPECT_NE(*screen.At(left, 300), GROUND);
    }
}

} // namespace
