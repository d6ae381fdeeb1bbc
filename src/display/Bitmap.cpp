#include "display/Bitmap.h"

#include "display/DirectDraw.h"
#include "display/blit/BlitterTable.h"

#include <algorithm>

void CBitmap::BlitToBackBuffer(int sourceX, int sourceY, int x, int y, int width, int height) const
{
    const SurfaceLock screen;
    // Both rectangles are cut at the top and left by the same amount, so that the picture stays in its place.
    const int cutX = std::max({0, -x, -sourceX});
    const int cutY = std::max({0, -y, -sourceY});
    const PixelView source = m_Picture.Part(sourceX + cutX, sourceY + cutY, width - cutX, height - cutY);
    const PixelView target = screen.Part(x + cutX, y + cutY, source.width, source.height);
    if (target.pixels)
        g_BlitterTable.BlitArea2BPP(source.pixels, target.width, target.height,
            source.pitch - 2 * target.width, target.pixels, target.pitch - 2 * target.width);
}

void CBitmap::BlitScreenToBackBuffer(int sourceX, int sourceY) const
{
    BlitToBackBuffer(sourceX, sourceY, 0, 0, 640, 480);
}
