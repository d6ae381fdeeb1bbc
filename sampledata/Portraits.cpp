/*
 * Paints a sitter by looking straight at the figure through each pixel of an enlarged picture.
 * DrawPortrait builds the figure, March finds the place that a pixel sees, and Light gives that
 * place one colour for each look of the interface. For this Light asks the figure again for the
 * stuff, the slope, the shadow and the openness around the place. x runs to the viewer's right, y
 * up and z towards the viewer. At the end the pictures are shrunk to their final size.
 */
#include "Portraits.h"

#include "Noise.h"
#include "Uniforms.h"

#include <algorithm>
#include <array>
#include <optional>

namespace
{

// The picture thus shows 125 / 2.45 = 51 cm across and 295 / 2.45 = 120 cm down, from 20 above the
// middle of the head to 100 below it.
constexpr float SCALE = 2.45f; // pixels in a centimetre
constexpr float TOP = 20;      // above the middle of the head
constexpr int DETAIL = 2;      // the picture is drawn so much larger

// Walks from the front to the back by the distance that the figure tells, and gives nothing if it
// meets no surface.
std::optional<Vector> March(const PortraitFigure& figure, float x, float y)
{
    constexpr float FRONT = 45, BACK = -24;
    constexpr float STEP = 0.8f; // melted solids are a little nearer than they say
    for (float z = FRONT; z > BACK;)
    {
        const float distance = figure.At({x, y, z}).distance;
        if (distance < 0.03f)
            return Vector{x, y, z};
        // A distance of 10 moves it by 8. The least step keeps it from standing still and bounds
        // the walk to about 2300 steps.
        z -= std::max(distance * STEP, 0.03f);
    }
    return {};
}

// The distance grows fastest straight away from the surface. The four corners add up to zero, so
// what their distances have in common cancels and the slope remains, for four questions instead of
// six.
Vector Facing(const PortraitFigure& figure, const Vector& place)
{
    constexpr float NEAR = 0.12f;
    // From the corners of a tetrahedron.
    Vector slope;
    for (const Vector& corner : {Vector{1, -1, -1}, {-1, -1, 1}, {-1, 1, -1}, {1, 1, 1}})
        slope = slope + corner * figure.At(place + corner * NEAR).distance;
    return Direction(slope);
}

// 1 in the open, 0 behind something.
float Shadow(const PortraitFigure& figure, const Vector& place, const Vector& light)
{
    float open = 1;
    for (float way = 1; way < 34;)
    {
        const float distance = figure.At(place + light * way).distance;
        // What the ray nearly touches dims it too, which gives soft edges: passing 1 cm from a
        // solid after 14 cm leaves 7 * 1 / 14 = 0.5.
        open = std::min(open, 7 * distance / way);
        if (open < 0.02f)
            return 0;
        way += std::max(distance, 0.5f);
    }
    return open;
}

// Less in corners.
float Openness(const PortraitFigure& figure, const Vector& place, const Vector& facing)
{
    float closed = 0;
    float weight = 1;
    // Four tastes, at 0.8, 1.5, 2.9 and 5.5 cm. Over flat ground the distance equals the way and
    // nothing is closed; if it is half the way at all four, about 0.4 stays open.
    for (float way = 0.8f; way < 6; way *= 1.9f, weight *= 0.6f)
        closed += weight * std::max(way - figure.At(place + facing * way).distance, 0.0f) / way;
    return std::clamp(1 - 0.55f * closed, 0.0f, 1.0f);
}

Colour Dimmed(const Colour& colour, float light)
{
    return {colour.red * light, colour.green * light, colour.blue * light};
}

Colour EyeColour(const Vector& place)
{
    // Measured in the space of the head, so the eyes look where the head is turned.
    const float x = std::abs(place.x) - 3.05f;
    const float y = place.y - 0.38f;
    const float out = std::hypot(x, y);
    return out < 0.38f ? Colour{12, 12, 14} : out < 0.8f ? Colour{82, 70, 52} : Colour{214, 206, 196};
}

Colour SkinColour(const Sitter& sitter, const Vector& place)
{
    Colour skin = sitter.skin;
    const Vector half{std::abs(place.x), place.y, place.z};
    // Sits on the cheeks that Head models and fades out over 4 cm; 2 cm away blush is 0.5, and a
    // fifth of the redder colour is mixed in.
    const float blush = std::clamp(1 - Length(half - Vector{4, -2.6f, 6}) / 4, 0.0f, 1.0f);
    skin = Mix(skin, {skin.red, skin.green * 0.72f, skin.blue * 0.68f}, 0.4f * blush);
    // A shadow of stubble.
    if (!sitter.isWoman && place.y < -3.5f && place.y > -12)
        skin = Mix(skin, sitter.hair, 0.14f);
    return skin;
}

Colour ColourOf(const Sitter& sitter, const PortraitFigure& figure, Stuff stuff, const Vector& place)
{
    // Patterns are looked up in the space of the part they belong to, so that they turn with it.
    const Vector head = figure.ToHead(place);
    const Vector body = figure.ToBody(place);
    const float weave = 0.9f + 0.2f * SmoothNoise(body.x * 1.3f + body.z, body.y * 1.3f, 5);
    switch (stuff)
    {
    case Stuff::Skin:
        return SkinColour(sitter, head);
    case Stuff::Lips:
        return Mix(sitter.skin, {150, 62, 58}, sitter.isWoman ? 0.55f : 0.3f);
    case Stuff::Eye:
        return EyeColour(head);
    case Stuff::Hair:
        return Dimmed(sitter.hair, 0.75f + 0.5f * SmoothNoise(head.x * 2.4f, head.y * 0.5f + head.z, 9));
    case Stuff::Jacket:
        if (std::abs(body.x) > 17 && body.y < -32 && body.y > -38)
            return Dimmed(sitter.mark, weave); // as on the squad's sleeves
        return Dimmed(sitter.jacket, weave);
    case Stuff::Vest:
        return Dimmed(std::abs(body.x) < 0.5f ? Colour{28, 36, 44} : Uniform().vest, weave);
    case Stuff::Trousers:
        return Dimmed(Mix(Uniform().trousers, sitter.jacket, 0.35f), weave * 0.8f);
    case Stuff::Leather:
        return {62, 50, 42};
    case Stuff::Steel:
        return {84, 90, 98};
    }
    return {};
}

// A street lamp in front, the sky, and what glows behind the houses in each look.
std::array<Colour, PORTRAIT_LOOKS> Light(
    const Sitter& sitter, const PortraitFigure& figure, const Vector& place)
{
    constexpr std::array<Colour, PORTRAIT_LOOKS> BEHIND = {{{70, 130, 170}, {80, 170, 110}, {110, 220, 70}}};
    constexpr Colour LAMP{1.28f, 1.1f, 0.86f};
    constexpr Colour SKY{0.22f, 0.26f, 0.34f};
    // Both directions point from the sitter to the light: the lamp is in front at the upper left,
    // the glow behind at the right.
    const Vector lamp = Direction(Vector{-0.62f, 0.55f, 0.62f});
    const Vector glow = Direction(Vector{0.9f, 0.2f, -0.35f});

    const Stuff stuff = figure.At(place).stuff;
    const Vector facing = Facing(figure, place);
    const Colour own = ColourOf(sitter, figure, stuff, place);
    const float open = Openness(figure, place, facing);
    // Light goes a little way into skin.
    const float wrap = stuff == Stuff::Skin ? 0.18f : 0.02f;
    // Skin that stands edge-on to the lamp still gets 0.18 / 1.18 = 0.15 of its light.
    const float fromLamp = std::max((Dot(facing, lamp) + wrap) / (1 + wrap), 0.0f);
    // The walk for the shadow is spared where no lamp light falls. It starts 0.3 off the surface,
    // which would otherwise shade itself.
    const float lit = fromLamp > 0 ? fromLamp * Shadow(figure, place + facing * 0.3f, lamp) : 0;

    const bool shines = stuff == Stuff::Eye || stuff == Stuff::Steel || stuff == Stuff::Leather;
    const float mirror = std::max(Dot(facing, Direction(lamp + Vector{0, 0, 1})), 0.0f);
    // The highlight dies away in shadow and is full from lit = 0.5 on.
    const float gloss = (shines                    ? 110
                            : stuff == Stuff::Hair ? 34
                            : stuff == Stuff::Skin ? 22
                                                   : 4) *
                        std::pow(mirror, shines ? 40.0f : 14.0f) * std::min(lit * 2, 1.0f);
    // Strongest where the surface turns away from the viewer: 1 at the outline, a quarter at
    // facing.z = 0.5.
    const float rim = std::pow(1 - std::clamp(facing.z, 0.0f, 1.0f), 2.0f) *
                      std::clamp(Dot(facing, glow) + 0.25f, 0.0f, 1.0f) * (0.4f + 0.6f * open);
    const auto channel = [&](float base, float lampLight, float sky, float behind)
    {
        // The part with 0.6 does not depend on base, so even black cloth gets a rim of light.
        return std::min(
            base * (lampLight * lit + sky * open) + gloss + (0.5f * base / 255 + 0.6f) * behind * rim,
            255.0f);
    };
    // The looks differ in the glow alone, so one walk and one shadow serve them all.
    std::array<Colour, PORTRAIT_LOOKS> looks;
    for (size_t i = 0; i < looks.size(); i++)
        looks[i] = {channel(own.red, LAMP.red, SKY.red, BEHIND[i].red),
            channel(own.green, LAMP.green, SKY.green, BEHIND[i].green),
            channel(own.blue, LAMP.blue, SKY.blue, BEHIND[i].blue)};
    return looks;
}

} // namespace

// AddPortraits runs this on several threads at once, so it must not write to anything shared.
Portrait DrawPortrait(const Sitter& sitter)
{
    const PortraitFigure figure(sitter);
    const Canvas empty(PORTRAIT_WIDTH * DETAIL, PORTRAIT_HEIGHT * DETAIL);
    Portrait large = {empty, empty, empty};
    for (int y = 0; y < empty.height; y++)
        for (int x = 0; x < empty.width; x++)
        {
            constexpr float UNIT = SCALE * DETAIL;
            // Aims at the middle of the pixel: x = 0 lies (0.5 - 125) / 4.9 = -25.4 cm to the
            // side.
            const float across = (static_cast<float>(x) + 0.5f - static_cast<float>(empty.width) / 2) / UNIT;
            const float up = TOP - (static_cast<float>(y) + 0.5f) / UNIT;
            const std::optional<Vector> place = March(figure, across, up);
            // Pixels that miss the figure stay as in the empty canvas.
            if (!place)
                continue;
            const auto looks = Light(sitter, figure, *place);
            for (size_t i = 0; i < looks.size(); i++)
                large[i].BlendPixel(x, y, looks[i]);
        }
    for (Canvas& canvas : large)
        canvas = canvas.Shrunk(PORTRAIT_WIDTH, PORTRAIT_HEIGHT);
    return large;
}
