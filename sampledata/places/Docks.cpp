/*
 * Designs the slots of a harbour district and hands them out by letter. Docks puts the plans and
 * DesignDocks into a Scenery; DesignDocks picks a builder for the letter of a SlotView and passes
 * the open sides on to lanes, entries and basins. The builders for containers, basins, ships and
 * cranes start from DesignYard and then add, cut and refill boxes, so their order matters: what is
 * to be cut must be there already, and what fills a gap comes after the cut.
 */
#include "HouseParts.h"
#include "places/Place.h"
#include "places/WorksDesigns.h"

// The docks: a maze of containers, ships whose decks are fought for, and cranes above both.

namespace
{

// Each letter needs a case in DesignDocks; a space falls through to its default and gives an empty
// design. Ships read from left to right, stern '<', any number of middles 's', bow '>'.
constexpr Plan PLANS[] = {
    {"", "A ship at the quay",
        {
            "   ~~       ",
            "  ~~~~      ",
            " ~~~~~~     ",
            "~~<ss>~~    ",
            "+EK+K+++~   ",
            " +ccicci+~  ",
            "  +jcc++cw~ ",
            "   +cic+cc##",
            "    w++E+## ",
            "     c++##  ",
            "      c##   ",
            "       #    ",
        }},
    {"", "A pier between two ships",
        {
            "   cw       ",
            "  w+cc      ",
            " c+E+cc     ",
            "~~++<sss    ",
            "~~K++K+ic   ",
            " <ss>++jcc  ",
            "  ++K+c++cw ",
            "   wccic+c##",
            "    c+E+K## ",
            "     cc+##  ",
            "      w##   ",
            "       #    ",
        }},
    {"", "Hills of containers between rails",
        {
            "   wc       ",
            "  c++w      ",
            " c+E+c+     ",
            "====+==c    ",
            "+c+mm+cc+   ",
            " +cmmcicc+  ",
            "  +jcc++mm+ ",
            "   +=====m##",
            "    c+E+K## ",
            "     wc+##  ",
            "      c##   ",
            "       #    ",
        }},
    {"", "Two bridges over the dock",
        {
            "   cw       ",
            "  +c+c      ",
            " c+E+wc     ",
            "ic+ci+cc    ",
            "++++c+j++   ",
            " ~~~B~~~B~  ",
            "  +c+ccK++c ",
            "   icj+c++##",
            "    c+E+w## ",
            "     c++##  ",
            "      w##   ",
            "       #    ",
        }},
    {"", "Streets of stores",
        {
            "   ww       ",
            "  w+w+      ",
            " w+E+w+     ",
            "w+w+ww+w    ",
            "++w+cc+w+   ",
            " ++++++++w  ",
            "  w+ww+mm+w ",
            "   +wc+cc+##",
            "    w+E+w## ",
            "     w++##  ",
            "      w##   ",
            "       #    ",
        }},
    {"", "A quay between two basins",
        {
            "   ~~       ",
            "  ~~~~      ",
            " ~<ss>~     ",
            "++E+K+Kc    ",
            "+cic+cm+c   ",
            " +cjc++cc+  ",
            "  ~~~~+~~~~ ",
            "   <s>+~~~##",
            "    +K+E+## ",
            "     ccc##  ",
            "      w##   ",
            "       #    ",
        }},
};

// Handed to the shared designs for the bridge, stores and rails. The ship and the crane below take
// their paint from it too, so a change here recolours all of them.
constexpr WorksStyle DOCKS = {.wall = {{104, 116, 122}, Grain::Panels},
    .frame = {{66, 76, 86}, Grain::Metal},
    .floor = YARD,
    .paint = {166, 112, 44},
    .goods = {{224, 176, 92}, Grain::Planks},
    .light = LIGHT_RED | LIGHT_GREEN};

constexpr float END = Cells(BlockModel::SIZE);
constexpr int BOX_LEVELS = 4;         // as high as a container
constexpr int SHIP = GROUND + STOREY; // where one stands on deck

// AddBoxes wraps its index at 4, so that number has to change along with this list.
constexpr Colour PAINTS[] = {{152, 66, 48}, {54, 96, 120}, {164, 128, 58}, {80, 110, 84}};

// Two cells by five and whole levels high, so that one can walk on top.
void AddBoxes(BlockModel& model, Cell cell, bool alongX, int count, int paint, int base = GROUND)
{
    // The cell is the corner with the smallest x and y. Along x, a container at {2, 5} covers
    // columns 2 to 6 and rows 5 and 6.
    const float x = Cells(cell.x);
    const float y = Cells(cell.y);
    const float right = x + Cells(alongX ? 5 : 2);
    const float down = y + Cells(alongX ? 2 : 5);
    for (int i = 0; i < count; i++)
    {
        // Colours change with each container up the stack: paint 3 and count 2 take entries 3 and
        // 0. The paint must not be negative.
        const Colour& colour = PAINTS[(paint + i) % 4];
        const Material frame = {Mix(colour, {30, 34, 38}, 0.4f), Grain::Metal};
        const float bottom = Levels(base + i * BOX_LEVELS);
        const float top = bottom + Levels(BOX_LEVELS);
        model.AddBox({x + 1, y + 1, bottom}, {right - 1, down - 1, top}, frame);
        // The coloured sheets reach one unit beyond the frame on the two sides that face the
        // viewer, and begin four units inside its edges, so the frame remains visible around them.
        model.AddBox({x + 1, y + 4, bottom + 4}, {right, down - 5, top - 4}, {colour, Grain::Shutter});
        model.AddBox({x + 4, y + 1, bottom + 4}, {right - 5, down, top - 4}, {colour, Grain::Shutter});
        // The lid ends level with the frame, which keeps the top flat for walking.
        model.AddBox({x + 4, y + 4, top - 4}, {right - 5, down - 5, top}, {colour, Grain::Planks});
    }
}

enum class Maze
{
    Corner, // with a way up
    Rows,
    Nook,
    ClosedX, // shuts the lane along x
    ClosedY,
    Hill,
};

BlockModel DesignMaze(Maze shape, int paint)
{
    BlockModel model = DesignYard();
    switch (shape)
    {
    case Maze::Corner:
        AddBoxes(model, {0, 0}, true, 1, paint);
        AddBoxes(model, {0, 2}, false, 1, paint + 1);
        // Leads exactly one container up, to the top of the single one at {0, 2}. If that stack
        // grew, the ladder would end halfway.
        AddLadder(model, 1, 4, GROUND, GROUND + BOX_LEVELS);
        AddDrums(model, {5, 4});
        AddDrums(model, {4, 6});
        AddFixture(model, {4, 5}, FIXTURE_DRUM);
        AddStreetLamp(model, {6, 6}, 0, 0);
        AddPoint(model, 3, 3, GROUND, POINT_COMPANION);
        break;
    case Maze::Rows:
        // The containers cover rows 0 and 1 and rows 5 and 6, so a lane of three rows stays open
        // between them, with the companion's point in it.
        AddBoxes(model, {1, 0}, true, 2, paint);
        AddBoxes(model, {2, 5}, true, 1, paint + 2);
        AddPoint(model, 4, 3, GROUND, POINT_COMPANION);
        break;
    case Maze::Nook:
        // Three stacks enclose a space that opens towards the front; the locker stands inside it,
        // against the container at the back.
        AddBoxes(model, {0, 0}, false, 2, paint);
        AddBoxes(model, {2, 0}, true, 1, paint + 1);
        AddBoxes(model, {5, 4}, false, 1, paint + 3);
        AddLocker(model, {4, 2});
        AddPoint(model, 3, 4, GROUND, POINT_COMPANION);
        break;
    case Maze::ClosedX:
        AddBoxes(model, {0, 0}, true, 2, paint);
        AddBoxes(model, {3, 5}, false, 1, paint + 1);
        AddSandbags(model, {0, 5}, true);
        break;
    case Maze::ClosedY:
        AddBoxes(model, {0, 0}, false, 2, paint);
        AddBoxes(model, {5, 3}, true, 1, paint + 1);
        AddSandbags(model, {3, 7}, true);
        break;
    case Maze::Hill:
        // Stacks of three, two and one go down towards the front like steps, so that the high ones
        // do not hide the low ones. The ladder reaches only the lowest.
        AddBoxes(model, {0, 0}, true, 3, paint);
        AddBoxes(model, {0, 2}, true, 2, paint + 1);
        AddBoxes(model, {0, 4}, true, 1, paint + 2);
        AddBoxes(model, {5, 0}, false, 2, paint + 3);
        AddLadder(model, 4, 5, GROUND, GROUND + BOX_LEVELS);
        AddStreetLamp(model, {8, 6}, 0, 0);
        break;
    }
    AddPoint(model, 8, 4, GROUND, POINT_BROOD);
    AddPoint(model, 2, 9, GROUND, POINT_BROOD);
    AddPoint(model, 9, 8, GROUND, POINT_CIVILIAN);
    return model;
}

// Water with a kerb towards the land.
BlockModel DesignBasin(int sides)
{
    BlockModel model = DesignYard();
    // Where the water goes on it runs to the border, otherwise a strip of one cell stays land.
    // With ROAD_LEFT alone it covers columns 0 to 8 and rows 1 to 8.
    const int left = (sides & ROAD_LEFT) != 0 ? 0 : 1;
    const int right = (sides & ROAD_RIGHT) != 0 ? 9 : 8;
    const int up = (sides & ROAD_UP) != 0 ? 0 : 1;
    const int down = (sides & ROAD_DOWN) != 0 ? 9 : 8;
    // The kerb is 14 units wide on a closed side and missing on an open one, where it would cut
    // the water in two.
    const auto rim = [](int first, int kept) { return first == kept ? 0.0f : 14.0f; };
    // First a slab over the whole basin, then the cut through its middle leaves only the kerb. The
    // cut goes one unit above the slab so that no skin remains.
    model.AddBox({Cells(left) - rim(left, 0), Cells(up) - rim(up, 0), GROUND_TOP},
        {Cells(right + 1) + rim(right, 9), Cells(down + 1) + rim(down, 9), GROUND_TOP + 9}, Look::KERB);
    model.CutBox({Cells(left), Cells(up), Levels(1)}, {Cells(right + 1), Cells(down + 1), GROUND_TOP + 10});
    model.AddCells(left, up, 0, right, down, 0, Look::WATER);
    for (int y = up; y <= down; y++)
        for (int x = left; x <= right; x++)
            model.Note(x, y, 0).water = true;
    // The posts stand in row 9, which is land only when the water stops at row 8.
    if (down == 8)
        for (const float x : {Cells(2), Cells(7)})
            model.AddColumn(x, Cells(9) + 10, 6, GROUND_TOP, GROUND_TOP + 18, Look::RUST);
    return model;
}

enum class ShipPart
{
    Stern, // with the bridge
    Middle,
    Bow,
};

// A ship that lies along the quay, one slot of it.
BlockModel DesignShip(ShipPart part)
{
    constexpr Material HULL = {{126, 52, 44}, Grain::Metal};
    constexpr Material SIDE = {{48, 62, 76}, Grain::Metal};
    constexpr Material DECKING = {{116, 104, 84}, Grain::Planks};
    constexpr Material WHITE = {{168, 172, 168}, Grain::Panels};
    constexpr int BACK = 1; // rows of the hull
    constexpr int FRONT = 6;
    const bool isStern = part == ShipPart::Stern;
    const bool isBow = part == ShipPart::Bow;

    BlockModel model = DesignYard();
    // The kerb begins where the cut for the water ends, so it stays whole here; the middle part
    // opens it later.
    model.AddBox({0, Cells(7), GROUND_TOP}, {END, Cells(7) + 14, GROUND_TOP + 9}, Look::KERB);
    model.CutBox({0, 0, Levels(1)}, {END, Cells(7), GROUND_TOP + 10});
    model.AddCells(0, 0, 0, 9, 6, 0, Look::WATER);
    for (int y = 0; y <= FRONT; y++)
        for (int x = 0; x < BlockModel::SIZE; x++)
            model.Note(x, y, 0).water = true;

    const float top = Levels(SHIP);
    // Adds one stretch of hull from bottom to deck, with two rails along both long edges. The
    // inset narrows it from both sides at once. The ends get no rails, so stretches join into one
    // open deck.
    const auto addHull = [&](float from, float to, float inset)
    {
        const float back = Cells(BACK) + inset;
        const float front = Cells(FRONT + 1) - inset;
        model.AddBox({from, back, Levels(1)}, {to, front, Levels(3)}, HULL);
        model.AddBox({from, back, Levels(3)}, {to, front, top - 3}, SIDE);
        model.AddBox({from, back, top - 3}, {to, front, top}, DECKING);
        for (const float z : {10.0f, 20.0f})
            for (const float y : {back + 1, front - 3})
                model.AddBox({from, y, top + z}, {to, y + 2, top + z + 2}, Look::KERB, Body::Loose);
    };
    // The stern leaves column 0 as water behind the ship; the other parts start at the border to
    // meet the slot before them.
    const int first = isStern ? 1 : 0;
    addHull(Cells(first), isBow ? Cells(5) : END, 0);
    if (isBow)
        for (int i = 0; i < 4; i++)
            addHull(Cells(5 + i), Cells(6 + i), 14 + 24 * static_cast<float>(i));

    if (isStern)
    {
        // The bridge, with lit windows, and the funnel behind it.
        model.AddBox({Cells(2), Cells(2), top}, {Cells(6), Cells(6), top + Levels(4)}, WHITE);
        // The upper storey starts a column later than the lower one, at 3 instead of 2.
        model.AddBox({Cells(3), Cells(2), top + Levels(4)}, {Cells(6), Cells(6), top + Levels(8)}, WHITE);
        model.AddBox({Cells(3) - 4, Cells(2) - 4, top + Levels(8) - 4},
            {Cells(6) + 4, Cells(6) + 4, top + Levels(8)}, {DOCKS.paint, Grain::Metal});
        // One row of windows for each of the two storeys, which are four levels high.
        for (const int level : {1, 5})
            for (int i = 0; i < 4; i++)
            {
                const float z = top + Levels(level) + 8;
                model.AddBox({Cells(6) - 2, Cells(2 + i) + 6, z}, {Cells(6) + 1, Cells(3 + i) - 6, z + 22},
                    Look::LIT_GLASS);
                // Column 2 gets no window at the front, since the upper storey does not reach it
                // and the glass would hang in the air.
                if (i > 0)
                    model.AddBox({Cells(2 + i) + 6, Cells(6) - 2, z},
                        {Cells(3 + i) - 6, Cells(6) + 1, z + 22}, Look::GLASS);
            }
        model.AddColumn(
            Cells(4), Cells(4), 22, top + Levels(8), top + Levels(11), {DOCKS.paint, Grain::Metal});
        model.AddColumn(Cells(4), Cells(4), 23, top + Levels(11), top + Levels(12), Look::DARK_METAL);
        AddLight(model, 7, 4, SHIP + 3, 6, LIGHT_RED | LIGHT_GREEN);
        AddPoint(model, 8, 3, SHIP, POINT_BROOD);
    }
    else if (isBow)
    {
        model.AddBox({Cells(2), Cells(3), top}, {Cells(3) + 16, Cells(5), top + 20}, Look::DARK_METAL);
        model.AddColumn(Cells(4) + 16, Cells(4), 3, top, top + Levels(6), DOCKS.frame);
        model.AddBall({Cells(4) + 16, Cells(4), top + Levels(6)}, {6, 6, 6}, Look::LAMP, Body::Loose);
        AddLight(model, 4, 5, SHIP + 4, 6, LIGHT_RED | LIGHT_GREEN);
        AddPoint(model, 1, 4, SHIP, POINT_BROOD);
    }
    else
    {
        // Hatches to crouch behind, and the gangway.
        for (const int x : {1, 6})
            model.AddBox({Cells(x), Cells(3), top}, {Cells(x + 3), Cells(5), top + 16},
                {{142, 96, 60}, Grain::Planks});
        // Takes away the whole kerb laid above and puts it back in two pieces, so that column 4 is
        // free for the stairs.
        model.CutBox({0, Cells(7), GROUND_TOP}, {END, Cells(8), GROUND_TOP + 10});
        model.AddBox({0, Cells(7), GROUND_TOP}, {Cells(4), Cells(7) + 14, GROUND_TOP + 9}, Look::KERB);
        model.AddBox({Cells(5), Cells(7), GROUND_TOP}, {END, Cells(7) + 14, GROUND_TOP + 9}, Look::KERB);
        // Opens the front rails over the same column. The cut starts at the deck's surface and so
        // spares the planks, and its 24 units take in both rails, the upper of which ends at 22.
        // It has to follow addHull.
        model.CutBox({Cells(4), Cells(FRONT + 1) - 4, top}, {Cells(5), Cells(FRONT + 1), top + 24});
        // The row is four beyond the deck's last one, 6 + 4 = 10, as with the stairs of the
        // catwalks, which climb the same STOREY.
        AddStairs(model, 4, BlockModel::SIZE, GROUND, Look::METAL);
        AddPoint(model, 5, 2, SHIP, POINT_BROOD);
        AddPoint(model, 8, 9, GROUND, POINT_BROOD);
        AddPoint(model, 1, 9, GROUND, POINT_COMPANION);
    }
    return model;
}

// It stands astride the lane and reaches out over the water.
BlockModel DesignHarbourCrane()
{
    constexpr Material PAINT = {DOCKS.paint, Grain::Metal};
    BlockModel model = DesignYard();
    const float portal = Levels(GROUND + 6);
    for (const Cell leg : {Cell{2, 2}, {6, 2}, {2, 6}, {6, 6}})
    {
        // Centres a leg of 16 units in its cell of 32. The foot around it is four units wider on
        // each side.
        const float x = Cells(leg.x) + 8;
        const float y = Cells(leg.y) + 8;
        model.AddBox({x - 4, y - 4, GROUND_TOP}, {x + 20, y + 20, GROUND_TOP + 10}, Look::DARK_METAL);
        model.AddBox({x, y, GROUND_TOP}, {x + 16, y + 16, portal}, PAINT);
    }
    // Reaches over the outer edges of all four legs, so that they carry it.
    model.AddBox({Cells(2) + 4, Cells(2) + 4, portal}, {Cells(7) - 4, Cells(7) - 4, portal + 12}, PAINT);
    model.AddColumn(Cells(4) + 16, Cells(4) + 16, 26, portal + 12, portal + 24, Look::DARK_METAL);
    const float house = portal + 24;
    model.AddBox({Cells(3) + 4, Cells(3) + 16, house}, {Cells(6) - 4, Cells(6) + 16, house + 56},
        {{172, 172, 160}, Grain::Panels});
    model.AddBox(
        {Cells(6) - 8, Cells(4), house + 20}, {Cells(6) - 3, Cells(5) + 16, house + 46}, Look::LIT_GLASS);
    model.AddBox({Cells(3), Cells(3) + 12, house + 54}, {Cells(6), Cells(6) + 20, house + 60}, PAINT);
    // The jib, held by a mast, and what hangs from it.
    const float foot = Cells(3) + 16;
    constexpr int STEPS = 24;
    for (int i = 0; i < STEPS; i++)
    {
        // Each piece lies 4 units farther back and 4 higher than the one before. Being 10 high,
        // they overlap by 6 and look like one slanting beam.
        const float y = foot - 4 * static_cast<float>(i);
        const float z = house + 40 + 4 * static_cast<float>(i);
        model.AddBox({Cells(4) + 10, y - 4, z}, {Cells(4) + 22, y, z + 10}, PAINT, Body::Loose);
    }
    // The far edge of the last piece: 112 - 96 = 16, so the jib ends half a cell inside the slot,
    // and the load, which begins 4 units farther back, stays inside as well.
    const float tip = foot - 4 * STEPS;
    model.AddBox({Cells(4) + 10, Cells(4), house + 60}, {Cells(4) + 22, Cells(4) + 12, house + 120}, PAINT,
        Body::Loose);
    model.AddBox({Cells(4) + 15, tip, house + 118}, {Cells(4) + 17, Cells(4), house + 120}, Look::DARK_METAL,
        Body::Loose);
    // The rope runs from the top of the load up into the last piece of the jib, which starts at
    // house + 132. Change the steps or the load's height and this has to follow.
    model.AddBox({Cells(4) + 15, tip, GROUND_TOP + 90}, {Cells(4) + 17, tip + 2, house + 134},
        Look::DARK_METAL, Body::Loose);
    model.AddBox({Cells(4) + 6, tip - 4, GROUND_TOP + 76}, {Cells(4) + 26, tip + 8, GROUND_TOP + 90},
        Look::RUST, Body::Loose);
    AddStreetLamp(model, {8, 8}, 0, 0);
    AddDrums(model, {9, 1});
    AddPoint(model, 4, 5, GROUND, POINT_BROOD);
    AddPoint(model, 8, 5, GROUND, POINT_BROOD);
    AddPoint(model, 5, 9, GROUND, POINT_COMPANION);
    return model;
}

SlotDesign DesignMazes(Maze shape, int count)
{
    // The list of buildings starts empty and gets one for each paint from 0 to count - 1, so the
    // variants differ only in their colours.
    SlotDesign maze{{}, {GROUND}};
    for (int paint = 0; paint < count; paint++)
        maze.buildings.push_back(DesignMaze(shape, paint));
    return maze;
}

SlotDesign DesignDocks(const SlotView& view)
{
    switch (view.letter)
    {
    case '+':
        return {
            {DesignLane(view.sides, LaneScene::Plain), DesignLane(view.sides, LaneScene::Drums)}, {GROUND}};
    case 'E':
        return {{DesignWorksEntry(view.sides)}, {}};
    case 'c':
        // The second level is the top of a single container, where the ladder of Maze::Corner
        // leads.
        return {{DesignMaze(Maze::Corner, 0), DesignMaze(Maze::Corner, 2), DesignMaze(Maze::Rows, 1),
                    DesignMaze(Maze::Nook, 3)},
            {GROUND, GROUND + BOX_LEVELS}};
    case 'i':
        return DesignMazes(Maze::ClosedX, 2);
    case 'j':
        return DesignMazes(Maze::ClosedY, 2);
    case 'm':
        return DesignMazes(Maze::Hill, 2);
    case '~':
        // Water, entries and fenced land name no level at all, unlike the other letters.
        return {{DesignBasin(view.sides)}, {}};
    case '<':
        // The parts of a ship name the deck instead of the ground, the height at which their
        // builders also place points.
        return {{DesignShip(ShipPart::Stern)}, {SHIP}};
    case 's':
        return {{DesignShip(ShipPart::Middle)}, {SHIP}};
    case '>':
        return {{DesignShip(ShipPart::Bow)}, {SHIP}};
    case 'B':
        return {{DesignDrainBridge(DOCKS)}, {GROUND}};
    case 'K':
        return {{DesignHarbourCrane()}, {GROUND}};
    case 'w':
        return {{DesignStore(DOCKS, 0), DesignStore(DOCKS, 1)}, {GROUND + STOREY}};
    case '=':
        return {{DesignRails(DOCKS, 0), DesignRails(DOCKS, 2)}, {GROUND}};
    case '#':
        return {{DesignFencedLand()}, {}};
    default:
        return {};
    }
}

} // namespace

// Brings the plans together with the function that designs their letters. Letters in the ways and
// the plans must match the cases of DesignDocks.
Scenery Docks()
{
    return {.folders = {"docks"},
        .look = {.ways = {"+EB", "~<s>"},
            .design = DesignDocks,
            .floors = {DesignYard(), DesignBasin(ROAD_X | ROAD_Y), DesignFloor(LANE),
                DesignFloor(Look::GRAVEL), DesignFloor(Look::GRASS)}},
        .plans = PLANS};
}
