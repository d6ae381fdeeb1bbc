// What the squad lays down to do its work there.

#include "MissionThings.h"
#include "ThingCoats.h"

#include <cmath>

namespace
{

// A full turn in radians. Multiplied by a time from 0 to 1 it gives a sine that ends where it
// began, so such a motion repeats without a jump.
constexpr float TURN = 6.2831853f;

// Legs around the middle, from the given height outwards to the ground.
void AddLegs(SolidModel& model, int count, float height, float reach, const Coat& coat, float step = 0)
{
    for (int leg = 0; leg < count; leg++)
    {
        // The half step keeps legs off the x axis on its positive side: three stand at 60, 180 and
        // 300 degrees, four at 45, 135, 225 and 315.
        const float angle = TURN * (static_cast<float>(leg) + 0.5f) / static_cast<float>(count);
        const float x = std::cos(angle), z = std::sin(angle);
        // A positive step lifts the even legs and a negative one the odd legs, while the others
        // stay on the ground. Neighbours alternate all around only if the count is even.
        const float lift = leg % 2 == 0 ? std::max(step, 0.0f) : std::max(-step, 0.0f);
        model.AddTube({{0.05f * x, height, 0.05f * z}, {0.7f * reach * x, height + 0.06f, 0.7f * reach * z},
                          {reach * x, lift, reach * z}},
            0.03f, 0.02f, coat, 5);
    }
}

} // namespace

// The pairs of a turned shape are radius and height above its origin, listed from the top down.
// The red button starts at 0.28, a little below the body's top at 0.3, so no gap shows.
SolidModel Things::Mine(float /*time*/)
{
    SolidModel model;
    AddLegs(model, 3, 0.12f, 0.3f, DARK_STEEL);
    model.AddTurned({0, 0, 0}, {{0.06f, 0.3f}, {0.2f, 0.26f}, {0.24f, 0.16f}, {0.2f, 0.08f}}, OLIVE, 12);
    model.AddTurned({0, 0.28f, 0}, {{0.02f, 0.1f}, {0.05f, 0.06f}, {0.05f, 0}}, RED, 8);
    return model;
}

SolidModel Things::Blister(float /*time*/)
{
    SolidModel model;
    model.AddTurned({0, 0, 0}, {{0.02f, 0.26f}, {0.16f, 0.22f}, {0.25f, 0.1f}, {0.3f, 0}}, PALE_FLESH, 12);
    for (int spot = 0; spot < 5; spot++)
    {
        const float angle = TURN * static_cast<float>(spot) / 5;
        // At this height the skin is about 0.2 from the middle, so balls of 0.05 placed at 0.17
        // stick out of it by only a little.
        model.AddBall(
            {0.17f * std::cos(angle), 0.17f, 0.17f * std::sin(angle)}, {0.05f, 0.05f, 0.05f}, GREEN_GLOW, 6);
    }
    return model;
}

SolidModel Things::Screamer(float time)
{
    SolidModel model;
    // The mouth is 0.2 wide at time 0.25 and 0.04 at 0.75. The glowing ball takes 0.8 of that, so
    // it stays within the rim at any time.
    const float open = 0.12f + 0.08f * std::sin(time * TURN);
    model.AddTurned({0, 0, 0}, {{open, 0.5f}, {0.08f, 0.34f}, {0.2f, 0.16f}, {0.24f, 0}}, FLESH, 12);
    model.AddBall({0, 0.47f, 0}, {open * 0.8f, 0.03f, open * 0.8f}, RED_GLOW, 8);
    return model;
}

SolidModel Things::Thumper(float time)
{
    SolidModel model;
    // Half a turn makes one stroke: 0 at the start, 0.22 at time 0.5 and 0 again at the end. The
    // top of the shaft then rises from 0.5, inside the collar, to 0.72, above it.
    const float lift = 0.22f * std::abs(std::sin(time * TURN / 2));
    AddLegs(model, 3, 0.5f, 0.32f, STEEL);
    model.AddTurned({0, 0.42f, 0}, {{0.1f, 0.16f}, {0.13f, 0.12f}, {0.13f, 0}}, WARNING, 10);
    model.AddTurned({0, lift, 0}, {{0.04f, 0.5f}, {0.04f, 0.12f}, {0.15f, 0.1f}, {0.15f, 0}}, DARK_STEEL, 10);
    return model;
}

SolidModel Things::Flipper(float time)
{
    SolidModel model;
    // The sine lifts three legs in the first half of the time and the other three in the second.
    AddLegs(model, 6, 0.16f, 0.3f, DARK_STEEL, 0.1f * std::sin(time * TURN));
    model.AddBall({0, 0.2f, 0}, {0.17f, 0.1f, 0.17f}, OLIVE, 10);
    model.AddBall({0, 0.3f, 0}, {0.05f, 0.05f, 0.05f}, RED_GLOW, 6);
    return model;
}

SolidModel Things::Camera(float time)
{
    SolidModel model;
    AddLegs(model, 3, 0.55f, 0.26f, DARK_STEEL);
    // Swings from 60 degrees on one side to 60 on the other, looking along z at time 0.5. It does
    // not come back by itself: time 1 is the far end. Tube and lens share x and z, so they turn
    // together.
    const float angle = (time - 0.5f) * TURN / 3;
    const float x = std::sin(angle), z = std::cos(angle);
    model.AddBall({0, 0.64f, 0}, {0.13f, 0.1f, 0.13f}, STEEL, 10);
    model.AddTube({{0.05f * x, 0.64f, 0.05f * z}, {0.24f * x, 0.62f, 0.24f * z}}, 0.07f, 0.08f, RUBBER, 8);
    model.AddBall({0.25f * x, 0.62f, 0.25f * z}, {0.05f, 0.05f, 0.05f}, AMBER_GLOW, 6);
    return model;
}

SolidModel Things::SurveyBeacon(float time)
{
    SolidModel model;
    AddLegs(model, 4, 0.2f, 0.26f, DARK_STEEL);
    model.AddTurned({0, 0.14f, 0}, {{0.08f, 0.3f}, {0.14f, 0.24f}, {0.14f, 0}}, CREAM, 10);
    model.AddTube({{0, 0.4f, 0}, {0, 0.78f, 0}}, 0.015f, 0.01f, STEEL, 4);
    model.AddBall({0, 0.8f, 0}, {0.06f, 0.06f, 0.06f}, Shining(RED_GLOW, 0.3f + 0.7f * time), 8);
    return model;
}

// Its posts grow in the first three fifths; then light runs up between them.
SolidModel Things::Shield(float time)
{
    constexpr float GROWN = 0.6f, WIDE = 0.36f, HIGH = 1.6f;
    constexpr int BARS = 7;
    constexpr Coat LIGHT = {{96, 190, 255}, Finish::Glow};
    SolidModel model;
    // Grows from 0.1 to 1.6 and then stays: at time 0.3 half of the way is done, which gives 0.85.
    const float height = 0.1f + (HIGH - 0.1f) * std::min(time / GROWN, 1.0f);
    model.AddBox({-WIDE - 0.06f, 0, -WIDE - 0.06f}, {WIDE + 0.06f, 0.07f, WIDE + 0.06f}, DARK_STEEL);
    for (const float x : {-WIDE, WIDE})
        for (const float z : {-WIDE, WIDE})
            model.AddTurned({x, 0, z}, {{0.02f, height + 0.05f}, {0.05f, height}, {0.06f, 0}}, STEEL, 8);
    // Time 0.8 gives 3.5 and so bar 3, the middle one. At time 1 it is 7, which no bar has, and at
    // time 0 it is negative, so then all bars shine alike.
    const int lit = static_cast<int>((time - GROWN) / (1 - GROWN) * BARS);
    for (int bar = 0; bar < BARS; bar++)
    {
        // Depends on the height, so the bars spread out while the posts grow. At full height the
        // last one ends at about 1.62, below the tips at 1.65.
        const float y = height * (static_cast<float>(bar) + 0.7f) / BARS;
        const Coat coat = Shining(LIGHT, bar == lit ? 1.0f : 0.55f);
        for (const float side : {-WIDE, WIDE})
        {
            model.AddBox({-WIDE, y, side - 0.02f}, {WIDE, y + 0.09f, side + 0.02f}, coat);
            model.AddBox({side - 0.02f, y, -WIDE}, {side + 0.02f, y + 0.09f, WIDE}, coat);
        }
    }
    return model;
}

// It swells in the first third; then it waits for somebody to hit it.
SolidModel Things::Bomb(float time)
{
    constexpr float SWOLLEN = 0.36f;
    SolidModel model;
    // Everything below is built from this size, 0.1 at first and 0.34 from time 0.36 on. The
    // ball's middle lies one size above the ground, so it keeps resting there as it swells.
    const float size = 0.1f + 0.24f * std::min(time / SWOLLEN, 1.0f);
    // One turn without its sign makes two pulses after the swelling: brightest at times 0.52 and
    // 0.84, dimmest at 0.36, 0.68 and 1.
    const float beat = std::abs(std::sin((time - SWOLLEN) / (1 - SWOLLEN) * TURN));
    model.AddTurned({0, 0, 0}, {{size * 0.6f, 0.08f}, {size, 0.04f}, {size * 1.1f, 0}}, DARK_STEEL, 12);
    model.AddBall({0, size, 0}, {size, size, size}, {{150, 56, 40}, Finish::Metal}, 12);
    model.AddTurned(
        {0, size, 0}, {{size * 1.02f, 0.05f}, {size * 1.06f, 0}, {size * 1.02f, -0.05f}}, BRASS, 12);
    model.AddBall({0, 2 * size, 0}, {0.07f, 0.07f, 0.07f}, Shining(AMBER_GLOW, 0.3f + 0.7f * beat), 8);
    return model;
}
