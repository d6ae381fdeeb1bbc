/*
 * Paints the texture of a person from the colours and flags of a Uniform. WithArmour can first
 * turn a uniform into an armoured one, and PaintUniform then goes over six patches of one canvas
 * and asks a colour function about each texel. Those functions get a place as two shares from 0 to
 * 1, around and down, so the size of a patch does not matter to them. They return early, so the
 * order of their tests decides which piece of clothing covers which.
 */
#include "Uniforms.h"

#include "Noise.h"
#include "PersonBody.h"

#include <cmath>

namespace
{
Colour Lit(const Colour& colour, float light)
{
    return {colour.red * light, colour.green * light, colour.blue * light, 1};
}

bool Between(float value, float low, float high)
{
    return value >= low && value < high;
}

// How far a place around a part is turned to the front, from 0 to 1; the patches start at the back.
float Frontness(float around)
{
    // A cosine, so the seam at 0 and 1 gives 0, the sides at 0.25 and 0.75 give 0.5, and the front
    // at 0.5 gives 1. A test such as front > 0.6 thus holds for about 0.28 to 0.72 around.
    return 0.5f - 0.5f * std::cos(around * 360 * RADIANS);
}

// The colour of a place on a part, around it and from its top to its bottom, each from 0 to 1.
Colour TrunkColour(const Uniform& is, float around, float down)
{
    const float front = Frontness(around);
    const bool side = Between(around, 0.19f, 0.31f) || Between(around, 0.69f, 0.81f);
    Colour colour = is.jacket;
    float light = 1.16f - 0.3f * down;
    if (down < 0.12f)
        return is.hood ? Lit(is.jacket, 1.1f) : Lit(is.skin, 0.8f);
    // The vest leaves out the sides, where the jacket shows and is darkened further down. At this
    // height neither the belt nor the trousers can follow, as they begin at 0.66 and 0.73.
    if (is.hasVest && Between(down, 0.2f, 0.62f) && !side)
    {
        colour = is.vest;
        // Pouches in front, a coloured field on the back.
        if (front > 0.6f && Between(down, 0.46f, 0.58f) && !Between(around, 0.47f, 0.53f))
            light *= 1.28f;
        if (front < 0.25f && Between(down, 0.26f, 0.4f))
            colour = is.mark;
    }
    if (!is.hasVest && front > 0.94f)
        light *= 0.72f; // buttons
    if (Between(down, 0.66f, 0.73f))
        return Lit({54, 46, 40}, 1);
    if (down >= 0.73f)
        return Lit(is.trousers, 1.0f);
    if (side)
        light *= 0.86f;
    return Lit(colour, light);
}

Colour HeadColour(const Uniform& is, float around, float down)
{
    const float front = Frontness(around);
    // The face starts lower under a helmet or hood, at 0.4 instead of 0.32, which leaves a brim
    // over the forehead.
    const bool face = front > 0.42f && down > (is.helmet || is.hood ? 0.4f : 0.32f);
    const bool covered = is.helmet || is.hood;
    if (!face && down < (covered ? 0.86f : 0.7f))
    {
        const Colour& cover = is.helmet ? is.vest : is.hood ? is.jacket : is.hair;
        return Lit(cover, 1.28f - 0.45f * down);
    }
    // The gap from 0.47 to 0.53 parts one dark band into two eyes.
    if (face && Between(down, 0.46f, 0.54f) && front > 0.7f && !Between(around, 0.47f, 0.53f))
        return {38, 34, 40}; // eyes
    if (face && Between(down, 0.66f, 0.7f) && front > 0.93f)
        return Lit(is.skin, 0.62f);
    return Lit(is.skin, 1.12f - 0.3f * down);
}

Colour ArmColour(const Uniform& is, float around, float down)
{
    const float inner = Between(around, 0.6f, 0.9f) ? 0.8f : 1.0f;
    const float light = (1.2f - 0.36f * down) * inner;
    if (down > 0.78f)
        return Lit(is.gloves, 1.1f);
    // Comes before the band of the mark, so on bare arms the band ends at 0.3 instead of 0.31. The
    // gloves were tested earlier and stay on.
    if (is.bareArms && down > 0.3f)
        return Lit(is.skin, light * 0.9f);
    if (Between(down, 0.22f, 0.31f))
        return Lit(is.mark, light);
    return Lit(is.jacket, light);
}

Colour LegColour(const Uniform& is, float around, float down)
{
    const float inner = Between(around, 0.62f, 0.88f) ? 0.72f : 1.0f;
    if (down > 0.8f)
        return Lit(is.boots, 1.0f);
    float light = (1.12f - 0.3f * down) * inner;
    if (Between(down, 0.44f, 0.56f) && Frontness(around) > 0.6f)
        light *= 1.25f; // knees
    return Lit(is.trousers, light);
}
} // namespace

Uniform WithArmour(Uniform uniform, int armour)
{
    if (armour == 0)
        return uniform;
    static constexpr std::array<Colour, 5> PLATES = {
        {{74, 92, 84}, {104, 112, 116}, {128, 116, 92}, {70, 104, 138}, {176, 182, 184}}};
    // Armour must be 1 to 5 here, as it is the index plus one: armour 3 takes the plate {128, 116,
    // 92}.
    const Colour& plate = PLATES[armour - 1];
    uniform.vest = plate;
    uniform.hasVest = true;
    uniform.helmet = armour >= 2;
    uniform.bareArms = false;
    // The amount grows with the armour, from 0.1 at 1 to 0.5 at 5; for the jacket it goes from
    // 0.08 to 0.4.
    uniform.trousers = Mix(uniform.trousers, plate, 0.1f * static_cast<float>(armour));
    uniform.jacket = Mix(uniform.jacket, plate, 0.08f * static_cast<float>(armour));
    return uniform;
}

Picture PaintUniform(const Uniform& uniform)
{
    Canvas canvas(PERSON_TEXTURE_WIDTH, PERSON_TEXTURE_HEIGHT);
    canvas.Fill({112, 118, 128}); // also the colour of the gun, which is that of the first texel
    const auto paint = [&](const SkinPatch& patch, auto colourOf)
    {
        for (int y = 0; y < patch.height; y++)
            for (int x = 0; x < patch.width; x++)
            {
                // Divided by one less than the width, so that the first column gives 0 and the
                // last exactly 1, both at the back where the patch closes. A patch must therefore
                // be at least two texels wide and high.
                const float around = static_cast<float>(x) / static_cast<float>(patch.width - 1);
                const float down = static_cast<float>(y) / static_cast<float>(patch.height - 1);
                const float weave = 0.94f + 0.12f * SmoothNoise(static_cast<float>(x) * 0.6f,
                                                        static_cast<float>(y) * 0.6f, 7);
                canvas.BlendPixel(patch.left + x, patch.top + y, Lit(colourOf(uniform, around, down), weave));
            }
    };
    paint(TRUNK_PATCH, TrunkColour);
    paint(HEAD_PATCH, HeadColour);
    paint(ARM_PATCH, ArmColour);
    paint(LEG_PATCH, LegColour);
    paint(HAIR_PATCH, [](const Uniform& is, float, float down) { return Lit(is.hair, 1.35f - 0.4f * down); });
    paint(
        BOOT_PATCH, [](const Uniform& is, float, float down) { return Lit(is.boots, 1.25f - 0.4f * down); });
    return canvas.ToPicture();
}
