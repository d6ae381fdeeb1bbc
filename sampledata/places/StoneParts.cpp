/*
 * Puts together the furniture of the stone city from boxes, columns and balls. The helpers turn a
 * cell, and often a level, into units and append to the caller's model; nothing is kept between
 * calls. Adding 16 leads from the corner of a cell to its middle. Big shapes come first and
 * details over them, because a later shape must show where two share a surface. Some helpers also
 * leave more than shapes: a light, a note in a cell or a plate.
 */
#include "places/StoneParts.h"

#include <cmath>

void AddBrazier(BlockModel& model, Cell cell, int level)
{
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    const float z = Levels(level);
    model.AddBox({x - 11, y - 11, z}, {x + 11, y + 11, z + 8}, Stone::WORN);
    model.AddBox({x - 7, y - 7, z + 8}, {x + 7, y + 7, z + 26}, Stone::PALE);
    // This band is exactly as wide as the shaft, so it shows just because it is added after it.
    model.AddBox({x - 7, y - 7, z + 14}, {x + 7, y + 7, z + 19}, Stone::STUCCO);
    model.AddColumn(x, y, 12, z + 26, z + 33, Stone::WORN);
    model.AddBall({x, y, z + 35}, {9, 9, 8}, Stone::FLAME);
    model.AddBall({x + 1, y + 1, z + 43}, {5, 5, 9}, {{255, 232, 150}, Grain::Plain, true}, Body::Loose);
    // The small mixed light sits a level above the larger red one: near the fire it looks yellow,
    // further out red.
    AddLight(model, cell.x, cell.y, level + 4, 5, LIGHT_RED | LIGHT_GREEN);
    AddLight(model, cell.x, cell.y, level + 3, 7, LIGHT_RED);
}

// The front is the side of larger y. The slab and its red panel both end at y + 14, and the
// carvings go to y + 15, so the portrait stands out by one unit.
void AddStela(BlockModel& model, Cell cell, int level)
{
    const float x = Cells(cell.x) + 4;
    const float y = Cells(cell.y) + 8;
    const float z = Levels(level);
    model.AddBox({x - 3, y - 4, z}, {x + 27, y + 18, z + 6}, Stone::WORN);
    model.AddBox({x, y, z + 6}, {x + 24, y + 14, z + 62}, Stone::PALE);
    model.AddBox({x + 3, y + 11, z + 12}, {x + 21, y + 14, z + 58}, Stone::STUCCO);
    // A face under a high headdress.
    model.AddBox({x + 7, y + 11, z + 30}, {x + 17, y + 15, z + 42}, Stone::CARVED);
    model.AddBox({x + 5, y + 11, z + 44}, {x + 19, y + 15, z + 48}, Stone::JADE);
    model.AddBox({x + 8, y + 11, z + 50}, {x + 16, y + 15, z + 56}, Stone::CARVED);
    model.AddBox({x + 6, y + 11, z + 15}, {x + 18, y + 15, z + 27}, Stone::CARVED);
    model.AddBox({x + 10, y + 12, z + 15}, {x + 14, y + 15, z + 24}, Stone::STUCCO);
    model.AddBox({x - 1, y - 1, z + 60}, {x + 25, y + 15, z + 64}, Stone::MOSS);
}

void AddUrn(BlockModel& model, Cell cell, int level)
{
    constexpr Material CLAY = {{176, 96, 58}, Grain::Plain};
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    const float z = Levels(level);
    model.AddBall({x, y, z + 10}, {11, 11, 11}, CLAY);
    model.AddColumn(x, y, 7, z + 17, z + 25, CLAY);
    // The dark column is narrower than the neck and one unit higher, 26 against 25, and so looks
    // like the opening. The ring below is wider than the belly, 11.5 against 11, or it would
    // vanish in it.
    model.AddColumn(x, y, 5, z + 22, z + 26, Stone::SHADOW);
    model.AddColumn(x, y, 11.5f, z + 8, z + 12, Stone::CARVED);
    // The shapes alone hold nothing; this mark makes the cell a cache, on the same level as the
    // urn.
    model.Note(cell.x, cell.y, level).type = CELL_CACHE;
}

// Foot and head take 6 and 7 units, and the shaft fills what is between. So the height must come
// to more than 13 units. The head ends exactly at a level, ready to carry cells.
void AddPillar(BlockModel& model, Cell cell, int height, const Material& stone)
{
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    model.AddBox({x - 14, y - 14, GROUND_TOP}, {x + 14, y + 14, GROUND_TOP + 6}, Stone::WORN);
    model.AddColumn(x, y, 11, GROUND_TOP + 6, Levels(GROUND + height) - 7, stone);
    model.AddBox({x - 14, y - 14, Levels(GROUND + height) - 7}, {x + 14, y + 14, Levels(GROUND + height)},
        Stone::WORN);
}

void AddPalm(BlockModel& model, Cell cell, float height, float foot)
{
    constexpr Material FROND = {{86, 130, 58}, Grain::Leaves};
    constexpr Material DARK_FROND = {{58, 98, 48}, Grain::Leaves};
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    const float top = foot + height;
    model.AddColumn(x, y, 5, foot, foot + height / 3, Look::BARK);
    model.AddColumn(x, y, 3.5f, foot, top, Look::BARK);
    for (const Spot& way : {Spot{1, 0}, {0, 1}, {-1, 0}, {0, -1}})
    {
        // A leaf is long along its own direction: for (1, 0) this gives 15 by 5, for (0, 1) the
        // reverse. The dark outer ball sits 8 lower, so the leaf droops.
        const float long1 = 5 + 10 * std::abs(way.x);
        const float long2 = 5 + 10 * std::abs(way.y);
        model.AddBall(
            {x + way.x * 24, y + way.y * 24, top - 8}, {long1 - 1, long2 - 1, 5}, DARK_FROND, Body::Loose);
        model.AddBall({x + way.x * 12, y + way.y * 12, top}, {long1, long2, 4}, FROND, Body::Loose);
    }
    for (const Spot& way : {Spot{1, 1}, {-1, 1}, {1, -1}})
        for (const float out : {8.0f, 15.0f})
            model.AddBall(
                {x + way.x * out, y + way.y * out, top + 3 - out / 3}, {7, 7, 3}, FROND, Body::Loose);
    model.AddBall({x, y, top - 2}, {6, 6, 6}, {{150, 112, 60}, Grain::Plain}, Body::Loose);
}

void AddFern(BlockModel& model, Cell cell)
{
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    for (const Spot& leaf : {Spot{-7, 3}, {7, -4}, {3, 8}})
        model.AddBall(
            {x + leaf.x, y + leaf.y, GROUND_TOP + 4}, {8, 8, 8}, {{78, 126, 58}, Grain::Leaves}, Body::Loose);
}

// The cell is the one with the smallest x and y of the four; the middle of the head lies on the
// corner they share.
void AddStoneHead(BlockModel& model, Cell cell)
{
    constexpr Material STONE = {{138, 132, 114}, Grain::Concrete};
    const float x = Cells(cell.x + 1);
    const float y = Cells(cell.y + 1);
    const float z = GROUND_TOP;
    const Material helmet = {Mix(STONE.colour, {90, 84, 72}, 0.4f), Grain::Slabs};
    model.AddBall({x, y, z + 24}, {29, 29, 40}, STONE);
    model.AddColumn(x, y, 30, z + 40, z + 52, helmet);
    model.AddBall({x, y, z + 52}, {30, 30, 17}, helmet);
    // It looks at the player.
    for (const Spot& eye : {Spot{26, 6}, {6, 26}})
    {
        model.AddBox({x + eye.x - 9, y + eye.y - 9, z + 29}, {x + eye.x + 3, y + eye.y + 3, z + 35}, STONE);
        // The eye reaches half a unit further out than the block behind it and stops 2 units
        // lower, which leaves a brow above.
        model.AddBox({x + eye.x - 6, y + eye.y - 6, z + 29}, {x + eye.x + 3.5f, y + eye.y + 3.5f, z + 33},
            Stone::SHADOW);
    }
    model.AddBox({x + 12, y + 12, z + 17}, {x + 25, y + 25, z + 33}, STONE);
    model.AddBox({x + 8, y + 8, z + 7}, {x + 24, y + 24, z + 13}, {Mix(STONE.colour, {70, 60, 50}, 0.3f)});
}

void CarveWall(BlockModel& model, RoadSide side, const Material& ground)
{
    const SlotEdge edge{model, side};
    const float from = Cells(1);
    const float to = Cells(9);
    edge.Add(from, to, 0, 7, 20, 32, Stone::WORN);
    // The wall is cut back from 32 to 28 before the painted ground fills it up to 28. The figures
    // then reach 31, so they stand out from the ground but not from the wall. Cutting later would
    // take them away.
    edge.Cut(from, to, 44, 78, 28, 32);
    edge.Add(from, to, 44, 78, 18, 28, ground);
    edge.Add(from, to, 44, 48, 18, 32, Stone::CARVED);
    edge.Add(from, to, 74, 78, 18, 32, Stone::CARVED);
    for (int i = 1; i <= 8; i++)
    {
        // Steps that turn into a hook.
        const float at = Cells(i);
        // One figure uses 3 to 30 of the 32 units of its cell, so neighbours do not touch.
        edge.Add(at + 3, at + 8, 52, 70, 18, 31, Stone::CARVED);
        edge.Add(at + 8, at + 22, 65, 70, 18, 31, Stone::CARVED);
        edge.Add(at + 17, at + 22, 56, 65, 18, 31, Stone::CARVED);
        edge.Add(at + 25, at + 30, 48, 62, 18, 31, Stone::CARVED);
    }
}

// The level is the one to stand on, so the plate itself belongs to the level below. All three
// squares end at the same height and must go from large to small, or the outer one would cover the
// others.
void AddStonePlate(BlockModel& model, Cell cell, int level, int tile, int link)
{
    const float x = Cells(cell.x);
    const float y = Cells(cell.y);
    const float top = Levels(level);
    model.AddBox({x + 2, y + 2, top - 12}, {x + 30, y + 30, top}, Stone::STUCCO);
    model.AddBox({x + 6, y + 6, top - 12}, {x + 26, y + 26, top}, Stone::CARVED);
    model.AddBox({x + 11, y + 11, top - 12}, {x + 21, y + 21, top}, Stone::JADE);
    AddPlate(model, cell.x, cell.y, level - 1, tile, link);
}
