#pragma once

#include "map/RouteFinder.h"
#include "map/ZoneMap.h"

#include <functional>
#include <optional>
#include <vector>

// Searches for places with room, and what becomes of the cells under a placed thing. Points are standing
// places: the floor lies one level lower.

// Units come here and may stay.
bool IsOpenFloor(const MapGrid& grid, int x, int y, int level);

// From where a unit at that point can walk on: its own cell, or one beside it after it has cut a corner.
CellPoint FindFoothold(CRouteFinder& finder, const MapGrid& grid, const WorldPoint& at, const CellPoint& own);
// Whoever climbs is met where the climb began: before the waypoint that it heads for. x is -1 when nobody can
// stand there.
CellPoint FindFootOfClimb(const MapGrid& grid, const Route& route, int waypoint);

// Whoever follows somebody stays on his own side of him if he can: one of the cells around his leader, of
// which there must be some.
std::vector<ReachedCell>::const_iterator PickOnSide(const std::vector<ReachedCell>& cells, float side);

// --- For the squad, teams and vehicles.

// Whether the box, both corners included, has floor that units reach and nothing above it.
bool IsBoxClear(const MapGrid& grid, int x0, int y0, int x1, int y1, int level, int height);
// Whether a squad has room to get off its vehicle at a point that stands for a map object.
bool IsEntrySideClear(const MapGrid& grid, const DeploymentPoint& point);
// Looks at the point and then ever farther from it in eight directions.
std::optional<CellPoint> FindClearPoint(
    const MapGrid& grid, const CellPoint& point, int width, int depth, int tries);

// --- For mission objects, which the player must be able to see.

bool IsAreaClear(const ZoneMap& map, int size, int x, int y, int level, bool checkUnits);
// What else is asked of the corner of such an area; an empty one takes all.
using SpotFilter = std::function<bool(const CellPoint& corner)>;
// In ever wider squares around the point, on its level.
std::optional<CellPoint> FindClearSpot(
    const ZoneMap& map, const CellPoint& near, int radius, int size, const SpotFilter& suits = {});
// At random, on the highest floor that has room.
std::optional<CellPoint> FindDropSpot(
    const ZoneMap& map, int x, int y, int size, const SpotFilter& suits = {});
// The highest cell that is not empty, at random within the spread.
std::optional<CellPoint> PickRandomCellNear(const MapGrid& grid, int x, int y, int spread);

// --- Under what was placed.

void ReplaceCellTypeInBox(
    MapGrid& grid, const CellPoint& corner, int width, int depth, int height, int from, int to);
// Nobody walks on the floor under the box any more.
void ClearCoverInBox(MapGrid& grid, const CellPoint& corner, int width, int depth);
