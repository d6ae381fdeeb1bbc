/*
 * Builds the slots of snow and ice and the things that stand on them. A slot begins as the sheet
 * of BuildSnow; BuildIce raises cliffs on it, and BuildCrevasse cuts water into it, both led by a
 * Cavern that says which cells are open. The Design functions prepare that plan first, then let
 * the Add helpers put floes, lamps and points on the finished ground. Where boxes share space, the
 * later one has to win, so the order of calls is part of the result.
 */
#include "places/Snow.h"

#include "YardGoods.h"
#include "places/IceDesigns.h"

static constexpr float END = Cells(BlockModel::SIZE);
static constexpr int LAST = BlockModel::SIZE - 1;

// It goes on beyond the slot, or its edges would shine.
BlockModel BuildSnow()
{
    constexpr float OUTSIDE = 16;
    BlockModel model;
    model.AddBox({-OUTSIDE, -OUTSIDE, 0}, {END + OUTSIDE, END + OUTSIDE, GROUND_TOP}, SNOW);
    return model;
}

// Gives a closed cell a height by its nearest open ground. Small x and y are the back, so open
// ground at a negative step means that the cell stands in front of it and must stay low. The loops
// take in one ring of cells around the slot and look three cells further, so IsFloor is asked for
// coordinates from -3 to LAST + 4.
BlockModel BuildIce(const Cavern& plan)
{
    BlockModel model = BuildSnow();
    const auto isOpen = [&](int x, int y) { return plan.IsFloor(x, y); };
    for (int y = -1; y <= LAST + 1; y++)
        for (int x = -1; x <= LAST + 1; x++)
        {
            if (isOpen(x, y))
                continue;
            const auto isNear = [&](int step)
            { return isOpen(x + step, y) || isOpen(x, y + step) || isOpen(x + step, y + step); };
            const float chance = PlaceNoise(x, y, 5);
            const int uneven = chance < 0.4f ? 0 : 1;
            // The first match counts, so the low cases come first: a cell between two passages,
            // open at x - 1 and at x + 1, gets 1 and hides neither. At the back of a passage the
            // cliff goes 5 or 6, then 6, then 4 or 5, and far from open ground it settles at 3.
            const int height = isNear(-1)   ? 1
                               : isNear(-2) ? 2
                               : isNear(1)  ? 5 + uneven
                               : isNear(2)  ? 6
                               : isNear(3)  ? 4 + uneven
                                            : 3;
            // The same noise decides height and breakage. With 0.7 a cell whose right neighbour is
            // open gets the extra level and loses 10 units on that side; with 0.5 it gets the
            // level but keeps its full width.
            const auto broken = [&](bool isFace) { return isFace && chance > 0.6f ? 10.0f : 0.0f; };
            const float right = Cells(x + 1) - broken(isOpen(x + 1, y));
            const float down = Cells(y + 1) - broken(isOpen(x, y + 1));
            const float top = Levels(GROUND + height);
            model.AddBox({Cells(x), Cells(y), GROUND_TOP}, {right, down, top - Levels(1)}, BLUE_ICE);
            model.AddBox({Cells(x), Cells(y), top - Levels(1)}, {right, down, top}, SNOW_CAP);
        }
    return model;
}

// The numbers are units from the corner of the cell, and the height includes a snow cap of 4 that
// juts out by 1 all round. A Lump has ice up to 12 and snow from 12 to 16. The piles run on to 60
// or 61 units, so they also take the next cell along x or y.
void AddFloe(BlockModel& model, Cell cell, Floe kind)
{
    const float x = Cells(cell.x);
    const float y = Cells(cell.y);
    const auto add = [&](float left, float back, float right, float front, float height)
    {
        model.AddBox(
            {x + left, y + back, GROUND_TOP}, {x + right, y + front, GROUND_TOP + height - 4}, BLUE_ICE);
        model.AddBox({x + left - 1, y + back - 1, GROUND_TOP + height - 4},
            {x + right + 1, y + front + 1, GROUND_TOP + height}, SNOW_CAP);
    };
    switch (kind)
    {
    case Floe::Lump:
        add(5, 8, 26, 28, 16);
        break;
    case Floe::Block:
        add(3, 4, 22, 27, 36);
        add(18, 12, 30, 30, 20);
        break;
    case Floe::PileX:
        add(3, 3, 27, 28, 50);
        add(24, 8, 46, 30, 32);
        add(42, 4, 60, 22, 17);
        break;
    case Floe::PileY:
        add(4, 3, 29, 24, 42);
        add(8, 20, 30, 48, 54);
        add(3, 42, 22, 61, 24);
        break;
    }
}

// Where the wind has swept the snow away.
static void AddBareIce(BlockModel& model, Cell cell, int length, int depth)
{
    const float x = Cells(cell.x);
    const float y = Cells(cell.y);
    // Both boxes end at GROUND_TOP, so the ice lies flush in the snow and one walks over it
    // without a step. The second is shifted by 16, which keeps the outline from being a plain
    // rectangle.
    model.AddBox({x, y, Levels(1)}, {x + Cells(length), y + Cells(depth), GROUND_TOP}, BARE_ICE);
    model.AddBox(
        {x - 16, y + 16, Levels(1)}, {x + Cells(length) - 16, y + Cells(depth) + 8, GROUND_TOP}, BARE_ICE);
}

void AddFlag(BlockModel& model, Cell cell)
{
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    model.AddColumn(x, y, 2, GROUND_TOP, GROUND_TOP + 74, Look::DARK_METAL);
    model.AddBox({x, y - 1, GROUND_TOP + 54}, {x + 24, y + 1, GROUND_TOP + 72}, WARNING, Body::Loose);
}

// The red light reaches one further than the mixed one above it, so the glow turns from yellow to
// red towards its rim. Size 7 gives a red light of 7 and a mixed one of 6.
void AddWarmLight(BlockModel& model, Cell cell, int size, int level)
{
    AddLight(model, cell.x, cell.y, level, size, LIGHT_RED);
    AddLight(model, cell.x, cell.y, level + 1, size - 1, LIGHT_RED | LIGHT_GREEN);
}

void AddLantern(BlockModel& model, Cell cell)
{
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    model.AddColumn(x, y, 9, GROUND_TOP, GROUND_TOP + 24, {{176, 96, 48}, Grain::Metal});
    model.AddColumn(x, y, 2, GROUND_TOP, GROUND_TOP + 84, Look::METAL);
    model.AddColumn(x, y, 7, GROUND_TOP + 76, GROUND_TOP + 88, Look::LAMP, Body::Loose);
    model.AddColumn(x, y, 8, GROUND_TOP + 88, GROUND_TOP + 92, Look::DARK_METAL, Body::Loose);
    AddWarmLight(model, cell, 7);
}

void AddRedLamp(BlockModel& model, float x, float y, float z)
{
    model.AddBall({x, y, z}, {5, 5, 5}, WARNING, Body::Loose);
}

// In each ninth of the slot something may stand; the others are for the brood.
BlockModel DesignSnow(uint32_t seed)
{
    BlockModel model = BuildSnow();
    Dice dice(seed + 11);
    if (seed % 2 == 0)
        AddBareIce(model, {1 + dice.Roll(5), 1 + dice.Roll(5)}, 2 + dice.Roll(2), 1 + dice.Roll(2));
    int points = 0;
    for (int part = 0; part < 9; part++)
    {
        // Nine parts of three by three cells: part 5 starts at (6, 3) and the rolls may move it to
        // (7, 4). The braces make x roll before y. The largest start is 7, so a point at cell + 1
        // or the second half of a pile still lies inside the slot.
        const Cell cell = {3 * (part % 3) + dice.Roll(2), 3 * (part / 3) + dice.Roll(2)};
        const int thing = dice.Roll(26);
        // The roll is used directly as a Floe, so this limit must follow the number of kinds in
        // the enum. 4 crosses two piles, 5 gives drums for seeds above 2, and the other results
        // become brood points until there are two.
        if (thing < 4)
            AddFloe(model, cell, static_cast<Floe>(thing));
        else if (thing == 4)
        {
            AddFloe(model, cell, Floe::PileX);
            AddFloe(model, {cell.x, cell.y + 1}, Floe::PileY);
        }
        else if (thing == 5 && seed > 2)
            AddDrums(model, cell);
        else if (points < 2)
        {
            AddPoint(model, cell.x + 1, cell.y + 1, GROUND, POINT_BROOD);
            points++;
        }
    }
    return model;
}

BlockModel DesignRidge(uint32_t seed)
{
    BlockModel model = BuildSnow();
    Dice dice(seed + 5);
    // The gap starts at 2 to 5 and is two cells wide, so with eight cells in the row there is
    // ridge on both sides of it. With 5, the cells at x = 6 and 7 stay free.
    const int gap = 2 + dice.Roll(4);
    for (int i = 0; i < 8; i++)
    {
        const Cell cell = {1 + i, seed == 0 ? 8 - i : 2 + i / 2};
        if (i == gap || i == gap + 1)
            continue;
        AddFloe(model, cell, dice.Chance(0.5f) ? Floe::PileY : Floe::Block);
        // The chance is rolled before the row is tested, so the sequence of rolls does not depend
        // on cell.y. The test keeps the second floe out of row 0, which the diagonal of seed 0
        // would reach at its end.
        if (dice.Chance(0.5f) && cell.y > 1)
            AddFloe(model, {cell.x, cell.y - 1}, dice.Chance(0.5f) ? Floe::PileX : Floe::Lump);
    }
    AddBroodPoints(model, {2, 2}, {7, 8});
    return model;
}

BlockModel DesignMarkedWay()
{
    BlockModel model = BuildSnow();
    AddFlag(model, {2, 2});
    AddFlag(model, {7, 7});
    AddLantern(model, {5, 2});
    AddFloe(model, {1, 7}, Floe::Block);
    AddFloe(model, {8, 3}, Floe::Lump);
    AddBroodPoints(model, {6, 3}, {3, 8});
    return model;
}

// A bit in sides means that the glacier goes on there. On the other sides the ring outside the
// slot is dug open, and BuildIce lets the ice end towards it: an open left side gives heights 1
// and 2 in the first columns, an open right side a high cliff.
BlockModel DesignGlacier(int sides, uint32_t seed)
{
    Cavern glacier(ICE);
    if ((sides & ROAD_LEFT) == 0)
        glacier.Dig(-1, 0, -1, LAST);
    if ((sides & ROAD_RIGHT) == 0)
        glacier.Dig(LAST + 1, 0, LAST + 1, LAST);
    if ((sides & ROAD_UP) == 0)
        glacier.Dig(0, -1, LAST, -1);
    if ((sides & ROAD_DOWN) == 0)
        glacier.Dig(0, LAST + 1, LAST, LAST + 1);
    // With this plan the cells raised below are too far from the ring to feel it, so they have
    // height 3. That is why the extra block goes to GROUND + 3, right on top of their caps.
    BlockModel model = BuildIce(glacier);
    // Somewhat higher here and there.
    if (seed > 0)
        for (const Cell cell : {Cell{3, 3}, {4, 3}, {3, 4}, {4, 4}, {5, 4}, {4, 5}})
            model.AddCells(cell.x, seed == 1 ? cell.y : LAST - cell.y, GROUND + 3, cell.x,
                seed == 1 ? cell.y : LAST - cell.y, GROUND + 3, SNOW_CAP);
    return model;
}

// Deep water between walls of ice.
static BlockModel BuildCrevasse(const Cavern& crack)
{
    BlockModel model = BuildSnow();
    for (int y = 0; y <= LAST; y++)
        for (int x = 0; x <= LAST; x++)
        {
            if (!crack.IsFloor(x, y))
                continue;
            // The snow above has to go before the water can be seen; the liquid then takes the
            // place of the lowest level, and the note marks that cell as water for the rest of the
            // game.
            model.CutCells(x, y, 1, x, y, 1);
            model.AddCells(x, y, 0, x, y, 0, ICE.liquid);
            model.Note(x, y, 0).water = true;
            constexpr float THICK = 4;
            const float rim = GROUND_TOP - 5;
            // Walls are lined at the left and upper banks, whose faces can be seen from the front.
            // At the edge of the slot there is none, or a crack that runs on into the next slot
            // would be barred.
            if (x > 0 && !crack.IsFloor(x - 1, y))
                model.AddBox({Cells(x), Cells(y), Levels(1)}, {Cells(x) + THICK, Cells(y + 1), rim}, BLUE_ICE,
                    Body::Loose);
            if (y > 0 && !crack.IsFloor(x, y - 1))
                model.AddBox({Cells(x), Cells(y), Levels(1)}, {Cells(x + 1), Cells(y) + THICK, rim}, BLUE_ICE,
                    Body::Loose);
        }
    return model;
}

BlockModel DesignOpenWater()
{
    Cavern water(ICE);
    water.Dig(-1, -1, LAST + 1, LAST + 1);
    return BuildCrevasse(water);
}

BlockModel DesignCrevasse(const Openings& openings)
{
    // It never ends in the middle of the snow.
    int sides = openings.halls;
    // A single side or none is widened to a whole axis: ROAD_LEFT becomes ROAD_X, and so does 0. A
    // bend such as left and up fits neither axis and stays as it is.
    for (const int axis : {int{ROAD_X}, int{ROAD_Y}})
        if ((sides & axis) == sides)
            sides = axis;
    Cavern crack(ICE);
    crack.DigTunnels({sides, 0}, 1);
    BlockModel model = BuildCrevasse(crack);
    AddFloe(model, {1, 1}, Floe::Block);
    AddFloe(model, {8, 8}, Floe::Lump);
    AddBroodPoints(model, {2, 1}, {8, 7});
    return model;
}

// The crack follows y if any hall opens that way, and the bridge crosses it at right angles.
// BoxesAlong keeps a reference to the model, so the boxes go straight into the one returned here.
BlockModel DesignIceBridge(const Openings& openings)
{
    const bool alongX = (openings.halls & ROAD_Y) != 0;
    Cavern crack(ICE);
    crack.DigTunnels({alongX ? ROAD_Y : ROAD_X, 0});
    BlockModel model = BuildCrevasse(crack);
    // Planks on two beams, with ropes to hold on to.
    const auto add = BoxesAlong(model, alongX);
    // The posts begin 8 units beyond the planks, so the outer ones stand on the banks. The planks
    // end at GROUND_TOP, level with the snow, which lets the brood point in the middle use GROUND.
    const float from = Cells(3) - 8;
    const float to = Cells(7) + 8;
    add(Cells(3), Cells(7), Cells(3), Cells(7), GROUND_TOP - 10, GROUND_TOP - 4, Look::DARK_METAL);
    add(Cells(3), Cells(7), Cells(3), Cells(7), GROUND_TOP - 4, GROUND_TOP, Look::WOOD);
    for (const float side : {Cells(3) + 1, Cells(7) - 3})
    {
        for (const float post : {from, Cells(5) - 2, to - 4})
            add(post, post + 4, side - 1, side + 3, GROUND_TOP, GROUND_TOP + 30, Look::BARK, Body::Loose);
        add(from, to, side, side + 2, GROUND_TOP + 26, GROUND_TOP + 28, WARNING, Body::Loose);
    }
    AddLantern(model, alongX ? Cell{8, 2} : Cell{2, 8});
    AddPoint(model, 5, 5, GROUND, POINT_BROOD);
    return model;
}
