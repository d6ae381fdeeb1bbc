/*
 * Judges cells by where their corner falls on the playfield picture, and hands the grid's cell
 * types to IsOpenToSky.
 */
#include "mission/location/PlayfieldCells.h"

#include "map/Geometry.h"

static bool IsPlace(int x, int y, int level)
{
    // Standing levels may equal MAP_LEVELS, while column and row 0 are left out.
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
    // Wider than the interior only sideways, 0 to 2560 instead of 41 to 2519.
    return IsPlace(x, y, level) && corner.x >= 0 && corner.x <= 2560 && corner.y >= 46 && corner.y < 2200;
}

bool IsCellOpenToSky(const MapGrid& grid, int x, int y, int level)
{
    return IsOpenToSky([&grid](int column, int row, int height)
        { return grid.GetCellType(column, row, height); },
        x, y, level);
}
