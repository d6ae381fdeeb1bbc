/*
 * Exercises the display through what reaches the screen, the disk or a caller: surfaces and modes,
 * the loading bar, screenshots, PCX palettes and the sprite cache. Pixels are written to the back
 * buffer or the primary surface and read again from the picture the platform showed last, so
 * drawing and showing are checked apart. Several tests build on the state left by their own
 * earlier steps, so the order of calls inside them matters.
 */
#include "Picture.h"
#include "display/ClipRect.h"
#include "display/LoadingBar.h"
#include "display/Palette.h"
#include "display/Screenshot.h"
#include "display/SpriteCache.h"
#include "display/blit/SurfaceGeometry.h"
#include "platform/Clock.h"
#include "platform/Files.h"
#include "platform/Window.h"
#include "services/GameFlags.h"
#include "services/Pacing.h"
#include "support/DisplayFixture.h"

namespace
{

class DeviceTest : public DisplayFixture
{
protected:
    void PutPicture(const std::string& path, const Picture& picture)
    {
        const auto bytes = picture.ToFile();
        PutFile("data/" + path, bytes);
    }
    // Reads the picture shown last, not the back buffer, so a pixel drawn there appears here only
    // after a flip or a copy.
    static uint16_t Shown(int x, int y)
    {
        const auto& picture = Platform::LastPicture();
        return picture.pixels.at(static_cast<size_t>(y) * picture.width + x);
    }
};

} // namespace

TEST_F(DeviceTest, ShowsTheBackBufferAndKeepsIt)
{
    *BackBuffer().At(3, 2) = 77;
    EXPECT_EQ(Shown(3, 2), 0);
    // The flag holds back FlipSurface but not CopyBackToPrimary, which is why the same 77 is still
    // missing after the first call and visible after the second.
    g_bSuppressDrawing = true;
    m_Display.FlipSurface();
    EXPECT_EQ(Shown(3, 2), 0);
    m_Display.CopyBackToPrimary();
    EXPECT_EQ(Shown(3, 2), 77);
    g_bSuppressDrawing = false;

    *BackBuffer().At(3, 2) = 78;
    m_Display.FlipSurface();
    EXPECT_EQ(Shown(3, 2), 78);
    // Showing is a copy, not an exchange of buffers: the back buffer still holds its pixel
    // afterwards.
    EXPECT_EQ(*BackBuffer().At(3, 2), 78);

    { // What is drawn on the primary surface needs no flip
        const SurfaceLock primary(PRIMARY_SURFACE);
        *primary.At(4, 2) = 79;
    }
    EXPECT_EQ(Shown(4, 2), 79);
    EXPECT_EQ(*BackBuffer().At(4, 2), 0);
}

TEST_F(DeviceTest, OnlyANewOrForcedModeStartsAfresh)
{
    SetClipRect(1, 2, 3, 4);
    *BackBuffer().At(0, 0) = 5;
    // Asking for the mode already set succeeds but keeps the clip rectangle and the pixels; the
    // forced call below resets both, giving an inclusive right edge of 639.
    EXPECT_TRUE(m_Display.SetMode(640, 480));
    EXPECT_EQ(GetClipRect().right, 3);
    EXPECT_EQ(*BackBuffer().At(0, 0), 5);
    EXPECT_TRUE(m_Display.SetMode(640, 480, true));
    EXPECT_EQ(GetClipRect().right, 639);
    EXPECT_EQ(*BackBuffer().At(0, 0), 0);
    EXPECT_TRUE(m_Display.SetMode(800, 600));
    EXPECT_EQ(GetClipRect().bottom, 599);
    EXPECT_EQ(Platform::LastPicture().width, 800);
}

// Locks nest. While they are held the pitch is 1280 bytes, 640 pixels of two bytes, and both give
// the same pixels. The 3072 set beforehand must be back once both have ended.
TEST_F(DeviceTest, AnInnerLockLeavesThePitchOfTheOuterWork)
{
    SetPrimarySurfacePitch(3072);
    {
        const SurfaceLock outer;
        const SurfaceLock inner;
        EXPECT_EQ(GetPrimarySurfacePitch(), 1280);
        EXPECT_EQ(inner.pixels, outer.pixels);
    }
    EXPECT_EQ(GetPrimarySurfacePitch(), 3072);
}

TEST_F(DeviceTest, TheLoadingBarGrowsWithTimeAndFillsWhenTheWorkIsDone)
{
    Picture bar(200, 8);
    std::fill(bar.pixels.begin(), bar.pixels.end(), 0x07E0);
    PutPicture("data/graphics/16-bit/loading/loadingbar.spr", bar);
    // Counts green pixels from column 228 along row 410, so the result is the visible length of
    // the bar.
    const auto length = []
    {
        int x = 228;
        while (Shown(x, 410) == 0x07E0)
            x++;
        return x - 228;
    };

    g_bApplicationActive = true;
    StartLoadingBar(30);
    SetLoadingBarTarget(50);
    Platform::Sleep(300);
    PumpEvents();
    // 300 slept at 30 a step makes 10 steps, and 10 percent of the 200 pixel picture is 20 pixels.
    // The far longer sleep that follows would pass 50, but progress stops at the target.
    EXPECT_EQ(GetLoadingBarProgress(), 10);
    EXPECT_EQ(length(), 20);
    Platform::Sleep(5000);
    PumpEvents();
    EXPECT_EQ(GetLoadingBarProgress(), 50);

    StartLoadingBar(30);
    EXPECT_EQ(GetLoadingBarProgress(), 50) << "a second start keeps the place";
    FinishLoadingBar();
    EXPECT_EQ(length(), 200);
    StopLoadingBar();
    EXPECT_EQ(length(), 0);

    m_Display.SetMode(800, 600); // for which there is no picture here
    StartLoadingBar(30);
    // After a stop the next start begins at 0, unlike the second start above, which met a running
    // bar. Progress is counted even without a picture to draw.
    EXPECT_EQ(GetLoadingBarProgress(), 0);
    FinishLoadingBar();
    EXPECT_EQ(GetLoadingBarProgress(), 100);
    StopLoadingBar();
}

TEST_F(DeviceTest, ScreenshotsTakeTheFirstFreeName)
{
    const PixelView view = BackBuffer().Part(0, 0, 2, 2);
    *view.At(0, 1) = 0xF800;
    ASSERT_TRUE(PrintScreen(view));
    ASSERT_TRUE(PrintScreen(view));
    ASSERT_TRUE(PrintScreen(view, "sewer 3"));
    // A name that tries to climb out of the folder falls back to the default one, so this shot
    // becomes Screenshot2. The named shot counts separately and starts at 0.
    ASSERT_TRUE(PrintScreen(view, "../../x"));
    for (const char* name : {"Screenshot0.tga", "Screenshot1.tga", "Screenshot2.tga", "sewer 3-0.tga"})
        EXPECT_TRUE(std::filesystem::exists(m_Folder / "player" / name)) << name;

    const std::vector<uint8_t> expected = {0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 2, 0, 2, 0, 24, 0, //
        0, 0, 248, 0, 0, 0, 0, 0, 0, 0, 0, 0};
    EXPECT_EQ(Platform::ReadFile("Screenshot0.tga"), expected);
}

TEST_F(DeviceTest, ReadsThePaletteAtTheEndOfAPcxFile)
{
    PaletteTriples palette{};
    EXPECT_FALSE(ReadPcxPalette("missing.pcx", palette));
    // One byte too few for a palette: the read fails and leaves the caller's triples as they were.
    PutFile("data/short.pcx", std::string(767, '\x0A'));
    EXPECT_FALSE(ReadPcxPalette("short.pcx", palette));
    EXPECT_EQ(palette, PaletteTriples{});
    // The last 768 bytes are the palette; a first entry of 'p' shows that the 200 filler bytes
    // before it were skipped.
    PutFile("data/good.pcx", '\x0A' + std::string(200, 'x') + std::string(768, 'p'));
    EXPECT_TRUE(ReadPcxPalette("good.pcx", palette));
    EXPECT_EQ(palette.front(), 'p');
    EXPECT_EQ(palette.back(), 'p');
}

TEST_F(DeviceTest, HoldersOfAPictureShareIt)
{
    PutPicture("a.spr", Picture(4, 4));
    PutPicture("b.spr", Picture(4, 4));
    CSpriteCache cache;
    const SharedFrame first = cache.Load("a.spr");
    // Names are matched without regard to case, so both calls give the same frame.
    EXPECT_EQ(cache.Load("A.SPR"), first);

    SharedFrame kept = cache.Load("b.spr", true);
    cache.FreeUnkept();
    EXPECT_EQ(first->Width(), 4) << "the holder's picture outlives the purge";
    // Because first still holds the old frame, its address can't be reused, and unequal pointers
    // prove a fresh load. The same goes for kept below.
    EXPECT_NE(cache.Load("a.spr"), first);
    // The frame survived the purge because it was loaded with true. Passing false now returns it
    // once more but withdraws that protection, so the next purge drops it.
    EXPECT_EQ(cache.Load("b.spr", false), kept);
    cache.FreeUnkept();
    EXPECT_NE(cache.Load("b.spr"), kept) << "the latest call decided";

    EXPECT_EQ(cache.Load("c.spr"), nullptr);
    PutPicture("c.spr", Picture(4, 4));
    EXPECT_EQ(cache.Load("c.spr"), nullptr) << "a missing file is looked for once";
    // The purge also forgets failed lookups, so the file written meanwhile is found at last.
    cache.FreeUnkept();
    EXPECT_NE(cache.Load("c.spr"), nullptr);
}
