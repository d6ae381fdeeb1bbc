/*
 * Works out the colour of a skin at any place, first its own and then under light. The constructor
 * measures the skin and stores a facing for each of its points, which Facing blends between. Own
 * paints by lengths instead of rows and columns, and Lit brightens what it is given. The skin is
 * held by reference and must outlive the painter.
 */
#include "SkinPainter.h"

#include "Noise.h"

#include <cmath>

static constexpr Colour BLACK = {0, 0, 0};
static constexpr Colour WHITE = {255, 255, 255};

static Vector FacingAt(const SolidSkin& skin, int row, int column)
{
    // Round skins meet themselves behind the last column.
    const bool closed = skin.isRound;
    const int last = skin.columns - 1;
    // The last column of a round skin repeats the first. With 9 columns, both column 0 and column
    // 8 look at 7 and 1, so they face the same way and no seam shows.
    const int left = column > 0 ? column - 1 : closed ? last - 1 : 0;
    const int right = column < last ? column + 1 : closed ? 1 : last;
    Vector along = skin.At(row, right) - skin.At(row, left);
    if (Length(along) < 1e-4f) // a tip: its neighbours know better
    {
        const int other = row == 0 ? 1 : row - 1;
        along = skin.At(other, right) - skin.At(other, left);
    }
    const Vector down =
        skin.At(std::min(row + 1, skin.rows - 1), column) - skin.At(std::max(row - 1, 0), column);
    return Direction(Cross(along, down), {0, 1, 0});
}

SkinPainter::SkinPainter(const SolidSkin& skin) : m_Skin(skin), m_Lengths(skin)
{
    for (int row = 0; row < skin.rows; row++)
        for (int column = 0; column < skin.columns; column++)
            m_Facings.push_back(FacingAt(skin, row, column));
}

Colour SkinPainter::Own(const SkinPlace& place) const
{
    const float down = SkinLengths::At(m_Lengths.down, place.row);
    const float around = SkinLengths::At(m_Lengths.around, place.column);
    // Round skins have no edges at their sides. The 0.012 added also keeps their ends from wearing
    // beyond 1 - 0.012 / 0.022, about 0.45, where flat ones reach 1.
    const float edge = m_Skin.isRound ? std::min(down, Height() - down) + 0.012f
                                      : std::min({down, Height() - down, around, Width() - around});
    const Colour& colour = m_Skin.coat.colour;
    const auto seed = static_cast<uint32_t>(colour.red + 3 * colour.green);
    // The larger factor is the way in which the pattern changes faster: wood with 34 and 4 gets
    // fibres that run down.
    const auto grain = [&](float across, float along)
    { return SmoothNoise(around * across + 50, down * along + 50, seed); };
    const float cloud = CloudNoise(around * 6 + 20, down * 6 + 20, 3, seed);
    const float worn = std::clamp(1 - edge / 0.022f, 0.0f, 1.0f);
    switch (m_Skin.coat.finish)
    {
    case Finish::Metal:
        return Mix(Mix(colour, BLACK, 0.3f * grain(5, 60)), WHITE, 0.3f * worn + 0.1f * cloud);
    case Finish::Paint:
    {
        // Chips where the cloud exceeds 0.68 or an edge is worn: 0.74 away from edges gives 0.36.
        const float chipped = std::clamp((cloud - 0.68f) * 6 + worn * 0.7f, 0.0f, 0.75f);
        return Mix(Mix(colour, BLACK, 0.25f * cloud), {128, 126, 122}, chipped);
    }
    case Finish::Wood:
    {
        // Boards are 0.17 wide with a dark gap of 0.014; the shift lets the first gap begin before
        // the edge.
        const float board = std::fmod(around + 0.004f, 0.17f);
        return board < 0.014f ? Mix(colour, BLACK, 0.6f)
                              : Mix(Mix(colour, BLACK, 0.4f * grain(34, 4)), WHITE, 0.12f * worn);
    }
    case Finish::Flesh:
    {
        // Veins follow the lines where the noise crosses 0.5 and fade out 0.11 to either side.
        const float vein =
            1 - std::min(1.0f, std::abs(CloudNoise(around * 7 + 9, down * 7 + 3, 2, seed) - 0.5f) * 9);
        // Where it shines, the light comes from its middle and the veins are dark before it.
        const float heart = m_Skin.coat.light * std::pow(std::sin(180 * RADIANS * down / Height()), 2.0f);
        const Colour skin = Mix(Mix(colour, BLACK, 0.5f * cloud), {176, 226, 110}, 0.35f * vein);
        return Mix(skin, Mix(colour, {255, 255, 170}, 0.6f - 0.5f * vein), heart);
    }
    case Finish::Stone:
        return Mix(Mix(colour, BLACK, 0.55f * cloud), WHITE, 0.14f * worn);
    case Finish::Cloth:
        return Mix(colour, BLACK, 0.35f * grain(22, 5));
    case Finish::Glass:
        // A bright streak at three tenths of the width, gone a ninth of the width away.
        return Mix(colour, WHITE, 0.5f * std::clamp(1 - std::abs(around / Width() - 0.3f) * 9, 0.0f, 1.0f));
    case Finish::Stripes:
        return std::fmod(around + down + 5, 0.2f) < 0.1f ? Colour{232, 184, 44} : Colour{34, 32, 34};
    case Finish::Glow:
        return Mix(colour, WHITE, 0.45f * cloud);
    default:
        return Mix(colour, BLACK, 0.15f * cloud);
    }
}

Colour SkinPainter::Lit(const Colour& own, float light, float gloss) const
{
    // Shine lifts the light towards full: 0.2 with a shine of 0.5 becomes 0.6. Flesh gets less,
    // because Own has already painted its glow.
    const float shine = m_Skin.coat.finish == Finish::Glow    ? 1
                        : m_Skin.coat.finish == Finish::Flesh ? m_Skin.coat.light * 0.4f
                                                              : m_Skin.coat.light;
    const float brightness = Mix(light, 1, shine);
    const bool isSmooth = m_Skin.coat.finish == Finish::Metal || m_Skin.coat.finish == Finish::Glass ||
                          m_Skin.coat.finish == Finish::Paint || m_Skin.coat.finish == Finish::Flesh;
    const float added = isSmooth ? gloss * 90 : 0;
    return {std::min(own.red * brightness + added, 255.0f), std::min(own.green * brightness + added, 255.0f),
        std::min(own.blue * brightness + added, 255.0f)};
}
