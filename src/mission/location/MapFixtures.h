#pragma once

#include "map/Geometry.h"

class MapGrid;

// What moves, smokes and sprays where a map has its code, and the signs at its exits.
void PlaceMapFixtures(const MapGrid& grid);
// Whether any stands on that area. Most leave their cells free, so that one can walk past.
bool HasFixture(const MapGrid& grid, int size, const CellPoint& corner);
