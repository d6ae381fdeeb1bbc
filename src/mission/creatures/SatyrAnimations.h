#pragma once

#include "mission/squad/AnimationTable.h"

#include <span>

// The animations of Satyrs that are asked for by name; the table has them all.
enum SatyrAnimation : int32_t
{
    SATYR_STAND = 0,
    SATYR_FALL = 2,
    SATYR_STALK = 3,
    SATYR_RUN = 4,
    SATYR_TO_STAIRS_DOWN = 5, // then those of the steps and of the way off
    SATYR_TO_STAIRS_UP = 8,
    SATYR_KICK_LEFT = 11,
    SATYR_KICK_RIGHT = 12,
    SATYR_STRIKE_LEFT = 13,
    SATYR_STRIKE_RIGHT = 14,
    SATYR_STEP_LEFT = 15,
    SATYR_VAULT_LEFT = 17,
    SATYR_VAULT_RIGHT = 18,
    SATYR_SPIN_INTO_BEAST = 19,
    SATYR_READY = 22,
    SATYR_READY_AS_MAN = 23,
    SATYR_STAND_AS_MAN = 24,
    SATYR_WALK_AS_MAN = 25,
    SATYR_TO_STAIRS_DOWN_AS_MAN = 26,
    SATYR_TO_STAIRS_UP_AS_MAN = 29,
    SATYR_SPIN_OUT_OF_BEAST = 32,
    SATYR_SPIN_AS_MAN = 33,
    SATYR_READY_TO_RUN = 34,
    SATYR_DROP_TO_RUN = 36,
    SATYR_POP_UP = 38,
    SATYR_FIRE = 39,
};

std::span<const AnimationInfo> SatyrAnimations();
