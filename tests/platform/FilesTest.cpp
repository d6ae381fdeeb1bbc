/*
 * Checks the file layer against real folders: a test puts files below m_Folder and then reads,
 * writes, lists or deletes them through game-style paths. Content and Names reduce the results to
 * plain strings, so one expectation can compare a whole file or listing. What WriteFile creates
 * goes to the player's folder, which is searched ahead of the data folder; several tests tell the
 * two copies apart by their content.
 */
#include "platform/Files.h"

#include "support/HeadlessPlatform.h"

#include <gmock/gmock.h>
#include <unistd.h>

using namespace Platform;
using testing::ElementsAre;

namespace
{

std::span<const uint8_t> Bytes(std::string_view text)
{
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

std::string Content(std::string_view path)
{
    const auto bytes = ReadFile(path);
    return bytes ? std::string(bytes->begin(), bytes->end()) : "missing";
}

std::vector<std::string> Names(const std::vector<FolderEntry>& entries)
{
    std::vector<std::string> names;
    for (const FolderEntry& entry : entries)
        names.push_back(entry.name);
    return names;
}

class FilesTest : public HeadlessPlatform
{
};

TEST_F(FilesTest, FindsAFileHoweverItsPathIsWritten)
{
    PutFile("data/Data/Misc Data/Mission.INI", "one");
    // Besides case, slashes and doubled separators, the fourth spelling steps through maps and
    // back by "..", although this test makes no folder of that name: ".." has to be resolved in
    // the text of the path, not on disk.
    for (const char* path :
        {"data\\misc data\\mission.ini", "DATA//Misc Data\\\\MISSION.ini", "Data/Misc Data/Mission.INI",
            "\\data\\maps\\..\\misc data\\mission.ini", "./data/misc data/mission.ini"})
        EXPECT_EQ(Content(path), "one") << path;
    // The last two paths would reach the file if ".." were simply handed to the system, because
    // the folder above the root holds "data" again. Climbing above the root must fail even when
    // the path comes back in.
    for (const char* path : {"", "data/misc data/mission", "data/misc data",
             "../data/data/misc data/mission.ini", "data/../../data/Data/misc data/mission.ini"})
        EXPECT_EQ(Content(path), "missing") << path;
}

TEST_F(FilesTest, WhatTheGameWritesHidesTheDataFolderAndLeavesItAlone)
{
    PutFile("data/Save/a.txt", "shipped");
    ASSERT_TRUE(WriteFile("save\\A.TXT", Bytes("written")));
    ASSERT_TRUE(WriteFile("save\\b.txt", Bytes("new")));
    EXPECT_EQ(Content("save/a.txt"), "written");
    // The shipped a.txt and the written A.TXT count as one name, so the listing has a single entry
    // for them, spelled as it was written.
    EXPECT_THAT(Names(ListFolder("SAVE")), ElementsAre("A.TXT", "b.txt"));

    // Deleting takes away only the player's copy, which uncovers the shipped one. The second call
    // then finds nothing it may delete.
    EXPECT_TRUE(DeleteFile("save/a.txt"));
    EXPECT_EQ(Content("save/a.txt"), "shipped");
    EXPECT_FALSE(DeleteFile("save/a.txt"));
    EXPECT_FALSE(DeleteFile(DataFolder() + "/Save/a.txt"));
    EXPECT_EQ(Content("save/a.txt"), "shipped");
}

TEST_F(FilesTest, SeesFilesThatCameAndWentInAnOldFolder)
{
    PutFile("data/maps/one", "1");
    const std::filesystem::path folder = m_Folder / "data/maps";
    // Sets the folder's own modification time back. Adding or removing an entry sets it to the
    // present again, so the lookups below meet an old time, a fresh one, another old one and a
    // fresh one.
    const auto grow = [&](std::chrono::hours age)
    { std::filesystem::last_write_time(folder, std::filesystem::file_time_type::clock::now() - age); };
    grow(std::chrono::hours(5));
    EXPECT_EQ(Content("MAPS/TWO"), "missing");
    PutFile("data/maps/two", "2");
    EXPECT_EQ(Content("MAPS/TWO"), "2");
    grow(std::chrono::hours(4));
    EXPECT_EQ(Content("MAPS/TWO"), "2");
    std::filesystem::remove(folder / "two");
    EXPECT_EQ(Content("MAPS/TWO"), "missing");
}

TEST_F(FilesTest, AFailedWriteKeepsTheOldFile)
{
    ASSERT_TRUE(WriteFile("save/game", Bytes("old")));
    // A folder stands where the new version would be prepared.
    ASSERT_TRUE(MakeFolder("save/game.new"));
    // The write must fail before save/game is touched; had that file been truncated first, its old
    // content would be lost.
    EXPECT_FALSE(WriteFile("save/game", Bytes("new")));
    EXPECT_EQ(Content("save/game"), "old");
}

TEST_F(FilesTest, TextModeReadsCarriageReturnAndLineFeedAsOne)
{
    PutFile("data/a.txt", "one\r\ntwo\rthree\n\r\n\r");
    char text[64];
    const auto read = [&](const char* mode)
    {
        const FilePointer file = OpenFile("A.TXT", mode);
        return file ? std::string(text, std::fread(text, 1, sizeof text, file.get())) : "missing";
    };
    // Only the pair becomes a single line feed. The lone \r after "two" and the one at the very
    // end of the file stay, so 18 bytes become 16.
    EXPECT_EQ(read("r"), "one\ntwo\rthree\n\n\r");
    EXPECT_EQ(read("rt"), "one\ntwo\rthree\n\n\r");
    EXPECT_EQ(read("rb"), "one\r\ntwo\rthree\n\r\n\r");
}

TEST_F(FilesTest, WildcardsAreStarAndQuestionMarkOnly)
{
    for (const char* name : {"readme", "b.ARF", "A-1-2.arf", "a-1-10.arf", "[x].arf"})
        PutFile(std::string("data/replays/") + name, "");
    const auto list = [](std::string_view pattern) { return Names(ListFolder("Replays", pattern)); };
    // "*.*" also finds "readme", which has no dot. The order compares lower-case letters: "["
    // comes before "a", and "a-1-10" before "A-1-2" because single characters are compared, not
    // numbers.
    EXPECT_THAT(list("*.*"), ElementsAre("[x].arf", "a-1-10.arf", "A-1-2.arf", "b.ARF", "readme"));
    EXPECT_THAT(list("a-1-*.ARF"), ElementsAre("a-1-10.arf", "A-1-2.arf"));
    EXPECT_THAT(list("?.arf"), ElementsAre("b.ARF"));
    // Read as a set of characters, this pattern would look for names that begin with x and find
    // none.
    EXPECT_THAT(list("[x]*"), ElementsAre("[x].arf"));
    EXPECT_THAT(Names(ListFolder("")), ElementsAre());
}

TEST_F(FilesTest, DeletingALinkLeavesWhatItPointsTo)
{
    PutFile("elsewhere/precious", "kept");
    ASSERT_TRUE(MakeFolder("save"));
    ASSERT_EQ(symlink((m_Folder / "elsewhere").c_str(), (PlayerFolder() + "/save/link").c_str()), 0);
    const std::vector<FolderEntry> entries = ListFolder("save");
    ASSERT_EQ(entries.size(), 1u);
    EXPECT_TRUE(entries[0].isLink);
    EXPECT_FALSE(DeleteFile("save"));
    EXPECT_TRUE(DeleteFile("save/link"));
    EXPECT_EQ(Content((m_Folder / "elsewhere/precious").string()), "kept");
}

TEST(FileName, IsSafeOnlyAsOneComponent)
{
    for (const char* name : {"Game 1", "a..b", ".hidden", "\xE9t\xE9"})
        EXPECT_TRUE(IsSafeFileName(name)) << name;
    for (const std::string_view name : {"", ".", "..", "a/b", "a\\b", "*", "a?", "a\nb", "\x7F"})
        EXPECT_FALSE(IsSafeFileName(name)) << name;
    // The explicit length keeps the NUL inside the name; without it the view would end after "a",
    // which is an allowed name.
    EXPECT_FALSE(IsSafeFileName(std::string_view("a\0b", 3)));
}

} // namespace
