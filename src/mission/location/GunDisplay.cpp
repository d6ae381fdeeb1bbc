/*
 * Lays a fixed list of guns on free floors around a cell, nearest ring first. FindFloors gathers
 * at most as many cells as there are guns, and LayOutGuns pairs the two lists by index.
 */
#include "mission/location/GunDisplay.h"

#include "mission/location/Location.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/WorldItems.h"

#include <algorithm>
#include <cstdlib>

// Free floors in rings around the squad, with a cell between two of them.
static std::vector<CellPoint> FindFloors(const CellPoint& squad, size_t count)
{
    constexpr int NEAREST = 2, FARTHEST = 10;
    const MapGrid& grid = g_lpZoneMap->grid;
    std::vector<CellPoint> floors;
    for (int ring = NEAREST; ring <= FARTHEST; ring += 2)
        for (int dy = -ring; dy <= ring; dy += 2)
            for (int dx = -ring; dx <= ring; dx += 2)
            {
                // The floor is looked for one level below the squad, but soldiers are looked for
                // on the squad's own level.
                const CellPoint floor{squad.x + dx, squad.y + dy, squad.z - 1};
                // Only the rim of each square passes: ring 2 offers 8 cells, so ten guns need ring
                // 4 too.
                if (std::max(std::abs(dx), std::abs(dy)) == ring && floors.size() < count &&
                    grid.IsCellFlagged(floor.x, floor.y, floor.z) &&
                    g_lpPlayerCharacter->FindSoldierAtTile({floor.x, floor.y, squad.z}) == -1)
                    floors.push_back(floor);
            }
    return floors;
}

void LayOutGuns(const CellPoint& squad)
{
    constexpr std::array GUNS = {2, 5, 7, 15, 10, 20, 18, 24, 21, 22};
    constexpr int MAGAZINES = 2;
    const std::vector<CellPoint> floors = FindFloors(squad, GUNS.size());
    // With fewer floors than guns, the last guns of the list are left out.
    for (size_t i = 0; i < floors.size(); i++)
        g_lpWorldItems->LayGun(GUNS.at(i), floors[i], MAGAZINES);
}
