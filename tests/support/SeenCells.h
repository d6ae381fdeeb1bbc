#pragma once

#include "map/Playfield.h"

#include <algorithm>
#include <vector>

// What a cell draws into the map's picture: visit(x, y) for each pixel of its tile that is not transparent.
template <class Visit> void EachPixelOfCell(const CPlayfield& playfield, const CellPoint& cell, Visit visit)
{
    const int tile = playfield.map.grid.At(cell.x, cell.y, cell.z).tile;
    const int left = 1280 + (cell.x - cell.y) * 32, top = (cell.x + cell.y) * 16 - 640 - 16 * cell.z;
    for (int i = 0; tile >= FIRST_DRAWN_TILE && i < TILE_TRIANGLES; i++)
    {
        if (!(playfield.tiles.VisibleTriangles(tile) >> i & 1))
            continue;
        const auto [column, row] = TRIANGLE_PLACES[i];
        const uint16_t* pixel = playfield.tiles.Pixels(tile * TILE_TRIANGLES + i);
        for (int line = 0; line < 15; line++)
        {
            const int width = 2 * std::min(line + 1, 15 - line);
            const int start = left + column * 16 + ((column + row) % 2 ? 16 - width : 0);
            for (int x = start; x < start + width; x++, pixel++)
                if (*pixel != TRANSPARENT_PIXEL)
                    visit(x, top + row * 8 + line);
        }
    }
}

// The cell that is seen at each pixel of the picture, from drawing all of them from back to front.
inline std::vector<CellPoint> FindSeenCells(const CPlayfield& playfield)
{
    std::vector<CellPoint> seen(PLAYFIELD_WIDTH * PLAYFIELD_DEPTH);
    for (int y = 0; y < MAP_DEPTH; y++)
        for (int x = 0; x < MAP_WIDTH; x++)
            for (int z = 0; z < MAP_LEVELS; z++)
                EachPixelOfCell(playfield, {x, y, z},
                    [&](int column, int row)
                    {
                        if (column >= 0 && column < PLAYFIELD_WIDTH && row >= 0 && row < PLAYFIELD_DEPTH)
                            seen[column + row * PLAYFIELD_WIDTH] = {x, y, z};
                    });
    return seen;
}
