#pragma once

#include "Canvas.h"

#include <vector>

// Things seen from the side, each a few shaded parts. Drawn enlarged, for the canvas to be shrunk afterwards.
class SideView
{
public:
    // One unit of the parts becomes so many pixels, and the origin lies there.
    SideView(Canvas& canvas, const Spot& origin, float scale)
        : m_Canvas(canvas), m_Origin(origin), m_fScale(scale)
    {
    }

    // Lit from above like a pipe; its heights and sizes may differ at both ends.
    void AddBar(const Spot& left, const Spot& right, float leftSize, float rightSize, const Colour& colour);
    void AddBox(float left, float top, float right, float bottom, const Colour& colour);
    void AddBall(const Spot& centre, float radius, const Colour& colour);
    void AddFlat(const std::vector<Spot>& corners, const Colour& colour);
    void AddLine(const std::vector<Spot>& path, float width, const Colour& colour);

private:
    Spot At(const Spot& place) const
    {
        return {m_Origin.x + place.x * m_fScale, m_Origin.y + place.y * m_fScale};
    }

    Canvas& m_Canvas;
    Spot m_Origin;
    float m_fScale;
};
