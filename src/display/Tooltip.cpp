/*
 * Draws a filled box sized to its text, moved as far as needed to stay on the screen, and the text
 * on top.
 */
#include "display/Tooltip.h"

#include "display/Drawing2D.h"
#include "display/PixelFormat.h"

#include <algorithm>

void DrawTooltip(int x, int y, std::string_view text, const CFont& font, InterfaceColour ink, int skin)
{
    constexpr int EDGE = 3;
    // Indexed by skin, which must be 0 to 2.
    constexpr InterfaceColour BOXES[] = {{65, 18, 18}, {70, 65, 27}, {37, 95, 12}};
    if (text.empty())
        return;
    const SurfaceLock screen;
    const int lines = 1 + static_cast<int>(std::ranges::count(text, '\r'));
    const int width = font.GetTextWidthMultiline(text) + 2 * EDGE;
    const int height = font.m_nHeight * lines + 2 * EDGE;
    // On a screen 640 wide, a box 100 wide gets an x of at most 539.
    x = std::max(0, std::min(x, screen.width - 1 - width));
    y = std::max(0, std::min(y, screen.height - 1 - height));
    FillRect16(x + 1, y + 1, width - 2, height - 2, RgbToPixel16(BOXES[skin]));
    font.DrawTextFromTop(x + EDGE, y + EDGE, text, ink.red, ink.green, ink.blue, screen);
}
