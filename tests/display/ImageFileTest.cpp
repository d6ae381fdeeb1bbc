/*
 * Writes small pictures to a file in the test's data folder and reads them back through the image
 * loader, as plain pixels, run-length rows and tiles. Damaged copies of the same files check what
 * the loader refuses. Pixel format, gamma table and detail options are globals, so the fixture
 * sets or resets them around each test.
 */
#include "display/ImageFile.h"

#include "Fuzz.h"
#include "Picture.h"
#include "TileSet.h"
#include "display/PixelFormat.h"
#include "services/GameFlags.h"
#include "support/HeadlessPlatform.h"

#include <gtest/gtest.h>

#include <array>

namespace
{

constexpr uint16_t KEY = TRANSPARENT_PIXEL;
constexpr uint16_t RED = 31 << 11;

class ImageFileTest : public HeadlessPlatform
{
protected:
    // Level 10 is the neutral gamma, which leaves 5-6-5 pixels as they are. Comparing loaded
    // pixels with the stored ones relies on that.
    ImageFileTest()
    {
        g_nGammaLevel = 10;
        ReadPixelFormat();
        BuildGammaTable();
    }
    ~ImageFileTest() override { g_DetailOptions = {}; }

    void Put(const std::vector<uint8_t>& bytes) const { PutFile("data/x.spr", bytes); }
};

// The uneven steps give runs and gaps of different lengths. Row 0 sets x = 0, 1, 3, 5 and so on,
// row 1 starts at 1, and row 2 sets 2, 3, 5.
Picture Striped(int width, int height)
{
    Picture picture(width, height);
    for (int y = 0; y < height; y++)
        for (int x = y % 3; x < width; x += 1 + x % 2)
            picture.Set(x, y, static_cast<uint16_t>(x * 100 + y));
    return picture;
}

} // namespace

TEST_F(ImageFileTest, LoadsPlainAndRunLengthPictures)
{
    const Picture picture = Striped(16, 8);
    Put(picture.ToFile());
    // 16 * 8 pixels of two bytes each.
    EXPECT_EQ(GetImageDataSize("x.spr"), 256);
    const FramePtr plain = LoadImageFile("x.spr");
    ASSERT_TRUE(plain);
    EXPECT_EQ(plain->Width(), 16);
    EXPECT_EQ(plain->Height(), 8);
    EXPECT_TRUE(std::equal(picture.pixels.begin(), picture.pixels.end(), plain->Pixels()));

    Put(Striped(40, 3).ToFile(true));
    const FramePtr rows = LoadImageFromDir(".", "x.spr");
    ASSERT_TRUE(rows);
    // A run-length picture keeps its width negated in 16 bits: 65536 - 40 = 65496. Width() gives
    // the real one.
    EXPECT_EQ(rows->storedWidth, 65496);
    EXPECT_EQ(rows->Width(), 40);

    EXPECT_FALSE(LoadImageFile("missing.spr"));
    EXPECT_LT(GetImageDataSize("missing.spr"), 0);
    EXPECT_TRUE(DataFileExists(".", "x.spr"));
    EXPECT_FALSE(DataFileExists(".", "missing.spr"));
}

TEST_F(ImageFileTest, TilesFillTheBufferFromItsStart)
{
    Picture tile(TILE_WIDTH, TILE_HEIGHT);
    tile.Set(
        30, 0, 0x1234); // the first triangle's tip points left: its first row ends at its box's right edge
    Put(WriteTileSet(std::array{tile, tile}));
    // Each tile takes 2048 pixels of the buffer, so the second one starts at index 2048.
    std::array<uint16_t, 2 * 2048> pixels{};
    ASSERT_TRUE(ReadImageFile("x.spr", pixels.data(), sizeof pixels, "TILE"));
    EXPECT_EQ(pixels[0], 0x1234);
    EXPECT_EQ(pixels[1], KEY);
    EXPECT_EQ(pixels[2048], 0x1234);
    EXPECT_FALSE(ReadImageFile("x.spr", pixels.data(), sizeof pixels - 1, "TILE")) << "too small a buffer";
}

TEST_F(ImageFileTest, RefusesPicturesThatDoNotFitTheirData)
{
    // The file is taken by value, so each call damages a fresh copy in one byte only.
    const auto refuses = [this](std::vector<uint8_t> file, size_t position, uint8_t value)
    {
        file[position] = value;
        Put(file);
        return LoadImageFile("x.spr") == nullptr;
    };
    const auto plain = Striped(16, 8).ToFile();
    EXPECT_TRUE(refuses(plain, 4, 0xFF)) << "data size";
    // 17 * 8 needs 136 pixels and 16 * 9 needs 144, but the data hold 128.
    EXPECT_TRUE(refuses(plain, 8, 17)) << "width";
    EXPECT_TRUE(refuses(plain, 10, 9)) << "height";
    Picture line(4, 1);
    line.Set(1, 0, RED);
    const auto rows = line.ToFile(true); // 4 words: -1, 1, red, -2
    // Four is the line's real width and the picture loads with it, so the refusals below come from
    // the values written.
    EXPECT_FALSE(refuses(rows, 8, 4));
    EXPECT_TRUE(refuses(rows, 8, 5)) << "width";
    EXPECT_TRUE(refuses(rows, 10, 2)) << "height";
    // Byte 14 holds the row's count of words, which is 4, and byte 18 the length of its only run,
    // which is 1.
    EXPECT_TRUE(refuses(rows, 14, 5)) << "words of the row";
    EXPECT_TRUE(refuses(rows, 18, 9)) << "run";
    Put({'S', 'P', '2', 'D'});
    EXPECT_FALSE(LoadImageFile("x.spr"));
}

TEST_F(ImageFileTest, HalvesSpritesWithoutTheirTransparentPixels)
{
    Picture picture(4, 2);
    picture.pixels = {KEY, RED, KEY, KEY, //
        0, 0, KEY, RED};
    Put(picture.ToFile());
    EXPECT_EQ(LoadImageFileHalved("x.spr")->Width(), 4);

    g_DetailOptions.halfSizeSprites = true;
    const FramePtr half = LoadImageFileHalved("x.spr");
    EXPECT_EQ(half->Width(), 2);
    EXPECT_EQ(half->Height(), 1);
    // The left block holds red 31, two blacks and one key pixel. The key is left out of the mean:
    // 31 / 3 = 10. In the right block three of four are transparent, so the result is transparent
    // too.
    EXPECT_EQ(half->Pixels()[0], 10 << 11);
    EXPECT_EQ(half->Pixels()[1], KEY);

    Put(Striped(16, 8).ToFile(true));
    EXPECT_EQ(LoadImageFileHalved("x.spr")->Width(), 16) << "run-length rows stay as they are";
}

TEST_F(ImageFileTest, DamagedPicturesStayWithinTheirData)
{
    ReadPixelFormat(Pixel555::RED_MASK, Pixel555::GREEN_MASK, Pixel555::BLUE_MASK);
    BuildGammaTable();
    g_DetailOptions.halfSizeSprites = true;
    // 100 pixels are fewer than the 128 of the undamaged picture, so the reader has to mind the
    // buffer's end as well as the file's.
    std::array<uint16_t, 100> buffer{};
    for (const bool runLength : {false, true})
        FuzzReader(Striped(16, 8).ToFile(runLength), 800,
            [&](const std::vector<uint8_t>& file)
            {
                Put(file);
                LoadImageFileHalved("x.spr");
                ReadImageFile("x.spr", buffer.data(), sizeof buffer, "SP2D");
                ReadImageFile("x.spr", buffer.data(), sizeof buffer, "TILE");
            });
    ReadPixelFormat();
    BuildGammaTable();
}
