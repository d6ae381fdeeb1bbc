#pragma once

#include "map/DeploymentPoints.h"
#include "map/Footing.h"
#include "map/Geometry.h"
#include "map/MapGrid.h"
#include "map/Occupancy.h"
#include "map/Stairs.h"

// What the map asks of the game above it.
struct MapHost
{
    virtual ~MapHost() = default;
    // Where a sprite is now: units move between two rebuilds of the occupancy.
    virtual WorldPoint GetSpritePosition(int slot) const = 0;

    // Set with each level: the map builder links switches and cars by them.
    int levelType = 0;
    int missionNumber = 0;
    // The cells that the level's rules have to count, in all zones that the present map builder has built.
    int switchCells = 0;  // level type 1
    int specialCells = 0; // level type 17
};

// The map of one zone as the rules of the game see it: units walk on it, look and shoot through it. A loader
// makes one to build a zone, the location keeps one for the zone in play.
struct ZoneMap
{
    explicit ZoneMap(MapHost& mapHost) : host(mapHost) {}

    // Whether a unit stands at this level of the column, other than the one of that sprite.
    bool IsOccupied(int x, int y, int level, int exceptSlot = -1) const;

    MapHost& host;
    MapGrid grid;
    OccupancyGrid occupancy;
    StairLinks stairs;
    Footing footing;
    DeploymentPointTable deployment;
};

// The map in play, null between locations. The location sets it.
extern ZoneMap* g_lpZoneMap;
