// What flies through the streets: rockets, grenades, flames and bolts.

#include "Contents.h"
#include "DataSet.h"

#include "Billows.h"
#include "Noise.h"

#include <cmath>
#include <string>
#include <vector>

namespace
{

constexpr float TURN = 6.2831853f;
// Pictures made of lines and ellipses are drawn four times too large and then shrunk, which
// smooths their edges. Measures in final pixels must be multiplied by this before they reach such
// a canvas. Those made of billows are drawn at their final size and do without it.
constexpr int DETAIL = 4;

void Add(DataSet& set, const std::string& name, int number, const Canvas& canvas)
{
    // Two digits keep the names of a series in order: 7 becomes "07" and 12 stays "12".
    const std::string digits = (number < 10 ? "0" : "") + std::to_string(number);
    set.AddPicture("sprites\\weapons\\" + name + digits, canvas.ToPicture(), true);
}

// A step along a heading, as the picture of the map shows it.
Spot OnScreen(float heading)
{
    const float x = std::sin(heading), y = -std::cos(heading);
    // The map is turned by 45 degrees and its height halved. The result is no unit step: an eighth
    // of a turn gives (1, 0), three eighths give (0, 0.5), so whatever is drawn along it grows
    // shorter as it points up or down the screen.
    return {(x - y) / 1.4142f, (x + y) / 2.8284f};
}

// Places lie along the heading in final pixels from the middle, the nose at positive and the fire
// at negative ones. Only lengths are foreshortened by OnScreen; widths stay the same in every
// direction.
Canvas DrawRocket(int direction)
{
    constexpr int SIZE = 40;
    Canvas canvas(SIZE * DETAIL, SIZE * DETAIL);
    const Spot way = OnScreen(static_cast<float>(direction) * TURN / 16);
    const auto at = [&way](float along)
    {
        constexpr float MIDDLE = SIZE * DETAIL / 2.0f;
        return Spot{MIDDLE + way.x * along * DETAIL, MIDDLE + way.y * along * DETAIL};
    };
    const auto line = [&](float from, float to, float startWidth, float endWidth, const Colour& colour) {
        canvas.DrawLine(std::vector<Spot>{at(from), at(to)}, startWidth * DETAIL, endWidth * DETAIL, colour);
    };
    // The fire goes from wide, long and red to narrow, short and nearly white, each layer over the
    // last. Its longest reaches 18 of the 20 pixels between the middle and the border, so a longer
    // one needs a larger SIZE.
    line(-5, -18, 5, 0.6f, {236, 96, 24});
    line(-5, -14, 3.8f, 0.6f, {255, 190, 66});
    line(-5, -10, 2.4f, 0.6f, {255, 252, 224});
    line(-4, 7, 3.2f, 3, {58, 64, 58});
    line(-4, 7, 1.4f, 1.2f, {156, 164, 146});
    line(7, 11, 3.4f, 0.8f, {190, 66, 44});
    return canvas.Shrunk(SIZE, SIZE);
}

// Something small that turns over and over; the band shows which way up it is.
Canvas DrawTumbling(int picture, int size, float length, float width, const Colour& body, const Colour& band)
{
    Canvas canvas(size * DETAIL, size * DETAIL);
    const float middle = static_cast<float>(size * DETAIL) / 2;
    // Each picture turns it by 45 degrees, so eight make a full turn. A caller with fewer pictures
    // has to skip some, as the shells do.
    const float angle = static_cast<float>(picture) * TURN / 8;
    const auto at = [&](float along, float across)
    {
        return Spot{middle + (std::cos(angle) * along - std::sin(angle) * across) * DETAIL,
            middle + (std::sin(angle) * along + std::cos(angle) * across) * DETAIL};
    };
    const auto line = [&](const Spot& from, const Spot& to, float thickness, const Colour& colour) {
        canvas.DrawLine(std::vector<Spot>{from, to}, thickness * DETAIL, thickness * DETAIL, colour);
    };
    // The line stops half a width short of either end. A grenade 8 long and 6 wide gets a half of
    // 1, thus a line from -1 to 1.
    const float half = (length - width) / 2;
    // The same line, 1.4 wider and nearly black, leaves a rim of 0.7 pixels around the body drawn
    // over it.
    line(at(-half, 0), at(half, 0), width + 1.4f, {18, 20, 18});
    line(at(-half, 0), at(half, 0), width, body);
    line(at(half * 0.2f, -width * 0.3f), at(half * 0.2f, width * 0.3f), 1, band);
    // This stub sits at one end only and so tells apart two pictures that are half a turn from
    // each other.
    line(at(half + width * 0.55f, 0), at(half + width * 0.9f, 0), 1.3f, {190, 186, 168});
    // Light falls from the upper left, however it lies.
    const Spot lit = at(0, 0);
    // The offset is added after the turn and not passed through at(), or the gleam would go round
    // with the body.
    canvas.FillEllipse({lit.x - width * 0.2f * DETAIL, lit.y - width * 0.24f * DETAIL},
        width * 0.17f * DETAIL, width * 0.13f * DETAIL, Mix(body, {255, 255, 255}, 0.6f));
    return canvas.Shrunk(size, size);
}

Canvas DrawFlame(int picture)
{
    constexpr int SIZE = 52;
    Canvas canvas(SIZE, SIZE);
    // Runs from 0.2 in the first picture to 1 in the fifth; spread, size, heat and thinness all
    // hang on it. More pictures need another divisor, or the fire outgrows its canvas.
    const float grown = static_cast<float>(picture + 1) / 5;
    const SmokeLight light{{96, 70, 54}, {48, 26, 18}};
    std::vector<Billow> billows;
    // The seed depends on nothing but the picture's number. Each throw moves the dice on, so one
    // added or taken away in the loop changes all that follow.
    Dice dice(static_cast<uint32_t>(picture) + 40);
    constexpr int BILLOWS = 7;
    for (int i = 0; i < BILLOWS; i++)
    {
        const float angle = dice.Between(0, TURN);
        const float out = dice.Between(0, 12) * grown;
        Billow& billow = billows.emplace_back();
        billow.centre = {SIZE / 2.0f + std::cos(angle) * out, SIZE / 2.0f + std::sin(angle) * out * 0.8f};
        // At full growth a billow lies up to 12 from the middle with a radius of up to 13, and 25
        // still fits into the 26 pixels to the border.
        billow.radius = 5 + 8 * grown * dice.Between(0.7f, 1);
        // Cools with growth and towards the rim: about 1.02 in the middle of the first picture,
        // 0.78 in that of the last, and down to 0.6 for its outermost billows.
        billow.heat = 1.08f - 0.3f * grown - out * 0.015f;
        billow.thinness = 0.42f * grown;
        billow.seed = static_cast<uint32_t>(picture * BILLOWS + i);
    }
    DrawBillows(canvas, billows, light);
    return canvas;
}

Canvas DrawPlasma(int picture)
{
    constexpr int SIZE = 28;
    Canvas canvas(SIZE * DETAIL, SIZE * DETAIL);
    const Spot centre{SIZE * DETAIL / 2.0f, SIZE * DETAIL / 2.0f};
    Dice dice(static_cast<uint32_t>(picture) + 9);
    // Odd pictures are a pixel larger in radius than even ones, which makes the bolt pulse as they
    // follow each other.
    const float radius = (5.6f + static_cast<float>(picture % 2)) * DETAIL;
    for (int ray = 0; ray < 7; ray++)
    {
        // Each ray strays by at most 0.8 of its seventh of the circle, so it never passes the next
        // one.
        const float angle = (static_cast<float>(ray) + dice.Between(0, 0.8f)) * TURN / 7;
        // The longest ray is 6.6 * 2.1 = 13.86 pixels, just inside the 14 to the border.
        const float length = radius * dice.Between(1.3f, 2.1f);
        canvas.DrawLine(std::vector<Spot>{centre,
                            {centre.x + std::cos(angle) * length, centre.y + std::sin(angle) * length}},
            1.8f * DETAIL, 0.5f * DETAIL, {62, 146, 255});
    }
    // The discs come after the rays and hide where they meet, each smaller and paler than the one
    // below.
    canvas.FillEllipse(centre, radius, radius, {72, 184, 255});
    canvas.FillEllipse(centre, radius * 0.72f, radius * 0.72f, {176, 238, 255});
    canvas.FillEllipse(centre, radius * 0.45f, radius * 0.45f, {255, 255, 255});
    return canvas.Shrunk(SIZE, SIZE);
}

// What the brood fires: a glowing dart of horn.
Canvas DrawDart(int direction, float length, float width, const Colour& horn, const Colour& glow)
{
    constexpr int SIZE = 40;
    Canvas canvas(SIZE * DETAIL, SIZE * DETAIL);
    const Spot way = OnScreen(static_cast<float>(direction) * TURN / 16);
    const auto line = [&](float from, float to, float startWidth, float endWidth, const Colour& colour)
    {
        constexpr float MIDDLE = SIZE * DETAIL / 2.0f;
        const auto at = [&way](float along) {
            return Spot{MIDDLE + way.x * along * DETAIL, MIDDLE + way.y * along * DETAIL};
        };
        canvas.DrawLine(std::vector<Spot>{at(from), at(to)}, startWidth * DETAIL, endWidth * DETAIL, colour);
    };
    // All parts are shares of the length, the glow first so that the horn covers its root. With a
    // length of 12 the tail ends 16.8 pixels behind the middle and the tip 12 before it, within
    // the 20 there are.
    line(length * 0.2f, -length * 1.4f, width * 1.2f, 0.5f, glow);
    line(length * 0.1f, -length * 0.8f, width * 0.6f, 0.5f, Mix(glow, {255, 255, 255}, 0.6f));
    line(-length * 0.3f, length * 0.5f, width, width * 0.9f, horn);
    line(length * 0.5f, length, width * 0.9f, 0.5f, Mix(horn, {255, 255, 255}, 0.4f));
    return canvas.Shrunk(SIZE, SIZE);
}

// Fire that the giants hurl, with tongues that turn around it.
Canvas DrawFireball(int picture, const Colour& fire)
{
    constexpr int SIZE = 44;
    Canvas canvas(SIZE * DETAIL, SIZE * DETAIL);
    const Spot centre{SIZE * DETAIL / 2.0f, SIZE * DETAIL / 2.0f};
    constexpr float RADIUS = 10 * DETAIL;
    for (int tongue = 0; tongue < 9; tongue++)
    {
        // Each picture moves the tongues by a sixth of the gap between them. Picture 3 has them 20
        // degrees further; a seventh picture would put each where its neighbour began, so six are
        // enough.
        const float angle = (static_cast<float>(tongue) + static_cast<float>(picture) / 6) * TURN / 9;
        // Every third tongue is long, and the next picture passes this on to its neighbours, so
        // that the fire licks.
        const float length = RADIUS * (tongue % 3 == picture % 3 ? 1.9f : 1.5f);
        const Spot bend{centre.x + std::cos(angle) * RADIUS, centre.y + std::sin(angle) * RADIUS};
        // The end lies 0.35 radians, about 20 degrees, ahead of the root on the rim, which bends
        // the tongue the way it turns.
        canvas.DrawLine(std::vector<Spot>{bend, {centre.x + std::cos(angle + 0.35f) * length,
                                                    centre.y + std::sin(angle + 0.35f) * length}},
            5 * DETAIL, 0.5f * DETAIL, Mix(fire, {60, 16, 12}, 0.35f));
    }
    canvas.FillEllipse(centre, RADIUS, RADIUS, fire);
    canvas.FillEllipse(centre, RADIUS * 0.75f, RADIUS * 0.75f, Mix(fire, {255, 255, 220}, 0.45f));
    canvas.FillEllipse(centre, RADIUS * 0.45f, RADIUS * 0.45f, {255, 255, 236});
    return canvas.Shrunk(SIZE, SIZE);
}

// Whatever digs there throws the street up.
Canvas DrawBorer(int picture)
{
    constexpr int WIDTH = 48, HEIGHT = 40;
    Canvas canvas(WIDTH, HEIGHT);
    const SmokeLight light{{148, 122, 88}, {58, 44, 32}};
    std::vector<Billow> billows;
    Dice dice(static_cast<uint32_t>(picture) * 5 + 2);
    for (int i = 0; i < 6; i++)
    {
        Billow& billow = billows.emplace_back();
        // Even the outermost billows, with a radius of 8, stay within the canvas: 5 to 43 across
        // and 10 to 36 down.
        billow.centre = {WIDTH / 2.0f + dice.Between(-11, 11), HEIGHT * 0.6f + dice.Between(-6, 4)};
        billow.radius = dice.Between(5, 8);
        billow.thinness = 0.3f;
        billow.seed = static_cast<uint32_t>(picture * 6 + i);
    }
    DrawBillows(canvas, billows, light);
    for (int clod = 0; clod < 16; clod++)
    {
        const float way = dice.Between(-1, 1);
        // Clods fly highest in the middle and lowest at the sides: up to 22 pixels where way is 0,
        // but 2 where it is 1 or -1. Together they form a cone over the dust, which is drawn
        // before them.
        const Spot at{WIDTH / 2.0f + way * 20, HEIGHT * 0.62f - dice.Between(0, 20) * (1.1f - std::abs(way))};
        canvas.FillEllipse(at, dice.Between(0.8f, 2), dice.Between(0.8f, 1.6f),
            Mix({120, 96, 66}, {44, 34, 26}, dice.Between(0, 1)));
    }
    return canvas;
}

// Of the trail that rockets and shells draw, growing and thinning out.
Canvas DrawPuff(int picture)
{
    constexpr int SIZE = 26;
    Canvas canvas(SIZE, SIZE);
    const float age = static_cast<float>(picture) / 7;
    const SmokeLight light{{176, 172, 168}, {92, 88, 88}};
    // From the first picture to the eighth the radius grows from 3.5 to 9.5 while the puff rises
    // by 2 pixels. Only the first still glows. The seed stays the same, as this is one puff
    // growing older and not a new one each time.
    const Billow puff{.centre = {SIZE / 2.0f, SIZE / 2.0f - age * 2},
        .radius = 3.5f + 6 * age,
        .heat = picture == 0 ? 0.8f : 0,
        .thinness = 0.2f + 0.42f * age,
        .seed = 17};
    DrawBillows(canvas, std::span(&puff, 1), light);
    return canvas;
}

// What a soldier hurls without a weapon: a ring that turns on edge as it flies.
Canvas DrawRing(int picture)
{
    constexpr int SIZE = 40;
    constexpr Colour GLOW{170, 92, 255}, HEART{250, 236, 255};
    Canvas canvas(SIZE * DETAIL, SIZE * DETAIL);
    // The height of the ring goes from 0.85 of its width through 0.73 to 0.45 and back to 0.73.
    // The fifth picture would equal the first, hence only four are made.
    const float tilt = 0.45f + 0.4f * std::abs(std::cos(static_cast<float>(picture) * TURN / 8));
    const auto draw = [&](float width, const Colour& colour)
    {
        constexpr int PARTS = 40;
        std::vector<Spot> line;
        // One point more than there are parts: the last falls on the first and closes the ring.
        for (int part = 0; part <= PARTS; part++)
        {
            const float angle = static_cast<float>(part) * TURN / PARTS;
            line.push_back({(SIZE / 2.0f + 13 * std::cos(angle)) * DETAIL,
                (SIZE / 2.0f + 13 * tilt * std::sin(angle)) * DETAIL});
        }
        canvas.DrawLine(line, width * DETAIL, width * DETAIL, colour);
    };
    draw(5, GLOW);
    draw(2, HEART);
    return canvas.Shrunk(SIZE, SIZE);
}

} // namespace

// The number of pictures in each loop belongs to the divisor in the function that draws them, such
// as 16 headings, 8 steps of tumbling or 6 of a fireball. Change both together, or the movement
// jumps.
void AddShots(DataSet& set)
{
    constexpr Colour EMBER{250, 130, 50};
    constexpr Colour VENOM{170, 240, 90};
    constexpr Colour VIOLET{200, 130, 250};
    for (int direction = 0; direction < 16; direction++)
    {
        Add(set, "rocket", direction, DrawRocket(direction));
        Add(set, "dart", direction, DrawDart(direction, 8, 2.2f, {120, 132, 84}, VENOM));
        Add(set, "spine", direction, DrawDart(direction, 12, 4, {150, 116, 84}, EMBER));
    }
    for (int picture = 0; picture < 8; picture++)
    {
        Add(set, "grenade", picture, DrawTumbling(picture, 14, 8, 6, {84, 104, 58}, {36, 46, 28}));
        Add(set, "canister", picture, DrawTumbling(picture, 16, 11, 5.5f, {206, 210, 200}, {202, 92, 40}));
        Add(set, "lump", picture, DrawTumbling(picture, 16, 9, 7, {150, 196, 70}, VENOM));
        Add(set, "puff", picture, DrawPuff(picture));
    }
    for (int picture = 0; picture < 4; picture++)
    {
        // Every second step of the eight: four pictures a quarter turn apart still make a whole
        // turn.
        Add(set, "shell", picture, DrawTumbling(2 * picture, 12, 6, 4, {198, 160, 72}, {96, 70, 30}));
        Add(set, "plasma", picture, DrawPlasma(picture));
        Add(set, "ring", picture, DrawRing(picture));
    }
    for (int picture = 0; picture < 5; picture++)
        Add(set, "flame", picture, DrawFlame(picture));
    for (int picture = 0; picture < 6; picture++)
    {
        Add(set, "borer", picture, DrawBorer(picture));
        Add(set, "fireball", picture, DrawFireball(picture, EMBER));
        Add(set, "venomball", picture, DrawFireball(picture, VENOM));
        Add(set, "violetball", picture, DrawFireball(picture, VIOLET));
    }
}
