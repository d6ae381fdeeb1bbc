/*
 * Opens a typeface with FreeType in one pixel size, and cuts, measures and writes Windows-1252
 * text with it. Draw and Width both go through Cut, which renders the glyph anew for each
 * character, so a text takes exactly the room that was measured. The faces share one library, and
 * a mutex guards their opening and closing. Cutting takes no lock but overwrites the glyph slot of
 * the face, so threads must not share a Lettering.
 */
#include "Lettering.h"

#include <cstdio>
#include <cstdlib>
#include <ft2build.h>
#include <mutex>
#include <string>
#include FT_FREETYPE_H

namespace
{

// What the codes 128 to 159 of Windows-1252 stand for; 0 where it has no character.
constexpr uint16_t UPPER_CONTROLS[32] = {0x20AC, 0, 0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021, 0x02C6,
    0x2030, 0x0160, 0x2039, 0x0152, 0, 0x017D, 0, 0, 0x2018, 0x2019, 0x201C, 0x201D, 0x2022, 0x2013, 0x2014,
    0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0, 0x017E, 0x0178};

FT_Library Library()
{
    // Made at the first call, which C++ guards against several threads, and kept until the program
    // ends, so that no face outlives it.
    static FT_Library s_Library = []
    {
        FT_Library library = nullptr;
        FT_Init_FreeType(&library);
        return library;
    }();
    return s_Library;
}

// Faces are opened and closed one at a time; each is used by one thread alone.
std::mutex g_FacesMutex;

} // namespace

void Lettering::CloseFace::operator()(FT_FaceRec_* face) const
{
    const std::lock_guard lock(g_FacesMutex);
    FT_Done_Face(face);
}

Lettering::Lettering(bool bold, int pixels)
{
    const std::string path =
        std::string("/usr/share/fonts/truetype/dejavu/DejaVuSans") + (bold ? "-Bold.ttf" : ".ttf");
    FT_Face face = nullptr;
    // Held to the end of the constructor. The reset below finds m_Face empty and so doesn't call
    // CloseFace, which would lock this mutex a second time.
    const std::lock_guard lock(g_FacesMutex);
    if (FT_New_Face(Library(), path.c_str(), 0, &face) != 0)
    {
        std::fprintf(
            stderr, "The sample data need %s: install the package fonts-dejavu-core.\n", path.c_str());
        std::exit(1);
    }
    // A width of 0 means the same as the height.
    FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(pixels));
    m_Face.reset(face);
}

Lettering::Letter Lettering::Cut(uint8_t code) const
{
    // Outside 128 to 159 the code is the Unicode character already; inside, the table translates,
    // so 128 becomes 0x20AC.
    const FT_ULong character = code >= 128 && code < 160 ? UPPER_CONTROLS[code - 128] : code;
    const FT_UInt index = FT_Get_Char_Index(m_Face.get(), character);
    Letter letter;
    // An unknown character gives an empty letter without advance: it draws nothing and takes no
    // room.
    if (index == 0 || FT_Load_Glyph(m_Face.get(), index, FT_LOAD_RENDER | FT_LOAD_TARGET_MONO) != 0)
        return letter;

    const FT_GlyphSlot glyph = m_Face->glyph;
    const FT_Bitmap& bitmap = glyph->bitmap;
    letter.left = glyph->bitmap_left;
    // FreeType counts upwards from the baseline: a top of 7 becomes row -6, and seven rows then
    // end in row 0.
    letter.top = 1 - glyph->bitmap_top;
    letter.width = static_cast<int>(bitmap.width);
    letter.height = static_cast<int>(bitmap.rows);
    // Eight pixels to a byte, the leftmost in the highest bit: x = 10 is in byte 1 under the mask
    // 0x20.
    const auto isInk = [&](int x, int y) -> bool
    { return bitmap.buffer[y * bitmap.pitch + x / 8] & 0x80 >> x % 8; };
    // Some letters come with an empty column behind them, which would tear words apart.
    const auto isBlank = [&](int x)
    {
        for (int y = 0; y < letter.height; y++)
            if (isInk(x, y))
                return false;
        return true;
    };
    while (letter.width > 0 && isBlank(letter.width - 1))
        letter.width--;
    // In 64ths of a pixel, so 640 is 10. Cutting off blank columns does not change it, and a space
    // keeps its room.
    letter.advance = static_cast<int>(glyph->advance.x >> 6);
    for (int y = 0; y < letter.height; y++)
        for (int x = 0; x < letter.width; x++)
            letter.ink.push_back(isInk(x, y));
    return letter;
}

int Lettering::Width(std::string_view text) const
{
    int width = 0;
    for (const char character : text)
        width += Cut(static_cast<uint8_t>(character)).advance;
    return width;
}

void Lettering::Draw(Picture& picture, int x, int baseline, std::string_view text, uint16_t colour) const
{
    for (const char character : text)
    {
        const Letter letter = Cut(static_cast<uint8_t>(character));
        for (int row = 0; row < letter.height; row++)
            for (int column = 0; column < letter.width; column++)
                if (letter.Ink(column, row))
                    picture.Set(x + letter.left + column, baseline + letter.top + row, colour);
        x += letter.advance;
    }
}
