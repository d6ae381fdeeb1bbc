#pragma once

#include <array>
#include <cstdint>

// Every pixel routine, reached through one table that is filled once for the display's pixel format, so that
// no caller asks for the format. Pitches and modulos count bytes; a modulo is what is left to step over after
// a row's last pixel. Callers clip, except where a routine says that it does. TRANSPARENT_PIXEL is the colour
// key wherever transparency is spoken of.

// A light on a half-diamond of the map: red, green and blue for each of its three dither classes, from 0
// (black) over 8 (unchanged) to 15 (nearly doubled).
using LightFactors = std::array<uint8_t, 9>;

using AreaBlitter = void (*)(const uint16_t* source, int width, int height, int sourceModulo,
    uint16_t* destination, int destinationModulo);
using ScreenBlitter = void (*)(
    const uint16_t* source, int sourceModulo, uint16_t* destination, int destinationModulo);
using LineBlitter = void (*)(uint16_t* first, int count);

// Composes a frame that lies in the scratch buffer against the surface, or against the playfield bitmap.
// Source x, y and the scratch's pitch say where the frame is, destination x, y where it will appear. The
// mask-clear routines clip to g_BlitClipRect and step the surface by the primary pitch; the playfield
// routines clip to the playfield bitmap.
using ScratchBlitter = void (*)(uint16_t* scratch, uint16_t* surface, int sourceX, int sourceY, int width,
    int height, int destinationX, int destinationY, int scratchPitch);

// Half-diamonds, 15 rows of up to 16 pixels, stored as 128 pixels without gaps; "left" ones point to the
// left. The destination is the top left corner of the 16 x 15 box around them.
using TriangleBlitter = void (*)(const uint16_t* triangle, uint16_t* playfield);
using ClearTriangleBlitter = void (*)(uint16_t* scratch);
using LitTriangleBlitter = void (*)(const uint16_t* triangle, uint16_t* playfield, const LightFactors& light);
using RelightTriangleBlitter = void (*)(uint16_t* scratch, const LightFactors& light);
// The triangle is a piece of wall in front of the frame in the scratch.
using MaskTriangleBlitter = void (*)(const uint16_t* triangle, uint16_t* scratch, int scratchPitch);

using UnusedBlitter = void (*)();

struct BlitterTable
{
    // 0: keeps only the green of a rectangle of the surface, in groups of four pixels.
    void (*BlitGreenArea2BPP)(uint16_t* surface, int x, int y, int width, int height);

    // 1 to 6: each dotted line drawn again has its dashes moved on by one pixel.
    LineBlitter BlitHorizontalLine2BPP;
    LineBlitter BlitHorizontalRightDottedLine2BPP;
    LineBlitter BlitHorizontalLeftDottedLine2BPP;
    LineBlitter BlitVerticalUpDottedLine2BPP;
    LineBlitter BlitVerticalDownDottedLine2BPP;
    LineBlitter BlitVerticalLine2BPP;

    // 7 to 12
    AreaBlitter BlitArea2BPP; // moves pairs of pixels: the last column of an odd width is left out
    ScreenBlitter Blit640x480Screen2BPP;
    ScreenBlitter Blit800x600Screen2BPP;
    UnusedBlitter BlitAreaSemiTrans2BPP;
    // To a quarter of the brightness, in groups of four pixels.
    void (*BlitDarkArea2BPP)(uint16_t* surface, int width, int height, int modulo);
    // 2: all transparent, 1: all opaque, 0: mixed.
    uint8_t (*CalculateTileType2BPP)(const uint16_t* triangle);

    // 13 to 20: the blends change the scratch only. Slot 18 then moves it to the surface and leaves the whole
    // source rectangle transparent for the next frame.
    ScratchBlitter BlitAreaMaskClear25Trans2BPP;
    ScratchBlitter BlitAreaMaskClear50Trans2BPP;
    ScratchBlitter BlitAreaMaskClear75Trans2BPP;
    ScratchBlitter BlitAreaMaskClearLight2BPP;
    ScratchBlitter BlitAreaMaskClearDark2BPP;
    ScratchBlitter BlitAreaMaskClear2BPP;
    ScratchBlitter BlitAreaMaskPlayfield2BPP;
    ScratchBlitter BlitAreaMaskPlayfieldTrans2BPP;

    // 21 to 27
    AreaBlitter BlitSprite2BPP;
    AreaBlitter BlitSpriteNT2BPP;    // without the colour key
    AreaBlitter BlitSpriteTrans2BPP; // half and half
    // The lighter of sprite and surface, channel by channel; 0 is what a lightening sprite leaves out.
    AreaBlitter BlitSpriteLighten16Bit2BPP;
    void (*BlitSpriteHilightLighten2BPP)(const uint16_t* source, int width, int height, int sourceModulo,
        uint16_t* destination, int destinationModulo, uint16_t colourMask);
    // Draws columns skip to skip + width - 1 of run-length rows.
    void (*BlitCompressedSprite2BPP)(const uint16_t* firstRow, int skip, int width, int height,
        uint16_t* destination, int destinationModulo);
    UnusedBlitter Unused27;

    // 28 to 41
    UnusedBlitter BlitRGBLeftTriangle2BPP;
    UnusedBlitter BlitRGBRightTriangle2BPP;
    TriangleBlitter BlitLeftTriangle2BPP;
    TriangleBlitter BlitRightTriangle2BPP;
    ClearTriangleBlitter BlitClearLeftTriangle2BPP;
    ClearTriangleBlitter BlitClearRightTriangle2BPP;
    MaskTriangleBlitter BlitLeftMaskTriangle2BPP;
    MaskTriangleBlitter BlitRightMaskTriangle2BPP;
    LitTriangleBlitter BlitRGBMixLeftTriangle2BPP;
    LitTriangleBlitter BlitRGBMixRightTriangle2BPP;
    UnusedBlitter BlitRGBMixLeftTriangleGouraud2BPP;
    UnusedBlitter BlitRGBMixRightTriangleGouraud2BPP;
    RelightTriangleBlitter BlitRGBMixLeftTriangleOffScreen2BPP;
    RelightTriangleBlitter BlitRGBMixRightTriangleOffScreen2BPP;

    // 42 to 49: what stands behind the wall shows through it, green or red, in a checkerboard or solid.
    MaskTriangleBlitter BlitLeftMaskTriangleGood2BPP;
    MaskTriangleBlitter BlitRightMaskTriangleGood2BPP;
    MaskTriangleBlitter BlitLeftMaskTriangleBad2BPP;
    MaskTriangleBlitter BlitRightMaskTriangleBad2BPP;
    MaskTriangleBlitter BlitLeftMaskSolidTriangleGood2BPP;
    MaskTriangleBlitter BlitRightMaskSolidTriangleGood2BPP;
    MaskTriangleBlitter BlitLeftMaskSolidTriangleBad2BPP;
    MaskTriangleBlitter BlitRightMaskSolidTriangleBad2BPP;

    // 50: adds the scratch to the surface's light. 51: the two colours of the dotted lines, 0 to 255 a
    // channel.
    ScratchBlitter BlitAreaMaskClearDynamic2BPP;
    void (*SetDottedLineColour2BPP)(int red1, int green1, int blue1, int red2, int green2, int blue2);
};
static_assert(sizeof(BlitterTable) == 52 * sizeof(UnusedBlitter));

extern BlitterTable g_BlitterTable;

// For g_PixelFormat; the colour tables must exist when the routines are called.
void FillBlitterTable();
