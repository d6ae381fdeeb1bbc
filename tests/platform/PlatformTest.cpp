/*
 * Checks how the platform starts and stops, and what has to survive that or vanish with it: the
 * settings, the lock on the player's folder and the temporary folder. The fixture has already
 * started the platform, so a test that wants other conditions calls Stop, prepares the folders and
 * calls Start again, usually with Options().
 */
#include "platform/Platform.h"

#include "platform/Settings.h"
#include "support/HeadlessPlatform.h"

#include <sys/file.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Platform;

namespace
{

class PlatformTest : public HeadlessPlatform
{
protected:
    // After this the settings come from the player's folder again, not from memory. A failed
    // ASSERT leaves only this helper; the calling test goes on.
    void Restart()
    {
        Stop();
        ASSERT_EQ(Start(Options()), StartResult::Ready);
    }
};

TEST_F(PlatformTest, SettingsKeepTheirTypeAndSurviveARestart)
{
    // Holds what could upset a text file of settings: quotes, a backslash before an n, an equals
    // sign, line ends and a byte that is not valid UTF-8.
    const std::string odd = "a \"quoted\\n\" = text\r\nof two lines \xE9";
    ASSERT_TRUE(RegWriteString("Gamma", "10"));
    ASSERT_TRUE(RegWriteString("PlayerName", odd));
    ASSERT_TRUE(RegWriteString("EmailAddress", ""));
    ASSERT_TRUE(RegWriteDword("CDVolume", 0xFFFFFFFF));
    for (int run = 0; run < 2; ++run)
    {
        uint32_t number = 7;
        std::string text = "before";
        // A wrong type, a missing name and too little room all fail and must leave the caller's
        // variable alone, hence the values set beforehand.
        EXPECT_FALSE(RegReadDword("Gamma", number));
        EXPECT_FALSE(RegReadString("CDVolume", text, 100));
        EXPECT_FALSE(RegReadString("Missing", text, 100));
        EXPECT_FALSE(RegReadString("Gamma", text, 2)); // no room for the closing NUL
        EXPECT_EQ(number, 7u);
        EXPECT_EQ(text, "before");

        EXPECT_TRUE(RegReadDword("CDVolume", number));
        EXPECT_EQ(number, 0xFFFFFFFF);
        // The size includes the closing NUL: "10" needs 3, and the empty text below needs 1.
        EXPECT_TRUE(RegReadString("Gamma", text, 3));
        EXPECT_EQ(text, "10");
        EXPECT_TRUE(RegReadString("PlayerName", text, 100));
        EXPECT_EQ(text, odd);
        EXPECT_TRUE(RegReadString("EmailAddress", text, 1));
        EXPECT_EQ(text, "");
        // PATH was never written; it answers with the data folder.
        EXPECT_TRUE(RegReadString("PATH", text, 260));
        EXPECT_EQ(text, DataFolder());
        Restart();
    }
}

TEST_F(PlatformTest, ThePlayersFolderMayHaveAnyName)
{
    StartOptions options = Options();
    // A backslash is an ordinary character in a file name here, so it must not be taken for a
    // separator.
    options.playerFolder += "/Anna\\games";
    for (int run = 0; run < 2; ++run)
    {
        Stop();
        ASSERT_EQ(Start(options), StartResult::Ready);
        std::string text;
        // Only the second run finds a name, which shows that both starts used the same folder.
        EXPECT_EQ(RegReadString("PlayerName", text, 100), run == 1);
        EXPECT_TRUE(RegWriteString("PlayerName", "Anna"));
    }
}

TEST_F(PlatformTest, SettingsThatCannotBeWrittenAreToldOnce)
{
    // Makes a folder of settings.txt.new, with something in it, so that no file can be written
    // under that name.
    PutFile("player/settings.txt.new/in the way", "");
    EXPECT_FALSE(RegWriteDword("CDVolume", 1));
    EXPECT_TRUE(TakeSettingsFailure());
    EXPECT_FALSE(RegWriteDword("CDVolume", 2));
    EXPECT_FALSE(TakeSettingsFailure());
}

TEST_F(PlatformTest, ASecondCopyOnThePlayersFolderIsRefused)
{
    Stop();
    const std::string folder = Options().playerFolder;
    const int other = open((folder + "/.lock").c_str(), O_RDWR);
    // The platform must have stopped by now, since this call would wait for as long as another
    // holder had the lock. The lock belongs to this opening of the file, so it keeps out Start
    // within the same process too.
    ASSERT_EQ(flock(other, LOCK_EX), 0);
    EXPECT_EQ(Start(Options()), StartResult::PlayerFolderInUse);
    EXPECT_EQ(PlayerFolder(), "");
    close(other);
    EXPECT_EQ(Start(Options()), StartResult::Ready);
}

TEST_F(PlatformTest, TheTemporaryFolderIsPrivateAndGoesWithTheProgram)
{
    const std::string folder = TemporaryFolder();
    struct stat status = {};
    ASSERT_EQ(stat(folder.c_str(), &status), 0);
    EXPECT_EQ(status.st_mode & 0777, 0700u);

    PutFile("elsewhere/precious", "kept");
    // Clearing the temporary folder must remove this link itself and not follow it to the file
    // outside.
    ASSERT_EQ(symlink((m_Folder / "elsewhere").c_str(), (folder + "/Replays").c_str()), 0);
    Stop();
    EXPECT_NE(stat(folder.c_str(), &status), 0);
    EXPECT_TRUE(std::filesystem::exists(m_Folder / "elsewhere/precious"));
}

TEST_F(PlatformTest, WhatAKilledGameHasLeftGoesWithTheNextStart)
{
    Stop();
    if (const pid_t game = fork(); game == 0)
    {
        Start(Options());
        // Leaves at once, without Stop, destructors or exit handlers, so the child's temporary
        // folder stays behind as after a kill.
        _exit(0);
    }
    else
        waitpid(game, nullptr, 0);
    std::string left;
    // The lock file names the temporary folder of the game that held it; this is how the next
    // start knows what to remove.
    std::getline(std::ifstream(m_Folder / "player/.lock"), left);
    ASSERT_TRUE(std::filesystem::is_directory(left)) << left;
    ASSERT_EQ(Start(Options()), StartResult::Ready);
    EXPECT_FALSE(std::filesystem::exists(left));

    // But no other folder, whatever the file says.
    PutFile("drevanox-abcdef/precious", "kept");
    for (const std::filesystem::path& other : {m_Folder, m_Folder / "drevanox-abcdef"})
    {
        Stop();
        // Written while the platform is stopped, so that the next Start finds this path as if an
        // earlier game had left it.
        PutFile("player/.lock", other.string());
        ASSERT_EQ(Start(Options()), StartResult::Ready);
        EXPECT_TRUE(std::filesystem::exists(m_Folder / "drevanox-abcdef/precious")) << other;
    }
}

} // namespace
