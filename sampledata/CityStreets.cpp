#include "CityDesigns.h"

#include <algorithm>

namespace
{

constexpr int FIRST_LANE = 2; // cells 2 to 7 are road, the others pavement
constexpr int LAST_LANE = 7;

void Mark(BlockModel& model, float x1, float y1, float x2, float y2, const Material& material = Look::MARKING)
{
    model.AddBox({x1, y1, ROAD_TOP - 12}, {x2, y2, ROAD_TOP}, material);
}

void PaveRoad(BlockModel& model, int sides)
{
    AddGround(model, Look::PAVEMENT);
    const float low = Cells(FIRST_LANE);
    const float high = Cells(LAST_LANE + 1);
    const float end = Cells(BlockModel::SIZE);
    struct Arm
    {
        RoadSide side;
        float x1, y1, x2, y2;
    };
    const Arm arms[] = {{ROAD_LEFT, 0, low, high, high}, {ROAD_RIGHT, low, low, end, high},
        {ROAD_UP, low, 0, high, high}, {ROAD_DOWN, low, low, high, end}};
    // The kerb first, a little wider than the road.
    for (const float rim : {4.0f, 0.0f})
        for (const Arm& arm : arms)
            if ((sides & arm.side) != 0)
            {
                const auto widen = [&](float value, float by) { return std::clamp(value + by, 0.0f, end); };
                const Place from = {widen(arm.x1, -rim), widen(arm.y1, -rim), Levels(1)};
                const Place to = {widen(arm.x2, rim), widen(arm.y2, rim), GROUND_TOP};
                if (rim > 0)
                    model.AddBox(from, to, Look::KERB);
                else
                {
                    model.CutBox({from.x, from.y, ROAD_TOP}, {to.x, to.y, to.z + 1});
                    model.AddBox(from, {to.x, to.y, ROAD_TOP}, Look::ASPHALT);
                }
            }
}

constexpr int MAIN_SIDES[] = {ROAD_LEFT, ROAD_RIGHT, ROAD_UP, ROAD_DOWN};

int CountWays(int sides)
{
    return static_cast<int>(std::ranges::count_if(MAIN_SIDES, [sides](int side) { return sides & side; }));
}

void MarkLanes(BlockModel& model, int sides)
{
    const float middle = Cells(5);
    const float end = Cells(BlockModel::SIZE);
    const bool isCrossing = CountWays(sides) > 2;
    const auto dash = [&](bool alongX, float from)
    {
        if (alongX)
            Mark(model, from, middle - 2, from + 32, middle + 2);
        else
            Mark(model, middle - 2, from, middle + 2, from + 32);
    };
    for (const int side : MAIN_SIDES)
    {
        if ((sides & side) == 0)
            continue;
        const bool alongX = (side & ROAD_X) != 0;
        const bool isFar = side == ROAD_RIGHT || side == ROAD_DOWN;
        if (!isCrossing)
        {
            for (const float from : {16.0f, 80.0f})
                dash(alongX, isFar ? end - from - 32 : from);
            continue;
        }
        // Zebra stripes where the pavements go on.
        const float near = isFar ? end - 52 : 12;
        for (int i = 0; i < 6; i++)
        {
            const float from = Cells(FIRST_LANE + i) + 8;
            if (alongX)
                Mark(model, near, from, near + 40, from + 16);
            else
                Mark(model, from, near, from + 16, near + 40);
        }
    }
    if (sides == ROAD_X || sides == ROAD_Y)
        dash(sides == ROAD_X, middle - 16);
}

} // namespace

BlockModel DesignEntry(int sides)
{
    BlockModel model;
    const bool alongX = (sides & ROAD_X) != 0;
    PaveRoad(model, alongX ? ROAD_X : ROAD_Y);
    MarkLanes(model, alongX ? ROAD_X : ROAD_Y);
    AddEntry(model, sides, GROUND);
    return model;
}

BlockModel DesignRoad(int sides, StreetScene scene, uint32_t seed)
{
    BlockModel model;
    Dice dice(seed);
    PaveRoad(model, sides);
    MarkLanes(model, sides);
    if (sides != ROAD_X && sides != ROAD_Y)
    {
        AddStreetLamp(model, {1, 1}, 1, 0);
        AddStreetLamp(model, {8, 8}, -1, 0);
        AddBin(model, {9, 9});
        AddPoint(model, 5, 7, GROUND, POINT_COMPANION);
        AddPoint(model, 5, 4, GROUND, POINT_BROOD);
        return model;
    }
    // Scenes are laid out for a road along y.
    const bool alongX = sides == ROAD_X;
    const auto at = [alongX](int x, int y) { return alongX ? Cell{y, x} : Cell{x, y}; };
    const auto point = [&](int x, int y, int kind)
    {
        const Cell cell = at(x, y);
        AddPoint(model, cell.x, cell.y, GROUND, kind);
    };
    if (scene == StreetScene::Patrol)
    {
        const Cell cell = at(3, 2);
        AddObject(model, cell.x, cell.y, GROUND, OBJECT_CAR);
        return model;
    }
    AddStreetLamp(model, at(1, 2), alongX ? 0 : 1, alongX ? 1 : 0);
    AddStreetLamp(model, at(8, 7), alongX ? 0 : -1, alongX ? -1 : 0);
    point(5, 8, POINT_CIVILIAN);
    point(1, 8, POINT_BROOD);
    switch (scene)
    {
    case StreetScene::Trees:
        AddPlanter(model, at(0, 5));
        AddPlanter(model, at(9, 3));
        AddBin(model, at(9, 9));
        break;
    case StreetScene::Cars:
        AddCar(model, at(2, 4), alongX, dice);
        AddCar(model, at(6, 0), alongX, dice);
        break;
    case StreetScene::Works:
        AddRoadWorks(model, at(3, 3));
        break;
    case StreetScene::Market:
        if (alongX)
            AddBench(model, {4, 0});
        else
            AddStall(model, {0, 4}, dice);
        AddPlanter(model, at(9, 2));
        break;
    case StreetScene::Brood:
        for (const Cell cell : {Cell{3, 4}, {5, 3}, {6, 6}, {4, 6}, {2, 7}})
            AddEgg(model, cell, cell.x > 4);
        AddLight(model, 5, 5, GROUND + 3, 6, LIGHT_GREEN);
        break;
    default:
        AddBin(model, at(9, 9));
        break;
    }
    return model;
}

BlockModel DesignCanal(uint32_t seed)
{
    BlockModel model;
    Dice dice(seed);
    AddGround(model, Look::COBBLES);
    const float end = Cells(BlockModel::SIZE);
    model.AddBox({0, Cells(2) - 10, Levels(1)}, {end, Cells(8) + 10, GROUND_TOP}, Look::KERB);
    model.CutBox({0, Cells(2), Levels(1)}, {end, Cells(8), GROUND_TOP});
    model.AddCells(0, 2, 0, 9, 7, 0, Look::WATER);
    for (int x = 0; x < BlockModel::SIZE; x++)
        for (int y = 2; y < 8; y++)
            model.Note(x, y, 0).water = true;
    // A railing along both banks.
    for (const float y : {Cells(2) - 7, Cells(8) + 4})
    {
        for (int x = 0; x < BlockModel::SIZE; x += 2)
            model.AddBox(
                {Cells(x) + 14, y, GROUND_TOP}, {Cells(x) + 18, y + 3, GROUND_TOP + 22}, Look::DARK_METAL);
        model.AddBox({0, y, GROUND_TOP + 19}, {end, y + 3, GROUND_TOP + 22}, Look::METAL);
        model.AddBox({0, y + 1, GROUND_TOP + 10}, {end, y + 2, GROUND_TOP + 12}, Look::METAL);
    }
    if (dice.Chance(0.5f))
    {
        const float x = dice.Between(40, 150);
        model.AddBox({x, Cells(5), Levels(1) - 2}, {x + 120, Cells(5) + 44, Levels(1) + 12}, Look::WOOD);
        model.CutBox({x + 8, Cells(5) + 6, Levels(1) + 3}, {x + 112, Cells(5) + 38, Levels(1) + 13});
        model.AddBox(
            {x + 40, Cells(5) + 4, Levels(1) + 6}, {x + 52, Cells(5) + 40, Levels(1) + 9}, Look::FLOOR);
    }
    AddStreetLamp(model, {4, 0}, 0, 1);
    AddTree(model, {8, 0}, false);
    AddPoint(model, 6, 0, GROUND, POINT_BEAST);
    AddPoint(model, 6, 9, GROUND, POINT_BROOD);
    return model;
}

BlockModel DesignBridge()
{
    BlockModel model;
    PaveRoad(model, ROAD_Y);
    MarkLanes(model, ROAD_Y);
    const float end = Cells(BlockModel::SIZE);
    // Balustrades where the water passes below.
    for (const float x : {1.0f, end - 9})
    {
        model.AddBox({x, Cells(2) - 10, GROUND_TOP}, {x + 8, Cells(8) + 10, GROUND_TOP + 16}, Look::CONCRETE);
        for (const float y : {Cells(2) - 12, Cells(5) - 6, Cells(8)})
            model.AddBox({x, y, GROUND_TOP}, {x + 8, y + 12, GROUND_TOP + 24}, Look::KERB);
    }
    AddStreetLamp(model, {1, 0}, 1, 0);
    AddStreetLamp(model, {8, 9}, -1, 0);
    return model;
}
