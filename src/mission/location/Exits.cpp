/*
 * Recognises the exits of a zone by marked cells in its grid and takes soldiers off the map
 * through them. The deployment marks are the shared state: FindExit reads them afresh with each
 * call, so once CloseExits has cleared the marks of an exit, it is no longer found. LetOut joins
 * this lookup with the mission check and the links of the zone, and notes the exit used in the
 * location, which binds those who follow.
 */
#include "mission/location/Exits.h"

#include "campaign/GameState.h"
#include "map/ZoneMap.h"
#include "mission/level/Level.h"
#include "mission/location/Location.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/TurnView.h"

#include <algorithm>
#include <cstdlib>

bool HasExits(int32_t mission)
{
    constexpr std::array MISSIONS = {MISSION_MAYA, MISSION_SUBMARINE_BASE, MISSION_MONASTERY, MISSION_HIVE,
        MISSION_PORTAL_HIVE, MISSION_PLAGUE_HIVE, MISSION_MIND, MISSION_SHIP};
    return std::ranges::find(MISSIONS, mission) != MISSIONS.end();
}

int FindExit(const MapGrid& grid, const CellPoint& cell)
{
    constexpr int LAST_LINK = 56;
    const auto isMarked = [&](int x) { return grid.At(x, cell.y, cell.z).deployment != 0; };
    // Only neighbours in x count: marks at x 4 and 5 of one row make an exit, two marks above each
    // other do not.
    if (!isMarked(cell.x) || (!isMarked(cell.x - 1) && !isMarked(cell.x + 1)))
        return NO_EXIT;
    const int kind = grid.At(cell.x, cell.y, cell.z).kind;
    return kind == EXIT_OF_PLACE || (kind >= POINT_FIRST_LINK && kind <= LAST_LINK) ? kind : NO_EXIT;
}

void CloseExits()
{
    MapGrid& grid = g_lpZoneMap->grid;
    for (const int exit : g_lpLevel->Zone().exitCodes)
        for (const DeploymentPoint& point : g_lpZoneMap->deployment.OfKind(exit))
            if (grid.At(point.x, point.y, point.level).deployment != 0)
                grid.Edit(point.x, point.y, point.level)->deployment = 0;
}

int FindLink(int exit)
{
    const auto& codes = g_lpLevel->Zone().exitCodes;
    const auto link = std::ranges::find(codes, exit);
    return link == codes.end() ? -1 : static_cast<int>(link - codes.begin());
}

static bool LeadsOn(int exit)
{
    // The exit of the place needs no link, while any other kind must be among the codes of the
    // zone.
    return HasExits(g_lpGameState->m_nMission) && (exit == EXIT_OF_PLACE || FindLink(exit) != -1);
}

std::vector<CellPoint> FindExitsOfZone()
{
    const MapGrid& grid = g_lpZoneMap->grid;
    std::vector<CellPoint> exits;
    for (const DeploymentPoint& point : g_lpZoneMap->deployment.points)
    {
        const CellPoint cell = point.Cell();
        const int exit = FindExit(grid, cell);
        // Keeps a cell only if the ones before it in x and in y belong to no such exit: a row from
        // x 4 to 6 gives just x 4.
        const bool isFirstCell = FindExit(grid, {cell.x - 1, cell.y, cell.z}) != exit &&
                                 FindExit(grid, {cell.x, cell.y - 1, cell.z}) != exit;
        if (exit != NO_EXIT && isFirstCell && LeadsOn(exit))
            exits.push_back(cell);
    }
    return exits;
}

void LetOut(int soldier, const CellPoint& goal)
{
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    const CellPoint cell = squad.Cell(soldier);
    const int exit = FindExit(g_lpZoneMap->grid, goal);
    const int link = FindLink(exit);
    int32_t& taken = g_lpLocation->m_nExitTaken;
    // The goal may be the soldier's own cell or one beside it, diagonals included; levels are not
    // compared.
    if (exit == NO_EXIT || !LeadsOn(exit) || std::abs(goal.x - cell.x) > 1 || std::abs(goal.y - cell.y) > 1 ||
        (taken != NO_EXIT && taken != exit))
        return;
    taken = exit;
    squad.RemoveSoldierFromMap(soldier);
    if (g_lpLocation->m_lpView)
        g_lpLocation->m_lpView->HideUnitCameraWindow(soldier);
    // The place of a second figure that leaves along with the soldier, if the squad list reaches
    // that far.
    const int shadow = soldier + PLACES_TO_DOUBLE;
    const bool hasShadow = soldier < PLACES_TO_DOUBLE && shadow < std::ssize(squad.Soldiers());
    if (hasShadow)
        squad.RemoveSoldierFromMap(shadow);
    // Without a link the soldier keeps the zone he had.
    if (link != -1)
        squad.Soldiers()[soldier].ZoneAtCreation = g_lpLevel->Zone().links.at(link);
}
