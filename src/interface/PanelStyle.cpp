/*
 * Draws the basic parts of a panel on the back buffer: glass, frames, bars, letters and tooltips.
 * Callers name a Shade, which Colour turns into a colour and Pixel into the 16-bit value that the
 * drawing calls take. Some shades are the same in each skin, the others come from the skin's part
 * of a table. Nothing is remembered between calls, so what is drawn later covers what was drawn
 * before.
 */
#include "interface/PanelStyle.h"

#include "display/PixelFormat.h"
#include "display/Tooltip.h"

#include <algorithm>

// For a bar at y 100 with height 50 and lastFirstRow 4, the mouse at 125 gives 25 * 5 / 50 = 2. At
// 150 the result would be 5, which the clamp brings back to 4. The height must not be 0, nor
// lastFirstRow negative.
int FirstRowAt(int y, const PanelBox& scrollBar, int lastFirstRow)
{
    return std::clamp((y - scrollBar.y) * (lastFirstRow + 1) / scrollBar.height, 0, lastFirstRow);
}

CPanelStyle::CPanelStyle(int skin)
    : m_Pictures(skin), m_Font("data/graphics/16-bit/fonts/10ptveroutline.spr"),
      m_nSkin(std::clamp(skin, 0, static_cast<int>(std::size(INTERFACE_SKIN_FOLDERS)) - 1))
{
}

InterfaceColour CPanelStyle::Colour(Shade shade) const
{
    switch (shade)
    {
    case WHITE:
        return {240, 240, 235};
    case GREY:
        return {150, 150, 150};
    case ALARM:
        return {255, 50, 40};
    case GOOD:
        return {70, 205, 80};
    case FAIR:
        return {240, 200, 50};
    case POOR:
        return {255, 70, 50};
    default:
        // DARK, MIDDLE and BRIGHT must stay the first three values of Shade, since they count the
        // three entries of a skin: BRIGHT in skin 2 is entry 3 * 2 + 2 = 8.
        return InterfaceColourTable[3 * m_nSkin + shade];
    }
}

uint16_t CPanelStyle::Pixel(Shade shade) const
{
    return RgbToPixel16(Colour(shade));
}

void CPanelStyle::Glass(const PanelBox& box) const
{
    DarkenRect16(box.x, box.y, box.width, box.height);
}

void CPanelStyle::RedGlass(const PanelBox& box) const
{
    const uint16_t red = RgbToPixel16(120, 0, 0);
    const PixelView part = BackBuffer().Part(box.x, box.y, box.width, box.height);
    // The bits of the red are added to each pixel, so green and blue stay as they are and the map
    // still shows.
    for (int y = 0; y < part.height; y++)
        for (int x = 0; x < part.width; x++)
            *part.At(x, y) |= red;
}

void CPanelStyle::GreyOut(const PanelBox& box)
{
    const PixelView part = BackBuffer().Part(box.x, box.y, box.width, box.height);
    for (int y = 0; y < part.height; y++)
        for (int x = 0; x < part.width; x++)
        {
            const Rgb colour = PixelToRgb16(*part.At(x, y));
            // Dividing by 4 and not by 3 also darkens: 200, 100 and 60 give 90, where the mean is
            // 120. A second call on the same box darkens it further.
            const int grey = (colour.red + colour.green + colour.blue) / 4;
            *part.At(x, y) = RgbToPixel16(grey, grey, grey);
        }
}

void CPanelStyle::Outline(const PanelBox& box, Shade shade) const
{
    OutlineRect16(box.x, box.y, box.width, box.height, Pixel(shade));
}

void CPanelStyle::Fill(const PanelBox& box, Shade shade) const
{
    FillRect16(box.x, box.y, box.width, box.height, Pixel(shade));
}

void CPanelStyle::Bar(const PanelBox& box, int value, int full) const
{
    constexpr int GOOD_ABOVE = 65, POOR_BELOW = 33; // per cent
    if (full <= 0)
        return;
    value = std::clamp(value, 0, full);
    const int share = value * 100 / full;
    // Whatever is left shows at least one pixel: 1 of 100 in a box 52 wide would give 50 * 1 / 100
    // = 0. Only a value of 0 leaves the bar empty.
    const int length = value == 0 ? 0 : std::max((box.width - 2) * value / full, 1);
    FillRect16(box.x, box.y, box.width, box.height, 0);
    Fill({box.x + 1, box.y + 1, length, box.height - 2}, share > GOOD_ABOVE   ? GOOD
                                                         : share < POOR_BELOW ? POOR
                                                                              : FAIR);
}

void CPanelStyle::ScrollBar(const PanelBox& box, int firstRow, int shownRows, int allRows) const
{
    Outline(box, MIDDLE);
    // With 100 pixels inside, first row 5 and 10 of 20 rows shown, the slider starts 25 down and
    // is 50 long. allRows must not be 0, as both divisions use it.
    const int inside = box.height - 4;
    Fill({box.x + 2, box.y + 2 + inside * firstRow / allRows, box.width - 4, inside * shownRows / allRows},
        BRIGHT);
}

void CPanelStyle::Text(int x, int y, std::string_view text, Shade shade) const
{
    const InterfaceColour colour = Colour(shade);
    const SurfaceLock screen;
    m_Font.DrawTextFromTop(x, y, text, colour.red, colour.green, colour.blue, screen);
}

void CPanelStyle::TextEndingAt(int right, int y, std::string_view text, Shade shade) const
{
    Text(right - m_Font.GetTextWidth(text), y, text, shade);
}

void CPanelStyle::Tooltip(const ScreenPoint& mouse, std::string_view text) const
{
    constexpr int ABOVE = 30;
    // Each further line lifts the start of the text by one line height, so that the box grows
    // upwards, away from the mouse.
    const int moreLines = static_cast<int>(std::ranges::count(text, '\r'));
    DrawTooltip(
        mouse.x, mouse.y - ABOVE - moreLines * m_Font.m_nHeight, text, m_Font, Colour(WHITE), m_nSkin);
}
