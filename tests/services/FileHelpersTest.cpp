/*
 * Runs the file helpers on a small tree below the player folder and checks what they find, delete
 * and refuse. The constructor builds the tree afresh for each test, with a link from Replays to a
 * folder that must stay untouched.
 */
#include "services/FileHelpers.h"

#include "support/HeadlessPlatform.h"

class FileHelpers : public HeadlessPlatform
{
protected:
    FileHelpers()
    {
        for (const char* file :
            {"Replays/a-1-0.ARF", "Replays/a-1-1.ARF", "Replays/a-12-0.ARF", "Replays/sub/b", "kept/file"})
            PutFile(std::string("player/") + file, "x");
        std::filesystem::create_directory_symlink(m_Folder / "player/kept", m_Folder / "player/Replays/link");
    }
    bool Exists(const char* path) const { return std::filesystem::exists(m_Folder / "player" / path); }
};

TEST_F(FileHelpers, FindFilesByPattern)
{
    // A folder counts as existing, and patterns ignore letter case and the kind of slash.
    EXPECT_TRUE(FileExists("Replays"));
    EXPECT_TRUE(FileExists("replays\\A-12-*.arf"));
    EXPECT_FALSE(FileExists("Replays/a-2-*.ARF"));
    EXPECT_FALSE(FileExists("Replays/a-2-0.ARF"));
}

TEST_F(FileHelpers, DeleteOnlyWhatTheyAreAskedTo)
{
    // The hyphen after the 1 keeps a-12-0 out of the pattern.
    DeleteMatchingFiles("Replays", "a-1-*.ARF");
    EXPECT_FALSE(Exists("Replays/a-1-0.ARF") || Exists("Replays/a-1-1.ARF"));
    EXPECT_TRUE(Exists("Replays/a-12-0.ARF"));

    // An empty or missing folder name must delete nothing; otherwise sub/b would be gone before
    // the checks below.
    DeleteFilesInFolder("", true);
    DeleteMatchingFiles("", "*");
    DeleteFilesInFolder("missing", true);
    DeleteFilesInFolder("Replays", false);
    EXPECT_FALSE(Exists("Replays/a-12-0.ARF"));
    EXPECT_TRUE(Exists("Replays/sub/b"));

    DeleteFilesInFolder("Replays", true);
    EXPECT_FALSE(Exists("Replays/sub/b"));
    EXPECT_TRUE(Exists("Replays/sub"));
    EXPECT_TRUE(Exists("kept/file")) << "through the link";
}

TEST_F(FileHelpers, RefuseGameNamesThatWouldLeadAstray)
{
    // A name may have 18 characters but not 19.
    for (const char* name : {"a", "...", "Pellmoor", "eighteen letters 1"})
        EXPECT_TRUE(IsGameName(name)) << name;
    for (const char* name : {"", ".", "..", "mULTIPLAYER", "nineteen letters 12", "a/b", "a\\b", "c:", "a*",
             "a?", "a\"", "<a", "a>", "a|b", "a-b", "a\n"})
        EXPECT_FALSE(IsGameName(name)) << name;
}

TEST_F(FileHelpers, EmptyOnlyFoldersBelowTheirRoot)
{
    // These stand for the root itself, a way out of it, a pattern or the link, so nothing may be
    // deleted.
    for (const char* folder : {"", ".", "..", "../kept", "sub/../..", "*", "link", "link/", "/"})
        EXPECT_FALSE(EmptyFolderBelow("Replays", folder)) << folder;
    EXPECT_TRUE(Exists("kept/file") && Exists("Replays/a-1-0.ARF") && Exists("Replays/sub/b"));
    EXPECT_TRUE(EmptyFolderBelow("Replays", "SUB/"));
    EXPECT_TRUE(Exists("Replays/a-1-0.ARF") && !Exists("Replays/sub/b"));
}
