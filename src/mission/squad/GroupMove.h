#pragma once

#include "map/Geometry.h"

#include <cstdint>
#include <vector>

struct SoldierPlace
{
    int soldier = -1;
    CellPoint cell; // none when all near ones are taken
};

// The nearest free places by the way that leads there: the nearest as the crow flies may lie behind a wall.
// The soldiers of the group (a bit each) are in nobody's way.
std::vector<CellPoint> FindFreePlaces(const CellPoint& centre, uint32_t group, size_t count);

// Where each of the soldiers goes when all are sent to one cell.
std::vector<SoldierPlace> PlaceGroupMove(uint32_t soldiers, const CellPoint& cell);

// Gives everybody another place, so that all ways together are the shortest: then they don't cross either.
// Row by row the ways of one to each place; as many places as people. Answers with everybody's place.
std::vector<int> ShareOutPlaces(const std::vector<std::vector<int>>& ways);
