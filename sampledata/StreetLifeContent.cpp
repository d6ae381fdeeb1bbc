// What smokes, burns, ripples and sprays in the streets.

#include "Billows.h"
#include "Contents.h"
#include "DataSet.h"
#include "LineArt.h"
#include "Noise.h"
#include "ThingCoats.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <string>

namespace
{

// Fills the number up with zeros: "water/we" with 2 digits and number 3 gives
// "sprites/water/we03". A number with more digits is not cut, but the whole name is after 63
// characters.
std::string Numbered(const char* name, int digits, int number)
{
    char text[64];
    std::snprintf(text, sizeof text, "sprites/%s%0*d", name, digits, number);
    return text;
}

struct SmokeLook
{
    const char* name;
    int digits;
    int pictures;
    int left; // of the place from which it rises, 4 above the lower edge
    SmokeLight light;
    float size;
    float drift; // with the wind, in pixels
};
// The number of pictures also sets the pace: each row runs through the same rise, in coarser or
// finer steps.
const SmokeLook SMOKES[] = {
    {"smoke/car/smokea", 2, 21, 20, {{226, 230, 234}, {104, 110, 120}}, 11, 8},
    {"smoke/manhole/smokeb", 2, 21, 20, {{240, 242, 244}, {116, 122, 132}}, 12, 5},
    {"smoke/chimney/smoke", 4, 24, 9, {{142, 138, 136}, {78, 76, 80}}, 9, 20},
    {"smoke/car/smoke", 4, 20, 20, {{62, 58, 58}, {24, 22, 24}}, 14, 10},
};

// One puff from its place to where it thins out.
Canvas DrawPuff(const SmokeLook& look, int picture)
{
    constexpr int WIDTH = 48, HEIGHT = 76;
    Canvas canvas(WIDTH, HEIGHT);
    const float time = (static_cast<float>(picture) + 0.5f) / static_cast<float>(look.pictures);
    std::vector<Billow> billows;
    constexpr int BILLOWS = 9;
    for (int i = 0; i < BILLOWS; i++)
    {
        // Billows set off one after the other. The first picture has just one, and by the last all
        // but two have passed the age of 1 and gone.
        const float age = time * 1.5f - static_cast<float>(i) * 0.07f;
        if (age <= 0 || age >= 1)
            continue;
        // Differs for each billow but not between pictures, so each keeps to its own path as they
        // spread.
        const float sway = std::sin(static_cast<float>(i) * 2.1f) * 8;
        Billow& billow = billows.emplace_back();
        // The wind counts with the square of the age, so the smoke rises straight at first and
        // then bends over.
        billow.centre = {static_cast<float>(look.left) + look.drift * age * age + sway * age,
            static_cast<float>(HEIGHT) - 6 - 56 * age};
        billow.radius = look.size * (0.45f + 0.75f * age);
        billow.thinness = std::clamp(age * 0.95f - 0.1f, 0.0f, 1.0f);
        billow.isSoft = true;
        // Tied to the billow and not to the picture, or its shape would flicker.
        billow.seed = static_cast<uint32_t>(i) + 3;
    }
    DrawBillows(canvas, billows, look.light);
    return canvas;
}

// Tongues that lick upwards and begin anew after 16 pictures.
Canvas DrawFlames(float size, int picture)
{
    constexpr int SIDE = 40, PICTURES = 16;
    constexpr float TURN = 6.2831853f;
    Canvas canvas(SIDE, SIDE);
    const float time = static_cast<float>(picture) / PICTURES;
    std::vector<Billow> billows;
    constexpr int TONGUES = 15;
    for (int i = 0; i < TONGUES; i++)
    {
        const float order = static_cast<float>(i) / TONGUES;
        // Each tongue rises twice in 16 pictures, so picture 16 would equal picture 0 and the loop
        // has no jump. Steps of 0.618034 scatter the starts: 0, 0.618, 0.236, 0.854.
        const float age = std::fmod(time * 2 + static_cast<float>(i) * 0.618034f, 1.0f);
        const float side = std::sin(order * TURN * 3);
        Billow& billow = billows.emplace_back();
        billow.centre = {
            SIDE / 2.0f + side * 11 * size * (1 - age * 0.6f) + std::sin(age * TURN + order * 9) * 2,
            SIDE - 7 - age * 28 * size};
        billow.radius = (6.5f - 4.5f * age) * (0.5f + 0.5f * size);
        // Stays at full heat until an age of about 0.13, then cools to 0.35.
        billow.heat = std::clamp(1.1f - age * 0.75f, 0.0f, 1.0f);
        billow.thinness = age * 0.5f;
        // Given before the sorting, so that a tongue keeps its shape when its place in the list
        // changes.
        billow.seed = static_cast<uint32_t>(i) + 11;
    }
    // Larger y is lower in the picture, so the list begins at the foot of the fire.
    std::ranges::sort(billows, std::greater(), [](const Billow& billow) { return billow.centre.y; });
    DrawBillows(canvas, billows, {{74, 64, 60}, {34, 28, 28}, {SIDE / 2.0f, SIDE - 10.0f}, 1, 20 * size});
    return canvas;
}

Picture DrawRipple(int picture)
{
    constexpr int WIDTH = 44, HEIGHT = 22;
    Picture ripple(WIDTH, HEIGHT);
    // Rings of 5, 10, 15 and 20 pixels. A fifth would not fit into the width of 44.
    const float radius = 5 + 5 * static_cast<float>(picture);
    for (int y = 0; y < HEIGHT; y++)
        for (int x = 0; x < WIDTH; x++)
        {
            const float dx = static_cast<float>(x) + 0.5f - WIDTH / 2.0f;
            // Doubled, which presses the circle flat to lie on the water, twice as wide as high.
            const float dy = 2 * (static_cast<float>(y) + 0.5f - HEIGHT / 2.0f);
            const float away = std::abs(std::sqrt(dx * dx + dy * dy) - radius);
            // The limit rises from 0 to 0.36 over the four pictures, so the ring breaks up as it
            // widens.
            if (away < 1.1f && PlaceNoise(x, y, 7) > 0.12f * static_cast<float>(picture))
                ripple.Set(x, y, dy < 0 ? Picture::Colour(126, 164, 172) : Picture::Colour(66, 108, 120));
        }
    return ripple;
}

Picture DrawHydrant()
{
    SolidModel model;
    model.AddTurned({0, 0, 0}, {{0.2f, 0.06f}, {0.24f, 0}}, DARK_STEEL, 12);
    model.AddTurned(
        {0, 0.05f, 0}, {{0.04f, 0.86f}, {0.14f, 0.76f}, {0.18f, 0.66f}, {0.14f, 0.62f}, {0.14f, 0}}, RED, 12);
    for (const float x : {-1.0f, 1.0f})
        model.AddTube({{0, 0.48f, 0}, {0.24f * x, 0.48f, 0}}, 0.08f, 0.08f, STEEL, 8);
    model.AddTube({{0, 0.42f, 0}, {0, 0.42f, 0.25f}}, 0.1f, 0.1f, STEEL, 8);
    Canvas canvas(20, 38);
    // The foot stands at (10, 32), which leaves room below for the front of the base.
    PaintSolid(canvas, model, {.origin = {10, 32}, .heading = 30});
    return WithRim(canvas, {{-1, 0}, {1, 0}, {0, -1}, {0, 1}}, {14, 16, 20}).ToPicture();
}

// An arrow on the ground, as worn as the road. Its edge is dark, since some floors glow in its own colour.
Picture DrawExitMarker()
{
    constexpr int WIDTH = 64, HEIGHT = 32;
    Canvas canvas(WIDTH, HEIGHT);
    // The edge is the larger shape and goes first. What the paint leaves uncovered becomes the
    // outline.
    const Colour paint = {236, 190, 84}, edge = {34, 26, 22};
    // Two of them stand side by side: with a broad shaft they look like houses.
    canvas.FillPolygon(
        std::vector<Spot>{{32, 0}, {58, 17}, {42, 17}, {42, 32}, {22, 32}, {22, 17}, {6, 17}}, edge);
    canvas.FillPolygon(
        std::vector<Spot>{{32, 3}, {50, 15}, {39, 15}, {39, 30}, {25, 30}, {25, 15}, {14, 15}}, paint);
    Picture marker = canvas.ToPicture();
    // Holes go through paint and edge alike. The noise has a fixed seed, so they are always in the
    // same places.
    for (int y = 0; y < HEIGHT; y++)
        for (int x = 0; x < WIDTH; x++)
            if (PlaceNoise(x, y, 3) < 0.2f)
                marker.Set(x, y, TRANSPARENT_PIXEL);
    return marker;
}

} // namespace

void AddStreetLife(DataSet& set)
{
    for (const SmokeLook& look : SMOKES)
        for (int picture = 0; picture < look.pictures; picture++)
            set.AddPicture(
                Numbered(look.name, look.digits, picture), DrawPuff(look, picture).ToPicture(), true);
    struct FireSize
    {
        const char* name;
        float size;
    };
    // The 16 here has to match PICTURES in DrawFlames, or the fire would jump when it starts over.
    for (const FireSize& fire : {FireSize{"fire", 1}, {"firemid", 0.7f}, {"firesml", 0.42f}})
        for (int picture = 0; picture < 16; picture++)
            set.AddPicture(Numbered((std::string("smoke/fire/") + fire.name).c_str(), 4, picture),
                DrawFlames(fire.size, picture).ToPicture(), true);
    for (int picture = 0; picture < 4; picture++)
        set.AddPicture(Numbered("water/we", 2, picture), DrawRipple(picture));
    // These two names are written out in full, since only Numbered puts "sprites/" in front.
    set.AddPicture("sprites/misc/hydrant", DrawHydrant());
    set.AddPicture("sprites/misc/exit_marker", DrawExitMarker());
}
