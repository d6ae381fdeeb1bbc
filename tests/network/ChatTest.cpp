/*
 * Drives the chat of a CNetwork from the number of a text to the pixels of a line. The fixture
 * mounts its archive before it loads the texts, and each test then sends or receives lines and
 * looks at m_ChatLines, where the newest is at the front. Words that begin with a slash or
 * backslash change global settings instead, so a test that touches those has to put them back
 * where it matters. The last test puts the same object on a session among three toy players and
 * counts who hears what.
 */
#include "devices/MixerVolumes.h"
#include "network/Network.h"
#include "network/ToyGame.h"
#include "services/GameFlags.h"
#include "support/DisplayFixture.h"

#include <algorithm>
#include <array>

namespace
{

void AddChatContent(DataSet& set)
{
    AddFonts(set);
    AddMessages(set);
}

class ChatTest : public DisplayFixture
{
protected:
    ChatTest()
    {
        MountSamplePictures(AddChatContent);
        EXPECT_TRUE(MountArchive("data/text.clt", "TXT"));
        m_Network.LoadNetworkTexts();
        m_Network.LoadCursorSprites();
        m_Network.m_szPlayerName = "Anna";
    }

    CNetwork m_Network;
};

TEST_F(ChatTest, FindsTextsByNumberInAllFiles)
{
    EXPECT_EQ(NetworkText(TEXT_GAME_NAME), "Name of the game");
    EXPECT_EQ(NetworkText(TEXT_KEEP_REPLAYS), "Keep replays");
    EXPECT_EQ(NetworkText(TEXT_SPEECH_1), "Acknowledged.");
    EXPECT_EQ(NetworkText(TEXT_COMMAND_QUIT), "quit");
    EXPECT_EQ(NetworkText(TEXT_MESSAGE_10), "I have to go.");
    // A negative number, a gap between the texts and a number far past them give an empty text,
    // not a failure.
    for (const int number : {-1, 23, 450, 1 << 30})
        EXPECT_EQ(NetworkText(number), "") << number;
}

TEST_F(ChatTest, ReadsTextFilesOfOtherHands)
{
    // Lines that begin with / or a single # take no number, but the blank line does: zero is 0,
    // the blank 1, two 2. A quoted text ends at its closing quote, so the remark behind it is cut
    // off, and #### ends the reading.
    PutFile("data/data/levels/text/files/network.txt",
        "/ a note\nzero\r\n# another\n\ntwo\n\"I'm on Offence\" (said loudly)\n####\nnot read\n");
    m_Network.LoadNetworkTexts();
    EXPECT_EQ(NetworkText(0), "zero");
    EXPECT_EQ(NetworkText(1), "");
    EXPECT_EQ(NetworkText(2), "two");
    EXPECT_EQ(NetworkText(3), "\"I'm on Offence\"");
    EXPECT_EQ(NetworkText(4), "");
}

TEST_F(ChatTest, KeepsTheNewestLines)
{
    // This sends one line more than is kept. With 20 kept, the numbers 0 to 20 push out "Anna: 0"
    // and leave "Anna: 1" as the oldest.
    for (int i = 0; i <= CHAT_LINES; i++)
        m_Network.SendChatText(CHAT_ALL, std::to_string(i));
    EXPECT_EQ(m_Network.m_ChatLines.front().text, "Anna: 20");
    EXPECT_EQ(m_Network.m_ChatLines.back().text, "Anna: 1");
}

// What comes from another machine may be anything.
TEST_F(ChatTest, ReadsCodedLinesWithoutTrustingThem)
{
    // A coded line carries the number of a text after the label, as two bytes with the low one
    // first.
    const std::string code = {static_cast<char>(TEXT_SPEECH_1 & 255), static_cast<char>(TEXT_SPEECH_1 >> 8)};
    m_Network.ReceiveChatText({'a', 3, "Bea: " + code});
    EXPECT_EQ(m_Network.m_ChatLines.front().text, "Bea: Acknowledged.");
    EXPECT_EQ(m_Network.m_ChatLines.front().kind, LINE_ALL);

    // A coded line without a name and colon, or with nothing at all, is dropped, so the line
    // before it stays in front.
    m_Network.ReceiveChatText({'t', 3, "no label"});
    m_Network.ReceiveChatText({'t', 3, ""});
    EXPECT_EQ(m_Network.m_ChatLines.front().text, "Bea: Acknowledged.");

    // The bytes give number 65535, for which there is no text, so the label alone remains.
    m_Network.ReceiveChatText({'t', 200, "Bea: \xFF\xFF"});
    EXPECT_EQ(m_Network.m_ChatLines.front().text, "Bea: ");
    m_Network.ReceiveChatText({'a', 0, "Bea: \xFF\xFF\xFF\xFF\xFF"});
    // An uncoded line needs no label, but it is cut to 128 characters.
    m_Network.ReceiveChatText({'A', 255, std::string(5000, 'x')});
    EXPECT_EQ(m_Network.m_ChatLines.front().text, std::string(128, 'x'));
    // Drawing has to cope with what was just received, although the values beside the texts were
    // 200, 0 and 255.
    m_Network.DrawChatLines(BackBuffer(), true);
}

TEST_F(ChatTest, CarriesOutCommandsInsteadOfSayingThem)
{
    // The volume is given in percent and rounded down: 50 of 100 is 127 of 255. Larger values,
    // such as 4000 below, end at 255.
    m_Network.SendChatText(CHAT_ALL, "/effects 50");
    EXPECT_EQ(GetWaveVolume(), 127);
    m_Network.SendChatText(CHAT_ALL, "\\music 4000");
    EXPECT_EQ(GetCDVolume(), 255);
    // Channels are counted from one in the command and from zero in the target, so 3 becomes 2.
    m_Network.SendChatText(CHAT_ALL, "/channel3");
    EXPECT_EQ(m_Network.m_nChatTarget, 2u);
    // The command steps through the modes, and after 2 it comes round to 0.
    g_nSeeThroughMode = 2;
    m_Network.SendChatText(CHAT_ALL, "/view");
    EXPECT_EQ(g_nSeeThroughMode, 0);
    // The detail options are global and outlive this test, so the old value is kept and put back
    // at the end.
    const bool shadows = g_DetailOptions.shadows;
    m_Network.SendChatText(CHAT_ALL, "/shadows");
    EXPECT_NE(g_DetailOptions.shadows, shadows);
    EXPECT_EQ(m_Network.m_ChatLines.front().text, "");

    // Without its words, a data folder has no commands, rather than one that every line means.
    m_Network.m_lpTexts.resize(TEXT_COMMAND_QUIT);
    m_Network.SendChatText(CHAT_ALL, "/shadows");
    // The shadows are still as the first command left them. Had the second one been understood,
    // they would be back at their old value.
    EXPECT_NE(g_DetailOptions.shadows, shadows);
    EXPECT_EQ(m_Network.m_nChatTarget, 2u);
    g_DetailOptions.shadows = shadows;
}

TEST_F(ChatTest, DrawsRecentLinesFromTheBottomUp)
{
    const int row = m_Network.m_lpFont->m_nHeight;
    // Five rows fit, and the two pixels over are too few for a sixth.
    const PixelView box = BackBuffer().Part(100, 100, 120, 5 * row + 2);
    // How many rows of text there are, counted from the bottom.
    const auto drawn = [&](bool all)
    {
        m_Display.ClearSurface(BACK_BUFFER);
        m_Network.DrawChatLines(box, all);
        int rows = 0;
        // Counts from the lower edge, as the lines are drawn. The two spare pixels at the top are
        // never looked at.
        for (int bottom = box.height; bottom >= row; bottom -= row)
        {
            int ink = 0;
            // The surface was cleared to 0, so every other value is ink, and one such pixel makes
            // the row count.
            for (int y = bottom - row; y < bottom; y++)
                ink += static_cast<int>(box.width - std::count(box.At(0, y), box.At(0, y) + box.width, 0));
            rows += ink > 0 ? 1 : 0;
        }
        return rows;
    };

    m_Network.SendChatText(CHAT_SYSTEM, "old");
    // Each drawing ages a line. After CHAT_PASSES - 1 of them, the next is the first that leaves
    // "old" out, unless all lines are asked for.
    for (int pass = 1; pass < CHAT_PASSES; pass++)
        drawn(false);
    m_Network.SendChatText(CHAT_ALL, "new");
    EXPECT_EQ(drawn(false), 1);
    EXPECT_EQ(drawn(true), 2);
    m_Network.SendChatText(CHAT_ALL,
        "a line so long that it takes far more rows than there is room for in a box as "
        "small as this one is");
    // The long line fills the box and hides the others. What does not fit must not be drawn
    // outside.
    EXPECT_EQ(drawn(false), 5);
}

// Opponents must not read what is said to the team, not even the host, through whom it goes.
TEST_F(ChatTest, TellsTheTeamAlone)
{
    ToyGame game(1, 3, {0, 0, 5, 5});
    // The game keeps owning this session. It is lent for the test and must be released at the end,
    // or it would be deleted twice.
    m_Network.m_pSession.reset(&game.GetSession(1));
    m_Network.m_TeamList = {1, 2};
    std::array<int, 3> heard{};
    for (int player = 0; player < 3; player++)
        game.GetSession(player).SetHandler(
            MESSAGE_CHAT, [&heard, player](const Message& /*message*/) { heard[player]++; });
    m_Network.SendChatText(CHAT_TEAM, "left!");
    m_Network.SayPhrase(CHAT_CODED_TEAM, 0);
    m_Network.SendChatText(CHAT_ALL, "hello");
    // By the time player 2 has all three messages, the host has passed them on, so a team message
    // read by the host would show in his count. Player 1 is the speaker and hears nothing of his
    // own.
    EXPECT_TRUE(game.PassUntil([&] { return heard[0] > 0 && heard[2] == 3; }, 100));
    EXPECT_EQ(heard, (std::array{1, 0, 3}));
    m_Network.m_pSession.release(); // it is the toys'
}

} // namespace
