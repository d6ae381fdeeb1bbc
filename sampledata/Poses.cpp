/*
 * Describes how a figure holds itself, as numbers for feet, hips, turns, wrists and the direction
 * of the gun. Some poses start from Standing, Kneeling or Lying and replace parts of it, others
 * fill a new Pose. FreeHands, Carry, Aim and Sling set just the hands and the muzzle, so they go
 * over a finished body, and small changes such as a kick must come after them. Feet and hips are
 * measured from the ground, wrists and muzzle along the upper body. Left is negative x, and angles
 * are in degrees.
 */
#include "Poses.h"

#include <algorithm>

namespace
{
void SetHands(Pose& pose, const Hand& left, const Hand& right, const Vector& muzzle)
{
    pose.hands = {left, right};
    pose.muzzle = muzzle;
}
} // namespace

void FreeHands(Pose& pose)
{
    SetHands(pose, {{-0.9f, -1.74f, 0.2f}, 0.1f}, {{0.9f, -1.74f, 0.2f}, 0.1f}, {0, -0.9f, 0.3f});
}

// Free hands come first, so an empty-handed figure is done and one with a pistol lets its left arm
// hang.
void Carry(Pose& pose, Hold hold)
{
    FreeHands(pose);
    if (hold == PISTOL)
    {
        pose.hands[RIGHT] = {{0.78f, -1.2f, 0.85f}, 0.2f};
        pose.muzzle = {-0.05f, -0.3f, 0.95f};
    }
    if (hold == RIFLE)
        SetHands(pose, {{-0.34f, -0.82f, 0.95f}, 0.3f}, {{0.5f, -1.1f, 0.5f}, 0.4f}, {-0.62f, 0.14f, 0.75f});
}

// Swings the wrists up on an arc. With a pistol and a rise of 30, up is 0.5 and ahead 0.87: the
// right wrist goes to y = -0.2 + 0.75 = 0.55 and z = 1.3. The muzzle keeps a length of 1.
void Aim(Pose& pose, Hold hold, float rise)
{
    const float up = std::sin(rise * RADIANS);
    const float ahead = std::cos(rise * RADIANS);
    if (hold == EMPTY_HANDED)
    {
        FreeHands(pose);
        pose.hands[RIGHT] = {{0.3f, -0.2f + up, 1.5f * ahead}, 0.2f};
        return;
    }
    // A pistol is held far out with both hands together; a rifle has its right hand near the
    // shoulder and its left one ahead.
    const float reach = hold == PISTOL ? 1.5f : 0.72f;
    const float further = hold == PISTOL ? 1.42f : 1.45f;
    const float side = hold == PISTOL ? 0.06f : 0.32f;
    SetHands(pose, {{side - 0.24f, -0.26f + up * further, further * ahead}, 0.15f},
        {{side, -0.2f + up * reach, reach * ahead}, 0.45f}, {0, up, ahead});
}

void Sling(Pose& pose)
{
    SetHands(pose, {{-0.9f, -1.74f, 0.2f}, 0.1f}, {{0.62f, 0.15f, -0.35f}, 0.9f}, {-0.1f, 0.98f, 0.1f});
}

Pose Standing(Hold hold)
{
    Pose pose;
    pose.feet = {{{{-0.42f, 0.3f, 0.28f}, 0, -8}, {{0.42f, 0.3f, -0.22f}, 0, 22}}};
    pose.hips = {0, 2.98f, 0};
    pose.chestTurn = {0, 4, 0};
    FreeHands(pose);
    if (hold == PISTOL)
        SetHands(pose, {{-0.02f, -0.72f, 1.12f}, 0.2f}, {{0.2f, -0.66f, 1.15f}, 0.3f}, {0, -0.22f, 0.97f});
    if (hold == RIFLE)
        SetHands(
            pose, {{-0.08f, -0.72f, 1.25f}, 0.2f}, {{0.44f, -0.85f, 0.52f}, 0.45f}, {-0.2f, -0.12f, 0.95f});
    return pose;
}

// Keeps the hands of Standing, as they go with the upper body and not with the ground.
Pose Kneeling(Hold hold)
{
    Pose pose = Standing(hold);
    pose.hips = {0, 1.72f, -0.1f};
    pose.hipsTurn = {0, 6, 0};
    pose.chestTurn = {0, 8, 0};
    pose.headTurn = {0, -8, 0};
    pose.feet = {{{{-0.42f, 0.3f, 0.85f}, 0, -6}, {{0.42f, 0.4f, -1.2f}, 62, 10}}};
    return pose;
}

Pose Lying(Hold hold)
{
    Pose pose;
    pose.hips = {0, 0.42f, -0.4f};
    pose.hipsTurn = {0, 88, 0};
    pose.chestTurn = {0, -14, 0};
    pose.headTurn = {0, -52, 0};
    pose.feet = {{{{-0.55f, 0.24f, -3.1f}, 150, -18}, {{0.55f, 0.24f, -3.1f}, 150, 18}}};
    pose.knees = {0, -1, 0};
    pose.hands = {{{{-0.5f, 0.7f, 0.2f}, 0.9f}, {{0.5f, 0.7f, 0.2f}, 0.9f}}};
    // Lying turns the body by 88 degrees, so its own y points ahead along the ground.
    const Vector ahead{0, 0.96f, 0.27f};
    pose.muzzle = ahead;
    if (hold == RIFLE)
        pose.hands = {{{{-0.06f, 1.05f, 0.12f}, 0.9f}, {{0.36f, 0.5f, 0.14f}, 0.9f}}};
    if (hold == PISTOL)
        pose.hands = {{{{-0.05f, 1.1f, 0.14f}, 0.8f}, {{0.14f, 1.16f, 0.14f}, 0.8f}}};
    return pose;
}

Pose Reaching()
{
    Pose pose = Kneeling(EMPTY_HANDED);
    pose.chestTurn.pitch = 44;
    pose.hands[RIGHT] = {{0.25f, -1.45f, 1.1f}, 0.1f};
    return pose;
}

Pose Rummaging(float side)
{
    Pose pose = Kneeling(EMPTY_HANDED);
    pose.chestTurn = {side * 8, 34, 0};
    // The hands work in turn: at side = 1 the left one is at -1.1 and the right one at -1.5, at -1
    // the other way round.
    pose.hands = {{{{-0.35f, -1.3f + side * 0.2f, 1.1f}, 0.3f}, {{0.35f, -1.3f - side * 0.2f, 1.1f}, 0.3f}}};
    return pose;
}

Pose Searching(float side)
{
    Pose pose = Standing(EMPTY_HANDED);
    pose.chestTurn = {side * 10, 10, 0};
    pose.headTurn = {side * 8, 14, 0};
    pose.hands = {{{{-0.4f, -0.75f + side * 0.2f, 1.3f}, 0.3f}, {{0.4f, -0.75f - side * 0.2f, 1.3f}, 0.3f}}};
    return pose;
}

Pose Shouldering()
{
    Pose pose = Standing(EMPTY_HANDED);
    // Replaces the hands and the muzzle that Standing has set.
    Sling(pose);
    return pose;
}

Pose AimingFrom(Pose pose, Hold hold, float rise, float kick)
{
    // This has to come before the kick, since it overwrites the hands and the muzzle.
    Aim(pose, hold, rise);
    // Added to the bend the pose already has, while the head's turn is replaced. A rise of 40 with
    // a full kick leans the chest back by 10 + 5 = 15.
    pose.chestTurn.pitch -= rise * 0.25f + kick * 5;
    pose.headTurn = {0, -rise * 0.4f, hold == RIFLE ? 7.0f : 0.0f};
    for (Hand& hand : pose.hands)
        hand.wrist = hand.wrist + Vector{0, 0.06f, -0.2f} * kick;
    pose.muzzle.y += 0.1f * kick;
    return pose;
}

Pose LyingKick(Hold hold, float kick)
{
    Pose pose = Lying(hold);
    for (Hand& hand : pose.hands)
        hand.wrist.y -= 0.16f * kick;
    // The gun recoils along the body's own y here, where AimingFrom moves it along z.
    pose.headTurn.pitch -= 4 * kick;
    return pose;
}

// Hips and left hand move on from where they were, but the turns of chest and head are replaced.
// The right hand keeps its hold.
Pose Hurt(Pose pose, float force)
{
    pose.hips.z -= 0.35f * force;
    pose.chestTurn = {24 * force, -24 * force, 14 * force};
    pose.headTurn = {14, 12 * force, 0};
    pose.hands[LEFT].wrist = pose.hands[LEFT].wrist + Vector{-0.3f, 0.3f, 0.1f} * force;
    return pose;
}

// Takes the turn of the hips and the knees from Lying.
Pose Crumpled()
{
    Pose pose = Lying(EMPTY_HANDED);
    pose.hips = {0, 0.38f, 0.6f};
    pose.chestTurn = {6, 0, 0};
    pose.headTurn = {50, -4, 0};
    pose.feet = {{{{-0.7f, 0.22f, -1.9f}, 150, -30}, {{0.35f, 0.22f, -2.1f}, 150, 24}}};
    pose.hands = {{{{-1.35f, 0.6f, 0.15f}, 0.9f}, {{1.1f, 1.1f, 0.15f}, 0.9f}}};
    return pose;
}

Pose OnTheBack()
{
    Pose pose;
    pose.hips = {0, 0.38f, -0.6f};
    pose.hipsTurn = {0, -88, 0};
    pose.chestTurn = {-6, 0, 0};
    pose.headTurn = {30, 4, 0};
    // The knees point up, where Lying sends them down.
    pose.knees = {0, 1, 0.2f};
    pose.feet = {{{{-0.6f, 0.3f, 2.0f}, -70, -24}, {{0.5f, 0.3f, 1.6f}, -40, 20}}};
    pose.hands = {{{{-1.5f, -0.3f, -0.1f}, 0.9f}, {{1.35f, 0.55f, -0.1f}, 0.9f}}};
    pose.muzzle = {-0.2f, -0.97f, 0}; // the gun lies beside the body
    return pose;
}

Pose OnTheKnees(Hold hold)
{
    Pose pose = Standing(hold);
    pose.hips = {0, 1.6f, 0.1f};
    pose.hipsTurn = {0, -4, 0};
    pose.chestTurn = {10, 20, 6};
    pose.headTurn = {0, 30, 0};
    pose.feet = {{{{-0.4f, 0.34f, -1.3f}, 75, 0}, {{0.4f, 0.34f, -1.2f}, 75, 0}}};
    return pose;
}

Pose Curled()
{
    Pose pose;
    pose.hips = {0, 0.95f, 0};
    pose.chestTurn = {0, 75, 0};
    pose.headTurn = {0, 35, 0};
    pose.feet = {{{{-0.3f, 0.35f, 0.35f}, 0, 0}, {{0.3f, 0.35f, 0.35f}, 0, 0}}};
    pose.hands = {{{{-0.4f, -1.1f, 0.9f}, 0.5f}, {{0.4f, -1.1f, 0.9f}, 0.5f}}};
    return pose;
}

Pose OnLadder(float phase)
{
    // One climb runs from phase 0 to 1 and joins up with the next. At 0 the left foot is at 1.2
    // and the right one at 0.3, while the right hand is the higher one; at 0.25 both sides are
    // level.
    const float turn = std::cos(phase * 360 * RADIANS);
    Pose pose;
    pose.hips = {0, 2.6f, -0.1f};
    pose.chestTurn = {6 * turn, 4, 0};
    pose.headTurn = {0, -16, 0};
    pose.feet = {
        {{{-0.3f, 0.75f + 0.45f * turn, 0.75f}, -4, 0}, {{0.3f, 0.75f - 0.45f * turn, 0.75f}, -4, 0}}};
    pose.hands = {{{{-0.38f, 0.1f - 0.5f * turn, 1.0f}, 0.4f}, {{0.38f, 0.1f + 0.5f * turn, 1.0f}, 0.4f}}};
    return pose;
}

Pose Gesture(float left, float right, float lean)
{
    Pose pose = Standing(EMPTY_HANDED);
    pose.chestTurn.pitch = lean;
    // Undoes the lean of the chest, so the face stays level.
    pose.headTurn.pitch = -lean;
    const auto raise = [](float out, float share)
    {
        // A share of 0 gives -80 degrees, the arm hanging with its wrist at y = -1.86; 1 gives 85
        // degrees and y = 1.6. Near one half the arm points ahead.
        const float angle = (share * 165 - 80) * RADIANS;
        return Hand{{out * (0.8f + 0.35f * std::cos(angle)), -0.14f + 1.75f * std::sin(angle),
                        0.4f + 1.2f * std::cos(angle)},
            0.5f};
    };
    pose.hands = {raise(-1, left), raise(1, right)};
    return pose;
}
