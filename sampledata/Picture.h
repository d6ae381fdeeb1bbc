#pragma once

#include "display/PixelFormat.h"

#include <cstdint>
#include <vector>

// A sample picture while it is made, in the 565 pixels of the files; it starts transparent.
struct Picture
{
    Picture(int pictureWidth, int pictureHeight)
        : width(pictureWidth), height(pictureHeight),
          pixels(static_cast<size_t>(width) * height, TRANSPARENT_PIXEL)
    {
    }

    static constexpr uint16_t Colour(int red, int green, int blue)
    {
        return static_cast<uint16_t>((red >> 3) << 11 | (green >> 2) << 5 | blue >> 3);
    }
    bool Contains(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }
    uint16_t Get(int x, int y) const { return Contains(x, y) ? pixels[y * width + x] : TRANSPARENT_PIXEL; }
    void Set(int x, int y, uint16_t colour)
    {
        if (Contains(x, y))
            pixels[y * width + x] = colour;
    }

    // As the game reads it; run-length rows are smaller where much is transparent.
    std::vector<uint8_t> ToFile(bool runLength = false) const;

    int width;
    int height;
    std::vector<uint16_t> pixels;
};
