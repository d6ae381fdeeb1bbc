/*
 * Cuts a frame against a clip and hands what is left to the blitters in g_BlitterTable. ClipFrame
 * turns position and size into a VisiblePart, from which the callers derive the source address.
 * Plain rows need only that address and two modulos, while run-length rows have to be walked to
 * find the first visible one. The back buffer forms hold a SurfaceLock while Blit runs; the others
 * write to the view they are given.
 */
#include "display/FrameBlits.h"

#include "display/DirectDraw.h"
#include "display/blit/BlitterTable.h"
#include "services/GameFlags.h"
#include "services/Report.h"

#include <algorithm>

namespace
{

// What is left of a frame after the clip, and where it goes.
struct VisiblePart
{
    int skipX = 0;
    int skipY = 0;
    int width = 0; // 0 when nothing is left
    int height = 0;
    uint16_t* destination = nullptr;
    // Bytes from the end of one drawn row to the start of the next.
    int destinationModulo = 0;
};

// Clip bounds are inclusive, hence the -1 at the edges and the +1 in the sizes. A frame 20 wide at
// x = -5, with a clip from 0 to 99, gives left 0, right 14, skipX 5 and width 15.
VisiblePart ClipFrame(int x, int y, int width, int height, ClipRect clip, const PixelView& target)
{
    clip.left = std::max(clip.left, 0);
    clip.top = std::max(clip.top, 0);
    clip.right = std::min(clip.right, target.width - 1);
    clip.bottom = std::min(clip.bottom, target.height - 1);

    const int left = std::max(x, clip.left);
    const int top = std::max(y, clip.top);
    // Summed in 64 bits, so that a frame far to the right cannot overflow and come out on the
    // left.
    const int right = static_cast<int>(std::min<int64_t>(int64_t{x} + width - 1, clip.right));
    const int bottom = static_cast<int>(std::min<int64_t>(int64_t{y} + height - 1, clip.bottom));
    if (left > right || top > bottom)
        return {};

    VisiblePart part;
    part.skipX = left - x;
    part.skipY = top - y;
    part.width = right - left + 1;
    part.height = bottom - top + 1;
    part.destination = target.At(left, top);
    part.destinationModulo = target.pitch - 2 * part.width;
    return part;
}

// Each row begins with the number of words that follow, so it is stepped over without reading its
// runs. Columns cannot be skipped this way; skipX goes to the blitter instead.
const uint16_t* SkipRunLengthRows(const uint16_t* row, int count)
{
    for (int i = 0; i < count; i++)
        row += *row + 1;
    return row;
}

// The source modulo is what was cut from each row, in bytes: 60 visible pixels of 100 give 80.
void BlitPlain(AreaBlitter blit, const uint16_t* pixels, int width, const VisiblePart& part)
{
    blit(pixels + ptrdiff_t{part.skipY} * width + part.skipX, part.width, part.height,
        2 * (width - part.width), part.destination, part.destinationModulo);
}

// A clip without an extent shows nothing, though its bounds are inclusive.
bool HasExtent(const ClipRect& clip)
{
    // Equal bounds count as empty, so even a clip one pixel wide is refused. BlitFramePart does
    // without this test.
    return clip.left != clip.right && clip.top != clip.bottom;
}

bool Blit(int x, int y, int storedWidth, int height, const uint16_t* pixels, bool opaque,
    const ClipRect& clip, const PixelView& target)
{
    // Run-length frames store their width negated in 16 bits: 65436 stands for 100 pixels.
    const bool runLength = storedWidth > 32767;
    const int width = runLength ? 65536 - storedWidth : storedWidth;
    const VisiblePart part = ClipFrame(x, y, width, height, clip, target);
    if (part.width == 0)
        return false;
    if (runLength)
        g_BlitterTable.BlitCompressedSprite2BPP(SkipRunLengthRows(pixels, part.skipY), part.skipX, part.width,
            part.height, part.destination, part.destinationModulo);
    else
        BlitPlain(
            opaque ? g_BlitterTable.BlitSpriteNT2BPP : g_BlitterTable.BlitSprite2BPP, pixels, width, part);
    return true;
}

bool BlitToBackBuffer(int x, int y, int storedWidth, int height, const uint16_t* pixels, bool opaque)
{
    // These refusals come before the lock, so the surface is not locked for them.
    if (g_bSuppressDrawing || !pixels || !HasExtent(GetClipRect()))
        return false;
    const SurfaceLock screen;
    return Blit(x, y, storedWidth, height, pixels, opaque, GetClipRect(), screen);
}

} // namespace

bool BlitFrameToBackBuffer(int x, int y, const SpriteFrame* frame, bool opaque)
{
    return frame && BlitToBackBuffer(x, y, frame->storedWidth, frame->height, frame->Pixels(), opaque);
}

bool BlitPixelsToBackBuffer(int x, int y, int storedWidth, int height, const uint16_t* pixels)
{
    return BlitToBackBuffer(x, y, storedWidth, height, pixels, false);
}

bool BlitFramePart(int x, int y, const SpriteFrame* frame, const ClipRect& clip, const PixelView& destination)
{
    return !g_bSuppressDrawing && frame &&
           Blit(x, y, frame->storedWidth, frame->height, frame->Pixels(), false, clip, destination);
}

bool BlitFrameToBuffer(
    int x, int y, const SpriteFrame* frame, const ClipRect& clip, const PixelView& destination)
{
    if (g_bSuppressDrawing || !frame || !HasExtent(clip))
        return false;
    const VisiblePart part = ClipFrame(x, y, frame->Width(), frame->Height(), clip, destination);
    if (part.width == 0)
        return false;
    if (!frame->IsRunLength())
        BlitPlain(g_BlitterTable.BlitSprite2BPP, frame->Pixels(), frame->Width(), part);
    return true;
}

bool BlitLightenEx(int x, int y, const SpriteFrame* frame, uint16_t mask, const PixelView& destination)
{
    if (g_bSuppressDrawing || !frame)
        return false;
    // The source address below assumes rows of equal length, which run-length data do not have.
    if (frame->IsRunLength())
    {
        DebugPrint("Trying to use a compressed sprite with lighten function\n");
        return false;
    }
    const int width = frame->Width();
    if (!HasExtent(GetClipRect()))
        return false;
    const VisiblePart part = ClipFrame(x, y, width, frame->Height(), GetClipRect(), destination);
    if (part.width == 0)
        return false;
    g_BlitterTable.BlitSpriteHilightLighten2BPP(frame->Pixels() + ptrdiff_t{part.skipY} * width + part.skipX,
        part.width, part.height, 2 * (width - part.width), part.destination, part.destinationModulo, mask);
    return true;
}
