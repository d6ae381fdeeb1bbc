#pragma once

#include <cstdint>
#include <span>

// Artwork is stored with 565 pixels and converted when it is loaded. The display itself always runs in 565;
// 555 is kept for the routines that exist in both.
constexpr uint16_t TRANSPARENT_PIXEL = 0xF81F;

struct PixelChannel
{
    uint32_t mask = 0;
    uint32_t shift = 0;
    uint32_t bits = 0;
};
struct PixelFormat
{
    PixelChannel red, green, blue;
    bool Is565() const { return green.bits == 6; }
};
extern PixelFormat g_PixelFormat;

// With colours from 0 to 255, through the player's gamma setting.
uint16_t RgbToPixel16(int red, int green, int blue);
