#include "mission/location/GunDisplay.h"

#include "campaign/CharacterDatabase.h"
#include "mission/location/Location.h"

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
                const CellPoint floor{squad.x + dx, squad.y + dy, squad.z - 1};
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
    for (size_t i = 0; i < floors.size(); i++)
    {
        const WeaponRecord* const gun = g_lpCharacterDatabase->GetWeaponById(GUNS.at(i));
        if (!gun)
            continue;
        const auto lay = [&](int id, int itemClass)
        { g_lpWorldItems->AddItem({.floor = floors[i], .id = id, .itemClass = itemClass, .inHeap = true}); };
        lay(gun->m_nId, gun->m_nClass);
        const EquipmentRecord* const ammunition = g_lpCharacterDatabase->GetEquipmentById(gun->m_AmmoIds[0]);
        for (int magazine = 0; ammunition && magazine < MAGAZINES; magazine++)
            lay(ammunition->m_nId, ammunition->m_nClass);
    }
}
