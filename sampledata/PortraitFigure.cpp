/*
 * Tells how far a place is from the nearest surface of a painted person, and what that surface is
 * made of. At is the way in: it moves the place into the space of the head or the body, asks Head,
 * Body and Gun there and keeps the nearest answer. These build their parts from the small distance
 * functions at the top, in which a negative number means inside. The constructor works out hands,
 * angles and gun axes once, and nothing changes afterwards.
 */
#include "PortraitFigure.h"

#include <algorithm>

// Bodies are put together from simple solids, each told by how far away it is, that melt into each other.
namespace
{

using Surface = PortraitFigure::Surface;

// Counts how many radii away the place is and divides by how steeply that number grows. Along the
// axes this is exact: with radius 5 and a place 10 away, near is 2, twice is 0.4 long, and 2 * 1 /
// 0.4 gives 5.
float Ball(const Vector& place, const Vector& middle, const Vector& radius)
{
    const Vector from = place - middle;
    const Vector once{from.x / radius.x, from.y / radius.y, from.z / radius.z};
    const Vector twice{once.x / radius.x, once.y / radius.y, once.z / radius.z};
    const float near = Length(once);
    // At the middle both lengths go to zero, so the smallest radius replaces the division.
    return near < 1e-3f ? -std::min({radius.x, radius.y, radius.z}) : near * (near - 1) / Length(twice);
}

float Ball(const Vector& place, const Vector& middle, float radius)
{
    return Length(place - middle) - radius;
}

// From one ball to another.
float Limb(const Vector& place, const Vector& start, const Vector& end, float startRadius, float endRadius)
{
    const Vector along = end - start;
    const Vector from = place - start;
    // The clamp rounds off both ends. Start and end must differ, or this divides by zero. The
    // radius follows the share: from 5.9 to 4.7 it is 5.3 halfway.
    const float share = std::clamp(Dot(from, along) / Dot(along, along), 0.0f, 1.0f);
    return Length(from - along * share) - Mix(startRadius, endRadius, share);
}

// The half sizes include the rounding: the box is made smaller by round and then grown by it
// again, so a half of 3 still ends 3 from the middle.
float Box(const Vector& place, const Vector& middle, const Vector& half, float round)
{
    const Vector from = place - middle;
    const Vector out{std::abs(from.x) - half.x + round, std::abs(from.y) - half.y + round,
        std::abs(from.z) - half.z + round};
    const Vector outside{std::max(out.x, 0.0f), std::max(out.y, 0.0f), std::max(out.z, 0.0f)};
    return Length(outside) + std::min(std::max({out.x, out.y, out.z}), 0.0f) - round;
}

// A minimum that fills the crease between two solids. With both at 1 and a softness of 4 it gives
// 1 - 4 / 4 = 0, a surface where neither solid reaches. Once they differ by softness or more, it
// is the plain minimum.
float Melt(float a, float b, float softness)
{
    const float near = std::max(softness - std::abs(a - b), 0.0f) / softness;
    return std::min(a, b) - near * near * softness / 4;
}
// With the solid turned inside out, melting takes away instead of adding: about the greater of
// solid and -hole, with a soft rim.
float Carve(float solid, float hole, float softness)
{
    return -Melt(-solid, hole, softness);
}

// On a tie the part that was added first stays.
void Add(Surface& all, float distance, Stuff stuff)
{
    if (distance < all.distance)
        all = {distance, stuff};
}

// Folds one side onto the other, so that a part described at positive x appears on both.
Vector Mirrored(const Vector& place)
{
    return {std::abs(place.x), place.y, place.z};
}

constexpr Vector NECK{0, -14, -2};
constexpr float HEAD_SIZE = 1.16f; // a little too large, as painters do it, for the sake of the face

} // namespace

// The sitter is kept by reference and must outlive the figure. Members are set in the order of
// their declaration, so the hands are ready before the gun's axes are taken from them. These axes
// have unit length and stand at right angles, which keeps distances true in Gun.
PortraitFigure::PortraitFigure(const Sitter& sitter)
    : m_Sitter(sitter), m_Grip(sitter.arm == Sitter::Arm::Rifle ? Vector{-13, -62, 17} : Vector{-23, -76, 9}),
      m_Support(sitter.arm == Sitter::Arm::Rifle ? Vector{13, -50, 20} : Vector{21, -66, 8}),
      m_BodyTurn(sitter.bodyTurn), m_HeadTurn(sitter.headTurn), m_HeadTilt(sitter.headTilt),
      m_AlongGun(sitter.arm == Sitter::Arm::Rifle ? Direction(m_Support - m_Grip)
                                                  : Direction(Vector{0.05f, -1, 0.25f})),
      m_AcrossGun(Direction(Cross(Vector{0, 0, 1}, m_AlongGun))), m_OutOfGun(Cross(m_AlongGun, m_AcrossGun))
{
}

PortraitFigure::Angle::Angle(float degrees)
    : cosine(std::cos(degrees * RADIANS)), sine(std::sin(degrees * RADIANS))
{
}

// Around an upright axis.
Vector PortraitFigure::Turned(const Vector& place, const Angle& angle)
{
    // It is the place that turns: at 90 degrees (1, 0, 0), to the viewer's right, becomes (0, 0,
    // 1), the front of the body.
    return {place.x * angle.cosine - place.z * angle.sine, place.y,
        place.x * angle.sine + place.z * angle.cosine};
}

Vector PortraitFigure::ToBody(const Vector& place) const
{
    return Turned(place, m_BodyTurn);
}

Vector PortraitFigure::ToHead(const Vector& place) const
{
    // The turn of the body plays no part here; the head's is measured from the viewer.
    Vector from = Turned(place - NECK, m_HeadTurn);
    const auto& [cosine, sine] = m_HeadTilt;
    from = {from.x * cosine - from.y * sine, from.x * sine + from.y * cosine, from.z};
    // Shrinking the place enlarges the head: untilted, 11.6 above the neck becomes 10. Distances
    // found in this space come out too short by the same factor, which At puts right.
    return from * (1 / HEAD_SIZE) + NECK;
}

Surface PortraitFigure::Head(const Vector& place) const
{
    const Vector half = Mirrored(place);
    const bool isWoman = m_Sitter.isWoman;
    const float jaw = m_Sitter.jaw * (isWoman ? 0.9f : 1);
    const float nose = m_Sitter.nose * (isWoman ? 0.85f : 1.1f);

    const float skull = Ball(place, {0, 3.5f, -1}, {7.2f, 8.6f, 9});
    float face = Melt(skull, Ball(place, {0, -4, 1.8f}, {5.7f * jaw, 7.2f, 6.6f}), 4);
    face = Melt(face, Ball(place, {0, -9.6f, 5}, isWoman ? 1.7f : 2.2f), 3.4f);
    face = Melt(face, Ball(half, {3.9f * jaw, -7, 1.6f}, isWoman ? 1.2f : 1.9f), 3);
    face = Melt(face, Ball(half, {4, -2.6f, 4.8f}, 2.1f), 4);
    face = Melt(face, Limb(half, {1, 2.4f, 7.9f}, {4.4f, 2.6f, 5.9f}, 0.8f, 0.8f), isWoman ? 2.6f : 1.8f);
    // The sockets are cut before the nose is melted on, so they cannot eat into its bridge.
    face = Carve(face, Ball(half, {3.1f, 0.5f, 9.1f}, {1.9f, 1.3f, 2}), 1.4f);
    face = Melt(face, Limb(place, {0, 1.4f, 7.7f}, {0, -2.9f, 9 + nose}, 0.6f, nose), 1.1f);
    face = Melt(face, Ball(half, {1.05f, -3.2f, 8.6f}, 0.75f), 0.6f);
    face = Carve(face, Limb(place, {-2.2f, -6.2f, 8.6f}, {2.2f, -6.2f, 8.6f}, 0.16f, 0.16f), 0.5f);
    face = Melt(face, Ball(half, {7.1f, -0.4f, -1}, {1, 2.9f, 1.9f}), 0.8f);

    Surface all{face, Stuff::Skin};
    const float lips = std::min(Ball(place, {0, -5.75f, 7.9f}, {2.1f, 0.5f, 0.9f}),
        Ball(place, {0, -6.75f, 7.75f}, {1.8f, 0.65f, 1}));
    Add(all, lips, Stuff::Lips);

    const Vector eye{3.1f, 0.35f, 6.35f};
    Add(all, Ball(half, eye, 1.35f), Stuff::Eye);
    const float lid = Ball(half, eye, 1.55f);
    // Lids are a larger ball cut by planes: the upper covers what is above 0.35 + 0.62 = 0.97, the
    // lower what is below 0.35 - 0.75 = -0.4, and the eye shows between.
    Add(all, std::max(lid, eye.y + 0.62f - half.y), Stuff::Skin);
    Add(all, std::max(lid, half.y - eye.y + 0.75f), Stuff::Skin);

    Add(all, Limb(half, {1.5f, 2.3f, 8.5f}, {5, 2.7f, 6.3f}, isWoman ? 0.28f : 0.45f, isWoman ? 0.15f : 0.3f),
        Stuff::Hair);
    if (m_Sitter.beard > 0)
    {
        // The beard is cut off above this edge, which rises towards the ears: -4.6 in the middle,
        // -3.7 at 7 to the side.
        const float edge = -4.6f + 0.3f * std::max(half.x - 4, 0.0f);
        Add(all,
            Carve(
                Carve(face - 0.7f * m_Sitter.beard, edge - half.y, 0.9f), lips - 0.5f * m_Sitter.beard, 0.4f),
            Stuff::Hair);
    }
    Add(all, Hair(place, skull), Stuff::Hair);
    return all;
}

float PortraitFigure::Hair(const Vector& place, float skull) const
{
    const Vector half = Mirrored(place);
    // Above the forehead, in front of the ears and down to the neck.
    const auto within = [&](float thickness, float forehead, float nape)
    {
        // Hair is the skull grown thicker and cut off below this line. Behind z = 3 the line drops
        // by 3 for each centimetre: for Short, at x = 0, from 7 in front to -2 at z = 0, and it
        // stops at the nape, -5, from z = -1 on.
        const float line = forehead + 0.02f * half.x * half.x - (place.z < 3 ? 3 * (3 - place.z) : 0);
        return Carve(skull - thickness, (place.y - std::max(line, nape)) * 0.7f, 1.1f);
    };
    const float strands = 0.09f * std::sin(half.x * 3.1f + place.y * 0.6f);
    switch (m_Sitter.cut)
    {
    case Sitter::HairCut::Bald:
        // So far away that Add never picks it over the face.
        return 1e3f;
    case Sitter::HairCut::Short:
        return within(0.7f + 0.08f * std::max(place.y - 4, 0.0f), 7, -5);
    case Sitter::HairCut::Cap:
        return within(1.4f, 5.4f, -6) + strands;
    case Sitter::HairCut::Bun:
        return Melt(within(0.9f, 6.9f, -6) + strands, Ball(place, {0, 11.5f, -6.5f}, 3.6f) + strands, 1);
    case Sitter::HairCut::Long:
    {
        // The plane at z = 2.5 keeps the falling hair behind the face.
        const float fall = std::max(Ball(place, {0, -5, -3.5f}, {9, 16, 7.6f}), place.z - 2.5f);
        return Melt(within(1.4f, 6.6f, -8), fall, 1.5f) + strands;
    }
    case Sitter::HairCut::Curls:
        return within(2.6f, 6.4f, -6) +
               0.7f * std::sin(place.x * 1.7f) * std::sin(place.y * 1.7f) * std::sin(place.z * 1.7f);
    }
    return 1e3f;
}

Surface PortraitFigure::Body(const Vector& place) const
{
    const float wide = m_Sitter.width * (m_Sitter.isWoman ? 0.9f : 1);
    const Vector half = Mirrored(place);
    const auto at = [wide](float x, float y, float z) { return Vector{x * wide, y, z}; };

    Surface all{Limb(place, {0, -6, -2.2f}, {0, -20, -3.4f}, 5 * wide, 5.8f * wide), Stuff::Skin};

    float trunk = Ball(place, {0, -36, -1}, {16.5f * wide, 17, 11 * wide});
    trunk = Melt(trunk, Limb(half, at(2, -18, -3.5f), at(17, -23.5f, -3), 4.2f, 5), 5);
    if (m_Sitter.isWoman)
        trunk = Melt(trunk, Ball(half, {6.5f, -38, 7}, 5.4f), 4);
    trunk = Melt(trunk, Ball(place, {0, -57, -0.5f}, {13.5f * wide, 18, 9.8f * wide}), 6);
    const float hips = Ball(place, {0, -76, -0.5f}, {(m_Sitter.isWoman ? 17.5f : 16) * wide, 13, 11 * wide});
    trunk = Melt(trunk, hips, 6);
    // Folds.
    const float folds = 0.3f * std::sin(place.y * 0.7f + 2 * std::sin(place.x * 0.16f + place.z * 0.2f));
    // The layers over the trunk must keep their order: cloth with its folds lies 0.3 to 0.9 above
    // it, the belt 1.7 and the vest 2. The belt, from -70.2 to -65.8, also hides the change from
    // jacket to trousers at -69.
    Add(all, trunk - 0.6f + folds, place.y > -69 ? Stuff::Jacket : Stuff::Trousers);
    Add(all,
        std::max(Ball({place.x, 0, place.z}, {0, 0, -3}, 7 * wide + 0.12f * (place.y + 20)),
            std::abs(place.y + 18) - 2.6f),
        Stuff::Jacket); // collar

    // It leaves room for the arms and the neck.
    const float upper = std::max(place.y + 38, 0.0f);
    // The greatest of three limits counts: height from -62 to -18, width, and a round hole for the
    // neck. At normal build the half width is 17 up to y = -38, 11 at -28, and no less than 10.5.
    const float vestEdge =
        std::max({std::abs(place.y + 40) - 22, half.x - std::max(17 * wide - 0.6f * upper, 10.5f * wide),
            Ball({place.x, place.y, 0}, {0, -17, 0}, 7.5f) * -1});
    Add(all, std::max(trunk - 2, vestEdge) * 0.9f, Stuff::Vest);
    Add(all, std::max(trunk - 1.7f, std::abs(place.y + 68) - 2.2f), Stuff::Leather);
    for (const float x : {4.5f, 12.0f})
        Add(all, Box(half, {x * wide, -56, 10.5f * wide - 0.012f * x * x}, {3, 4.6f, 2.6f}, 0.8f),
            Stuff::Vest);

    for (const float side : {-1.0f, 1.0f})
    {
        // The arms cannot be mirrored like the legs, since the two hands hold different places.
        const Vector& hand = side < 0 ? m_Grip : m_Support;
        const Vector shoulder = at(side * 18.5f, -25, -2.5f);
        const Vector elbow =
            m_Sitter.arm == Sitter::Arm::Rifle ? at(side * 26, -51, -2) : at(side * 25, -51, -5);
        const float sleeve = 0.35f * std::sin(place.y * 0.9f + place.x * 0.5f);
        // The sleeve ends at 86 % of the way to the hand, which leaves the glove in view.
        const float arm = Melt(Limb(place, shoulder, elbow, 5.9f * wide, 4.7f),
            Limb(place, elbow, Mix(elbow, hand, 0.86f), 4.7f, 3.5f), 1.5f);
        Add(all, arm + sleeve, Stuff::Jacket);
        Add(all, Ball(place, hand, {3.5f, 4.2f, 3.4f}), Stuff::Leather);
    }
    Add(all,
        Limb(half, {8.5f, -80, 0}, {10.5f, -122, 1}, 9.4f * wide, 6.8f) +
            0.3f * std::sin(place.y * 0.5f + place.x),
        Stuff::Trousers);
    return all;
}

Surface PortraitFigure::Gun(const Vector& place) const
{
    Surface all;
    const bool isRifle = m_Sitter.arm == Sitter::Arm::Rifle;
    const Vector from = place - m_Grip;
    // In the gun's own space x runs along the barrel from the grip. The rifle's supporting hand is
    // 28.8 along it, inside the leather part that spans 19 to 35.
    const Vector own{Dot(from, m_AlongGun), Dot(from, m_AcrossGun), Dot(from, m_OutOfGun)};
    if (isRifle)
    {
        Add(all, Box(own, {8, 3, 0}, {14, 2.6f, 1.8f}, 0.6f), Stuff::Steel);
        Add(all, Limb(own, {20, 3.4f, 0}, {50, 3.4f, 0}, 1.2f, 1), Stuff::Steel);
        Add(all, Box(own, {27, 3, 0}, {8, 2, 2}, 0.8f), Stuff::Leather);
        Add(all, Box(own, {10, -4, 0}, {2.2f, 6, 1.2f}, 0.5f), Stuff::Steel);
        Add(all, Limb(own, {-6, 2, 0}, {-24, -1, 0}, 2, 3), Stuff::Leather);
        Add(all, Box(own, {8, 7, 0}, {5, 0.8f, 0.8f}, 0.3f), Stuff::Steel);
    }
    else
    {
        Add(all, Box(own, {9, 2.2f, 0}, {10, 2, 1.6f}, 0.5f), Stuff::Steel);
        Add(all, Limb(own, {18, 2.4f, 0}, {26, 2.4f, 0}, 1.3f, 1.3f), Stuff::Steel);
    }
    return all;
}

Surface PortraitFigure::At(const Vector& place) const
{
    Surface all;
    if (place.y > -26)
    {
        all = Head(ToHead(place));
        // Back from the shrunken space of the head to real centimetres.
        all.distance *= HEAD_SIZE;
    }
    // Between -26 and -2 both halves are asked, as head and shoulders overlap there. Higher up the
    // body is skipped to save work, and the distance is capped instead: at y = 0 to 12.
    if (place.y < -2)
    {
        const Vector own = ToBody(place);
        for (const Surface& part : {Body(own), Gun(own)})
            Add(all, part.distance, part.stuff);
    }
    else
        all.distance = std::min(all.distance, place.y + 12); // the shoulders may be next
    return all;
}
