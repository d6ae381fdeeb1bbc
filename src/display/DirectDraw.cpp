/*
 * Keeps the display's two surfaces in memory and brings the drawn picture to the window. Drawing
 * goes to the back buffer; FlipSurface copies that to the primary surface under a lock, and the
 * end of the lock presents it. A mode must be set first, since both surfaces are empty until then.
 */
#include "display/DirectDraw.h"

#include "display/ClipRect.h"
#include "display/PixelFormat.h"
#include "display/blit/SurfaceGeometry.h"
#include "platform/Window.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <cstdlib>

CDirectDraw* g_lpDirectDraw = nullptr;

PixelView BackBuffer()
{
    return g_lpDirectDraw ? g_lpDirectDraw->GetSurface(BACK_BUFFER) : PixelView{};
}

// The old pitch is read here, before the body sets a new one.
SurfaceLock::SurfaceLock(SurfaceId id)
    : PixelView(g_lpDirectDraw ? g_lpDirectDraw->GetSurface(id) : PixelView{}), m_Id(id),
      m_nPitchBefore(GetPrimarySurfacePitch())
{
    if (m_Id == BACK_BUFFER)
        SetPrimarySurfacePitch(pitch);
}

SurfaceLock::~SurfaceLock()
{
    // Each lock puts back what it found, so nested locks must end in reverse order.
    if (m_Id == BACK_BUFFER)
        SetPrimarySurfacePitch(m_nPitchBefore);
    else if (pixels)
        Platform::Present(pixels, pitch);
}

CDirectDraw::CDirectDraw()
{
    g_lpDirectDraw = this;
}

CDirectDraw::~CDirectDraw()
{
    g_lpDirectDraw = nullptr;
}

bool CDirectDraw::SetMode(int width, int height, bool force)
{
    if (!force && width == m_nWidth && height == m_nHeight)
        return true;
    if (!ChangeMode(width, height))
        return false;
    // Must follow ChangeMode: SetClipRect clamps to the surface size, so going from 640 to 800
    // columns any earlier would leave the right edge at 639.
    SetClipRect(0, 0, width - 1, height - 1);
    return true;
}

bool CDirectDraw::ChangeMode(int width, int height)
{
    if (width <= 0 || height <= 0)
        return false;
    m_nWidth = width;
    m_nHeight = height;
    const size_t size = static_cast<size_t>(width) * static_cast<size_t>(height);
    // This may move the pixels, so views and locks taken before a mode change must not be used
    // after it.
    m_Primary.assign(size, 0);
    m_BackBuffer.assign(size, 0);
    SetPrimarySurfaceWidth(width);
    SetPrimarySurfaceDepth(height);
    SetPrimarySurfacePitch(width * 2);
    Platform::SetPictureSize(width, height);
    Platform::Present(m_Primary.data(), width * 2);
    return true;
}

PixelView CDirectDraw::GetSurface(SurfaceId id)
{
    auto& surface = id == PRIMARY_SURFACE ? m_Primary : m_BackBuffer;
    return {surface.data(), m_nWidth, m_nHeight, m_nWidth * 2};
}

void CDirectDraw::ClearSurface(SurfaceId id, uint16_t colour)
{
    const SurfaceLock surface(id);
    // Both surfaces have the same size, so the back buffer's count holds for either.
    std::fill_n(surface.pixels, m_BackBuffer.size(), colour);
}

void CDirectDraw::FlipSurface()
{
    if (!g_bSuppressDrawing)
        CopyBackToPrimary();
}

void CDirectDraw::CopyBackToPrimary()
{
    // Held for its destructor, which presents the pixels once the copy is done.
    const SurfaceLock primary(PRIMARY_SURFACE);
    std::copy(m_BackBuffer.begin(), m_BackBuffer.end(), m_Primary.begin());
}

void CDirectDraw::DrawLine(
    int x1, int y1, int x2, int y2, int red, int green, int blue, const LineStyle& style)
{
    // A line with one end out of range is dropped whole, not shortened. This also bounds the
    // number of steps below.
    const auto isNear = [&](int x, int y)
    {
        if (style.playfield)
            return x >= 0 && x < PLAYFIELD_WIDTH && y >= 0 && y < PLAYFIELD_DEPTH;
        return std::min(x, y) >= -640 && std::max(x, y) <= 1280;
    };
    if (!isNear(x1, y1) || !isNear(x2, y2))
        return;

    // Lines belong to the missions, whose picture is 640 x 480 in every mode.
    const PixelView target = GetSurface(BACK_BUFFER).Part(0, 0, 640, 480);
    const ClipRect clip =
        !style.playfield && style.clip ? GetClipRect() : ClipRect{0, 0, target.width - 1, target.height - 1};
    const int scrollX = style.playfield ? style.scrollX : 0;
    const int scrollY = style.playfield ? style.scrollY : 0;
    const uint16_t colour = RgbToPixel16(red, green, blue);

    const int width = std::abs(x2 - x1);
    const int height = std::abs(y2 - y1);
    const bool steep = height > width;
    const int major = std::max(width, height);
    const int minor = std::min(width, height);
    const int stepX = x2 >= x1 ? 1 : -1;
    const int stepY = y2 >= y1 ? 1 : -1;

    // Bresenham's method: from (0, 0) to (4, 2) it visits (0, 0), (1, 1), (2, 1) and (3, 2). Equal
    // ends draw nothing.
    int error = 2 * minor - major;
    // With period 3 the first dot is point 2, then 5. Marching lines start at point 7 in phase 8
    // and at point 0 in phase 1.
    int untilDot = style.period == MARCHING_PERIOD ? m_nMarchingPhase : style.period;
    for (int point = 0, x = x1 - scrollX, y = y1 - scrollY; point < major; point++)
    {
        if (--untilDot <= 0)
        {
            // Points outside still count towards the period, so clipping does not shift the dots.
            const bool inClip = x >= clip.left && x <= clip.right && y >= clip.top && y <= clip.bottom;
            // The clip rectangle may reach beyond this 640 x 480 part, in 800 x 600 for instance,
            // so the target is tested as well.
            if (inClip && x >= 0 && x < target.width && y >= 0 && y < target.height)
                *target.At(x, y) = colour;
            untilDot = style.period;
        }
        const bool diagonal = error >= 0;
        if (diagonal || !steep)
            x += stepX;
        if (diagonal || steep)
            y += stepY;
        error += 2 * (diagonal ? minor - major : minor);
    }
}
