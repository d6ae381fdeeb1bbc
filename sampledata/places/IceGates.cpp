/*
 * Builds the slots of the ice that decide where the squad may go: the door it arrives by, passes,
 * gates, the plates that work them, and the way down to the harbour. Each design starts from a
 * base of snow, ice or tunnel, adds shapes for the eye, then marks cells with objects, links,
 * plates and points for the game. Plates and what they work are tied together only by equal link
 * numbers. These are constants local to each function, so a number changed in one design must be
 * changed in its partner too.
 */
#include "HouseParts.h"
#include "YardGoods.h"
#include "places/IceDesigns.h"
#include "places/Snow.h"

namespace
{

constexpr Material PAD = {{92, 102, 112}, Grain::Tiles};
constexpr float END = Cells(BlockModel::SIZE);
constexpr int OBJECT_TURRET = 1;
constexpr int OBJECT_FIELD = 2;

} // namespace

BlockModel DesignBroodDoor()
{
    constexpr Material HORN = {{122, 100, 96}, Grain::Hide};
    constexpr Material LIGHT = {{150, 184, 244}, Grain::Plain, true};
    BlockModel model = BuildSnow();
    // What it has melted, and the horns that held it open.
    model.AddColumn(Cells(4), Cells(4), 80, Levels(1), GROUND_TOP, BARE_ICE);
    // The three columns fill the same heights and are laid over each other, so their order counts.
    // Light of radius 56 covers the ice, and the last column of radius 44 covers the light again,
    // which leaves a glowing ring 12 wide.
    model.AddColumn(Cells(4), Cells(4), 56, Levels(1), GROUND_TOP, LIGHT);
    model.AddColumn(Cells(4), Cells(4), 44, Levels(1), GROUND_TOP, BARE_ICE);
    // Each horn is four columns, 32 high apiece. The radius shrinks 13, 10, 7, 4 while the centre
    // shifts by 2 a step, so it tapers and leans towards the ring.
    for (const Cell foot : {Cell{1, 3}, {3, 1}, {1, 1}})
        for (int i = 0; i < 4; i++)
            model.AddColumn(Cells(foot.x) + 16 + 2 * static_cast<float>(i),
                Cells(foot.y) + 16 + 2 * static_cast<float>(i), 13 - 3 * static_cast<float>(i),
                GROUND_TOP + 32 * static_cast<float>(i), GROUND_TOP + 32 * static_cast<float>(i + 1), HORN);
    AddLight(model, 4, 4, GROUND + 6, 9, LIGHT_BLUE);
    AddLight(model, 6, 6, GROUND + 5, 6, LIGHT_BLUE | LIGHT_GREEN);
    AddPoint(model, 5, 5, GROUND, POINT_SQUAD);
    return model;
}

// Both kinds of pass begin with this: tunnels to the open sides and a room of cells 3 to 6 each
// way. It returns the cavern unbuilt, so that a caller can still dig more before turning it into
// ice.
static Cavern DigPass(const Openings& openings)
{
    Cavern pass(ICE);
    pass.DigTunnels({openings.sides, 0});
    pass.Dig(3, 3, 6, 6);
    return pass;
}

BlockModel DesignPass(const Openings& openings, int code)
{
    Cavern pass = DigPass(openings);
    pass.Dig(2, 2, 7, 7);
    BlockModel model = BuildIce(pass);
    AddFlag(model, {2, 2});
    AddFlag(model, {7, 2});
    AddWarmLight(model, {5, 3}, 7);
    AddExit(model, 4, 4, GROUND, code);
    return model;
}

BlockModel DesignFieldGate(const Openings& openings)
{
    constexpr int FIELDS = 8;
    // Both bits of ROAD_X have to be set. An opening to one of these sides alone is laid out along
    // y.
    const bool alongX = (openings.sides & ROAD_X) == ROAD_X;
    BlockModel model = BuildIce(DigPass(openings));
    // The fields fill cells 3 to 6 across the way, the full width of the room that DigPass digs.
    // If that room grows, this range must grow with it, or one could walk round the fields.
    for (int i = 3; i <= 6; i++)
    {
        const Cell cell = alongX ? Cell{5, i} : Cell{i, 5};
        AddObject(model, cell.x, cell.y, GROUND, OBJECT_FIELD);
        model.Note(cell.x, cell.y, GROUND).link = FIELDS;
    }
    // The first two numbers run along the way and the next two across it, so one set of measures
    // serves both directions.
    const auto add = BoxesAlong(model, alongX);
    add(Cells(5) + 4, Cells(6) - 4, Cells(3), Cells(7), Levels(1), GROUND_TOP, HAZARD);
    add(Cells(5) + 10, Cells(6) - 10, Cells(3), Cells(7), Levels(1), GROUND_TOP, WARNING);
    // The posts flank the fields, in cells 2 and 7, and leave the four cells between them clear.
    for (const float post : {Cells(2) + 6, Cells(7)})
    {
        add(Cells(5), Cells(6), post, post + 26, GROUND_TOP, GROUND_TOP + 84, Look::DARK_METAL);
        add(Cells(5) - 2, Cells(6) + 2, post - 2, post + 28, GROUND_TOP + 70, GROUND_TOP + 78, HAZARD);
        add(Cells(5) + 8, Cells(6) - 8, post + 6, post + 20, GROUND_TOP + 84, GROUND_TOP + 92, WARNING);
    }
    AddLight(model, alongX ? 3 : 5, alongX ? 5 : 3, GROUND + 5, 7, LIGHT_RED);
    AddLight(model, alongX ? 7 : 5, alongX ? 5 : 7, GROUND + 5, 7, LIGHT_RED);
    const Cell brood = alongX ? Cell{2, 4} : Cell{4, 2};
    AddPoint(model, brood.x, brood.y, GROUND, POINT_BROOD);
    return model;
}

// The tile under a plate tells the game what it looks like.
static void AddFloorPlate(BlockModel& model, Cell cell, int link, bool isPair)
{
    constexpr int SINGLE_TILE = 646;
    constexpr int PAIR_TILE = 710;
    const float x = Cells(cell.x);
    const float y = Cells(cell.y);
    model.AddBox({x + 3, y + 3, Levels(1)}, {x + 29, y + 29, GROUND_TOP}, isPair ? HAZARD : WARNING);
    // Laid over the coloured box, this leaves a rim 4 wide around the plate. Both end at
    // GROUND_TOP, so the plate lies flush with the floor.
    model.AddBox({x + 7, y + 7, Levels(1)}, {x + 25, y + 25, GROUND_TOP}, Look::KERB);
    AddPlate(model, cell.x, cell.y, GROUND - 1, isPair ? PAIR_TILE : SINGLE_TILE, link);
}

// Machines around a floor of steel.
static BlockModel DesignControls()
{
    BlockModel model = BuildSnow();
    model.AddBox({Cells(2), Cells(2), Levels(1)}, {Cells(8), Cells(8), GROUND_TOP}, HAZARD);
    model.AddBox({Cells(2) + 6, Cells(2) + 6, Levels(1)}, {Cells(8) - 6, Cells(8) - 6, GROUND_TOP}, PAD);
    model.AddBox({Cells(2) + 8, Cells(2) + 8, GROUND_TOP}, {Cells(7), Cells(3) + 16, GROUND_TOP + 42},
        {{74, 96, 112}, Grain::Metal});
    // The panels are 24 wide and start at 16, 52, 88 and 124 from the edge of the floor. They
    // stand 3 out from the front of the machine, dark and lit in turn.
    for (int i = 0; i < 4; i++)
        model.AddBox({Cells(2) + 16 + static_cast<float>(i) * 36, Cells(3) + 14, GROUND_TOP + 8},
            {Cells(2) + 40 + static_cast<float>(i) * 36, Cells(3) + 19, GROUND_TOP + 32},
            i % 2 == 0 ? Look::DARK_METAL : Look::LIT_GLASS);
    AddLantern(model, {1, 8});
    AddLantern(model, {8, 1});
    AddBroodPoints(model, {6, 6}, {3, 9});
    AddPoint(model, 9, 6, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignPlate(bool isPair)
{
    // The two kinds have links of their own. Both plates of a pair carry the same one.
    constexpr int SINGLE = 2;
    constexpr int PAIR = 3;
    BlockModel model = DesignControls();
    AddFloorPlate(model, {4, 5}, isPair ? PAIR : SINGLE, isPair);
    if (isPair)
        AddFloorPlate(model, {5, 5}, PAIR, true);
    return model;
}

BlockModel DesignGateControls()
{
    // Must equal GATE in DesignHarbourGate, whose doors these two plates work.
    constexpr int GATE = 4;
    BlockModel model = DesignControls();
    AddFloorPlate(model, {4, 5}, GATE, true);
    AddFloorPlate(model, {5, 5}, GATE, true);
    return model;
}

BlockModel DesignHarbourGate(const Openings& openings)
{
    constexpr Material STEEL = {{86, 94, 102}, Grain::Metal};
    constexpr int GATE = 4;
    BlockModel model = BuildSnow();
    for (const RoadSide side : {ROAD_UP, ROAD_LEFT})
    {
        // A wall is built only towards a hall. With halls on both sides there are two walls, and
        // the lamps and sandbags below follow the upper one.
        if ((openings.halls & side) == 0)
            continue;
        const SlotEdge edge{model, side};
        const float from = Cells(3);
        const float to = Cells(7);
        edge.Add(0, END, 0, 118, 0, 36, Look::CONCRETE);
        edge.Add(0, END, 118, 126, 0, 40, SNOW_CAP);
        edge.Add(from - 26, to + 26, 0, 92, 0, 48, STEEL);
        for (int i = 0; i < 12; i++)
            edge.Add(from - 26 + 15 * static_cast<float>(i), from - 18 + 15 * static_cast<float>(i), 78, 88,
                40, 49, HAZARD);
        // Comes after the wall and its frame, because it has to go through both: it reaches 50
        // deep, and the frame 48.
        edge.Cut(from, to, 0, 64, 0, 50);
        edge.Add(from + 40, to - 40, 92, 112, 36, 42, WARNING); // the number of the gate
        edge.Cut(from + 44, from + 60, 96, 108, 38, 43);
        // The doors take the same cells, 3 to 6, as the opening cut above.
        for (int i = 3; i <= 6; i++)
        {
            CellNote& note = edge.Note(i);
            note.object = true;
            note.kind = OBJECT_DOOR;
            note.link = GATE;
        }
    }
    const bool isUp = (openings.halls & ROAD_UP) != 0;
    AddWarmLight(model, {isUp ? 2 : 3, isUp ? 3 : 2}, 8, GROUND + 6);
    AddWarmLight(model, {isUp ? 7 : 3, isUp ? 3 : 7}, 8, GROUND + 6);
    AddSandbags(model, isUp ? Cell{1, 6} : Cell{6, 1}, isUp);
    AddSandbags(model, isUp ? Cell{6, 7} : Cell{7, 6}, isUp);
    AddBroodPoints(model, {5, 4}, {4, 8});
    AddPoint(model, 8, 8, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignGuns()
{
    constexpr int GUNS = 5; // which a plate switches off
    BlockModel model = BuildSnow();
    for (const Cell cell : {Cell{2, 2}, {6, 5}})
    {
        const float x = Cells(cell.x);
        const float y = Cells(cell.y);
        // The base is one level high and reaches 6 beyond the cell all round, which is why the
        // turret and its link are set at GROUND + 1.
        model.AddBox({x - 6, y - 6, GROUND_TOP}, {x + 38, y + 38, Levels(GROUND + 1)}, Look::CONCRETE);
        AddObject(model, cell.x, cell.y, GROUND + 1, OBJECT_TURRET);
        model.Note(cell.x, cell.y, GROUND + 1).link = GUNS;
    }
    AddFloorPlate(model, {8, 8}, GUNS, false);
    AddSandbags(model, {2, 7}, true);
    AddFloe(model, {6, 1}, Floe::Block);
    AddLantern(model, {9, 1});
    AddBroodPoints(model, {4, 4}, {5, 8});
    return model;
}

BlockModel DesignHarbourWay(const Openings& openings)
{
    constexpr Material LINING = {{96, 104, 110}, Grain::Panels};
    constexpr CavernStyle TUNNEL = {
        .floor = PAD, .wall = LINING, .top = SNOW_CAP, .liquid = ICE.liquid, .light = 0, .isBuilt = true};
    Cavern way(TUNNEL);
    way.DigTunnels({openings.halls, 0});
    way.Dig(2, 2, 7, 7);
    BlockModel model = way.Build();
    // The striped line lies along one edge of the room, turned according to where the hall is. Its
    // stripes are 8 wide and 20 apart, so they start at 4, 24 and so on up to 144.
    const bool isBelow = (openings.halls & ROAD_DOWN) != 0;
    for (int i = 0; i < 8; i++)
    {
        const float at = Cells(2) + 4 + static_cast<float>(i) * 20;
        model.AddBox({isBelow ? at : Cells(2) + 4, isBelow ? Cells(2) + 4 : at, Levels(1)},
            {isBelow ? at + 8 : Cells(2) + 16, isBelow ? Cells(2) + 16 : at + 8, GROUND_TOP}, HAZARD);
    }
    for (const float lamp : {Cells(3), Cells(6)})
    {
        model.AddBox({lamp, Cells(2), GROUND_TOP + 60}, {lamp + 24, Cells(2) + 6, GROUND_TOP + 70}, WARNING,
            Body::Loose);
        model.AddBox({Cells(2), lamp, GROUND_TOP + 60}, {Cells(2) + 6, lamp + 24, GROUND_TOP + 70}, WARNING,
            Body::Loose);
    }
    AddLight(model, 5, 5, GROUND + 5, 8, LIGHT_RED);
    AddExit(model, 4, 3, GROUND, POINT_EXIT);
    return model;
}
