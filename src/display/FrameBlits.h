#pragma once

#include "display/ClipRect.h"
#include "display/DirectDraw.h"

// Frames drawn with their top left corner at a point. They lock what they draw on themselves, so there are no
// forms for callers that hold a lock. Nothing is drawn while drawing is suppressed. The answer is true when a
// part of the frame lay inside the clip.

// Clipped to the clip rectangle. An opaque plain frame shows its transparent colour; run-length frames always
// leave it out.
bool BlitFrameToBackBuffer(int x, int y, const SpriteFrame* frame, bool opaque = false);
// The same for a frame whose pixels lie apart from its sizes; a stored width above 32767 means run-length
// rows.
bool BlitPixelsToBackBuffer(int x, int y, int storedWidth, int height, const uint16_t* pixels);
// Into a buffer, with a clip of its own. Plain frames only: a run-length frame leaves the buffer as it was.
bool BlitFrameToBuffer(
    int x, int y, const SpriteFrame* frame, const ClipRect& clip, const PixelView& destination);
// Frames of both kinds, cut to a part that may be as narrow as one pixel.
bool BlitFramePart(
    int x, int y, const SpriteFrame* frame, const ClipRect& clip, const PixelView& destination);
// Each channel becomes the lighter of frame and destination, then the mask is applied to the pixel. Black is
// what the frame leaves out. Refuses run-length frames.
bool BlitLightenEx(
    int x, int y, const SpriteFrame* frame, uint16_t mask, const PixelView& destination = BackBuffer());
