// Small pictures that sprites of every kind share: the light around them, what feet leave behind, the bars
// over soldiers, the mark where one is going, and the fire of guns.

#include "Contents.h"
#include "DataSet.h"

#include "Canvas.h"
#include "Noise.h"

#include <array>
#include <cmath>
#include <string>

namespace
{

void Add(DataSet& set, const std::string& name, const Canvas& canvas)
{
    set.AddPicture(name, canvas.ToPicture(), true);
}

// Added to what it falls on, so it fades to black.
Canvas DrawLight(int width, int height, const Colour& colour)
{
    Canvas canvas(width, height);
    canvas.Paint(
        [&](int x, int y)
        {
            const float across = (static_cast<float>(x) + 0.5f) / static_cast<float>(width) * 2 - 1;
            const float down = (static_cast<float>(y) + 0.5f) / static_cast<float>(height) * 2 - 1;
            const float distance = std::sqrt(across * across + down * down);
            const float light = distance < 1 ? (1 - distance) * (1 - distance) : 0;
            return light > 0.01f ? Mix({0, 0, 0}, colour, light) : Colour{0, 0, 0, 0};
        });
    return canvas;
}

// A pair of soles, each a little different.
Canvas DrawPrints(const Colour& colour, uint32_t seed)
{
    Canvas canvas(12, 12);
    Dice dice(seed);
    for (const float side : {-1.0f, 1.0f})
    {
        const Spot at{6 + side * dice.Between(1.6f, 2.6f), 6 + side * dice.Between(0.5f, 1.8f)};
        canvas.FillEllipse(at, 1.3f, 0.9f, colour);
    }
    return canvas;
}

// Four flames beside each other, from the gun's mouth upwards.
Canvas DrawMuzzleFlashes()
{
    constexpr int FLAMES = 4;
    constexpr int DISTANCE = 16;
    constexpr int SIZE = 8;
    Canvas canvas(256, SIZE);
    for (int flame = 0; flame < FLAMES; flame++)
    {
        Dice dice(static_cast<uint32_t>(flame) + 3);
        const float middle = 3.5f + dice.Between(-0.4f, 0.4f);
        const float length = dice.Between(5.5f, 8);
        for (int y = 0; y < SIZE; y++)
            for (int x = 0; x < SIZE; x++)
            {
                const float down = static_cast<float>(y) / length;
                const float width = 3.4f * std::sqrt(std::max(1 - down, 0.0f)) *
                                    (0.45f + 0.55f * std::min(down * 3 + 0.3f, 1.0f)) *
                                    dice.Between(0.8f, 1.1f);
                const float off = std::abs(static_cast<float>(x) - middle) / std::max(width, 0.1f);
                if (off < 1)
                    canvas.BlendPixel(flame * DISTANCE + x, SIZE - 1 - y,
                        Mix({255, 255, 236}, {255, 186, 70}, std::min(off * 0.6f + down * 0.4f, 1.0f)));
            }
    }
    return canvas;
}

// Over a selected soldier: how full it is shows how well it is, or how much it can still fire.
void AddStatusBars(DataSet& set)
{
    constexpr int WIDTH = 38;
    constexpr int HEIGHT = 4;
    const auto draw = [](const Colour& light, const Colour& dark)
    {
        Canvas bar(WIDTH, HEIGHT);
        bar.Fill({10, 14, 18});
        bar.FillRectangle(1, 1, WIDTH - 1, 2, light);
        bar.FillRectangle(1, 2, WIDTH - 1, HEIGHT - 1, dark);
        return bar;
    };
    Add(set, "sprites\\misc\\barbase", draw({46, 54, 60}, {36, 42, 48}));
    Add(set, "sprites\\misc\\bargood", draw({152, 244, 120}, {88, 182, 70}));
    Add(set, "sprites\\misc\\barfair", draw({255, 214, 104}, {214, 150, 50}));
    Add(set, "sprites\\misc\\barpoor", draw({255, 112, 84}, {196, 52, 40}));
}

// Lies flat in the middle of a cell: a ring with four notches, open enough to see the ground.
Canvas DrawDestination()
{
    constexpr int DETAIL = 4;
    constexpr int WIDTH = 40;
    constexpr int HEIGHT = 20;
    Canvas canvas(WIDTH * DETAIL, HEIGHT * DETAIL);
    canvas.Paint(
        [&](int x, int y)
        {
            const float across = (static_cast<float>(x) + 0.5f) / (WIDTH * DETAIL) * 2 - 1;
            const float down = (static_cast<float>(y) + 0.5f) / (HEIGHT * DETAIL) * 2 - 1;
            const float distance = std::sqrt(across * across + down * down);
            const bool notch = std::min(std::abs(across), std::abs(down)) < 0.16f;
            if (distance < 0.2f || (distance > 0.72f && distance < 0.96f && !notch))
                return Colour{150, 255, 128};
            return Colour{0, 0, 0, 0};
        });
    return canvas.Shrunk(WIDTH, HEIGHT);
}

} // namespace

void AddSharedSprites(DataSet& set)
{
    // From a candle to a blaze: the game picks them by number.
    constexpr std::array<Colour, 5> LIGHTS = {
        {{120, 92, 48}, {168, 126, 64}, {214, 150, 70}, {90, 150, 190}, {120, 190, 80}}};
    for (size_t i = 0; i < LIGHTS.size(); i++)
        Add(set, "sprites\\lighting\\dynamic" + std::to_string(i + 1), DrawLight(180, 90, LIGHTS[i]));
    Add(set, "sprites\\lighting\\ricochet", DrawLight(46, 48, {250, 210, 130}));

    for (uint32_t i = 0; i < 7; i++)
        Add(set, "sprites\\snow\\footp0" + std::to_string(i), DrawPrints({34, 42, 58}, i + 1));
    for (uint32_t i = 0; i < 4; i++)
        Add(set, "sprites\\snow\\gras0" + std::to_string(i), DrawPrints({26, 38, 18}, i + 11));

    constexpr int BAR_WIDTH = 38;
    constexpr int BAR_HEIGHT = 9;
    Canvas base(BAR_WIDTH, BAR_HEIGHT);
    base.Fill({16, 22, 30});
    base.FillRectangle(1, 1, BAR_WIDTH - 1, BAR_HEIGHT - 1, {58, 74, 88});
    base.FillRectangle(2, 2, BAR_WIDTH - 2, BAR_HEIGHT - 2, {24, 32, 42});
    Add(set, "sprites\\misc\\searchbase", base);
    Canvas filled = base;
    for (int y = 2; y < BAR_HEIGHT - 2; y++)
        for (int x = 2; x < BAR_WIDTH - 2; x++)
            filled.BlendPixel(x, y, Mix({255, 214, 132}, {214, 120, 44}, static_cast<float>(y - 2) / 4));
    Add(set, "sprites\\misc\\searchoverlay", filled);

    AddStatusBars(set);
    Add(set, "sprites\\misc\\destination", DrawDestination());

    Add(set, "textures\\muzzleflash", DrawMuzzleFlashes());
}
