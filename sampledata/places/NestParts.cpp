/*
 * Makes the single things that grow in a nest and the barrier that shuts one of its openings. Each
 * function adds its shapes to the caller's model in the materials of the style, and most also
 * leave a note, an object or a plate so that the thing counts in play. The shapes stand around the
 * middle of a cell, 16 units from its corner.
 */
#include "places/NestParts.h"

void AddCocoon(BlockModel& model, Cell cell, const NestStyle& style)
{
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    model.AddColumn(x, y, 14, GROUND_TOP, GROUND_TOP + 5, style.bone);
    model.AddBall({x, y, GROUND_TOP + 12}, {12, 12, 17}, style.flesh);
    // Its near corner is farther from the middle than the radius of 12, so the glow breaks through
    // the skin on that side.
    model.AddBox({x + 4, y + 4, GROUND_TOP + 8}, {x + 11, y + 11, GROUND_TOP + 18}, style.glow);
    model.Note(cell.x, cell.y, GROUND).type = CELL_CACHE;
}

// The code is both the object that is placed and the choice of shape: a sac gets a tall ball on
// top, any other code only the low mound.
void AddGrowth(BlockModel& model, Cell cell, int code)
{
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    constexpr Material SKIN = {{134, 80, 72}, Grain::Flesh};
    AddObject(model, cell.x, cell.y, GROUND + 1, code);
    model.AddBall({x, y, GROUND_TOP}, {12, 12, 7}, SKIN);
    if (code == FIXTURE_SAC)
        model.AddBall({x, y, GROUND_TOP + 16}, {9, 9, 16}, SKIN);
}

// The height is in levels above the ground. It is split into four equal pieces with radii of 11,
// 8, 5 and 2, so a tall spike is no thicker than a short one.
void AddSpike(BlockModel& model, Cell cell, int height, const NestStyle& style)
{
    const float x = Cells(cell.x) + 16;
    const float y = Cells(cell.y) + 16;
    const float top = Levels(height);
    model.AddBall({x, y, GROUND_TOP}, {15, 15, 12}, style.flesh);
    for (int i = 0; i < 4; i++)
    {
        const auto part = static_cast<float>(i);
        model.AddColumn(
            x, y, 11 - 3 * part, GROUND_TOP + top * part / 4, GROUND_TOP + top * (part + 1) / 4, style.bone);
    }
}

void AddNestPlate(BlockModel& model, Cell cell, const NestStyle& style, int number)
{
    constexpr int TILE = 316;
    const float x = Cells(cell.x);
    const float y = Cells(cell.y);
    model.AddBox({x, y, Levels(1)}, {x + 32, y + 32, GROUND_TOP}, style.bone);
    model.AddBox({x + 4, y + 4, Levels(1)}, {x + 28, y + 28, GROUND_TOP}, style.flesh);
    model.AddColumn(x + 16, y + 16, 8, Levels(1), GROUND_TOP, style.glow);
    AddPlate(model, cell.x, cell.y, GROUND - 1, TILE, number);
}

// Expects a door or a field: whatever is not a door is marked as a field, so the caller has to
// sort out None. The opening is cells 3 to 6 of the side.
void AddBarrier(BlockModel& model, RoadSide side, const NestStyle& style, Barrier barrier, int number)
{
    constexpr int OBJECT_FIELD = 2;
    constexpr float HEIGHT = 80;
    const SlotEdge edge{model, side};
    const bool alongX = side == ROAD_UP || side == ROAD_DOWN;
    // The middle of the outermost row of cells, at whichever end this side lies.
    const float line = edge.IsBack() ? 16 : Cells(BlockModel::SIZE) - 16;
    // Both walls take in a leaf.
    for (const int i : {1, 2, 7, 8})
    {
        const Cell cell = alongX ? Cell{i, 0} : Cell{0, i};
        const float x = alongX ? Cells(cell.x) + 16 : line;
        const float y = alongX ? line : Cells(cell.y) + 16;
        model.AddBox({x - 16, y - 16, 0}, {x + 16, y + 16, GROUND_TOP + HEIGHT - 10}, style.ground.wall);
        model.AddColumn(x, y, 21, GROUND_TOP, GROUND_TOP + HEIGHT - 8, style.ground.wall, Body::Loose);
        model.AddBall({x, y, GROUND_TOP + HEIGHT - 8}, {21, 21, 12}, style.ground.top, Body::Loose);
    }
    // Both posts reach 3 units into the opening and 7 into the wall.
    for (const float post : {Cells(3) - 7, Cells(7) - 3})
        edge.Add(post, post + 10, 0, HEIGHT + 6, 2, 30, style.flesh);
    if (barrier == Barrier::Door)
        edge.Add(Cells(3), Cells(7), 66, HEIGHT, 6, 26, style.flesh);
    edge.Add(Cells(3), Cells(7), -16, 0, 8, 24, style.glow);
    for (int i = 3; i <= 6; i++)
    {
        CellNote& note = edge.Note(i);
        note.object = true;
        note.kind = barrier == Barrier::Door ? OBJECT_DOOR : OBJECT_FIELD;
        // All four cells get the same link, which has to fit into a byte; 256 would become 0.
        note.link = static_cast<uint8_t>(number);
    }
}
