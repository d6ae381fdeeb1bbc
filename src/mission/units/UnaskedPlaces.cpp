/*
 * Picks out cells to which the game may take somebody by itself, and finds soldiers' routes that
 * keep off switches, mines and rails where another way exists. FindSoldiersRoute closes the
 * switches in the grid of the shared zone map and searches, opens them again if that fails, and
 * then lets LeadRoundMines try a better way. Both that step and IsDangerousDetour weigh two routes
 * by the number of dangerous cells on them.
 */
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
    // The type is that of the cell one level below, which carries whoever stands here.
    constexpr TypeSet CARRIES_OFF{CELL_WAY_OUT, CELL_MOVING_FLOOR};
    return !CARRIES_OFF.Has(g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z - 1)) &&
           !g_lpCars->IsOnRails(cell) && !g_lpDoors->IsInReachOfMachine(cell) &&
           !g_lpDoors->IsOnBouldersWay(cell) && !WouldSetOffMine(cell) &&
           std::ranges::count(FindSwitchesToAvoid(), cell) == 0;
}

// The flood may pass through unsuitable cells; they are dropped only afterwards, as places to stop
// at.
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

// Than the present way does from that waypoint. Whoever stands in it already gets away as he can.
static bool LeadsFartherInto(bool (*danger)(const CellPoint&), const CellPoint& from, const Route& detour,
    const Route& present, int waypoint = 0)
{
    // Only a greater number counts: if the present way has three such cells ahead, a detour with
    // three is accepted and one with four is not.
    const auto cells = std::ranges::count_if(CellsOnWay(from, detour), danger);
    return cells > 0 && !danger(from) &&
           cells > std::ranges::count_if(CellsOnWay(from, present, waypoint), danger);
}

// Where another way does, but not before trains. Whoever has just laid a mine gets away from it, and whoever
// is sent to one gets there.
static void LeadRoundMines(const RouteRequest& request, Route& route)
{
    const std::vector<CellPoint> places = FindPlacesAtMines();
    if (places.empty() || std::ranges::none_of(CellsOnWay(request.start, route), WouldSetOffMine))
        return;
    // Such a place stays open, as closing it would shut in a start or goal that is itself beside
    // the mine.
    const auto leadsTo = [](const CellPoint& place, const CellPoint& end)
    {
        return std::abs(place.x - end.x) <= 1 && std::abs(place.y - end.y) <= 1 && place.z == end.z &&
               WouldSetOffMine(end);
    };
    ClosedPlaces mines(g_lpZoneMap->grid);
    for (const CellPoint& place : places)
        if (!leadsTo(place, request.start) && !leadsTo(place, request.goal))
            mines.Close(place);
    if (Route past; g_lpLocation->m_pRouteFinder->FindRoute(request, past) &&
                    !LeadsFartherInto(IsOnRails, request.start, past, route))
        route = past;
}

bool FindSoldiersRoute(RouteRequest request, Route& route)
{
    // The request is a copy, so the caller's own stays as it was.
    request.shuns = IsOnRails;
    CRouteFinder& finder = *g_lpLocation->m_pRouteFinder;
    ClosedPlaces switches(g_lpZoneMap->grid);
    for (const CellPoint& place : FindSwitchesToAvoid())
        if (place != request.start && place != request.goal)
            switches.Close(place);
    if (!finder.FindRoute(request, route))
    {
        // Whoever only looks for a way round others can as well wait for them.
        if (switches.Count() == 0 || request.checkOccupants)
            return false;
        // The switches then stay open for the search round mines too.
        switches.Open();
        if (!finder.FindRoute(request, route))
            return false;
    }
    LeadRoundMines(request, route);
    return true;
}

bool IsDangerousDetour(const CellPoint& from, const Route& detour, const Route& present, int waypoint)
{
    // Each danger is compared by itself, so fewer mines don't make up for more rails.
    return LeadsFartherInto(IsOnRails, from, detour, present, waypoint) ||
           LeadsFartherInto(WouldSetOffMine, from, detour, present, waypoint);
}
