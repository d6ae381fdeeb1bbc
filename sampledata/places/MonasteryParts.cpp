/*
 * Builds the furniture of a monastery from boxes, balls and columns that go into a model owned by
 * the caller. A cell is turned into units with Cells, 32 to a cell, and pieces are measured from
 * its corner or, with 16 added, from its middle. Heights count from GROUND_TOP or from a level or
 * foot that the caller gives. Some functions also leave a light, a note, a plate or points for the
 * play. Nothing is kept between calls, but where pieces overlap the later one shows, so the order
 * within a function counts.
 */
#include "places/MonasteryParts.h"

#include "HouseParts.h"

#include <algorithm>

using namespace Lama;

void AddLantern(BlockModel& model, Cell cell, int level)
{
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    const float z = Levels(level);
    constexpr Material STONE = {{126, 126, 128}, Grain::Concrete};
    model.AddBox({x - 10, y - 10, z}, {x + 10, y + 10, z + 6}, STONE);
    model.AddBox({x - 4, y - 4, z + 6}, {x + 4, y + 4, z + 24}, STONE);
    model.AddBox({x - 9, y - 9, z + 24}, {x + 9, y + 9, z + 27}, STONE);
    model.AddBox({x - 7, y - 7, z + 27}, {x + 7, y + 7, z + 38}, {{255, 206, 116}, Grain::Plain, true});
    // The lamp reaches 7 from the middle and the posts reach 8, so they stand out by one. The
    // corner at low x and low y is the back one and goes without.
    for (const Spot& post : {Spot{-8, 5}, {5, -8}, {5, 5}})
        model.AddBox({x + post.x, y + post.y, z + 27}, {x + post.x + 3, y + post.y + 3, z + 38}, STONE);
    model.AddBox({x - 12, y - 12, z + 38}, {x + 12, y + 12, z + 41}, STONE);
    model.AddBox({x - 7, y - 7, z + 41}, {x + 7, y + 7, z + 45}, SNOW);
    AddLight(model, cell.x, cell.y, level + 4, 4, LIGHT_RED | LIGHT_GREEN);
    AddLight(model, cell.x, cell.y, level + 3, 5, LIGHT_RED);
}

void AddChest(BlockModel& model, Cell cell)
{
    const float x = Cells(cell.x);
    const float y = Cells(cell.y);
    model.AddBox({x + 3, y + 7, GROUND_TOP}, {x + 29, y + 25, GROUND_TOP + 15}, LACQUER);
    model.AddBox({x + 2, y + 6, GROUND_TOP + 15}, {x + 30, y + 26, GROUND_TOP + 20}, MAROON);
    // The lock spans the joint of chest and lid at 15 and ends at y + 27, one unit in front of the
    // lid, or it would vanish inside it.
    model.AddBox({x + 13, y + 20, GROUND_TOP + 9}, {x + 19, y + 27, GROUND_TOP + 18}, GOLD);
    model.Note(cell.x, cell.y, GROUND).type = CELL_CACHE;
}

void AddPine(BlockModel& model, Cell cell, float size, float foot)
{
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    model.AddColumn(x, y, 4 * size, foot, foot + 40 * size, Look::BARK);
    for (int i = 0; i < 4; i++)
    {
        const auto part = static_cast<float>(i);
        // The tiers shrink from 29 to 11 while they climb from 26 to 83, all times size. More than
        // five of them would bring the radius below zero.
        const float radius = (29 - 6 * part) * size;
        const float z = foot + (26 + 19 * part) * size;
        model.AddBall({x, y, z}, {radius, radius, 11 * size}, {{46, 74, 62}, Grain::Leaves}, Body::Loose);
        // The snow is narrower than the leaves but ends 2 * size above them, so green stays
        // visible around each white cap.
        model.AddBall(
            {x - 1, y - 1, z + 6 * size}, {radius * 0.8f, radius * 0.8f, 7 * size}, SNOW, Body::Loose);
    }
}

void AddFlags(BlockModel& model, const Place& from, const Place& to)
{
    constexpr Colour COLOURS[] = {
        {66, 104, 176}, {226, 226, 220}, {186, 58, 48}, {70, 138, 84}, {226, 186, 70}};
    constexpr int COUNT = 10, KNOTS = 6; // of the cord, for each flag
    for (int i = 0; i < COUNT * KNOTS; i++)
    {
        const float share = (static_cast<float>(i) + 0.5f) / (COUNT * KNOTS);
        const float x = from.x + (to.x - from.x) * share;
        const float y = from.y + (to.y - from.y) * share;
        // A parabola, zero at both ends and deepest halfway, where it is 60 * 0.5 * 0.5 = 15
        // units.
        const float sag = 60 * share * (1 - share);
        const float z = from.z + (to.z - from.z) * share - sag;
        // These boxes are 4 across and there are 60 of them, so the cord stays closed sideways up
        // to a span of 240 in x or y.
        model.AddBox({x - 2, y - 2, z - 1}, {x + 2, y + 2, z + 1}, Look::BARK, Body::Loose);
        // Flags hang at i = 3, 9 and so on up to 57, in the middle of their six knots, and i /
        // KNOTS % 5 goes through the colours twice.
        if (i % KNOTS == KNOTS / 2)
            model.AddBox({x - 6, y - 1, z - 14}, {x + 6, y + 1, z - 1},
                {COLOURS[i / KNOTS % 5], Grain::Plain}, Body::Loose);
    }
    // Only the far end gets a pole, so the near end has to be chosen at something that already
    // stands.
    model.AddColumn(to.x, to.y, 2, GROUND_TOP, to.z + 2, Look::BARK);
}

void AddWheel(BlockModel& model, Cell cell)
{
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    model.AddBox({x - 16, y - 16, GROUND_TOP}, {x + 16, y + 16, GROUND_TOP + 12}, SLATE);
    model.AddColumn(x, y, 11, GROUND_TOP + 15, GROUND_TOP + 44, LACQUER);
    // Half a unit wider than the barrel, or the bands would lie within its surface.
    model.AddColumn(x, y, 11.5f, GROUND_TOP + 20, GROUND_TOP + 25, GOLD);
    model.AddColumn(x, y, 11.5f, GROUND_TOP + 34, GROUND_TOP + 39, GOLD);
    model.AddColumn(x, y, 2, GROUND_TOP + 10, GROUND_TOP + 52, Look::BARK);
    model.AddBox({x - 16, y - 16, GROUND_TOP + 52}, {x + 16, y + 16, GROUND_TOP + 58}, MAROON);
}

// Here x and y are units and not a cell. Only what is above GROUND_TOP is scaled, so the foot
// stays on the ground; with size 1 the stupa is 108 wide and 132 high.
void AddStupa(BlockModel& model, float x, float y, float size)
{
    const auto part = [&](float half, float low, float high, const Material& material)
    {
        model.AddBox({x - half * size, y - half * size, GROUND_TOP + low * size},
            {x + half * size, y + half * size, GROUND_TOP + high * size}, material);
    };
    part(54, 0, 14, WHITEWASH);
    part(46, 14, 24, MAROON);
    part(40, 24, 32, WHITEWASH);
    // The dome spans 14 to 78 and so runs into the steps below it and the block that starts at 74,
    // which leaves no gap at any size.
    model.AddBall({x, y, GROUND_TOP + 46 * size}, {37 * size, 37 * size, 32 * size}, WHITEWASH);
    part(14, 74, 86, WHITEWASH);
    for (int i = 0; i < 4; i++)
    {
        const auto ring = static_cast<float>(i);
        model.AddColumn(x, y, (13 - 2.6f * ring) * size, GROUND_TOP + (86 + 9 * ring) * size,
            GROUND_TOP + (95 + 9 * ring) * size, GOLD);
    }
    model.AddBall({x, y, GROUND_TOP + 126 * size}, {5 * size, 5 * size, 6 * size}, GOLD);
}

void AddCell(BlockModel& model, Cell cell)
{
    const float x = Cells(cell.x);
    const float y = Cells(cell.y);
    model.AddBox({x + 4, y + 4, GROUND_TOP}, {x + 90, y + 90, GROUND_TOP + 56}, WHITEWASH);
    model.AddBox({x + 2, y + 2, GROUND_TOP + 46}, {x + 92, y + 92, GROUND_TOP + 58}, MAROON);
    model.AddBox({x + 8, y + 8, GROUND_TOP + 56}, {x + 86, y + 86, GROUND_TOP + 62}, SNOW);
    model.AddBox({x + 34, y + 86, GROUND_TOP}, {x + 60, y + 91, GROUND_TOP + 38}, LACQUER);
    model.AddBox({x + 86, y + 30, GROUND_TOP + 16}, {x + 91, y + 62, GROUND_TOP + 40}, MAROON);
    // The glass ends one unit beyond its frame, at 92 against 91, to show in front of it.
    model.AddBox({x + 86, y + 35, GROUND_TOP + 20}, {x + 92, y + 57, GROUND_TOP + 36}, Look::LIT_GLASS);
}

void AddRoof(BlockModel& model, const Spot& low, const Spot& high, float bottom)
{
    const float half = std::min(high.x - low.x, high.y - low.y) / 2;
    // A narrow roof still gets two layers and a wide one no more than five, which keeps the height
    // between 12 and 30.
    const int steps = std::clamp(static_cast<int>(half / 8), 2, 5);
    for (int i = 0; i < steps; i++)
    {
        // Dividing by steps + 1 keeps the top layer from closing to nothing. With a shorter side
        // of 64, half is 32 and steps is 4, so the insets are 0, 6.4, 12.8 and 19.2.
        const float in = static_cast<float>(i) * half / static_cast<float>(steps + 1);
        const float z = bottom + 6 * static_cast<float>(i);
        model.AddBox({low.x + in, low.y + in, z}, {high.x - in, high.y - in, z + 6}, i == 0 ? GOLD : TILES,
            Body::Loose);
    }
}

void PaintWall(BlockModel& model, RoadSide side)
{
    const SlotEdge edge{model, side};
    const float from = Cells(1);
    const float to = Cells(9);
    // The numbers are a stretch along the wall, then two heights, then two depths across it.
    edge.Add(from, to, 0, 8, 18, 32, SLATE);
    edge.Add(from, to, 68, 92, 10, 32, MAROON);
    for (int i = 1; i <= 8; i++)
    {
        edge.Add(Cells(i) + 11, Cells(i) + 21, 75, 85, 18, 32, GOLD);
        edge.Cut(Cells(i) + 9, Cells(i) + 23, 28, 54, 26, 32);
        // Fills the niche only up to depth 26, so the 6 units just cut stay open in front. Of the
        // eight, the second and the sixth are lit.
        edge.Add(Cells(i) + 9, Cells(i) + 23, 28, 54, 18, 26, i % 4 == 2 ? Look::LIT_GLASS : MAROON);
    }
}

// As it lies when somebody has stepped on it; before that a picture covers it.
void AddMonksPlate(BlockModel& model, Cell cell, int tile, int link)
{
    const float x = Cells(cell.x);
    const float y = Cells(cell.y);
    const auto lay = [&](float from, float to, const Material& material) {
        model.AddBox({x + from, y + from, Levels(1)}, {x + to, y + to, GROUND_TOP}, material);
    };
    // All three layers end at GROUND_TOP, so each must come after the wider one it covers. The
    // last two share the edge at 27, which leaves the dark one as a strip 4 wide on the two back
    // sides, like a shadow over a sunken plate.
    lay(2, 30, {Mix(GOLD.colour, {60, 50, 40}, 0.5f), Grain::Metal});
    lay(5, 27, {{22, 18, 18}, Grain::Plain});
    lay(9, 27, {Mix(LACQUER.colour, {30, 24, 24}, 0.4f), Grain::Plain});
    AddPlate(model, cell.x, cell.y, GROUND - 1, tile, link);
}

// Takes up four cells: the two given, the one before the first in x and the one before the other
// in y. They must all differ; {5, 4} with {4, 5} would put both of the brood on {4, 4}.
void AddDwellers(BlockModel& model, Cell one, Cell other)
{
    for (const int kind : {POINT_CIVILIAN, POINT_BROOD})
    {
        const int aside = kind == POINT_BROOD ? 1 : 0; // a cell has one mark
        AddPoint(model, one.x - aside, one.y, GROUND, kind);
        AddPoint(model, other.x, other.y - aside, GROUND, kind);
    }
}
