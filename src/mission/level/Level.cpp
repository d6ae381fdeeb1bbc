/*
 * Builds the zones of a mission's place and leaves each in its own file. LoadLevel notes the
 * random state and the maps played so far, draws the loose items, chooses the zones and then sends
 * them one by one through the same builder, map and route finder. Each zone gets its objective
 * points, stairs, openings and routes before it is written, since the next one is built into the
 * same grid. A step that fails ends the load with false. While a level exists, g_lpLevel leads to
 * it.
 */
#include "mission/level/Level.h"
#include "mission/level/LevelVariables.h"

#include "devices/DirectInput.h"
#include "display/ClipRect.h"
#include "display/DirectDraw.h"
#include "display/LoadingBar.h"
#include "map/MapBuilder.h"
#include "map/RouteFinder.h"
#include "services/GameFlags.h"
#include "services/IniFile.h"
#include "services/Pacing.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>
#include <memory>

CLevel* g_lpLevel = nullptr;

namespace
{

constexpr int CARS_NEEDED = 2;
// Up to 51 builds are made, the first and 50 more.
constexpr int MAX_REBUILDS = 50;

// Nobody lives in a map that is being built.
struct BuildingHost : MapHost
{
    WorldPoint GetSpritePosition(int /*slot*/) const override { return {}; }
};

void ShowLoadingScreen()
{
    g_lpDirectDraw->SetMode(800, 600);
    SetClipRect(0, 0, 799, 599);
    g_lpDirectDraw->ClearSurface(PRIMARY_SURFACE);
    g_lpDirectDraw->ClearSurface(BACK_BUFFER);
    if (g_pDirectInput)
        g_pDirectInput->SetCursorSprite(nullptr);
    ShowLoadingPicture("Data/Graphics/16-bit/loading/loadingNoBar.spr");
    StartLoadingBar(15);
    SetLoadingBarTarget(100);
}

// The squad enters at a point of its own, or else where a neighbouring zone would lead in.
bool HasEntry(const ZoneMap& map)
{
    return std::ranges::any_of(map.deployment.points, [](const DeploymentPoint& point)
               { return point.kind == POINT_ENTRY || point.kind >= POINT_FIRST_LINK; }) ||
           std::ranges::any_of(map.grid.Cells(), [](const MapCell& cell)
               { return cell.object && cell.kind >= FIRST_ENTRY_CODE && cell.kind <= LAST_ENTRY_CODE; });
}

// Somebody can stand at a level when the cell below it is filled and the four levels from it
// upwards are empty: at level 4 that is a filled cell at 3 and empty ones at 4 to 7. The place
// must also lie within the playfield's margins on the screen.
bool CanStandAt(const MapGrid& grid, int x, int y, int level)
{
    if (!MapGrid::IsInside(x, y, level - 1) || grid.GetCellType(x, y, level - 1) == CELL_EMPTY)
        return false;
    for (int z = level; z < level + 4; z++)
        if (grid.GetCellType(x, y, z) != CELL_EMPTY)
            return false;
    const ScreenPoint place = WorldToPlayfield(x * CELL_SIZE, y * CELL_SIZE, level * LEVEL_HEIGHT);
    return place.x >= 6 && place.x <= 2554 && place.y >= 6 && place.y <= 2219;
}

// Near the middle of the slot.
CellPoint FindStandingCell(const MapGrid& grid, const BuilderPoint& point)
{
    const int middleX = point.x * SLOT_CELLS + 3;
    const int middleY = point.y * SLOT_CELLS + 3;
    // The square grows from one cell to five by five, so a cell nearer the middle wins. Within one
    // square the lowest y, then the lowest x is taken.
    for (int radius = 0; radius <= 2; radius++)
        for (int y = middleY - radius; y <= middleY + radius; y++)
            for (int x = middleX - radius; x <= middleX + radius; x++)
                if (CanStandAt(grid, x, y, point.level))
                    return {x, y, point.level};
    // No cell was found; -1 says so, and the point keeps its place in the list.
    return {-1, -1, point.level};
}

} // namespace

CLevel::CLevel()
{
    g_lpLevel = this;
}

CLevel::~CLevel()
{
    g_lpLevel = nullptr;
}

bool CLevel::LoadLevel(int32_t levelType, int32_t gameType)
{
    // Taken before the first draw, because ChooseZonesAgain seeds with it and repeats the draws in
    // the same order.
    m_nLevelSeed = GetGameRandState();
    m_MapsBefore = g_lpGameState->m_UsedMaps;
    m_HivesBefore = g_lpGameState->m_UsedHives;
    const bool isShown = g_lpDirectDraw && g_nReplayMode == 0;
    if (isShown)
        ShowLoadingScreen();

    SetUpLevelItems(levelType);
    const bool isLoaded = ChooseZones(levelType, gameType) && BuildZones(gameType);

    if (isShown)
    {
        FinishLoadingBar();
        StopLoadingBar();
    }
    return isLoaded;
}

bool CLevel::BuildZones(int32_t gameType)
{
    BuildingHost host;
    host.levelType = m_nLevelType;
    host.missionNumber = g_lpGameState->m_nMission;
    CMapBuilder builder(host);
    const auto map = std::make_unique<ZoneMap>(host);
    CRouteFinder routes(*map);

    for (int zone = 0; zone < static_cast<int>(m_Zones.size()); zone++)
    {
        PumpEvents();
        if (!BuildZone(builder, *map, m_Zones[zone]))
            return false;
        const std::vector<ObjectivePoint> points = FixObjectivePoints(builder, map->grid);
        BuildStairLists(map->grid, map->stairs);
        MarkOpenings(map->grid);
        if (!WriteLocationFile(zone, routes, *map, points))
            return false;
        // Only the zone where the squad starts needs an entry, and only in squad games.
        if (zone == m_nZone && IsSquadGame(gameType) && !HasEntry(*map))
        {
            ReportError("Nobody can enter %s", m_Zones[zone].mapName.c_str());
            return false;
        }
    }

    // Read after the last zone, when the builder has been through all of them.
    if (m_nLevelType == LEVEL_SOUTH_ICE)
        m_aLevelVars[ICE_FIELD_PLATES] = host.switchCells;
    else if (m_nLevelType == LEVEL_MAYA)
        m_aLevelVars[MAYA_DOORS] = host.specialCells;
    return true;
}

bool CLevel::BuildZone(CMapBuilder& builder, ZoneMap& map, const ZoneRecord& zone) const
{
    DebugPrint(("Creating " + m_DataFolders[zone.variant] + zone.mapName + "....\n").c_str());
    // Only a lack of cars is worth another build; a build that fails ends the load at once.
    for (int rebuilds = 0; rebuilds <= MAX_REBUILDS; rebuilds++)
    {
        if (!builder.BuildLevelMap(map.grid, m_DataFolders[zone.variant], zone.mapName, zone.variant))
            return false;
        if (g_lpGameState->m_nMission != MISSION_CARS || builder.m_nCars >= CARS_NEEDED)
            return true;
        DebugPrint("Aborted - No Cars \n");
        PumpEvents();
    }
    return true; // with the cars that it has
}

std::vector<ObjectivePoint> CLevel::FixObjectivePoints(const CMapBuilder& builder, const MapGrid& grid)
{
    std::vector<ObjectivePoint> points;
    for (const BuilderPoint& point : builder.m_points)
        points.push_back({.cell = FindStandingCell(grid, point), .type = point.value});
    return points;
}

bool CLevel::WriteLocationFile(
    int zone, CRouteFinder& routes, const ZoneMap& map, const std::vector<ObjectivePoint>& points)
{
    routes.PreCalculateRoute();
    return WriteZoneFile(zone, map, points);
}

void CLevel::Hash(StateHash& hash) const
{
    hash.Add(m_nLevelType, m_nZone, m_nHive);
    for (const int32_t value : m_aLevelVars)
        hash.Add(value);
}
