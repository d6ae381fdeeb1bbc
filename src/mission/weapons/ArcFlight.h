#pragma once

#include "map/Sight.h"

// Something that was thrown: each turn it moves on, and then falls a little faster.
struct ArcFlight
{
    WorldPoint at;
    float heading = 0;
    float rise = 0;    // in units a turn
    float forward = 0; // the same
};

// Negative elevations rise.
ArcFlight StartArc(const WorldPoint& from, float heading, float elevation, float speed);
// One turn. What is stopped stays at the end of the trace, inside the cell that stopped it.
TraceResult StepArc(const ZoneMap& map, ArcFlight& flight, bool unitsStop);
