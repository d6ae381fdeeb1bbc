/*
 * Holds the game's own trigonometry to the standard library within a few last digits, then to
 * exact bits by a hash, and checks how the sine table wraps its angles.
 */
#include "services/Trigonometry.h"
#include "services/SineTable.h"

#include <gtest/gtest.h>

#include <bit>
#include <cmath>

namespace
{

// How many representable numbers lie between the two.
int64_t Distance(double a, double b)
{
    const auto order = [](double value)
    {
        // The bits of a negative double grow as its value falls. Subtracting them from INT64_MIN
        // turns them round, so the integers rise with the values, and -0.0 meets 0.0 at 0.
        const auto bits = std::bit_cast<int64_t>(value);
        return bits < 0 ? INT64_MIN - bits : bits;
    };
    return std::abs(order(a) - order(b));
}

} // namespace

TEST(Trigonometry, IsExactToTheLastDigits)
{
    for (int i = -20000; i <= 20000; i++)
    {
        // The square term sets the angles close together around zero and far apart outside, up to
        // 24.6 + 40000 at the last step.
        const double angle = i * 0.00123 + i * std::abs(i) * 1e-4;
        ASSERT_LE(Distance(GameSin(angle), std::sin(angle)), 2) << angle;
        ASSERT_LE(Distance(GameCos(angle), std::cos(angle)), 2) << angle;
        ASSERT_LE(Distance(GameAtan(angle), std::atan(angle)), 2) << angle;
        const double other = 3 - i * 0.0007;
        ASSERT_LE(Distance(GameAtan2(angle, other), std::atan2(angle, other)), 3) << angle << " " << other;
    }
    EXPECT_EQ(GameAtan2(0, 0), 0);
    EXPECT_EQ(GameAtan2(0, -1), GAME_PI);
    EXPECT_EQ(GameAtan2(-2, 0), -GAME_PI / 2);
}

// Any other bits here would part two machines in a network game.
TEST(Trigonometry, GivesTheSameBitsEverywhere)
{
    uint64_t hash = 0;
    // The multiplier is odd, so no step loses a bit: a single value that differs in its last digit
    // gives another sum.
    const auto add = [&hash](double value)
    { hash = (hash ^ std::bit_cast<uint64_t>(value)) * 1099511628211u; };
    for (int i = 0; i < 5000; i++)
    {
        add(GameSin(i * 0.37));
        add(GameCos(i * 0.37));
        add(GameAtan2(i * 0.37 - 900, 1000 - i * 0.41));
    }
    for (const float sine : g_SineTable)
        add(sine);
    EXPECT_EQ(hash, 1802736798316013998u);
}

TEST(SineTable, WrapsAnglesToItsSteps)
{
    // A circle has 4096 steps of about 0.088 degrees, cut and not rounded: 0.05 is still step 0.
    // An angle of -90 wraps to 270, and 270 / 360 * 4096 = 3072.
    EXPECT_EQ(SineStep(0.05f), 0);
    EXPECT_EQ(SineStep(0.09f), 1);
    EXPECT_EQ(SineStep(360), 0);
    EXPECT_EQ(SineStep(-360), 0);
    EXPECT_EQ(SineStep(-90), 3072);
    EXPECT_EQ(g_SineTable[1024], 1.0f);
    EXPECT_NEAR(g_SineTable[SineStep(60) + COSINE_OFFSET], 0.5, 0.001);
}
