#pragma once

#include "display/PixelFormat.h"

#include <cstring>

// Several pixels worked on at once, in the processor's vector registers (SSE2 on a PC). A formula is written
// once, as a template over Pixels, and serves whole groups as well as a single uint16_t at the end of a row.
// Comparisons and ?: work pixel by pixel on groups.
template <int COUNT> struct PixelLanes
{
    typedef uint16_t Type __attribute__((vector_size(COUNT * 2)));
};
template <> struct PixelLanes<1>
{
    using Type = uint16_t;
};

template <class Pixels> constexpr int LANES = sizeof(Pixels) / sizeof(uint16_t);

// For what only a table can answer.
template <class Pixels, class Function> inline Pixels PixelByPixel(Pixels a, Pixels b, Function function)
{
    if constexpr (LANES<Pixels> == 1)
        return function(a, b);
    else
    {
        for (int i = 0; i < LANES<Pixels>; i++)
            a[i] = function(a[i], b[i]);
        return a;
    }
}

// Rows start at any pixel, so groups are moved through memcpy, which asks for no alignment.
template <class Blend, int COUNT> inline void BlendGroup(const uint16_t* source, uint16_t* destination)
{
    using Pixels = typename PixelLanes<COUNT>::Type;
    Pixels from, to;
    std::memcpy(&from, source, sizeof from);
    std::memcpy(&to, destination, sizeof to);
    to = Blend::Mix(from, to);
    std::memcpy(destination, &to, sizeof to);
}

// Blend::Mix gives the new destination pixels from source and destination.
template <class Blend> inline void BlendRow(const uint16_t* source, uint16_t* destination, int count)
{
    for (; count >= 8; count -= 8, source += 8, destination += 8)
        BlendGroup<Blend, 8>(source, destination);
    if (count & 4)
    {
        BlendGroup<Blend, 4>(source, destination);
        source += 4;
        destination += 4;
    }
    if (count & 2)
    {
        BlendGroup<Blend, 2>(source, destination);
        source += 2;
        destination += 2;
    }
    if (count & 1)
        BlendGroup<Blend, 1>(source, destination);
}

// An address so many bytes further on; surfaces are pitched in bytes.
inline uint16_t* Step(uint16_t* pixel, int bytes)
{
    return pixel + bytes / 2;
}
inline const uint16_t* Step(const uint16_t* pixel, int bytes)
{
    return pixel + bytes / 2;
}
