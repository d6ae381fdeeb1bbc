#include "map/ZoneMap.h"
#include "mission/squad/PlayerCharacter.h"
#include "render/Sprite.h"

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
