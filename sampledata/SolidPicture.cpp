/*
 * Paints a model in parallel projection, without perspective. Each skin is split into triangles,
 * which are lit pixel by pixel into a picture three times as large, while a second buffer
 * remembers how near the painted point is. Skins may therefore come in any order. At the end the
 * large picture is shrunk onto the canvas, which softens the edges.
 */
#include "SkinPainter.h"

#include <array>
#include <cmath>
#include <limits>

void PaintSolid(Canvas& canvas, const SolidModel& model, const SolidView& view)
{
    constexpr int DETAIL = 3;
    const Turn turn{view.heading, 0, 0};
    const Axes turned = Axes{}.Turned(turn);
    const float up = std::cos(view.pitch * RADIANS);
    const float ahead = std::sin(view.pitch * RADIANS);
    // To the right, down and towards the eye.
    const auto see = [&](const Vector& point)
    {
        // At a pitch of 30 degrees, a metre of height moves a point 0.87 up the picture and a
        // metre along z moves it 0.5 down. This only turns and never shifts or stretches, so it
        // serves for facings as well as for points.
        const Vector place = turned.Way(point);
        return Vector{-place.x, place.z * ahead - place.y * up, place.z * up + place.y * ahead};
    };
    // In the directions of the picture, where y goes down: the light comes from the upper left and
    // the front, however the model is turned.
    const Vector lamp = Direction(Vector{-0.55f, -0.75f, 0.6f});
    // Halfway between the lamp and the eye; a surface facing this way shines most.
    const Vector mirror = Direction(lamp + Vector{0, 0, 1});

    Canvas large(canvas.width * DETAIL, canvas.height * DETAIL);
    std::vector<float> nearest(
        static_cast<size_t>(large.width) * large.height, -std::numeric_limits<float>::max());
    std::vector<Colour> picture(nearest.size(), Colour{0, 0, 0, 0});
    const float scale = view.pixelsPerMetre * DETAIL;
    const auto paintTriangle =
        [&](const SolidSkin& skin, const SkinPainter& painter, const std::array<SkinPlace, 3>& corners)
    {
        std::array<Vector, 3> seen;
        for (int i = 0; i < 3; i++)
        {
            seen[i] = see(skin.At(static_cast<int>(corners[i].row), static_cast<int>(corners[i].column)));
            // The origin is given in pixels of the canvas, so it is enlarged too. With the origin
            // at 40 and 37 pixels per metre, a point one metre to the right lands at 231, which is
            // 77 after shrinking.
            seen[i].x = view.origin.x * DETAIL + seen[i].x * scale;
            seen[i].y = view.origin.y * DETAIL + seen[i].y * scale;
        }
        // Twice the area, with a sign for the winding. Triangles seen edge-on or collapsed at a
        // tip are left out, since the shares divide by it.
        const float area = (seen[1].x - seen[0].x) * (seen[2].y - seen[0].y) -
                           (seen[2].x - seen[0].x) * (seen[1].y - seen[0].y);
        if (std::abs(area) < 1e-4f)
            return;
        const auto [left, right] = std::minmax({seen[0].x, seen[1].x, seen[2].x});
        const auto [top, bottom] = std::minmax({seen[0].y, seen[1].y, seen[2].y});
        for (int y = std::max(0, static_cast<int>(top));
             y < std::min(large.height, static_cast<int>(bottom) + 1); y++)
            for (int x = std::max(0, static_cast<int>(left));
                 x < std::min(large.width, static_cast<int>(right) + 1); x++)
            {
                const float px = static_cast<float>(x) + 0.5f;
                const float py = static_cast<float>(y) + 0.5f;
                // How much the corner opposite the edge from a to b counts: 1 at that corner, 0 on
                // the edge. The sign of the area cancels out, so triangles are painted from either
                // side.
                const auto share = [&](const Vector& a, const Vector& b)
                { return ((b.x - a.x) * (py - a.y) - (px - a.x) * (b.y - a.y)) / area; };
                const std::array<float, 3> shares = {
                    share(seen[1], seen[2]), share(seen[2], seen[0]), share(seen[0], seen[1])};
                // Zero still counts as inside, so neighbouring triangles leave no gap along their
                // common edge.
                if (std::ranges::min(shares) < 0)
                    continue;
                float depth = 0;
                SkinPlace place;
                for (int i = 0; i < 3; i++)
                {
                    depth += shares[i] * seen[i].z;
                    place.row += shares[i] * corners[i].row;
                    place.column += shares[i] * corners[i].column;
                }
                const size_t at = static_cast<size_t>(y) * large.width + x;
                // Greater is nearer. At equal depth the triangle painted first stays.
                if (depth <= nearest[at])
                    continue;
                nearest[at] = depth;
                const Vector facing = see(painter.Facing(place));
                // Level ground at a pitch of 30 degrees gets about 1.12, while sides turned away
                // from the lamp keep about 0.42, a little more if they face up.
                const float light = 0.42f + 0.72f * std::max(Dot(facing, lamp), 0.0f) - 0.1f * facing.y;
                const float gloss = std::pow(std::max(Dot(facing, mirror), 0.0f), 24.0f);
                picture[at] = painter.Lit(painter.Own(place), light, gloss);
            }
    };
    for (const SolidSkin& skin : model.skins)
    {
        const SkinPainter painter(skin);
        const auto at = [](int row, int column) {
            return SkinPlace{static_cast<float>(row), static_cast<float>(column)};
        };
        for (int row = 0; row + 1 < skin.rows; row++)
            for (int column = 0; column + 1 < skin.columns; column++)
            {
                // Both halves share the diagonal from the upper left to the lower right, the same
                // split as in the mesh.
                paintTriangle(skin, painter, {at(row, column), at(row + 1, column), at(row + 1, column + 1)});
                paintTriangle(skin, painter, {at(row, column), at(row + 1, column + 1), at(row, column + 1)});
            }
    }
    large.Paint([&](int x, int y) { return picture[static_cast<size_t>(y) * large.width + x]; });
    canvas.DrawCanvas(large.Shrunk(canvas.width, canvas.height), 0, 0);
}
