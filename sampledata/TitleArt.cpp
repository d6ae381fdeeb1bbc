/*
 * Paints the 800 x 600 night picture from numbers alone, layer upon layer from back to front: sky,
 * glow, veins, hive, rows of houses with haze between them, spores and foreground. Each step
 * paints over what is already on the canvas, so the order of the calls decides what hides what.
 * The layers share one centre, HEART, and Falloff measures from it how much of the brood's light
 * reaches a place. Chance comes from dice and noise with fixed seeds, and a draw added or removed
 * changes whatever is drawn later from the same dice. TitleArt keeps its finished picture, while
 * DrawCityView paints anew at each call and leaves layers out according to the growth.
 */
#include "TitleArt.h"

#include "Noise.h"
#include "Veins.h"

#include <algorithm>
#include <cmath>

namespace
{

constexpr int WIDTH = 800;
constexpr int HEIGHT = 600;

constexpr Spot HEART = {335, 318}; // the brood's, behind the houses
constexpr float HORIZON = 400;

constexpr Colour NIGHT = {5, 9, 20};
constexpr Colour DUSK = {9, 34, 42};
constexpr Colour BROOD = {120, 235, 90};
constexpr Colour BROOD_CORE = {255, 244, 150};
constexpr Colour HAZE = {34, 92, 66};
constexpr Colour LAMP = {255, 186, 92};

// Gives 1 at the heart and falls off as a bell curve: at a distance of reach to the side it is
// exp(-1), about 0.37. Heights count 1.25 times, so the light forms a flat oval that is down to
// 0.37 at 0.8 of reach above or below. The reach must not be 0.
float Falloff(float x, float y, float reach)
{
    const float distance = std::hypot(x - HEART.x, (y - HEART.y) * 1.25f) / reach;
    return std::exp(-distance * distance);
}

void PaintSky(Canvas& canvas)
{
    canvas.Paint(
        [](int column, int row)
        {
            const auto x = static_cast<float>(column);
            const auto y = static_cast<float>(row);
            // The clamp leaves everything from row 400 down in plain DUSK, as y / HORIZON would go
            // on past 1 there.
            Colour colour = Mix(NIGHT, DUSK, std::clamp(y / HORIZON, 0.0f, 1.0f));

            // Clouds drawn out towards the heart, lit from below.
            const float warp = CloudNoise(x / 160, y / 90, 3, 5) * 1.6f;
            // The first noise shifts the place where the second is read, which bends the clouds
            // into streaks instead of round blots.
            const float cloud = CloudNoise(x / 150 + warp, y / 62 + warp * 0.7f, 5, 11);
            // Noise below 0.38 is clear sky, and from about 0.76 on the cloud is full. A value of
            // 0.58 gives 0.2 * 2.6 = 0.52.
            const float body = std::clamp((cloud - 0.38f) * 2.6f, 0.0f, 1.0f);
            const float light = Falloff(x, y, 330);
            colour = Mix(colour, {12, 22, 34}, body * 0.6f);
            // Clear sky still takes 22 per cent of the light, so that the glow doesn't break off
            // between the clouds. Squaring the body keeps their thin edges dim.
            const float lit = light * (0.22f + 0.78f * body * body);
            colour.red += BROOD.red * lit * 0.50f;
            colour.green += BROOD.green * lit * 0.52f;
            colour.blue += BROOD.blue * lit * 0.55f;
            return colour;
        });

    Dice dice(3);
    for (int i = 0; i < 170; i++)
    {
        // The draws stand in braces and so run from left to right: column first, then row.
        const Spot star = {dice.Between(0, WIDTH), dice.Between(0, 230)};
        // Stars go out in the glow. Where the falloff is 0.5 or more, within about 300 pixels to
        // the side of the heart, nothing is left of them; at 0.3 they keep 0.4 of their light.
        const float dark = 1 - std::min(1.0f, Falloff(star.x, star.y, 360) * 2);
        canvas.BlendPixel(static_cast<int>(star.x), static_cast<int>(star.y), {190, 215, 235},
            dark * dice.Between(0.05f, 0.6f));
    }
}

// GrowVein fills the list with the vein and its forks, and each piece is then drawn from its start
// width to its end width. The dice belong to the caller and move on, so one vein's draws shape the
// next.
void DrawVein(Canvas& canvas, Dice& dice, Spot place, float angle, float width, float length, int forks)
{
    std::vector<Vein> veins;
    GrowVein(veins, dice, place, angle, width, length, forks);
    for (const Vein& vein : veins)
        canvas.DrawLine(vein.path, vein.startWidth, vein.endWidth, BROOD);
}

void PaintVeins(Canvas& canvas)
{
    // The veins get a canvas of their own because they are added as light: its black ground adds
    // nothing to the sky.
    Canvas veins(WIDTH, HEIGHT);
    veins.Fill({0, 0, 0});
    Dice dice(21);
    constexpr int ROOTS = 12;
    for (int i = 0; i < ROOTS; i++)
    {
        // Rows count downwards, so negative angles point up. The roots fan out over the upper
        // half, from about -3.06 on the left for the first to -0.08 on the right for the last.
        const float angle = -3.2f + 3.26f * (static_cast<float>(i) + 0.5f) / ROOTS;
        DrawVein(veins, dice, {HEART.x + 60 * std::cos(angle), HEART.y + 20 + 50 * std::sin(angle)},
            angle + dice.Between(-0.1f, 0.1f), dice.Between(7, 13), dice.Between(65, 100), 4);
    }
    // They fade where the sky is far from the heart.
    veins.Paint(
        [](int x, int y)
        {
            // This lays black over the veins, thicker the farther out. Near the heart, where the
            // falloff is above 0.91, nothing is covered; 270 pixels to the side 0.37 * 1.1 leaves
            // about 0.4 of the light. It has to happen before the copy below, or the shine would
            // not fade with them.
            const float near = Falloff(static_cast<float>(x), static_cast<float>(y), 270);
            return Colour{0, 0, 0, 1 - std::min(1.0f, near * 1.1f)};
        });
    // Only the copy is blurred, so the sharp veins are still there for the last step. The second
    // blur works on the result of the first and gives the wide glow around the narrow one.
    Canvas shine = veins;
    shine.Blur(2);
    canvas.AddLight(shine, 0.5f);
    shine.Blur(10);
    canvas.AddLight(shine, 0.8f);
    canvas.AddLight(veins, 0.2f);
}

struct Cell
{
    float middle = 0; // 1 in the middle of a cell, 0 far from it
    float wall = 0;   // 0 on the border between two cells
    float chance = 0; // the cell's own number from 0 to 1
};

// Irregular cells, one in each unit of x and y.
Cell FindCell(float x, float y)
{
    // Each cell's centre is shifted within its unit by 0.15 to 0.85, so the nearest two are sought
    // in the unit of the point and its eight neighbours. The 9 is more than any distance that can
    // occur there.
    float nearest = 9, second = 9, chance = 0;
    for (int row = -1; row <= 1; row++)
        for (int column = -1; column <= 1; column++)
        {
            const float left = std::floor(x) + static_cast<float>(column);
            const float top = std::floor(y) + static_cast<float>(row);
            const float distance = std::hypot(left + 0.15f + 0.7f * SmoothNoise(left, top, 71) - x,
                top + 0.15f + 0.7f * SmoothNoise(left, top, 72) - y);
            if (distance < nearest)
            {
                // The old nearest has to move to second before it is overwritten, or the border
                // between the two cells would be lost.
                second = nearest;
                nearest = distance;
                chance = SmoothNoise(left, top, 73);
            }
            else
                second = std::min(second, distance);
        }
    // On a border both centres are equally far and the wall is 0; from a difference of about 0.31
    // on it is 1. Distances of 0.3 and 0.5 give a middle of 0.7 and a wall of 0.64.
    return {std::max(0.0f, 1 - nearest), std::min(1.0f, (second - nearest) * 3.2f), chance};
}

// The hive: a heap of lumps with glowing eggs under its skin.
void PaintHive(Canvas& canvas)
{
    // Places are relative to HEART, with y growing downwards.
    struct Lump
    {
        float x, y, radius;
    };
    static constexpr Lump LUMPS[] = {{0, 95, 125}, {-100, 115, 85}, {105, 118, 88}, {-25, 30, 90},
        {42, 40, 82}, {4, -30, 70}, {-66, 52, 62}, {76, 72, 72}, {-158, 128, 60}, {168, 132, 60},
        {2, -78, 48}, {-52, -8, 46}, {52, -22, 44}};
    canvas.Paint(
        [](int column, int row)
        {
            const auto x = static_cast<float>(column) - HEART.x;
            const auto y = static_cast<float>(row) - HEART.y;
            // A quick way out for pixels that no lump can reach. The box has to hold all lumps
            // with their radius and the 11 pixels of warping: on the right 168 + 60 + 11 = 239.
            // Whoever moves or enlarges a lump must check it.
            if (std::abs(x) > 240 || y < -140)
                return Colour{0, 0, 0, 0};
            const float warpedX = x + 22 * (CloudNoise(x / 55, y / 55, 2, 51) - 0.5f);
            const float warpedY = y + 22 * (CloudNoise(x / 55, y / 55, 2, 61) - 0.5f);
            float mass = 0;
            for (const Lump& lump : LUMPS)
            {
                const float distance = std::hypot(warpedX - lump.x, warpedY - lump.y) / lump.radius;
                // Each lump adds a smooth hill that ends at its radius, and where hills overlap
                // their sum melts the lumps into one heap. With the threshold of 0.16 below, a
                // lump standing alone shows to about 0.77 of its radius.
                mass += distance < 1 ? (1 - distance * distance) * (1 - distance * distance) : 0;
            }
            const float depth = mass - 0.16f;
            if (depth <= 0)
                return Colour{0, 0, 0, 0};

            // Towards the outline the cells crowd together, which makes the heap look round.
            const float crowd = 1 + 0.5f * std::exp(-depth * 3);
            // At the outline crowd is 1.5, so cells 25 wide shrink there to about 17; deep inside
            // it nears 1.
            const Cell cell = FindCell(warpedX / 25 * crowd + 40, warpedY / 29 * crowd + 40);
            const float heart = std::exp(-(x * x + (y - 10) * (y - 10)) / (105 * 105));
            // The factor wall makes an egg go dark at the border of its cell, and chance makes
            // some eggs brighter than others.
            const float egg = cell.wall * cell.middle * cell.middle * (0.3f + 0.7f * cell.chance);
            const float glow = std::min(1.0f, egg * (0.3f + 1.9f * heart));
            const float rim = std::exp(-depth * 8);
            const float fold = 0.5f + 0.5f * cell.wall;
            Colour colour = Mix({5, 20, 17}, {70, 160, 66}, fold * (0.4f * heart + 0.55f * rim));
            colour = Mix(colour, Mix(BROOD, BROOD_CORE, std::min(1.0f, glow * 1.2f)), glow);
            // The outline is softened: the hive covers fully only from a depth of about 0.07.
            colour.alpha = std::min(1.0f, depth * 14);
            return colour;
        });
}

// One row of houses at the same distance. PaintCity and PaintForeground fill it by position, so
// the order of the fields matters. As rows count downwards, lowestRoof is the larger number.
struct HouseRow
{
    float lowestRoof = 0, highestRoof = 0; // as rows of the picture
    float narrowest = 0, widest = 0;
    Colour wall;
    float windowWidth = 0, windowHeight = 0, gapX = 0, gapY = 0;
    float lit = 0;   // share of the windows
    float lamps = 0; // how bright they are
    float rim = 0;   // light of the brood on the edges
};

void PaintHouse(Canvas& canvas, Dice& dice, const HouseRow& row, float left, float right, float roof)
{
    // The wall goes down to the lower edge of the picture; whatever stands nearer is painted over
    // it later.
    canvas.FillRectangle(left, roof, right, HEIGHT, row.wall);

    // Some houses step back towards their tops and carry masts, tanks and huts.
    const float breadth = right - left;
    if (dice.Chance(0.45f))
    {
        const float inset = breadth * dice.Between(0.12f, 0.3f);
        const float rise = breadth * dice.Between(0.15f, 0.5f);
        canvas.FillRectangle(left + inset, roof - rise, right - inset, roof, row.wall);
        if (dice.Chance(0.6f))
        {
            const float mast = (left + right) / 2;
            const Spot path[] = {
                {mast, roof - rise}, {mast, roof - rise - breadth * dice.Between(0.3f, 0.9f)}};
            canvas.DrawLine(path, 1.6f, 0.7f, row.wall);
        }
    }
    else if (dice.Chance(0.6f))
    {
        // The hut ends at 0.6 + 0.25 = 0.85 of the breadth at most and so stays on the roof.
        const float hut = left + breadth * dice.Between(0.1f, 0.6f);
        canvas.FillRectangle(hut, roof - breadth * 0.12f, hut + breadth * 0.25f, roof, row.wall);
    }

    // Window and gap together must be more than 0 in both directions, or these loops never end.
    for (float y = roof + row.gapY; y < HEIGHT; y += row.windowHeight + row.gapY)
    {
        const bool darkFloor = dice.Chance(0.25f);
        for (float x = left + row.gapX; x + row.windowWidth < right - row.gapX / 2;
             x += row.windowWidth + row.gapX)
        {
            // On a dark floor the second throw is not made at all, while the lamp's colour below
            // is drawn even for dark windows. Changing either shifts the rest of the row.
            const bool lit = !darkFloor && dice.Chance(row.lit);
            const Colour lamp = Mix(LAMP, {200, 225, 235}, dice.Chance(0.2f) ? 0.8f : dice.Between(0, 0.2f));
            const Colour dark = Mix(row.wall, {0, 0, 0}, 0.35f);
            canvas.FillRectangle(x, y, x + row.windowWidth, y + row.windowHeight,
                lit ? Faded(lamp, row.lamps * dice.Between(0.45f, 1)) : dark);
        }
    }

    // The brood lights roofs and the sides turned to it.
    const float middle = (left + right) / 2;
    const float light = row.rim * (0.15f + Falloff(middle, roof, 260));
    canvas.FillRectangle(left, roof, right, roof + 1.2f, Faded(BROOD, light * 0.8f));
    // A house left of the heart is lit on its right edge, the others on their left.
    const float edge = middle < HEART.x ? right - 1.5f : left;
    // Strips of 4 pixels let the light change on the way down. A roof at row 500 or lower gets no
    // lit edge.
    for (float y = roof; y < HORIZON + 100; y += 4)
        canvas.FillRectangle(edge, y, edge + 1.5f, y + 4, Faded(BROOD, light * Falloff(edge, y, 230)));
}

void PaintHouses(Canvas& canvas, const HouseRow& row, float left, float right, uint32_t seed)
{
    Dice dice(seed);
    // The narrowest house must be wider than 0 for the row to come to its end. The last one may
    // reach beyond right.
    while (left < right)
    {
        const float breadth = dice.Between(row.narrowest, row.widest);
        // Lower before the heart, so that it is seen.
        const float open = 0.75f * Falloff(left + breadth / 2, HEART.y, 190);
        const float roof =
            row.lowestRoof + (row.highestRoof - row.lowestRoof) * dice.Between(0, 1) * (1 - open);
        PaintHouse(canvas, dice, row, left, left + breadth, roof);
        left += breadth + (dice.Chance(0.3f) ? dice.Between(2, 10) : 0);
    }
}

// What creeps out of the hive over the roofs.
void PaintCreepers(Canvas& canvas)
{
    Canvas creepers(WIDTH, HEIGHT);
    creepers.Fill({0, 0, 0});
    Dice dice(77);
    for (int i = 0; i < 7; i++)
    {
        // Even numbers creep to the left and odd ones to the right, both slanting downwards, as
        // positive sines point down.
        const float side = i % 2 == 0 ? -1.0f : 1.0f;
        DrawVein(creepers, dice, {HEART.x + side * dice.Between(40, 150), dice.Between(390, 425)},
            side > 0 ? dice.Between(0.2f, 0.7f) : dice.Between(2.4f, 2.9f), dice.Between(3, 5),
            dice.Between(45, 75), 3);
    }
    Canvas shine = creepers;
    shine.Blur(5);
    canvas.AddLight(shine, 0.8f);
    canvas.AddLight(creepers, 0.35f);
}

// The haze thickens from nothing at top to its full strength at bottom and stays so below; the two
// must differ. Only the distance to the side counts for near, which makes the haze both greener
// and denser below the hive.
void PaintHaze(Canvas& canvas, float top, float bottom, float strength, uint32_t seed)
{
    canvas.Paint(
        [=](int column, int row)
        {
            const auto x = static_cast<float>(column);
            const auto y = static_cast<float>(row);
            const float height = std::clamp((y - top) / (bottom - top), 0.0f, 1.0f);
            const float cloud = 0.45f + 0.55f * CloudNoise(x / 120, y / 40, 4, seed);
            const float near = 0.35f + 0.65f * Falloff(x, HEART.y, 330);
            return Faded(Mix(DUSK, HAZE, near), height * cloud * near * strength);
        });
}

// From the farthest row to the nearest, with larger windows and darker walls. The creepers come
// after the first row, so that the nearer houses hide parts of them. Rows and creepers each have
// their own seed: the houses stand the same whether the city is overgrown or not.
void PaintCity(Canvas& canvas, bool isOvergrown)
{
    PaintHouses(
        canvas, {395, 300, 14, 34, {14, 44, 42}, 1, 1.5f, 2, 2.5f, 0.22f, 0.45f, 0.5f}, -10, WIDTH, 4);
    PaintHaze(canvas, 330, 470, 0.9f, 31);
    if (isOvergrown)
        PaintCreepers(canvas);
    PaintHouses(canvas, {450, 285, 30, 62, {9, 27, 32}, 2, 3, 3, 4, 0.24f, 0.7f, 0.8f}, -20, WIDTH, 17);
    PaintHaze(canvas, 380, 560, 0.8f, 37);
    PaintHouses(canvas, {520, 360, 60, 110, {6, 15, 21}, 4, 6, 5, 7, 0.2f, 0.85f, 1}, -30, WIDTH, 29);
    PaintHaze(canvas, 450, 640, 0.55f, 41);
}

// A soldier in the dark: the brood lights only his outline. The gun points to the right, or with -1 to the
// left.
void PaintSoldier(Canvas& canvas, float x, float ground, float height, float side, float aim)
{
    // The figure is painted twice, first in the brood's colour about a pixel up and to the right,
    // then dark in its place. What the second leaves uncovered is the lit outline.
    const auto paint = [&](float shiftX, float shiftY, const Colour& colour)
    {
        // Turns shares of the height into pixels. Only across is mirrored by side, and up is
        // counted from the ground.
        const auto at = [&](float across, float up) {
            return Spot{x + side * across * height + shiftX, ground - up * height + shiftY};
        };
        const auto limb = [&](std::initializer_list<Spot> path, float start, float end)
        { canvas.DrawLine(std::vector<Spot>(path), start * height, end * height, colour); };
        limb({at(-0.03f, 0.5f), at(-0.10f, 0.27f), at(-0.13f, 0.02f)}, 0.13f, 0.075f);
        limb({at(0.03f, 0.5f), at(0.11f, 0.28f), at(0.10f, 0.02f)}, 0.13f, 0.075f);
        limb({at(-0.13f, 0.015f), at(-0.07f, 0.015f)}, 0.05f, 0.05f);
        limb({at(0.10f, 0.015f), at(0.17f, 0.015f)}, 0.05f, 0.05f);
        const Spot trunk[] = {at(-0.10f, 0.47f), at(-0.13f, 0.80f), at(-0.06f, 0.85f), at(0.07f, 0.85f),
            at(0.13f, 0.79f), at(0.09f, 0.47f)};
        canvas.FillPolygon(trunk, colour);
        limb({at(-0.14f, 0.76f), at(-0.15f, 0.58f)}, 0.10f, 0.11f); // pack
        limb({at(0, 0.84f), at(0.02f, 0.91f)}, 0.08f, 0.1f);
        canvas.FillEllipse(at(0.01f, 0.945f), 0.072f * height, 0.062f * height, colour); // helmet
        // The aim tilts the gun around the body: at 0.2 the grip rises from 0.64 to 0.70 and the
        // muzzle to 0.83, while the butt sinks to 0.64.
        const Spot grip = at(0.15f, 0.64f + 0.3f * aim);
        limb({at(0.06f, 0.78f), at(0.09f, 0.62f), grip}, 0.085f, 0.06f);
        limb({at(0.02f, 0.66f - 0.1f * aim), grip, at(0.42f, 0.64f + 0.95f * aim)}, 0.06f, 0.025f);
    };
    paint(side > 0 ? 1.2f : 1.0f, -1, Faded(BROOD, 0.75f));
    paint(0, 0, {3, 7, 11});
}

void PaintSpores(Canvas& canvas)
{
    Dice dice(14);
    for (int i = 0; i < 90; i++)
    {
        // The product of two throws gathers the spores near the heart's column, up to 330 pixels
        // away.
        const Spot place = {HEART.x + dice.Between(-1, 1) * dice.Between(60, 330), dice.Between(120, 520)};
        const float size = dice.Between(0.5f, 1.5f);
        const float light = dice.Between(0.25f, 0.9f);
        canvas.AddGlow(place, size * 6, size * 6, Faded(BROOD, light * 0.5f));
        canvas.FillEllipse(place, size, size, Faded(BROOD_CORE, light));
    }
}

void PaintForeground(Canvas& canvas)
{
    // The row's first four numbers are 0 because PaintHouse doesn't read them; the place of the
    // tower is given directly. Its lamps are at 0.16, which keeps the windows faint.
    Dice dice(9);
    PaintHouse(
        canvas, dice, {0, 0, 0, 0, {4, 10, 15}, 7, 10, 9, 12, 0.1f, 0.16f, 1.2f}, 572, WIDTH + 20, 306);

    constexpr float ROOF = 548;
    canvas.FillRectangle(0, ROOF, 318, HEIGHT, {3, 7, 11});
    canvas.FillRectangle(0, ROOF, 318, ROOF + 1.3f, Faded(BROOD, 0.5f));
    canvas.FillRectangle(0, ROOF + 9, 312, ROOF + 10, Faded(BROOD, 0.12f));
    PaintSoldier(canvas, 92, ROOF, 74, 1, 0.02f);
    PaintSoldier(canvas, 148, ROOF, 78, 1, 0.2f);
    PaintSoldier(canvas, 206, ROOF, 75, 1, -0.12f);
    PaintSoldier(canvas, 262, ROOF, 77, 1, 0.1f);
}

// The smaller second glow comes after the hive, so that it lies on the hive too, but before the
// city, whose houses stand dark against it.
Canvas DrawTitleArt()
{
    Canvas canvas(WIDTH, HEIGHT);
    PaintSky(canvas);
    canvas.AddGlow(HEART, 340, 260, Faded(BROOD, 0.4f));
    PaintVeins(canvas);
    PaintHive(canvas);
    canvas.AddGlow(HEART, 170, 140, Faded(BROOD, 0.45f));
    PaintCity(canvas, true);
    PaintSpores(canvas);
    PaintForeground(canvas);
    return canvas;
}

} // namespace

const Canvas& TitleArt()
{
    // Made once at the first call, even if several threads come together, and kept until the
    // program ends.
    static const Canvas s_Art = DrawTitleArt();
    return s_Art;
}

Canvas DrawCityView(int growth)
{
    Canvas canvas(WIDTH, HEIGHT);
    PaintSky(canvas);
    // Growth is meant to be 0 to 2. The night laid over the sky thins from 0.6 over 0.3 to 0, and
    // the glow rises from 0.12 over 0.26 to 0.40, the strength it has in the title.
    const auto stage = static_cast<float>(growth);
    canvas.Fill(Faded(NIGHT, 0.6f - 0.3f * stage));
    canvas.AddGlow(HEART, 340, 260, Faded(BROOD, 0.12f + 0.14f * stage));
    if (growth > 0)
        PaintVeins(canvas);
    if (growth > 1)
        PaintHive(canvas);
    PaintCity(canvas, growth > 0);
    return canvas;
}
