/*
 * Grows branching lines by chance and paints them as raised veins. GrowVein appends one line to
 * the list, then calls itself from its end for each twig; DrawVeins takes the finished list and
 * paints it in three layers.
 */
#include "Veins.h"

#include <algorithm>
#include <cmath>

void GrowVein(
    std::vector<Vein>& veins, Dice& dice, Spot place, float angle, float width, float length, int forks)
{
    std::vector<Spot> path = {place};
    const float step = 7;
    float bend = dice.Between(-0.05f, 0.05f);
    for (float grown = 0; grown < length; grown += step)
    {
        // The bend is changed rather than the angle, so the line curves smoothly. At the limit of
        // 0.13 for a step of 7 it keeps to a circle of radius 54 or so.
        bend = std::clamp(bend + dice.Between(-0.05f, 0.05f), -0.13f, 0.13f);
        angle += bend;
        place = {place.x + std::cos(angle) * step, place.y + std::sin(angle) * step};
        path.push_back(place);
    }
    const float end = forks > 0 ? width * 0.62f : 0.2f;
    veins.push_back({std::move(path), width, end});
    // Forks counts down to exactly 0, so it must not start below. With 2 forks there are 7 to 13
    // lines.
    if (forks == 0)
        return;
    const int twigs = dice.Chance(0.35f) ? 3 : 2;
    for (int i = 0; i < twigs; i++)
    {
        // Spreads the twigs evenly about the old direction: -0.375 and 0.375 for two, -0.75, 0 and
        // 0.75 for three.
        const float turn = (static_cast<float>(i) - static_cast<float>(twigs - 1) / 2) * 0.75f;
        // Drawn one by one: the order of arguments is the compiler's choice.
        const float twigLength = length * dice.Between(0.6f, 0.95f);
        const float twigWidth = end * dice.Between(0.7f, 1);
        const float twigAngle = angle + turn + dice.Between(-0.2f, 0.2f);
        GrowVein(veins, dice, place, twigAngle, twigWidth, twigLength, forks - 1);
    }
}

void DrawVeins(Canvas& canvas, std::span<const Vein> veins, float detail)
{
    const auto draw = [&](float shift, float share, float extra, const Colour& colour)
    {
        for (const Vein& vein : veins)
        {
            std::vector<Spot> path = vein.path;
            for (Spot& spot : path)
                spot = {spot.x + shift * detail, spot.y + shift * detail};
            canvas.DrawLine(path, vein.startWidth * share + extra * detail,
                vein.endWidth * share + extra * detail, colour);
        }
    };
    // Layer by layer, so that veins grow together where they cross.
    draw(0.35f, 1, 1.3f, {7, 18, 12});
    draw(0, 1, 0.5f, {67, 121, 58});
    draw(-0.25f, 0.45f, 0.1f, {98, 170, 74});
}
