/*
 * Picks the display details that suit a machine's memory and clock rate. The choice depends on its
 * two arguments alone; the run around it measures the machine, makes the result the current
 * options and stores it, and the stored values later tell whether a run is due.
 */
#include "shell/HardwareBenchmark.h"

#include "interface/Options.h"
#include "platform/Platform.h"
#include "platform/Settings.h"

namespace
{

constexpr uint64_t ENOUGH_MEMORY = 35651584;
constexpr uint32_t CLOCK_MARGIN = 5;
// There is one way to show a picture, and this is its number among the old settings.
constexpr uint32_t PRESENT_MODE = 1;

struct ClockStep
{
    uint32_t megahertz;
    bool DetailOptions::*detail;
};
constexpr ClockStep CLOCK_STEPS[] = {
    {200, &DetailOptions::animatedLights},
    {200, &DetailOptions::shadows},
    {233, &DetailOptions::particles},
    {266, &DetailOptions::explosionTrails},
    {266, &DetailOptions::playfield},
    {300, &DetailOptions::dynamicLights},
    {300, &DetailOptions::translucent},
};

} // namespace

DetailOptions ChooseDetails(uint64_t memory, uint32_t megahertz)
{
    DetailOptions details;
    details.halfSizeSprites = memory < ENOUGH_MEMORY;
    // The margin lets a processor pass that reports a little under its nominal rate: 196 MHz
    // reaches the 200 step, as 200 - 5 = 195, but not the 233 step, which needs 228. Half-size
    // sprites keep all of these off.
    for (const ClockStep& step : CLOCK_STEPS)
        details.*step.detail = !details.halfSizeSprites && step.megahertz - CLOCK_MARGIN <= megahertz;
    return details;
}

void RunHardwareBenchmark()
{
    const uint32_t megahertz = Platform::ProcessorMegahertz();
    g_DetailOptions = ChooseDetails(Platform::PhysicalMemory(), megahertz);
    SaveOptions();
    RegWriteDword("MemModel", g_DetailOptions.halfSizeSprites ? 0 : 1);
    RegWriteDword("CPUSpeed", megahertz);
    RegWriteDword("BestMode", PRESENT_MODE);
    RegWriteDword("RunBenchmark", 0);
}

bool IsHardwareBenchmarkDue()
{
    uint32_t value = 0;
    // For BestMode only its presence counts; the value read is ignored.
    return !RegReadDword("RunBenchmark", value) || value != 0 || !RegReadDword("BestMode", value);
}
