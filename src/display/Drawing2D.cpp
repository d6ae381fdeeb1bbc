/*
 * Draws simple shapes and blends pixel by pixel into 16-bit views. FillRect16 also serves the
 * outline and the noise, PutPixel16 the circle, and LightenFrame both lightening blits. Blends are
 * compiled for 565 and 555 and chosen at each call by the current pixel format. Colours handed in
 * must already be pixels of that format.
 */
#include "display/Drawing2D.h"

#include "display/ClipRect.h"
#include "display/PixelFormat.h"
#include "display/blit/Blends.h"
#include "services/GameFlags.h"
#include "services/Random.h"
#include "services/SineTable.h"

#include <algorithm>

namespace
{

// The defaults take the frame as it is and write every bit.
struct LightenRule
{
    bool halved = false; // green and blue of the frame count half
    uint16_t mask = 0xFFFF;
};

// Red lies in the highest bits, so the larger of two whole pixels also has the larger red. Green
// and blue are compared as one number, in which green decides first. With green 20 and blue 5
// below, a frame pixel of green 10 and blue 31 changes neither; the other way round the result is
// green 20 and blue 31.
template <class Format> uint16_t Lighten(uint16_t under, uint16_t over, const LightenRule& rule)
{
    constexpr uint16_t LOW = Format::GREEN_MASK | Format::BLUE_MASK;
    const uint16_t red = std::max(under, over) & Format::RED_MASK;
    const uint16_t underLow = under & LOW;
    const uint16_t overLow = static_cast<uint16_t>((over & LOW) >> (rule.halved ? 1 : 0));
    uint16_t low = underLow;
    if (underLow <= overLow)
        low = static_cast<uint16_t>((overLow & Format::GREEN_MASK) |
                                    std::max(underLow & Format::BLUE_MASK, overLow & Format::BLUE_MASK));
    return static_cast<uint16_t>((red | low) & rule.mask);
}

void LightenFrame(int x, int y, const SpriteFrame* frame, const PixelView& target, const LightenRule& rule)
{
    // The loop below needs plain rows of pixels, so run-length frames are not drawn at all.
    if (!frame || frame->IsRunLength())
        return;
    const ClipRect clip = GetClipRect();
    // The target's own bounds are needed too, because a clip rectangle set without clamping may
    // lie outside it.
    const int left = std::max({x, clip.left, 0});
    const int top = std::max({y, clip.top, 0});
    const int right = std::min({x + frame->Width() - 1, clip.right, target.width - 1});
    const int bottom = std::min({y + frame->Height() - 1, clip.bottom, target.height - 1});
    const auto blend = g_PixelFormat.Is565() ? Lighten<Pixel565> : Lighten<Pixel555>;
    for (int row = top; row <= bottom; row++)
    {
        // For a frame at y = -5 the first row drawn is 0, which is row 5 of the frame.
        const uint16_t* source = frame->Pixels() + ptrdiff_t{row - y} * frame->Width();
        for (int column = left; column <= right; column++)
            if (const uint16_t over = source[column - x]; over != 0)
                *target.At(column, row) = blend(*target.At(column, row), over, rule);
    }
}

} // namespace

void BlitLighten16(int x, int y, const SpriteFrame* frame, const PixelView& target)
{
    LightenFrame(x, y, frame, target, {});
}

void BlitLightenMasked16(int x, int y, const SpriteFrame* frame, uint16_t mask, const PixelView& target)
{
    LightenFrame(x, y, frame, target, {true, mask});
}

void BlitZoom2x32(int x, int y, const PixelView& source, const PixelView& target)
{
    for (int row = 0; row < std::min(source.height, 32); row++)
        for (int column = 0; column < std::min(source.width, 32); column++)
        {
            // At the target's edge the block is cut and may be narrower than 2 or empty, so the
            // fill goes by its size.
            const PixelView block = target.Part(x + 2 * column, y + 2 * row, 2, 2);
            for (int i = 0; i < block.height; i++)
                std::fill_n(block.At(0, i), block.width, *source.At(column, row));
        }
}

void PutPixel16(int x, int y, uint16_t colour, const PixelView& target)
{
    if (x < 0 || y < 0 || x >= target.width || y >= target.height)
        return;
    // The clip rectangle is in screen pixels, so it applies only to a view that starts at the back
    // buffer's first pixel. A part that starts elsewhere counts from its own corner and is not
    // clipped.
    if (target.pixels == BackBuffer().pixels)
    {
        const ClipRect clip = GetClipRect();
        if (x < clip.left || x > clip.right || y < clip.top || y > clip.bottom)
            return;
    }
    *target.At(x, y) = colour;
}

void DrawCircle16(int x, int y, int radius, uint16_t colour, const PixelView& target)
{
    // An eighth of the circle in 20 steps, mirrored to the other seven; large circles come out dotted.
    for (int step = 0; step <= 20; step++)
    {
        // Each step is 2.25 degrees, and 4096 table entries make a full turn, 11.377778 to a
        // degree. Step 20 is 45 degrees, index 512.
        const int index = static_cast<int>(static_cast<float>(step) * 2.25f * 11.377778f) & 4095;
        const int s = static_cast<int>(static_cast<float>(radius) * g_SineTable[index]);
        // The cosine is the sine a quarter turn, 1024 entries, further on.
        const int c = static_cast<int>(static_cast<float>(radius) * g_SineTable[index + 1024]);
        for (const int signX : {1, -1})
            for (const int signY : {1, -1})
            {
                // Swapping s and c mirrors the point at the diagonal, and the signs bring it into
                // all four quarters. On the axes some pixels are written twice, which does no harm
                // with a solid colour.
                PutPixel16(x + signX * c, y + signY * s, colour, target);
                PutPixel16(x + signX * s, y + signY * c, colour, target);
            }
    }
}

void FillRect16(int x, int y, int width, int height, uint16_t colour, const PixelView& target)
{
    if (g_bSuppressDrawing)
        return;
    const PixelView part = target.Part(x, y, width, height);
    for (int row = 0; row < part.height; row++)
        std::fill_n(part.At(0, row), part.width, colour);
}

void OutlineRect16(int x, int y, int width, int height, uint16_t colour)
{
    // The corners are filled twice. That is fine here, but would show with a blend such as
    // DarkenRect16.
    FillRect16(x, y, width, 1, colour);
    FillRect16(x, y + height - 1, width, 1, colour);
    FillRect16(x, y, 1, height, colour);
    FillRect16(x + width - 1, y, 1, height, colour);
}

// Works on what the target holds, so a second call on the same picture darkens it further.
void DarkenRect16(int x, int y, int width, int height, const PixelView& target)
{
    if (g_bSuppressDrawing)
        return;
    const auto quarterOf =
        g_PixelFormat.Is565() ? QuarterOf<Pixel565, uint16_t> : QuarterOf<Pixel555, uint16_t>;
    const PixelView part = target.Part(x, y, width, height);
    for (int row = 0; row < part.height; row++)
        for (int column = 0; column < part.width; column++)
            *part.At(column, row) = quarterOf(*part.At(column, row));
}

void DrawStaticNoise(NoiseColour scheme, int x, int y, int width, int height)
{
    // One state for all callers: noise in two places would advance the same flicker.
    static bool s_bFlickering = false;
    // Narrower areas have no room for a dash and would make the divisor below zero or negative. A
    // suppressed call leaves the flicker as it was.
    if (g_bSuppressDrawing || width <= 3 || height <= 0)
        return;
    const int draw = CosmeticRand() & 0xFF;
    // Of 256 draws, 16 switch the noise on and 32 switch it off, so it lasts for several pictures
    // at a time instead of changing with each one.
    s_bFlickering = s_bFlickering ? draw >= 32 : draw < 16;
    if (!s_bFlickering)
        return;

    const uint16_t colour = scheme == NoiseColour::Red     ? RgbToPixel16(36, 4, 4)
                            : scheme == NoiseColour::Brown ? RgbToPixel16(72, 36, 16)
                                                           : RgbToPixel16(37, 31, 6);
    for (int i = 0; i < 200; i++)
    {
        // Leaves room for the dash's 4 pixels: at width 10 it starts at 0 to 6 and ends at 9 at
        // the latest.
        const int dashX = x + CosmeticRand() % (width - 3);
        const int dashY = y + CosmeticRand() % height;
        FillRect16(dashX, dashY, 4, 1, colour);
    }
}
