/*
 * Writes small data sets to disk, mounts the resulting archives and reads the entries back through
 * handles and streams. A DataSet collects entries, aliases and loose files; WriteAndMount turns it
 * into three archives, and Content opens one name and returns its text. Mounted archives are
 * shared state, so the fixture unmounts them at the end of a test. The order of mounting matters,
 * because an archive mounted later hides equal names in earlier ones.
 */
#include "services/Archive.h"

#include "DataSet.h"
#include "Fuzz.h"
#include "platform/Files.h"
#include "support/HeadlessPlatform.h"

using Bytes = std::vector<uint8_t>;

static Bytes ToBytes(std::string_view text)
{
    return {text.begin(), text.end()};
}

class Archive : public HeadlessPlatform
{
protected:
    ~Archive() override { UnmountArchives(); }

    void WriteAndMount(const DataSet& set)
    {
        // An ASSERT here leaves only this helper; the calling test goes on. The order of mounting
        // fixes the indices: sprites 0, text 1, levels 2.
        std::string error;
        ASSERT_TRUE(set.WriteTo((m_Folder / "data").string(), error)) << error;
        ASSERT_TRUE(MountArchive("data\\sprites.clt", "SPR"));
        ASSERT_TRUE(MountArchive("data\\text.clt", "TXT"));
        ASSERT_TRUE(MountArchive("data\\levels.clt", "MAP"));
    }

    static std::string Content(std::string_view name, const char* mode = "rb")
    {
        const auto stream = ArchiveOpen(name, mode);
        return stream ? std::string(stream->Text()) : "(missing)";
    }
};

TEST_F(Archive, OpensTheFileThatCountsMost)
{
    // The later of two equal names in one archive wins, and a loose file beats the archives.
    // Letter case and the kind of slash make no difference.
    DataSet set;
    set.Add(DataSet::Archive::Sprites, "data\\a.spr", ToBytes("older"));
    set.Add(DataSet::Archive::Sprites, "data\\a.spr", ToBytes("sprites"));
    set.Add(DataSet::Archive::Sprites, "data\\b.spr", ToBytes("sprites"));
    set.Add(DataSet::Archive::Levels, "DATA/b.spr", ToBytes("levels"));
    set.Add(DataSet::Archive::Levels, "data\\c.spr", ToBytes("levels"));
    set.AddLooseFile("data/c.spr", ToBytes("loose"));
    WriteAndMount(set);

    EXPECT_EQ(Content("Data/A.SPR"), "sprites");
    EXPECT_EQ(Content("data\\b.spr"), "levels");
    EXPECT_EQ(Content("data\\c.spr"), "loose");
    EXPECT_EQ(Content("data\\d.spr"), "(missing)");

    int32_t handle = 0;
    EXPECT_TRUE(ArchiveOpen("data\\c.spr", "rb", &handle));
    EXPECT_EQ(handle, -1);
    EXPECT_TRUE(ArchiveOpen("data\\b.spr", "rb", &handle));
    // Archive index 2 stands from bit 24 upwards, and the low bits are 0 for b.spr, the first
    // entry added to the levels.
    EXPECT_EQ(handle, 2 << 24);
    EXPECT_EQ(ArchiveEntrySize(handle), 6);
}

TEST_F(Archive, UnpacksAndSharesEntries)
{
    const std::string text(50000, 'x');
    DataSet set;
    set.Add(DataSet::Archive::Sprites, "packed", ToBytes(text), true);
    set.AddAlias(DataSet::Archive::Sprites, "alias", "packed");
    WriteAndMount(set);
    EXPECT_EQ(Content("packed"), text);
    EXPECT_EQ(Content("alias"), text);
    EXPECT_EQ(ArchiveFileSize("packed"), 50000);
    EXPECT_EQ(ArchiveFileSize("missing"), -1);
    EXPECT_LT(std::filesystem::file_size(m_Folder / "data/data/sprites.clt"), 2000u);

    DataSet broken;
    broken.AddAlias(DataSet::Archive::Sprites, "alias", "nobody");
    std::string error;
    EXPECT_FALSE(broken.WriteTo((m_Folder / "data").string(), error));
    EXPECT_NE(error.find("nobody"), std::string::npos);
}

TEST_F(Archive, StreamsOfOneArchiveDoNotDisturbEachOther)
{
    DataSet set;
    set.Add(DataSet::Archive::Sprites, "one", ToBytes("0123456789"));
    set.Add(DataSet::Archive::Sprites, "two", ToBytes("abc"));
    WriteAndMount(set);

    int32_t handle = 0;
    const auto one = ArchiveOpen("one", "rb", &handle);
    const auto two = ArchiveOpen("two", "rb");
    char c = 0;
    EXPECT_EQ(ArchiveSeek(*one, handle, 4, SEEK_SET), 0);
    // Reading from two between the seek and the read of one must not move one away from its offset
    // 4.
    EXPECT_EQ(two->Read(&c, 1), 1u);
    EXPECT_EQ(one->Read(&c, 1), 1u);
    EXPECT_EQ(c, '4');
    EXPECT_EQ(ArchiveSeek(*one, handle, -1, SEEK_END), 0);
    EXPECT_FALSE(ArchiveEof(*one, handle));
    EXPECT_EQ(one->Read(&c, 5), 1u);
    EXPECT_EQ(c, '9');
    EXPECT_TRUE(ArchiveEof(*one, handle));
    // The position is 10 here, so going back 11 would land before the start.
    EXPECT_NE(ArchiveSeek(*one, handle, -11, SEEK_CUR), 0);
}

TEST_F(Archive, TextModeBelongsToTheWholeArchive)
{
    DataSet set;
    set.AddText("a.txt", "1\n2\n");
    set.AddText("b.txt", "3\n");
    set.Add(DataSet::Archive::Sprites, "c", ToBytes("4\r\n"));
    WriteAndMount(set);
    EXPECT_EQ(Content("a.txt", "rb"), "1\n2\n");
    EXPECT_EQ(Content("c", "rt"), "4\r\n");

    int32_t handle = 0;
    // The mode of a plain open changes nothing: the text entry above came out with bare line feeds
    // and the sprite entry unchanged. With true as the fourth argument, or through ArchiveReopen,
    // the mode takes effect for the whole archive, so b.txt changes along with a.txt.
    EXPECT_EQ(ArchiveOpen("a.txt", "rb", &handle, true)->Text(), "1\r\n2\r\n");
    EXPECT_EQ(Content("b.txt", "rt"), "3\r\n");
    ArchiveReopen(handle, "rt");
    EXPECT_EQ(Content("b.txt", "rb"), "3\n");
}

TEST_F(Archive, MountsSixteenArchivesAndNothingElse)
{
    PutFile("data/no.clt", "AWAX....");
    EXPECT_FALSE(MountArchive("no.clt", "SPR"));
    EXPECT_FALSE(MountArchive("missing.clt", "SPR"));

    DataSet set;
    set.Add(DataSet::Archive::Sprites, "a", ToBytes("sprites"));
    set.Add(DataSet::Archive::Levels, "a", ToBytes("levels"));
    WriteAndMount(set);
    // Three archives are mounted already, so these 13 fill the sixteen places and the next mount
    // is refused.
    for (int i = 3; i < 16; i++)
        EXPECT_TRUE(MountArchive("data/levels.clt", "MAP"));
    EXPECT_FALSE(MountArchive("data/sprites.clt", "SPR"));
    EXPECT_EQ(Content("a"), "levels");
}

TEST_F(Archive, SurvivesDamagedArchives)
{
    DataSet set;
    set.Add(DataSet::Archive::Sprites, "plain", ToBytes("0123456789"));
    set.Add(DataSet::Archive::Sprites, "packed", ToBytes("0123456789012345678901234567890123456789"), true);
    std::string error;
    ASSERT_TRUE(set.WriteTo((m_Folder / "data").string(), error));
    const auto valid = Platform::ReadFile("data/sprites.clt");
    ASSERT_TRUE(valid);

    // Only the sizes and offsets at the end of the entries, and a directory that is cut short.
    for (const size_t place : {4u, 268u, 272u, 536u, 540u})
    {
        Bytes damaged = *valid;
        // Flipping the last of four little-endian bytes makes the number huge. Place 4 belongs to
        // the header and stops the mount; 268 and 272 lie in the first entry, 536 and 540 in the
        // second, 268 bytes further on.
        damaged[place + 3] ^= 0x7F;
        ASSERT_TRUE(Platform::WriteFile("damaged.clt", damaged));
        const bool mounted = MountArchive("damaged.clt", "SPR");
        EXPECT_EQ(mounted, place != 4);
        EXPECT_EQ(Content(place < 500 ? "plain" : "packed"), "(missing)");
        UnmountArchives();
    }

    FuzzReader(*valid, 200,
        [this](const Bytes& bytes)
        {
            PutFile("player/damaged.clt", bytes);
            MountArchive("damaged.clt", "SPR");
            for (const char* name : {"plain", "packed", ""})
            {
                ArchiveOpen(name, "rb");
                ArchiveFileSize(name);
            }
            // Without this the sixteen places would fill up and later rounds would mount nothing.
            UnmountArchives();
        });
}
