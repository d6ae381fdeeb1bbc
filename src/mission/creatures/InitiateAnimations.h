#pragma once

#include "mission/squad/AnimationTable.h"

#include <span>

// The animations of Initiates that are asked for by name; the table has them all.
enum InitiateAnimation : int32_t
{
    INITIATE_STRIKE_LEFT = 0,
    INITIATE_STRIKE_RIGHT = 1,
    INITIATE_FALL_WITH_GUN = 2,
    INITIATE_FALL_WITH_GUNS = 3,
    INITIATE_FALL = 4,
    INITIATE_STAND = 5,
    INITIATE_FIRE_LEFT = 6,
    INITIATE_FIRE_RIGHT = 7,
    INITIATE_TO_STAIRS_UP = 9, // then those of the steps and of the way off
    INITIATE_TO_STAIRS_DOWN = 12,
    INITIATE_READY = 15,
    INITIATE_SHAMBLE = 16, // three kinds
    INITIATE_RISE = 27,
    INITIATE_LOB = 31,
    INITIATE_RAISE_TO_LOB = 33,
    INITIATE_END_LOB = 34,
};

std::span<const AnimationInfo> InitiateAnimations();
