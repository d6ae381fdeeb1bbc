#pragma once

#include "map/Geometry.h"

#include <cstdint>
#include <vector>

struct SoldierPlace
{
    int soldier = -1;
    CellPoint cell; // none when all near ones are taken
};

// Where each of the soldiers (a bit each) goes when all are sent to one cell.
std::vector<SoldierPlace> PlaceGroupMove(uint32_t soldiers, const CellPoint& cell);

// Gives everybody another place, so that all ways together are the shortest: then they don't cross either.
// Row by row the ways of one to each place; as many places as people. Answers with everybody's place.
std::vector<int> ShareOutPlaces(const std::vector<std::vector<int>>& ways);
