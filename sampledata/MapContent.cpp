/*
 * Adds the pictures of the city map to the data set. The numbered tiles are drawn as one set,
 * because several painters work on it in turn, the brood is cut out of larger patterns, and
 * grounds and hatchings are single pictures. Names are built from tile numbers, stages and places,
 * so a change of order gives pictures other names.
 */
#include "Contents.h"
#include "DataSet.h"
#include "MapBrood.h"
#include "MapTile.h"

#include <cstdio>
#include <string>

// The city map of the headquarters.

namespace
{

const std::string FOLDER = "sprites\\map tiles\\";

void AddTiles(DataSet& set)
{
    const MapTiles tiles = DrawMapTiles();
    for (int i = 0; i < MAP_TILES; i++)
    {
        char name[16];
        std::snprintf(name, sizeof name, "tile%03d", i);
        set.AddPicture(FOLDER + name, tiles[i].ToPicture());
    }
}

void AddBrood(DataSet& set)
{
    constexpr int FIRST_STATE = 2;
    for (int stage = 0; stage < BROOD_STAGES; stage++)
    {
        const Canvas pattern = DrawBroodPattern(stage);
        // Place 5 is column 2, row 1, and place 4 holds the nest. The first stage gets the names
        // brood20 to brood28, the last brood40 to brood48.
        for (int i = 0; i < 9; i++)
            set.AddPicture(FOLDER + "brood" + std::to_string(FIRST_STATE + stage) + std::to_string(i),
                pattern.CutOut(i % 3 * MAP_TILE, i / 3 * MAP_TILE, MAP_TILE, MAP_TILE).ToPicture());
    }
}

// Hatching over what was won back; the ground is seen between its lines.
void AddHighlight(DataSet& set, const char* name, const Colour& colour)
{
    Canvas canvas(MAP_TILE, MAP_TILE);
    // Two of eight diagonals are drawn; they continue on the next tile if MAP_TILE is a multiple
    // of 8.
    canvas.Paint([&](int x, int y) { return Faded(colour, (x + y) % 8 < 2 ? 1.0f : 0.0f); });
    set.AddPicture(FOLDER + "tileable\\" + name, canvas.ToPicture());
}

} // namespace

Colour HeathColour(int x, int y)
{
    const auto noise = [x, y](int period, uint32_t seed)
    {
        // Pixels for each step of the noise. A whole number of steps fits the tile, so its edges
        // join.
        const float unit = static_cast<float>(MAP_TILE) / static_cast<float>(period);
        return WrappedNoise(static_cast<float>(x) / unit, static_cast<float>(y) / unit, period, seed);
    };
    const float grass = 0.35f * noise(5, 3) + 0.4f * noise(11, 4) + 0.25f * noise(32, 5);
    return Mix({10, 12, 6}, {32, 35, 19}, grass);
}

MapTiles DrawMapTiles()
{
    MapTiles tiles(MAP_TILES, Canvas(MAP_TILE, MAP_TILE));
    // Heath comes first, since it covers whole tiles and would hide what the painters add.
    for (Canvas& tile : tiles)
        tile.Paint(HeathColour);
    PaintDistrictTiles(tiles);
    PaintShoreTiles(tiles);
    PaintRoadTiles(tiles);
    return tiles;
}

void AddCityMap(DataSet& set)
{
    AddTiles(set);
    AddBrood(set);
    AddMapSigns(set);
    set.AddPicture(FOLDER + "tileable\\trans", DrawMapGround(0.4f).ToPicture());
    set.AddPicture(FOLDER + "tileable\\brood", DrawMapGround(1).ToPicture());
    AddHighlight(set, "norm hilite", {58, 50, 62});
    AddHighlight(set, "trans hilite", {58, 56, 60});
    AddHighlight(set, "brood hilite", {52, 62, 58});
}
