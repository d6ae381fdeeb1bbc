// Where the squad trains: a yard of the garrison with a street that somebody has built from boards,
// containers and lamps.

#include "places/TrainingGround.h"
#include "YardGoods.h"

static constexpr Material YARD = {{112, 114, 110}, Grain::Concrete};
static constexpr Material PAINTED_ROAD = {{74, 78, 84}, Grain::Asphalt};
static constexpr Material CHALK = {{196, 196, 186}, Grain::Concrete};
static constexpr float BOARD = 6; // as thick as a wall is here

void AddYard(BlockModel& model)
{
    AddGround(model, YARD);
    const float end = Cells(BlockModel::SIZE);
    // Joints lie in the middle and at the far edges only. One at the near edge too would lie
    // against the next yard's and look twice as broad.
    for (const float joint : {Cells(5) - 1.0f, end - 2}) // between the slabs
    {
        model.AddBox({joint, 0, Levels(1)}, {joint + 2, end, GROUND_TOP}, Look::CONCRETE);
        model.AddBox({0, joint, Levels(1)}, {end, joint + 2, GROUND_TOP}, Look::CONCRETE);
    }
}

void AddFront(
    BlockModel& model, bool towardsX, float plane, float from, float to, float height, const Colour& paint)
{
    // The plane is the outer face and looks towards +x or +y. Depths count from it: the boards
    // take the BOARD units behind it, and the windows stand before it. The start and end run along
    // the other axis.
    const auto place =
        [&](float start, float end, float low, float high, float back, float front, const Material& material)
    {
        if (towardsX)
            model.AddBox(
                {plane - back, start, GROUND_TOP + low}, {plane + front, end, GROUND_TOP + high}, material);
        else
            model.AddBox(
                {start, plane - back, GROUND_TOP + low}, {end, plane + front, GROUND_TOP + high}, material);
    };
    place(from, to, 0, height, BOARD, 0, {paint, Grain::Planks});
    place(from, to, height, height + 2, BOARD, 0, PLYWOOD);
    // Windows are 28 wide with 24 between them, and the last must leave more than 2 units before
    // the end. From 42 to 128 there is one, at 58, since a second at 110 would end at 138. From 6
    // to 218 there are four, at 22, 74, 126 and 178.
    for (float window = from + 16; window + 30 < to; window += 52)
    {
        // Frame, glass and bar stand out by 1, 2 and 2.5 units, so that each shows before the one
        // behind it.
        place(window, window + 28, 26, 58, 0, 1, CHALK);
        place(window + 3, window + 25, 29, 55, 0, 2, {{52, 70, 84}, Grain::Plain});
        place(window + 13, window + 15, 29, 55, 0, 2.5f, CHALK);
    }
}

void AddPaintedRoad(BlockModel& model, int sides)
{
    const float low = Cells(2);
    const float high = Cells(8);
    const float end = Cells(BlockModel::SIZE);
    const auto paint = [&](float x1, float y1, float x2, float y2, const Material& material) {
        model.AddBox({x1, y1, Levels(1)}, {x2, y2, GROUND_TOP}, material);
    };
    // The chalk goes down first, 4 units broader on both sides, and the asphalt over it leaves a
    // line along each rim. The other way round the chalk would cover the road.
    for (const float rim : {4.0f, 0.0f})
    {
        const Material& material = rim > 0 ? CHALK : PAINTED_ROAD;
        if ((sides & ROAD_X) != 0)
            paint(0, low - rim, end, high + rim, material);
        if ((sides & ROAD_Y) != 0)
            paint(low - rim, 0, high + rim, end, material);
    }
    if (sides == (ROAD_X | ROAD_Y)) // the second road covers the first one's rim
        return paint(0, low, end, high, PAINTED_ROAD);
    for (int i = 0; i < 5; i++)
    {
        // Dashes are 32 units long with 32 between them. The first starts 16 from the edge and the
        // last ends 16 before the other, at 304 of 320, so the row runs on evenly into the next
        // slot.
        const float from = Cells(2 * i) + 16;
        if (sides == ROAD_X)
            paint(from, Cells(5) - 2, from + 32, Cells(5) + 2, CHALK);
        else
            paint(Cells(5) - 2, from, Cells(5) + 2, from + 32, CHALK);
    }
}

namespace
{

constexpr Material TARGET = {{206, 196, 164}, Grain::Plain};
constexpr Material RED_PAINT = {{186, 60, 46}, Grain::Plain};

// Somebody who holds still, with a ring where the heart is.
void AddTarget(BlockModel& model, Cell cell)
{
    // The board is thin along x and has its ring on the +x side. Whoever shoots at it has to stand
    // at a greater x, as behind the sandbags of DesignRange.
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    model.AddBox({x - 2, y - 12, GROUND_TOP}, {x + 2, y + 12, GROUND_TOP + 3}, Look::WOOD);
    model.AddBox({x - 2, y - 9, GROUND_TOP + 3}, {x + 1, y + 9, GROUND_TOP + 38}, TARGET);
    model.AddBox({x - 2, y - 5, GROUND_TOP + 38}, {x + 1, y + 5, GROUND_TOP + 52}, TARGET);
    model.AddBox({x + 1, y - 4, GROUND_TOP + 22}, {x + 2, y + 4, GROUND_TOP + 31}, RED_PAINT);
}

// Fronts on all sides with a gap to walk in by, and nothing above.
BlockModel DesignMockHouse(uint32_t seed)
{
    static constexpr Colour PAINTS[] = {{160, 96, 74}, {106, 126, 136}, {190, 176, 138}, {126, 138, 104}};
    BlockModel model;
    Dice dice(seed + 60);
    AddYard(model);
    const Colour& paint = PAINTS[seed % 4];
    const float near = Cells(1) + 10;
    const float far = Cells(9) - 8;
    // The way in is at cells 4 and 5, or 5 and 6 for an odd seed. Cell 5 is open in both, and
    // before it, at (5, 0), the civilian has his point.
    const float gap = Cells(4 + static_cast<int>(seed % 2));
    model.AddBox({near, near, Levels(1)}, {far, far, GROUND_TOP}, PLYWOOD);
    for (const bool towardsX : {true, false})
    {
        constexpr float HIGH = 78;
        constexpr float LOW = 44; // in front, so that one sees who is inside
        // Boards reach back from the plane, so near + BOARD makes them begin at near, just where
        // the plywood floor does.
        AddFront(model, towardsX, near + BOARD, near, gap, HIGH, paint);
        AddFront(model, towardsX, near + BOARD, gap + 64, far, HIGH, paint);
        AddFront(model, towardsX, far, near, gap, LOW, paint);
        AddFront(model, towardsX, far, gap + 64, far, LOW, paint);
    }
    // The dice are rolled in this order. Another roll put in before these would change the house
    // that belongs to a seed.
    AddTarget(model, {2 + dice.Roll(2), 6});
    if (dice.Chance(0.6f))
        AddTyres(model, {7, 2}, 3);
    AddSandbags(model, {3, 2}, true);
    AddPoint(model, 4, 4, GROUND, POINT_BROOD);
    AddPoint(model, 6, 6, GROUND, POINT_BROOD);
    AddPoint(model, 5, 0, GROUND, POINT_CIVILIAN);
    return model;
}

BlockModel DesignContainers(uint32_t seed)
{
    static constexpr Colour PAINTS[] = {{150, 74, 52}, {62, 100, 118}, {158, 130, 66}, {88, 110, 84}};
    BlockModel model;
    AddYard(model);
    // With four containers and four paints, adding i to the seed gives each a paint of its own.
    // Seed 1 takes 1, 2, 3 and 0.
    const auto paint = [seed](uint32_t i) { return PAINTS[(seed + i) % 4]; };
    AddContainer(model, {1, 1}, true, paint(0));
    AddContainer(model, {1, 1}, true, paint(1), GROUND_TOP + 62);
    AddContainer(model, {7, 2}, false, paint(2));
    AddContainer(model, {1, 6}, true, paint(3));
    AddDrums(model, {8, 8});
    AddStreetLamp(model, {5, 4}, 1, 0);
    AddPoint(model, 2, 4, GROUND, POINT_BROOD);
    AddPoint(model, 6, 8, GROUND, POINT_BROOD);
    AddPoint(model, 9, 0, GROUND, POINT_BROOD);
    AddPoint(model, 0, 9, GROUND, POINT_CIVILIAN);
    return model;
}

// A range: targets in a row, sandbags to lie behind.
BlockModel DesignRange(uint32_t seed)
{
    BlockModel model;
    AddYard(model);
    for (int lane = 0; lane < 4; lane++)
    {
        // Lines run at cells 1, 3, 5 and 7, each along the low edge of the cell where its target
        // stands.
        const float y = Cells(1 + 2 * lane);
        model.AddBox({Cells(1), y - 2, Levels(1)}, {Cells(9), y + 1, GROUND_TOP}, CHALK);
        AddTarget(model, {1, 1 + 2 * lane});
    }
    AddSandbags(model, {7, 1}, false);
    AddSandbags(model, {7, 5}, false);
    if (seed % 2 == 0)
        AddTyres(model, {4, 8}, 4);
    else
        AddDrums(model, {4, 8});
    AddStreetLamp(model, {0, 0}, 1, 0);
    AddPoint(model, 4, 2, GROUND, POINT_BROOD);
    AddPoint(model, 3, 6, GROUND, POINT_BROOD);
    AddPoint(model, 9, 9, GROUND, POINT_CIVILIAN);
    return model;
}

enum class Prop : uint8_t
{
    None,
    Barricade,
    Wreck,
    Targets,
};

// The road is only painted on.
BlockModel DesignMockStreet(int sides, Prop prop, uint32_t seed)
{
    BlockModel model;
    Dice dice(seed);
    AddYard(model);
    AddPaintedRoad(model, sides);
    const bool alongX = sides == ROAD_X;
    // Places are given for a road along y and swapped for one along x. A crossing counts as along
    // y.
    const auto at = [alongX](int x, int y) { return alongX ? Cell{y, x} : Cell{x, y}; };
    // The road covers cells 2 to 7, so lamps at 1 and 8 stand beside it. On a crossing the same
    // places would lie in the other road.
    if (sides != (ROAD_X | ROAD_Y))
    {
        AddStreetLamp(model, at(1, 2), alongX ? 0 : 1, alongX ? 1 : 0);
        AddStreetLamp(model, at(8, 7), alongX ? 0 : -1, alongX ? -1 : 0);
    }
    switch (prop)
    {
    case Prop::Barricade:
        AddSandbags(model, at(2, 4), !alongX);
        AddTyres(model, at(6, 5), 3);
        break;
    case Prop::Wreck:
        AddCar(model, at(3, 3), alongX ? ROAD_LEFT : ROAD_UP);
        AddDrums(model, at(9, 5));
        break;
    case Prop::Targets:
        AddTarget(model, at(3, 3));
        AddTarget(model, at(6, 6));
        break;
    default:
        break;
    }
    // The bare street along y is the one case without these points. DesignTrainingEntry uses it
    // and sets the squad's point there.
    if (sides != ROAD_Y || prop != Prop::None)
    {
        const Cell first = at(4, 1);
        const Cell second = at(5, 8);
        AddPoint(model, first.x, first.y, GROUND, POINT_BROOD);
        AddPoint(model, second.x, second.y, GROUND, POINT_BROOD);
    }
    return model;
}

BlockModel DesignTrainingEntry()
{
    BlockModel model = DesignMockStreet(ROAD_Y, Prop::None, 1);
    AddPoint(model, 3, 5, GROUND, POINT_SQUAD);
    return model;
}

// Concrete with wire on it, on the side of the slot that looks at the yard; beyond there is only grass.
void AddFence(BlockModel& model, bool towardsX, bool isFarSide, float from, float to)
{
    // On the far side the yard lies towards the low edge of this slot, so the fence stands at 42
    // units, and otherwise at 266.
    const float plane = Cells(isFarSide ? 1 : 8) + 10;
    const auto place = [&](float start, float end, float low, float high, float back, float front,
                           const Material& material, Body body = Body::Solid)
    {
        if (towardsX)
            model.AddBox({plane + back, start, low}, {plane + front, end, high}, material, body);
        else
            model.AddBox({start, plane + back, low}, {end, plane + front, high}, material, body);
    };
    // The concrete reaches two cells from the fence towards the yard, from 42 to -22 or from 266
    // to 330. That is past the edge of the slot at 0 or 320, so no grass shows on that side.
    place(from, to, Levels(1), GROUND_TOP, isFarSide ? -Cells(2) : 0, isFarSide ? 0 : Cells(2), YARD);
    place(from, to, GROUND_TOP, GROUND_TOP + 62, 0, 10, {{126, 128, 122}, Grain::Panels});
    // Posts stand every 64 units, counted from the edge of the slot and not from where the piece
    // begins. One at the very end is left out, as it would be the first post of the next slot.
    for (int i = 0; i < 5; i++)
        if (const float post = Cells(2 * i); post >= from && post < to)
            place(post, post + 8, GROUND_TOP, GROUND_TOP + 84, -2, 12, Look::CONCRETE);
    for (const float wire : {68.0f, 74.0f, 80.0f})
        place(from, to, GROUND_TOP + wire, GROUND_TOP + wire + 1.5f, 4, 6, Look::METAL, Body::Loose);
}

BlockModel DesignFence(bool towardsX, bool isFarSide, bool hasGate)
{
    BlockModel model;
    AddGround(model, Look::GRASS);
    AddFence(model, towardsX, isFarSide, 0, Cells(BlockModel::SIZE));
    if (!hasGate)
        return model;
    // Has to be the same plane as in AddFence. The gate is 11 units deep and covers the panels,
    // which are 10, while the posts reach to 12 and still show.
    const float plane = Cells(isFarSide ? 1 : 8) + 10;
    const auto place = [&](float from, float to, float low, float high, const Material& material)
    {
        if (towardsX)
            model.AddBox({plane, from, GROUND_TOP + low}, {plane + 11, to, GROUND_TOP + high}, material);
        else
            model.AddBox({from, plane, GROUND_TOP + low}, {to, plane + 11, GROUND_TOP + high}, material);
    };
    place(Cells(2), Cells(8), 0, 66, {{74, 96, 92}, Grain::Shutter});
    for (int i = 0; i < 6; i++)
        place(Cells(2 + i), Cells(2 + i) + 16, 30, 38, {{206, 166, 48}, Grain::Plain});
    return model;
}

BlockModel DesignFenceCorner(bool isFarX, bool isFarY)
{
    BlockModel model;
    AddGround(model, Look::GRASS);
    const auto add = [&](bool towardsX, bool isFarSide, bool meetsFarSide)
    {
        // Each piece stops at the other fence. It runs from 0 to 52, the outer face of a fence at
        // 42 that is 10 thick, or from 266, where the other one begins, to the edge. So the corner
        // closes and nothing runs on past it.
        AddFence(model, towardsX, isFarSide, meetsFarSide ? 0 : Cells(8) + 10,
            meetsFarSide ? Cells(1) + 20 : Cells(BlockModel::SIZE));
    };
    add(true, isFarX, isFarY);
    add(false, isFarY, isFarX);
    return model;
}

BlockModel DesignMeadow(uint32_t seed)
{
    BlockModel model;
    Dice dice(seed);
    AddGround(model, Look::GRASS);
    for (int i = 0; i < 4; i++)
    {
        // The trees get columns 1, 3, 5 and 7, so no two share a cell, however the dice fall.
        const int x = 1 + 2 * i;
        const int y = 1 + dice.Roll(8);
        AddTree(model, {x, y}, dice.Chance(0.6f));
    }
    return model;
}

} // namespace

SlotDesign DesignTrainingGround(char letter)
{
    const auto streets = [](int sides)
    {
        SlotDesign design;
        for (const Prop prop : {Prop::Barricade, Prop::Wreck, Prop::Targets})
            design.buildings.push_back(DesignMockStreet(sides, prop, 3));
        return design;
    };
    switch (letter)
    {
    case 'M':
        return {{DesignMockHouse(0), DesignMockHouse(1), DesignMockHouse(2), DesignMockHouse(3)}, {}};
    case 'R':
        return {{DesignRange(0), DesignRange(1)}, {}};
    case 'B':
        return {{DesignContainers(0), DesignContainers(1)}, {}};
    case '-':
        return streets(ROAD_X);
    case '|':
        return streets(ROAD_Y);
    case 'X':
        return {{DesignMockStreet(ROAD_X | ROAD_Y, Prop::Targets, 5)}, {}};
    case 'T':
        return {{DesignTrainingEntry()}, {}};
    // In each pair of fence letters the second is the one on the far side of the yard, towards +x
    // or +y. The letters 'u', 'n', 'w' and 'e' are the same four sides with a gate.
    case '^':
    case 'v':
        return {{DesignFence(false, letter == 'v', false)}, {}};
    case '<':
    case '>':
        return {{DesignFence(true, letter == '>', false)}, {}};
    case 'u':
    case 'n':
        return {{DesignFence(false, letter == 'n', true)}, {}};
    case 'w':
    case 'e':
        return {{DesignFence(true, letter == 'e', true)}, {}};
    case '[':
    case ']':
        return {{DesignFenceCorner(letter == ']', letter == ']')}, {}};
    case 'm':
        return {{DesignMeadow(0), DesignMeadow(1)}, {}};
    default:
        return {};
    }
}
