/*
 * Builds quarters of the city from seeds and checks that they can be played in. Build seeds the
 * random numbers, lays out the grid and prepares stairs, openings, screen marks and routes on it.
 * The test then compares maps of equal and different seeds, walks from the squad's entry to a roof
 * in each, counts the deployment points far from the squad, and looks for cars and for room in the
 * light palette.
 */
#include "map/MapBuilder.h"
#include "map/Playfield.h"
#include "map/RouteFinder.h"
#include "map/ScreenMarks.h"
#include "services/Random.h"
#include "support/DisplayFixture.h"
#include "support/NoUnits.h"

#include <cstring>
#include <set>

namespace
{

constexpr const char* LEVEL = "data/levels/uptown residential/";

class CityTest : public DisplayFixture
{
protected:
    CityTest() { MountSampleData(); }

    std::unique_ptr<ZoneMap> Build(uint32_t seed, const char* layout)
    {
        auto map = std::make_unique<ZoneMap>(m_Host);
        // Seeding right before the builder makes the layout depend on the seed alone and not on
        // the maps built earlier in the test.
        SeedGameRand(seed);
        CMapBuilder builder(m_Host);
        EXPECT_TRUE(builder.BuildLevelMap(map->grid, LEVEL, layout, 0));
        EXPECT_FALSE(builder.m_bFailed);
        m_nCars = builder.m_nCars;
        // These steps read the finished grid, and the route finder comes last, when stairs and
        // openings are in place.
        BuildStairLists(map->grid, map->stairs);
        MarkOpenings(map->grid);
        MarkCellsOnScreen(map->grid);
        CRouteFinder(*map).PreCalculateRoute();
        return map;
    }

    NoUnits m_Host;
    int m_nCars = 0;
};

CellPoint FindEntry(const ZoneMap& map)
{
    // The first point of kind 6 counts. A map without one gives a default cell, from which the
    // routes below start.
    for (const DeploymentPoint& point : map.deployment.points)
        if (point.kind == 6)
            return {point.x, point.y, point.level};
    return {};
}

TEST_F(CityTest, EverySeedMakesAQuarterToWalkIn)
{
    const auto map = Build(1, "poshres1.map");
    const auto same = Build(1, "poshres1.map");
    const auto other = Build(2, "poshres1.map");
    const auto equal = [](const ZoneMap& a, const ZoneMap& b)
    { return std::memcmp(a.grid.Cells().data(), b.grid.Cells().data(), a.grid.Cells().size_bytes()) == 0; };
    EXPECT_TRUE(equal(*map, *same));
    EXPECT_FALSE(equal(*map, *other));

    // From the squad's entry up the stairs of some house, over its terrace and up the ladder.
    Route routes[3];
    ZoneMap* const maps[] = {map.get(), same.get(), other.get()};
    for (int i = 0; i < 3; ++i)
    {
        ZoneMap& zone = *maps[i];
        std::set<int> levels;
        // Tries one roof cell after another until a route touches exactly three levels. A column
        // is its x plus its y times MAP_WIDTH, and the levels are cleared for each try so that
        // failed ones leave nothing behind.
        for (int column = 0; column < LEVEL_CELLS && levels.size() != 3; ++column)
        {
            const CellPoint roof = {column % MAP_WIDTH, column / MAP_WIDTH, 14};
            levels.clear();
            if (zone.grid.IsCellFlagged(roof.x, roof.y, roof.z - 1) &&
                CRouteFinder(zone).FindRoute({.start = FindEntry(zone), .goal = roof}, routes[i]))
                for (int point = 0; point < ROUTE_WAYPOINTS && routes[i].WaypointX[point] != -1; ++point)
                    levels.insert(routes[i].WaypointZ[point]);
        }
        EXPECT_EQ(levels, (std::set<int>{2, 8, 14}));
    }
    // Equal seeds must give the same route to the last byte, which also means that the search
    // above stopped at the same roof.
    EXPECT_EQ(std::memcmp(&routes[0], &routes[1], sizeof(Route)), 0);

    // Enough places for everybody far from the squad.
    std::map<int, int> far;
    for (const DeploymentPoint& point : other->deployment.points)
    {
        const CellPoint entry = FindEntry(*other);
        const ScreenPoint place =
            WorldToPlayfield(CellCentre(point.x), CellCentre(point.y), point.level * 16);
        if (DistanceBetweenPoints(
                CellCentre(entry.x), CellCentre(entry.y), CellCentre(point.x), CellCentre(point.y)) > 700 &&
            place.x > 100 && place.x < PLAYFIELD_WIDTH - 100 && place.y > 100 &&
            place.y < PLAYFIELD_DEPTH - 100)
            ++far[point.kind];
    }
    // A kind that was not met is created here with a count of zero, and so fails.
    for (const int kind : {5, 13, 14})
        EXPECT_GE(far[kind], 3) << kind;

    // The map itself is dropped. Only the number of cars, which Build leaves in m_nCars, is
    // wanted.
    Build(3, "cposhres25.map");
    EXPECT_GE(m_nCars, 2);

    // All tiles and, at night, all lights have room.
    CPlayfield playfield(*other);
    ASSERT_TRUE(playfield.LoadTiles("data/graphics/16-bit/levels/uptown residential/GraphicData.til"));
    playfield.BuildBlockIndex();
    playfield.BuildRegionShading(
        {.shadeLevel = 1, .shadeIsWater = true, .shadeHigh = {4, 4, 6}, .shadeLow = {2, 2, 4}});
    EXPECT_LT(playfield.lights.Count(), LightPalette::SIZE * 7 / 8);
}

} // namespace
