#include "mission/location/PlayfieldCells.h"

#include "map/Geometry.h"

static bool IsPlace(int x, int y, int level)
{
    return x >= 1 && x < MAP_WIDTH && y >= 1 && y < MAP_DEPTH && level >= 0 && level <= MAP_LEVELS;
}

static ScreenPoint CornerOf(int x, int y, int level)
{
    return WorldToPlayfield(x * CELL_SIZE, y * CELL_SIZE, level * LEVEL_HEIGHT);
}

bool IsCellInPlayfieldInterior(int x, int y, int level)
{
    const ScreenPoint corner = CornerOf(x, y, level);
    return IsPlace(x, y, level) && corner.x >= 41 && corner.x < 2520 && corner.y >= 46 && corner.y < 2200;
}

bool IsCellOnPlayfield(int x, int y, int level)
{
    const ScreenPoint corner = CornerOf(x, y, level);
    return IsPlace(x, y, level) && corner.x >= 0 && corner.x <= 2560 && corner.y >= 46 && corner.y < 2200;
}

bool IsCellOpenToSky(const MapGrid& grid, int x, int y, int level)
{
    if (grid.GetCellType(x, y, level) != CELL_EMPTY || grid.GetCellType(x, y, level + 1) != CELL_EMPTY)
        return false;
    for (int above = level + 2; above < MAP_LEVELS - 1; ++above)
        if (grid.GetCellType(x, y, above) == CELL_SOLID)
            return false;
    // The line of sight rises two levels with each cell. Beyond the map's edge is only sky.
    for (int step = 1; MapGrid::IsColumn(x + step, y + step); ++step)
        for (int height = level + 2 * step - 2; height <= level + 2 * step + 1; ++height)
            if (grid.GetCellType(x + step, y + step, height) != CELL_EMPTY)
                return false;
    return true;
}
