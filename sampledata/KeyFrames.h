#pragma once

#include "Lofts.h"
#include "ModelFiles.h"

#include <algorithm>
#include <initializer_list>
#include <vector>

// Motions of every kind of body, whose poses have a Mix of their own.

// One picture of a motion. The step is how far showing it moves the whole body, in the units of the map: to
// the right, up and forwards.
template <class Pose> struct MotionFrame
{
    Pose pose;
    Vector step;
};
constexpr float MAP_UNIT = 1 / 6.4f; // in those of bodies

template <class Pose> struct KeyFrame
{
    int frame = 0;
    Pose pose;
};

inline float Ease(float share)
{
    share = std::clamp(share, 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

// From pose to pose, each reached in its frame; the first one belongs to frame 0.
template <class Pose> std::vector<MotionFrame<Pose>> PlayKeys(std::initializer_list<KeyFrame<Pose>> keys)
{
    std::vector<MotionFrame<Pose>> motion;
    for (auto key = keys.begin(); key + 1 != keys.end(); key++)
        for (int frame = key->frame; frame < key[1].frame; frame++)
        {
            const auto length = static_cast<float>(key[1].frame - key->frame);
            motion.push_back(
                {Mix(key->pose, key[1].pose, Ease(static_cast<float>(frame - key->frame) / length)), {}});
        }
    motion.push_back({(keys.end() - 1)->pose, {}});
    return motion;
}

// Goes that far meanwhile, evenly.
template <class Pose>
std::vector<MotionFrame<Pose>> Travel(std::vector<MotionFrame<Pose>> motion, const Vector& way)
{
    const float share = 1 / static_cast<float>(motion.size() - 1);
    for (size_t i = 1; i < motion.size(); i++)
        motion[i].step = way * share;
    return motion;
}

// As the game plays it; the function makes the PosedBody of a pose.
template <class Pose, class PoseBody>
AnimationDescriptor AnimateBody(const std::vector<MotionFrame<Pose>>& motion, PoseBody poseBody)
{
    std::vector<std::vector<WorldPoint>> positions;
    std::vector<std::vector<ShadowTriangle>> shadows;
    std::vector<WorldPoint> steps;
    for (const MotionFrame<Pose>& frame : motion)
    {
        PosedBody body = poseBody(frame.pose);
        positions.push_back(std::move(body.vertices));
        shadows.push_back(std::move(body.shadow));
        steps.push_back({frame.step.x, frame.step.y, frame.step.z});
    }
    return MakeMovingAnimation(positions, shadows, steps);
}
