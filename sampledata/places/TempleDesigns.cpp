/*
 * Builds the slots of a temple, all in one style: passages, chambers, mazes and ways over an
 * abyss. A design with ways digs them from its openings, turns the cavern into a BlockModel, and
 * then sets boxes, objects, plates, lights and points into that model. Digging, filling and
 * sinking belong to the cavern and so have to come before Build. What moves and the plate that
 * sets it off are tied by a link number, which both must carry even when they stand in different
 * slots.
 */
#include "places/TempleDesigns.h"

#include "places/StoneParts.h"

namespace
{

constexpr float END = Cells(BlockModel::SIZE);
constexpr CavernStyle TEMPLE = {.floor = {{122, 110, 88}, Grain::Slabs},
    .wall = {{134, 120, 92}, Grain::Slabs},
    .top = {{58, 52, 44}, Grain::Earth},
    .liquid = {{30, 48, 50}, Grain::Water},
    .light = LIGHT_GREEN | LIGHT_BLUE,
    .isBuilt = true};
constexpr Material FRESCO = {{64, 92, 104}, Grain::Plaster};
constexpr int BOULDER = 8; // and its plate
constexpr Material RUT = {{92, 82, 66}, Grain::Concrete};
constexpr Material BLOOD = {{112, 30, 28}, Grain::Plain};

BlockModel MakeChamber(const Openings& openings)
{
    return BuildCourt(TEMPLE, openings,
        [](BlockModel& model, RoadSide side)
        { CarveWall(model, side, side == ROAD_UP ? Stone::STUCCO : FRESCO); });
}

// Somebody with a beak, who sits against the wall at the back.
void AddIdol(BlockModel& model, Cell cell, const Material& stone)
{
    const float x = Cells(cell.x);
    const float y = Cells(cell.y);
    // Measures count from the low corner of the cell and from the top of the ground. The foot is
    // 96 by 64 units, three cells by two, so from {3, 1} the idol takes cells 3 to 5 along x and 1
    // to 2 along y.
    const auto box = [&](float x1, float y1, float x2, float y2, float low, float high,
                         const Material& material) {
        model.AddBox({x + x1, y + y1, GROUND_TOP + low}, {x + x2, y + y2, GROUND_TOP + high}, material);
    };
    box(0, 0, 96, 64, 0, 16, Stone::WORN);
    box(8, 4, 88, 44, 16, 40, stone);
    box(8, 36, 30, 60, 16, 34, stone);
    box(66, 36, 88, 60, 16, 34, stone);
    box(20, 6, 76, 36, 40, 76, stone);
    box(28, 30, 68, 38, 44, 70, Stone::STUCCO);
    box(24, 8, 72, 40, 76, 112, stone);
    box(40, 36, 56, 56, 80, 92, Stone::CARVED);
    for (const float eye : {30.0f, 58.0f})
        box(eye, 38, eye + 9, 42, 94, 102, Stone::FLAME);
    box(14, 6, 82, 30, 110, 118, Stone::JADE);
    box(24, 8, 72, 26, 118, 128, Stone::STUCCO);
}

} // namespace

BlockModel DesignPassage(const Openings& openings, PassageScene scene)
{
    Cavern cavern(TEMPLE);
    cavern.DigTunnels(openings);
    BlockModel model = cavern.Build();
    if (scene == PassageScene::Lane)
    {
        // Each open side gets a strip 60 units wide that runs on to 30 beyond the middle. Strips
        // from the left and from below thus share a whole square; if they ended in the middle, the
        // outer corner of the bend would be missing.
        const float middle = Cells(5);
        if ((openings.sides & ROAD_LEFT) != 0)
            model.AddBox({0, middle - 30, Levels(1)}, {middle + 30, middle + 30, GROUND_TOP}, RUT);
        if ((openings.sides & ROAD_RIGHT) != 0)
            model.AddBox({middle - 30, middle - 30, Levels(1)}, {END, middle + 30, GROUND_TOP}, RUT);
        if ((openings.sides & ROAD_UP) != 0)
            model.AddBox({middle - 30, 0, Levels(1)}, {middle + 30, middle + 30, GROUND_TOP}, RUT);
        if ((openings.sides & ROAD_DOWN) != 0)
            model.AddBox({middle - 30, middle - 30, Levels(1)}, {middle + 30, END, GROUND_TOP}, RUT);
    }
    // Torches burn on the low walls in front, and there is nobody who lights them.
    AddBrazier(model, {7, 7}, GROUND + 1);
    AddBroodPoints(model, {4, 5}, {5, 4});
    return model;
}

BlockModel DesignBoulder(const Openings& openings)
{
    constexpr int OBJECT_ROLLS_TO_PLUS_X = 23;
    Cavern cavern(TEMPLE);
    cavern.DigTunnels(openings);
    cavern.Fill(6, 7, 6, 9); // as wide as the stone
    BlockModel model = cavern.Build();
    AddObject(model, 4, 5, GROUND, OBJECT_ROLLS_TO_PLUS_X);
    // The plate for this stone is in another slot, where DesignBoulderPlate gives it the same
    // number. The link has to be noted at the very cell and level of the object.
    model.Note(4, 5, GROUND).link = BOULDER;
    AddBrazier(model, {7, 7}, GROUND + 1);
    return model;
}

BlockModel DesignBoulderPlate(const Openings& openings)
{
    constexpr int PLATE_TILE = 430;
    Cavern cavern(TEMPLE);
    cavern.DigTunnels(openings);
    BlockModel model = cavern.Build();
    AddStonePlate(model, {4, 4}, GROUND, PLATE_TILE, BOULDER);
    AddBrazier(model, {7, 7}, GROUND + 1);
    AddPoint(model, 5, 6, GROUND, POINT_BROOD);
    return model;
}

BlockModel DesignChamber(const Openings& openings, ChamberScene scene)
{
    BlockModel model = MakeChamber(openings);
    switch (scene)
    {
    case ChamberScene::Pillars:
        for (const Cell cell : {Cell{2, 2}, {6, 2}, {2, 6}, {6, 6}})
            AddPillar(model, cell, 5, TEMPLE.wall);
        AddBrazier(model, {4, 4});
        break;
    case ChamberScene::Urns:
        for (const Cell cell : {Cell{2, 2}, {3, 2}, {2, 3}, {7, 2}})
            AddUrn(model, cell);
        AddStela(model, {5, 2});
        AddBrazier(model, {2, 6});
        AddPillar(model, {6, 6}, 3, TEMPLE.wall);
        break;
    case ChamberScene::Basin:
        model.AddBox({Cells(3) - 10, Cells(3) - 10, GROUND_TOP},
            {Cells(7) + 10, Cells(7) + 10, GROUND_TOP + 12}, Stone::PALE);
        // The cut starts at level 1, which leaves the level below for the liquid, and ends 1 unit
        // above the rim's 12, so that none of the rim stays over the hole.
        model.CutBox({Cells(3), Cells(3), Levels(1)}, {Cells(7), Cells(7), GROUND_TOP + 13});
        model.AddCells(3, 3, 0, 6, 6, 0, TEMPLE.liquid);
        for (int y = 3; y <= 6; y++)
            for (int x = 3; x <= 6; x++)
                model.Note(x, y, 0).water = true;
        AddLight(model, 5, 5, GROUND + 2, 7, TEMPLE.light);
        break;
    case ChamberScene::Idol:
        AddIdol(model, {3, 1}, Stone::PALE);
        AddBrazier(model, {2, 4});
        AddBrazier(model, {7, 4});
        break;
    }
    // These points are set in whatever scene was built above, so a new scene has to leave (8, 5),
    // (4, 8) and (8, 8) free.
    AddBroodPoints(model, {8, 5}, {4, 8});
    AddPoint(model, 8, 8, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignColossus(const Openings& openings, int code)
{
    constexpr int FALLS_TO_MINUS_Y = 19, OBJECT_SMALL_BOULDER = 26;
    constexpr int PLATE_TILE = 430, NUMBER_LESS = 13; // each has a plate of its own
    // Places are given along the fall and across it. For a fall towards -y the two are swapped:
    // the foot is at (2, 7) and the plate at (2, 4), otherwise at (7, 2) and (4, 2). Either way
    // the plate is 3 cells from the foot.
    const auto at = [code](int along, int across) {
        return code == FALLS_TO_MINUS_Y ? Cell{across, along} : Cell{along, across};
    };
    BlockModel model = MakeChamber(openings);
    const Cell foot = at(7, 2);
    model.AddColumn(Cells(foot.x) + 16, Cells(foot.y) + 16, 15, Levels(1), GROUND_TOP, Stone::STUCCO);
    AddObject(model, foot.x, foot.y, GROUND, code);
    CellNote& note = model.Note(foot.x, foot.y, GROUND);
    note.type = CELL_SOLID;
    // The link is a byte, so code must not be less than 13. Code 19 gives 6, and the plate below
    // has to get the same number.
    note.link = static_cast<uint8_t>(code - NUMBER_LESS);
    AddStonePlate(model, at(4, 2), GROUND, PLATE_TILE, code - NUMBER_LESS);
    // Behind it a stone rolls to and fro before an urn, where no way leads through.
    if (code != FALLS_TO_MINUS_Y && (openings.sides & ROAD_UP) == 0)
    {
        model.AddBox({Cells(2), Cells(1) + 4, Levels(1)}, {Cells(9), Cells(2) - 4, GROUND_TOP}, RUT);
        AddObject(model, 5, 1, GROUND, OBJECT_SMALL_BOULDER);
        AddUrn(model, {1, 1});
    }
    AddBrazier(model, {7, 7});
    AddBroodPoints(model, {8, 5}, {5, 8});
    AddPoint(model, 8, 8, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignMaze(const Openings& openings, int shape)
{
    BlockModel model = MakeChamber(openings);
    // The first and last cells of each wall, both included: {3, 2, 3, 6} is one cell wide and five
    // long. Each shape has to leave (5, 5) and (8, 8) free for the points below. The shape asked
    // for is the row here, so it must be 0 to 2.
    constexpr Rectangle SHAPES[][5] = {
        {{3, 2, 3, 6}, {4, 2, 6, 2}, {6, 4, 6, 8}, {4, 6, 4, 6}, {1, 8, 3, 8}},
        {{2, 3, 6, 3}, {2, 4, 2, 6}, {4, 6, 8, 6}, {8, 2, 8, 4}, {4, 7, 4, 7}},
        {{3, 3, 3, 8}, {4, 3, 4, 3}, {6, 1, 6, 5}, {7, 5, 7, 5}, {5, 7, 8, 7}},
    };
    for (const Rectangle& wall : SHAPES[shape])
    {
        model.AddCells(wall.x1, wall.y1, GROUND, wall.x2, wall.y2, GROUND + 1, TEMPLE.wall);
        // The carved top takes the last 4 units of the wall and adds nothing to its height, so the
        // brazier at GROUND + 2 stands right on it.
        model.AddBox({Cells(wall.x1), Cells(wall.y1), Levels(GROUND + 2) - 4},
            {Cells(wall.x2 + 1), Cells(wall.y2 + 1), Levels(GROUND + 2)}, Stone::CARVED);
    }
    const Rectangle& lit = SHAPES[shape][0];
    AddBrazier(model, {lit.x1, lit.y1}, GROUND + 2);
    AddBroodPoints(model, {5, 5}, {8, 8});
    return model;
}

// On piers, as high as the ways.
static void AddSlabs(BlockModel& model, const Rectangle& cells)
{
    for (int y = cells.y1; y <= cells.y2; y++)
        for (int x = cells.x1; x <= cells.x2; x++)
        {
            model.AddBox({Cells(x), Cells(y), 0}, {Cells(x + 1), Cells(y + 1), GROUND_TOP - 6}, TEMPLE.wall);
            model.AddBox(
                {Cells(x), Cells(y), GROUND_TOP - 6}, {Cells(x + 1), Cells(y + 1), GROUND_TOP}, Stone::PALE);
        }
}

static BlockModel MakeAbyss(const Openings& openings)
{
    Cavern cavern(TEMPLE);
    cavern.DigCourt(openings);
    // The whole slot is sunk, so whatever a caller wants to stand here needs slabs beneath it.
    cavern.Sink(0, 0, BlockModel::SIZE - 1, BlockModel::SIZE - 1);
    return cavern.Build();
}

BlockModel DesignAbyss(const Openings& openings)
{
    BlockModel model = MakeAbyss(openings);
    // Two cells wide, from each way to the middle.
    struct Span
    {
        RoadSide side;
        Rectangle cells;
    };
    // An arm is laid only if its side is open. RoadSide(15) has four bits set, so the middle comes
    // with any of those sides. It covers cells 3 to 6 both ways, where the brazier and the points
    // are.
    for (const auto& [side, cells] : {Span{ROAD_LEFT, {0, 4, 3, 5}}, {ROAD_RIGHT, {6, 4, 9, 5}},
             {ROAD_UP, {4, 0, 5, 3}}, {ROAD_DOWN, {4, 6, 5, 9}}, {RoadSide(15), {3, 3, 6, 6}}})
        if ((openings.sides & side) != 0)
            AddSlabs(model, cells);
    AddBrazier(model, {3, 3});
    AddLight(model, 8, 2, GROUND + 1, 6, TEMPLE.light);
    AddLight(model, 2, 8, GROUND + 1, 6, TEMPLE.light);
    AddBroodPoints(model, {5, 5}, {6, 4});
    return model;
}

BlockModel DesignSlidingBridge(const Openings& openings)
{
    constexpr int OBJECT_BRIDGE = 27, PLATE_TILE = 430;
    // A bridge uses two numbers, its own and the next one for the plate beyond: 9 and 10, or 11
    // and 12. That is why these are 2 apart.
    constexpr int ALONG_X = 9, ALONG_Y = 11; // how the temples number them
    constexpr int LINE = 4, LAST_CELL = 5;
    // Both ends of x have to be open for this; with any other openings the bridge runs along y.
    const bool alongX = (openings.sides & ROAD_X) == ROAD_X;
    const int number = alongX ? ALONG_X : ALONG_Y;
    const auto at = [alongX](int along, int across) {
        return alongX ? Cell{along, across} : Cell{across, along};
    };
    BlockModel model = MakeAbyss(openings);
    // Firm slabs lie at 0 and 1 and from 6 to 9 along the way, four cells broad. The gap from 2 to
    // 5 is left to the bridge.
    for (const auto& [from, to] : {std::pair{0, 1}, {LAST_CELL + 1, 9}})
    {
        const Cell first = at(from, 3), last = at(to, 6);
        AddSlabs(model, {first.x, first.y, last.x, last.y});
    }
    const Cell end = at(LAST_CELL, LINE);
    AddObject(model, end.x, end.y, GROUND - 1, OBJECT_BRIDGE);
    model.Note(end.x, end.y, GROUND - 1).link = static_cast<uint8_t>(number);
    AddStonePlate(model, at(1, 6), GROUND, PLATE_TILE, number);
    AddStonePlate(model, at(7, 6), GROUND, PLATE_TILE, number + 1);
    const Cell beyond = at(8, 4);
    AddPoint(model, beyond.x, beyond.y, GROUND, POINT_CUT_OFF);
    AddBrazier(model, at(9, 3));
    AddLight(model, 8, 2, GROUND + 1, 6, TEMPLE.light);
    AddLight(model, 2, 8, GROUND + 1, 6, TEMPLE.light);
    return model;
}

BlockModel DesignPantheon(const Openings& openings, int kind)
{
    BlockModel model = MakeChamber(openings);
    AddIdol(model, {3, 1}, {{176, 146, 84}, Grain::Slabs});
    // Steps of stone around a hole in the earth.
    const float x = Cells(5) + 16;
    const float y = Cells(6) + 16;
    // Each column replaces the middle of the one before: radii of 120, 108 and 96 leave rings of
    // blood, carved stone and blood.
    for (int i = 0; i < 3; i++)
        model.AddColumn(x, y, 120 - 12 * static_cast<float>(i), Levels(1), GROUND_TOP,
            i % 2 == 0 ? BLOOD : Stone::CARVED);
    // Has to follow the columns, which would fill the hole again. It is five cells square around
    // their middle, so its corners lie about 113 units out, still within the widest radius of 120.
    model.CutCells(3, 4, 0, 7, 8, GROUND - 1);
    AddBrazier(model, {2, 3});
    AddBrazier(model, {7, 3});
    AddBrazier(model, {2, 8});
    AddPoint(model, 4, 4, GROUND, kind);
    AddPoint(model, 8, 8, GROUND, POINT_BROOD);
    return model;
}

BlockModel DesignTempleEntry(const Openings& openings, int code)
{
    BlockModel model = MakeChamber(openings);
    model.AddBox({Cells(2), Cells(2), Levels(1)}, {Cells(8), Cells(8), GROUND_TOP}, Stone::WORN);
    model.AddBox(
        {Cells(3), Cells(3), Levels(1)}, {Cells(7), Cells(7), GROUND_TOP}, {{140, 138, 116}, Grain::Slabs});
    for (const Cell cell : {Cell{1, 1}, {8, 1}, {1, 8}})
        AddBrazier(model, cell);
    AddLight(model, 5, 5, GROUND + 6, 5, LIGHT_RED | LIGHT_GREEN | LIGHT_BLUE);
    AddPoint(model, 4, 4, GROUND, code);
    return model;
}

BlockModel DesignInnermost(const Openings& openings, int code)
{
    constexpr int FIRST_WAY_OUT = 27;
    constexpr int LINKS[] = {30, 34, 23, 32};
    constexpr int PLATE_TILE = 430;
    BlockModel model = MakeChamber(openings);
    // The upper step is a cell shorter at each end and a cell less deep, which leaves room on the
    // lower one for the braziers at (2, 2) and (7, 2).
    for (int i = 0; i < 2; i++)
        model.AddBox({Cells(2 + i), Cells(1), GROUND_TOP + 16 * static_cast<float>(i)},
            {Cells(8 - i), Cells(3 - i), GROUND_TOP + 16 * static_cast<float>(i + 1)}, Stone::PALE);
    model.AddBox(
        {Cells(4), Cells(1), GROUND_TOP + 32}, {Cells(6), Cells(1) + 20, GROUND_TOP + 92}, Stone::CARVED);
    model.AddBall({Cells(5), Cells(1) + 20, GROUND_TOP + 68}, {20, 8, 20}, Stone::JADE);
    AddBrazier(model, {2, 2}, GROUND + 1);
    AddBrazier(model, {7, 2}, GROUND + 1);
    model.AddBox({Cells(3), Cells(3), Levels(1)}, {Cells(7), Cells(5), GROUND_TOP}, Stone::WORN);
    // Code 27 gives link 30, 28 gives 34, 29 gives 23 and 30 gives 32. The mask keeps any other
    // code within the table, 31 giving 30 again, so LINKS has to keep four entries.
    AddStonePlate(model, {5, 4}, GROUND, PLATE_TILE, LINKS[(code - FIRST_WAY_OUT) & 3]);
    AddExit(model, 4, 7, GROUND, code);
    AddPoint(model, 8, 6, GROUND, POINT_BROOD);
    return model;
}

BlockModel DesignMasonry()
{
    // No tunnel or court is dug here, so there are no openings to ask for.
    return Cavern(TEMPLE).Build();
}
