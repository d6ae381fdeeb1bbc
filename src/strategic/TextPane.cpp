/*
 * Lays out a text with links once, then draws, scrolls and searches the result. LineBreaker writes
 * the wrapped text and a rectangle for each line's part of a link, and WrapText takes both over.
 * They are measured from the top of the whole text; m_nScroll is subtracted for drawing and added
 * again in LinkAt. WrapText has to come first: without a font Draw does nothing.
 */
#include "strategic/TextPane.h"

#include "display/DirectDraw.h"
#include "display/Drawing2D.h"
#include "display/PixelFormat.h"
#include "services/Report.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace
{

// Breaks a text into lines and finds its links.
class LineBreaker
{
public:
    LineBreaker(std::string_view input, int width, const CFont& font)
        : m_Input(input), m_nWidth(width), m_Font(font)
    {
    }

    void Run()
    {
        while (m_Pen.input < m_Input.size())
            switch (const char character = m_Input[m_Pen.input++])
            {
            case '\n':
            case '\r':
                StartLine();
                break;
            case '@':
                if (!OpenLink())
                    m_Pen.input = m_Input.size();
                break;
            case ']':
                RecordLink();
                m_Pen.link.reset();
                break;
            default:
                Put(character);
            }
        // A link without its ']' reaches to the end of the text. The last line adds to the height
        // only if something is in it: with a font height of 10, "a\rb" gives 20 and "a\r" gives
        // 10.
        RecordLink();
        if (!m_Text.empty() && m_Text.back() != '\r')
            m_nTop += m_Font.m_nHeight;
    }

    std::string m_Text;
    std::vector<TextLink> m_Links;
    int m_nTop = 0; // of the present line

private:
    // All that has to return to where it was when a line is broken further back.
    struct Pen
    {
        size_t input = 0;
        size_t output = 0;
        int x = 0;
        size_t records = 0;
        int links = 0;
        std::optional<TextLink> link; // still open
    };

    void StartLine()
    {
        m_Text += '\r';
        // Has to come before m_nTop moves on, since the bottom of the link's part is reckoned from
        // it.
        RecordLink();
        m_nTop += m_Font.m_nHeight;
        m_Pen.x = 0;
        m_LastBreak.reset();
        if (m_Pen.link)
        {
            m_Pen.link->left = 0;
            m_Pen.link->top = m_nTop;
        }
    }

    void Put(char character)
    {
        // A space is noted before it is written and a hyphen after, so a break swallows the space
        // but leaves the hyphen at the end of its line.
        if (character == ' ')
            NoteBreak();
        m_Text += character;
        m_Pen.x += m_Font.GetCharWidth(static_cast<uint8_t>(character));
        if (m_Pen.x > m_nWidth)
            BreakLine();
        else if (character == '-')
            NoteBreak();
    }

    void NoteBreak()
    {
        m_LastBreak = m_Pen;
        m_LastBreak->output = m_Text.size();
        m_LastBreak->records = m_Links.size();
    }

    void BreakLine()
    {
        // Without an earlier break, or with a word wider than a whole line, the break comes right
        // after the present character. With a width of 100, a break at 60 and the pen at 104, the
        // word takes 44 and moves down whole.
        if (!m_LastBreak || m_Pen.x - m_LastBreak->x > m_nWidth)
        {
            const size_t word = m_Text.find_last_of("\r ") + 1;
            DebugPrint(("Word too long: \"" + m_Text.substr(word) + "...\"\n").c_str());
            NoteBreak();
        }
        // Reading resumes behind the break, and what was written and recorded since is dropped.
        // The link count goes back too, so a link that is read again gets its old number.
        m_Pen = *m_LastBreak;
        m_Text.resize(m_Pen.output);
        m_Links.resize(m_Pen.records);
        StartLine();
    }

    // False when the text ends in the middle of its code.
    bool OpenLink()
    {
        constexpr size_t CODE = 3; // group, index and the opening bracket
        if (m_Input.size() - m_Pen.input < CODE)
            return false;
        // After the '@', "bC[" gives group 1 and index 2.
        m_Pen.link = TextLink{.left = m_Pen.x,
            .top = m_nTop,
            .index = static_cast<uint8_t>(m_Input[m_Pen.input + 1] - 'A'),
            .group = m_Input[m_Pen.input] - 'a',
            .number = m_Pen.links++};
        m_Pen.input += CODE;
        return true;
    }

    // As far as it reaches in this line.
    void RecordLink()
    {
        if (!m_Pen.link)
            return;
        m_Pen.link->right = m_Pen.x;
        m_Pen.link->bottom = m_nTop + m_Font.m_nHeight;
        m_Links.push_back(*m_Pen.link);
    }

    std::string_view m_Input;
    int m_nWidth;
    const CFont& m_Font;
    Pen m_Pen;
    std::optional<Pen> m_LastBreak;
};

} // namespace

void TextPane::WrapText(std::string_view text, int width, const CFont& font)
{
    LineBreaker breaker(text, width, font);
    breaker.Run();
    m_Text = std::move(breaker.m_Text);
    m_Links = std::move(breaker.m_Links);
    m_pFont = &font;
    m_nWidth = width;
    m_nHeight = breaker.m_nTop + 1; // the last line may be underlined
    m_nScroll = 0;
}

void TextPane::Scroll(int pixels, int placeHeight)
{
    // A text of 301 in a place of 100 scrolls from 0 to 201. The inner max keeps the upper bound
    // at 0 for a shorter text, since clamp needs ordered bounds.
    m_nScroll = std::clamp(m_nScroll + pixels, 0, std::max(m_nHeight - placeHeight, 0));
}

bool TextPane::CanScroll(int pixels, int placeHeight) const
{
    return pixels < 0 ? m_nScroll > 0 : m_nScroll + placeHeight < m_nHeight;
}

void TextPane::Draw(int x, int y, int placeHeight, InterfaceColour colour, const TextLink* lit) const
{
    if (!m_pFont)
        return;
    const SurfaceLock screen;
    const PixelView place = screen.Part(x, y, m_nWidth, placeHeight);
    m_pFont->DrawTextFromTop(0, -m_nScroll, m_Text, colour.red, colour.green, colour.blue, place);
    // The parts of a link share its number and light up together. The second row of a lit
    // underline lies just below the line, in the extra pixel of height.
    for (const TextLink& link : m_Links)
        FillRect16(link.left, link.bottom - m_nScroll - 1, link.right - link.left,
            lit && lit->number == link.number ? 2 : 1, RgbToPixel16(colour), place);
}

const TextLink* TextPane::LinkAt(int x, int y) const
{
    const auto found = std::ranges::find_if(m_Links, [=, textY = y + m_nScroll](const TextLink& link)
        { return link.left <= x && x < link.right && link.top <= textY && textY < link.bottom; });
    // Points into m_Links, so it lasts only until the next WrapText.
    return found == m_Links.end() ? nullptr : &*found;
}
