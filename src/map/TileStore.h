#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string_view>

#include "services/Memory.h"

constexpr int MAX_TILES = 1024;
constexpr int TILE_TRIANGLES = 16;
constexpr int TRIANGLE_PIXELS = 128;
// Cells with these tiles draw nothing.
constexpr int FIRST_DRAWN_TILE = 2;

// Where a triangle's box lies in its tile's box of 64 x 48 pixels, in steps of 16 and 8 pixels. The order of
// the table is the order in tile files.
struct TrianglePlace
{
    int column = 0;
    int row = 0;
};
constexpr std::array<TrianglePlace, TILE_TRIANGLES> TRIANGLE_PLACES{{{1, 0}, {2, 0}, {0, 1}, {1, 1}, {2, 1},
    {3, 1}, {0, 2}, {1, 2}, {2, 2}, {3, 2}, {0, 3}, {1, 3}, {2, 3}, {3, 3}, {1, 4}, {2, 4}}};

// The graphics of a zone: every tile cut into 16 triangles of 128 pixels. A triangle's id is its tile times
// 16 plus its number in the tile.
class TileStore
{
public:
    // Loads a "GraphicData.til". False, the store unchanged, when the file is missing, damaged or too large.
    bool Load(std::string_view path);
    // Takes pixels that are in the display's format already.
    bool Assign(std::span<const uint16_t> pixels);

    // Bit n stands for triangle n of a tile. Tiles that the set lacks are transparent.
    uint16_t VisibleTriangles(int tile) const { return m_visible[tile]; }
    uint16_t OpaqueTriangles(int tile) const { return m_opaque[tile]; }
    // Only for visible triangles.
    const uint16_t* Pixels(int triangle) const { return &m_pixels[triangle * TRIANGLE_PIXELS]; }

private:
    void Take(ArenaArray<uint16_t> pixels, int tiles);

    ArenaArray<uint16_t> m_pixels;
    std::array<uint16_t, MAX_TILES> m_visible{};
    std::array<uint16_t, MAX_TILES> m_opaque{};
};
