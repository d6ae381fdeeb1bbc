#pragma once

#include "display/PixelView.h"

// A picture larger than the screen, owned elsewhere, of which parts are shown.
class CBitmap
{
public:
    CBitmap() = default;
    explicit CBitmap(const PixelView& picture) : m_Picture(picture) {}

    int GetWidth() const { return m_Picture.width; }
    int GetHeight() const { return m_Picture.height; }

    // Columns are copied in pairs: an odd last one is left out.
    void BlitToBackBuffer(int sourceX, int sourceY, int x, int y, int width, int height) const;
    void BlitScreenToBackBuffer(int sourceX, int sourceY) const; // 640 x 480

private:
    PixelView m_Picture;
};
