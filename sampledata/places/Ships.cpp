/*
 * Describes four buried ships as maps of letters and builds the block models for their rooms,
 * their hull and the ground around them. Ships() hands out the maps together with DesignShips,
 * which picks the design for a slot's letter and returns one or more variants of it. Rooms start
 * from the shared HULL style, dug as a hall or as tunnels, and are then furnished by the small
 * helpers at the top. Heights and positions have to agree between slots: the bridge is level with
 * the catwalks of the holds, pipes run on from hull to hull, and the ground ends at the height of
 * the hull's pipes.
 */
#include "places/Catwalks.h"
#include "places/Cavern.h"
#include "places/Place.h"
#include "places/Snow.h"

// What was buried below the pyramid and under the ice: ships that are older than both. Something has opened
// them and moved in.

namespace
{

// They lie in ice (i) or under a jungle (j), and are solid where they are #.
constexpr Plan PLANS[] = {
    {"ufomaya1", "One great hold below the bridge",
        {
            "   jj       ",
            "  j##j      ",
            " j#CC#j     ",
            "j#++HHH#    ",
            "j#E+HHHkj   ",
            " j#+HHH+#j  ",
            "  j#k+++k#j ",
            "   j#n#F#jjj",
            "    j##X#jj ",
            "     j##jj  ",
            "      jjj   ",
            "       j    ",
        }},
    {"ufomaya2", "Gangways over an open engine",
        {
            "   jj       ",
            "  j##j      ",
            " j#E+#j     ",
            "j#k++k#j    ",
            "j#+ooo+#j   ",
            " #+oRo+k#j  ",
            "  #ooo+n##j ",
            "   ##+++#jjj",
            "    j##F#jj ",
            "     j#X#j  ",
            "      jjj   ",
            "       j    ",
        }},
    {"ufosub1", "Sleepers in rings around the engine",
        {
            "   ii       ",
            "  i##i      ",
            " i#X##i     ",
            "i##F#k#i    ",
            "i#k++++#i   ",
            " i#+kkk+#i  ",
            "  i#+oRo+#i ",
            "   i#+kk+#ii",
            "    i#+E+#i ",
            "     i###i  ",
            "      iii   ",
            "       i    ",
        }},
    {"ufosub2", "Two holds and a gangway between them",
        {
            "   ii       ",
            "  i##i      ",
            " i#HH#i     ",
            "i#CHH+#i    ",
            "i##++++#i   ",
            " i#HHH+n#i  ",
            "  i#HHH++#i ",
            "   i#+k#F#ii",
            "    #E##X#i ",
            "     ####i  ",
            "      iii   ",
            "       i    ",
        }},
};

constexpr Material PLATES = {{70, 88, 104}, Grain::Panels};
constexpr Material BRONZE = {{150, 112, 66}, Grain::Metal};
constexpr Material PALE = {{170, 166, 148}, Grain::Plain};
constexpr Material SHELL = {{44, 54, 66}, Grain::Metal};
constexpr Material CYAN = {{110, 226, 232}, Grain::Plain, true};
constexpr Material AMBER = {{250, 178, 84}, Grain::Plain, true};
constexpr Material FROST = {{150, 186, 200}, Grain::Glass};
constexpr CavernStyle HULL = {.floor = {{92, 98, 108}, Grain::Slabs},
    .wall = PLATES,
    .top = SHELL,
    .liquid = {{28, 92, 110}, Grain::Water, true},
    .isBuilt = true};
constexpr CatwalkStyle CATWALK = {BRONZE, {{126, 122, 112}, Grain::Tiles}, PALE};
constexpr float END = Cells(BlockModel::SIZE);
// Half of END as long as a slot is ten cells wide, which the edges 0 and 10 in DesignBridge take
// for granted too.
constexpr float MIDDLE = Cells(5);
constexpr int OBJECT_FIELD = 2;
constexpr int OBJECT_PROJECTOR = 33; // it feeds the field before the way home

// Holds, shafts, sleepers, growth and the way home share these numbers, so the bands stay at one
// height from room to room.
void AddConduits(BlockModel& model, const Openings& openings)
{
    AddWallBands(model, openings, {{66, 72, 5, BRONZE}, {76, 80, 3, CYAN}});
}

// For rooms whose floor is at GROUND. DesignBridge calls AddLight itself because its floor is at
// DECK.
void AddLamp(BlockModel& model, Cell cell, int colours)
{
    AddLight(model, cell.x, cell.y, GROUND + 6, 8, colours);
}

// On a foot that belongs to the map.
void AddProjector(BlockModel& model, Cell cell, int level)
{
    // The level passed in is the one of the floor. The foot starts there, and the object goes one
    // level higher.
    AddObject(model, cell.x, cell.y, level + 1, OBJECT_PROJECTOR);
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    model.AddColumn(x, y, 14, Levels(level), Levels(level) + 4, BRONZE, Body::Loose);
    model.AddColumn(x, y, 9, Levels(level) + 4, Levels(level) + 8, BRONZE, Body::Loose);
}

// Somebody has lain in it for longer than there are people.
void AddCasket(BlockModel& model, Cell cell, bool isOpen)
{
    const float x = Cells(cell.x);
    const float y = Cells(cell.y);
    // Two cells long and one wide; the cell given is the left one.
    model.AddBox({x + 3, y + 4, GROUND_TOP}, {x + 61, y + 28, GROUND_TOP + 12}, SHELL);
    model.AddBox({x + 5, y + 6, GROUND_TOP + 12}, {x + 59, y + 26, GROUND_TOP + 18}, BRONZE);
    if (isOpen)
    {
        // The cut goes to 19, one unit above the bronze, so no skin is left over the hollow. It
        // has to come before the flesh, which reaches from 6 to 10 and would lose its upper part
        // to a cut that begins at 8.
        model.CutBox({x + 9, y + 9, GROUND_TOP + 8}, {x + 55, y + 23, GROUND_TOP + 19});
        model.AddBox({x + 9, y + 9, GROUND_TOP + 6}, {x + 55, y + 23, GROUND_TOP + 10}, Look::FLESH);
    }
    else
        model.AddBall({x + 32, y + 16, GROUND_TOP + 16}, {25, 11, 11}, FROST);
    // Amber marks an open casket, cyan a closed one.
    model.AddBox({x + 52, y + 10, GROUND_TOP + 17}, {x + 58, y + 22, GROUND_TOP + 20}, isOpen ? AMBER : CYAN);
}

// Two cells by two, and as high as a man can reach.
void AddCrate(BlockModel& model, Cell cell, int count, const Material& paint)
{
    const float x = Cells(cell.x);
    const float y = Cells(cell.y);
    for (int i = 0; i < count; i++)
    {
        // A crate is 48 units high and the next one starts three levels up. The rims begin at 0
        // and 42 and are 5 high, so the upper one ends a unit below the lid.
        const float z = GROUND_TOP + Levels(3 * i);
        model.AddBox({x + 2, y + 2, z}, {x + 62, y + 62, z + 48}, paint);
        for (const float rim : {0.0f, 42.0f})
            model.AddBox({x + 1, y + 1, z + rim}, {x + 63, y + 63, z + rim + 5}, SHELL);
        // Only the lowest crate of a stack has amber plates, here and on the right side.
        model.AddBox({x + 24, y + 58, z + 18}, {x + 40, y + 64, z + 32}, i == 0 ? AMBER : SHELL);
        model.AddBox({x + 58, y + 24, z + 18}, {x + 64, y + 40, z + 32}, i == 0 ? AMBER : SHELL);
    }
}

// Tunnels are dug here instead of a hall, so the way is as narrow as the roads that lead through
// it.
BlockModel DesignGangway(const Openings& openings, bool isOvergrown)
{
    Cavern cavern(HULL);
    cavern.DigTunnels(openings);
    BlockModel model = cavern.Build();
    // A line of light along the way.
    struct Line
    {
        // The line follows sides and not halls, so it also leads up to the doors of rooms.
        RoadSide side;
        float x1, y1, x2, y2;
    };
    // Each box is widened by half its width at the ends too, so arms that meet in the middle close
    // the corner between them. The dark strip, 12 units wide, is laid first and the cyan one, 4
    // units wide, second, since both end level with the floor.
    for (const auto& [side, x1, y1, x2, y2] :
        {Line{ROAD_LEFT, 0, MIDDLE, MIDDLE, MIDDLE}, {ROAD_RIGHT, MIDDLE, MIDDLE, END, MIDDLE},
            {ROAD_UP, MIDDLE, 0, MIDDLE, MIDDLE}, {ROAD_DOWN, MIDDLE, MIDDLE, MIDDLE, END}})
        if ((openings.sides & side) != 0)
            for (const float half : {6.0f, 2.0f})
                model.AddBox({x1 - half, y1 - half, Levels(1)}, {x2 + half, y2 + half, GROUND_TOP},
                    half > 2 ? SHELL : CYAN);
    if (isOvergrown)
    {
        AddEggShell(model, {3, 3}, true);
        AddEggShell(model, {6, 3}, false);
        AddEggShell(model, {3, 6}, false);
    }
    AddLamp(model, {5, 4}, isOvergrown ? LIGHT_GREEN : LIGHT_GREEN | LIGHT_BLUE);
    AddBroodPoints(model, {4, 6}, {6, 4});
    AddPoint(model, 5, 5, GROUND, POINT_COMPANION);
    return model;
}

// The cargo picks the paint and must be 0, 1 or 2, as it is used as an index without a check.
// Cargo 1 also gets a second stack of two crates and a warmer lamp.
BlockModel DesignHold(const Openings& openings, int cargo)
{
    constexpr Material PAINTS[] = {
        {{84, 116, 118}, Grain::Panels}, {{142, 96, 58}, Grain::Panels}, {{100, 98, 126}, Grain::Panels}};
    BlockModel model = BuildHall(HULL, openings);
    AddConduits(model, openings);
    AddCrate(model, {1, 1}, 2, PAINTS[cargo]);
    // The other two crates take the remaining paints: with cargo 2 they get paints 0 and 1.
    AddCrate(model, {7, 1}, 1, PAINTS[(cargo + 1) % 3]);
    AddCrate(model, {1, 6}, 1, PAINTS[(cargo + 2) % 3]);
    // Must come before the last crate, which moves one cell to the right when there are stairs.
    const bool hasStairs = AddCatwalks(model, openings.halls, CATWALK);
    AddCrate(model, hasStairs ? Cell{7, 6} : Cell{6, 6}, cargo == 1 ? 2 : 1, PAINTS[cargo]);
    AddLamp(model, {7, 4}, cargo == 1 ? LIGHT_RED | LIGHT_GREEN : LIGHT_GREEN | LIGHT_BLUE);
    AddBroodPoints(model, {4, 8}, {8, 5});
    AddPoint(model, 4, 1, GROUND, POINT_COMPANION);
    return model;
}

// As high as the catwalks, which lead there.
BlockModel DesignBridge(const Openings& openings)
{
    BlockModel model = BuildHall(HULL, openings);
    const float top = Levels(DECK);
    // An open side takes the platform to the edge of the slot, where the next one carries on; a
    // closed side stops it at the wall, one cell in.
    const auto edge = [&](RoadSide side, int open, int closed)
    { return Cells((openings.halls & side) != 0 ? open : closed); };
    // With halls only to the right and below, the platform runs from Cells(1) to Cells(10) both
    // ways.
    const Place low = {edge(ROAD_LEFT, 0, 1), edge(ROAD_UP, 0, 1), GROUND_TOP};
    const Place high = {edge(ROAD_RIGHT, 10, 9), edge(ROAD_DOWN, 10, 9), top};
    // Fills the hall from the ground up to the deck, so there is no room below to walk in.
    model.AddBox(low, {high.x, high.y, top - 6}, PLATES);
    model.AddBox({low.x, low.y, top - 6}, high, BRONZE);
    // Stops 3 units short on the right and lower sides, which leaves a bronze edge there.
    model.AddBox({low.x, low.y, top - LEVEL_RISE}, {high.x - 3, high.y - 3, top}, HULL.floor);
    // Windows towards what lies outside.
    for (int i = 0; i < 3; i++)
    {
        // The windows start 12, 96 and 180 units after the first cell. Their frames are 76 wide,
        // so 8 units of wall remain between two of them.
        const float at = Cells(1) + 12 + static_cast<float>(i) * 84;
        if ((openings.halls & ROAD_UP) == 0)
        {
            model.AddBox({at - 6, Cells(1) - 28, top}, {at + 70, Cells(1) + 2, top + 76}, BRONZE);
            // The glass comes 2 units further into the room than the frame, or the frame would
            // cover it.
            model.AddBox({at, Cells(1) - 26, top + 14}, {at + 64, Cells(1) + 4, top + 68}, FROST);
        }
        if ((openings.halls & ROAD_LEFT) == 0)
        {
            model.AddBox({Cells(1) - 28, at - 6, top}, {Cells(1) + 2, at + 70, top + 76}, BRONZE);
            model.AddBox({Cells(1) - 26, at, top + 14}, {Cells(1) + 4, at + 64, top + 68}, FROST);
        }
    }
    // A map of the stars or a seat that is too large for people, with desks around it.
    const float x = Cells(6);
    const float y = Cells(6);
    model.AddColumn(x, y, 30, top, top + 10, SHELL);
    // The map stands where no hall lies to the left, the seat where one does, so two bridges side
    // by side get one of each.
    if ((openings.halls & ROAD_LEFT) == 0)
    {
        model.AddColumn(x, y, 24, top + 8, top + 12, CYAN);
        model.AddBall({x, y, top + 44}, {20, 20, 20}, {{64, 110, 150}, Grain::Flesh, true});
    }
    else
    {
        model.AddBox({x - 16, y - 16, top + 10}, {x + 18, y + 16, top + 28}, BRONZE);
        model.AddBox({x - 18, y - 18, top + 10}, {x - 6, y + 18, top + 72}, BRONZE);
    }
    // The cell at 2,4 has the amber top, the two along the upper wall the cyan one. Each top
    // starts 2 units inside its desk and ends 3 above it.
    for (const Cell desk : {Cell{2, 2}, {4, 2}, {2, 4}})
    {
        const float left = Cells(desk.x) + 4;
        const float back = Cells(desk.y) + 4;
        model.AddBox({left, back, top}, {left + 46, back + 24, top + 26}, SHELL);
        model.AddBox(
            {left + 3, back + 3, top + 24}, {left + 43, back + 21, top + 29}, desk.y == 4 ? AMBER : CYAN);
    }
    AddProjector(model, {7, 7}, DECK);
    AddLight(model, 5, 5, DECK + 6, 9, LIGHT_GREEN | LIGHT_BLUE);
    AddPoint(model, 7, 4, DECK, POINT_BROOD);
    AddPoint(model, 4, 7, DECK, POINT_BROOD);
    return model;
}

// No floor but for what hangs over the engine.
BlockModel DesignShaft(const Openings& openings, bool hasCore)
{
    const auto edge = [&](RoadSide side, int open, int closed)
    { return (openings.halls & side) != 0 ? open : closed; };
    Cavern cavern(HULL);
    cavern.DigHall(openings);
    // Sinks the floor from wall to wall: cells 1 to 8 when closed, 0 to 9 when the shaft goes on.
    // Whoever walks here depends on the planks laid further down.
    cavern.Sink(edge(ROAD_LEFT, 0, 1), edge(ROAD_UP, 0, 1), edge(ROAD_RIGHT, 9, 8), edge(ROAD_DOWN, 9, 8));
    BlockModel model = cavern.Build();
    AddConduits(model, openings);
    if (hasCore)
    {
        // A ring one cell wide along the walls. The side pieces run from 2 to 7 because the upper
        // and lower ones already cover the corners. The last two entries are single cells inside
        // the corners.
        for (const auto& [x1, y1, x2, y2] :
            {std::array{1, 1, 8, 1}, {1, 8, 8, 8}, {1, 2, 1, 7}, {8, 2, 8, 7}, {2, 2, 2, 2}, {7, 7, 7, 7}})
            AddGangplank(model, x1, y1, x2, y2, CATWALK);
        // The core narrows from 74 to 58 to 42 in radius as it rises, so each column shows above
        // the one before. The shell ends 8 units below the floor and does not stick up between the
        // planks.
        model.AddColumn(MIDDLE, MIDDLE, 74, 0, Levels(GROUND) - 8, SHELL);
        model.AddColumn(MIDDLE, MIDDLE, 58, 0, Levels(GROUND + 1), BRONZE);
        model.AddColumn(MIDDLE, MIDDLE, 42, 0, Levels(GROUND + 8), CYAN);
        for (const int ring : {3, 6})
            model.AddColumn(MIDDLE, MIDDLE, 50, Levels(GROUND + ring), Levels(GROUND + ring) + 10, SHELL);
        model.AddColumn(MIDDLE, MIDDLE, 56, Levels(GROUND + 8), Levels(GROUND + 9), BRONZE);
        // Stands on the single plank at 7,7, which leaves the ring at column 8 and row 8 free to
        // pass.
        AddProjector(model, {7, 7}, GROUND);
        AddLamp(model, {8, 4}, LIGHT_GREEN | LIGHT_BLUE);
        AddLamp(model, {4, 8}, LIGHT_GREEN | LIGHT_BLUE);
    }
    else
        AddLight(model, 5, 5, GROUND + 6, 7, LIGHT_BLUE);
    struct Plank
    {
        RoadSide side;
        int x1, y1, x2, y2;
    };
    // Each plank reaches from its edge over the middle, cells 4 to 5, so whichever are laid join
    // there.
    for (const auto& [side, x1, y1, x2, y2] : {Plank{ROAD_LEFT, 0, 4, 5, 5}, {ROAD_RIGHT, 4, 4, 9, 5},
             {ROAD_UP, 4, 0, 5, 5}, {ROAD_DOWN, 4, 4, 5, 9}})
    {
        // Planks follow sides, not halls: a door into a room needs one as much as the next shaft
        // does. With a core the left plank shrinks from columns 0 to 5 to columns 0 to 1, just
        // enough to touch the ring.
        if ((openings.sides & side) == 0)
            continue;
        if (hasCore) // only up to the ring around it
            AddGangplank(model, side == ROAD_RIGHT ? 8 : x1, side == ROAD_DOWN ? 8 : y1,
                side == ROAD_LEFT ? 1 : x2, side == ROAD_UP ? 1 : y2, CATWALK);
        else
            AddGangplank(model, x1, y1, x2, y2, CATWALK);
    }
    // The points need a plank under them: two corners of the ring with a core, the crossing in the
    // middle without one. One open side is enough to lay that crossing.
    AddBroodPoints(model, hasCore ? Cell{1, 1} : Cell{4, 4}, hasCore ? Cell{8, 8} : Cell{5, 5});
    return model;
}

BlockModel DesignSleepers(const Openings& openings)
{
    BlockModel model = BuildHall(HULL, openings);
    AddConduits(model, openings);
    // Open are the caskets at 1,1 and 7,7, where the numbers match, and the one at 1,8; the other
    // four are closed. The locker takes the place at the lower right where an eighth would lie.
    for (const Cell cell : {Cell{1, 1}, {1, 2}, {7, 1}, {7, 2}, {1, 7}, {1, 8}, {7, 7}})
        AddCasket(model, cell, cell.x == cell.y || cell.y == 8);
    AddLocker(model, {8, 8});
    AddLamp(model, {5, 4}, LIGHT_BLUE);
    AddBroodPoints(model, {5, 6}, {4, 3});
    AddPoint(model, 5, 8, GROUND, POINT_COMPANION);
    return model;
}

// The brood has moved in.
BlockModel DesignGrowth(const Openings& openings)
{
    BlockModel model = BuildHall(HULL, openings);
    AddConduits(model, openings);
    for (const Spot& at : {Spot{70, 70}, {250, 90}, {90, 250}})
    {
        // The patch is sunk into the floor and ends level with it, so the ground stays even; only
        // the mound on top, 14 units high, rises above it.
        model.AddColumn(at.x, at.y, 44, Levels(1), GROUND_TOP, Look::FLESH);
        model.AddBall({at.x, at.y, GROUND_TOP}, {30, 26, 14}, Look::FLESH, Body::Loose);
    }
    // Cells in an even column pass true: 2,1, 8,3 and 2,8.
    for (const Cell cell : {Cell{1, 2}, {2, 1}, {7, 2}, {8, 3}, {2, 8}, {3, 7}})
        AddEggShell(model, cell, cell.x % 2 == 0);
    AddLamp(model, {5, 4}, LIGHT_GREEN);
    AddBroodPoints(model, {5, 6}, {4, 4});
    return model;
}

// Where the hull has been opened from outside.
BlockModel DesignBreach(const Openings& openings)
{
    BlockModel model = BuildHall(HULL, openings);
    // Level with the floor, unlike the rubble, whose balls are centred at floor height and so
    // stick out by half, 24 units.
    model.AddColumn(MIDDLE, MIDDLE, 84, Levels(1), GROUND_TOP, {{96, 92, 86}, Grain::Gravel});
    for (const Spot& at : {Spot{56, 56}, {96, 48}, {48, 104}, {264, 52}})
        model.AddBall({at.x, at.y, GROUND_TOP}, {30, 26, 24}, {{104, 102, 98}, Grain::Earth});
    model.AddColumn(Cells(2) + 16, Cells(2) + 16, 2, GROUND_TOP, Levels(GROUND + 10), Look::BARK);
    // Nine rungs, 16 units apart, on the rope at cell 2,2. The first starts 8 units above the
    // floor and the last ends at 139.
    for (int i = 0; i < 9; i++)
        model.AddBox({Cells(2) + 8, Cells(2) + 14, GROUND_TOP + 8 + static_cast<float>(i) * 16},
            {Cells(2) + 24, Cells(2) + 17, GROUND_TOP + 11 + static_cast<float>(i) * 16}, Look::WOOD);
    AddLamp(model, {5, 4}, LIGHT_RED | LIGHT_GREEN | LIGHT_BLUE);
    // In the middle of the gravel, clear of the rubble and the ladder.
    AddPoint(model, 5, 5, GROUND, POINT_SQUAD);
    return model;
}

// A field bars the way home.
BlockModel DesignLock(const Openings& openings)
{
    Cavern cavern(HULL);
    cavern.DigTunnels(openings);
    BlockModel model = cavern.Build();
    // The strip lies in the floor of row 5, under the field, and joins the two posts.
    model.AddBox({Cells(3), MIDDLE + 4, Levels(1)}, {Cells(7), Cells(6) - 4, GROUND_TOP}, SHELL);
    model.AddBox({Cells(3), MIDDLE + 12, Levels(1)}, {Cells(7), Cells(6) - 12, GROUND_TOP}, AMBER);
    for (const float post : {Cells(3) - 20, Cells(7)})
    {
        model.AddBox({post, MIDDLE, GROUND_TOP}, {post + 20, Cells(6), GROUND_TOP + 88}, BRONZE);
        model.AddBox(
            {post + 5, MIDDLE + 8, GROUND_TOP + 88}, {post + 15, Cells(6) - 8, GROUND_TOP + 96}, AMBER);
    }
    // Four objects close the gap between the posts, from column 3 to 6. They stand in a row from
    // left to right, so they bar a way that runs up and down. In all four plans F lies directly
    // above or below X, and X touches no other way; a new plan has to keep to that.
    for (int x = 3; x <= 6; x++)
        AddObject(model, x, 5, GROUND, OBJECT_FIELD);
    AddLamp(model, {5, 3}, LIGHT_RED | LIGHT_GREEN);
    AddPoint(model, 4, 2, GROUND, POINT_BROOD);
    return model;
}

BlockModel DesignWayHome(const Openings& openings)
{
    BlockModel model = BuildHall(HULL, openings);
    AddConduits(model, openings);
    // Half a cell above the middle of the slot, so the lamp and the exit are near its centre.
    constexpr Spot CENTRE = {Cells(5), Cells(4) + 16};
    // Radii of 100, 82, 64, 46 and 28, bronze and cyan in turn. All five end level with the floor,
    // so they have to go from large to small for the rings to show.
    for (int i = 0; i < 5; i++)
        model.AddColumn(CENTRE.x, CENTRE.y, 100 - 18 * static_cast<float>(i), Levels(1), GROUND_TOP,
            i % 2 == 0 ? BRONZE : CYAN);
    // Posts in three corners; the one at the lower right stays free.
    for (const Cell cell : {Cell{1, 1}, {8, 1}, {1, 8}})
    {
        model.AddColumn(Cells(cell.x) + 16, Cells(cell.y) + 16, 13, GROUND_TOP, Levels(GROUND + 5), SHELL);
        model.AddBall({Cells(cell.x) + 16, Cells(cell.y) + 16, Levels(GROUND + 5) + 8}, {12, 12, 14}, CYAN);
    }
    AddLamp(model, {5, 4}, LIGHT_BLUE);
    AddExit(model, 4, 4, GROUND, POINT_EXIT);
    return model;
}

// Machines that nobody can reach. Their pipes go on from slot to slot.
BlockModel DesignHull(uint32_t seed)
{
    // Nothing is dug, so the slot stays solid and the machines lie on top of it.
    BlockModel model = Cavern(HULL).Build();
    const float top = Levels(GROUND + 3);
    // The pipes cross the slot from edge to edge at rows 2 and 7 for each seed. Moving them for
    // one seed alone would break the line to the next slot.
    for (const float line : {Cells(2), Cells(7)})
    {
        model.AddBox({0, line, top}, {END, line + 32, top + 8}, PLATES);
        model.AddBox({0, line + 12, top + 8}, {END, line + 20, top + 11}, BRONZE);
    }
    if (seed == 1)
    {
        model.AddBox({Cells(3), Cells(3) + 16, top}, {Cells(7), Cells(6) + 16, top + 14}, PLATES);
        model.AddBox({Cells(4), Cells(4) + 8, top + 14}, {Cells(6), Cells(4) + 14, top + 16}, CYAN);
        model.AddBox({Cells(4), Cells(5) + 8, top + 14}, {Cells(6), Cells(5) + 14, top + 16}, CYAN);
    }
    if (seed == 2)
        model.AddColumn(MIDDLE, MIDDLE, 36, top, top + 20, SHELL);
    return model;
}

// What has covered the ship.
BlockModel DesignCover(bool isIce, uint32_t seed)
{
    const Material ground =
        isIce ? Material{{122, 148, 168}, Grain::Earth} : Material{{74, 72, 54}, Grain::Earth};
    // The same height as in DesignHull, so ship and ground meet without a step.
    const float top = Levels(GROUND + 3);
    BlockModel model;
    // Reaches 16 units over the edges of the slot on all sides.
    model.AddBox({-16, -16, 0}, {END + 16, END + 16, top}, ground);
    // Blocks in an even column are one level high, the one in column 3 two levels.
    if (isIce && seed == 1)
        for (const Cell cell : {Cell{2, 3}, {3, 3}, {6, 6}})
            model.AddBox({Cells(cell.x) + 2, Cells(cell.y) + 2, top},
                {Cells(cell.x + 1), Cells(cell.y + 1), top + Levels(cell.x % 2 + 1)}, BLUE_ICE);
    if (!isIce && seed == 1)
        for (const Cell cell : {Cell{2, 3}, {6, 2}, {6, 6}})
            model.AddBall({Cells(cell.x), Cells(cell.y), top}, {40, 34, 20}, Look::LEAVES);
    // Eight balls, one for each cell from 1 to 8. They are 26 long to either side of their centre,
    // so neighbours overlap, and the shift between 8 and 20 units makes the root wind.
    if (!isIce && seed == 2) // a root as thick as a man
        for (int i = 0; i < 8; i++)
            model.AddBall(
                {Cells(1 + i) + 16, Cells(5) + (i % 2 == 0 ? 8.0f : 20.0f), top}, {26, 14, 12}, Look::BARK);
    return model;
}

SlotDesign DesignShips(const SlotView& view)
{
    const Openings openings{view.sides, view.halls};
    switch (view.letter)
    {
    case '+':
        // The plain gangway is listed twice, so two of the three variants are free of eggs.
        return {
            {DesignGangway(openings, false), DesignGangway(openings, true), DesignGangway(openings, false)},
            {}};
    case 'H':
        return {{DesignHold(openings, 0), DesignHold(openings, 1), DesignHold(openings, 2)}, {}};
    case 'C':
        return {{DesignBridge(openings)}, {}};
    case 'o':
        return {{DesignShaft(openings, false)}, {}};
    case 'R':
        return {{DesignShaft(openings, true)}, {}};
    case 'k':
        return {{DesignSleepers(openings)}, {}};
    case 'n':
        return {{DesignGrowth(openings)}, {}};
    case 'E':
        return {{DesignBreach(openings)}, {}};
    case 'F':
        return {{DesignLock(openings)}, {}};
    case 'X':
        return {{DesignWayHome(openings)}, {}};
    case '#':
        // Two of the four variants are plain hull with nothing but the pipes.
        return {{DesignHull(0), DesignHull(1), DesignHull(0), DesignHull(2)}, {}};
    case 'i':
        return {{DesignCover(true, 0), DesignCover(true, 1)}, {}};
    case 'j':
        return {{DesignCover(false, 0), DesignCover(false, 1), DesignCover(false, 2)}, {}};
    default:
        return {};
    }
}

} // namespace

Scenery Ships()
{
    // The bridge, C, is only in the second group of ways, next to H. Its floor is at DECK, which
    // the catwalks of a hold reach, while a gangway arrives at GROUND and would end at the side of
    // the platform. A new letter needs its place in .ways and a case in DesignShips.
    return {.folders = {"ufo"},
        .look = {.ways = {"+HoRknEFX", "HC"},
            .design = DesignShips,
            .halls = "HCoR",
            .floors = {DesignFloor(HULL.floor), DesignCover(true, 0), DesignCover(false, 0)},
            .likeness = 6},
        .plans = PLANS};
}
