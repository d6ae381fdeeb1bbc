#pragma once

class MapGrid;

// What moves, smokes and sprays where a map has its code, and the signs at its exits.
void PlaceMapFixtures(const MapGrid& grid);
