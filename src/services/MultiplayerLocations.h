#pragma once

#include <array>
#include <string>
#include <vector>

// The places and maps of the team games, from "data\misc data\mpdata.ini".

struct MpMap
{
    std::string name;
    std::string file;
};
struct MpLocation
{
    std::string name;           // at most 31 characters
    std::string folder;         // at most 127
    std::string graphicsFolder; // at most 127
    std::vector<MpMap> maps;
};

// By kind of game: capture the flag with a flag for each map and 2, 3 or 4 teams, the same with a flag for
// each team, hold the position in five forms, arena, survive, lone runner.
constexpr int MULTIPLAYER_KINDS = 14;
extern std::array<std::vector<MpLocation>, MULTIPLAYER_KINDS> g_MultiplayerLocations;

// Without the file, or without a section of it, there are no locations of that kind.
void LoadMultiplayerLocations();
