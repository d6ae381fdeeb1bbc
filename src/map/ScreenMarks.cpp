/*
 * Projects the centre of each cell onto the playfield, keeps in `passage` whether it falls within
 * the picture, and picks the standing level with the most walkable floor there. The marking has to
 * run first, since the count reads `passage`.
 */
#include "map/ScreenMarks.h"

#include "map/Geometry.h"

void MarkCellsOnScreen(MapGrid& grid)
{
    const std::span<MapCell> cells = grid.EditAll();
    for (int z = 0; z < MAP_LEVELS; z++)
        for (int y = 0; y < MAP_DEPTH; y++)
            for (int x = 0; x < MAP_WIDTH; x++)
            {
                const ScreenPoint point = WorldToPlayfield(CellCentre(x), CellCentre(y), z * LEVEL_HEIGHT);
                cells[MapGrid::Index(x, y, z)].passage =
                    point.x > -16 && point.x < 2575 && point.y > 5 && point.y < 2235;
            }
}

int FindMainLevel(const MapGrid& grid)
{
    int mainLevel = 1;
    int most = 0;
    for (int z = 0; z < MAP_LEVELS - 1; z++)
    {
        int count = 0;
        for (int y = 1; y < MAP_DEPTH; y++)
            for (int x = 0; x < MAP_WIDTH; x++)
            {
                const MapCell& cell = grid.At(x, y, z);
                count += cell.walkable && cell.passage != 0;
            }
        if (count > most)
        {
            most = count;
            // Cell level z carries standing level z + 1; if no floor counts, 1 remains.
            mainLevel = z + 1;
        }
    }
    return mainLevel;
}
