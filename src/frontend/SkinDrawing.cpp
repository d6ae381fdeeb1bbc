/*
 * Draws texts, panels and bars in the colours of one skin, chosen at construction. Callers name a
 * shade, which Colour turns into a table entry and Pixel into a 16-bit value; the text methods
 * that take a shade end in the one that takes a colour.
 */
#include "frontend/SkinDrawing.h"

#include "display/DirectDraw.h"
#include "display/Drawing2D.h"
#include "display/PixelFormat.h"
#include "display/Tooltip.h"

#include <algorithm>

SkinDrawing::SkinDrawing(int skin)
    : m_Title("data/graphics/16-bit/Fonts/verdana20pt.spr"),
      m_Plain("data/graphics/16-bit/Fonts/verdana12pt.spr"),
      m_Small("data/graphics/16-bit/Fonts/verdana10pt.spr"), m_nSkin(skin)
{
}

uint16_t SkinDrawing::Pixel(Shade shade) const
{
    return RgbToPixel16(Colour(shade));
}

uint16_t SkinDrawing::LinePixel() const
{
    // Half of the dark shade: 90, 60, 30 gives 45, 30, 15.
    const InterfaceColour colour = Colour(DARK);
    return RgbToPixel16(colour.red / 2, colour.green / 2, colour.blue / 2);
}

void SkinDrawing::Text(int x, int y, std::string_view text, const CFont& font, Shade shade) const
{
    Text(x, y, text, font, Colour(shade));
}

void SkinDrawing::Text(int x, int y, std::string_view text, const CFont& font, InterfaceColour colour) const
{
    // The lock is held to the end of the function, past the drawing that needs it.
    const SurfaceLock screen;
    font.DrawTextFromTop(x, y, text, colour.red, colour.green, colour.blue, screen);
}

void SkinDrawing::CentredText(int middle, int y, std::string_view text, const CFont& font, Shade shade) const
{
    Text(middle - font.GetTextWidth(text) / 2, y, text, font, shade);
}

const CFont& SkinDrawing::PickFontForWidth(std::string_view text, int width) const
{
    // From large to small, so the first that fits is the largest.
    for (const CFont* font : {&m_Title, &m_Plain})
        if (font->GetTextWidth(text) <= width)
            return *font;
    return m_Small;
}

void SkinDrawing::Outline(const ScreenRect& place, uint16_t pixel) const
{
    OutlineRect16(place.left, place.top, place.Width(), place.Height(), pixel);
}

void SkinDrawing::Panel(const ScreenRect& place) const
{
    DarkenRect16(place.left, place.top, place.Width(), place.Height());
    Outline(place, LinePixel());
}

void SkinDrawing::Bar(const ScreenRect& place, int thousandths, Shade shade) const
{
    Outline(place, LinePixel());
    // The outline takes a pixel on either side: a bar 102 wide has 100 to fill, and 255
    // thousandths fill 25. Shares outside 0 to 1000 are clamped, which needs a width of at least
    // 2.
    const int full = place.Width() - 2;
    FillRect16(place.left + 1, place.top + 1, std::clamp(full * thousandths / 1000, 0, full),
        place.Height() - 2, Pixel(shade));
}

// The :: in the call is needed, as the plain name would find this method.
void SkinDrawing::DrawTooltip(int x, int y, std::string_view text) const
{
    ::DrawTooltip(x, y, text, m_Plain, Colour(), m_nSkin);
}
