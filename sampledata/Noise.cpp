/*
 * Makes repeatable noise by giving each whole-numbered corner of a grid a hashed value and
 * blending the four corners around a point. Nothing is stored, so the same place and seed give the
 * same value in any order of calls. CloudNoise adds up layers of SmoothNoise, which takes its
 * corners from CornerValue. WrappedNoise blends in the same way, but takes its corners from
 * PlaceNoise, so the two don't match for the same seed.
 */
#include "Noise.h"

#include <cmath>

namespace
{

float CornerValue(int x, int y, uint32_t seed)
{
    // Unsigned sums wrap around by rule, so negative corners are as good as positive ones.
    uint32_t hash =
        static_cast<uint32_t>(x) * 374761393u + static_cast<uint32_t>(y) * 668265263u + seed * 97u;
    hash = (hash ^ hash >> 13) * 1274126177u;
    hash = (hash ^ hash >> 16) * 2246822519u;
    // The lowest 16 bits become 0 to 1, both ends included.
    return static_cast<float>((hash ^ hash >> 15) & 0xFFFF) / 65535.0f;
}

} // namespace

float SmoothNoise(float x, float y, uint32_t seed)
{
    const float left = std::floor(x);
    const float top = std::floor(y);
    // Flat at both ends, so that no crease shows where two cells meet: 0 stays 0, 0.25 becomes
    // 0.156, 0.5 stays 0.5.
    const auto ease = [](float t) { return t * t * (3 - 2 * t); };
    const float across = ease(x - left);
    const float down = ease(y - top);
    const auto row = [&](int cornerY)
    {
        const auto cornerX = static_cast<int>(left);
        const float start = CornerValue(cornerX, cornerY, seed);
        return start + (CornerValue(cornerX + 1, cornerY, seed) - start) * across;
    };
    const float upper = row(static_cast<int>(top));
    return upper + (row(static_cast<int>(top) + 1) - upper) * down;
}

float CloudNoise(float x, float y, int octaves, uint32_t seed)
{
    float sum = 0;
    float weight = 0.5f;
    float total = 0;
    for (int i = 0; i < octaves; i++)
    {
        // A seed of its own for each octave keeps the layers from being copies of each other.
        sum += SmoothNoise(x, y, seed + static_cast<uint32_t>(i)) * weight;
        total += weight;
        weight /= 2;
        // A turn between the octaves hides the grid.
        const float turned = 1.6f * x - 1.2f * y;
        // Turns by about 37 degrees and doubles the scale: (1, 0) becomes (1.6, 1.2), which is 2
        // long. It still needs the old x, hence the detour through turned.
        y = 1.2f * x + 1.6f * y;
        x = turned;
    }
    // Brings the sum back to 0 to 1: three octaves weigh 0.5 + 0.25 + 0.125 = 0.875. There has to
    // be at least one octave, or this divides zero by zero.
    return sum / total;
}

float WrappedNoise(float x, float y, int period, uint32_t seed)
{
    const int left = static_cast<int>(std::floor(x));
    const int top = static_cast<int>(std::floor(y));
    // The remainder of a negative number is negative in C++, hence the second step: with a period
    // of 8, -1 becomes 7 and 8 becomes 0. So x = 7.5 blends corners 7 and 0, and the edges meet.
    // The period has to be above 0.
    const auto wrap = [period](int place) { return (place % period + period) % period; };
    const auto corner = [&](int stepX, int stepY)
    { return PlaceNoise(wrap(left + stepX), wrap(top + stepY), seed); };
    const auto ease = [](float t) { return t * t * (3 - 2 * t); };
    const float across = ease(x - std::floor(x));
    const float down = ease(y - std::floor(y));
    return std::lerp(
        std::lerp(corner(0, 0), corner(1, 0), across), std::lerp(corner(0, 1), corner(1, 1), across), down);
}
