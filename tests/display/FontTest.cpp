/*
 * Checks how fonts are cut from their sheets, measured, wrapped and drawn. The fixture mounts
 * generated sheets first, and widths are then compared with the lettering they were made from.
 * Later tests express their expectations in multiples of the width of one letter, so they hold
 * whatever that width is. Wrapping works on the string it is given, replacing spaces with line
 * breaks or adding breaks inside long words.
 */
#include "display/Font.h"
#include "Lettering.h"
#include "support/DisplayFixture.h"

#include <algorithm>

namespace
{

class FontTest : public DisplayFixture
{
protected:
    FontTest() { MountSamplePictures(AddFonts); }
    static std::string Sheet(std::string_view name)
    {
        return "data/graphics/16-bit/Fonts/" + std::string(name) + ".spr";
    }
};

} // namespace

TEST_F(FontTest, FindsEveryLetterOfEverySheet)
{
    const struct
    {
        const char* name;
        bool bold;
        int pixels;
        int edge; // columns added for shadow or outline
    } cases[] = {{"verdana10pt", false, 11, 0}, {"verdana12pt", false, 12, 0}, {"verdana20pt", false, 18, 0},
        {"bookantiqua15pt", true, 14, 1}, {"bookahilite15pt", true, 14, 1},
        {"bookanthilite15pt", true, 14, 1}, {"bookantiqua20pt", true, 16, 1},
        {"10ptveroutline", false, 11, 1}, {"10ptverhilite", false, 11, 1}};
    for (const auto& [name, bold, pixels, edge] : cases)
    {
        const CFont font(Sheet(name));
        const Lettering lettering(bold, pixels);
        for (int code = 33; code < 256; code++)
        {
            const auto letter = lettering.Cut(static_cast<uint8_t>(code));
            // A code without a shape still takes one column. A letter 7 wide on an outlined sheet
            // measures 7 + 1 + 2 = 10, the 2 being the gap to the next letter, which the
            // underscore lacks.
            const int width = letter.width == 0 ? 1 : letter.width + edge;
            ASSERT_EQ(font.GetCharWidth(static_cast<uint8_t>(code)), width + (code == '_' ? 0 : 2))
                << name << " code " << code;
        }
        EXPECT_GT(font.m_nBaseline, pixels / 2) << name;
        EXPECT_LT(font.m_nBaseline, font.m_nHeight) << name;
    }
}

TEST_F(FontTest, MeasuresTexts)
{
    const CFont font(Sheet("verdana10pt"));
    const int a = font.GetCharWidth('a');
    const int space = font.GetCharWidth(' ');
    EXPECT_EQ(font.GetTextWidth(""), 0);
    // The gap after the last letter isn't part of a text's width, hence the 2 taken off here and
    // below.
    EXPECT_EQ(font.GetTextWidth("a"), a - 2);
    EXPECT_EQ(font.GetTextWidth("a a"), 2 * a + space - 2);
    EXPECT_EQ(font.GetTextWidth("a\ta\x19\x01"), 2 * a + 5 * space + 1 - 2);
    // The view is five characters long, but measuring stops at the zero byte after the first.
    EXPECT_EQ(font.GetTextWidth({"a\0aaa", 5}), a - 2);
    // The widest line counts, not the sum of them.
    EXPECT_EQ(font.GetTextWidthMultiline("a\raaa\raa"), 3 * a - 2);
    EXPECT_EQ(font.GetTextWidthMultiline(""), 0);
}

TEST_F(FontTest, WrapsGreedilyWithoutLosingLetters)
{
    const CFont font(Sheet("verdana10pt"));
    const int a = font.GetCharWidth('a');
    // Includes the gap after the third letter, so three letters fit and a fourth doesn't.
    const int three = 3 * a;
    const struct
    {
        std::string text;
        int width;
        bool breakLongWords;
        std::string wrapped;
        int lines;
    } cases[] = {
        {"aaa", three, false, "aaa", 0},
        {"aaa aaa", three, false, "aaa\raaa", 1},
        {"aaa aaa ", three, false, "aaa\raaa ", 1},
        {"a a\ra a aaa", three + font.GetCharWidth(' '), false, "a a\ra a\raaa", 2},
        {"aaaa aa", three, false, "aaaa aa", -1},
        {"aaaa\raa", three, false, "aaaa\raa", -1},
        {"aaaa aa", three, true, "aaa\ra\raa", 2},
        {"a aaaaaaa", three, true, "a\raaa\raaa\ra", 3},
        {"aa", 1, true, "a\ra", 1},
        {"", three, false, "", 0},
    };
    for (const auto& [text, width, breakLongWords, wrapped, lines] : cases)
    {
        std::string result = text;
        // The height returned counts the breaks, not the lines: text that stays on one line gives
        // 0. A word too wide to fit gives -1 and leaves the text alone, unless long words may be
        // broken. Then "a aaaaaaa" puts the long word on a new line and cuts it into 3, 3 and 1,
        // three breaks in all. Even a width of 1 keeps one letter on each line.
        const int height = font.MeasureWrappedText(result, width, breakLongWords);
        EXPECT_EQ(height, lines < 0 ? -1 : lines * font.m_nHeight) << text;
        EXPECT_EQ(result, wrapped) << text;
    }
}

TEST_F(FontTest, ShowsTheEndOfALongEntry)
{
    const CFont font(Sheet("verdana10pt"));
    const int three = 3 * font.GetCharWidth('a');
    const auto fit = [&](std::string_view text, int width, int length)
    {
        const auto part = font.FitTextEnd(text, width, length);
        return std::pair(part.first, part.count);
    };
    // The part ends at the cursor, here 5, and reaches back as far as the width allows: letters 2
    // to 4. With the cursor at 2 there is room left, so the letter after it is shown too. If not
    // even one letter fits, the part is empty and starts at the cursor.
    EXPECT_EQ(fit("aaaaaa", three, 5), std::pair(2, 3));
    EXPECT_EQ(fit("aaaaaa", three + 1, 2), std::pair(0, 3)) << "room behind the cursor is filled";
    EXPECT_EQ(fit("aa", three, 2), std::pair(0, 2));
    EXPECT_EQ(fit("", three, 0), std::pair(0, 0));
    EXPECT_EQ(fit("aaa", 1, 3), std::pair(3, 0));
}

TEST_F(FontTest, TextOutlivesAChangeOfGamma)
{
    g_nGammaLevel = 5;
    BuildGammaTable();
    const CFont font(Sheet("verdana20pt"));
    const CColourFont outlined(Sheet("10ptveroutline"));
    g_nGammaLevel = 8;
    BuildGammaTable();
    // The sheets were read under level 5, but this colour is computed after the table for level 8
    // is built. More than 20 pixels in the first 40 rows must match it exactly.
    const uint16_t colour = RgbToPixel16(200, 100, 0);
    for (const CFont* either : {&font, static_cast<const CFont*>(&outlined)})
    {
        m_Display.ClearSurface(BACK_BUFFER);
        either->DrawTextFromTop(0, 0, "Alien", 200, 100, 0, BackBuffer());
        const auto picture = BackBuffer();
        EXPECT_GT(std::count(picture.pixels, picture.At(0, 40), colour), 20);
    }
}

TEST_F(FontTest, AMissingSheetDrawsNothing)
{
    const CFont font("no such.spr");
    font.DrawTextFromTop(0, 0, "text", 255, 255, 255, BackBuffer());
    // Without a sheet the letter has no width, yet the final gap is still taken off, giving -2.
    EXPECT_EQ(font.GetTextWidth("_"), -2);
    std::string text = "some text";
    EXPECT_EQ(font.MeasureWrappedText(text, 100), 0);
}
