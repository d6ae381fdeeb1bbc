// What flies out of whatever is hit, and the marks of bullets.

#include "Contents.h"
#include "DataSet.h"

#include "Canvas.h"
#include "Noise.h"

#include <cmath>
#include <string>
#include <vector>

namespace
{

// Draws small sprites in code and stores them in a DataSet. Each liquid or solid gets eight
// pictures, four in flight and four on the ground, and two effects get six each. AddGore chooses
// names, colours and sizes, the drawing functions paint one picture on an enlarged canvas and
// shrink it so that edges come out smooth, and Add files the result under a numbered name. Random
// shapes come from dice with fixed seeds, which lets the pictures of a series share one shape.
constexpr float TURN = 6.2831853f;
constexpr int DETAIL = 4;
constexpr int WIDTH = 16, HEIGHT = 10;
constexpr int PICTURES = 4; // in flight, and as many that lie there
constexpr Spot MIDDLE{WIDTH * DETAIL / 2.0f, HEIGHT* DETAIL / 2.0f};

// The "0" is fixed text and not padding: 7 gives "blood07", but 10 would give "blood010". The
// callers here stay at 7 or below.
void Add(DataSet& set, const std::string& name, int number, const Canvas& canvas)
{
    set.AddPicture("sprites\\gore\\" + name + "0" + std::to_string(number), canvas.ToPicture(), true);
}

Colour Lit(const Colour& colour)
{
    return Mix(colour, {255, 255, 255}, 0.25f);
}

// The light spot goes on after the dark body, or it would be covered. The drop grows with its
// number: the half width is 3.4 canvas pixels for picture 0 and 6.04 for picture 3.
Canvas DrawDrop(int picture, const Colour& colour)
{
    Canvas canvas(WIDTH * DETAIL, HEIGHT * DETAIL);
    const float size = (0.85f + 0.22f * static_cast<float>(picture)) * DETAIL;
    canvas.FillEllipse(MIDDLE, size, size * 1.25f, Mix(colour, {0, 0, 0}, 0.2f));
    canvas.FillEllipse(
        {MIDDLE.x - size * 0.3f, MIDDLE.y - size * 0.4f}, size * 0.35f, size * 0.35f, Lit(colour));
    return canvas.Shrunk(WIDTH, HEIGHT);
}

// The same on the ground, seen from the side.
Canvas DrawStain(int picture, const Colour& colour)
{
    Canvas canvas(WIDTH * DETAIL, HEIGHT * DETAIL);
    // The seed depends on the picture alone, so the four stains differ from each other while every
    // liquid gets the same four shapes in its own colour.
    Dice dice(static_cast<uint32_t>(picture) + 3);
    const Colour dark = Mix(colour, {0, 0, 0}, 0.25f);
    for (int i = 0; i < 5; i++)
    {
        // Even the widest blot stays on the canvas: 32 + 4 * 4 + 2.6 * 4 is 58.4 of 64 across.
        const float radius = dice.Between(0.8f, 2.6f) * DETAIL;
        canvas.FillEllipse(
            {MIDDLE.x + dice.Between(-4, 4) * DETAIL, MIDDLE.y + dice.Between(-1.8f, 1.8f) * DETAIL}, radius,
            radius / 2, dark);
    }
    return canvas.Shrunk(WIDTH, HEIGHT);
}

// An uneven lump that turns over while it flies; the ground presses it flat.
Canvas DrawLump(int picture, const Colour& colour, float size, bool lies)
{
    Canvas canvas(WIDTH * DETAIL, HEIGHT * DETAIL);
    // In flight all pictures share seed 11 and so the same lump, which is what makes them read as
    // one piece turning. On the ground each picture has its own seed and its own shape.
    Dice dice(static_cast<uint32_t>(lies ? picture : 0) + 11);
    std::vector<Spot> outline;
    for (int corner = 0; corner < 6; corner++)
    {
        // Corners stand 60 degrees apart and each picture turns the whole outline by a further 45,
        // so picture 2 starts at 90 degrees.
        const float angle = static_cast<float>(corner) * TURN / 6 + static_cast<float>(picture) * TURN / 8;
        const float radius = size * dice.Between(0.6f, 1.1f) * DETAIL;
        outline.push_back({MIDDLE.x + std::cos(angle) * radius,
            MIDDLE.y + std::sin(angle) * radius * (lies ? 0.55f : 0.9f)});
    }
    canvas.FillPolygon(outline, Mix(colour, {0, 0, 0}, 0.2f));
    // Reuses the outline for the lit face, so the dark body has to be filled first. A corner 20 to
    // the right of the middle moves to 10: 20 * 0.6 - 2.
    for (Spot& corner : outline)
        corner = {MIDDLE.x + (corner.x - MIDDLE.x) * 0.6f - 2, MIDDLE.y + (corner.y - MIDDLE.y) * 0.6f - 2};
    canvas.FillPolygon(outline, Mix(colour, {255, 255, 255}, 0.2f));
    return canvas.Shrunk(WIDTH, HEIGHT);
}

void AddLiquid(DataSet& set, const std::string& name, const Colour& colour)
{
    for (int picture = 0; picture < PICTURES; picture++)
    {
        Add(set, name, picture, DrawDrop(picture, colour));
        Add(set, name, PICTURES + picture, DrawStain(picture, colour));
    }
}

// The size is in pixels of the finished picture, before each corner's radius is varied by 0.6 to
// 1.1.
void AddPieces(DataSet& set, const std::string& name, const Colour& colour, float size)
{
    for (int picture = 0; picture < PICTURES; picture++)
    {
        Add(set, name, picture, DrawLump(picture, colour, size, false));
        Add(set, name, PICTURES + picture, DrawLump(picture, colour, size, true));
    }
}

// Sparks that jump off a wall, and the dust that stays a moment longer.
Canvas DrawRicochet(int picture)
{
    constexpr int SIZE = 26;
    Canvas canvas(SIZE * DETAIL, SIZE * DETAIL);
    const Spot centre{SIZE * DETAIL / 2.0f, SIZE * DETAIL / 2.0f};
    // Runs from 0 to 1 over pictures 0 to 5. Puffs spread, rise, grow and fade with it, their last
    // colour value falling from 0.9 to 0.35.
    const float age = static_cast<float>(picture) / 5;
    // The same seed for every picture repeats the same rolls, so each puff and spark carries on
    // from where the previous picture had it.
    Dice dice(7);
    for (int puff = 0; puff < 6; puff++)
    {
        const float angle = dice.Between(0, TURN), out = dice.Between(0, 5) * (0.4f + age) * DETAIL;
        const float radius = dice.Between(1.6f, 2.8f) * (0.7f + age) * DETAIL;
        const float grey = dice.Between(110, 170);
        canvas.FillEllipse(
            {centre.x + std::cos(angle) * out, centre.y + std::sin(angle) * out - age * 4 * DETAIL}, radius,
            radius * 0.8f, {grey, grey * 0.94f, grey * 0.84f, 0.9f - 0.55f * age});
    }
    // Sparks are gone from picture 4 on. They roll after all the puffs, so leaving them out does
    // not disturb the dust.
    for (int spark = 0; spark < 9 && picture < 4; spark++)
    {
        const float angle = dice.Between(0, TURN), far = dice.Between(4, 11) * DETAIL * (0.3f + age);
        const float near = far * 0.55f;
        canvas.DrawLine(
            std::vector<Spot>{{centre.x + std::cos(angle) * near, centre.y + std::sin(angle) * near},
                {centre.x + std::cos(angle) * far, centre.y + std::sin(angle) * far}},
            1.5f * DETAIL * (1 - age), 0.8f * DETAIL, Mix({255, 246, 200}, {255, 130, 40}, age));
    }
    return canvas.Shrunk(SIZE, SIZE);
}

// The canvas is only twice the finished size here, so LONG and HIGH are also its centre.
Canvas DrawRing(int picture)
{
    constexpr int LONG = 72, HIGH = 36;
    Canvas canvas(LONG * 2, HIGH * 2);
    // Grows from 14 to 64 canvas pixels at picture 5, which just fits the half width of 72; a
    // seventh picture would reach 74 and be cut off.
    const float radius = 14 + 10 * static_cast<float>(picture);
    std::vector<Spot> circle;
    // Step 40 repeats the point of step 0 to close the ring.
    for (int step = 0; step <= 40; step++)
    {
        const float angle = static_cast<float>(step) * TURN / 40;
        circle.push_back({LONG + std::cos(angle) * radius, HIGH + std::sin(angle) * radius / 2});
    }
    canvas.DrawLine(circle, 5, 5, {150, 86, 236});
    canvas.DrawLine(circle, 2.4f, 2.4f, {244, 226, 255});
    return canvas.Shrunk(LONG, HIGH);
}

} // namespace

void AddGore(DataSet& set)
{
    AddLiquid(set, "blood", {158, 16, 14});
    AddLiquid(set, "ichor", {104, 148, 34});
    AddLiquid(set, "water", {156, 196, 220});
    AddPieces(set, "flesh", {156, 46, 40}, 3);
    AddPieces(set, "offal", {118, 116, 46}, 3.2f);
    AddPieces(set, "scrap", {92, 98, 106}, 3);
    AddPieces(set, "chips", {212, 202, 168}, 2.2f);
    AddPieces(set, "rubble", {132, 120, 104}, 2.4f);
    // Six is bound to the drawing: the age in DrawRicochet reaches 1 and the ring nearly fills its
    // canvas at picture 5.
    for (int picture = 0; picture < 6; picture++)
    {
        Add(set, "ricochet", picture, DrawRicochet(picture));
        Add(set, "ring", picture, DrawRing(picture));
    }
}
