#include "map/ZoneMap.h"
#include "mission/squad/PlayerCharacter.h"
#include "render/Sprite.h"

#include <algorithm>
#include <cmath>

int CPlayerCharacter::IsCellOccupied(int x, int y, int level, int soldier) const
{
    const OccupancyCell& column = g_lpZoneMap->occupancy.At(x, y);
    for (int i = 0; i < column.count; i++)
    {
        const int sprite = column.occupants[i].slot;
        const bool isOther = soldier == -1 || sprite != m_Soldiers[soldier].hSprite;
        if (isOther && RoundedLevel(g_lpSprite->GetPosition(sprite).z) == level)
            return sprite;
    }
    return -1;
}

bool CPlayerCharacter::IsCellClearOfSprites(const CellPoint& cell, int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    if (record.StairPhase == 0)
        return IsCellOccupied(cell.x, cell.y, cell.z, soldier) == -1;

    const float height = g_lpSprite->GetPosition(record.hSprite).z;
    const OccupancyCell& column = g_lpZoneMap->occupancy.At(cell.x, cell.y);
    return std::none_of(column.occupants.begin(), column.occupants.begin() + column.count,
        [&](const Occupant& occupant)
        {
            return occupant.slot != record.hSprite &&
                   std::abs(g_lpSprite->GetPosition(occupant.slot).z - height) < LEVEL_HEIGHT;
        });
}
