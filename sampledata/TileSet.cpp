#include "TileSet.h"

#include "services/ByteWriter.h"

#include <cstdlib>

namespace
{

// Where a triangle's box of 16 x 15 pixels lies, in steps of 16 and 8 pixels. Its tip points left where the
// sum of the two is odd.
struct Triangle
{
    int column, row;
};
constexpr Triangle TRIANGLES[] = {{1, 0}, {2, 0}, {0, 1}, {1, 1}, {2, 1}, {3, 1}, {0, 2}, {1, 2}, {2, 2},
    {3, 2}, {0, 3}, {1, 3}, {2, 3}, {3, 3}, {1, 4}, {2, 4}};

template <class Visit> void VisitPixels(const Triangle& triangle, Visit visit)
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
    file.U32(static_cast<uint32_t>(tiles.size() * std::size(TRIANGLES) * 256));
    file.U16(TILE_WIDTH);
    file.U16(TILE_HEIGHT);
    file.U8(2); // 565 pixels, to be converted for the display
    file.U8(0);
    for (const Picture& tile : tiles)
        for (const Triangle& triangle : TRIANGLES)
            VisitPixels(triangle, [&](int x, int y) { file.U16(tile.Get(x, y)); });
    return file.TakeData();
}
