#pragma once

#include "display/DirectDraw.h"

// Simple shapes and effects of the screens outside the missions. Without a target they draw on the back
// buffer. Everything keeps to its target.

// The clip rectangle holds for these two whatever the target is. Black is what the frame leaves out; a pixel
// becomes the lighter of both, channel by channel, but keeps its blue where its own green is the stronger.
void BlitLighten16(int x, int y, const SpriteFrame* frame, const PixelView& target = BackBuffer());
// With green and blue of the frame halved, and the mask applied to what is written.
void BlitLightenMasked16(
    int x, int y, const SpriteFrame* frame, uint16_t mask, const PixelView& target = BackBuffer());

// The source's first 32 x 32 pixels at double size.
void BlitZoom2x32(int x, int y, const PixelView& source, const PixelView& target = BackBuffer());

// On the back buffer these two keep to the clip rectangle.
void PutPixel16(int x, int y, uint16_t colour, const PixelView& target = BackBuffer());
void DrawCircle16(int x, int y, int radius, uint16_t colour, const PixelView& target = BackBuffer());

// These draw nothing while drawing is suppressed.
void FillRect16(int x, int y, int width, int height, uint16_t colour, const PixelView& target = BackBuffer());
void OutlineRect16(int x, int y, int width, int height, uint16_t colour); // one pixel wide, inside
void DarkenRect16(int x, int y, int width, int height, const PixelView& target = BackBuffer());
// Flickers on and off by itself: call it with every picture.
enum class NoiseColour
{
    Red,
    Brown,
    Olive,
};
void DrawStaticNoise(NoiseColour scheme, int x, int y, int width, int height);
