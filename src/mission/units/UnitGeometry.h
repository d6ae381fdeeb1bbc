#pragma once

#include "map/Geometry.h"

// Headings, distances and lines of sight between units, by their sprites. Rounding and truncation decide who
// hits whom, so everybody asks here.

CellPoint CellOfSprite(int sprite); // where it stands
// The middle of a body, at its feet. The sprites of big creatures stand in a corner of their cells.
WorldPoint MiddleOfSprite(int sprite);
// Both from middle to middle.
float AngleBetweenSprites(int from, int to);
int DistanceBetweenSprites(int from, int to);

// An animation of turning leaves what it has added beside the heading: this makes it the heading.
void TakeOverTurn(int sprite);

struct LevelDistance
{
    int distance = 0; // on the plane
    int levels = 0;   // up or down
    bool isHigher = false;
};
LevelDistance DistanceAndLevelsBetweenSprites(int sprite, int other);

// Where a unit looks and shoots from; lying ones hold their heads a cell ahead.
WorldPoint EyeOf(int sprite, int stance);
// The elevation in degrees, upwards positive, at which the shooter sees the middle of the target. The height
// is that of targets that are no units.
float ElevationToTarget(int target, int shooter, int stance, float otherHeight);

// Where a line ended, beside where it was to end; the levels don't count.
constexpr bool IsWithinCells(const WorldPoint& end, const WorldPoint& target, int tolerance)
{
    const int x = CellOf(end.x) - CellOf(target.x);
    const int y = CellOf(end.y) - CellOf(target.y);
    return x >= -tolerance && x <= tolerance && y >= -tolerance && y <= tolerance;
}

// Whether two who stand there would see each other's chests.
bool IsChestInView(WorldPoint from, WorldPoint to);

// Orders name the cell of a floor, units the place of their feet: the point, or the top of the cell that it
// lies in when that is solid.
WorldPoint OntoFloor(const WorldPoint& at);

// Whether a selected soldier with a weapon could hit the point; -1 asks the whole squad.
bool IsPointSeenBySquad(const WorldPoint& point, int soldier);
