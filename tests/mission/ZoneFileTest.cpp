/*
 * Saves a zone's cells, stairs and objective points to its numbered file and reads them back. The
 * fixture sets up the memory arena and holds one map and one list of points, which serve both as
 * the source for writing and as the target of the damaged reads. The file starts with a block of
 * cells of fixed length, so the tests can keep that part and replace just the tail behind it.
 */
#include "mission/level/ZoneFile.h"

#include "Fuzz.h"
#include "platform/Files.h"
#include "services/Memory.h"
#include "support/HeadlessPlatform.h"
#include "support/NoUnits.h"

#include <gtest/gtest.h>

namespace
{

constexpr size_t TAIL = MAP_CELLS * sizeof(MapCell);

class ZoneFile : public HeadlessPlatform
{
protected:
    ZoneFile() { EXPECT_TRUE(MemInit(MEMORY_ARENA_SIZE, MEMORY_ARENA_HEADERS)); }

    // Declared before the map, which is constructed with a reference to it.
    NoUnits m_Host;
    ZoneMap m_Map{m_Host};
    std::vector<ObjectivePoint> m_Points;
};

TEST_F(ZoneFile, AZoneComesBackAsItWasLeft)
{
    // The highest cell of the grid: x and y end at 129 and the level at 25.
    m_Map.grid.SetCellType(129, 129, 25, CELL_GLASS);
    m_Map.stairs.bottoms[3] = {{.x = 4, .y = 5, .link = 6, .kind = STAIR_LADDER, .state = 2, .users = 1}};
    m_Map.stairs.tops[25] = {{.x = 129, .y = 0, .link = 6}, {.x = 1, .y = 2, .link = 7}};
    m_Points = {{.cell = {10, 20, 2}, .type = 1, .used = true}, {.cell = {-1, -1, 2}}};
    ASSERT_TRUE(WriteZoneFile(7, m_Map, m_Points));

    // A fresh map and list, so nothing found below can be left over from writing.
    ZoneMap map(m_Host);
    std::vector<ObjectivePoint> points;
    ASSERT_TRUE(ReadZoneFile(7, map, points));
    EXPECT_EQ(map.grid.GetCellType(129, 129, 25), CELL_GLASS);
    ASSERT_EQ(map.stairs.bottoms[3].size(), 1u);
    const StairEnd& bottom = map.stairs.bottoms[3][0];
    EXPECT_EQ(std::tie(bottom.x, bottom.y, bottom.link, bottom.kind), std::tuple(4, 5, 6, STAIR_LADDER));
    EXPECT_EQ(bottom.state + bottom.users, 0) << "nobody climbs in a zone that is just entered";
    ASSERT_EQ(map.stairs.tops[25].size(), 2u);
    EXPECT_EQ(map.stairs.tops[25][1].link, 7);
    ASSERT_EQ(points.size(), 2u);
    EXPECT_EQ(points[0].cell, (CellPoint{10, 20, 2}));
    EXPECT_EQ(points[0].type, 1);
    EXPECT_FALSE(points[0].used);
    EXPECT_EQ(points[1].cell.x, -1);
}

TEST_F(ZoneFile, AFullDiskIsNotTakenForADamagedMap)
{
    const std::string path = ZoneFilePath(3);
    std::filesystem::create_directory(path); // nothing can be written there
    EXPECT_FALSE(TakeZoneWriteFailure());
    EXPECT_FALSE(WriteZoneFile(3, m_Map, m_Points));
    // Asking takes the failure away, so the second call answers false.
    EXPECT_TRUE(TakeZoneWriteFailure());
    EXPECT_FALSE(TakeZoneWriteFailure());
}

TEST_F(ZoneFile, FilesThatCannotBeTrueChangeNothing)
{
    m_Map.stairs.tops[1] = {{.x = 4, .y = 5, .link = 6}};
    m_Points = {{.cell = {10, 20, 2}}};
    ASSERT_TRUE(WriteZoneFile(0, m_Map, m_Points));
    const std::string path = ZoneFilePath(0);
    const std::vector<uint8_t> file = *Platform::ReadFile(path);
    const std::vector<uint8_t> good(file.begin() + TAIL, file.end());
    // 26 levels with bottoms and tops give 52 counts of 4 bytes, then come one stair, the count of
    // points and one point: 208 + 16 + 4 + 16 = 244.
    ASSERT_EQ(good.size(), 52 * 4 + 16 + 4 + 16u);

    // Whatever stands in the cells is a cell: only what follows them can be wrong.
    const auto isRead = [&](std::vector<uint8_t> tail)
    {
        // Cutting back to the cells drops the previous tail. The temporary stream closes at the
        // end of its statement, so the bytes are in the file before it is read.
        std::filesystem::resize_file(path, TAIL);
        std::ofstream(path, std::ios::binary | std::ios::app)
            .write(reinterpret_cast<const char*>(tail.data()), static_cast<std::streamsize>(tail.size()));
        return ReadZoneFile(0, m_Map, m_Points);
    };
    EXPECT_FALSE(ReadZoneFile(1, m_Map, m_Points)) << "there is no such file";
    EXPECT_FALSE(isRead({}));
    EXPECT_FALSE(isRead({good.begin(), good.end() - 1}));
    // The point and its count are the last 20 bytes, so the count stands at 224. The stair starts
    // at 16, behind the counts for both ends of levels 0 and 1. 16901 is one more than the 130 *
    // 130 cells of a level.
    const size_t points = good.size() - 20;
    struct Case
    {
        size_t position;
        uint32_t number;
    };
    // A count of stairs that no level has room for, a stair and a point beside the map, too many points.
    for (const auto& [position, number] : {Case{0, 16901}, {16, 130}, {points, 151}, {points + 4, 130},
             {points + 8, 0xFFFFFFFF}, {points + 16, 27}})
    {
        std::vector<uint8_t> bad = good;
        for (int i = 0; i < 4; i++)
            bad[position + i] = static_cast<uint8_t>(number >> 8 * i);
        EXPECT_FALSE(isRead(bad)) << position;
    }
    // Checked before the fuzzing, since a changed tail that happens to be valid would be loaded
    // into this map.
    EXPECT_EQ(m_Map.stairs.tops[1].size(), 1u);
    EXPECT_EQ(m_Points.size(), 1u);
    FuzzReader(good, 200, isRead);
    EXPECT_TRUE(isRead(good));
}

} // namespace
