/*
 * Puts pieces of street and yard furniture into a BlockModel that the caller owns. A piece may
 * have two sides: bodies in world units, which stand on GROUND_TOP or ROAD_TOP, and notes on
 * cells, which carry lights, points, object codes and cell types. Small note writers serve the
 * larger pieces, and these turn a cell of the slot into units with Cells. The ground has to be
 * there first, because planters and road works change its surface. Several pieces reach beyond the
 * cell they are given, so whoever places them must keep the neighbouring cells free.
 */
#include "CityDesigns.h"

#include "mission/level/CarTable.h"

#include <algorithm>

// Size and colours share one byte: the colours begin at bit 16, so a size must stay below 16 or it
// would switch on a colour. Size 6 with red, green and blue gives 6 + 16 + 64 + 32 = 118.
void AddLight(BlockModel& model, int x, int y, int z, int size, int colours)
{
    CellNote& note = model.Note(x, y, z);
    note.type = LIGHT_POINT;
    note.light = static_cast<uint8_t>(size | colours);
}

// Points and objects both keep their number in the note's kind. A cell can therefore hold one or
// the other: a second call on it replaces the number but leaves the first flag set.
void AddPoint(BlockModel& model, int x, int y, int z, int kind)
{
    CellNote& note = model.Note(x, y, z);
    note.deployment = true;
    note.kind = static_cast<uint8_t>(kind);
}

void AddBroodPoints(BlockModel& model, Cell one, Cell other)
{
    AddPoint(model, one.x, one.y, GROUND, POINT_BROOD);
    AddPoint(model, other.x, other.y, GROUND, POINT_BROOD);
}

void AddObject(BlockModel& model, int x, int y, int z, int code)
{
    CellNote& note = model.Note(x, y, z);
    note.object = true;
    note.kind = static_cast<uint8_t>(code);
}

// Takes the first side in the table that the road has, and no other. For ROAD_X the table meets
// ROAD_RIGHT before ROAD_LEFT, so the vehicle stands at 3, 5 with code 87 and the squad's point is
// at 3, 7. With no side set nothing is added.
void AddEntry(BlockModel& model, int sides, int level)
{
    // Cell of the vehicle's corner, and a free one beside it: floors are walkable where a way leads from
    // there.
    struct Entry
    {
        RoadSide side;
        Cell vehicle, beside;
    };
    // The order matters twice: it decides which side wins, and the index is added to OBJECT_ENTRY
    // to make the code.
    constexpr Entry ENTRIES[] = {{ROAD_UP, {5, 3}, {7, 3}}, {ROAD_RIGHT, {3, 5}, {3, 7}},
        {ROAD_DOWN, {5, 7}, {7, 7}}, {ROAD_LEFT, {3, 4}, {3, 2}}};
    for (int i = 0; i < 4; i++)
        if (const Entry& entry = ENTRIES[i]; (sides & entry.side) != 0)
        {
            AddObject(model, entry.vehicle.x, entry.vehicle.y, level, OBJECT_ENTRY + i);
            return AddPoint(model, entry.beside.x, entry.beside.y, level, POINT_SQUAD);
        }
}

// The second cell lies towards +x, so in a slot of ten cells x may be 8 at most.
void AddExit(BlockModel& model, int x, int y, int z, int kind)
{
    AddPoint(model, x, y, z, kind);
    AddPoint(model, x + 1, y, z, kind);
}

// Only the low eight bits of the link are kept, while the tile's number goes in whole.
void AddPlate(BlockModel& model, int x, int y, int z, int tile, int link)
{
    CellNote& note = model.Note(x, y, z);
    note.type = CELL_SWITCH_UP;
    note.tile = tile;
    note.link = static_cast<uint8_t>(link);
}

// Two levels, 0 and 1, over all ten by ten cells. Their top is at 32 units, which is GROUND_TOP.
void AddGround(BlockModel& model, const Material& material)
{
    model.AddCells(0, 0, 0, 9, 9, 0, Look::SOIL);
    model.AddCells(0, 0, 1, 9, 9, 1, material);
}

BlockModel DesignFloor(const Material& material)
{
    BlockModel model;
    AddGround(model, material);
    return model;
}

void AddPole(BlockModel& model, float x, float y, float radius, float height, const Material& material)
{
    // Up to this height the pole is solid, and above it loose. The height asked for must be more
    // than this, or the upper column would end below its own start.
    constexpr float IN_THE_WAY = 28;
    model.AddColumn(x, y, radius, GROUND_TOP, GROUND_TOP + IN_THE_WAY, material);
    model.AddColumn(x, y, radius, GROUND_TOP + IN_THE_WAY, GROUND_TOP + height, material, Body::Loose);
}

void AddStreetLamp(BlockModel& model, Cell cell, int armX, int armY)
{
    const float poleX = Cells(cell.x) + 16;
    const float poleY = Cells(cell.y) + 16;
    const float top = GROUND_TOP + 104;
    // The arm is given in cells, so 1 or -1 puts the lamp over the middle of the neighbouring
    // cell.
    const float endX = poleX + static_cast<float>(armX) * 32;
    const float endY = poleY + static_cast<float>(armY) * 32;
    model.AddColumn(poleX, poleY, 4, GROUND_TOP, GROUND_TOP + 12, Look::DARK_METAL);
    AddPole(model, poleX, poleY, 2, top - GROUND_TOP, Look::METAL);
    // An arm may point towards lower x or y. Taking the smaller and larger ends keeps the box's
    // corners in order either way.
    model.AddBox({std::min(poleX, endX) - 1.5f, std::min(poleY, endY) - 1.5f, top - 3},
        {std::max(poleX, endX) + 1.5f, std::max(poleY, endY) + 1.5f, top}, Look::METAL, Body::Loose);
    model.AddBox({endX - 8, endY - 8, top - 4}, {endX + 8, endY + 8, top + 1}, Look::DARK_METAL, Body::Loose);
    model.AddBox(
        {endX - 7.5f, endY - 7.5f, top - 8}, {endX + 7.5f, endY + 7.5f, top - 4}, Look::LAMP, Body::Loose);

    // A pool of light that warms towards its middle. It hangs below the lamp, above everybody's head: so it
    // reaches the ground.
    const int head = static_cast<int>(top - 6) / 16;
    // The lights belong to the cell under the lamp, not to that of the pole. The top is at 136
    // units, so head is 130 / 16 = 8: the white light goes to level 7, the yellow one to 6 and the
    // red one to 8.
    const Cell under = {cell.x + armX, cell.y + armY};
    AddLight(model, under.x, under.y, head - 1, 6, LIGHT_RED | LIGHT_GREEN | LIGHT_BLUE);
    AddLight(model, under.x, under.y, head - 2, 5, LIGHT_RED | LIGHT_GREEN);
    AddLight(model, under.x, under.y, head, 5, LIGHT_RED);
}

void AddTree(BlockModel& model, Cell cell, bool isTall)
{
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    const float size = isTall ? 1.2f : 0.95f;
    const float trunk = GROUND_TOP + 44 * size;
    // The trunk runs 16 units past the height from which the crown is measured. The lowest leaves
    // of the main ball begin about 10 units above that height on a tall tree and 8 on a small one,
    // so the trunk's end is hidden among them.
    AddPole(model, x, y, 4 * size, 44 * size + 16, Look::BARK);
    Material leaves = Look::LEAVES;
    if (!isTall)
        leaves.colour = {78, 90, 52};
    // Offsets from the trunk's top, which grow with the tree just as the radii do. The balls are a
    // little flattened and loose.
    const Place crowns[] = {{0, 0, 30}, {12, -6, 18}, {-11, 8, 16}, {6, 13, 14}};
    const float radii[] = {25, 18, 18, 16};
    for (int i = 0; i < 4; i++)
    {
        const float radius = radii[i] * size;
        model.AddBall({x + crowns[i].x * size, y + crowns[i].y * size, trunk + crowns[i].z * size},
            {radius, radius, radius * 0.86f}, leaves, Body::Loose);
    }
}

// Its cells are walls that nobody sees: the game finds them by the code on the highest level.
static void Park(BlockModel& model, Cell cell, CarType type)
{
    // The shape is used without a test, so the type must be one that the table of cars has.
    const CarShape& shape = *FindCarShape(type);
    const CarBox& box = shape.box;
    // First and last are both part of the box, hence the <= in each loop. The given cell is the
    // corner with the lowest x and y.
    for (int x = 0; x <= box.lastX - box.firstX; x++)
        for (int y = 0; y <= box.lastY - box.firstY; y++)
            for (int z = 0; z <= box.lastLevel - box.firstLevel; z++)
                model.Note(cell.x + x, cell.y + y, GROUND + z).type = CELL_SOLID;
    // The box is measured from the cell that holds the code, so taking its first values away
    // brings its lowest corner to the given cell. If firstX were -1, the code would stand one cell
    // to the right of that corner.
    AddObject(model, cell.x - box.firstX, cell.y - box.firstY, GROUND - box.firstLevel, shape.code);
}

void AddCar(BlockModel& model, Cell cell, RoadSide heading)
{
    // Whatever is not left, right or up, even a combination of sides, faces south.
    Park(model, cell,
        heading == ROAD_LEFT    ? CAR_WEST
        : heading == ROAD_RIGHT ? CAR_EAST
        : heading == ROAD_UP    ? CAR_NORTH
                                : CAR_SOUTH);
}

void AddLorry(BlockModel& model, Cell cell, bool alongX)
{
    Park(model, cell, alongX ? LORRY_EAST : LORRY_SOUTH);
}

void AddCanister(BlockModel& model, Cell cell)
{
    Park(model, cell, CANISTER);
}

// Pictures of fixtures lie below everybody. So the map has the same things under them: they hide whoever
// passes behind.
void AddFixture(BlockModel& model, Cell cell, int code)
{
    AddObject(model, cell.x, cell.y, GROUND + 1, code);
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    // Half widths around the middle of the cell and heights above the ground, so that each case
    // below needs only the measures of its picture.
    const auto box = [&](float halfX, float halfY, float low, float high, const Material& material,
                         Body body = Body::Solid)
    {
        model.AddBox({x - halfX, y - halfY, GROUND_TOP + low}, {x + halfX, y + halfY, GROUND_TOP + high},
            material, body);
    };
    // Feelers and sacs have the codes of flags and drums and so get the same bodies. A code
    // without a case keeps its object but gets no body.
    switch (code)
    {
    case FIXTURE_FAN:
        return box(11.5f, 10.5f, 0, 38, Look::METAL);
    case FIXTURE_SIGN:
        for (const float post : {x - 10.5f, x + 10.5f})
            model.AddColumn(post, y, 1.5f, GROUND_TOP, GROUND_TOP + 44, Look::DARK_METAL);
        return box(14, 2, 43, 78, Look::DARK_METAL);
    case FIXTURE_TRAFFIC_LIGHT:
        // The pole ends at 50, exactly where the box with the lights begins.
        AddPole(model, x, y, 1.5f, 50, Look::DARK_METAL);
        return box(4, 3, 50, 76, Look::DARK_METAL, Body::Loose);
    case FIXTURE_FLAG:
        return AddPole(model, x, y, 1.5f, 96, Look::KERB);
    case FIXTURE_DRUM:
        return model.AddColumn(x - 7, y - 7, 8, GROUND_TOP, GROUND_TOP + 28, {{186, 60, 46}, Grain::Metal});
    case FIXTURE_BEACON:
        box(7, 7, 0, 2, Look::DARK_METAL);
        return box(2, 2, 2, 36, Look::DARK_METAL);
    default:
        break;
    }
}

void AddHydrant(BlockModel& model, Cell cell)
{
    AddObject(model, cell.x, cell.y, GROUND + 1, OBJECT_HYDRANT);
}

// It smokes where four cells meet.
void AddManhole(BlockModel& model, Cell cell)
{
    // No half cell is added here: this is the corner that the cell shares with its neighbours
    // towards -x and -y, so the cover lies on all four.
    const float x = Cells(cell.x), y = Cells(cell.y);
    model.AddColumn(x, y, 15, ROAD_TOP - 6, ROAD_TOP + 1, Look::KERB);
    model.AddColumn(x, y, 11, ROAD_TOP - 6, ROAD_TOP + 1, Look::DARK_METAL);
    // The road's surface is at 29 units, which is within level 1, and so is the code.
    AddObject(model, cell.x, cell.y, GROUND - 1, OBJECT_MANHOLE);
}

// Its child has crept out long ago: only eggs that a mission is about are whole.
void AddEggShell(BlockModel& model, Cell cell, bool isLarge)
{
    constexpr Material HOLLOW = {{22, 32, 22}};
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    const float size = isLarge ? 1.2f : 0.85f;
    // A flat foot, the shell, and a dark ball for the opening, moved towards +x and +y. That ball
    // must rise above the shell to be seen: on a large egg it ends at 17 * 1.2 = 20.4 units and
    // the shell at 16 * 1.2 = 19.2.
    model.AddBall({x, y, GROUND_TOP}, {14 * size, 14 * size, 6 * size}, Look::FLESH);
    model.AddBall({x, y, GROUND_TOP + 7 * size}, {10 * size, 10 * size, 9 * size}, Look::FLESH);
    model.AddBall(
        {x + 2 * size, y + 2 * size, GROUND_TOP + 12 * size}, {7 * size, 7 * size, 5 * size}, HOLLOW);
}

void AddBench(BlockModel& model, Cell cell)
{
    // The bench is 44 units long, so it reaches 12 units into the next cell towards +x.
    const float x = Cells(cell.x);
    const float y = Cells(cell.y) + 4;
    model.AddBox({x, y, GROUND_TOP}, {x + 44, y + 14, GROUND_TOP + 8}, Look::DARK_METAL);
    model.AddBox({x, y, GROUND_TOP + 7}, {x + 44, y + 14, GROUND_TOP + 10}, Look::WOOD);
    model.AddBox({x, y, GROUND_TOP + 12}, {x + 44, y + 3, GROUND_TOP + 22}, Look::WOOD);
}

void AddPlanter(BlockModel& model, Cell cell)
{
    const float left = Cells(cell.x);
    const float top = Cells(cell.y);
    // The soil is sunk two units into the ground and ends level with it, so nothing sticks out
    // around the trunk.
    model.AddBox({left + 3, top + 3, GROUND_TOP - 2}, {left + 29, top + 29, GROUND_TOP}, Look::SOIL);
    AddTree(model, cell, false);
}

void AddBin(BlockModel& model, Cell cell)
{
    const float middleX = Cells(cell.x) + 16;
    const float middleY = Cells(cell.y) + 16;
    model.AddColumn(middleX, middleY, 7, GROUND_TOP, GROUND_TOP + 20, {{48, 70, 66}, Grain::Metal});
    model.AddColumn(middleX, middleY, 5, GROUND_TOP + 18, GROUND_TOP + 21, Look::DARK_METAL);
    model.Note(cell.x, cell.y, GROUND).type = CELL_CACHE;
}

// Two levels high, so that it is searched standing.
void AddLocker(BlockModel& model, Cell cell)
{
    const float left = Cells(cell.x) + 2;
    const float top = Cells(cell.y) + 2;
    constexpr float HEIGHT = Levels(2);
    model.AddBox({left, top, GROUND_TOP}, {left + 22, top + 28, GROUND_TOP + HEIGHT}, Look::RUST);
    // Two doors of 11.5 units side by side on the side towards +x, with a gap of two between them.
    // They and their handles stand out from the body, so the locker's back belongs to a wall on
    // its -x side.
    for (const float door : {1.5f, 15.0f})
    {
        model.AddBox({left + 20, top + door, GROUND_TOP + 3},
            {left + 24, top + door + 11.5f, GROUND_TOP + 29}, {{72, 104, 112}, Grain::Metal});
        model.AddBox({left + 22, top + door + 8, GROUND_TOP + 14},
            {left + 26, top + door + 10, GROUND_TOP + 19}, Look::DARK_METAL);
    }
    model.Note(cell.x, cell.y, GROUND + 1).type = CELL_CACHE;
}

static void AddBarrier(BlockModel& model, float x, float y, bool alongX)
{
    // Lengths run along the barrier, whichever way it lies, and heights are measured from the
    // road, which is three units lower than the ground.
    const auto place = [&](float from, float length, float low, float high, const Material& material)
    {
        const float left = x + (alongX ? from : 0);
        const float top = y + (alongX ? 0 : from);
        model.AddBox({left, top, ROAD_TOP + low},
            {left + (alongX ? length : 5), top + (alongX ? 5 : length), ROAD_TOP + high}, material);
    };
    // Six boards of ten units in two colours by turns make a barrier 60 units long, carried by a
    // leg near each end.
    for (int i = 0; i < 6; i++)
        place(static_cast<float>(i) * 10, 10, 14, 23,
            {i % 2 == 0 ? Colour{186, 70, 48} : Colour{186, 190, 186}, Grain::Plain});
    place(6, 4, 0, 14, Look::DARK_METAL);
    place(50, 4, 0, 14, Look::DARK_METAL);
}

void AddRoadWorks(BlockModel& model, Cell cell)
{
    const float left = Cells(cell.x);
    const float top = Cells(cell.y);
    // Fill first, then cut. The block of soil starts at 16 units and the pit ends at 18, so two
    // units of soil remain as its bottom and six as its rim; the other way round the soil would
    // fill the pit again.
    model.AddBox({left, top, Levels(1)}, {left + 64, top + 64, ROAD_TOP}, Look::SOIL);
    model.CutBox({left + 6, top + 6, ROAD_TOP - 11}, {left + 58, top + 58, ROAD_TOP});
    // The barriers stand about 12 units outside the pit's two by two cells on every side, so the
    // road around it must have room for them.
    AddBarrier(model, left + 2, top - 12, true);
    AddBarrier(model, left + 2, top + 72, true);
    AddBarrier(model, left - 12, top + 2, false);
    AddBarrier(model, left + 72, top + 2, false);
}

void AddStall(BlockModel& model, Cell cell, Dice& dice)
{
    static constexpr Colour CLOTHS[] = {{150, 66, 54}, {62, 104, 118}, {150, 124, 68}};
    const Material cloth = {CLOTHS[dice.Roll(3)], Grain::Plain};
    const Material pale = {{160, 162, 152}, Grain::Plain};
    const float left = Cells(cell.x);
    const float top = Cells(cell.y);
    model.AddBox({left + 4, top + 6, GROUND_TOP}, {left + 28, top + 58, GROUND_TOP + 18}, Look::WOOD);
    // Two columns and three rows: i % 2 picks the column and i / 2 the row. The last one, 5, is in
    // column 1 and row 2, so it starts 16 units from the left and 41 from the top.
    for (int i = 0; i < 6; i++)
        model.AddBox({left + 6 + static_cast<float>(i % 2) * 10, top + 9 + static_cast<float>(i / 2) * 16,
                         GROUND_TOP + 18},
            {left + 14 + static_cast<float>(i % 2) * 10, top + 21 + static_cast<float>(i / 2) * 16,
                GROUND_TOP + 22},
            {CLOTHS[i % 3], Grain::Leaves}); // the same on all, or a market fills the set of tiles
    for (const float post : {4.0f, 57.0f})
        model.AddBox({left + 3, top + post, GROUND_TOP}, {left + 6, top + post + 3, GROUND_TOP + 56},
            Look::WOOD, Body::Loose);
    // Six stripes of ten units cover the stall's two cells except for two units at each end. They
    // start two units below the tops of the posts, so that cloth and posts meet.
    for (int i = 0; i < 6; i++)
        model.AddBox({left, top + 2 + static_cast<float>(i) * 10, GROUND_TOP + 54},
            {left + 32, top + 12 + static_cast<float>(i) * 10, GROUND_TOP + 58}, i % 2 == 0 ? cloth : pale,
            Body::Loose);
}
