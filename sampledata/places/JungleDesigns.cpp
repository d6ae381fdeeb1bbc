/*
 * Builds the slots of the jungle: forest ways and clearings, courts of a ruined city, and a
 * pyramid that spans two slots by two. A Cavern is dug first and then built into a model, which
 * gets its scenery and at last the lights, points and notes that the game reads. Digging and
 * sinking must be done before the model is built, and a hole must follow the shapes it cuts and
 * come before those that are to stand in it. Forest slots share BuildForest, courts share
 * MakeCourt, and the pyramid is drawn in coordinates common to its four slots.
 */
#include "places/JungleDesigns.h"

#include "places/StoneParts.h"

#include <cmath>

namespace
{

constexpr float END = Cells(BlockModel::SIZE);
constexpr Material SLOW_WATER = {{50, 92, 78}, Grain::Water};
constexpr CavernStyle FOREST = {.floor = {{106, 92, 62}, Grain::Earth},
    .wall = {{38, 62, 36}, Grain::Leaves},
    .top = {{62, 98, 50}, Grain::Leaves},
    .liquid = SLOW_WATER,
    .light = LIGHT_GREEN,
    .isForest = true};
constexpr CavernStyle CITY = {.floor = {{146, 140, 116}, Grain::Slabs},
    .wall = Stone::PALE,
    .top = {{92, 116, 62}, Grain::Grass},
    .liquid = SLOW_WATER,
    .light = LIGHT_GREEN,
    .isBuilt = true};

// Crown beside crown.
constexpr Material DARK_CROWN = {{46, 80, 44}, Grain::Leaves};
// The three leaf colours take turns through the canopy, so that no crown has the colour of the one
// listed before it.
constexpr Material PALE_CROWN = {{80, 112, 54}, Grain::Leaves};
constexpr Mound CANOPY[] = {{{0.9f, 0.8f, 6}, {44, 44, 28}, FOREST.top},
    {{2.9f, 0.4f, 0}, {34, 34, 24}, DARK_CROWN}, {{4.2f, 1.9f, 8}, {38, 38, 25}, PALE_CROWN},
    {{2.2f, 2.4f, 14}, {42, 42, 26}, FOREST.top}, {{0.4f, 3.0f, 0}, {36, 36, 24}, DARK_CROWN},
    {{1.8f, 4.3f, 4}, {36, 36, 22}, PALE_CROWN}, {{3.8f, 4.0f, 10}, {42, 42, 28}, FOREST.top}};

// The cavern is needed twice, for the model and then for the crowns on it, so it must be fully dug
// by now.
BlockModel BuildForest(const Cavern& cavern)
{
    BlockModel model = cavern.Build();
    cavern.AddMounds(model, CANOPY);
    return model;
}

BlockModel MakeClearing(const Openings& openings)
{
    Cavern cavern(FOREST);
    cavern.DigCourt(openings);
    return BuildForest(cavern);
}

// The function handed over carves a wall each time BuildCourt calls it with a side.
BlockModel MakeCourt(const Openings& openings)
{
    return BuildCourt(
        CITY, openings, [](BlockModel& model, RoadSide side) { CarveWall(model, side, Stone::STUCCO); });
}

// It has stood here longer than the city.
void AddGiantTree(BlockModel& model)
{
    const float middle = Cells(4) + 16;
    constexpr Material TRUNK = {{112, 98, 78}, Grain::Plain};
    for (const Spot& root : {Spot{22, 4}, {4, 22}})
        model.AddBall({middle + root.x, middle + root.y, GROUND_TOP}, {17, 17, 26}, TRUNK);
    model.AddColumn(middle, middle, 17, GROUND_TOP, GROUND_TOP + 150, TRUNK);
    // The two crowns overlap, from 104 to 152 and from 128 to 184 above the ground. The trunk ends
    // at 150, hidden within them.
    model.AddBall({middle, middle, GROUND_TOP + 128}, {72, 72, 24}, DARK_CROWN, Body::Loose);
    model.AddBall({middle - 14, middle - 14, GROUND_TOP + 156}, {62, 62, 28}, PALE_CROWN, Body::Loose);
}

// The cell is the upper left corner of the hut, which takes up 96 units each way from there.
void AddHut(BlockModel& model, Cell cell)
{
    const float x = Cells(cell.x);
    const float y = Cells(cell.y);
    constexpr Material THATCH = {{156, 132, 78}, Grain::Leaves};
    model.AddBox(
        {x + 4, y + 4, GROUND_TOP}, {x + 92, y + 92, GROUND_TOP + 34}, {{134, 106, 70}, Grain::Planks});
    model.AddBox({x + 34, y + 84, GROUND_TOP}, {x + 62, y + 92, GROUND_TOP + 30}, Stone::SHADOW);
    // Each layer of the roof lies 8 farther in and 8 higher than the last but is 9 thick, so no
    // gap opens between them. The lowest is 96 wide, the sixth 16.
    for (int i = 0; i < 6; i++)
    {
        const float in = 8 * static_cast<float>(i);
        model.AddBox(
            {x + in, y + in, GROUND_TOP + 32 + in}, {x + 96 - in, y + 96 - in, GROUND_TOP + 41 + in}, THATCH);
    }
}

// The position is the middle of the shrine in units, not a cell. The three steps reach 46, 34 and
// 22 out from it.
void AddShrine(BlockModel& model, float x, float y)
{
    for (int i = 0; i < 3; i++)
    {
        const float half = 46 - 12 * static_cast<float>(i);
        model.AddBox({x - half, y - half, GROUND_TOP + 10 * static_cast<float>(i)},
            {x + half, y + half, GROUND_TOP + 10 * static_cast<float>(i + 1)},
            i == 1 ? Stone::STUCCO : Stone::PALE);
    }
    model.AddBox({x - 18, y - 18, GROUND_TOP + 30}, {x + 18, y + 18, GROUND_TOP + 34}, Stone::CARVED);
    model.AddColumn(x, y, 11, GROUND_TOP + 32, GROUND_TOP + 35, {{120, 30, 28}, Grain::Plain});
}

// Steps and an altar in the upper corner, as on a stage.
void AddStage(BlockModel& model)
{
    const float top = Levels(TERRACE_TOP);
    model.AddBox({Cells(1), Cells(1), GROUND_TOP}, {Cells(6), Cells(6), top}, Stone::PALE);
    for (const bool towardsX : {false, true})
    {
        const Face face{model, towardsX, Cells(6)};
        // Sinks a band 4 deep into the wall. The panels that follow lie 2 below the old face, so
        // they stand out from the band by 2. They have to come later, or the cut would take them
        // away.
        face.Cut(Cells(1), Cells(6), GROUND_TOP + 18, top - 10, 4, 0);
        for (int i = 1; i <= 5; i++)
            face.Add(Cells(i) + 5, Cells(i) + 27, GROUND_TOP + 22, top - 14, 8, 2, Stone::STUCCO);
        // The steps start at cell 8 and are two cells long, so they end at the block's edge. The
        // pale slabs laid into the floor further down use the same lines, 2 to 4.
        for (const int line : {2, 3, 4})
            AddStairs(model, line, 8, GROUND, Stone::PALE, 2, towardsX);
    }
    model.AddBox({Cells(1), Cells(1), top - 3}, {Cells(6), Cells(6), top}, CITY.floor);
    for (const bool towardsX : {false, true}) // the steps end in it
        for (const int line : {2, 3, 4})
            model.AddBox(
                towardsX ? Place{Cells(5), Cells(line), top - 3} : Place{Cells(line), Cells(5), top - 3},
                towardsX ? Place{Cells(6), Cells(line + 1), top} : Place{Cells(line + 1), Cells(6), top},
                Stone::PALE);
    AddBrazier(model, {5, 5}, TERRACE_TOP);
    AddStela(model, {1, 1}, TERRACE_TOP);
    AddPoint(model, 3, 3, TERRACE_TOP, POINT_BROOD);
}

void AddBallAlley(BlockModel& model)
{
    for (const int x : {1, 7})
    {
        const float left = Cells(x);
        model.AddBox({left, Cells(1), GROUND_TOP}, {left + 64, Cells(9), GROUND_TOP + 26}, Stone::PALE);
        model.AddBox({left, Cells(1), GROUND_TOP + 26}, {left + 64, Cells(9), GROUND_TOP + 32}, CITY.top);
        // The banks mirror each other: the wall stands on the right edge of the left one and on
        // the left edge of the right one, so both face the alley.
        const float wall = x == 1 ? left + 60 : left;
        model.AddBox({wall - 2, Cells(4) + 6, GROUND_TOP + 26}, {wall + 6, Cells(5) + 26, GROUND_TOP + 62},
            Stone::WORN);
        model.AddBox({wall - 4, Cells(5) - 13, GROUND_TOP + 34}, {wall + 8, Cells(5) + 13, GROUND_TOP + 60},
            Stone::CARVED);
        // Goes one unit beyond the ring on either side, and so right through it and the wall. The
        // ring is 26 wide and the hole 12, which leaves 7 all round.
        model.CutBox({wall - 5, Cells(5) - 6, GROUND_TOP + 41}, {wall + 9, Cells(5) + 6, GROUND_TOP + 53});
    }
    for (const int y : {2, 5, 7})
        model.AddBox(
            {Cells(3), Cells(y) + 14, Levels(1)}, {Cells(7), Cells(y) + 19, GROUND_TOP}, Stone::STUCCO);
}

void AddWell(BlockModel& model)
{
    const float middle = Cells(5);
    const auto round = [middle](float radius, float bottom, float top, const Material& material, bool isHole)
    {
        return Shape{Form::Column, {middle - radius, middle - radius, bottom},
            {middle + radius, middle + radius, top}, material, Body::Solid, isHole};
    };
    // The order matters. The hole cuts through the rim and the ground below it, and leaves a rim
    // 12 wide. Its top at 12 clears the rim's 9, so no skin stays behind. The water ends where the
    // hole begins and is wider than it, so its edge lies out of sight.
    model.shapes.push_back(round(94, GROUND_TOP, GROUND_TOP + 9, Stone::WORN, false));
    model.shapes.push_back(round(82, Levels(1), GROUND_TOP + 12, {}, true));
    model.shapes.push_back(round(94, 0, Levels(1), SLOW_WATER, false));
    // The shapes alone are only for the eye. These notes mark the cells as water.
    for (int y = 3; y <= 6; y++)
        for (int x = 3; x <= 6; x++)
            model.Note(x, y, 0).water = true;
    AddLight(model, 4, 4, GROUND + 1, 6, LIGHT_GREEN | LIGHT_BLUE);
}

void AddHouses(BlockModel& model)
{
    // Corners of the walls in cells, both included. The order counts too, as the height goes from
    // wall to wall.
    constexpr Rectangle WALLS[] = {
        {1, 1, 4, 1}, {1, 2, 1, 4}, {4, 2, 4, 2}, {6, 3, 8, 3}, {6, 4, 6, 5}, {2, 6, 4, 6}, {2, 7, 2, 8}};
    int height = 4;
    for (const Rectangle& wall : WALLS)
    {
        const float top = Levels(GROUND + height);
        model.AddBox({Cells(wall.x1) + 4, Cells(wall.y1) + 4, GROUND_TOP},
            {Cells(wall.x2 + 1) - 4, Cells(wall.y2 + 1) - 4, top}, Stone::WORN);
        model.AddBox({Cells(wall.x1) + 4, Cells(wall.y1) + 4, top},
            {Cells(wall.x2 + 1) - 4, Cells(wall.y2 + 1) - 4, top + 4}, Stone::MOSS);
        // Gives the ruins uneven heights without chance: the seven walls are 4, 3, 2, 1, 2, 1 and
        // 2 levels high.
        height = height > 2 ? height - 1 : 1 + height % 2;
    }
    AddUrn(model, {2, 2});
    AddPalm(model, {8, 7}, 70);
}

// --- The pyramid. It stands on two slots by two and counts its cells from their common corner.

constexpr int TIERS = 3;
// Three tiers of four levels put the top at GROUND + 12. The sanctuary stands at PYRAMID_TOP, so
// the two have to agree.
constexpr int TIER_LEVELS = 4;
constexpr int FOOT = 16; // where the lowest tier ends

void AddTiers(BlockModel& model)
{
    for (int tier = 0; tier < TIERS; tier++)
    {
        // The tiers end at cells 16, 14 and 12. All start at cell 1, so the pyramid steps back
        // only on the two sides that carry stairs.
        const int end = FOOT - 2 * tier;
        const float low = Levels(GROUND + TIER_LEVELS * tier);
        const float high = low + Levels(TIER_LEVELS);
        model.AddBox({Cells(1), Cells(1), low}, {Cells(end), Cells(end), high}, Stone::PALE);
        for (const bool towardsX : {false, true})
        {
            const Face face{model, towardsX, Cells(end)};
            // The cut stops 12 below the top of the tier and leaves a ledge above it. In the
            // hollow, 5 deep, the band lies 3 below the old face and the carvings 1 below it, so
            // each layer stands out from the last.
            face.Cut(Cells(1), Cells(end), low, high - 12, 5, 0);
            face.Add(Cells(1), Cells(end), low + 14, high - 20, 9, 3, Stone::STUCCO);
            for (int i = 1; i < end; i++)
                face.Add(Cells(i) + 10, Cells(i) + 22, low + 18, high - 24, 9, 1, Stone::CARVED);
        }
        model.AddBox({Cells(1), Cells(1), high - 4}, {Cells(end), Cells(end), high},
            tier + 1 == TIERS ? CITY.floor : CITY.top);
    }
}

void AddGreatStairs(BlockModel& model, bool towardsX)
{
    // The stairs climb two levels a cell, so each tier of four levels needs two cells. From cell
    // 18 they run six cells inwards and end at cell 12, right at the edge of the top tier.
    // Changing the tiers' height or their setback breaks this match.
    constexpr int CELLS = 2 * TIERS;
    constexpr int BOTTOM = FOOT + 2;
    // Takes measures across and along the stairs and swaps them for the direction. The top is a
    // height of its own, not one above the base, as every piece starts at the ground.
    const auto add =
        [&](float across, float along, float width, float length, float top, const Material& material)
    {
        const Place low = towardsX ? Place{along, across, GROUND_TOP} : Place{across, along, GROUND_TOP};
        const Place size = towardsX ? Place{length, width, 0} : Place{width, length, 0};
        model.AddBox(low, {low.x + size.x, low.y + size.y, top}, material);
    };
    for (int line = 5; line <= 8; line++)
        AddStairs(model, line, BOTTOM, GROUND, Stone::PALE, CELLS, towardsX);
    // Snakes run down beside them.
    for (const float side : {Cells(5) - 14, Cells(9)})
    {
        // Each half cell along, the body rises by 16, as steep as the stairs, and stays 9 above
        // that slope. The first piece is 25 high, the last 201.
        for (int i = 0; i < CELLS * 2; i++)
            add(side, Cells(BOTTOM) - 16 * static_cast<float>(i + 1), 14, 16,
                GROUND_TOP + 16 * static_cast<float>(i + 1) + 9, Stone::CARVED);
        add(side - 3, Cells(BOTTOM) - 22, 20, 22, GROUND_TOP + 24, Stone::STUCCO);
        add(side, Cells(BOTTOM) - 5, 14, 5, GROUND_TOP + 14, Stone::JADE);
    }
}

// A gate four cells wide before the way down. It opens to whoever steps on its sill.
void AddSanctuary(BlockModel& model, int code)
{
    constexpr int FIRST_TEMPLE = 23;
    constexpr int LINK_OF_LAST = 8;
    constexpr int PLATE_TILE = 489;
    constexpr int LEVEL = PYRAMID_TOP;
    constexpr int SILL = 7;
    const float z = Levels(LEVEL);
    // The code chooses both the crest and the link. Code 25, for example, gives temple 2 with its
    // row of shields and link 3. POINT_EXIT takes link 8 instead, which the other temples' links
    // must not reach. Any other code has to be at least FIRST_TEMPLE, since the link is stored
    // without a sign.
    const int temple = code - FIRST_TEMPLE;
    const bool isLast = code == POINT_EXIT;
    const int link = isLast ? LINK_OF_LAST : temple + 1;
    const auto box = [&](float x1, float y1, float x2, float y2, float low, float high,
                         const Material& material) {
        model.AddBox({x1, y1, z + low}, {x2, y2, z + high}, material);
    };

    box(Cells(2), Cells(2), Cells(10), Cells(3), 0, 80, Stone::PALE);
    box(Cells(2), Cells(3), Cells(3), Cells(7), 0, 68, Stone::PALE);
    box(Cells(9) + 8, Cells(3), Cells(10), Cells(7), 0, 22, Stone::PALE);
    // The floor is sunk into the top of the pyramid, so one enters without a step.
    box(Cells(3), Cells(3), Cells(9) + 8, Cells(7), -3, 0, Stone::SHADOW);
    // Posts and lintel.
    for (const float post : {Cells(3), Cells(8)})
        box(post + 2, Cells(6) + 6, post + 30, Cells(7), 0, 66, Stone::STUCCO);
    // Starts 2 below the top of the posts, so that no gap shows between them.
    box(Cells(2) + 16, Cells(6) + 2, Cells(9) + 16, Cells(7), 64, 80, Stone::PALE);
    for (int i = 0; i < 4; i++)
        box(Cells(4 + i) + 6, Cells(6) + 26, Cells(4 + i) + 26, Cells(7), 67, 77, Stone::STUCCO);
    // Each temple has a crest of its own.
    switch (temple)
    {
    case 0: // the sun
        for (int i = 0; i < 4; i++)
            box(Cells(3) + 16 * static_cast<float>(i), Cells(2) + 6, Cells(9) - 16 * static_cast<float>(i),
                Cells(3) - 6, 80 + 14 * static_cast<float>(i), 94 + 14 * static_cast<float>(i),
                i % 2 == 0 ? Stone::STUCCO : Stone::CARVED);
        model.AddBall({Cells(6), Cells(3) - 6, z + 106}, {24, 6, 24}, {{236, 190, 84}, Grain::Plain});
        break;
    case 1: // a tower from which they watched the stars
        model.AddColumn(Cells(3) + 16, Cells(3) + 8, 44, z, z + 96, Stone::PALE);
        model.AddColumn(Cells(3) + 16, Cells(3) + 8, 48, z + 90, z + 98, Stone::CARVED);
        model.AddBall({Cells(3) + 16, Cells(3) + 8, z + 98}, {40, 40, 28}, Stone::WORN);
        break;
    case 2: // a row of shields
        for (int i = 0; i < 4; i++)
        {
            const float x = Cells(3) + 48 * static_cast<float>(i) + 16;
            model.AddBall({x, Cells(3) - 8, z + 94}, {18, 8, 18}, i % 2 == 0 ? Stone::JADE : Stone::STUCCO);
        }
        break;
    case 3: // two horns
        // Each horn narrows from 32 to 14 in four pieces. They are 16 high but only 14 apart, so
        // they overlap, and the first one starts 2 inside the wall below.
        for (const float x : {Cells(2) + 16, Cells(9) + 16})
            for (int i = 0; i < 4; i++)
                box(x - 16 + 3 * static_cast<float>(i), Cells(2) + 4, x + 16 - 3 * static_cast<float>(i),
                    Cells(3) - 4, 78 + 14 * static_cast<float>(i), 94 + 14 * static_cast<float>(i),
                    Stone::CARVED);
        break;
    default: // what has come down through the roof is not of stone
        model.AddColumn(Cells(7), Cells(3) - 4, 60, z + 82, z + 114, {{66, 76, 92}, Grain::Metal});
        model.AddColumn(Cells(7), Cells(3) - 4, 61, z + 94, z + 100, {{120, 210, 236}, Grain::Plain, true});
        break;
    }
    // Doors stand in cells 4 to 7, between the posts, with a plate before each that has the same
    // link. Stepping on one of the four is therefore enough.
    for (int x = 4; x < 8; x++)
    {
        CellNote& door = model.Note(x, SILL - 1, LEVEL);
        door.object = true;
        door.kind = OBJECT_DOOR;
        door.link = static_cast<uint8_t>(link);
        if (!isLast) // that one waits for the plates of all temples
            AddStonePlate(model, {x, SILL}, LEVEL, PLATE_TILE, link);
    }
    AddExit(model, 5, 3, LEVEL, code); // out of reach from before the gate, and seen above its lintel
}

} // namespace

BlockModel DesignPath(const Openings& openings, PathScene scene)
{
    Cavern cavern(FOREST);
    cavern.DigTunnels(openings, scene == PathScene::Plain ? 0 : -1);
    BlockModel model = BuildForest(cavern);
    // Here the sides must be exactly ROAD_X. With a third opening, the scenery is placed as for a
    // way along y.
    const bool alongX = openings.sides == ROAD_X;
    if (scene == PathScene::Stela)
    {
        AddStela(model, alongX ? Cell{3, 2} : Cell{2, 3});
        AddBrazier(model, alongX ? Cell{6, 2} : Cell{2, 6});
    }
    AddBroodPoints(model, {4, 6}, {6, 4});
    return model;
}

BlockModel DesignJungleLake()
{
    return DesignWideWater(FOREST);
}

BlockModel DesignFord(const Openings& openings)
{
    // This cavern is not built. It only tells which cells belong to the way, while the one below
    // is dug wide as a court and then sunk wherever the way does not run.
    Cavern way(FOREST);
    way.DigTunnels({.sides = openings.sides});
    Cavern cavern(FOREST);
    cavern.DigCourt(openings);
    for (int y = 0; y < BlockModel::SIZE; y++)
        for (int x = 0; x < BlockModel::SIZE; x++)
            if (!way.IsFloor(x, y))
                cavern.Sink(x, y, x, y);
    BlockModel model = BuildForest(cavern);
    // The stones are laid after building, on the cells left unsunk, and end level with the ground.
    for (int y = 0; y < BlockModel::SIZE; y++)
        for (int x = 0; x < BlockModel::SIZE; x++)
            if (way.IsFloor(x, y))
                model.AddBox(
                    {Cells(x), Cells(y), Levels(1)}, {Cells(x + 1), Cells(y + 1), GROUND_TOP}, Stone::WORN);
    AddLight(model, 1, 2, GROUND + 1, 5, FOREST.light);
    AddBroodPoints(model, {4, 6}, {6, 4});
    return model;
}

BlockModel DesignClearing(const Openings& openings, ClearingScene scene)
{
    BlockModel model = MakeClearing(openings);
    switch (scene)
    {
    case ClearingScene::GiantTree:
        AddGiantTree(model);
        AddFern(model, {7, 2});
        AddUrn(model, {7, 7});
        break;
    case ClearingScene::StoneHead:
        AddStoneHead(model, {3, 3});
        AddBrazier(model, {6, 2});
        AddFern(model, {2, 6});
        break;
    case ClearingScene::Huts:
        AddHut(model, {1, 2});
        AddHut(model, {5, 1});
        AddBrazier(model, {5, 6});
        AddUrn(model, {2, 6});
        break;
    case ClearingScene::Pond:
        // The hole is round, five cells across, and ends at the top of the water laid on level 0.
        // Only the inner cells, 3 to 5, are marked as water, because they lie wholly within the
        // circle while the corner cells do not.
        model.shapes.push_back({Form::Column, {Cells(2), Cells(2), Levels(1)},
            {Cells(7), Cells(7), GROUND_TOP}, {}, Body::Solid, true});
        model.AddCells(2, 2, 0, 6, 6, 0, SLOW_WATER);
        for (int y = 3; y <= 5; y++)
            for (int x = 3; x <= 5; x++)
                model.Note(x, y, 0).water = true;
        AddFern(model, {7, 3});
        AddPalm(model, {7, 7}, 84);
        break;
    }
    // These points are the same for all scenes, so scenery has to leave their cells free.
    AddBroodPoints(model, {8, 5}, {5, 8});
    AddPoint(model, 8, 8, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignRing(const Openings& openings)
{
    BlockModel model = MakeClearing(openings);
    const float x = Cells(4);
    const float y = Cells(2) + 16;
    model.AddCells(3, 4, GROUND - 1, 6, 7, GROUND - 1, Stone::PALE);
    model.AddCells(4, 5, GROUND - 1, 5, 6, GROUND - 1, {{126, 172, 170}, Grain::Plain, true});
    // The ring itself has closed behind the squad.
    model.AddBox({x - 62, y - 10, GROUND_TOP}, {x + 62, y + 12, GROUND_TOP + 8}, Stone::WORN);
    // The ring is a flat ball with a smaller one cut out of it. 116 across on the outside and 84
    // within leave it 16 thick. The hole is one unit deeper on either side, so it goes right
    // through. The list holds its own copy, so the same variable can be changed into the hole and
    // added again.
    Shape ring{Form::Ball, {x - 58, y - 8, GROUND_TOP}, {x + 58, y + 8, GROUND_TOP + 116}, Stone::CARVED};
    model.shapes.push_back(ring);
    ring.low = {x - 42, y - 9, GROUND_TOP + 16};
    ring.high = {x + 42, y + 9, GROUND_TOP + 100};
    ring.isHole = true;
    model.shapes.push_back(ring);
    for (int i = 0; i < 3; i++)
        AddLight(model, 3 + 2 * i, 4, GROUND + 5, 7, LIGHT_GREEN | LIGHT_BLUE);
    AddPoint(model, 4, 5, GROUND, POINT_SQUAD);
    return model;
}

BlockModel DesignArch(const Openings& openings, int code)
{
    BlockModel model = MakeClearing(openings);
    model.AddBox({Cells(2), Cells(3), Levels(1)}, {Cells(8), Cells(7), GROUND_TOP}, Stone::WORN);
    const float y = Cells(3);
    for (const float x : {Cells(2), Cells(7)})
    {
        model.AddBox({x, y, GROUND_TOP}, {x + 32, y + 30, Levels(GROUND + 6)}, Stone::PALE);
        model.AddBox({x + 6, y + 26, GROUND_TOP + 20}, {x + 26, y + 30, GROUND_TOP + 56}, Stone::STUCCO);
    }
    // Each row of stones reaches farther out than the one below.
    for (int i = 0; i < 3; i++)
    {
        // The rows reach 16, 32 and 48 out from both pillars, so the gap closes step by step until
        // the lintel covers what is left.
        const float out = 16 * static_cast<float>(i + 1);
        const float z = Levels(GROUND + 4) + 11 * static_cast<float>(i);
        model.AddBox({Cells(3), y, z}, {Cells(3) + out, y + 30, z + 11}, Stone::PALE, Body::Loose);
        model.AddBox({Cells(7) - out, y, z}, {Cells(7), y + 30, z + 11}, Stone::PALE, Body::Loose);
    }
    model.AddBox({Cells(2) - 6, y, Levels(GROUND + 6)}, {Cells(8) + 6, y + 32, Levels(GROUND + 7)},
        Stone::CARVED, Body::Loose);
    model.AddBox({Cells(2), y, Levels(GROUND + 7)}, {Cells(8), y + 30, Levels(GROUND + 7) + 5}, Stone::MOSS,
        Body::Loose);
    AddBrazier(model, {8, 5});
    AddBrazier(model, {1, 5});
    AddExit(model, 4, 5, GROUND, code);
    AddBroodPoints(model, {8, 8}, {3, 8});
    return model;
}

BlockModel DesignThicket(uint32_t seed)
{
    // Nothing is dug here, so the whole slot stays overgrown. The palms stand on top of the
    // leaves, at the height of four levels, and only for seed 1.
    BlockModel model = BuildForest(Cavern(FOREST));
    // High trees stand where they hide only other trees.
    const float top = Levels(GROUND + 4);
    if (seed == 1)
    {
        AddPalm(model, {6, 8}, 70, top);
        AddPalm(model, {8, 5}, 58, top);
    }
    return model;
}

BlockModel DesignCourt(const Openings& openings, CourtScene scene)
{
    BlockModel model = MakeCourt(openings);
    switch (scene)
    {
    case CourtScene::Altar:
        AddShrine(model, Cells(4), Cells(4));
        AddBrazier(model, {2, 7});
        AddBrazier(model, {7, 2});
        break;
    case CourtScene::Statues:
        for (const Cell cell : {Cell{2, 2}, {6, 2}, {2, 6}})
            AddStela(model, cell);
        AddStoneHead(model, {6, 6});
        break;
    case CourtScene::Columns:
        // Nine pillars in three rows of three. The whole-number division adds one to the last
        // place only, so columns and rows stand at cells 2, 4 and 7, with a wider gap before the
        // last. Pillars 3 and 7 are broken off at half height.
        for (int i = 0; i < 9; i++)
            AddPillar(model, {2 + 2 * (i % 3) + i % 3 / 2, 2 + 2 * (i / 3) + i / 3 / 2}, i % 4 == 3 ? 2 : 4,
                Stone::PALE);
        AddUrn(model, {8, 8});
        break;
    case CourtScene::Terrace:
        AddStage(model);
        break;
    case CourtScene::BallGame:
        AddBallAlley(model);
        break;
    case CourtScene::Well:
        AddWell(model);
        break;
    case CourtScene::Houses:
        AddHouses(model);
        break;
    }
    AddBroodPoints(model, {8, 5}, {5, 8});
    AddPoint(model, 8, 8, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignShaft(const Openings& openings, int code)
{
    BlockModel model = MakeCourt(openings);
    // Steps come up from the dark.
    model.AddBox({Cells(2), Cells(1), GROUND_TOP}, {Cells(7), Cells(4), GROUND_TOP + 24}, Stone::PALE);
    model.AddBox({Cells(2), Cells(1), GROUND_TOP + 24}, {Cells(7), Cells(4), GROUND_TOP + 30}, Stone::CARVED);
    // Reaches one unit above the slab so that it opens it fully, and runs out to the front edge,
    // so the shaft is open towards the court.
    model.CutBox({Cells(3), Cells(2), Levels(1)}, {Cells(6), Cells(4), GROUND_TOP + 31});
    // Added after the cut, which would otherwise remove them. Each step is 4 higher than the one
    // behind it, and the lowest is dark.
    for (int i = 0; i < 4; i++)
        model.AddBox({Cells(3), Cells(2) + 16 * static_cast<float>(i), 0},
            {Cells(6), Cells(2) + 16 * static_cast<float>(i + 1), Levels(1) + 4 * static_cast<float>(i)},
            i == 0 ? Stone::SHADOW : Stone::WORN);
    AddBrazier(model, {1, 5});
    AddBrazier(model, {8, 5});
    // The point lies in the row before the opening, one cell clear of the stone.
    AddPoint(model, 4, 5, GROUND, code);
    AddBroodPoints(model, {8, 8}, {2, 8});
    return model;
}

BlockModel DesignPyramid(const Openings& openings, Cell part, int code)
{
    // Between its parts nothing stands in the way.
    Cavern cavern(CITY);
    cavern.DigCourt(openings);
    BlockModel model = cavern.Build();
    // One call makes one of the four slots. The model is moved to its place in the common
    // coordinates, gets the whole pyramid with its points, and is moved back, so all parts fit
    // together without measures of their own. Whatever counts from the common corner has to be
    // added between the two moves, and the four calls need the same code for their doors to match.
    const Cell corner = {part.x * BlockModel::SIZE, part.y * BlockModel::SIZE};
    model.Move(corner.x, corner.y, 0);
    AddTiers(model);
    AddGreatStairs(model, false);
    AddGreatStairs(model, true);
    AddSanctuary(model, code);
    AddBrazier(model, {10, 10}, PYRAMID_TOP);
    AddPoint(model, 10, 8, PYRAMID_TOP, POINT_BROOD);
    AddPoint(model, 8, 10, PYRAMID_TOP, POINT_BROOD);
    AddPoint(model, 18, 12, GROUND, POINT_BROOD);
    AddPoint(model, 12, 18, GROUND, POINT_BROOD);
    AddPoint(model, 18, 4, GROUND, POINT_BROOD);
    AddPoint(model, 4, 18, GROUND, POINT_BROOD);
    model.Move(-corner.x, -corner.y, 0);
    return model;
}
