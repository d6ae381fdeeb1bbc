/*
 * Turns small signs of strokes and areas into pixels and puts rims around finished pictures.
 * DrawLineArt enlarges each path by LINE_ART_DETAIL and draws it on a canvas that must be as much
 * larger; WithRim works in the pixels of the canvas it is given.
 */
#include "LineArt.h"

#include <cmath>
#include <numbers>

static constexpr Colour INK = {4, 10, 14};

Path Enlarged(std::span<const Spot> path, const Spot& corner, float scale)
{
    Path large;
    for (const Spot& spot : path)
        large.push_back(
            {(corner.x + spot.x * scale) * LINE_ART_DETAIL, (corner.y + spot.y * scale) * LINE_ART_DETAIL});
    return large;
}

// Gives 25 points, both ends included, so a whole circle closes itself.
Path Arc(const Spot& centre, float radius, float from, float to)
{
    Path path;
    constexpr int STEPS = 24;
    for (int i = 0; i <= STEPS; i++)
    {
        const float angle =
            (from + (to - from) * static_cast<float>(i) / STEPS) * 2 * std::numbers::pi_v<float>;
        path.push_back({centre.x + radius * std::cos(angle), centre.y + radius * std::sin(angle)});
    }
    return path;
}

void DrawLineArt(Canvas& canvas, const LineArt& art, const LineArtStyle& style)
{
    // The whole sign is drawn in ink before any of it in colour, so no rim crosses a neighbouring
    // stroke. By default the widths are 19.2 and then 8.8.
    for (const auto& [colour, margin] : {std::pair{INK, style.rim}, {style.colour, 0.0f}})
    {
        const float width = (style.stroke + 2 * margin) * LINE_ART_DETAIL;
        for (const Path& stroke : art.strokes)
            canvas.DrawLine(Enlarged(stroke, style.corner, style.scale), width, width, colour);
        for (const Path& area : art.areas)
        {
            Path edge = Enlarged(area, style.corner, style.scale);
            canvas.FillPolygon(edge, colour);
            // Repeats the first point to close the outline, so an area must not be empty.
            edge.push_back(edge.front());
            if (margin > 0)
                canvas.DrawLine(edge, 2 * margin * LINE_ART_DETAIL, 2 * margin * LINE_ART_DETAIL, colour);
        }
    }
}

Canvas WithRim(const Canvas& thing, std::initializer_list<std::pair<int, int>> sides, const Colour& colour)
{
    Canvas shade(thing.width, thing.height);
    for (const auto& [x, y] : sides)
        shade.DrawCanvas(thing, x, y);
    // Only tells which pixels are covered; their colours are replaced. The thing itself is drawn
    // last, over the middle of its rim.
    const Picture shape = shade.ToPicture();
    Canvas finished(thing.width, thing.height);
    finished.Paint(
        [&](int x, int y) {
            return shape.Get(x, y) == TRANSPARENT_PIXEL ? Colour{0, 0, 0, 0} : colour;
        });
    finished.DrawCanvas(thing, 0, 0);
    return finished;
}
