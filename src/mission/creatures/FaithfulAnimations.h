#pragma once

#include "mission/squad/AnimationTable.h"

#include <span>

// The animations of cultists that are asked for by name; the table has them all.
enum FaithfulAnimation : int32_t
{
    FAITHFUL_FALL_AHEAD = 9,
    FAITHFUL_FALL_BACK = 10,
    FAITHFUL_STAND = 15,
    FAITHFUL_STAND_ARMED = 16,
    FAITHFUL_FIRE = 20,
    FAITHFUL_READY = 29,
    FAITHFUL_READY_ARMED = 30,
    FAITHFUL_FALL_CROUCHING = 52,
    FAITHFUL_RISE = 55,
    FAITHFUL_FIRE_CROUCHING = 64,
    FAITHFUL_START_PRAYING = 70,
};

std::span<const AnimationInfo> FaithfulAnimations();
