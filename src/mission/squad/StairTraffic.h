#pragma once

#include "map/Geometry.h"
#include "map/Stairs.h"

// Staircases and ladders are narrow: whoever climbs one, soldier or creature, holds both of its ends, and the
// others see there which way it is in use.

enum StairUse
{
    STAIRS_FREE = 0,
    STAIRS_UP = 1,
    STAIRS_DOWN = 2,
};

// The places of both ends in the lists of the map.
struct StairPassage
{
    int bottomLevel = -1;
    int bottom = -1;
    int topLevel = -1;
    int top = -1;
};

// The stairs that lead from a cell to another level. False when there are none.
bool FindStairPassage(const StairLinks& stairs, const CellPoint& from, int toLevel, StairPassage& passage);
const StairEnd* BottomOf(const StairLinks& stairs, const StairPassage& passage);
const StairEnd* TopOf(const StairLinks& stairs, const StairPassage& passage);

void OccupyStairPassage(StairLinks& stairs, const StairPassage& passage, bool upward);
void ReleaseStairPassage(StairLinks& stairs, const StairPassage& passage);
void FreeStairs(StairLinks& stairs); // everybody has left
