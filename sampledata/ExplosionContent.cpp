// Explosions, each a series of pictures from the flash to the last smoke, over the point of the ground that
// lies three quarters down.

#include "Contents.h"
#include "DataSet.h"

#include "Billows.h"
#include "Noise.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <string>
#include <vector>

namespace
{

// Draws each effect picture by picture and hands the results to the data set as sprites.
// AddExplosions walks the tables and loops below; a drawing function gets a picture number, turns
// it into a share of the whole duration, and works out where everything is at that moment. Nothing
// is carried from one picture to the next, so a series holds together through dice and billow
// seeds that stay the same from picture to picture. In canvas coordinates y grows downwards, so
// rising means subtracting.
constexpr float TURN = 6.2831853f;

// One row of the table that DrawBurst and DrawBurnMark draw from. Some values also choose a case:
// a rise of more than three times the spread makes a column, and sparks and burning together
// decide whether there is a flash.
struct BurstLook
{
    const char* name;
    // Without the burn mark, which takes the number after the last of these.
    int pictures;
    // Also seeds the dice of DrawBurst, so another width shuffles the billows as well.
    int width;
    int height;
    int billows;
    float spread;  // how far they fly to the sides, in pixels
    float rise;    // and upwards
    float size;    // of a billow
    float burning; // the share of its life in which it burns
    Colour smokeBright;
    Colour smokeDark;
    int sparks;
    int clods; // of earth
    bool mark;
};

// Only "column" meets the test for a column (112 > 3 * 26). In "deathburst" burning is so short
// that its core is cold from the first picture: 1.25 - 0.0375 / 0.01 is far below 0 and is
// clamped.
constexpr BurstLook BURSTS[] = {
    {"flames", 12, 56, 64, 9, 9, 24, 8, 0.95f, {70, 60, 56}, {34, 28, 28}, 4, 0, true},
    {"fireball", 16, 168, 168, 34, 50, 74, 24, 0.62f, {104, 94, 88}, {34, 29, 30}, 26, 0, true},
    {"column", 16, 144, 216, 40, 26, 112, 18, 0.5f, {112, 104, 100}, {38, 34, 36}, 20, 6, true},
    {"blast", 16, 144, 144, 26, 36, 54, 19, 0.46f, {122, 108, 92}, {46, 39, 34}, 16, 26, true},
    {"deathburst", 16, 96, 96, 18, 22, 26, 11, 0.01f, {150, 30, 24}, {72, 10, 12}, 0, 0, false}, // blood
};

// Quick at first, then slowing to a halt: half of the time gives 0.875 of the way. Time is
// clamped, so callers may pass more than 1 and get the end position.
float Eased(float time)
{
    const float left = 1 - std::clamp(time, 0.0f, 1.0f);
    return 1 - left * left * left;
}

// Earth and glowing bits on their way up and down again.
void DrawFragments(Canvas& canvas, const BurstLook& look, const Spot& ground, float time, bool glow)
{
    // Two seeds, so that sparks do not fly along the paths of the earth. Neither depends on the
    // picture; a spark makes its four throws before it can be skipped, and so keeps its path
    // through the series.
    Dice dice(glow ? 71 : 72);
    for (int i = 0; i < (glow ? look.sparks : look.clods); i++)
    {
        const float way = dice.Between(-1, 1);
        const float up = dice.Between(0.6f, 1.35f);
        const float life = dice.Between(0.45f, 0.85f);
        const float size = dice.Between(0.8f, glow ? 1.3f : 2.3f);
        const auto place = [&](float at)
        {
            // Sideways at an even pace, upwards in a parabola. With up at 1 the top is reached at
            // time 0.39, at about 0.66 of the rise, and the ground again at 0.77. Those that fly
            // far to a side start up to 3 pixels lower.
            return Spot{ground.x + way * look.spread * 2.1f * at,
                ground.y - look.rise * (up * 3.4f * at - 4.4f * at * at) + std::abs(way) * 3};
        };
        const Spot at = place(time);
        if (time > life || at.y > ground.y + 8)
            continue;
        if (glow)
        {
            // The streak reaches back to where the spark was a moment ago, but not to before its
            // launch.
            const Spot tail = place(std::max(time - 0.035f, 0.0f));
            // The value given to FireColour falls from 1.05 at the start to 0.35 at the end of the
            // spark's life.
            canvas.DrawLine(std::vector<Spot>{tail, at}, 0.5f, size, FireColour(1.05f - time / life * 0.7f));
        }
        else
            canvas.FillEllipse(at, size, size * 0.8f, Mix({92, 72, 50}, {40, 32, 26}, dice.Between(0, 1)));
    }
}

// White in the middle, with short rays.
void DrawFlash(Canvas& canvas, const Spot& centre, float radius, uint32_t seed)
{
    Dice dice(seed);
    constexpr int RAYS = 13;
    for (int ray = 0; ray < RAYS; ray++)
    {
        // Each ray has a sector of its own and is shifted by at most 0.7 of it, so two rays never
        // fall together.
        const float angle = (static_cast<float>(ray) + dice.Between(0, 0.7f)) * TURN / RAYS;
        // At least 1.1 of the radius, and flattened less than the ellipse is high for its width
        // (0.88 against 0.85 straight up), so that every ray shows beyond the rim.
        const float length = radius * dice.Between(1.1f, 1.9f);
        canvas.DrawLine(std::vector<Spot>{centre, {centre.x + std::cos(angle) * length,
                                                      centre.y + std::sin(angle) * length * 0.8f}},
            radius * 0.32f, 0.4f, {255, 206, 96});
    }
    // Painted after the rays to cover the place where they meet.
    canvas.FillEllipse(centre, radius, radius * 0.85f, {255, 224, 128});
    canvas.FillEllipse(centre, radius * 0.72f, radius * 0.62f, {255, 252, 236});
}

// Paints from back to front: earth, billows, flash, sparks. The picture must lie between 0 and
// look.pictures - 1, for the time is worked out from that range.
Canvas DrawBurst(const BurstLook& look, int picture)
{
    Canvas canvas(look.width, look.height);
    const Spot ground{static_cast<float>(look.width) / 2, static_cast<float>(look.height) * 0.75f};
    // The offset keeps time off both ends: of 16 pictures the first is at 0.0375, the last at
    // 0.975. At 0 there would be nothing to see yet.
    const float time = (static_cast<float>(picture) + 0.6f) / static_cast<float>(look.pictures);
    const float travel = Eased(time);
    DrawFragments(canvas, look, ground, time, false);

    SmokeLight light{look.smokeBright, look.smokeDark};
    light.core = {ground.x, ground.y - look.rise * travel * 0.4f};
    // Full heat at first, then fading: for "fireball" it drops below 1 at time 0.155 and is gone
    // at 0.775.
    light.coreHeat = std::clamp(1.25f - time / look.burning, 0.0f, 1.0f);
    light.coreReach = look.spread * 1.3f;

    std::vector<Billow> billows;
    // The same seed for every picture. Both throws for a billow are made before it can be skipped,
    // otherwise those behind it would change size and delay from one picture to the next.
    Dice dice(static_cast<uint32_t>(look.width));
    for (int i = 0; i < look.billows; i++)
    {
        // A dome on the ground, or a column that opens at its top.
        constexpr float GOLDEN = 0.618034f; // spreads any number of them evenly
        const float order = static_cast<float>(i) + 0.5f;
        // The fraction times half a turn gives angles above the ground only: the first three
        // billows lie at about 56, 167 and 98 degrees.
        const float angle = (order * GOLDEN - std::floor(order * GOLDEN)) * TURN / 2;
        // The square root spreads them evenly over the area; without it they would crowd in the
        // middle.
        const float out = std::sqrt(order / static_cast<float>(look.billows));
        const bool isColumn = look.rise > 3 * look.spread;
        // In a column the heights go up evenly with the number. In a dome they follow from the
        // angle and the distance from the middle.
        const float height = isColumn ? order / static_cast<float>(look.billows) : std::sin(angle) * out;
        // A column is 0.55 wide at its foot throughout, while its top widens towards 1.65 as time
        // goes on.
        const float width = isColumn ? 0.55f + 1.1f * height * height * time : 1;
        const float late = dice.Between(0, 0.1f);
        const float grown = dice.Between(0.75f, 1.25f);
        if (time < late)
            continue;
        // A late billow has a clock of its own, which still ends at 1: at time 0.55 one that is
        // 0.1 late has the age 0.5.
        const float age = (time - late) / (1 - late);
        Billow& billow = billows.emplace_back();
        // Travel comes to rest towards the end; the small share of age keeps the smoke drifting
        // upwards after that.
        billow.centre = {ground.x + std::cos(angle) * out * look.spread * travel * width,
            ground.y - 4 - height * look.rise * (travel + age * 0.16f)};
        // From 0.42 to 1.17 of its size, which it reaches at age 0.83, where Eased clamps.
        billow.radius = look.size * grown * (0.42f + 0.75f * Eased(age * 1.2f));
        // The outer ones cool first. In "fireball" a billow in the middle burns until age 0.71,
        // one at the rim until 0.58.
        billow.heat = std::clamp(1.15f - age / look.burning - out * 0.22f, 0.0f, 1.0f);
        // Smoke begins to thin at about age 0.45, large billows a little sooner than small ones.
        billow.thinness = std::clamp((age - 0.45f) * 1.6f + (grown - 1) * 0.2f, 0.0f, 1.0f);
        // Taken from the number and not from the place in the list, which shifts when billows are
        // skipped or sorted.
        billow.seed = static_cast<uint32_t>(i) + 5;
    }
    // The lowest in the picture, which are the nearest, come first, the same order as in
    // DrawCloud.
    std::ranges::sort(billows, std::greater(), [](const Billow& billow) { return billow.centre.y; });
    DrawBillows(canvas, billows, light);
    // Only in the first two pictures. "flames" has none because it burns too long, "deathburst"
    // because it has no sparks.
    if (picture < 2 && look.burning < 0.9f && look.sparks > 0)
        DrawFlash(canvas, {ground.x, ground.y - look.size * 0.6f}, look.size * (picture == 0 ? 0.8f : 1.05f),
            static_cast<uint32_t>(picture) + 3);
    DrawFragments(canvas, look, ground, time, true);
    return canvas;
}

// Uses the canvas size and ground point of DrawBurst, so that the mark lies right under its burst.
Canvas DrawBurnMark(const BurstLook& look)
{
    Canvas canvas(look.width, look.height);
    const float middleX = static_cast<float>(look.width) / 2,
                middleY = static_cast<float>(look.height) * 0.75f;
    const float radius = look.size * 1.5f;
    canvas.Paint(
        [&](int x, int y)
        {
            const float dx = (static_cast<float>(x) - middleX) / radius;
            // Doubled, so the mark is half as high as it is wide, like a circle on the ground seen
            // at a slant.
            const float dy = (static_cast<float>(y) - middleY) / radius * 2;
            const float distance = std::sqrt(dx * dx + dy * dy);
            const float noise = CloudNoise(dx * 3 + 20, dy * 3 + 20, 3, 9);
            // Ragged at the rim, where soot lies in single grains.
            const float soot = 1.25f - distance + (noise - 0.5f) * 0.9f;
            // With the cloud noise at 0.5 the mark ends at distance 1, where soot is down to 0.25.
            // Inside of that, thin soot must also beat the noise of its pixel, which breaks it up
            // into grains.
            if (soot < 0.25f || soot < PlaceNoise(x, y, 4) * 0.75f)
                return Colour{0, 0, 0, 0};
            // Soot is above 1 near the middle and is held there, at the darkest colour.
            return Mix({44, 38, 34}, {14, 12, 12}, std::min(soot, 1.0f));
        });
    return canvas;
}

// Drops of something wet, and the mist around them.
struct SplashLook
{
    const char* name;
    int pictures;
    int width;
    int height;
    int drops;
    float spread;
    float rise;
    // Of a drop; the billows of the crown begin at about 2.4 times this.
    float size;
    Colour bright;
    Colour dark;
};
constexpr SplashLook SPLASHES[] = {
    {"splash", 12, 48, 48, 26, 15, 18, 2, {206, 232, 110}, {88, 120, 34}},
    {"flesh", 14, 112, 112, 70, 38, 50, 3.4f, {190, 44, 36}, {82, 12, 16}},
};

// The crown is painted first and the drops over it. Both are thrown with the same dice, so a
// change to the throws of the crown changes the drops too.
Canvas DrawSplash(const SplashLook& look, int picture)
{
    Canvas canvas(look.width, look.height);
    const Spot ground{static_cast<float>(look.width) / 2, static_cast<float>(look.height) * 0.75f};
    const float time = (static_cast<float>(picture) + 0.8f) / static_cast<float>(look.pictures);
    Dice dice(static_cast<uint32_t>(look.width));

    // A crown that rises and falls apart.
    const SmokeLight light{look.bright, look.dark};
    std::vector<Billow> billows;
    constexpr int CROWN = 11;
    for (int i = 0; i < CROWN; i++)
    {
        // From -1 through 0 to 1: the numbers 0, 5 and 10 of the eleven give the left end, the
        // middle and the right end.
        const float side = static_cast<float>(i - CROWN / 2) / (CROWN / 2);
        const float up = dice.Between(0.5f, 1) * (1.1f - std::abs(side) * 0.6f);
        Billow& billow = billows.emplace_back();
        // The crown is highest at time 0.45 and back on the ground at 0.9. Its thinness has
        // reached 1 by 0.84, before it lands.
        billow.centre = {ground.x + side * look.spread * 0.6f * Eased(time),
            ground.y - look.rise * up * (2.6f * time - 2.9f * time * time)};
        billow.radius = look.size * 2.4f * (1 - time * 0.4f);
        billow.thinness = std::clamp(time * 1.6f - 0.35f, 0.0f, 1.0f);
        billow.seed = static_cast<uint32_t>(i) + 2;
    }
    DrawBillows(canvas, billows, light);
    for (int i = 0; i < look.drops; i++)
    {
        // The product of two throws favours small values, so more drops stay near the middle.
        const float way = dice.Between(-1, 1) * dice.Between(0.3f, 1);
        const float up = dice.Between(0.5f, 1.3f) * (1.15f - std::abs(way) * 0.5f);
        const float size = look.size * dice.Between(0.35f, 1);
        // Every drop starts from a point a little before or behind the middle and comes down at
        // that same depth.
        const float depth = dice.Between(-0.12f, 0.12f) * look.spread;
        const auto place = [&](float at)
        {
            // With up at 1 a drop climbs to 0.81 of the rise at time 0.45 and lands at 0.9.
            return Spot{ground.x + way * look.spread * 1.4f * at,
                ground.y + depth - look.rise * (up * 3.6f * at - 4 * at * at)};
        };
        const Spot at = place(time);
        if (at.y > ground.y + depth + 2)
            continue;
        const Colour colour = Mix(look.dark, look.bright, dice.Between(0.1f, 0.8f));
        canvas.DrawLine(
            std::vector<Spot>{place(std::max(time - 0.03f, 0.0f)), at}, size * 0.5f, size, colour);
        // A glint above and to the left of the middle of the drop.
        canvas.FillEllipse({at.x - size * 0.15f, at.y - size * 0.2f}, size * 0.3f, size * 0.25f, look.bright);
    }
    return canvas;
}

// A jet from a broken pipe, which begins anew after 14 pictures without anybody seeing it.
constexpr int FOUNTAIN_PICTURES = 14;
// All movement goes through ageOf, and time has no offset here: a picture 14 would be the same as
// picture 0, which closes the loop.
Canvas DrawFountain(int picture)
{
    constexpr int WIDTH = 96, HEIGHT = 128, DROPS = 170, FOAM = 12;
    constexpr float RISE = 74, SPREAD = 30;
    constexpr Colour BRIGHT{232, 244, 252}, DARK{104, 146, 178};
    Canvas canvas(WIDTH, HEIGHT);
    const Spot ground{WIDTH / 2.0f, HEIGHT * 0.75f};
    const float time = static_cast<float>(picture) / FOUNTAIN_PICTURES;
    // times must be a whole number, or the ages would jump where the loop closes. The golden share
    // puts the drops at different stages: number 1 in picture 7 has the age 0.5 + 0.618 - 1 =
    // 0.118.
    const auto ageOf = [time](int number, int times)
    { return std::fmod(time * static_cast<float>(times) + static_cast<float>(number) * 0.618034f, 1.0f); };

    std::vector<Billow> billows;
    for (int i = 0; i < FOAM; i++)
    {
        // Foam goes round twice in a loop, so it lives for seven pictures.
        const float age = ageOf(i, 2);
        billows.push_back({.centre = {ground.x, ground.y - RISE * 0.92f * age},
            .radius = 3 + 6 * age,
            .thinness = 0.55f * age,
            .seed = static_cast<uint32_t>(i) + 2,
            .isSoft = true});
    }
    DrawBillows(canvas, billows, {BRIGHT, DARK});
    Dice dice(3);
    for (int i = 0; i < DROPS; i++)
    {
        const float way = dice.Between(-1, 1) * dice.Between(0.2f, 1);
        const float up = dice.Between(0.8f, 1.05f);
        const float depth = dice.Between(-0.3f, 0.3f) * SPREAD;
        const float size = dice.Between(0.9f, 2);
        const Colour colour = Mix(DARK, BRIGHT, dice.Between(0.2f, 1));
        const auto place = [&](float age)
        {
            // Sideways and in depth a drop moves with the square of its age, so all leave from one
            // point and the jet opens on its way. It is highest at age 0.5 and back at the ground
            // at 1.
            return Spot{ground.x + way * SPREAD * 1.3f * age * age,
                ground.y + depth * age * age - 4 * RISE * up * age * (1 - age)};
        };
        const float age = ageOf(i, 1);
        // A drop that has just begun anew would otherwise have a tail from below the pipe.
        canvas.DrawLine(
            std::vector<Spot>{place(std::max(age - 0.035f, 0.0f)), place(age)}, size * 0.5f, size, colour);
    }
    return canvas;
}

// What a bolt leaves: a ball of light that breaks into crooked arcs.
Canvas DrawSparks(int picture)
{
    constexpr int SIZE = 64;
    constexpr int PICTURES = 12;
    Canvas canvas(SIZE, SIZE);
    const Spot centre{SIZE / 2.0f, SIZE * 0.62f};
    const float time = (static_cast<float>(picture) + 0.5f) / PICTURES;
    const float radius = 5 + 20 * Eased(time);
    // A seed for each picture: the arcs are meant to jump, not to move.
    Dice dice(static_cast<uint32_t>(picture) * 7 + 1);
    const Colour edge = Mix({112, 236, 255}, {44, 74, 190}, time);
    for (int arc = 0; arc < 11 - picture / 2; arc++)
    {
        const float angle = dice.Between(0, TURN);
        std::vector<Spot> path;
        // Arcs start further out as time passes, so they come away from the middle. The first
        // picture has four points to an arc, the last still has two, the least that make a line.
        for (float way = 0.35f + time * 0.4f; way <= 1; way += 0.16f)
        {
            const float bent = angle + dice.Between(-0.35f, 0.35f);
            path.push_back(
                {centre.x + std::cos(bent) * radius * way, centre.y + std::sin(bent) * radius * way * 0.85f});
        }
        if (path.size() < 2)
            continue;
        // The wide coloured line goes first, the thin bright one on top of it.
        canvas.DrawLine(path, 2.8f * (1 - time) + 0.7f, 0.7f, edge);
        canvas.DrawLine(path, 1.1f * (1 - time) + 0.3f, 0.2f, {236, 252, 255});
    }
    // The ball shrinks quickly and is drawn in pictures 0 to 5 only.
    if (const float core = 11 * (1 - time * 1.7f); core > 1)
    {
        canvas.FillEllipse(centre, core, core * 0.9f, edge);
        canvas.FillEllipse(centre, core * 0.7f, core * 0.62f, {240, 254, 255});
    }
    return canvas;
}

// Gas that creeps along the ground and thins out.
Canvas DrawCloud(int picture)
{
    constexpr int WIDTH = 176, HEIGHT = 112;
    constexpr int PICTURES = 16;
    Canvas canvas(WIDTH, HEIGHT);
    const Spot ground{WIDTH / 2.0f, HEIGHT * 0.75f};
    const float time = (static_cast<float>(picture) + 0.8f) / PICTURES;
    const SmokeLight light{{232, 240, 196}, {132, 148, 104}};
    std::vector<Billow> billows;
    Dice dice(12);
    constexpr int BILLOWS = 30;
    for (int i = 0; i < BILLOWS; i++)
    {
        const float angle = dice.Between(0, TURN);
        const float out = std::sqrt(dice.Between(0, 1));
        const float depth = 1 - 2 * static_cast<float>(i) / BILLOWS; // the front ones first
        Billow& billow = billows.emplace_back();
        // The row is given by the number, so no sorting is needed here; the throw for the height
        // only lets the gas drift up, by 12 pixels at most.
        billow.centre = {ground.x + std::cos(angle) * out * 62 * Eased(time),
            ground.y + depth * 20 * Eased(time) - 7 - dice.Between(0, 12) * time};
        billow.radius = dice.Between(8, 13) * (0.45f + 0.75f * Eased(time));
        // Stays at 0.1 until about time 0.24, then grows to 0.92 in the last picture.
        billow.thinness = std::clamp(0.22f + (time - 0.35f) * 1.1f, 0.1f, 1.0f);
        billow.seed = static_cast<uint32_t>(i) + 31;
    }
    DrawBillows(canvas, billows, light);
    return canvas;
}

// Numbers have at least two digits: 7 becomes "07", 16 stays "16".
void Add(DataSet& set, const std::string& name, int number, const Canvas& canvas)
{
    const std::string digits = (number < 10 ? "0" : "") + std::to_string(number);
    set.AddPicture("sprites\\explosions\\" + name + digits, canvas.ToPicture(), true);
}

} // namespace

void AddExplosions(DataSet& set)
{
    for (const BurstLook& look : BURSTS)
    {
        for (int picture = 0; picture < look.pictures; picture++)
            Add(set, look.name, picture, DrawBurst(look, picture));
        // "fireball" has its pictures at 00 to 15 and its mark at 16.
        if (look.mark)
            Add(set, look.name, look.pictures, DrawBurnMark(look));
    }
    for (const SplashLook& look : SPLASHES)
        for (int picture = 0; picture < look.pictures; picture++)
            Add(set, look.name, picture, DrawSplash(look, picture));
    for (int picture = 0; picture < FOUNTAIN_PICTURES; picture++)
        Add(set, "fountain", picture, DrawFountain(picture));
    // Must agree with PICTURES in DrawSparks, which works out the time from it; the same goes for
    // the 16 of DrawCloud.
    for (int picture = 0; picture < 12; picture++)
        Add(set, "sparks", picture, DrawSparks(picture));
    for (int picture = 0; picture < 16; picture++)
        Add(set, "cloud", picture, DrawCloud(picture));
}
