/*
 * Fills a map grid with a town computed from a seed and paints the few tiles it needs. SetUp
 * writes the cells and then the tiles, and leaves the block index to the caller; Pave keeps the
 * map it is given, puts road on its solid cells and builds the index itself. Cells name their
 * tiles by the numbers of Tile and LoadTiles stores the pixels in the same order, so the
 * enumeration, the colours and the loading loop have to change together.
 */
#pragma once

#include "Picture.h"
#include "map/Playfield.h"

#include <cmath>
#include <random>

// A made-up quarter with everything that the map's picture has to cope with: ground, houses of several
// storeys, windows, lamps of every kind and water.
namespace SmallTown
{

enum Tile
{
    GRASS = 2,
    ROAD,
    BRICK,
    WINDOW,
    LAMP,
    WATER,
    TILES
};

constexpr int GROUND = 5;

// A cell drawn as a low block: a top of 64 x 32 pixels over two sides.
inline Picture DrawTile(Tile tile)
{
    // Indexed by tile number. The first two rows are empty because the tiles begin at 2.
    static constexpr int COLOURS[TILES][3] = {{}, {}, {70, 120, 60}, {95, 95, 100}, {150, 90, 70},
        {120, 130, 150}, {230, 220, 150}, {60, 100, 150}};
    Picture picture(64, 48);
    for (int y = 0; y < 48; y++)
        for (int x = 0; x < 64; x++)
        {
            // A diamond: row 15 is top over all 64 pixels, rows 0 and 30 over 4 of them, and from
            // row 31 on there are only sides.
            const bool isTop = std::abs(x - 31.5f) < 2 * (16 - std::abs(y - 15));
            const bool isHole = (tile == WINDOW && !isTop && x % 16 > 3 && x % 16 < 12) ||
                                (tile == LAMP && (x < 28 || x > 35));
            if (isHole)
                continue;
            // In 110ths, with a grain of 0 to 10 added. The brightest value is the lamp's 230 *
            // 120 / 110 = 250, still below 256.
            const int shade = (isTop ? 110 : x < 32 ? 85 : 65) + (x * 7 + y * 13) % 11;
            const auto& [red, green, blue] = COLOURS[tile];
            picture.Set(x, y, Picture::Colour(red * shade / 110, green * shade / 110, blue * shade / 110));
        }
    return picture;
}

inline void Fill(MapGrid& grid, unsigned seed)
{
    std::mt19937 random(seed);
    // The standard fixes what mt19937 yields, but not what uniform_int_distribution makes of it;
    // hence the plain remainder.
    const auto number = [&](int from, int to) { return from + int(random() % unsigned(to - from + 1)); };
    const std::span<MapCell> cells = grid.EditAll();
    const auto set = [&](int x, int y, int z, MapCell cell)
    {
        if (MapGrid::IsInside(x, y, z))
            cells[MapGrid::Index(x, y, z)] = cell;
    };
    for (int y = 0; y < MAP_DEPTH; y++)
        for (int x = 0; x < MAP_WIDTH; x++)
            for (int z = 0; z <= GROUND; z++)
            {
                // Pools are patches of 6 x 5 cells. Their top level is emptied and the one below
                // holds the water, so they lie one level deeper than the ground.
                const bool isPool = (x / 6 + y / 5) % 7 == 0;
                const bool isRoad = x % 16 < 4 || y % 16 < 4;
                if (isPool && z >= GROUND - 1)
                    set(x, y, z, z == GROUND ? MapCell{} : MapCell{.tile = WATER, .item = 1, .type = 1});
                else
                    set(x, y, z, {.tile = uint16_t(isRoad ? ROAD : GRASS), .type = 1});
            }
    for (int i = 0; i < 60; i++)
    {
        // Houses start 5 cells into a block of 16 and end at the 13th at most, which keeps them
        // off the roads in cells 0 to 3. Two may share a plot; the later one then overwrites and
        // hollows out what it overlaps.
        const int left = number(0, 7) * 16 + 5, top = number(0, 7) * 16 + 5;
        const int width = number(4, 9), depth = number(4, 9), height = number(3, 16);
        for (int y = top; y < top + depth; y++)
            for (int x = left; x < left + width; x++)
                for (int z = GROUND + 1; z <= GROUND + height; z++)
                {
                    const bool isWall =
                        x == left || y == top || x == left + width - 1 || y == top + depth - 1;
                    // With a height of 10 a house fills levels 6 to 15: floors at 6 and 12, the
                    // roof at 15, windows at 8 and 14.
                    const bool isFloor = z == GROUND + height || z % 6 == 0;
                    if (isWall || isFloor)
                        set(x, y, z, {.tile = uint16_t(z % 6 == 2 && isWall ? WINDOW : BRICK), .type = 1});
                    else
                        set(x, y, z, {});
                }
    }
    static constexpr int LAMPS[] = {18, 19, 20, 21, 22, 23, 24, 25, 26};
    for (int i = 0; i < 250; i++)
        set(number(0, MAP_WIDTH - 1), number(0, MAP_DEPTH - 1), number(GROUND + 1, GROUND + 6),
            {.tile = LAMP, .type = uint8_t(LAMPS[i % 9]), .light = uint8_t(number(0, 255))});
}

inline bool LoadTiles(CPlayfield& playfield)
{
    // Zeros for the tiles that are not drawn, so that the pixels of the others begin at the place
    // their number demands.
    std::vector<uint16_t> pixels(FIRST_DRAWN_TILE * TILE_TRIANGLES * TRIANGLE_PIXELS);
    for (int tile = FIRST_DRAWN_TILE; tile < TILES; tile++)
    {
        const Picture picture = DrawTile(Tile(tile));
        for (const auto& [column, row] : TRIANGLE_PLACES)
            for (int y = 0; y < 15; y++)
            {
                // Rows of 2, 4 and so on up to 16 and back to 2 pixels, 128 in all. Where column
                // and row add up to an odd number, the straight edge is on the right.
                const int width = 2 * std::min(y + 1, 15 - y);
                const int start = (column + row) % 2 ? 16 - width : 0;
                for (int x = start; x < start + width; x++)
                    pixels.push_back(picture.Get(column * 16 + x, row * 8 + y));
            }
    }
    return playfield.tiles.Assign(pixels);
}

// So that the mouse finds the floors of a map that was drawn with letters.
inline void Pave(CPlayfield& playfield)
{
    LoadTiles(playfield);
    for (MapCell& cell : playfield.map.grid.EditAll())
        cell.tile = cell.type == CELL_SOLID ? int{ROAD} : 0;
    // Comes last, when both the tiles and the cells have their final contents.
    playfield.BuildBlockIndex();
}

inline bool SetUp(CPlayfield& playfield, unsigned seed)
{
    Fill(playfield.map.grid, seed);
    return LoadTiles(playfield);
}

inline constexpr ZoneShading DAY{.shadeLevel = GROUND,
    .shadeIsWater = true,
    .shadeLow = {2, 2, 2},
    .waterHigh = {6, 7, 8},
    .waterLow = {2, 3, 4}};
// Factors count in eighths: 4, 4, 6 halves red and green and leaves three quarters of the blue.
inline constexpr ZoneShading NIGHT{.shadeLevel = GROUND,
    .shadeIsWater = true,
    .shadeHigh = {4, 4, 6},
    .shadeLow = {1, 1, 2},
    .waterHigh = {5, 7, 9},
    .waterLow = {2, 3, 4}};

} // namespace SmallTown
