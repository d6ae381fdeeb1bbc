/*
 * Turns a text into a grid of coverage once, in the constructor, which Draw can then blend onto a
 * canvas as often as wanted, in a colour that changes from row to row.
 */
#include "SmoothText.h"

#include "Lettering.h"

#include <algorithm>

namespace
{

// Letters are cut this much larger and thinned out.
constexpr int FINE = 4;

} // namespace

SmoothText::SmoothText(std::string_view text, int pixels, int gap)
    : m_nAscent(pixels), m_nHeight(pixels * 3 / 2)
{
    const Lettering lettering(true, pixels * FINE);
    const int letters = static_cast<int>(text.size());
    m_nWidth = lettering.Width(text) / FINE + gap * letters + 1;
    m_Coverage.resize(static_cast<size_t>(m_nWidth) * m_nHeight);
    // Counted in fine pixels, so that rounding does not add up from letter to letter.
    int pen = 0;
    for (const char character : text)
    {
        const Lettering::Letter letter = lettering.Cut(static_cast<uint8_t>(character));
        for (int row = 0; row < letter.height; row++)
            for (int column = 0; column < letter.width; column++)
            {
                const int x = (pen + letter.left + column) / FINE;
                const int y = (m_nAscent * FINE + letter.top + row) / FINE;
                // Sixteen fine dots make one pixel, so 8 inked ones give 0.5. Dots outside the
                // grid are dropped.
                if (letter.Ink(column, row) && x >= 0 && x < m_nWidth && y >= 0 && y < m_nHeight)
                    m_Coverage[static_cast<size_t>(y) * m_nWidth + x] += 1.0f / (FINE * FINE);
            }
        pen += letter.advance + gap * FINE;
    }
}

void SmoothText::Draw(Canvas& canvas, int x, int baseline, const Colour& top, const Colour& bottom) const
{
    for (int row = 0; row < m_nHeight; row++)
    {
        // The top colour holds for the first 23 percent of the ascent and the bottom one is
        // reached on the baseline; row 10 of an ascent of 20 gives 0.35.
        const float share =
            std::clamp(static_cast<float>(row) / static_cast<float>(m_nAscent) * 1.3f - 0.3f, 0.0f, 1.0f);
        const Colour colour = Mix(top, bottom, share);
        for (int column = 0; column < m_nWidth; column++)
            if (const float coverage = m_Coverage[static_cast<size_t>(row) * m_nWidth + column]; coverage > 0)
                canvas.BlendPixel(x + column, baseline - m_nAscent + row, colour, coverage);
    }
}
