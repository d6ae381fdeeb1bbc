#pragma once

#include "Poses.h"

#include <initializer_list>
#include <vector>

// One picture of a motion. The step is how far showing it moves the whole person, in the units of the map: to
// the right, up and forwards.
struct MotionFrame
{
    Pose pose;
    Vector step;
};
using Motion = std::vector<MotionFrame>;

// From pose to pose, each reached in its frame; the first one belongs to frame 0.
struct Key
{
    int frame = 0;
    Pose pose;
};
Motion Play(std::initializer_list<Key> keys);
// Goes that far meanwhile, evenly.
Motion Travel(Motion motion, const Vector& way);

// Steps that repeat: two in each round.
struct Gait
{
    int frames;    // of a round
    float speed;   // map units in each frame, negative backwards
    float contact; // the part of the round that a foot spends on the ground
    float hips;    // their height
    float bounce;
    float lift; // of the feet
    float lean;
    float swing; // of the arms
};
extern const Gait WALK, JOG, RUN, CREEP, WALK_BACK;
Pose StepPose(const Gait& gait, float phase, Hold hold);
Motion Walk(const Gait& gait, Hold hold);
// Becomes faster or slower on the way.
Motion ChangePace(const Gait& from, const Gait& to, Hold hold);
