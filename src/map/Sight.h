#pragma once

#include "map/ZoneMap.h"

// Lines through the cells of the map: who sees whom, what a shot hits, where a straight walk is free.

enum TraceBlock
{
    TRACE_CLEAR = 0, // reached the end, or left the world
    TRACE_START = 1, // the first cell blocks already
    TRACE_X = 2,     // blocked on crossing into the next cell along that axis
    TRACE_Y = 3,
    TRACE_Z = 4,
};

struct TraceResult
{
    TraceBlock block = TRACE_CLEAR;
    WorldPoint end; // where the line entered the blocking cell; the line's own end when nothing blocks

    explicit operator bool() const { return block != TRACE_CLEAR; } // blocked
};

enum TraceMode
{
    TRACE_SIGHT = 0,
    TRACE_FLOOR = 1, // passes walkable floor, at the height of the floor's cells
};

constexpr int NO_SLOT = -1;

// Sight stopped by units too, except by the sprite `target`.
TraceResult TraceLine(const ZoneMap& map, const WorldPoint& from, const WorldPoint& to, int target);
// Also passes stairs, ladders and glass.
TraceResult TraceLineToTarget(
    const ZoneMap& map, const WorldPoint& from, const WorldPoint& to, bool occupants, int target);
TraceResult TraceLineNoTarget(
    const ZoneMap& map, const WorldPoint& from, const WorldPoint& to, bool occupants);

// By heading (angleZ) and elevation (angleX) in place of an end point.
TraceResult TraceLineFrom(
    const ZoneMap& map, const WorldPoint& from, float angleZ, float angleX, float distance, int target);
TraceResult TraceLineFromNoTarget(
    const ZoneMap& map, const WorldPoint& from, float angleZ, float angleX, float distance, bool occupants);

// On one level.
TraceResult TraceFromAngle(const ZoneMap& map, const WorldPoint& from, float heading, float distance,
    TraceMode mode, int target, bool occupants);
// With the filter every free type of cell passes; on floors it asks for the walkable mark and an open passage
// besides. `size` is the clearance that a floor must offer.
TraceResult TraceLine2DSized(const ZoneMap& map, const WorldPoint& from, float toX, float toY, TraceMode mode,
    int target, bool filter, bool occupants, int size);
