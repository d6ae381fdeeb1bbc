#pragma once

#include <memory>
#include <vector>

#include "map/ZoneMap.h"

// A map for the benchmarks of walking and seeing: streets around two-storey houses with doors and stairs, and
// units in the streets.
struct BlockCity : MapHost
{
    BlockCity();

    WorldPoint GetSpritePosition(int slot) const override { return units[slot]; }

    ZoneMap map{*this};
    std::vector<WorldPoint> units;
    std::vector<CellPoint> places; // where somebody can stand, in streets and on both floors
};

BlockCity& SharedCity();
