#pragma once

#include "render/Direct3D.h"

#include <cstdint>

// A loaded animation. Its descriptor is null when the file is missing.
struct AnimationSlot
{
    int32_t Number = -1;
    SharedAnimation Descriptor;
};
