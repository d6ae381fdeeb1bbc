/*
 * Builds the outdoor block models of the monastery, one slot at a time. A design starts from a
 * base shape, either a Cavern dug as court or tunnels and overgrown with pines, or a walled court
 * in the CLOISTER style, and then places furniture, lights, notes and points on it. Digging comes
 * before Build, and later solids take over the space of earlier ones, so the order of calls
 * decides what is seen. Where a design depends on its roads, one flag swaps x and y in its
 * coordinates. LiftYard works afterwards on a finished yard and changes it in place.
 */
#include "places/MonasteryDesigns.h"

#include "HouseParts.h"
#include "places/MonasteryParts.h"

#include <tuple>

using namespace Lama;

namespace
{

// Far edge of a slot in model units, so a box from 0 to END spans the whole slot.
constexpr float END = Cells(BlockModel::SIZE);
constexpr Material ICE = {{128, 166, 188}, Grain::Metal};
// Designated initialisers have to keep the order in which CavernStyle declares its fields. Fields
// left out here, such as isBuilt, take their defaults.
constexpr CavernStyle MOUNTAIN = {.floor = {{128, 136, 152}, Grain::Earth},
    .wall = {{108, 110, 118}, Grain::Hide},
    .top = SNOW,
    .liquid = {{92, 116, 136}, Grain::Hide},
    .light = LIGHT_BLUE};
constexpr CavernStyle CLOISTER = {
    .floor = SLATE, .wall = WHITEWASH, .top = MAROON, .liquid = ICE, .isBuilt = true};

// Pines under snow cover the slopes.
std::vector<Mound> PlantPines()
{
    constexpr Material NEEDLES = {{44, 70, 62}, Grain::Leaves};
    std::vector<Mound> mounds;
    // x and y place a pine, but z is no height: it scales the whole tree, its radii as well as the
    // heights of its tiers.
    for (const Place& pine : {Place{1.1f, 1.0f, 1}, {3.5f, 0.9f, 0.8f}, {2.5f, 2.6f, 1.1f},
             {0.7f, 3.4f, 0.8f}, {4.2f, 3.3f, 0.9f}, {2.3f, 4.5f, 0.8f}})
        for (int i = 0; i < 3; i++)
        {
            // Three tiers that shrink as they rise. At scale 1 the radii are 34, 25 and 16 around
            // heights 8, 29 and 50, and with a half height of 14 each tier reaches 7 units into
            // the next, so no gap shows.
            const float radius = (34 - 9 * static_cast<float>(i)) * pine.z;
            const float z = (8 + 21 * static_cast<float>(i)) * pine.z;
            mounds.push_back({{pine.x, pine.y, z}, {radius, radius, 14 * pine.z}, NEEDLES});
            // The snow cap is narrower, so needles stay visible at the rim. It is centred 7 higher
            // with a half height of 9, which brings its top to 16 against 14 for the needles, and
            // it leans a little towards -x and -y.
            mounds.push_back({{pine.x - 0.06f, pine.y - 0.06f, z + 7 * pine.z},
                {radius * 0.8f, radius * 0.8f, 9 * pine.z}, SNOW});
        }
    return mounds;
}

// Last step of each mountain design. The cavern is turned into blocks here, so digging or sinking
// it after this call no longer reaches the returned model.
BlockModel BuildMountain(const Cavern& cavern, const Openings& neighbours)
{
    // Planted once, on the first call, and shared by all later ones; the list must stay
    // independent of the arguments.
    static const std::vector<Mound> PINES = PlantPines();
    BlockModel model = cavern.Build();
    cavern.AddMounds(model, PINES, neighbours);
    return model;
}

BlockModel MakeSnowfield(const Openings& openings)
{
    Cavern cavern(MOUNTAIN);
    cavern.DigCourt(openings);
    return BuildMountain(cavern, openings);
}

// PaintWall is handed over as a function for BuildCourt to use, in the place where the halls pass
// their mural.
BlockModel MakeYard(const Openings& openings)
{
    return BuildCourt(CLOISTER, openings, PaintWall);
}

// Like an open gate of two posts with two roofs.
void AddGateFrame(BlockModel& model, float y)
{
    const float top = Levels(GROUND + 5);
    // Left edges of the two posts. Being 18 wide, they stand equally far from Cells(5), the middle
    // of the gate.
    for (const float x : {Cells(2) + 10, Cells(7) + 4})
    {
        model.AddBox({x - 4, y - 4, GROUND_TOP}, {x + 22, y + 22, GROUND_TOP + 10}, SLATE);
        model.AddBox({x, y, GROUND_TOP + 10}, {x + 18, y + 18, top}, LACQUER);
        model.AddBox({x - 2, y - 2, GROUND_TOP + 52}, {x + 20, y + 20, GROUND_TOP + 58}, GOLD);
    }
    // The beams over the passage are Body::Loose, while the posts keep the default body. This one
    // ends at top, exactly where the lower roof starts.
    model.AddBox({Cells(2), y + 2, top - 14}, {Cells(8), y + 16, top}, LACQUER, Body::Loose);
    AddRoof(model, {Cells(2) - 14, y - 14}, {Cells(8) + 14, y + 32}, top);
    // A shorter beam carries the second roof. It begins 20 above the base of the first roof and
    // ends at top + 34, the height passed to the next AddRoof, so both numbers have to change
    // together.
    model.AddBox({Cells(4), y + 4, top + 20}, {Cells(6), y + 14, top + 34}, LACQUER, Body::Loose);
    AddRoof(model, {Cells(4) - 16, y - 10}, {Cells(6) + 16, y + 28}, top + 34);
}

void AddCairn(BlockModel& model, Cell cell)
{
    // Adding 1 puts the centre on the corner shared by four cells, not in the middle of one: cell
    // {3, 3} gives Cells(4), Cells(4). DesignSnow ties its flags to that same point.
    const float x = Cells(cell.x + 1);
    const float y = Cells(cell.y + 1);
    model.AddBall({x, y, GROUND_TOP}, {28, 28, 18}, {{120, 122, 128}, Grain::Gravel});
    model.AddBall({x, y, GROUND_TOP + 16}, {17, 17, 13}, {{132, 132, 136}, Grain::Gravel});
    // The pole ends at 88, just above the 86 at which the flags of the cairn scene are fastened.
    model.AddColumn(x, y, 2, GROUND_TOP, GROUND_TOP + 88, LACQUER);
}

} // namespace

// Path is made of tunnels and returns early, because the other scenes share an open court and the
// dwellers at the end.
BlockModel DesignSnow(const Openings& openings, SnowScene scene)
{
    if (scene == SnowScene::Path)
    {
        Cavern cavern(MOUNTAIN);
        cavern.DigTunnels(openings);
        BlockModel path = BuildMountain(cavern, openings);
        AddLantern(path, {7, 7}, GROUND + 1);
        AddDwellers(path, {5, 6}, {6, 5});
        return path;
    }
    BlockModel model = MakeSnowfield(openings);
    // Path has already returned, so the default case is there for completeness and would leave the
    // snowfield bare.
    switch (scene)
    {
    case SnowScene::Cairn:
        AddCairn(model, {3, 3});
        AddFlags(
            model, {Cells(4), Cells(4), GROUND_TOP + 86}, {Cells(8) + 16, Cells(2) + 16, GROUND_TOP + 50});
        AddFlags(
            model, {Cells(4), Cells(4), GROUND_TOP + 86}, {Cells(2) + 16, Cells(8) + 16, GROUND_TOP + 50});
        AddLantern(model, {7, 7});
        break;
    case SnowScene::Pines:
        for (const Cell cell : {Cell{2, 2}, {6, 2}, {3, 6}, {7, 7}})
            AddPine(model, cell, 1);
        AddChest(model, {2, 7});
        break;
    case SnowScene::FrozenPond:
        // Both columns fill the same height, flush with the ground. The ice comes second and
        // replaces the inner 80 units, which leaves a rim of snow 8 wide; in the other order the
        // snow would cover the ice.
        model.AddColumn(Cells(5), Cells(5), 88, Levels(1), GROUND_TOP, SNOW);
        model.AddColumn(Cells(5), Cells(5), 80, Levels(1), GROUND_TOP, ICE);
        AddPine(model, {8, 2}, 1);
        AddLantern(model, {2, 8});
        break;
    default:
        break;
    }
    AddDwellers(model, {8, 5}, {5, 8});
    return model;
}

// Uses two caverns: the first is never built and only tells which cells belong to the way, the
// second is the court that gets sunk everywhere else. Planks, ropes and posts are then laid along
// the way.
BlockModel DesignGorge(const Openings& openings)
{
    Cavern way(MOUNTAIN);
    // Passes on the sides alone, so that other fields of the openings have no influence on the
    // shape of the way.
    way.DigTunnels({.sides = openings.sides});
    Cavern cavern(MOUNTAIN);
    cavern.DigCourt(openings);
    // Sinks cell by cell, with the same cell given as both corners. This has to be finished before
    // BuildMountain, which reads the cavern.
    for (int y = 0; y < BlockModel::SIZE; y++)
        for (int x = 0; x < BlockModel::SIZE; x++)
            if (!way.IsFloor(x, y))
                cavern.Sink(x, y, x, y);
    BlockModel model = BuildMountain(cavern, openings);
    // One open side along x is enough to lay the bridge along x, even if there are others along y.
    // Without one it runs along y.
    const bool alongX = (openings.sides & ROAD_X) != 0;
    // The planks are four cells wide, from Cells(3) to Cells(7), and 8 thick with their upper side
    // flush with the ground, so one walks onto them without a step.
    const Place low = alongX ? Place{0, Cells(3), GROUND_TOP - 8} : Place{Cells(3), 0, GROUND_TOP - 8};
    const Place high = alongX ? Place{END, Cells(7), GROUND_TOP} : Place{Cells(7), END, GROUND_TOP};
    model.AddBox(low, high, {{132, 98, 68}, Grain::Planks});
    constexpr Material ROPE = {{168, 144, 104}, Grain::Plain};
    // The second side is set back by 4, the thickness of a post, so both railings stand on the
    // planks and not beside them.
    for (const float side : {Cells(3), Cells(7) - 4})
    {
        for (const float z : {14.0f, 26.0f})
            model.AddBox(alongX ? Place{0, side, GROUND_TOP + z} : Place{side, 0, GROUND_TOP + z},
                alongX ? Place{END, side + 3, GROUND_TOP + z + 2} : Place{side + 3, END, GROUND_TOP + z + 2},
                ROPE, Body::Loose);
        // A post for every second cell. It starts at 30 within its cell and is 4 wide, so it
        // straddles the border to the next; its height of 30 takes in both ropes, at 14 and 26.
        for (int post = 0; post < BlockModel::SIZE; post += 2)
        {
            const float at = Cells(post) + 30;
            model.AddBox(alongX ? Place{at, side, GROUND_TOP} : Place{side, at, GROUND_TOP},
                alongX ? Place{at + 4, side + 4, GROUND_TOP + 30} : Place{side + 4, at + 4, GROUND_TOP + 30},
                Look::BARK, Body::Loose);
        }
    }
    // Both places are in the middle of the planks. The {8, 5} and {5, 8} of the open courts would
    // not do, since one of them lies beside the bridge whichever way it runs.
    AddDwellers(model, {5, 5}, {5, 5});
    return model;
}

// The squad arrives here, so no dwellers are added.
BlockModel DesignLanding(const Openings& openings)
{
    BlockModel model = MakeSnowfield(openings);
    model.AddColumn(Cells(5), Cells(5), 70, Levels(1), GROUND_TOP, SLATE);
    model.AddColumn(Cells(5), Cells(5), 40, Levels(1), GROUND_TOP, {{126, 172, 190}, Grain::Plain, true});
    AddLantern(model, {2, 2});
    AddLantern(model, {8, 2});
    AddLantern(model, {2, 8});
    AddPoint(model, 4, 4, GROUND, POINT_SQUAD);
    return model;
}

BlockModel DesignWayGate(const Openings& openings, int code)
{
    BlockModel model = MakeSnowfield(openings);
    // Replaces the surface up to GROUND_TOP instead of lying on it, so the paving makes no step.
    model.AddBox({Cells(2), Cells(3), Levels(1)}, {Cells(8), Cells(8), GROUND_TOP}, SLATE);
    // With this y the plinths cover Cells(2) + 4 to Cells(2) + 30. The frame thus stands just
    // before the paving, which begins at Cells(3).
    AddGateFrame(model, Cells(2) + 8);
    AddLantern(model, {1, 5});
    AddLantern(model, {8, 5});
    AddExit(model, 4, 5, GROUND, code);
    AddDwellers(model, {8, 8}, {3, 8});
    return model;
}

// The cavern is left undug, so this is solid mountain. The openings are those of the neighbours
// and matter only to the placing of the pines.
BlockModel DesignSlope(const Openings& neighbours)
{
    return BuildMountain(Cavern(MOUNTAIN), neighbours);
}

BlockModel DesignCloister(const Openings& openings, YardScene scene)
{
    BlockModel model = MakeYard(openings);
    switch (scene)
    {
    case YardScene::Wheels:
        // Six wheels along row 2 and four down column 2. Starting the column at 4 avoids a second
        // wheel in {2, 2} and leaves {2, 3} free at the corner.
        for (int i = 2; i <= 7; i++)
        {
            AddWheel(model, {i, 2});
            if (i > 3)
                AddWheel(model, {2, i});
        }
        AddLantern(model, {7, 7});
        break;
    case YardScene::Stupas:
        AddStupa(model, Cells(3) + 8, Cells(3) + 8, 1);
        // Both strings start at the same point high on the stupa, so moving the stupa means moving
        // the flags too.
        for (const Cell post : {Cell{8, 2}, {2, 8}})
            AddFlags(model, {Cells(3) + 8, Cells(3) + 8, GROUND_TOP + 120},
                {Cells(post.x) + 16, Cells(post.y) + 16, GROUND_TOP + 46});
        AddLantern(model, {7, 7});
        break;
    case YardScene::Cells:
        for (const Cell cell : {Cell{1, 1}, {4, 1}, {1, 5}})
            AddCell(model, cell);
        AddChest(model, {8, 2});
        AddLantern(model, {6, 6});
        break;
    case YardScene::Garden:
        // Raked gravel around three stones.
        model.AddBox({Cells(2), Cells(2), Levels(1)}, {Cells(7), Cells(7), GROUND_TOP},
            {{196, 192, 178}, Grain::Shutter});
        // Here z is the radius. The centres lie at ground height, so half of each stone is buried:
        // the first, with radius 24, rises 28.8.
        for (const Place& stone : {Place{3.4f, 3.2f, 24}, {5.6f, 4.4f, 17}, {3.8f, 5.8f, 13}})
            model.AddBall({Cells(stone.x), Cells(stone.y), GROUND_TOP}, {stone.z, stone.z, stone.z * 1.2f},
                {{102, 106, 112}, Grain::Concrete});
        AddPine(model, {7, 2}, 1);
        AddLantern(model, {2, 7});
        break;
    case YardScene::Plate:
    {
        constexpr int PLATE_TILE = 985;
        // The number the plate carries. DesignHighGate gives its plates and doors the number 2,
        // which keeps the two groups apart.
        constexpr int PLATE = 1;
        model.AddColumn(Cells(5) + 16, Cells(5) + 16, 76, Levels(1), GROUND_TOP, MAROON);
        model.AddColumn(Cells(5) + 16, Cells(5) + 16, 68, Levels(1), GROUND_TOP, SLATE);
        AddMonksPlate(model, {5, 5}, PLATE_TILE, PLATE);
        for (const Cell cell : {Cell{2, 2}, {7, 2}, {2, 7}})
            AddLantern(model, cell);
        break;
    }
    case YardScene::Guardians:
    {
        constexpr int OBJECT_STATUE = 71; // every second one is twice as high
        for (const Cell cell : {Cell{2, 2}, {5, 2}, {2, 5}})
        {
            model.AddColumn(Cells(cell.x) + 16, Cells(cell.y) + 16, 34, Levels(1), GROUND_TOP, MAROON);
            AddObject(model, cell.x, cell.y, GROUND, OBJECT_STATUE);
        }
        AddLantern(model, {7, 7});
        break;
    }
    }
    // Runs for every scene, so a new scene should keep {8, 5} and {5, 8} clear of furniture.
    AddDwellers(model, {8, 5}, {5, 8});
    return model;
}

// The wall crosses the way in row or column 4, and two side walls run from the slot's edge at 0 up
// to its far face, which closes the corners. The gap in the middle is filled by door notes that
// carry the link.
BlockModel DesignBarrier(const Openings& openings, int link)
{
    BlockModel model = MakeYard(openings);
    // A wall across the yard, with a gate four cells wide.
    const bool alongX = (openings.sides & ROAD_Y) != 0;
    // from and to run along the wall, low and high count from the ground. Its thickness is fixed,
    // 4 units inside the cell on either face.
    const auto add = [&](float from, float to, float low, float high, const Material& material)
    {
        const Place corner = alongX ? Place{from, Cells(4) + 4, GROUND_TOP + low}
                                    : Place{Cells(4) + 4, from, GROUND_TOP + low};
        const Place end =
            alongX ? Place{to, Cells(5) - 4, GROUND_TOP + high} : Place{Cells(5) - 4, to, GROUND_TOP + high};
        model.AddBox(corner, end, material);
    };
    for (const auto& [from, to] : {Spot{0, Cells(3)}, {Cells(7), END}})
    {
        add(from, to, 0, 40, WHITEWASH);
        add(from, to, 40, 52, MAROON);
    }
    // The first post starts at Cells(2) + 14 and is 18 wide, so it ends at Cells(3), where the
    // gate begins; the second starts where the gate ends. Neither narrows the four cells.
    for (const float post : {Cells(2) + 14, Cells(7)})
        add(post, post + 18, 0, 76, LACQUER);
    // Reaches 6 units past the outer face of each post and overlaps their upper 10 units.
    add(Cells(2) + 8, Cells(7) + 24, 66, 78, GOLD);
    // No way leads around it through the yards beside it.
    for (const float side : {0.0f, END - 24})
        for (const auto& [low, high, material] :
            {std::tuple{0.0f, 40.0f, WHITEWASH}, std::tuple{40.0f, 52.0f, MAROON}})
            model.AddBox(alongX ? Place{side, 0, GROUND_TOP + low} : Place{0, side, GROUND_TOP + low},
                alongX ? Place{side + 24, Cells(5) - 4, GROUND_TOP + high}
                       : Place{Cells(5) - 4, side + 24, GROUND_TOP + high},
                material);
    for (int i = 3; i < 7; i++)
    {
        // Must be a reference: the notes live in the model, and a copy would leave the doors
        // unset.
        CellNote& door = alongX ? model.Note(i, 4, GROUND) : model.Note(4, i, GROUND);
        door.object = true;
        door.kind = OBJECT_DOOR;
        // The link is stored in eight bits, so numbers above 255 wrap round: 256 would become 0.
        door.link = static_cast<uint8_t>(link);
    }
    AddLantern(model, {2, 6});
    AddLantern(model, {7, 6});
    // Both cells lie beyond row 4 and beyond column 4, so the dwellers are on the same side of the
    // wall for either direction.
    AddDwellers(model, {8, 8}, {5, 8});
    return model;
}

// A solid base four levels high carries an open pavilion with the bell. The pavilion covers less
// than the base and leaves column 6 and row 5 of the platform free for the light, the stairs' end
// and the point.
BlockModel DesignBellTower(const Openings& openings)
{
    BlockModel model = MakeYard(openings);
    constexpr int FLOOR = GROUND + 4;
    constexpr Material BRONZE = {{146, 116, 62}, Grain::Metal};
    const float base = Levels(FLOOR);
    model.AddBox({Cells(1), Cells(1), GROUND_TOP}, {Cells(7), Cells(6), base - 8}, WHITEWASH);
    model.AddBox({Cells(1), Cells(1), base - 8}, {Cells(7), Cells(6), base}, SLATE);
    // The stairs begin at Cells(8) and the base ends at Cells(6), so four levels are climbed over
    // two cells. Raising FLOOR needs longer stairs.
    for (const int x : {3, 4})
        AddStairs(model, x, 8, GROUND, SLATE, 2);
    const float top = base + 88;
    for (const Cell post : {Cell{1, 1}, {5, 1}, {1, 4}, {5, 4}})
        model.AddColumn(Cells(post.x) + 16, Cells(post.y) + 16, 7, base, top, LACQUER);
    AddRoof(model, {Cells(1) - 8, Cells(1) - 8}, {Cells(6) + 12, Cells(5) + 12}, top);
    model.AddBox({Cells(2) + 8, Cells(2) + 8, top + 20}, {Cells(4) + 24, Cells(3) + 24, top + 40}, LACQUER,
        Body::Loose);
    AddRoof(model, {Cells(2) - 10, Cells(2) - 10}, {Cells(5) + 10, Cells(4) + 10}, top + 40);
    // It rings although nobody pulls it.
    const float x = Cells(3) + 16;
    const float y = Cells(3);
    // The rod reaches down to 68, while the dome below has its centre at 56 and a half height of
    // 14, thus ends at 70. The overlap of 2 keeps the bell from floating.
    model.AddColumn(x, y, 3, base + 68, top, Look::DARK_METAL, Body::Loose);
    model.AddColumn(x, y, 23, base + 22, base + 30, BRONZE, Body::Loose);
    model.AddColumn(x, y, 19, base + 30, base + 56, BRONZE, Body::Loose);
    model.AddBall({x, y, base + 56}, {19, 19, 14}, BRONZE, Body::Loose);
    AddLight(model, 6, 5, FLOOR + 4, 7, LIGHT_RED | LIGHT_GREEN);
    AddPoint(model, 2, 5, FLOOR, POINT_BROOD);
    AddDwellers(model, {8, 5}, {6, 8});
    return model;
}

BlockModel DesignSteps(const Openings& openings, bool towardsX)
{
    // The front is open to both sides, the back is the edge of the next yard.
    Cavern cavern(CLOISTER);
    cavern.DigCourt(openings);
    BlockModel model = cavern.Build();
    const float top = Levels(GROUND + UPPER_YARD);
    // Raises the half of the slot up to Cells(5). Along the edge it sticks out 16 units at both
    // ends, the same margin that LiftYard gives a raised yard.
    model.AddBox({towardsX ? 0 : -16.0f, towardsX ? -16.0f : 0, GROUND_TOP},
        towardsX ? Place{Cells(5), END + 16, top} : Place{END + 16, Cells(5), top}, WHITEWASH);
    model.AddBox({towardsX ? 0 : -16.0f, towardsX ? -16.0f : 0, top - 5},
        towardsX ? Place{Cells(5), END + 16, top} : Place{END + 16, Cells(5), top}, SLATE);
    // Four lines of stairs, climbing from Cells(7) to the edge at Cells(5).
    for (int line = 3; line <= 6; line++)
        AddStairs(model, line, 7, GROUND, SLATE, 2, towardsX);
    for (const float side : {Cells(3) - 12, Cells(7)})
        for (int i = 0; i < 4; i++)
        {
            // The side walls rise with the stairs in four pieces: the first, at Cells(7) - 16, is
            // 26 high and the last, at Cells(5), is 74.
            const float along = Cells(7) - 16 * static_cast<float>(i + 1);
            const float high = GROUND_TOP + 16 * static_cast<float>(i + 1) + 10;
            model.AddBox(towardsX ? Place{along, side, GROUND_TOP} : Place{side, along, GROUND_TOP},
                towardsX ? Place{along + 16, side + 12, high} : Place{side + 12, along + 16, high}, MAROON);
        }
    // A rail along the edge.
    for (const auto& [from, to] : {Spot{0, Cells(3) - 12}, {Cells(7) + 12, END}})
        model.AddBox(towardsX ? Place{Cells(5) - 8, from, top} : Place{from, Cells(5) - 8, top},
            towardsX ? Place{Cells(5), to, top + 16} : Place{to, Cells(5), top + 16}, MAROON);
    // Stands at 7 in the direction of the climb, because everything before Cells(5) is raised.
    const Cell lamp = towardsX ? Cell{7, 2} : Cell{2, 7};
    const Cell other = towardsX ? Cell{7, 7} : Cell{7, 7};
    AddLantern(model, lamp);
    AddLantern(model, other);
    AddDwellers(model, {8, 5}, {5, 8});
    return model;
}

// A high front with a porch before it. Side walls, doors in row 4 and the hall front enclose the
// porch, and the exit lies inside, so it is reached through the doors.
BlockModel DesignHighGate(const Openings& openings, int code)
{
    // Shared by doors and plates below; both must carry the same number.
    constexpr int LINK = 2;
    constexpr int PLATE_TILE = 985;
    BlockModel model = MakeYard(openings);
    // The hall itself lies in the mountain; only its front stands in the yard.
    const float top = Levels(GROUND + 9);
    model.AddBox({Cells(1), Cells(1), GROUND_TOP}, {Cells(9), Cells(2), top}, WHITEWASH);
    model.AddBox({Cells(1), Cells(1), top - 26}, {Cells(9), Cells(2), top - 6}, MAROON);
    for (int i = 0; i < 4; i++)
        model.AddBall(
            {Cells(2) + 64 * static_cast<float>(i), Cells(2), top - 16}, {8, 3, 8}, GOLD, Body::Loose);
    for (const float x : {Cells(1) + 10, Cells(7) + 18})
        for (const float z : {36.0f, 72.0f})
        {
            model.AddBox(
                {x, Cells(2) - 4, GROUND_TOP + z - 4}, {x + 30, Cells(2), GROUND_TOP + z + 26}, MAROON);
            // Set into the maroon box just added, 5 units from its sides, which leaves a frame. It
            // has to come second.
            model.AddBox({x + 5, Cells(2) - 4, GROUND_TOP + z}, {x + 25, Cells(2), GROUND_TOP + z + 20},
                Look::LIT_GLASS);
        }
    // Takes the place of part of the front and so must follow it: a dark opening four cells wide,
    // in line with the doors.
    model.AddBox({Cells(3), Cells(1), GROUND_TOP}, {Cells(7), Cells(2), GROUND_TOP + 70},
        {{34, 28, 30}, Grain::Plain});
    AddRoof(model, {Cells(1), Cells(1)}, {Cells(9), Cells(3)}, top);
    for (const float x : {Cells(2) + 10, Cells(7) + 4})
    {
        model.AddColumn(x + 8, Cells(4) - 10, 9, GROUND_TOP, GROUND_TOP + 74, LACQUER);
        model.AddColumn(x + 8, Cells(4) - 10, 12, GROUND_TOP + 64, GROUND_TOP + 72, GOLD);
    }
    for (const float x : {Cells(2), Cells(7)}) // no way leads around the door
        model.AddBox({x, Cells(2), GROUND_TOP}, {x + Cells(1), Cells(4), GROUND_TOP + 74}, WHITEWASH);
    AddRoof(model, {Cells(2), Cells(2)}, {Cells(8), Cells(4)}, GROUND_TOP + 74);
    // Four doors side by side, each with a plate in the cell before it, in row 5.
    for (int x = 3; x < 7; x++)
    {
        CellNote& door = model.Note(x, 4, GROUND);
        door.object = true;
        door.kind = OBJECT_DOOR;
        door.link = LINK;
        AddMonksPlate(model, {x, 5}, PLATE_TILE, LINK);
    }
    AddLantern(model, {1, 6});
    AddLantern(model, {8, 6});
    AddExit(model, 4, 2, GROUND, code); // out of reach from before the gate
    AddDwellers(model, {8, 8}, {3, 8});
    return model;
}

void LiftYard(BlockModel& yard, int openSides)
{
    constexpr float OUTSIDE = 16;
    // Has to come first: the base added below fills the space that is freed, and moving later
    // would lift the base too.
    yard.Move(0, 0, UPPER_YARD);
    const float base = Levels(UPPER_YARD);
    const Place low = {-OUTSIDE, -OUTSIDE, 0};
    yard.AddBox(low, {END + OUTSIDE, END + OUTSIDE, base - 10}, WHITEWASH);
    yard.AddBox({low.x, low.y, base - 10}, {END + OUTSIDE, END + OUTSIDE, base}, MAROON);
    // Where it ends one sees its wall.
    if ((openSides & ROAD_RIGHT) == 0)
        yard.CutBox({END, -OUTSIDE, 0}, {END + OUTSIDE, END + OUTSIDE, Levels(MAP_LEVELS)});
    // Cuts the margin beyond END over the full height if no road leads on there. The strip
    // includes the corners; the margins on the -x and -y sides stay as they are.
    if ((openSides & ROAD_DOWN) == 0)
        yard.CutBox({-OUTSIDE, END, 0}, {END + OUTSIDE, END + OUTSIDE, Levels(MAP_LEVELS)});
}
