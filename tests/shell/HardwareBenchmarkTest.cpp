/*
 * Checks how many details are switched on for a machine's memory and clock rate, mostly right at
 * the borders between two steps.
 */
#include "shell/HardwareBenchmark.h"

#include <gtest/gtest.h>

TEST(HardwareBenchmark, DetailsSuitTheMachine)
{
    constexpr uint64_t MEGABYTE = 1 << 20;
    const auto count = [](const DetailOptions& details)
    {
        return details.translucent + details.dynamicLights + details.shadows + details.playfield +
               details.particles + details.explosionTrails + details.animatedLights;
    };
    struct Case
    {
        uint64_t memory;
        uint32_t megahertz;
        int details;
    };
    // With 32 megabytes even a fast machine gets none. The last row has more bytes than 32 bits
    // can count: cut to these, it would pass for one megabyte.
    for (const Case& test : {Case{32 * MEGABYTE, 4500, 0}, {64 * MEGABYTE, 194, 0}, {64 * MEGABYTE, 195, 2},
             {64 * MEGABYTE, 228, 3}, {64 * MEGABYTE, 266, 5}, {64 * MEGABYTE, 295, 7},
             {(4096 + 1) * MEGABYTE, 4500, 7}})
        EXPECT_EQ(count(ChooseDetails(test.memory, test.megahertz)), test.details) << test.megahertz;
}
