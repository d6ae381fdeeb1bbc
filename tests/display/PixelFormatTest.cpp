/*
 * Checks the conversion between 8-bit colours and 16-bit pixels, and the lookup tables built for
 * gamma, brightening, darkening and lighting. The tables depend on the current pixel format and
 * gamma level, so each switch sets those first and then builds gamma and colour tables anew. All
 * of it is global state, which is put back to 5-6-5 with neutral gamma after each test.
 */
#include "display/PixelFormat.h"

#include <gtest/gtest.h>

#include <vector>

namespace
{

class PixelFormatTest : public testing::Test
{
protected:
    static void Use565(int gamma = 10)
    {
        g_nGammaLevel = gamma;
        ReadPixelFormat();
        BuildGammaTable();
        BuildColourTables();
    }
    static void Use555()
    {
        g_nGammaLevel = 10;
        ReadPixelFormat(Pixel555::RED_MASK, Pixel555::GREEN_MASK, Pixel555::BLUE_MASK);
        BuildGammaTable();
        BuildColourTables();
    }
    void TearDown() override { Use565(); }
};

} // namespace

TEST_F(PixelFormatTest, ConvertsColoursBothWays)
{
    Use565();
    EXPECT_TRUE(g_PixelFormat.Is565());
    EXPECT_EQ(RgbToPixel16(255, 255, 255), 0xFFFF);
    // Low bits are cut off: 128 >> 3 = 16 for red, 64 >> 2 = 16 for green and 8 >> 3 = 1 for blue,
    // which gives 0x8000 + 0x0200 + 1.
    EXPECT_EQ(RgbToPixel16(128, 64, 8), 0x8201);
    const Rgb white = PixelToRgb16(0xFFFF);
    EXPECT_EQ(white.red, 248);
    EXPECT_EQ(white.green, 252);
    EXPECT_EQ(white.blue, 248);
    for (int pixel = 0; pixel < 65536; pixel++)
        ASSERT_EQ(g_ColourTables.gamma[pixel], pixel);

    Use555();
    EXPECT_EQ(RgbToPixel16(255, 255, 255), 0x7FFF);
    EXPECT_EQ(RgbToPixel16(255, 0, 255), TRANSPARENT_PIXEL);
}

TEST_F(PixelFormatTest, GammaBrightensDarkensAndSparesTheKey)
{
    Use565(20);
    // 180 is 255 * (128 / 255) ^ (10 / 20), cut to a whole number. Level 5 squares the fraction
    // instead, which gives 64.
    EXPECT_EQ(RgbToPixel16(128, 128, 128), (180 >> 3) << 11 | (180 >> 2) << 5 | 180 >> 3);
    EXPECT_EQ(RgbToPixel16(255, 0, 255), TRANSPARENT_PIXEL);
    Use565(5);
    EXPECT_EQ(RgbToPixel16(128, 128, 128), (64 >> 3) << 11 | (64 >> 2) << 5 | 64 >> 3);

    // A setting that no options page writes is taken as the nearest one.
    Use565(1);
    const auto darkest = g_ColourTables.gamma;
    Use565(-50);
    EXPECT_EQ(g_ColourTables.gamma, darkest);
}

TEST_F(PixelFormatTest, TablesLightenAndDarkenChannelByChannel)
{
    Use565();
    const ColourTables& tables = g_ColourTables;
    // Black gains 6 in red and blue and 12 in green, whose scale is twice as fine.
    EXPECT_EQ(tables.brighten[0x0000], 0x3186);
    EXPECT_EQ(tables.brighten[0xFFFF], 0xFFFF);
    EXPECT_EQ(tables.darken[0xFFFF], 0xBDF7);
    EXPECT_EQ(tables.darken[TRANSPARENT_PIXEL], TRANSPARENT_PIXEL);
    EXPECT_EQ(tables.brighten[TRANSPARENT_PIXEL], TRANSPARENT_PIXEL);
    // The index is light level * channel size + value, and level 8 leaves a value unchanged: 10 *
    // 15 / 8 gives 18, while green 40 * 15 / 8 = 75 stops at 63.
    EXPECT_EQ(tables.redRamp[15 * 32 + 10], 18 << 11);
    EXPECT_EQ(tables.greenRamp[15 * 64 + 40], 63 << 5);
    EXPECT_EQ(tables.blueRamp[8 * 32 + 31], 31);
    EXPECT_EQ(tables.lightenHigh[0xF8 * 256 + 0x07], 0xFF);
    EXPECT_EQ(tables.lightenLow[0x3F * 256 + 0xE0], 0xFF);

    Use555();
    EXPECT_EQ(tables.darken[0x7FFF], 23 << 10 | 23 << 5 | 23);
    // The top bit means nothing in 5-5-5, so 0x8000 brightens just as black does.
    EXPECT_EQ(tables.brighten[0x8000], 6 << 10 | 6 << 5 | 6);
    EXPECT_EQ(tables.greenRamp[8 * 64 + 33], 1 << 5);
    EXPECT_EQ(tables.lightenHigh[0x7C * 256 + 0x03], 0x7F);
}

TEST_F(PixelFormatTest, StoredPicturesBecomePixelsOfTheDisplay)
{
    Use555();
    std::vector<uint16_t> plain = {0xFFFF, TRANSPARENT_PIXEL, 0x07E0};
    ConvertPixels565(plain, false);
    EXPECT_EQ(plain, (std::vector<uint16_t>{0x7FFF, TRANSPARENT_PIXEL, 0x03E0}));

    // Two rows: an empty run, two pixels and three transparent ones; then nothing but transparent ones.
    const auto minus = [](int count) { return static_cast<uint16_t>(-count); };
    // The first word of a row counts the words that follow. Counts and negative gaps must pass
    // unchanged; only the two colours are converted.
    std::vector<uint16_t> rows = {5, 0, 2, 0xFFFF, 0xF800, minus(3), 1, minus(5)};
    ConvertPixels565(rows, true);
    EXPECT_EQ(rows, (std::vector<uint16_t>{5, 0, 2, 0x7FFF, 0x7C00, minus(3), 1, minus(5)}));
}
