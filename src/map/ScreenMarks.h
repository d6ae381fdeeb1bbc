#pragma once

#include "map/MapGrid.h"

// Opens the passage of every cell that lies on the map's picture and closes all others, so that nobody walks
// out of sight.
void MarkCellsOnScreen(MapGrid& grid);
// The standing level with the most walkable floor in sight; the lowest of equals.
int FindMainLevel(const MapGrid& grid);
