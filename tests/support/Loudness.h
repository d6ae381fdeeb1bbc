#pragma once

#include "devices/Mixer.h"

#include <cmath>
#include <vector>

struct StereoLevel
{
    double left = 0;
    double right = 0;
};

// What the mixer lets be heard during the next frames, as the root of the mean square.
inline StereoLevel RenderLevel(CMixer& mixer, size_t count)
{
    std::vector<int16_t> frames(count * 2);
    mixer.Render(frames.data(), count);
    StereoLevel level;
    for (size_t i = 0; i < frames.size(); i += 2)
    {
        level.left += static_cast<double>(frames[i]) * frames[i];
        level.right += static_cast<double>(frames[i + 1]) * frames[i + 1];
    }
    return {std::sqrt(level.left / static_cast<double>(count)),
        std::sqrt(level.right / static_cast<double>(count))};
}
