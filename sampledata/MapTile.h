#pragma once

#include "Canvas.h"
#include "Noise.h"

#include <vector>

// The pictures of the city map: 32 x 32 pixels each, seen from above at night. Streets run along the tiles'
// borders, roads and highways through their middles, so that all of them meet. The game keeps the brighter
// of tile and ground: black is a hole.
constexpr int MAP_TILE = 32;
constexpr float MAP_TILE_END = MAP_TILE;
constexpr int MAP_TILES = 276;

// By number.
using MapTiles = std::vector<Canvas>;

enum class Side
{
    East,
    North,
    West,
    South,
};
constexpr Side ALL_SIDES[] = {Side::East, Side::North, Side::West, Side::South};

// A tile as it lies towards one of its sides: "along" runs beside that side and "near" grows towards it.
struct TileView
{
    Side side = Side::South;

    Spot At(float along, float near) const
    {
        const bool upright = side == Side::North || side == Side::South;
        const float place = side == Side::North || side == Side::West ? MAP_TILE_END - near : near;
        return upright ? Spot{along, place} : Spot{place, along};
    }
    float Near(float x, float y) const
    {
        const float place = side == Side::North || side == Side::South ? y : x;
        return side == Side::North || side == Side::West ? MAP_TILE_END - place : place;
    }
    void FillRectangle(
        Canvas& tile, float along, float near, float alongEnd, float nearEnd, const Colour& colour) const
    {
        const Spot corners[] = {
            At(along, near), At(alongEnd, near), At(alongEnd, nearEnd), At(along, nearEnd)};
        tile.FillPolygon(corners, colour);
    }
};

constexpr Colour MAP_LAMP = {255, 190, 104};
constexpr Colour MAP_STREET = {88, 64, 47};
// Open ground: dark enough for what lies below the tiles to show through. It joins on all sides.
Colour HeathColour(int x, int y);

// What stands on a tile.
enum class District
{
    Steelworks,
    Industry,
    Centre,
    CentreEdge,
    CentrePark,
    MidtownShops,
    MidtownHomes,
    MidtownSquare,
    SlumShops,
    SlumHomes,
    Villas,
    Houses,
    Waterworks,
};
void PaintDistrict(Canvas& tile, District district, uint32_t seed);
void PaintTree(Canvas& tile, float x, float y, float size);
// A house over its ground plan: the front takes the given height of it, the roof the rest.
struct MapHouse
{
    float left = 0, top = 0, right = 0, bottom = 0;
    float height = 0;
    Colour roof;
    float lit = 0; // share of the windows
    Colour lamp = MAP_LAMP;
};
void PaintMapHouse(Canvas& tile, Dice& dice, const MapHouse& house);

void PaintDistrictTiles(MapTiles& tiles);
void PaintShoreTiles(MapTiles& tiles);
void PaintRoadTiles(MapTiles& tiles);

MapTiles DrawMapTiles();
