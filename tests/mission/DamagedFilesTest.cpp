/*
 * Spoils four data files of one mission in different ways, lays the spoilt copies into the
 * player's folder and plays the mission to its end. The first start serves only to learn which
 * folder and map the mission uses. The second must still have cultists and must still be won.
 */
#include "services/Archive.h"
#include "services/ByteReader.h"
#include "support/PlayerHost.h"

namespace
{

// Somebody's own files may have faults: what they spoil is missing, and all else is played.
class DamagedFilesTest : public PlayerHost
{
protected:
    using Bytes = std::vector<uint8_t>;

    // Works on a copy of the bytes and stores the result under "player/" with the same path, so
    // the file that was read isn't written to.
    void Change(const std::string& path, const std::function<void(Bytes&)>& change) const
    {
        const DataStreamPtr file = ArchiveOpen(path, "rb");
        ASSERT_TRUE(file) << path;
        Bytes bytes(file->Bytes().begin(), file->Bytes().end());
        change(bytes);
        PutFile("player/" + path, bytes);
    }
    static void Write(Bytes& bytes, size_t place, int32_t value)
    {
        // The lowest byte comes first: 100'000 is written as A0 86 01 00, and -1 as four times FF.
        // A place beyond the end throws instead of writing past it.
        for (int byte = 0; byte < 4; byte++)
            bytes.at(place + byte) = static_cast<uint8_t>(value >> (8 * byte));
    }
};

TEST_F(DamagedFilesTest, AMissionIsPlayedWithOneFaultInEach)
{
    const MissionChoice mission{.levelType = 5, .isFirst = true, .hasBrood = true};
    Start(mission);
    const std::string folder = m_pLevel->m_DataFolders[m_pLevel->Zone().variant];
    const std::string map = folder + m_pLevel->Zone().mapName;
    // The mission is ended before any file changes, so the second start has to read the spoilt
    // ones.
    End();

    const std::string lists = "Data/Animations/Frame Lists/";
    Change(lists + "Male_Human.dat",
        [](Bytes& bytes)
        {
            // After four bytes the lists follow one another, each with its length in front.
            // Skipping all lists up to and including ANIMATION_LOOK_ABOUT leaves the position just
            // behind that list, and its last three bytes are cleared.
            ByteReader file(bytes);
            file.Skip(4);
            for (int list = 0; list <= ANIMATION_LOOK_ABOUT; list++)
                file.Skip(file.U32());
            std::fill_n(bytes.begin() + static_cast<std::ptrdiff_t>(file.Position()) - 3, 3, 0); // no end
        });
    Change(lists + "Faithful.dat", [](Bytes& bytes) { bytes.pop_back(); });
    Change(folder + "MegaTileData.til",
        [](Bytes& bytes)
        {
            // The -1 goes to byte 16 + 400 = 416.
            constexpr size_t HEADER = 16, LOWEST_LEVELS = 400;
            Write(bytes, HEADER + LOWEST_LEVELS, -1);
        });
    Change(map,
        [](Bytes& bytes)
        {
            constexpr size_t SLOT = 68, TOP_OF_PICTURE = 3;
            // The fourth slot begins at byte 3 * 68 = 204, and its first four bytes take the
            // value.
            Write(bytes, TOP_OF_PICTURE * SLOT, 100'000);
        });

    Start(mission);
    // The shortened list of the cultists must not keep them out of the mission.
    EXPECT_TRUE(std::ranges::any_of(Creatures().m_Records, [](const MonsterRecord& creature)
        { return creature.InUse && creature.MonsterType == MONSTER_FAITHFUL; }));
    CarefulPlayer player(*m_pLocation, *m_pNetwork, 10);
    constexpr int LONGEST = 30000;
    // The mission has to end by itself within 30000 turns, and with success.
    EXPECT_NE(PlayOn(player, LONGEST), TICK_GOES_ON);
    EXPECT_TRUE(m_pGame->m_bSuccess);
}

} // namespace
