#include "Contents.h"
#include "DataSet.h"
#include "Lettering.h"
#include "Picture.h"

#include <algorithm>
#include <string>

// The game finds the glyphs of a font by looking for blank columns: each glyph is one unbroken run of columns
// with ink, and the sheet begins with the room of a space.

namespace
{

constexpr uint16_t WHITE = 0xFFFF;
constexpr uint16_t DARK = Picture::Colour(8, 12, 16);
constexpr uint16_t AMBER = Picture::Colour(255, 196, 72);
constexpr uint16_t GREEN = Picture::Colour(168, 255, 96);
// Counts as ink when glyphs are looked for, and is never drawn.
constexpr uint16_t MARKER = Picture::Colour(0, 255, 255);

constexpr int FIRST_CODE = 33;
constexpr int CODES = 256 - FIRST_CODE;

enum class Edge
{
    None,
    Shadow,  // to the right and below
    Outline, // above too, but not to the left, which would drive the letters apart
};

struct FontSheet
{
    const char* name;
    bool bold;
    int pixels;
    uint16_t colour;
    Edge edge;
};
constexpr FontSheet FONT_SHEETS[] = {
    {"verdana10pt", false, 11, WHITE, Edge::None},
    {"verdana12pt", false, 12, WHITE, Edge::None},
    {"verdana20pt", false, 18, WHITE, Edge::None},
    {"bookantiqua15pt", true, 14, WHITE, Edge::Shadow},
    {"bookahilite15pt", true, 14, GREEN, Edge::Shadow},
    {"bookanthilite15pt", true, 14, AMBER, Edge::Shadow},
    {"bookantiqua20pt", true, 16, WHITE, Edge::Shadow},
    {"10ptveroutline", false, 11, WHITE, Edge::Outline},
    {"10ptverhilite", false, 11, AMBER, Edge::Outline},
};

Picture DrawSheet(const FontSheet& font)
{
    const Lettering lettering(font.bold, font.pixels);
    const int edge = font.edge == Edge::None ? 0 : 1;
    const int above = font.edge == Edge::Outline ? 1 : 0;
    // The menus place these letters by their top, in fields made for larger ones.
    const int room = font.edge == Edge::Shadow ? 2 : 0;
    // Labels are set without room between letters, and their words must still stand apart.
    const int spaceWidth = edge ? font.pixels / 3 : std::max(2, font.pixels / 3 - 2);

    std::vector<Lettering::Letter> letters;
    int width = spaceWidth + 4;
    int top = 0;
    int bottom = 0;
    for (int code = FIRST_CODE; code < FIRST_CODE + CODES; code++)
    {
        const auto& letter = letters.emplace_back(lettering.Cut(static_cast<uint8_t>(code)));
        width += (letter.width == 0 ? 1 : letter.width + edge) + 1;
        top = std::min(top, letter.top);
        bottom = std::max(bottom, letter.top + letter.height);
    }

    Picture sheet(width, room + above + bottom - top + edge);
    int x = spaceWidth + 4;
    for (const auto& letter : letters)
    {
        const int letterWidth = letter.width == 0 ? 1 : letter.width + edge;
        const int y = room + above + letter.top - top;
        const auto draw = [&](int shiftX, int shiftY, uint16_t colour)
        {
            for (int row = 0; row < letter.height; row++)
                for (int column = 0; column < letter.width; column++)
                    if (letter.Ink(column, row))
                        sheet.Set(x + column + shiftX, y + row + shiftY, colour);
        };
        for (int shiftX = 0; shiftX <= edge; shiftX++)
            for (int shiftY = -above; shiftY <= edge; shiftY++)
                draw(shiftX, shiftY, DARK);
        draw(0, 0, font.colour);

        for (int column = x; column < x + letterWidth; column++)
        {
            bool blank = true;
            for (int row = 0; row < sheet.height; row++)
                blank = blank && sheet.Get(column, row) == TRANSPARENT_PIXEL;
            if (blank)
                sheet.Set(column, 0, MARKER);
        }
        x += letterWidth + 1;
    }
    return sheet;
}

} // namespace

void AddFonts(DataSet& set)
{
    for (const FontSheet& font : FONT_SHEETS)
        set.AddPicture(std::string("fonts\\") + font.name, DrawSheet(font));
}
