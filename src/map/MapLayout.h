#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

// A map is put together from buildings of 10 x 10 cells, 13 to each side.
constexpr int SLOT_CELLS = 10;
constexpr int MAP_SLOTS = 13;
constexpr int MAX_BUILDING_ID = 511;

using BuildingList = std::vector<int>;

// What a map may consist of, and the script that chooses.
struct MapLayout
{
    enum RoadList // of roads
    {
        ROAD_ALONG_Y = 0,
        ROAD_ALONG_X = 1,
        ROAD_BENDS = 2,
        ROAD_CROSSING = 6,
        ROAD_ENDS = 7,
    };
    enum BlockList // of blocks
    {
        BLOCK_FIRST_ROW = 0,
        BLOCK_LAST_ROW = 1,
        BLOCK_FIRST_COLUMN = 2,
        BLOCK_LAST_COLUMN = 3,
        BLOCK_CORNERS = 4,
        BLOCK_INTERIOR = 8,
    };
    enum StreetList // of streets
    {
        STREET_ALONG_X = 0,
        STREET_ALONG_Y = 1,
        STREET_SIDE = 12,
    };

    static constexpr size_t MOST_FILLERS = 256;

    std::array<BuildingList, MAP_SLOTS * MAP_SLOTS> candidates; // of each slot, x * MAP_SLOTS + y
    std::array<std::array<BuildingList, 14>, 2> roads;
    std::array<std::array<BuildingList, 9>, 5> blocks;
    std::array<std::array<BuildingList, 2>, 2> crossings; // buildings a road meets, and what they become
    std::array<std::array<BuildingList, 13>, 2> streets;
    BuildingList fillers;                           // at most MOST_FILLERS
    std::array<bool, MAX_BUILDING_ID + 1> unique{}; // may stand on a map only once
    std::vector<uint8_t> script;
};

// False for a file that is short. What it names that can't be is left out.
bool ReadMapLayout(std::span<const uint8_t> bytes, MapLayout& layout);
