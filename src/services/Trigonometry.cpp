#include "services/Trigonometry.h"

#include <array>
#include <cstddef>
#include <cstdint>

// Sums and products alone, in a fixed order: the compiler may neither fuse nor reorder them, and IEEE
// arithmetic gives the same bits for them everywhere.

namespace
{

constexpr double QUARTER_TURN = GAME_PI / 2;

// A quarter turn in three parts. The first two have 33 bits, so that their products with the number of
// quarters are exact.
constexpr double QUARTER_TURN_1 = 0x1.921fb544p+0;
constexpr double QUARTER_TURN_2 = 0x1.0b4611a6p-34;
constexpr double QUARTER_TURN_3 = 0x1.3198a2e037073p-69;

struct Reduced
{
    double rest = 0; // within an eighth of a turn
    int quarter = 0;
};

Reduced Reduce(double angle)
{
    if (!(angle > -1e9 && angle < 1e9))
        return {};
    const double quarters = angle / QUARTER_TURN;
    const auto nearest = static_cast<int64_t>(quarters < 0 ? quarters - 0.5 : quarters + 0.5);
    const auto n = static_cast<double>(nearest);
    return {((angle - n * QUARTER_TURN_1) - n * QUARTER_TURN_2) - n * QUARTER_TURN_3,
        static_cast<int>(nearest & 3)};
}

template <size_t N> double Polynomial(const std::array<double, N>& factors, double x)
{
    double sum = factors[N - 1];
    for (size_t i = N - 1; i-- > 0;)
        sum = sum * x + factors[i];
    return sum;
}

double ShortSine(double x)
{
    static constexpr std::array<double, 8> FACTORS = {-1.0 / 6, 1.0 / 120, -1.0 / 5040, 1.0 / 362880,
        -1.0 / 39916800, 1.0 / 6227020800, -1.0 / 1307674368000, 1.0 / 355687428096000};
    const double square = x * x;
    return x + x * square * Polynomial(FACTORS, square);
}

double ShortCosine(double x)
{
    static constexpr std::array<double, 8> FACTORS = {1.0 / 24, -1.0 / 720, 1.0 / 40320, -1.0 / 3628800,
        1.0 / 479001600, -1.0 / 87178291200, 1.0 / 20922789888000, -1.0 / 6402373705728000};
    const double square = x * x;
    const double half = square / 2;
    const double leading = 1 - half;
    // What the subtraction above rounded away comes back with the small terms.
    return leading + (((1 - leading) - half) + square * square * Polynomial(FACTORS, square));
}

// For 0 to 1.
double ShortArcTangent(double x)
{
    static constexpr std::array<double, 9> EIGHTHS = {0, 0.12435499454676144, 0.24497866312686414,
        0.35877067027057225, 0.4636476090008061, 0.5585993153435624, 0.6435011087932844, 0.7188299996216245,
        0.7853981633974483};
    static constexpr std::array<double, 7> FACTORS = {
        -1.0 / 3, 1.0 / 5, -1.0 / 7, 1.0 / 9, -1.0 / 11, 1.0 / 13, -1.0 / 15};
    const int eighth = static_cast<int>(x * 16 + 1) / 2;
    const double near = eighth / 8.0;
    const double rest = (x - near) / (1 + x * near);
    const double square = rest * rest;
    return EIGHTHS[eighth] + (rest + rest * square * Polynomial(FACTORS, square));
}

} // namespace

double GameSin(double angle)
{
    const auto [rest, quarter] = Reduce(angle);
    const double size = quarter & 1 ? ShortCosine(rest) : ShortSine(rest);
    return quarter & 2 ? -size : size;
}

double GameCos(double angle)
{
    const auto [rest, quarter] = Reduce(angle);
    const double size = quarter & 1 ? ShortSine(rest) : ShortCosine(rest);
    return quarter == 1 || quarter == 2 ? -size : size;
}

double GameAtan(double value)
{
    return GameAtan2(value, 1);
}

double GameAtan2(double y, double x)
{
    const double width = x < 0 ? -x : x;
    const double height = y < 0 ? -y : y;
    double angle = 0;
    if (height > width)
        angle = QUARTER_TURN - ShortArcTangent(width / height);
    else if (width > 0)
        angle = ShortArcTangent(height / width);
    if (x < 0)
        angle = GAME_PI - angle;
    return y < 0 ? -angle : angle;
}
