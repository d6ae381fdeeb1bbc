#pragma once

#include "map/Playfield.h"

#include <array>
#include <cstdint>
#include <string>

constexpr int ZONE_LINKS = 5;

// One map of a level. The squad moves between them through exits.
struct ZoneRecord
{
    std::array<int32_t, ZONE_LINKS> links{-1, -1, -1, -1, -1}; // the zones behind the exits
    // The kind of deployment point at which each exit is taken.
    std::array<int32_t, ZONE_LINKS> exitCodes{-1, -1, -1, -1, -1};
    bool visited = false;     // the squad has left it before, and its state lies in files
    bool hasTetrarch = false; // in hives
    int32_t variant = 0;      // 0 to 2: which folders of the level hold its map and graphics
    int32_t cdTrack = 0;
    ZoneShading shading;
    bool indoors = false;
    std::string mapName;
    int32_t eaxEnvironment = 0;
    int32_t monsterGroup = 0; // which deployment groups of the tuning file; -1: none
};
