/*
 * Keeps one bar in s_Bar and moves it from the event pump. StartLoadingBar registers AdvanceBar,
 * which turns elapsed time into percent and calls DrawBar; SetLoadingBarTarget only changes where
 * the bar is heading. The bar is drawn on the primary surface, so it shows without a flip.
 */
#include "display/LoadingBar.h"

#include "display/DirectDraw.h"
#include "display/FrameBlits.h"
#include "display/ImageFile.h"
#include "display/blit/BlitterTable.h"
#include "platform/Clock.h"
#include "services/GameFlags.h"
#include "services/Pacing.h"

#include <algorithm>

namespace
{

struct LoadingBar
{
    // True exactly while AdvanceBar is registered with the pump.
    bool running = false;
    FramePtr picture;
    int drawn = 0; // percent
    int target = 0;
    uint32_t step = 0; // milliseconds
    uint32_t lastStep = 0;
};
LoadingBar s_Bar;

void DrawBar()
{
    const PixelView bar = ViewOf(s_Bar.picture.get());
    if (!g_bApplicationActive || !g_lpDirectDraw || !bar.pixels)
        return;
    const SurfaceLock screen(PRIMARY_SURFACE);
    // The picture is uncovered from the left: at 37 percent, 148 of 400 pixels show. At 0 the
    // place is empty and nothing is drawn.
    const int width = bar.width * s_Bar.drawn / 100;
    const PixelView place = screen.width == 800 ? screen.Part(285, 513, width, bar.height)
                                                : screen.Part(228, 410, width, bar.height);
    if (place.pixels)
        g_BlitterTable.BlitSprite2BPP(bar.pixels, place.width, place.height, bar.pitch - 2 * place.width,
            place.pixels, place.pitch - 2 * place.width);
}

void AdvanceBar()
{
    const uint32_t now = Platform::Milliseconds();
    // Unsigned subtraction stays right when the clock wraps. With a step of 20, 50 milliseconds
    // make 2 steps and 10 are left over.
    const uint32_t steps = (now - s_Bar.lastStep) / s_Bar.step;
    if (steps == 0)
        return;
    s_Bar.lastStep += steps * s_Bar.step; // the rest counts for the next one
    // The limit of 100 covers the whole bar and keeps the cast within an int.
    const int way = static_cast<int>(std::min(steps, 100u));
    s_Bar.drawn += std::clamp(s_Bar.target - s_Bar.drawn, -way, way);
    DrawBar();
}

} // namespace

void ShowLoadingPicture(std::string_view path)
{
    const FramePtr picture = LoadImageFile(path, "SP2D");
    BlitFrameToBackBuffer(0, 0, picture.get(), true);
    g_lpDirectDraw->FlipSurface();
}

void StartLoadingBar(uint32_t stepMilliseconds)
{
    const bool wide = g_lpDirectDraw && g_lpDirectDraw->GetWidth() == 800;
    s_Bar.picture = LoadImageFile(wide ? "data\\graphics\\16-bit\\loading\\loadingbar2.spr"
                                       : "data\\graphics\\16-bit\\loading\\loadingbar.spr",
        "SP2D");
    // AdvanceBar divides by the step, so it must not be 0.
    s_Bar.step = std::max(stepMilliseconds, 1u);
    if (s_Bar.running)
        return;
    s_Bar.running = true;
    s_Bar.drawn = 0;
    s_Bar.target = 0;
    s_Bar.lastStep = Platform::Milliseconds();
    AddPumpStep(AdvanceBar);
}

void SetLoadingBarTarget(int percent)
{
    s_Bar.target = std::clamp(percent, 0, 100);
}

int GetLoadingBarProgress()
{
    return s_Bar.drawn;
}

void FinishLoadingBar()
{
    s_Bar.target = 100;
    s_Bar.drawn = 100;
    if (s_Bar.running)
        DrawBar();
}

void StopLoadingBar()
{
    // Only a running bar has a pump step to remove.
    if (s_Bar.running)
        RemovePumpStep(AdvanceBar);
    s_Bar.running = false;
    s_Bar.picture.reset();
    if (g_lpDirectDraw)
    {
        g_lpDirectDraw->ClearSurface(PRIMARY_SURFACE);
        g_lpDirectDraw->ClearSurface(BACK_BUFFER);
    }
}
