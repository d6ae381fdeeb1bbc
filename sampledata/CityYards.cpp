/*
 * Builds the blocks that lie between the houses: parks, ponds, courts, parking lots, nests and
 * hedged gardens. DesignYard picks one layout by shape, lets it fill an empty model and then adds
 * the same two points to it. Each layout lays its ground first and replaces or cuts parts of it
 * afterwards, so the order of the steps matters. Chance plays a part only in parks and gardens,
 * where it comes from the seed.
 */
#include "CityDesigns.h"

namespace
{

void AddHedge(BlockModel& model, float x1, float y1, float x2, float y2)
{
    model.AddBox({x1, y1, GROUND_TOP}, {x2, y2, GROUND_TOP + 20}, {{48, 76, 52}, Grain::Leaves});
}

void DesignPark(BlockModel& model, Dice& dice)
{
    AddGround(model, Look::GRASS);
    // The last cell counts as well, so 4 to 5 is a path two cells wide. Both paths cross around
    // Cells(5), where the column stands.
    model.AddCells(4, 0, 1, 5, 9, 1, Look::GRAVEL);
    model.AddCells(0, 4, 1, 9, 5, 1, Look::GRAVEL);
    // None of these cells lies on a path. Each takes one throw in this order, so a change to the
    // list gives other trees for the same seed.
    for (const Cell cell : {Cell{1, 1}, {7, 2}, {1, 7}, {8, 7}, {2, 3}, {7, 8}})
        if (dice.Chance(0.85f))
            AddTree(model, cell, cell.x % 2 != 0);
    AddStreetLamp(model, {3, 6}, 1, 0);
    model.AddColumn(Cells(5), Cells(5), 22, GROUND_TOP, GROUND_TOP + 12, Look::CONCRETE);
    model.AddColumn(Cells(5), Cells(5), 14, GROUND_TOP, GROUND_TOP + 52, {{88, 108, 104}, Grain::Plaster});
    model.AddBall({Cells(5), Cells(5), GROUND_TOP + 60}, {13, 13, 13}, {{96, 120, 112}, Grain::Metal});
}

void DesignPond(BlockModel& model)
{
    AddGround(model, Look::GRASS);
    model.AddBox(
        {Cells(2) - 8, Cells(2) - 8, Levels(1)}, {Cells(7) + 8, Cells(7) + 8, GROUND_TOP}, Look::KERB);
    // The kerb was laid 8 wider on each side, and that is what the cut leaves standing as a rim.
    model.CutBox({Cells(2), Cells(2), Levels(1)}, {Cells(7), Cells(7), GROUND_TOP});
    model.AddCells(2, 2, 0, 6, 6, 0, Look::WATER);
    // These must stay the cells that were just filled with water, 2 to 6.
    for (int x = 2; x < 7; x++)
        for (int y = 2; y < 7; y++)
            model.Note(x, y, 0).water = true;
    model.AddColumn(Cells(4.5f), Cells(4.5f), 12, Levels(1), GROUND_TOP + 6, Look::CONCRETE);
    model.AddColumn(Cells(4.5f), Cells(4.5f), 4, GROUND_TOP, GROUND_TOP + 22, Look::CONCRETE);
    model.AddBall({Cells(4.5f), Cells(4.5f), GROUND_TOP + 24}, {14, 14, 4}, Look::KERB);
    AddTree(model, {8, 1}, true);
    AddTree(model, {1, 8}, true);
    AddTree(model, {8, 8}, false);
    AddStreetLamp(model, {8, 5}, 0, -1);
    AddHedge(model, 0, 6, Cells(3), 22);
}

void DesignCourt(BlockModel& model)
{
    AddGround(model, Look::PAVEMENT);
    const Material court = {{84, 62, 58}, Grain::Asphalt};
    model.AddCells(1, 1, 1, 8, 8, 1, court);
    // A line fills the upper level of the ground and ends flush with it, so it has to come after
    // the court.
    const auto line = [&](float x1, float y1, float x2, float y2) {
        model.AddBox({x1, y1, Levels(1)}, {x2, y2, GROUND_TOP}, Look::MARKING);
    };
    line(Cells(1) + 8, Cells(1) + 8, Cells(9) - 8, Cells(1) + 12);
    line(Cells(1) + 8, Cells(9) - 12, Cells(9) - 8, Cells(9) - 8);
    line(Cells(1) + 8, Cells(1) + 8, Cells(1) + 12, Cells(9) - 8);
    line(Cells(9) - 12, Cells(1) + 8, Cells(9) - 8, Cells(9) - 8);
    line(Cells(1) + 8, Cells(5) - 2, Cells(9) - 8, Cells(5) + 2);
    for (const float y : {Cells(1) + 14, Cells(9) - 20})
    {
        model.AddColumn(Cells(5), y, 3, GROUND_TOP, GROUND_TOP + 70, Look::METAL);
        model.AddBox(
            {Cells(5) - 18, y - 2, GROUND_TOP + 56}, {Cells(5) + 18, y + 2, GROUND_TOP + 80}, Look::KERB);
    }
    AddStreetLamp(model, {0, 0}, 1, 0);
    AddStreetLamp(model, {0, 9}, 1, 0);
}

void DesignParking(BlockModel& model, bool hasCars)
{
    AddGround(model, Look::ASPHALT);
    for (int i = 0; i < 4; i++)
    {
        const float y = Cells(1 + 2 * static_cast<float>(i));
        for (const int column : {0, 6})
        {
            const float x = Cells(column);
            model.AddBox({x + 6, y - 2, Levels(1)}, {x + 122, y + 2, GROUND_TOP}, Look::MARKING);
            // Both columns are even, so only i = 0 and i = 2 get cars: four in all, in rows 1 and
            // 5, the first row facing left and the other right.
            if (hasCars && (i + column) % 2 == 0)
                AddCar(model, {column, 1 + 2 * i}, i == 0 ? ROAD_LEFT : ROAD_RIGHT);
        }
    }
    AddStreetLamp(model, {5, 0}, 0, 1);
    AddStreetLamp(model, {5, 9}, 0, -1);
}

// What the brood has made of a yard.
void DesignNest(BlockModel& model)
{
    AddGround(model, Look::SOIL);
    const Material slime = {{52, 74, 48}, Grain::Flesh};
    // Three overlapping rectangles, six by six, four by eight and eight by four cells, make a
    // patch with its corners cut off.
    model.AddCells(2, 2, 1, 7, 7, 1, slime);
    model.AddCells(3, 1, 1, 6, 8, 1, slime);
    model.AddCells(1, 3, 1, 8, 6, 1, slime);
    model.AddBall({Cells(4.5f), Cells(4.5f), GROUND_TOP + 10}, {52, 52, 44}, Look::FLESH);
    model.AddBall({Cells(5.1f), Cells(5.3f), GROUND_TOP + 26}, {17, 17, 18}, Look::GLOW);
    model.AddBall({Cells(4.2f), Cells(5.7f), GROUND_TOP + 14}, {12, 12, 12}, Look::GLOW);
    // All six lie on the slime. The last argument is true for {2, 2} and {7, 7} only.
    for (const Cell cell : {Cell{2, 2}, {7, 2}, {2, 7}, {7, 7}, {5, 8}, {8, 5}})
        AddEggShell(model, cell, cell.x == cell.y);
    AddLight(model, 5, 5, GROUND + 5, 8, LIGHT_GREEN);
}

} // namespace

BlockModel DesignYard(YardShape shape, uint32_t seed, bool hasCars)
{
    BlockModel model;
    // Of these layouts only the park throws dice, and only the parking lot looks at hasCars.
    Dice dice(seed);
    switch (shape)
    {
    case YardShape::Park:
        DesignPark(model, dice);
        break;
    case YardShape::Pond:
        DesignPond(model);
        break;
    case YardShape::Court:
        DesignCourt(model);
        break;
    case YardShape::Parking:
        DesignParking(model, hasCars);
        break;
    default:
        DesignNest(model);
        break;
    }
    AddPoint(model, 9, 4, GROUND, POINT_BROOD);
    AddPoint(model, 9, 6, GROUND, POINT_COMPANION);
    return model;
}

BlockModel DesignGarden(uint32_t seed)
{
    BlockModel model;
    Dice dice(seed);
    AddGround(model, Look::GRASS);
    const float end = Cells(BlockModel::SIZE);
    // The four hedges overlap in the corners and leave no gap, so the garden is closed all round.
    AddHedge(model, 0, 0, end, 26);
    AddHedge(model, 0, end - 26, end, end);
    AddHedge(model, 0, 0, 26, end);
    AddHedge(model, end - 26, 0, end, end);
    // The trees start from the cells {2, 2}, {6, 2}, {2, 6} and {6, 6}, and the dice shift each of
    // them, so that they do not stand in a square.
    for (int i = 0; i < 4; i++)
        AddTree(model, {2 + 2 * (i % 2) * 2 + dice.Roll(2), 2 + i / 2 * 4 + dice.Roll(2)}, dice.Chance(0.5f));
    return model;
}
