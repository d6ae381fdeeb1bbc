#include "mission/units/UnaskedPlaces.h"

#include "map/ZoneMap.h"
#include "mission/level/Cars.h"
#include "mission/level/DoorTable.h"
#include "mission/weapons/LaidThings.h"

bool MayComeUnasked(const CellPoint& cell)
{
    constexpr TypeSet CARRIES_OFF{CELL_WAY_OUT, CELL_MOVING_FLOOR};
    return !CARRIES_OFF.Has(g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z - 1)) &&
           !g_lpCars->IsOnRails(cell) && !g_lpDoors->IsInReachOfMachine(cell) &&
           !g_lpDoors->IsOnBouldersWay(cell) && !WouldSetOffMine(cell);
}
