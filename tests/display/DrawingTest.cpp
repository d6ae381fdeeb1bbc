/*
 * Checks the drawing routines pixel by pixel against results worked out independently in the
 * tests. Random frames are built in a plain and a run-length form of the same picture, so both can
 * be held against one expected screen. Other tests draw into a small view inside a larger buffer
 * to catch stray writes, or compare blends and lines with listed values. The clip rectangle and
 * the drawing flag are shared state, set before the calls they affect.
 */
#include "display/Drawing2D.h"
#include "display/Font.h"
#include "display/FrameBlits.h"
#include "services/GameFlags.h"
#include "services/Random.h"
#include "support/DisplayFixture.h"

#include <algorithm>
#include <vector>

namespace
{

constexpr int WIDTH = 13;
constexpr int HEIGHT = 9;

class DrawingTest : public DisplayFixture
{
protected:
    // One random picture in both forms that frames have.
    struct Frames
    {
        std::vector<uint16_t> plain = {WIDTH, HEIGHT};
        // A negative width marks the packed form: 65536 - 13 is 65523, which reads as -13 in a
        // signed 16-bit word.
        std::vector<uint16_t> packed = {65536 - WIDTH, HEIGHT};
    };
    static Frames RandomFrames()
    {
        Frames frames;
        for (int y = 0; y < HEIGHT; y++)
        {
            const size_t count = frames.packed.size();
            // Each packed row starts with its length in words, unknown until the row is done, so a
            // zero holds the place and is overwritten after the loop.
            frames.packed.push_back(0);
            for (int x = 0; x < WIDTH;)
            {
                // A run is 0 to 4 pixels, cut to what is left of the row. A run of 0 still writes
                // its count word and moves nothing on, so readers must cope with empty runs.
                const int run = std::min(CosmeticRand() % 5, WIDTH - x);
                const bool clear = CosmeticRand() % 2;
                // Clear runs store a negative count and no pixels; the others store a positive
                // count followed by their pixels. Three clear and two solid pixels become -3, 2,
                // p, p, and the row length in front of them is 4.
                frames.packed.push_back(static_cast<uint16_t>(clear ? -run : run));
                for (int i = 0; i < run; i++)
                {
                    // Doubling and adding one makes each solid pixel odd, so it is never 0.
                    const auto pixel =
                        clear ? TRANSPARENT_PIXEL : static_cast<uint16_t>(CosmeticRand() * 2 + 1);
                    frames.plain.push_back(pixel);
                    if (!clear)
                        frames.packed.push_back(pixel);
                }
                x += run;
            }
            frames.packed[count] = static_cast<uint16_t>(frames.packed.size() - count - 1);
        }
        return frames;
    }
    // Only reinterprets the words, without copying. The vector must outlive the pointer and must
    // not grow while it is in use.
    static SpriteFrame* Frame(std::vector<uint16_t>& words)
    {
        return reinterpret_cast<SpriteFrame*>(words.data());
    }
};

} // namespace

TEST_F(DrawingTest, TheClipRectangleTakesCornersInAnyOrder)
{
    // The corners are sorted and then limited to the 640 by 480 screen: 700 and -5 become right
    // 639 and left 0. All four edges are inclusive.
    SetClipRect(700, 500, -5, 10, true);
    const ClipRect clip = GetClipRect();
    EXPECT_EQ(clip.left, 0);
    EXPECT_EQ(clip.right, 639);
    EXPECT_EQ(clip.top, 10);
    EXPECT_EQ(clip.bottom, 479);
}

TEST_F(DrawingTest, FramesAreCutAtTheClipRectangle)
{
    const ClipRect clip = {600, 440, 630, 470};
    SetClipRect(clip.left, clip.top, clip.right, clip.bottom);
    for (int round = 0; round < 120; round++)
    {
        Frames frames = RandomFrames();
        // Gives x from 585 to 634 against a clip of 600 to 630, so the 13 pixel wide frame falls
        // outside on either side, across an edge or wholly within. The rows are spread the same
        // way.
        const int x = clip.left - WIDTH - 2 + CosmeticRand() % 50;
        const int y = clip.top - HEIGHT - 2 + CosmeticRand() % 50;
        // Rounds take turns: plain with transparency, plain and opaque, then packed with
        // transparency.
        const bool opaque = round % 3 == 1;
        const bool packed = round % 3 == 2;

        m_Display.ClearSurface(BACK_BUFFER, 7);
        auto expected = ScreenPixels();
        bool inside = false;
        for (int row = 0; row < HEIGHT; row++)
            for (int column = 0; column < WIDTH; column++)
            {
                const int atX = x + column;
                const int atY = y + row;
                if (atX < clip.left || atX > clip.right || atY < clip.top || atY > clip.bottom)
                    continue;
                // Set before transparency is looked at, because the blit reports whether the frame
                // overlaps the clip rectangle, not whether a pixel changed.
                inside = true;
                const uint16_t pixel = frames.plain[2 + row * WIDTH + column];
                if (opaque || pixel != TRANSPARENT_PIXEL)
                    expected[atY * 640 + atX] = pixel;
            }
        EXPECT_EQ(BlitFrameToBackBuffer(x, y, Frame(packed ? frames.packed : frames.plain), opaque), inside);
        ASSERT_EQ(ScreenPixels(), expected) << x << ' ' << y << " round " << round;
    }
}

TEST_F(DrawingTest, NothingIsDrawnWhileDrawingIsSuppressed)
{
    Frames frames = RandomFrames();
    const auto before = ScreenPixels();
    g_bSuppressDrawing = true;
    EXPECT_FALSE(BlitFrameToBackBuffer(50, 50, Frame(frames.plain), true));
    EXPECT_FALSE(BlitLightenEx(50, 50, Frame(frames.plain), 0xFFFF));
    FillRect16(0, 0, 100, 100, 9);
    g_bSuppressDrawing = false;
    EXPECT_EQ(ScreenPixels(), before);
    // The flag is off again here, so this refusal comes from the packed form alone.
    EXPECT_FALSE(BlitLightenEx(50, 50, Frame(frames.packed), 0xFFFF)) << "run-length frames can't lighten";
}

// Every operation draws at random places on a small view in the middle of a buffer whose rest must stay.
TEST_F(DrawingTest, EverythingKeepsToItsTarget)
{
    MountSamplePictures(AddFonts);
    const CFont font("data/graphics/16-bit/fonts/verdana20pt.spr");
    const CColourFont outlined("data/graphics/16-bit/fonts/10ptveroutline.spr");
    Frames frames = RandomFrames();
    const SpriteFrame* const frame = Frame(frames.plain);

    constexpr uint16_t UNTOUCHED = 0x1234;
    std::vector<uint16_t> buffer(64 * 48, UNTOUCHED);
    // The pitch is in bytes: 64 pixels of two bytes make 128. The view covers columns 20 to 43 and
    // rows 16 to 31, the same bounds that isInside tests.
    const PixelView target = PixelView{buffer.data(), 64, 48, 128}.Part(20, 16, 24, 16);
    const auto isInside = [](size_t i) { return i % 64 >= 20 && i % 64 < 44 && i / 64 >= 16 && i / 64 < 32; };
    for (int round = 0; round < 600; round++)
    {
        // Offsets run from -40 to 39 and from -30 to 29 relative to a 24 by 16 view, so many
        // shapes cross its edges or miss it. The rectangle heights can even be negative, down to
        // -5.
        const int x = CosmeticRand() % 80 - 40;
        const int y = CosmeticRand() % 60 - 30;
        FillRect16(x, y, CosmeticRand() % 50, CosmeticRand() % 50 - 5, 1, target);
        DarkenRect16(x, y, CosmeticRand() % 50, CosmeticRand() % 50, target);
        PutPixel16(x, y, 2, target);
        DrawCircle16(x, y, CosmeticRand() % 30, 3, target);
        BlitZoom2x32(x, y, ViewOf(Frame(frames.plain)), target);
        BlitLighten16(x, y, frame, target);
        BlitLightenMasked16(x, y, frame, 0xFFFF, target);
        BlitLightenEx(x, y, frame, 0xFFFF, target);
        // The clip passed here is far larger than the view, so the view itself has to limit the
        // blit.
        BlitFrameToBuffer(x, y, frame, {-100, -100, 100, 100}, target);
        font.DrawText(x, y, "W\r\xC4g", 255, 0, 0, target);
        outlined.DrawText(x, y, "W\r\xC4g", 255, 0, 255, target);
    }
    for (size_t i = 0; i < buffer.size(); i++)
        ASSERT_TRUE(isInside(i) || buffer[i] == UNTOUCHED) << i;
    // Guards against passing because nothing was drawn at all.
    EXPECT_NE(*target.At(5, 5), UNTOUCHED);
}

TEST_F(DrawingTest, LighteningKeepsTheBlueUnderAStrongerGreen)
{
    const struct
    {
        uint16_t under, over, lighter, masked;
    } cases[] = {
        {0x1234, 0, 0x1234, 0x1234},      // black is left out
        {0x1234, 0xFFFF, 0xFFFF, 0xFBFF}, // the masked form halves green and blue
        {0x07E0, 0x001F, 0x07E0, 0x07E0},
        {0x8005, 0x2043, 0x8045, 0x8025},
    };
    // Pixels hold 5 bits of red, 6 of green and 5 of blue. In the last case 16, 0, 5 under 4, 2, 3
    // gives 16, 2, 5. The third case shows this is no plain maximum: full green stays without the
    // blue laid over it. The masked form acts as if green and blue were shifted together, 0x7FF
    // becoming 0x3FF.
    for (const auto& [under, over, lighter, masked] : cases)
    {
        std::vector<uint16_t> frame = {1, 1, over};
        FillRect16(5, 5, 1, 1, under);
        BlitLighten16(5, 5, Frame(frame));
        EXPECT_EQ(*BackBuffer().At(5, 5), lighter) << under;
        // The first blend changed the pixel, so it is put back before the second.
        FillRect16(5, 5, 1, 1, under);
        BlitLightenMasked16(5, 5, Frame(frame), 0xFFFF);
        EXPECT_EQ(*BackBuffer().At(5, 5), masked) << under;
    }
}

TEST_F(DrawingTest, LinesLeaveOutTheirFarEndAndCountTheirDots)
{
    using Points = std::vector<std::pair<int, int>>;
    // Collects lit pixels row by row, so the points come in reading order, not drawing order: the
    // line from (4, 4) to (0, 2) lists (1, 2) first.
    const auto draw = [&](int x1, int y1, int x2, int y2, const LineStyle& style = {})
    {
        m_Display.ClearSurface(BACK_BUFFER);
        m_Display.DrawLine(x1, y1, x2, y2, 255, 255, 255, style);
        Points points;
        for (int y = 0; y < 480; y++)
            for (int x = 0; x < 640; x++)
                if (*BackBuffer().At(x, y))
                    points.emplace_back(x, y);
        return points;
    };
    EXPECT_EQ(draw(5, 5, 5, 5), Points{});
    EXPECT_EQ(draw(0, 0, 3, 0), (Points{{0, 0}, {1, 0}, {2, 0}}));
    EXPECT_EQ(draw(4, 4, 0, 2), (Points{{1, 2}, {2, 3}, {3, 3}, {4, 4}}));
    // With a period of 3 only each third pixel is lit, counted from the start: columns 2 and 5.
    EXPECT_EQ(draw(0, 0, 7, 0, {.period = 3}), (Points{{2, 0}, {5, 0}}));
    // Starting this far to the left drops the whole line, even the part that would cross the
    // screen.
    EXPECT_EQ(draw(-641, 0, 9, 0), Points{});
    // Playfield positions have the scroll subtracted, so 2500 - 2499 puts the first dot in column
    // 1.
    EXPECT_EQ(draw(2500, 2000, 2503, 2000, {.playfield = true, .scrollX = 2499, .scrollY = 1999}),
        (Points{{1, 1}, {2, 1}, {3, 1}}));
    EXPECT_EQ(draw(2557, 9, 2560, 9, {.playfield = true, .scrollX = 2500}), Points{});

    m_Display.m_nMarchingPhase = 2;
    // Phase 2 puts the first dot on the second pixel, and the next follows eight further on.
    EXPECT_EQ(draw(0, 0, 12, 0, {.period = MARCHING_PERIOD}), (Points{{1, 0}, {9, 0}}));
    SetClipRect(2, 0, 3, 5);
    EXPECT_EQ(draw(0, 0, 9, 0, {.clip = true}), (Points{{2, 0}, {3, 0}}));
    // Column 4 lies just outside the inclusive clip of 2 to 3, so single pixels are held back by
    // it as well.
    PutPixel16(4, 0, 5);
    EXPECT_EQ(*BackBuffer().At(4, 0), 0);
}
