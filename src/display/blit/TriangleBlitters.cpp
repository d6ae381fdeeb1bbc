/*
 * Draws triangles of 128 pixels in a box 16 wide and 15 high: copied, cleared, relit, or used as a
 * wall that masks the frame behind it. RowWidth, RowX and RowStart give the shape at compile time,
 * and BlendTriangle and LightTriangle unroll their rows from them. The mix types decide for each
 * pixel what a wall leaves of the frame. FillTriangleBlitters enters the variants for one pixel
 * format in the table.
 */
#include "display/blit/Blends.h"
#include "display/blit/BlitterGroups.h"
#include "display/blit/SurfaceGeometry.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <string_view>
#include <type_traits>
#include <utility>

constexpr int TRIANGLE_ROWS = 15;
constexpr int TRIANGLE_PIXELS = 128;
constexpr int TRIANGLE_BOX = 16;

enum TriangleSide
{
    LEFT,
    RIGHT
};

// Grows by two pixels a row as far as the middle and shrinks again: row 0 has 2, row 7 has 16, row
// 14 has 2. Every width is even, which the pixel groups and the dithering rely on.
static constexpr int RowWidth(int row)
{
    return 2 * std::min(row + 1, TRIANGLE_ROWS - row);
}

// A left triangle lies against the right edge of its box, so its row 0 starts at column 14.
static constexpr int RowX(TriangleSide side, int row)
{
    return side == LEFT ? TRIANGLE_BOX - RowWidth(row) : 0;
}

// Pixels are stored row after row without gaps, so a row begins after the widths above it: row 2
// at 2 + 4 = 6.
static constexpr int RowStart(int row)
{
    int pixels = 0;
    for (int above = 0; above < row; above++)
        pixels += RowWidth(above);
    return pixels;
}
// Seven growing rows hold 56 pixels, the middle one 16 and the seven shrinking ones 56 again.
static_assert(RowStart(TRIANGLE_ROWS) == TRIANGLE_PIXELS);

// The compiler writes the rows out one by one, each with its fixed width: twice as fast as a loop.
template <TriangleSide SIDE, class EvenRows, class OddRows = EvenRows>
static void BlendTriangle(const uint16_t* triangle, uint16_t* box, int pitch)
{
    // The fold over the comma runs the rows from top to bottom, and the parity of the row picks
    // the mix. The pitch counts bytes, not pixels.
    const auto blendRows = [&]<int... ROWS>(std::integer_sequence<int, ROWS...>)
    {
        (BlendRow<std::conditional_t<ROWS % 2 == 0, EvenRows, OddRows>>(
             triangle + RowStart(ROWS), Step(box + RowX(SIDE, ROWS), ROWS * pitch), RowWidth(ROWS)),
            ...);
    };
    blendRows(std::make_integer_sequence<int, TRIANGLE_ROWS>{});
}

template <TriangleSide SIDE> static void BlitTriangle2BPP(const uint16_t* triangle, uint16_t* playfield)
{
    BlendTriangle<SIDE, KeyedCopy>(triangle, playfield, PLAYFIELD_PITCH);
}

// Clears only the triangle's own shape; the rest of the box keeps what it holds.
template <TriangleSide SIDE> static void BlitClearTriangle2BPP(uint16_t* scratch)
{
    for (int row = 0; row < TRIANGLE_ROWS; row++)
        std::fill_n(Step(scratch + RowX(SIDE, row), row * SCRATCH_PITCH), RowWidth(row), TRANSPARENT_PIXEL);
}

// Sorts by the count of transparent pixels: 2 when all are, 1 when none is, 0 for a mixture.
static uint8_t CalculateTileType2BPP(const uint16_t* triangle)
{
    switch (std::count(triangle, triangle + TRIANGLE_PIXELS, TRANSPARENT_PIXEL))
    {
    case TRIANGLE_PIXELS:
        return 2;
    case 0:
        return 1;
    default:
        return 0;
    }
}

// Which of a light's three colours falls on each pixel of a right triangle. A left triangle has the same
// picture turned upside down.
constexpr std::string_view DITHER_CLASSES = "31"
                                            "1323"
                                            "213132"
                                            "13232321"
                                            "3231313231"
                                            "132323232323"
                                            "21313131321231"
                                            "1323132313232322"
                                            "21312131213232"
                                            "132313131321"
                                            "3231212121"
                                            "13131213"
                                            "312123"
                                            "2312"
                                            "11";
// One digit for each stored pixel; one too few or too many would shift all that follow.
static_assert(DITHER_CLASSES.size() == TRIANGLE_PIXELS);

// The pixels of a triangle that take each of the three colours, as masks of whole pixels.
template <TriangleSide SIDE>
constexpr auto DITHER_MASKS = []
{
    std::array<std::array<uint16_t, TRIANGLE_PIXELS>, 3> masks{};
    // Digits 1 to 3 pick masks 0 to 2. Pixel 0 of a right triangle has the digit 3 and sets
    // masks[2][0]; pixel 0 of a left one reads digit 127, a 1, and sets masks[0][0]. So each pixel
    // is set in exactly one mask.
    for (int i = 0; i < TRIANGLE_PIXELS; i++)
        masks[DITHER_CLASSES[SIDE == RIGHT ? i : TRIANGLE_PIXELS - 1 - i] - '1'][i] = 0xFFFF;
    return masks;
}();

template <class Pixels> static Pixels Load(const void* pixels)
{
    Pixels loaded;
    // Copying the bytes lets a group start at any pixel, without the alignment the wide type would
    // ask of a cast pointer.
    std::memcpy(&loaded, pixels, sizeof loaded);
    return loaded;
}

// Each factor as often as a group has pixels.
using WideFactors = std::array<PixelLanes<8>::Type, 9>;

// The pixels from the given place in the triangle on, relit. This computes what the ramps of the colour
// tables hold, which is quicker than looking up pixel by pixel.
template <class Format, TriangleSide SIDE, class Pixels>
static Pixels Relight(Pixels from, Pixels to, int index, const WideFactors& factors)
{
    const auto mask = [index](int i) { return Load<Pixels>(&DITHER_MASKS<SIDE>[i][index]); };
    const Pixels first = mask(0), second = mask(1), third = mask(2);
    const auto channel = [&](int i, int shift, uint16_t largest)
    {
        // Just one mask is full for a pixel, so the OR lets one factor through. The factors lie as
        // red, green and blue of the first colour, then of the second and the third, hence i, 3 +
        // i and 6 + i.
        const Pixels factor = (first & Load<Pixels>(&factors[i])) | (second & Load<Pixels>(&factors[3 + i])) |
                              (third & Load<Pixels>(&factors[6 + i]));
        // Factors count in eighths: 8 keeps the value, 12 turns 20 into 240 >> 3 = 30. With 16 it
        // would be 40, which the next line cuts to the channel's largest, so that nothing spills
        // into the next channel.
        const Pixels value = (from >> shift & largest) * factor >> 3;
        return (value > largest ? Pixels{} + largest : value) << shift;
    };
    const Pixels relit = channel(0, Format::RED_SHIFT, Format::RED_MAX) |
                         channel(1, Format::GREEN_SHIFT, Format::GREEN_MAX) |
                         channel(2, Format::BLUE_SHIFT, Format::BLUE_MAX);
    // Tested on the source: where that is transparent, the destination stays.
    return from == TRANSPARENT_PIXEL ? to : relit;
}

// Without a triangle the box itself is relit.
template <class Format, TriangleSide SIDE>
static void LightTriangle(const uint16_t* triangle, uint16_t* box, int pitch, const LightFactors& light)
{
    WideFactors factors;
    for (size_t i = 0; i < light.size(); i++)
        factors[i] = PixelLanes<8>::Type{} + light[i];

    const auto lightRow = [&]<int ROW>(std::integral_constant<int, ROW>)
    {
        constexpr int WIDTH = RowWidth(ROW);
        constexpr int INDEX = RowStart(ROW);
        // The widest group that fits: a row of 6 takes groups of 4 at 0 and 2, a row of 10 groups
        // of 8 at 0 and 2, while rows of 2, 4 and 8 need only one.
        constexpr int GROUP = WIDTH >= 8 ? 8 : WIDTH >= 4 ? 4 : 2;
        // Two groups cover every row. They may overlap, so both are read before either is written.
        constexpr int LAST = WIDTH - GROUP;
        using Pixels = typename PixelLanes<GROUP>::Type;
        uint16_t* const to = Step(box + RowX(SIDE, ROW), ROW * pitch);
        // When the box is relit in place, source and destination are the same, and an overlap read
        // after the first write would be lit twice.
        const uint16_t* const from = triangle ? triangle + INDEX : to;
        const auto relight = [&](int x)
        { return Relight<Format, SIDE>(Load<Pixels>(from + x), Load<Pixels>(to + x), INDEX + x, factors); };
        const Pixels left = relight(0);
        if constexpr (LAST > 0)
        {
            const Pixels right = relight(LAST);
            std::memcpy(to + LAST, &right, sizeof right);
        }
        std::memcpy(to, &left, sizeof left);
    };
    // Hands over the row as a type, since the widths and groups in lightRow have to be
    // compile-time constants.
    [&]<int... ROWS>(std::integer_sequence<int, ROWS...>)
    {
        (lightRow(std::integral_constant<int, ROWS>{}), ...);
    }
    (std::make_integer_sequence<int, TRIANGLE_ROWS>{});
}

template <class Format, TriangleSide SIDE>
static void BlitRGBMixTriangle2BPP(const uint16_t* triangle, uint16_t* playfield, const LightFactors& light)
{
    LightTriangle<Format, SIDE>(triangle, playfield, PLAYFIELD_PITCH, light);
}

template <class Format, TriangleSide SIDE>
static void BlitRGBMixTriangleOffScreen2BPP(uint16_t* scratch, const LightFactors& light)
{
    LightTriangle<Format, SIDE>(nullptr, scratch, SCRATCH_PITCH, light);
}

// The wall masks: the source is the wall, the destination the frame behind it.

struct HideBehind
{
    template <class Pixels> static Pixels Mix(Pixels wall, Pixels frame)
    {
        // Where the wall is solid the frame is erased to the transparent pixel.
        return wall == TRANSPARENT_PIXEL ? frame : Pixels(Pixels{} + TRANSPARENT_PIXEL);
    }
};

// The dithered tint is ORed into the halved wall, the solid one is added to it.
struct Tint
{
    uint16_t dithered;
    uint16_t solid;
};
// These serve Pixel565: 0x03E0 is green 31 of 63, 0x7800 red 15 of 31. Pixel555 has its channels
// elsewhere and so its own values below; a further format would take these unless it is
// specialised too.
template <class Format> constexpr Tint GOOD{0x03E0, 0x01E0};
template <class Format> constexpr Tint BAD{0x7800, 0x3800};
template <> constexpr Tint GOOD<Pixel555>{0x01E0, 0x00E0};
template <> constexpr Tint BAD<Pixel555>{0x3C00, 0x1C00};

// Hides the frame on every second pixel, beginning with the first of an even row. Rows start at even columns,
// and so does every group in them.
template <class Format, uint16_t TINT, int ROW> struct GhostBehind
{
    template <class Pixels> static Pixels Mix(Pixels wall, Pixels frame)
    {
        // ROW is the parity and serves as offset: 0 reads 0, 1, 0, 1 and hides column 0, 1 reads
        // 1, 0, 1, 0 and hides column 1. The ninth entry is for eight lanes read from offset 1.
        static constexpr uint16_t SHOWN[] = {0, 1, 0, 1, 0, 1, 0, 1, 0};
        Pixels shown;
        std::memcpy(&shown, SHOWN + ROW, sizeof shown);
        // A transparent frame pixel stays so, or the tint would draw a ghost where there is no
        // frame.
        const Pixels ghost = frame == TRANSPARENT_PIXEL ? frame : Pixels(HalfOf<Format>(wall) | TINT);
        const Pixels dithered = shown == 0 ? Pixels(Pixels{} + TRANSPARENT_PIXEL) : ghost;
        return wall == TRANSPARENT_PIXEL ? frame : dithered;
    }
};

template <class Format, uint16_t TINT> struct SolidGhostBehind
{
    template <class Pixels> static Pixels Mix(Pixels wall, Pixels frame)
    {
        // The sum does not saturate, so a tint must leave room: in Pixel565 a green halved to at
        // most 31 plus 15 is 46 of 63, and no carry reaches red.
        const Pixels ghost = Pixels((HalfOf<Format>(wall) + TINT) & ChannelMasks<Format>::HALF);
        const Pixels shown = frame == TRANSPARENT_PIXEL ? frame : ghost;
        return wall == TRANSPARENT_PIXEL ? frame : shown;
    }
};

template <class Format, TriangleSide SIDE, uint16_t TINT>
constexpr MaskTriangleBlitter Ghost =
    BlendTriangle<SIDE, GhostBehind<Format, TINT, 0>, GhostBehind<Format, TINT, 1>>;
template <class Format, TriangleSide SIDE, uint16_t TINT>
constexpr MaskTriangleBlitter SolidGhost = BlendTriangle<SIDE, SolidGhostBehind<Format, TINT>>;

// Only the lighting and the ghosts depend on the format. The mask entries take the pitch from
// their caller, while copying, clearing and lighting have the playfield's or the scratch buffer's
// built in.
template <class Format> void FillTriangleBlitters(BlitterTable& table)
{
    table.CalculateTileType2BPP = CalculateTileType2BPP;
    table.BlitLeftTriangle2BPP = BlitTriangle2BPP<LEFT>;
    table.BlitRightTriangle2BPP = BlitTriangle2BPP<RIGHT>;
    table.BlitClearLeftTriangle2BPP = BlitClearTriangle2BPP<LEFT>;
    table.BlitClearRightTriangle2BPP = BlitClearTriangle2BPP<RIGHT>;
    table.BlitLeftMaskTriangle2BPP = BlendTriangle<LEFT, HideBehind>;
    table.BlitRightMaskTriangle2BPP = BlendTriangle<RIGHT, HideBehind>;
    table.BlitRGBMixLeftTriangle2BPP = BlitRGBMixTriangle2BPP<Format, LEFT>;
    table.BlitRGBMixRightTriangle2BPP = BlitRGBMixTriangle2BPP<Format, RIGHT>;
    table.BlitRGBMixLeftTriangleOffScreen2BPP = BlitRGBMixTriangleOffScreen2BPP<Format, LEFT>;
    table.BlitRGBMixRightTriangleOffScreen2BPP = BlitRGBMixTriangleOffScreen2BPP<Format, RIGHT>;
    table.BlitLeftMaskTriangleGood2BPP = Ghost<Format, LEFT, GOOD<Format>.dithered>;
    table.BlitRightMaskTriangleGood2BPP = Ghost<Format, RIGHT, GOOD<Format>.dithered>;
    table.BlitLeftMaskTriangleBad2BPP = Ghost<Format, LEFT, BAD<Format>.dithered>;
    table.BlitRightMaskTriangleBad2BPP = Ghost<Format, RIGHT, BAD<Format>.dithered>;
    table.BlitLeftMaskSolidTriangleGood2BPP = SolidGhost<Format, LEFT, GOOD<Format>.solid>;
    table.BlitRightMaskSolidTriangleGood2BPP = SolidGhost<Format, RIGHT, GOOD<Format>.solid>;
    table.BlitLeftMaskSolidTriangleBad2BPP = SolidGhost<Format, LEFT, BAD<Format>.solid>;
    table.BlitRightMaskSolidTriangleBad2BPP = SolidGhost<Format, RIGHT, BAD<Format>.solid>;
}

// The template's body is in this file alone, so each format in use has to be instantiated here for
// the linker to find it.
template void FillTriangleBlitters<Pixel565>(BlitterTable&);
template void FillTriangleBlitters<Pixel555>(BlitterTable&);
