/*
 * Writes an mpdata.ini, loads it and checks the lists in g_MultiplayerLocations, which is indexed
 * by kind of game.
 */
#include "services/MultiplayerLocations.h"

#include "IniWriter.h"
#include "support/HeadlessPlatform.h"

namespace
{

class MultiplayerLocationsTest : public HeadlessPlatform
{
protected:
    void Load(const std::string& text) const
    {
        const auto bytes = WriteIniFile(text);
        PutFile("data/data/misc data/mpdata.ini", bytes);
        LoadMultiplayerLocations();
    }
};

TEST_F(MultiplayerLocationsTest, MapsThatWereNeverFinishedLeaveNoGap)
{
    // The first section serves two kinds, 2 and 5. Of the four maps announced, naval yard is left
    // out, the fourth is not given, and Crane moves up to index 1; its key MAP3 works without the
    // zero. The 40 letters of the name are cut to 31.
    Load("[CAPTUREFLAG FPM TEAMS4]\nNUMLOCATIONS = 1\nLOCATION01 = \"DOCKS\"\n"
         "[ARENA]\nNUMLOCATIONS = -3\n"
         "[DOCKS]\nLOCATIONNAME = \"" +
         std::string(40, 'n') +
         "\"\nLOCATIONDIR = \"docks\"\nNUMMAPS = 4\n"
         "MAP01 = \"Quay\", \"quay.map\"\nMAP02 = \"naval yard\", \"yard.map\"\nMAP3 = \"Crane\", "
         "\"crane.map\"\n");
    for (const int kind : {2, 5})
    {
        ASSERT_EQ(g_MultiplayerLocations[kind].size(), 1u);
        const MpLocation& docks = g_MultiplayerLocations[kind][0];
        EXPECT_EQ(docks.name.size(), 31u);
        EXPECT_EQ(docks.folder, "docks");
        ASSERT_EQ(docks.maps.size(), 2u);
        EXPECT_EQ(docks.maps[1].name, "Crane");
        EXPECT_EQ(docks.maps[1].file, "crane.map");
    }
    EXPECT_TRUE(g_MultiplayerLocations[11].empty());
}

TEST_F(MultiplayerLocationsTest, WithoutTheFileThereAreNone)
{
    Load("[ARENA]\nNUMLOCATIONS = 1\nLOCATION01 = \"X\"\n");
    EXPECT_EQ(g_MultiplayerLocations[11].size(), 1u);
    // A reload must clear the lists of the first load even when there is no file to read.
    std::filesystem::remove_all(m_Folder / "data");
    LoadMultiplayerLocations();
    EXPECT_TRUE(g_MultiplayerLocations[11].empty());
}

} // namespace
