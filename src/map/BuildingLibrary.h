#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "map/MapCell.h"

// The cells of one column of a building, from its lowest level to its highest. A column may be empty.
struct BuildingColumn
{
    uint32_t firstCell = 0;
    int lowest = 0;
    int highest = -1;
};

struct Building
{
    int id = -1;
    int width = 0;
    int depth = 0;
    std::vector<BuildingColumn> columns; // row by row
};

struct BuildingLibrary
{
    const Building* Find(int id) const;

    std::vector<Building> buildings;
    std::vector<MapCell> cells;
};

enum class LibraryResult
{
    OK,
    NOT_A_LIBRARY,
    DAMAGED,
};
// Changes the library only when the file is whole. What in it can't be used is left out.
LibraryResult ReadBuildingLibrary(std::span<const uint8_t> bytes, BuildingLibrary& library);
