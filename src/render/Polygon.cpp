/*
 * Fills triangles in software, with a texture or a single colour. The two public functions turn
 * away what the arithmetic cannot hold and triangles that are flat or face away, then WalkRows
 * steps down the left and right edges in fixed point and hands each visible row to a callback that
 * paints it. Texels are followed along the left edge only, and from there along the row by slopes
 * that are constant over the triangle. The inner functions do not repeat the checks, so they must
 * not be called without them.
 */
#include "render/Polygon.h"

#include "display/PixelFormat.h"

#include <algorithm>
#include <bit>
#include <cstdint>
#include <utility>

namespace
{
// Positions and texels in 16.16 fixed point. Corners up to LIMIT leave room for it in 32 bits.
constexpr int ONE = 65536;
// Two corners can be 32766 apart, and 32766 * 65536 is 2147352576, just within an int. At 16384
// the difference would overflow.
constexpr int LIMIT = 16383;

// Whole numbers stay as they are: 65536 gives 1, 65537 gives 2 and -32768, minus a half, gives 0.
constexpr int Ceil(int fixed)
{
    return (fixed + ONE - 1) >> 16;
}

// Texels are checked as well, so even a flat polygon is dropped if its u or v is out of range.
bool HasWildCorner(const PolygonCorners& corners)
{
    const auto wild = [](int value) { return value < -LIMIT || value > LIMIT; };
    return std::ranges::any_of(corners, [&](const PolygonVertex& corner)
        { return wild(corner.x) || wild(corner.y) || wild(corner.u) || wild(corner.v); });
}

// Twice the area between three values over the triangle: of x itself, or how fast u and v grow along a row.
int64_t CrossOf(const PolygonCorners& corners, int PolygonVertex::*value)
{
    // Corners (0,0), (4,0), (0,4) give 16 for x, twice the area of 8. Exchanging two of them gives
    // -16, which is how triangles facing away are known.
    const auto& [a, b, c] = corners;
    return int64_t{b.*value - a.*value} * (c.y - a.y) - int64_t{c.*value - a.*value} * (b.y - a.y);
}

// One side of the triangle at the current row, with what to add for the next row.
struct Edge
{
    int rows = 0;
    int x = 0, u = 0, v = 0;
    int stepX = 0, stepU = 0, stepV = 0;

    // Expects from to be no lower on the screen than to. An edge without rows is left as it was,
    // which avoids a division by zero; no row is drawn from it.
    void Begin(const PolygonVertex& from, const PolygonVertex& to, bool textured)
    {
        rows = to.y - from.y;
        if (rows == 0)
            return;
        x = from.x * ONE;
        stepX = (to.x - from.x) * ONE / rows;
        if (!textured)
            return;
        u = from.u * ONE;
        v = from.v * ONE;
        stepU = (to.u - from.u) * ONE / rows;
        stepV = (to.v - from.v) * ONE / rows;
    }
    // Several rows at once serve to skip what lies above the target.
    void Step(int count = 1)
    {
        x += stepX * count;
        u += stepU * count;
        v += stepV * count;
    }
};

// Hands over each row with its first and last-but-one pixel inside the target, and its left edge.
template <bool TEXTURED, class Fill>
void WalkRows(const PixelView& target, const PolygonCorners& corners, Fill fill)
{
    const PolygonVertex* top = &corners[0];
    const PolygonVertex* middle = &corners[1];
    const PolygonVertex* bottom = &corners[2];
    // Each exchange while sorting by height reverses that order and so puts the middle corner on
    // the other side. Corners (0,0), (4,2), (0,4) need none, and the middle one is on the right.
    bool middleLeft = false; // as long as the order from top to bottom is the one around the triangle
    const auto order = [&](const PolygonVertex*& upper, const PolygonVertex*& lower)
    {
        if (upper->y <= lower->y)
            return;
        std::swap(upper, lower);
        middleLeft = !middleLeft;
    };
    order(top, middle);
    order(middle, bottom);
    order(top, middle);
    if (bottom->y <= 0 || top->y >= target.height)
        return;

    Edge whole, part;
    // The long edge runs through both halves and is begun once, while the part edge begins anew at
    // the middle corner. Texels are only stepped on whichever is the left one.
    whole.Begin(*top, *bottom, TEXTURED && !middleLeft);
    // References, so that they follow the part edge when it starts again for the lower half.
    const Edge& left = middleLeft ? part : whole;
    const Edge& right = middleLeft ? whole : part;

    int y = top->y;
    for (const auto& [from, to] : {std::pair(top, middle), std::pair(middle, bottom)})
    {
        part.Begin(*from, *to, TEXTURED && middleLeft);
        // With top at -5 and middle at -2, the upper half skips its 3 rows and the lower one the
        // remaining 2, so both edges arrive at row 0 together.
        const int hidden = std::clamp(-y, 0, part.rows);
        if (hidden > 0)
        {
            part.Step(hidden);
            whole.Step(hidden);
            y += hidden;
        }
        const int end = std::min(to->y, target.height);
        for (; y < end; y++)
        {
            // Rounding both sides up makes the right one exclusive: 2.25 to 5.25 fills 3, 4 and 5.
            // A neighbour sharing that edge starts at 6, so no pixel is painted twice.
            const int first = std::max(Ceil(left.x), 0);
            const int last = std::min(Ceil(right.x), target.width);
            if (first < last)
                fill(y, first, last, left);
            part.Step();
            whole.Step();
        }
    }
}

template <TexturePaint PAINT>
void FillTextured(const PixelView& target, const PolygonCorners& corners, const SpriteFrame& texture)
{
    const double scale = ONE / static_cast<double>(CrossOf(corners, &PolygonVertex::x));
    // Texels per pixel in 16.16. The half added before the cast rounds to the nearest value, as
    // the cast alone would cut towards zero.
    const auto slope = [&](int PolygonVertex::*texel)
    {
        const double exact = static_cast<double>(CrossOf(corners, texel)) * scale;
        return static_cast<int64_t>(exact + (exact < 0 ? -0.5 : 0.5));
    };
    const int64_t slopeU = slope(&PolygonVertex::u);
    const int64_t slopeV = slope(&PolygonVertex::v);

    // A row of 64 stored texels is found by shifting by 6, which works only because the stored
    // width is a power of two.
    const int shift = std::countr_zero(texture.storedWidth);
    const int64_t endU = int64_t{texture.Width()} * ONE;
    const int64_t endV = int64_t{texture.Height()} * ONE;
    const uint16_t* const texels = texture.Pixels();
    const bool is565 = g_PixelFormat.Is565();
    const int keptBits = is565 ? 0xF7DE : 0x7BDE; // all but the lowest of each channel
    // Half of white. Adding it to half of the texel gives 0x7BEF for black and 0xF7DE for white in
    // 565, so no channel overflows. The lowest bits were masked because the shift would push them
    // into the next channel.
    const int halfLight = is565 ? 0x7BEF : 0x3DEF;

    const auto paint = [&](uint16_t& pixel, uint16_t texel)
    {
        if constexpr (PAINT == TexturePaint::Lit)
            pixel = static_cast<uint16_t>(((texel & keptBits) >> 1) + halfLight);
        else if (PAINT == TexturePaint::Plain || texel != TRANSPARENT_PIXEL)
            pixel = texel;
    };

    // Columns cut off at the left of the target still count for the texels: an edge at -3 starts
    // its row three slopes further.
    WalkRows<true>(target, corners,
        [&](int y, int first, int last, const Edge& left)
        {
            // Only light is exact to the part of a pixel; other texels start at the edge.
            int64_t u = left.u + (first - Ceil(left.x)) * slopeU;
            int64_t v = left.v + (first - Ceil(left.x)) * slopeV;
            if constexpr (PAINT == TexturePaint::Lit)
            {
                // The way from the edge to the first pixel: 2.25 rounds up to 3 and leaves 0.75 of
                // a slope to add.
                const int64_t part = int64_t{Ceil(left.x)} * ONE - left.x;
                u += (part * slopeU) >> 16;
                v += (part * slopeV) >> 16;
            }

            uint16_t* pixel = target.At(first, y);
            uint16_t* const end = pixel + (last - first);
            const int64_t lastU = u + (last - first - 1) * slopeU;
            const int64_t lastV = v + (last - first - 1) * slopeV;
            // Negative values become huge as unsigned, so one comparison checks both ends. As
            // texels change evenly along a row, a good first and last one vouch for those between.
            const auto inside = [](int64_t a, int64_t b, int64_t limit) {
                return static_cast<uint64_t>(a) < uint64_t(limit) &&
                       static_cast<uint64_t>(b) < uint64_t(limit);
            };
            if (inside(u, lastU, endU) && inside(v, lastV, endV))
            {
                // Negative slopes wrap around in 32 bits and still add up correctly.
                auto texelU = static_cast<uint32_t>(u), texelV = static_cast<uint32_t>(v);
                for (; pixel != end; pixel++)
                {
                    paint(*pixel, texels[((texelV >> 16) << shift) + (texelU >> 16)]);
                    texelU += static_cast<uint32_t>(slopeU);
                    texelV += static_cast<uint32_t>(slopeV);
                }
                return;
            }
            // Rows that leave the texture repeat its border texels, at the cost of a clamp for
            // each pixel.
            for (; pixel != end; pixel++)
            {
                const int64_t column = std::clamp<int64_t>(u, 0, endU - 1) >> 16;
                const int64_t row = std::clamp<int64_t>(v, 0, endV - 1) >> 16;
                paint(*pixel, texels[(row << shift) + column]);
                u += slopeU;
                v += slopeV;
            }
        });
}
} // namespace

void FillTexturedPolygon(
    const PixelView& target, const PolygonCorners& corners, const SpriteFrame& texture, TexturePaint paint)
{
    const int width = texture.storedWidth;
    if (width < 8 || width > 1024 || !std::has_single_bit(texture.storedWidth) || texture.height == 0)
        return;
    // Wild corners are ruled out first, since CrossOf subtracts them as plain ints. An area of
    // zero must not get through either, as FillTextured divides by it.
    if (HasWildCorner(corners) || CrossOf(corners, &PolygonVertex::x) <= 0)
        return;
    // Choosing the paint here, once per polygon, spares the loops a test for each pixel.
    switch (paint)
    {
    case TexturePaint::Plain:
        return FillTextured<TexturePaint::Plain>(target, corners, texture);
    case TexturePaint::Keyed:
        return FillTextured<TexturePaint::Keyed>(target, corners, texture);
    case TexturePaint::Lit:
        return FillTextured<TexturePaint::Lit>(target, corners, texture);
    }
}

void FillFlatPolygon(const PixelView& target, const PolygonCorners& corners, uint16_t colour)
{
    if (HasWildCorner(corners) || CrossOf(corners, &PolygonVertex::x) <= 0)
        return;
    // The pixel at last is not painted; it may lie just beyond the row.
    WalkRows<false>(target, corners,
        [&](int y, int first, int last, const Edge&)
        { std::fill(target.At(first, y), target.At(last, y), colour); });
}
