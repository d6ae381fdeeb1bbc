#include "TileSet.h"

#include "map/TileStore.h"
#include "services/ByteWriter.h"

#include <cstdlib>

namespace
{

// A triangle's box has 16 x 15 pixels. Its tip points left where the sum of column and row is odd.
template <class Visit> void VisitPixels(const TrianglePlace& triangle, Visit visit)
{
    const bool left = (triangle.column + triangle.row) % 2 != 0;
    for (int y = 0; y < 15; y++)
    {
        const int width = 2 * (8 - std::abs(y - 7));
        const int start = left ? 16 - width : 0;
        for (int x = start; x < start + width; x++)
            visit(triangle.column * 16 + x, triangle.row * 8 + y);
    }
}

} // namespace

std::vector<uint8_t> WriteTileSet(std::span<const Picture> tiles)
{
    ByteWriter file;
    file.Text("TILE");
    file.U32(static_cast<uint32_t>(tiles.size() * TILE_TRIANGLES * TRIANGLE_PIXELS * 2));
    file.U16(TILE_WIDTH);
    file.U16(TILE_HEIGHT);
    file.U8(2); // 565 pixels, to be converted for the display
    file.U8(0);
    for (const Picture& tile : tiles)
        for (const TrianglePlace& triangle : TRIANGLE_PLACES)
            VisitPixels(triangle, [&](int x, int y) { file.U16(tile.Get(x, y)); });
    return file.TakeData();
}
