#pragma once

#include "KeyFrames.h"
#include "Poses.h"

using Motion = std::vector<MotionFrame<Pose>>;
Motion Play(std::initializer_list<KeyFrame<Pose>> keys);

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
