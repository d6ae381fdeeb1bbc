#pragma once

// The program's clip rectangle in screen pixels, all four bounds inclusive. Panels set it before they draw
// and put the whole screen back afterwards; every change of the display mode does so too.
struct ClipRect
{
    int left = 0;
    int top = 0;
    int right = 0;
    int bottom = 0;
};

// Takes the corners in any order; with clamp they are moved onto the screen first.
void SetClipRect(int x1, int y1, int x2, int y2, bool clamp = true);
ClipRect GetClipRect();
