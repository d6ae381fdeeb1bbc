#pragma once

#include "map/MapGrid.h"

// What the player can see of the cells of the map: levels are standing levels.

// The cell's corner lies inside the picture, far enough for things that are drawn around it.
bool IsCellInPlayfieldInterior(int x, int y, int level);
bool IsCellOnPlayfield(int x, int y, int level);

// Nothing stands above the cell, nor in front of it where it would hide the cell from the player.
bool IsCellOpenToSky(const MapGrid& grid, int x, int y, int level);
