/*
 * Tells whether another sprite is at a level of a column, going by its present height rather than
 * a stored one.
 */
#include "map/ZoneMap.h"

ZoneMap* g_lpZoneMap = nullptr;

bool ZoneMap::IsOccupied(int x, int y, int level, int exceptSlot) const
{
    const OccupancyCell& cell = occupancy.At(x, y);
    for (int i = 0; i < cell.count; ++i)
    {
        const int slot = cell.occupants[i].slot;
        if (slot != exceptSlot && RoundedLevel(host.GetSpritePosition(slot).z) == level)
            return true;
    }
    return false;
}
