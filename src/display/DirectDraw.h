#pragma once

#include "display/PixelView.h"

#include <cstdint>
#include <vector>

enum SurfaceId
{
    PRIMARY_SURFACE = -1, // what the player sees
    BACK_BUFFER = -2,     // where every screen draws; it keeps its picture after it was shown
};

// Gives a surface's pixels for as long as it lives. Locks nest freely. Locking the back buffer tells the
// blitters its pitch, and unlocking puts back the pitch they had. What was drawn on the primary surface
// appears when its lock ends.
class [[nodiscard]] SurfaceLock : public PixelView
{
public:
    explicit SurfaceLock(SurfaceId id = BACK_BUFFER);
    ~SurfaceLock();
    SurfaceLock(const SurfaceLock&) = delete;
    SurfaceLock& operator=(const SurfaceLock&) = delete;

private:
    SurfaceId m_Id;
    int m_nPitchBefore;
};

// A line on the back buffer. The far end is left out, so that lines can be joined.
struct LineStyle
{
    int period = 1;         // every n-th point is drawn; with MARCHING_PERIOD the dots wander
    bool clip = false;      // keep to the clip rectangle
    bool playfield = false; // the ends are points of the map's picture, scrolled by:
    int scrollX = 0;
    int scrollY = 0;
};
constexpr int MARCHING_PERIOD = 8;

// The display: two surfaces in memory, 640 x 480 or 800 x 600, 565 pixels. The back buffer is
// copied to the primary surface, which the window shows.
class CDirectDraw
{
public:
    CDirectDraw();
    ~CDirectDraw();
    CDirectDraw(const CDirectDraw&) = delete;
    CDirectDraw& operator=(const CDirectDraw&) = delete;

    // Does nothing when that mode is set already, unless forced; otherwise both surfaces start black and the
    // clip rectangle becomes the whole screen.
    bool SetMode(int width, int height, bool force = false);
    bool ChangeMode(int width, int height); // leaves the clip rectangle alone
    int GetWidth() const { return m_nWidth; }
    int GetHeight() const { return m_nHeight; }

    PixelView GetSurface(SurfaceId id);
    void ClearSurface(SurfaceId id, uint16_t colour = 0);

    void FlipSurface();       // shows the back buffer, unless drawing is suppressed
    void CopyBackToPrimary(); // shows it in any case

    void DrawLine(int x1, int y1, int x2, int y2, int red, int green, int blue, const LineStyle& style = {});

    // Where the dots of marching lines begin, 8 down to 1; every mission turn moves it on.
    int m_nMarchingPhase = MARCHING_PERIOD;

private:
    int m_nWidth = 0;
    int m_nHeight = 0;
    std::vector<uint16_t> m_Primary;
    std::vector<uint16_t> m_BackBuffer;
};

// The one display, set by its constructor.
extern CDirectDraw* g_lpDirectDraw;

// Empty while there is no display.
PixelView BackBuffer();
