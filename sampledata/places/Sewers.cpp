/*
 * Describes the sewers as four maps of letters and builds the block models that can stand for each
 * letter. Sewers() hands out the maps together with DesignSewers, which turns one slot's letter
 * and openings into a set of model variants. The designs keep to one order: the cavern or hall is
 * shaped first, the model comes out of it, and furniture, lights and points are put in last. Two
 * sets of openings steer them: sides for the ways that lead on, halls for the neighbours with
 * which a slot shares its open space.
 */
#include "HouseParts.h"
#include "YardGoods.h"
#include "places/Catwalks.h"
#include "places/Cavern.h"
#include "places/Place.h"

// The sewers: ledges along channels, and bridges that have to be held.

namespace
{

// Twelve rows of twelve letters each, read by the switch in DesignSewers; a blank gets an empty
// design. Each plan holds two E slots, and its letters other than # and blank are also listed in
// .ways in Sewers().
constexpr Plan PLANS[] = {
    {"", "Three long channels with rooms between",
        {
            "   ##       ",
            "  ####      ",
            " #rEr+#     ",
            "#++++++#    ",
            "#r#+#r#r#   ",
            " #+++++++#  ",
            "  #r#r+r### ",
            "   #+++++###",
            "    #rrE### ",
            "     #r###  ",
            "      ###   ",
            "       #    ",
        }},
    {"", "A reservoir under crossing bridges",
        {
            "   ##       ",
            "  ####      ",
            " #+Err#     ",
            "#++++++#    ",
            "#+rOOO+r#   ",
            " #+OOO+#r#  ",
            "  #rOO++++# ",
            "   #r+r+r###",
            "    #+rE### ",
            "     #r###  ",
            "      ###   ",
            "       #    ",
        }},
    {"", "Galleries above the channels",
        {
            "   ##       ",
            "  ####      ",
            " #gE+g#     ",
            "#g+#+#+#    ",
            "#g+++g++#   ",
            " #g#+#g+g#  ",
            "  #g+++++g# ",
            "   #g#+g+###",
            "    #g+E### ",
            "     #g###  ",
            "      ###   ",
            "       #    ",
        }},
    {"", "Pump rooms along a winding channel",
        {
            "   ##       ",
            "  #r##      ",
            " #rE++#     ",
            "#r#rr+r#    ",
            "#rr++++r#   ",
            " #r+rr#r##  ",
            "  #++++++r# ",
            "   #rrr++###",
            "    #rrE### ",
            "     #r###  ",
            "      ###   ",
            "       #    ",
        }},
};

constexpr CavernStyle BRICKS = {.floor = {{104, 98, 90}, Grain::Cobbles},
    .wall = {{122, 92, 74}, Grain::Bricks},
    .top = {{58, 56, 56}, Grain::Earth},
    .liquid = {{52, 84, 66}, Grain::Water},
    .light = LIGHT_GREEN,
    .isBuilt = true};
constexpr Material IRON = {{76, 84, 88}, Grain::Metal};
constexpr CatwalkStyle BRIDGE = {IRON, {{112, 112, 104}, Grain::Tiles}, IRON};
constexpr Material MOSS = {{74, 98, 58}, Grain::Leaves};
constexpr Material HOLE = {{24, 26, 26}, Grain::Plain};
constexpr float END = Cells(BlockModel::SIZE);

// On the wall at the back, where there is one.
void AddWallThings(BlockModel& model, int sides, bool hasOutlet)
{
    // With a road leading up there is no wall here, and lamp and pipe would hang in the opening.
    if ((sides & ROAD_UP) == 0)
    {
        const float wall = Cells(1);
        model.AddBox({Cells(5) + 8, wall, GROUND_TOP + 66}, {Cells(5) + 24, wall + 7, GROUND_TOP + 78},
            Look::LAMP, Body::Loose);
        AddLight(model, 5, 1, GROUND + 5, 6, LIGHT_RED | LIGHT_GREEN);
        // Runs from edge to edge of the slot at a fixed height, so it meets the pipe of a
        // neighbour that is closed at the top as well.
        model.AddBox({0, wall, GROUND_TOP + 48}, {END, wall + 5, GROUND_TOP + 54}, IRON, Body::Loose);
    }
    if ((sides & ROAD_LEFT) == 0 && hasOutlet)
    {
        // What has run out of it for years.
        const float wall = Cells(1);
        model.AddBox({wall - 1, Cells(4) + 8, GROUND_TOP + 22}, {wall + 6, Cells(5) + 24, GROUND_TOP + 62},
            Look::CONCRETE, Body::Loose);
        // The hole is 6 units smaller than the concrete all round but reaches to wall + 7, where
        // the concrete stops at wall + 6. Without that unit the dark front would lie inside the
        // concrete.
        model.AddBox({wall - 1, Cells(4) + 14, GROUND_TOP + 28}, {wall + 7, Cells(5) + 18, GROUND_TOP + 56},
            HOLE, Body::Loose);
        model.AddBox(
            {wall, Cells(4) + 18, GROUND_TOP}, {wall + 3, Cells(5) + 14, GROUND_TOP + 28}, MOSS, Body::Loose);
    }
}

enum class ChannelScene
{
    Plain,
    // Shows only where no road leads left, since AddWallThings needs that wall for the outlet.
    Outlet,
    Drums,
};

// Water comes from wherever the channel goes on; rooms have dry doorways.
BlockModel DesignChannel(const Openings& openings, ChannelScene scene)
{
    struct Arm
    {
        RoadSide side;
        // In cells from 0 to 9, both ends included.
        Rectangle water;
        // The first cell of a bridge that is two cells wide and spans the four cells of water.
        Cell bridge;
    };
    // All four stretches of water cover cells 3 to 6 both ways, so whichever are sunk join in the
    // middle.
    constexpr Arm ARMS[] = {{ROAD_LEFT, {0, 3, 6, 6}, {1, 3}}, {ROAD_UP, {3, 0, 6, 6}, {3, 1}},
        {ROAD_RIGHT, {3, 3, 9, 6}, {7, 3}}, {ROAD_DOWN, {3, 3, 6, 9}, {3, 7}}};
    Cavern cavern(BRICKS);
    // Digging and sinking change the cavern and have to come before Build(); bridges and furniture
    // go into the model it returns.
    cavern.DigHall(openings);
    std::vector<Arm> arms;
    for (const Arm& arm : ARMS)
        if ((openings.halls & arm.side) != 0)
        {
            cavern.Sink(arm.water.x1, arm.water.y1, arm.water.x2, arm.water.y2);
            arms.push_back(arm);
        }
    BlockModel model = cavern.Build();
    // One fewer joins all ledges.
    for (size_t i = 1; i < arms.size(); i++)
    {
        // Four arms leave four corner ledges, which three bridges join. Two arms leave two ledges
        // and need one bridge. With a single arm the ledge runs round its end, and the loop does
        // nothing. For ROAD_UP the bridge covers columns 3 to 6 and rows 1 to 2.
        const auto& [x, y] = arms[i].bridge;
        const bool crossesX = (arms[i].side & ROAD_Y) != 0;
        AddGangplank(model, x, y, x + (crossesX ? 3 : 1), y + (crossesX ? 1 : 3), BRIDGE);
    }
    AddWallThings(model, openings.sides, scene == ChannelScene::Outlet);
    if (scene == ChannelScene::Drums)
    {
        AddDrums(model, {8, 7});
        AddBin(model, {1, 8});
    }
    // Water keeps to columns 3 to 6 or rows 3 to 6, so these three corners are dry whichever arms
    // are open.
    AddPoint(model, 2, 2, GROUND, POINT_BROOD);
    AddPoint(model, 7, 7, GROUND, POINT_BROOD);
    AddPoint(model, 2, 7, GROUND, POINT_COMPANION);
    return model;
}

// Deep water under crossing bridges, with ledges along its walls.
BlockModel DesignReservoir(const Openings& openings)
{
    const auto edge = [&](RoadSide side, int open, int closed)
    { return (openings.halls & side) != 0 ? open : closed; };
    Cavern cavern(BRICKS);
    cavern.DigHall(openings);
    // A closed side keeps its ledge, an open one lets the water run to the edge. With halls only
    // to the right and below, cells 3 to 9 are sunk both ways; with halls all around, the whole
    // slot is.
    cavern.Sink(edge(ROAD_LEFT, 0, 3), edge(ROAD_UP, 0, 3), edge(ROAD_RIGHT, 9, 6), edge(ROAD_DOWN, 9, 6));
    BlockModel model = cavern.Build();
    AddGangplank(model, edge(ROAD_LEFT, 0, 1), 1, edge(ROAD_RIGHT, 9, 8), 2, BRIDGE);
    AddGangplank(model, 1, edge(ROAD_UP, 0, 1), 2, edge(ROAD_DOWN, 9, 8), BRIDGE);
    AddWallThings(model, openings.sides, true);
    AddLight(model, 6, 6, GROUND, 6, BRICKS.light);
    // Column 2 and row 2 belong to the two bridges, so both points have a footing even where the
    // whole slot is water.
    AddPoint(model, 2, 6, GROUND, POINT_BROOD);
    AddPoint(model, 6, 2, GROUND, POINT_COMPANION);
    return model;
}

enum class RoomScene
{
    Pumps,
    Tanks,
    Nest,
};

// The scene only decides the furniture. The three points at the end are the same for each scene,
// so new furniture has to keep off cells 4,4, 8,4 and 4,8.
BlockModel DesignRoom(const Openings& openings, RoomScene scene)
{
    BlockModel model = BuildHall(BRICKS, openings);
    AddWallThings(model, openings.sides, false);
    switch (scene)
    {
    case RoomScene::Pumps:
        for (const Cell cell : {Cell{5, 2}, {5, 5}})
        {
            const float x = Cells(cell.x);
            const float y = Cells(cell.y);
            const Material paint = {{62, 104, 110}, Grain::Metal};
            model.AddBox({x, y, GROUND_TOP}, {x + 96, y + 60, GROUND_TOP + 10}, Look::CONCRETE);
            model.AddColumn(x + 28, y + 30, 25, GROUND_TOP + 10, GROUND_TOP + 46, paint);
            model.AddColumn(x + 28, y + 30, 12, GROUND_TOP + 46, GROUND_TOP + 56, IRON);
            model.AddBox({x + 40, y + 14, GROUND_TOP + 10}, {x + 92, y + 46, GROUND_TOP + 34}, paint);
            // Each rib stands 4 units out of the casing on both sides and on top, which makes it
            // look like a hoop around it.
            for (const float rib : {50.0f, 62.0f, 74.0f})
                model.AddBox(
                    {x + rib, y + 10, GROUND_TOP + 10}, {x + rib + 4, y + 50, GROUND_TOP + 38}, IRON);
        }
        AddLocker(model, {1, 6});
        break;
    case RoomScene::Tanks:
        for (const Cell cell : {Cell{6, 2}, {2, 7}})
        {
            // Centred where four cells meet, at the upper right corner of the listed cell. The
            // band around it is 2 units wider in radius.
            model.AddColumn(Cells(cell.x + 1), Cells(cell.y), 40, GROUND_TOP, Levels(GROUND + 5), Look::RUST);
            model.AddColumn(
                Cells(cell.x + 1), Cells(cell.y), 42, Levels(GROUND + 4) - 4, Levels(GROUND + 4) + 2, IRON);
        }
        AddDrums(model, {7, 6});
        AddBin(model, {6, 8});
        break;
    case RoomScene::Nest:
        // The cells with equal numbers, 6,6 and 7,7, pass true; the other three pass false.
        for (const Cell cell : {Cell{2, 6}, {3, 7}, {7, 2}, {6, 6}, {7, 7}})
            AddEggShell(model, cell, cell.x == cell.y);
        AddLight(model, 7, 4, GROUND + 5, 7, LIGHT_GREEN);
        break;
    }
    AddPoint(model, 4, 4, GROUND, POINT_BROOD);
    AddPoint(model, 8, 4, GROUND, POINT_BROOD);
    AddPoint(model, 4, 8, GROUND, POINT_COMPANION);
    return model;
}

constexpr int GALLERY = GROUND + 4; // where one stands on it

// A high ledge in the upper corner.
BlockModel DesignGallery(const Openings& openings)
{
    BlockModel model = BuildHall(BRICKS, openings);
    AddWallThings(model, openings.sides, false);
    // A solid block over columns 1 to 6 and rows 1 to 4. Nothing is hollowed out: the arches are
    // dark boxes 4 units deep, flush with its two outer faces.
    model.AddCells(1, 1, GROUND, 6, 4, GALLERY - 1, BRICKS.wall);
    // Arches below it.
    for (const int x : {4, 5})
        model.AddBox(
            {Cells(x) + 6, Cells(5) - 4, GROUND_TOP}, {Cells(x) + 26, Cells(5), GROUND_TOP + 44}, HOLE);
    for (const int y : {1, 3})
        model.AddBox(
            {Cells(7) - 4, Cells(y) + 16, GROUND_TOP}, {Cells(7), Cells(y) + 48, GROUND_TOP + 44}, HOLE);
    // The upper side lies at Levels(GALLERY), the height that the first point below and the 'g'
    // case count on.
    model.AddBox(
        {Cells(1), Cells(1), Levels(GALLERY) - 6}, {Cells(7), Cells(5), Levels(GALLERY)}, BRICKS.floor);
    // Two flights side by side, left of the arches in columns 4 and 5.
    for (const int x : {2, 3})
        AddStairs(model, x, 7, GROUND, BRICKS.floor, 2);
    AddSandbags(model, {7, 7}, true);
    AddPoint(model, 5, 2, GALLERY, POINT_BROOD);
    AddPoint(model, 8, 3, GROUND, POINT_BROOD);
    AddPoint(model, 5, 8, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignShaft(const Openings& openings)
{
    BlockModel model = BuildHall(BRICKS, openings);
    // Both plates end level with the floor, so the smaller one comes second; a rim of iron 6 units
    // wide remains around it.
    model.AddColumn(Cells(5), Cells(5), 86, Levels(1), GROUND_TOP, IRON);
    model.AddColumn(Cells(5), Cells(5), 80, Levels(1), GROUND_TOP, {{120, 120, 110}, Grain::Slabs});
    AddLight(model, 8, 1, GROUND + 5, 8, LIGHT_RED | LIGHT_GREEN | LIGHT_BLUE);
    AddLight(model, 1, 8, GROUND + 5, 8, LIGHT_RED | LIGHT_GREEN | LIGHT_BLUE);
    AddEntry(model, openings.sides, GROUND);
    return model;
}

SlotDesign DesignSewers(const SlotView& view)
{
    const Openings openings{view.sides, view.halls};
    switch (view.letter)
    {
    // The variants of a letter get the same openings, so they fit the same neighbours.
    case '+':
        return {{DesignChannel(openings, ChannelScene::Plain), DesignChannel(openings, ChannelScene::Outlet),
                    DesignChannel(openings, ChannelScene::Drums)},
            {GROUND}};
    case 'O':
        return {{DesignReservoir(openings)}, {GROUND}};
    case 'r':
        return {{DesignRoom(openings, RoomScene::Pumps), DesignRoom(openings, RoomScene::Tanks),
                    DesignRoom(openings, RoomScene::Nest)},
            {GROUND}};
    case 'g':
        return {{DesignGallery(openings)}, {GALLERY}};
    case 'E':
        return {{DesignShaft(openings)}, {}};
    case '#':
        return {{Cavern(BRICKS).Build()}, {}};
    default:
        return {};
    }
}

} // namespace

Scenery Sewers()
{
    // The halls are '+' and 'O', the two letters whose designs let water run on across the edge of
    // the slot. The nest among the floors is built without openings and so has its walls closed
    // all around.
    return {.folders = {"sewers"},
        .look = {.ways = {"+OrgE"},
            .design = DesignSewers,
            .halls = "+O",
            .floors = {DesignFloor(BRICKS.floor), DesignWideWater(BRICKS),
                DesignRoom({}, RoomScene::Nest)}, // and walls
            .likeness = 0},
        .plans = PLANS};
}
