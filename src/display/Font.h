#pragma once

#include "display/ImageFile.h"
#include "display/PixelView.h"

#include <array>
#include <string>
#include <string_view>

// A proportional font: one picture with all glyphs from '!' to code 255 side by side. Texts are Windows-1252
// bytes. 13 starts a new line, 9 is as wide as five spaces, 25 is one pixel of room, a NUL ends the text and
// other control codes are skipped.
class CFont
{
public:
    explicit CFont(std::string_view path);
    virtual ~CFont() = default;

    // y is the row on which the letters stand. Only the white of the glyphs is drawn, in the colour given.
    virtual void DrawText(
        int x, int y, std::string_view text, int red, int green, int blue, const PixelView& target) const;
    // The same with y as the text's top row.
    void DrawTextFromTop(
        int x, int y, std::string_view text, int red, int green, int blue, const PixelView& target) const
    {
        DrawText(x, y + m_nBaseline, text, red, green, blue, target);
    }

    int GetCharWidth(uint8_t code) const; // with the spacing behind it
    int GetMaxCharWidth() const;
    int GetTextWidth(std::string_view text) const;
    int GetTextWidthMultiline(std::string_view text) const;       // of the widest line
    std::string_view Cut(std::string_view text, int width) const; // what of its beginning fits

    // Breaks the text into lines no wider than the width, each break a carriage return in place of a space.
    // Gives the number of breaks times the line height, or -1, the text unchanged, when a word is wider than
    // a line and long words may not be broken. Breaks inside long words make the text longer.
    int MeasureWrappedText(std::string& text, int width, bool breakLongWords = false) const;

    // What a text field of that width shows while the cursor stands before the character at length.
    struct TextPart
    {
        int first = 0;
        int count = 0;
    };
    TextPart FitTextEnd(std::string_view text, int width, int length) const;

    int m_nHeight = 0;    // of a line
    int m_nBaseline = -1; // counted from a line's top
    int m_nSpacing = 2;   // pixels behind each glyph; '_' has none, so that underscores join

protected:
    static constexpr int FIRST_CODE = 32;
    static constexpr int GLYPHS = 224;
    struct Glyph
    {
        int start = 0; // column of the sheet
        int width = 0;
    };

    // Calls paint(pixel of the sheet, pixel of the target) for all that lies inside the target.
    template <class Paint>
    void DrawGlyphs(int x, int y, std::string_view text, const PixelView& target, Paint paint) const;

    FramePtr m_lpSheet;
    std::array<Glyph, GLYPHS> m_Glyphs{};
    // As the sheet was loaded: the player may change the gamma setting, which moves both, while it is in use.
    uint16_t m_White = 0;
    uint16_t m_Marker = 0;
};

// For outlined and highlighted glyphs: their white takes the colour given, the rest keeps its own. With the
// colour (255, 0, 255) the white is kept too.
class CColourFont : public CFont
{
public:
    using CFont::CFont;
    void DrawText(int x, int y, std::string_view text, int red, int green, int blue,
        const PixelView& target) const override;
};
