/*
 * Keeps passes of the game at their least length and runs the registered pump steps while it
 * waits. Both waits go through PumpEvents, which also presents the last picture again when no pass
 * has ended for a while.
 */
#include "services/Pacing.h"

#include "platform/Clock.h"
#include "platform/Window.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <vector>

namespace
{

constexpr uint32_t WAIT_STEP = 5;
// A game that presents its own pictures is never slower than this.
constexpr uint32_t PICTURE_MILLISECONDS = 100;

std::vector<PumpStep> g_PumpSteps;
uint32_t g_nPassStamp = 0;
uint32_t g_nPictureStamp = 0;
uint32_t g_nRateStamp = 0;
uint32_t g_nPassRate = 0;

void MeasurePassRate()
{
    const uint32_t now = Platform::Milliseconds();
    if (g_nRateStamp != 0)
    {
        // Counts the time since the last stamp as eight passes and rounds to passes per second:
        // 400 ms give (200 + 8000) / 400 = 20. The lower limit of 1 prevents a division by zero.
        const uint32_t time = std::max(now - g_nRateStamp, 1u);
        g_nPassRate = (time / 2 + 8000) / time;
    }
    g_nRateStamp = now;
}

} // namespace

void WaitForNextPass()
{
    if (g_nTickCounter % 8 == 0)
        MeasurePassRate();

    while (true)
    {
        // Pumps at least once, even when the pass is already late.
        PumpEvents();
        if (Platform::QuitRequested())
            return;
        // The unsigned difference stays right when the millisecond count wraps.
        const uint32_t gone = Platform::Milliseconds() - g_nPassStamp;
        if (gone >= PASS_MILLISECONDS)
            break;
        Platform::Sleep(std::min(PASS_MILLISECONDS - gone, WAIT_STEP));
    }
    g_nPassStamp = Platform::Milliseconds();
    g_nPictureStamp = g_nPassStamp;
}

void WaitPumping(uint32_t milliseconds)
{
    constexpr uint32_t STEP = 10;
    // The pass stamp is left alone, so time spent here counts towards the next pass.
    const uint32_t start = Platform::Milliseconds();
    while (!Platform::QuitRequested() && Platform::Milliseconds() - start < milliseconds)
    {
        PumpEvents();
        Platform::Sleep(STEP);
    }
}

void CountPass(bool replayPaused)
{
    if (g_nGameState != STATE_INGAME_MENU && !replayPaused)
        g_nTickCounter++;
}

uint32_t GetPassRate()
{
    return g_nPassRate;
}

void AddPumpStep(PumpStep step)
{
    g_PumpSteps.push_back(step);
}

void RemovePumpStep(PumpStep step)
{
    std::erase(g_PumpSteps, step);
}

void PumpEvents()
{
    // By index: a step may add or remove steps.
    for (size_t i = 0; i < g_PumpSteps.size(); i++)
        g_PumpSteps[i]();

    if (Platform::Milliseconds() - g_nPictureStamp >= PICTURE_MILLISECONDS)
    {
        g_nPictureStamp = Platform::Milliseconds();
        Platform::PresentAgain();
    }
}
