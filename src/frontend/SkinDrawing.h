#pragma once

#include "display/Font.h"
#include "frontend/ScreenRect.h"
#include "services/InterfaceColours.h"

#include <cstdint>
#include <string_view>

// How the headquarters, the briefings and what follows them draw their texts and lines, on the back buffer.
class SkinDrawing
{
public:
    enum Shade
    {
        DARK,
        MIDDLE,
        BRIGHT, // for what has to be read before a busy picture
    };

    explicit SkinDrawing(int skin);

    InterfaceColour Colour(Shade shade = BRIGHT) const { return InterfaceColourTable[3 * m_nSkin + shade]; }
    uint16_t Pixel(Shade shade = BRIGHT) const;
    uint16_t LinePixel() const; // around panels and bars, which must not outshine what is in them

    // From the text's top. '\r' starts a new line.
    void Text(int x, int y, std::string_view text, const CFont& font, InterfaceColour colour) const;
    void Text(int x, int y, std::string_view text, const CFont& font, Shade shade = BRIGHT) const;
    void CentredText(int middle, int y, std::string_view text, const CFont& font, Shade shade = BRIGHT) const;
    // The largest font in which it is no wider than that; the smallest whatever the width.
    const CFont& PickFontForWidth(std::string_view text, int width) const;

    void Outline(const ScreenRect& place, uint16_t pixel) const;
    // The skin's dark glass, through which the picture below still shows, with a line around it.
    void Panel(const ScreenRect& place) const;
    // A bar of that share, in thousandths.
    void Bar(const ScreenRect& place, int thousandths, Shade shade = BRIGHT) const;
    // Near that point, wholly on the screen.
    void DrawTooltip(int x, int y, std::string_view text) const;

    const CColourFont m_Title;
    const CColourFont m_Plain;
    const CColourFont m_Small;

private:
    const int m_nSkin;
};
