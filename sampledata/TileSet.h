#pragma once

#include "Picture.h"

#include <cstdint>
#include <span>
#include <vector>

// A tile is drawn as a cell of the map looks: a low block that fills 64 x 48 pixels up to the four corners,
// which are cut off. The first two tiles of a set are never drawn.
constexpr int TILE_WIDTH = 64;
constexpr int TILE_HEIGHT = 48;

// The file of a location's tiles: each is cut into the 16 triangles that the playfield is built from.
std::vector<uint8_t> WriteTileSet(std::span<const Picture> tiles);
