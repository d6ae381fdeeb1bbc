/*
 * Draws solid and dotted one-pixel lines and copies full screens of two fixed sizes. A dotted line
 * moves the phase of its kind on before drawing, so the animation runs at the pace of the calls,
 * not of a clock. The two dash colours are shared by the four dotted kinds and stay until
 * SetDottedLineColour2BPP replaces them. Only that conversion depends on the pixel format.
 */
#include "display/blit/BlitterGroups.h"
#include "display/blit/PixelLanes.h"
#include "display/blit/SurfaceGeometry.h"

// Eight pixels of the first colour, eight of the second.
constexpr int DASH = 8;
static uint16_t g_DashColours[2] = {0x0059, 0x0000};

// The values index g_DashPhases.
enum DottedLine
{
    TO_RIGHT,
    TO_LEFT,
    UP,
    DOWN
};

// Each kind of line has its own phase, so that the dashes travel around a rectangle made of all four.
static int g_DashPhases[4];

template <DottedLine KIND> static void BlitDottedLine2BPP(uint16_t* pixel, int count)
{
    int& phase = g_DashPhases[KIND];
    // Raising the phase shifts the dashes towards the first pixel, lowering it shifts them away.
    // The mask wraps at 16 both ways: 0 - 1 becomes 15.
    phase = (phase + (KIND == TO_LEFT || KIND == UP ? 1 : -1)) & (2 * DASH - 1);
    const int step = KIND == TO_RIGHT || KIND == TO_LEFT ? 1 : m_dwPrimaryPitch / 2;
    // From phase 6, two pixels take the first colour, the next eight the second.
    for (int i = 0; i < count; i++)
        pixel[i * step] = g_DashColours[(phase + i) / DASH % 2];
}

static void BlitHorizontalLine2BPP(uint16_t* pixel, int count)
{
    for (int i = 0; i < count; i++)
        pixel[i] = 0x5959;
}

static void BlitVerticalLine2BPP(uint16_t* pixel, int count)
{
    for (int i = 0; i < count; i++)
        *Step(pixel, i * m_dwPrimaryPitch) = 0x0059;
}

// Drops the low bits of each channel: in 565 a green of 200 becomes 50. Values above 255 would
// overrun their channel.
template <class Format> static uint16_t PlainPixel(int red, int green, int blue)
{
    return red >> (8 - Format::RED_BITS) << Format::RED_SHIFT |
           green >> (8 - Format::GREEN_BITS) << Format::GREEN_SHIFT | blue >> (8 - Format::BLUE_BITS);
}

template <class Format>
static void SetDottedLineColour2BPP(int red1, int green1, int blue1, int red2, int green2, int blue2)
{
    g_DashColours[0] = PlainPixel<Format>(red1, green1, blue1);
    g_DashColours[1] = PlainPixel<Format>(red2, green2, blue2);
}

template <int WIDTH, int HEIGHT>
static void BlitScreen2BPP(
    const uint16_t* source, int sourceModulo, uint16_t* destination, int destinationModulo)
{
    // Without gaps between rows the screen is one block, 614400 bytes at 640 x 480.
    if (sourceModulo == 0 && destinationModulo == 0)
    {
        std::memcpy(destination, source, WIDTH * HEIGHT * 2);
        return;
    }
    for (int row = 0; row < HEIGHT; row++)
    {
        std::memcpy(destination, source, WIDTH * 2);
        source = Step(source + WIDTH, sourceModulo);
        destination = Step(destination + WIDTH, destinationModulo);
    }
}

template <class Format> void FillLineBlitters(BlitterTable& table)
{
    table.BlitHorizontalLine2BPP = BlitHorizontalLine2BPP;
    table.BlitHorizontalRightDottedLine2BPP = BlitDottedLine2BPP<TO_RIGHT>;
    table.BlitHorizontalLeftDottedLine2BPP = BlitDottedLine2BPP<TO_LEFT>;
    table.BlitVerticalUpDottedLine2BPP = BlitDottedLine2BPP<UP>;
    table.BlitVerticalDownDottedLine2BPP = BlitDottedLine2BPP<DOWN>;
    table.BlitVerticalLine2BPP = BlitVerticalLine2BPP;
    table.Blit640x480Screen2BPP = BlitScreen2BPP<640, 480>;
    table.Blit800x600Screen2BPP = BlitScreen2BPP<800, 600>;
    table.SetDottedLineColour2BPP = SetDottedLineColour2BPP<Format>;
}

template void FillLineBlitters<Pixel565>(BlitterTable&);
template void FillLineBlitters<Pixel555>(BlitterTable&);
