/*
 * Checks on small maps drawn as rows of text how places are found: cover behind walls, cells under
 * the open sky, clear ground for objects and random spots for drops. Each test builds its own map,
 * changes single cells where needed and compares the answers with cells worked out by hand. The
 * limits are tried as well: starts outside the map, a count of zero, and boxes that reach over the
 * edge.
 */
#include "mission/units/Placement.h"
#include "mission/location/PlayfieldCells.h"
#include "mission/location/WallPoints.h"
#include "services/Random.h"

#include "support/SmallMap.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{

// The height at which units stand; the floor that carries them is at GROUND - 1.
constexpr int GROUND = SmallMap::GROUND;

// The rows are views of one and the same text, which has to outlive them. The callers pass
// literals.
std::vector<std::string_view> Meadow(std::string_view row, size_t rows)
{
    return std::vector(rows, row);
}

TEST(WallPoints, LieAtTheEndsAndBehindTheMiddleOfWalls)
{
    // Rows follow each other towards growing y. An enemy at {0, -10} is therefore beyond the wall
    // drawn above S, and one at {0, 10} is on the open side.
    struct
    {
        std::vector<std::string_view> rows; // S is the place that is looked at
        CellPoint enemy;                    // as seen from S
        // Under ".####.." the place S has the wall's right end diagonally before it and is hidden
        // from {10, -10}. The left end is two columns away, so from {-10, -10} it doesn't count.
        bool hides;
    } const cases[] = {
        {{".......", ".......", "...#...", "...S...", "......."}, {0, -10}, true},
        {{".......", ".......", "...#...", "...S...", "......."}, {0, 10}, false},
        {{".......", ".......", "...#...", "...S...", "......."}, {10, -10}, false},
        // A long wall hides only at its ends, and only from the corner there.
        {{".......", ".......", "..###..", "...S...", "......."}, {0, -10}, false},
        {{".......", ".......", "..###..", "...S...", "......."}, {-10, -10}, true},
        {{".......", ".......", ".####..", "...S...", "......."}, {10, -10}, true},
        {{".......", ".......", ".####..", "...S...", "......."}, {-10, -10}, false},
        {{".......", ".......", ".......", ".......", "...S..."}, {0, -10}, false},
    };
    for (const auto& [rows, enemy, hides] : cases)
    {
        SmallMap small(rows);
        small.Prepare('S');
        WallPoints points;
        // Has to come before any question, since FindPointsTowards answers from the points
        // collected here.
        points.FindWallPoints(small.map.grid);
        const CellPoint place = small.letters['S'];
        // The unit stands where no place leads it closer.
        const CellPoint unit{place.x, place.y, GROUND};
        const std::vector<CellPoint> found =
            points.FindPointsTowards(unit, {place.x + enemy.x, place.y + enemy.y, GROUND}, 100);
        // Exactly one is asked for, so a place that hides must not be listed twice either.
        EXPECT_EQ(std::ranges::count(found, place) == 1, hides)
            << rows[2] << " from " << enemy.x << ", " << enemy.y;
    }
}

// The unit's own distance sets a bound. From y 88 it may go to the place at y 88, with the enemy
// at y 86; from y 89 that place would bring it closer to him and is left out.
TEST(WallPoints, AreAllKeptAndTheNearestToTheEnemyComeFirst)
{
    // Posts on the whole map: more than a thousand places.
    SmallMap small({});
    // Posts stand where x and y are both multiples of 3, from 42 to 87. That makes 16 by 16 posts
    // with four sides each, or 1024 places.
    for (int y = 40; y < 90; ++y)
        for (int x = 40; x < 90; ++x)
        {
            small.Set(x, y, GROUND - 1, CELL_SOLID);
            small.map.grid.SetCellFlag(x, y, GROUND - 1, true);
            for (int z = GROUND; z < GROUND + 4 && x % 3 == 0 && y % 3 == 0; ++z)
                small.Set(x, y, z, CELL_SOLID);
        }
    WallPoints points;
    points.FindWallPoints(small.map.grid);
    // The post at 87, 81 stands between the enemy at y 80 and the place at y 82, and the post at
    // 87, 84 does the same for y 85. They are 2 and 5 cells from him, so they come in this order.
    EXPECT_THAT(points.FindPointsTowards({88, 82, GROUND}, {87, 80, GROUND}, 2),
        ElementsAre(CellPoint{87, 82, GROUND}, CellPoint{87, 85, GROUND}));
    // One of the last places that the search comes to.
    EXPECT_THAT(points.FindPointsTowards({88, 88, GROUND}, {87, 86, GROUND}, 1),
        ElementsAre(CellPoint{87, 88, GROUND}));
    // Nobody runs towards the enemy to hide.
    EXPECT_THAT(points.FindPointsTowards({88, 89, GROUND}, {87, 86, GROUND}, 1),
        testing::Not(testing::Contains(CellPoint{87, 88, GROUND})));
    // The last argument is the most places wanted, and none wanted gives none.
    EXPECT_TRUE(points.FindPointsTowards({88, 82, GROUND}, {87, 80, GROUND}, 0).empty());
    EXPECT_TRUE(points.FindPointsTowards({88, 82, 40}, {87, 80, 40}, 10).empty());
}

TEST(PlayfieldCells, WhatStandsInFrontHidesTheSky)
{
    const SmallMap open(Meadow("..........", 10));
    EXPECT_TRUE(IsCellOpenToSky(open.map.grid, 56, 56, GROUND));
    EXPECT_FALSE(IsCellOpenToSky(open.map.grid, 56, 56, GROUND - 1)); // the floor itself

    // The view goes up along the diagonal of growing x and y. One step away a wall hides the sky
    // at heights 0 and 3 but not at 4; two steps away it does so at 2 but not at 1. What stands
    // beside or behind doesn't matter.
    const struct
    {
        CellPoint wall; // from the cell
        bool open;
    } cases[] = {{{0, 0, 9}, false}, {{1, 1, 0}, false}, {{1, 1, 3}, false}, {{1, 1, 4}, true},
        {{2, 2, 1}, true}, {{2, 2, 2}, false}, {{1, 0, 0}, true}, {{-1, -1, 0}, true}};
    for (const auto& [wall, isOpen] : cases)
    {
        // A new map for each case, so that the walls don't add up.
        SmallMap small(Meadow("..........", 10));
        small.Set(56 + wall.x, 56 + wall.y, GROUND + wall.z, CELL_SOLID);
        EXPECT_EQ(IsCellOpenToSky(small.map.grid, 56, 56, GROUND), isOpen)
            << wall.x << ' ' << wall.y << ' ' << wall.z;
    }
}

// A meadow of 20 by 20 cells from (55, 55) on.
struct PlacementMap : SmallMap
{
    PlacementMap() : SmallMap(Meadow("....................", 20)) { Prepare('.'); }
};

TEST(Placement, ObjectsFindRoomInWideningSquares)
{
    PlacementMap small;
    ZoneMap& map = small.map;
    // The start itself is the first square. With 1 it is the only one tried, so the block set next
    // leaves no answer, and 2 adds the cells around it.
    EXPECT_EQ(FindClearSpot(map, {60, 60, GROUND}, 1, 2), (CellPoint{60, 60, GROUND}));
    small.Set(60, 60, GROUND, CELL_SOLID);
    EXPECT_EQ(FindClearSpot(map, {60, 60, GROUND}, 1, 2), std::nullopt);
    // The places up to 2 cells before the block are hidden by it or reach it.
    EXPECT_EQ(FindClearSpot(map, {60, 60, GROUND}, 2, 2), (CellPoint{61, 59, GROUND}));
    EXPECT_EQ(FindClearSpot(map, {-1, -1, -1}, 9, 2), std::nullopt);
    EXPECT_EQ(FindClearSpot(map, {129, 129, GROUND}, 3, 2), std::nullopt);

    small.PutUnit(7, {70, 70, GROUND});
    // The last argument decides whether units count. The unit at 70, 70 lies inside the area asked
    // for at 69, 69.
    EXPECT_TRUE(IsAreaClear(map, 2, 69, 69, GROUND, false));
    EXPECT_FALSE(IsAreaClear(map, 2, 69, 69, GROUND, true));
}

TEST(Placement, RandomCellsStayOnTheMap)
{
    PlacementMap small;
    SeedGameRand(5);
    // The meadow begins at x 55, which cells drawn around x 2 don't reach. Any answer in these 200
    // draws would be a floor that isn't there.
    for (int i = 0; i < 200; ++i)
        if (const std::optional<CellPoint> cell = PickRandomCellNear(small.map.grid, 2, 127, 20))
            FAIL() << "a floor at " << cell->x << ", " << cell->y;
    for (int i = 0; i < 50; ++i)
    {
        // Close to the meadow's corner at 74, 74, so part of the cells around it have no floor.
        const std::optional<CellPoint> spot = FindDropSpot(small.map, 73, 73, 1);
        ASSERT_TRUE(spot);
        EXPECT_TRUE(IsAreaClear(small.map, 1, spot->x, spot->y, spot->z, true));
    }
    EXPECT_EQ(FindDropSpot(small.map, 20, 100, 1), std::nullopt);
}

TEST(Placement, BoxesKeepToTheMap)
{
    SmallMap small({});
    // The box would reach over x 128, below y 0 and above z 24. Only what lies within these bounds
    // is replaced, and the rest still reads as empty.
    ReplaceCellTypeInBox(small.map.grid, {127, -3, 24}, 9, 9, 9, CELL_EMPTY, 104);
    EXPECT_EQ(small.map.grid.GetCellType(128, 0, 24), 104);
    EXPECT_EQ(small.map.grid.GetCellType(129, 0, 24), CELL_EMPTY);
    EXPECT_EQ(small.map.grid.GetCellType(128, 0, 25), CELL_EMPTY);
}

} // namespace
