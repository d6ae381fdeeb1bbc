#pragma once

#include "services/InterfaceColours.h"

#include <array>
#include <cstdint>
#include <span>

// Artwork is stored with 565 pixels and converted when it is loaded. The display itself always runs in 565;
// 555 is kept for the routines that exist in both.
constexpr uint16_t TRANSPARENT_PIXEL = 0xF81F;

// The two formats as template arguments: routines are written once for both.
struct Pixel565
{
    static constexpr int RED_SHIFT = 11, GREEN_SHIFT = 5, BLUE_SHIFT = 0;
    static constexpr int RED_BITS = 5, GREEN_BITS = 6, BLUE_BITS = 5;
    static constexpr int RED_MAX = 31, GREEN_MAX = 63, BLUE_MAX = 31;
    static constexpr uint16_t RED_MASK = 0xF800, GREEN_MASK = 0x07E0, BLUE_MASK = 0x001F;
};
struct Pixel555
{
    static constexpr int RED_SHIFT = 10, GREEN_SHIFT = 5, BLUE_SHIFT = 0;
    static constexpr int RED_BITS = 5, GREEN_BITS = 5, BLUE_BITS = 5;
    static constexpr int RED_MAX = 31, GREEN_MAX = 31, BLUE_MAX = 31;
    static constexpr uint16_t RED_MASK = 0x7C00, GREEN_MASK = 0x03E0, BLUE_MASK = 0x001F;
};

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

// Set-up calls these three in this order; before that, converted colours are black. Gamma changes call the
// second again.
void ReadPixelFormat(uint32_t redMask = Pixel565::RED_MASK, uint32_t greenMask = Pixel565::GREEN_MASK,
    uint32_t blueMask = Pixel565::BLUE_MASK);
void BuildGammaTable();
void BuildColourTables();

extern int32_t g_nGammaLevel; // the player's setting from 1 (dark) to 20 (bright); 10 changes nothing

// Everything below is indexed by pixels, or parts of pixels, of the display's format.
struct ColourTables
{
    static constexpr int LEVELS = 16; // level 8 leaves a channel as it is, 0 blacks it out

    std::array<uint16_t, 65536> gamma;           // the gamma-corrected pixel
    std::array<uint16_t, LEVELS * 32> redRamp;   // level * 32 + channel value; the result stands in place
    std::array<uint16_t, LEVELS * 64> greenRamp; // level * 64 + channel value
    std::array<uint16_t, LEVELS * 32> blueRamp;  // level * 32 + channel value
    std::array<uint8_t, 65536> lightenHigh;      // a * 256 + b: the larger of each field in two high bytes
    std::array<uint8_t, 65536> lightenLow;       // the same for two low bytes
    std::array<uint16_t, 65536> brighten;
    std::array<uint16_t, 65536> darken; // to three quarters
};
extern ColourTables g_ColourTables;

// With colours from 0 to 255, through the player's gamma setting. (255, 0, 255) is the transparent pixel.
uint16_t RgbToPixel16(int red, int green, int blue);
inline uint16_t RgbToPixel16(const InterfaceColour& colour)
{
    return RgbToPixel16(colour.red, colour.green, colour.blue);
}

struct Rgb
{
    uint8_t red = 0, green = 0, blue = 0;
};
Rgb PixelToRgb16(uint16_t pixel);

// Turns stored 565 words into pixels of the display, in place. Run-length data keep their counts.
void ConvertPixels565(std::span<uint16_t> words, bool runLength);
