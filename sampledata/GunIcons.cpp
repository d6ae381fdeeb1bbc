/*
 * Draws a gun of the armoury from the side, out of the same beams that its model in the hand is
 * made of. The number picks a row of looks, which names a model and adds colours, proportions and
 * fittings, so that many guns can share few models. The beams are first measured to find the scale
 * at which the whole gun fits, and only then are the parts drawn, in units of the model with the
 * hand at the origin. Measuring and drawing must use the same stretching of the barrel, or the gun
 * would leave its picture.
 */
#include "GunIcons.h"

#include "GunModels.h"
#include "LineArt.h"
#include "SideView.h"
#include "campaign/ItemNumber.h"

#include <algorithm>
#include <iterator>

namespace
{

// What tells guns of one model apart.
enum Fitting : unsigned
{
    // Each fitting has a bit of its own, so that a row can join several: BIPOD | SECOND_BARREL is
    // 128 + 64 = 192. A new one would need 256.
    SILENCER = 1,
    SCOPE = 2,
    DRUM = 4,
    CURVED = 8, // magazine
    TANK = 16,
    GLOW = 32,
    SECOND_BARREL = 64,
    BIPOD = 128,
};

constexpr Colour BRASS = {206, 164, 84};
constexpr Colour RED_WOOD = {166, 78, 50};
constexpr Colour PALE_WOOD = {206, 160, 104};
constexpr Colour RUBBER = {70, 74, 82};
constexpr Colour CARD = {186, 150, 104};
constexpr Colour WHITE = {222, 228, 232};

struct GunLook
{
    // Searched from the top, so the first row with a number counts.
    int id;
    // Must be a name that GunModel knows, as the beams come from there.
    const char* model;
    Colour metal;
    Colour stock;
    unsigned fittings = 0;
    // Used only with GLOW. Rows that write {} here to reach the length do not get this green but
    // an empty Colour, so a glowing row must name its light or stop before it.
    Colour light = {140, 255, 150}; // of what glows
    float length = 1;               // of the barrel
    // Thickens the beams of the model, but not the grip or the fittings.
    float weight = 1;               // how thick everything is
};
constexpr GunLook LOOKS[] = {
    {GUN_CRICKET, "pistol", BRASS, ICON_WOOD, GLOW},
    {GUN_TINKER, "pistol", ICON_DARK, RUBBER, SILENCER},
    {GUN_MAGPIE, "pistol", ICON_STEEL, RUBBER},
    {GUN_ANVIL, "pistol", ICON_STEEL, ICON_WOOD, 0, {}, 1.25f, 1.35f},
    {GUN_RATTLE, "uzi", ICON_DARK, RUBBER},
    {GUN_HORNET, "uzi", ICON_STEEL, RUBBER, CURVED, {}, 1.2f},
    {GUN_KETTLE, "shotgun", ICON_STEEL, ICON_WOOD},
    {GUN_STEAMER, "shotgun", ICON_DARK, RUBBER, SECOND_BARREL, {}, 1.1f, 1.1f},
    {GUN_PLOVER, "rifle", ICON_STEEL, PALE_WOOD, 0, {}, 0.85f, 0.85f},
    {GUN_OX, "mg", ICON_STEEL, RUBBER, BIPOD},
    {GUN_PSALM, "rifle", ICON_DARK, RED_WOOD, CURVED},
    {GUN_COOPER, "rifle", ICON_STEEL, ICON_WOOD, CURVED},
    {GUN_LANCER, "rifle", ICON_OLIVE, ICON_OLIVE, SCOPE, {}, 1.25f},
    {GUN_BISON, "mg", ICON_DARK, ICON_OLIVE, BIPOD | SECOND_BARREL, {}, 1.1f, 1.1f},
    {GUN_WARDEN, "rifle", ICON_OLIVE, RUBBER, CURVED | SCOPE},
    {GUN_TERRIER, "rifle", ICON_OLIVE, RUBBER, DRUM, {}, 0.6f},
    {GUN_SEXTON, "rifle", ICON_DARK, PALE_WOOD, BIPOD, {}, 1.2f, 1.15f},
    {GUN_TOAD, "shotgun", ICON_OLIVE, ICON_WOOD, DRUM, {}, 0.75f, 1.5f},
    {GUN_BULLFROG, "shotgun", ICON_DARK, ICON_OLIVE, DRUM | SCOPE, {}, 0.9f, 1.7f},
    {GUN_NEEDLE, "sniper", ICON_DARK, RUBBER, SILENCER | SCOPE, {}, 0.85f},
    {GUN_STOKER, "mg", BRASS, RUBBER, TANK | GLOW, {255, 170, 60}, 0.9f},
    {GUN_SWARM, "mini", ICON_STEEL, RUBBER, SECOND_BARREL},
    {GUN_HERON, "sniper", WHITE, ICON_STEEL, GLOW, {170, 235, 255}, 0.8f, 1.25f},
    {GUN_PIKE, "rocket", CARD, CARD},
    {GUN_HALBERD, "rocket", ICON_OLIVE, ICON_DARK, SCOPE},
    {GUN_HARROW, "rocket", ICON_STEEL, ICON_DARK, DRUM, {}, 0.8f},
    {GUN_GISARME, "rocket", RED_WOOD, ICON_STEEL, 0, {}, 1, 1.3f},
    {GUN_LODESTAR, "rifle", ICON_VIOLET, ICON_VIOLET, GLOW, {140, 255, 150}, 0.9f, 1.2f},
    {GUN_CHOIR, "mg", ICON_VIOLET, ICON_DARK, GLOW | SECOND_BARREL, {255, 150, 220}, 0.85f},
    {GUN_HALO, "shotgun", ICON_VIOLET, ICON_VIOLET, GLOW | DRUM, {255, 226, 120}, 0.9f, 1.2f},
    {GUN_CENSER, "mg", ICON_VIOLET, RUBBER, GLOW | TANK, {140, 235, 255}, 0.75f},
    {GUN_LAMPLIGHTER, "sniper", ICON_STEEL, PALE_WOOD, GLOW, {140, 255, 150}},
    {GUN_THRESHER, "mg", ICON_DARK, ICON_STEEL, DRUM, {}, 0.6f},
};

} // namespace

Canvas DrawGunFromSide(int id, int width, int height)
{
    // Made before the search, so that an unknown number still gives an empty picture of the full
    // size.
    Canvas canvas(width * LINE_ART_DETAIL, height * LINE_ART_DETAIL);
    const auto found = std::ranges::find(LOOKS, id, &GunLook::id);
    if (found == std::end(LOOKS))
        return canvas;
    const GunLook& look = *found;
    const std::span<const Beam> beams = GunModel(look.model);

    // The barrel's part beyond the hand is made longer or shorter.
    const auto ahead = [&](float z) { return z < -0.5f ? (-z - 0.5f) * look.length + 0.5f : -z; };
    // Starting at -0.3 keeps room for the grip behind guns without a stock: the pistol reaches
    // back only 0.25. The muzzle's height is taken from the beam that reaches furthest ahead,
    // because silencer and second barrel are placed by it.
    float back = -0.3f, muzzle = 0, muzzleHeight = 0;
    for (const Beam& beam : beams)
    {
        back = std::min(back, ahead(beam.back));
        if (ahead(beam.front) > muzzle)
        {
            muzzle = ahead(beam.front);
            muzzleHeight = beam.frontHeight;
        }
    }
    // Counted into the length before scaling, so that the silencer fits into the picture as well.
    const float silencer = look.fittings & SILENCER ? 0.8f : 0;
    const float length = muzzle + silencer - back;
    // Leaves two pixels at either side, and keeps short guns from growing too large. At 62 by 28,
    // the Cooper is 3.5 long and gets 58 / 3.5 = 16.6, while the Magpie, 1.15 long, is held at 28
    // * 0.62 = 17.4 instead of 50.
    const float scale =
        std::min((static_cast<float>(width) - 4) / length, static_cast<float>(height) * 0.62f);
    // Where the hand lies, with the gun centred. For the Cooper that is 2 + 0.9 * 16.6, about 17
    // pixels from the left.
    const float left = (static_cast<float>(width) - length * scale) / 2 - back * scale;
    SideView view(canvas, {left * LINE_ART_DETAIL, static_cast<float>(height) * 0.42f * LINE_ART_DETAIL},
        scale * LINE_ART_DETAIL);

    // The string_view makes this compare letters; two plain pointers would compare addresses.
    const bool onShoulder = std::string_view(look.model) == "rocket";
    const float grip = onShoulder ? 0.05f : 0;
    if (look.fittings & BIPOD)
        view.AddLine({{muzzle * 0.62f - 0.2f, 0.85f}, {muzzle * 0.62f, 0}, {muzzle * 0.62f + 0.25f, 0.85f}},
            0.1f, ICON_DARK);
    view.AddLine({{0.1f, 0.05f}, {0.16f, 0.36f}, {0.44f, 0.36f}, {0.5f, 0.05f}}, 0.07f, ICON_DARK);
    view.AddFlat(
        {{-0.16f, grip}, {0.16f, grip}, {0.02f, 0.78f}, {-0.32f, 0.74f}}, Mix(look.stock, {0, 0, 0}, 0.25f));
    if (look.fittings & CURVED)
        view.AddFlat(
            {{0.5f, 0.1f}, {0.82f, 0.1f}, {0.92f, 0.55f}, {1.12f, 0.92f}, {0.84f, 1.04f}, {0.6f, 0.6f}},
            Mix(look.metal, {0, 0, 0}, 0.35f));
    if (look.fittings & TANK)
        view.AddBar({0.35f, 0.55f}, {1.7f, 0.55f}, 0.5f, 0.5f, RED_WOOD);
    for (const Beam& beam : beams)
    {
        // Told by position, in the model's own units before stretching. A stock begins well behind
        // the hand and ends about there, like the rifle's beam from 0.9 to 0.1. The rear beam of
        // the rocket launcher would pass this test too, hence the exception. The handguard test
        // finds the shotgun's beam at -0.9.
        const bool stock = beam.back > 0.3f && beam.front > -0.05f && !onShoulder;
        const bool handguard = beam.backHeight < 0 && beam.back < -0.85f;
        // Heights change their sign because the view counts downwards.
        view.AddBar({ahead(beam.back), -beam.backHeight}, {ahead(beam.front), -beam.frontHeight},
            beam.backSize * look.weight, beam.frontSize * look.weight,
            stock || handguard ? look.stock : look.metal);
    }
    if (look.fittings & SECOND_BARREL)
        view.AddBar(
            {0.8f, -muzzleHeight + 0.22f}, {muzzle - 0.15f, -muzzleHeight + 0.22f}, 0.15f, 0.15f, ICON_DARK);
    if (look.fittings & DRUM)
        view.AddBall({0.72f, 0.42f}, 0.46f, Mix(look.metal, ICON_DARK, 0.5f));
    if (look.fittings & SCOPE)
    {
        const float top = onShoulder ? -0.75f : -0.48f;
        view.AddBox(0.3f, top, 0.4f, top + 0.3f, ICON_DARK);
        view.AddBar({0, top}, {0.85f, top}, 0.18f, 0.26f, ICON_DARK);
    }
    // Begins slightly inside the barrel, so that no gap shows at the muzzle.
    if (look.fittings & SILENCER)
        view.AddBar({muzzle - 0.05f, -muzzleHeight}, {muzzle + silencer, -muzzleHeight}, 0.3f, 0.3f, RUBBER);
    // At most 0.8 long, and less on short guns: the Cricket's muzzle at 0.85 allows 0.51.
    if (look.fittings & GLOW)
        view.AddBox(0.15f, -0.2f, 0.15f + std::min(0.8f, muzzle * 0.6f), -0.06f, look.light);
    return canvas;
}
