/*
 * Draws one screen with fonts, sprites, lines, map tiles and clipped pictures, and checks chosen
 * pixels after each group. Everything lands on the same back buffer over one ground colour, so the
 * groups need places of their own, and a pixel that still has the ground colour counts as
 * untouched. Later steps use what earlier ones drew: the darkening falls on a disc, and the zoom
 * copies the first line of text. The finished picture is then flipped, saved as a screenshot and
 * kept.
 */
#include "Picture.h"
#include "display/Bitmap.h"
#include "display/Drawing2D.h"
#include "display/Font.h"
#include "display/FrameBlits.h"
#include "display/Screenshot.h"
#include "display/blit/SurfaceGeometry.h"
#include "platform/Window.h"
#include "support/DisplayFixture.h"
#include "support/Showcase.h"

#include <algorithm>
#include <filesystem>

namespace
{

class TestCard : public DisplayFixture
{
protected:
    // A disc whose corners are transparent, loaded as the game loads its pictures.
    FramePtr Disc(const char* name, uint16_t colour, bool runLength, uint16_t outside = TRANSPARENT_PIXEL)
    {
        Picture disc(32, 32);
        // The radius is a little over 14, so the disc stays clear of the box's corners, and pixel
        // (16, 16) is its centre.
        for (int y = 0; y < 32; y++)
            for (int x = 0; x < 32; x++)
                disc.Set(x, y, (x - 16) * (x - 16) + (y - 16) * (y - 16) < 200 ? colour : outside);
        const auto bytes = disc.ToFile(runLength);
        PutFile(std::string("data/") + name, bytes);
        return LoadImageFile(name);
    }
    static uint16_t At(int x, int y) { return *BackBuffer().At(x, y); }
};

constexpr uint16_t GROUND = Picture::Colour(56, 64, 72);
constexpr uint16_t RED = Picture::Colour(200, 40, 24);

} // namespace

// One picture with every kind of drawing.
TEST_F(TestCard, ShowsEveryKindOfDrawing)
{
    FillRect16(0, 0, 640, 480, GROUND);
    MountSamplePictures(AddFonts);

    const char* const plainFonts[] = {"verdana10pt", "verdana12pt", "verdana20pt"};
    const char* const colourFonts[] = {"bookantiqua15pt", "bookahilite15pt", "bookanthilite15pt",
        "bookantiqua20pt", "10ptveroutline", "10ptverhilite"};
    int y = 8;
    // Draws a line, counts the pixels that differ from the ground and moves y down by the font's
    // height, so each font gets a line to itself. It has to run on fresh ground, or old ink would
    // be counted.
    const auto show = [&](const CFont& font, int red, int green, int blue)
    {
        const std::string_view text = "Squad 4 holds the sewer; \"brood\" at 12:07! M\xFCller: 80% _ok_";
        font.DrawTextFromTop(8, y, text, red, green, blue, BackBuffer());
        const PixelView line = BackBuffer().Part(8, y, font.GetTextWidth(text), font.m_nHeight);
        int inked = 0;
        for (int row = 0; row < line.height; row++)
            inked += static_cast<int>(std::count_if(
                line.At(0, row), line.At(line.width, row), [](uint16_t p) { return p != GROUND; }));
        EXPECT_GT(inked, 500);
        y += font.m_nHeight + 4;
    };
    for (const char* name : plainFonts)
        show(CFont(std::string("data\\graphics\\16-bit\\fonts\\") + name + ".spr"), 160, 220, 255);
    for (const char* name : colourFonts)
    {
        const CColourFont font(std::string("data\\graphics\\16-bit\\fonts\\") + name + ".spr");
        show(font, 255, 255, 255);
        // 255, 0, 255 is the colour of the transparent key, and the text must leave ink in it all
        // the same.
        if (std::string_view(name) == "10ptveroutline")
            show(font, 255, 0, 255);
    }

    // Keyed, run-length, opaque, half and half, lightened, lightened with a mask
    const FramePtr disc = Disc("disc.spr", RED, false);
    const FramePtr packedDisc = Disc("packed.spr", RED, true);
    // Lightening has no key here; black outside the disc adds nothing and so leaves the ground
    // alone.
    const FramePtr light = Disc("light.spr", RED, false, 0);
    ASSERT_TRUE(disc && packedDisc && light);
    EXPECT_TRUE(BlitFrameToBackBuffer(10, 300, disc.get()));
    EXPECT_TRUE(BlitFrameToBackBuffer(50, 300, packedDisc.get()));
    EXPECT_TRUE(BlitFrameToBackBuffer(90, 300, disc.get(), true));
    {
        // The lock lasts only for this block. The final argument is what remains of a screen row
        // after 32 pixels of two bytes, which leads to the start of the next row.
        const SurfaceLock screen;
        g_BlitterTable.BlitSpriteTrans2BPP(disc->Pixels(), 32, 32, 0, screen.At(130, 300), screen.pitch - 64);
    }
    BlitLighten16(170, 300, light.get());
    EXPECT_TRUE(BlitLightenEx(210, 300, light.get(), 0xF800));
    // Each x is a disc's left edge, so this pixel lies in its corner. Only the opaque copy at 90
    // writes the key colour itself.
    for (const int x : {10, 50, 90, 130, 170, 210})
        EXPECT_EQ(At(x, 300), x == 90 ? TRANSPARENT_PIXEL : GROUND) << x;
    for (const int x : {10, 50, 90})
        EXPECT_EQ(At(x + 16, 316), RED) << x;
    // 0xF7DE clears the lowest bit of each channel, so that halving by a shift moves no bit into
    // the channel beside it.
    EXPECT_EQ(At(130 + 16, 316), ((GROUND & 0xF7DE) >> 1) + ((RED & 0xF7DE) >> 1));
    // Each channel keeps the brighter value: red comes from the disc, green and blue from the
    // ground.
    EXPECT_EQ(At(170 + 16, 316), (RED & 0xF800) | (GROUND & 0x07FF));
    // The mask holds for the ground as well, so under the disc its green and blue are gone.
    EXPECT_EQ(At(210 + 16, 316), RED & 0xF800);

    // Darkened and filled; half of the disc lies in the dark
    DarkenRect16(26, 295, 60, 20);
    // 0xE79C clears the two lowest bits of each channel before the shift, which leaves a quarter
    // of the brightness.
    EXPECT_EQ(At(30, 296), (GROUND & 0xE79C) >> 2);
    EXPECT_EQ(At(30, 310), (RED & 0xE79C) >> 2);
    EXPECT_EQ(At(25, 296), GROUND);

    // Lines, a circle and a magnified piece of the first line of text
    g_lpDirectDraw->DrawLine(260, 300, 330, 330, 255, 255, 255);
    g_lpDirectDraw->DrawLine(260, 310, 330, 340, 255, 255, 0, {.period = 3});
    DrawCircle16(370, 318, 18, RED);
    BlitZoom2x32(420, 290, BackBuffer().Part(8, 8, 32, 32));
    EXPECT_EQ(At(260, 300), 0xFFFF);
    // The dotted line leaves out its first pixel and draws the third.
    EXPECT_EQ(At(260, 310), GROUND);
    EXPECT_EQ(At(262, 311), 0xFFE0);
    EXPECT_EQ(At(388, 318), RED);

    // Half-diamonds of the map: on the map's picture first, then seen through the camera
    const auto playfield = MakeArenaArray<uint16_t>(PLAYFIELD_WIDTH * PLAYFIELD_DEPTH);
    std::fill_n(playfield.get(), PLAYFIELD_WIDTH * PLAYFIELD_DEPTH, GROUND);
    std::array<uint16_t, 128> stone;
    stone.fill(Picture::Colour(128, 120, 96));
    const LightFactors unlit = {8, 8, 8, 8, 8, 8, 8, 8, 8};
    const LightFactors firelight = {14, 9, 5, 12, 8, 4, 10, 7, 4};
    for (int i = 0; i < 8; i++)
    {
        // Tiles lie 16 pixels apart, and every second one 8 rows lower, so the diamonds interlock.
        // The right half starts 16 pixels after the left.
        uint16_t* const place = playfield.get() + (i % 2 * 8 + 100) * PLAYFIELD_WIDTH + 200 + i * 16;
        g_BlitterTable.BlitRGBMixLeftTriangle2BPP(stone.data(), place, i < 4 ? unlit : firelight);
        g_BlitterTable.BlitRightTriangle2BPP(stone.data(), place + 16);
    }
    const CBitmap map(PixelView{playfield.get(), PLAYFIELD_WIDTH, PLAYFIELD_DEPTH, PLAYFIELD_PITCH});
    map.BlitToBackBuffer(190, 95, 10, 360, 180, 40);
    // Screen (30, 372) shows map point (210, 107), which is 10 right and 7 down from the first
    // tile's corner and so on the stone. Screen (21, 366) is only one pixel in from that corner
    // and lies outside the diamond.
    EXPECT_EQ(At(10 + 20, 360 + 12), stone[0]);
    EXPECT_EQ(At(10 + 11, 360 + 6), GROUND);

    // What leaves the screen is cut, not wrapped
    BlitFrameToBackBuffer(-16, 440, disc.get());
    BlitFrameToBackBuffer(624, 440, packedDisc.get());
    // The left disc's centre column falls on x = 0, and column 15 of the right one on x = 639.
    EXPECT_EQ(At(0, 456), RED);
    EXPECT_EQ(At(639, 456), RED);
    EXPECT_EQ(At(17, 456), GROUND);

    g_lpDirectDraw->FlipSurface();
    EXPECT_EQ(Platform::LastPicture().pixels[456 * 640], RED);
    EXPECT_TRUE(PrintScreen(BackBuffer()));
    EXPECT_TRUE(std::filesystem::exists(m_Folder / "player/Screenshot0.tga"));
    KeepPicture("test card", BackBuffer());
}
