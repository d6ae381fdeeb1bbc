#include "strategic/TextPane.h"

#include "display/DirectDraw.h"
#include "display/Drawing2D.h"
#include "display/PixelFormat.h"
#include "services/Report.h"

#include <algorithm>
#include <optional>

void TextPane::WrapText(std::string_view text, int width, const CFont& font)
{
    constexpr size_t LINK_CODE = 3; // group, index and the opening bracket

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

    m_Text.clear();
    m_Links.clear();
    m_pFont = &font;
    m_nWidth = width;
    m_nScroll = 0;

    int top = 0;
    Pen pen;
    std::optional<Pen> lastBreak;
    const auto closeLink = [&]
    {
        if (!pen.link)
            return;
        pen.link->right = pen.x;
        pen.link->bottom = top + font.m_nHeight;
        m_Links.push_back(*pen.link);
    };
    const auto startLine = [&]
    {
        m_Text += '\r';
        closeLink();
        top += font.m_nHeight;
        pen.x = 0;
        lastBreak.reset();
        if (pen.link)
        {
            pen.link->left = 0;
            pen.link->top = top;
        }
    };
    const auto noteBreak = [&](size_t output)
    {
        lastBreak = pen;
        lastBreak->output = output;
        lastBreak->records = m_Links.size();
    };

    while (pen.input < text.size())
    {
        const char character = text[pen.input++];
        if (character == '\n' || character == '\r')
        {
            startLine();
            continue;
        }
        if (character == '@')
        {
            if (text.size() - pen.input < LINK_CODE)
                break;
            pen.link = TextLink{.left = pen.x,
                .top = top,
                .index = static_cast<uint8_t>(text[pen.input + 1] - 'A'),
                .group = text[pen.input] - 'a',
                .number = pen.links++};
            pen.input += LINK_CODE;
            continue;
        }
        if (character == ']')
        {
            closeLink();
            pen.link.reset();
            continue;
        }
        if (character == ' ')
            noteBreak(m_Text.size());
        m_Text += character;
        pen.x += font.GetCharWidth(static_cast<uint8_t>(character));
        if (pen.x > width)
        {
            if (!lastBreak || pen.x - lastBreak->x > width)
            {
                const size_t word = m_Text.find_last_of("\r ") + 1;
                DebugPrint(("Word too long: \"" + m_Text.substr(word) + "...\"\n").c_str());
                noteBreak(m_Text.size());
            }
            pen = *lastBreak;
            m_Text.resize(pen.output);
            m_Links.resize(pen.records);
            startLine();
        }
        else if (character == '-')
            noteBreak(m_Text.size());
    }
    closeLink();
    if (!m_Text.empty() && m_Text.back() != '\r')
        top += font.m_nHeight;
    m_nHeight = top + 1; // the last line may be underlined
}

void TextPane::Scroll(int pixels, int placeHeight)
{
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
    for (const TextLink& link : m_Links)
        FillRect16(link.left, link.bottom - m_nScroll - 1, link.right - link.left,
            lit && lit->number == link.number ? 2 : 1, RgbToPixel16(colour), place);
}

const TextLink* TextPane::LinkAt(int x, int y) const
{
    const auto found = std::ranges::find_if(m_Links, [=, textY = y + m_nScroll](const TextLink& link)
        { return link.left <= x && x < link.right && link.top <= textY && textY < link.bottom; });
    return found == m_Links.end() ? nullptr : &*found;
}
