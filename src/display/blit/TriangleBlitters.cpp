#include "display/blit/Blends.h"
#include "display/blit/BlitterGroups.h"
#include "display/blit/SurfaceGeometry.h"

#include <algorithm>
#include <string_view>
#include <utility>

constexpr int TRIANGLE_ROWS = 15;
constexpr int TRIANGLE_PIXELS = 128;
constexpr int TRIANGLE_BOX = 16;

enum TriangleSide
{
    LEFT,
    RIGHT
};

static constexpr int RowWidth(int row)
{
    return 2 * std::min(row + 1, TRIANGLE_ROWS - row);
}

static constexpr int RowX(TriangleSide side, int row)
{
    return side == LEFT ? TRIANGLE_BOX - RowWidth(row) : 0;
}

static constexpr int RowStart(int row)
{
    int pixels = 0;
    for (int above = 0; above < row; above++)
        pixels += RowWidth(above);
    return pixels;
}
static_assert(RowStart(TRIANGLE_ROWS) == TRIANGLE_PIXELS);

// The compiler writes the rows out one by one, each with its fixed width: twice as fast as a loop.
template <TriangleSide SIDE, class EvenRows, class OddRows = EvenRows>
static void BlendTriangle(const uint16_t* triangle, uint16_t* box, int pitch)
{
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

template <TriangleSide SIDE> static void BlitClearTriangle2BPP(uint16_t* scratch)
{
    for (int row = 0; row < TRIANGLE_ROWS; row++)
        std::fill_n(Step(scratch + RowX(SIDE, row), row * SCRATCH_PITCH), RowWidth(row), TRANSPARENT_PIXEL);
}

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
static_assert(DITHER_CLASSES.size() == TRIANGLE_PIXELS);

// Reads the pixels through source(index, pixel in the box) and writes the opaque ones back relit.
template <class Format, TriangleSide SIDE, class Source>
static void LightTriangle(uint16_t* box, int pitch, const LightFactors& light, Source source)
{
    struct
    {
        const uint16_t *red, *green, *blue;
    } ramps[3];
    for (int i = 0; i < 3; i++)
        ramps[i] = {&g_ColourTables.redRamp[light[i * 3] * 32],
            &g_ColourTables.greenRamp[light[i * 3 + 1] * 64],
            &g_ColourTables.blueRamp[light[i * 3 + 2] * 32]};

    int index = 0;
    for (int row = 0; row < TRIANGLE_ROWS; row++)
    {
        uint16_t* to = Step(box + RowX(SIDE, row), row * pitch);
        for (const uint16_t* end = to + RowWidth(row); to < end; to++, index++)
        {
            const uint16_t pixel = source(index, *to);
            if (pixel == TRANSPARENT_PIXEL)
                continue;
            const auto& ramp =
                ramps[DITHER_CLASSES[SIDE == RIGHT ? index : TRIANGLE_PIXELS - 1 - index] - '1'];
            *to = ramp.red[(pixel & Format::RED_MASK) >> Format::RED_SHIFT] |
                  ramp.green[(pixel & Format::GREEN_MASK) >> Format::GREEN_SHIFT] |
                  ramp.blue[pixel & Format::BLUE_MASK];
        }
    }
}

template <class Format, TriangleSide SIDE>
static void BlitRGBMixTriangle2BPP(const uint16_t* triangle, uint16_t* playfield, const LightFactors& light)
{
    LightTriangle<Format, SIDE>(
        playfield, PLAYFIELD_PITCH, light, [triangle](int index, uint16_t) { return triangle[index]; });
}

template <class Format, TriangleSide SIDE>
static void BlitRGBMixTriangleOffScreen2BPP(uint16_t* scratch, const LightFactors& light)
{
    LightTriangle<Format, SIDE>(scratch, SCRATCH_PITCH, light, [](int, uint16_t pixel) { return pixel; });
}

// The wall masks: the source is the wall, the destination the frame behind it.

struct HideBehind
{
    template <class Pixels> static Pixels Mix(Pixels wall, Pixels frame)
    {
        return wall == TRANSPARENT_PIXEL ? frame : Pixels(Pixels{} + TRANSPARENT_PIXEL);
    }
};

struct Tint
{
    uint16_t dithered;
    uint16_t solid;
};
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
        static constexpr uint16_t SHOWN[] = {0, 1, 0, 1, 0, 1, 0, 1, 0};
        Pixels shown;
        std::memcpy(&shown, SHOWN + ROW, sizeof shown);
        const Pixels ghost = frame == TRANSPARENT_PIXEL ? frame : Pixels(HalfOf<Format>(wall) | TINT);
        const Pixels dithered = shown == 0 ? Pixels(Pixels{} + TRANSPARENT_PIXEL) : ghost;
        return wall == TRANSPARENT_PIXEL ? frame : dithered;
    }
};

template <class Format, uint16_t TINT> struct SolidGhostBehind
{
    template <class Pixels> static Pixels Mix(Pixels wall, Pixels frame)
    {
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

template void FillTriangleBlitters<Pixel565>(BlitterTable&);
template void FillTriangleBlitters<Pixel555>(BlitterTable&);
