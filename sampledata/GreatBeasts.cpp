/*
 * Makes the meshes of large creatures and paints the skins for them, both on one texture size so
 * that they can fit together. PaintGreatBeast goes through the texture patch by patch: a shared
 * loop works out where a pixel lies around and along the body part, a small function for that part
 * picks the colour, and the loop adds grain. AddGreatSkins repeats this for a row of back colours
 * and stores the pictures.
 */
#include "GreatBeasts.h"

#include "Noise.h"

#include <array>
#include <cmath>

MeshFile MakeGreatMesh(std::span<const Loft> lofts, std::span<const Axes> bones, float size)
{
    return MakeLoftMesh(lofts, bones, GREAT_TEXTURE_WIDTH, GREAT_TEXTURE_HEIGHT, size);
}

// The shrink divides the texture and every patch edge as whole numbers, so edges it does not
// divide evenly are rounded down. Each patch must keep at least two pixels each way, since
// positions are divided by width - 1 and height - 1.
Picture PaintGreatBeast(const Colour& back, const Colour& glow, int shrink, float light)
{
    constexpr Colour NIGHT = {16, 12, 18};
    constexpr Colour BONE = {226, 208, 172};
    Canvas canvas(GREAT_TEXTURE_WIDTH / shrink, GREAT_TEXTURE_HEIGHT / shrink);
    canvas.Fill(NIGHT);
    const Colour flesh = Mix(back, {150, 96, 96}, 0.5f);
    const auto paint = [&](const SkinPatch& patch, auto colourOf)
    {
        const int width = patch.width / shrink;
        const int height = patch.height / shrink;
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
            {
                const float around = static_cast<float>(x) / static_cast<float>(width - 1);
                const float down = static_cast<float>(y) / static_cast<float>(height - 1);
                // The back is at both side edges of the patch, where this is 1, and the belly in
                // the middle, where it is 0. Anything chosen by top therefore appears on both
                // sides of the body alike.
                const float top = 0.5f + 0.5f * std::cos(around * 360 * RADIANS);
                const float cloud =
                    CloudNoise(static_cast<float>(x) * 0.07f, static_cast<float>(y) * 0.07f, 3, 9);
                const Colour colour = colourOf(top, down, cloud);
                // A cloud of 0.5 leaves the colour at just the given light. Brighter spots can
                // pass 255, as bone at 226 * 1.3 does, hence the caps below.
                const float grain = light * (0.7f + 0.6f * cloud);
                canvas.BlendPixel(patch.left / shrink + x, patch.top / shrink + y,
                    {std::min(colour.red * grain, 255.0f), std::min(colour.green * grain, 255.0f),
                        std::min(colour.blue * grain, 255.0f), 1});
            }
    };
    // Plates on the back, bright where they end, over wet flesh with veins.
    const auto hide = [&](float top, float down, float cloud, float plates)
    {
        // Position within one plate, from 0 to 1: with 5 plates, down 0.5 gives 2.5 and so 0.5.
        // Bone tints the first 0.3 of it and darkness gathers after 0.7.
        const float edge = down * plates - std::floor(down * plates);
        const Colour plate = Mix(Mix(back, BONE, 0.35f * std::max(0.3f - edge, 0.0f) / 0.3f), NIGHT,
            0.75f * std::max(edge - 0.7f, 0.0f) / 0.3f);
        // Only clouds within about 0.045 of 0.5 count, which leaves thin winding lines.
        const float vein = std::max(1 - std::abs(cloud - 0.5f) * 22, 0.0f);
        const Colour skin = Mix(Mix(flesh, NIGHT, 0.3f), glow, 0.55f * vein);
        // Bare skin up to top 0.42, plates alone from about 0.53, and a short blend between.
        return Mix(skin, plate, std::clamp((top - 0.42f) * 9, 0.0f, 1.0f));
    };
    paint(GREAT_TRUNK,
        [&](float top, float down, float cloud)
        {
            // Boils along its flanks shine from within.
            const float flank = 1 - std::min(std::abs(top - 0.38f) * 6, 1.0f);
            // The sine is above zero about five times along the trunk, which spaces the boils out.
            // Glow starts where boil passes 0.3 and is full at 0.8.
            const float boil = flank * std::max(std::sin(down * 32), 0.0f);
            return Mix(hide(top, down, cloud, 5), glow, std::clamp(boil * 2 - 0.6f, 0.0f, 1.0f));
        });
    paint(GREAT_HEAD,
        [&](float top, float down, float cloud)
        {
            if (down < 0.2f)
                return top > 0.3f ? BONE : Mix(NIGHT, glow, 0.2f); // teeth before a maw
            // One test gives two eyes, one on each side; the limit of 0.86 keeps them from meeting
            // on top.
            const bool eye = top > 0.5f && top < 0.86f && down > 0.34f && down < 0.5f;
            return eye ? Mix(glow, {255, 255, 220}, 0.4f) : hide(top, down, cloud, 2);
        });
    paint(GREAT_WEAPON,
        [&](float, float down, float cloud)
        {
            // Fades from almost pure glow to 0.8 darkness at 0.35, where the ribs take over.
            if (down < 0.35f)
                return Mix(glow, NIGHT, 0.1f + down * 2);
            // Ribs of horn over something that glows.
            const float rib = 0.5f + 0.5f * std::sin(down * 44);
            return Mix(Mix(Mix(back, BONE, 0.5f), glow, 0.25f * cloud), NIGHT, 0.65f * rib * rib);
        });
    // Lifting top to 0.3 and above lets the plates reach further round than on the trunk: they
    // begin at a top of about 0.17 instead of 0.42. The last tenth turns mostly to bone.
    paint(GREAT_LEG, [&](float top, float down, float cloud)
        { return Mix(hide(0.3f + 0.7f * top, down, cloud, 4), BONE, down > 0.9f ? 0.7f : 0.0f); });
    paint(GREAT_TAIL,
        [&](float top, float down, float cloud) {
            return down > 0.8f ? Mix(glow, BONE, (down - 0.8f) * 4) : hide(0.3f + 0.7f * top, down, cloud, 7);
        });
    paint(GREAT_ARM,
        [&](float top, float down, float cloud) {
            // Bone sets in at 0.68 of the length and reaches its full 0.8 at 0.84.
            return Mix(
                hide(0.3f + 0.7f * top, down, cloud, 4), BONE, std::clamp(down * 5 - 3.4f, 0.0f, 0.8f));
        });
    return canvas.ToPicture();
}

void AddGreatSkins(
    DataSet& set, const std::string& name, int count, const std::string& end, const Colour& glow, int shrink)
{
    // Darker than they look in daylight, which makes violet pink.
    constexpr std::array<Colour, 7> BACKS = {{{116, 60, 46}, {68, 92, 56}, {78, 54, 88}, {130, 104, 68},
        {78, 92, 108}, {104, 44, 54}, {66, 62, 66}}};
    // The count may not exceed the seven colours in BACKS. File numbers start at 1, so the first
    // colour belongs to number 1.
    for (int i = 0; i < count; i++)
        set.AddPicture(
            "textures\\" + name + std::to_string(i + 1) + end, PaintGreatBeast(BACKS[i], glow, shrink), true);
}
