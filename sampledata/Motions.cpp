/*
 * Works out how people walk, run and creep from a few numbers for each gait. StepPose makes one
 * pose from a phase, where 1 is a full round of two steps; Walk samples it over a round, and
 * ChangePace blends two gaits at the same phase. Each pose goes with the distance that its frame
 * moves the body, and the feet are placed to match that distance.
 */
#include "Motions.h"

#include <algorithm>

const Gait WALK{14, 2.3f, 0.58f, 2.9f, 0.05f, 0.3f, 5, 0.62f};
const Gait JOG{12, 3.5f, 0.42f, 2.82f, 0.1f, 0.7f, 12, 0.6f};
const Gait RUN{10, 5, 0.34f, 2.78f, 0.13f, 1.05f, 20, 0.8f};
const Gait CREEP{16, 1.7f, 0.6f, 2.15f, 0.04f, 0.3f, 26, 0.2f};
const Gait WALK_BACK{14, -1.9f, 0.6f, 2.88f, 0.04f, 0.3f, 2, 0.3f};

Motion Play(std::initializer_list<KeyFrame<Pose>> keys)
{
    return PlayKeys(keys);
}

Pose StepPose(const Gait& gait, float phase, Hold hold)
{
    Pose pose;
    Carry(pose, hold);
    // The way the body covers while a foot is down, for WALK 2.3 * 14 * 0.58, or about 18.7 map
    // units. On the ground the foot goes back by just this much, so it does not slide. Negative
    // speed turns the stride round.
    const float length = gait.speed * static_cast<float>(gait.frames) * gait.contact * MAP_UNIT;
    for (const Side side : {LEFT, RIGHT})
    {
        // The right foot is half a round behind the left; taking off the whole part keeps the
        // result below 1.
        float at = phase + (side == RIGHT ? 0.5f : 0.0f);
        at -= std::floor(at);
        Foot& foot = pose.feet[side];
        float reach = 0;
        float height = 0.3f;
        if (at < gait.contact)
        {
            // Rolls from the heel onto the toes.
            const float share = at / gait.contact;
            const float leaving = Ease((share - 0.6f) / 0.4f);
            reach = 0.5f - share;
            foot.pitch = -18 * (1 - Ease(share * 4)) + 38 * leaving;
            height += 0.34f * leaving;
        }
        else
        {
            const float share = (at - gait.contact) / (1 - gait.contact);
            reach = Ease(share) - 0.5f;
            foot.pitch = Mix(38 + 25 * gait.lift, -18, Ease(share * 1.2f));
            // The sine is zero at both ends of the swing, so the lift does not make the foot jump
            // when it leaves the ground or lands.
            height += 0.34f * (1 - Ease(share * 1.5f)) + gait.lift * std::sin(share * 180 * RADIANS);
        }
        foot.ankle = {side == LEFT ? -0.24f : 0.24f, height, reach * length};
        foot.yaw = side == LEFT ? -5.0f : 5.0f;
    }

    const float turn = std::cos(phase * 360 * RADIANS);
    // For RUN this is 0.17, so the hips are lowest at phases 0.17 and 0.67, in the middle of each
    // foot's contact. Gaits with longer contact are lowest as a foot lands, at 0 and 0.5.
    const float middle = gait.contact < 0.5f ? gait.contact / 2 : 0; // runners are lowest on one foot
    pose.hips = {0, gait.hips - gait.bounce * std::cos((phase - middle) * 720 * RADIANS), 0};
    pose.hipsTurn = {8 * turn, gait.lean * 0.35f, 0};
    const float twist = hold == EMPTY_HANDED ? 20.0f : 11.0f;
    pose.chestTurn = {-twist * turn, gait.lean * 0.65f, 0};
    pose.headTurn = {(twist - 8) * turn, -gait.lean * 0.7f, 0};
    // Adds to the wrists that Carry has placed, so Carry must come first. A rifle keeps both hands
    // still, and other loads leave only the left one to swing.
    const auto swing = [&](Side side, float forwards)
    {
        Hand& hand = pose.hands[side];
        hand.wrist.z += forwards;
        // Faster people bend their elbows.
        hand.wrist.y += gait.lean * 0.024f + std::max(forwards, 0.0f) * 0.5f;
    };
    if (hold != RIFLE)
        swing(LEFT, -gait.swing * turn);
    if (hold == EMPTY_HANDED)
        swing(RIGHT, gait.swing * turn);
    return pose;
}

Motion Walk(const Gait& gait, Hold hold)
{
    // What goes backwards is loaded without a step in its first frame, which shows the last pose once more.
    const bool backwards = gait.speed < 0;
    // WALK_BACK divides its 14 frames by 13: frame 13 reaches phase 1, which is the pose of frame
    // 0 again.
    const auto round = static_cast<float>(gait.frames - (backwards ? 1 : 0));
    Motion motion;
    for (int frame = 0; frame < gait.frames; frame++)
        motion.push_back({StepPose(gait, static_cast<float>(frame) / round, hold),
            {0, 0, backwards && frame == 0 ? 0 : gait.speed}});
    return motion;
}

Motion ChangePace(const Gait& from, const Gait& to, Hold hold)
{
    Motion motion;
    for (int frame = 0; frame < from.frames; frame++)
    {
        // Serves as phase and as blend at once. It stops short of 1: from WALK to RUN the last
        // frame has 13/14 and a speed of about 4.8, and the full pace comes with the motion that
        // follows.
        const float share = static_cast<float>(frame) / static_cast<float>(from.frames);
        motion.push_back({Mix(StepPose(from, share, hold), StepPose(to, share, hold), share),
            {0, 0, Mix(from.speed, to.speed, share)}});
    }
    return motion;
}
