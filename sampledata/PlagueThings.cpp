// What the plague comes from: a core on a mound, between four shells. Each shell is painted alone, and all
// have the middle of the mound as their origin.

#include "MissionThings.h"
#include "ThingCoats.h"

#include <algorithm>
#include <cmath>

namespace
{

constexpr Vector MIDDLE{0, 5, 0}; // of the core
constexpr float CORE_RADIUS = 2.3f, SHELL_RADIUS = 2.95f;
// The game shows the pictures as they are painted, so they have the yellow light of their hall.
constexpr Coat MOUND = {{182, 112, 58}, Finish::Flesh}, ROOT = {{240, 170, 84}, Finish::Flesh};
constexpr Coat PLATE = {{212, 194, 92}, Finish::Stone}, RIB = {{255, 250, 158}, Finish::Stone};
constexpr Coat SLIME = {{170, 220, 84}, Finish::Glow};

// In degrees, to its own right and up.
Vector OnShell(float right, float up, float radius = SHELL_RADIUS)
{
    const float flat = std::cos(up * RADIANS);
    return MIDDLE + Vector{radius * flat * std::sin(right * RADIANS), radius * std::sin(up * RADIANS),
                        radius * flat * std::cos(right * RADIANS)};
}

SolidModel MakeMound(const Coat& skin, const Coat& root, bool isWhole)
{
    SolidModel model;
    model.AddTurned({0, 0, 0},
        {{0.5f, isWhole ? 2.9f : 1.5f}, {1.3f, isWhole ? 2.3f : 1.3f}, {2, 1.2f}, {2.5f, 0.5f}, {2.75f, 0}},
        skin, 18);
    for (int i = 0; i < 11; i++)
    {
        const float turn = (static_cast<float>(i) + 0.3f) * 360 / 11 * RADIANS;
        const auto at = [&](float out, float height) {
            return Vector{out * std::sin(turn), height, out * std::cos(turn)};
        };
        std::vector<Vector> path{at(1.5f, 1.9f), at(2.15f, 1.15f), at(2.6f, 0.4f), at(2.85f, 0.05f)};
        if (isWhole)
            path.insert(path.begin(), at(0.7f, 3.0f));
        model.AddTube(path, 0.16f, 0.05f, root, 6);
    }
    return model;
}

// The game lets slime fall from the lip.
SolidModel MakeShell(float time, float side, bool isUpper, const Vector& lip)
{
    constexpr int ROWS = 7, COLUMNS = 7;
    constexpr float OUTER = 84, SEAM = 0.8f; // this far right of the middle the pictures of the right begin
    const float low = isUpper ? 26.0f : -56.0f, high = isUpper ? 92.0f : 22.0f;
    // From the seam to the outer edge.
    const auto at = [&](float out, float up)
    {
        const float width = std::max(SHELL_RADIUS * std::cos(up * RADIANS), SEAM);
        const float seam = std::max(-std::asin(SEAM / width) / RADIANS, -OUTER);
        return OnShell(Mix(seam, side * OUTER, out), up);
    };
    SolidModel model;
    SolidSkin plate{.rows = ROWS, .columns = COLUMNS, .points = {}, .coat = PLATE};
    for (int row = 0; row < ROWS; row++)
        for (int column = 0; column < COLUMNS; column++)
        {
            const float along = static_cast<float>(column) / (COLUMNS - 1);
            plate.points.push_back(
                at(side > 0 ? 1 - along : along, Mix(high, low, static_cast<float>(row) / (ROWS - 1))));
        }
    model.skins.push_back(plate);
    for (const float out : {0.0f, 0.33f, 0.67f, 1.0f})
        model.AddTube(
            {at(out, low), at(out, Mix(low, high, 0.33f)), at(out, Mix(low, high, 0.67f)), at(out, high)},
            0.16f, 0.07f, RIB, 6);
    model.AddTube({at(0, low), at(0.33f, low), at(0.67f, low), at(1, low)}, 0.15f, 0.1f, ROOT, 6);

    if (isUpper) // from the tip of a horn
    {
        const Vector root = at(0.75f, 50), bend{lip.x * 1.1f, 8.2f, 0};
        std::vector<Vector> horn;
        for (const float share : {0.0f, 0.25f, 0.5f, 0.75f, 1.0f})
            horn.push_back(Mix(Mix(root, bend, share), Mix(bend, lip, share), share));
        model.AddTube(horn, 0.3f, 0.08f, RIB, 8);
    }
    // A drop grows, hangs and falls.
    const float hangs = 0.1f + 0.3f * time;
    model.AddTube({lip, lip + Vector{0, -hangs, 0}}, 0.05f, 0.09f, SLIME, 6);
    model.AddBall(lip + Vector{0, -hangs, 0}, {0.1f + 0.08f * time, 0.14f + 0.1f * time, 0.1f + 0.08f * time},
        SLIME, 8);
    return model;
}

} // namespace

SolidModel Things::PlagueMound(float /*time*/)
{
    return MakeMound(MOUND, ROOT, true);
}

SolidModel Things::DeadPlagueMound(float /*time*/)
{
    return MakeMound({{91, 79, 42}, Finish::Flesh}, {{130, 108, 54}, Finish::Flesh}, false);
}

SolidModel Things::PlagueCore(float time)
{
    const float breath = 1 + 0.05f * time;
    SolidModel model;
    model.AddTube({{0, 2.2f, 0}, {0, 3.2f, 0}}, 0.8f, 0.6f, ROOT, 10);
    const float radius = CORE_RADIUS * breath;
    model.AddBall(MIDDLE, {radius, radius, radius}, Shining({{214, 246, 74}, Finish::Flesh}, 0.45f), 18);
    for (int i = 0; i < 9; i++)
    {
        const float right = -64 + 16 * static_cast<float>(i);
        const float up = i % 2 == 0 ? 8.0f : 44.0f;
        model.AddBall(OnShell(right, up, radius * 0.93f), {0.34f * breath, 0.34f * breath, 0.34f * breath},
            Shining({{255, 250, 118}, Finish::Flesh}, 0.6f + 0.3f * time), 8);
    }
    for (const float right : {-70.0f, -35.0f, 0.0f, 35.0f, 70.0f})
        model.AddTube({OnShell(right, -40, radius), OnShell(right + 6, 0, radius * 1.01f),
                          OnShell(right - 4, 40, radius * 1.01f), OnShell(right, 75, radius)},
            0.1f, 0.05f, DARK_FLESH, 6);
    return model;
}

// Left and right are those of the player.
SolidModel Things::UpperLeftShell(float time)
{
    return MakeShell(time, 1, true, {2.65f, 9.4f, 0});
}
SolidModel Things::UpperRightShell(float time)
{
    return MakeShell(time, -1, true, {-2.38f, 9.6f, 0});
}
SolidModel Things::LowerLeftShell(float time)
{
    return MakeShell(time, 1, false, {2.9f, 6, 0});
}
SolidModel Things::LowerRightShell(float time)
{
    return MakeShell(time, -1, false, {-2.5f, 6.2f, 0});
}
