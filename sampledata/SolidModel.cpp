/*
 * Builds boxes, turned bodies, balls and tubes as grids of points, each appended to the model's
 * skins. Boxes go through wedges and balls through turned bodies, so a change to either reaches
 * both. Points pass through the current frame as they are added, so it must be set before a part,
 * and later changes leave earlier parts where they are.
 */
#include "SolidModel.h"

#include <cmath>

// The corners go top left, top right, bottom left, bottom right as seen from outside; another
// order would turn the side inside out.
static SolidSkin MakeSide(
    const Axes& frame, const Vector& a, const Vector& b, const Vector& c, const Vector& d, const Coat& coat)
{
    return {2, 2, {frame.At(a), frame.At(b), frame.At(c), frame.At(d)}, coat, false};
}

void SolidModel::AddBox(const Vector& low, const Vector& high, const Coat& coat)
{
    AddWedge(low, high, 1, 1, coat);
}

void SolidModel::AddWedge(
    const Vector& low, const Vector& high, float topWidth, float topDepth, const Coat& coat)
{
    const Vector middle = (low + high) * 0.5f;
    // Upper corners move towards the middle: with x from -1 to 1 and a topWidth of 0.5 they lie at
    // -0.5 and 0.5. At 0 they meet in a ridge.
    const auto at = [&](int x, int y, int z)
    {
        const float width = y == 1 ? topWidth : 1.0f;
        const float depth = y == 1 ? topDepth : 1.0f;
        return Vector{Mix(middle.x, x == 1 ? high.x : low.x, width), y == 1 ? high.y : low.y,
            Mix(middle.z, z == 1 ? high.z : low.z, depth)};
    };
    const auto side = [&](const Vector& a, const Vector& b, const Vector& c, const Vector& d)
    { skins.push_back(MakeSide(frame, a, b, c, d, coat)); };
    side(at(0, 1, 0), at(1, 1, 0), at(0, 0, 0), at(1, 0, 0));
    side(at(1, 1, 1), at(0, 1, 1), at(1, 0, 1), at(0, 0, 1));
    side(at(1, 1, 0), at(1, 1, 1), at(1, 0, 0), at(1, 0, 1));
    side(at(0, 1, 1), at(0, 1, 0), at(0, 0, 1), at(0, 0, 0));
    side(at(0, 1, 1), at(1, 1, 1), at(0, 1, 0), at(1, 1, 0));
    // A part that starts within 2 cm of the frame's zero height gets no underside, as it stands on
    // the ground.
    if (low.y > 0.02f)
        side(at(0, 0, 0), at(1, 0, 0), at(0, 0, 1), at(1, 0, 1));
}

void SolidModel::AddTurned(
    const Vector& place, const std::vector<ProfilePoint>& profile, const Coat& coat, int sides, float depth)
{
    SolidSkin skin{static_cast<int>(profile.size()), sides + 1, {}, coat, true};
    for (const ProfilePoint& ring : profile)
        for (int i = 0; i <= sides; i++)
        {
            // The remainder puts the last column exactly on the first, so the skin closes without
            // a gap, yet it remains a column of its own where the texture can end.
            const float angle = 360 * RADIANS * static_cast<float>(i % sides) / static_cast<float>(sides);
            skin.points.push_back(frame.At(place + Vector{ring.radius * std::sin(angle), ring.height,
                                                       -ring.radius * depth * std::cos(angle)}));
        }
    skins.push_back(std::move(skin));
}

void SolidModel::AddBall(const Vector& centre, const Vector& radii, const Coat& coat, int sides)
{
    std::vector<ProfilePoint> profile;
    // Ten sides give 6 steps of 30 degrees from top to bottom, so 7 profile points, with the tips
    // at both ends.
    const int rings = sides / 2 + 1;
    for (int i = 0; i <= rings; i++)
    {
        const float angle = 180 * RADIANS * static_cast<float>(i) / static_cast<float>(rings);
        profile.push_back({radii.x * std::sin(angle), radii.y * std::cos(angle)});
    }
    AddTurned(centre, profile, coat, sides, radii.z / radii.x);
}

// The path needs at least two points. Its start counts as the top, and an extra ring of no radius
// at either end closes the tube.
void SolidModel::AddTube(
    const std::vector<Vector>& path, float startRadius, float endRadius, const Coat& coat, int sides)
{
    const int rings = static_cast<int>(path.size());
    SolidSkin skin{rings + 2, sides + 1, {}, coat, true};
    const auto addRing = [&](int ring, float radius)
    {
        // An inner ring stands across the line from the point before to the point after, which
        // halves the bend. The end rings have just one neighbour and follow that piece.
        const Vector way = Direction(path[std::min(ring + 1, rings - 1)] - path[std::max(ring - 1, 0)]);
        const Vector up = way * -1;
        // A helper axis nearly parallel to the tube would leave the cross product without a usable
        // direction, so steep pieces take x instead of y.
        const Vector aside = std::abs(up.y) > 0.9f ? Vector{1, 0, 0} : Vector{0, 1, 0};
        const Vector right = Direction(Cross(up, aside));
        const Vector forward = Cross(right, up);
        for (int i = 0; i <= sides; i++)
        {
            const float angle = 360 * RADIANS * static_cast<float>(i % sides) / static_cast<float>(sides);
            skin.points.push_back(frame.At(
                path[ring] + right * (radius * std::sin(angle)) - forward * (radius * std::cos(angle))));
        }
    };
    addRing(0, 0);
    // The radius changes by the count of points, not by length: from 0.1 to 0.02 over five points,
    // the third has 0.06.
    for (int ring = 0; ring < rings; ring++)
        addRing(ring, Mix(startRadius, endRadius, static_cast<float>(ring) / static_cast<float>(rings - 1)));
    addRing(rings - 1, 0);
    skins.push_back(std::move(skin));
}
