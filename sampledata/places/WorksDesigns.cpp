/*
 * Builds the models of single tiles for the works, each ten cells wide, out of boxes, columns and
 * balls. A design starts with an empty model, lays the ground, adds or cuts solid parts, and then
 * sets lights and the points where figures may stand. Order matters throughout, as later shapes
 * replace what they overlap: rims are painted before lanes, and openings are cut before their
 * frames are set. The style supplies colours and chooses between foundry and chemical variants.
 * Points are given as plain cell numbers, so whoever moves a solid part has to check them by hand.
 */
#include "places/WorksDesigns.h"

#include "HouseParts.h"
#include "places/Catwalks.h"

namespace
{

constexpr Material JOINT = {{78, 79, 80}, Grain::Concrete};
constexpr Material YELLOW = {{202, 162, 52}, Grain::Concrete};
constexpr Material BLACK = {{44, 44, 46}, Grain::Plain};
// The far edge of a tile: at 32 units a cell this is 320. Boxes from 0 to END meet their like in
// the next tile.
constexpr float END = Cells(BlockModel::SIZE);

// Lays the ground, so it has to come before anything that is set into it. The joints lie flush in
// the top layer, one across the middle at 159 to 161 and one along the far edge at 318 to 320. The
// near edge has none, since the neighbour's far joint already marks that border.
void AddYard(BlockModel& model)
{
    AddGround(model, YARD);
    for (const float joint : {Cells(5) - 1.0f, END - 2})
    {
        model.AddBox({joint, 0, Levels(1)}, {joint + 2, END, GROUND_TOP}, JOINT);
        model.AddBox({0, joint, Levels(1)}, {END, joint + 2, GROUND_TOP}, JOINT);
    }
}

void PaveLanes(BlockModel& model, int sides)
{
    AddYard(model);
    struct Arm
    {
        RoadSide side;
        float x1, y1, x2, y2;
    };
    // Lanes are six cells wide, from 2 to 8. Each arm runs from its edge of the tile to the far
    // side of the middle square, so that any two arms overlap there and bends need no piece of
    // their own. Cells 0, 1, 8 and 9 in both directions form corners that no arm touches.
    const float low = Cells(2);
    const float high = Cells(8);
    const Arm arms[] = {{ROAD_LEFT, 0, low, high, high}, {ROAD_RIGHT, low, low, END, high},
        {ROAD_UP, low, 0, high, high}, {ROAD_DOWN, low, low, high, END}};
    // All rims come first and all lanes after them. ROAD_LEFT alone paints yellow up to x 260 and
    // then the lane up to 256, which leaves a line of 4 across its end. With ROAD_RIGHT set too,
    // that lane covers 64 to 320 and wipes out the line. Painting arm by arm would leave lines
    // across the crossing. The clamps keep rims inside the tile.
    for (const float rim : {4.0f, 0.0f})
        for (const Arm& arm : arms)
            if ((sides & arm.side) != 0)
                model.AddBox({std::max(arm.x1 - rim, 0.0f), std::max(arm.y1 - rim, 0.0f), Levels(1)},
                    {std::min(arm.x2 + rim, END), std::min(arm.y2 + rim, END), GROUND_TOP},
                    rim > 0 ? YELLOW : LANE);
}

// High at the back, low in front, so that one sees who is inside. Each has a gate four cells wide.
void AddHallWall(const SlotEdge& edge, const WorksStyle& style)
{
    // The first cell of the gate. For the walls at the back it is 5, and AddShutter has the same 5
    // and a width of 4 written into it, so a gate moved here must be moved there as well.
    const int gate = edge.side == ROAD_DOWN ? 1 : 5;
    const float from = Cells(gate);
    const float to = Cells(gate + 4);
    if (edge.IsBack())
    {
        edge.Add(0, END, 0, 96, 4, 14, style.wall);
        edge.Add(0, END, 94, 100, 2, 17, style.frame);
        edge.Add(0, END, 70, 90, 6, 15, Look::GLASS);
        for (int i = 0; i < 10; i++)
            edge.Add(Cells(i) - 1, Cells(i) + 2, 68, 92, 6, 17, style.frame);
        // The second pillar spans 144 to 153 and so ends inside the gate post, which starts at
        // 150.
        for (const float pillar : {Cells(0), Cells(4) + 16})
            edge.Add(pillar, pillar + 9, 0, 96, 4, 22, style.frame);
    }
    else
    {
        edge.Add(0, END, 0, 18, 4, 14, Look::CONCRETE);
        edge.Add(0, END, 18, 21, 2, 16, style.frame);
    }
    // Cuts after the wall is complete and before the gate frame is added, or the frame would be
    // cut away too. The depth of 32 also takes in what sticks out of the wall. The cut ends at 64,
    // below the window band that starts at 68.
    edge.Cut(from, to, 0, 64, 0, 32);
    // Six bands of 12 make a post 72 high. The beam from 64 to 74 is added last and covers the top
    // of the stripes. Along the low front walls this frame is all that rises above 21.
    for (const float post : {from - 10, to})
        for (int i = 0; i < 6; i++)
            edge.Add(post, post + 10, static_cast<float>(i) * 12, static_cast<float>(i + 1) * 12, 3, 18,
                i % 2 == 0 ? YELLOW : BLACK);
    edge.Add(from - 10, to + 10, 64, 74, 3, 18, style.frame);
}

// Fills two by two cells from the given one. The uprights leave a gap from 14 to 42, in which the
// ram ends at 30 and the workpiece at 18, so the mouth of the press stays visibly open.
void AddPress(BlockModel& model, Cell cell, const WorksStyle& style)
{
    const float x = Cells(cell.x) + 4;
    const float y = Cells(cell.y) + 4;
    const Material paint = {style.paint, Grain::Metal};
    model.AddBox({x, y, GROUND_TOP}, {x + 56, y + 52, GROUND_TOP + 14}, Look::DARK_METAL);
    for (const float side : {0.0f, 42.0f})
        model.AddBox({x + side, y + 4, GROUND_TOP}, {x + side + 14, y + 46, GROUND_TOP + 62}, paint);
    model.AddBox({x, y + 4, GROUND_TOP + 50}, {x + 56, y + 46, GROUND_TOP + 72}, paint);
    model.AddBox({x + 18, y + 12, GROUND_TOP + 30}, {x + 38, y + 40, GROUND_TOP + 50}, Look::METAL);
    model.AddBox({x + 16, y + 10, GROUND_TOP + 14}, {x + 40, y + 48, GROUND_TOP + 18}, style.goods);
    model.AddBox({x + 52, y + 16, GROUND_TOP + 54}, {x + 58, y + 34, GROUND_TOP + 66}, YELLOW);
}

// A pot with something hot in it.
void AddPot(BlockModel& model, Cell cell, const WorksStyle& style)
{
    // One cell further is the corner shared by four cells, so the widest radius of 29 stays within
    // two by two cells.
    const float x = Cells(cell.x + 1);
    const float y = Cells(cell.y + 1);
    model.AddColumn(x, y, 22, GROUND_TOP, GROUND_TOP + 10, Look::DARK_METAL);
    model.AddColumn(
        x, y, 27, GROUND_TOP + 8, GROUND_TOP + 46, {Mix(style.paint, {60, 56, 54}, 0.6f), Grain::Metal});
    model.AddColumn(x, y, 29, GROUND_TOP + 40, GROUND_TOP + 47, style.frame);
    // Replaces the inside of the rim and reaches 1 above it, so that the filling shows from above.
    model.AddColumn(x, y, 23, GROUND_TOP + 44, GROUND_TOP + 48, style.goods);
    AddLight(model, cell.x, cell.y, GROUND + 4, 6, style.light);
}

// Rollers with what comes out of the furnace, or a belt with what is filled here.
void AddLine(BlockModel& model, int row, const WorksStyle& style)
{
    const float y = Cells(row);
    const float from = Cells(1) + 8;
    const float to = Cells(9) - 8;
    for (const float side : {4.0f, 24.0f})
        model.AddBox(
            {from, y + side, GROUND_TOP}, {to, y + side + 4, GROUND_TOP + 14}, {style.paint, Grain::Metal});
    // Rollers of 8 with gaps of 8, the first at 44 and the last ending at 260, between side rails
    // that run from 40 to 280. Their tops at 13 are where the goods below begin.
    for (int i = 0; i < 14; i++)
    {
        const float at = from + 4 + static_cast<float>(i) * 16;
        model.AddBox({at, y + 7, GROUND_TOP + 4}, {at + 8, y + 25, GROUND_TOP + 13}, Look::METAL);
    }
    if (style.isFoundry)
    {
        model.AddBox({Cells(2), y + 9, GROUND_TOP + 13}, {Cells(5), y + 23, GROUND_TOP + 19}, style.goods);
        model.AddBox({Cells(6), y + 9, GROUND_TOP + 13}, {Cells(8), y + 23, GROUND_TOP + 19}, style.goods);
        AddLight(model, 4, row, GROUND + 3, 5, style.light);
    }
    else
        for (int i = 0; i < 6; i++)
            model.AddColumn(Cells(2 + i), y + 16, 8, GROUND_TOP + 13, GROUND_TOP + 30,
                i % 2 == 0 ? Material{{92, 118, 128}, Grain::Metal} : style.goods);
}

// Lays a round pipe along one axis. The across value is y for a pipe along x and x otherwise, and
// z is the height of its middle, not of its underside.
void AddPipe(BlockModel& model, bool alongX, float from, float to, float across, float z, float radius,
    const Material& material, Body body = Body::Solid)
{
    // Three boxes through the same middle make up the round section: a wide flat one, a square one
    // and a tall narrow one. Radius 9 gives half sizes of 9 by 4.05, 6.75 by 6.75 and 4.05 by 9.
    for (const Spot& size : {Spot{1, 0.45f}, {0.75f, 0.75f}, {0.45f, 1}})
    {
        const float side = size.x * radius;
        const float rise = size.y * radius;
        if (alongX)
            model.AddBox({from, across - side, z - rise}, {to, across + side, z + rise}, material, body);
        else
            model.AddBox({across - side, from, z - rise}, {across + side, to, z + rise}, material, body);
    }
}

void AddHeap(BlockModel& model, float x, float y, float size, const Colour& colour)
{
    const Material heap = {colour, Grain::Gravel};
    // The middle lies at ground level, so only the upper half rises above it: size 44 gives a heap
    // about 27 high. The second, lower ball breaks the even outline.
    model.AddBall({x, y, GROUND_TOP}, {size, size * 0.9f, size * 0.62f}, heap);
    model.AddBall(
        {x + size * 0.45f, y + size * 0.3f, GROUND_TOP}, {size * 0.7f, size * 0.66f, size * 0.4f}, heap);
}

void AddCoils(BlockModel& model, Cell cell, const WorksStyle& style)
{
    // With a radius of 14 the three coils reach from 0 to 60 and from 0 to 56, which fits into two
    // by two cells. The black disc ends 1 above the top and looks like the hole in the middle.
    for (const Spot& at : {Spot{14, 14}, {46, 15}, {30, 42}})
    {
        model.AddColumn(Cells(cell.x) + at.x, Cells(cell.y) + at.y, 14, GROUND_TOP, GROUND_TOP + 24,
            style.isFoundry ? Look::METAL : Material{style.paint, Grain::Metal});
        model.AddColumn(
            Cells(cell.x) + at.x, Cells(cell.y) + at.y, 6, GROUND_TOP + 22, GROUND_TOP + 25, BLACK);
    }
}

} // namespace

BlockModel DesignYard()
{
    BlockModel model;
    AddYard(model);
    return model;
}

BlockModel DesignLane(int sides, LaneScene scene)
{
    BlockModel model;
    PaveLanes(model, sides);
    // Cell 1, 1 lies in a corner that no arm covers, so the lamp is beside the lane whatever the
    // sides are.
    AddStreetLamp(model, {1, 1}, 1, 0);
    // These points are the same for every scene, so what a scene adds has to leave their cells
    // free.
    AddPoint(model, 5, 4, GROUND, POINT_BROOD);
    AddPoint(model, 5, 7, GROUND, POINT_COMPANION);
    AddPoint(model, 1, 5, GROUND, POINT_CIVILIAN);
    switch (scene)
    {
    case LaneScene::Drums:
        AddDrums(model, {9, 2});
        AddDrums(model, {2, 6});
        AddDrums(model, {3, 7});
        // This drum is a fixture rather than part of the model's scenery, and takes the cell
        // between the two groups at 2, 6 and 3, 7.
        AddFixture(model, {2, 7}, FIXTURE_DRUM);
        break;
    case LaneScene::Goods:
        AddContainer(model, {2, 7}, true, {150, 74, 52});
        AddBin(model, {8, 1});
        break;
    case LaneScene::Brood:
        for (const Cell cell : {Cell{3, 3}, {6, 3}, {7, 6}, {3, 7}})
            AddEggShell(model, cell, cell.x > 5);
        AddLight(model, 6, 4, GROUND + 3, 6, LIGHT_GREEN);
        break;
    default:
        AddBin(model, {9, 8});
        break;
    }
    return model;
}

BlockModel DesignWorksEntry(int sides)
{
    BlockModel model;
    // All four arms are paved whatever the sides say; these matter only to AddEntry.
    PaveLanes(model, ROAD_X | ROAD_Y);
    // Four strips of 4 make a square frame from 96 to 224, inside the crossing.
    for (const float at : {Cells(3), Cells(7) - 4})
    {
        model.AddBox({at, Cells(3), Levels(1)}, {at + 4, Cells(7), GROUND_TOP}, YELLOW);
        model.AddBox({Cells(3), at, Levels(1)}, {Cells(7), at + 4, GROUND_TOP}, YELLOW);
    }
    AddStreetLamp(model, {1, 1}, 0, 0);
    AddEntry(model, sides, GROUND);
    return model;
}

// A shutter right behind the opening of a wall at the back, and before and behind it the plates that lift it.
// Inside they reach round its ends: nobody comes to it without stepping on one.
static void AddShutter(BlockModel& model, RoadSide side, int number)
{
    // The same numbers as the gate of a back wall in AddHallWall.
    constexpr int FIRST = 5, CELLS = 4;
    // Goes over six cells along the wall, 4 to 9, and three rows inwards. Of these 18 cells the
    // two beside the gate in row 0 are wall, the four of the gate in row 1 become the door, and
    // the other twelve become plates: four in the gate, one at either end of the door and six
    // behind it.
    for (int i = FIRST - 1; i <= FIRST + CELLS; i++)
        for (int row = 0; row < 3; row++)
        {
            const Cell cell = side == ROAD_UP ? Cell{i, row} : Cell{row, i};
            const bool isBeside = i < FIRST || i == FIRST + CELLS;
            if (isBeside && row == 0)
                continue; // the wall
            if (row == 1 && !isBeside)
            {
                CellNote& door = model.Note(cell.x, cell.y, GROUND);
                door.object = true;
                door.kind = OBJECT_DOOR;
                // Ties the door to the plates around it, which get the same number below. It is
                // stored in eight bits, so larger numbers would be cut off.
                door.link = static_cast<uint8_t>(number);
                continue;
            }
            const float x = Cells(cell.x), y = Cells(cell.y);
            model.AddBox({x + 1, y + 1, Levels(1)}, {x + 31, y + 31, GROUND_TOP}, Look::METAL);
            AddPlate(model, cell.x, cell.y, GROUND - 1, 0, number);
        }
}

BlockModel DesignHall(int sides, const WorksStyle& style, bool hasShutters)
{
    BlockModel model;
    AddGround(model, style.floor);
    // A side that is set stays open towards its neighbour, and only the others get a wall.
    // Adjoining halls thus become one room.
    for (const RoadSide side : {ROAD_UP, ROAD_LEFT, ROAD_DOWN, ROAD_RIGHT})
        if ((sides & side) == 0)
            AddHallWall({model, side}, style);
    // Shutters belong to the gates in the two back walls, so a side without a wall gets none. The
    // side itself serves as the number, which keeps the two shutters of one hall apart.
    for (const RoadSide side : {ROAD_UP, ROAD_LEFT})
        if (hasShutters && (sides & side) == 0)
            AddShutter(model, side, side);

    constexpr Material GRATING = {{134, 138, 138}, Grain::Tiles};
    // The catwalks decide what else fits. A line fills row 6 from cell 1 to 8, so a hall with
    // stairs gets coils in two by two cells instead.
    const bool hasStairs = AddCatwalks(model, sides, {style.frame, GRATING, YELLOW});
    if (hasStairs)
        AddCoils(model, {7, 6}, style);
    else
        AddLine(model, 6, style);
    // With a wall at the top, its gate takes cells 5 to 8 and the shutter the rows behind it. The
    // pot at 1, 1 keeps clear of that, whereas a press at 7, 1 would stand in the way.
    if ((sides & ROAD_UP) == 0)
        AddPot(model, {1, 1}, style);
    else
        AddPress(model, {7, 1}, style);
    AddPoint(model, 7, 5, GROUND, POINT_BROOD);
    AddPoint(model, 2, 8, GROUND, POINT_BROOD);
    AddPoint(model, 8, 8, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignStore(const WorksStyle& style, uint32_t seed)
{
    BlockModel model;
    AddYard(model);
    // Corner and size, not two corners: the house ends at cells 8 and 9. The walls stay 3 inside
    // those edges and stop 16 below the roof, where the slab takes over.
    const Rectangle house = {1, 1, 7, 8};
    const int roof = GROUND + STOREY;
    const float top = Levels(roof);
    model.AddBox({Cells(1), Cells(1), GROUND_TOP}, {Cells(8) - 3, Cells(9) - 3, top - 16}, style.wall);
    AddSlab(model, house, roof - 1, Look::GRAVEL, style.frame);
    model.AddCells(
        2, 2, roof - 1, 6, 7, roof - 1, Look::GRAVEL); // as thick as other ground, for the same tiles
    AddParapet(model, house, roof, style.wall, style.frame);
    const Face left{model, false, Cells(9)};
    const Face right{model, true, Cells(8)};
    for (const int gate : {2, 5})
    {
        left.Add(Cells(gate) - 4, Cells(gate + 2) + 4, GROUND_TOP, GROUND_TOP + 62, 8, 1, YELLOW);
        left.Add(
            Cells(gate), Cells(gate + 2), GROUND_TOP, GROUND_TOP + 58, 8, 0, {style.paint, Grain::Shutter});
    }
    // Frame first, pane second. Window and skylights use opposite tests of the seed: an even one
    // lights the window and leaves the skylights dark, an odd one does the reverse.
    right.Add(Cells(1) + 12, Cells(4), GROUND_TOP + 40, GROUND_TOP + 64, 8, 1, style.frame);
    right.Add(Cells(1) + 15, Cells(4) - 3, GROUND_TOP + 43, GROUND_TOP + 61, 8, 0,
        seed % 2 == 0 ? Look::LIT_GLASS : Look::GLASS);
    // Stairs along the wall lead to a landing beside the roof.
    model.CutBox({Cells(8) - 10, Cells(5), top}, {Cells(8), Cells(6), top + 15});
    // The landing fills cell 8, 5 level with the roof and overlaps the house by 4. The cut before
    // it opens the parapet over the same cell, without which one could not step across.
    model.AddBox({Cells(8) - 4, Cells(5), top - 6}, {Cells(9), Cells(6), top}, style.frame);
    // Two rails on the outer side and two across the end nearer to y 0. The end towards cell 8, 6
    // has none, because the stairs arrive there.
    for (const float z : {12.0f, 24.0f})
    {
        model.AddBox(
            {Cells(9) - 3, Cells(5), top + z}, {Cells(9) - 1, Cells(6), top + z + 2}, YELLOW, Body::Loose);
        model.AddBox(
            {Cells(8), Cells(5) + 1, top + z}, {Cells(9), Cells(5) + 3, top + z + 2}, YELLOW, Body::Loose);
    }
    AddStairs(model, 8, 9, GROUND, Look::METAL);
    // Skylights to hide behind.
    for (const int x : {2, 5})
    {
        model.AddBox({Cells(x), Cells(1) + 20, top}, {Cells(x) + 40, Cells(3) + 4, top + 16}, style.frame);
        // The pane is 4 smaller on each side and reaches 2 above its frame, so that the frame
        // shows as a border.
        model.AddBox({Cells(x) + 4, Cells(1) + 24, top + 14}, {Cells(x) + 36, Cells(3), top + 18},
            seed % 2 == 0 ? Look::GLASS : Look::LIT_GLASS);
    }
    AddDrums(model, {0, 9});
    AddPoint(model, 9, 8, GROUND, POINT_BROOD);
    return model;
}

BlockModel DesignFurnace(const WorksStyle& style)
{
    BlockModel model;
    AddYard(model);
    // What is round needs a tile for every cell of its rim, but the same ones on each level.
    const float x = Cells(4.5f);
    const float y = Cells(4.5f);
    const auto ring = [&](float radius, int low, int high, const Material& material)
    { model.AddColumn(x, y, radius, Levels(GROUND + low), Levels(GROUND + high), material); };
    if (style.isFoundry)
    {
        // Heights are levels above the ground, and each part starts where the one below ends: 0 to
        // 5, 5 to 6, 6 to 11 and so on. Changing one height means shifting everything above it.
        // The two collars stand out 5 beyond the walls they crown.
        ring(96, 0, 5, style.wall);
        ring(101, 5, 6, style.frame);
        ring(70, 6, 11, style.wall);
        ring(75, 11, 12, style.frame);
        ring(40, 12, 15, style.frame);
        model.AddColumn(x, y, 32, Levels(GROUND + 15) - 3, Levels(GROUND + 15) + 1, style.goods);
        // Tap holes towards the player, with a runnel each.
        model.AddBox({x + 60, y - 16, GROUND_TOP}, {x + 108, y + 16, GROUND_TOP + 24}, style.goods);
        // The runnels are sunk flush into the ground and begin inside the tap holes, 98 against
        // 108, so no gap shows. They run on to the edge of the tile.
        model.AddBox({x + 98, y - 8, Levels(1)}, {END, y + 8, GROUND_TOP}, style.goods);
        model.AddBox({x - 16, y + 60, GROUND_TOP}, {x + 16, y + 108, GROUND_TOP + 24}, style.goods);
        model.AddBox({x - 8, y + 98, Levels(1)}, {x + 8, END, GROUND_TOP}, style.goods);
    }
    else
    {
        // Columns in which something is boiled apart.
        const Material shell = {{152, 160, 162}, Grain::Metal};
        struct Still
        {
            Cell cell;
            int height;
        };
        // The tallest column stands at the back and the lower ones nearer to the player, so that
        // it doesn't hide them. Here a cell number means a corner between cells, not the middle of
        // one.
        for (const auto& [cell, height] : {Still{{3, 3}, 16}, {{6, 3}, 12}, {{3, 6}, 8}})
        {
            const float middleX = Cells(cell.x);
            const float middleY = Cells(cell.y);
            const float top = Levels(GROUND + height);
            model.AddColumn(middleX, middleY, 38, GROUND_TOP, GROUND_TOP + 16, Look::CONCRETE);
            model.AddColumn(middleX, middleY, 30, GROUND_TOP, top, shell);
            // A collar every four levels: height 16 gets four, 12 gets three and 8 gets two.
            // Heights should stay multiples of 4, or the topmost collar no longer closes the
            // column.
            for (int level = 4; level <= height; level += 4)
                model.AddColumn(middleX, middleY, 36, Levels(GROUND + level) - 6, Levels(GROUND + level),
                    {style.paint, Grain::Metal});
            model.AddColumn(middleX, middleY, 4, top, top + 28, Look::METAL);
            model.AddBall({middleX, middleY, top + 30}, {5, 5, 5}, {{236, 72, 56}, Grain::Plain, true});
        }
    }
    AddLight(model, 8, 4, GROUND + 3, 7, style.light);
    AddLight(model, 4, 8, GROUND + 3, 7, style.light);
    AddPoint(model, 9, 8, GROUND, POINT_BROOD);
    AddPoint(model, 0, 9, GROUND, POINT_BROOD);
    AddPoint(model, 9, 1, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignCoolingTower()
{
    BlockModel model;
    AddYard(model);
    const float x = Cells(4.5f);
    const float y = Cells(4.5f);
    const Material shell = {{138, 140, 136}, Grain::Concrete};
    // Around the middle at 144 the foot reaches from 26 to 262, so row and column 9, where the
    // points are, stay free. The shaft above is narrower by 18.
    model.AddColumn(x, y, 118, GROUND_TOP, Levels(GROUND + 5), shell);
    model.AddColumn(x, y, 100, Levels(GROUND + 5), Levels(GROUND + 16), shell);
    // A dark disc set into the top, 6 smaller than the shaft and 1 above it. It looks like an
    // opening, though the tower is solid.
    model.AddColumn(x, y, 94, Levels(GROUND + 16) - 4, Levels(GROUND + 16) + 1, {{46, 50, 54}, Grain::Plain});
    AddStreetLamp(model, {9, 0}, 0, 0);
    AddPoint(model, 9, 9, GROUND, POINT_BROOD);
    AddPoint(model, 0, 9, GROUND, POINT_BROOD);
    return model;
}

BlockModel DesignGantry(const WorksStyle& style)
{
    BlockModel model;
    AddYard(model);
    const Material paint = {style.paint, Grain::Metal};
    const float top = GROUND_TOP + 122;
    // The legs stand over the rails at both ends, and the beams below span from one to the other.
    // Feet and legs keep the default body, while everything that spans or hangs overhead is
    // Body::Loose.
    for (const float y : {Cells(1) + 8, Cells(8) + 8})
    {
        model.AddBox({0, y + 5, Levels(1)}, {END, y + 11, GROUND_TOP}, Look::METAL); // the rail it runs on
        for (const float x : {Cells(3), Cells(6)})
        {
            model.AddBox({x - 8, y - 2, GROUND_TOP}, {x + 20, y + 18, GROUND_TOP + 12}, BLACK);
            model.AddBox({x, y + 2, GROUND_TOP}, {x + 12, y + 14, top}, paint);
        }
        model.AddBox(
            {Cells(3), y + 4, GROUND_TOP + 56}, {Cells(6), y + 12, GROUND_TOP + 62}, paint, Body::Loose);
    }
    for (const float x : {Cells(3), Cells(6)})
        model.AddBox({x, Cells(1), top - 4}, {x + 12, Cells(9), top + 12}, paint, Body::Loose);
    model.AddBox(
        {Cells(3) - 4, Cells(4), top + 12}, {Cells(6) + 16, Cells(5) + 8, top + 24}, YELLOW, Body::Loose);
    // The cable reaches from the trolley 2 into the load, so the two join, and meets it at its
    // middle: x 158 to 160 in a load from 136 to 180.
    model.AddBox({Cells(5) - 2, Cells(4) + 18, GROUND_TOP + 70}, {Cells(5), Cells(4) + 20, top + 12}, BLACK,
        Body::Loose);
    model.AddBox({Cells(4) + 8, Cells(4), GROUND_TOP + 60}, {Cells(6) - 12, Cells(5) + 6, GROUND_TOP + 72},
        style.goods, Body::Loose);
    AddCoils(model, {1, 3}, style);
    AddCoils(model, {7, 6}, style);
    AddSandbags(model, {3, 6}, true);
    AddStreetLamp(model, {9, 0}, 0, 0);
    AddPoint(model, 8, 4, GROUND, POINT_BROOD);
    AddPoint(model, 1, 7, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignTanks(const WorksStyle& style)
{
    BlockModel model;
    AddYard(model);
    for (const Cell cell : {Cell{2, 2}, {7, 2}, {2, 7}, {7, 7}})
    {
        // The two tanks on the diagonal are tall and grey, the other two lower and painted.
        const bool isTall = cell.x == cell.y;
        const float x = Cells(cell.x) + 16;
        const float y = Cells(cell.y) + 16;
        const float top = Levels(GROUND + (isTall ? 6 : 4));
        const Material shell = {isTall ? Colour{104, 110, 112} : style.paint, Grain::Metal};
        model.AddColumn(x, y, 45, GROUND_TOP, top, shell);
        // The collar is the widest part and only just fits. Around a middle of 80 it ends at 33
        // and 127, around 240 at 193 and 287. Columns and rows 0, 4, 5 and 9 remain free for the
        // points and for walking between the tanks, which a radius of 49 would spoil.
        model.AddColumn(x, y, 47, top - 16, top - 11, style.frame);
        model.AddBox({x - 8, y - 8, top}, {x + 8, y + 8, top + 8}, YELLOW);
    }
    AddStreetLamp(model, {4, 5}, 0, 0);
    AddPoint(model, 4, 4, GROUND, POINT_BROOD);
    AddPoint(model, 9, 9, GROUND, POINT_BROOD);
    AddPoint(model, 0, 5, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignHeaps(const WorksStyle& style)
{
    BlockModel model;
    AddYard(model);
    // Bays that are open towards the player.
    model.AddBox(
        {Cells(1), Cells(1), GROUND_TOP}, {Cells(9), Cells(1) + 12, GROUND_TOP + 52}, Look::CONCRETE);
    for (const float x : {Cells(1), Cells(5) - 6, Cells(9) - 12})
        model.AddBox({x, Cells(1), GROUND_TOP}, {x + 12, Cells(5), GROUND_TOP + 40}, Look::CONCRETE);
    // Each heap stays within its bay: the first, with its side ball, ends near x 145 before the
    // partition at 154, the second near 273 before the one at 276.
    AddHeap(model, Cells(2) + 30, Cells(2) + 28, 44,
        style.isFoundry ? Colour{122, 66, 46} : Colour{176, 168, 138});
    AddHeap(model, Cells(6) + 28, Cells(2) + 28, 46, {52, 50, 52});
    AddStreetLamp(model, {9, 6}, -1, 0);
    AddBin(model, {0, 9});
    AddPoint(model, 5, 7, GROUND, POINT_BROOD);
    AddPoint(model, 8, 8, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignPipes(const WorksStyle& style)
{
    BlockModel model;
    AddYard(model);
    const Colour paints[] = {style.paint, {134, 76, 54}, style.paint};
    for (int i = 0; i < 3; i++)
    {
        // On the ground, but for an arch where lanes pass below.
        const Material paint = {paints[i], Grain::Metal};
        // Gives y 68, 196 and 228. The last two are 32 apart, enough for feet that are 24 wide.
        const float y = Cells(i == 0 ? 2 : 5 + i) + 4; // each in a row of its own
        const float low = GROUND_TOP + 14;
        const float high = GROUND_TOP + 92;
        // The low pipe stops at the risers, 118 and 202, and goes on overhead between them. That
        // leaves 66 between the risers to walk through. The risers reach a little beyond both
        // pipes and so cover the corners.
        AddPipe(model, true, 0, Cells(4) - 10, y, low, 9, paint);
        AddPipe(model, true, Cells(6) + 10, END, y, low, 9, paint);
        for (const float riser : {Cells(4) - 10, Cells(6) + 10})
        {
            model.AddColumn(riser, y, 9, low - 6, high + 7, paint);
            model.AddColumn(riser, y, 12, low + 36, low + 41, style.frame);
        }
        AddPipe(model, true, Cells(4) - 10, Cells(6) + 10, y, high, 9, paint, Body::Loose);
        for (const float foot : {Cells(1), Cells(8)})
            model.AddBox({foot, y - 12, GROUND_TOP}, {foot + 8, y + 12, GROUND_TOP + 8}, Look::CONCRETE);
    }
    AddDrums(model, {1, 4});
    AddPoint(model, 5, 5, GROUND, POINT_BROOD);
    AddPoint(model, 8, 9, GROUND, POINT_BROOD);
    AddPoint(model, 2, 5, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignRails(const WorksStyle& style, uint32_t seed)
{
    BlockModel model;
    AddGround(model, Look::GRAVEL);
    for (const float track : {Cells(1), Cells(6)})
    {
        // Twenty sleepers at a pitch of 16 fill exactly 320, so the spacing carries on unbroken
        // into the next tile.
        for (int i = 0; i < 20; i++)
            model.AddBox({static_cast<float>(i) * 16 + 4, track + 6, Levels(1)},
                {static_cast<float>(i) * 16 + 11, track + 90, GROUND_TOP}, Look::BARK);
        for (const float rail : {22.0f, 70.0f})
            model.AddBox({0, track + rail, Levels(1)}, {END, track + rail + 4, GROUND_TOP + 2}, Look::METAL,
                Body::Loose);
    }
    // Whole cells long, so that their middles look alike.
    const float y = Cells(seed == 1 ? 1 : 6) + 16;
    const float from = Cells(1);
    const float to = Cells(9);
    // One axle block in each of the cells 1 to 8, placed alike in all of them.
    for (int axle = 1; axle < 9; axle++)
        model.AddBox(
            {Cells(axle) + 4, y + 4, GROUND_TOP}, {Cells(axle) + 28, y + 60, GROUND_TOP + 12}, BLACK);
    model.AddBox({from, y, GROUND_TOP + 10}, {to, y + 64, GROUND_TOP + 18}, style.frame);
    switch (seed)
    {
    case 0:
        model.AddBox(
            {from, y + 2, GROUND_TOP + 18}, {to, y + 62, GROUND_TOP + 50}, {{128, 70, 50}, Grain::Shutter});
        // Hollows out the upper part and leaves walls of 6. The load then fills the space up to
        // 45, which is 5 below the rim at 50.
        model.CutBox({from + 6, y + 8, GROUND_TOP + 42}, {to - 6, y + 56, GROUND_TOP + 51});
        model.AddBox({from + 6, y + 8, GROUND_TOP + 30}, {to - 6, y + 56, GROUND_TOP + 45},
            {{58, 55, 56}, Grain::Gravel});
        break;
    case 1:
        // A middle at 44 with radius 27 puts the underside at 17, just inside the frame that ends
        // at 18. The painted band is 1 wider, so it shows around the tank.
        AddPipe(model, true, from + 8, to - 8, y + 32, GROUND_TOP + 44, 27, {{152, 156, 154}, Grain::Metal});
        AddPipe(model, true, Cells(5) - 8, Cells(5) + 8, y + 32, GROUND_TOP + 44, 28,
            {style.paint, Grain::Metal});
        break;
    default:
        for (int i = 0; i < 4; i++)
            model.AddColumn(Cells(2 + 2 * i), y + 32, 24, GROUND_TOP + 18, GROUND_TOP + 40,
                i % 2 == 0 ? style.goods : Look::METAL);
        break;
    }
    if (seed == 1)
        AddStreetLamp(model, {9, 5}, -1, 0);
    // Puts the point on the track without the wagon: row 7 if the wagon stands on the first track,
    // else row 2.
    AddPoint(model, 4, seed == 1 ? 7 : 2, GROUND, POINT_BROOD);
    AddPoint(model, 0, 4, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignDrain(const WorksStyle& style)
{
    BlockModel model;
    AddYard(model);
    // The order builds the channel: concrete 10 wider than the drain on both sides, the cut that
    // leaves this as edges, a bed below ground level, the flow over its middle four cells, and
    // crusts that rise 2 above the flow.
    model.AddBox({0, Cells(2) - 10, Levels(1)}, {END, Cells(8) + 10, GROUND_TOP}, Look::CONCRETE);
    model.CutBox({0, Cells(2), Levels(1)}, {END, Cells(8), GROUND_TOP});
    model.AddBox({0, Cells(2), 0}, {END, Cells(8), Levels(1)}, {{66, 54, 50}, Grain::Gravel});
    // It flows between crusts.
    model.AddBox({0, Cells(3), 0}, {END, Cells(7), Levels(1)}, style.goods);
    for (const Cell crust : {Cell{1, 3}, {5, 4}, {8, 6}, {3, 6}})
        model.AddBox({Cells(crust.x), Cells(crust.y) + 4, 0},
            {Cells(crust.x) + 40, Cells(crust.y) + 22, Levels(1) + 2}, {{74, 60, 54}, Grain::Gravel});
    // Kerbs 6 wide on the concrete edges, with a cap that overhangs by 1 and still ends within the
    // 10 of concrete.
    for (const float y : {Cells(2) - 9, Cells(8) + 3})
    {
        model.AddBox({0, y, GROUND_TOP}, {END, y + 6, GROUND_TOP + 18}, Look::CONCRETE);
        model.AddBox({0, y - 1, GROUND_TOP + 18}, {END, y + 7, GROUND_TOP + 21}, YELLOW);
    }
    AddLight(model, 2, 5, GROUND + 1, 6, style.light);
    AddLight(model, 7, 5, GROUND + 1, 6, style.light);
    AddPoint(model, 6, 0, GROUND, POINT_BROOD);
    AddPoint(model, 6, 9, GROUND, POINT_BROOD);
    return model;
}

BlockModel DesignDrainBridge(const WorksStyle& style)
{
    BlockModel model;
    // No channel is cut here. The ground goes on unbroken at its usual height, and the drain seems
    // to pass beneath from the tiles on both sides.
    PaveLanes(model, ROAD_Y);
    for (const float x : {1.0f, END - 9})
    {
        // The parapets span the same y as the concrete in DesignDrain, 54 to 266, so they close
        // off the ends of the channel. Yellow blocks of 16 follow every 32 and stand 1 higher.
        model.AddBox({x, Cells(2) - 10, GROUND_TOP}, {x + 8, Cells(8) + 10, GROUND_TOP + 18}, style.frame);
        for (int i = 0; i < 7; i++)
            model.AddBox(
                {x, Cells(2 + i) - 10, GROUND_TOP}, {x + 8, Cells(2 + i) + 6, GROUND_TOP + 19}, YELLOW);
    }
    AddStreetLamp(model, {1, 0}, 1, 0);
    AddStreetLamp(model, {8, 9}, -1, 0);
    AddPoint(model, 5, 5, GROUND, POINT_BROOD);
    return model;
}

BlockModel DesignControls(const WorksStyle& style, bool hasPlate)
{
    BlockModel model;
    AddYard(model);
    const Material paint = {style.paint, Grain::Metal};
    // Transformers behind a floor with a warning painted around it.
    for (int i = 0; i < 3; i++)
    {
        const float x = Cells(1) + 10 + static_cast<float>(i) * 84;
        model.AddBox({x, Cells(1), GROUND_TOP}, {x + 60, Cells(2) + 20, GROUND_TOP + 52}, paint);
        // Ribs of 5 with gaps of 4. They start 2 inside the housing, so that they are attached to
        // it.
        for (int rib = 0; rib < 6; rib++)
            model.AddBox({x + 4 + static_cast<float>(rib) * 9, Cells(2) + 18, GROUND_TOP + 6},
                {x + 9 + static_cast<float>(rib) * 9, Cells(2) + 27, GROUND_TOP + 46}, style.frame);
        for (const float pole : {14.0f, 30.0f, 46.0f})
        {
            model.AddColumn(
                x + pole, Cells(1) + 22, 4, GROUND_TOP + 52, GROUND_TOP + 74, {{120, 82, 66}, Grain::Plain});
            model.AddColumn(
                x + pole, Cells(1) + 22, 6, GROUND_TOP + 60, GROUND_TOP + 63, {{120, 82, 66}, Grain::Plain});
        }
    }
    // Ten stripes of 12.8 make 128, the four cells from 3 to 7. The metal floor then covers all
    // but a border of 12, which leaves the stripes as a warning around it.
    for (int i = 0; i < 10; i++)
        model.AddBox({Cells(3) + static_cast<float>(i) * 12.8f, Cells(4), Levels(1)},
            {Cells(3) + static_cast<float>(i + 1) * 12.8f, Cells(8), GROUND_TOP},
            i % 2 == 0 ? YELLOW : BLACK);
    model.AddBox(
        {Cells(3) + 12, Cells(4) + 12, Levels(1)}, {Cells(7) - 12, Cells(8) - 12, GROUND_TOP}, Look::METAL);
    for (const Cell post : {Cell{2, 3}, {7, 3}, {2, 8}, {7, 8}})
    {
        const float x = Cells(post.x) + 16;
        const float y = Cells(post.y) + 16;
        model.AddColumn(x, y, 4, GROUND_TOP, GROUND_TOP + 44, style.frame);
        model.AddBall({x, y, GROUND_TOP + 48}, {7, 7, 7}, {{250, 190, 80}, Grain::Plain, true});
    }
    AddLight(model, 2, 3, GROUND + 3, 6, LIGHT_RED | LIGHT_GREEN);
    AddLight(model, 7, 8, GROUND + 3, 6, LIGHT_RED | LIGHT_GREEN);
    AddPoint(model, 8, 6, GROUND, POINT_BROOD);
    AddPoint(model, 1, 6, GROUND, POINT_COMPANION);
    // The two painted squares and AddPlate have to name the same cell, 5, 6. The inner square is 4
    // smaller on each side and leaves a red ring. The plate's number is 0, while plates of
    // shutters carry that of their side.
    if (hasPlate)
    {
        constexpr int PLATE_TILE = 287;
        const float x = Cells(5);
        const float y = Cells(6);
        model.AddBox(
            {x + 2, y + 2, Levels(1)}, {x + 30, y + 30, GROUND_TOP}, {{196, 56, 44}, Grain::Plain, true});
        model.AddBox(
            {x + 6, y + 6, Levels(1)}, {x + 26, y + 26, GROUND_TOP}, {{226, 196, 92}, Grain::Plain, true});
        AddPlate(model, 5, 6, GROUND - 1, PLATE_TILE, 0);
    }
    return model;
}

BlockModel DesignFencedLand()
{
    BlockModel model;
    AddGround(model, Look::GRASS);
    // Fence along all four edges without a gap. There are no points in here, so the design offers
    // no place for anyone to stand.
    for (const float line : {0.0f, END - 10})
    {
        model.AddBox(
            {0, line, GROUND_TOP}, {END, line + 10, GROUND_TOP + 26}, {{126, 128, 122}, Grain::Panels});
        model.AddBox(
            {line, 0, GROUND_TOP}, {line + 10, END, GROUND_TOP + 26}, {{126, 128, 122}, Grain::Panels});
    }
    for (const Cell cell : {Cell{2, 2}, {7, 3}, {3, 7}})
        AddTree(model, cell, true);
    return model;
}
