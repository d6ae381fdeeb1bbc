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

// Each once.
std::vector<MapName> ListMaps();

// The team games that are played in the garrison, each on a map that is laid out for it.
struct GarrisonMap
{
    const char* game;
    const char* file;
};
constexpr GarrisonMap GARRISON_MAPS[] = {
    {"CAPTUREFLAG FPM TEAMS2", "flagf1t2n3.map"},
    {"CAPTUREFLAG FPM TEAMS3", "flagf1t3n3.map"},
    {"CAPTUREFLAG FPM TEAMS4", "flagf1t4n3.map"},
    {"CAPTUREFLAG FPT TEAMS2", "flagf2t2n3.map"},
    {"CAPTUREFLAG FPT TEAMS3", "flagf2t3n3.map"},
    {"HOLDPOSITION OBJECTIVES1 TEAMS2", "holdpost1t2n3.map"},
    {"HOLDPOSITION OBJECTIVES1 TEAMS3", "holdpost1t3n3.map"},
    {"HOLDPOSITION OBJECTIVES1 TEAMS4", "holdpost1t4n3.map"},
    {"HOLDPOSITION OBJECTIVES2 TEAMS3", "holdpost2t3n3.map"},
    {"HOLDPOSITION OBJECTIVES3 TEAMS4", "holdpost3t4n3.map"},
};
