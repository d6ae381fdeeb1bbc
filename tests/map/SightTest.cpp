/*
 * Traces lines through small maps and checks where they end and what stopped them. A trace result
 * counts as true when something blocked the line, so EXPECT_FALSE means a clear view. Two tests
 * draw random lines in bulk, from fixed seeds, and count the failures: one against a closed cage
 * whose answers are known, the other by tracing the same pair of points in both directions. The
 * rest cover corners, the edges of the world, units, special cell types and aiming by angle.
 */
#include <gtest/gtest.h>
#include <random>

#include "support/SmallMap.h"

static WorldPoint Eye(const CellPoint& cell)
{
    WorldPoint point = FloorCentre(cell);
    point.z += 40;
    return point;
}

TEST(Sight, EndsAtAWallBetweenAndNotAtAWallBehind)
{
    SmallMap small({"s.t#.u"});
    const WorldPoint from = Eye(small.letters['s']);
    const WorldPoint seen = Eye(small.letters['t']);
    const WorldPoint hidden = Eye(small.letters['u']);
    // The wall lies right behind this point, and a line that ends before it must not be stopped by
    // it.
    EXPECT_FALSE(TraceLine(small.map, from, seen, NO_SLOT));
    const TraceResult trace = TraceLine(small.map, from, hidden, NO_SLOT);
    EXPECT_EQ(trace.block, TRACE_X);
    EXPECT_EQ(CellOf(trace.end.x), small.letters['#'].x);
    const WorldPoint inside = Eye(small.letters['#']);
    // A line that begins inside a solid cell is blocked at once and has its own result for that.
    EXPECT_EQ(TraceLine(small.map, inside, from, NO_SLOT).block, TRACE_START);
}

// Lines of every direction and slope, most of them through the corners of cells.
TEST(Sight, AMillionLinesEndWhereTheyShould)
{
    SmallMap small({"t"});
    ZoneMap& map = small.map;
    const CellPoint target = small.letters['t'];
    // A cage two cells away, floor and lid included: nothing inside blocks, nothing outside is reached.
    for (int z = target.z - 3; z <= target.z + 3; ++z)
        for (int y = target.y - 3; y <= target.y + 3; ++y)
            for (int x = target.x - 3; x <= target.x + 3; ++x)
            {
                const int distance =
                    std::max({std::abs(x - target.x), std::abs(y - target.y), std::abs(z - target.z)});
                // The cage reaches down to level -1, which cannot be written but answers as solid,
                // so it is closed there too.
                if (z >= 0)
                    small.Set(x, y, z, distance == 3 ? CELL_SOLID : CELL_EMPTY);
            }
    std::minstd_rand random(3);
    const auto choose = [&](int cell, int reach, int size)
    {
        // Places within a cell, as parts of its size: exactly on the face, just beyond it, and
        // close to the next one. The centre is listed twice to be drawn more often. Cell 61 at
        // 0.25 and size 32 gives 61.25 * 32 = 1960.
        static constexpr float PLACES[] = {0, 0.0001f, 0.004f, 0.25f, 0.5f, 0.5f, 0.75f, 0.9999f};
        const int offset = static_cast<int>(random() % (2 * reach + 1)) - reach;
        return (static_cast<float>(cell + offset) + PLACES[random() % std::size(PLACES)]) *
               static_cast<float>(size);
    };
    int missed = 0;
    for (int i = 0; i < 1000000; ++i)
    {
        const WorldPoint from{choose(target.x, 2, 32), choose(target.y, 2, 32), choose(target.z, 1, 16)};
        WorldPoint to{choose(target.x, 2, 32), choose(target.y, 2, 32), choose(target.z, 1, 16)};
        if (i % 2 == 0)
            to.z = from.z;
        missed += TraceLineNoTarget(map, from, to, false).block != TRACE_CLEAR;
        if (i % 4 < 2)
        {
            // At least five cells from the target in x, and so beyond the cage wall three cells
            // away. Such a line has to be blocked, and a clear one counts as missed.
            const WorldPoint outside{
                choose(target.x + 20, 15, 32), choose(target.y, 20, 32), i % 4 == 0 ? from.z : to.z};
            missed += TraceLineNoTarget(map, from, outside, false).block == TRACE_CLEAR;
        }
    }
    EXPECT_EQ(missed, 0);
}

// Whoever shoots at somebody can be shot at: among pillars and beams, with eyes on the faces of cells. The
// same goes for walks over a floor with holes.
TEST(Sight, IsTheSameFromBothEnds)
{
    constexpr int FLOOR = 1;
    SmallMap small({});
    std::minstd_rand random(7);
    const auto choose = [&](int count) { return static_cast<int>(random() % count); };
    const auto column = [&] { return 60 + choose(12); };
    for (int i = 0; i < 400; ++i)
    {
        small.Set(column(), column(), 2 + choose(10), CELL_SOLID);
        // 400 draws over 144 columns leave about nine without floor on average; these are the
        // holes.
        small.Set(column(), column(), FLOOR, CELL_SOLID);
    }
    const auto sees = [&](const WorldPoint& from, const WorldPoint& to)
    { return !TraceLineNoTarget(small.map, from, to, false); };
    // The start is taken by value because its height is replaced by that of the floor.
    const auto walks = [&](WorldPoint from, const WorldPoint& to)
    {
        from.z = FLOOR * LEVEL_HEIGHT;
        return !TraceLine2DSized(small.map, from, to.x, to.y, TRACE_FLOOR, NO_SLOT, false, false, 0);
    };
    int seen = 0;
    int walked = 0;
    int oneWay = 0;
    for (int i = 0; i < 200000; ++i)
    {
        WorldPoint a = FloorCentre({column(), column(), 2 + choose(9)});
        WorldPoint b = FloorCentre({column(), column(), 2 + choose(9)});
        a.z += static_cast<float>(choose(3) * 4);
        if (i % 4 == 0)
            b.z = a.z;
        seen += sees(a, b);
        walked += walks(a, b);
        oneWay += sees(a, b) != sees(b, a) || walks(a, b) != walks(b, a);
    }
    // Without these two checks a trace that blocked everything would pass, since it gives the same
    // answer from both ends.
    EXPECT_GT(seen, 20000);
    EXPECT_GT(walked, 20000);
    EXPECT_EQ(oneWay, 0);
}

TEST(Sight, PassesTheCornerOfAPillar)
{
    SmallMap small({});
    small.Set(60, 61, 5, CELL_SOLID);
    small.Set(60, 61, 6, CELL_SOLID);
    for (const float rise : {0.0f, 10.0f})
    {
        // The line runs through the exact corner where four cells meet. One cell beside it is
        // solid and the other is free, which is enough to pass. The rise of 10 tilts the line but
        // stays within level 5.
        const WorldPoint from = FloorCentre({60, 60, 5});
        WorldPoint to = FloorCentre({61, 61, 5});
        to.z += rise;
        EXPECT_FALSE(TraceLineNoTarget(small.map, from, to, false)) << rise;
        EXPECT_FALSE(TraceLineNoTarget(small.map, to, from, false)) << rise;
    }
}

TEST(Sight, LeavesTheWorldFreely)
{
    SmallMap small({});
    const WorldPoint from{40, 40, 40};
    for (const WorldPoint& to : {WorldPoint{-500, 40, 40}, WorldPoint{40, -500, 40},
             WorldPoint{9000, 9000, 40}, WorldPoint{-70, -70, 90}, WorldPoint{40, 40, 5000}})
    {
        const TraceResult trace = TraceLine(small.map, from, to, NO_SLOT);
        // The grid answers solid beyond its sides, but a line that leaves the map must not stop
        // there; it keeps its full length.
        EXPECT_EQ(trace.block, TRACE_CLEAR);
        EXPECT_EQ(trace.end.x, to.x);
    }
}

TEST(Sight, UnitsBlockByTheirHeight)
{
    SmallMap small({"s.m.t"});
    small.PutUnit(300, small.letters['m']);
    WorldPoint from = FloorCentre(small.letters['s']);
    WorldPoint to = FloorCentre(small.letters['t']);
    const auto trace = [&](float height, int target)
    {
        from.z = to.z = 32 + height;
        return TraceLine(small.map, from, to, target).block;
    };
    EXPECT_EQ(trace(0, NO_SLOT), TRACE_X);
    // The unit is 48 high, so 47 above the floor still hits it and 48 passes over its head.
    EXPECT_EQ(trace(47, NO_SLOT), TRACE_X);
    EXPECT_EQ(trace(48, NO_SLOT), TRACE_CLEAR);
    EXPECT_EQ(trace(0, 300), TRACE_CLEAR);
    // 300 & 255 is 44. A target slot cut to eight bits must not be taken for the unit in the way.
    EXPECT_EQ(trace(0, 300 & 255), TRACE_X);
    // The lambda changed both points, so this line runs at the height of its last call, 0, where
    // the unit would block a trace that looks at units.
    EXPECT_FALSE(TraceLineNoTarget(small.map, from, to, false));
}

TEST(Sight, PassesStairsAndGlassOnTheWayToATarget)
{
    SmallMap small({"s.m.t"});
    const CellPoint between = small.letters['m'];
    const WorldPoint from = FloorCentre(small.letters['s']);
    const WorldPoint to = FloorCentre(small.letters['t']);
    for (const int type : {25, 29, 31, 40, 47})
    {
        small.Set(between.x, between.y, between.z, type);
        // The same cell stops a plain trace and lets the trace towards a target through, so the
        // two calls cannot be exchanged.
        EXPECT_TRUE(TraceLine(small.map, from, to, NO_SLOT)) << type;
        EXPECT_FALSE(TraceLineToTarget(small.map, from, to, true, NO_SLOT)) << type;
    }
    small.Set(between.x, between.y, between.z, CELL_OPENING_X);
    EXPECT_FALSE(TraceLine(small.map, from, to, NO_SLOT));
}

TEST(Sight, AimsByHeadingAndElevation)
{
    SmallMap small({});
    const WorldPoint from{1000, 1000, 100};
    // Heading 90 points to +x and 180 to +y, as in the geometry functions, so 100 units change one
    // coordinate and leave the other.
    const WorldPoint end = TraceLineFrom(small.map, from, 90, 0, 100, NO_SLOT).end;
    EXPECT_NEAR(end.x, 1100, 0.1);
    EXPECT_NEAR(end.y, 1000, 0.1);
    const TraceResult flat = TraceFromAngle(small.map, from, 180, 100, TRACE_SIGHT, NO_SLOT, false);
    EXPECT_NEAR(flat.end.y, 1100, 0.1);
}
