/*
 * Sets a few cells in a new MapGrid, runs one pass over it and checks the result. BuildStairLists
 * fills a StairLinks with a bottom and a top for a staircase or ladder, filed by level and joined
 * by a shared link, and it may move a ladder's exit in the grid. MarkOpenings gets only the grid,
 * so its results are read back as cell types.
 */
#include <gtest/gtest.h>

#include "map/Stairs.h"

static void SetType(MapGrid& grid, int x, int y, int z, int type)
{
    grid.SetCellType(x, y, z, type);
}

static size_t CountEnds(const StairLinks& stairs)
{
    size_t count = 0;
    for (const StairTable* table : {&stairs.bottoms, &stairs.tops})
        for (const StairList& list : *table)
            count += list.size();
    return count;
}

TEST(Stairs, JoinTheirEnds)
{
    MapGrid grid;
    for (int step = 0; step < 3; ++step)
        SetType(grid, 10, 20 + step, 2 + 2 * step, CELL_STAIRS_PLUS_Y);
    SetType(grid, 40, 40, 3, CELL_LADDER);
    SetType(grid, 41, 40, 3, CELL_SOLID); // the free side is the next one
    SetType(grid, 40, 40, 7, CELL_LADDER_EXIT);
    StairLinks stairs;
    BuildStairLists(grid, stairs);

    // Two links with two ends each. The steps at y 20 to 22, on levels 2 to 6, give a bottom at y
    // 19 on level 2 and a top at y 23 on level 8.
    ASSERT_EQ(CountEnds(stairs), 4u);
    const StairEnd& bottom = stairs.bottoms[2].at(0);
    const StairEnd& top = stairs.tops[8].at(0);
    EXPECT_EQ(bottom.x, 10);
    EXPECT_EQ(bottom.y, 19);
    EXPECT_EQ(top.y, 23);
    EXPECT_EQ(top.link, bottom.link);
    EXPECT_EQ(top.kind, STAIR_STAIRCASE);

    const StairEnd& foot = stairs.bottoms[3].at(0);
    const StairEnd& roof = stairs.tops[8].at(1);
    EXPECT_EQ(foot.x, 39);
    EXPECT_EQ(roof.x, 40);
    EXPECT_EQ(roof.kind, STAIR_LADDER);
    EXPECT_EQ(roof.link, foot.link);
    EXPECT_NE(roof.link, top.link);
    // The exit has moved to the free side, above the foot, and the cell it left is filled.
    EXPECT_EQ(grid.GetCellType(40, 40, 7), CELL_SOLID);
    EXPECT_EQ(grid.GetCellType(39, 40, 7), CELL_LADDER_EXIT);
}

TEST(Stairs, WithoutASecondEndAreLeftOut)
{
    MapGrid grid;
    SetType(grid, 10, 20, 2, CELL_STAIRS_PLUS_X);
    SetType(grid, 11, 20, 4, CELL_SOLID);          // into a wall
    SetType(grid, 20, 20, 2, CELL_LADDER);         // no exit
    SetType(grid, 129, 30, 2, CELL_STAIRS_PLUS_X); // off the map
    SetType(grid, 0, 40, 2, CELL_STAIRS_PLUS_X);   // from off the map
    SetType(grid, 30, 30, 2, CELL_LADDER);
    SetType(grid, 30, 30, 25, CELL_LADDER_EXIT); // above the highest list
    StairLinks stairs;
    BuildStairLists(grid, stairs);
    EXPECT_EQ(CountEnds(stairs), 0u);
}

TEST(Openings, AreMarkedBetweenWallsButNotAboveStairs)
{
    MapGrid grid;
    // Leaves x to x + width - 1 free between walls as thick as the gap: x 20 and width 2 fill 18,
    // 19, 22 and 23.
    const auto drawGap = [&](int x, int y, int z, int width)
    {
        for (int i = 1; i <= width; ++i)
        {
            SetType(grid, x - i, y, z, CELL_SOLID);
            SetType(grid, x + width - 1 + i, y, z, CELL_SOLID);
        }
    };
    drawGap(20, 20, 3, 2);
    drawGap(40, 20, 3, 1);
    drawGap(60, 20, 9, 2);
    // These stairs are under cell 61 only, yet cell 60 must stay unmarked too.
    SetType(grid, 61, 20, 6, CELL_STAIRS_PLUS_X);
    drawGap(80, 20, 3, 1);
    SetType(grid, 79, 20, 5, CELL_SOLID); // a wall with no room above it
    SetType(grid, 100, 19, 3, CELL_SOLID);
    SetType(grid, 100, 21, 3, CELL_SOLID);
    MarkOpenings(grid);
    EXPECT_EQ(grid.GetCellType(20, 20, 3), CELL_OPENING_X);
    EXPECT_EQ(grid.GetCellType(21, 20, 3), CELL_OPENING_X);
    EXPECT_EQ(grid.GetCellType(40, 20, 3), CELL_OPENING_X);
    EXPECT_EQ(grid.GetCellType(60, 20, 9), CELL_EMPTY);
    EXPECT_EQ(grid.GetCellType(80, 20, 3), CELL_EMPTY);
    EXPECT_EQ(grid.GetCellType(100, 20, 3), CELL_OPENING_Y);
}
