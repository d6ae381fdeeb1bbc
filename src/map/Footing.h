#pragma once

#include <cstdint>
#include <vector>

#include "map/MapGrid.h"

// What the route finder asks of a standing place again and again, worked out once and kept up to date column
// by column as the map changes.
struct Foothold
{
    uint8_t body : 1 = 0;   // a body of one cell and four levels has floor and room; units don't count
    uint8_t floor : 1 = 0;  // the floor is solid
    uint8_t open : 1 = 0;   // the floor's passage is not closed
    uint8_t stairs : 1 = 0; // stairs, a ladder or its exit: the step needs a closer look
    uint8_t clearance : 2 = 0;
    uint8_t headroom = 0; // free cells from here up
};

// Standing levels 1 to 26.
struct Footing
{
    Footing() : holds(MAP_CELLS) {}

    Foothold* Level(int standingLevel) { return &holds[(standingLevel - 1) * LEVEL_CELLS]; }
    // Takes in what changed on the map since the last call.
    void Refresh(MapGrid& grid);

    std::vector<Foothold> holds;
};
