/*
 * Builds solid models of pods, a worm and a mine as they look at one moment, given as a time that
 * runs from 0 to 1. The three pods differ in colour alone and share one body. Nothing is kept
 * between calls, so an animation comes from asking for one model per time, in whatever order.
 */
#include "MissionThings.h"
#include "ThingCoats.h"

#include <algorithm>
#include <cmath>

// What the brood grows in the streets, and what sleeps under it.

namespace
{

// Breathes, and falls together at 1.
SolidModel Pod(float time, const Colour& colour)
{
    SolidModel model;
    const bool isDead = time >= 1;
    // One full sine wave per unit of time, so the living pod swells between 0.93 and 1.07 and ends
    // in the phase it began with.
    const float breath = isDead ? 0.45f : 1 + 0.07f * std::sin(time * 360 * RADIANS);
    const Coat skin = isDead ? DARK_FLESH : Shining({colour, Finish::Flesh}, 0.5f);
    for (int i = 0; i < 6; i++)
    {
        const float turn = (static_cast<float>(i) + 0.4f) * 60 * RADIANS;
        const float x = std::sin(turn);
        const float z = std::cos(turn);
        model.AddTube(
            {{0.2f * x, 0.25f, 0.2f * z}, {0.5f * x, 0.2f, 0.5f * z}, {0.85f * x, 0.02f, 0.85f * z}}, 0.09f,
            0.03f, DARK_FLESH, 5);
        // Every second root carries a ball, at 24, 144 and 264 degrees.
        if (i % 2 == 0)
            model.AddBall({0.48f * x, 0.3f * breath, 0.48f * z}, {0.2f, 0.24f * breath, 0.2f}, skin, 8);
    }
    // Heights shrink with the breath while the foot stays 0.3 wide: the top falls from about 1.2
    // to 0.54 in death.
    model.AddTurned({0, 0, 0},
        {{0.04f, 1.2f * breath}, {0.2f, 1.1f * breath}, {0.36f * breath, 0.75f * breath},
            {0.42f, 0.4f * breath}, {0.3f, 0}},
        skin, 12);
    if (!isDead)
        model.AddTurned({0, 1.16f * breath, 0}, {{0.05f, 0.12f}, {0.13f, 0.02f}, {0.05f, -0.04f}}, BONE, 8);
    return model;
}

} // namespace

SolidModel Things::BluePod(float time)
{
    return Pod(time, {88, 150, 220});
}
SolidModel Things::PurplePod(float time)
{
    return Pod(time, {170, 92, 200});
}
SolidModel Things::RedPod(float time)
{
    return Pod(time, {214, 66, 52});
}

// Breaks through the ground until it is out at nine tenths.
SolidModel Things::Worm(float time)
{
    SolidModel model;
    const float out = std::clamp(time / 0.9f, 0.02f, 1.0f);
    const Coat skin = {{172, 138, 104}, Finish::Flesh};
    model.AddTurned({0, 0, 0}, {{0.34f, 0.12f * out}, {0.5f, 0.2f * out}, {0.85f * out, 0}}, DARK_FLESH, 12);
    // Until time 0.18 there is only the broken ground.
    if (out < 0.2f)
        return model;
    const float tall = 0.72f * out;
    model.AddTube({{0, 0, 0}, {0.05f, 0.5f * tall, 0}, {0, tall, 0.06f}}, 0.36f, 0.28f, skin, 10);
    for (const float height : {0.35f, 0.65f})
        model.AddTurned(
            {0.03f, height * tall, 0}, {{0.3f, 0.05f}, {0.38f, 0}, {0.3f, -0.05f}}, DARK_FLESH, 10);
    model.AddBall({0, tall, 0.08f}, {0.2f, 0.05f, 0.2f}, RED_GLOW, 8);
    for (int i = 0; i < 6; i++)
    {
        const float turn = static_cast<float>(i) * 60 * RADIANS;
        const Vector root = {0.26f * std::sin(turn), tall - 0.04f, 0.06f + 0.26f * std::cos(turn)};
        // The tooth bends outwards and then in over the mouth: its distance from the middle goes
        // from 0.26 to 0.36 and back to 0.2.
        model.AddTube({root, root + Vector{0.1f * std::sin(turn), 0.14f, 0.1f * std::cos(turn)},
                          root + Vector{-0.06f * std::sin(turn), 0.26f, -0.06f * std::cos(turn)}},
            0.06f, 0.01f, BONE, 5);
    }
    return model;
}

// Opens until 0.35, pulses until 0.55, and from there on turns in the air.
SolidModel Things::WormsMine(float time)
{
    SolidModel model;
    const bool flies = time > 0.55f;
    const float open = flies ? 0 : std::min(time / 0.35f, 1.0f);
    // From 0.55 to 1 this makes 0.45 * 800 = 360 degrees, one whole turn.
    const float turned = flies ? (time - 0.55f) * 800 * RADIANS : 0;
    model.AddBall({0, 0.17f, 0}, {0.17f, 0.15f, 0.17f}, FLESH, 8);
    if (!flies && open >= 1)
        model.AddBall({0, 0.3f, 0}, {0.08f, 0.05f, 0.08f}, RED_GLOW, 6);
    for (int i = 0; i < 5; i++)
    {
        const float turn = turned + static_cast<float>(i) * 72 * RADIANS;
        const Vector out = {std::sin(turn), 0, std::cos(turn)};
        // Opening moves the tips from 0.28 out and 0.34 high to 0.5 out and 0.04 high; in flight
        // they are folded again.
        const float reach = 0.2f + 0.22f * open;
        model.AddTube(
            {{0.12f * out.x, 0.18f, 0.12f * out.z}, {reach * out.x, 0.3f - 0.1f * open, reach * out.z},
                {(reach + 0.08f) * out.x, 0.04f + 0.3f * (1 - open), (reach + 0.08f) * out.z}},
            0.05f, 0.01f, BONE, 5);
    }
    return model;
}
