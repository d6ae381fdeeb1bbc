/*
 * Turns a pose into the places and axes of all bones. The trunk is set first, from the hips up to
 * the head, since the arms hang from the chest and the legs from the hips. Reach then bends each
 * limb towards its hand or foot, and the grips and the gun's direction follow from the finished
 * bones.
 */
#include "Skeleton.h"

#include "Limbs.h"

namespace
{
constexpr float WAIST = 0.5f;  // above the hips
constexpr float TRUNK = 1.35f; // from there to between the shoulders
constexpr float NECK = 0.16f;
constexpr float HIP_WIDTH = 0.3f;
constexpr float THIGH = 1.4f;
constexpr float SHIN = 1.4f;
constexpr float UPPER_ARM = 0.98f;
constexpr float FOREARM = 0.9f;
} // namespace

// Goes field by field: one newly added to Pose keeps its default here until it is mixed as well.
Pose Mix(const Pose& a, const Pose& b, float share)
{
    Pose mixed;
    mixed.hips = Mix(a.hips, b.hips, share);
    mixed.hipsTurn = Mix(a.hipsTurn, b.hipsTurn, share);
    mixed.chestTurn = Mix(a.chestTurn, b.chestTurn, share);
    mixed.headTurn = Mix(a.headTurn, b.headTurn, share);
    for (const int side : {LEFT, RIGHT})
    {
        mixed.feet[side] = {Mix(a.feet[side].ankle, b.feet[side].ankle, share),
            Mix(a.feet[side].pitch, b.feet[side].pitch, share),
            Mix(a.feet[side].yaw, b.feet[side].yaw, share)};
        mixed.hands[side] = {Mix(a.hands[side].wrist, b.hands[side].wrist, share),
            Mix(a.hands[side].elbow, b.hands[side].elbow, share)};
    }
    mixed.knees = Mix(a.knees, b.knees, share);
    mixed.muzzle = Mix(a.muzzle, b.muzzle, share);
    mixed.whole = Mix(a.whole, b.whole, share);
    mixed.lift = Mix(a.lift, b.lift, share);
    return mixed;
}

Skeleton PlaceBones(const Pose& pose, float shoulderWidth)
{
    Skeleton body;
    auto& bones = body.bones;
    Axes whole = Axes{}.Turned(pose.whole);
    whole.origin = pose.hips + Vector{0, pose.lift, 0};
    bones[HIPS] = whole.Turned(pose.hipsTurn);

    const Axes waist = bones[HIPS].Turned(pose.chestTurn);
    bones[CHEST] = waist;
    // The body bends at the waist: up to there it follows the hips, above it the chest's own axes.
    // Upright with hips at 3.05, the chest lies at 3.05 + 0.5 + 1.35 = 4.9.
    bones[CHEST].origin = bones[HIPS].At({0, WAIST, 0}) + waist.up * TRUNK;
    bones[HEAD] = waist.Turned(pose.headTurn);
    bones[HEAD].origin = bones[CHEST].At({0, NECK, 0});

    for (const int side : {LEFT, RIGHT})
    {
        const float out = side == LEFT ? -1.0f : 1.0f;

        const Hand& hand = pose.hands[side];
        const Vector down = bones[CHEST].Way({out * (0.25f + hand.elbow), hand.elbow - 1, -0.5f});
        const Limb arm = Reach(bones[CHEST].At({out * shoulderWidth, -0.14f, 0}), bones[CHEST].At(hand.wrist),
            UPPER_ARM, FOREARM, down);
        // Adding the side relies on each right bone following its left one in Bone.
        bones[LEFT_UPPER_ARM + side] = arm.upper;
        bones[LEFT_FOREARM + side] = arm.lower;
        bones[LEFT_HAND + side] = arm.lower;
        bones[LEFT_HAND + side].origin = arm.end;

        const Foot& foot = pose.feet[side];
        const Axes sole = whole.Turned(Turn{foot.yaw, foot.pitch, 0});
        // Ankles are given in the same space as the hips, so these are taken off before whole adds
        // them again with the lift. As hipsTurn is left out, the feet stay put when the hips turn.
        const Limb leg = Reach(bones[HIPS].At({out * HIP_WIDTH, -0.05f, 0}), whole.At(foot.ankle - pose.hips),
            THIGH, SHIN, whole.Way(pose.knees) + sole.right * (out * 0.12f));
        bones[LEFT_THIGH + side] = leg.upper;
        bones[LEFT_SHIN + side] = leg.lower;
        bones[LEFT_FOOT + side] = sole;
        bones[LEFT_FOOT + side].origin = leg.end;
    }

    for (const int side : {LEFT, RIGHT})
        body.grips[side] = bones[LEFT_HAND + side].At({0, -0.15f, 0});
    body.muzzle = Direction(bones[CHEST].Way(pose.muzzle));
    body.back = bones[CHEST].At({0.15f, -1.1f, -0.5f});
    return body;
}
