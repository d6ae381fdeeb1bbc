/*
 * Builds the indoor slots. Rooms start from a court in the HALL style with painted walls, while
 * gallery, armoury and bedrock use a Cavern directly and so have no mural. Small helpers then add
 * carpets, posts, candles and a seated figure, and the designs finish with objects and points.
 * Carpets and discs are set into the floor, flush with GROUND_TOP, so they form no steps, and
 * where they overlap the later one wins. The armoury alone is laid out across four slots and moves
 * its model to shared coordinates and back.
 */
#include "places/MonasteryDesigns.h"

#include "HouseParts.h"
#include "places/MonasteryParts.h"

// What lies behind the last gate: long halls, gold and dust.

using namespace Lama;

namespace
{

constexpr float END = Cells(BlockModel::SIZE);
// The wall and floor materials are also read by the veil and the armoury, so a change here reaches
// their added walls too.
constexpr CavernStyle HALL = {.floor = {{122, 88, 62}, Grain::Planks},
    .wall = {{150, 118, 84}, Grain::Plaster},
    .top = {{56, 44, 42}, Grain::Earth},
    .liquid = {},
    .isBuilt = true};
constexpr Material CARPET = {{132, 46, 40}, Grain::Plain};
constexpr Material BRASS = {{176, 140, 70}, Grain::Metal};
constexpr Material CANDLE = {{255, 214, 130}, Grain::Plain, true};

// The numbers are explicit because AddObject receives them as kinds; a new entry must not shift
// the others.
enum ObjectOfMonks : uint8_t
{
    OBJECT_FIELD = 2,
    OBJECT_ENGINE = 85,
    OBJECT_MONKS_TOTEM = 124,
};

// Somebody has painted how it was done the last time.
void AddMural(BlockModel& model, RoadSide side)
{
    // SlotEdge takes coordinates along the wall, then height, then depth, so the same numbers
    // serve for any side.
    const SlotEdge edge{model, side};
    const float from = Cells(1);
    const float to = Cells(9);
    edge.Add(from, to, 0, 26, 18, 32, {{104, 46, 38}, Grain::Planks});
    edge.Add(from, to, 26, 30, 18, 32, GOLD);
    edge.Add(from, to, 72, 76, 18, 32, GOLD);
    edge.Add(from, to, 76, 92, 18, 32, MAROON);
    // Eight figures between the gold lines at 30 and 72. Body and head are both centred on
    // Cells(i) + 16, and the robes alternate: blue for odd i, orange for even.
    for (int i = 1; i <= 8; i++)
    {
        const Colour robe = i % 2 == 0 ? Colour{176, 82, 48} : Colour{62, 102, 122};
        edge.Add(Cells(i) + 9, Cells(i) + 23, 34, 54, 18, 32, {robe, Grain::Plain});
        edge.Add(Cells(i) + 12, Cells(i) + 20, 54, 63, 18, 32, {{214, 176, 130}, Grain::Plain});
    }
}

BlockModel MakeHall(const Openings& openings)
{
    return BuildCourt(HALL, openings, AddMural);
}

// Lacquered screens between a room and those behind it, as high as one's hip.
void AddScreens(BlockModel& model, int sides)
{
    // Only two of the four sides are handled, so an opening shared by two rooms gets its screen
    // from one of them and not twice. The pieces leave cells 3 to 6 open for the way.
    for (const RoadSide side : {ROAD_UP, ROAD_LEFT})
        if ((sides & side) != 0)
            for (const auto& [from, to] : {Spot{0, Cells(3)}, {Cells(7), END}})
            {
                const SlotEdge edge{model, side};
                edge.Add(from, to, 0, 22, 0, 7, {{118, 60, 44}, Grain::Planks});
                // The rail is 9 deep against 7 for the panel, so it stands out by 2.
                edge.Add(from, to, 22, 26, 0, 9, GOLD);
            }
}

// Expects x1 < x2 and y1 < y2, with more than 10 units between them: the border takes 5 on each
// side, and nothing would be left for the middle.
void AddCarpet(BlockModel& model, float x1, float y1, float x2, float y2)
{
    model.AddBox({x1, y1, Levels(1)}, {x2, y2, GROUND_TOP}, GOLD);
    model.AddBox({x1 + 5, y1 + 5, Levels(1)}, {x2 - 5, y2 - 5, GROUND_TOP}, CARPET);
}

void AddPost(BlockModel& model, Cell cell)
{
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    model.AddBox({x - 12, y - 12, GROUND_TOP}, {x + 12, y + 12, GROUND_TOP + 6}, SLATE);
    model.AddColumn(x, y, 9, GROUND_TOP + 6, GROUND_TOP + 80, LACQUER);
    // One unit wider than the shaft; with the same radius the ring would not stand out.
    model.AddColumn(x, y, 10, GROUND_TOP + 50, GROUND_TOP + 62, GOLD);
    model.AddBox({x - 14, y - 14, GROUND_TOP + 80}, {x + 14, y + 14, GROUND_TOP + 88}, GOLD);
}

// A table of small flames.
void AddCandles(BlockModel& model, Cell cell, int level = GROUND)
{
    const float x = Cells(cell.x);
    const float y = Cells(cell.y);
    const float z = Levels(level);
    model.AddBox({x + 4, y + 4, z}, {x + 28, y + 28, z + 18}, LACQUER);
    model.AddBox({x + 2, y + 2, z + 18}, {x + 30, y + 30, z + 21}, BRASS);
    // Three rows of three, with i % 3 as the column and i / 3 as the row: i = 5 stands at x + 23,
    // y + 14. The last flame ends at 27, inside the tray's edge at 30.
    for (int i = 0; i < 9; i++)
    {
        const float left = x + 5 + 9 * static_cast<float>(i % 3);
        const float back = y + 5 + 9 * static_cast<float>(i / 3);
        model.AddBox({left, back, z + 21}, {left + 4, back + 4, z + 26}, CANDLE);
    }
    // Two lights a level apart: red with green at the upper one, red alone at the lower one, which
    // has the larger number, 6 against 5.
    AddLight(model, cell.x, cell.y, level + 4, 5, LIGHT_RED | LIGHT_GREEN);
    AddLight(model, cell.x, cell.y, level + 3, 6, LIGHT_RED);
}

// x and y are the middle of the figure, and size scales widths and heights alike. At 0.7 the
// pedestal is 70 by 47.6 units and 9.8 high.
void AddSeated(BlockModel& model, float x, float y, float size)
{
    // Takes offsets and radii as they are at size 1 and scales both, so the proportions hold at
    // any size.
    const auto ball = [&](const Place& at, const Place& radii, const Material& material)
    {
        model.AddBall({x + at.x * size, y + at.y * size, GROUND_TOP + at.z * size},
            {radii.x * size, radii.y * size, radii.z * size}, material);
    };
    model.AddBox({x - 50 * size, y - 34 * size, GROUND_TOP},
        {x + 50 * size, y + 34 * size, GROUND_TOP + 14 * size}, LACQUER);
    model.AddColumn(x, y, 36 * size, GROUND_TOP + 14 * size, GROUND_TOP + 20 * size, GOLD);
    // Legs, trunk and head overlap so that the figure has no gaps: they cover heights 15 to 41, 26
    // to 82 and 73 to 103.
    ball({0, 4, 28}, {38, 26, 13}, GOLD);
    ball({0, 0, 54}, {23, 18, 28}, GOLD);
    ball({0, 2, 88}, {13, 13, 15}, GOLD);
    ball({0, 0, 102}, {6, 6, 7}, {{62, 78, 122}, Grain::Plain});
    // A flat disc behind the head, 12 towards -y, so the figure faces +y. It reaches 116, the
    // highest point of the whole.
    ball({0, -12, 84}, {32, 3, 32}, {{176, 82, 48}, Grain::Plain});
}

} // namespace

BlockModel DesignMonksHall(const Openings& openings, HallOfMonks scene)
{
    BlockModel model = MakeHall(openings);
    // The hall of pillars stays open towards its neighbours.
    if (scene != HallOfMonks::Pillars)
        AddScreens(model, openings.sides);
    // There is no default case: a scene not listed here would give an empty hall with dwellers and
    // the companion's point.
    switch (scene)
    {
    case HallOfMonks::Pillars:
        AddCarpet(model, Cells(4), Cells(1) + 8, Cells(6), Cells(9) - 8);
        for (const Cell cell : {Cell{2, 2}, {7, 2}, {2, 6}, {7, 6}})
            AddPost(model, cell);
        AddCandles(model, {7, 4});
        break;
    case HallOfMonks::Candles:
        for (const Cell cell : {Cell{2, 2}, {4, 2}, {6, 2}, {2, 4}, {2, 6}, {5, 5}})
            AddCandles(model, cell);
        break;
    case HallOfMonks::Library:
        for (const int y : {2, 5})
        {
            const float back = Cells(y);
            model.AddBox({Cells(2), back, GROUND_TOP}, {Cells(7), back + 26, GROUND_TOP + 44},
                {{104, 62, 44}, Grain::Planks});
            // Ten pairs of books, 16 apart and 12 wide, fill the five cells of the shelf: the last
            // ends 2 units before Cells(7). They begin 4 units inside the shelf and stand out 2
            // from its front at back + 26.
            for (int i = 0; i < 10; i++)
                for (const float z : {6.0f, 24.0f})
                    model.AddBox({Cells(2) + 16 * static_cast<float>(i) + 2, back + 22, GROUND_TOP + z},
                        {Cells(2) + 16 * static_cast<float>(i) + 14, back + 28, GROUND_TOP + z + 12},
                        i % 2 == 0 ? GOLD : CARPET);
        }
        AddChest(model, {8, 2});
        AddCandles(model, {3, 7});
        break;
    case HallOfMonks::Wheels:
        // Row 2 gets all six wheels, row 6 only those with even i: 2, 4 and 6.
        for (int i = 2; i <= 7; i++)
        {
            AddWheel(model, {i, 2});
            if (i % 2 == 0)
                AddWheel(model, {i, 6});
        }
        AddCandles(model, {2, 4});
        break;
    case HallOfMonks::Statue:
        AddCarpet(model, Cells(3), Cells(4), Cells(7), Cells(9) - 8);
        AddSeated(model, Cells(5), Cells(2) + 12, 1);
        AddCandles(model, {2, 4});
        AddCandles(model, {7, 4});
        break;
    case HallOfMonks::Store:
        for (const Cell cell : {Cell{2, 2}, {3, 2}, {2, 3}, {3, 3}})
            AddChest(model, cell);
        AddCanister(model, {6, 6}); // somebody has left it here not long ago
        model.AddBox({Cells(6), Cells(2), GROUND_TOP}, {Cells(8), Cells(3) + 16, GROUND_TOP + 28},
            {{168, 146, 104}, Grain::Leaves});
        AddCandles(model, {2, 7});
        break;
    }
    AddDwellers(model, {8, 5}, {4, 8});
    // Set in all scenes, so {8, 8} has to stay free of furniture.
    AddPoint(model, 8, 8, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignGallery(const Openings& openings)
{
    Cavern cavern(HALL);
    cavern.DigTunnels(openings);
    BlockModel model = cavern.Build();
    // Compares for equality and does not test bits: a carpet is laid only where the gallery runs
    // straight through. Bends, crossings and dead ends get none.
    if (openings.sides == ROAD_X)
        AddCarpet(model, 0, Cells(4), END, Cells(6));
    if (openings.sides == ROAD_Y)
        AddCarpet(model, Cells(4), 0, Cells(6), END);
    AddCandles(model, {7, 7}, GROUND + 1);
    AddDwellers(model, {5, 5}, {5, 5});
    return model;
}

BlockModel DesignDoorway(const Openings& openings, int code)
{
    BlockModel model = MakeHall(openings);
    AddCarpet(model, Cells(3), Cells(3), Cells(7), Cells(8));
    for (const float x : {Cells(2) + 8, Cells(7) + 8})
        model.AddBox({x, Cells(2) + 8, GROUND_TOP}, {x + 16, Cells(2) + 24, GROUND_TOP + 80}, LACQUER);
    // Overlaps the upper 10 units of the posts and is 2 deeper than they are on both faces. Like
    // the beam on top of it, it is Body::Loose, while the posts are not.
    model.AddBox({Cells(2), Cells(2) + 6, GROUND_TOP + 70}, {Cells(8), Cells(2) + 26, GROUND_TOP + 84}, GOLD,
        Body::Loose);
    model.AddBox({Cells(2) + 16, Cells(2) + 8, GROUND_TOP + 84},
        {Cells(7) + 16, Cells(2) + 24, GROUND_TOP + 92}, LACQUER, Body::Loose);
    AddCandles(model, {1, 4});
    AddCandles(model, {8, 4});
    AddExit(model, 4, 4, GROUND, code);
    AddDwellers(model, {8, 7}, {4, 8});
    return model;
}

BlockModel DesignEngine(const Openings& openings)
{
    // Nobody here has built it, and it hums.
    BlockModel model = MakeHall(openings);
    // The middle of cell 4, where the object is placed below; rings and object have to move
    // together.
    const float middle = Cells(5) - 16;
    // Discs with radii 70, 56 and 42, drawn from large to small. Each replaces the inside of the
    // one before and leaves rings of brass, carpet and brass.
    for (int i = 0; i < 3; i++)
        model.AddColumn(middle, middle, 70 - 14 * static_cast<float>(i), Levels(1), GROUND_TOP,
            i % 2 == 0 ? BRASS : CARPET);
    for (const Cell cell : {Cell{2, 2}, {6, 2}, {2, 6}})
        AddPost(model, cell);
    AddLight(model, 4, 4, GROUND + 6, 8, LIGHT_BLUE);
    AddObject(model, 4, 4, GROUND, OBJECT_ENGINE);
    AddCandles(model, {7, 7});
    AddDwellers(model, {8, 5}, {4, 8});
    return model;
}

BlockModel DesignTotem(const Openings& openings)
{
    BlockModel model = MakeHall(openings);
    // The smaller disc that follows leaves a ring 12 wide around the object.
    model.AddColumn(Cells(4) + 16, Cells(4) + 16, 62, Levels(1), GROUND_TOP, {{98, 36, 34}, Grain::Plain});
    model.AddColumn(Cells(4) + 16, Cells(4) + 16, 50, Levels(1), GROUND_TOP, {{62, 52, 52}, Grain::Slabs});
    AddObject(model, 4, 4, GROUND, OBJECT_MONKS_TOTEM);
    for (const Cell cell : {Cell{2, 2}, {6, 2}, {2, 6}})
        AddCandles(model, cell);
    AddDwellers(model, {8, 5}, {4, 8});
    return model;
}

BlockModel DesignVeil(const Openings& openings)
{
    BlockModel model = MakeHall(openings);
    // A road along y needs a barrier along x, hence the test for ROAD_Y.
    const bool alongX = (openings.sides & ROAD_Y) != 0; // it hangs across the way
    const auto add = [&](float from, float to, float high, const Material& material)
    {
        model.AddBox(alongX ? Place{from, Cells(4) + 4, GROUND_TOP} : Place{Cells(4) + 4, from, GROUND_TOP},
            alongX ? Place{to, Cells(5) - 4, GROUND_TOP + high} : Place{Cells(5) - 4, to, GROUND_TOP + high},
            material);
    };
    add(0, Cells(3), 34, HALL.wall);
    add(Cells(7), END, 34, HALL.wall);
    // The posts fill the units just outside the gap: the first ends at Cells(3), the second starts
    // at Cells(7), so the four cells between them stay clear.
    for (const float post : {Cells(2) + 14, Cells(7)})
        add(post, post + 18, 70, GOLD);
    // One object for each cell of the gap, so the field reaches from post to post.
    for (int i = 3; i < 7; i++)
    {
        const Cell cell = alongX ? Cell{i, 4} : Cell{4, i};
        AddObject(model, cell.x, cell.y, GROUND, OBJECT_FIELD);
    }
    AddCandles(model, {2, 7});
    AddCandles(model, {7, 7});
    AddDwellers(model, {8, 2}, {2, 2});
    return model;
}

BlockModel DesignSleeper(const Openings& openings)
{
    constexpr int POINT_MATRIARCH = 57;
    constexpr int POINT_MARK = 80;
    BlockModel model = MakeHall(openings);
    const float middle = Cells(5) + 16;
    // Radii 120, 108 and 96 around the middle of cell 5, in gold, carpet and gold.
    for (int i = 0; i < 3; i++)
        model.AddColumn(
            middle, middle, 120 - 12 * static_cast<float>(i), Levels(1), GROUND_TOP, i == 1 ? CARPET : GOLD);
    // Sinks the cells 3 to 7, five each way and centred on 5. It must follow the discs, which
    // would otherwise fill the pit again; what remains of them frames it.
    model.CutCells(3, 3, 0, 7, 7, GROUND - 1);
    // One mark outside each corner of the pit: a small bright disc in a ring of slate, with a
    // point on the same cell.
    for (const Cell mark : {Cell{2, 2}, {8, 2}, {2, 8}, {8, 8}})
    {
        const float x = Cells(mark.x) + 16;
        const float y = Cells(mark.y) + 16;
        model.AddColumn(x, y, 15, Levels(1), GROUND_TOP, SLATE);
        model.AddColumn(x, y, 9, Levels(1), GROUND_TOP, CANDLE);
        AddPoint(model, mark.x, mark.y, GROUND, POINT_MARK);
    }
    // At 0.7 the pedestal ends about 46 units after Cells(1), well before the pit begins at
    // Cells(3).
    AddSeated(model, Cells(4) + 16, Cells(1) + 22, 0.7f);
    AddCandles(model, {1, 4});
    AddLight(model, 5, 5, GROUND + 7, 8, LIGHT_RED);
    AddPoint(model, 7, 4, GROUND, POINT_MATRIARCH);
    AddDwellers(model, {8, 5}, {5, 8});
    return model;
}

BlockModel DesignHermitage(const Openings& openings)
{
    constexpr int POINT_HERMIT = 58;
    BlockModel model = MakeHall(openings);
    AddCarpet(model, Cells(3), Cells(3), Cells(7), Cells(7));
    model.AddBox(
        {Cells(2), Cells(1) + 8, GROUND_TOP}, {Cells(4) + 16, Cells(2) + 16, GROUND_TOP + 12}, LACQUER);
    // Lies on the box below, from 12 to 17, and is 4 smaller on each side so that its edge shows.
    model.AddBox({Cells(2) + 4, Cells(1) + 12, GROUND_TOP + 12},
        {Cells(4) + 12, Cells(2) + 12, GROUND_TOP + 17}, {{206, 186, 140}, Grain::Plain});
    model.AddColumn(Cells(7), Cells(2) + 8, 14, GROUND_TOP, GROUND_TOP + 22, BRASS);
    AddCandles(model, {2, 4});
    AddChest(model, {2, 6});
    AddPoint(model, 5, 5, GROUND, POINT_HERMIT);
    AddDwellers(model, {8, 5}, {5, 8});
    return model;
}

// The squad starts here, so there are no dwellers. Candles light three corners, and the carpet
// runs under the starting point.
BlockModel DesignStart(const Openings& openings)
{
    BlockModel model = MakeHall(openings);
    AddCarpet(model, Cells(2), Cells(2), Cells(8), Cells(8));
    for (const Cell cell : {Cell{1, 1}, {8, 1}, {1, 8}})
        AddCandles(model, cell);
    AddPoint(model, 4, 4, GROUND, POINT_SQUAD);
    return model;
}

// Rows of cells, counted from the common corner of the four slots.
BlockModel DesignArmoury(const Openings& openings, Cell part)
{
    // Both floors are six levels apart from what lies below them, which is the height the stairs
    // here climb.
    constexpr int LOWER = GROUND + 6;
    constexpr int UPPER = GROUND + 12;
    constexpr Material SHELF = {{96, 54, 42}, Grain::Planks};
    Cavern cavern(HALL);
    cavern.DigCourt(openings);
    BlockModel model = cavern.Build();
    // part selects one of the four slots, and its corner is counted in cells. Each call lays out
    // the same furniture; openings and this shift are what make the four models differ.
    const Cell corner = {part.x * BlockModel::SIZE, part.y * BlockModel::SIZE};
    // Moves the model to its place among the four slots, so that the numbers below can count from
    // the common corner. For part {1, 0}, cell 12 there is cell 12 - SIZE of the slot.
    model.Move(corner.x, corner.y, 0);

    // The cells are inclusive, hence the + 1 at the far edges. It is a solid block from the ground
    // up to level, with a floor 6 thick and niches along the front at its +y side.
    const auto gallery = [&](int x1, int y1, int x2, int y2, int level)
    {
        const float top = Levels(level);
        model.AddBox({Cells(x1), Cells(y1), GROUND_TOP}, {Cells(x2 + 1), Cells(y2 + 1), top - 6}, HALL.wall);
        model.AddBox({Cells(x1), Cells(y1), top - 6}, {Cells(x2 + 1), Cells(y2 + 1), top}, HALL.floor);
        const Face front{model, false, Cells(y2 + 1)};
        for (int x = x1; x <= x2; x++)
        {
            // The niche is cut 8 deep first, then its back is set in from 12 to 7, and the gold
            // piece from 8 to 4, still behind the front. Cutting last would take part of them
            // away.
            front.Cut(Cells(x) + 6, Cells(x) + 26, top - 70, top - 22, 8, 0);
            front.Add(Cells(x) + 6, Cells(x) + 26, top - 70, top - 22, 12, 7, x % 2 == 0 ? CARPET : SHELF);
            front.Add(Cells(x) + 13, Cells(x) + 19, top - 62, top - 30, 8, 4, GOLD);
        }
    };
    // The upper floor ends with row 10 and the lower begins with row 11, so the front of the upper
    // one rises directly from the lower floor.
    gallery(4, 1, 15, 10, UPPER);
    gallery(4, 11, 15, 15, LOWER);
    // From row 14 on the lower floor up to the front at Cells(11): three cells for six levels. The
    // stairs below do the same from Cells(19) to Cells(16).
    for (const int x : {13, 14})
        AddStairs(model, x, 14, LOWER, SLATE);
    for (const int x : {8, 9, 10, 11})
        AddStairs(model, x, 19, GROUND, SLATE);
    // Marks where the weapons lie.
    for (const int x : {7, 8, 10, 11})
        for (const auto& [y, level] : {std::pair{10, UPPER}, {11, LOWER}})
            model.AddBox({Cells(x) + 4, Cells(y) + 4, Levels(level) - 4},
                {Cells(x) + 28, Cells(y) + 28, Levels(level)}, GOLD);
    // A single mark in the middle of the lower floor. Like the others it is 4 thick and ends flush
    // with the floor.
    model.AddBox({Cells(9) + 4, Cells(13) + 4, Levels(LOWER) - 4},
        {Cells(9) + 28, Cells(13) + 28, Levels(LOWER)}, GOLD);
    AddCandles(model, {5, 9}, UPPER);
    AddCandles(model, {12, 8}, UPPER);
    AddCandles(model, {5, 14}, LOWER);
    AddCandles(model, {2, 17});
    AddCandles(model, {17, 17});
    // A point needs the level of the floor under it: row 8 is on the upper floor, row 14 on the
    // lower, and row 18 lies before the front at Cells(16), on the ground.
    AddPoint(model, 7, 8, UPPER, POINT_BROOD);
    AddPoint(model, 7, 14, LOWER, POINT_CIVILIAN);
    AddPoint(model, 4, 18, GROUND, POINT_CIVILIAN);
    AddPoint(model, 15, 18, GROUND, POINT_CIVILIAN);
    // Undoes the move above, so the caller gets the model in the coordinates of its own slot. A
    // return before this line would leave it shifted.
    model.Move(-corner.x, -corner.y, 0);
    return model;
}

// Nothing is dug, so this slot is solid throughout in the materials of the halls.
BlockModel DesignBedrock()
{
    return Cavern(HALL).Build();
}
