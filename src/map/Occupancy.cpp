/*
 * Enters units into the map columns they cover and notes each column on its first unit, so that
 * clearing visits only those.
 */
#include "map/Occupancy.h"

#include <algorithm>

void OccupancyGrid::ClearOccupants()
{
    // A count of 0 is enough, as Enter overwrites the old entries.
    for (const uint16_t column : occupied)
        cells[column].count = 0;
    occupied.clear();
}

void OccupancyGrid::Enter(int x, int y, int size, const Occupant& occupant)
{
    // Clipped to the map: size 2 from x -1 covers only column 0.
    for (int row = std::max(y, 0); row < std::min(y + size, MAP_DEPTH); ++row)
        for (int column = std::max(x, 0); column < std::min(x + size, MAP_WIDTH); ++column)
        {
            const int index = column + row * MAP_WIDTH;
            OccupancyCell& cell = cells[index];
            if (cell.count == cell.occupants.size())
                continue;
            if (cell.count == 0)
                occupied.push_back(static_cast<uint16_t>(index));
            cell.occupants[cell.count++] = occupant;
        }
}
