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

// The team games that are played in the garrison, on grounds that are laid out for them.
struct GarrisonGame
{
    const char* game;
    const char* folder;
    const char* maps; // how their names begin
    int teams;
    int posts = 0;
};
constexpr GarrisonGame GARRISON_GAMES[] = {
    {"CAPTUREFLAG FPM TEAMS2", "catchflag/", "flagf1t2", 2},
    {"CAPTUREFLAG FPM TEAMS3", "catchflag/", "flagf1t3", 3},
    {"CAPTUREFLAG FPM TEAMS4", "catchflag/", "flagf1t4", 4},
    {"CAPTUREFLAG FPT TEAMS2", "catchflag/", "flagf2t2", 2},
    {"CAPTUREFLAG FPT TEAMS3", "catchflag/", "flagf2t3", 3},
    {"HOLDPOSITION OBJECTIVES1 TEAMS2", "holdposition/", "holdpost1t2", 2, 1},
    {"HOLDPOSITION OBJECTIVES1 TEAMS3", "holdposition/", "holdpost1t3", 3, 1},
    {"HOLDPOSITION OBJECTIVES1 TEAMS4", "holdposition/", "holdpost1t4", 4, 1},
    {"HOLDPOSITION OBJECTIVES2 TEAMS3", "holdposition/", "holdpost2t3", 3, 2},
    {"HOLDPOSITION OBJECTIVES3 TEAMS4", "holdposition/", "holdpost3t4", 4, 3},
};
struct GarrisonGround
{
    int number; // in the names of its maps
    int teams;
    const char* name;

    std::string MapOf(const GarrisonGame& game) const;
};
constexpr GarrisonGround GARRISON_GROUNDS[] = {
    {3, 2, "The stores"},
    {4, 2, "The long street"},
    {5, 2, "The loading ramp"},
    {3, 3, "The stores"},
    {4, 3, "The board houses"},
    {3, 4, "The stores"},
    {4, 4, "The crossing"},
};
