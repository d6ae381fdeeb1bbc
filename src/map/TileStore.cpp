/*
 * Holds 16-bit tile pixels and works out, for each triangle, whether it shows at all and whether
 * it covers everything behind it. Load and Assign fill a fresh buffer first and pass it to Take
 * only when it is complete, so a failure leaves the old tiles in place.
 */
#include "map/TileStore.h"

#include <algorithm>
#include <string>

#include "display/ImageFile.h"
#include "display/PixelFormat.h"
#include "display/blit/BlitterTable.h"
#include "services/Report.h"

constexpr int TILE_PIXELS = TILE_TRIANGLES * TRIANGLE_PIXELS;

// Rounds up: a tile has 16 * 128 = 2048 pixels, so 2049 pixels make two tiles.
static int TilesIn(size_t pixels)
{
    return static_cast<int>((pixels + TILE_PIXELS - 1) / TILE_PIXELS);
}

// Whatever the last tile lacks stays transparent.
static ArenaArray<uint16_t> TransparentTiles(int tiles)
{
    auto pixels = MakeArenaArray<uint16_t>(size_t{TILE_PIXELS} * tiles);
    std::fill_n(pixels.get(), size_t{TILE_PIXELS} * tiles, TRANSPARENT_PIXEL);
    return pixels;
}

bool TileStore::Load(std::string_view path)
{
    const std::string name(path);
    const int size = GetImageDataSize(path);
    const int tiles = size > 0 ? TilesIn(size / 2) : 0;
    if (tiles == 0 || tiles > MAX_TILES)
    {
        ReportError("A tile set holds 1 to %d tiles (%s)", MAX_TILES, name.c_str());
        return false;
    }
    auto pixels = TransparentTiles(tiles);
    if (!ReadImageFile(path, pixels.get(), size, "TILE"))
        return false;
    Take(std::move(pixels), tiles);
    return true;
}

bool TileStore::Assign(std::span<const uint16_t> pixels)
{
    const int tiles = TilesIn(pixels.size());
    if (tiles == 0 || tiles > MAX_TILES)
        return false;
    auto copy = TransparentTiles(tiles);
    std::ranges::copy(pixels, copy.get());
    Take(std::move(copy), tiles);
    return true;
}

void TileStore::Take(ArenaArray<uint16_t> pixels, int tiles)
{
    // The new pixels must be in place before the loop, which reads them through Pixels.
    m_pixels = std::move(pixels);
    m_visible.fill(0);
    m_opaque.fill(0);
    for (int tile = 0; tile < tiles; tile++)
        for (int number = 0; number < TILE_TRIANGLES; number++)
        {
            // Triangle 3 with type 1 sets bit 3 in both masks, with type 2 in neither.
            const int type = g_BlitterTable.CalculateTileType2BPP(Pixels(tile * TILE_TRIANGLES + number));
            m_visible[tile] |= (type != 2) << number;
            m_opaque[tile] |= (type == 1) << number;
        }
}
