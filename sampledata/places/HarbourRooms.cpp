/*
 * Builds the blocks of the underground base, each as a BlockModel filled with boxes, columns,
 * objects, lights and points. Most of the Design functions start from BuildRoom or BuildPassage,
 * which shape the block after its openings, and then add what stands inside. The pen and the chasm
 * need sunken ground, so they dig a Cavern of their own and call Build on it before anything is
 * added. Doors, plates, switches, the moving floor and the lift are tied together by a number
 * alone, so both ends of a pair must be given the same one.
 */
#include "places/HarbourRooms.h"

#include "YardGoods.h"
#include "places/BaseRooms.h"
#include "places/Catwalks.h"

namespace
{

constexpr Material STEEL = {{88, 96, 102}, Grain::Metal};
constexpr Material RUSTY = {{118, 78, 56}, Grain::Metal};
constexpr Material HAZARD = {{202, 162, 52}, Grain::Concrete};
constexpr Material RED = {{250, 66, 46}, Grain::Plain, true};
constexpr Material GREEN = {{128, 232, 150}, Grain::Plain, true};
constexpr Colour PAINT = {78, 100, 92};
constexpr CavernStyle CONCRETE = {.floor = {{98, 102, 100}, Grain::Slabs},
    .wall = {{112, 118, 110}, Grain::Concrete},
    .top = {{50, 54, 56}, Grain::Concrete},
    .liquid = {{18, 50, 60}, Grain::Water},
    .isBuilt = true};
constexpr CatwalkStyle WALKWAY = {STEEL, {{124, 128, 124}, Grain::Tiles}, HAZARD};
constexpr float END = Cells(BlockModel::SIZE);
constexpr float MIDDLE = Cells(5);

// Kinds for AddObject. The doors of AddGate use OBJECT_DOOR, which is not defined here.
enum BaseObject
{
    OBJECT_GUN = 1,
    OBJECT_LIFT = 3,
    OBJECT_MOVING_FLOOR = 4,
};
// Ties the plates of DesignChasm to the floor that they move; both sides read this constant.
constexpr int MOVING_FLOOR = 63;
constexpr int LIFT = 12;

// For lamps at the usual height. Where the height or the value 8 has to differ, as over the water
// of the pen or on the deck of the lift, AddLight is called directly.
void AddLamp(BlockModel& model, Cell cell, int colours)
{
    AddLight(model, cell.x, cell.y, GROUND + 6, 8, colours);
}

BlockModel BuildRoom(const Openings& openings)
{
    BlockModel model = BuildHall(CONCRETE, openings);
    // DesignPen and DesignChasm repeat these two bands, because they sink ground before Build and
    // can't start from here. Change all three together, or the walls of neighbouring rooms no
    // longer match.
    AddWallBands(model, openings, {{20, 26, 2, RUSTY}, {70, 77, 6, STEEL}});
    return model;
}

BlockModel BuildPassage(const Openings& openings)
{
    Cavern passage(CONCRETE);
    passage.DigTunnels(openings);
    return passage.Build();
}

// All plates lie in steel and look alike.
void AddFloorPlate(BlockModel& model, Cell cell, int number)
{
    constexpr int TILE = 267;
    const float x = Cells(cell.x);
    const float y = Cells(cell.y);
    // All three boxes end at the same height, so the order decides what is seen: the largest comes
    // first and each later one covers its middle. That leaves 3 units of steel, 4 of red and a
    // square of 18.
    model.AddBox({x, y, Levels(1)}, {x + 32, y + 32, GROUND_TOP}, STEEL);
    model.AddBox({x + 3, y + 3, Levels(1)}, {x + 29, y + 29, GROUND_TOP}, RED);
    model.AddBox({x + 7, y + 7, Levels(1)}, {x + 25, y + 25, GROUND_TOP}, Look::KERB);
    AddPlate(model, cell.x, cell.y, GROUND - 1, TILE, number);
}

// Four cells wide, across a passage, with walls for the leaves to slide into.
void AddGate(BlockModel& model, bool alongX, int row, int number)
{
    // Measures along the gate with from and to, and above the floor with low and high; alongX
    // decides which of them become x and y. The rim makes a part stand out on both faces: in row 5
    // a rim of 2 reaches from Cells(5) - 2 to Cells(6) + 2.
    const auto add = [&](float from, float to, float low, float high, float rim, const Material& material)
    {
        const float near = Cells(row) - rim;
        const float far = Cells(row + 1) + rim;
        const Place corner = {alongX ? from : near, alongX ? near : from, GROUND_TOP + low};
        const Place other = {alongX ? to : far, alongX ? far : to, GROUND_TOP + high};
        model.AddBox(corner, other, material);
    };
    // At the back it ends in the wall of the passage, which is higher.
    for (const auto& [from, to] : {Spot{Cells(2), Cells(3)}, {Cells(7), Cells(9)}})
        add(from, to, 0, 80, 0, CONCRETE.wall);
    add(Cells(2), Cells(9), 64, 80, 0, CONCRETE.wall);
    add(Cells(2) + 2, Cells(9) + 2, 76, 82, 2, HAZARD);
    // The posts stand outside cells 3 to 6, one ending at Cells(3) and one beginning at Cells(7),
    // so the four cells of the doors stay clear.
    for (const float post : {Cells(3) - 6, Cells(7)})
        add(post, post + 6, 0, 64, 2, STEEL);
    // One door for each cell of the opening, all with the same link, so that a single number
    // addresses the whole gate.
    for (int i = 3; i <= 6; i++)
    {
        const Cell cell = alongX ? Cell{i, row} : Cell{row, i};
        AddObject(model, cell.x, cell.y, GROUND, OBJECT_DOOR);
        // The link is a byte, so numbers of gates must stay below 256.
        model.Note(cell.x, cell.y, GROUND).link = static_cast<uint8_t>(number);
    }
}

// In the wall at the back, as high as a hand reaches.
void AddWallSwitch(BlockModel& model, int number)
{
    constexpr int FACING_X = 9;
    constexpr int HEIGHT = GROUND + 3;
    // Only switch 9 hangs on the wall across x; every other number goes to the wall across y.
    const bool facesX = number == FACING_X;
    const float low = Levels(HEIGHT);
    // Sets a box 8 units deep into the back wall, flush with its face at Cells(1). Offsets count
    // from MIDDLE, so 2 to 30 stays within cell 5, the same cell that AddPlate gets below.
    const auto add = [&](float from, float to, float bottom, float top, const Material& material)
    {
        const float wall = Cells(1);
        model.AddBox({facesX ? wall - 8 : MIDDLE + from, facesX ? MIDDLE + from : wall - 8, low + bottom},
            {facesX ? wall : MIDDLE + to, facesX ? MIDDLE + to : wall, low + top}, material);
    };
    add(2, 30, 0, 16, HAZARD);
    add(7, 25, 3, 13, number == GATE_OF_REACTOR ? RED : GREEN);
    AddPlate(model, facesX ? 0 : 5, facesX ? 5 : 0, HEIGHT, facesX ? 1009 : 266, number);
}

} // namespace

// Nothing is dug, so this is the Cavern as it is before any hall or tunnel.
BlockModel DesignHarbourRock()
{
    return Cavern(CONCRETE).Build();
}

BlockModel DesignPassage(const Openings& openings, bool hasPipes)
{
    BlockModel model = BuildPassage(openings);
    // A plate 40 units wide around MIDDLE, which ends at GROUND_TOP and so doesn't stand out of
    // the floor.
    model.AddBox(
        {Cells(4) + 12, Cells(4) + 12, Levels(1)}, {Cells(6) - 12, Cells(6) - 12, GROUND_TOP}, STEEL);
    // Despite its name, the flag adds drums and turns the lamp from all three colours to red
    // alone.
    if (hasPipes)
        AddDrums(model, {3, 3});
    AddLamp(model, {5, 4}, hasPipes ? LIGHT_RED : LIGHT_RED | LIGHT_GREEN | LIGHT_BLUE);
    AddBroodPoints(model, {5, 5}, {4, 6});
    return model;
}

// The kind must be 0 to 3, as it is used as an index just as it comes. Only the second piece of
// furniture wraps round: kind 3 gives crates and then bunks.
BlockModel DesignQuarters(const Openings& openings, int kind)
{
    constexpr Furniture KINDS[] = {Furniture::Bunks, Furniture::Desks, Furniture::Racks, Furniture::Crates};
    BlockModel model = BuildRoom(openings);
    AddFurniture(model, KINDS[kind], {1, 1}, PAINT, GREEN);
    AddFurniture(model, KINDS[(kind + 1) % 4], {6, 6}, PAINT, GREEN);
    AddLocker(model, {7, 1});
    AddBin(model, {1, 8});
    AddFixture(model, {8, 2}, kind % 2 == 0 ? FIXTURE_FAN : FIXTURE_DRUM);
    AddLamp(model, {5, 4}, LIGHT_RED | LIGHT_GREEN);
    AddBroodPoints(model, {5, 5}, {3, 6});
    AddPoint(model, 5, 2, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignWayIn(const Openings& openings)
{
    BlockModel model = BuildRoom(openings);
    // Ten strips of 12.8 units make 128, the four cells from Cells(3) to Cells(7). Both edges are
    // reckoned from the index, so that each strip begins where the last one ended and no error
    // adds up.
    for (int i = 0; i < 10; i++)
        model.AddBox({Cells(3) + static_cast<float>(i) * 12.8f, Cells(3), Levels(1)},
            {Cells(3) + static_cast<float>(i + 1) * 12.8f, Cells(3) + 10, GROUND_TOP},
            i % 2 == 0 ? HAZARD : STEEL);
    AddContainer(model, {1, 1}, true, PAINT);
    AddLamp(model, {5, 4}, LIGHT_RED | LIGHT_GREEN | LIGHT_BLUE);
    AddPoint(model, 5, 5, GROUND, POINT_SQUAD);
    return model;
}

BlockModel DesignStairwell(const Openings& openings, int code)
{
    BlockModel model = BuildRoom(openings);
    model.AddBox({Cells(3), Cells(3), Levels(1)}, {Cells(7), Cells(6), GROUND_TOP}, HAZARD);
    // Six units smaller on every side, which leaves a border of the hazard colour.
    model.AddBox({Cells(3) + 6, Cells(3) + 6, Levels(1)}, {Cells(7) - 6, Cells(6) - 6, GROUND_TOP}, STEEL);
    // Three corners only; the one at {8, 8} stays empty.
    for (const Cell cell : {Cell{1, 1}, {8, 1}, {1, 8}})
    {
        model.AddColumn(Cells(cell.x) + 16, Cells(cell.y) + 16, 8, GROUND_TOP, GROUND_TOP + 70, STEEL);
        // One unit wider than the post and 2 higher, so it wraps the top and hides the steel
        // there.
        model.AddColumn(Cells(cell.x) + 16, Cells(cell.y) + 16, 9, GROUND_TOP + 60, GROUND_TOP + 72, GREEN);
    }
    AddLamp(model, {5, 4}, LIGHT_GREEN);
    AddExit(model, 4, 4, GROUND, code);
    return model;
}

BlockModel DesignGate(const Openings& openings, int number)
{
    // A road along y is barred by a gate along x. If roads run both ways, y wins.
    const bool alongX = (openings.sides & ROAD_Y) != 0;
    BlockModel model = BuildPassage(openings);
    AddGate(model, alongX, 5, number);
    AddFixture(model, alongX ? Cell{6, 1} : Cell{1, 6}, FIXTURE_BEACON);
    // One lamp on each side of row 5, so that the gate is lit from wherever one comes.
    AddLamp(model, alongX ? Cell{5, 8} : Cell{8, 5}, LIGHT_RED);
    AddLamp(model, alongX ? Cell{5, 2} : Cell{2, 5}, LIGHT_RED);
    return model;
}

BlockModel DesignAirlock(const Openings& openings)
{
    constexpr int FIRST_DOOR = 6, SECOND_DOOR = 7; // both get numbers of their own
    const bool alongX = (openings.sides & ROAD_Y) != 0;
    BlockModel model = BuildPassage(openings);
    // Row 2 gets plates in rows 1 and 3, row 7 in rows 6 and 8. Each door thus answers on both of
    // its sides, and no plate is shared by the two.
    for (const auto& [row, number] : {std::pair{2, FIRST_DOOR}, {7, SECOND_DOOR}})
    {
        for (int i = 3; i <= 6; i++)
            for (const int side : {row - 1, row + 1})
                AddFloorPlate(model, alongX ? Cell{i, side} : Cell{side, i}, number);
        AddGate(model, alongX, row, number);
    }
    AddLamp(model, {5, 5}, LIGHT_RED | LIGHT_GREEN);
    return model;
}

BlockModel DesignGatePlates(const Openings& openings, int number)
{
    BlockModel model = BuildRoom(openings);
    AddFurniture(model, Furniture::Racks, {1, 1}, PAINT, RED);
    // The pen gets two plates in neighbouring cells, every other gate four at the corners of a
    // square.
    if (number == GATE_OF_PEN) // side by side
        for (const int x : {5, 6})
            AddFloorPlate(model, {x, 5}, number);
    else
        for (const Cell cell : {Cell{4, 4}, {7, 4}, {4, 7}, {7, 7}})
            AddFloorPlate(model, cell, number);
    AddLamp(model, {6, 5}, LIGHT_RED | LIGHT_GREEN);
    AddBroodPoints(model, {5, 3}, {5, 8});
    return model;
}

BlockModel DesignGreatHall(const Openings& openings)
{
    BlockModel model = BuildRoom(openings);
    AddContainer(model, {2, 2}, true, {122, 70, 52});
    AddSandbags(model, {5, 6}, true);
    AddDrums(model, {2, 7});
    AddFixture(model, {4, 8}, FIXTURE_DRUM);
    AddLamp(model, {7, 5}, LIGHT_RED | LIGHT_GREEN);
    AddBroodPoints(model, {4, 5}, {7, 8});
    return model;
}

BlockModel DesignGunHall(const Openings& openings)
{
    BlockModel model = BuildRoom(openings);
    for (const Cell cell : {Cell{3, 3}, {6, 6}})
    {
        const float x = Cells(cell.x);
        const float y = Cells(cell.y);
        // A base one level high, 6 units wider than the cell on each side. The gun is therefore
        // placed at GROUND + 1; at GROUND it would be inside the base.
        model.AddBox({x - 6, y - 6, GROUND_TOP}, {x + 38, y + 38, Levels(GROUND + 1)}, CONCRETE.wall);
        AddObject(model, cell.x, cell.y, GROUND + 1, OBJECT_GUN);
    }
    AddLamp(model, {5, 5}, LIGHT_RED);
    return model;
}

BlockModel DesignPen(const Openings& openings, PenPart part)
{
    constexpr Material HULL = {{74, 88, 96}, Grain::Metal};
    Cavern pen(CONCRETE);
    pen.DigHall(openings);
    if (part != PenPart::Quay)
    {
        // Where the hall goes on into the next block the water runs to the very edge, otherwise it
        // stops one cell short. With halls left and right only, cells 0 to 9 are sunk along x and
        // 1 to 8 along y.
        const auto edge = [&](RoadSide side, int open, int closed)
        { return (openings.halls & side) != 0 ? open : closed; };
        pen.Sink(edge(ROAD_LEFT, 0, 1), edge(ROAD_UP, 0, 1), edge(ROAD_RIGHT, 9, 8), edge(ROAD_DOWN, 9, 8));
    }
    BlockModel model = pen.Build();
    AddWallBands(model, openings, {{20, 26, 2, RUSTY}, {70, 77, 6, STEEL}});
    // Quay and Water return early, so everything after them deals with the three parts of the boat
    // alone.
    if (part == PenPart::Quay)
    {
        AddDrums(model, {2, 3});
        AddFurniture(model, Furniture::Crates, {6, 3}, PAINT, RED);
        AddLamp(model, {5, 5}, LIGHT_RED | LIGHT_GREEN | LIGHT_BLUE);
        AddBroodPoints(model, {4, 5}, {3, 7});
        AddPoint(model, 5, 7, GROUND, POINT_COMPANION);
        return model;
    }
    if (part == PenPart::Water)
    {
        AddLight(model, 5, 5, GROUND + 6, 7, LIGHT_BLUE);
        return model;
    }

    // One walks on its back, which lies as high as the quays.
    const auto addHull = [&](float from, float to, float inset)
    {
        // Two boxes make the shoulder of the hull: the wide one stops 6 units below the back, and
        // the one that reaches it is 6 narrower on each side.
        model.AddBox({from, Cells(2) + inset, 0}, {to, Cells(7) - inset, GROUND_TOP - 6}, HULL);
        model.AddBox({from, Cells(2) + 6 + inset, 0}, {to, Cells(7) - 6 - inset, GROUND_TOP}, HULL);
    };
    const bool isStern = part == PenPart::Stern;
    const bool isBow = part == PenPart::Bow;
    // The stern begins at Cells(4) and the bow ends at Cells(6); towards their other parts all run
    // to the edge of the block, so that the hull joins without a gap.
    addHull(isStern ? Cells(4) : 0, isBow ? Cells(6) : END, 0);
    // Four steps of 16 units taper the end. The insets are 10, 22, 34 and 46, so the width of 160
    // shrinks to 140, 116, 92 and 68. The stern steps down from Cells(4) to Cells(2), the bow up
    // from Cells(6) to Cells(8). The tower has no end and skips this.
    for (int i = 0; i < 4 && (isStern || isBow); i++)
    {
        const float inset = 10 + 12 * static_cast<float>(i);
        const float from =
            isStern ? Cells(4) - 16 * static_cast<float>(i + 1) : Cells(6) + 16 * static_cast<float>(i);
        addHull(from, from + 16, inset);
    }
    if (isStern)
        model.AddBox({Cells(2) + 8, Cells(4) + 12, 0}, {Cells(3), Cells(5) - 12, GROUND_TOP + 44}, HULL);
    if (part == PenPart::Tower)
    {
        model.AddBox({Cells(4), Cells(4) - 8, GROUND_TOP}, {Cells(7), Cells(5) + 8, GROUND_TOP + 64}, HULL);
        model.AddBox({Cells(4) + 8, Cells(4), GROUND_TOP + 64}, {Cells(6), Cells(5), GROUND_TOP + 70}, STEEL);
        for (const float mast : {20.0f, 44.0f})
            model.AddColumn(Cells(4) + mast, Cells(4) + 16, 3, GROUND_TOP + 64, GROUND_TOP + 112, STEEL);
        model.AddBall({Cells(4) + 20, Cells(4) + 16, GROUND_TOP + 114}, {5, 5, 5}, RED, Body::Loose);
        // The hull fills cells 2 to 6 across, so each plank overlaps it by one cell: 0 to 2 on one
        // side, 6 to 9 on the other.
        for (const auto& [from, to] : {std::pair{0, 2}, {6, 9}})
            AddGangplank(model, 1, from, 2, to, WALKWAY);
        AddLamp(model, {8, 4}, LIGHT_RED);
    }
    AddPoint(model, 8, 3, GROUND, POINT_BROOD);
    return model;
}

BlockModel DesignControlRoom(const Openings& openings)
{
    BlockModel model = BuildRoom(openings);
    // Half the world, with red lamps in it.
    model.AddColumn(MIDDLE, MIDDLE, 44, GROUND_TOP, GROUND_TOP + 12, STEEL);
    model.AddColumn(MIDDLE, MIDDLE, 38, GROUND_TOP + 12, GROUND_TOP + 24, {PAINT, Grain::Metal});
    // Starts 2 units inside the column below and stands 3 above it. The red posts must stay within
    // its radius of 33; the farthest lies 20 from the middle.
    model.AddColumn(MIDDLE, MIDDLE, 33, GROUND_TOP + 22, GROUND_TOP + 27, GREEN);
    for (const Spot& city : {Spot{-14, 6}, {10, -12}, {16, 12}})
        model.AddColumn(MIDDLE + city.x, MIDDLE + city.y, 4, GROUND_TOP + 26, GROUND_TOP + 34, RED);
    for (const Cell cell : {Cell{1, 1}, {7, 1}, {1, 7}, {7, 7}})
    {
        const float x = Cells(cell.x);
        const float y = Cells(cell.y);
        model.AddBox({x + 4, y + 4, GROUND_TOP}, {x + 60, y + 40, GROUND_TOP + 24}, {PAINT, Grain::Metal});
        // Sunk 2 units into the desk and 3 above it, green on the desks at x 1 and red on those at
        // x 7.
        model.AddBox(
            {x + 8, y + 8, GROUND_TOP + 22}, {x + 56, y + 36, GROUND_TOP + 27}, cell.x == 1 ? GREEN : RED);
    }
    AddLamp(model, {5, 2}, LIGHT_GREEN);
    AddLamp(model, {5, 8}, LIGHT_RED | LIGHT_GREEN);
    AddBroodPoints(model, {5, 8}, {8, 5});
    return model;
}

BlockModel DesignChasm(const Openings& openings)
{
    constexpr int LINE = 4;
    Cavern chasm(CONCRETE);
    chasm.DigHall(openings);
    chasm.Sink(1, 1, 8, 8);
    // After the sinking, or the ledges would be lost with the rest. They leave a gap of cells 3 to
    // 6 on this line.
    chasm.Dig(1, LINE, 2, LINE);
    chasm.Dig(7, LINE, 8, LINE);
    BlockModel model = chasm.Build();
    AddWallBands(model, openings, {{20, 26, 2, RUSTY}, {70, 77, 6, STEEL}});
    // On the inner end of each ledge, so that the floor can be worked from both sides.
    for (const int x : {2, 7})
        AddFloorPlate(model, {x, LINE}, MOVING_FLOOR);
    // It starts in the first cell of the gap, at the same level as the plates, so one steps across
    // without a height to climb.
    AddObject(model, 3, LINE, GROUND - 1, OBJECT_MOVING_FLOOR);
    model.Note(3, LINE, GROUND - 1).link = MOVING_FLOOR;
    AddLamp(model, {5, 2}, LIGHT_RED);
    AddLamp(model, {5, 7}, LIGHT_RED | LIGHT_GREEN);
    return model;
}

BlockModel DesignSwitchRoom(const Openings& openings, int number)
{
    BlockModel model = BuildRoom(openings);
    AddWallSwitch(model, number);
    // The room of the reactor gets a point in place of the ring. The ring is a green disc of
    // radius 52 with one of 44 in the material of the floor laid over it, which leaves a band 8
    // wide.
    if (number == GATE_OF_REACTOR)
        AddPoint(model, 5, 5, GROUND, POINT_CUT_OFF);
    else // a ring that hums
        for (const float radius : {52.0f, 44.0f})
            model.AddColumn(
                MIDDLE, MIDDLE, radius, Levels(1), GROUND_TOP, radius > 50 ? GREEN : CONCRETE.floor);
    AddFurniture(model, Furniture::Racks, {6, 6}, PAINT, GREEN);
    AddLamp(model, {5, 3}, number == GATE_OF_REACTOR ? LIGHT_RED : LIGHT_GREEN);
    return model;
}

BlockModel DesignSilo(const Openings& openings)
{
    BlockModel model = BuildRoom(openings);
    const float x = Cells(4);
    const float y = Cells(4);
    model.AddColumn(x, y, 76, Levels(1), GROUND_TOP, HAZARD);
    model.AddColumn(x, y, 68, GROUND_TOP, GROUND_TOP + 10, STEEL);
    // One unit higher than the steel, or it would be hidden; a steel rim of 12 remains around it.
    model.AddColumn(x, y, 56, GROUND_TOP + 4, GROUND_TOP + 11, {{20, 22, 24}, Grain::Plain});
    model.AddColumn(x, y, 34, GROUND_TOP, Levels(GROUND + 7), {{188, 190, 182}, Grain::Metal});
    model.AddColumn(x, y, 35, Levels(GROUND + 4), Levels(GROUND + 4) + 14, RED);
    // The tip is stacked from four discs, each 12 high, with radii of 30, 23, 16 and 9.
    for (int i = 0; i < 4; i++)
        model.AddColumn(x, y, 30 - 7 * static_cast<float>(i), Levels(GROUND + 7) + 12 * static_cast<float>(i),
            Levels(GROUND + 7) + 12 * static_cast<float>(i + 1), {{168, 58, 46}, Grain::Metal});
    AddFloorPlate(model, {7, 7}, 1);
    AddLamp(model, {7, 5}, LIGHT_RED);
    AddLamp(model, {4, 8}, LIGHT_RED | LIGHT_GREEN);
    AddBroodPoints(model, {8, 5}, {5, 8});
    return model;
}

BlockModel DesignReactorCore(const Openings& openings)
{
    BlockModel model = BuildRoom(openings);
    model.AddColumn(MIDDLE, MIDDLE, 100, GROUND_TOP, GROUND_TOP + 12, CONCRETE.wall);
    // The water stands one unit above the wall of the basin, so its surface shows inside a rim of
    // 16.
    model.AddColumn(
        MIDDLE, MIDDLE, 84, GROUND_TOP + 6, GROUND_TOP + 13, {{96, 216, 236}, Grain::Water, true});
    // Follows the water, which is a full disc and would otherwise fill the foot of the core.
    model.AddColumn(MIDDLE, MIDDLE, 44, GROUND_TOP, Levels(GROUND + 8), STEEL);
    for (const int ring : {2, 4, 6})
        model.AddColumn(MIDDLE, MIDDLE, 47, Levels(GROUND + ring), Levels(GROUND + ring) + 8,
            {{130, 228, 244}, Grain::Plain, true});
    AddLamp(model, {9, 5}, LIGHT_GREEN | LIGHT_BLUE);
    AddLamp(model, {5, 9}, LIGHT_GREEN | LIGHT_BLUE);
    return model;
}

BlockModel DesignLift(const Openings& openings)
{
    BlockModel model = BuildRoom(openings);
    // It stops where the floor beside it is two levels thick.
    const auto addFloor = [&](int x1, int y1, int x2, int y2)
    {
        // The deck is two levels thick, and DECK is the first free level above it. Whatever stands
        // on it is placed at DECK.
        model.AddCells(x1, y1, DECK - 2, x2, y2, DECK - 2, STEEL);
        model.AddCells(x1, y1, DECK - 1, x2, y2, DECK - 1, CONCRETE.floor);
    };
    // The three pieces cover cells 1 to 8 by 1 to 6, except for a hole at x 4 and 5, y 5 and 6.
    // The lift below fills just that hole, so change both together.
    addFloor(1, 1, 8, 4);
    addFloor(1, 5, 3, 6);
    addFloor(6, 5, 8, 6);
    // The posts end at the underside of the deck.
    for (const Cell cell : {Cell{1, 6}, {8, 6}, {8, 1}})
        model.AddColumn(Cells(cell.x) + 16, Cells(cell.y) + 16, 9, GROUND_TOP, Levels(DECK - 2), HAZARD);
    for (const int x : {4, 5})
        for (const int y : {5, 6})
        {
            AddObject(model, x, y, GROUND - 1, OBJECT_LIFT);
            // Four objects, one for each cell, share a link and so count as one lift.
            model.Note(x, y, GROUND - 1).link = LIFT;
        }
    model.AddBox({Cells(3), Cells(1), Levels(DECK)}, {Cells(7), Cells(1) + 8, Levels(DECK) + 70}, STEEL);
    // Two units deeper than the steel frame, so that it shows in front of it.
    model.AddBox(
        {Cells(3) + 10, Cells(1), Levels(DECK)}, {Cells(7) - 10, Cells(1) + 10, Levels(DECK) + 60}, GREEN);
    AddExit(model, 4, 2, DECK, POINT_EXIT);
    AddPoint(model, 2, 3, DECK, POINT_CUT_OFF);
    AddLight(model, 5, 4, DECK + 6, 8, LIGHT_GREEN);
    AddLight(model, 5, 8, GROUND + 6, 7, LIGHT_RED | LIGHT_GREEN);
    return model;
}
