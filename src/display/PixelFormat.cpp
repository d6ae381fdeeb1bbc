/*
 * Holds the layout of the display's pixels and the lookup tables built for it. ReadPixelFormat
 * sets the masks, and both builders then pick the 565 or 555 version of their loops by the width
 * of green. Artwork and colours given as RGB pass through the gamma table when they are converted,
 * so a later change of gamma does not reach pixels made earlier.
 */
#include "display/PixelFormat.h"

#include <algorithm>
#include <bit>
#include <cmath>

namespace
{

// The mask 0x07E0 gives shift 5 and 6 bits. An empty mask has 32 trailing zeros, and shifting by
// 32 is undefined, so its bits are set to 0 directly.
constexpr PixelChannel Channel(uint32_t mask)
{
    const auto shift = static_cast<uint32_t>(std::countr_zero(mask));
    return {mask, shift, shift == 32 ? 0 : static_cast<uint32_t>(std::bit_width(mask >> shift))};
}

} // namespace

PixelFormat g_PixelFormat = {
    Channel(Pixel565::RED_MASK), Channel(Pixel565::GREEN_MASK), Channel(Pixel565::BLUE_MASK)};
ColourTables g_ColourTables;
int32_t g_nGammaLevel = 10;

namespace
{

template <class Format> uint16_t Pack(int red, int green, int blue)
{
    return static_cast<uint16_t>(
        red << Format::RED_SHIFT | green << Format::GREEN_SHIFT | blue << Format::BLUE_SHIFT);
}

// Calls change(value, largest value) for each channel.
template <class Format, class Change> uint16_t ChangeChannels(int pixel, Change change)
{
    return Pack<Format>(change((pixel & Format::RED_MASK) >> Format::RED_SHIFT, Format::RED_MAX),
        change((pixel & Format::GREEN_MASK) >> Format::GREEN_SHIFT, Format::GREEN_MAX),
        change((pixel & Format::BLUE_MASK) >> Format::BLUE_SHIFT, Format::BLUE_MAX));
}

// The ramp has 8-bit steps, so a channel is widened, looked up and narrowed again: 5 bits move by
// 3, the 6 bits of green in 565 by 2.
template <class Format> void FillGammaTable(const std::array<uint8_t, 256>& ramp)
{
    for (int pixel = 0; pixel < 65536; pixel++)
        g_ColourTables.gamma[pixel] = ChangeChannels<Format>(pixel,
            [&](int value, int largest)
            {
                const int unused = largest == 63 ? 2 : 3;
                return ramp[value << unused] >> unused;
            });
    // Gamma must not touch the transparent colour, or blitters would no longer recognise it.
    g_ColourTables.gamma[TRANSPARENT_PIXEL] = TRANSPARENT_PIXEL;
}

// Level 12 turns red 20 into 20 * 12 / 8 = 30; level 15 would give 37 and is held at 31. Results
// are already shifted, so the three channels can simply be combined. In 555 the mask folds the
// upper half of the green values onto the lower.
template <size_t N> void FillRamp(std::array<uint16_t, N>& ramp, int largest, int shift)
{
    constexpr int VALUES = N / ColourTables::LEVELS;
    for (int level = 0; level < ColourTables::LEVELS; level++)
        for (int value = 0; value < VALUES; value++)
            ramp[level * VALUES + value] =
                static_cast<uint16_t>(std::min(largest, (value & largest) * level / 8) << shift);
}

// One byte of a pixel holds two fields; the upper one starts at the split.
void FillLightenTable(std::array<uint8_t, 65536>& table, int split)
{
    // With split 5, 0x25 and 0x43 give 0x45: the upper field comes from the second, the lower from
    // the first.
    const int lower = (1 << split) - 1;
    for (int a = 0; a < 256; a++)
        for (int b = 0; b < 256; b++)
            table[a * 256 + b] = static_cast<uint8_t>(
                std::max(a >> split, b >> split) << split | std::max(a & lower, b & lower));
}

template <class Format> void FillColourTables()
{
    FillRamp(g_ColourTables.redRamp, Format::RED_MAX, Format::RED_SHIFT);
    FillRamp(g_ColourTables.greenRamp, Format::GREEN_MAX, Format::GREEN_SHIFT);
    FillRamp(g_ColourTables.blueRamp, Format::BLUE_MAX, Format::BLUE_SHIFT);
    // The high byte holds red above the top bits of green, so the split is 3 in 565 and 2 in 555.
    // In the low byte blue fills the lower five bits in both.
    FillLightenTable(g_ColourTables.lightenHigh, Format::RED_SHIFT - 8);
    FillLightenTable(g_ColourTables.lightenLow, 5);
    for (int pixel = 0; pixel < 65536; pixel++)
    {
        // Green has twice the range in 565, so it gets 12 where the others get 6.
        g_ColourTables.brighten[pixel] = ChangeChannels<Format>(pixel,
            [](int value, int largest) { return std::min(largest, value + (largest == 63 ? 12 : 6)); });
        g_ColourTables.darken[pixel] =
            ChangeChannels<Format>(pixel, [](int value, int) { return value * 3 / 4; });
    }
    g_ColourTables.brighten[TRANSPARENT_PIXEL] = TRANSPARENT_PIXEL;
    g_ColourTables.darken[TRANSPARENT_PIXEL] = TRANSPARENT_PIXEL;
}

uint16_t ConvertPixel(uint16_t pixel)
{
    if (g_PixelFormat.Is565())
        return g_ColourTables.gamma[pixel];
    // From 565 to 555: red and green move down one bit and green loses its lowest, so 0xFFFF
    // becomes 0x7FFF.
    return g_ColourTables.gamma[(pixel & 0xFFC0) >> 1 | (pixel & 0x1F)];
}

} // namespace

void ReadPixelFormat(uint32_t redMask, uint32_t greenMask, uint32_t blueMask)
{
    g_PixelFormat = {Channel(redMask), Channel(greenMask), Channel(blueMask)};
}

void BuildGammaTable()
{
    // The clamp keeps the power above zero for the division below. Level 20 gives power 2, which
    // lifts 64 to 127.
    const float power = 1 + static_cast<float>(std::clamp(g_nGammaLevel, 1, 20) - 10) * 0.1f;
    std::array<uint8_t, 256> ramp{};
    for (int i = 0; i < 256; i++)
        ramp[i] = static_cast<uint8_t>(255 * std::pow(i / 255.0, 1.0 / power));
    if (g_PixelFormat.Is565())
        FillGammaTable<Pixel565>(ramp);
    else
        FillGammaTable<Pixel555>(ramp);
}

void BuildColourTables()
{
    if (g_PixelFormat.Is565())
        FillColourTables<Pixel565>();
    else
        FillColourTables<Pixel555>();
}

uint16_t RgbToPixel16(int red, int green, int blue)
{
    // Needed for 555, where this colour would otherwise be packed as 0x7C1F.
    if (red == 255 && green == 0 && blue == 255)
        return TRANSPARENT_PIXEL;
    const auto place = [](int value, const PixelChannel& channel)
    { return static_cast<uint32_t>(value & 255) >> (8 - channel.bits) << channel.shift; };
    return g_ColourTables.gamma[place(red, g_PixelFormat.red) | place(green, g_PixelFormat.green) |
                                place(blue, g_PixelFormat.blue)];
}

// Gamma is not undone, and the bits a channel lacks come back as zeros: a full red of 31 gives
// 248.
Rgb PixelToRgb16(uint16_t pixel)
{
    const auto take = [pixel](const PixelChannel& channel)
    { return static_cast<uint8_t>((pixel & channel.mask) >> channel.shift << (8 - channel.bits)); };
    return {take(g_PixelFormat.red), take(g_PixelFormat.green), take(g_PixelFormat.blue)};
}

void ConvertPixels565(std::span<uint16_t> words, bool runLength)
{
    if (!runLength)
    {
        for (uint16_t& word : words)
            if (word != TRANSPARENT_PIXEL)
                word = ConvertPixel(word);
        return;
    }

    for (size_t row = 0; row < words.size();)
    {
        // Only frames have had their runs checked by the loader, so the counts are held to the end
        // of the data here.
        const size_t end = std::min(row + 1 + words[row], words.size());
        for (size_t i = row + 1; i < end;)
        {
            const auto run = static_cast<int16_t>(words[i++]);
            // A negative run has no pixels behind it; the next word is already another run.
            const size_t runEnd = std::min(i + std::max<int16_t>(run, 0), end);
            for (; i < runEnd; i++)
                words[i] = ConvertPixel(words[i]);
        }
        row = end;
    }
}
