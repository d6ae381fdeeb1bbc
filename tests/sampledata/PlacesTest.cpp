/*
 * Builds the maps of a campaign one after another and tests whether a squad on foot could play
 * them, mostly by looking for a route from the first way in to whatever a mission needs. Build
 * makes a fresh map and its list of goals from one map name, and the checks and Render then work
 * on that shared state, so nothing else may run before Build has succeeded. Check leads through
 * the single checks, of which the one for the gate changes the grid for whatever follows. Other
 * tests cover the files, the letters of the plans and how much the drawn maps resemble each other.
 */
#include "Picture.h"
#include "campaign/Campaign.h"
#include "campaign/GameState.h"
#include "campaign/MissionNumber.h"
#include "map/MapBuilder.h"
#include "map/Playfield.h"
#include "map/RouteFinder.h"
#include "map/ScreenMarks.h"
#include "map/SearchMarks.h"
#include "mission/level/Level.h"
#include "mission/location/Exits.h"
#include "mission/units/Placement.h"
#include "places/MapNames.h"
#include "places/Place.h"
#include "services/Random.h"
#include "support/DisplayFixture.h"
#include "support/NoUnits.h"
#include "support/Showcase.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <functional>
#include <map>
#include <numeric>
#include <set>

namespace
{

// What missions need in a kind of place.
struct Needs
{
    // Both ends belong to the range of level types. The first row that fits is taken, and a type
    // without a row, such as 23, gets all zeros.
    int firstType;
    int lastType;
    // The least number of ways in. FindWaysIn gives at most one way when a map has no entry codes,
    // so a 2 here demands such codes.
    int entries;
    // So many goals need clear room near them, and half as many, rounded down, must lie far from
    // each way in: 25 asks for 12.
    int goals;
    int objects;
    // The least number of points of broodKind that can be reached on foot. Anything above zero
    // also makes a map without a way in fail, even where entries is 0.
    int brood;
    int broodKind = POINT_BROOD; // where it waits
};
constexpr Needs NEEDS[] = {
    {0, 0, 1, 0, 0, 8},
    {1, 1, 1, 0, 0, 20},
    {2, 4, 0, 0, 0, 20},
    {5, 13, 2, 25, 10, 20},
    {14, 15, 1, 0, 0, 8, POINT_CIVILIANS},
    {16, 16, 2, 25, 10, 20},
    {17, 17, 1, 0, 0, 8},
    {18, 19, 1, 0, 0, 40}, // a Matriarch's children come one by one
    {20, 22, 1, 0, 0, 8},
    {25, 25, 1, 0, 0, 8},
    {26, 27, 1, 0, 0, 20},
};

// Whoever or whatever is to be found on maps whose names begin like that.
struct Find
{
    // Compared with the start of the file name. The dot in "mind." keeps out longer names that
    // merely begin with the same letters.
    const char* name;
    // CheckFind looks for points of this kind and for cells of floorType, and puts both into one
    // list. The portal is the row that goes by its floor.
    int pointKind;
    int floorType = -1;
};
// A name may have several rows, and each is checked by itself: a map of the "bigtemple" has to
// offer both of its points.
constexpr Find FINDS[] = {
    {"lair", 57},
    {"tetriarch", 62},
    {"portal", -1, 11},
    {"mind.", 63},
    {"mind.", 77},
    {"pantheon", POINT_MATRIARCH},
    {"Mayaend", EXIT_OF_PLACE},
    {"oldman", 58},
    {"oriental3", EXIT_OF_PLACE},
    {"bigtemple", POINT_MATRIARCH},
    {"bigtemple", 80},
    {"WestDoors", EXIT_OF_PLACE},
    {"NorthDoors", EXIT_OF_PLACE},
    {"ufomaya", EXIT_OF_PLACE},
    {"ufosub", EXIT_OF_PLACE},
};
// The floors on which the old weapons lie that wake a Matriarch.
constexpr CellPoint STONES[] = {{47, 20, 15}, {48, 20, 15}, {50, 20, 15}, {51, 20, 15}, {47, 21, 9},
    {48, 21, 9}, {50, 21, 9}, {51, 21, 9}, {49, 23, 9}};

// Whether every map that a mission may ask for is there and has all that missions need. With the variable
// PLACE set to the first data folder of a place, that place alone is drawn anew; with SHOWCASE set to a
// folder, the pictures of its plans are left there.
class PlacesTest : public DisplayFixture, public testing::WithParamInterface<std::string>
{
protected:
    // Runs anew for each test, as GoogleTest makes a fixture for each. The expectations here
    // cannot be ASSERTs, which return and so are not allowed in a constructor.
    PlacesTest()
    {
        const std::filesystem::path data = m_Folder / "data";
        const char* const place = std::getenv("PLACE");
        if (place)
        {
            DataSet set;
            AddPlaces(set, place, true);
            std::string error;
            EXPECT_TRUE(set.WriteTo(data.string(), error)) << error;
            // The archive has to be moved out first, since the folder it was written to is deleted
            // on the next line.
            std::filesystem::rename(data / "data/levels.clt", data / "place.clt");
            std::filesystem::remove_all(data / "data");
        }
        MountSampleData();
        if (place)
        {
            EXPECT_TRUE(MountArchive("place.clt", "SPR"));
        }
    }

    // Gives false if the builder fails. The map is then unfinished and m_Goals still belongs to
    // the map before, so callers have to pass over that name.
    bool Build(const MapName& name)
    {
        // The host must know type and mission before the map and the builder are made from it.
        m_Host.levelType = name.levelType;
        m_Host.missionNumber = name.mission;
        // A new map each time, so that nothing a check did to the last grid is carried over.
        m_pMap = std::make_unique<ZoneMap>(m_Host);
        // The same seed before each map makes the builder's random choices repeat, whatever was
        // built earlier in the run.
        SeedGameRand(1);
        CMapBuilder builder(m_Host);
        if (!builder.BuildLevelMap(m_pMap->grid, "data/levels/" + name.folder + '/', name.file, 0) ||
            builder.m_bFailed)
            return false;
        m_Goals = CLevel::FixObjectivePoints(builder, m_pMap->grid);
        // Before the stairs, openings and routes are worked out, so that these already count the
        // bridges as floor.
        if (name.levelType == LEVEL_MAYA)
            SlideBridgesOut();
        BuildStairLists(m_pMap->grid, m_pMap->stairs);
        MarkOpenings(m_pMap->grid);
        MarkCellsOnScreen(m_pMap->grid);
        CRouteFinder(*m_pMap).PreCalculateRoute();
        return true;
    }

    // Tells just whether there is a route; the route itself is dropped. Start and goal are cells
    // to stand in, one level above the floor.
    bool CanWalk(const CellPoint& from, const CellPoint& to)
    {
        Route route;
        return CRouteFinder(*m_pMap).FindRoute({.start = from, .goal = to}, route);
    }

    void Check(const MapName& name, const Needs& needs);
    std::vector<CellPoint> FindWaysIn(const MapName& name) const;
    void CheckGoals(const std::vector<CellPoint>& entries, const Needs& needs);
    bool HasFixture(const CellPoint& corner) const;
    void CheckBeasts();
    void CheckTeams();
    int MeasureRange(const CellPoint& start) const;
    bool IsHidden(const DeploymentPoint& point) const;
    void CheckWaysOut(const MapName& name, const CellPoint& entry);
    void SlideBridgesOut() const;
    void CheckFind(const CellPoint& entry, const Find& find);
    void CheckPlates(const CellPoint& entry);
    void CheckGate(const CellPoint& entry, int exit);
    ArenaPtr<CPlayfield> Render(const MapName& name, int hour);

    // Declared before m_pMap, which is built on it: members go in reverse order, so the map is
    // gone before its host.
    NoUnits m_Host;
    CGameState m_Game;
    // Null until the first Build, which replaces it for each name.
    std::unique_ptr<ZoneMap> m_pMap;
    // Filled by Build along with the map. CheckGoals leaves goals whose cell.x is -1 out of its
    // count of far ones.
    std::vector<ObjectivePoint> m_Goals;
};

// Somebody holds them there.
void PlacesTest::SlideBridgesOut() const
{
    constexpr int BRIDGE_CODE = 27, ALONG_X = 9, LENGTH = 4;
    const std::span<const MapCell> cells = m_pMap->grid.Cells();
    for (int i = 0; i < MAP_CELLS; i++)
        for (int step = 0; step < LENGTH && cells[i].object && cells[i].kind == BRIDGE_CODE; step++)
        {
            // A bridge runs from its code towards lower coordinates. With link 9 a code at x = 50
            // makes 50, 49, 48 and 47 solid; with another link the same happens along y.
            const bool alongX = cells[i].link == ALONG_X;
            const CellPoint code = MapGrid::PointAt(i);
            m_pMap->grid.SetCellType(
                code.x - (alongX ? step : 0), code.y - (alongX ? 0 : step), code.z, CELL_SOLID);
        }
}

// Collects the cells with entry codes, and falls back on deployment points if there are none. The
// first element matters most, because Check starts its walks there.
std::vector<CellPoint> PlacesTest::FindWaysIn(const MapName& name) const
{
    const MapGrid& grid = m_pMap->grid;
    std::vector<CellPoint> ways;
    for (int i = 0; i < MAP_CELLS; i++)
    {
        const MapCell& cell = grid.Cells()[i];
        if (!cell.object || cell.kind < FIRST_ENTRY_CODE || cell.kind > LAST_ENTRY_CODE)
            continue;
        const CellPoint place = MapGrid::PointAt(i);
        // A blocked entry is reported but still added, so that the other checks go on with it.
        EXPECT_TRUE(
            IsEntrySideClear(grid, {.x = place.x, .y = place.y, .level = place.z, .source = cell.kind}))
            << "no room at " << place.x << ", " << place.y;
        ways.push_back(place);
    }
    // On foot the squad comes by a point, or from the zone before.
    std::vector<int> kinds = {POINT_ENTRY};
    // The order sets what is preferred: the entry point, then the exits, then the arrivals.
    kinds.insert(kinds.end(), name.exits.begin(), name.exits.end());
    kinds.insert(kinds.end(), name.arrivals.begin(), name.arrivals.end());
    // The test for an empty list stands inside both loops, so the first point found ends the
    // search in effect and no second one is added.
    for (const int kind : kinds)
        for (const DeploymentPoint& point : m_pMap->deployment.OfKind(kind))
            if (ways.empty())
                ways.push_back({point.x, point.y, point.level});
    return ways;
}

// Runs the checks on the map that Build has just made. A failed expectation does not stop it, so
// one run shows as many faults of a map as possible.
void PlacesTest::Check(const MapName& name, const Needs& needs)
{
    constexpr int GENERATOR_CODE = 109;
    // Objects of this code are counted over the whole grid: LEVEL_FCP needs exactly four, and in
    // other types even one is a failure.
    const auto generators = std::ranges::count_if(
        m_pMap->grid.Cells(), [](const MapCell& cell) { return cell.object && cell.kind == GENERATOR_CODE; });
    EXPECT_EQ(generators, name.levelType == LEVEL_FCP ? 4 : 0);
    CheckTeams();
    const std::vector<CellPoint> entries = FindWaysIn(name);
    EXPECT_GE(static_cast<int>(entries.size()), needs.entries) << "ways in";
    // What follows uses entries[0], so it has to end here. That is accepted only for types that
    // need no brood.
    if (entries.empty())
    {
        EXPECT_EQ(needs.brood, 0) << "nobody can enter";
        return;
    }
    CheckGoals(entries, needs);
    CheckBeasts();
    CheckWaysOut(name, entries[0]);
    if (name.mission == MISSION_TWO_SWITCHES)
        CheckPlates(entries[0]);

    // Counts the points of a kind to which a route leads from the first way in. CheckGoals has
    // tested that the other ways in are joined to that one.
    const auto reached = [&](int kind)
    {
        const std::span<const DeploymentPoint> points = m_pMap->deployment.OfKind(kind);
        return static_cast<int>(std::ranges::count_if(points,
            [&](const DeploymentPoint& point) {
                return CanWalk(entries[0], {point.x, point.y, point.level});
            }));
    };
    EXPECT_GE(reached(POINT_OBJECT), needs.objects) << "points 8";
    EXPECT_GE(reached(needs.broodKind), needs.brood) << "points " << needs.broodKind;
    // Pods grow at any of them. Only towers may hide a few.
    const std::span<const DeploymentPoint> pods = m_pMap->deployment.OfKind(POINT_OBJECT);
    const auto hidden = std::ranges::count_if(pods, [this](const auto& point) { return IsHidden(point); });
    // At most one in eight may be hidden: of 40 pods 5 pass and 6 fail. Without pods it is 0
    // against 0, which passes.
    EXPECT_LE(hidden * 8, std::ssize(pods)) << hidden << " of " << pods.size() << " pods are hidden";

    EXPECT_TRUE(name.Stem() != "mind" || CanWalk(entries[0], {75, 75, 1})) << "no way to the Mind's snare";
    // There is no break, as several rows may fit one file.
    for (const Find& find : FINDS)
        if (name.file.starts_with(find.name))
            CheckFind(entries[0], find);
    // Comes after the other walks on this map because CheckGate shuts the doors for good. It needs
    // a name with at least two exits, the second being the one behind the gate.
    if (name.file.starts_with("oriental2"))
        CheckGate(entries[0], name.exits[1]);
    if (name.levelType == LEVEL_MONASTERY_INSIDE && name.file == "entrance.map")
    {
        // The list holds floors, and one stands a level higher: for the stone at (47, 20, 15) the
        // walk goes to (47, 20, 16).
        for (const CellPoint& stone : STONES)
            EXPECT_TRUE(CanWalk(entries[0], {stone.x, stone.y, stone.z + 1}))
                << "no way to a stone at " << stone.x << ", " << stone.y;
    }
}

// Needs at least one entry. Distance is measured from each of them, routes to the goals from the
// first alone.
void PlacesTest::CheckGoals(const std::vector<CellPoint>& entries, const Needs& needs)
{
    for (const CellPoint& entry : entries)
    {
        // The first way in need not reach itself. As the others must be reachable from it, its
        // routes can speak for them in the later checks.
        EXPECT_TRUE(entry == entries[0] || CanWalk(entries[0], entry)) << "the ways in lie apart";
        int far = 0;
        // Adds 1 for each goal that is more than 1500 units away, measured flat between the
        // middles of the cells, and whose x is not -1.
        for (const ObjectivePoint& goal : m_Goals)
            far += DistanceBetweenPoints(CellCentre(entry.x), CellCentre(entry.y), CellCentre(goal.cell.x),
                       CellCentre(goal.cell.y)) > 1500 &&
                   goal.cell.x != -1;
        EXPECT_GE(far, needs.goals / 2) << "goals far from " << entry.x << ", " << entry.y;
    }
    int room = 0;
    // A goal without a clear spot nearby is no failure in itself; it just does not count towards
    // the number needed. One that has a spot must be reachable and free of fixtures.
    for (const ObjectivePoint& goal : m_Goals)
        if (const auto spot = FindClearSpot(*m_pMap, goal.cell, 5, 2))
        {
            EXPECT_TRUE(CanWalk(entries[0], *spot)) << "no way to the goal at " << spot->x << ", " << spot->y;
            EXPECT_FALSE(HasFixture(*spot)) << "a sign is in the goal at " << spot->x << ", " << spot->y;
            room++;
        }
    EXPECT_GE(room, needs.goals) << "goals with room around them";
}

// On the ground for a goal. One can walk past most, but what is laid round them looks wrong.
bool PlacesTest::HasFixture(const CellPoint& corner) const
{
    constexpr int SIZE = 2, HEIGHT = 4, HYDRANT = 6, FIRST = 32, LAST = 59; // codes
    // One index runs through a box of 2 by 2 cells and 4 levels, x fastest, then y, then z. For i
    // = 13 that is x + 1, y + 0, z + 3.
    for (int i = 0; i < SIZE * SIZE * HEIGHT; i++)
    {
        const MapCell& cell =
            m_pMap->grid.At(corner.x + i % SIZE, corner.y + i / SIZE % SIZE, corner.z + i / SIZE / SIZE);
        if (cell.object && (cell.kind == HYDRANT || (cell.kind >= FIRST && cell.kind <= LAST)))
            return true;
    }
    return false;
}

// The cells that somebody reaches who fills four of them.
int PlacesTest::MeasureRange(const CellPoint& start) const
{
    // Floods outwards from the start on its own level, without using stairs. The result is 0 if
    // there is no room at the start itself.
    constexpr int WIDTH = 2, HEIGHT = 5;
    const CRouteFinder finder(*m_pMap);
    std::set<std::pair<int, int>> reached;
    std::vector<std::pair<int, int>> open = {{start.x, start.y}};
    while (!open.empty())
    {
        const auto [x, y] = open.back();
        open.pop_back();
        // The order of the tests matters: a cell is recorded last, after it has proved wide and
        // high enough. If it was recorded before, emplace says so and the flood stops there, which
        // is what brings the loop to its end.
        if (!m_pMap->grid.CellFitsSize(x, y, start.z - 1, WIDTH) ||
            !finder.CanStand(x, y, start.z, WIDTH, HEIGHT) || !reached.emplace(x, y).second)
            continue;
        open.insert(open.end(), {{x + 1, y}, {x - 1, y}, {x, y + 1}, {x, y - 1}});
    }
    return static_cast<int>(reached.size());
}

// They wait at all points that are broad enough, and two of three are to get away from there. Some yards are
// cut off by the edge of the picture.
void PlacesTest::CheckBeasts()
{
    // A range of fewer than 100 cells counts as shut in.
    constexpr int GROUND = 2, YARD = 100; // a level, and cells
    int free = 0, shutIn = 0;
    // Points on other levels are given a range of 0, and so drop out together with those that are
    // too narrow to stand on.
    for (const DeploymentPoint& point : m_pMap->deployment.OfKinds(POINT_BEASTS, POINT_BROOD))
        if (const int range = point.level == GROUND ? MeasureRange(point.Cell()) : 0; range > 0)
            (range < YARD ? shutIn : free)++;
    // At most a third may be shut in: 10 of 30 pass, as 20 is not above 20, while 11 of 30 fail
    // with 22 against 19.
    EXPECT_LE(shutIn * 2, free) << shutIn << " of " << free + shutIn << " points for beasts";
}

// Of up to four soldiers, who start in a square.
void PlacesTest::CheckTeams()
{
    // Four kinds of point in a row. Each start is tested for the whole square of 2 by 2 cells,
    // whichever of the kinds it has.
    constexpr int LAST = POINT_TEAM_IN_ORDER + 3, HEIGHT = 4;
    for (const DeploymentPoint& start : m_pMap->deployment.OfKinds(POINT_TEAM_IN_ORDER, LAST))
        EXPECT_TRUE(IsBoxClear(m_pMap->grid, start.x, start.y, start.x + 1, start.y + 1, start.level, HEIGHT))
            << "no room for a team at " << start.x << ", " << start.y;
}

// By something between the middle of its floor and the player, who looks from (1, 1, 1).
bool PlacesTest::IsHidden(const DeploymentPoint& point) const
{
    // Follows the line of sight upwards level by level until the top of the map. Only solid cells
    // hide a point.
    for (int rise = 0; point.level + rise < MAP_LEVELS; rise++)
    {
        // Along (1, 1, 1) a climb shifts x and y by the same distance, here turned from height
        // into cells. Multiplying before dividing keeps the rounding from adding up over the
        // levels.
        const int away = (rise + 1) * LEVEL_HEIGHT / CELL_SIZE;
        if (m_pMap->grid.GetCellType(point.x + away, point.y + away, point.level + rise) == CELL_SOLID)
            return true;
    }
    return false;
}

void PlacesTest::CheckWaysOut(const MapName& name, const CellPoint& entry)
{
    for (const int exit : name.exits)
    {
        const std::span<const DeploymentPoint> points = m_pMap->deployment.OfKind(exit);
        // The first two points must lie side by side along x, the left one first. The size is
        // tested before the elements are read, and isPair in turn guards the read of points[0]
        // below.
        const bool isPair = points.size() > 1 && points[0].y == points[1].y && points[0].x + 1 == points[1].x;
        EXPECT_TRUE(isPair && CanWalk(entry, {points[0].x, points[0].y, points[0].level}))
            << "the way out " << exit;
        // One point in view is enough. all_of is true for an empty list, so an exit without any
        // points fails here too.
        EXPECT_FALSE(std::ranges::all_of(points, [this](const auto& point) { return IsHidden(point); }))
            << "nobody sees the way out " << exit;
    }
    for (const int arrival : name.arrivals)
        EXPECT_EQ(m_pMap->deployment.OfKind(arrival).size(), 1u) << "the way in " << arrival;
}

// Every place found must be reachable, not just one of them, and finding none is a failure as
// well.
void PlacesTest::CheckFind(const CellPoint& entry, const Find& find)
{
    std::vector<CellPoint> places;
    for (const DeploymentPoint& point : m_pMap->deployment.OfKind(find.pointKind))
        places.push_back({point.x, point.y, point.level});
    for (int i = 0; i < MAP_CELLS; i++)
        if (m_pMap->grid.Cells()[i].type == find.floorType)
            places.push_back(CellOfPlace(i));
    EXPECT_FALSE(places.empty()) << find.name;
    // Giants rise from pits: one meets them at the rim.
    constexpr int OF_GIANTS[] = {POINT_MATRIARCH, POINT_TETRARCH, 63};
    // For these kinds a clear spot near the point will do; for others the walk has to end at the
    // very cell.
    const bool isOfGiant = std::ranges::find(OF_GIANTS, find.pointKind) != std::end(OF_GIANTS);
    for (const CellPoint& place : places)
    {
        const std::optional<CellPoint> rim = isOfGiant ? FindClearSpot(*m_pMap, place, 6, 2) : place;
        EXPECT_TRUE(rim && CanWalk(entry, *rim)) << "no way to " << place.x << ", " << place.y;
        if (find.pointKind != EXIT_OF_PLACE)
            continue;
        // The cell must also work as an exit in the game's own lookup, besides being marked as a
        // point.
        EXPECT_EQ(FindExit(m_pMap->grid, place), EXIT_OF_PLACE);
        // The spot must keep 100 pixels from the left and top edges of the picture and stay short
        // of 2460 and 2150 on the other sides.
        const ScreenPoint point = WorldToPlayfield(FloorCentre(place));
        EXPECT_TRUE(point.x > 100 && point.x < 2460 && point.y > 100 && point.y < 2150)
            << "hidden by the edge";
    }
}

// Nobody can be in time for both of two plates alone.
void PlacesTest::CheckPlates(const CellPoint& entry)
{
    // Each raised switch on the map has to show this tile, so a switch of another look is a
    // failure here.
    constexpr int PLATE_TILE = 287;
    std::vector<CellPoint> plates;
    for (int i = 0; i < MAP_CELLS; i++)
        if (const MapCell& cell = m_pMap->grid.Cells()[i]; cell.type == CELL_SWITCH_UP)
        {
            EXPECT_EQ(cell.tile, PLATE_TILE);
            plates.push_back(CellOfPlace(i));
            EXPECT_TRUE(CanWalk(entry, plates.back())) << "no way to a plate";
        }
    // An ASSERT, because the next line reads both elements. It leaves this method alone; Check
    // carries on.
    ASSERT_EQ(plates.size(), 2u);
    // Measured in cells and flat, without regard to level: 18 along x and 24 along y make exactly
    // 30, which passes.
    EXPECT_GE(std::hypot(plates[0].x - plates[1].x, plates[0].y - plates[1].y), 30);
}

// Only four plates open it.
void PlacesTest::CheckGate(const CellPoint& entry, int exit)
{
    // Fills each door four levels high with solid cells and then expects that no route is left.
    // The grid is not restored, so whatever comes later, Render included, works on the changed one
    // until the next Build.
    constexpr int DOOR_CODE = 0, HEIGHT = 4;
    MapGrid& grid = m_pMap->grid;
    for (int i = 0; i < MAP_CELLS; i++)
        if (const MapCell& cell = grid.Cells()[i]; cell.object && cell.kind == DOOR_CODE)
            for (int level = 0; level < HEIGHT; level++)
                grid.SetCellType(
                    MapGrid::PointAt(i).x, MapGrid::PointAt(i).y, MapGrid::PointAt(i).z + level, CELL_SOLID);
    const DeploymentPoint& point = m_pMap->deployment.OfKind(exit)[0];
    EXPECT_FALSE(CanWalk(entry, {point.x, point.y, point.level})) << "a way leads around the gate";
}

// The whole map in the light of that hour. Null, with a failure, for a place without tiles.
ArenaPtr<CPlayfield> PlacesTest::Render(const MapName& name, int hour)
{
    // Clock and mission are set before the zones are chosen.
    m_Game.m_nStrategicClock = hour * HOUR;
    m_Game.m_nMission = 0;
    CLevel level;
    level.ChooseZones(name.levelType, GAME_SINGLE);
    // Finds the zone whose data folder is that of the map, since the tiles and the shading both
    // depend on the zone.
    const auto zone = std::ranges::find_if(level.m_Zones, [&](const ZoneRecord& record)
        { return level.m_DataFolders[record.variant] == "data/levels/" + name.folder + '/'; });
    ArenaPtr<CPlayfield> playfield = MakeArena<CPlayfield>(*m_pMap);
    // The test for the end comes first, as the tile folder is looked up through the zone.
    if (zone == level.m_Zones.end() ||
        !playfield->LoadTiles(level.m_GraphicsFolders[zone->variant] + "GraphicData.til"))
    {
        ADD_FAILURE() << "no tiles";
        return nullptr;
    }
    playfield->BuildBlockIndex();
    playfield->BuildRegionShading(zone->shading);
    playfield->RenderPlayfield();
    // Leaves an eighth of the palette free. Too many lights are reported, yet the picture is still
    // returned.
    EXPECT_LT(playfield->lights.Count(), LightPalette::SIZE * 7 / 8) << "too many lights";
    return playfield;
}

// Runs once for each place, named by its first folder. The maps of the campaign are filtered by
// the folders of that place, of which there may be several.
TEST_P(PlacesTest, HasAllThatMissionsNeed)
{
    const std::string place = GetParam();
    const char* only = std::getenv("PLACE");
    if (only && place != only)
        GTEST_SKIP();
    // Its plans, each once, on a sheet.
    const auto scenery =
        std::ranges::find_if(AllScenery(), [&](const Scenery& one) { return one.folders[0] == place; });
    // Holds whole file contents, so a plan stored under several names is checked once, with the
    // needs of the name that came first.
    std::set<std::vector<uint8_t>> seen;
    std::string missing;
    for (const MapName& name : ListMaps())
    {
        if (std::ranges::none_of(scenery->folders, [&](const char* folder) { return name.folder == folder; }))
            continue;
        SCOPED_TRACE(name.folder + '/' + name.file);
        const DataStreamPtr file = ArchiveOpen("data/levels/" + name.folder + '/' + name.file, "rb");
        // Missing files are gathered and reported together at the end rather than one by one.
        if (!file)
        {
            missing += ' ' + name.file;
            continue;
        }
        if (!seen.insert({file->Bytes().begin(), file->Bytes().end()}).second)
            continue;
        if (!Build(name))
        {
            ADD_FAILURE() << "cannot be built";
            continue;
        }
        // Without a fitting row the default Needs apply, all zeros, but checks that do not depend
        // on them still run.
        const auto needs = std::ranges::find_if(NEEDS, [&](const Needs& row)
            { return name.levelType >= row.firstType && name.levelType <= row.lastType; });
        Check(name, needs == std::end(NEEDS) ? Needs{} : *needs);
        // Each map is drawn at midnight and at noon, after its checks. The pictures keep the full
        // file name, as in "entrance.map-night".
        if (std::getenv("SHOWCASE"))
            for (const int hour : {0, 12})
                if (const auto playfield = Render(name, hour))
                    KeepPicture(std::filesystem::path(name.file).filename().string() +
                                    (hour == 0 ? "-night" : "-day"),
                        playfield->Picture());
    }
    EXPECT_EQ(missing, "");
}

using PlacesList = PlacesTest;
// The alias lets this run once without a parameter, so GetParam cannot be used here. Unlike the
// test by place, it also covers folders that belong to no scenery.
TEST_F(PlacesList, EveryMapOfACampaignIsThere)
{
    std::string missing;
    for (const MapName& name : ListMaps())
        if (!ArchiveOpen("data/levels/" + name.folder + '/' + name.file, "rb"))
            missing += "\n" + name.folder + '/' + name.file;
    EXPECT_EQ(missing, "");
}

// An unknown letter would leave a hole in the map.
TEST_F(PlacesList, EveryLetterOfAPlanStandsForSomething)
{
    // Asks the design of each scenery for each letter its plans use, with all sides and any way
    // allowed, and expects at least one building in return.
    constexpr int ALL_SIDES = 15, ANY_WAY = 19;
    for (const Scenery& scenery : AllScenery())
    {
        std::map<char, std::string> letters;
        // emplace keeps the first entry, so a failure names the first plan in which the letter
        // occurs.
        for (const Plan& plan : scenery.plans)
            for (const char* const row : plan.slots)
            {
                EXPECT_EQ(std::strlen(row), size_t{PLAN_COLUMNS}) << plan.landmark;
                for (const char letter : std::string(row))
                    letters.emplace(
                        letter > LETTER_EXIT && letter <= '4' ? LETTER_EXIT : letter, plan.landmark);
            }
        // A blank needs no design.
        letters.erase(' ');
        for (const auto& [letter, landmark] : letters)
            EXPECT_FALSE(scenery.look.design({.letter = letter, .sides = ALL_SIDES, .code = ANY_WAY})
                             .buildings.empty())
                << '\'' << letter << "' in \"" << landmark << "\" of " << scenery.folders[0];
    }
}

// A sheet of all plans.
template <int SHARE> std::vector<uint16_t> Shrink(const PixelView& picture)
{
    std::vector<uint16_t> small;
    // Makes one pixel of each block of SHARE by SHARE. Rows or columns left over at the far edges,
    // too few for a block, are dropped.
    for (int y = 0; y + SHARE <= picture.height; y += SHARE)
        for (int x = 0; x + SHARE <= picture.width; x += SHARE)
        {
            int red = 0, green = 0, blue = 0;
            // Sums each colour over the block, 64 pixels for a SHARE of 8, and divides afterwards,
            // so rounding down happens once.
            for (int i = 0; i < SHARE * SHARE; i++)
            {
                const Rgb colour = PixelToRgb16(*picture.At(x + i % SHARE, y + i / SHARE));
                red += colour.red;
                green += colour.green;
                blue += colour.blue;
            }
            constexpr int COUNT = SHARE * SHARE;
            small.push_back(Picture::Colour(red / COUNT, green / COUNT, blue / COUNT));
        }
    return small;
}

// At least the rock or land around them.
int CountSame(const std::vector<uint16_t>& one, const std::vector<uint16_t>& other)
{
    // An inner product with equality in place of multiplication: it adds 1 for each position where
    // both agree. The second picture must be at least as long as the first.
    return std::inner_product(one.begin(), one.end(), other.begin(), 0, std::plus(), std::equal_to());
}

using PlacesShowcase = PlacesTest;
TEST_F(PlacesShowcase, NoTwoPlansLookAlike)
{
    if (!std::getenv("SHOWCASE"))
        GTEST_SKIP() << "It takes a minute";
    constexpr int SHARE = 8, ACROSS = 8;
    constexpr int WIDTH = PLAYFIELD_WIDTH / SHARE, DEPTH = PLAYFIELD_DEPTH / SHARE, SIZE = WIDTH * DEPTH;
    std::vector<std::vector<uint16_t>> pictures;
    std::vector<std::string> names;
    // The folder is part of the key because it decides the tiles: the same plan in another folder
    // may look different and is compared as well.
    std::set<std::pair<std::string, std::vector<uint8_t>>> seen;
    for (const MapName& name : ListMaps())
    {
        const std::string path = "data/levels/" + name.folder + '/' + name.file;
        const DataStreamPtr file = ArchiveOpen(path, "rb");
        // The cheap tests stand first and Build last, so that no map is built in vain. A missing
        // file is passed over here, as other tests report it.
        if (!file || name.mission != ANY_MISSION ||
            !seen.insert({name.folder, {file->Bytes().begin(), file->Bytes().end()}}).second || !Build(name))
            continue;
        const auto playfield = Render(name, 12);
        if (!playfield)
            continue;
        // The same plan may lead to other places, or have more posts to fight for, and only these show that.
        std::vector<uint16_t> picture = Shrink<SHARE>(playfield->Picture());
        // Above 97 in 100 equal pixels a picture counts as the same plan and is left out. With the
        // limit of 90 in 100 below, those in between are the ones that fail as too alike.
        if (std::ranges::any_of(
                pictures, [&](const auto& other) { return CountSame(picture, other) > SIZE * 97 / 100; }))
            continue;
        pictures.push_back(std::move(picture));
        names.push_back(path);
    }
    // Rounds up, so that a last row may be partly filled: 17 pictures take (17 + 7) / 8 = 3 rows.
    // Unused room stays zero.
    const int rows = (static_cast<int>(pictures.size()) + ACROSS - 1) / ACROSS;
    std::vector<uint16_t> sheet(static_cast<size_t>(WIDTH) * DEPTH * ACROSS * rows);
    for (size_t i = 0; i < pictures.size(); i++)
    {
        // Copies line by line, since a line of the sheet spans eight pictures. Picture 10 goes to
        // the second row, third column, and so starts DEPTH lines down and 2 * WIDTH pixels in.
        for (int y = 0; y < DEPTH; y++)
            std::copy_n(pictures[i].begin() + y * WIDTH, WIDTH,
                sheet.begin() + (i / ACROSS * DEPTH + y) * WIDTH * ACROSS + i % ACROSS * WIDTH);
        for (size_t other = 0; other < i; other++)
            EXPECT_LT(CountSame(pictures[i], pictures[other]), SIZE * 9 / 10)
                << names[i] << " and " << names[other];
    }
    // The last number is the length of a line in bytes, two for each 16-bit pixel.
    KeepPicture("places", {sheet.data(), WIDTH * ACROSS, DEPTH * rows, WIDTH * ACROSS * 2});
}

// The first folder is what identifies a place here, in the test's parameter and in the variable
// PLACE alike, so the three must go on using the same one.
std::vector<std::string> ListPlaces()
{
    std::vector<std::string> places;
    for (const Scenery& scenery : AllScenery())
        places.emplace_back(scenery.folders[0]);
    return places;
}

INSTANTIATE_TEST_SUITE_P(Sample, PlacesTest, testing::ValuesIn(ListPlaces()),
    [](const testing::TestParamInfo<std::string>& place)
    {
        std::string name = place.param;
        // GoogleTest takes letters, digits and underscores in such names, and wants each to be
        // unique. Folders that differ merely in the signs removed here would clash.
        std::erase_if(name, [](char letter) { return !std::isalnum(letter); });
        return name;
    });

} // namespace
