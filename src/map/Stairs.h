#pragma once

#include <array>
#include <vector>

#include "map/MapGrid.h"

enum StairKind
{
    STAIR_STAIRCASE = 1,
    STAIR_LADDER = 2,
};

// One end of a ladder or staircase. The other end has the same link number and lies in the other table.
struct StairEnd
{
    int x = 0;
    int y = 0;
    int link = 0;
    int kind = STAIR_STAIRCASE;
    // Kept by the units that climb: 0 free, 1 taken, 2 reserved.
    int state = 0;
    int users = 0;
};

// The ends on one level.
using StairList = std::vector<StairEnd>;
// The ends on every level. Nobody climbs onto the highest cells.
using StairTable = std::array<StairList, MAP_LEVELS>;

struct StairLinks
{
    StairTable bottoms;
    StairTable tops;
};

// Traces every ladder and staircase of a map that has just been built. Closes the ladders' exits on the way.
void BuildStairLists(MapGrid& grid, StairLinks& stairs);
// The floors before the lowest and behind the highest step of the staircase that this cell belongs to, the
// nearer one first. Empty without a staircase.
std::vector<CellPoint> FindEndsOfStaircase(const MapGrid& grid, const CellPoint& cell);
// Marks narrow gaps between solid cells, through which units pass one at a time.
void MarkOpenings(MapGrid& grid);
