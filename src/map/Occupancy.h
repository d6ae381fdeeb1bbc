#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "map/MapGrid.h"

enum OccupantKind : uint8_t
{
    OCCUPANT_CREATURE = 1,
    OCCUPANT_CIVILIAN = 2,
    OCCUPANT_SOLDIER = 3,
};

struct Occupant
{
    uint16_t slot = 0; // of the sprite
    OccupantKind kind = OCCUPANT_SOLDIER;
    uint8_t height = 0; // in world units, from the sprite's z up
};

constexpr uint8_t NO_WATER = 63;

// Who stands in a column of the map, on whatever level, and the column's water.
struct OccupancyCell
{
    std::array<Occupant, 3> occupants;
    uint8_t count = 0;
    uint8_t waterLevel = NO_WATER;
    bool waterEdge = false;
};

// Rebuilt every turn from the units in play. It lives in memory only.
struct OccupancyGrid
{
    OccupancyGrid() : cells(LEVEL_CELLS) {}

    // An empty column outside the map.
    const OccupancyCell& At(int x, int y) const
    {
        return MapGrid::IsColumn(x, y) ? cells[x + y * MAP_WIDTH] : OUTSIDE;
    }
    OccupancyCell* Edit(int x, int y)
    {
        return MapGrid::IsColumn(x, y) ? &cells[x + y * MAP_WIDTH] : nullptr;
    }

    // Forgets the units of the last turn; the water stays.
    void ClearOccupants();
    // Enters a unit in the square of `size` cells from (x, y) on. A full cell takes no fourth unit.
    void Enter(int x, int y, int size, const Occupant& occupant);

    std::vector<OccupancyCell> cells;
    std::vector<uint16_t> occupied; // the cells that hold anybody

private:
    inline static const OccupancyCell OUTSIDE{};
};
