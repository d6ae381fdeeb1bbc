/*
 * Paints a street in one-point perspective onto a canvas, to which callers then add figures. The
 * constructor fixes the mood, the focus and the vanishing point, then paints sky, road, houses,
 * growth and lamps in that order. Nothing keeps track of depth: whatever is painted later covers
 * what was there, so each step works from far to near, and callers must add their figures in that
 * order too. Places in metres become pixels through At and Scale, and Seen tints most colours with
 * the haze of their distance.
 */
#include "StreetArt.h"

#include "Noise.h"
#include "Veins.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace
{

constexpr float WALL = 6.2f; // from the middle of the street
// The road lies within this distance of the middle, and the pavement fills the two metres from
// here to WALL.
constexpr float KERB = 4.2f;
// Height of the onlooker's eyes. Anything at this height falls on the horizon, however far away it
// is.
constexpr float EYES = 1.75f;
// Houses begin at 0.7 of this, a little over a metre ahead, so that the walls run out of the
// picture at its sides. Only those that start beyond it show a front.
constexpr float NEAR = 1.6f;
constexpr float FAR = 95;
constexpr Colour BLACK = {0, 0, 0};
constexpr Colour WARM = {255, 190, 104};
constexpr Colour BROOD = {120, 235, 90};

} // namespace

// On a canvas of 1000 by 500 the focus is 720 and the vanishing point (500, 300). Both must be set
// before the painting starts, since every place goes through them.
StreetView::StreetView(int width, int height, const StreetMood& mood)
    : canvas(width, height), m_Mood(mood),
      m_fFocus(static_cast<float>(std::max(width, height)) * 0.72f), m_Vanishing{
                                                                         static_cast<float>(width) * 0.5f,
                                                                         static_cast<float>(height) * 0.6f}
{
    PaintSky();
    PaintRoad();
    Dice dice(mood.seed);
    struct House
    {
        // The side is -1 for left and 1 for right, and also serves as a factor for x. The rest is
        // in metres, with near and far measured ahead of the onlooker.
        float side, near, far, height;
    };
    std::vector<House> houses;
    for (const float side : {-1.0f, 1.0f})
        for (float z = NEAR * 0.7f; z < FAR;)
        {
            const float length = dice.Between(7, 12);
            houses.push_back({side, z, z + length - 0.05f, dice.Between(8.5f, 15.5f)});
            // A quarter of the houses are followed by a side street of 2.2 metres. The others
            // stand 5 centimetres apart, which shows as a thin seam.
            z += length + (dice.Chance(0.25f) ? 2.2f : 0);
        }
    // Farthest first, both sides mixed, so that nearer houses cover those behind them.
    std::ranges::sort(houses, std::greater(), &House::near);
    // Seeds are handed out in sorted order, so a house that is added or moved also changes the
    // looks of those painted after it.
    uint32_t seed = mood.seed * 100;
    for (const House& house : houses)
        PaintHouse(house.side, house.near, house.far, house.height, seed++);
    // The growth comes after all the houses, so no wall can hide it, and before the lamps, which
    // stand in front of it.
    if (mood.growth > 0)
        for (const float side : {-1.0f, 1.0f})
            PaintVeins(side, mood.seed + (side > 0 ? 7 : 3));
    // From 46.5 metres down to 6.5, every 8 metres, on alternating sides. The nearest is on the
    // right.
    for (int i = 5; i >= 0; i--)
        PaintLamp(i % 2 == 0 ? 1.0f : -1.0f, 6.5f + 8 * static_cast<float>(i));
}

// Turns metres into pixels. With a focus of 720 and the vanishing point at (500, 300), the place
// (2, 0, 7.2) has a scale of 100 and lands at (700, 475).
Spot StreetView::At(float x, float y, float z) const
{
    // Without the lower limit a place beside or behind the onlooker would divide by zero or flip
    // over to the other side of the picture.
    const float scale = Scale(std::max(z, 0.3f));
    return {m_Vanishing.x + x * scale, m_Vanishing.y - (y - EYES) * scale};
}

// The colour's own share shrinks exponentially: all of it at 0 metres, 37 percent at hazeReach, 14
// percent at twice that.
Colour StreetView::Seen(const Colour& colour, float z) const
{
    return Mix(m_Mood.haze, colour, std::exp(-z / m_Mood.hazeReach));
}

// The corners must go round the edge in order, either way. Crossed ones would give a bow tie
// instead of a wall.
void StreetView::FillQuad(const Spot& a, const Spot& b, const Spot& c, const Spot& d, const Colour& colour)
{
    canvas.FillPolygon(std::array{a, b, c, d}, colour);
}

void StreetView::PaintSky()
{
    canvas.Paint(
        [this](int column, int row)
        {
            const auto x = static_cast<float>(column);
            const auto y = static_cast<float>(row);
            // Reaches 1 at the horizon and stays there. The rows below are filled too, but the
            // road covers them.
            const float down = std::clamp(y / m_Vanishing.y, 0.0f, 1.0f);
            const float cloud = CloudNoise(x / 190 + 3, y / 60, 4, m_Mood.seed + 40);
            const Colour sky = Mix(m_Mood.skyAbove, m_Mood.skyBelow, down * down);
            // Noise under 0.45 leaves the sky clear, and a cloud never takes more than 0.55 of it.
            // The last factor makes clouds fainter towards the top.
            return Mix(sky, Mix(m_Mood.skyBelow, m_Mood.skyAbove, 0.35f),
                std::clamp((cloud - 0.45f) * 1.8f, 0.0f, 0.55f) * (0.4f + 0.6f * down));
        });
}

void StreetView::PaintRoad()
{
    // Starts below the horizon, so that the distance to it is above zero when it divides.
    for (int row = static_cast<int>(m_Vanishing.y) + 1; row < canvas.height; row++)
    {
        const float below = static_cast<float>(row) + 0.5f - m_Vanishing.y;
        // At solved for z with y at 0. With a focus of 720 and the horizon at 300, row 475 gives
        // 1260 / 175.5, about 7.2 metres, while row 301 is 840 metres away.
        const float z = EYES * m_fFocus / below;
        const float scale = Scale(z);
        for (int column = 0; column < canvas.width; column++)
        {
            const float x = (static_cast<float>(column) + 0.5f - m_Vanishing.x) / scale;
            const float out = std::abs(x);
            const bool isPavement = out > KERB;
            Colour ground =
                isPavement ? Mix(m_Mood.wall, {96, 100, 106}, 0.45f) : Mix(m_Mood.wall, BLACK, 0.35f);
            // Noise is taken in metres rather than pixels, so the grain shrinks with distance like
            // everything else. Its seed is fixed, as is that of the puddles, so the mood's seed
            // does not move them.
            const float grain = CloudNoise(x * 1.4f, z * 0.9f, 3, 77);
            ground = Mix(ground, BLACK, 0.45f * grain);
            // Slabs, the kerb, and the line that leads away.
            if (isPavement && (z - std::floor(z) < 0.03f || std::abs(out - 5.2f) < 0.02f))
                ground = Mix(ground, BLACK, 0.3f);
            if (std::abs(out - KERB) < 0.09f)
                ground = Mix(ground, {150, 154, 158}, 0.35f);
            // Dashes of two metres with two metres between them.
            if (out < 0.07f && std::fmod(z, 4.0f) < 2)
                ground = Mix(ground, {190, 190, 180}, 0.45f);
            // Wet: it shows the sky at the end of the street.
            const float wet =
                isPavement ? 0
                           : std::clamp(CloudNoise(x * 0.8f + 9, z * 0.35f, 3, 12) * 2 - 0.9f, 0.0f, 1.0f);
            // The reflection grows with distance, from about 0.12 at our feet to its limit of 0.6
            // at 21.6 metres.
            ground = Mix(ground, m_Mood.skyBelow, wet * std::min(0.6f, 0.12f + z / 45));
            // The haze goes on last, so that lines and puddles fade along with the ground.
            canvas.BlendPixel(column, row, Seen(ground, z));
        }
    }
}

void StreetView::PaintHouse(float side, float near, float far, float height, uint32_t seed)
{
    // With dice of its own, a house can draw for any number of windows without changing the next
    // house.
    Dice dice(seed);
    const float wall = side * WALL;
    const Colour tone = Mix(
        m_Mood.wall, dice.Chance(0.5f) ? Colour{104, 72, 60} : Colour{74, 88, 96}, dice.Between(0.1f, 0.5f));
    // In short pieces, so that the haze deepens along the wall; then the front that looks at us over lower
    // roofs.
    if (near > NEAR)
        FillQuad(At(wall, 0, near), At(wall, height, near), At(wall * 2.4f, height, near),
            At(wall * 2.4f, 0, near), Seen(Mix(tone, BLACK, 0.45f), near));
    constexpr float PIECE = 1.5f;
    for (float z = far; z > near; z -= PIECE)
    {
        // Cuts the last piece short at the near corner, so that the wall does not run into the
        // neighbour or the gap.
        const float to = std::max(z - PIECE, near);
        const Colour colour = Seen(Mix(tone, BLACK, 0.18f), z);
        FillQuad(At(wall, 0, z), At(wall, height, z), At(wall, height, to), At(wall, 0, to), colour);
    }
    // A strip along the whole house that stands out towards the street by the given metres. It
    // takes one haze, that of the middle of the house, where the wall has one for each piece.
    const auto band = [&](float low, float high, float out, const Colour& colour)
    {
        const float face = wall - side * out;
        FillQuad(At(face, low, far), At(face, high, far), At(face, high, near), At(face, low, near),
            Seen(colour, (near + far) / 2));
    };
    band(height - 0.45f, height, 0.15f, Mix(tone, {220, 220, 210}, 0.16f));
    band(3.1f, 3.3f, 0.08f, Mix(tone, {220, 220, 210}, 0.12f));

    // Takes its colour as it is, unlike the strip above: the caller applies the haze, because lit
    // glass needs less of it.
    const auto pane = [&](float low, float high, float from, float to, const Colour& colour)
    { FillQuad(At(wall, low, to), At(wall, high, to), At(wall, high, from), At(wall, low, from), colour); };
    const float first = std::max(near, NEAR * 0.5f) + 0.7f;
    // A column of windows needs 1.2 metres before the far corner. A house from 10 to 17.95 gets
    // them at 10.7, 12.8 and 14.9, and one at 17 would stick out.
    for (float z = first; z + 1.2f < far; z += 2.1f)
    {
        const float middle = z + 0.6f;
        // Leaves room for the window and the ledge under the roof. A house 12 metres high gets
        // storeys at 3.9, 6.8 and 9.7, one of 8.5 metres only the first.
        for (float storey = 3.9f; storey + 2.2f < height; storey += 2.9f)
        {
            const bool isLit = dice.Chance(m_Mood.lit);
            const Colour light =
                Mix(WARM, {180, 210, 225}, dice.Chance(0.2f) ? 0.7f : dice.Between(0, 0.25f));
            const Colour glass = isLit ? Mix(light, BLACK, dice.Between(0, 0.35f))
                                       : Mix(Mix(tone, BLACK, 0.62f), m_Mood.skyBelow, 0.14f);
            pane(storey - 0.1f, storey + 1.7f, z - 0.08f, z + 1.28f,
                Seen(Mix(tone, {220, 220, 210}, 0.13f), middle));
            // Lit glass keeps 0.4 of its unhazed colour, so that windows still shine far down the
            // street.
            pane(storey, storey + 1.6f, z, z + 1.2f,
                isLit ? Mix(Seen(glass, middle), glass, 0.4f) : Seen(glass, middle));
            pane(storey, storey + 1.6f, z + 0.57f, z + 0.63f, Seen(Mix(tone, BLACK, 0.4f), middle));
            pane(storey + 0.8f, storey + 0.86f, z, z + 1.2f, Seen(Mix(tone, BLACK, 0.4f), middle));
        }
        // Doors, shutters and shop windows.
        const int kind = dice.Roll(3);
        // The dice are asked only for this kind. With a share of 0.3 lit windows, 0.48 of these
        // fronts are open shops.
        const bool isShop = kind == 0 && dice.Chance(m_Mood.lit * 1.6f);
        pane(kind == 1 ? 0.1f : 0.7f, 2.6f, z - 0.1f, z + 1.3f,
            isShop ? Mix(WARM, BLACK, 0.12f) : Seen(Mix(tone, BLACK, kind == 1 ? 0.65f : 0.5f), middle));
        // The light falls on the pavement 1.2 metres before the wall. Nearer houses are painted
        // later and may cover it.
        if (isShop)
            canvas.AddGlow(At(wall - side * 1.2f, 0, middle), Scale(middle) * 1.9f, Scale(middle) * 0.6f,
                Faded(WARM, 0.35f));
    }
}

void StreetView::PaintLamp(float side, float z)
{
    const float post = side * (KERB + 0.35f);
    // The arm reaches back over the kerb, so the lamp hangs 3.65 metres from the middle, above the
    // road.
    const float head = post - side * 0.9f;
    const float scale = Scale(z);
    const Colour metal = Seen({28, 32, 38}, z);
    canvas.DrawLine(std::array{At(post, 0, z), At(post, 4.9f, z)}, 0.13f * scale, 0.08f * scale, metal);
    canvas.DrawLine(std::array{At(post, 4.9f, z), At(post - side * 0.4f, 5.15f, z), At(head, 5.1f, z)},
        0.08f * scale, 0.06f * scale, metal);
    const Spot lamp = At(head, 5.02f, z);
    canvas.FillEllipse(lamp, 0.26f * scale, 0.1f * scale, m_Mood.lamps ? Colour{255, 236, 190} : metal);
    // A dark lamp keeps its post and arm, but throws no light.
    if (!m_Mood.lamps)
        return;
    // Three lights: round the lamp itself, a faint tall one in the air below it, and a flat one on
    // the road.
    canvas.AddGlow(lamp, 1.3f * scale, 1.3f * scale, Faded(WARM, 0.75f));
    canvas.AddGlow({lamp.x, lamp.y + 1.8f * scale}, 2.2f * scale, 3.6f * scale, Faded(WARM, 0.16f));
    canvas.AddGlow(At(head, 0, z), 2.4f * scale, 0.55f * scale, Faded(WARM, 0.5f));
}

// They climb the walls, 50 units a metre.
void StreetView::PaintVeins(float side, uint32_t seed)
{
    constexpr float UNIT = 0.02f;
    Dice dice(seed);
    // Veins gather on a canvas of their own while their glows go straight onto the street, so
    // every glow ends up beneath every vein.
    Canvas growth(canvas.width, canvas.height);
    // Rounded down: a growth of 0.5 gives 7 roots, and a full one 12.
    const int roots = static_cast<int>(3 + 9 * m_Mood.growth);
    for (int i = roots; i-- > 0;)
    {
        const float z = 2.6f + 2.7f * static_cast<float>(i) + dice.Between(-0.8f, 0.8f);
        std::vector<Vein> veins;
        const float angle = dice.Between(1.3f, 1.85f);
        const float length = dice.Between(80, 130) * (0.5f + 0.7f * m_Mood.growth);
        GrowVein(veins, dice, {0, -12}, angle, 14, length, 4);
        for (Vein& vein : veins)
        {
            // Must be worked out before the loop below, which replaces the path's metres along the
            // wall with pixels. It also needs a path with at least one point.
            const float depth = std::max(z + vein.path.front().x * UNIT, 1.2f);
            // A vein grows on a flat sheet that is then laid against the wall: its x runs along
            // the street and its y upwards. Roots start at -12, below the ground, and are held at
            // 0.
            for (Spot& spot : vein.path)
                spot = At(
                    side * (WALL - 0.05f), std::max(spot.y * UNIT, 0.0f), std::max(z + spot.x * UNIT, 1.2f));
            // Both ends use the depth of the first point, so a vein does not thin out further as
            // it leads away.
            vein.startWidth *= UNIT * Scale(depth);
            vein.endWidth *= UNIT * Scale(depth);
        }
        DrawVeins(growth, veins, std::clamp(Scale(z) / 60, 0.3f, 1.6f));
        canvas.AddGlow(
            At(side * WALL, 0.3f, z), Scale(z) * 1.8f, Scale(z) * 1.8f, Faded(BROOD, 0.22f * m_Mood.growth));
    }
    canvas.DrawCanvas(growth, 0, 0, 0.7f);
}

void StreetView::AddWalker(Walker kind, float x, float z, int step, float size)
{
    // Height in pixels, and the unit for all the fractions below. At a scale of 100 a walker of
    // size 1 is 178 pixels high.
    const float height = 1.78f * size * Scale(z);
    const Spot feet = At(x, 0, z);
    canvas.FillEllipse({feet.x, feet.y}, 0.24f * height, 0.035f * height, Faded(BLACK, 0.5f));
    const float stride = step % 2 == 0 ? 1.0f : -1.0f;
    // Paints the whole figure in one colour. It runs twice: first shifted right and up in the
    // rim's colour, then in place and dark, which leaves a thin edge of light at the right and on
    // top.
    const auto paint = [&](float shift, const Colour& colour)
    {
        const auto at = [&](float across, float up) {
            return Spot{feet.x + across * height + shift, feet.y - up * height - std::abs(shift)};
        };
        const auto limb = [&](std::initializer_list<Spot> path, float start, float end)
        { canvas.DrawLine(std::vector<Spot>(path), start * height, end * height, colour); };
        if (kind == Walker::Cultist)
        {
            const Spot robe[] = {at(-0.15f, 0.02f), at(-0.12f, 0.5f), at(-0.13f, 0.78f), at(-0.06f, 0.86f),
                at(0.06f, 0.86f), at(0.13f, 0.78f), at(0.12f, 0.5f), at(0.16f, 0.02f)};
            canvas.FillPolygon(robe, colour);
            const Spot hood[] = {
                at(-0.085f, 0.83f), at(-0.08f, 0.93f), at(0, 1.03f), at(0.08f, 0.93f), at(0.085f, 0.83f)};
            canvas.FillPolygon(hood, colour);
            limb({at(-0.12f, 0.76f), at(-0.17f, 0.56f), at(-0.05f, 0.52f)}, 0.09f, 0.07f);
            limb({at(0.12f, 0.76f), at(0.17f, 0.56f), at(0.05f, 0.52f)}, 0.09f, 0.07f);
            // Ends this pass only. The robe hides the legs, so the step makes no difference to
            // this kind.
            return;
        }
        // One foot stands at 0 and the other is raised to 0.1 of the height. An odd step swaps
        // them.
        limb({at(-0.05f, 0.5f), at(-0.07f, 0.27f), at(-0.07f, 0.05f + 0.05f * stride)}, 0.12f, 0.07f);
        limb({at(0.05f, 0.5f), at(0.07f, 0.27f), at(0.07f, 0.05f - 0.05f * stride)}, 0.12f, 0.07f);
        const Spot trunk[] = {at(-0.095f, 0.46f), at(-0.1f, 0.62f), at(-0.135f, 0.8f), at(-0.06f, 0.85f),
            at(0.06f, 0.85f), at(0.135f, 0.8f), at(0.1f, 0.62f), at(0.095f, 0.46f)};
        canvas.FillPolygon(trunk, colour);
        limb({at(0, 0.83f), at(0, 0.9f)}, 0.07f, 0.07f);
        canvas.FillEllipse(at(0, 0.935f), 0.062f * height, 0.072f * height, colour);
        limb({at(-0.13f, 0.78f), at(-0.17f, 0.62f), at(-0.15f, 0.48f - 0.02f * stride)}, 0.075f, 0.05f);
        if (kind == Walker::Neighbour)
        {
            limb({at(0.13f, 0.78f), at(0.17f, 0.62f), at(0.15f, 0.48f + 0.02f * stride)}, 0.075f, 0.05f);
            return;
        }
        // Only the soldier gets this far, so the rest goes on top of the body that he shares with
        // the neighbour.
        canvas.FillEllipse(at(0, 0.95f), 0.073f * height, 0.064f * height, colour); // helmet
        const Spot pack[] = {at(-0.1f, 0.56f), at(-0.1f, 0.8f), at(0.1f, 0.8f), at(0.1f, 0.56f)};
        canvas.FillPolygon(pack, colour);
        limb({at(0.13f, 0.78f), at(0.19f, 0.64f), at(0.1f, 0.56f)}, 0.075f, 0.055f);
        limb({at(0.05f, 0.6f), at(0.17f, 0.57f), at(0.3f, 0.5f)}, 0.06f, 0.025f); // the gun
    };
    const float rim = std::clamp(height / 110, 0.5f, 2.2f);
    paint(rim, Mix(m_Mood.haze, m_Mood.rim, 0.75f));
    // Hazed as if it were at 0.6 of its distance, so that the figure stands out from the street
    // around it.
    paint(0, Seen({9, 12, 17}, z * 0.6f));
}

void StreetView::AddBeast(float x, float z, float size)
{
    // Pixels for one metre at size 1. The tail reaches up to 2.1 of these.
    const float unit = size * Scale(z);
    const Spot ground = At(x, 0, z);
    canvas.FillEllipse(ground, 1.2f * unit, 0.16f * unit, Faded(BLACK, 0.5f));
    const auto paint = [&](float shift, const Colour& colour)
    {
        const auto at = [&](float across, float up) {
            return Spot{ground.x + across * unit + shift, ground.y - up * unit - std::abs(shift)};
        };
        const auto limb = [&](std::initializer_list<Spot> path, float start, float end)
        { canvas.DrawLine(std::vector<Spot>(path), start * unit, end * unit, colour); };
        for (const float side : {-1.0f, 1.0f})
        {
            limb({at(side * 0.25f, 0.9f), at(side * 0.85f, 1.45f), at(side * 1.2f, 0)}, 0.22f, 0.04f);
            limb({at(side * 0.2f, 0.85f), at(side * 0.6f, 1.2f), at(side * 0.75f, 0.08f)}, 0.2f, 0.04f);
            limb({at(side * 0.25f, 1.1f), at(side * 0.62f, 0.85f), at(side * 0.32f, 0.4f)}, 0.16f, 0.13f);
            limb({at(side * 0.32f, 0.45f), at(side * 0.12f, 0.22f)}, 0.16f, 0.02f);
        }
        canvas.FillEllipse(at(0, 1), 0.4f * unit, 0.42f * unit, colour);
        canvas.FillEllipse(at(0, 0.82f), 0.24f * unit, 0.26f * unit, colour);
        limb({at(0.05f, 1.2f), at(0.35f, 1.75f), at(0.1f, 2.1f), at(-0.15f, 1.8f)}, 0.3f, 0.03f);
    };
    // The same two passes as for a walker, but the edge shines in the brood's green rather than
    // the mood's rim.
    paint(std::clamp(unit / 45, 0.6f, 2.4f), Mix(m_Mood.haze, BROOD, 0.8f));
    paint(0, Seen({8, 16, 13}, z * 0.6f));
    // After both passes, or the dark one would cover the eyes.
    for (const float side : {-1.0f, 1.0f})
    {
        const Spot eye = {ground.x + side * 0.09f * unit, ground.y - 0.86f * unit};
        canvas.AddGlow(eye, 0.2f * unit, 0.2f * unit, Faded(BROOD, 0.9f));
        canvas.FillEllipse(eye, 0.035f * unit, 0.03f * unit, {246, 255, 190});
    }
}

void StreetView::AddCar(float x, float z, const Colour& paint)
{
    // The back of it, and the side that looks at the middle of the street.
    constexpr float HALF = 0.85f;
    constexpr float LENGTH = 4.2f;
    // Three faces, the back last because it is nearest. A car at x = 3 shows the side at 2.15, one
    // at x = -3 that at -2.15. Tops are drawn as seen from above, so a box must stay lower than
    // EYES.
    const auto box = [&](float low, float high, float inset, float back, float front, const Colour& colour)
    {
        const float left = x - HALF + inset;
        const float right = x + HALF - inset;
        const float side = x > 0 ? left : right;
        FillQuad(At(left, high, z + back), At(left, high, z + front), At(right, high, z + front),
            At(right, high, z + back), Seen(Mix(colour, m_Mood.skyBelow, 0.3f), z));
        FillQuad(At(side, low, z + back), At(side, high, z + back), At(side, high, z + front),
            At(side, low, z + front), Seen(Mix(colour, BLACK, 0.15f), z));
        FillQuad(At(left, low, z + back), At(left, high, z + back), At(right, high, z + back),
            At(right, low, z + back), Seen(Mix(colour, BLACK, 0.4f), z));
    };
    canvas.FillEllipse(At(x, 0, z + 1), 1.3f * Scale(z), 0.2f * Scale(z), Faded(BLACK, 0.5f));
    // Before the body, which starts at 0.25 metres and hides the upper part of the wheels.
    for (const float wheel : {0.9f, 3.3f})
        canvas.FillEllipse(At(x > 0 ? x - HALF : x + HALF, 0.32f, z + wheel), 0.16f * Scale(z + wheel),
            0.32f * Scale(z + wheel), {10, 11, 13});
    // From the bottom up: body, windows, roof. Each covers the far edge of the one below.
    box(0.25f, 0.85f, 0, 0, LENGTH, paint);
    box(0.85f, 1.35f, 0.14f, 0.7f, 3, {34, 44, 54});
    box(1.35f, 1.42f, 0.17f, 0.75f, 2.9f, paint);
    for (const float side : {-0.68f, 0.68f})
        canvas.FillEllipse(
            At(x + side, 0.65f, z), 0.09f * Scale(z), 0.07f * Scale(z), Seen({190, 44, 36}, z));
}

void StreetView::AddEgg(float x, float z, float size)
{
    const float unit = size * Scale(z);
    const Spot ground = At(x, 0, z);
    // No haze is applied to any part of an egg, so it glows just as strongly far away. The shells
    // get smaller and brighter towards the upper left, which makes it look round.
    canvas.AddGlow({ground.x, ground.y - 0.5f * unit}, 1.6f * unit, 1.3f * unit, Faded(BROOD, 0.35f));
    canvas.FillEllipse(ground, 0.6f * unit, 0.14f * unit, {12, 26, 16});
    canvas.FillEllipse({ground.x, ground.y - 0.5f * unit}, 0.42f * unit, 0.56f * unit, {26, 60, 34});
    canvas.FillEllipse(
        {ground.x - 0.05f * unit, ground.y - 0.53f * unit}, 0.34f * unit, 0.46f * unit, {58, 118, 54});
    canvas.FillEllipse(
        {ground.x - 0.06f * unit, ground.y - 0.52f * unit}, 0.2f * unit, 0.3f * unit, {150, 232, 104});
    canvas.FillEllipse(
        {ground.x - 0.12f * unit, ground.y - 0.68f * unit}, 0.07f * unit, 0.1f * unit, {232, 255, 196});
}

// Covers the whole canvas, so it belongs after the figures it should veil. Those added later stay
// clear.
void StreetView::AddHaze(float strength, uint32_t seed)
{
    canvas.Paint(
        [&](int column, int row)
        {
            const auto x = static_cast<float>(column);
            const auto y = static_cast<float>(row);
            // Thickest at the horizon. On a canvas 500 high it falls to 37 percent 140 rows above
            // or below it.
            const float near =
                std::exp(-std::abs(y - m_Vanishing.y) / (0.28f * static_cast<float>(canvas.height)));
            const float cloud = 0.3f + 0.9f * CloudNoise(x / 130, y / 34, 4, seed);
            return Faded(m_Mood.haze, std::min(1.0f, near * cloud * strength));
        });
}
