#pragma once

#include "mission/squad/AnimationTable.h"

#include <span>

// The animations of cultists that are asked for by name; the table has them all.
enum FaithfulAnimation : int32_t
{
    FAITHFUL_FALL_AHEAD = 9,
    FAITHFUL_FALL_BACK = 10,
    FAITHFUL_JOG = 11,
    FAITHFUL_JOG_ARMED = 12,
    FAITHFUL_RUN = 13,
    FAITHFUL_RUN_ARMED = 14,
    FAITHFUL_STAND = 15,
    FAITHFUL_STAND_ARMED = 16,
    FAITHFUL_SLING = 17,
    FAITHFUL_FIRE = 20,
    FAITHFUL_RUN_UPSTAIRS = 25, // armed one more
    FAITHFUL_RUN_DOWNSTAIRS = 27,
    FAITHFUL_READY = 29,
    FAITHFUL_READY_ARMED = 30,
    FAITHFUL_UNSLING = 32,
    FAITHFUL_TURN_ABOUT = 33,
    FAITHFUL_TO_LADDER_UP = 34,
    FAITHFUL_LADDER_UP_LEVEL = 35,
    FAITHFUL_OFF_LADDER_UP = 36,
    FAITHFUL_TO_LADDER_DOWN = 37,
    FAITHFUL_LADDER_DOWN_LEVEL = 38,
    FAITHFUL_OFF_LADDER_DOWN = 39,
    FAITHFUL_SLOW_DOWN = 40, // armed one more
    FAITHFUL_WALK = 42,
    FAITHFUL_WALK_ARMED = 43,
    FAITHFUL_FALL_CROUCHING = 52,
    FAITHFUL_RISE = 55,
    FAITHFUL_FIRE_CROUCHING = 64,
    FAITHFUL_START_PRAYING = 70,
};

std::span<const AnimationInfo> FaithfulAnimations();
