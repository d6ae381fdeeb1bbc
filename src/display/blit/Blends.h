#pragma once

#include "display/blit/PixelLanes.h"

// The formulas of the blitters: what becomes of a destination pixel when a source pixel meets it.

template <class Format> struct ChannelMasks
{
    static constexpr uint16_t LOWEST_BITS = 1 << Format::RED_SHIFT | 1 << Format::GREEN_SHIFT | 1;
    static constexpr uint16_t ALL = Format::RED_MASK | Format::GREEN_MASK | Format::BLUE_MASK;
    // Without the bits that a shift by one or two would push into the channel below.
    static constexpr uint16_t HALF = ALL & ~LOWEST_BITS;
    static constexpr uint16_t QUARTER = HALF & ~(LOWEST_BITS << 1);
};

template <class Format, class Pixels> inline Pixels HalfOf(Pixels pixels)
{
    return Pixels((pixels & ChannelMasks<Format>::HALF) >> 1);
}

template <class Format, class Pixels> inline Pixels QuarterOf(Pixels pixels)
{
    return Pixels((pixels & ChannelMasks<Format>::QUARTER) >> 2);
}

struct PlainCopy
{
    template <class Pixels> static Pixels Mix(Pixels source, Pixels) { return source; }
};

struct KeyedCopy
{
    template <class Pixels> static Pixels Mix(Pixels source, Pixels destination)
    {
        return source == TRANSPARENT_PIXEL ? destination : source;
    }
};

template <class Format> struct HalfAndHalf
{
    template <class Pixels> static Pixels Mix(Pixels source, Pixels destination)
    {
        return source == TRANSPARENT_PIXEL ? destination
                                           : Pixels(HalfOf<Format>(source) + HalfOf<Format>(destination));
    }
};

// The larger of each channel. Green's upper and lower bits are compared apart, since they lie in two bytes.
struct Lighten
{
    template <class Pixels> static Pixels Mix(Pixels source, Pixels destination)
    {
        return PixelByPixel(source, destination,
            [](uint16_t s, uint16_t d)
            {
                if (s == 0)
                    return d;
                const int low = g_ColourTables.lightenLow[(s & 0xFF) << 8 | (d & 0xFF)];
                const int high = g_ColourTables.lightenHigh[(s & 0xFF00) | d >> 8];
                return uint16_t(high << 8 | low);
            });
    }
};

template <class Format> struct Darken
{
    template <class Pixels> static Pixels Mix(Pixels, Pixels destination)
    {
        return QuarterOf<Format>(destination);
    }
};

template <class Format> struct KeepGreen
{
    template <class Pixels> static Pixels Mix(Pixels, Pixels destination)
    {
        return Pixels(destination & Format::GREEN_MASK);
    }
};

// The next ones turn a frame in the scratch buffer (the destination) into what will be seen of it on a
// surface (the source).

template <class Format> struct ScratchOver25
{
    template <class Pixels> static Pixels Mix(Pixels surface, Pixels scratch)
    {
        return scratch == TRANSPARENT_PIXEL ? scratch
                                            : Pixels(HalfOf<Format>(scratch) + QuarterOf<Format>(surface));
    }
};

template <class Format> struct ScratchOver50
{
    template <class Pixels> static Pixels Mix(Pixels surface, Pixels scratch)
    {
        return scratch == TRANSPARENT_PIXEL ? scratch
                                            : Pixels(HalfOf<Format>(scratch) + HalfOf<Format>(surface));
    }
};

template <class Format> struct ScratchOver75
{
    template <class Pixels> static Pixels Mix(Pixels surface, Pixels scratch)
    {
        return scratch == TRANSPARENT_PIXEL ? scratch
                                            : Pixels(QuarterOf<Format>(scratch) + HalfOf<Format>(surface));
    }
};

template <std::array<uint16_t, 65536> ColourTables::*TABLE> struct ScratchFromTable
{
    template <class Pixels> static Pixels Mix(Pixels surface, Pixels scratch)
    {
        return PixelByPixel(surface, scratch,
            [](uint16_t from, uint16_t to)
            { return to == TRANSPARENT_PIXEL ? to : (g_ColourTables.*TABLE)[from]; });
    }
};

template <class Format> struct ScratchAddsLight
{
    template <class Pixels> static Pixels Mix(Pixels surface, Pixels scratch)
    {
        const Pixels light = HalfOf<Format>(scratch);
        // At half size the sum keeps the carry of the topmost channel too.
        const Pixels half = Pixels(light + HalfOf<Format>(surface));
        Pixels sum = Pixels(half << 1);
        sum = Saturate<Format::BLUE_MASK>(half, sum);
        sum = Saturate<Format::GREEN_MASK>(half, sum);
        sum = Saturate<Format::RED_MASK>(half, sum);

        const Pixels key = Pixels(Pixels{} + TRANSPARENT_PIXEL);
        const Pixels lit = light == 0 ? key : sum;
        const Pixels kept = surface == TRANSPARENT_PIXEL ? scratch : lit;
        return scratch == TRANSPARENT_PIXEL ? scratch : kept;
    }

private:
    template <uint16_t CHANNEL, class Pixels> static Pixels Saturate(Pixels half, Pixels sum)
    {
        constexpr uint16_t CARRY = CHANNEL & ~(CHANNEL >> 1);
        return (half & CARRY) != 0 ? Pixels(sum | CHANNEL) : sum;
    }
};
