/*
 * Builds the block models of the nest rooms that hold machines, generators, doors, mouths and
 * eggs. A design function digs and builds its room first, then lays shapes and fixtures into the
 * finished BlockModel, adds light and points, and returns the model by value. DesignMachineHalls
 * goes through the machine scenes and has DesignMachineHall make one model for each that the
 * openings allow; the other public functions make a single room each. Wall machines and the plates
 * that stop them are tied together by a shared number.
 */
#include "places/NestWorks.h"

#include "places/NestParts.h"

#include <optional>

// The rooms of a nest in which something is at work.

namespace
{

// AddMachine puts these codes on the map as objects. A code fixes the direction too: blades and
// saws have one code for each axis and jaws one for each of four directions, so whoever places
// them must choose the code that suits the wall.
enum NestObject
{
    OBJECT_DRILL = 90,
    OBJECT_BLADE_ALONG_Y = 91,
    OBJECT_BLADE_ALONG_X = 92,
    OBJECT_JAW_TO_PLUS_Y = 93,
    OBJECT_JAW_TO_PLUS_X = 94,
    OBJECT_SQUEEZER = 96,
    OBJECT_SAWS_ALONG_Y = 97,
    OBJECT_SAWS_ALONG_X = 98,
    OBJECT_STAMPER = 99,
    OBJECT_MAN_TRAP = 101,
    OBJECT_GRINDER = 108,
    OBJECT_BRASS_GENERATOR = 110,
    OBJECT_TALL_FIELD = 111,
    OBJECT_GREAT_EGG = 112,
    OBJECT_PLAGUE_GENERATOR = 113,
    OBJECT_JAW_TO_MINUS_Y = 129,
    OBJECT_JAW_TO_MINUS_X = 130,
};
// The order counts: ReachesFromWall compares with Blades, so a scene that needs no wall belongs
// before it and one that needs a wall behind it. A scene on the wrong side would either be left
// out of halls where it fits or be designed without a wall.
enum class MachineScene
{
    Drill,
    Vats,
    Kitchen,
    Larder,
    // These reach out of a wall at the back, if there is one.
    Blades,
    Stampers,
    Jaws,
    Saws,
};
// Each kind of machine stops while somebody stands on a plate of its number.
enum MachineNumber
{
    // The values count on from here, which makes SAWS 24. Machine and plate both take their number
    // from this list, so they still match if it is reordered, but they must not run into the
    // numbers of other plates, such as the 40 in DesignPlateHall.
    DRILLS = 20,
    BLADES,
    STAMPERS,
    JAWS,
    SAWS,
};

// What the brood builds is metal that flesh has grown around.
constexpr Material STEEL = {{92, 98, 104}, Grain::Metal};
constexpr Material DARK_STEEL = {{56, 60, 68}, Grain::Metal};

// The number ends up in one byte of the cell's note, so it has to lie between 0 and 255. Without
// one the link is set to 0, which is what machines get that no plate here belongs to.
void AddMachine(BlockModel& model, Cell cell, int code, int number = 0)
{
    AddObject(model, cell.x, cell.y, GROUND, code);
    model.Note(cell.x, cell.y, GROUND).link = static_cast<uint8_t>(number);
}

// Bodies stop at what the map itself does not show.
void Block(BlockModel& model, Cell low, Cell high, int levels)
{
    // Both corners are included: from (3, 3) to (4, 4) with 4 levels, 2 x 2 x 4 = 16 notes become
    // solid. Only their type changes, and marking a cell twice does no harm, so overlapping blocks
    // can make up other shapes than boxes.
    for (int z = GROUND; z < GROUND + levels; z++)
        for (int y = low.y; y <= high.y; y++)
            for (int x = low.x; x <= high.x; x++)
                model.Note(x, y, z).type = CELL_SOLID;
}

// The frame stands around the corner at which cells (3, 3) and (4, 4) meet, not around the middle
// of a cell. The coordinates below are offsets from that corner.
void AddDrill(BlockModel& model, const NestStyle& style)
{
    const float x = Cells(4);
    const float y = Cells(4);
    // Feet stand at three corners, 32 to 48 away from the middle on both axes. The corner towards
    // plus x and plus y, which is lowest in the picture, has none, so that nothing hides the
    // drill.
    for (const Spot& foot : {Spot{-48, -48}, {32, -48}, {-48, 32}})
    {
        model.AddBox({x + foot.x, y + foot.y, GROUND_TOP},
            {x + foot.x + 16, y + foot.y + 16, GROUND_TOP + 96}, DARK_STEEL);
        model.AddBall({x + foot.x + 8, y + foot.y + 8, GROUND_TOP}, {15, 15, 14}, style.flesh);
    }
    // A column from Levels(1) up to GROUND_TOP ends level with the ground: it colours the floor
    // and adds no height. The other rooms draw their rings and beds in the same way.
    model.AddColumn(x, y, 40, Levels(1), GROUND_TOP, style.glow);
    // It bites into a heap that keeps everybody from below it.
    model.AddBall({x, y, GROUND_TOP}, {34, 34, 18}, style.ground.top);
    AddMachine(model, {4, 4}, OBJECT_DRILL, DRILLS);
    // The gallows are open in front, where one sees it go up and down.
    model.AddBox({x - 50, y - 50, GROUND_TOP + 84}, {x + 50, y - 36, GROUND_TOP + 96}, STEEL);
    // The two beams meet over the back foot. Their tops are level with those of the feet at 96,
    // and they stick out 2 beyond the feet, at 50 against 48.
    model.AddBox({x - 50, y - 50, GROUND_TOP + 84}, {x - 36, y + 50, GROUND_TOP + 96}, STEEL);
}

// Three vats stand at the corners of a square, centred on cell corners, and the fourth corner
// towards the viewer stays free of them.
void AddVats(BlockModel& model, const NestStyle& style)
{
    for (const Cell cell : {Cell{3, 3}, {7, 3}, {3, 7}})
    {
        const float x = Cells(cell.x);
        const float y = Cells(cell.y);
        model.AddColumn(x, y, 31, GROUND_TOP, GROUND_TOP + 10, style.flesh);
        model.AddColumn(x, y, 27, GROUND_TOP, GROUND_TOP + 48, STEEL);
        // The rim is 3 wider than the body of 27 and takes up its last 8 units of height.
        model.AddColumn(x, y, 30, GROUND_TOP + 40, GROUND_TOP + 48, DARK_STEEL);
        // The liquid rises to 49, one above rim and body at 48. At the same height it would share
        // its surface with the steel.
        model.AddColumn(x, y, 24, GROUND_TOP + 40, GROUND_TOP + 49, style.ground.liquid);
    }
    // Two pipes join the vats at (3, 3) and (7, 3), at heights 20 to 25 and 28 to 33, both below
    // the rims. They run from middle to middle, so their ends are hidden inside the vats.
    for (const float z : {20.0f, 28.0f})
        model.AddBox({Cells(3), Cells(3) - 4, GROUND_TOP + z}, {Cells(7), Cells(3) + 4, GROUND_TOP + z + 5},
            style.bone);
    AddCocoon(model, {7, 6}, style);
}

// Devices that are busy with prey and harm nobody else.
struct Device
{
    Cell cell;
    int code;
};
void AddDevices(BlockModel& model, std::initializer_list<Device> devices, const NestStyle& style)
{
    for (const auto& [cell, code] : devices)
    {
        // Half a cell is added because a device stands in the middle of its cell, while the vats
        // stand on corners.
        const float x = Cells(cell.x) + 16;
        const float y = Cells(cell.y) + 16;
        model.AddColumn(x, y, 40, Levels(1), GROUND_TOP, DARK_STEEL);
        // Drawn after the steel with a radius 8 smaller, so a ring of steel 8 wide is left around
        // the flesh. In the other order the steel would cover it.
        model.AddColumn(x, y, 32, Levels(1), GROUND_TOP, style.flesh);
        // The object takes one cell of the map, and this keeps bodies out of that cell for two
        // levels. No number is passed on to AddMachine, so no plate of this room stops a device.
        Block(model, cell, cell, 2);
        AddMachine(model, cell, code);
    }
}

void AddKitchen(BlockModel& model, const NestStyle& style)
{
    // Both devices have x 3, and the channel below counts on that: it is a strip along the middle
    // of that column of cells, starting and ending beside the two beds.
    AddDevices(model, {{{3, 2}, OBJECT_SQUEEZER}, {{3, 7}, OBJECT_GRINDER}}, style);
    // A channel between them carries off what is left.
    model.AddBox({Cells(3) + 8, Cells(3) + 16, Levels(1)}, {Cells(4) - 8, Cells(6) + 16, GROUND_TOP},
        style.ground.liquid);
    AddCocoon(model, {7, 7}, style);
}

void AddLarder(BlockModel& model, const NestStyle& style)
{
    AddDevices(model, {{{7, 3}, OBJECT_MAN_TRAP}}, style);
    for (const Cell cell : {Cell{2, 2}, {2, 4}, {3, 7}})
        AddCocoon(model, cell, style);
    AddSpike(model, {7, 7}, 5, style);
}

// --- Machines that reach out of a wall at the back, and what they guard.

struct BackWall
{
    // True for the wall at y 0, which runs along x, and false for the wall at x 0, which runs
    // along y.
    bool alongX = true;
    // Lets one set of numbers serve both walls. At(7, 6) is cell (7, 6) at the upper wall and (6,
    // 7) at the left one. Depth 0 lies in the wall itself and depth 1 is the first row before it.
    Cell At(int along, int depth) const { return alongX ? Cell{along, depth} : Cell{depth, along}; }
};
// A side is a wall if no way opens there. The upper wall is preferred where both are closed, and
// where both are open the result is empty, which callers have to check before they use it.
std::optional<BackWall> FindBackWall(int sides)
{
    if ((sides & ROAD_UP) == 0)
        return BackWall{true};
    if ((sides & ROAD_LEFT) == 0)
        return BackWall{false};
    return {};
}

// Where it is wise not to stand: worn steel between two pillars, with a rail before it. Ways lead around it,
// and whoever wants to go in finds the gap.
struct Pen
{
    // Both ends are included. The pen also needs the cell before the first and the one after the
    // last for its pillars, and one row more than its depth for the rail.
    int from, to; // the cells along the wall that machines reach
    int depth;
};
void AddPen(BlockModel& model, const BackWall& wall, const Pen& pen, const NestStyle& style)
{
    // Draws a box over whole cells, both corners included, and draws it in by rim on all four
    // sides. At swaps both corners alike, so low stays low whichever way the wall runs.
    const auto add = [&](Cell low, Cell high, float rim, float bottom, float top, const Material& material)
    {
        model.AddBox({Cells(low.x) + rim, Cells(low.y) + rim, bottom},
            {Cells(high.x + 1) - rim, Cells(high.y + 1) - rim, top}, material);
    };
    const Cell low = wall.At(pen.from, 1), high = wall.At(pen.to, pen.depth);
    add(low, high, 0, Levels(1), GROUND_TOP, style.bone);
    // Drawn in by 5 over the bone, of which a frame of that width remains.
    add(low, high, 5, Levels(1), GROUND_TOP, DARK_STEEL);
    for (const int along : {pen.from - 1, pen.to + 1})
    {
        // The pillars run the full depth of the pen; the glowing tip sits on the front cell alone.
        add(wall.At(along, 1), wall.At(along, pen.depth), 6, GROUND_TOP, GROUND_TOP + 22, DARK_STEEL);
        add(wall.At(along, pen.depth), wall.At(along, pen.depth), 9, GROUND_TOP + 22, GROUND_TOP + 28,
            style.glow);
    }
    // The rail ends one cell short of the pen's end, and that is the gap. For cells 3 to 6 with
    // depth 2 it runs along cells 2 to 5 in row 3 and leaves the way into cell 6 open.
    for (const float height : {4.0F, 12.0F})
        add(wall.At(pen.from - 1, pen.depth + 1), wall.At(pen.to - 1, pen.depth + 1), 13, GROUND_TOP + height,
            GROUND_TOP + height + 3, STEEL);
    // One post for each cell of the rail. Posts are inset by 12 and the bars by 13, so the bars
    // run inside them, and both bars lie below the posts' top at 16.
    for (int along = pen.from - 1; along < pen.to; along++)
        add(wall.At(along, pen.depth + 1), wall.At(along, pen.depth + 1), 12, GROUND_TOP, GROUND_TOP + 16,
            DARK_STEEL);
}

void AddWallMachines(BlockModel& model, MachineScene scene, const BackWall& wall, const NestStyle& style)
{
    // The code parameters are named for the way the wall runs, not the machine. Blades come out of
    // the wall, so at a wall along x they need the code along y, while saws run along the wall and
    // have the same axis.
    const auto put = [&](int along, int depth, int codeAlongX, int codeAlongY, int number)
    { AddMachine(model, wall.At(along, depth), wall.alongX ? codeAlongX : codeAlongY, number); };
    // Row 6 is well in front of the rail, which stands in row 3 at most, so the plate can be
    // reached without entering the pen.
    const auto plate = [&](int number) { AddNestPlate(model, wall.At(7, 6), style, number); };
    switch (scene)
    {
    case MachineScene::Blades:
        AddPen(model, wall, {3, 6, 2}, style);
        for (int i = 3; i <= 6; i++)
            put(i, 2, OBJECT_BLADE_ALONG_Y, OBJECT_BLADE_ALONG_X, BLADES);
        plate(BLADES);
        break;
    case MachineScene::Stampers:
        AddPen(model, wall, {3, 6, 2}, style);
        for (const int i : {4, 6})
        {
            // There is one stamper code for both walls, so the cells are given outright instead of
            // through At. They are (4, 1) and (6, 1) at the upper wall, (2, 3) and (2, 5) at the
            // left one; At would give (1, 4) and (1, 6) there.
            const Cell cell = wall.alongX ? Cell{i, 1} : Cell{2, i - 1};
            AddMachine(model, cell, OBJECT_STAMPER, STAMPERS);
        }
        plate(STAMPERS);
        break;
    case MachineScene::Jaws:
        AddPen(model, wall, {2, 7, 1}, style);
        // The jaws stand in the pillars' cells at both ends, 1 and 8, and face each other across
        // cells 2 to 7.
        put(1, 1, OBJECT_JAW_TO_PLUS_X, OBJECT_JAW_TO_PLUS_Y, JAWS);
        put(8, 1, OBJECT_JAW_TO_MINUS_X, OBJECT_JAW_TO_MINUS_Y, JAWS);
        plate(JAWS);
        break;
    case MachineScene::Saws:
        AddPen(model, wall, {2, 7, 1}, style);
        put(1, 1, OBJECT_SAWS_ALONG_X, OBJECT_SAWS_ALONG_Y, SAWS);
        plate(SAWS);
        break;
    default:
        break;
    }
}

bool ReachesFromWall(MachineScene scene)
{
    return scene >= MachineScene::Blades;
}

} // namespace

// For a scene from Blades on, the caller must have made sure that there is a back wall, since it
// is used here without another check. Digging comes before Build, as the model is made from the
// finished cavern.
static BlockModel DesignMachineHall(const Openings& openings, const NestStyle& style, MachineScene scene)
{
    const std::optional<BackWall> wall = FindBackWall(openings.sides);
    Cavern cavern(style.ground);
    cavern.DigHall(openings);
    // Opens the row right before the wall, cells 1 to 8, where the pen and its pillars will stand.
    // The scene is asked in the loop's condition, so an empty wall is not touched in scenes that
    // do without one.
    for (int i = 1; i <= 8 && ReachesFromWall(scene); i++)
    {
        const Cell cell = wall->At(i, 1);
        cavern.Dig(cell.x, cell.y, cell.x, cell.y);
    }
    const bool hasBait = scene == MachineScene::Blades || scene == MachineScene::Stampers;
    // At depth 0 this is a hollow in the wall itself, behind the middle of the pen: one has to
    // cross the cells that the machines reach to get there.
    const Cell bait = wall ? wall->At(5, 0) : Cell{};
    if (hasBait)
        cavern.Dig(bait.x, bait.y, bait.x, bait.y);
    BlockModel model = cavern.Build();
    switch (scene)
    {
    case MachineScene::Drill:
        AddDrill(model, style);
        break;
    case MachineScene::Vats:
        AddVats(model, style);
        break;
    case MachineScene::Kitchen:
        AddKitchen(model, style);
        break;
    case MachineScene::Larder:
        AddLarder(model, style);
        break;
    default:
        AddWallMachines(model, scene, *wall, style);
        break;
    }
    // Has to wait until here because the cocoon is put into the built model, though its cell was
    // dug earlier.
    if (hasBait)
        AddCocoon(model, bait, style);
    AddLight(model, 6, 4, GROUND + 5, 7, scene == MachineScene::Vats ? style.ground.light : style.light);
    AddPoint(model, 8, 4, GROUND, POINT_BROOD);
    AddPoint(model, 5, 8, GROUND, POINT_BROOD);
    AddPoint(model, 8, 8, GROUND, POINT_COMPANION);
    return model;
}

// Four scenes fit everywhere, so the result is never empty; with a back wall there are eight. The
// check here is what lets DesignMachineHall use the wall freely.
std::vector<BlockModel> DesignMachineHalls(const Openings& openings, const NestStyle& style)
{
    using enum MachineScene;
    std::vector<BlockModel> halls;
    for (const MachineScene scene : {Drill, Vats, Kitchen, Larder, Blades, Stampers, Jaws, Saws})
        if (!ReachesFromWall(scene) || FindBackWall(openings.sides))
            halls.push_back(DesignMachineHall(openings, style, scene));
    return halls;
}

BlockModel DesignGeneratorHall(const Openings& openings, const NestStyle& style, int code)
{
    BlockModel model = BuildHall(style.ground, openings);
    const float middle = Cells(4) + 4;
    // Three discs of radius 62, 50 and 38, each drawn over the one before, leave rings of bone and
    // glow around a middle of bone.
    for (int i = 0; i < 3; i++)
        model.AddColumn(middle, middle, 62 - 12 * static_cast<float>(i), Levels(1), GROUND_TOP,
            i % 2 == 0 ? style.bone : style.glow);
    for (const Cell cell : {Cell{2, 2}, {6, 2}, {2, 6}})
        AddSpike(model, cell, 5, style);
    // The Mind's stand aside of their code.
    AddMachine(model, code == OBJECT_OF_MIND ? Cell{2, 3} : Cell{4, 4}, code);
    AddLight(model, 6, 4, GROUND + 5, 8, style.light);
    AddPoint(model, 8, 5, GROUND, POINT_BROOD);
    AddPoint(model, 5, 8, GROUND, POINT_BROOD);
    return model;
}

BlockModel DesignLairDoor(const Openings& openings, const NestStyle& style)
{
    // Anything but a straight way along x is treated as one along y.
    const bool alongX = openings.sides == ROAD_X;
    Cavern cavern(style.ground);
    cavern.DigTunnels(openings);
    BlockModel model = cavern.Build();
    // The door's number follows from the direction: 0 for ways along x and 1 for those along y.
    AddBarrier(model, alongX ? ROAD_LEFT : ROAD_UP, style, Barrier::Door, alongX ? 0 : 1);
    AddLight(model, alongX ? 2 : 5, alongX ? 5 : 2, GROUND + 5, 7, style.light);
    AddPoint(model, 5, 5, GROUND, POINT_BROOD);
    AddPoint(model, alongX ? 7 : 4, alongX ? 4 : 7, GROUND, POINT_BROOD);
    return model;
}

BlockModel DesignPlateHall(const Openings& openings, const NestStyle& style)
{
    constexpr int OPENS_BY_RULE = 40;
    BlockModel model = BuildHall(style.ground, openings);
    // The plate fills cell (4, 4), so its surroundings are centred half a cell further on than the
    // cell's corner.
    const float middle = Cells(4) + 16;
    model.AddColumn(middle, middle, 58, Levels(1), GROUND_TOP, style.flesh);
    // Gives the middle back to the plain floor, so that a ring of flesh 18 wide surrounds the
    // plate.
    model.AddColumn(middle, middle, 40, Levels(1), GROUND_TOP, style.ground.floor);
    AddNestPlate(model, {4, 4}, style, OPENS_BY_RULE);
    for (const Cell cell : {Cell{2, 2}, {7, 2}, {2, 7}})
        AddSpike(model, cell, 6, style);
    AddLight(model, 6, 4, GROUND + 5, 8, style.light);
    AddPoint(model, 8, 5, GROUND, POINT_BROOD);
    AddPoint(model, 5, 8, GROUND, POINT_BROOD);
    return model;
}

// A mouth is made for each closed side at the back, so there can be two, one or none, and a point
// of arrival exists just where there is a mouth.
BlockModel DesignNicheHall(const Openings& openings, const NestStyle& style)
{
    constexpr int COMES_TO_PLUS_X = 15, COMES_TO_PLUS_Y = 16;
    constexpr Material HOLLOW = {{34, 20, 22}};
    BlockModel model = BuildHall(style.ground, openings);
    // A mouth in the wall, out of which they come.
    for (const RoadSide side : {ROAD_UP, ROAD_LEFT})
    {
        if ((openings.sides & side) != 0)
            continue;
        const bool isUp = side == ROAD_UP;
        const auto add = [&](float half, float height, float out, const Material& material)
        {
            const float along = Cells(5), wall = Cells(1) + 4;
            // The same numbers serve both walls: along and wall change places, and so do the half
            // width and how far it sticks out.
            model.AddBall({isUp ? along : wall, isUp ? wall : along, GROUND_TOP + 34},
                {isUp ? half : out, isUp ? out : half, height}, material, Body::Loose);
        };
        // Each layer is narrower than the last but sticks out further, 10, 13, 15 and 17, so that
        // it shows in front of it. Changing one depth alone can make a layer vanish.
        add(42, 44, 10, style.flesh);
        add(32, 35, 13, style.bone);
        add(26, 31, 15, HOLLOW);
        add(5, 27, 17, style.glow);
        // The cell right before the mouth. The point's code carries the direction away from the
        // wall: plus y from the upper one, plus x from the left one.
        const Cell before = isUp ? Cell{5, 1} : Cell{1, 5};
        AddPoint(model, before.x, before.y, GROUND, isUp ? COMES_TO_PLUS_Y : COMES_TO_PLUS_X);
    }
    AddCocoon(model, {7, 7}, style);
    AddLight(model, 6, 4, GROUND + 5, 7, style.ground.light);
    AddPoint(model, 8, 4, GROUND, POINT_BROOD);
    AddPoint(model, 4, 8, GROUND, POINT_BROOD);
    AddPoint(model, 6, 6, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignShieldHall(const Openings& openings, const NestStyle& style)
{
    constexpr Cell LOW{4, 3}, HIGH{5, 4};
    BlockModel model = BuildHall(style.ground, openings);
    // The low corner of the high cell is the middle of the block of 2 x 2 cells, so the discs lie
    // evenly around it.
    const float x = Cells(HIGH.x);
    const float y = Cells(HIGH.y);
    model.AddColumn(x, y, 70, Levels(1), GROUND_TOP, style.flesh);
    model.AddColumn(x, y, 56, Levels(1), GROUND_TOP, DARK_STEEL);
    // Cables that run to the shields.
    for (const bool alongX : {true, false})
        model.AddBox({alongX ? x : x - 5, alongX ? y - 5 : y, Levels(1)},
            {alongX ? Cells(9) : x + 5, alongX ? y + 5 : Cells(9), GROUND_TOP}, style.glow);
    // The generator's object is placed at LOW alone; this makes the whole block solid, two levels
    // high.
    Block(model, LOW, HIGH, 2);
    AddMachine(model, LOW, OBJECT_BRASS_GENERATOR);
    AddLight(model, 7, 4, GROUND + 5, 8, LIGHT_RED | LIGHT_GREEN);
    AddPoint(model, 8, 6, GROUND, POINT_BROOD);
    AddPoint(model, 3, 8, GROUND, POINT_BROOD);
    return model;
}

BlockModel DesignEggHall(const Openings& openings, const NestStyle& style)
{
    BlockModel model = BuildHall(style.ground, openings);
    // The shell is gone one day; its bed stays.
    const float middle = Cells(4);
    model.AddColumn(middle, middle, 66, Levels(1), GROUND_TOP, style.flesh);
    model.AddColumn(middle, middle, 44, GROUND_TOP, GROUND_TOP + 9, style.flesh);
    // Ends one unit above the flesh around it, so the liquid shows as a pool 34 wide from the
    // middle within a border of 10.
    model.AddColumn(middle, middle, 34, GROUND_TOP + 4, GROUND_TOP + 10, style.ground.liquid);
    Block(model, {3, 3}, {4, 4}, 4);
    AddMachine(model, {4, 5}, OBJECT_GREAT_EGG);
    // Eight fields, four at x 6 and four at y 6, stand between the egg and the two sides of the
    // hall that are nearer to the viewer.
    for (int i = 2; i <= 5; i++)
    {
        AddMachine(model, {6, i}, OBJECT_TALL_FIELD);
        AddMachine(model, {i, 6}, OBJECT_TALL_FIELD);
    }
    for (const Cell cell : {Cell{8, 2}, {2, 8}})
        AddCocoon(model, cell, style);
    AddLight(model, 7, 4, GROUND + 5, 8, style.light);
    AddPoint(model, 8, 5, GROUND, POINT_BROOD);
    AddPoint(model, 5, 8, GROUND, POINT_BROOD);
    AddPoint(model, 8, 8, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignPlagueSource(const Openings& openings, const NestStyle& style)
{
    BlockModel model = BuildHall(style.ground, openings);
    const float middle = Cells(4);
    // The radii leave a border of flesh 12 wide, then a moat of 10. Comparing with 100 is exact,
    // because these values have no rounding in a float.
    for (const float radius : {112.0f, 100.0f, 90.0f})
        model.AddColumn(
            middle, middle, radius, Levels(1), GROUND_TOP, radius == 100 ? style.ground.liquid : style.flesh);
    // The first two blocks cross and cover 4 x 4 cells without the corners, which comes close to a
    // round foot of 12 cells, three levels high. The third raises the inner 2 x 2 cells to five.
    Block(model, {2, 3}, {5, 4}, 3);
    Block(model, {3, 2}, {4, 5}, 3);
    Block(model, {3, 3}, {4, 4}, 5);
    AddMachine(model, {8, 9}, OBJECT_PLAGUE_GENERATOR); // which grows behind its code
    AddLight(model, 7, 4, GROUND + 5, 9, style.ground.light);
    AddLight(model, 4, 7, GROUND + 5, 9, style.ground.light);
    AddPoint(model, 8, 5, GROUND, POINT_BROOD);
    AddPoint(model, 5, 8, GROUND, POINT_BROOD);
    return model;
}
