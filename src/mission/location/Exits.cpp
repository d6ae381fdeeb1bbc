#include "mission/location/Exits.h"

#include "campaign/MissionNumber.h"
#include "map/ZoneMap.h"
#include "mission/level/Level.h"
#include "mission/location/Location.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/TurnView.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

bool HasExits(int32_t mission)
{
    constexpr std::array MISSIONS = {MISSION_MAYA, MISSION_SUBMARINE_BASE, MISSION_MONASTERY, MISSION_HIVE,
        MISSION_PORTAL_HIVE, MISSION_PLAGUE_HIVE, MISSION_MIND, MISSION_SHIP};
    return std::ranges::find(MISSIONS, mission) != MISSIONS.end();
}

int FindExit(const MapGrid& grid, const CellPoint& cell)
{
    constexpr int FIRST_LINK = POINT_FIRST_LINK, LAST_LINK = 56;
    const auto isMarked = [&](int x) { return grid.At(x, cell.y, cell.z).deployment != 0; };
    if (!isMarked(cell.x) || (!isMarked(cell.x - 1) && !isMarked(cell.x + 1)))
        return NO_EXIT;
    const int kind = grid.At(cell.x, cell.y, cell.z).kind;
    return kind == EXIT_OF_PLACE || (kind >= FIRST_LINK && kind <= LAST_LINK) ? kind : NO_EXIT;
}

int FindLink(int exit)
{
    const auto& codes = g_lpLevel->Zone().exitCodes;
    const auto link = std::ranges::find(codes, exit);
    return link == codes.end() ? -1 : static_cast<int>(link - codes.begin());
}

static void LetOut(int soldier, int exit)
{
    constexpr int SHADOWS = 4;
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    squad.RemoveSoldierFromMap(soldier);
    if (g_lpLocation->m_lpView)
        g_lpLocation->m_lpView->HideUnitCameraWindow(soldier);
    const int link = FindLink(exit);
    if (link == -1)
        return;
    const int32_t zone = g_lpLevel->Zone().links.at(link);
    squad.Soldiers()[soldier].ZoneAtCreation = zone;
    if (const int shadow = soldier + SHADOWS; soldier < SHADOWS && shadow < std::ssize(squad.Soldiers()))
    {
        squad.RemoveSoldierFromMap(shadow);
        squad.Soldiers()[shadow].ZoneAtCreation = zone;
    }
}

void LetSoldiersOut()
{
    const std::span<const SoldierRecord> soldiers = std::as_const(*g_lpPlayerCharacter).Soldiers();
    for (int soldier = 0; soldier < std::ssize(soldiers); soldier++)
    {
        const SoldierRecord& record = soldiers[soldier];
        if (!IsPlayersSoldier(record.SoldierKind) || !record.IsInPlay() ||
            record.CurrentAction != ACTION_WALK_OFF)
            continue;
        const CellPoint cell = g_lpPlayerCharacter->Cell(soldier);
        const bool isGoal =
            std::abs(record.route.GoalX - cell.x) <= 1 && std::abs(record.route.GoalY - cell.y) <= 1;
        const int exit = FindExit(g_lpZoneMap->grid, cell);
        // What leads nowhere is no exit.
        if (exit == NO_EXIT || !isGoal || (exit != EXIT_OF_PLACE && FindLink(exit) == -1))
            continue;
        int32_t& taken = g_lpLocation->m_nExitTaken;
        if (taken != NO_EXIT && taken != exit)
            continue;
        taken = exit;
        LetOut(soldier, exit);
    }
}
