/*
 * Draws clouds of fire and smoke as shaded balls with ragged edges. DrawBillows goes through them
 * from front to back and hands one map of covered pixels to each DrawBillow call, so whatever lies
 * behind fills only the gaps that are left. Noise shapes the edge and the surface, then light from
 * the sky, the glow of the core and the billow's own heat are laid over each other, with
 * FireColour turning heat into colour.
 */
#include "Billows.h"

#include "Noise.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

Colour FireColour(float heat)
{
    struct Step
    {
        float heat;
        Colour colour;
    };
    constexpr std::array<Step, 6> STEPS = {{{0, {34, 26, 24}}, {0.2f, {112, 34, 14}}, {0.4f, {224, 92, 20}},
        {0.62f, {255, 168, 48}}, {0.82f, {255, 228, 130}}, {1, {255, 252, 232}}}};
    heat = std::clamp(heat, 0.0f, 1.0f);
    size_t i = 1;
    // Finds the first step not below the heat, and never leaves the table. For 0.5 that is the one
    // at 0.62, so the colour lies (0.5 - 0.4) / 0.22 = 0.45 of the way from 0.4 to 0.62.
    while (i + 1 < STEPS.size() && STEPS[i].heat < heat)
        i++;
    const Step& low = STEPS[i - 1];
    const Step& high = STEPS[i];
    return Mix(low.colour, high.colour, std::clamp((heat - low.heat) / (high.heat - low.heat), 0.0f, 1.0f));
}

// Where it lies, pixels are marked as covered.
static void DrawBillow(
    Canvas& canvas, const Billow& billow, const SmokeLight& light, std::vector<uint8_t>& covered)
{
    // The edge below reaches 0.62 + 0.62 = 1.24 radii where the noise is 1, so a smaller box would
    // cut it off.
    const float reach = billow.radius * 1.25f;
    const auto from = [reach](float middle) { return std::max(static_cast<int>(middle - reach), 0); };
    const auto to = [reach](float middle, int size)
    { return std::min(static_cast<int>(middle + reach) + 1, size - 1); };
    const float grain = std::max(billow.radius * 0.42f, 2.0f);

    for (int y = from(billow.centre.y); y <= to(billow.centre.y, canvas.height); y++)
        for (int x = from(billow.centre.x); x <= to(billow.centre.x, canvas.width); x++)
        {
            uint8_t& isCovered = covered[static_cast<size_t>(y) * canvas.width + x];
            if (isCovered)
                continue;
            const float dx = (static_cast<float>(x) + 0.5f - billow.centre.x) / billow.radius;
            const float dy = (static_cast<float>(y) + 0.5f - billow.centre.y) / billow.radius;
            // The noise moves with the billow, which therefore keeps its face.
            const float noise =
                CloudNoise(dx * billow.radius / grain + 40, dy * billow.radius / grain + 40, 3, billow.seed);
            const float edge = 0.62f + 0.62f * noise;
            const float distance = std::sqrt(dx * dx + dy * dy) / edge;
            // Thinness eats holes where the noise is low. Past this line distance is below 1,
            // which the square root for the depth needs.
            if (distance >= 1 || noise < billow.thinness * 0.9f)
                continue;

            // Grains that lie the thinner the nearer the edge is.
            constexpr std::array<float, 16> GRAINS = {0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5};
            // An even 4 by 4 pattern of thresholds instead of transparency. At distance 0.9 and
            // thinness 0 the left side is 0.22, so 4 of 16 pixels stay. Those left out are not
            // marked as covered, and billows behind show through them.
            if (billow.isSoft && 2.2f * (1 - distance) * (1 - 0.75f * billow.thinness) <
                                     (GRAINS.at(y % 4 * 4 + x % 4) + 0.5f) / 16)
                continue;

            const float depth = std::sqrt(1 - distance * distance);
            // The light comes from the upper left, so it grows as dx and dy fall.
            const float sky = std::clamp(0.45f - 0.32f * dx - 0.5f * dy + 0.25f * depth, 0.0f, 1.0f);
            Colour colour =
                Mix(light.dark, light.bright, std::clamp(sky * (0.55f + 0.9f * noise), 0.0f, 1.0f));

            // The side that faces the fire glows.
            const float coreX = light.core.x - static_cast<float>(x),
                        coreY = light.core.y - static_cast<float>(y);
            // The small addition keeps the division below from failing at the core itself.
            const float way = std::sqrt(coreX * coreX + coreY * coreY) + 0.01f;
            const float facing = std::clamp(0.5f + (dx * coreX + dy * coreY) / way * 0.7f, 0.0f, 1.0f);
            const float glow = light.coreHeat * facing * std::exp(-way / light.coreReach);
            colour = Mix(colour, FireColour(0.45f + 0.3f * glow), std::min(glow * 1.2f, 0.85f));

            if (billow.heat > 0)
            {
                const float heat = billow.heat * (0.5f + 0.85f * noise) * (0.55f + 0.55f * depth);
                // From a heat of about 0.45 on, the fire hides the smoke's shading completely.
                colour = Mix(colour, FireColour(heat), std::min(billow.heat * 2.2f, 1.0f));
            }
            canvas.BlendPixel(x, y, colour);
            isCovered = 1;
        }
}

void DrawBillows(Canvas& canvas, std::span<const Billow> billows, const SmokeLight& light)
{
    std::vector<uint8_t> covered(static_cast<size_t>(canvas.width) * canvas.height);
    for (const Billow& billow : billows)
        DrawBillow(canvas, billow, light, covered);
}
