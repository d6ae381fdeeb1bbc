#include "mission/units/UnaskedPlaces.h"

#include "map/RoutePath.h"
#include "map/ZoneMap.h"
#include "mission/level/Cars.h"
#include "mission/level/DoorTable.h"
#include "mission/level/SwitchRules.h"
#include "mission/location/Location.h"
#include "mission/units/ClosedPlaces.h"
#include "mission/weapons/LaidThings.h"

#include <algorithm>
#include <cstdlib>

bool MayComeUnasked(const CellPoint& cell)
{
    constexpr TypeSet CARRIES_OFF{CELL_WAY_OUT, CELL_MOVING_FLOOR};
    return !CARRIES_OFF.Has(g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z - 1)) &&
           !g_lpCars->IsOnRails(cell) && !g_lpDoors->IsInReachOfMachine(cell) &&
           !g_lpDoors->IsOnBouldersWay(cell) && !WouldSetOffMine(cell) &&
           std::ranges::count(FindSwitchesToAvoid(), cell) == 0;
}

std::vector<ReachedCell> FindPlacesAround(const CellPoint& cell, int steps)
{
    std::vector<ReachedCell> places = g_lpLocation->m_pRouteFinder->FloodReachable(
        {.start = cell, .generations = steps, .openFloors = true});
    // No way ends on the outermost cells.
    std::erase_if(places, [](const ReachedCell& reached)
        { return !MayComeUnasked(reached.cell) || !IsOnPlayfield(FloorCentre(reached.cell)); });
    return places;
}

static bool IsOnRails(const CellPoint& cell)
{
    return g_lpCars->IsOnRails(cell);
}

static bool IsOnRailsOrAtMine(const CellPoint& cell)
{
    return IsOnRails(cell) || WouldSetOffMine(cell);
}

// Whoever has just laid one gets away from it, and whoever is sent to one gets there.
static void CloseMines(ClosedPlaces& mines, const RouteRequest& request)
{
    const auto leadsTo = [](const CellPoint& place, const CellPoint& end)
    {
        return std::abs(place.x - end.x) <= 1 && std::abs(place.y - end.y) <= 1 && place.z == end.z &&
               WouldSetOffMine(end);
    };
    for (const CellPoint& place : FindPlacesAtMines())
        if (!leadsTo(place, request.start) && !leadsTo(place, request.goal))
            mines.Close(place);
}

bool FindSoldiersRoute(RouteRequest request, Route& route)
{
    request.shuns = IsOnRails;
    CRouteFinder& finder = *g_lpLocation->m_pRouteFinder;
    ClosedPlaces switches(g_lpZoneMap->grid);
    for (const CellPoint& place : FindSwitchesToAvoid())
        if (place != request.start && place != request.goal)
            switches.Close(place);
    ClosedPlaces mines(g_lpZoneMap->grid);
    CloseMines(mines, request);
    if (finder.FindRoute(request, route))
        return true;
    if (mines.Count() != 0)
    {
        mines.Open();
        if (finder.FindRoute(request, route))
            return true;
    }
    // Whoever only looks for a way round others can as well wait for them.
    if (switches.Count() == 0 || request.checkOccupants)
        return false;
    switches.Open();
    return finder.FindRoute(request, route);
}

bool IsDangerousDetour(const CellPoint& from, const Route& detour, const Route& present, int waypoint)
{
    const auto cells = std::ranges::count_if(CellsOnWay(from, detour), IsOnRailsOrAtMine);
    return cells > 0 && !IsOnRailsOrAtMine(from) &&
           cells > std::ranges::count_if(CellsOnWay(from, present, waypoint), IsOnRailsOrAtMine);
}
