/*
 * Builds the camps on the ice: tents, huts, a station, a radome, a derrick, fuel tanks and a
 * tractor. Each function starts from BuildSnow, adds the large bodies first, then lights and small
 * goods, and last the points for the brood and a companion. Coordinates come in two kinds: Cells()
 * with offsets in units for shapes, and plain cell numbers for lights, goods and points. Moving a
 * building therefore means checking by hand that the cells named further down are still free.
 */
#include "HouseParts.h"
#include "YardGoods.h"
#include "places/IceDesigns.h"
#include "places/Snow.h"

namespace
{

// Of a hut that stands on skids. Its windows look towards the player.
void AddHut(BlockModel& model, Cell cell, int length, int depth, const Material& paint, bool isLit)
{
    const float x = Cells(cell.x) + 4;
    const float y = Cells(cell.y) + 4;
    const float right = Cells(cell.x + length) - 4;
    const float down = Cells(cell.y + depth) - 4;
    // The walls begin 8 units up, on top of the skids, so one sees through beneath the hut.
    const float low = GROUND_TOP + 8;
    const float high = GROUND_TOP + 62;
    for (const float skid : {y + 4, down - 12})
        model.AddBox({x - 3, skid, GROUND_TOP}, {right + 6, skid + 8, low}, Look::DARK_METAL);
    model.AddBox({x, y, low}, {right, down, high}, paint);
    // Stands out by one unit at the right and in front only, the two sides that have windows.
    model.AddBox({x, y, low + 22}, {right + 1, down + 1, low + 26}, Look::KERB);
    model.AddBox({x - 3, y - 3, high}, {right + 3, down + 3, high + 7}, SNOW_CAP);
    const Material& glass = isLit ? Look::LIT_GLASS : Look::GLASS;
    // The first 40 units are left to the door, which takes 8 to 30. A window follows every 32
    // units as long as it fits: a hut five cells long runs from 36 to 188 and gets them at 76, 108
    // and 140.
    for (float at = x + 40; at + 20 < right; at += 32)
        model.AddBox({at, down - 2, low + 28}, {at + 18, down + 2, low + 46}, glass);
    for (float at = y + 10; at + 20 < down; at += 32)
        model.AddBox({right - 2, at, low + 28}, {right + 2, at + 18, low + 46}, glass);
    model.AddBox({x + 8, down - 2, low}, {x + 30, down + 2, low + 46}, Look::DARK_METAL);
    model.AddColumn(x + 14, y + 14, 4, high, high + 24, Look::DARK_METAL);
    // The light lies in the first row of cells in front of the hut. A dark hut has neither this
    // nor lit panes.
    if (isLit)
        AddWarmLight(model, {cell.x + length / 2, cell.y + depth}, 5);
}

// Half a ball of cloth with a way in.
void AddTent(BlockModel& model, Cell corner)
{
    constexpr float RADIUS = 40;
    constexpr Colour CLOTH = {208, 98, 40};
    // This is the corner of the cell and not its middle, so a tent spreads evenly over the four
    // cells that meet there.
    const float x = Cells(corner.x);
    const float y = Cells(corner.y);
    model.AddBall({x, y, GROUND_TOP}, {RADIUS, RADIUS, 46}, {CLOTH, Grain::Plain});
    model.AddBox({x + 14, y - 10, GROUND_TOP}, {x + RADIUS + 2, y + 10, GROUND_TOP + 28}, Look::DARK_METAL);
    // Smaller than the dark box by 2 units at the sides and the top but one unit farther out, so
    // the dark one stays visible as a frame.
    model.AddBox({x + 24, y - 8, GROUND_TOP}, {x + RADIUS + 3, y + 8, GROUND_TOP + 26}, Look::LIT_GLASS);
}

} // namespace

BlockModel DesignTents()
{
    BlockModel model = BuildSnow();
    // The fourth quarter stays free for the locker, the bin and one of the brood points.
    for (const Cell corner : {Cell{2, 2}, {6, 2}, {2, 7}})
        AddTent(model, corner);
    // What they cooked on.
    model.AddBox(
        {Cells(5) + 2, Cells(5) + 2, GROUND_TOP}, {Cells(6) - 2, Cells(6) - 2, GROUND_TOP + 14}, Look::WOOD);
    model.AddColumn(Cells(5) + 16, Cells(5) + 16, 7, GROUND_TOP + 14, GROUND_TOP + 24, Look::LAMP);
    AddWarmLight(model, {5, 5}, 7);
    AddLocker(model, {8, 5});
    AddBin(model, {5, 8});
    AddFlag(model, {0, 4});
    AddBroodPoints(model, {5, 4}, {7, 8});
    AddPoint(model, 4, 5, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignHut(uint32_t seed)
{
    BlockModel model = BuildSnow();
    // Seed 0 is the one long hut; any other value gives the pair.
    if (seed == 0)
    {
        AddHut(model, {1, 1}, 5, 3, ORANGE, true);
        AddDrums(model, {7, 1});
        AddLocker(model, {7, 3});
    }
    else
    {
        AddHut(model, {2, 1}, 3, 5, {{66, 106, 96}, Grain::Panels}, true);
        AddHut(model, {7, 1}, 2, 2, ORANGE, false);
        AddBin(model, {1, 7});
    }
    AddFloe(model, {7, 7}, Floe::Block);
    // Both variants share these points, so they must stay clear of the huts of each. The first
    // covers cells 1 to 5 by 1 to 3, the second 2 to 4 by 1 to 5 and 7 to 8 by 1 to 2.
    AddBroodPoints(model, {6, 5}, {3, 7});
    AddPoint(model, 8, 5, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignStation()
{
    constexpr Rectangle HOUSE = {1, 1, 7, 5};
    BlockModel model = BuildSnow();
    const float top = Levels(HUT_ROOF);
    // Stops 16 units short of the roof, where the slab closes the house. HOUSE counts cells with
    // both ends included, so x 1 to 7 ends at Cells(8).
    model.AddBox({Cells(1) + 2, Cells(1) + 2, GROUND_TOP}, {Cells(8) - 3, Cells(6) - 3, top - 16}, ORANGE);
    AddSlab(model, HOUSE, HUT_ROOF - 1, SNOW, Look::KERB);
    AddParapet(model, HOUSE, HUT_ROOF, ORANGE, SNOW_CAP);
    for (int i = 0; i < 3; i++)
    {
        const float x = Cells(1 + 2 * i) + 10;
        // The wall ends at Cells(6) - 3, so the panes sit 2 units inside it and 2 outside.
        model.AddBox(
            {x, Cells(6) - 5, GROUND_TOP + 18}, {x + 26, Cells(6) - 1, GROUND_TOP + 38}, Look::LIT_GLASS);
    }
    for (const int y : {1, 3})
        model.AddBox({Cells(8) - 5, Cells(y) + 16, GROUND_TOP + 18},
            {Cells(8) - 1, Cells(y) + 42, GROUND_TOP + 38}, Look::LIT_GLASS);
    // Stairs in front, and where they arrive no rail.
    model.CutBox({Cells(7), Cells(6) - 10, top}, {Cells(8), Cells(6), top + 15});
    // The stairs arrive at cell 7, where the cut has just opened the rail. It has to follow
    // AddParapet, or the rail would close the gap again.
    AddStairs(model, 7, 8, GROUND, Look::METAL, 2);
    // A mast with a dish.
    model.AddColumn(Cells(2) + 16, Cells(2) + 16, 3, top, top + 84, Look::METAL);
    model.AddBall({Cells(2) + 20, Cells(2) + 20, top + 52}, {15, 15, 18}, Look::KERB, Body::Loose);
    AddRedLamp(model, Cells(2) + 16, Cells(2) + 16, top + 88);
    model.AddBox({Cells(4), Cells(2), top}, {Cells(5) + 8, Cells(3) + 8, top + 20}, Look::DARK_METAL);
    AddWarmLight(model, {4, 7}, 6);
    AddWarmLight(model, {8, 3}, 5);
    AddLocker(model, {1, 7});
    // On the roof, hence HUT_ROOF and not GROUND.
    AddPoint(model, 4, 4, HUT_ROOF, POINT_BROOD);
    AddBroodPoints(model, {4, 8}, {9, 2});
    AddPoint(model, 9, 7, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignRadome()
{
    BlockModel model = BuildSnow();
    const float x = Cells(4);
    const float y = Cells(4);
    model.AddBox({x - 64, y - 64, GROUND_TOP}, {x + 64, y + 64, GROUND_TOP + 32}, ORANGE);
    model.AddBox({x - 66, y - 66, GROUND_TOP + 28}, {x + 66, y + 66, GROUND_TOP + 34}, SNOW_CAP);
    // The middle lies 76 up and the ball reaches 52 down, to 24. That is 8 below the top of the
    // base, so no gap shows between them. Its top at 128 sets the height of the lamp.
    model.AddBall({x, y, GROUND_TOP + 76}, {54, 54, 52}, {{196, 204, 208}, Grain::Plain});
    AddRedLamp(model, x, y, GROUND_TOP + 130);
    model.AddBox({x + 60, y - 16, GROUND_TOP}, {x + 68, y + 12, GROUND_TOP + 26}, Look::DARK_METAL);
    AddLight(model, 8, 4, GROUND + 5, 6, LIGHT_RED);
    AddWarmLight(model, {4, 8}, 6);
    AddDrums(model, {8, 1});
    AddBroodPoints(model, {8, 6}, {2, 8});
    AddPoint(model, 8, 8, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignDerrick()
{
    BlockModel model = BuildSnow();
    model.AddBox({Cells(1), Cells(1), GROUND_TOP}, {Cells(7), Cells(7), GROUND_TOP + 14}, Look::WOOD);
    model.AddColumn(Cells(4), Cells(4), 26, GROUND_TOP + 10, GROUND_TOP + 16, Look::DARK_METAL);
    // Lies inside the dark column and one unit higher, which leaves a rim of 6 around the ice.
    model.AddColumn(Cells(4), Cells(4), 20, GROUND_TOP + 10, GROUND_TOP + 17, ICE.liquid);
    model.AddColumn(Cells(4), Cells(4), 4, GROUND_TOP + 10, GROUND_TOP + 190, Look::METAL, Body::Loose);
    // One tower on another, with the same struts on every storey.
    for (const auto& [half, low, high] : {Place{64, 0, 8}, {32, 8, 14}})
    {
        // The Place holds half a width and two levels, not a position. The lower tower goes from 0
        // to 8 and the upper from 8 to 14; these must meet, or the upper one floats.
        const float foot = Levels(GROUND) + Levels(low);
        const float top = Levels(GROUND) + Levels(high);
        for (const Spot& leg : {Spot{-1, -1}, {1, -1}, {-1, 1}, {1, 1}})
            model.AddBox({Cells(4) + leg.x * half - 4, Cells(4) + leg.y * half - 4, foot},
                {Cells(4) + leg.x * half + 4, Cells(4) + leg.y * half + 4, top}, RED_PAINT,
                low > 0 ? Body::Loose : Body::Solid);
        // Struts sit just below a level: at 4 and 8 on the lower tower, at 12 and 14 on the upper,
        // where the step is 2 instead of 4. Each round adds four, one for each side.
        for (float z = foot + Levels(4) - 6; z < top; z += Levels(low > 0 ? 2 : 4))
            for (const float side : {-half, half})
            {
                model.AddBox({Cells(4) - half, Cells(4) + side - 2, z},
                    {Cells(4) + half, Cells(4) + side + 2, z + 5}, Look::KERB, Body::Loose);
                model.AddBox({Cells(4) + side - 2, Cells(4) - half, z},
                    {Cells(4) + side + 2, Cells(4) + half, z + 5}, Look::KERB, Body::Loose);
            }
    }
    AddRedLamp(model, Cells(4), Cells(4), Levels(GROUND + 14) + 4);
    // Cores of ice in a rack.
    for (int i = 0; i < 4; i++)
        model.AddBox({Cells(7) + 16, Cells(1) + static_cast<float>(i) * 14, GROUND_TOP},
            {Cells(9) + 16, Cells(1) + static_cast<float>(i) * 14 + 9, GROUND_TOP + 12}, BLUE_ICE);
    AddWarmLight(model, {7, 4}, 7);
    AddWarmLight(model, {4, 7}, 7);
    AddBroodPoints(model, {8, 6}, {3, 8});
    AddPoint(model, 8, 8, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignFuelTanks()
{
    BlockModel model = BuildSnow();
    for (const Cell cell : {Cell{2, 3}, {6, 3}})
    {
        const float x = Cells(cell.x) + 16;
        const float y = Cells(cell.y);
        // The band below is 2 units wider than the tank and the snow 2 narrower, so all three can
        // be told apart.
        model.AddColumn(x, y, 54, GROUND_TOP, GROUND_TOP + 58, cell.x == 2 ? HAZARD : RED_PAINT);
        model.AddColumn(x, y, 56, GROUND_TOP + 48, GROUND_TOP + 53, Look::KERB);
        model.AddColumn(x, y, 52, GROUND_TOP + 58, GROUND_TOP + 63, SNOW_CAP);
    }
    model.AddBox(
        {Cells(3), Cells(5), GROUND_TOP + 10}, {Cells(6), Cells(5) + 8, GROUND_TOP + 18}, Look::METAL);
    AddDrums(model, {1, 6});
    AddDrums(model, {2, 6});
    AddDrums(model, {7, 7});
    AddSandbags(model, {4, 7}, true);
    AddLantern(model, {9, 1});
    AddBroodPoints(model, {4, 6}, {8, 5});
    AddPoint(model, 3, 8, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignTractor()
{
    BlockModel model = BuildSnow();
    const float x = Cells(2);
    const float y = Cells(2);
    // Two tracks, 54 units apart. The second box is 6 units longer at each end but lower and off
    // the ground, which makes the ends look rounded.
    for (const float side : {0.0f, 54.0f})
    {
        model.AddBox({x, y + side, GROUND_TOP}, {x + 132, y + side + 24, GROUND_TOP + 18}, Look::DARK_METAL);
        model.AddBox({x - 6, y + side + 2, GROUND_TOP + 6}, {x + 138, y + side + 22, GROUND_TOP + 16},
            Look::DARK_METAL);
    }
    model.AddBox({x + 2, y + 8, GROUND_TOP + 14}, {x + 130, y + 70, GROUND_TOP + 34}, RED_PAINT);
    // The cabin covers only the first 92 of 130 units; the rest of the body stays low as a bonnet.
    model.AddBox({x + 2, y + 8, GROUND_TOP + 34}, {x + 92, y + 70, GROUND_TOP + 66}, RED_PAINT);
    model.AddBox({x + 2, y + 8, GROUND_TOP + 66}, {x + 92, y + 70, GROUND_TOP + 71}, SNOW_CAP);
    model.AddBox({x + 88, y + 14, GROUND_TOP + 42}, {x + 94, y + 64, GROUND_TOP + 60}, Look::GLASS);
    // Each window is 20 wide and the next begins 28 farther on, so the last ends at 86, short of
    // the cabin's end at 92.
    for (const float window : {10.0f, 38.0f, 66.0f})
        model.AddBox(
            {x + window, y + 66, GROUND_TOP + 42}, {x + window + 20, y + 72, GROUND_TOP + 60}, Look::GLASS);
    for (const float lamp : {14.0f, 54.0f})
        model.AddBox(
            {x + 126, y + lamp, GROUND_TOP + 22}, {x + 132, y + lamp + 10, GROUND_TOP + 30}, Look::LAMP);
    // One cell beyond the nose, where the lamps point.
    AddWarmLight(model, {7, 3}, 7);
    // Its sledge.
    model.AddBox({Cells(2), Cells(6), GROUND_TOP}, {Cells(5), Cells(8), GROUND_TOP + 8}, Look::WOOD);
    // Here x and y are the place on the sledge and z is the height of the crate. Each is 26 by 22,
    // and all stay within the bed of 96 by 64.
    for (const Place& crate : {Place{6, 6, 30}, {38, 10, 22}, {10, 36, 20}, {50, 34, 32}})
        model.AddBox({Cells(2) + crate.x, Cells(6) + crate.y, GROUND_TOP + 8},
            {Cells(2) + crate.x + 26, Cells(6) + crate.y + 22, GROUND_TOP + 8 + crate.z}, ORANGE);
    AddBin(model, {6, 7});
    AddBroodPoints(model, {7, 5}, {8, 8});
    AddPoint(model, 8, 6, GROUND, POINT_COMPANION);
    return model;
}
