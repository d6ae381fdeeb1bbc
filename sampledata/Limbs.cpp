/*
 * Places the bones of limbs and tails as axes, from lengths and angles. Reach solves the triangle
 * of two bones between start and target; BendTail goes from joint to joint, each bone starting
 * where the last one ended. In both, up points back along the bone to its origin.
 */
#include "Limbs.h"

#include <algorithm>

Limb Reach(const Vector& start, const Vector& target, float upper, float lower, const Vector& bend)
{
    const Vector way = target - start;
    const Vector direction = Direction(way, {0, -1, 0});
    // Never quite stretched or folded, so the triangle exists and the division below is not by
    // zero.
    const float distance = std::clamp(Length(way), std::abs(upper - lower) + 0.05f, upper + lower - 0.01f);
    // Where the joint's foot lies on the straight line: bones of 3 and 4 over a distance of 5 give
    // 1.8 along and 2.4 aside.
    const float along = (distance * distance + upper * upper - lower * lower) / (2 * distance);
    const float aside = std::sqrt(std::max(upper * upper - along * along, 0.0f));
    // Only the part of bend across the limb counts.
    const Vector side = Direction(bend - direction * Dot(bend, direction), {0, 0, 1});

    Limb limb;
    const Vector joint = start + direction * along + side * aside;
    limb.end = start + direction * distance;
    const auto bone = [&](const Vector& from, const Vector& to)
    {
        Axes axes;
        axes.origin = from;
        axes.up = Direction(from - to, {0, 1, 0});
        axes.forward = Direction(side - axes.up * Dot(side, axes.up), side);
        axes.right = Cross(axes.up, axes.forward);
        return axes;
    };
    limb.upper = bone(start, joint);
    limb.lower = bone(joint, limb.end);
    return limb;
}

void BendTail(std::span<Axes> joints, const Axes& trunk, const Vector& root, float rise, float bow)
{
    constexpr float LENGTH = 1.3f; // of a joint
    Vector joint = trunk.At(root);
    for (size_t i = 0; i < joints.size(); i++)
    {
        // In degrees: a rise of 20 and a bow of 15 give 20, 35, 50.
        const float angle = rise + static_cast<float>(i) * bow;
        const Vector way = trunk.Way({0, std::sin(angle * RADIANS), -std::cos(angle * RADIANS)});
        Axes& bone = joints[i];
        bone.origin = joint;
        bone.up = way * -1;
        bone.right = trunk.right;
        bone.forward = Cross(bone.right, bone.up);
        joint = joint + way * LENGTH;
    }
}
