/*
 * Lights the strips of a zone by giving each an index into the shared palette, whose lights hold
 * three colours at three points of a triangle. BuildRegionShading starts afresh and runs the
 * passes of ZoneLighting in order: ground, water, water edges, then lamps, each building on the
 * lights or water levels already there. BuildObjectLight prepares the lights of one object, which
 * SetObjectLight then switches. WriteLights and ReadLights carry the palette, the first lights and
 * the water over to a file, while second lights are worked out again on reading.
 */
#include <algorithm>
#include <bit>
#include <cmath>
#include <optional>

#include "map/Playfield.h"
#include "services/Report.h"

namespace
{

using Colour = ZoneShading::Factors;

constexpr int BRIGHTEST = 15;
// Lights multiply as a * b / 8, so a factor of 8 leaves the other as it is.
constexpr int UNCHANGED = 8;
constexpr Colour DAYLIGHT{UNCHANGED, UNCHANGED, UNCHANGED};

// Gives all three points of a triangle the same colour. Factors 0 to 2 belong to the first point,
// 3 to 5 to the second and 6 to 8 to the third.
LightFactors EvenLight(const Colour& colour)
{
    const auto [red, green, blue] = colour;
    return {red, green, blue, red, green, blue, red, green, blue};
}

// The result may refer into the palette's own list, which FindOrAddLight can move, so callers copy
// it before they add a light.
const LightFactors& LightOrDaylight(const LightPalette& lights, uint16_t index)
{
    return index != 0 ? lights.Get(index) : UNCHANGED_LIGHT;
}

// The colours from a surface downwards. Blue goes first.
struct Ramp
{
    Ramp(const Colour& highest, const Colour& lowest) : high(highest), low(lowest)
    {
        for (Colour* colour : {&high, &low})
            for (uint8_t& factor : *colour)
                factor = std::min<uint8_t>(factor, BRIGHTEST);
    }
    Colour At(int depth) const
    {
        // Each level of depth takes one from red and green and two from blue, down to the lowest
        // colour. From 8, 8, 8 with a lowest of 2, 2, 4, a depth of 3 gives 5, 5, 4.
        const auto factor = [&](int i, int darker)
        { return static_cast<uint8_t>(std::max(high[i] - darker, int{low[i]})); };
        return {factor(0, depth), factor(1, depth), factor(2, 2 * depth)};
    }

    Colour high;
    Colour low;
};

// What light falls on a triangle is worked out at three points of its cell's ground, in half cells from the
// cell's corner.
struct Point
{
    int x = 0;
    int y = 0;
};
constexpr std::array<Point, TILE_TRIANGLES> FIRST_POINTS{{{0, 0}, {0, 0}, {0, 1}, {0, 1}, {1, 0}, {1, 0},
    {0, 2}, {1, 1}, {1, 1}, {2, 0}, {1, 2}, {1, 2}, {2, 1}, {2, 1}, {2, 2}, {2, 2}}};

// The third point lies one half cell further in both x and y than the first; the second goes only
// along y for a left triangle and only along x for the others. From {0, 1}, a left one gets {0, 2}
// and {1, 2}, another {1, 1} and {1, 2}.
constexpr std::array<std::array<Point, 3>, TILE_TRIANGLES> BuildPoints()
{
    std::array<std::array<Point, 3>, TILE_TRIANGLES> points{};
    for (int i = 0; i < TILE_TRIANGLES; i++)
    {
        const auto [x, y] = FIRST_POINTS[i];
        const bool left = BlockIndex::IsLeft(TRIANGLE_PLACES[i].column, TRIANGLE_PLACES[i].row);
        points[i] = {{{x, y}, left ? Point{x, y + 1} : Point{x + 1, y}, {x + 1, y + 1}}};
    }
    return points;
}
constexpr auto POINTS = BuildPoints();

// How much a lamp adds at each of the three.
using Gain = std::array<int, 3>;

// Squared distance on the screen from the middle of a lamp's cell. x and y count half cells from that cell's
// corner, height is in world units.
constexpr int SquaredDistance(int x, int y, int height)
{
    // The middle of the cell is (1, 1), where both parts are 0. At (2, 1) they are -16 and -8,
    // which makes 320 before the height is added.
    const int across = 16 * (y - x);
    const int down = 8 * (2 - x - y);
    return across * across + down * down + height * height;
}
constexpr int HeightBelowLamp(int levels)
{
    // The lamp's own level gives 8 and the level above it -8, so once squared both are equally far
    // away; the level below gives 24.
    return LEVEL_HEIGHT / 2 - LEVEL_HEIGHT * levels;
}

// Cells around a lamp, both ends included.
struct Reach
{
    int cellsBefore = 0;
    int cellsAfter = 0;
    int levelsBelow = 0;
    int levelsAbove = 0;
};

// Calls visit(number, strip, gain) for every strip that the lamp reaches, with gainAt(x, y, levels) from 0 to
// 7 for a point given as for SquaredDistance.
template <class GainAt, class Visit>
void VisitLitStrips(BlockIndex& blocks, const CellPoint& lamp, const Reach& reach, GainAt gainAt, Visit visit)
{
    const int firstLevel = lamp.z - reach.levelsBelow;
    const int lastLevel = std::min(lamp.z + reach.levelsAbove, MAP_LEVELS - 2); // the highest stays dark
    const int lastX = std::min(lamp.x + reach.cellsAfter, MAP_WIDTH - 1);
    const int lastY = std::min(lamp.y + reach.cellsAfter, MAP_DEPTH - 1);
    for (int y = std::max(lamp.y - reach.cellsBefore, 0); y <= lastY; y++)
        for (int x = std::max(lamp.x - reach.cellsBefore, 0); x <= lastX; x++)
            for (const uint32_t number : blocks.OfColumn(x, y))
            {
                StripEntry& strip = blocks.All()[number];
                if (strip.level < firstLevel || strip.level > lastLevel)
                    continue;
                Gain gain{};
                for (int i = 0; i < 3; i++)
                {
                    const Point& point = POINTS[strip.triangle % TILE_TRIANGLES][i];
                    // A cell is two half cells wide: a point with x = 1 in the cell after the
                    // lamp's is asked for at x = 3.
                    gain[i] =
                        gainAt(2 * (x - lamp.x) + point.x, 2 * (y - lamp.y) + point.y, strip.level - lamp.z);
                }
                // Strips without any gain are passed over, so they cost no palette entry and no
                // record of an object's light.
                if (gain != Gain{})
                    visit(number, strip, gain);
            }
}

// Only the lit colours of a lamp add anything.
uint16_t AddLamp(LightPalette& lights, uint16_t base, const Colour& lamp, const Gain& gain)
{
    LightFactors light = LightOrDaylight(lights, base);
    // Factor i belongs to colour i % 3 at point i / 3. A red of 14 with a gain of 3 stops at 15.
    for (int i = 0; i < 9; i++)
        if (lamp[i % 3] == BRIGHTEST)
            light[i] = static_cast<uint8_t>(std::min(light[i] + gain[i / 3], BRIGHTEST));
    return lights.FindOrAddLight(light);
}

// How the light of a lamp fades, worked out once for all lamps of a size.
class Falloff
{
public:
    static constexpr int CELLS_BEFORE = 8;
    static constexpr int CELLS_AFTER = 7;
    static constexpr int LEVELS_BELOW = 12;
    static constexpr int LEVELS_ABOVE = 11;

    // A column of light is as bright at every level.
    Falloff(int radius, bool isColumn) : m_isColumn(isColumn)
    {
        m_gains.reserve(size_t{SIDE} * SIDE * (isColumn ? 1 : LEVELS));
        for (int level = -LEVELS_BELOW; level <= (isColumn ? -LEVELS_BELOW : LEVELS_ABOVE); level++)
            for (int y = 0; y < SIDE; y++)
                for (int x = 0; x < SIDE; x++)
                {
                    const double distance = std::sqrt(SquaredDistance(
                        x - 2 * CELLS_BEFORE, y - 2 * CELLS_BEFORE, isColumn ? 0 : HeightBelowLamp(level)));
                    // The gain falls evenly from 7 at the lamp to 0 at the radius. With a radius
                    // of 96, a distance of 48 makes the step 3.5, which is cut to 3 and leaves a
                    // gain of 4.
                    const double step = 7 * distance / radius;
                    m_gains.push_back(static_cast<uint8_t>(step < 7 ? 7 - static_cast<int>(step) : 0));
                }
    }
    int At(int x, int y, int levels) const
    {
        // Nothing is checked here, so a caller's reach must stay within the four limits above. A
        // column ignores the level and has just one layer in the table.
        const int level = m_isColumn ? 0 : levels + LEVELS_BELOW;
        return m_gains[(level * SIDE + y + 2 * CELLS_BEFORE) * SIDE + x + 2 * CELLS_BEFORE];
    }

private:
    // Points go up to 3 half cells into a cell, so the furthest lies at 2 * 7 + 3 = 17 from the
    // lamp. With the 16 before it that is index 33, the last of 34.
    static constexpr int SIDE = 2 * (CELLS_BEFORE + CELLS_AFTER + 1) + 2;
    static constexpr int LEVELS = LEVELS_BELOW + LEVELS_ABOVE + 1;

    bool m_isColumn = false;
    std::vector<uint8_t> m_gains;
};

// Everything that lights a zone once, while it is loaded.
class ZoneLighting
{
public:
    explicit ZoneLighting(CPlayfield& playfield)
        : m_playfield(playfield), m_blocks(playfield.blocks), m_lights(playfield.lights),
          m_waterCells(LEVEL_CELLS), m_lampCells(LEVEL_CELLS)
    {
        // One bit a level for each column, so that the later passes go straight to the water
        // surfaces and lamps instead of walking through all cells again.
        const std::span<const MapCell> cells = playfield.map.grid.Cells();
        for (int level = 0; level < MAP_LEVELS; level++)
            for (int column = 0; column < LEVEL_CELLS; column++)
            {
                const MapCell& cell = cells[column + level * LEVEL_CELLS];
                // The item has to be 0 or 1 here, as a larger value would set the bits of higher
                // levels.
                m_waterCells[column] |= uint32_t{cell.item} << level;
                m_lampCells[column] |= uint32_t{IsLamp(cell.type)} << level;
            }
    }

    void ShadeLevels(const ZoneShading& shading)
    {
        const Ramp ramp(shading.shadeHigh, shading.shadeLow);
        for (int y = 0; y < MAP_DEPTH; y++)
            for (int x = 0; x < MAP_WIDTH; x++)
            {
                if (IsLevel(shading.shadeLevel))
                    ShadeColumn(x, y, shading.shadeLevel, ramp, false);
                if (ramp.high == DAYLIGHT)
                    continue;
                // Strips above the shade level have no depth to darken them and take the ramp's
                // highest colour as it is.
                for (const uint32_t number : m_blocks.OfColumn(x, y))
                    if (StripEntry& strip = m_blocks.All()[number]; strip.level > shading.shadeLevel)
                        ShadeStrip(strip, EvenLight(ramp.high));
            }
    }

    void ShadeWater(const ZoneShading& shading)
    {
        const Ramp ramp(shading.waterHigh, shading.waterLow);
        // The zone's water level counts as a surface in every column, beside the surfaces that the
        // map itself marks. A level outside the map adds none.
        const uint32_t everywhere = IsLevel(shading.waterLevel) ? 1u << shading.waterLevel : 0;
        // Clearing the lowest bit each time takes the surfaces of a column from the bottom up.
        // With surfaces at 3 and 9, a strip at level 2 is shaded for both, and the two lights
        // multiply.
        for (int y = 0; y < MAP_DEPTH; y++)
            for (int x = 0; x < MAP_WIDTH; x++)
                for (uint32_t levels = m_waterCells[x + y * MAP_WIDTH] | everywhere; levels != 0;
                     levels &= levels - 1)
                    ShadeColumn(x, y, std::countr_zero(levels), ramp, shading.shadeIsWater);
    }

    // Works from the water levels that shading has recorded, so it has to follow ShadeLevels and
    // ShadeWater. A column of water is an edge if the one towards -y is dry, or if there is water
    // towards +y and none towards -x.
    void MarkWaterEdges()
    {
        OccupancyGrid& grid = m_playfield.map.occupancy;
        const auto isDry = [&](int x, int y) { return grid.At(x, y).waterLevel == NO_WATER; };
        for (int y = 0; y < MAP_DEPTH; y++)
            for (int x = 0; x < MAP_WIDTH; x++)
                if (!isDry(x, y))
                    grid.Edit(x, y)->waterEdge =
                        isDry(x, y - 1) || (!isDry(x, y + 1) && x > 0 && isDry(x - 1, y));
    }

    // The lamps that shine down through everything come last, in a pass of their own.
    void LightLamps(bool secondPass)
    {
        // Both passes go through all the lamps; ApplyCellLights turns away those that belong to
        // the other pass.
        for (int y = 0; y < MAP_DEPTH; y++)
            for (int x = 0; x < MAP_WIDTH; x++)
                for (uint32_t levels = m_lampCells[x + y * MAP_WIDTH]; levels != 0; levels &= levels - 1)
                    ApplyCellLights({x, y, std::countr_zero(levels)}, secondPass);
    }

private:
    static bool IsLevel(int level) { return level >= 0 && level < MAP_LEVELS; }

    enum LampType
    {
        LAMP_FIRST = 18,
        LAMP_SHINING_UP = 22,
        LAMP_SHINING_DOWN = 23,
        LAMP_LAST = 24,
        LAMP_OVERLAY = 26,
    };
    static bool IsLamp(int type) { return (type >= LAMP_FIRST && type <= LAMP_LAST) || type == LAMP_OVERLAY; }

    // Lights of two shadings multiply.
    void ShadeStrip(StripEntry& strip, LightFactors light)
    {
        // No light yet counts as unchanged light, so there is nothing to multiply. Otherwise 6
        // upon 4 gives 6 * 4 / 8 = 3, and 15 upon 15 would give 28 and stops at 15.
        if (strip.firstLight != 0)
            for (int i = 0; i < 9; i++)
                light[i] = static_cast<uint8_t>(
                    std::min(light[i] * m_lights.Get(strip.firstLight)[i] / UNCHANGED, BRIGHTEST));
        strip.firstLight = m_lights.FindOrAddLight(light);
    }

    // Darkens what lies at a surface and below it.
    void ShadeColumn(int x, int y, int surface, const Ramp& ramp, bool isWater)
    {
        for (const uint32_t number : m_blocks.OfColumn(x, y))
        {
            StripEntry& strip = m_blocks.All()[number];
            // Ending the loop here relies on OfColumn listing the strips of a column from the
            // lowest level up.
            if (strip.level > surface)
                break;
            ShadeStrip(strip, SlopingLight(ramp.At(surface - strip.level), strip.triangle % TILE_TRIANGLES));
            if (isWater)
            {
                // Each strip on the way up overwrites the level, so the column ends with that of
                // its highest strip at or below the surface. A column without such a strip stays
                // dry.
                m_playfield.map.occupancy.Edit(x, y)->waterLevel = strip.level;
                m_playfield.hasWaterLevels = true;
            }
        }
        // A marked surface is used up once it has been shaded. ShadeLevels runs first, so a
        // surface that lies at the shade level is gone before ShadeWater looks for it, and is
        // shaded there again only if the zone's water level is the same.
        uint32_t& waterCells = m_waterCells[x + y * MAP_WIDTH];
        if (waterCells >> surface & 1)
        {
            waterCells &= ~(1u << surface);
            m_playfield.map.grid.Edit(x, y, surface)->item = 0;
        }
    }

    // The lower edges of a cell are a little darker than its top.
    static LightFactors SlopingLight(const Colour& colour, int triangle)
    {
        // One bit a triangle. The triangles set here, 6 and 9 to 15, are those whose third point
        // lies 3 half cells out in x or y.
        static constexpr uint32_t DARK_AT_THIRD = 0b1111'1110'0100'0000;
        static constexpr uint32_t DARK_AT_SECOND = 0b1110'0100'0000'0000;
        LightFactors light = EvenLight(colour);
        for (int i = 0; i < 3; i++)
        {
            // Takes 1 away where the bit is set, but nothing from a 0, which would wrap round to
            // 255. A colour of 5 becomes 5, 5, 4 over the points of triangle 6 and 5, 4, 4 over
            // those of triangle 15.
            light[3 + i] -= DARK_AT_SECOND >> triangle & 1 && colour[i] > 0;
            light[6 + i] -= DARK_AT_THIRD >> triangle & 1 && colour[i] > 0;
        }
        return light;
    }

    void ApplyCellLights(const CellPoint& lamp, bool secondPass)
    {
        const MapCell& cell = m_playfield.map.grid.At(lamp.x, lamp.y, lamp.z);
        // The low half of the byte is the size, bits 4, 6 and 5 switch on red, green and blue, and
        // the top bit makes the cell glow. So 0x53 is a lamp of size 3 with red and green at 15
        // and blue unchanged, while 0xD3 glows with red and green at 3.
        const int lightSize = cell.light & 15;
        const bool glows = (cell.light & 0x80) != 0;
        const auto channel = [&](int bit)
        {
            if (!(cell.light >> bit & 1))
                return uint8_t{UNCHANGED};
            return static_cast<uint8_t>(glows ? lightSize : BRIGHTEST);
        };
        const Colour colour{channel(4), channel(6), channel(5)};
        if (glows)
        {
            if (!secondPass)
                AddCellGlow(lamp, colour);
            return;
        }
        // Overlay lamps belong to the second pass and all others to the first. A lamp with no
        // colour switched on would add nothing.
        if (secondPass != (cell.type == LAMP_OVERLAY) || colour == DAYLIGHT)
            return;

        // Sizes run from 3 to 15 from here on, which keeps them inside the 16 places of Falloffs.
        const int size = std::max(lightSize, 3);
        switch (cell.type)
        {
        case LAMP_SHINING_UP:
            return AddColumnLight(lamp, 1, size - 1, size, colour, &StripEntry::firstLight);
        case LAMP_SHINING_DOWN:
            return AddColumnLight(lamp, 14, 1, size, colour, &StripEntry::firstLight);
        // Lights strips from four levels below the lamp to one below it: a lamp at level 10
        // reaches levels 6 to 9. The result goes into the second light and leaves the first as it
        // was.
        case LAMP_OVERLAY:
            return AddColumnLight(lamp, 4, -1, size, colour, &StripEntry::secondLight);
        default:
            return AddLight(lamp,
                {.levelsBelow = Falloff::LEVELS_BELOW, .levelsAbove = Falloff::LEVELS_ABOVE},
                FalloffOf(m_pointLights, 32 * size, size, false), 32 * size, colour, &StripEntry::firstLight);
        }
    }

    // Lights nothing but its own cell, in just its colour.
    void AddCellGlow(const CellPoint& lamp, const Colour& colour)
    {
        for (const uint32_t number : m_blocks.OfColumn(lamp.x, lamp.y))
        {
            StripEntry& strip = m_blocks.All()[number];
            if (strip.level != lamp.z)
                continue;
            // The glow shifts the light by its distance from 8, so it can darken as well: a factor
            // of 6 with a glow of 3 ends at 6 + 3 - 8 = 1.
            LightFactors light = LightOrDaylight(m_lights, strip.firstLight);
            for (int i = 0; i < 9; i++)
                light[i] =
                    static_cast<uint8_t>(std::clamp(light[i] + colour[i % 3] - UNCHANGED, 0, BRIGHTEST));
            strip.firstLight = m_lights.FindOrAddLight(light);
        }
    }

    using LightOfStrip = uint16_t StripEntry::*;
    using Falloffs = std::array<std::optional<Falloff>, 16>;

    static const Falloff& FalloffOf(Falloffs& known, int radius, int size, bool isColumn)
    {
        // Built at first use and then looked up by size alone, so one array must always be asked
        // with the same radius and shape for a size. Point and column lamps therefore have an
        // array each.
        if (!known[size])
            known[size].emplace(radius, isColumn);
        return *known[size];
    }

    void AddColumnLight(const CellPoint& lamp, int levelsBelow, int levelsAbove, int size,
        const Colour& colour, LightOfStrip target)
    {
        AddLight(lamp, {.levelsBelow = levelsBelow, .levelsAbove = levelsAbove},
            FalloffOf(m_columnLights, 16 * size, size, true), 16 * size, colour, target);
    }

    void AddLight(const CellPoint& lamp, Reach reach, const Falloff& falloff, int radius,
        const Colour& colour, LightOfStrip target)
    {
        // Cells along the screen's diagonal lie closer together than their distance on the ground.
        const int cells = radius * 9 / 8 / CELL_SIZE + 1;
        // A radius of 96 asks for 108 / 32 + 1 = 4 cells. A radius of 480 asks for 17, which is
        // cut to the 8 and 7 that the falloff table covers.
        reach.cellsBefore = std::min(cells, Falloff::CELLS_BEFORE);
        reach.cellsAfter = std::min(cells, Falloff::CELLS_AFTER);
        VisitLitStrips(
            m_blocks, lamp, reach, [&](int x, int y, int levels) { return falloff.At(x, y, levels); },
            [&](uint32_t, StripEntry& strip, const Gain& gain)
            {
                // A strip's second light starts from its first light and then gathers further
                // overlay lamps on top. This is why the second pass has to wait until the first
                // lights are final.
                const uint16_t base = strip.*target != 0 ? strip.*target : strip.firstLight;
                strip.*target = AddLamp(m_lights, base, colour, gain);
            });
    }

    CPlayfield& m_playfield;
    BlockIndex& m_blocks;
    LightPalette& m_lights;
    // The levels at which a column has the surface of water, and lamps.
    std::vector<uint32_t> m_waterCells;
    std::vector<uint32_t> m_lampCells;
    Falloffs m_pointLights;
    Falloffs m_columnLights;
};

// Frames in the air are lit like the ground of their level.
std::array<uint16_t, MAP_LEVELS> BuildLevelLights(LightPalette& lights, const ZoneShading& shading)
{
    const Ramp ground(shading.shadeHigh, shading.shadeLow);
    const Ramp water(shading.waterHigh, shading.waterLow);
    std::array<uint16_t, MAP_LEVELS> levels{};
    const auto fillDownwards = [&](int surface, const Ramp& ramp)
    {
        for (int level = 0; level <= surface; level++)
            levels[level] = lights.FindOrAddLight(EvenLight(ramp.At(surface - level)));
    };
    // Each surface fills everything from its level down, so the higher one, met later, replaces
    // the lower. With shade at 4 and water at 7, levels 0 to 7 end with the water's ramp; at equal
    // levels the water wins too.
    for (int level = 0; level < MAP_LEVELS; level++)
    {
        if (level > shading.shadeLevel && ground.high != DAYLIGHT)
            levels[level] = lights.FindOrAddLight(UNCHANGED_LIGHT);
        if (level == shading.shadeLevel)
            fillDownwards(level, ground);
        if (level == shading.waterLevel)
            fillDownwards(level, water);
    }
    return levels;
}

void ForgetWater(CPlayfield& playfield)
{
    for (OccupancyCell& cell : playfield.map.occupancy.cells)
    {
        cell.waterLevel = NO_WATER;
        cell.waterEdge = false;
    }
    playfield.hasWaterLevels = false;
}

// In files, beside the level of a column's water.
constexpr uint8_t WATER_EDGE = 0x40;

void RestoreWater(CPlayfield& playfield, std::span<const uint8_t> columns)
{
    for (size_t i = 0; i < columns.size(); i++)
    {
        OccupancyCell& column = playfield.map.occupancy.cells[i];
        // The low six bits hold the level: 0x47 is water at level 7 on an edge.
        column.waterLevel = columns[i] % WATER_EDGE;
        column.waterEdge = (columns[i] & WATER_EDGE) != 0;
        // One column with a level inside the map is enough to set this for the whole zone.
        playfield.hasWaterLevels |= column.waterLevel < MAP_LEVELS;
    }
}

} // namespace

void CPlayfield::BuildRegionShading(const ZoneShading& shading)
{
    // Emptying the palette makes the old indices meaningless, so the strips drop theirs before any
    // new light is added.
    lights.Clear();
    for (StripEntry& strip : blocks.All())
        strip.firstLight = strip.secondLight = 0;
    levelLights = BuildLevelLights(lights, shading);
    ForgetWater(*this);

    // Has to be made before the shading starts, since it notes the water surfaces that ShadeColumn
    // then removes from the map.
    ZoneLighting lighting(*this);
    lighting.ShadeLevels(shading);
    lighting.ShadeWater(shading);
    lighting.MarkWaterEdges();
    lighting.LightLamps(false);
    lighting.LightLamps(true);
}

int CPlayfield::BuildObjectLight(int slot, const CellPoint& cell, int size, int red, int green, int blue)
{
    const Colour colour{static_cast<uint8_t>(red), static_cast<uint8_t>(green), static_cast<uint8_t>(blue)};
    if (slot < 0 || slot >= OBJECT_LIGHTS)
        return 0;
    std::vector<ObjectLightRecord>& records = m_objectLights[slot];
    records.clear();
    // AddLamp adds only colours that are exactly 15, so without one of them the light would change
    // nothing. The slot is left empty.
    if (size < 1 || std::ranges::find(colour, BRIGHTEST) == colour.end())
        return 0;

    const Reach reach = size == 1 ? Reach{2, 2, 5, 4} : Reach{size + 1, size, size + 4, size + 3};
    const int radius = size == 1 ? 40 : 32 * size;
    // Fades with the square of the distance, unlike the lamps of the zone. With a radius of 64, a
    // distance of 32 gives 7 - 7 * 1024 / 4096 = 6, where a Falloff would give 4.
    const auto gainAt = [radius](int x, int y, int levels)
    { return std::max(7 - 7 * SquaredDistance(x, y, HeightBelowLamp(levels)) / (radius * radius), 0); };
    VisitLitStrips(blocks, cell, reach, gainAt,
        [&](uint32_t number, const StripEntry& strip, const Gain& gain)
        {
            // The strip itself stays as it is until SetObjectLight. Both lights rest on its first
            // light at this moment, including that of any other object that is lit now.
            records.push_back({.strip = number,
                .lightOn = AddLamp(lights, strip.firstLight, colour, gain),
                .lightOff = strip.firstLight});
        });
    // SetObjectLight draws a block whenever it differs from that of the record before, so keeping
    // strips in order of number avoids drawing again where a block's strips are numbered together.
    std::ranges::sort(records, {}, &ObjectLightRecord::strip);
    return static_cast<int>(records.size());
}

bool CPlayfield::SetObjectLight(int slot, bool on)
{
    if (slot < 0 || slot >= OBJECT_LIGHTS || m_objectLights[slot].empty())
        return false;
    // All strips get their light before any block is drawn, because one block can hold several of
    // them. The records hold whole lights, not differences, so setting the same state twice does
    // no harm.
    for (const ObjectLightRecord& record : m_objectLights[slot])
        blocks.All()[record.strip].firstLight = on ? record.lightOn : record.lightOff;
    int drawn = -1;
    for (const ObjectLightRecord& record : m_objectLights[slot])
        if (const int block = BlockIndex::BlockOf(blocks.All()[record.strip]); block != drawn)
        {
            DrawBlock(block % BLOCK_COLUMNS, block / BLOCK_COLUMNS, false);
            redrawnBlocks[block] = 1;
            drawn = block;
        }
    return true;
}

std::vector<uint8_t> CPlayfield::WriteLights() const
{
    // An object's light comes back with the object. If it were kept lit here, it could never go out again.
    std::vector<uint16_t> firstLights;
    for (const StripEntry& strip : blocks.All())
        firstLights.push_back(strip.firstLight);
    // Where several slots hold the same strip, the lowest slot is written last and decides.
    for (int slot = OBJECT_LIGHTS - 1; slot >= 0; slot--)
        for (const ObjectLightRecord& record : m_objectLights[slot])
            firstLights[record.strip] = record.lightOff;

    // ReadLights takes the parts in this same order: the palette, a light for each strip, a byte
    // for each column.
    ByteWriter file;
    lights.Write(file);
    for (const uint16_t light : firstLights)
        file.U16(light);
    for (const OccupancyCell& column : map.occupancy.cells)
        file.U8(static_cast<uint8_t>(column.waterLevel | (column.waterEdge ? WATER_EDGE : 0)));
    return file.TakeData();
}

bool CPlayfield::ReadLights(std::span<const uint8_t> file, const ZoneShading& shading)
{
    ByteReader reader(file);
    lights.Read(reader);
    for (StripEntry& strip : blocks.All())
    {
        const uint16_t light = reader.U16();
        // Get does not check its index, so one beyond the palette becomes no light. This has to
        // happen before BuildLevelLights adds entries that the file did not have.
        strip.firstLight = light <= lights.Count() ? light : 0;
        strip.secondLight = 0;
    }
    std::vector<uint8_t> water(LEVEL_CELLS);
    for (uint8_t& column : water)
        column = reader.U8();
    if (!reader.Ok())
        ReportError("The lights of this zone are incomplete");

    levelLights = BuildLevelLights(lights, shading);
    ForgetWater(*this);
    // Water is restored whole or not at all; after an incomplete file the zone has none.
    if (reader.Ok())
        RestoreWater(*this, water);
    // The first lights from the file already contain the shading and the lamps of the first pass,
    // so only the overlay lamps, which fill the second lights, are applied again.
    ZoneLighting(*this).LightLamps(true);
    return reader.Ok();
}
