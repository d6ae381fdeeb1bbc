/*
 * Hands the input device sprites in both storage forms, plain and run-length, and looks at the
 * pointer picture that reaches the headless platform.
 */
#include "devices/DirectInput.h"
#include "display/SpriteFrame.h"
#include "support/DisplayFixture.h"

#include <algorithm>

class PointerTest : public DisplayFixture
{
protected:
    struct Picture
    {
        // Two header words, width and height, then the pixels. The alignment is what allows Frame
        // to view the words as a SpriteFrame.
        alignas(SpriteFrame) uint16_t words[2 + 50 * 50];

        const SpriteFrame* Frame() const { return reinterpret_cast<const SpriteFrame*>(words); }
    };

    // 50 pixels each way; each tells its column and row.
    static Picture Plain()
    {
        Picture picture = {{50, 50}};
        for (int i = 0; i < 50 * 50; ++i)
            picture.words[2 + i] = static_cast<uint16_t>(i % 50 * 256 + i / 50);
        return picture;
    }

    // One row: 2 transparent pixels and 48 that count up from 1.
    static Picture RunLength()
    {
        // A negative width marks run-length data. The row then starts with the number of words
        // that follow, 50: the run of -2 for two transparent pixels, the run of 48, and its 48
        // pixels.
        Picture picture = {{65536 - 50, 1, 50, static_cast<uint16_t>(-2), 48}};
        for (uint16_t i = 0; i < 48; ++i)
            picture.words[5 + i] = i + 1;
        return picture;
    }

    CDirectInput m_Input;
};

TEST_F(PointerTest, ShowsACopyOfWhatFitsInto40By40)
{
    const Platform::PointerPicture& pointer = Platform::LastPointer();
    Picture picture = Plain();
    m_Input.SetCursorSprite(picture.Frame());
    m_Input.SetCursorHotSpot(3, 4);
    // Wiping the source shows that the pointer keeps its own pixels.
    std::ranges::fill(picture.words, uint16_t{0});
    ASSERT_EQ(pointer.pixels.size(), 1600u);
    EXPECT_EQ(pointer.pixels[39 * 40 + 38], 38 * 256 + 39);
    EXPECT_EQ(pointer.hotX, 3);
    EXPECT_EQ(pointer.hotY, 4);

    m_Input.SetCursorSprite(RunLength().Frame());
    ASSERT_EQ(pointer.pixels.size(), 40u);
    EXPECT_EQ(pointer.pixels[1], 0xF81F);
    EXPECT_EQ(pointer.pixels[2], 1);
    // Column 39 lies 37 places after the first opaque pixel, which has the value 1.
    EXPECT_EQ(pointer.pixels[39], 38);

    m_Input.SetCursorSprite(nullptr);
    EXPECT_TRUE(pointer.pixels.empty());
}
