// What the title page shows when nobody touches it: how the brood came to a quiet street.

#include "Billows.h"
#include "Contents.h"
#include "DataSet.h"
#include "Noise.h"
#include "StreetArt.h"
#include "TitleArt.h"

#include <array>
#include <future>
#include <string>
#include <vector>

namespace
{

constexpr int WIDTH = 800;
constexpr int HEIGHT = 600;
constexpr Colour BROOD = {120, 235, 90};

// Neighbours on their way home.
Canvas DrawEvening()
{
    StreetView street(WIDTH, HEIGHT,
        {.skyAbove = {44, 54, 92},
            .skyBelow = {236, 152, 96},
            .wall = {92, 84, 84},
            .haze = {176, 122, 100},
            .hazeReach = 75,
            .lit = 0.5f,
            .rim = {255, 200, 140},
            .seed = 4});
    street.AddWalker(Walker::Neighbour, -4.9f, 16, 0);
    street.AddCar(3.1f, 13, {120, 52, 44});
    street.AddCar(-3.1f, 8, {66, 92, 116});
    street.AddWalker(Walker::Neighbour, 5, 11, 1);
    street.AddWalker(Walker::Neighbour, 1.1f, 7.4f, 0);
    street.AddWalker(Walker::Neighbour, 1.75f, 7.4f, 1, 0.62f);
    return street.canvas;
}

// Later somebody stands under a lamp, and something shines out of the drain.
Canvas DrawNight()
{
    StreetView street(WIDTH, HEIGHT,
        {.skyAbove = {7, 10, 22},
            .skyBelow = {30, 42, 60},
            .wall = {58, 62, 74},
            .haze = {22, 30, 42},
            .hazeReach = 45,
            .lit = 0.14f,
            .rim = {236, 190, 120},
            .seed = 4});
    street.AddCar(3.1f, 13, {84, 42, 40});
    // The spot is in pixels from here on, so the sizes below do not follow the depth: moving the
    // drain to another z means choosing them anew.
    const Spot drain = street.At(-0.9f, 0, 6);
    street.canvas.AddGlow({drain.x, drain.y - 40}, 70, 150, Faded(BROOD, 0.35f));
    street.canvas.AddGlow(drain, 190, 40, Faded(BROOD, 0.55f));
    // The dark ellipse goes down first, so the bright one on top leaves a rim of it, 6 pixels at
    // the sides and 2 above and below.
    street.canvas.FillEllipse(drain, 40, 10, {16, 24, 20});
    street.canvas.FillEllipse(drain, 34, 8, {176, 250, 130});
    // Five bars of 4 pixels stand 13 apart, from 26 left of the middle to 26 right of it. They
    // come last, or the bright ellipse would cover them.
    for (int i = -2; i <= 2; i++)
        street.canvas.FillRectangle(drain.x + static_cast<float>(i) * 13 - 2, drain.y - 8,
            drain.x + static_cast<float>(i) * 13 + 2, drain.y + 8, {16, 24, 20});
    street.AddWalker(Walker::Cultist, 3.5f, 7.5f, 0);
    return street.canvas;
}

// They are many, and they bring light of their own.
Canvas DrawProcession()
{
    StreetView street(WIDTH, HEIGHT,
        {.skyAbove = {6, 12, 20},
            .skyBelow = {34, 74, 58},
            .wall = {54, 62, 66},
            .haze = {26, 56, 46},
            .hazeReach = 38,
            .lit = 0.08f,
            .lamps = false,
            .growth = 0.2f,
            .rim = {170, 240, 130},
            .seed = 4});
    Dice dice(8);
    // Rows go in from the farthest to the nearest, so that nearer figures lie over those behind
    // them. Row 9 stands at about 24.3 and row 0 at about 5.4.
    for (int row = 9; row >= 0; row--)
        for (int column = -1; column <= 1; column++)
        {
            const float x = static_cast<float>(column) * 1.5f + dice.Between(-0.25f, 0.25f);
            // Rows are 2.1 apart and a figure strays by at most 0.3, so two rows keep at least 1.5
            // between them and never change places.
            const float z = 5.4f + 2.1f * static_cast<float>(row) + dice.Between(-0.3f, 0.3f);
            street.AddWalker(Walker::Cultist, x, z, row);
            // About 55 in 100 carry a light. The roll comes after those for x and z; another roll
            // in this loop would shift the ones that follow.
            if (!dice.Chance(0.55f))
                continue;
            const Spot light = street.At(x + 0.32f, 2.1f, z);
            const float size = street.Scale(z);
            street.canvas.DrawLine(
                std::array{street.At(x + 0.32f, 0.9f, z), light}, 0.05f * size, 0.04f * size, {20, 24, 22});
            street.canvas.AddGlow(light, 0.9f * size, 0.9f * size, Faded(BROOD, 0.8f));
            street.canvas.FillEllipse(light, 0.08f * size, 0.12f * size, {240, 255, 200});
        }
    street.AddHaze(0.35f, 3);
    return street.canvas;
}

// The street belongs to the brood.
Canvas DrawNest()
{
    StreetView street(WIDTH, HEIGHT,
        {.skyAbove = {5, 14, 16},
            .skyBelow = {44, 104, 62},
            .wall = {46, 58, 56},
            .haze = {28, 70, 48},
            .hazeReach = 42,
            .lit = 0.02f,
            .lamps = false,
            .growth = 1,
            .rim = BROOD,
            .seed = 4});
    street.AddCar(3.1f, 13, {60, 40, 36});
    street.AddBeast(1.2f, 19, 1.1f);
    street.AddBeast(-2.6f, 13, 1);
    for (const auto& [x, z, size] : std::array<std::array<float, 3>, 9>{
             {{-3.4f, 11, 0.9f}, {2.2f, 10, 0.8f}, {3.6f, 8.4f, 1.1f}, {-1.2f, 8, 0.7f}, {-3.9f, 7, 1.2f},
                 {2.5f, 6.6f, 0.9f}, {-2.4f, 5.6f, 0.8f}, {3.7f, 5.2f, 1}, {-3.2f, 4.6f, 1}}})
        street.AddEgg(x, z, size);
    street.AddHaze(0.4f, 5);
    return street.canvas;
}

// Four friends go in.
Canvas DrawSquad()
{
    StreetView street(WIDTH, HEIGHT,
        {.skyAbove = {7, 13, 22},
            .skyBelow = {58, 112, 76},
            .wall = {56, 66, 70},
            .haze = {42, 84, 62},
            .hazeReach = 34,
            .lit = 0.04f,
            .growth = 0.55f,
            .rim = {176, 236, 150},
            .seed = 4});
    street.AddBeast(-0.8f, 24, 1.1f);
    street.AddBeast(2.4f, 28, 1);
    // The haze goes in between beasts and soldiers: it veils what is already drawn, and the four
    // in front stay clear.
    street.AddHaze(0.6f, 9);
    street.AddWalker(Walker::Soldier, -2.6f, 6.4f, 0);
    street.AddWalker(Walker::Soldier, 2.7f, 5.9f, 1);
    street.AddWalker(Walker::Soldier, -1.05f, 4.7f, 1, 0.97f);
    street.AddWalker(Walker::Soldier, 1.05f, 4.3f, 0);
    return street.canvas;
}

// Builds the picture from back to front: the glow of the fire, its smoke, the beasts, the shots,
// the soldiers and a last thin haze.
Canvas DrawFight()
{
    StreetView street(WIDTH, HEIGHT,
        {.skyAbove = {10, 12, 20},
            .skyBelow = {110, 74, 46},
            .wall = {66, 60, 58},
            .haze = {84, 62, 44},
            .hazeReach = 40,
            .lit = 0.02f,
            .lamps = false,
            .growth = 0.55f,
            .rim = {255, 186, 96},
            .seed = 4});
    Canvas& canvas = street.canvas;
    const Spot fire = street.At(2.3f, 1.6f, 17);
    canvas.AddGlow(fire, 420, 330, {255, 150, 60, 0.5f});
    std::vector<Billow> billows;
    Dice dice(31);
    for (int i = 0; i < 26; i++)
    {
        // Runs from 1 for the first billow, at the top, to 0 for the last, at the bottom. At 1 a
        // billow sits 160 pixels above the fire and strays up to 88 sideways; at 0 it sits 30
        // below and strays up to 33.
        const float rise = static_cast<float>(25 - i) / 25;
        billows.push_back({{fire.x + dice.Between(-55, 55) * (0.6f + rise), fire.y + 30 - 190 * rise},
            dice.Between(22, 42) * (0.7f + 0.7f * rise), std::max(0.0f, 0.95f - rise * 1.25f),
            0.1f + 0.35f * rise, static_cast<uint32_t>(i) + 1});
    }
    DrawBillows(canvas, billows, {{120, 104, 92}, {22, 20, 22}, fire, 0.9f, 110});
    street.AddBeast(-2.1f, 15, 1.1f);
    street.AddBeast(0.5f, 11.5f, 1.15f);
    street.AddBeast(-3.4f, 9.5f, 1);
    struct Shot
    {
        float x, z, targetX, targetZ;
    };
    // Each shot starts where one of the soldiers added below stands and ends 0.2 in front of one
    // of the beasts above, so a figure that is moved needs its shot changed too.
    for (const Shot& shot : {Shot{-2.3f, 5.6f, -3.3f, 9.3f}, {1.5f, 4.9f, 0.6f, 11.3f}})
    {
        const Spot mouth = street.At(shot.x + 0.24f, 1.45f, shot.z);
        const Spot hit = street.At(shot.targetX, 1, shot.targetZ);
        canvas.DrawLine(std::array{mouth, hit}, 2.6f, 1, {255, 232, 160, 0.9f});
        canvas.AddGlow(hit, 34, 34, {200, 255, 120, 0.9f});
        canvas.AddGlow(mouth, 90, 90, {255, 196, 100, 0.9f});
    }
    street.AddWalker(Walker::Soldier, -2.3f, 5.6f, 0);
    street.AddWalker(Walker::Soldier, 1.5f, 4.9f, 1);
    street.AddWalker(Walker::Soldier, 3.3f, 6.6f, 0);
    street.AddHaze(0.2f, 2);
    return canvas;
}

Canvas DrawHive()
{
    return TitleArt();
}

// Lies over the last picture while the demonstration is made ready.
Canvas DrawPatience()
{
    Canvas canvas(304, 30);
    canvas.Paint(
        [&](int x, int y)
        {
            // The limits are the canvas size less 2, for a frame 2 pixels thick; they have to
            // change with the 304 by 30 above.
            const bool isRim = x < 2 || y < 2 || x >= 302 || y >= 28;
            // Cells of 12 pixels brighten from left to right: the first has 0.35, the 25th has
            // 0.35 + 0.65 * 24 / 25 = 0.974.
            const float beat = 0.35f + 0.65f * static_cast<float>(x / 12 % 25) / 25;
            if (isRim)
                return Colour{70, 140, 74};
            // The bar takes 9 of the 12 pixels in a cell, which leaves gaps of 3, and the rows
            // from 7 to 22.
            return x % 12 < 9 && y > 6 && y < 23 ? Mix({6, 18, 16}, BROOD, beat) : Colour{6, 18, 16};
        });
    return canvas;
}

} // namespace

void AddSlideshow(DataSet& set)
{
    std::vector<std::future<Canvas>> work;
    // The place in this list makes the number in the file name, from DrawEvening as screen1 to
    // DrawHive as screen7. Each function runs in a thread of its own, so none may write to data
    // the others use.
    for (Canvas (*const draw)() :
        {DrawEvening, DrawNight, DrawProcession, DrawNest, DrawSquad, DrawFight, DrawHive})
        work.push_back(std::async(std::launch::async, draw));
    int number = 1;
    // Waiting for the pictures one after the other keeps the order of the list, whichever thread
    // ends first. An exception from a drawing comes out of get, and the remaining threads are
    // still waited for when the futures are destroyed.
    for (std::future<Canvas>& picture : work)
        set.AddPictureAt(
            "data\\ads\\screen" + std::to_string(number++) + ".spr", picture.get().ToPicture(), true);
    set.AddPictureAt("data\\ads\\loading.spr", DrawPatience().ToPicture());
}
