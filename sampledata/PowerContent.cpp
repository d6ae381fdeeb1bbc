// The light around soldiers who use a power, change into somebody else or are healed.

#include "Contents.h"
#include "DataSet.h"

#include "Canvas.h"
#include "Noise.h"

#include <cmath>
#include <iterator>
#include <string>
#include <vector>

namespace
{

// A whole turn in radians. Half of it as the span of a sine gives a curve from 0 up to 1 and back
// to 0, by which all three lights flare up and fade.
constexpr float TURN = 6.2831853f;
// Sizes in final pixels are multiplied by this before drawing, and Shrunk brings the canvas down
// at the end. A length without the factor would come out at a quarter of its size.
constexpr int DETAIL = 4;

// One of seven that make a pillar: it opens, rises and goes out.
constexpr int SPARKS = 12;
Canvas DrawSpark(int picture)
{
    constexpr int SIZE = 40;
    constexpr Colour GLOW{150, 104, 255}, HEART{244, 236, 255};
    Canvas canvas(SIZE * DETAIL, SIZE * DETAIL);
    const float age = static_cast<float>(picture) / SPARKS;
    // The shift by 0.04 keeps both ends visible: picture 0 has a strength of about 0.13, picture
    // 11, at age 0.92, about 0.14.
    const float strength = std::sin((age + 0.04f) * TURN / 2);
    const Spot centre{SIZE * DETAIL / 2.0f, (22 - age * 12) * DETAIL};
    // Seeded alike for each picture, so that a ray keeps its own length factor through all twelve
    // and only strength changes it. Other seeds would make the rays flicker.
    Dice dice(31);
    for (int ray = 0; ray < 9; ray++)
    {
        // Over a whole life the rays turn by three of their nine gaps, a third of a turn.
        const float angle = (static_cast<float>(ray) + age * 3) * TURN / 9;
        const float length = strength * dice.Between(8, 16) * DETAIL;
        const Spot tip{centre.x + std::cos(angle) * length, centre.y + std::sin(angle) * length * 0.6f};
        canvas.DrawLine(std::vector<Spot>{centre, tip}, 2.2f * DETAIL, 0.5f * DETAIL, GLOW);
        canvas.FillEllipse(tip, strength * DETAIL, strength * DETAIL, HEART);
    }
    // After the rays, to cover their inner ends.
    canvas.FillEllipse(centre, strength * 6 * DETAIL, strength * 4.6f * DETAIL, GLOW);
    canvas.FillEllipse(centre, strength * 3.6f * DETAIL, strength * 2.8f * DETAIL, HEART);
    return canvas.Shrunk(SIZE, SIZE);
}

// Rings of light that run up and down a body until nobody can say whose it is.
constexpr int CHANGES = 31;
Canvas DrawChange(int picture)
{
    constexpr int WIDTH = 32, HEIGHT = 64, FEET = 52, HEAD = 6, RINGS = 6;
    constexpr Colour GLOW{70, 214, 120}, HEART{232, 255, 226};
    Canvas canvas(WIDTH * DETAIL, HEIGHT * DETAIL);
    // Divided by one less than the count, so that age reaches 1 in the last picture and the series
    // ends as faintly as it began.
    const float age = static_cast<float>(picture) / (CHANGES - 1);
    const float strength = std::sin((0.04f + 0.92f * age) * TURN / 2);
    for (int ring = 0; ring < RINGS; ring++)
    {
        const float phase = static_cast<float>(ring) / RINGS + 1.5f * age;
        // 0 at the feet, 1 at the head. Ring 0 goes from phase 0 to 1.5 and so from the feet up,
        // down and up again; ring 3 starts half a round ahead, at the head.
        const float height = 0.5f - 0.5f * std::cos(phase * TURN);
        const Spot centre{WIDTH * DETAIL / 2.0f, (FEET - height * (FEET - HEAD)) * DETAIL};
        const float across = (7 + 6 * std::sin(height * TURN / 2)) * strength * DETAIL;
        std::vector<Spot> line;
        // 25 points for 24 parts: the last falls on the first and closes the ring.
        for (int part = 0; part <= 24; part++)
        {
            const float angle = static_cast<float>(part) * TURN / 24;
            line.push_back({centre.x + across * std::cos(angle), centre.y + 0.4f * across * std::sin(angle)});
        }
        canvas.DrawLine(line, 3.4f * strength * DETAIL, 3.4f * strength * DETAIL, GLOW);
        canvas.DrawLine(line, 1.3f * strength * DETAIL, 1.3f * strength * DETAIL, HEART);
    }
    return canvas.Shrunk(WIDTH, HEIGHT);
}

// Crosses that rise one after another, and a ring of light that passes before the body.
constexpr int HEALINGS = 14;
Canvas DrawHealing(int picture)
{
    constexpr int WIDTH = 40, HEIGHT = 88, FEET = 68, HEAD = 16;
    constexpr Colour GLOW{40, 176, 92}, HEART{232, 255, 224};
    constexpr Spot CROSSES[] = {{6, 60}, {32, 54}, {18, 64}, {7, 42}, {34, 66}, {21, 46}};
    constexpr float RISE = 20, LIFE = 0.55f;
    Canvas canvas(WIDTH * DETAIL, HEIGHT * DETAIL);
    // Taken at the middle of each picture's time, 0.04 to 0.96, so that the sine below is above 0
    // at both ends.
    const float age = (static_cast<float>(picture) + 0.5f) / HEALINGS;
    const float strength = std::sqrt(std::sin(age * TURN / 2)) * DETAIL;

    std::vector<Spot> ring;
    for (int part = 0; part <= 16; part++)
    {
        // Only half a turn, where the sine is not negative: the lower half of the ellipse, which
        // passes in front of the body.
        const float angle = static_cast<float>(part) * TURN / 32;
        ring.push_back({(WIDTH / 2.0f + 15 * std::cos(angle)) * DETAIL,
            (FEET - age * (FEET - HEAD) + 6 * std::sin(angle)) * DETAIL});
    }
    canvas.DrawLine(ring, 3.6f * strength, 3.6f * strength, GLOW);
    canvas.DrawLine(ring, 1.6f * strength, 1.6f * strength, HEART);

    float start = 0;
    for (const Spot& cross : CROSSES)
    {
        const float life = (age - start) / LIFE;
        // Each cross starts 0.45 / 5 = 0.09 after the one before, so the sixth starts at 0.45 and
        // ends at exactly 1. This has to come before the test, or a skipped cross would hold back
        // all that follow.
        start += (1 - LIFE) / (std::size(CROSSES) - 1);
        // Also keeps the sine below from going negative, where its root would be no number.
        if (life <= 0 || life >= 1)
            continue;
        // On whole pixels: anything so small would be a blot between them.
        const Spot centre{(cross.x + 0.5f) * DETAIL, (std::round(cross.y - RISE * life) + 0.5f) * DETAIL};
        const float length = 3.5f * std::sqrt(std::sin(life * TURN / 2)) * DETAIL;
        // The rim widens the cross on all sides: first one final pixel of glow, then the heart
        // over it without a rim.
        const auto fill = [&](float rim, const Colour& colour)
        {
            const float arm = length + rim, side = 0.35f * length + rim;
            canvas.FillRectangle(centre.x - arm, centre.y - side, centre.x + arm, centre.y + side, colour);
            canvas.FillRectangle(centre.x - side, centre.y - arm, centre.x + side, centre.y + arm, colour);
        };
        fill(DETAIL, GLOW);
        fill(0, HEART);
    }
    return canvas.Shrunk(WIDTH, HEIGHT);
}

// Pads to two digits, 7 to "07", which holds for numbers from 0 to 99.
void Add(DataSet& set, const std::string& name, int number, const Canvas& canvas)
{
    const std::string digits = (number < 10 ? "0" : "") + std::to_string(number);
    set.AddPicture("sprites\\" + name + digits, canvas.ToPicture(), true);
}

} // namespace

void AddPowerLights(DataSet& set)
{
    for (int picture = 0; picture < SPARKS; picture++)
        Add(set, "weapons\\powerspark", picture, DrawSpark(picture));
    for (int picture = 0; picture < CHANGES; picture++)
        Add(set, "misc\\transmute\\tely", picture, DrawChange(picture));
    // These count from 1, so the names run from heal001 to heal014, while the other two series
    // start at 00.
    for (int picture = 0; picture < HEALINGS; picture++)
        Add(set, "misc\\humanskills\\heal0", picture + 1, DrawHealing(picture));
}
