/*
 * Cuts a font picture into glyphs and uses them to measure, break and draw text. The constructor
 * finds the glyphs by the blank columns between them. Measuring and drawing both advance by
 * GetCharWidth, so a text takes the room that was computed for it. The two font classes share
 * DrawGlyphs and differ in the paint step they hand to it.
 */
#include "display/Font.h"

#include "display/PixelFormat.h"

#include <algorithm>

namespace
{

constexpr int CODE_TAB = 9;
constexpr int CODE_NEW_LINE = 13;
constexpr int CODE_DOT = 25;
constexpr int CODE_SPACE = 32;

std::string_view UpToNul(std::string_view text)
{
    return text.substr(0, text.find('\0'));
}

} // namespace

CFont::CFont(std::string_view path)
    : m_lpSheet(LoadImageFile(path, "SP2D")), m_White(RgbToPixel16(255, 255, 255)),
      m_Marker(RgbToPixel16(0, 255, 255))
{
    const PixelView sheet = ViewOf(m_lpSheet.get());
    // The glyphs then keep width 0, so drawing paints nothing.
    if (sheet.width == 0)
        return;
    m_nHeight = sheet.height;

    // The marker colour counts as ink here although neither font paints it. It can therefore hold
    // a glyph with a gap, such as a double quote, together as one.
    const auto hasInk = [&](int column)
    {
        for (int row = 0; row < sheet.height; row++)
            if (*sheet.At(column, row) != TRANSPARENT_PIXEL)
                return true;
        return false;
    };
    int column = 0;
    const auto skipBlankColumns = [&]
    {
        while (column < sheet.width && !hasInk(column))
            column++;
    };

    // The blank columns before the first glyph set how wide a space is.
    skipBlankColumns();
    // GetCharWidth adds the spacing again: 10 blank columns with spacing 2 give width 6 and an
    // advance of 8.
    m_Glyphs[0].width = std::max(column - 2 * m_nSpacing, 0);
    // Glyphs are numbered by order alone, starting with '!' at 1. One blank column inside a glyph
    // would shift all that follow.
    for (int glyph = 1; glyph < GLYPHS && column < sheet.width; glyph++)
    {
        m_Glyphs[glyph].start = column;
        while (column < sheet.width && hasInk(column))
            column++;
        m_Glyphs[glyph].width = column - m_Glyphs[glyph].start;
        skipBlankColumns();
    }

    // The letter A stands on the baseline with its left foot, so the lowest ink in its first
    // column marks that row.
    m_nBaseline = sheet.height - 1;
    while (m_nBaseline >= 0 && *sheet.At(m_Glyphs['A' - FIRST_CODE].start, m_nBaseline) == TRANSPARENT_PIXEL)
        m_nBaseline--;
}

// Each glyph is cut to the target before its loops, so paint never gets a pixel outside. A pen at
// -3 starts with the glyph's column 3.
template <class Paint>
void CFont::DrawGlyphs(int x, int y, std::string_view text, const PixelView& target, Paint paint) const
{
    const PixelView sheet = ViewOf(m_lpSheet.get());
    int pen = x;
    int top = y - m_nBaseline;
    for (const char character : UpToNul(text))
    {
        // char may be signed; without the cast, codes above 127 could become negative indexes.
        const uint8_t code = static_cast<uint8_t>(character);
        if (code == CODE_NEW_LINE)
        {
            pen = x;
            top += m_nHeight;
            continue;
        }
        if (code > CODE_SPACE)
        {
            const Glyph& glyph = m_Glyphs[code - FIRST_CODE];
            const int left = std::max(0, -pen);
            const int right = std::min(glyph.width, target.width - pen);
            const int bottom = std::min(m_nHeight, target.height - top);
            for (int row = std::max(0, -top); row < bottom; row++)
                for (int column = left; column < right; column++)
                    paint(*sheet.At(glyph.start + column, row), *target.At(pen + column, top + row));
        }
        pen += GetCharWidth(code);
    }
}

void CFont::DrawText(
    int x, int y, std::string_view text, int red, int green, int blue, const PixelView& target) const
{
    const uint16_t colour = RgbToPixel16(red, green, blue);
    DrawGlyphs(x, y, text, target,
        [&](uint16_t ink, uint16_t& pixel)
        {
            if (ink == m_White)
                pixel = colour;
        });
}

void CColourFont::DrawText(
    int x, int y, std::string_view text, int red, int green, int blue, const PixelView& target) const
{
    const uint16_t colour = RgbToPixel16(red, green, blue);
    // The transparent colour cannot be wanted as ink, so it serves as the sign to copy the sheet's
    // pixels unchanged.
    const bool ownColours = colour == TRANSPARENT_PIXEL;
    DrawGlyphs(x, y, text, target,
        [&](uint16_t ink, uint16_t& pixel)
        {
            if (ink == TRANSPARENT_PIXEL || ink == m_Marker)
                return;
            if (ownColours)
                pixel = ink;
            else
                pixel = ink == m_White ? colour : g_ColourTables.gamma[ink];
        });
}

int CFont::GetCharWidth(uint8_t code) const
{
    // Tab and dot must come before the test for control codes, which would give them no width.
    if (code == CODE_TAB)
        return 5 * GetCharWidth(CODE_SPACE);
    if (code == CODE_DOT)
        return 1;
    if (code < FIRST_CODE)
        return 0;
    return m_Glyphs[code - FIRST_CODE].width + (code == '_' ? 0 : m_nSpacing);
}

int CFont::GetMaxCharWidth() const
{
    int widest = 0;
    for (int code = FIRST_CODE; code < 256; code++)
        widest = std::max(widest, GetCharWidth(static_cast<uint8_t>(code)));
    return widest;
}

int CFont::GetTextWidth(std::string_view text) const
{
    text = UpToNul(text);
    if (text.empty())
        return 0;
    // The spacing behind the last glyph does not count: two glyphs of width 5 with spacing 2 take
    // 12, not 14.
    int width = -m_nSpacing;
    for (const char character : text)
        width += GetCharWidth(static_cast<uint8_t>(character));
    return width;
}

int CFont::GetTextWidthMultiline(std::string_view text) const
{
    text = UpToNul(text);
    int widest = 0;
    while (!text.empty())
    {
        const std::string_view line = text.substr(0, text.find('\r'));
        widest = std::max(widest, GetTextWidth(line));
        // Removes the line with its carriage return; the last line may have none.
        text.remove_prefix(std::min(line.size() + 1, text.size()));
    }
    return widest;
}

std::string_view CFont::Cut(std::string_view text, int width) const
{
    // Measures again after each character taken off. The result points into the caller's text.
    while (!text.empty() && GetTextWidth(text) > width)
        text.remove_suffix(1);
    return text;
}

// Fills lines greedily, word by word, in a copy. Unlike GetTextWidth it counts the spacing behind
// a line's last glyph, so lines break slightly early.
int CFont::MeasureWrappedText(std::string& text, int width, bool breakLongWords) const
{
    constexpr size_t NONE = std::string::npos;
    std::string wrapped;
    int lineWidth = 0;
    size_t lastSpace = NONE; // of the line that grows

    const std::string_view source = UpToNul(text);
    for (size_t position = 0; position < source.size();)
    {
        const size_t end = std::min(source.find_first_of(" \r", position), source.size());
        const std::string_view word = source.substr(position, end - position);
        int wordWidth = 0;
        for (const char character : word)
            wordWidth += GetCharWidth(static_cast<uint8_t>(character));
        if (wordWidth > width && !breakLongWords)
            return -1;

        // The word does not fit, so the space before it becomes the break. At width 50, a word of
        // 30 and a space of 8 leave too little for another 30.
        if (!word.empty() && lineWidth + wordWidth > width && lastSpace != NONE)
        {
            wrapped[lastSpace] = '\r';
            lastSpace = NONE;
            lineWidth = 0;
        }
        for (const char character : word)
        {
            const int room = GetCharWidth(static_cast<uint8_t>(character));
            // Words that fit a line pass through unbroken. A character wider than the whole line
            // still gets a line to itself, as no break is made at width 0.
            if (lineWidth > 0 && lineWidth + room > width)
            {
                wrapped += '\r';
                lineWidth = 0;
            }
            wrapped += character;
            lineWidth += room;
        }
        if (end < source.size())
        {
            const bool newLine = source[end] == '\r';
            // After a carriage return the earlier space belongs to a finished line and must not be
            // turned into a break.
            lastSpace = newLine ? NONE : wrapped.size();
            lineWidth = newLine ? 0 : lineWidth + GetCharWidth(CODE_SPACE);
            wrapped += source[end];
        }
        position = end + 1;
    }

    // Only now may the text change, because source points into it. Anything from a NUL on is lost.
    text = std::move(wrapped);
    // Counts the breaks that were there before as well; three lines give two line heights.
    return static_cast<int>(std::count(text.begin(), text.end(), '\r')) * m_nHeight;
}

// Goes back from the cursor as far as the width allows. With characters 10 wide, width 30 and the
// cursor at 4, it gives first 1 and count 3.
CFont::TextPart CFont::FitTextEnd(std::string_view text, int width, int length) const
{
    text = UpToNul(text);
    const int size = static_cast<int>(text.size());
    length = std::clamp(length, 0, size);
    int used = 0;
    // Each success uses up some of the width, so the order of the calls matters.
    const auto fits = [&](int index)
    {
        const int room = GetCharWidth(static_cast<uint8_t>(text[index]));
        if (used + room > width)
            return false;
        used += room;
        return true;
    };

    int first = length;
    while (first > 0 && fits(first - 1))
        first--;
    int end = length;
    // Only when the whole beginning fits is the remaining room filled from behind the cursor: at
    // cursor 1 the same field shows characters 0 to 2.
    if (first == 0)
        while (end < size && fits(end))
            end++;
    return {first, end - first};
}
