#pragma once

#include <vector>

#include "map/MapBuilder.h"

// A quarter of the sample data's city for the benchmarks of building, walking and seeing, with a hundred
// units in its streets and houses.
struct SampleCity : MapHost
{
    SampleCity();

    WorldPoint GetSpritePosition(int slot) const override { return units[slot]; }

    // From the files to a map ready for its first unit, always the same one. Leaves the floors unmarked.
    void BuildCells(ZoneMap& target);

    CMapBuilder builder{*this};
    ZoneMap map{*this};
    std::vector<WorldPoint> units;
    std::vector<CellPoint> places; // where somebody can stand, in streets and on all floors
};

SampleCity& SharedCity();
