/*
 * Builds the special slots of the city: squares, a stadium, ruins, yards, halls and a railway. A
 * Design function starts a model, lays the ground, sets walls and buildings on it, and ends with
 * lights and the points where brood, companions and civilians may appear. Where sides is given, a
 * set bit means that the slot is joined to its neighbour there. Left and up are the back, where
 * walls may be high; right and down are kept low so that the inside can be seen. Edge lets one
 * piece of code serve all four sides.
 */
#include "places/StreetSights.h"

#include "HouseParts.h"

#include <algorithm>

namespace
{

constexpr Material PAVING = {{128, 122, 112}, Grain::Slabs};
constexpr Material PAVING_RIM = {{98, 94, 92}, Grain::Cobbles};
constexpr Material SANDSTONE = {{156, 142, 114}, Grain::Concrete};
constexpr Material TOWER = {{128, 78, 62}, Grain::Plaster}; // fine joints would blur
constexpr Material BRICKS = {{118, 74, 62}, Grain::Bricks};
constexpr Material OLD_BRICKS = {{104, 84, 74}, Grain::Bricks};
constexpr Material SLATE = {{66, 74, 88}, Grain::Tiles};
constexpr Material BOARDS = {{138, 112, 76}, Grain::Planks};
constexpr Material YELLOW = {{206, 160, 48}, Grain::Plain};
constexpr Material RED = {{172, 62, 50}, Grain::Plain};
constexpr Material WHITE = {{186, 188, 182}, Grain::Plain};
constexpr float END = Cells(BlockModel::SIZE);

// Along the edges of a slot: `along` runs over the edge, `deep` counts inwards from it.
struct Edge
{
    // A reference: an Edge must not outlive the model it was made for.
    BlockModel& model;
    RoadSide side;

    void Add(float from, float to, float shallow, float deep, float low, float high, const Material& material,
        Body body = Body::Solid) const
    {
        Place a = {from, shallow, low};
        Place b = {to, deep, high};
        // The box is first laid out as for ROAD_UP, with y counting inwards. The far sides are
        // mirrored, and deep and shallow change places so that a remains the lower corner. With an
        // END of 320, depths 20 to 26 become 294 to 300.
        if (side == ROAD_RIGHT || side == ROAD_DOWN)
        {
            a.y = END - deep;
            b.y = END - shallow;
        }
        // Left and right edges run along y, so the axes are swapped after the mirroring.
        // ROAD_RIGHT with 0 to 128 and depths 20 to 26 thus ends as x 294 to 300 and y 0 to 128.
        if ((side & ROAD_X) != 0)
        {
            std::swap(a.x, a.y);
            std::swap(b.x, b.y);
        }
        model.AddBox(a, b, material, body);
    }
    // With a way through the middle, two cells wide.
    void AddBroken(float shallow, float deep, float low, float high, const Material& material) const
    {
        Add(0, Cells(4), shallow, deep, low, high, material);
        Add(Cells(6), END, shallow, deep, low, high, material);
    }
};
// The order counts in DesignBombedHouse: its walls roll dice as they come, so another order would
// give other ruins for the same seed.
constexpr RoadSide EDGES[] = {ROAD_LEFT, ROAD_UP, ROAD_RIGHT, ROAD_DOWN};

// All three are cells on the ground, and nothing but their order tells them apart. The second one
// becomes the companion point.
void AddPoints(BlockModel& model, Cell brood, Cell object, Cell civilian)
{
    AddPoint(model, brood.x, brood.y, GROUND, POINT_BROOD);
    AddPoint(model, object.x, object.y, GROUND, POINT_COMPANION);
    AddPoint(model, civilian.x, civilian.y, GROUND, POINT_CIVILIAN);
}

// The closed umbrella is four columns of 9 units stacked from 28 to 64. Their radius shrinks from
// 6 to 3, and cloth and white take turns.
void AddTable(BlockModel& model, Cell cell, const Material& cloth)
{
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    model.AddColumn(x, y, 12, GROUND_TOP + 14, GROUND_TOP + 17, WHITE);
    AddPole(model, x, y, 2, 66, Look::METAL);
    // The umbrella is closed: an open one would hide who fights below it.
    for (int i = 0; i < 4; i++)
        model.AddColumn(x, y, 6 - static_cast<float>(i), GROUND_TOP + 28 + 9 * static_cast<float>(i),
            GROUND_TOP + 37 + 9 * static_cast<float>(i), i % 2 == 0 ? cloth : WHITE, Body::Loose);
}

void AddClockTower(BlockModel& model)
{
    // A slot has ten cells, so this is its middle and not the middle of a cell. The tiers are
    // squares around it, given by half their width.
    const float middle = Cells(5);
    const auto tier = [&](float half, float low, float high, const Material& material)
    {
        model.AddBox({middle - half, middle - half, GROUND_TOP + low},
            {middle + half, middle + half, GROUND_TOP + high}, material);
    };
    tier(58, 0, 6, SANDSTONE);
    tier(50, 6, 14, SANDSTONE);
    tier(33, 14, 18, SANDSTONE);
    tier(29, 18, 150, TOWER);
    tier(36, 150, 158, SANDSTONE);
    tier(30, 158, 206, SANDSTONE);
    tier(35, 206, 212, SANDSTONE);
    // Five steps of 10 units make the roof: half widths 30, 24, 18, 12 and 6, from 212 up to 262.
    for (int i = 0; i < 5; i++)
        tier(30 - 6 * static_cast<float>(i), 212 + 10 * static_cast<float>(i),
            222 + 10 * static_cast<float>(i), SLATE);
    const Material face = {{246, 226, 168}, Grain::Plain, true};
    for (const bool towardsX : {false, true})
    {
        const auto mark =
            [&](float from, float to, float low, float high, float out, const Material& material)
        {
            // This is the front of the tier between 158 and 206, whose half width is 30. If that
            // tier changes, the clock faces must move with it. They are put on the two sides
            // towards the viewer.
            const float near = middle + 30;
            if (towardsX)
                model.AddBox({near, middle + from, GROUND_TOP + low},
                    {near + out, middle + to, GROUND_TOP + high}, material);
            else
                model.AddBox({middle + from, near, GROUND_TOP + low},
                    {middle + to, near + out, GROUND_TOP + high}, material);
        };
        mark(-20, 20, 162, 202, 2, face);
        // The hands stand out by 3 and the face by 2, or they would be lost in it. Both start near
        // 182, halfway between 162 and 202.
        mark(-1.5f, 1.5f, 182, 198, 3, Look::DARK_METAL);
        mark(0, 12, 180, 183, 3, Look::DARK_METAL);
    }
    // The shaft ends 29 units from the middle, at 189, and cell 6 begins at 192, so the light is
    // in the open and not inside the stone.
    AddLight(model, 6, 6, GROUND + 5, 7, LIGHT_RED | LIGHT_GREEN);
}

void AddFountain(BlockModel& model)
{
    const float middle = Cells(5);
    model.AddColumn(middle, middle, 92, GROUND_TOP, GROUND_TOP + 12, SANDSTONE);
    // The water ends level with the rim and is added after it, so it replaces the stone inside a
    // radius of 82 and leaves a rim of 10.
    model.AddColumn(middle, middle, 82, GROUND_TOP + 6, GROUND_TOP + 12, {{48, 112, 126}, Grain::Water});
    model.AddColumn(middle, middle, 12, GROUND_TOP + 8, GROUND_TOP + 40, SANDSTONE);
    model.AddColumn(middle, middle, 36, GROUND_TOP + 38, GROUND_TOP + 44, SANDSTONE);
    model.AddColumn(middle, middle, 30, GROUND_TOP + 42, GROUND_TOP + 45, {{70, 140, 152}, Grain::Water});
    model.AddColumn(middle, middle, 5, GROUND_TOP + 44, GROUND_TOP + 66, {{150, 190, 196}, Grain::Water});
    AddLight(model, 7, 7, GROUND + 3, 6, LIGHT_BLUE | LIGHT_GREEN);
}

} // namespace

BlockModel DesignSquare(int sides, SquareCentre centre, uint32_t seed)
{
    BlockModel model;
    Dice dice(seed);
    AddGround(model, PAVING);
    for (const RoadSide side : EDGES)
        if ((sides & side) == 0)
            Edge{model, side}.Add(0, END, 0, 32, Levels(1), GROUND_TOP, PAVING_RIM);
    // Bands in the paving meet over the joints of the slots.
    model.AddCells(4, 0, 1, 4, 9, 1, PAVING_RIM);
    model.AddCells(0, 4, 1, 9, 4, 1, PAVING_RIM);
    // The rest of it stays free, and nothing hides it: missions need room.
    switch (centre)
    {
    // The two big sights fill the middle, so they bring their own points and return. Tables and
    // benches go on to the lamp and the points at the end, which therefore have to suit both.
    case SquareCentre::ClockTower:
        AddClockTower(model);
        AddPoints(model, {1, 1}, {8, 8}, {1, 8});
        return model;
    case SquareCentre::Fountain:
        AddFountain(model);
        AddPoints(model, {1, 1}, {8, 8}, {8, 1});
        return model;
    case SquareCentre::Tables:
        for (const Cell cell : {Cell{2, 2}, {8, 2}, {2, 5}, {1, 8}})
            AddTable(model, cell, seed % 2 == 0 ? RED : Material{{60, 108, 120}, Grain::Plain});
        break;
    case SquareCentre::Benches:
        AddPlanter(model, {2, 2});
        AddPlanter(model, {8, 2});
        AddPlanter(model, {2, 7});
        AddBench(model, {4, 2});
        AddBench(model, {1, 5});
        break;
    }
    AddStreetLamp(model, {5, 1}, -1, 0);
    AddPoints(model, {9, 5}, {3, 9}, {8, 4});
    return model;
}

BlockModel DesignStadium(int sides)
{
    BlockModel model;
    AddGround(model, RUNNING_TRACK);
    // The slot is one quarter of the stadium, and its place follows from where it is joined: a
    // quarter joined on its right is a left one. Field and stands are derived from these two
    // flags.
    const bool isLeft = (sides & ROAD_RIGHT) != 0;
    const bool isUpper = (sides & ROAD_DOWN) != 0;
    // Grass with lines, up to where the quarters meet.
    const float x1 = isLeft ? Cells(5) : 0;
    const float x2 = isLeft ? END : Cells(5);
    const float y1 = isUpper ? Cells(5) : 0;
    const float y2 = isUpper ? END : Cells(5);
    model.AddBox({x1, y1, Levels(1)}, {x2, y2, GROUND_TOP}, WHITE);
    // The lines are what the grass leaves of the white box: 4 units at the outer edges. At the
    // joint between left and right the left quarter alone leaves 2, so the middle line is not
    // doubled. A left quarter has grass from 164 to 318. Between upper and lower quarters there is
    // no line.
    model.AddBox({x1 + (isLeft ? 4 : 0), y1 + (isUpper ? 4 : 0), Levels(1)},
        {x2 - (isLeft ? 2 : 4), y2 - (isUpper ? 0 : 4), GROUND_TOP}, Look::GRASS);
    // Stands rise at the back, where they hide nothing; the front has a fence only.
    for (const RoadSide side : EDGES)
    {
        if ((sides & side) != 0)
            continue;
        const Edge edge{model, side};
        const bool isBack = side == ROAD_LEFT || side == ROAD_UP;
        if (!isBack)
        {
            // Up to the stands, if there are any on its way.
            const bool meetsStands = (sides & (side == ROAD_DOWN ? ROAD_LEFT : ROAD_UP)) == 0;
            if (!meetsStands)
                edge.Add(0, Cells(4), 20, 26, GROUND_TOP, GROUND_TOP + 20, WHITE);
            edge.Add(Cells(6), END, 20, 26, GROUND_TOP, GROUND_TOP + 20, WHITE);
            continue;
        }
        for (int row = 0; row < 4; row++)
        {
            // The rows all start at the edge and get shorter as they rise: 112 deep and 16 high,
            // then 84 and 32, up to 28 and 64. The seats lie at 92 to 104 in the first row, on the
            // strip that the second leaves free.
            const float deep = 28 * static_cast<float>(4 - row);
            const float high = GROUND_TOP + 16 * static_cast<float>(row + 1);
            edge.AddBroken(0, deep, GROUND_TOP, high, Look::CONCRETE);
            edge.AddBroken(deep - 20, deep - 8, high, high + 5, row % 2 == 0 ? RED : WHITE);
        }
    }
    // One mast for the whole stadium: just the quarter at the back corner passes both tests.
    if (isLeft && isUpper)
    {
        model.AddBox({12, 12, GROUND_TOP + 60}, {18, 18, GROUND_TOP + 190}, Look::METAL);
        model.AddBox({0, 6, GROUND_TOP + 170}, {44, 14, GROUND_TOP + 196}, Look::LAMP);
    }
    AddLight(model, isLeft ? 7 : 2, isUpper ? 7 : 2, GROUND + 5, 7, LIGHT_RED | LIGHT_GREEN | LIGHT_BLUE);
    AddPoints(model, {isLeft ? 8 : 1, isUpper ? 8 : 1}, {isLeft ? 6 : 3, isUpper ? 8 : 1},
        {isLeft ? 8 : 1, isUpper ? 6 : 3});
    return model;
}

BlockModel DesignBombedHouse(int sides, uint32_t seed)
{
    BlockModel model;
    Dice dice(seed + 40);
    AddGround(model, {{96, 88, 80}, Grain::Tiles});
    model.AddCells(0, 0, 1, 9, 9, 1, {{96, 88, 80}, Grain::Tiles});
    model.AddBox({Cells(5), Cells(1), Levels(1)}, {Cells(9), Cells(5), GROUND_TOP}, Look::FLOOR);
    // What is left of the walls: high at the back, to the knees in front, so that all rooms are seen.
    const auto wall = [&](const Edge& edge, float from, float to, float depth, float most)
    {
        // A wall is made of pieces one cell long, and each takes a roll for its height. Above 40,
        // most chooses the tall kind, 24, 48, 72 or 96; otherwise a piece is 8 or 16. It picks the
        // kind and does not cut anything off.
        for (float at = from; at < to; at += 32)
        {
            const float height = most > 40 ? 24 * static_cast<float>(1 + dice.Roll(4))
                                           : 8 + 8 * static_cast<float>(dice.Roll(2));
            edge.Add(
                at, std::min(at + 32, to), depth, depth + 10, GROUND_TOP, GROUND_TOP + height, OLD_BRICKS);
        }
    };
    for (const RoadSide side : EDGES)
    {
        const Edge edge{model, side};
        const bool isBack = side == ROAD_LEFT || side == ROAD_UP;
        if ((sides & side) != 0 && !isBack)
            continue; // the neighbour has that wall
        // A joined back side gets a low wall, while the neighbour leaves out its front wall there.
        // So two joined slots have one wall between them, and it never hides the room behind.
        const float most = isBack && (sides & side) == 0 ? 96.0f : 20.0f;
        wall(edge, 0, Cells(4), 0, most);
        wall(edge, Cells(6), END, 0, most);
    }
    // Between the rooms, with a gap.
    wall({model, ROAD_UP}, Cells(1), Cells(4), Cells(5), 20);
    // With ROAD_LEFT the depth counts along x: this wall stands at x = Cells(5) and runs from row
    // 6 to row 8. The one before lies at y = Cells(5), and the open cells between them are the way
    // through.
    wall({model, ROAD_LEFT}, Cells(6), Cells(9), Cells(5), 20);
    // The walls have used the dice before, and how often depends on sides. The same seed may
    // therefore scatter the rubble differently in another part of the house.
    for (int i = 0; i < 5; i++)
    {
        const float x = Cells(1 + dice.Roll(7)) + 6;
        const float y = Cells(1 + dice.Roll(7)) + 6;
        model.AddBox({x, y, GROUND_TOP}, {x + 16, y + 12, GROUND_TOP + 6}, OLD_BRICKS, Body::Loose);
    }
    model.AddBox(
        {Cells(1) + 4, Cells(2), GROUND_TOP}, {Cells(1) + 28, Cells(4), GROUND_TOP + 15}, Look::WOOD);
    // Even seeds get the nest with its green light, odd ones a locker. The points below are the
    // same for both, so they must be free in either case.
    if (seed % 2 == 0)
    {
        AddEggShell(model, {7, 7}, true);
        AddEggShell(model, {8, 6}, false);
        AddLight(model, 7, 7, GROUND + 3, 6, LIGHT_GREEN);
    }
    else
    {
        AddLocker(model, {7, 1});
    }
    AddPoints(model, {4, 7}, {3, 3}, {7, 3});
    return model;
}

BlockModel DesignBackYard(int sides, uint32_t seed)
{
    BlockModel model;
    AddGround(model, seed % 2 == 0 ? Look::GRASS : Look::COBBLES);
    model.AddCells(4, 0, 1, 5, 9, 1, Look::PAVEMENT);
    model.AddCells(0, 4, 1, 9, 5, 1, Look::PAVEMENT);
    for (const RoadSide side : EDGES)
    {
        const Edge edge{model, side};
        const bool isBack = side == ROAD_LEFT || side == ROAD_UP;
        if ((sides & side) != 0 && !isBack)
            continue;
        // An outer back wall is 40 high, a joined one and an outer front 16. Joined front sides
        // are left to the neighbour, as in the bombed house, so no wall is built twice.
        const float height = isBack && (sides & side) == 0 ? 40.0f : 16.0f;
        edge.AddBroken(0, 10, GROUND_TOP, GROUND_TOP + height, BRICKS);
        // The coping starts 1 unit outside the slot and ends 2 beyond the bricks. It follows the
        // broken wall, so the way through stays open above as well.
        edge.AddBroken(-1, 12, GROUND_TOP + height, GROUND_TOP + height + 4, Look::KERB);
    }
    // A shed, and washing on a line.
    model.AddBox({Cells(1), Cells(1), GROUND_TOP}, {Cells(3), Cells(3), GROUND_TOP + 44}, BOARDS);
    model.AddBox({Cells(1) - 4, Cells(1) - 4, GROUND_TOP + 44}, {Cells(3) + 6, Cells(3) + 6, GROUND_TOP + 50},
        Look::RUST);
    // The door reaches 1 unit out of the shed on its right side; flush with the boards it would
    // depend on the order alone.
    model.AddBox({Cells(3) - 2, Cells(1) + 18, GROUND_TOP}, {Cells(3) + 1, Cells(2) + 10, GROUND_TOP + 36},
        Look::DARK_METAL);
    for (const float x : {Cells(6) + 8.0f, Cells(9) + 8.0f})
        model.AddBox({x, Cells(2), GROUND_TOP}, {x + 4, Cells(2) + 4, GROUND_TOP + 52}, Look::WOOD);
    model.AddBox({Cells(6) + 8, Cells(2) + 1, GROUND_TOP + 49},
        {Cells(9) + 10, Cells(2) + 2, GROUND_TOP + 50}, WHITE, Body::Loose);
    const Material cloths[] = {WHITE, RED, {{74, 108, 136}, Grain::Plain}};
    for (int i = 0; i < 3; i++)
    {
        // The cloths are 18 wide and 26 apart, from 212 to 282, and so hang between the posts at
        // 200 and 296. A fourth would run into the second post.
        const float x = Cells(6) + 20 + 26 * static_cast<float>(i);
        model.AddBox(
            {x, Cells(2), GROUND_TOP + 28}, {x + 18, Cells(2) + 3, GROUND_TOP + 50}, cloths[i], Body::Loose);
    }
    // The same test chose the ground above: on grass there are beds and a tree, on cobbles a
    // stall, a bin and a locker. Both tests have to change together.
    if (seed % 2 == 0)
    {
        for (int i = 0; i < 3; i++)
            model.AddBox({Cells(6) + 8, Cells(6) + 12 + 32 * static_cast<float>(i), GROUND_TOP - 2},
                {Cells(9) + 4, Cells(6) + 30 + 32 * static_cast<float>(i), GROUND_TOP + 6}, Look::LEAVES,
                Body::Loose);
        AddTree(model, {2, 7}, true);
    }
    else
    {
        Dice dice(seed);
        AddStall(model, {7, 7}, dice);
        AddBin(model, {1, 7});
        AddLocker(model, {1, 8});
    }
    AddLight(model, 3, 2, GROUND + 3, 5, LIGHT_RED | LIGHT_GREEN);
    AddPoints(model, {7, 3}, {8, 5}, {3, 8});
    return model;
}

BlockModel DesignBuildingSite(bool hasCrane)
{
    BlockModel model;
    AddGround(model, Look::GRAVEL);
    model.AddCells(1, 1, 1, 8, 8, 1, Look::CONCRETE);
    // The level on which one stands upstairs. The slab itself fills the level below, DECK - 1, and
    // the columns end at its underside.
    constexpr int DECK = GROUND + STOREY;
    // A floor on columns over the back, without walls.
    model.AddCells(1, 1, DECK - 1, 7, 5, DECK - 1, Look::CONCRETE);
    for (const int x : {1, 4, 7})
        for (const int y : {1, 5})
        {
            model.AddBox({Cells(x) + 8, Cells(y) + 8, GROUND_TOP},
                {Cells(x) + 24, Cells(y) + 24, Levels(DECK - 1)}, Look::CONCRETE);
            // The columns at the back go on as bare bars above the deck, 40 units high. The front
            // row has none, so nothing stands before those who fight up there.
            if (y == 1)
                for (const float bar : {10.0f, 20.0f})
                    model.AddBox({Cells(x) + bar, Cells(y) + 14, Levels(DECK)},
                        {Cells(x) + bar + 2, Cells(y) + 16, Levels(DECK) + 40}, Look::RUST);
        }
    // The stairs start in row 9, in front of the deck, whose last row is 5. Moving the deck or
    // changing its height means moving them too.
    AddStairs(model, 3, 9, GROUND, BOARDS);
    // Scaffolding along the side.
    for (const int y : {1, 3, 5})
        model.AddBox({Cells(8) + 4, Cells(y) + 14, GROUND_TOP},
            {Cells(8) + 7, Cells(y) + 17, Levels(DECK) + 44}, Look::METAL, Body::Loose);
    for (const float z : {Levels(DECK) + 16, Levels(DECK) + 40})
        model.AddBox({Cells(8) + 4, Cells(1), z}, {Cells(8) + 6, Cells(6), z + 2}, YELLOW, Body::Loose);
    model.AddBox(
        {Cells(5), Cells(2), Levels(DECK)}, {Cells(6) + 20, Cells(2) + 26, Levels(DECK) + 16}, BRICKS);
    // Material.
    model.AddBox({Cells(6), Cells(7), GROUND_TOP}, {Cells(7) + 20, Cells(7) + 28, GROUND_TOP + 18}, BRICKS);
    for (int i = 0; i < 3; i++)
        model.AddBox({Cells(7) + 4, Cells(9) + 2 + 9 * static_cast<float>(i), GROUND_TOP},
            {Cells(10) - 4, Cells(9) + 9 + 9 * static_cast<float>(i), GROUND_TOP + 8}, BOARDS);
    if (hasCrane)
    {
        const float x = Cells(9) + 4;
        const float y = Cells(1);
        model.AddBox({x - 6, y - 6, GROUND_TOP}, {x + 22, y + 22, GROUND_TOP + 12}, Look::CONCRETE);
        // Four legs of 3 units make a mast 16 wide, which is also the width of the ties in the
        // next loop. Those begin on the foot at 12 and follow every 16 units; the last one lies at
        // 236, below the jib.
        for (const float dx : {0.0f, 13.0f})
            for (const float dy : {0.0f, 13.0f})
                model.AddBox(
                    {x + dx, y + dy, GROUND_TOP}, {x + dx + 3, y + dy + 3, GROUND_TOP + 250}, YELLOW);
        for (float z = GROUND_TOP + 12; z < GROUND_TOP + 250; z += 16)
            model.AddBox({x, y, z}, {x + 16, y + 16, z + 2}, YELLOW);
        model.AddBox({4, y + 4, GROUND_TOP + 250}, {END, y + 12, GROUND_TOP + 258}, YELLOW, Body::Loose);
        model.AddBox({x - 4, y - 2, GROUND_TOP + 230}, {x + 20, y + 20, GROUND_TOP + 250}, Look::GLASS);
        // The rope hangs from the underside of the jib at 250 down to 150, where the load begins.
        // Both are centred on x = 41, so they have to be moved together.
        model.AddBox(
            {40, y + 7, GROUND_TOP + 150}, {42, y + 9, GROUND_TOP + 250}, Look::DARK_METAL, Body::Loose);
        model.AddBox({30, y + 2, GROUND_TOP + 136}, {52, y + 14, GROUND_TOP + 150}, BOARDS, Body::Loose);
    }
    AddStreetLamp(model, {0, 9}, 1, 0);
    AddPoints(model, {8, 8}, {5, 7}, {0, 5});
    AddPoint(model, 2, 3, DECK, POINT_BROOD);
    return model;
}

BlockModel DesignMarketHall(uint32_t seed)
{
    BlockModel model;
    Dice dice(seed);
    AddGround(model, Look::PAVEMENT);
    model.AddCells(1, 1, 1, 8, 8, 1, {{150, 140, 120}, Grain::Tiles});
    // Arcades at the back, a sill in front.
    for (const bool towardsX : {false, true})
        for (int i = 0; i < 4; i++)
        {
            // Four arches of two cells each start at cells 1, 3, 5 and 7 and so fill the wall up
            // to cell 9. The loop runs once for the left wall and once for the upper one; they
            // share the corner.
            const float at = Cells(1 + 2 * i);
            const auto add = [&](float from, float to, float low, float high, const Material& material)
            {
                if (towardsX)
                    model.AddBox({Cells(1), from, low}, {Cells(1) + 14, to, high}, material);
                else
                    model.AddBox({from, Cells(1), low}, {to, Cells(1) + 14, high}, material);
            };
            add(at, at + 64, GROUND_TOP, GROUND_TOP + 96, SANDSTONE);
            // The panes are as deep as the stone and must come after it, or the wall would cover
            // them.
            add(at + 12, at + 52, GROUND_TOP + 20, GROUND_TOP + 70,
                i % 2 == 0 ? Look::LIT_GLASS : Look::GLASS);
            add(at, at + 64, GROUND_TOP + 96, GROUND_TOP + 102, RED);
        }
    // Each piece is three cells long, from 1 to 4 and from 6 to 9. The two cells between are the
    // entrance, in the front as well as on the right.
    for (const float from : {Cells(1), Cells(6)})
    {
        model.AddBox({from, Cells(9) - 10, GROUND_TOP}, {from + 96, Cells(9), GROUND_TOP + 14}, SANDSTONE);
        model.AddBox({Cells(9) - 10, from, GROUND_TOP}, {Cells(9), from + 96, GROUND_TOP + 14}, SANDSTONE);
    }
    // Iron posts carry what the glass roof has left.
    for (const float x : {Cells(3) + 14, Cells(7) - 4})
    {
        for (const float y : {Cells(3) + 14, Cells(9) - 8})
            model.AddBox({x, y, GROUND_TOP}, {x + 4, y + 4, GROUND_TOP + 100}, Look::DARK_METAL);
        // The beams start at 97 and the posts end at 100, so they overlap and no gap can be seen.
        // They are as wide as the posts and run over the whole depth of the hall.
        model.AddBox({x, Cells(1), GROUND_TOP + 97}, {x + 4, Cells(9), GROUND_TOP + 101}, Look::DARK_METAL,
            Body::Loose);
    }
    for (const Cell cell : {Cell{3, 3}, {5, 2}, {3, 6}, {7, 4}})
        AddStall(model, cell, dice);
    AddLight(model, 4, 4, GROUND + 4, 7, LIGHT_RED | LIGHT_GREEN);
    AddPoints(model, {5, 7}, {7, 7}, {5, 5});
    return model;
}

BlockModel DesignChurch()
{
    BlockModel model;
    AddGround(model, Look::GRASS);
    model.AddCells(0, 8, 1, 9, 9, 1, Look::COBBLES);
    model.AddCells(1, 1, 1, 8, 7, 1, {{132, 126, 116}, Grain::Tiles});
    const Material stone = {{132, 128, 118}, Grain::Bricks};
    const float roof = GROUND_TOP + 110;
    // The nave has burnt out: its back wall and the tower stand, the front is a sill.
    model.AddBox({Cells(1), Cells(1), GROUND_TOP}, {Cells(9), Cells(1) + 14, roof}, stone);
    for (int i = 0; i < 3; i++)
    {
        // The windows start at 112, 176 and 240. The first begins just where the tower ends, so a
        // wider tower would cover it.
        const float x = Cells(4 + 2 * i) - 16;
        model.AddBox(
            {x, Cells(1) + 8, GROUND_TOP + 26}, {x + 26, Cells(1) + 15, GROUND_TOP + 92}, Look::LIT_GLASS);
        // The wall is 14 thick, the glass comes out to 15 and this bar to 16. One unit of
        // difference keeps each of them visible on the one behind.
        model.AddBox(
            {x + 11, Cells(1) + 8, GROUND_TOP + 26}, {x + 14, Cells(1) + 16, GROUND_TOP + 92}, stone);
        model.AddBox({x - 12, Cells(1), GROUND_TOP}, {x - 4, Cells(1) + 22, roof - 20}, stone); // buttress
    }
    // Two pieces of two cells leave cells 5 and 6 open as the door, in line with the civilian
    // point at (5, 9).
    for (const float from : {Cells(3), Cells(7)})
        model.AddBox({from, Cells(8) - 10, GROUND_TOP}, {from + 64, Cells(8), GROUND_TOP + 15}, stone);
    model.AddBox({Cells(9) - 10, Cells(1), GROUND_TOP}, {Cells(9), Cells(8), GROUND_TOP + 15}, stone);
    // The tower.
    const auto tier = [&](float inset, float low, float high, const Material& material)
    {
        // The inset moves all four sides of a square 80 units wide; a negative one makes a ledge
        // that juts out. The roof goes up to an inset of 32, which leaves 16 units at the top, 288
        // above the ground.
        model.AddBox({Cells(1) + inset, Cells(1) + inset, GROUND_TOP + low},
            {Cells(3) + 16 - inset, Cells(3) + 16 - inset, GROUND_TOP + high}, material);
    };
    tier(0, 0, 190, stone);
    tier(-4, 100, 106, SANDSTONE);
    tier(-4, 190, 198, SANDSTONE);
    for (int i = 0; i < 9; i++)
        tier(4 * static_cast<float>(i), 198 + 10 * static_cast<float>(i), 208 + 10 * static_cast<float>(i),
            SLATE);
    const float face = Cells(3) + 16;
    model.AddBox({face - 2, Cells(2), GROUND_TOP + 130}, {face + 1, Cells(2) + 26, GROUND_TOP + 176},
        Look::DARK_METAL);
    model.AddBox({Cells(2), face - 2, GROUND_TOP + 130}, {Cells(2) + 26, face + 1, GROUND_TOP + 176},
        Look::DARK_METAL);
    // Pews and the altar.
    for (const int x : {4, 6})
        for (const int y : {3, 6})
            model.AddBox({Cells(x), Cells(y), GROUND_TOP}, {Cells(x) + 10, Cells(y) + 58, GROUND_TOP + 15},
                Look::WOOD);
    model.AddBox(
        {Cells(8), Cells(4), GROUND_TOP}, {Cells(8) + 18, Cells(5) + 20, GROUND_TOP + 22}, SANDSTONE);
    AddLight(model, 7, 4, GROUND + 3, 6, LIGHT_RED | LIGHT_GREEN);
    for (const Cell cell : {Cell{0, 5}, {0, 7}})
        model.AddBox({Cells(cell.x) + 10, Cells(cell.y) + 6, GROUND_TOP},
            {Cells(cell.x) + 14, Cells(cell.y) + 24, GROUND_TOP + 20}, Look::KERB);
    AddPoints(model, {5, 5}, {7, 6}, {5, 9});
    return model;
}

BlockModel DesignFillingStation(bool hasCar)
{
    BlockModel model;
    AddGround(model, Look::ASPHALT);
    model.AddCells(1, 1, 1, 8, 2, 1, Look::PAVEMENT);
    // The kiosk.
    model.AddBox({Cells(1), Cells(1), GROUND_TOP}, {Cells(9), Cells(3), GROUND_TOP + 70}, WHITE);
    // The window begins inside the kiosk and comes out of its front by 1 unit, the bars by 2, so
    // both show on the white wall.
    model.AddBox({Cells(1) + 10, Cells(3) - 6, GROUND_TOP + 10},
        {Cells(9) - 60, Cells(3) + 1, GROUND_TOP + 56}, Look::LIT_GLASS);
    for (int i = 0; i < 6; i++)
        model.AddBox({Cells(1) + 40 + 32 * static_cast<float>(i), Cells(3) - 4, GROUND_TOP + 10},
            {Cells(1) + 43 + 32 * static_cast<float>(i), Cells(3) + 2, GROUND_TOP + 56}, Look::METAL);
    // The roof overhangs by 4, but by 8 at the front, where it covers the window.
    model.AddBox(
        {Cells(1) - 4, Cells(1) - 4, GROUND_TOP + 70}, {Cells(9) + 4, Cells(3) + 8, GROUND_TOP + 84}, RED);
    // Pumps in the open.
    for (const int x : {2, 5, 8})
    {
        const float left = Cells(x) + 4;
        // The kerb is 5 high and two cells long and carries two pumps, which therefore start at 5.
        // Their lamps look to the right, 1 unit out of the housing.
        model.AddBox({left - 8, Cells(5), GROUND_TOP}, {left + 26, Cells(7), GROUND_TOP + 5}, Look::KERB);
        for (const float y : {Cells(5) + 8, Cells(6) + 8})
        {
            model.AddBox({left, y, GROUND_TOP + 5}, {left + 16, y + 14, GROUND_TOP + 36}, RED);
            model.AddBox(
                {left + 14, y + 2, GROUND_TOP + 22}, {left + 17, y + 12, GROUND_TOP + 32}, Look::LAMP);
        }
    }
    // The sign by the road.
    model.AddBox({Cells(9) + 8, Cells(9) + 4, GROUND_TOP}, {Cells(9) + 12, Cells(9) + 8, GROUND_TOP + 130},
        Look::METAL);
    model.AddBox({Cells(8) + 26, Cells(9) + 2, GROUND_TOP + 96},
        {Cells(10) - 4, Cells(9) + 10, GROUND_TOP + 132}, {{240, 120, 70}, Grain::Plain, true});
    // The points are the same with and without the car, so none of them may lie where it stands.
    if (hasCar)
        AddCar(model, {3, 7}, ROAD_RIGHT);
    AddLight(model, 5, 4, GROUND + 4, 7, LIGHT_RED | LIGHT_GREEN | LIGHT_BLUE);
    AddLight(model, 9, 9, GROUND + 5, 5, LIGHT_RED);
    AddPoints(model, {1, 8}, {7, 8}, {4, 4});
    return model;
}

BlockModel DesignRailway(Railway part)
{
    BlockModel model;
    // As on the building site, one stands on DECK and the bridge fills DECK - 1. Rows 2 to 5 carry
    // the railway, so low and high are 64 and 192.
    constexpr int DECK = GROUND + STOREY;
    constexpr int FIRST = 2, LAST = 5; // rows below the rails
    const float low = Cells(FIRST);
    const float high = Cells(LAST + 1);
    // The underpass begins as a finished road along y and gets the bridge laid over it. This
    // replaces the whole model, so it has to come before anything else is added. The other parts
    // get a solid wall of brick from the ground to the bridge.
    if (part == Railway::Underpass)
        model = DesignRoad(ROAD_Y, StreetScene::Plain, 1);
    else
    {
        AddGround(model, Look::COBBLES);
        model.AddBox({0, low, GROUND_TOP}, {END, high, Levels(DECK - 1)}, BRICKS);
        // Bricked-up arches.
        for (int i = 0; i < 2; i++)
        {
            const float x = Cells(1 + 5 * i);
            // Three cuts shape a stepped arch: 96 wide and 44 high, 80 and 52, then 64 and 60.
            // They go 10 units into the front of the wall, so there are bricks behind and no way
            // through.
            for (int step = 0; step < 3; step++)
                model.CutBox({x + 8 * static_cast<float>(step), high - 10, GROUND_TOP},
                    {x + 96 - 8 * static_cast<float>(step), high,
                        GROUND_TOP + 44 + 8 * static_cast<float>(step)});
        }
    }
    model.AddCells(0, FIRST, DECK - 1, 9, LAST, DECK - 1, SANDSTONE);
    // The gravel replaces the inside of the bridge and leaves 10 units of stone at both edges, on
    // which the railings stand.
    model.AddBox({0, low + 10, Levels(DECK - 1)}, {END, high - 10, Levels(DECK)}, Look::GRAVEL);
    // Sleepers and rails are sunk 3 units into the gravel and end level with it, so nobody has to
    // step over them. The rails come second, or the sleepers would cut them.
    for (int i = 0; i < 10; i++)
        model.AddBox(
            {Cells(i) + 10, Cells(3), Levels(DECK) - 3}, {Cells(i) + 20, Cells(5), Levels(DECK)}, Look::WOOD);
    for (const float y : {Cells(3) + 12, Cells(5) - 16})
        model.AddBox({0, y, Levels(DECK) - 3}, {END, y + 3, Levels(DECK)}, Look::METAL);
    // Railings that are open where the stairs come up.
    const bool hasStairs = part == Railway::Stairs;
    const auto rail = [&](float y, float from, float to)
    {
        model.AddBox(
            {from, y, Levels(DECK) + 14}, {to, y + 2, Levels(DECK) + 16}, Look::DARK_METAL, Body::Loose);
        for (float x = from; x < to; x += 32)
            model.AddBox(
                {x, y, Levels(DECK)}, {x + 2, y + 2, Levels(DECK) + 14}, Look::DARK_METAL, Body::Loose);
    };
    rail(low + 2, 0, END);
    // The front railing stops at cell 4 and goes on at cell 5. This gap is one cell wide and must
    // match the stairs, which come up in column 4.
    rail(high - 4, 0, hasStairs ? Cells(4) : END);
    if (hasStairs)
    {
        rail(high - 4, Cells(5), END);
        AddStairs(model, 4, 9, GROUND, SANDSTONE);
    }
    if (part == Railway::Train)
        AddObject(model, 5, 4, DECK - 1, OBJECT_TRAIN);
    // Unlike the train, which is an object placed on the bridge, the wagon is part of the model.
    // It rests on its wheels, whose boxes reach 2 units into the frame, and its door stands out 2
    // units towards the front.
    if (part == Railway::Wagon)
    {
        const float z = Levels(DECK);
        model.AddBox({Cells(1), Cells(3) + 8, z + 6}, {Cells(9), Cells(5) - 8, z + 12}, Look::DARK_METAL);
        model.AddBox({Cells(1) + 4, Cells(3) + 6, z + 12}, {Cells(9) - 4, Cells(5) - 6, z + 50}, Look::RUST);
        model.AddBox({Cells(4), Cells(5) - 8, z + 14}, {Cells(6), Cells(5) - 4, z + 48},
            {{96, 60, 44}, Grain::Planks});
        for (const float x : {Cells(1) + 16, Cells(8) - 16})
            model.AddBox({x, Cells(3) + 10, z}, {x + 32, Cells(5) - 10, z + 8}, Look::DARK_METAL);
    }
    // In the underpass the road runs through rows 8 and 9, so the lamp and the two points on the
    // ground are left out there.
    if (part != Railway::Underpass)
    {
        AddStreetLamp(model, {8, 8}, 0, 1);
        AddPoint(model, 7, 9, GROUND, POINT_COMPANION);
        AddPoint(model, 1, 8, GROUND, POINT_BROOD);
    }
    // Every kind of railway has this point on the bridge. Track and wagon keep to rows 3 and 4, so
    // row 5 is free beside them.
    AddPoint(model, 8, LAST, DECK, POINT_BROOD);
    return model;
}
