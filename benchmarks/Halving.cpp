/*
 * Times HalvePicture against a loop that averages the channels of each 2 x 2 block, both on the
 * same made-up picture of 300 x 238 pixels.
 */
#include "display/Halving.h"

#include <benchmark/benchmark.h>

#include <vector>

// The picture of a camera window at half its size. The other way takes every pixel apart into its channels.
namespace
{

constexpr int WIDTH = 150;
constexpr int HEIGHT = 119;

void HalveTextbook(const PixelView& source, const PixelView& target)
{
    for (int y = 0; y < target.height; y++)
        for (int x = 0; x < target.width; x++)
        {
            // Sums of four are divided with the rest dropped: reds 31, 31, 31 and 30 make 123 and
            // give 30.
            int red = 0, green = 0, blue = 0;
            for (int i = 0; i < 4; i++)
            {
                // i runs through the block row by row: 0 and 1 above, 2 and 3 below.
                const uint16_t pixel = *source.At(2 * x + i % 2, 2 * y + i / 2);
                red += pixel >> 11;
                green += pixel >> 5 & 63;
                blue += pixel & 31;
            }
            *target.At(x, y) = static_cast<uint16_t>(red / 4 << 11 | green / 4 << 5 | blue / 4);
        }
}

template <void (*halve)(const PixelView&, const PixelView&)> void Halve(benchmark::State& state)
{
    std::vector<uint16_t> picture(4 * WIDTH * HEIGHT), half(WIDTH * HEIGHT);
    for (size_t i = 0; i < picture.size(); i++)
        picture[i] = static_cast<uint16_t>(i * 577);
    for (auto _ : state)
    {
        // The last number is the pitch in bytes, two for a pixel.
        halve({picture.data(), 2 * WIDTH, 2 * HEIGHT, 4 * WIDTH}, {half.data(), WIDTH, HEIGHT, 2 * WIDTH});
        benchmark::DoNotOptimize(half.data());
        benchmark::ClobberMemory();
    }
}

BENCHMARK(Halve<HalvePicture>)->Name("Halving/ours");
BENCHMARK(Halve<HalveTextbook>)->Name("Halving/textbook");

} // namespace
