/*
 * Draws small maps from rows of letters, runs the route finder on them and compares the waypoints
 * with the letters they should fall on. Stairs, ladders and extra floor go in before Prepare,
 * which marks the floor that can be reached from the start letter and the room on it. The table
 * covers the shapes of ways and the modes; the single tests cover occupants, doors, bad requests,
 * limits on length and search, flooding, and the storing and trimming of routes.
 */
#include <gmock/gmock.h>
#include <string>

#include "support/SmallMap.h"

// The letters of the waypoints, with their level where it is not the ground's.
static std::string Waypoints(const SmallMap& small, const Route& route)
{
    std::string text;
    for (int i = 0; i < ROUTE_WAYPOINTS && route.WaypointX[i] != -1; ++i)
    {
        const CellPoint cell{route.WaypointX[i], route.WaypointY[i], route.WaypointZ[i]};
        // Stays when a waypoint lies on no letter, so a turn in an unexpected place shows up in
        // the compared text.
        char found = '?';
        for (const auto& [letter, place] : small.letters)
            if (place == cell)
                found = letter;
        text += found;
    }
    return text;
}

struct RouteCase
{
    const char* name;
    std::vector<std::string_view> ground;
    std::vector<std::string_view> upstairs; // at level 8
    RouteMode mode;
    const char* waypoints; // empty: no route
};

class RouteTable : public testing::TestWithParam<RouteCase>
{
};

// A staircase that rises three cells towards +x from the letter 'u' to the letter 'o' six levels above.
static void BuildStaircase(SmallMap& small)
{
    const CellPoint foot = small.letters.at('u');
    // Each step is two levels higher than the one before: the stairs lie at levels 2, 4 and 6,
    // with solid cells from level 2 up to the stair beneath the later ones. Level 7, the floor of
    // the upper storey, is cleared above them to leave room for the climb.
    for (int step = 0; step < 3; ++step)
    {
        const int x = foot.x + 1 + step;
        small.Set(x, foot.y, 7, CELL_EMPTY);
        for (int z = 2; z < 2 + 2 * step; ++z)
            small.Set(x, foot.y, z, CELL_SOLID);
        small.Set(x, foot.y, 2 + 2 * step, CELL_STAIRS_PLUS_X);
    }
}

// A ladder on the cell towards -x of the letter 'l', up to the letter 't'.
static void BuildLadder(SmallMap& small)
{
    const CellPoint top = small.letters.at('t');
    // The ladder stands right below 't', and its exit takes the place of the floor cell at level 7
    // on which 't' stands.
    small.Set(top.x, top.y, 2, CELL_LADDER);
    small.Set(top.x, top.y, 7, CELL_LADDER_EXIT);
}

TEST_P(RouteTable, LeadsThroughTheExpectedCells)
{
    const RouteCase& c = GetParam();
    SmallMap small(c.ground);
    small.Draw(c.upstairs, 8);
    if (small.letters.contains('u'))
        BuildStaircase(small);
    if (small.letters.contains('t'))
        BuildLadder(small);
    // Has to come last, because it works from the finished map; stairs added later would be
    // unknown to the search.
    small.Prepare('S');

    CRouteFinder finder(small.map);
    Route route;
    const RouteRequest request{.start = small.letters['S'], .goal = small.letters['G'], .mode = c.mode};
    EXPECT_EQ(finder.FindRoute(request, route), *c.waypoints != 0);
    EXPECT_EQ(Waypoints(small, route), c.waypoints);
    EXPECT_EQ(route.State, *c.waypoints != 0 ? ROUTE_READY : ROUTE_EMPTY);

    // The same search on the same map gives the same route, whatever was searched before.
    Route again;
    // The way back is searched in between to leave other values in the finder. The route is then
    // reset, so that the comparison starts from the same blank state as the first search.
    finder.FindRoute({.start = request.goal, .goal = request.start}, again);
    again = Route();
    finder.FindRoute(request, again);
    EXPECT_EQ(again, route);
}

// Some rows differ in one thing: OneLevelOnly is the map of Stairs with a mode that may not climb,
// and StairsDown swaps the two ends, so "uo" becomes "ou". EndsBeforeTheLadder has its goal
// upstairs, but its mode ends the route at 'b', the cell beside the foot of the ladder. GoogleTest
// accepts letters and digits in the names of rows and wants them unique.
INSTANTIATE_TEST_SUITE_P(Small, RouteTable,
    testing::Values(RouteCase{"Corridor", {"S........G"}, {}, WALKS_EVERYWHERE, "G"},
        RouteCase{"Corner", {"S...a", "####.", "####.", "####G"}, {}, WALKS_EVERYWHERE, "aG"},
        RouteCase{"CornerFromTheStart", {"S...a", "####.", "####.", "####G"}, {}, WALKS_ON_LEVEL, "aG"},
        RouteCase{"RoundAPost", {"#####", "S.#.G", ".a.b.", "#####"}, {}, WALKS_EVERYWHERE, "abG"},
        RouteCase{"EitherWayRound", {"a.S", ".#.", "G.b"}, {}, WALKS_EVERYWHERE, "bG"}, // never the other one
        RouteCase{"Blocked", {"S..#..G"}, {}, WALKS_EVERYWHERE, ""},
        RouteCase{"NotThatMode", {"S.....G"}, {}, WALKS_NOWHERE, ""},
        RouteCase{"Stairs", {"S.u....", "......."}, {"      o", "      G"}, WALKS_EVERYWHERE, "uoG"},
        RouteCase{"StairsDown", {"G.u....", "......."}, {"      o", "      S"}, WALKS_EVERYWHERE, "ouG"},
        RouteCase{"OneLevelOnly", {"S.u....", "......."}, {"      o", "      G"}, WALKS_ON_LEVEL, ""},
        RouteCase{"Ladder", {"  .l..S"}, {"G.t"}, WALKS_EVERYWHERE, "ltG"},
        RouteCase{"EndsBeforeTheLadder", {"  .lb", "  ##.", "   Sa"}, {"G.t"}, WALKS_TO_LADDER, "ab"}),
    [](const auto& row) { return std::string(row.param.name); });

TEST(RouteFinder, GoesRoundAUnitButNotRoundTheMover)
{
    SmallMap small({"...a...", "S.....G", "......."});
    small.Prepare('S');
    const CellPoint unit{SmallMap::LEFT + 3, SmallMap::TOP + 1, SmallMap::GROUND};
    // Cut to eight bits, 300 would become 44, the mover's own slot, and the unit would be
    // overlooked.
    small.PutUnit(300, unit); // a slot beyond eight bits
    small.PutUnit(44, small.letters['S']);

    CRouteFinder finder(small.map);
    RouteRequest request{.start = small.letters['S'], .goal = small.letters['G'], .moverSlot = 44};
    Route route;
    ASSERT_TRUE(finder.FindRoute(request, route));
    EXPECT_EQ(Waypoints(small, route), "G");

    // Occupants are ignored unless the request asks for them, which is why the first route went
    // straight through the unit.
    request.checkOccupants = true;
    ASSERT_TRUE(finder.FindRoute(request, route));
    EXPECT_GT(Waypoints(small, route).size(), 1u);
    EXPECT_TRUE(finder.CanStand(unit.x, unit.y, unit.z, 1, 4)) << "whoever is there now";

    // Now slot 44, still on the start cell, is no longer the mover itself and blocks it.
    request.moverSlot = 300;
    EXPECT_FALSE(finder.FindRoute(request, route)) << "somebody else stands on the start";
}

TEST(RouteFinder, SeesADoorCloseAndOpen)
{
    SmallMap small({"S.#.G", "..#..", "..d.."});
    small.Prepare('S');
    const CellPoint door = small.letters['d'];
    CRouteFinder finder(small.map);
    const RouteRequest request{.start = small.letters['S'], .goal = small.letters['G']};
    Route route;
    EXPECT_TRUE(finder.FindRoute(request, route));
    // A door is shut through the passage of the floor cell below it. Nothing is prepared again
    // afterwards, so the finder has to read the grid anew for each search.
    small.map.grid.SetCellPassage(door.x, door.y, door.z - 1, 0);
    EXPECT_FALSE(finder.FindRoute(request, route));
    small.map.grid.SetCellPassage(door.x, door.y, door.z - 1, 1);
    EXPECT_TRUE(finder.FindRoute(request, route));
    // A search that may look at too few cells gives up.
    EXPECT_FALSE(finder.FindRoute({.start = request.start, .goal = request.goal, .maximumQueue = 15}, route));
}

TEST(RouteFinder, RejectsEndsThatAreNoPlaceToStand)
{
    SmallMap small({"S.#", "..."});
    small.Prepare('S');
    CRouteFinder finder(small.map);
    const CellPoint start = small.letters['S'];
    for (const CellPoint& goal : {CellPoint{0, 0, 2}, CellPoint{-1, 60, 2}, CellPoint{60, 130, 2},
             CellPoint{start.x, start.y, 0}, CellPoint{start.x, start.y, 27}, CellPoint{start.x, start.y, 26},
             small.letters['#'], CellPoint{start.x + 9, start.y, 2}})
    {
        Route route;
        // A mark to show that a rejected request leaves the caller's route as it was.
        route.Length = 7;
        EXPECT_FALSE(finder.FindRoute({.start = start, .goal = goal}, route));
        EXPECT_EQ(route.Length, 7);
    }
    // A goal above a cell of air that counts as open lies one level lower.
    small.Set(start.x + 1, start.y, 2, CELL_OPEN);
    Route route;
    EXPECT_TRUE(finder.FindRoute({.start = start, .goal = {start.x + 1, start.y, 3}}, route));
    EXPECT_EQ(route.GoalZ, 2);
}

TEST(RouteFinder, KeepsTheWaypointsNearestTheStartOfAnEndlessWay)
{
    std::vector<CellPoint> waypoints;
    for (int i = 0; i < 200; ++i)
        waypoints.push_back({i % 130, i, 2});
    Route route;
    StoreRoute({1, 1, 2}, waypoints.back(), waypoints, 200, route);
    EXPECT_EQ(route.WaypointY[0], 0);
    EXPECT_EQ(route.WaypointY[149], 149);
    // 200 waypoints do not fit. Numbers 0 to 149 are kept and the goal moves back to the last of
    // them, so the route ends where its waypoints end and not at the cell asked for.
    EXPECT_EQ(route.GoalY, 149);
}

TEST(RouteFinder, ClimbsStairsButStopsBeforeTheLadderBehindThem)
{
    StairLinks stairs;
    stairs.bottoms[2].push_back({.x = 5, .y = 5, .link = 0, .kind = STAIR_STAIRCASE});
    stairs.bottoms[8].push_back({.x = 12, .y = 5, .link = 1, .kind = STAIR_LADDER});
    Route route;
    StoreRoute(
        {1, 5, 2}, {20, 5, 14}, {{5, 5, 2}, {9, 5, 8}, {12, 5, 8}, {11, 5, 14}, {20, 5, 14}}, 30, route);
    // The way climbs the staircase from (5, 5, 2) to (9, 5, 8) and then reaches a ladder at (12,
    // 5, 8). Trimming keeps the waypoints up to the top of the stairs and makes the foot of the
    // ladder the new goal, without a waypoint of its own.
    TrimRouteAtStairLink(route, stairs);
    EXPECT_EQ(route.WaypointX[1], 9);
    EXPECT_EQ(route.WaypointX[2], -1);
    EXPECT_EQ(route.GoalX, 12);
}

// Callers drop a route that starts where it ends.
TEST(RouteFinder, SendsAUnitToItsOwnCell)
{
    SmallMap small({"S."});
    small.Prepare('S');
    CRouteFinder finder(small.map);
    Route route;
    ASSERT_TRUE(finder.FindRoute({.start = small.letters['S'], .goal = small.letters['S']}, route));
    EXPECT_EQ(Waypoints(small, route), "S");
    EXPECT_NE(route.StartX, route.GoalX);
}

TEST(RouteFinder, FloodsWhatAUnitReachesInSomeSteps)
{
    SmallMap small({"S....."});
    small.Prepare('S');
    const CellPoint start = small.letters['S'];
    CRouteFinder finder(small.map);
    const std::vector<ReachedCell> two = finder.FloodReachable({.start = start, .generations = 2});
    // The result holds the cells where the flood stands at the end, not those it passed: after two
    // steps along the corridor that is one cell, still waiting to go on.
    ASSERT_EQ(two.size(), 1u);
    EXPECT_EQ(two[0].cell, (CellPoint{start.x + 2, start.y, start.z}));
    EXPECT_EQ(two[0].kind, REACHED_WAITING);
    EXPECT_EQ(two[0].heading, 90);
    // The corridor ends after five steps, so a limit of 20 is not reached and the flood reports a
    // dead end.
    const std::vector<ReachedCell> all = finder.FloodReachable({.start = start, .generations = 20});
    ASSERT_EQ(all.size(), 1u);
    EXPECT_EQ(all[0].kind, REACHED_END);
    EXPECT_TRUE(finder.FloodReachable({.start = start, .stop = start, .generations = 2}).empty());
    EXPECT_TRUE(finder.FloodReachable({.start = {200, 0, 0}, .generations = 2}).empty());
}

TEST(PreCalculateRoute, MarksReachedFloorAndItsRoom)
{
    SmallMap small({"S.#.", "..#."});
    small.Prepare('S');
    const MapGrid& grid = small.map.grid;
    const int x = SmallMap::LEFT;
    const int y = SmallMap::TOP;
    EXPECT_TRUE(grid.IsCellFlagged(x + 1, y + 1, 1));
    EXPECT_FALSE(grid.IsCellFlagged(x + 3, y, 1)) << "nobody gets behind the wall";
    // Clearance tells how many further cells are free towards +x and +y. The start has a free
    // square of two by two and gets 1; its right neighbour touches the wall and gets 0. A unit of
    // size 2 thus fits on the first but not on the second row, which has no floor after it.
    EXPECT_EQ(grid.At(x, y, 1).clearance, 1);
    EXPECT_EQ(grid.At(x + 1, y, 1).clearance, 0);
    EXPECT_TRUE(grid.CellFitsSize(x, y, 1, 2));
    EXPECT_FALSE(grid.CellFitsSize(x, y + 1, 1, 2));
}

// Far more floor than one level holds.
TEST(PreCalculateRoute, FillsEveryStoreyFromOneEntry)
{
    SmallMap small({"S"});
    for (int floor = 1; floor <= 21; floor += 5)
        for (int column = 0; column < LEVEL_CELLS; ++column)
            small.Set(column % MAP_WIDTH, column / MAP_WIDTH, floor, CELL_SOLID);
    // Each ladder leads to the floor five levels up, and the top floor needs none. The ladders
    // stand at x = 61, 66, 71 and 76, so that one does not begin in the column where the last one
    // ended.
    for (int floor = 1; floor < 21; floor += 5)
    {
        small.Set(60 + floor, 60, floor + 1, CELL_LADDER);
        small.Set(60 + floor, 60, floor + 5, CELL_LADDER_EXIT);
    }
    small.Prepare('S');
    for (int floor = 1; floor <= 21; floor += 5)
    {
        int count = 0;
        for (int column = 0; column < LEVEL_CELLS; ++column)
            count += small.map.grid.IsCellFlagged(column % MAP_WIDTH, column / MAP_WIDTH, floor);
        EXPECT_GT(count, 5000) << floor;
    }
}

TEST(DeploymentPoints, AreSortedByKindAndLimited)
{
    SmallMap small({});
    for (int i = 0; i < 500; ++i)
    {
        MapCell& cell = *small.map.grid.Edit(i % 100, 20 + i / 100, 3);
        cell.deployment = 1;
        cell.kind = i % 2 == 0 ? 5 : 1;
    }
    DeploymentPointTable table;
    table.Collect(small.map.grid);
    ASSERT_EQ(table.points.size(), 400u);
    EXPECT_EQ(table.points[0].kind, 1);
    EXPECT_EQ(table.points[0].x, 1);
    // Half of the 500 points are of kind 1. Sorting them all and then cutting at 400 would leave
    // kind 1 up to index 249, so kind 5 at index 200 rules that out. The first 400 found hold 200
    // of each kind, and within a kind they keep the order of the grid.
    EXPECT_EQ(table.points[200].kind, 5);
    EXPECT_EQ(table.points[200].x, 0);
}

TEST(RouteFinder, WalksOnTheLowestAndTheHighestLevel)
{
    // Units stand on the cell below them. At level 26 the floor is level 25, the highest the grid
    // stores, so looking up the unit's own cell goes beyond the grid and must still count as free.
    for (const int level : {1, 26})
    {
        SmallMap small({});
        small.Draw({"S..a", "###.", "###G"}, level);
        CRouteFinder finder(small.map);
        Route route;
        EXPECT_TRUE(finder.FindRoute({.start = small.letters['S'], .goal = small.letters['G']}, route))
            << level;
    }
}

// The start is the foot of a staircase, and the way to the goal is as long as the climb would be.
TEST(RouteFinder, TakesNoStairThatTheSearchDidNotUse)
{
    SmallMap small(
        {"S.......", "........", "........", "........", "........", "........", "........", ".......G"});
    const CellPoint foot = small.letters['S'];
    for (int step = 0; step < 3; ++step)
        small.Set(foot.x - 1 - step, foot.y, 2 + 2 * step, CELL_STAIRS_MINUS_X);
    BuildStairLists(small.map.grid, small.map.stairs);
    // Makes sure that the staircase is known to the finder; if it were not, the route would avoid
    // it for the wrong reason.
    ASSERT_EQ(small.map.stairs.tops[8].size(), 1u);
    CRouteFinder finder(small.map);
    Route route;
    ASSERT_TRUE(finder.FindRoute({.start = foot, .goal = small.letters['G']}, route));
    EXPECT_EQ(Waypoints(small, route), "G");
}

TEST(RouteFinder, GivesUpOnWaysOfMoreThanAThousandCells)
{
    for (const int width : {10, 20})
    {
        // Lanes joined at their left and right ends by turns.
        SmallMap small({});
        constexpr int LANES = 60;
        // Even rows are full lanes and odd rows hold one cell, at the right end after rows 0, 4, 8
        // and at the left end after rows 2, 6, 10. This makes one winding way of 60 * 10 + 59 =
        // 659 cells, or 1259 with lanes of 20, which is too long.
        for (int row = 0; row < 2 * LANES - 1; ++row)
            for (int x = 0; x < width; ++x)
                if (row % 2 == 0 || x == (row % 4 == 1 ? width - 1 : 0))
                    small.Set(42 + x, 5 + row, 1, CELL_SOLID);
        CRouteFinder finder(small.map);
        Route route;
        const RouteRequest request{.start = {42, 5 + 2 * LANES - 2, 2}, .goal = {42, 5, 2}};
        EXPECT_EQ(finder.FindRoute(request, route), width == 10);
    }
}
