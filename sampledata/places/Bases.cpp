/*
 * Designs the bases, slot by slot, from plans in which a letter stands for each slot.
 * Headquarters, CommandPost and Laboratory each fill in a BaseStyle and hand it with their plans
 * to MakeBase, whose scenery calls DesignBase for a slot. DesignBase turns the letter into a core,
 * approach, room, yard or border, or passes it on to the grounds of teams and of training. The
 * sides of a slot say where a neighbour joins it, and so decide between outer walls, partitions
 * and gates. The parts must agree on their openings, as the way through a base runs across several
 * slots.
 */
#include "HouseParts.h"
#include "YardGoods.h"
#include "places/BaseRooms.h"
#include "places/TeamGrounds.h"
#include "places/TrainingGround.h"

#include <algorithm>
#include <iterator>

// The squad's own bases, which it defends: a core with four approaches, and rooms with cover between them.
// Partitions are no higher than a breast, so that the player sees who comes.

namespace
{

// Corridors are = along x and I along y. The brood begins in the yards o, never in those near the core, c.
constexpr Plan ROOMS[] = {
    {"", "A core in the middle of its rooms",
        {
            "   ##       ",
            "  #oo#      ",
            " #oooo#     ",
            "oooaaIbb    ",
            "oooadIfbo   ",
            " oo==C==oo  ",
            "  obfIdaooo ",
            "   bbIaao###",
            "    ooooo## ",
            "     ooo##  ",
            "      ###   ",
            "       #    ",
        }},
    {"", "Two wings, one behind the other",
        {
            "   ##       ",
            "  #oo#      ",
            " #oooo#     ",
            "oooabIco    ",
            "ooobdIcoo   ",
            " oo==C==oo  ",
            "  oocIabooo ",
            "   ooIdfo###",
            "    ooooo## ",
            "     ooo##  ",
            "      ###   ",
            "       #    ",
        }},
    {"", "Two wings side by side",
        {
            "   ##       ",
            "  #oo#      ",
            " #oooo#     ",
            "oooooIfd    ",
            "oooocIbao   ",
            " oo==C==oo  ",
            "  oabIcoooo ",
            "   dfIooo###",
            "    ooooo## ",
            "     ooo##  ",
            "      ###   ",
            "       #    ",
        }},
};
// The headquarters shares the plans of the other bases and adds one whose letters DesignBase does
// not draw itself but hands on in its default case.
constexpr Plan HEADQUARTERS[] = {
    ROOMS[0],
    ROOMS[1],
    ROOMS[2],
    {"holdposition/holdposT", "The training ground",
        {
            "   mm       ",
            "  mmmm      ",
            " mmmmmm     ",
            "mmm[^^u^    ",
            "mmm<RM|MR   ",
            " mm<BM|MB>  ",
            "  mw--X--em ",
            "   <BM|MB>mm",
            "    RMTMR>m ",
            "     vnvv]  ",
            "      mmm   ",
            "       m    ",
        }},
};

// What stands in the middle of the core. It also decides where the squad starts, see DesignCore.
enum class Heart : uint8_t
{
    MapTable,
    Generators,
    Reactor,
};

struct BaseStyle
{
    Material ground; // around it
    Material floor;
    Material wall;
    Material trim;
    Colour paint; // of what stands in it
    Material glow;
    Heart heart;
    // In the order of the letters a, b, d and f, which DesignBase turns into the numbers 0 to 3. A
    // change of order here moves the furniture to other rooms of the plans.
    std::array<Furniture, 4> rooms;
    bool hasStores = false; // behind doors
};

constexpr float END = Cells(BlockModel::SIZE);

// Closes a side behind which the house does not go on. A back edge gets a wall 82 high with
// windows, the others one of only 24, over which the room can be seen. A gate is cut out of the
// finished wall.
void AddOuterWall(const SlotEdge& edge, const BaseStyle& style, bool hasGate)
{
    if (edge.IsBack())
    {
        edge.Add(0, END, 0, 78, 2, 14, style.wall);
        edge.Add(0, END, 76, 82, 0, 17, style.trim);
        for (int i = 0; i < 5; i++)
        {
            edge.Add(Cells(2 * i) + 12, Cells(2 * i + 2) - 12, 38, 64, 10, 15, style.trim);
            // The pane reaches one unit further out than its frame, 16 against 15, and lies 3
            // within it on each side. Windows 0, 2 and 4 are lit.
            edge.Add(Cells(2 * i) + 15, Cells(2 * i + 2) - 15, 41, 61, 10, 16,
                i % 2 == 0 ? Look::LIT_GLASS : Look::GLASS);
        }
    }
    else
    {
        edge.Add(0, END, 0, 20, 2, 14, style.wall);
        edge.Add(0, END, 20, 24, 0, 16, style.trim);
    }
    if (!hasGate)
        return;
    const float from = Cells(3);
    const float to = Cells(7);
    // Four cells wide and, at 90, higher than even the back wall with its trim, so that nothing
    // stays hanging over the gate. It has to come after the wall and before the posts, which stand
    // just outside the opening.
    edge.Cut(from, to, 0, 90, 0, 32);
    for (const float post : {from - 12, to})
    {
        edge.Add(post, post + 12, 0, edge.IsBack() ? 84 : 34, 0, 20, style.trim);
        edge.Add(post + 3, post + 9, edge.IsBack() ? 84 : 34, edge.IsBack() ? 90 : 40, 6, 12, Look::LAMP);
    }
}

// Leaves the cells from first to last open, both included: 4 and 5 give walls from 0 to 128 and
// from 192 to the end. The pairs are spots only for the sake of having two numbers.
void AddPartition(const SlotEdge& edge, const BaseStyle& style, int first, int last)
{
    for (const auto& [from, to] : {Spot{0, Cells(first)}, {Cells(last + 1), END}})
    {
        edge.Add(from, to, 0, 22, 0, 7, style.wall);
        edge.Add(from, to, 22, 25, 0, 9, style.trim);
    }
}

void AddCeilingLamp(BlockModel& model)
{
    AddLight(model, 5, 5, GROUND + 6, 7, LIGHT_RED | LIGHT_GREEN | LIGHT_BLUE);
}

// A corner with a door that opens before whoever comes, and with something to be found.
void AddStore(BlockModel& model, int number, const BaseStyle& style)
{
    // WALL is the row of cells in which the doors stand; the plates lie in the rows before and
    // behind it.
    constexpr int WALL = 6, TILE = 569;
    constexpr float HIGH = 70;
    const float back = Cells(WALL);
    // This piece and the next leave cells 5 and 6 open for the doors. The third box runs from here
    // to the front and closes the store on the left.
    model.AddBox({Cells(4) + 20, back + 8, GROUND_TOP}, {Cells(5), back + 24, GROUND_TOP + HIGH}, style.wall);
    model.AddBox({Cells(7), back + 8, GROUND_TOP}, {END - 14, back + 24, GROUND_TOP + HIGH}, style.wall);
    model.AddBox({Cells(4) + 20, back + 8, GROUND_TOP}, {Cells(5), END - 14, GROUND_TOP + HIGH}, style.wall);
    model.AddBox({Cells(4) + 18, back + 6, GROUND_TOP + HIGH}, {END - 14, back + 26, GROUND_TOP + HIGH + 5},
        style.trim, Body::Loose);
    for (const int x : {5, 6})
    {
        CellNote& door = model.Note(x, WALL, GROUND);
        door.object = true;
        door.kind = OBJECT_DOOR;
        // Doors and plates carry the same number, which ties them together. Both doors of the
        // store have it, and there is a plate on either side, so the doors also open from within.
        door.link = static_cast<uint8_t>(number);
        for (const int y : {WALL - 1, WALL + 1})
        {
            model.AddBox({Cells(x) + 2, Cells(y) + 2, Levels(1)}, {Cells(x) + 30, Cells(y) + 30, GROUND_TOP},
                {style.paint, Grain::Metal});
            AddPlate(model, x, y, GROUND - 1, TILE, number);
        }
    }
    AddLocker(model, {8, 8});
}

// The sides tell where the house goes on.
BlockModel DesignRoom(int sides, int number, const BaseStyle& style)
{
    BlockModel model;
    AddGround(model, style.floor);
    // Where two slots meet, only the one that has the edge above or on its left builds the
    // partition. Otherwise it would stand there twice, once from each slot.
    for (const RoadSide side : {ROAD_UP, ROAD_LEFT, ROAD_DOWN, ROAD_RIGHT})
        if ((sides & side) == 0)
            AddOuterWall({model, side}, style, false);
        else if (side == ROAD_UP || side == ROAD_LEFT)
            AddPartition({model, side}, style, 4, 5);
    // Must be 0 to 3, the index into the four rooms of the style.
    const Furniture kind = style.rooms[number];
    // The furniture takes cells 1 to 3 and 6 to 8, so that cells 4 and 5 stay free as a cross of
    // aisles that meets the gaps in the partitions. The fourth corner is left for the store, the
    // locker or the sandbags below.
    AddFurniture(model, kind, {1, 1}, style.paint, style.glow);
    AddFurniture(model, kind, {6, 1}, style.paint, style.glow);
    // Racks are 44 high, so in this corner crates of at most 30 take their place.
    AddFurniture(model, kind == Furniture::Racks ? Furniture::Crates : kind, {1, 6}, style.paint, style.glow);
    // The store needs the outer wall below as its front, so a room with a neighbour there gets
    // none. The number is raised by one so that the links run from 1 to 4 and not from 0.
    if (style.hasStores && (sides & ROAD_DOWN) == 0)
        AddStore(model, number + 1, style);
    else if (number == 0)
        AddLocker(model, {7, 7});
    else
    {
        AddSandbags(model, {6, 7}, true);
        AddFixture(model, {8, 8}, FIXTURE_FAN);
    }
    AddCeilingLamp(model);
    AddPoint(model, 5, 5, GROUND, POINT_COMPANION);
    AddPoint(model, 4, 8, GROUND, POINT_CIVILIAN);
    return model;
}

// A way in, with something to lie behind every few steps.
BlockModel DesignApproach(bool alongX, int sides, const BaseStyle& style)
{
    BlockModel model;
    AddGround(model, style.floor);
    // Everything here is laid out for a way along y; this swaps the two numbers for one along x.
    // The place (5, 1) becomes the cell {1, 5}.
    const auto at = [alongX](int x, int y) { return alongX ? Cell{y, x} : Cell{x, y}; };
    // Two painted lines along the way, level with the floor. They run just beside cells 3 to 6,
    // the width of the gate in AddOuterWall.
    for (const float line : {Cells(3) - 2, Cells(7) - 2})
        model.AddBox(alongX ? Place{0, line, Levels(1)} : Place{line, 0, Levels(1)},
            alongX ? Place{END, line + 4, GROUND_TOP} : Place{line + 4, END, GROUND_TOP},
            {style.paint, Grain::Concrete});
    for (const RoadSide side : {ROAD_UP, ROAD_LEFT, ROAD_DOWN, ROAD_RIGHT})
    {
        // True for the two short sides that the way leads through: left and right if it runs along
        // x, up and down if not.
        const bool isEnd = alongX == (side == ROAD_LEFT || side == ROAD_RIGHT);
        if ((sides & side) == 0)
        {
            // An approach that ends at the edge of the house gets a gate there, while its long
            // sides get a plain wall.
            AddOuterWall({model, side}, style, isEnd);
            // Just inside the gate: row 1 if it is above or on the left, row 8 if below or on the
            // right.
            const Cell atGate = at(5, side == ROAD_UP || side == ROAD_LEFT ? 1 : 8);
            if (isEnd) // the inner ones lie beside the squad
                AddPoint(model, atGate.x, atGate.y, GROUND, POINT_BROOD);
        }
        else if (!isEnd && (side == ROAD_UP || side == ROAD_LEFT))
            AddPartition({model, side}, style, 4, 5);
    }
    // The sandbags lie across the way, one row from each side. Each covers three cells, 1 to 3 and
    // 6 to 8, so cells 4 and 5 let one pass between them.
    const Cell first = at(1, 3);
    const Cell second = at(6, 7);
    AddSandbags(model, first, !alongX);
    AddSandbags(model, second, !alongX);
    AddCeilingLamp(model);
    return model;
}

BlockModel DesignCore(const BaseStyle& style)
{
    BlockModel model;
    AddGround(model, style.floor);
    model.AddBox(
        {Cells(1), Cells(1), Levels(1)}, {Cells(9), Cells(9), GROUND_TOP}, {style.paint, Grain::Tiles});
    // Six units smaller on each side than the painted square, of which a rim remains to mark the
    // core.
    model.AddBox(
        {Cells(1) + 6, Cells(1) + 6, Levels(1)}, {Cells(9) - 6, Cells(9) - 6, GROUND_TOP}, style.floor);
    // All four sides, whatever the neighbours are, since an approach is meant to join each of
    // them. The gap of cells 3 to 6 is as wide as the painted way.
    for (const RoadSide side : {ROAD_UP, ROAD_LEFT, ROAD_DOWN, ROAD_RIGHT})
        AddPartition({model, side}, style, 3, 6);
    const float middle = Cells(5);
    const Material paint = {style.paint, Grain::Metal};
    // In front of what stands in the middle: the widest column ends at 128 + 46 = 174, and row 7
    // begins at 224.
    Cell squad = {4, 7};
    switch (style.heart)
    {
    case Heart::MapTable:
        model.AddColumn(middle, Cells(4), 40, GROUND_TOP, GROUND_TOP + 6, style.trim);
        model.AddColumn(middle, Cells(4), 30, GROUND_TOP, GROUND_TOP + 20, paint);
        model.AddColumn(middle, Cells(4), 44, GROUND_TOP + 20, GROUND_TOP + 24, style.trim);
        // Narrower than the table top and two units higher, so it shows as a glowing disc within a
        // rim.
        model.AddColumn(middle, Cells(4), 38, GROUND_TOP + 22, GROUND_TOP + 26, style.glow);
        AddFurniture(model, Furniture::Racks, {1, 1}, style.paint, style.glow);
        AddLocker(model, {8, 1});
        break;
    case Heart::Generators:
        // The generators stand in the corners and leave the middle free, so the squad starts
        // there.
        squad = {4, 4};
        for (const Cell corner : {Cell{1, 1}, {7, 1}, {1, 7}, {7, 7}})
        {
            // It stands half a cell beside those that it closes.
            const float x = Cells(corner.x) + 16;
            const float y = Cells(corner.y) + 16;
            const float wide = Cells(2);
            // A yellow border of six units around the dark plate that the generator stands on.
            model.AddBox({x - 14, y - 14, Levels(1)}, {x + wide + 14, y + wide + 14, GROUND_TOP},
                {{206, 166, 56}, Grain::Concrete});
            model.AddBox(
                {x - 8, y - 8, Levels(1)}, {x + wide + 8, y + wide + 8, GROUND_TOP}, Look::DARK_METAL);
            AddObject(model, corner.x + 2, corner.y + 2, GROUND, OBJECT_GENERATOR);
        }
        break;
    case Heart::Reactor:
        model.AddColumn(middle, Cells(4), 46, GROUND_TOP, GROUND_TOP + 12, style.trim);
        model.AddColumn(middle, Cells(4), 28, GROUND_TOP + 12, GROUND_TOP + 96, style.glow);
        // Two rings around the glowing column, wider than it by 5 so that they stand out.
        for (const float z : {36.0f, 64.0f})
            model.AddColumn(middle, Cells(4), 33, GROUND_TOP + z, GROUND_TOP + z + 6, paint);
        model.AddColumn(middle, Cells(4), 40, GROUND_TOP + 96, GROUND_TOP + 110, style.trim);
        AddLight(model, 7, 6, GROUND + 4, 4, LIGHT_GREEN | LIGHT_BLUE);
        break;
    }
    AddCeilingLamp(model);
    AddPoint(model, squad.x, squad.y, GROUND, POINT_SQUAD);
    return model;
}

BlockModel DesignSurroundings(const BaseStyle& style, uint32_t seed, bool isAtCore)
{
    BlockModel model;
    AddGround(model, style.ground);
    // The seed picks one of three yards, and any value above 1 gives the third.
    switch (seed)
    {
    case 0:
        AddSandbags(model, {2, 2}, true);
        AddSandbags(model, {6, 6}, false);
        AddTree(model, {8, 1}, true);
        break;
    case 1:
        AddStreetLamp(model, {2, 2}, 1, 0);
        AddDrums(model, {7, 3});
        AddFixture(model, {7, 4}, FIXTURE_DRUM);
        AddTyres(model, {3, 7}, 3);
        break;
    default:
        AddContainer(model, {2, 2}, true, style.paint);
        AddTree(model, {7, 7}, false);
        break;
    }
    // The brood starts only in yards away from the core; the place for a civilian is in every
    // yard.
    if (!isAtCore)
    {
        AddPoint(model, 5, 5, GROUND, POINT_BROOD);
        AddPoint(model, 1, 8, GROUND, POINT_BROOD);
    }
    AddPoint(model, 8, 5, GROUND, POINT_CIVILIAN);
    return model;
}

// A fence that the brood comes over, but nobody else.
BlockModel DesignBorder(const BaseStyle& style)
{
    BlockModel model;
    AddGround(model, style.ground);
    // Each pass adds two strips, one along x and one along y, so the two passes close the fence on
    // all four sides.
    for (const float line : {0.0f, END - 10})
    {
        model.AddBox({0, line, GROUND_TOP}, {END, line + 10, GROUND_TOP + 30}, style.wall);
        model.AddBox({line, 0, GROUND_TOP}, {line + 10, END, GROUND_TOP + 30}, style.wall);
    }
    for (const Cell cell : {Cell{2, 2}, {7, 3}, {3, 7}})
        AddTree(model, cell, true);
    return model;
}

// Letters and designs meet here. The rooms go from b to d, because c is the yard near the core. A
// new letter needs a case here, and in MakeBase's ways if it belongs to the house.
SlotDesign DesignBase(const SlotView& view, const BaseStyle& style)
{
    switch (view.letter)
    {
    case 'C':
        return {{DesignCore(style)}, {}};
    case '=':
        return {{DesignApproach(true, view.sides, style)}, {GROUND}};
    case 'I':
        return {{DesignApproach(false, view.sides, style)}, {GROUND}};
    case 'a':
        return {{DesignRoom(view.sides, 0, style)}, {GROUND}};
    case 'b':
        return {{DesignRoom(view.sides, 1, style)}, {GROUND}};
    case 'd':
        return {{DesignRoom(view.sides, 2, style)}, {GROUND}};
    case 'f':
        return {{DesignRoom(view.sides, 3, style)}, {GROUND}};
    case 'o':
    case 'c':
    {
        const bool isAtCore = view.letter == 'c';
        // Three variants of the same yard, which differ in their clutter but not in whether the
        // brood starts there.
        return {{DesignSurroundings(style, 0, isAtCore), DesignSurroundings(style, 1, isAtCore),
                    DesignSurroundings(style, 2, isAtCore)},
            {GROUND}};
    }
    case '#':
        return {{DesignBorder(style)}, {}};
    default:
        // Grounds without buildings mean that the letter is not one of the teams' grounds, and the
        // training ground is asked instead.
        if (SlotDesign yard = DesignTeamGround(view.letter); !yard.buildings.empty())
            return yard;
        return DesignTrainingGround(view.letter);
    }
}

// Puts the common parts of a base together; the callers differ only in folder, style, plans and
// likeness.
Scenery MakeBase(const char* folder, const BaseStyle& style, std::span<const Plan> plans, int likeness)
{
    return {.folders = {folder},
        .look = {.ways = {"C=Iabdf"},
            .design = [style](const SlotView& view) { return DesignBase(view, style); },
            .floors = {DesignFloor(style.floor), DesignFloor(style.ground)},
            .likeness = likeness},
        .plans = plans};
}

} // namespace

// The only base with more plans than its own: the grounds of teams follow the four of
// HEADQUARTERS.
Scenery Headquarters()
{
    // Built on the first call and kept, because MakeBase takes the plans as a span, which does not
    // own them.
    static const std::vector<Plan> PLANS = []
    {
        std::vector<Plan> plans(std::begin(HEADQUARTERS), std::end(HEADQUARTERS));
        std::ranges::copy(TeamGrounds(), std::back_inserter(plans));
        return plans;
    }();
    return MakeBase("HQ",
        {.ground = {{58, 84, 58}, Grain::Grass},
            .floor = {{104, 108, 112}, Grain::Tiles},
            .wall = {{98, 108, 120}, Grain::Panels},
            .trim = {{62, 74, 90}, Grain::Metal},
            .paint = {64, 88, 120},
            .glow = {{112, 190, 226}, Grain::Plain, true},
            .heart = Heart::MapTable,
            .rooms = {Furniture::Desks, Furniture::Bunks, Furniture::Racks, Furniture::Crates}},
        PLANS, TileMason::LIKENESS); // with the grounds of teams
}

// Has no stores, so room a gets its locker in the open and the others sandbags and a fan.
Scenery CommandPost()
{
    return MakeBase("fcp",
        {.ground = {{108, 96, 76}, Grain::Gravel},
            .floor = {{110, 106, 92}, Grain::Concrete},
            .wall = {{112, 112, 84}, Grain::Shutter},
            .trim = {{74, 78, 56}, Grain::Metal},
            .paint = {96, 104, 66},
            .glow = {{236, 176, 84}, Grain::Plain, true},
            .heart = Heart::Generators,
            .rooms = {Furniture::Crates, Furniture::Bunks, Furniture::Desks, Furniture::Racks}},
        ROOMS, 0);
}

// The one style with stores: a room without a neighbour below gets doors, plates and a locker
// behind them.
Scenery Laboratory()
{
    return MakeBase("lab",
        {.ground = {{98, 104, 108}, Grain::Slabs},
            .floor = {{148, 156, 156}, Grain::Tiles},
            .wall = {{152, 160, 162}, Grain::Plaster},
            .trim = {{76, 122, 126}, Grain::Metal},
            .paint = {72, 132, 136},
            .glow = {{126, 226, 170}, Grain::Plain, true},
            .heart = Heart::Reactor,
            .rooms = {Furniture::Benches, Furniture::Tanks, Furniture::Desks, Furniture::Racks},
            .hasStores = true},
        ROOMS, 0);
}
