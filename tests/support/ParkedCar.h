#pragma once

#include "mission/level/CarTable.h"
#include "support/SmallMap.h"

// With unseen walls in its box, as buildings have them; the code stands on their highest level.
inline void ParkCar(SmallMap& map, int type, const CellPoint& place)
{
    const CarShape& shape = *FindCarShape(type);
    const CellPoint code{place.x, place.y, SmallMap::GROUND - shape.box.firstLevel};
    for (int x = shape.box.firstX; x <= shape.box.lastX; x++)
        for (int y = shape.box.firstY; y <= shape.box.lastY; y++)
            for (int z = shape.box.firstLevel; z <= shape.box.lastLevel; z++)
                map.Set(code.x + x, code.y + y, code.z + z, CELL_SOLID);
    MapCell& cell = *map.map.grid.Edit(code.x, code.y, code.z);
    cell.object = 1;
    cell.kind = static_cast<uint8_t>(shape.code);
}
