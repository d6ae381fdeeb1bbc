/*
 * Checks the basic parts of the map against fixed numbers: the eight-byte cell, the grid and its
 * answers beyond the edges, the occupancy columns, the plane geometry and the rotation matrices.
 * Each test makes its own data, so none depends on what another left behind.
 */
#include <cstring>
#include <gtest/gtest.h>

#include "map/Geometry.h"
#include "map/MapGrid.h"
#include "map/Occupancy.h"
#include "map/Rotation.h"

TEST(MapCell, LiesInMemoryAsInFiles)
{
    // Fields are packed from the lowest bit up. The first two bytes form 0x9721, whose low ten
    // bits are tile 0x321 and whose upper six are link 0x25. Then 0x96, binary 10010110, gives
    // passage 2, item 1, object 0, deployment 1, carried 0 and clearance 2.
    const uint8_t bytes[8] = {0x21, 0x97, 0x34, 0x12, 0x96, 0xaa, 7, 9};
    MapCell cell;
    std::memcpy(&cell, bytes, sizeof cell);
    EXPECT_EQ(cell.tile, 0x321);
    EXPECT_EQ(cell.link, 0x25);
    EXPECT_EQ(cell.work, 0x1234);
    EXPECT_EQ(cell.passage, 2);
    EXPECT_EQ(cell.item, 1);
    EXPECT_EQ(cell.object, 0);
    EXPECT_EQ(cell.deployment, 1);
    EXPECT_EQ(cell.carried, 0);
    EXPECT_EQ(cell.clearance, 2);
    EXPECT_EQ(cell.type, 0x2a);
    EXPECT_EQ(cell.walkable, 1);
    EXPECT_EQ(cell.kind, 7);
    EXPECT_EQ(cell.light, 9);
}

TEST(MapGrid, AnswersOutsideTheMap)
{
    MapGrid grid;
    EXPECT_EQ(grid.GetCellType(5, 5, -1), CELL_SOLID);
    EXPECT_EQ(grid.GetCellType(5, 5, 26), CELL_EMPTY);
    EXPECT_EQ(grid.GetCellType(-1, 5, 3), CELL_SOLID);
    // Beyond the sides the answer is solid whatever the height, although this point also lies
    // above the map.
    EXPECT_EQ(grid.GetCellType(5, 130, 40), CELL_SOLID);
    for (const auto& [x, y, z] :
        {CellPoint{130, 5, 3}, CellPoint{5, -1, 3}, CellPoint{5, 5, 26}, CellPoint{5, 5, -1}})
    {
        grid.SetCellType(x, y, z, 1);
        grid.SetCellPassage(x, y, z, 1);
        grid.SetCellFlag(x, y, z, true);
        EXPECT_FALSE(grid.IsCellFlagged(x, y, z));
        EXPECT_FALSE(grid.CellFitsSize(x, y, z, 1));
    }
    // A write with a bad index could land in some other cell, so the whole grid is searched for
    // traces.
    for (const MapCell& cell : grid.Cells())
        ASSERT_EQ(cell.type + cell.walkable + cell.passage, 0);
    grid.SetCellFlag(5, 0, 3, true);
    EXPECT_FALSE(grid.IsCellFlagged(5, 0, 3));
}

TEST(MapGrid, KeepsTheOtherFieldsAndTheEditingRule)
{
    MapGrid grid;
    grid.SetCellFlag(5, 5, 3, true);
    grid.SetCellType(5, 5, 3, CELL_LADDER_EXIT);
    // Passage has two bits, so 6 is stored as 6 & 3 = 2 and must not spill into the fields beside
    // it.
    grid.SetCellPassage(5, 5, 3, 6);
    EXPECT_EQ(grid.At(5, 5, 3).passage, 2);
    EXPECT_TRUE(grid.IsCellFlagged(5, 5, 3));
    EXPECT_EQ(grid.GetCellType(5, 5, 3), CELL_LADDER_EXIT);
    EXPECT_EQ(grid.GetCellType(5, 5, 3, true), CELL_EMPTY);

    grid.editable = false;
    grid.SetCellType(5, 5, 3, CELL_SOLID);
    grid.SetCellPassage(5, 5, 3, 1);
    // The lock covers the type and the passage; a flag can still be changed.
    grid.SetCellFlag(5, 5, 3, false);
    EXPECT_EQ(grid.GetCellType(5, 5, 3), CELL_LADDER_EXIT);
    EXPECT_EQ(grid.At(5, 5, 3).passage, 2);
    EXPECT_FALSE(grid.IsCellFlagged(5, 5, 3));
}

TEST(Occupancy, TakesThreeUnitsAndKeepsTheWater)
{
    OccupancyGrid grid;
    grid.Edit(10, 10)->waterLevel = 4;
    for (uint16_t slot = 700; slot < 704; ++slot)
        grid.Enter(9, 9, 2, {.slot = slot, .height = 48});
    grid.Enter(127, 128, 5, {.slot = 9});
    // A cell has room for three occupants, so slot 703 is dropped.
    EXPECT_EQ(grid.At(10, 10).count, 3);
    EXPECT_EQ(grid.At(10, 10).occupants[2].slot, 702);
    EXPECT_EQ(grid.At(129, 129).count, 1);
    EXPECT_EQ(grid.At(130, 129).count, 0);
    grid.ClearOccupants();
    EXPECT_EQ(grid.At(10, 10).count, 0);
    EXPECT_EQ(grid.At(10, 10).waterLevel, 4);
    EXPECT_EQ(grid.At(11, 10).waterLevel, NO_WATER);
}

TEST(Geometry, HeadingsAndDistances)
{
    EXPECT_EQ(AngleBetweenPoints(0, 0, 0, -5), 0);
    EXPECT_EQ(AngleBetweenPoints(0, 0, 5, 0), 90);
    EXPECT_EQ(AngleBetweenPoints(0, 0, 0, 5), 180);
    EXPECT_EQ(AngleBetweenPoints(0, 0, -5, 0), 270);
    EXPECT_EQ(AngleBetweenPoints(0, 0, 0.001f, -5), 0);
    EXPECT_NEAR(AngleBetweenPoints(0, 0, -5, -5), 315, 0.001);
    // The true distance is 6.26. Cutting the offsets to 3 and 4 first gives 5, while rounding the
    // result gives 6.
    EXPECT_EQ(DistanceBetweenPoints(0, 0, 3.9f, 4.9f), 5);
    EXPECT_EQ(RoundedDistance2D(0, 0, 3.9f, 4.9f), 6);
    float x = 0;
    float y = 0;
    PolarOffset(100, 100, 90, 10, x, y);
    EXPECT_NEAR(x, 110, 0.001);
    EXPECT_NEAR(y, 100, 0.001);
}

TEST(Geometry, MapsTheWorldToThePicture)
{
    // x is 100 - 40 + 32 and y is (100 + 40) / 2.
    EXPECT_EQ(WorldToIso(100, 40).x, 92);
    EXPECT_EQ(WorldToIso(100, 40).y, 70);
    EXPECT_EQ(IsoToWorld(92, 70).x, 100);
    EXPECT_EQ(IsoToWorld(92, 70).y, 40);
    EXPECT_EQ(WorldToIso(3, 0).y, 1);
    // (0 - 0 + 32 + 1280, 1302 / 2 - 640) is the first row that counts.
    EXPECT_TRUE(IsOnPlayfield({651, 651, 0}));
    EXPECT_FALSE(IsOnPlayfield({651, 651, 1}));
    EXPECT_FALSE(IsOnPlayfieldBelowTop({651, 651, 0}));
}

TEST(Rotation, TurnsAboutTheAxesInOrder)
{
    // A quarter turn about x takes y to z, one about z takes x to y.
    const Matrix3 zx = BuildRotationMatrix(90, 0, 90, ROTATION_ZXY);
    const Matrix3 xz = BuildRotationMatrix(90, 0, 90, ROTATION_XZY);
    // The order reads like a matrix product, so the rightmost turn acts first: in ZXY the x turn
    // comes before the z turn, in XZY after it.
    EXPECT_NEAR(zx.rows[2][1], 1, 0.001);  // y to z, which stays
    EXPECT_NEAR(xz.rows[0][1], -1, 0.001); // y to -x, which stays
}
