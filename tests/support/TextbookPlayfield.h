/*
 * Computes strips, lights, water and picture from a grid and its tiles by straightforward loops,
 * and compares them with what the game's classes hold. BuildBlocks sorts the visible triangles
 * into blocks of the screen, BuildLights then writes light numbers into these strips, and Draw
 * reads both, so they have to be called in this order. All of them walk the map through EachCell,
 * whose order decides what covers what and how the lights add up. Strips refer to lights by their
 * place in m_Lights counted from 1; 0 means none.
 */
#pragma once

#include "map/Playfield.h"

#include <algorithm>
#include <cmath>
#include <vector>

// The map's picture in its plainest form, cell by cell: the measure for the results and the speed of the
// game's own. Lights are found by looking through all of them, strips by looking through their block.
class TextbookPlayfield
{
public:
    struct Strip
    {
        // The cell, and which of its tile's 16 triangles this is.
        int x, y, z, number;
        int first = 0, second = 0; // lights, counted from 1
    };

    // The grid and the tiles are only referred to and must outlive this object. 63 in m_Water
    // stands for a dry cell.
    TextbookPlayfield(const MapGrid& grid, const TileStore& tiles)
        : m_Grid(grid), m_Tiles(tiles), m_Water(LEVEL_CELLS, 63), m_WaterEdge(LEVEL_CELLS),
          m_Picture(PLAYFIELD_WIDTH * PLAYFIELD_DEPTH)
    {
    }

    void BuildBlocks()
    {
        m_Blocks.assign(BLOCK_COLUMNS * BLOCK_ROWS, {});
        EachCell(
            [&](int x, int y, int z)
            {
                const int tile = m_Grid.At(x, y, z).tile;
                EachTriangle(x, y, z,
                    [&](int number, int block)
                    {
                        // What came earlier in this block lies behind, so an opaque triangle
                        // removes it. Find then returns null for the removed strips, and they get
                        // no light.
                        if (m_Tiles.OpaqueTriangles(tile) >> number & 1)
                            m_Blocks[block].clear();
                        m_Blocks[block].push_back({x, y, z, number});
                    });
            });
    }

    void BuildLights(const ZoneShading& shading)
    {
        // Strips that still carry numbers from an earlier run would point into the emptied table;
        // BuildBlocks has to come before each call, as it makes them anew.
        m_Lights.clear();
        // A copy, because the marks are struck out as soon as a column has been shaded.
        std::vector<uint8_t> isWater(MAP_CELLS);
        for (int i = 0; i < MAP_CELLS; i++)
            isWater[i] = m_Grid.Cells()[i].item;
        for (int pass = 1; pass <= 2; pass++)
            EachCell(
                [&](int x, int y, int z)
                {
                    uint8_t& water = isWater[MapGrid::Index(x, y, z)];
                    const auto& high = pass == 1 ? shading.shadeHigh : shading.waterHigh;
                    const auto& low = pass == 1 ? shading.shadeLow : shading.waterLow;
                    // The first pass shades down from the shade level, the second down from cells
                    // marked as water and from the water level. A marked cell at the shade level
                    // loses its mark in the first pass, so it isn't shaded again as water unless
                    // it is at the water level too.
                    if (pass == 1 ? z == shading.shadeLevel : water || z == shading.waterLevel)
                    {
                        for (int level = 0; level <= z; level++)
                            ShadeCell(x, y, level, z - level, high, low, pass == 2 && shading.shadeIsWater);
                        water = 0;
                    }
                    else if (pass == 1 && z > shading.shadeLevel && high != ZoneShading::Factors{8, 8, 8})
                        EachStrip(x, y, z, [&](Strip& strip) { Shade(strip, Even(high)); });
                });
        // The first and last rows are left out, since the rows before and after are read. Water is
        // an edge where the row before is dry. Otherwise it is one where the cell to the left is
        // dry, provided the row after is water; x > 0 keeps that look to the left within the row.
        for (int y = 1; y < MAP_DEPTH - 1; y++)
            for (int x = 0; x < MAP_WIDTH; x++)
            {
                const int i = x + y * MAP_WIDTH;
                if (m_Water[i] == 63)
                    continue;
                if (m_Water[i - MAP_WIDTH] == 63)
                    m_WaterEdge[i] = 1;
                else if (m_Water[i + MAP_WIDTH] != 63)
                    m_WaterEdge[i] = x > 0 && m_Water[i - 1] == 63;
            }
        // All first lights must be complete before the second pass, because LightStrip builds a
        // strip's second light on its first.
        for (int pass = 1; pass <= 2; pass++)
            EachCell([&](int x, int y, int z) { LightCell(x, y, z, pass); });
    }

    // From back to front, whether a later cell covers it or not.
    void Draw()
    {
        std::ranges::fill(m_Picture, uint16_t{0});
        EachCell(
            [&](int x, int y, int z)
            {
                const int tile = m_Grid.At(x, y, z).tile;
                EachTriangle(x, y, z,
                    [&](int number, int block)
                    {
                        const Strip* strip = Find(block, x, y, z);
                        const int column = block % BLOCK_COLUMNS, row = block / BLOCK_COLUMNS;
                        // Cells lie an even number of blocks apart in both directions, so the
                        // block's parity equals that of the triangle's own place, which LightStrip
                        // uses.
                        const bool left = (column + row) % 2 != 0;
                        const uint16_t* pixels = m_Tiles.Pixels(tile * 16 + number);
                        uint16_t* to = &m_Picture[column * 16 + row * 8 * PLAYFIELD_WIDTH];
                        // Triangles whose strip was removed are drawn plain as well; the opaque
                        // one that removed them is painted over them later.
                        if (!strip || (!strip->first && !strip->second))
                            (left ? g_BlitterTable.BlitLeftTriangle2BPP
                                  : g_BlitterTable.BlitRightTriangle2BPP)(pixels, to);
                        if (strip)
                            for (const int light : {strip->first, strip->second})
                                if (light)
                                    (left ? g_BlitterTable.BlitRGBMixLeftTriangle2BPP
                                          : g_BlitterTable.BlitRGBMixRightTriangle2BPP)(
                                        pixels, to, m_Lights[light - 1]);
                    });
            });
    }

    // Whether the game's playfield has the same strips in the same order, with the same lights.
    bool Equals(const CPlayfield& other) const
    {
        // The numbers may differ if the two tables were filled in another order, so the factors
        // themselves are compared. No light equals only no light.
        const auto same = [&](int light, int otherLight) {
            return light && otherLight ? m_Lights[light - 1] == other.lights.Get(otherLight)
                                       : light == otherLight;
        };
        for (int block = 0; block < BLOCK_COLUMNS * BLOCK_ROWS; block++)
            if (!std::ranges::equal(m_Blocks[block],
                    other.blocks.Strips(block % BLOCK_COLUMNS, block / BLOCK_COLUMNS),
                    [&](const Strip& a, const StripEntry& b)
                    {
                        // The game keeps tile and triangle in one number: 83 is triangle 3 of tile
                        // 5.
                        return a.x == b.x && a.y == b.y && a.z == b.level && a.number == b.triangle % 16 &&
                               m_Grid.At(a.x, a.y, a.z).tile == b.triangle / 16 &&
                               same(a.first, b.firstLight) && same(a.second, b.secondLight);
                    }))
                return false;
        return true;
    }
    bool WaterEquals(const OccupancyGrid& other) const
    {
        for (int i = 0; i < LEVEL_CELLS; i++)
            if (other.cells[i].waterLevel != m_Water[i] ||
                other.cells[i].waterEdge != bool{m_WaterEdge[i] != 0})
                return false;
        return true;
    }
    bool PictureEquals(const PixelView& other) const
    {
        // Reads as many pixels as m_Picture has, in one run; the other picture must be at least
        // that big and have no gaps between its rows.
        return std::equal(m_Picture.begin(), m_Picture.end(), other.pixels);
    }

private:
    using Factors = ZoneShading::Factors;

    template <class Visit> static void EachCell(Visit visit)
    {
        // From back to front, and in a column from the bottom up. A change of this order changes
        // the strips, the lights and the picture.
        for (int y = 0; y < MAP_DEPTH; y++)
            for (int x = 0; x < MAP_WIDTH; x++)
                for (int z = 0; z < MAP_LEVELS; z++)
                    visit(x, y, z);
    }
    template <class Visit> void EachTriangle(int x, int y, int z, Visit visit) const
    {
        const int tile = m_Grid.At(x, y, z).tile;
        // Tiles 0 and 1 have no triangles to show.
        if (tile < 2)
            return;
        const uint16_t visible = m_Tiles.VisibleTriangles(tile);
        for (int i = 0; i < 16; i++)
        {
            // Cell 65, 65 at level 5, with a triangle at column 0 and row 0, comes to left 1280
            // and top 1360, which is block column 80 and row 170. Triangles outside the picture
            // are dropped here, so the block number is valid for all visitors.
            const int left = 1280 + (x - y) * 32 + TRIANGLE_PLACES[i].column * 16;
            const int top = (x + y) * 16 - 640 - 16 * z + TRIANGLE_PLACES[i].row * 8;
            if (visible >> i & 1 && left >= 0 && left <= 2544 && top >= 0 && top <= 2224)
                visit(i, left / 16 + top / 8 * BLOCK_COLUMNS);
        }
    }
    const Strip* Find(int block, int x, int y, int z) const
    {
        // Backwards, so the strip added last is found first. Null when a nearer opaque triangle
        // has removed it.
        for (size_t i = m_Blocks[block].size(); i-- > 0;)
            if (const Strip& strip = m_Blocks[block][i]; strip.x == x && strip.y == y && strip.z == z)
                return &strip;
        return nullptr;
    }
    template <class Visit> void EachStrip(int x, int y, int z, Visit visit)
    {
        EachTriangle(x, y, z,
            [&](int, int block)
            {
                // The strip lives in m_Blocks, which isn't constant here; only Find, which Draw
                // needs too, returns it as such.
                if (const Strip* strip = Find(block, x, y, z))
                    visit(const_cast<Strip&>(*strip));
            });
    }

    static LightFactors Even(const Factors& c)
    {
        // Nine factors: three colours for each of the triangle's three points.
        return {c[0], c[1], c[2], c[0], c[1], c[2], c[0], c[1], c[2]};
    }
    static uint8_t Clamp(int factor) { return static_cast<uint8_t>(std::clamp(factor, 0, 15)); }
    int FindOrAdd(const LightFactors& light)
    {
        // Equal lights share one entry. When the table is full the answer is 0, which leaves the
        // strip without a light.
        for (size_t i = 0; i < m_Lights.size(); i++)
            if (m_Lights[i] == light)
                return static_cast<int>(i) + 1;
        if (m_Lights.size() == 16384)
            return 0;
        m_Lights.push_back(light);
        return static_cast<int>(m_Lights.size());
    }

    void Shade(Strip& strip, LightFactors light)
    {
        // Shading multiplies in eighths: a 6 upon a 6 gives 36 / 8 = 4. Lamps add instead, in
        // LightStrip.
        if (strip.first)
            for (int i = 0; i < 9; i++)
                light[i] = Clamp(light[i] * m_Lights[strip.first - 1][i] / 8);
        strip.first = FindOrAdd(light);
    }
    void ShadeCell(int x, int y, int z, int depth, const Factors& high, const Factors& low, bool marksWater)
    {
        // Each level down takes 1 from the first two colours and 2 from the third, but not below
        // low. From 6, 7, 8 with the lower bound 2, 3, 4, depth 3 gives 3, 4, 4.
        const int colour[] = {std::max(high[0] - depth, int{low[0]}), std::max(high[1] - depth, int{low[1]}),
            std::max(high[2] - 2 * depth, int{low[2]})};
        EachStrip(x, y, z,
            [&](Strip& strip)
            {
                const int n = strip.number;
                // Some triangles are one step darker at their second and third points, others only
                // at the third. A factor of 4 becomes 4, 3, 3 in triangle 10 and 4, 4, 3 in
                // triangle 6.
                const bool darkSecond = n == 10 || n == 13 || n == 14 || n == 15;
                const bool darkThird = darkSecond || n == 6 || n == 9 || n == 11 || n == 12;
                LightFactors light{};
                for (int i = 0; i < 3; i++)
                {
                    light[i] = Clamp(colour[i]);
                    light[3 + i] = Clamp(colour[i] - darkSecond);
                    light[6 + i] = Clamp(colour[i] - darkThird);
                }
                Shade(strip, light);
                // Columns are shaded upwards, so the highest level that still has a strip remains.
                if (marksWater)
                    m_Water[x + y * MAP_WIDTH] = static_cast<uint8_t>(z);
            });
    }

    void LightCell(int x, int y, int z, int pass)
    {
        const MapCell& cell = m_Grid.At(x, y, z);
        const int type = cell.type, size = cell.light & 15;
        // Type 25 gives no light.
        if (!(type >= 18 && type <= 24) && type != 26)
            return;
        Factors colour{8, 8, 8};
        const bool glows = (cell.light & 0x80) != 0;
        // 8 is neutral. A lamp raises its colours towards 15; a glowing cell uses its size as the
        // factor, so a size below 8 darkens.
        const auto lit = static_cast<uint8_t>(glows ? size : 15);
        if (cell.light & 0x10)
            colour[0] = lit;
        if (cell.light & 0x40)
            colour[1] = lit;
        if (cell.light & 0x20)
            colour[2] = lit;
        if (glows)
        {
            // Changes only the cell's own strips, and once: 0x9C has size 12 and adds 12 - 8 = 4
            // to the first colour.
            if (pass == 1)
                EachStrip(x, y, z,
                    [&](Strip& strip)
                    {
                        LightFactors light = strip.first ? m_Lights[strip.first - 1] : Even({8, 8, 8});
                        for (int i = 0; i < 9; i++)
                            light[i] = Clamp(light[i] + colour[i % 3] - 8);
                        strip.first = FindOrAdd(light);
                    });
            return;
        }
        // Even the smallest lamp gets a size of 3, a radius of 48 or 96.
        const int n = std::max(size, 3);
        // Type 26 shines on the four levels below it and goes into the second light. Type 22
        // shines mostly upwards, 23 downwards, and the rest in all directions with twice the
        // radius.
        if (pass == 2 && type == 26)
            AddLamp(x, y, z, z - 4, z - 1, 16 * n, true, colour, true);
        else if (pass == 1 && type == 22)
            AddLamp(x, y, z, z - 1, z + n - 1, 16 * n, true, colour, false);
        else if (pass == 1 && type == 23)
            AddLamp(x, y, z, z - 14, z + 1, 16 * n, true, colour, false);
        else if (pass == 1 && type != 26)
            AddLamp(x, y, z, z - 12, z + 11, 32 * n, false, colour, false);
    }
    void AddLamp(int x, int y, int z, int firstLevel, int lastLevel, int radius, bool isColumn,
        const Factors& colour, bool second)
    {
        // The limits keep to the map. They also cut off large lights: a radius of 480 reaches
        // beyond the 8 cells.
        for (int level = std::max(firstLevel, 0); level <= std::min(lastLevel, 24); level++)
            for (int cellY = std::max(y - 8, 0); cellY <= std::min(y + 7, 129); cellY++)
                for (int cellX = std::max(x - 8, 0); cellX <= std::min(x + 7, 129); cellX++)
                    EachStrip(cellX, cellY, level,
                        [&](Strip& strip) {
                            // A column takes the height of the level being lit, so its distance in
                            // height is 0 and the light is equally wide on all its levels. Other
                            // lamps shine from the middle of their cell's height.
                            LightStrip(strip, 32 * x + 16, 32 * y + 16, isColumn ? 16 * level : 16 * z + 8,
                                radius, colour, second);
                        });
    }
    void LightStrip(
        Strip& strip, int centreX, int centreY, int centreZ, int radius, const Factors& colour, bool second)
    {
        // Where in the cell, 32 units wide, the first point of each triangle lies.
        static constexpr int POINTS[16][2] = {{0, 0}, {0, 0}, {0, 16}, {0, 16}, {16, 0}, {16, 0}, {0, 32},
            {16, 16}, {16, 16}, {32, 0}, {16, 32}, {16, 32}, {32, 16}, {32, 16}, {32, 32}, {32, 32}};
        const auto [column, row] = TRIANGLE_PLACES[strip.number];
        const int px = 32 * strip.x + POINTS[strip.number][0], py = 32 * strip.y + POINTS[strip.number][1];
        const bool left = (column + row) % 2 != 0;
        // Left and right triangles share the first and third points and differ in the second.
        const int samples[3][2] = {{px, py}, {left ? px : px + 16, left ? py + 16 : py}, {px + 16, py + 16}};
        LightFactors light{};
        for (int i = 0; i < 3; i++)
        {
            const double dx = centreX - samples[i][0], dy = centreY - samples[i][1];
            // The axes of the screen, across and down, as in EachTriangle; so a light on the
            // ground looks round in the picture.
            const double u = dx - dy, v = (dx + dy) / 2, w = centreZ - 16 * strip.z;
            // Runs from 0 at the lamp to 7 at the radius. At a distance of 80 with a radius of 160
            // it is 3.5, which gives 15 - 3 = 12; at the rim 8 is left, no change.
            const double s = 7 * std::sqrt(u * u + v * v + w * w) / radius;
            for (int c = 0; c < 3; c++)
                light[i * 3 + c] =
                    s <= 7 && colour[c] == 15 ? static_cast<uint8_t>(15 - static_cast<int>(s)) : 8;
        }
        // Out of reach: without this, untouched strips would get a neutral light and no longer be
        // equal to the game's.
        if (light == Even({8, 8, 8}))
            return;
        // The second light starts from the first one and afterwards from itself, so several lamps
        // add up: 6 and 12 make 6 + 12 - 8 = 10.
        const int base = second && strip.second ? strip.second : strip.first;
        if (base)
            for (int i = 0; i < 9; i++)
                light[i] = Clamp(m_Lights[base - 1][i] + light[i] - 8);
        (second ? strip.second : strip.first) = FindOrAdd(light);
    }

    const MapGrid& m_Grid;
    const TileStore& m_Tiles;
    std::vector<std::vector<Strip>> m_Blocks;
    std::vector<LightFactors> m_Lights;
    // The level of the water in each column of the map, as WaterEquals compares it.
    std::vector<uint8_t> m_Water;
    std::vector<uint8_t> m_WaterEdge;
    std::vector<uint16_t> m_Picture;
};
