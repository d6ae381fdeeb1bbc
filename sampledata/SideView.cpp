/*
 * Draws shaded shapes onto a canvas that it holds by reference and that must outlive it. A box
 * becomes a bar and a bar three flat strips, while balls and lines go to the canvas directly.
 * Places pass through At just before drawing, and widths and radii are scaled beside it. Later
 * shapes cover earlier ones.
 */
#include "SideView.h"

static constexpr Colour WHITE = {255, 255, 255};
static constexpr Colour BLACK = {0, 0, 0};

void SideView::AddBar(
    const Spot& left, const Spot& right, float leftSize, float rightSize, const Colour& colour)
{
    // Shares of the thickness, from above.
    struct Strip
    {
        float top, bottom;
        Colour colour;
    };
    // The whole bar comes first, then its light and dark strips over it. Of a bar 10 thick, the
    // upper 3 are light, the lower 3 dark and the 4 between keep the colour.
    const Strip strips[] = {
        {0, 1, colour}, {0, 0.3f, Mix(colour, WHITE, 0.35f)}, {0.7f, 1, Mix(colour, BLACK, 0.45f)}};
    for (const Strip& strip : strips)
        AddFlat({{left.x, left.y + (strip.top - 0.5f) * leftSize},
                    {right.x, right.y + (strip.top - 0.5f) * rightSize},
                    {right.x, right.y + (strip.bottom - 0.5f) * rightSize},
                    {left.x, left.y + (strip.bottom - 0.5f) * leftSize}},
            strip.colour);
}

void SideView::AddBox(float left, float top, float right, float bottom, const Colour& colour)
{
    const float middle = (top + bottom) / 2;
    AddBar({left, middle}, {right, middle}, bottom - top, bottom - top, colour);
}

void SideView::AddBall(const Spot& centre, float radius, const Colour& colour)
{
    const Spot at = At(centre);
    const float size = radius * m_fScale;
    m_Canvas.FillEllipse(at, size, size, Mix(colour, BLACK, 0.45f));
    // Smaller and moved to the upper left, it leaves a dark crescent at the lower right.
    m_Canvas.FillEllipse({at.x - size * 0.1f, at.y - size * 0.14f}, size * 0.84f, size * 0.82f, colour);
    m_Canvas.FillEllipse(
        {at.x - size * 0.3f, at.y - size * 0.38f}, size * 0.32f, size * 0.26f, Mix(colour, WHITE, 0.55f));
}

void SideView::AddFlat(const std::vector<Spot>& corners, const Colour& colour)
{
    std::vector<Spot> places;
    for (const Spot& corner : corners)
        places.push_back(At(corner));
    m_Canvas.FillPolygon(places, colour);
}

void SideView::AddLine(const std::vector<Spot>& path, float width, const Colour& colour)
{
    std::vector<Spot> places;
    for (const Spot& spot : path)
        places.push_back(At(spot));
    m_Canvas.DrawLine(places, width * m_fScale, width * m_fScale, colour);
}
