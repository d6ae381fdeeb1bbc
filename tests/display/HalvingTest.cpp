/*
 * Checks the halving of a 16-bit picture against a floating-point mean of each block of two by two
 * pixels, taken apart for red, green and blue.
 */
#include "display/Halving.h"

#include <gtest/gtest.h>

#include <array>
#include <vector>

TEST(HalvingTest, EachPixelIsTheMeanOfFourInEveryChannel)
{
    constexpr int WIDTH = 38, HEIGHT = 10;
    std::vector<uint16_t> picture(WIDTH * HEIGHT), half(WIDTH * HEIGHT / 4);
    // A fixed seed gives the same noise on every run, so a failure can be repeated.
    uint32_t random = 1;
    for (uint16_t& pixel : picture)
        pixel = static_cast<uint16_t>((random = random * 1664525 + 1013904223) >> 16);
    // The last number is the pitch in bytes: 38 pixels of two bytes make 76, and a half row of 19
    // makes 38.
    HalvePicture({picture.data(), WIDTH, HEIGHT, 2 * WIDTH}, {half.data(), WIDTH / 2, HEIGHT / 2, WIDTH});

    const auto channels = [](uint16_t pixel) {
        return std::array<int, 3>{pixel >> 11 & 31, pixel >> 5 & 63, pixel & 31};
    };
    double drift = 0;
    for (int y = 0; y < HEIGHT / 2; y++)
        for (int x = 0; x < WIDTH / 2; x++)
            for (int channel = 0; channel < 3; channel++)
            {
                double mean = 0;
                for (int i = 0; i < 4; i++)
                    mean += channels(picture[(2 * y + i / 2) * WIDTH + 2 * x + i % 2])[channel] / 4.0;
                const double made = channels(half[y * WIDTH / 2 + x])[channel];
                EXPECT_NEAR(made, mean, 0.8) << x << ' ' << y;
                drift += made - mean;
            }
    // Errors within 0.8 could still all lean one way; their average may not.
    EXPECT_NEAR(drift / (half.size() * 3), 0, 0.1) << "neither lighter nor darker on the whole";
}
