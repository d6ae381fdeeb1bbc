#pragma once

#include "display/Font.h"
#include "services/InterfaceColours.h"

#include <string>
#include <string_view>
#include <vector>

// Where a text leads to another. One that is broken over several lines has a record for each, with the same
// number.
struct TextLink
{
    int left = 0;
    int top = 0;
    int right = 0;
    int bottom = 0;
    int index = 0;
    int group = 0;  // PersonnelGroup, or 4 for weapons and equipment
    int number = 0; // counted from 0 over the text
};

// A long text with links, laid out at a width and scrolled behind its place on the screen.
class TextPane
{
public:
    // The font must live as long as the text. Lines end with '\n' or '\r'.
    void WrapText(std::string_view text, int width, const CFont& font);

    int Height() const { return m_nHeight; }
    // By pixels, as far as there is more text than the place can show.
    void Scroll(int pixels, int placeHeight);
    bool CanScroll(int pixels, int placeHeight) const;

    void Draw(int x, int y, int placeHeight, InterfaceColour colour, const TextLink* lit = nullptr) const;
    // By a point of the place on the screen; null when there is none.
    const TextLink* LinkAt(int x, int y) const;

    std::vector<TextLink> m_Links;

private:
    std::string m_Text; // with a '\r' wherever a line ends
    const CFont* m_pFont = nullptr;
    int m_nWidth = 0;
    int m_nHeight = 0;
    int m_nScroll = 0;
};
