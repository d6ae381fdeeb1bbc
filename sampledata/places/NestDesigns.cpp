/*
 * Designs the pieces of a nest, one model for each call, from the sides that are open and a style
 * that holds the materials and light. The ground comes first, either from a Cavern that is dug and
 * sunk and then built, or from BuildHall as a finished hall. Growths, lights and points are then
 * added to that model, so whatever changes the Cavern has to happen before Build. Low x and y are
 * the back of the picture, high ones the near side. Patterns in the floor are layers of equal
 * height, where the later one covers the earlier.
 */
#include "places/NestDesigns.h"

#include "HouseParts.h"
#include "places/NestParts.h"

namespace
{

// Lights hang above everybody's head, as a lit cell is in the way of a body.

void AddEggs(BlockModel& model, Cell cell, const NestStyle& style)
{
    // Two cells by two, as high as one's chest.
    const float x = Cells(cell.x + 1);
    const float y = Cells(cell.y + 1);
    // The cell given is the low corner of the four, and x and y are the point where they meet. A
    // radius of 31 just stays within the 64 units of two cells.
    model.AddBall({x, y, GROUND_TOP}, {31, 31, 10}, style.flesh);
    for (const Spot& at : {Spot{-13, -12}, {13, -10}, {-10, 13}, {14, 14}})
    {
        model.AddBall({x + at.x, y + at.y, GROUND_TOP + 15}, {11, 11, 17}, style.flesh);
        // Moved by 4 towards the near side, the glow breaks through the shell there and stays
        // hidden at the back.
        model.AddBall({x + at.x + 4, y + at.y + 4, GROUND_TOP + 19}, {8, 8, 11}, style.glow);
    }
}

// Lies flush with the floor, so it is no step for anybody. The glow has to come second, as it
// leaves only a rim of 4 of the flesh.
void AddPuddle(BlockModel& model, float x, float y, float radius, const NestStyle& style)
{
    model.AddColumn(x, y, radius + 4, Levels(1), GROUND_TOP, style.flesh);
    model.AddColumn(x, y, radius, Levels(1), GROUND_TOP, style.glow);
}

void AddBroodPoints(BlockModel& model)
{
    AddPoint(model, 4, 6, GROUND, POINT_BROOD);
    AddPoint(model, 6, 3, GROUND, POINT_BROOD);
}

// In the upper corner of a hall.
void AddTerrace(BlockModel& model, const NestStyle& style)
{
    // The rock fills cells 1 to 5 in x and 1 to 4 in y. Its round columns bulge 7 units out of the
    // two near faces, and a slab of 4 on top brings the ground to TERRACE.
    const float top = Levels(TERRACE);
    model.AddBox({Cells(1), Cells(1), GROUND_TOP}, {Cells(6), Cells(5), top - 4}, style.ground.wall);
    for (int i = 0; i < 4; i++)
        model.AddColumn(
            Cells(6) - 10, Cells(1 + i) + 16, 17, GROUND_TOP, top - 4, style.ground.wall, Body::Loose);
    // Cells 2 and 3 are left out because the stairs come up there.
    for (const int x : {1, 4, 5})
        model.AddColumn(
            Cells(x) + 16, Cells(5) - 10, 17, GROUND_TOP, top - 4, style.ground.wall, Body::Loose);
    model.AddBox({Cells(1), Cells(1), top - 4}, {Cells(6), Cells(5), top}, style.ground.floor);
    for (const int x : {2, 3})
        AddStairs(model, x, 7, GROUND, style.ground.floor, 2);
}

} // namespace

BlockModel DesignTunnel(const Openings& openings, const NestStyle& style, TunnelScene scene)
{
    const int sides = openings.sides;
    // Only a tunnel that runs straight through is furnished. A bend or a crossing keeps the shape
    // dug for its scene but gets neither cocoons nor spikes.
    const bool isStraight = sides == ROAD_X || sides == ROAD_Y;
    Cavern cavern(style.ground);
    cavern.DigTunnels(openings, scene == TunnelScene::Plain ? 0 : scene == TunnelScene::Eggs ? -1 : 1);
    BlockModel model = cavern.Build();
    if (isStraight && scene == TunnelScene::Eggs)
    {
        // For the other direction x and y change places, so the cocoons stay at the same side of
        // the tunnel.
        AddCocoon(model, sides == ROAD_X ? Cell{4, 2} : Cell{2, 4}, style);
        AddCocoon(model, sides == ROAD_X ? Cell{5, 2} : Cell{2, 5}, style);
        AddLight(model, 6, 4, GROUND + 5, 6, style.light);
    }
    if (isStraight && scene == TunnelScene::Spikes)
    {
        AddSpike(model, sides == ROAD_X ? Cell{2, 3} : Cell{3, 2}, 3, style);
        AddSpike(model, {7, 7}, 2, style);
    }
    AddBroodPoints(model);
    AddPoint(model, 5, 5, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignCauseway(const Openings& openings, const NestStyle& style)
{
    // This one is never built. It is dug with the same openings only to tell which cells a tunnel
    // would have as floor, and all others are sunk in the hall, which leaves a way between the
    // openings.
    Cavern bridge(style.ground);
    bridge.DigTunnels(openings);
    Cavern cavern(style.ground);
    cavern.DigHall(openings);
    for (int y = 0; y < BlockModel::SIZE; y++)
        for (int x = 0; x < BlockModel::SIZE; x++)
            if (!bridge.IsFloor(x, y))
                cavern.Sink(x, y, x, y);
    BlockModel model = cavern.Build();
    // These two hang low, at GROUND + 1, and so belong over sunk cells; on the way itself they
    // would stop whoever walks there.
    AddLight(model, 1, 2, GROUND + 1, 6, style.ground.light);
    AddLight(model, 8, 7, GROUND + 1, 6, style.ground.light);
    AddBroodPoints(model);
    return model;
}

BlockModel DesignWayDown(const Openings& openings, const NestStyle& style)
{
    BlockModel model = BuildHall(style.ground, openings);
    // Daylight falls through the hole, with a root to climb down.
    constexpr Material DAYLIGHT = {{96, 92, 82}, Grain::Earth};
    // The radius of 62 takes in all four cells of the squad around this point, whose far corners
    // are about 45 away.
    model.AddColumn(Cells(5), Cells(5), 62, Levels(1), GROUND_TOP, DAYLIGHT);
    model.AddColumn(Cells(2) + 16, Cells(2) + 16, 5, GROUND_TOP, Levels(GROUND + 9), Look::BARK);
    model.AddColumn(Cells(2) + 26, Cells(2) + 12, 3, GROUND_TOP, Levels(GROUND + 8), Look::BARK);
    AddLight(model, 6, 4, GROUND + 5, 8, LIGHT_RED | LIGHT_GREEN | LIGHT_BLUE);
    // On the way to the Mind everybody has a point of his own.
    for (const Cell cell : {Cell{4, 4}, {5, 4}, {4, 5}, {5, 5}})
        AddPoint(model, cell.x, cell.y, GROUND, POINT_SQUAD);
    return model;
}

// The hall that both ends of a way have in common. It sets neither an exit nor a point, which is
// left to DesignWayOn and DesignArrival.
static BlockModel DesignLeap(const Openings& openings, const NestStyle& style)
{
    BlockModel model = BuildHall(style.ground, openings);
    // A skin that opens for whoever stands on it.
    const float x = Cells(5);
    const float y = Cells(4) + 16;
    // The middle is chosen so that cells {4, 4} and {5, 4} lie wholly in the glow: their farthest
    // corners are 32 and 16 units off, which makes 35.8 against a radius of 36. The exit or point
    // at {4, 4} depends on it.
    model.AddColumn(x, y, 60, Levels(1), GROUND_TOP, style.bone);
    model.AddColumn(x, y, 52, Levels(1), GROUND_TOP, style.flesh);
    model.AddColumn(x, y, 36, Levels(1), GROUND_TOP, style.glow);
    for (const Cell cell : {Cell{2, 2}, {7, 2}, {2, 7}, {7, 7}})
        AddSpike(model, cell, 4, style);
    AddLight(model, 6, 3, GROUND + 5, 7, style.light);
    return model;
}

BlockModel DesignWayOn(const Openings& openings, const NestStyle& style, int code, Barrier barrier)
{
    constexpr int DOOR_OF_TETRARCH = 13;
    BlockModel model = DesignLeap(openings, style);
    // Every open side is shut, and all with the same number, so a hall with two openings has two
    // barriers that share one link.
    for (const RoadSide side : {ROAD_LEFT, ROAD_RIGHT, ROAD_UP, ROAD_DOWN})
        if (barrier != Barrier::None && (openings.sides & side) != 0)
            AddBarrier(model, side, style, barrier, DOOR_OF_TETRARCH);
    AddExit(model, 4, 4, GROUND, code);
    return model;
}

BlockModel DesignArrival(const Openings& openings, const NestStyle& style, int code)
{
    BlockModel model = DesignLeap(openings, style);
    // Stands where DesignWayOn has its exit. The code is a kind of point here, while there it
    // belongs to the exit.
    AddPoint(model, 4, 4, GROUND, code);
    return model;
}

// Works in three steps: the scene changes the ground while it is still a Cavern, then furnishes
// the model, and at last come the points that all scenes share. A new scene may need a part in
// both of the first two.
BlockModel DesignNestHall(const Openings& openings, const NestStyle& style, HallScene scene)
{
    Cavern cavern(style.ground);
    cavern.DigHall(openings);
    if (scene == HallScene::Lake)
    {
        // Two rectangles that cross, 3 by 5 and 5 by 3, make a lake of 21 cells: a square of five
        // without its corners.
        cavern.Sink(4, 3, 6, 7);
        cavern.Sink(3, 4, 7, 6);
    }
    if (scene == HallScene::Terrace)
        cavern.Dig(1, 5, 3, 8); // a way around the foot of its stairs
    BlockModel model = cavern.Build();
    switch (scene)
    {
    case HallScene::Clutch:
        // Each entry is a clump of four eggs on two cells by two, so entries must be at least two
        // cells apart in x or in y.
        for (const Cell cell : {Cell{2, 2}, {6, 1}, {5, 5}, {1, 6}})
            AddEggs(model, cell, style);
        AddCocoon(model, {8, 3}, style);
        AddLight(model, 7, 4, GROUND + 5, 8, style.light);
        break;
    case HallScene::Eggs:
        AddEggs(model, {5, 2}, style);
        AddEggs(model, {2, 6}, style);
        AddCocoon(model, {7, 6}, style);
        AddGrowth(model, {7, 7}, FIXTURE_SAC);
        AddGrowth(model, {2, 3}, FIXTURE_FEELERS);
        AddLight(model, 7, 3, GROUND + 5, 7, style.light);
        break;
    case HallScene::Cocoons:
        for (const Cell cell : {Cell{2, 2}, {6, 2}, {7, 5}, {3, 7}})
            AddCocoon(model, cell, style);
        AddPuddle(model, Cells(5), Cells(5), 24, style);
        AddObject(model, 5, 5, GROUND, OBJECT_REMAINS);
        AddObject(model, 4, 7, GROUND, OBJECT_REMAINS);
        AddGrowth(model, {4, 2}, FIXTURE_FEELERS);
        AddLight(model, 6, 4, GROUND + 5, 7, style.light);
        break;
    // Like the terrace, this scene hangs no light of its own.
    case HallScene::Spikes:
        AddSpike(model, {2, 6}, 5, style);
        AddSpike(model, {6, 2}, 6, style);
        AddSpike(model, {6, 6}, 3, style);
        AddSpike(model, {7, 6}, 4, style);
        AddGrowth(model, {3, 2}, FIXTURE_SAC);
        break;
    case HallScene::Lake:
        // May hang this low because cell {6, 4} is part of the lake. If the lake is moved, the
        // light has to move too.
        AddLight(model, 6, 4, GROUND + 1, 7, style.ground.light);
        break;
    case HallScene::Terrace:
        AddTerrace(model, style);
        AddSpike(model, {7, 3}, 4, style);
        // Its level is TERRACE, not GROUND, so the cell has to be one that the terrace covers.
        AddPoint(model, 3, 2, TERRACE, POINT_BROOD);
        break;
    }
    // All five points lie in column 8 or row 8, which the scenes therefore keep clear. The cocoon
    // of the clutch at {8, 3} comes as close as it can.
    AddPoint(model, 8, 4, GROUND, POINT_BROOD);
    AddPoint(model, 5, 8, GROUND, POINT_BROOD);
    AddPoint(model, 8, 6, GROUND, POINT_BROOD);
    AddPoint(model, 6, 8, GROUND, POINT_BROOD);
    AddPoint(model, 8, 8, GROUND, POINT_COMPANION);
    return model;
}

// The pit takes cells 1 to 7 both ways and reaches as deep as the ruler needs, while column 8 and
// row 8 remain as floor.
BlockModel DesignThrone(const Openings& openings, const NestStyle& style, Ruler ruler)
{
    struct Pit
    {
        int depth; // in levels
        Cell point;
        int kind;
    };
    // The ruler is the index, so the rows must keep the order of the enum, and a new ruler needs a
    // row of his own.
    constexpr Pit PITS[] = {{6, {5, 3}, 57}, {3, {3, 3}, 62}};
    constexpr int FIRST = 1, LAST = 7; // the near side is left to the squad
    const auto& [depth, point, kind] = PITS[static_cast<int>(ruler)];

    Cavern cavern(style.ground);
    cavern.DigHall(openings);
    cavern.Dig(FIRST, FIRST, LAST, LAST);
    BlockModel model = cavern.Build();
    // Only the walls at the back are seen.
    const int bottom = GROUND - depth;
    // Fills a block one cell larger at the back and one level deeper than the pit; the cut that
    // follows leaves just its two back walls and its bottom. The other way round the pit would be
    // filled again. A deeper pit needs more levels below GROUND.
    model.AddCells(FIRST - 1, FIRST - 1, bottom - 1, LAST, LAST, GROUND - 1, style.flesh);
    model.CutCells(FIRST, FIRST, bottom, LAST, LAST, GROUND - 1);
    const float from = Cells(FIRST);
    const float middle = Cells(FIRST + LAST + 1) / 2;
    for (int i = 0; i < 4; i++)
    {
        // The pit is 7 * 32 = 224 wide, four times 56, so the ribs stand evenly at 28, 84, 140 and
        // 196 from its edge.
        const float along = from + 28 + 56 * static_cast<float>(i);
        for (const bool alongX : {true, false})
            model.AddColumn(alongX ? along : from, alongX ? from : along, 9, Levels(bottom), GROUND_TOP,
                style.bone, Body::Loose);
    }
    // The pool is let into the bottom and ends level with it. Its middle is that of cell 4,
    // halfway between 1 and 7.
    model.AddColumn(middle, middle, 84, Levels(bottom) - 6, Levels(bottom), style.ground.liquid);
    model.AddColumn(middle, middle, 60, Levels(bottom) - 6, Levels(bottom), style.glow);
    AddLight(model, 4, 4, bottom + 1, 7, style.light);
    AddLight(model, 8, 4, GROUND + 5, 8, style.light);
    // The ruler's point is at the height of the hall, not at the bottom of the pit.
    AddPoint(model, point.x, point.y, GROUND, kind);
    AddPoint(model, 8, 8, GROUND, POINT_BROOD);
    return model;
}

BlockModel DesignPortal(const Openings& openings, const NestStyle& style)
{
    constexpr int PORTAL_FLOOR = 11, OBJECT_POWER = 114;
    BlockModel model = BuildHall(style.ground, openings);
    const float middle = Cells(5);
    model.AddColumn(middle, middle, 104, Levels(1), GROUND_TOP, style.bone);
    model.AddColumn(middle, middle, 96, Levels(1), GROUND_TOP, style.flesh);
    // It draws whatever comes near into itself.
    constexpr Colour DEPTHS[] = {{70, 60, 150}, {96, 104, 206}, {150, 184, 244}, {236, 246, 255}};
    float radius = 64;
    for (const Colour& depth : DEPTHS)
    {
        // Squares with half sides of 64, 48, 32 and 16, each over the one before, so the brightest
        // ends up in the middle.
        model.AddBox({middle - radius, middle - radius, Levels(1)},
            {middle + radius, middle + radius, GROUND_TOP}, {depth, Grain::Plain, true});
        radius -= 16;
    }
    // Marks just the cells under the largest square, which reaches from Cells(3) to Cells(7). If
    // its size changes, this range has to follow.
    for (int y = 3; y <= 6; y++)
        for (int x = 3; x <= 6; x++)
            model.Note(x, y, GROUND - 1).type = PORTAL_FLOOR;
    // Horns that lean towards each other over it, but for the side of the player.
    for (const Cell cell : {Cell{1, 2}, {2, 1}, {4, 1}, {1, 4}, {7, 2}, {2, 7}})
        AddSpike(model, cell, cell.x + cell.y == 3 ? 9 : 6, style);
    AddObject(model, 5, 5, GROUND, OBJECT_POWER);
    AddLight(model, 6, 3, GROUND + 5, 9, LIGHT_BLUE);
    AddLight(model, 3, 6, GROUND + 5, 9, LIGHT_BLUE);
    AddPoint(model, 8, 4, GROUND, POINT_BROOD);
    AddPoint(model, 4, 8, GROUND, POINT_BROOD);
    return model;
}

BlockModel DesignMind(const Openings& openings, const NestStyle& style)
{
    constexpr int POINT_MIND = 63;
    constexpr int POINT_VICTIM = 77;
    BlockModel model = BuildHall(style.ground, openings);
    // It grows out of the ground, and its nerves run on in the floor.
    const float middle = Cells(4) + 24;
    // The last disc covers all of the glow but a ring 14 wide, between 98 and 112.
    for (const float radius : {124.0f, 112.0f, 98.0f})
        model.AddColumn(
            middle, middle, radius, Levels(1), GROUND_TOP, radius == 112 ? style.glow : style.flesh);
    // Has to come after the discs, which would otherwise close the hole again. It goes down to
    // level 0 under cells 3 to 6.
    model.CutCells(3, 3, 0, 6, 6, GROUND - 1);
    for (const Cell cell : {Cell{6, 1}, {1, 6}})
        AddSpike(model, cell, 9, style);
    AddLight(model, 6, 3, GROUND + 5, 9, style.light);
    AddLight(model, 3, 6, GROUND + 5, 9, style.light);
    // This is the low corner of the hole cut above, so the two have to be moved together.
    AddPoint(model, 3, 3, GROUND, POINT_MIND);
    AddPoint(model, 4, 1, GROUND, POINT_VICTIM);
    return model;
}

BlockModel DesignSnare(const Openings& openings, const NestStyle& style)
{
    BlockModel model = BuildHall(style.ground, openings);
    const float middle = Cells(5) + 16;
    // The radii go from 90 down to 15 in equal steps, and the last disc, of glow, just fits into
    // cell {5, 5}.
    for (int i = 0; i < 6; i++)
        model.AddColumn(middle, middle, 90 - 15 * static_cast<float>(i), Levels(1), GROUND_TOP,
            i % 2 == 0 ? style.flesh : style.glow);
    for (const Cell cell : {Cell{2, 2}, {8, 2}, {2, 8}})
        AddSpike(model, cell, 7, style);
    AddLight(model, 7, 3, GROUND + 5, 8, style.light);
    AddPoint(model, 8, 8, GROUND, POINT_BROOD);
    return model;
}

BlockModel DesignRock(const NestStyle& style, uint32_t seed)
{
    // Nothing is dug, so the rock stays whole and needs no openings.
    BlockModel model = Cavern(style.ground).Build();
    const float top = Levels(GROUND + 3);
    // Only seed 1 gets mounds. They are centred on the level of top, so half of each is sunk and 9
    // units rise above it.
    if (seed == 1)
        for (const Cell cell : {Cell{3, 4}, {6, 2}, {6, 7}})
            model.AddBall({Cells(cell.x), Cells(cell.y), top}, {28, 24, 9}, style.ground.top);
    return model;
}
