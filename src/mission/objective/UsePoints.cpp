/*
 * Lets a soldier find a point that has to be made harmless, and clears it once the command about
 * it arrives. The search only posts the point's number and changes nothing; the list, the map and
 * the guards change when the command is carried out. The number is a place in the list, so the
 * list must keep its order in between.
 */
#include "mission/objective/UsePoints.h"

#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Verdict.h"
#include "network/Network.h"

#include <algorithm>
#include <cstdlib>

// Operands name the points as they once lay in a list: a count, and three numbers for each.
constexpr int FIRST_OPERAND = 1;
// The second point has operand 1 + 3 * 1 = 4, and (4 - 1) / 3 gives index 1 again.
constexpr int POINT_OPERANDS = 3;

bool SearchUsePoint(const CellPoint& cell)
{
    const std::vector<MissionProgress::UsePoint>& points = Progress().usePoints;
    const auto point = std::ranges::find_if(points, [&cell](const MissionProgress::UsePoint& one)
        { return !one.isUsed && std::abs(one.cell.x - cell.x) < 2 && std::abs(one.cell.y - cell.y) < 2; });
    if (point == points.end())
        return false;
    g_lpNetwork->PostOutcome(
        COMMAND_USE_POINT, {static_cast<uint16_t>(FIRST_OPERAND + POINT_OPERANDS * (point - points.begin())),
                               PackedCell(cell), static_cast<uint16_t>(cell.z)});
    return true;
}

void ClearUsePoint(const CommandRecord& command)
{
    std::vector<MissionProgress::UsePoint>& points = Progress().usePoints;
    const size_t which = (command.operands[0] - FIRST_OPERAND) / POINT_OPERANDS;
    // Operand 0 would also divide down to index 0, so it is refused separately. A point posted
    // twice is cleared once.
    if (command.operands[0] < FIRST_OPERAND || which >= points.size() || points[which].isUsed)
        return;
    points[which].isUsed = 1;

    // Nobody searches there again.
    const CellPoint& cell = points[which].cell;
    MapGrid& grid = g_lpZoneMap->grid;
    for (int z = 0; z < MAP_LEVELS; z++)
        for (int y = cell.y - 1; y <= cell.y + 1; y++)
            for (int x = cell.x - 1; x <= cell.x + 1; x++)
                if (grid.GetCellType(x, y, z) == CELL_CACHE)
                    grid.SetCellType(x, y, z, CELL_SOLID);

    const auto used = std::ranges::count_if(points, &MissionProgress::UsePoint::isUsed);
    // Both bounds are exclusive: of four points, the second (50) calls the first guards, the third
    // (75) the last ones.
    const auto isBetween = [&](int low, int high) // per cent
    { return 100 * used > low * std::ssize(points) && 100 * used < high * std::ssize(points); };
    constexpr int FIRST_GUARDS = 10, LAST_GUARDS = 11;
    if (isBetween(30, 60))
        g_lpMonster->ActivateGroupsOnTrigger(FIRST_GUARDS);
    if (isBetween(60, 90))
        g_lpMonster->ActivateGroupsOnTrigger(LAST_GUARDS);
    if (used < std::ssize(points))
        ShowNotice(BANNER_DEVICE_DEACTIVATED, 3);
}
