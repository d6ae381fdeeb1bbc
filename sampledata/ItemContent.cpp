// Things that lie on the ground, one picture for each class of items, around the middle of their cell.

#include "Contents.h"
#include "DataSet.h"

#include "Canvas.h"
#include "LineArt.h"

#include <array>
#include <string>
#include <vector>

namespace
{

// Models are painted four times too large in both directions, on 152 by 120 pixels, and Finish
// brings them down to WIDTH by HEIGHT.
constexpr int DETAIL = 4;
// Contains DETAIL, so another DETAIL leaves the finished size alone: a world unit is 1.8 pixels on
// the large canvas and 0.45 in the picture.
constexpr float UNIT = 0.45f * DETAIL; // as large as the models are, nobody could carry these things
constexpr float POCKET = 0.6f;         // what fits into a pocket is smaller still
constexpr float SHADE = 0.25f;         // whoever lies beneath them counts for more
constexpr int WIDTH = 38;
constexpr int HEIGHT = 30;

constexpr Colour STEEL{96, 104, 112};
constexpr Colour DARK_STEEL{62, 68, 76};
constexpr Colour WOOD{150, 98, 54};
constexpr Colour OLIVE{112, 124, 70};
constexpr Colour BRASS{226, 182, 84};
constexpr Colour WHITE{236, 238, 230};

// The second corner must be the greater one on each axis, because Add paints just the faces at x2,
// y2 and z2, the three that the viewer sees.
struct Block
{
    float x1, y1, z1, x2, y2, z2; // in world units around the middle of the cell
    Colour colour;
};

// A model of blocks, painted in their order: what lies behind or below comes first.
class LyingThing
{
public:
    explicit LyingThing(float size = 1) : m_fUnit(size * UNIT), m_Canvas(WIDTH * DETAIL, HEIGHT * DETAIL) {}

    // Looks down at a slant: x runs right and down, y left and down, z straight up. The middle of
    // the cell falls on (76, 60); with a unit of 1.8, the place (10, 0, 0) falls on (94, 69).
    Spot At(float x, float y, float z) const
    {
        return {
            WIDTH * DETAIL / 2.0f + (x - y) * m_fUnit, HEIGHT * DETAIL / 2.0f + ((x + y) / 2 - z) * m_fUnit};
    }
    // Nothing compares depths, so a block covers whatever was painted before it. The face towards
    // the lower left keeps the colour, the one towards the lower right is darker and the top
    // lighter, which gives every model the same light.
    void Add(const Block& block)
    {
        const auto& [x1, y1, z1, x2, y2, z2, paint] = block;
        const Colour colour = Mix(paint, {0, 0, 0}, SHADE);
        const Colour light = Mix(colour, {255, 255, 255}, 0.3f);
        const Colour dark = Mix(colour, {0, 0, 0}, 0.5f);
        m_Canvas.FillPolygon(
            std::array{At(x1, y2, z1), At(x2, y2, z1), At(x2, y2, z2), At(x1, y2, z2)}, colour);
        m_Canvas.FillPolygon(
            std::array{At(x2, y1, z1), At(x2, y2, z1), At(x2, y2, z2), At(x2, y1, z2)}, dark);
        m_Canvas.FillPolygon(
            std::array{At(x1, y1, z2), At(x2, y1, z2), At(x2, y2, z2), At(x1, y2, z2)}, light);
    }
    // Three ellipses lie on one another, each smaller and further to the upper left: the dark edge
    // stays visible at the lower right, and the last one is the gleam. The place is the middle of
    // the ball, so it reaches below z by its radius.
    void AddBall(float x, float y, float z, float radius, const Colour& paint)
    {
        const Colour colour = Mix(paint, {0, 0, 0}, SHADE);
        const Spot at = At(x, y, z);
        const float size = radius * m_fUnit;
        m_Canvas.FillEllipse(at, size, size, Mix(colour, {0, 0, 0}, 0.45f));
        m_Canvas.FillEllipse({at.x - size * 0.12f, at.y - size * 0.14f}, size * 0.82f, size * 0.8f, colour);
        m_Canvas.FillEllipse({at.x - size * 0.32f, at.y - size * 0.38f}, size * 0.34f, size * 0.28f,
            Mix(colour, {255, 255, 255}, 0.6f));
    }
    // A rod along x, as thick as high.
    void AddRod(float x1, float x2, float y, float z, float radius, const Colour& paint)
    {
        const Colour colour = Mix(paint, {0, 0, 0}, SHADE);
        // Each stroke is thinner and higher than the one before, so the order of the three calls
        // matters. A radius of 4 gives thicknesses of 8, 5.6 and 2 units, raised by 0, 1 and 2.
        // The given z is the middle of the rod, not its underside.
        const auto line = [&](float lower, float thickness, const Colour& shade)
        {
            m_Canvas.DrawLine(std::vector<Spot>{At(x1, y, z + lower), At(x2, y, z + lower)},
                thickness * m_fUnit, thickness * m_fUnit, shade);
        };
        line(0, 2 * radius, Mix(colour, {0, 0, 0}, 0.45f));
        line(radius * 0.25f, 1.4f * radius, colour);
        line(radius * 0.5f, 0.5f * radius, Mix(colour, {255, 255, 255}, 0.45f));
    }

    // Stands out from any ground by a dark rim, wider below, where its shadow lies.
    Canvas Finish() const
    {
        // Shrinks before the rim is added, because the distances of the rim count pixels of the
        // finished picture; on the large canvas they would be a quarter as wide.
        const Canvas thing = m_Canvas.Shrunk(WIDTH, HEIGHT);
        return WithRim(thing, {{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {1, 1}, {2, 1}, {1, 2}}, {16, 16, 20});
    }

private:
    float m_fUnit;
    Canvas m_Canvas;
};

// The list is painted from first to last. The size scales the coordinates too: with POCKET, 10
// units along x take 10.8 pixels of the large canvas instead of 18. More can be painted on the
// result, as Crate does.
LyingThing Build(std::initializer_list<Block> blocks, float size = 1)
{
    LyingThing thing(size);
    for (const Block& block : blocks)
        thing.Add(block);
    return thing;
}

// The grip runs towards greater y, which is the lower left of the picture, so the pistol seems to
// lie on its side.
LyingThing Pistol()
{
    return Build({{-8, -2, 0, 6, 1.5f, 2.5f, STEEL}, {2, 1.5f, 0, 6, 8, 2, {88, 60, 42}},
        {-2, 1.5f, 0, 1, 4, 1, DARK_STEEL}});
}

LyingThing Rifle()
{
    return Build({{-17, -1.6f, 0.5f, -5, 0, 2, DARK_STEEL}, {-10, -2.2f, 0, -3, 0.8f, 2.6f, WOOD},
        {-3, -2.4f, 0, 6, 1.4f, 3, STEEL}, {-1, 1.4f, 0, 2, 7.5f, 2, DARK_STEEL},
        {6, -1.8f, 0, 17, 2.6f, 2.4f, WOOD}, {5, 1.4f, 0, 7, 5, 1.6f, WOOD}});
}

LyingThing HeavyGun()
{
    // The rods come first and end at x = -3, two units inside the box that begins at -5; the box
    // painted over them hides their ends.
    LyingThing thing;
    for (const float y : {-3.5f, -1.0f, 1.5f})
        thing.AddRod(-17, -3, y, 2, 1.2f, STEEL);
    // Naming the first Block gives the list its element type, so the others can be bare braces.
    for (const Block& block : {Block{-5, -5, 0, 8, 4, 5, DARK_STEEL}, {-3, 4, 0, 5, 10, 4, OLIVE},
             {8, -2.5f, 1, 15, 1.5f, 3.5f, {52, 48, 48}}, {-2, -2, 5, 4, 0, 7, STEEL}})
        thing.Add(block);
    return thing;
}

LyingThing Launcher()
{
    LyingThing thing;
    // The long tube has to come first: the bands are thicker, 3.4 to 4 against 3.2, and wrap it
    // only when painted over it.
    thing.AddRod(-17, 15, 0, 3, 3.2f, OLIVE);
    thing.AddRod(-19, -16, 0, 3, 4, DARK_STEEL);
    thing.AddRod(13, 16, 0, 3, 3.8f, DARK_STEEL);
    thing.AddRod(-8, -6, 0, 3, 3.4f, BRASS);
    thing.Add({-2, 3, 0, 1, 8, 2, DARK_STEEL});
    return thing;
}

// The ball reaches up to 9.4, so the cap that begins at 8 sits in it without a gap.
LyingThing Grenade()
{
    LyingThing thing(POCKET);
    thing.AddBall(0, 0, 4, 5.4f, {104, 130, 62});
    thing.Add({-1.5f, -1.5f, 8, 1.5f, 1.5f, 10.5f, STEEL});
    thing.Add({0, 0.5f, 9.5f, 6, 2, 10.5f, BRASS});
    return thing;
}

// The two plates leave a gap from x = -1.5 to 0, where the darker layer below shows as a seam.
LyingThing Vest()
{
    return Build({{-11, -9, 0, 9, 9, 2.6f, {88, 96, 110}}, {-9, -7, 2.6f, -1.5f, 7, 4, {122, 134, 150}},
        {0, -7, 2.6f, 7, 7, 4, {122, 134, 150}}, {9, -8, 0, 14, -4, 2, {64, 70, 82}},
        {9, 4, 0, 14, 8, 2, {64, 70, 82}}});
}

LyingThing Magazine()
{
    return Build(
        {{-6, -3, 0, 5, 3, 3.4f, {104, 112, 122}}, {5, -2, 0.6f, 8, 2, 3, BRASS},
            {-4, -3, 3.4f, -3, 3, 3.8f, {150, 160, 170}}, {0, -3, 3.4f, 1, 3, 3.8f, {150, 160, 170}}},
        POCKET);
}

LyingThing Toolbox()
{
    return Build({{-9, -6, 0, 9, 6, 8, {196, 74, 44}}, {-9, -6, 8, 9, 6, 9, {150, 52, 34}},
        {-4, -1, 9, -3, 1, 12, STEEL}, {3, -1, 9, 4, 1, 12, STEEL}, {-4, -1, 12, 4, 1, 13, STEEL}});
}

// The two strips of the cross are only 0.3 high and overlap in the middle; having one colour on
// top, they look like a single shape.
LyingThing Medikit()
{
    return Build({{-8, -8, 0, 8, 8, 6, WHITE}, {-5.5f, -1.6f, 6, 5.5f, 1.6f, 6.3f, {40, 152, 92}},
        {-1.6f, -5.5f, 6, 1.6f, 5.5f, 6.3f, {40, 152, 92}}, {-3, 8, 3, 3, 9, 4.5f, STEEL}});
}

LyingThing Device()
{
    LyingThing thing;
    // These three go from the back to the front: x + y is -2, 3 and 4. The small bright balls
    // follow, so that none is covered.
    thing.AddBall(-4, 2, 3, 4, {104, 62, 128});
    thing.AddBall(4, -1, 4, 6, {134, 80, 160});
    thing.AddBall(-2, 6, 3, 3.4f, {104, 62, 128});
    for (const auto& [x, y, z] : {std::array{2.0f, -2.0f, 7.0f}, {7, 0, 5}, {3, 3, 5}})
        thing.AddBall(x, y, z, 1.4f, {150, 255, 140});
    return thing;
}

LyingThing Canister()
{
    LyingThing thing(POCKET);
    thing.AddRod(-7, 7, 0, 3.5f, 3.8f, {212, 216, 206});
    thing.AddRod(-2, 1, 0, 3.5f, 4, {226, 112, 44});
    thing.AddRod(8, 10, 0, 3.5f, 1.6f, STEEL);
    return thing;
}

LyingThing Crate()
{
    LyingThing thing = Build({{-9, -9, 0, 9, 9, 10, WOOD}});
    // Each board is 3 wide, so the last one, from 6 to 9, ends flush with the crate.
    for (const float side : {-9.0f, -1.5f, 6.0f})
        thing.Add({side, -9, 10, side + 3, 9, 10.6f, {182, 128, 76}});
    thing.Add({-9, 9, 1, 9, 9.4f, 3, {182, 128, 76}});
    thing.Add({-9, 9, 7, 9, 9.4f, 9, {182, 128, 76}});
    return thing;
}

LyingThing Evidence()
{
    LyingThing thing;
    thing.Add({-6, -6, 0, 6, 6, 2, DARK_STEEL});
    // The red ball is painted over the pale one, not inside it; being smaller, it looks as if it
    // floated in a glass. The lid comes last and hides the top of the glass, which reaches 13.4.
    thing.AddBall(0, 0, 7, 6.4f, {146, 204, 196});
    thing.AddBall(0, 0, 6.4f, 3.6f, {214, 44, 58});
    thing.Add({-3, -3, 12, 3, 3, 14, DARK_STEEL});
    return thing;
}

LyingThing Bag()
{
    LyingThing thing;
    thing.AddBall(3, -2, 4, 6, {136, 116, 82});
    thing.AddBall(-3, 2, 4, 6, {154, 132, 94});
    thing.Add({-2, -2, 8, 2, 2, 11, {116, 94, 64}});
    return thing;
}

} // namespace

// A builder's place in the list becomes the number of its picture, from lying00 for Pistol to
// lying13 for Bag. Add new ones at the end: one put in between would rename those after it.
void AddLyingItems(DataSet& set)
{
    int number = 0;
    for (LyingThing (*const build)() : {Pistol, Rifle, HeavyGun, Launcher, Grenade, Vest, Magazine, Toolbox,
             Medikit, Device, Canister, Crate, Evidence, Bag})
    {
        // The zero in front keeps the names at two digits, so 9 becomes "09" and 10 stays "10".
        const std::string digits = (number < 10 ? "0" : "") + std::to_string(number);
        set.AddPicture("sprites\\items\\lying" + digits, build().Finish().ToPicture(), true);
        number++;
    }
}
