// The cars and lorries that stand in the streets, whole and burnt out. Both pictures of a car are of the same
// size and lie over each other, so that its wreck is hidden until the fire has eaten the rest.

#include "Contents.h"
#include "DataSet.h"
#include "LineArt.h"
#include "ThingCoats.h"

#include <string>

namespace
{

// Solid models are put together from boxes, wedges, tubes and turned shapes, painted onto a
// canvas, given a dark rim and stored as pictures. AddCars drives it: a table row names path,
// heading and shape, a Build function makes the model, PaintCar or PaintSquare draws it, and
// Rimmed makes the Picture. The train goes through AddTrain instead, which cuts one drawing into
// four. In the models x runs across, y up from the ground, and z lengthwise with a vehicle's front
// at the positive end. Car and wreck fit over each other only if PaintCar gets the same heading
// and isLorry for both.
constexpr Coat PANE = {{64, 92, 108}, Finish::Glass, 0.1f};
constexpr Coat HEADLIGHT = {{240, 230, 196}, Finish::Plain, 0.5f};
constexpr Coat TAIL_LIGHT = {{172, 34, 28}, Finish::Plain, 0.2f};
constexpr Coat BURNT = {{70, 54, 46}, Finish::Paint};
constexpr Coat BURNT_DARK = {{34, 30, 30}, Finish::Plain};

// The order counts: IsLorry takes everything from Removals on for a lorry, so a new car belongs
// before that line and a new lorry after it.
enum class Body : uint8_t
{
    Saloon,
    Estate,
    Limousine,
    Pickup,
    Removals,
    Tanker,
};
constexpr bool IsLorry(Body body)
{
    return body >= Body::Removals;
}

void AddWheel(SolidModel& model, const Vector& middle, float radius, float width, const Coat& cap)
{
    // The axle lies across the vehicle. The cap is a thinner tube, longer by 0.015 at either end,
    // so that it shows outside the tyre: with a width of 0.2 the rubber ends 0.1 from the middle
    // and the cap 0.115.
    const Vector half = {width / 2, 0, 0}, rim = {width / 2 + 0.015f, 0, 0};
    model.AddTube({middle - half, middle + half}, radius, radius, RUBBER, 12);
    model.AddTube({middle - rim, middle + rim}, radius * 0.55f, radius * 0.55f, cap, 10);
}

// Seen from above, a gap between the wheels would show the wreck.
void AddShade(SolidModel& model, float width, float length)
{
    // Width and length are halves, counted from the middle: 0.8 gives a box 1.6 wide. Callers pass
    // less than the body measures, or the box would stick out of it.
    model.AddBox({-width, 0, -length}, {width, 0.34f, length}, {{18, 18, 22}, Finish::Plain});
}

// Here width is the distance of a lamp from the middle, while front and back are the z of the two
// ends. The lamps sit astride these planes, so half of each stands out of the body.
void AddLights(SolidModel& model, float width, float height, float front, float back)
{
    for (const float side : {-1.0f, 1.0f})
    {
        model.AddBall({width * side, height, front}, {0.14f, 0.11f, 0.05f}, HEADLIGHT, 8);
        model.AddBox({width * side - 0.13f, height - 0.07f, back - 0.03f},
            {width * side + 0.13f, height + 0.08f, back + 0.03f}, TAIL_LIGHT);
    }
}

SolidModel BuildCar(Body body, const Coat& paint, bool isPoor)
{
    const bool isLong = body == Body::Limousine;
    const float back = isLong ? -2.3f : -2.15f, front = isLong ? 2.3f : 2.15f;
    const Coat metal = isPoor ? DARK_STEEL : STEEL;
    SolidModel model;
    AddShade(model, 0.8f, front - 0.1f);
    // The hub is as high as the wheel's radius, which puts the tyres on the ground at 0. The axles
    // are measured from the ends and move apart with a longer body.
    for (const float z : {back + 0.85f, front - 0.8f})
        for (const float x : {-0.78f, 0.78f})
            AddWheel(model, {x, 0.34f, z}, 0.34f, 0.2f, metal);
    model.AddWedge({-0.88f, 0.26f, back}, {0.88f, 0.66f, front}, 1, 1, paint);
    model.AddWedge({-0.88f, 0.66f, back}, {0.88f, 0.96f, front}, 0.95f, 0.97f, paint);
    // Where the cabin ends behind; its front is at 0.95 for every body. An estate's reaches almost
    // to the back, and a pickup's stops at -0.3 to leave room for the load.
    const float tail = body == Body::Estate ? back + 0.1f : body == Body::Pickup ? -0.3f : back + 0.55f;
    model.AddWedge(
        {-0.8f, 0.94f, tail}, {0.8f, 1.48f, 0.95f}, 0.84f, body == Body::Estate ? 0.8f : 0.66f, PANE);
    // The roof is centred on the cabin, and its factors are a little more than half of the 0.8 and
    // 0.66 given to the panes. A saloon has its tail at -1.6, so middle is -0.325 and half 0.867,
    // and the roof runs from about -1.19 to 0.54. A change to one pair of factors needs the other
    // changed too.
    const float middle = (tail + 0.95f) / 2, half = (0.95f - tail) * (body == Body::Estate ? 0.41f : 0.34f);
    model.AddBox({-0.68f, 1.46f, middle - half}, {0.68f, 1.53f, middle + half}, paint);
    for (const float side : {-1.0f, 1.0f})
        model.AddWedge({0.74f * side - 0.035f, 0.94f, middle - 0.06f},
            {0.74f * side + 0.035f, 1.48f, middle + 0.06f}, 1, 1, paint);
    if (body == Body::Pickup)
    {
        model.AddBox({-0.72f, 0.95f, back + 0.12f}, {0.72f, 0.99f, -0.4f}, BOARDS);
        model.AddBox({-0.4f, 0.99f, back + 0.4f}, {0.3f, 1.25f, -0.8f}, {{140, 118, 84}, Finish::Cloth});
    }
    // It reaches 0.01 beyond the body on the negative side and ends inside it on the other, so the
    // odd colour shows on one flank only.
    if (isPoor)
        model.AddWedge({-0.89f, 0.4f, -0.2f}, {0.2f, 0.98f, 0.9f}, 0.95f, 1,
            {{132, 84, 58}, Finish::Stone}); // another door
    model.AddBox({-0.9f, 0.32f, front - 0.05f}, {0.9f, 0.46f, front + 0.08f}, metal);
    model.AddBox({-0.9f, 0.32f, back - 0.08f}, {0.9f, 0.46f, back + 0.05f}, metal);
    AddLights(model, 0.62f, 0.74f, front, back);
    return model;
}

SolidModel BuildLorry(Body body, const Coat& paint)
{
    // Not symmetrical, unlike a car. The cab takes the part from 1.3 on, and whatever is carried
    // must end before it.
    constexpr float BACK = -2.9f, FRONT = 2.85f;
    SolidModel model;
    AddShade(model, 1.0f, 2.7f);
    for (const float z : {-2.0f, -1.1f, 2.0f})
        for (const float x : {-1.0f, 1.0f})
            AddWheel(model, {x, 0.46f, z}, 0.46f, 0.3f, STEEL);
    model.AddBox({-1.08f, 0.5f, BACK}, {1.08f, 0.78f, 1.4f}, DARK_STEEL);
    model.AddBox({-1.12f, 0.4f, 1.3f}, {1.12f, 1.35f, FRONT}, paint);
    model.AddWedge({-1.1f, 1.35f, 1.32f}, {1.1f, 2.2f, FRONT - 0.02f}, 0.94f, 0.8f, PANE);
    model.AddBox({-1.02f, 2.16f, 1.42f}, {1.02f, 2.28f, FRONT - 0.3f}, paint);
    // Whatever isn't Removals becomes a tanker, so a third kind of lorry needs a branch of its own
    // here.
    if (body == Body::Removals)
    {
        model.AddBox({-1.18f, 0.78f, BACK}, {1.18f, 2.75f, 1.2f}, {{146, 134, 108}, Finish::Paint});
        // The stripe is centred 0.005 outside the wall at 1.18 and is 0.02 thick, so 0.015 of it
        // stands out. Flush with the wall it would be lost in it.
        for (const float side : {-1.0f, 1.0f})
            model.AddBox(
                {1.185f * side - 0.01f, 1.5f, BACK + 0.3f}, {1.185f * side + 0.01f, 1.95f, 0.9f}, paint);
        model.AddBox({-1.0f, 1.5f, BACK - 0.02f}, {1.0f, 1.95f, BACK + 0.02f}, paint);
    }
    else
    {
        // With its axis at 1.72 and a radius of 0.98 the tank comes down to 0.74 and so rests in
        // the frame, which ends at 0.78. The hoops are wider by 0.02 to be seen, and the hatch
        // starts at the tank's top, 1.72 + 0.98 = 2.7.
        model.AddTube({{0, 1.72f, BACK + 0.15f}, {0, 1.72f, 1.1f}}, 0.98f, 0.98f, STEEL, 16);
        for (const float z : {-2.2f, -0.8f, 0.6f})
            model.AddTube({{0, 1.72f, z}, {0, 1.72f, z + 0.12f}}, 1.0f, 1.0f, WARNING, 16);
        model.AddTube({{0, 2.7f, -1.2f}, {0, 2.86f, -1.2f}}, 0.26f, 0.26f, DARK_STEEL, 10);
    }
    AddLights(model, 0.9f, 0.72f, FRONT, BACK);
    return model;
}

// Sunk onto its rims, without panes or paint.
SolidModel BuildWreck(bool isLorry)
{
    // Each measure is smaller than that of the whole vehicle, 0.8 against 0.88 and 2.0 against
    // 2.15 for a car, and the roofs below are lower too. This keeps the wreck under the other
    // picture; if it grows past the body, it shows before the fire.
    const float wide = isLorry ? 1.0f : 0.8f, back = isLorry ? -2.7f : -2.0f, front = isLorry ? 2.65f : 2.0f;
    SolidModel model;
    for (const float z : {back + 0.8f, front - 0.75f})
        for (const float x : {-wide + 0.06f, wide - 0.06f})
            model.AddTube({{x - 0.06f, 0.2f, z}, {x + 0.06f, 0.2f, z}}, 0.2f, 0.2f, DARK_STEEL, 10);
    model.AddWedge({-wide, 0.08f, back}, {wide, 0.62f, front}, 0.96f, 0.97f, BURNT);
    model.AddBox({-wide + 0.14f, 0.4f, back + 0.5f}, {wide - 0.14f, 0.64f, front - 1.2f}, BURNT_DARK);
    const float roof = isLorry ? 1.45f : 1.12f, ahead = isLorry ? front - 0.2f : 0.7f;
    const float behind = isLorry ? front - 1.2f : back + 0.7f;
    // The posts lean inwards: their tops keep 0.84 of the distance from the cabin's middle. For a
    // car behind is -1.3 and ahead 0.7, so the tops stand at -1.14 and 0.54, and the sagging roof
    // below, from -1.1 to 0.45, lies between them.
    for (const float x : {-wide + 0.12f, wide - 0.12f})
        for (const float z : {behind, ahead})
            model.AddTube({{x, 0.58f, z}, {x * 0.88f, roof, z * 0.84f + 0.16f * (behind + ahead) / 2}}, 0.05f,
                0.04f, BURNT, 5);
    model.AddWedge(
        {-wide + 0.16f, roof - 0.06f, behind + 0.2f}, {wide - 0.16f, roof, ahead - 0.25f}, 0.9f, 1, BURNT);
    for (const float x : {-0.36f, 0.36f}) // springs of the seats
        model.AddBox({x - 0.2f, 0.6f, ahead - 1.0f}, {x + 0.2f, 0.86f, ahead - 0.88f}, DARK_STEEL);
    if (isLorry)
    {
        model.AddBox({-wide, 0.6f, back}, {wide, 0.74f, 1.2f}, BURNT_DARK);
        for (const float z : {back + 0.1f, -1.1f, 0.3f, 1.1f})
            for (const float x : {-wide + 0.05f, wide - 0.05f})
                model.AddTube({{x, 0.7f, z}, {x * 0.94f, 1.5f, z + 0.1f}}, 0.06f, 0.04f, BURNT, 5);
    }
    return model;
}

// --- Pictures.

// The way it heads: to the lower left, lower right and so on, as it turns before PaintSolid.
enum Heading : int
{
    // Degrees. Opposite headings differ by 180, so SOUTH and NORTH show the two ends of a vehicle
    // on the same line.
    SOUTH = 45,
    EAST = -45,
    WEST = 135,
    NORTH = -135,
};

struct CarRow
{
    const char* path;
    Heading heading;
    Body body;
    Coat paint;
    // Read by BuildCar alone; in the row of a lorry it changes nothing.
    bool isPoor = false;
};
// clang-format off
constexpr CarRow CARS[] = {
    {"northtop", NORTH, Body::Saloon, {{134, 58, 50}, Finish::Paint}},
    {"southtop", SOUTH, Body::Estate, {{84, 116, 146}, Finish::Paint}},
    {"easttop", EAST, Body::Saloon, {{170, 164, 144}, Finish::Paint}},
    {"westtop", WEST, Body::Estate, {{86, 110, 84}, Finish::Paint}},
    {"r.lorry_top", EAST, Body::Removals, {{176, 84, 48}, Finish::Paint}},
    {"r.lorry_top2", EAST, Body::Tanker, {{74, 104, 128}, Finish::Paint}},
    {"l.lorry_top", SOUTH, Body::Removals, {{66, 104, 94}, Finish::Paint}},
    {"l.lorry_top2", SOUTH, Body::Tanker, {{168, 148, 70}, Finish::Paint}},

    {"poshcars/northtop", NORTH, Body::Limousine, {{46, 50, 58}, Finish::Paint}},
    {"poshcars/southtop", SOUTH, Body::Limousine, {{182, 186, 190}, Finish::Paint}},
    {"poshcars/southtop2", SOUTH, Body::Saloon, {{112, 30, 40}, Finish::Paint}},
    {"poshcars/easttop", EAST, Body::Limousine, {{40, 66, 58}, Finish::Paint}},
    {"poshcars/easttop2", EAST, Body::Saloon, {{206, 198, 176}, Finish::Paint}},
    {"poshcars/westtop", WEST, Body::Limousine, {{58, 62, 92}, Finish::Paint}},

    {"midcars/northtop", NORTH, Body::Estate, {{172, 140, 66}, Finish::Paint}},
    {"midcars/southtop", SOUTH, Body::Saloon, {{96, 126, 92}, Finish::Paint}},
    {"midcars/southtop2", SOUTH, Body::Pickup, {{150, 70, 44}, Finish::Paint}},
    {"midcars/easttop", EAST, Body::Estate, {{72, 98, 124}, Finish::Paint}},
    {"midcars/easttop2", EAST, Body::Pickup, {{188, 184, 174}, Finish::Paint}},
    {"midcars/westtop", WEST, Body::Saloon, {{142, 96, 76}, Finish::Paint}},

    {"poorcars/northtop", NORTH, Body::Pickup, {{104, 112, 108}, Finish::Paint}, true},
    {"poorcars/southtop", SOUTH, Body::Saloon, {{146, 120, 82}, Finish::Paint}, true},
    {"poorcars/southtop2", SOUTH, Body::Estate, {{92, 104, 122}, Finish::Paint}, true},
    {"poorcars/easttop", EAST, Body::Pickup, {{124, 66, 52}, Finish::Paint}, true},
    {"poorcars/easttop2", EAST, Body::Saloon, {{136, 138, 126}, Finish::Paint}, true},
    {"poorcars/westtop", WEST, Body::Estate, {{92, 116, 96}, Finish::Paint}, true},
};

// There is one wreck for each heading and size, not one for each car. It shows no paint or body
// shape, so it serves all cars that head the same way.
struct WreckRow
{
    const char* name;
    Heading heading;
    bool isLorry;
};
constexpr WreckRow WRECKS[] = {
    {"norbotcom", NORTH, false},
    {"soubotcom", SOUTH, false},
    {"easbotcom", EAST, false},
    {"wesbotcom", WEST, false},
    {"r.lorry_bot", EAST, true},
    {"l.lorry_bot", SOUTH, true},
};
// clang-format on

Canvas PaintCar(const SolidModel& model, Heading heading, bool isLorry)
{
    // As wide as the cells that it fills, and room above for its roof.
    const int width = isLorry ? 256 : 192, above = isLorry ? 96 : 64;
    // The ground is a diamond twice as wide as high, below the room for the roof, and the model
    // stands in its centre. For a car the canvas is 192 by 160 and the spot (96, 112), for a lorry
    // 256 by 224 and (128, 160).
    const Spot middle = {static_cast<float>(width) / 2, static_cast<float>(above + width / 4)};
    Canvas canvas(width, above + width / 2);
    PaintSolid(canvas, model, {.origin = middle, .heading = static_cast<float>(heading)});
    return canvas;
}

// --- What the brood has put up in its place: no car, but it bursts like one.

SolidModel BuildBrassGenerator()
{
    SolidModel model;
    model.AddBox({-1.0f, 0, -1.0f}, {1.0f, 0.2f, 1.0f}, DARK_STEEL);
    // Each pair is a radius and a height above the given spot, from the top down. The boiler ends
    // at 0.2 + 1.62 = 1.82, so the spire that starts at 1.8 sinks into it, and the spire's tip at
    // 2.42 is the centre of the glowing ball.
    model.AddTurned(
        {0, 0.2f, 0}, {{0.2f, 1.62f}, {0.66f, 1.42f}, {0.78f, 0.9f}, {0.74f, 0.2f}, {0.86f, 0}}, BRASS, 16);
    for (const float height : {0.5f, 0.86f, 1.22f})
        model.AddTurned({0, 0.2f + height, 0}, {{0.74f, 0.06f}, {0.86f, 0}, {0.74f, -0.06f}}, COPPER, 16);
    model.AddTurned({0, 1.8f, 0}, {{0.02f, 0.62f}, {0.16f, 0.5f}, {0.1f, 0}}, COPPER, 10);
    model.AddBall({0, 2.42f, 0}, {0.17f, 0.17f, 0.17f}, GREEN_GLOW, 10);
    for (const float x : {-0.82f, 0.82f})
        for (const float z : {-0.82f, 0.82f})
        {
            model.AddTube({{x, 0.2f, z}, {x, 0.95f, z}, {x * 0.7f, 1.3f, z * 0.7f}}, 0.1f, 0.08f, STEEL, 7);
            model.AddBall({x, 0.55f, z}, {0.15f, 0.12f, 0.15f}, AMBER_GLOW, 8);
        }
    return model;
}

SolidModel BuildCanister()
{
    SolidModel model;
    for (const float x : {-0.42f, 0.42f})
    {
        model.AddTurned({x, 0, 0}, {{0.1f, 1.5f}, {0.36f, 1.34f}, {0.4f, 1.2f}, {0.4f, 0.1f}, {0.36f, 0}},
            {{118, 146, 70}, Finish::Paint}, 14);
        // Slightly wider than the bottle's 0.4, or the band would vanish in its wall.
        model.AddTurned({x, 0.62f, 0}, {{0.415f, 0.14f}, {0.415f, -0.14f}}, WARNING, 14);
        model.AddTurned({x, 1.5f, 0}, {{0.08f, 0.14f}, {0.12f, 0}}, DARK_STEEL, 8);
    }
    model.AddTube({{-0.42f, 1.6f, 0}, {0, 1.72f, 0.1f}, {0.42f, 1.6f, 0}}, 0.05f, 0.05f, RUBBER, 6);
    return model;
}

Canvas PaintSquare(const SolidModel& model)
{
    constexpr int WIDTH = 128, ABOVE = 64; // two cells by two
    Canvas canvas(WIDTH, ABOVE + WIDTH / 2);
    PaintSolid(canvas, model, {.origin = {WIDTH / 2, ABOVE + WIDTH / 4}, .heading = 20});
    return canvas;
}

// The conversion comes last, since a Picture has no soft edges left for the rim to blend with.
Picture Rimmed(const Canvas& canvas)
{
    return WithRim(canvas, {{-1, 0}, {1, 0}, {0, -1}, {0, 1}}, {14, 16, 20}).ToPicture();
}

// --- Trains.

SolidModel BuildTrain()
{
    constexpr float LENGTH = 5.4f; // from its middle
    const Coat paint = {{150, 62, 46}, Finish::Paint};
    SolidModel model;
    AddShade(model, 0.9f, LENGTH - 0.2f);
    model.AddBox({-1.05f, 0.3f, -LENGTH}, {1.05f, 1.1f, LENGTH}, paint);
    model.AddBox({-1.06f, 1.05f, -LENGTH}, {1.06f, 1.2f, LENGTH}, CREAM);
    model.AddWedge({-1.04f, 1.2f, -LENGTH}, {1.04f, 1.95f, LENGTH}, 0.94f, 0.99f, PANE);
    for (float z = -LENGTH + 0.3f; z < LENGTH; z += 1.5f)
        model.AddWedge({-1.05f, 1.2f, z}, {1.05f, 1.95f, z + 0.3f}, 0.95f, 1, paint);
    model.AddWedge(
        {-1.0f, 1.95f, -LENGTH}, {1.0f, 2.25f, LENGTH}, 0.8f, 0.98f, {{112, 110, 106}, Finish::Metal});
    for (const float z : {-3.0f, 0.0f, 3.0f})
        model.AddBox({-0.4f, 2.2f, z - 0.5f}, {0.4f, 2.36f, z + 0.5f}, DARK_STEEL);
    for (const float z : {-4.3f, -3.1f, 3.1f, 4.3f})
        for (const float x : {-0.9f, 0.9f})
            AddWheel(model, {x, 0.32f, z}, 0.32f, 0.2f, STEEL);
    AddLights(model, 0.7f, 0.7f, LENGTH, -LENGTH);
    return model;
}

// In four upright strips, each over the middle of its part of the track.
void AddTrain(DataSet& set, const char* side, Heading heading)
{
    constexpr int PARTS = 4, WIDTH = 480, HEIGHT = 360, PART_WIDTH = 128, PART_HEIGHT = 160;
    constexpr float CELLS_OF_PART = 2.25f;
    Canvas canvas(WIDTH, HEIGHT);
    PaintSolid(
        canvas, BuildTrain(), {.origin = {WIDTH / 2, HEIGHT / 2}, .heading = static_cast<float>(heading)});
    // The rim goes round the whole train before it is cut. Drawn around finished strips, it would
    // leave dark lines at the joints.
    const Canvas train = WithRim(canvas, {{-1, 0}, {1, 0}, {0, -1}, {0, 1}}, {14, 16, 20});
    const int across = heading == EAST ? 1 : -1;
    constexpr const char* NAMES[PARTS] = {"front_", "1_", "2_", "back_"};
    for (int part = 0; part < PARTS; part++)
    {
        // Pixels from the train's middle to that of the part: -108, -36, 36 and 108, as a part is
        // 2.25 * 32 = 72 wide. The track falls one pixel for every two across, hence the half in
        // top. Part 0 is the upper end for both headings, and the track's middle lands at (64,
        // 120) in each strip.
        const float along = (static_cast<float>(part) + 0.5f - PARTS / 2.0f) * CELLS_OF_PART * 32;
        const int left = WIDTH / 2 + across * static_cast<int>(along) - PART_WIDTH / 2;
        const int top = HEIGHT / 2 + static_cast<int>(along) / 2 - PART_HEIGHT * 3 / 4;
        Picture picture = train.CutOut(left, top, PART_WIDTH, PART_HEIGHT).ToPicture();
        const bool isLeftmost = part == (across > 0 ? 0 : PARTS - 1),
                   isRightmost = part == (across > 0 ? PARTS - 1 : 0);
        // 36, so an inner strip keeps columns 28 to 99, just the 72 by which neighbours are apart:
        // they meet without gap or overlap. The outer side of the two end strips stays uncut,
        // because the train's ends reach beyond their 72 columns.
        constexpr int HALF = static_cast<int>(CELLS_OF_PART * 16);
        for (int y = 0; y < PART_HEIGHT; y++)
            for (int x = 0; x < PART_WIDTH; x++)
                if ((x < PART_WIDTH / 2 - HALF && !isLeftmost) ||
                    (x >= PART_WIDTH / 2 + HALF && !isRightmost))
                    picture.Set(x, y, TRANSPARENT_PIXEL);
        set.AddPicture(std::string("sprites/train/train_") + NAMES[part] + side, picture, true);
    }
}

} // namespace

void AddCars(DataSet& set)
{
    const std::string folder = "sprites/cars/";
    for (const CarRow& row : CARS)
    {
        const SolidModel model =
            IsLorry(row.body) ? BuildLorry(row.body, row.paint) : BuildCar(row.body, row.paint, row.isPoor);
        set.AddPicture(folder + row.path, Rimmed(PaintCar(model, row.heading, IsLorry(row.body))), true);
    }
    set.AddPicture(folder + "brass_gen", Rimmed(PaintSquare(BuildBrassGenerator())), true);
    set.AddPicture(folder + "canister", Rimmed(PaintSquare(BuildCanister())), true);
    AddTrain(set, "rite", EAST);
    AddTrain(set, "left", SOUTH);
    for (const WreckRow& row : WRECKS)
    {
        const Picture picture = Rimmed(PaintCar(BuildWreck(row.isLorry), row.heading, row.isLorry));
        set.AddPicture(folder + row.name, picture, true);
        // The same picture is stored under four paths, as each district folder has its own cars.
        // Lorries exist in the main folder only, and so do their wrecks.
        if (!row.isLorry)
            for (const char* const district : {"poshcars/", "midcars/", "poorcars/"})
                set.AddPicture(folder + district + row.name, picture, true);
    }
}
