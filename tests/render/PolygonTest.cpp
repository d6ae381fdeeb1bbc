/*
 * Checks FillFlatPolygon and FillTexturedPolygon by painting triangles into small pixel buffers in
 * memory. A Canvas is the target and a Texture the source, both built from 16-bit words. After the
 * fill the tests look at the pixels: how often they were covered, whether a small target agrees
 * with a large one, which colours came out, or whether the target stayed zero. Random triangles
 * come from fixed seeds, so a failing round can be repeated.
 */
#include "render/Polygon.h"
#include "display/PixelFormat.h"

#include <gmock/gmock.h>

#include <random>
#include <vector>

namespace
{
// view points into pixels, so pixels has to be declared, and thus built, first. The pitch is in
// bytes, two per pixel.
struct Canvas
{
    Canvas(int width, int height)
        : pixels(size_t(width) * height), view{pixels.data(), width, height, width * 2}
    {
    }
    std::vector<uint16_t> pixels;
    PixelView view;
};

// Width and height, then the texels, as in memory.
struct Texture
{
    Texture(int width, int height) : words(2 + size_t(width) * height)
    {
        words[0] = static_cast<uint16_t>(width);
        words[1] = static_cast<uint16_t>(height);
        // Texel (u, v) holds v * width + u. At 64 by 32 these are 0 to 2047, all different, so a
        // texel taken from the wrong place shows.
        for (size_t i = 2; i < words.size(); i++)
            words[i] = static_cast<uint16_t>(i - 2);
    }
    const SpriteFrame& Frame() const { return *reinterpret_cast<const SpriteFrame*>(words.data()); }
    std::vector<uint16_t> words;
};

constexpr PolygonCorners WHOLE_TEXTURE = {{{0, 0, 0, 0}, {8, 0, 8, 0}, {0, 8, 0, 8}}};
} // namespace

TEST(Polygon, TrianglesThatShareEdgesCoverEachPixelOnce)
{
    std::mt19937 random(1);
    for (int round = 0; round < 200; round++)
    {
        const PolygonVertex middle{static_cast<int>(random() % 39 + 1), static_cast<int>(random() % 29 + 1)};
        // Five triangles fan out from a point strictly inside the area. The second border point
        // slides along the top edge; at 0 or 40 it meets a corner, and one triangle has no area.
        const PolygonVertex border[] = {
            {0, 0}, {static_cast<int>(random() % 41), 0}, {40, 0}, {40, 30}, {0, 30}};
        std::vector<int> covered(40 * 30);
        for (size_t i = 0; i < std::size(border); i++)
        {
            // A fresh canvas per triangle lets the ones add up: a 0 in covered is a gap, a 2 an
            // overlap.
            Canvas canvas(40, 30);
            FillFlatPolygon(canvas.view, {border[i], border[(i + 1) % std::size(border)], middle}, 1);
            for (size_t pixel = 0; pixel < covered.size(); pixel++)
                covered[pixel] += canvas.pixels[pixel];
        }
        ASSERT_THAT(covered, testing::Each(1)) << middle.x << ' ' << middle.y;
    }
}

// Whatever lies outside, in the target or on the texture, changes nothing of what is seen.
TEST(Polygon, ShowsTheSameInASmallTarget)
{
    const Texture texture(64, 32);
    std::mt19937 random(2);
    const auto upTo = [&](int limit) { return static_cast<int>(random() % (limit + 1)); };
    for (int round = 0; round < 500; round++)
    {
        PolygonCorners corners;
        // u runs from -8 to 72 and v from -8 to 40, past both ends of the texture.
        for (PolygonVertex& corner : corners)
            corner = {upTo(200), upTo(200), upTo(80) - 8, upTo(48) - 8};
        const auto paint = static_cast<TexturePaint>(upTo(2));

        Canvas whole(200, 200), window(60, 50);
        FillTexturedPolygon(whole.view, corners, texture.Frame(), paint);
        for (PolygonVertex& corner : corners)
            corner = {corner.x - 70, corner.y - 75, corner.u, corner.v};
        FillTexturedPolygon(window.view, corners, texture.Frame(), paint);
        for (int y = 0; y < 50; y++)
            for (int x = 0; x < 60; x++)
                ASSERT_EQ(*window.view.At(x, y), *whole.view.At(x + 70, y + 75)) << round;
    }
}

TEST(Polygon, PaintsTexelsAsAskedFor)
{
    ReadPixelFormat();
    Texture texture(8, 8);
    texture.words[2] = TRANSPARENT_PIXEL;
    texture.words[3] = 0xFFFF;
    const struct
    {
        TexturePaint paint;
        uint16_t first, second;
    } cases[] = {{TexturePaint::Plain, TRANSPARENT_PIXEL, 0xFFFF}, {TexturePaint::Keyed, 5, 0xFFFF},
        {TexturePaint::Lit, 0xF3FE, 0xF7DE}};
    for (const auto& expected : cases)
    {
        Canvas canvas(8, 8);
        // The 5 tells a skipped texel from a painted one: Keyed leaves it standing, Plain and Lit
        // write over it.
        canvas.pixels[0] = 5;
        FillTexturedPolygon(canvas.view, WHOLE_TEXTURE, texture.Frame(), expected.paint);
        EXPECT_EQ(canvas.pixels[0], expected.first);
        EXPECT_EQ(canvas.pixels[1], expected.second);
    }
}

TEST(Polygon, LeavesOutBacksAndWhatHasNoArea)
{
    // In turn: corners in reverse order, two triangles squeezed to a line, and one that faces the
    // front and would cover the canvas, but whose doubled area, 4,000,000 * 2,000,000, is far
    // beyond 32 bits.
    const PolygonCorners cases[] = {{{{0, 0}, {0, 8}, {8, 0}}}, {{{0, 3}, {8, 3}, {4, 3}}},
        {{{0, 0}, {4, 4}, {8, 8}}}, {{{-2000000, 0}, {2000000, 0}, {0, 2000000}}}};
    const Texture texture(8, 8), narrow(7, 8);
    Canvas canvas(8, 8);
    for (const PolygonCorners& corners : cases)
    {
        FillFlatPolygon(canvas.view, corners, 1);
        FillTexturedPolygon(canvas.view, corners, texture.Frame(), TexturePaint::Plain);
    }
    FillTexturedPolygon(canvas.view, WHOLE_TEXTURE, narrow.Frame(), TexturePaint::Plain);
    EXPECT_THAT(canvas.pixels, testing::Each(0));
}
