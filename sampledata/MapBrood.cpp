/*
 * Draws what grows over the city map as patterns that can be laid side by side without a seam.
 * Noise and cells repeat because their grid numbers are wrapped, veins because they are drawn nine
 * times with an offset. A brood pattern is built at FINE times its size, in the order skin, veins,
 * nest, since later layers cover earlier ones, and is then shrunk. The ground uses the same noise
 * and cells but is painted at its final size. Seeds are fixed, so a stage looks the same in each
 * run.
 */
#include "MapBrood.h"

#include "Veins.h"

#include <algorithm>
#include <cmath>

namespace
{

int Wrapped(int place, int period)
{
    // The remainder of a negative number is negative in C++: -1 with a period of 8 gives -1, then
    // 7, and the second remainder leaves 7. Places from 0 on come out as usual.
    return (place % period + period) % period;
}

float WrappedClouds(float x, float y, int period, uint32_t seed)
{
    // Coordinates and period double together, so the finer layers repeat at the same distance as
    // the coarse one. The weights add up to 1.
    return 0.55f * WrappedNoise(x, y, period, seed) +
           0.3f * WrappedNoise(2 * x, 2 * y, 2 * period, seed + 1) +
           0.15f * WrappedNoise(4 * x, 4 * y, 4 * period, seed + 2);
}

struct Cell
{
    float middle = 0; // distance to it
    float wall = 0;   // distance to the next cell
    float chance = 0; // the cell's own number from 0 to 1
};

// Irregular cells, one in each unit, which repeat after the period.
Cell FindWrappedCell(float x, float y, int period, uint32_t seed)
{
    // The 9 is larger than the distance to a middle in the point's own unit, so the first
    // comparisons always replace it.
    Cell cell{9, 9, 0};
    float second = 9;
    for (int row = -1; row <= 1; row++)
        for (int column = -1; column <= 1; column++)
        {
            const int left = static_cast<int>(std::floor(x)) + column;
            const int top = static_cast<int>(std::floor(y)) + row;
            // Only the random numbers use wrapped places; the distance uses the plain ones. So the
            // cell at -1 has the shape of the one at period - 1 but lies next to cell 0.
            const auto number = [&](uint32_t which)
            { return PlaceNoise(Wrapped(left, period), Wrapped(top, period), seed + which); };
            const float distance = std::hypot(static_cast<float>(left) + 0.12f + 0.76f * number(1) - x,
                static_cast<float>(top) + 0.12f + 0.76f * number(2) - y);
            if (distance < cell.middle)
            {
                // The former nearest must be passed on before it is overwritten, or the second
                // distance would be lost.
                second = cell.middle;
                cell.middle = distance;
                cell.chance = number(3);
            }
            else
                second = std::min(second, distance);
        }
    // Zero where two middles are equally near, that is on the border, and growing towards the
    // inside of the cell.
    cell.wall = second - cell.middle;
    return cell;
}

constexpr Colour SHADOW = {7, 18, 12};
constexpr Colour FLESH = {30, 62, 38};
constexpr Colour VEIN = {98, 170, 74};
constexpr Colour GLOW = {176, 240, 96};
constexpr Colour EGG = {150, 156, 58};
constexpr Colour CORE = {255, 246, 168};

constexpr int FINE = 3; // the pattern is drawn this much larger
constexpr float HEART = BROOD_PATTERN / 2.0f;

struct Growth
{
    int roots;
    int forks;
    float width;
    float skin; // share of the ground that it covers
    float nest; // radius
    float heat; // of the nest
    bool hasEggs;
};
// The pattern comes again and again: its nest is calm, or all growth would look like real ones. Holes in the
// skin hide where it ends.
constexpr Growth GROWTHS[BROOD_STAGES] = {{9, 3, 2.0f, 0, 4.5f, 0.55f, false},
    {10, 2, 2.8f, 0.5f, 6, 0.45f, false}, {9, 2, 3.2f, 0.7f, 7, 0.35f, true}};

// Skin spreads from the nest; where the hive is old, eggs glow under it.
Colour SkinAt(float x, float y, const Growth& growth)
{
    constexpr int CELLS = 8;
    constexpr float SIZE = static_cast<float>(BROOD_PATTERN) / CELLS;
    const float relief = WrappedClouds(x / 12, y / 12, BROOD_PATTERN / 12, 17);
    // Measured from the centre of the pattern, so opposite edges get equal values and still join.
    const float near = std::exp(-std::hypot(x - HEART, y - HEART) / 34);
    // With a skin of 0.5 this is just the relief at the nest, which is therefore covered. At 48
    // from it, the middle of an edge, relief has to reach about 0.39, and with 0.7 about 0.19.
    const float spread = 0.52f * near + relief - 1.02f + growth.skin;
    if (spread < 0)
        return {0, 0, 0, 0};
    const float bend = 6 * (relief - 0.5f);
    const Cell cell = FindWrappedCell((x + bend) / SIZE, (y - bend) / SIZE, CELLS, 40);
    // Creases are dark along the borders of the cells and fade out where wall reaches about 0.45.
    const float fold = std::min(1.0f, cell.wall * 2.2f);
    Colour colour = Mix(SHADOW, FLESH, fold * (0.35f + 0.8f * relief) * std::min(1.0f, spread * 9 + 0.15f));
    if (!growth.hasEggs)
        return colour;
    // Full up to about 0.12 from the middle of the cell and gone at 0.45.
    const float egg = std::clamp(1.35f - cell.middle * 3, 0.0f, 1.0f);
    colour = Mix(colour, EGG, egg * (0.25f + 0.45f * cell.chance));
    // Squaring the chance leaves a bright core to few eggs: at a chance of 0.5 the share is at
    // most 0.19, at 1 it is 0.75.
    return Mix(colour, CORE, egg * egg * cell.chance * cell.chance * 0.75f);
}

void DrawNest(Canvas& canvas, const Growth& growth)
{
    canvas.Paint(
        [radius = growth.nest, warmth = growth.heat](int column, int row)
        {
            const float x = (static_cast<float>(column) + 0.5f) / FINE;
            const float y = (static_cast<float>(row) + 0.5f) / FINE;
            const float lump = 0.84f + 0.3f * WrappedNoise(x / 4, y / 4, BROOD_PATTERN / 4, 33);
            const float depth = std::hypot(x - HEART, y - HEART) / (radius * lump);
            if (depth > 1)
                return Colour{0, 0, 0, 0};
            // Lit from the upper left, and from within.
            const float light = 0.55f - (x - HEART + y - HEART) / (radius * 4);
            const Colour skin = Mix(SHADOW, VEIN, std::clamp(light * (1.15f - depth * depth), 0.0f, 1.0f));
            // Full warmth up to a depth of 0.17, none from 0.64 on, so the rim keeps its skin.
            const float heat = warmth * std::clamp(1.35f - depth * 2.1f, 0.0f, 1.0f);
            return Mix(skin, Mix(GLOW, CORE, heat), heat);
        });
}

} // namespace

Canvas DrawBroodPattern(int stage)
{
    constexpr int SIZE = BROOD_PATTERN * FINE;
    // The stage is used as an index unchecked and has to be from 0 to BROOD_STAGES - 1.
    const Growth& growth = GROWTHS[stage];
    Canvas canvas(SIZE, SIZE);
    if (growth.skin > 0)
        canvas.Paint(
            [&](int column, int row)
            {
                return SkinAt((static_cast<float>(column) + 0.5f) / FINE,
                    (static_cast<float>(row) + 0.5f) / FINE, growth);
            });

    std::vector<Vein> veins;
    Dice dice(static_cast<uint32_t>(stage) + 90);
    for (int i = 0; i < growth.roots; i++)
    {
        // Directions are spread evenly, then shifted by up to a quarter of a step: 9 roots are 40
        // degrees apart, give or take 10 each.
        const float angle = 6.2831853f * (static_cast<float>(i) + dice.Between(-0.25f, 0.25f)) /
                            static_cast<float>(growth.roots);
        const float width = growth.width * FINE * dice.Between(0.75f, 1.1f);
        // Only every third one comes from the nest, so that no star is seen in each repetition.
        const Spot root = i % 3 == 0 ? Spot{HEART * FINE, HEART * FINE}
                                     : Spot{dice.Between(0, SIZE), dice.Between(0, SIZE)};
        GrowVein(veins, dice, root, angle, width, dice.Between(48, 74), growth.forks);
    }
    // What leaves the pattern on one side comes back on the other.
    std::vector<Vein> wrapped;
    // Copy 4 is the unmoved one, the others lie around it. One ring of copies is enough as long as
    // no vein runs further than a whole pattern past the edge.
    for (int copy = 0; copy < 9; copy++)
        for (Vein vein : veins)
        {
            for (Spot& spot : vein.path)
                spot = {spot.x + static_cast<float>((copy % 3 - 1) * SIZE),
                    spot.y + static_cast<float>((copy / 3 - 1) * SIZE)};
            wrapped.push_back(std::move(vein));
        }
    DrawVeins(canvas, wrapped, FINE);
    DrawNest(canvas, growth);
    return canvas.Shrunk(BROOD_PATTERN, BROOD_PATTERN);
}

Canvas DrawMapGround(float growth)
{
    constexpr float UNIT = 32;
    constexpr int CELLS = GROUND_PATTERN / 32;
    Canvas canvas(GROUND_PATTERN, GROUND_PATTERN);
    canvas.Paint(
        [growth](int column, int row)
        {
            const float x = (static_cast<float>(column) + 0.5f) / UNIT;
            const float y = (static_cast<float>(row) + 0.5f) / UNIT;
            const float relief = WrappedClouds(x, y, CELLS, 3);
            const Colour soil = Mix(Colour{30, 11, 9}, Colour{14, 22, 10}, growth);
            Colour colour = Mix({8, 6, 6}, soil, 0.45f + relief);
            const float bend = 0.5f * (WrappedNoise(2 * x, 2 * y, 2 * CELLS, 8) - 0.5f);
            const Cell cell = FindWrappedCell(x + bend, y - bend, CELLS, 60);
            // The line along the borders widens with growth: it ends where wall is 0.059 at a
            // growth of 0.4 and 0.095 at 1.
            const float vein = std::max(0.0f, 1 - cell.wall / (0.035f + 0.06f * growth));
            return Mix(colour, Mix({46, 34, 16}, {44, 66, 24}, growth), vein * (0.5f + 0.5f * relief));
        });
    return canvas;
}
