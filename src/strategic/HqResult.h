#pragma once

#include <cstdint>

// What the headquarters tell the state machine after a pass.
enum HqResult : int32_t
{
    HQ_STAY = 0,
    HQ_TO_FRONT_END = 1,
    HQ_LAUNCH = 2, // the chosen mission, or none when the level is -1
    HQ_REBUILD = 3,
    HQ_QUIT = 5,
};
