/*
 * Builds small devices out of boxes, balls, tubes and turned profiles, with y pointing up and the
 * ground at 0. Each function starts an empty model, adds its parts and returns it, so nothing is
 * kept between calls. Where the time is used, it changes a light, a shape or a position, and the
 * model is built anew for each moment. Parts overlap or stand out from each other by a centimetre
 * or so, and sizes that look arbitrary often depend on the part before.
 */
#include "MissionThings.h"
#include "ThingCoats.h"

#include <cmath>

// What the laboratory and the depot send along.

namespace
{

void AddTripod(SolidModel& model, float height, float spread, const Coat& coat)
{
    for (int i = 0; i < 3; i++)
    {
        const float angle = (static_cast<float>(i) * 120 + 60) * RADIANS;
        const Vector foot = {spread * std::sin(angle), 0.01f, spread * std::cos(angle)};
        model.AddTube(
            {{0, height, 0}, foot * 0.5f + Vector{0, height * 0.5f, 0}, foot}, 0.025f, 0.018f, coat, 5);
        model.AddBox(foot - Vector{0.04f, 0.01f, 0.04f}, foot + Vector{0.04f, 0.02f, 0.04f}, RUBBER);
    }
}

} // namespace

// Doctor Soane's: a boiler, and much that has been added.
SolidModel Things::BoilerDevice(float time)
{
    SolidModel model;
    for (const float x : {-0.28f, 0.28f})
        for (const float z : {-0.28f, 0.28f})
            model.AddBox({x - 0.05f, 0, z - 0.05f}, {x + 0.05f, 0.24f, z + 0.05f}, DARK_STEEL);
    // A profile lists pairs of radius and height, here from the top down. The lower end at 0.2
    // sinks between the legs, which reach up to 0.24.
    model.AddTurned({0, 0, 0},
        {{0.03f, 1.52f}, {0.2f, 1.46f}, {0.36f, 1.3f}, {0.4f, 1.16f}, {0.4f, 0.3f}, {0.34f, 0.2f}}, COPPER,
        14);
    // The bands stand 3 cm out from the boiler and have its 14 sides, so that their facets run
    // along with those below.
    for (const float height : {0.42f, 0.78f, 1.14f})
        model.AddTurned(
            {0, height, 0}, {{0.4f, 0.04f}, {0.43f, 0.03f}, {0.43f, -0.03f}, {0.4f, -0.04f}}, BRASS, 14);
    model.AddBall({0, 0.96f, 0.4f}, {0.13f, 0.13f, 0.05f}, CREAM, 10); // the gauge
    // The needle reaches z = 0.465, past the front of the gauge at 0.45; any shorter and the gauge
    // would swallow it.
    model.AddBox({-0.01f, 0.95f, 0.44f}, {0.01f, 1.06f, 0.465f}, RED);
    model.AddTube({{0.36f, 0.6f, 0.1f}, {0.58f, 0.62f, 0.16f}, {0.62f, 1.0f, 0.16f}, {0.5f, 1.42f, 0.1f},
                      {0.16f, 1.5f, 0}},
        0.055f, 0.055f, BRASS, 7);
    model.AddTube({{-0.36f, 1.1f, 0}, {-0.56f, 1.1f, 0}, {-0.58f, 0.5f, 0.04f}, {-0.5f, 0.1f, 0.1f}}, 0.045f,
        0.045f, STEEL, 7);
    model.AddTurned(
        {-0.57f, 0.8f, 0.02f}, {{0.02f, 0.02f}, {0.12f, 0.015f}, {0.12f, -0.015f}, {0.02f, -0.02f}}, RED, 10);
    // The glow grows evenly with the time, from 0.6 at 0 to 1 at 1, and does not fade back within
    // a cycle.
    model.AddTurned({0, 1.5f, 0}, {{0.01f, 0.34f}, {0.07f, 0.3f}, {0.08f, 0.1f}, {0.05f, 0}},
        Shining(GREEN_GLOW, 0.6f + 0.4f * time), 8);
    model.AddBox({-0.2f, 0.5f, 0.38f}, {0.2f, 0.68f, 0.47f}, DARK_STEEL);
    // The sign of x picks the colour: red on the left, green on the right. Amber needs the middle
    // value to be exactly 0.
    for (const float x : {-0.13f, 0.0f, 0.13f})
        model.AddBall({x, 0.59f, 0.47f}, {0.03f, 0.03f, 0.02f},
            x < 0   ? RED_GLOW
            : x > 0 ? GREEN_GLOW
                    : AMBER_GLOW,
            6);
    return model;
}

SolidModel Things::Uplink(float)
{
    SolidModel model;
    AddTripod(model, 0.42f, 0.34f, STEEL);
    model.AddBox({-0.2f, 0.02f, -0.12f}, {0.2f, 0.24f, 0.12f}, OLIVE);
    for (const float x : {-0.12f, -0.04f, 0.04f})
        model.AddBall({x, 0.17f, 0.12f}, {0.022f, 0.022f, 0.015f}, GREEN_GLOW, 5);
    model.AddTurned({0, 0.4f, 0}, {{0.06f, 0.14f}, {0.07f, 0.02f}, {0.05f, 0}}, DARK_STEEL, 8);
    // The dish looks at the sky.
    model.frame.origin = {0, 0.62f, 0};
    // Set only after the tripod and the case are in place: what follows is given in the tilted
    // frame of the dish, with its lowest point at 0.
    model.frame = model.frame.Turned({0, 42, 0});
    model.AddTurned({0, 0, 0}, {{0.38f, 0.16f}, {0.28f, 0.07f}, {0.15f, 0.02f}, {0.01f, 0}}, CREAM, 14);
    // The inner side of the dish. Its profile lies a centimetre above the outer one and runs the
    // opposite way, from the middle to the rim.
    model.AddTurned({0, 0, 0}, {{0.01f, 0.01f}, {0.15f, 0.03f}, {0.28f, 0.08f}, {0.38f, 0.17f}}, STEEL, 14);
    // Both struts end at 0.4 above the middle of the dish, inside the red ball that hides the
    // joint.
    for (const float side : {-1.0f, 1.0f})
        model.AddTube({{0.24f * side, 0.06f, 0}, {0, 0.4f, 0}}, 0.012f, 0.012f, DARK_STEEL, 4);
    model.AddBall({0, 0.41f, 0}, {0.045f, 0.05f, 0.045f}, RED, 6);
    return model;
}

SolidModel Things::Beacon(float time)
{
    SolidModel model;
    AddTripod(model, 0.3f, 0.3f, STEEL);
    model.AddBox({-0.12f, 0.26f, -0.09f}, {0.12f, 0.5f, 0.09f}, OLIVE);
    // Starts inside the case and ends 1 cm in front of it, so the panel is not flush with the
    // surface.
    model.AddBox({-0.08f, 0.36f, 0.08f}, {0.08f, 0.45f, 0.1f}, GREEN_GLOW);
    model.AddTube({{0, 0.48f, 0}, {0, 1.15f, 0}}, 0.022f, 0.012f, STEEL, 5);
    // The bars get shorter towards the top: half a bar is 0.158 at a height of 0.72 and 0.13 at
    // 1.0.
    for (const float height : {0.72f, 0.86f, 1.0f})
        model.AddTube(
            {{-0.16f + 0.1f * (height - 0.7f), height, 0}, {0.16f - 0.1f * (height - 0.7f), height, 0}},
            0.011f, 0.011f, STEEL, 4);
    // Bright for the first half of the cycle and dim from 0.5 on, without a transition.
    model.AddBall({0, 1.2f, 0}, {0.05f, 0.06f, 0.05f}, Shining(RED_GLOW, time < 0.5f ? 1.0f : 0.3f), 7);
    return model;
}

SolidModel Things::AirSampler(float)
{
    SolidModel model;
    model.AddBox({-0.24f, 0, -0.2f}, {0.24f, 0.1f, 0.2f}, DARK_STEEL);
    model.AddTurned({0, 0, 0}, {{0.05f, 0.72f}, {0.19f, 0.68f}, {0.2f, 0.2f}, {0.17f, 0.1f}}, CREAM, 12);
    // Each ring bulges to 0.215, while the body is 0.2 wide at most, so they show as ribs.
    for (const float height : {0.3f, 0.38f, 0.46f, 0.54f})
        model.AddTurned({0, height, 0}, {{0.2f, 0.018f}, {0.215f, 0}, {0.2f, -0.018f}}, DARK_STEEL, 12);
    model.AddTurned({0, 0.7f, 0}, {{0.22f, 0.3f}, {0.1f, 0.1f}, {0.06f, 0}}, STEEL, 12); // breathes in
    // The inside of the funnel, with a profile from the middle outwards, as in the dish of the
    // uplink.
    model.AddTurned({0, 0.7f, 0}, {{0.01f, 0.14f}, {0.21f, 0.29f}}, RUBBER, 12);
    model.AddTube({{0.18f, 0.24f, 0}, {0.3f, 0.24f, 0.04f}, {0.3f, 0.1f, 0.1f}}, 0.03f, 0.03f, RUBBER, 6);
    for (const float x : {-0.12f, 0.0f, 0.12f})
        model.AddTurned(
            {x, 0.1f, 0.15f}, {{0.01f, 0.16f}, {0.035f, 0.14f}, {0.035f, 0}}, Shining(GREEN_GLOW, 0.5f), 6);
    return model;
}

SolidModel Things::Seismograph(float time)
{
    SolidModel model;
    model.AddBox({-0.36f, 0, -0.24f}, {0.36f, 0.12f, 0.24f}, BOARDS);
    model.AddTube({{-0.24f, 0.27f, 0}, {0.16f, 0.27f, 0}}, 0.12f, 0.12f, PAPER, 12);
    // The lines on the paper are short, slightly thicker tubes: with a radius of 0.124 around a
    // drum of 0.12 they stand out by 4 mm. They are 1 cm wide and start every 7.5 cm.
    for (int i = 0; i < 5; i++)
        model.AddTube({{-0.2f + 0.075f * static_cast<float>(i), 0.27f, 0},
                          {-0.19f + 0.075f * static_cast<float>(i), 0.27f, 0}},
            0.124f, 0.124f, RED, 12);
    for (const float x : {-0.28f, 0.2f})
        model.AddBox({x - 0.02f, 0.1f, -0.06f}, {x + 0.02f, 0.36f, 0.06f}, BRASS);
    // One full swing per cycle, 3 cm to either side. The sine is 0 at time 0 and 1, so the
    // movement repeats without a jump. Only the bend of the arm moves; both its ends stay in
    // place.
    const float swing = 0.03f * std::sin(time * 360 * RADIANS);
    model.AddTube({{0.28f, 0.36f, 0.12f}, {0, 0.4f, 0.14f + swing}, {-0.1f, 0.34f, 0.08f}}, 0.014f, 0.008f,
        DARK_STEEL, 5);
    model.AddBall({0.28f, 0.22f, 0.12f}, {0.07f, 0.11f, 0.07f}, BRASS, 8);
    return model;
}

SolidModel Things::Horn(float)
{
    SolidModel model;
    AddTripod(model, 0.52f, 0.34f, DARK_STEEL);
    model.AddBox({-0.1f, 0.46f, -0.1f}, {0.1f, 0.62f, 0.1f}, BLUE);
    model.frame.origin = {0, 0.72f, 0.04f};
    // As with the uplink, the frame changes after the stand is done. The horn is tipped almost
    // twice as far as the dish there.
    model.frame = model.frame.Turned({0, 78, 0});
    model.AddTurned({0, 0, 0},
        {{0.3f, 0.42f}, {0.18f, 0.26f}, {0.1f, 0.1f}, {0.07f, -0.16f}, {0.01f, -0.18f}}, BRASS, 14);
    // Lines the mouth from within; its profile stays inside the brass one and ends level with the
    // rim at 0.42.
    model.AddTurned({0, 0, 0}, {{0.01f, 0.12f}, {0.17f, 0.27f}, {0.29f, 0.42f}}, RUBBER, 14);
    return model;
}

SolidModel Things::Spectroscope(float)
{
    SolidModel model;
    AddTripod(model, 0.56f, 0.32f, BOARDS);
    model.AddTurned({0, 0.54f, 0}, {{0.16f, 0.06f}, {0.17f, 0.03f}, {0.1f, 0}}, BRASS, 12);
    model.AddTube({{-0.38f, 0.72f, -0.08f}, {-0.04f, 0.7f, 0}}, 0.05f, 0.07f, BRASS, 9);
    model.AddTube({{0.06f, 0.7f, 0}, {0.4f, 0.78f, 0.12f}}, 0.06f, 0.08f, DARK_STEEL, 9);
    // Three sides turn the round profile into a prism. It stands between the ends of the two
    // tubes.
    model.AddTurned({0, 0.6f, 0}, {{0.02f, 0.24f}, {0.09f, 0.22f}, {0.09f, 0}},
        Shining({{150, 220, 236}, Finish::Glass}, 0.5f), 3);
    int stripe = 0;
    for (const Colour& colour :
        {Colour{255, 80, 60}, Colour{255, 214, 80}, Colour{96, 220, 110}, Colour{90, 140, 255}})
    {
        // Four stripes side by side, 3 cm wide with gaps of 5 mm. They climb and get shorter as z
        // grows: the first reaches from 0.756 to 0.824, the last, at z = 0.165, from 0.819 to
        // 0.866.
        const float z = 0.06f + 0.035f * static_cast<float>(stripe++);
        model.AddBox(
            {0.39f, 0.72f + 0.6f * z, z}, {0.42f, 0.8f + 0.4f * z, z + 0.03f}, {colour, Finish::Glow});
    }
    return model;
}

SolidModel Things::Jammer(float)
{
    SolidModel model;
    model.AddBox({-0.34f, 0, -0.22f}, {0.34f, 0.3f, 0.22f}, OLIVE);
    model.AddBox({-0.3f, 0.29f, -0.18f}, {0.3f, 0.32f, 0.18f}, DARK_STEEL);
    for (const float x : {-0.2f, -0.1f, 0.0f})
        model.AddTurned({x, 0.32f, 0.1f}, {{0.01f, 0.05f}, {0.035f, 0.045f}, {0.035f, 0}}, CREAM, 7);
    model.AddBox({0.08f, 0.32f, 0.02f}, {0.26f, 0.34f, 0.15f}, AMBER_GLOW);
    for (int i = 0; i < 4; i++)
    {
        // The rods start at -0.27, -0.09, 0.09 and 0.27 and lean outwards, to one and a half times
        // that at the tip. Every other one is 6 cm lower. The ball repeats the formula of the tip
        // and has to change with it.
        const float x = -0.27f + 0.18f * static_cast<float>(i);
        model.AddTube({{x, 0.3f, -0.12f}, {x * 1.5f, 1.0f - 0.06f * static_cast<float>(i % 2), -0.16f}},
            0.016f, 0.01f, STEEL, 4);
        model.AddBall(
            {x * 1.5f, 1.0f - 0.06f * static_cast<float>(i % 2), -0.16f}, {0.03f, 0.03f, 0.03f}, RED, 5);
    }
    return model;
}

SolidModel Things::Charge(float time)
{
    SolidModel model;
    model.AddBox({-0.3f, 0, -0.2f}, {0.3f, 0.3f, 0.2f}, {{122, 110, 76}, Finish::Cloth});
    // Each layer is a little larger than the one below: the flap by 1 cm, the straps by another.
    // None of their outer surfaces coincide.
    model.AddBox({-0.31f, 0.2f, -0.21f}, {0.31f, 0.33f, 0.215f}, {{142, 130, 92}, Finish::Cloth});
    for (const float x : {-0.18f, 0.18f})
        model.AddBox({x - 0.03f, 0, -0.22f}, {x + 0.03f, 0.35f, 0.225f}, {{78, 62, 44}, Finish::Cloth});
    model.AddBox({-0.09f, 0.32f, -0.06f}, {0.09f, 0.4f, 0.08f}, DARK_STEEL);
    // The lamp glows only between 0.3 and 0.6 of the cycle; otherwise it is a dull red that gives
    // no light.
    model.AddBall({0, 0.42f, 0.01f}, {0.045f, 0.045f, 0.045f},
        time > 0.3f && time < 0.6f ? RED_GLOW : Coat{{96, 30, 28}, Finish::Plain}, 7);
    model.AddTube({{0.08f, 0.38f, 0}, {0.2f, 0.46f, 0.05f}, {0.26f, 0.34f, 0.1f}}, 0.014f, 0.014f, RED, 4);
    return model;
}

SolidModel Things::Flare(float time)
{
    SolidModel model;
    model.AddTube({{-0.3f, 0.05f, 0.04f}, {0.12f, 0.07f, 0}}, 0.05f, 0.05f, RED, 7);
    model.AddTube({{0.12f, 0.07f, 0}, {0.17f, 0.08f, 0}}, 0.055f, 0.045f, CREAM, 7);
    // Five and three whole waves per cycle, so time 1 looks like time 0. The sum stays between 0.5
    // and 1.1, which keeps the flame's points in order: at 0.5 its second one is at 0.15, still
    // above the fixed one at 0.13.
    const float flicker =
        0.8f + 0.2f * std::sin(time * 360 * 5 * RADIANS) + 0.1f * std::sin(time * 360 * 3 * RADIANS);
    model.AddTurned({0.2f, 0.1f, 0},
        {{0.01f, 0.46f * flicker}, {0.06f, 0.3f * flicker}, {0.13f, 0.13f}, {0.12f, 0.02f}, {0.03f, -0.05f}},
        {{255, 112, 66}, Finish::Glow}, 8);
    model.AddTurned({0.2f, 0.1f, 0.06f}, {{0.01f, 0.28f * flicker}, {0.07f, 0.11f}, {0.06f, 0}},
        {{255, 236, 180}, Finish::Glow}, 8);
    return model;
}

SolidModel Things::Parachute(float time)
{
    constexpr float LANDED = 0.4f;
    SolidModel model;
    model.AddBox({-0.42f, 0, -0.42f}, {0.42f, 0.62f, 0.42f}, OLIVE);
    model.AddBox({-0.44f, 0.26f, -0.44f}, {0.44f, 0.34f, 0.44f}, WARNING);
    const Coat cloth = {{226, 222, 206}, Finish::Cloth, 0.15f};
    const Coat mark = {{214, 96, 60}, Finish::Cloth, 0.15f};
    // 0 while the parachute is in the air, then growing evenly to 1 at the end of the cycle: time
    // 0.7 gives 0.5. The crate stands on the ground all the time.
    const float folded = std::max(0.0f, (time - LANDED) / (1 - LANDED));
    if (folded >= 0.95f) // all lies beside it
    {
        model.AddBall({0.75f, 0.04f, 0.35f}, {0.5f, 0.1f, 0.35f}, cloth, 10);
        return model;
    }
    // In the air the canopy makes one full swing, which ends at 0 on landing. The fall to the side
    // starts at 0 too, so the two movements join without a jump.
    const float sway = folded > 0 ? 0.9f * folded : 0.16f * std::sin(time / LANDED * 360 * RADIANS);
    const float height = 1.55f * (1 - folded);
    const float width = 1.35f * (1 - 0.45f * folded);
    const Vector top = {sway, 0.62f + height, 0.3f * folded};
    model.AddTurned(top,
        {{0.02f, 0.52f * (1 - 0.7f * folded)}, {width * 0.5f, 0.44f * (1 - 0.7f * folded)},
            {width * 0.85f, 0.22f * (1 - folded)}, {width, -0.06f}},
        cloth, 16);
    // The coloured band lies 3 cm and more above the cloth, or the cloth would cover it. Its two
    // factors shrink along with the folding.
    model.AddTurned(top + Vector{0, 0.03f, 0},
        {{width * 0.5f, 0.45f * (1 - 0.7f * folded)}, {width * 0.7f, 0.34f * (1 - 0.8f * folded)}}, mark, 16);
    for (int i = 0; i < 8; i++)
    {
        const float angle = static_cast<float>(i) * 45 * RADIANS;
        // The lines begin on the rim of the canopy, so width and -0.06 must match the last point
        // of its profile. The signs choose the corner of the crate: 45 degrees leads to 0.3, 0.3,
        // and 0 degrees to -0.3, 0.3, as a sine of 0 counts as negative.
        model.AddTube({top + Vector{width * std::sin(angle), -0.06f, width * std::cos(angle)},
                          {0.3f * (std::sin(angle) > 0 ? 1.0f : -1.0f), 0.62f,
                              0.3f * (std::cos(angle) > 0 ? 1.0f : -1.0f)}},
            0.014f, 0.014f, CREAM, 4);
    }
    return model;
}
