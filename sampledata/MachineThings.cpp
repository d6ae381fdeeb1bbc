// What kills, or only works, in the machine rooms of a nest. All of them run from time 0 to 1 and begin anew.

#include "MissionThings.h"
#include "ThingCoats.h"

#include <cmath>

namespace
{

constexpr float CELL_WIDTH = 1.223f;
constexpr Coat MEAT = {{126, 58, 56}, Finish::Flesh}, SINEW = {{164, 96, 84}, Finish::Flesh};
constexpr Coat EDGE = {{188, 196, 200}, Finish::Metal};

// One full swing while time runs from 0 to 1: it is 1 at a quarter, -1 at three quarters and 0 at
// both ends, so a motion made from it joins when time begins anew.
float Wave(float time)
{
    return std::sin(time * 360 * RADIANS);
}

// Teeth along z, that point up or down.
void AddTeeth(SolidModel& model, const Vector& first, float length, int count, float size, const Coat& coat)
{
    for (int i = 0; i < count; i++)
    {
        // The first and last tooth stand at the two ends: 4 teeth over a length of 1.6 are 0.53
        // apart. The lower bound of 1 keeps a single tooth from dividing by zero.
        const float z = length * static_cast<float>(i) / static_cast<float>(std::max(count - 1, 1));
        // A negative size makes the tooth point down, but its thickness has to stay positive.
        model.AddTube(
            {first + Vector{0, 0, z}, first + Vector{0, size, z}}, std::abs(size) * 0.35f, 0.01f, coat, 4);
    }
}

// --- Blades: an arm on a joint comes down over two cells and goes up again slowly.

enum class Edge : uint8_t
{
    Cleaver,
    Sickle,
    Saw,
    Axe,
    Comb,
    Lance,
};

// Builds the tool along x between NEAR and FAR, with the cutting side towards negative y.
// Distances count from the joint, so the caller must have moved the model's frame there.
void AddEdge(SolidModel& model, Edge edge)
{
    constexpr float NEAR = 0.7f, FAR = 3.0f;
    const auto plate = [&](float from, float to, float low, float high, const Coat& coat) {
        model.AddBox({from, low, -0.04f}, {to, high, 0.04f}, coat);
    };
    switch (edge)
    {
    case Edge::Cleaver:
        plate(NEAR, FAR, -0.42f, 0.02f, DARK_STEEL);
        // The bright strip starts exactly where the dark plate ends, so the two never lie in the
        // same place.
        plate(NEAR, FAR, -0.5f, -0.42f, EDGE);
        break;
    case Edge::Sickle:
        model.AddTube(
            {{NEAR, 0, 0}, {1.7f, 0.2f, 0}, {2.6f, 0.05f, 0}, {FAR, -0.5f, 0}}, 0.13f, 0.02f, EDGE, 6);
        break;
    case Edge::Saw:
        plate(NEAR, FAR, -0.26f, 0.02f, STEEL);
        // The teeth stand from 0.82 to 2.82, one every 0.25. Their roots at -0.24 are inside the
        // plate, which ends at -0.26, so no gap shows.
        for (float x = NEAR + 0.12f; x < FAR; x += 0.25f)
            model.AddTube({{x, -0.24f, 0}, {x + 0.05f, -0.5f, 0}}, 0.11f, 0.01f, EDGE, 4);
        break;
    case Edge::Axe:
        // Two separate heads, with edges from 0.88 to 1.72 and from 2.08 to 2.92.
        for (const float x : {1.3f, 2.5f})
        {
            plate(x - 0.16f, x + 0.16f, -0.3f, 0.1f, DARK_STEEL);
            plate(x - 0.42f, x + 0.42f, -0.52f, -0.3f, EDGE);
        }
        break;
    case Edge::Comb:
        for (float x = NEAR + 0.1f; x <= FAR; x += 0.44f)
            model.AddTube({{x, 0.02f, 0}, {x, -0.55f, 0}}, 0.07f, 0.01f, BONE, 5);
        break;
    case Edge::Lance:
        model.AddTube({{NEAR, 0, 0}, {2.2f, -0.04f, 0}, {FAR, -0.3f, 0}}, 0.17f, 0.01f, BONE, 6);
        // A barb that points back towards the joint.
        model.AddTube({{2.0f, 0, 0}, {1.5f, -0.42f, 0}}, 0.1f, 0.01f, BONE, 5);
        break;
    }
}

SolidModel MakeBlade(float time, Edge edge)
{
    constexpr float COCKED = 80, RAISED = 62, JOINT = 1.55f * CELL_WIDTH, HEIGHT = 0.55f;
    // The arm sinks from 80 to 62 degrees in the first half and drops to 0 in the second: 71 at
    // time 0.25, 31 at 0.75. Both formulas give 62 at 0.5, so there is no jump between them.
    const float angle =
        time < 0.5f ? Mix(COCKED, RAISED, 2 * time) : Mix(RAISED, 0, (time - 0.5f) * 2); // down at the end
    SolidModel model;
    // Foot and axle stand still, so they have to be added before the frame moves. What comes after
    // is measured from the joint and swings with the arm.
    model.AddTurned({JOINT, 0, 0}, {{0.18f, HEIGHT}, {0.27f, 0.3f}, {0.42f, 0}}, MEAT, 8);
    model.AddTube({{JOINT, HEIGHT, -0.28f}, {JOINT, HEIGHT, 0.28f}}, 0.2f, 0.2f, DARK_STEEL, 8);
    model.frame.origin = {JOINT, HEIGHT, 0};
    model.frame = model.frame.Turned({180, 0, 0}).Turned({0, 0, -angle});
    model.AddTube(
        {{-0.1f, 0, 0}, {0.5f, 0.05f, 0}, {1.2f, 0.06f, 0}, {2.9f, 0.03f, 0}}, 0.19f, 0.07f, SINEW, 6);
    AddEdge(model, edge);
    return model;
}

} // namespace

SolidModel Things::Cleaver(float time)
{
    return MakeBlade(time, Edge::Cleaver);
}
SolidModel Things::Sickle(float time)
{
    return MakeBlade(time, Edge::Sickle);
}
SolidModel Things::SawBlade(float time)
{
    return MakeBlade(time, Edge::Saw);
}
SolidModel Things::Axe(float time)
{
    return MakeBlade(time, Edge::Axe);
}
SolidModel Things::Comb(float time)
{
    return MakeBlade(time, Edge::Comb);
}
SolidModel Things::Lance(float time)
{
    return MakeBlade(time, Edge::Lance);
}

// Its foot is the origin: the game lifts it and lets it fall.
SolidModel Things::Stamper(float /*time*/)
{
    // The plate reaches 1.15 to each side, slightly less than one cell, so it fits into two cells
    // with a narrow gap.
    constexpr float HALF = 0.94f * CELL_WIDTH;
    SolidModel model;
    model.AddBox({-HALF, 0.12f, -HALF}, {HALF, 0.46f, HALF}, DARK_STEEL);
    // The band stands out by 0.03 all round; flush with the plate, the two surfaces would
    // coincide.
    model.AddBox({-HALF - 0.03f, 0.34f, -HALF - 0.03f}, {HALF + 0.03f, 0.42f, HALF + 0.03f}, WARNING);
    model.AddWedge({-0.7f, 0.46f, -0.7f}, {0.7f, 0.9f, 0.7f}, 0.5f, 0.5f, MEAT);
    model.AddTube({{0, 0.6f, 0}, {0, 4.2f, 0}}, 0.2f, 0.2f, STEEL, 8);
    // The tips end at y 0, since each tooth starts at 0.14 and is 0.14 long, so the teeth touch
    // down before the plate does.
    for (const float x : {-0.7f, 0.0f, 0.7f})
        AddTeeth(model, {x, 0.14f, -0.8f}, 1.6f, 4, -0.14f, BONE);
    return model;
}

// Both ends bite, so that one jaw serves either side of a gap.
SolidModel Things::Jaw(float /*time*/)
{
    constexpr float REACH = 2.1f * CELL_WIDTH;
    SolidModel model;
    model.AddTube({{0, 0.62f, -REACH + 0.2f}, {0, 0.62f, REACH - 0.2f}}, 0.17f, 0.17f, STEEL, 8);
    model.AddBox({-0.3f, 0.32f, -0.4f}, {0.3f, 0.95f, 0.4f}, MEAT);
    for (const float way : {-1.0f, 1.0f})
    {
        // At the negative end the neck lies at -2.17 and the end at -2.57, so their order is
        // reversed there. Taking min and max gives the box its lower corner first on both sides.
        const float end = way * REACH, neck = end - way * 0.4f;
        model.AddBox({-0.56f, 0.12f, std::min(end, neck)}, {0.56f, 1.2f, std::max(end, neck)}, DARK_STEEL);
        for (const float height : {0.25f, 0.62f, 1.0f})
            for (const float x : {-0.4f, 0.0f, 0.4f})
                model.AddTube({{x, height, end}, {x, height, end + way * 0.3f}}, 0.11f, 0.01f, BONE, 4);
    }
    return model;
}

// Lies flat, as high as a knee.
SolidModel Things::CircularSaw(float time)
{
    constexpr int TEETH = 10;
    constexpr float RADIUS = 0.72f, HEIGHT = 0.5f;
    SolidModel model;
    model.AddTurned(
        {0, HEIGHT, 0}, {{0.02f, 0.03f}, {RADIUS, 0.03f}, {RADIUS, -0.03f}, {0.02f, -0.03f}}, STEEL, TEETH);
    model.AddTurned({0, 0, 0}, {{0.14f, HEIGHT + 0.16f}, {0.2f, HEIGHT}, {0.14f, 0.1f}, {0.3f, 0}}, MEAT, 8);
    for (int i = 0; i < TEETH; i++)
    {
        // One run of time moves the teeth by one place, 36 degrees. At time 1 tooth 0 is where
        // tooth 1 was at time 0, so the repetition shows no jump though the saw made just a tenth
        // of a turn.
        const float angle = (static_cast<float>(i) + time) * 360 / TEETH * RADIANS;
        // The tip is 0.25 radians, about 14 degrees, ahead of its root, so the teeth lean into the
        // turn. The roots at 0.9 of the radius are sunk into the disc.
        const float ahead = angle + 0.25f;
        model.AddTube({{RADIUS * 0.9f * std::sin(angle), HEIGHT, RADIUS * 0.9f * std::cos(angle)},
                          {RADIUS * 1.24f * std::sin(ahead), HEIGHT, RADIUS * 1.24f * std::cos(ahead)}},
            0.11f, 0.01f, EDGE, 4);
    }
    return model;
}

// Two plates that press whatever the nest has brought home.
SolidModel Things::Squeezer(float time)
{
    // The gap goes from 0.34 to 0.6 at a quarter of the time and down to 0.08 at three quarters,
    // so the plates never meet.
    const float gap = 0.34f + 0.26f * Wave(time);
    SolidModel model;
    model.AddBox({-1.1f, 0, -0.55f}, {1.1f, 0.16f, 0.55f}, DARK_STEEL);
    for (const float side : {-1.0f, 1.0f})
    {
        const float inner = side * gap, outer = side * (gap + 0.22f);
        model.AddBox({std::min(inner, outer), 0.16f, -0.5f}, {std::max(inner, outer), 1.1f, 0.5f}, STEEL);
        // The rod fills the space between plate and post. Even when wide open, the back of the
        // plate is at 0.82 and the post begins at 0.98.
        model.AddTube({{outer, 0.62f, 0}, {side * 1.1f, 0.62f, 0}}, 0.13f, 0.13f, COPPER, 8);
        model.AddBox({side * 1.1f - 0.12f, 0.1f, -0.3f}, {side * 1.1f + 0.12f, 0.95f, 0.3f}, MEAT);
    }
    // The lump is as wide as the gap and so keeps touching both plates. It rises as they close:
    // its half height is 0.4 at a gap of 0.6 and about 0.45 at 0.08.
    model.AddBall({0, 0.52f, 0}, {gap, 0.4f + 0.1f * (0.6f - gap), 0.34f},
        Shining({{178, 196, 92}, Finish::Flesh}, 0.4f), 8);
    return model;
}

// Two rows of ribs that close over their prey.
SolidModel Things::ManTrap(float time)
{
    constexpr int RIBS = 5;
    // From 0, closed, to 1, wide open; the cycle starts and ends half open.
    const float open = 0.5f + 0.5f * Wave(time);
    SolidModel model;
    model.AddTurned({0, 0, 0}, {{0.1f, 0.3f}, {0.7f, 0.22f}, {0.95f, 0}}, MEAT, 12);
    model.AddBall({0, 0.3f, 0}, {0.3f, 0.12f, 0.3f}, AMBER_GLOW, 8);
    for (const float side : {-1.0f, 1.0f})
        for (int i = 0; i < RIBS; i++)
        {
            // The whole-number division gives 2, so the five ribs stand at -0.6, -0.3, 0, 0.3 and
            // 0.6. An even number of ribs would stand off centre.
            const float z = 0.3f * static_cast<float>(i - RIBS / 2);
            // Closed tips stop 0.05 short of the middle, so the two rows do not pass through each
            // other.
            const float lean = Mix(0.05f, 0.95f, open);
            model.AddTube({{side * 0.55f, 0.1f, z}, {side * (0.75f + 0.15f * open), 0.62f, z},
                              {side * (0.45f + 0.4f * lean), 1.1f, z * 0.9f},
                              {side * lean, 1.4f - 0.15f * open, z * 0.8f}},
                0.09f, 0.015f, BONE, 5);
        }
    return model;
}

SolidModel Things::Grinder(float time)
{
    constexpr int SPIKES = 7, ROWS = 4;
    SolidModel model;
    model.AddBox({-0.9f, 0, -0.75f}, {0.9f, 0.3f, 0.75f}, DARK_STEEL);
    for (const float side : {-1.0f, 1.0f})
    {
        model.AddBox({side * 0.95f - 0.1f, 0, -0.75f}, {side * 0.95f + 0.1f, 1.0f, 0.75f}, STEEL);
        const float z = side * 0.36f;
        model.AddTube({{-0.85f, 0.66f, z}, {0.85f, 0.66f, z}}, 0.26f, 0.26f, MEAT, 8);
        for (int row = 0; row < ROWS; row++)
            for (int i = 0; i < SPIKES; i++)
            {
                // The sign makes one roll the mirror image of the other, so they turn against each
                // other. A run of time moves the spikes by one place, a seventh of a turn, which
                // hides the restart. Odd rows are half a place ahead.
                const float angle = side * (time + static_cast<float>(i) + (row % 2 == 0 ? 0.0f : 0.5f)) *
                                    360 / SPIKES * RADIANS;
                // Four rows at -0.63, -0.21, 0.21 and 0.63, centred on the roll. Their number is
                // built into the offset, so a change of ROWS needs a new one.
                const Vector root{0.42f * static_cast<float>(row) - 0.63f, 0.66f, z};
                const Vector way{0, std::cos(angle), std::sin(angle)};
                // Spikes start inside the roll, whose radius is 0.26, and reach 0.06 past the
                // middle between the two axes.
                model.AddTube({root + way * 0.22f, root + way * 0.42f}, 0.07f, 0.01f, BONE, 4);
            }
    }
    return model;
}
