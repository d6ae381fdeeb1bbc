#pragma once

#include "display/Drawing2D.h"
#include "display/Font.h"
#include "interface/InterfacePictures.h"
#include "map/Geometry.h"
#include "services/InterfaceColours.h"

#include <string_view>

struct PanelBox
{
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;

    bool Contains(const ScreenPoint& point) const
    {
        return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
    }
};

// Which row comes first when the mouse holds a scroll bar there.
int FirstRowAt(int y, const PanelBox& scrollBar, int lastFirstRow);

// What all panels of a mission are made of: dark glass through which the map shows, and solid letters, lines
// and signs in the colours of the mission's skin. They are drawn on the back buffer.
class CPanelStyle
{
public:
    enum Shade
    {
        DARK,
        MIDDLE,
        BRIGHT,
        WHITE, // for all that has to be read at a glance
        GREY,
        ALARM,
        GOOD,
        FAIR,
        POOR,
    };

    explicit CPanelStyle(int skin);

    uint16_t Pixel(Shade shade) const;
    void Glass(const PanelBox& box) const;
    void RedGlass(const PanelBox& box) const; // over dark glass: something is wrong
    static void GreyOut(const PanelBox& box); // what is there loses its colours
    void Outline(const PanelBox& box, Shade shade = DARK) const;
    void Fill(const PanelBox& box, Shade shade) const;
    // How much is left of something.
    void Bar(const PanelBox& box, int value, int full) const;
    NoiseColour Noise() const { return static_cast<NoiseColour>(m_nSkin); }
    void ScrollBar(const PanelBox& box, int firstRow, int shownRows, int allRows) const;
    // From the text's top.
    void Text(int x, int y, std::string_view text, Shade shade = WHITE) const;
    void TextEndingAt(int right, int y, std::string_view text, Shade shade = WHITE) const;
    // A box near the mouse, wholly on the screen. '\r' starts a new line.
    void Tooltip(const ScreenPoint& mouse, std::string_view text) const;

    const CInterfacePictures m_Pictures;
    const CColourFont m_Font; // with a dark edge, to be read on everything

private:
    InterfaceColour Colour(Shade shade) const;

    const int m_nSkin;
};
