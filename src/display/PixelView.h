#pragma once

#include "display/SpriteFrame.h"

#include <cstddef>
#include <cstdint>

// Pixels that can be drawn into: the back buffer, a picture, or a part of either. All drawing that takes a
// view keeps to it. An empty view is allowed everywhere and shows nothing.
struct PixelView
{
    uint16_t* pixels = nullptr;
    int width = 0;
    int height = 0;
    int pitch = 0; // bytes from one row to the next

    uint16_t* At(int x, int y) const
    {
        return reinterpret_cast<uint16_t*>(reinterpret_cast<uint8_t*>(pixels) + ptrdiff_t{y} * pitch) + x;
    }
    // The part of that rectangle which lies inside.
    PixelView Part(int x, int y, int partWidth, int partHeight) const;
};

// A plain frame's pixels; empty for null and for run-length frames.
PixelView ViewOf(SpriteFrame* frame);
