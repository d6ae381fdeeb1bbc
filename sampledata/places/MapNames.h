#pragma once

#include "mission/level/LevelTypes.h"

#include <string>
#include <vector>

// A map file that the game may ask for.
struct MapName
{
    std::string folder; // of the level's data
    std::string file;
    int levelType = 0;
    int mission = ANY_MISSION; // the only one that asks for it
    std::vector<int> exits{};  // the kinds of deployment point at which the squad goes on
    std::vector<const ZoneRow*> behindExits{};
    std::vector<int> arrivals{}; // and those at which it comes by a way of another number

    // "poshres" of "poshres12.map"
    std::string Stem() const;
};

// All but the maps of team games, each once.
std::vector<MapName> ListMaps();
