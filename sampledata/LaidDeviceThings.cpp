// What the squad lays down to do its work there.

#include "MissionThings.h"
#include "ThingCoats.h"

#include <cmath>

namespace
{

constexpr float TURN = 6.2831853f;

// Legs around the middle, from the given height outwards to the ground.
void AddLegs(SolidModel& model, int count, float height, float reach, const Coat& coat, float step = 0)
{
    for (int leg = 0; leg < count; leg++)
    {
        const float angle = TURN * (static_cast<float>(leg) + 0.5f) / static_cast<float>(count);
        const float x = std::cos(angle), z = std::sin(angle);
        const float lift = leg % 2 == 0 ? std::max(step, 0.0f) : std::max(-step, 0.0f);
        model.AddTube({{0.05f * x, height, 0.05f * z}, {0.7f * reach * x, height + 0.06f, 0.7f * reach * z},
                          {reach * x, lift, reach * z}},
            0.03f, 0.02f, coat, 5);
    }
}

} // namespace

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
        model.AddBall(
            {0.17f * std::cos(angle), 0.17f, 0.17f * std::sin(angle)}, {0.05f, 0.05f, 0.05f}, GREEN_GLOW, 6);
    }
    return model;
}

SolidModel Things::Screamer(float time)
{
    SolidModel model;
    const float open = 0.12f + 0.08f * std::sin(time * TURN);
    model.AddTurned({0, 0, 0}, {{open, 0.5f}, {0.08f, 0.34f}, {0.2f, 0.16f}, {0.24f, 0}}, FLESH, 12);
    model.AddBall({0, 0.47f, 0}, {open * 0.8f, 0.03f, open * 0.8f}, RED_GLOW, 8);
    return model;
}

SolidModel Things::Thumper(float time)
{
    SolidModel model;
    const float lift = 0.22f * std::abs(std::sin(time * TURN / 2));
    AddLegs(model, 3, 0.5f, 0.32f, STEEL);
    model.AddTurned({0, 0.42f, 0}, {{0.1f, 0.16f}, {0.13f, 0.12f}, {0.13f, 0}}, WARNING, 10);
    model.AddTurned({0, lift, 0}, {{0.04f, 0.5f}, {0.04f, 0.12f}, {0.15f, 0.1f}, {0.15f, 0}}, DARK_STEEL, 10);
    return model;
}

SolidModel Things::Flipper(float time)
{
    SolidModel model;
    AddLegs(model, 6, 0.16f, 0.3f, DARK_STEEL, 0.1f * std::sin(time * TURN));
    model.AddBall({0, 0.2f, 0}, {0.17f, 0.1f, 0.17f}, OLIVE, 10);
    model.AddBall({0, 0.3f, 0}, {0.05f, 0.05f, 0.05f}, RED_GLOW, 6);
    return model;
}

SolidModel Things::Camera(float time)
{
    SolidModel model;
    AddLegs(model, 3, 0.55f, 0.26f, DARK_STEEL);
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
