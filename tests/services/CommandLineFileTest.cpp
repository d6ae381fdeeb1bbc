/*
 * Checks that a file named on the command line is recognised by its first four bytes, in either
 * letter case, and that its name is kept without the folder.
 */
#include "services/CommandLineFile.h"

#include "support/HeadlessPlatform.h"

class CommandLineFileTest : public HeadlessPlatform
{
};

TEST_F(CommandLineFileTest, IsKnownByItsFirstBytes)
{
    struct Case
    {
        const char* content;
        int32_t kind;
    };
    // ARF without a fourth byte is too short to match.
    for (const Case& test :
        {Case{"arf0...", REPLAY_FILE}, {"APE0", EMAIL_GAME_FILE}, {"ARF", NO_FILE}, {"", NO_FILE}})
    {
        PutFile("in/Game-3-1.arf", test.content);
        RecogniseCommandLineFile((m_Folder / "in/Game-3-1.arf").string());
        EXPECT_EQ(g_nIntroSkip, test.kind) << test.content;
        EXPECT_EQ(g_szCommandLineFileName, test.kind == NO_FILE ? "" : "Game-3-1.arf");
    }
    RecogniseCommandLineFile("missing");
    EXPECT_EQ(g_nIntroSkip, NO_FILE);
}
