#include "display/Halving.h"

#include <cstring>

// Whole pixels are averaged at once: what two have in common, and half of what they differ in. The mask keeps
// the lowest bit of each channel from falling into its neighbour. Rounding up in one direction and down in
// the other leaves the picture as bright as it was.
void HalvePicture(const PixelView& source, const PixelView& target)
{
    constexpr uint32_t WITHOUT_LOWEST_BITS = 0xF7DE;
    constexpr uint32_t OF_BOTH = WITHOUT_LOWEST_BITS << 16 | WITHOUT_LOWEST_BITS;
    if (source.width < 2 * target.width || source.height < 2 * target.height)
        return;
    for (int y = 0; y < target.height; y++)
    {
        const uint16_t* const above = source.At(0, 2 * y);
        const uint16_t* const below = source.At(0, 2 * y + 1);
        uint16_t* const half = target.At(0, y);
        for (int x = 0; x < target.width; x++)
        {
            uint32_t upper, lower;
            std::memcpy(&upper, above + 2 * x, sizeof upper);
            std::memcpy(&lower, below + 2 * x, sizeof lower);
            const uint32_t pair = (upper | lower) - (((upper ^ lower) & OF_BOTH) >> 1);
            const uint32_t left = pair & 0xFFFF, right = pair >> 16;
            half[x] = static_cast<uint16_t>((left & right) + (((left ^ right) & WITHOUT_LOWEST_BITS) >> 1));
        }
    }
}
