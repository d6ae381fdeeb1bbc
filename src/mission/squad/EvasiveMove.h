#pragma once

#include <cstdint>

// Moves by which a soldier leaves its spot at once, by the keypad or of its own accord.
enum EvasiveMove : int32_t
{
    NO_EVASION = 5,
    MOVE_AHEAD = 6,
    MOVE_LEFT = 7,
    MOVE_RIGHT = 8,
    MOVE_BACK = 9,
    MOVE_ROLL_LEFT = 10,
    MOVE_ROLL_RIGHT = 11,
    MOVE_TURN_RIGHT = 12,
    MOVE_TURN_LEFT = 13,
    MOVE_FLIP_BACK = 14,
    MOVE_FLIP_AHEAD = 15,
    MOVE_ROLL_AHEAD = 16,
    MOVE_ROLL_OVER = 17,
    MOVE_HOP_LEFT = 18,
    MOVE_HOP_RIGHT = 19,
};
