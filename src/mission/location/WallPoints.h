#pragma once

#include "map/Geometry.h"
#include "map/MapGrid.h"

#include <array>
#include <cstdint>
#include <vector>

// A standing place at a wall that hides whoever stands there from one direction.
struct WallPoint
{
    int16_t x = 0;
    int16_t y = 0;
    uint8_t side = 0; // where the place lies as seen by an enemy behind the wall: a WallSide
};

enum WallSide : uint8_t
{
    SIDE_MINUS_Y = 1,
    SIDE_PLUS_Y = 2,
    SIDE_PLUS_X = 4,
    SIDE_MINUS_X = 8,
    SIDE_MINUS_X_MINUS_Y = 16,
    SIDE_PLUS_X_MINUS_Y = 32,
    SIDE_MINUS_X_PLUS_Y = 64,
    SIDE_PLUS_X_PLUS_Y = 128,
};

// The cover that the walls of a zone offer.
class WallPoints
{
public:
    void FindWallPoints(const MapGrid& grid);
    // Places on the unit's level that hide it from the enemy, the nearest to the enemy first. None for which
    // the unit would have to come closer along both axes.
    std::vector<CellPoint> FindPointsTowards(
        const CellPoint& unit, const CellPoint& enemy, size_t maximum) const;

private:
    std::array<std::vector<WallPoint>, MAP_LEVELS> m_Levels; // by standing level; nobody hides on the roof
};
