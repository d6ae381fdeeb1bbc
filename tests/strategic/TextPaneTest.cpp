/*
 * Checks how TextPane breaks text into lines and where it finds the links. Widths are measured
 * with the font itself, so the tests name words to fit and not pixels.
 */
#include "strategic/TextPane.h"

#include "support/DisplayFixture.h"

namespace
{

class TextPaneTest : public DisplayFixture
{
protected:
    TextPaneTest()
    {
        MountSamplePictures(AddFonts);
        m_Font.emplace("data/graphics/16-bit/Fonts/verdana12pt.spr");
    }
    int WidthOf(std::string_view text) const // with the room behind the last letter
    {
        return m_Font->GetTextWidth(text) + m_Font->m_nSpacing;
    }
    int Lines(std::string_view text, int width)
    {
        m_Pane.WrapText(text, width, *m_Font);
        // Counts lines rightly only while the pane is at least a pixel higher than they are: with
        // lines of 15, a height of 46 gives 45 / 15 = 3.
        return (m_Pane.Height() - 1) / m_Font->m_nHeight;
    }

    // Optional, because the font can be loaded only after the constructor has mounted the
    // pictures.
    std::optional<CFont> m_Font;
    TextPane m_Pane;
};

TEST_F(TextPaneTest, LinesBreakAtSpacesAndBehindHyphens)
{
    const int two = WidthOf("one two");
    EXPECT_EQ(Lines("one two\n", two), 1);
    EXPECT_EQ(Lines("one two", two), 1) << "the last line needs no end";
    EXPECT_EQ(Lines("one two three\n", two), 2);
    EXPECT_EQ(Lines("one\n\ntwo\n", two), 3);
    EXPECT_EQ(Lines("half-way", WidthOf("half-")), 2);
    EXPECT_EQ(Lines("unbreakable", WidthOf("unbrea")), 2);
    EXPECT_EQ(Lines("", two), 0);
}

TEST_F(TextPaneTest, ALinkOverTwoLinesIsOneLink)
{
    m_Pane.WrapText("See @aC[the long name] and @eD[that].\n", WidthOf("See the long"), *m_Font);
    const std::vector<TextLink>& links = m_Pane.m_Links;
    // Two links give three parts, since the first breaks behind "long". Its two parts carry the
    // same numbers, so either leads to the same place.
    ASSERT_EQ(links.size(), 3u);
    EXPECT_EQ(links[0].left, WidthOf("See "));
    EXPECT_EQ(links[0].right, WidthOf("See the long"));
    EXPECT_EQ(links[1].left, 0);
    EXPECT_EQ(links[1].top, m_Font->m_nHeight);
    EXPECT_EQ(links[1].right, WidthOf("name"));
    for (const int part : {0, 1})
    {
        EXPECT_EQ(links[part].number, 0);
        EXPECT_EQ(links[part].group, 0);
        // The letters count from zero: "a" is group 0, "C" is index 2, and the "e" of the other
        // link is group 4.
        EXPECT_EQ(links[part].index, 2);
    }
    EXPECT_EQ(links[2].number, 1);
    EXPECT_EQ(links[2].group, 4);

    EXPECT_EQ(m_Pane.LinkAt(links[1].right - 1, links[1].top), &links[1]);
    // The right edge no longer belongs to the link.
    EXPECT_EQ(m_Pane.LinkAt(links[1].right, links[1].top), nullptr);
    // Scrolled by one line, the second line lies at the top, so height 0 now meets links[1].
    m_Pane.Scroll(m_Font->m_nHeight, m_Font->m_nHeight);
    EXPECT_EQ(m_Pane.LinkAt(1, 0), &links[1]);
}

TEST_F(TextPaneTest, DamagedLinksEndTheTextOrNothing)
{
    for (const char* text : {"@", "a @a", "a @aC", "]", "a ] b", "@aC[never closed", "@aC[]@", "\n@aC["})
    {
        SCOPED_TRACE(text);
        m_Pane.WrapText(text, 30, *m_Font);
        for (const TextLink& link : m_Pane.m_Links)
            EXPECT_LE(link.left, link.right);
    }
}

} // namespace
