/*
 * Sets and reads the one clip rectangle that the blitters share, and keeps its corners in order.
 */
#include "display/ClipRect.h"

#include "display/blit/SurfaceGeometry.h"

#include <algorithm>

void SetClipRect(int x1, int y1, int x2, int y2, bool clamp)
{
    if (clamp)
    {
        // A surface without size would give -1 here, but std::clamp needs an upper bound not below
        // the lower.
        const int right = std::max(GetPrimarySurfaceWidth() - 1, 0);
        const int bottom = std::max(GetPrimarySurfaceDepth() - 1, 0);
        x1 = std::clamp(x1, 0, right);
        x2 = std::clamp(x2, 0, right);
        y1 = std::clamp(y1, 0, bottom);
        y2 = std::clamp(y2, 0, bottom);
    }
    g_BlitClipRect = {std::min(x1, x2), std::min(y1, y2), std::max(x1, x2), std::max(y1, y2)};
}

ClipRect GetClipRect()
{
    return g_BlitClipRect;
}
