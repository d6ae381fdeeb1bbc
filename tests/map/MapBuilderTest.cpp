/*
 * Writes a small layout file and a small building library, lets the map builder stamp them into a
 * grid, and checks the cells, the counts and what remains after a failure. The fixture sets up the
 * memory arena, the map and both files before a test starts; a test then replaces a file or the
 * set number and builds again with the same builder, whose cached library and counts carry over
 * between calls. The last test feeds damaged copies of both files to the readers.
 */
#include "map/MapBuilder.h"
#include "Fuzz.h"
#include "services/ByteWriter.h"
#include "services/Memory.h"
#include "support/HeadlessPlatform.h"
#include "support/NoUnits.h"

#include <cstring>

namespace
{

std::vector<uint8_t> LayoutFile(const std::vector<uint8_t>& script)
{
    ByteWriter file;
    const auto fill = [&file](int count, int value)
    {
        for (int i = 0; i < count; ++i)
            file.I32(value);
    };
    for (int slot = 0; slot < MAP_SLOTS * MAP_SLOTS; ++slot)
    {
        // Neighbouring slots get building 0 and building 1 in turn, the two ids that LibraryFile
        // defines.
        fill(1, slot % 2);
        fill(15, -1);
        file.U32(1);
    }
    fill(28, -1);
    file.Fill(480);
    fill(45, -1);
    file.Fill(21080);
    fill(1024, -1);
    fill(10 + 256 + 4, -1);
    file.Fill(640);
    fill(26, -1);
    // The length is counted in words of four bytes, so {16, 255, 0, 0} is written as 1. A script
    // must be padded to a multiple of four, or its tail would not be counted.
    file.U32(static_cast<uint32_t>(script.size() / 4));
    file.Bytes(script);
    return file.TakeData();
}

// Two buildings of one column each: a car on the ground, and a removed cell that can be walked on.
std::vector<uint8_t> LibraryFile(const char* magic = "MAPC")
{
    const MapCell cells[] = {{.tile = 5, .work = 9, .object = 1, .type = 1, .kind = 12},
        {.tile = 6, .link = 8, .type = CELL_REMOVED, .walkable = 1}};
    ByteWriter file;
    file.Text(magic);
    file.U32(0);
    file.U32(2);
    file.U32(2);
    for (int id = 0; id < 2; ++id)
    {
        std::array<int32_t, 304> values{};
        values[0] = id;
        values[100] = values[200] = 1;
        // Building 0 takes the first cell and building 1 the second. The two ones after it make
        // level 1 both the lowest and the highest of the column, which is why the tests look at z
        // = 1.
        values[300] = id;
        values[301] = values[302] = 1;
        for (const int32_t value : values)
            file.I32(value);
    }
    // Cells have the same layout in memory as in files, so their bytes can be copied as they are.
    std::vector<uint8_t> bytes(sizeof cells);
    std::memcpy(bytes.data(), cells, sizeof cells);
    file.Bytes(bytes);
    return file.TakeData();
}

class MapBuilderTest : public HeadlessPlatform
{
protected:
    MapBuilderTest()
    {
        EXPECT_TRUE(MemInit(MEMORY_ARENA_SIZE, MEMORY_ARENA_HEADERS));
        // The map is held by pointer so that it can be made here, after MemInit; a plain member
        // would be constructed before this body runs.
        m_Map = std::make_unique<ZoneMap>(m_Host);
        Put("a.map", LayoutFile({16, 255, 0, 0}));
        Put("MegaTileData.til", LibraryFile());
    }
    void Put(const std::string& name, const std::vector<uint8_t>& bytes) const
    {
        PutFile("data/town/" + name, bytes);
    }
    bool Build(int set = 0) { return m_Builder.BuildLevelMap(m_Map->grid, "town/", "a.map", set); }
    bool IsEmpty() const
    {
        return std::ranges::all_of(
            m_Map->grid.Cells(), [](const MapCell& cell) { return cell.type == 0 && cell.tile == 0; });
    }

    NoUnits m_Host;
    std::unique_ptr<ZoneMap> m_Map;
    CMapBuilder m_Builder{m_Host};
};

TEST_F(MapBuilderTest, StampsBuildingsIntoTheirSlots)
{
    ASSERT_TRUE(Build());
    const MapCell& car = m_Map->grid.At(60, 60, 1);
    EXPECT_EQ(car.tile, 5);
    // The library has 9 here, but the work value is not carried over to the map.
    EXPECT_EQ(car.work, 0);
    EXPECT_TRUE(car.object);
    const MapCell& removed = m_Map->grid.At(60, 70, 1);
    EXPECT_EQ(removed.type, CELL_EMPTY);
    EXPECT_TRUE(removed.walkable);

    // Nobody would ever see the car in the corner of the map.
    EXPECT_EQ(m_Map->grid.At(0, 0, 1).tile, 5);
    EXPECT_FALSE(m_Map->grid.At(0, 0, 1).object);
    const int cars = m_Builder.m_nCars;
    EXPECT_GT(cars, 0);

    // The library is read once for a set, and counts start anew for each map.
    Put("MegaTileData.til", LibraryFile("JUNK"));
    EXPECT_TRUE(Build());
    EXPECT_EQ(m_Builder.m_nCars, cars);
    // Another set forces a read, which meets the junk. The failure empties the map and also drops
    // the cached library, so going back to set 0 must read the file again.
    EXPECT_FALSE(Build(1));
    EXPECT_TRUE(IsEmpty());
    EXPECT_FALSE(Build(0)); // nothing is left of the first set
}

TEST_F(MapBuilderTest, CountsTheSpecialCellsOfOneLevel)
{
    constexpr int MAYA = 17;
    m_Host.levelType = MAYA;
    ASSERT_TRUE(Build());
    const int inOneZone = m_Host.specialCells;
    EXPECT_GT(inOneZone, 0);
    ASSERT_TRUE(Build());
    EXPECT_EQ(m_Host.specialCells, 2 * inOneZone);

    // The host holds the number, but the running total belongs to the builder: a second map adds
    // to it, while a new builder starts from zero.
    CMapBuilder nextLevel(m_Host);
    ASSERT_TRUE(nextLevel.BuildLevelMap(m_Map->grid, "town/", "a.map", 0));
    EXPECT_EQ(m_Host.specialCells, inOneZone);
}

TEST_F(MapBuilderTest, FailedBuildsLeaveAnEmptyMap)
{
    ASSERT_TRUE(Build());
    Put("a.map", LayoutFile({5, 6, 1, 1, 0, 0, 0, 255})); // never ends
    EXPECT_FALSE(Build());
    // The good build before this matters: without it the map would be empty anyway, and a failure
    // that left old cells behind would go unnoticed.
    EXPECT_TRUE(IsEmpty());
    EXPECT_FALSE(m_Builder.BuildLevelMap(m_Map->grid, "town/", "missing.map", 0));
}

TEST(MapFilesTest, DamagedFilesAreReadSafely)
{
    FuzzReader(LayoutFile({16, 255, 0, 0}), 1500,
        [](const std::vector<uint8_t>& bytes)
        {
            MapLayout layout;
            if (!ReadMapLayout(bytes, layout))
                return;
            SlotPlan plan(layout);
            BuilderScript(layout.script, plan).RunBuilderScript();
        });
    FuzzReader(LibraryFile(), 3000,
        [](const std::vector<uint8_t>& bytes)
        {
            BuildingLibrary library;
            if (ReadBuildingLibrary(bytes, library) != LibraryResult::OK)
                return;
            // What the reader accepts must be usable without further checks. A column with first
            // cell 1 and levels 1 to 1 reads index 1 + 1 - 1 = 1, which has to be below the number
            // of cells. A column whose lowest level is above its highest reads nothing.
            for (const Building& building : library.buildings)
                for (const BuildingColumn& column : building.columns)
                    for (int z = column.lowest; z <= column.highest; ++z)
                        EXPECT_LT(column.firstCell + z - column.lowest, library.cells.size());
        });
}

} // namespace
