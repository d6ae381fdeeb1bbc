#pragma once

#include "map/MapGrid.h"

// What the player can see of the cells of the map: levels are standing levels.

// The cell's corner lies inside the picture, far enough for things that are drawn around it.
bool IsCellInPlayfieldInterior(int x, int y, int level);
bool IsCellOnPlayfield(int x, int y, int level);

// Nothing stands above the cell, nor in front of it where it would hide the cell from the player. typeAt(x,
// y, z) answers the type of any cell.
template <class TypeAt> bool IsOpenToSky(const TypeAt& typeAt, int x, int y, int level)
{
    if (typeAt(x, y, level) != CELL_EMPTY || typeAt(x, y, level + 1) != CELL_EMPTY)
        return false;
    for (int above = level + 2; above < MAP_LEVELS - 1; ++above)
        if (typeAt(x, y, above) == CELL_SOLID)
            return false;
    // The line of sight rises two levels with each cell. Beyond the map's edge is only sky.
    for (int step = 1; MapGrid::IsColumn(x + step, y + step); ++step)
        for (int height = level + 2 * step - 2; height <= level + 2 * step + 1; ++height)
            if (typeAt(x + step, y + step, height) != CELL_EMPTY)
                return false;
    return true;
}
bool IsCellOpenToSky(const MapGrid& grid, int x, int y, int level);
