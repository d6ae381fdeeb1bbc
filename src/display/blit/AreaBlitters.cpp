/*
 * Draws rectangles of 16-bit pixels row by row: copies, blends, run-length sprites and areas
 * darkened or reduced to green. Most loops hand a row to BlendRow with a formula from Blends.h,
 * then step over the modulo to the next row. FillAreaBlitters enters the routines into the table,
 * which is how callers reach them.
 */
#include "display/blit/Blends.h"
#include "display/blit/BlitterGroups.h"
#include "display/blit/SurfaceGeometry.h"

#include <algorithm>
#include <cstdlib>

template <class Blend>
static void BlendArea(const uint16_t* source, int width, int height, int sourceModulo, uint16_t* destination,
    int destinationModulo)
{
    for (; height > 0; height--)
    {
        BlendRow<Blend>(source, destination, width);
        source = Step(source + width, sourceModulo);
        destination = Step(destination + width, destinationModulo);
    }
}

static void BlitArea2BPP(const uint16_t* source, int width, int height, int sourceModulo,
    uint16_t* destination, int destinationModulo)
{
    for (; height > 0; height--)
    {
        // Whole pairs only: a width of 5 copies 8 bytes, which are 4 pixels.
        std::memcpy(destination, source, width / 2 * 4);
        source = Step(source + width, sourceModulo);
        destination = Step(destination + width, destinationModulo);
    }
}

static void BlitSpriteHilightLighten2BPP(const uint16_t* source, int width, int height, int sourceModulo,
    uint16_t* destination, int destinationModulo, uint16_t colourMask)
{
    for (; height > 0; height--)
    {
        // Lighten already returns the destination for a zero source, but the test also keeps
        // colourMask away from those pixels.
        for (int i = 0; i < width; i++)
            if (source[i] != 0)
                destination[i] = Lighten::Mix(source[i], destination[i]) & colourMask;
        source = Step(source + width, sourceModulo);
        destination = Step(destination + width, destinationModulo);
    }
}

// The two copies cover the run without a gap only while count lies between COUNT and twice COUNT.
// With COUNT 4 and count 5 they write pixels 0 to 3 and 1 to 4.
template <int COUNT> static void CopyEnds(const uint16_t* source, uint16_t* destination, int count)
{
    std::memcpy(destination, source, COUNT * 2);
    std::memcpy(destination + count - COUNT, source + count - COUNT, COUNT * 2);
}

// Runs are short and of any length: two groups that overlap cost fewer branches than a loop and its rest.
static void CopyRun(const uint16_t* source, uint16_t* destination, int count)
{
    if (count >= 16)
    {
        // For 40 pixels this copies 16 to 31; CopyEnds adds 0 to 15 and 24 to 39.
        for (int i = 16; i < count - 16; i += 16)
            std::memcpy(destination + i, source + i, 32);
        CopyEnds<16>(source, destination, count);
    }
    else if (count >= 8)
        CopyEnds<8>(source, destination, count);
    else if (count >= 4)
        CopyEnds<4>(source, destination, count);
    else if (count >= 2)
        CopyEnds<2>(source, destination, count);
    else if (count == 1)
        *destination = *source;
}

static void BlitCompressedSprite2BPP(
    const uint16_t* firstRow, int skip, int width, int height, uint16_t* destination, int destinationModulo)
{
    const uint16_t* row = firstRow;
    for (; height > 0; height--)
    {
        const uint16_t* run = row + 1;
        // The first word of a row counts the words that follow it, so the next row is found even
        // when the loop below stops early at width.
        row = run + *row;
        for (int column = -skip; column < width;)
        {
            // Positive: that many pixels follow. Negative: that many columns are transparent, with
            // no data stored.
            const int header = int16_t(*run++);
            const int end = column + std::abs(header);
            if (header > 0)
            {
                // A run from column -3 up to, not including, 5 in a width of 4 skips 3 pixels and
                // copies 4. One wholly left of column 0 gives a count of zero or less, for which
                // CopyRun does nothing.
                const int first = std::max(column, 0);
                CopyRun(run + (first - column), destination + first, std::min(end, width) - first);
                run += header;
            }
            column = end;
        }
        destination = Step(destination + width, destinationModulo);
    }
}

template <class Format> static void BlitDarkArea2BPP(uint16_t* surface, int width, int height, int modulo)
{
    for (; height > 0; height--)
    {
        BlendRow<Darken<Format>>(surface, surface, width & ~3);
        surface = Step(surface + width, modulo);
    }
}

template <class Format> static void BlitGreenArea2BPP(uint16_t* surface, int x, int y, int width, int height)
{
    uint16_t* row = Step(surface + x, y * m_dwPrimaryPitch);
    for (; height > 0; height--)
    {
        BlendRow<KeepGreen<Format>>(row, row, width & ~3);
        // The whole pitch is added because row still stands at the left edge, not behind the last
        // pixel.
        row = Step(row, m_dwPrimaryPitch);
    }
}

template <class Format> void FillAreaBlitters(BlitterTable& table)
{
    table.BlitGreenArea2BPP = BlitGreenArea2BPP<Format>;
    table.BlitArea2BPP = BlitArea2BPP;
    table.BlitDarkArea2BPP = BlitDarkArea2BPP<Format>;
    table.BlitSprite2BPP = BlendArea<KeyedCopy>;
    table.BlitSpriteNT2BPP = BlendArea<PlainCopy>;
    table.BlitSpriteTrans2BPP = BlendArea<HalfAndHalf<Format>>;
    table.BlitSpriteLighten16Bit2BPP = BlendArea<Lighten>;
    table.BlitSpriteHilightLighten2BPP = BlitSpriteHilightLighten2BPP;
    table.BlitCompressedSprite2BPP = BlitCompressedSprite2BPP;
}

template void FillAreaBlitters<Pixel565>(BlitterTable&);
template void FillAreaBlitters<Pixel555>(BlitterTable&);
