#include "Canvas.h"

#include <gtest/gtest.h>

TEST(Canvas, FinishedPicturesKeepTheirColoursAndTheirTransparentParts)
{
    Canvas canvas(16, 8);
    canvas.FillRectangle(0, 0, 8, 8, {255, 0, 255}); // the colour that means transparent must not come out
    canvas.FillRectangle(8, 0, 12, 8, {128, 128, 128});
    const Picture picture = canvas.ToPicture();
    EXPECT_EQ(picture.Get(0, 0), 31 << 11 | 1 << 5 | 31);
    EXPECT_EQ(picture.Get(12, 0), TRANSPARENT_PIXEL);

    // Dithering meets the shade on the whole: 128 of 255 is 15.56 of 31.
    int sum = 0;
    for (int i = 0; i < 32; i++)
        sum += picture.Get(8 + i % 4, i / 4) & 31;
    EXPECT_NEAR(sum / 32.0, 15.56, 0.1);
}
