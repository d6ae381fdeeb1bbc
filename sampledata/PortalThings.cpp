// What holds the portal of a hive open: two arms over it, and the light that they pour into it. The origin is
// its middle.

#include "MissionThings.h"
#include "ThingCoats.h"

#include <cmath>

namespace
{

constexpr float REACH = 3.6f, TOP = 4.9f;
constexpr Coat LIMB = {{112, 88, 96}, Finish::Flesh}, SINEW = {{164, 132, 128}, Finish::Flesh};

} // namespace

// Grows out of the ground before its origin and bends back over it. Its knots glow in turn.
SolidModel Things::PortalArm(float time)
{
    SolidModel model;
    const std::vector<Vector> path = {{0, 0, REACH}, {0, 1.4f, REACH + 0.25f}, {0, 2.9f, REACH - 0.2f},
        {0, 4.1f, REACH - 1.2f}, {0, TOP, REACH - 2.5f}, {0, TOP + 0.1f, 0.25f}};
    model.AddTurned({0, 0, REACH}, {{0.4f, 0.7f}, {0.62f, 0.3f}, {0.9f, 0}}, LIMB, 10);
    model.AddTube(path, 0.44f, 0.14f, LIMB, 8);
    for (size_t i = 1; i < path.size(); i++)
    {
        const float own = std::fmod(time + static_cast<float>(i) / 3, 1.0f);
        model.AddBall(path[i] + Vector{0, 0.12f, 0}, {0.24f, 0.2f, 0.24f},
            Shining({{128, 176, 250}, Finish::Flesh}, 0.3f + 0.7f * own), 8);
        model.AddTube(
            {path[i], path[i] + Vector{i % 2 == 0 ? 0.5f : -0.5f, 0.35f, 0}}, 0.11f, 0.02f, BONE, 5);
    }
    for (const float side : {-1.0f, 1.0f})
        model.AddTube({{side * 0.5f, 0.05f, REACH - 0.5f}, {side * 0.4f, 1.6f, REACH + 0.1f},
                          {side * 0.15f, 3.4f, REACH - 0.6f}},
            0.12f, 0.05f, SINEW, 5);
    return model;
}

SolidModel Things::PortalBeam(float time)
{
    const float shine = 0.5f + 0.5f * std::sin(time * 360 * RADIANS);
    const Coat light = {Mix(Colour{120, 160, 250}, Colour{230, 244, 255}, shine), Finish::Glow};
    SolidModel model;
    model.AddTurned({0, 0, 0}, {{0.12f, TOP}, {0.22f, 3.2f}, {0.45f, 1.2f}, {0.95f, 0.05f}}, light, 10);
    return model;
}

// Two strings of them hang down to the sides.
SolidModel Things::PortalBulbs(float time)
{
    constexpr int COUNT = 6;
    SolidModel model;
    for (int i = 0; i < COUNT; i++)
    {
        const float along = static_cast<float>(i + 1) / COUNT;
        const float own = 0.5f + 0.5f * std::sin((time - along) * 360 * RADIANS);
        const Coat light = {Mix(Colour{84, 110, 190}, Colour{240, 248, 255}, own), Finish::Glow};
        model.AddBall({0, TOP - 4.2f * along * along, 2.7f * along}, {0.17f, 0.2f, 0.17f}, light, 7);
    }
    return model;
}
