/*
 * Builds houses out of boxes that are added to a BlockModel and cut out of it again, and writes
 * into the notes of its cells where there is light, a stair or a ladder. Face and SlotEdge turn a
 * place along a wall and a depth into x and y, so that one piece of code serves several sides. A
 * cell is 32 units wide and a level 16 high. Order matters, for a cut takes away what was added
 * before it: walls come before their windows and doors, slabs before stairs, and the parapet
 * before the things on the roof.
 */
#include "HouseParts.h"

// Outer must not be greater than inner, or the box is turned inside out. With outer 0 and inner 8
// the box covers 0 to 8 at a back side and END - 8 to END at a front one. Face takes its depths
// the other way round, the deep one first.
Shape SlotEdge::Place(float from, float to, float low, float high, float outer, float inner) const
{
    constexpr float END = Cells(BlockModel::SIZE);
    const float near = IsBack() ? outer : END - inner;
    const float far = IsBack() ? inner : END - outer;
    const bool alongX = side == ROAD_UP || side == ROAD_DOWN;
    Shape shape;
    // The colons are needed because in here the bare name means this method and not the type.
    // Heights count from the top of the ground.
    shape.low = alongX ? ::Place{from, near, GROUND_TOP + low} : ::Place{near, from, GROUND_TOP + low};
    shape.high = alongX ? ::Place{to, far, GROUND_TOP + high} : ::Place{far, to, GROUND_TOP + high};
    return shape;
}

void SlotEdge::Add(
    float from, float to, float low, float high, float outer, float inner, const Material& material) const
{
    const Shape place = Place(from, to, low, high, outer, inner);
    model.AddBox(place.low, place.high, material);
}

// Goes through the same Place as Add, so the same six numbers hit the same box.
void SlotEdge::Cut(float from, float to, float low, float high, float outer, float inner) const
{
    const Shape place = Place(from, to, low, high, outer, inner);
    model.CutBox(place.low, place.high);
}

CellNote& SlotEdge::Note(int along) const
{
    const int line = IsBack() ? 0 : BlockModel::SIZE - 1;
    const bool alongX = side == ROAD_UP || side == ROAD_DOWN;
    return alongX ? model.Note(along, line, GROUND) : model.Note(line, along, GROUND);
}

// The frame is added as a full plate, the opening is cut through it, and then glass and bars are
// set into the hole. In another order the cut would take the pane with it. A window of one cell is
// 20 units wide, one of two cells 52.
void AddWindow(const Face& face, int cell, int cells, int base, const Style& style, bool lit, bool tall)
{
    const float from = Cells(cell) + 6;
    const float to = Cells(cell + cells) - 6;
    const float low = Levels(base) + (tall ? 8 : 24);
    const float high = Levels(base) + 68;
    // AddWalls leaves the wall's surface at depth 3, so a frame that reaches up to depth 1 stands
    // out by two units.
    face.Add(from - 3, to + 3, low - 3, high + 3, 8, 1, style.trim);
    face.Cut(from, to, low, high, 8, 0);
    face.Add(from, to, low, high, 12, 7, lit ? Look::LIT_GLASS : Look::GLASS);
    // One bar less than there are half cells: a single window has one in its middle, a double one
    // three. From 70 to 122 they stand at 83, 96 and 109.
    for (int i = 1; i < 2 * cells; i++)
    {
        const float bar = from + (to - from) * static_cast<float>(i) / static_cast<float>(2 * cells);
        face.Add(bar - 1, bar + 1, low, high, 8, 4, style.trim);
    }
    face.Add(from - 4, to + 4, low - 5, low - 2, 8, 0, style.trim);
    if (lit)
        for (int i = 0; i < cells; i++)
            for (int z = base + (tall ? 0 : 1); z <= base + 4; z++)
            {
                CellNote& note = face.Note(cell + i, z);
                note.type = LIGHT_POINT;
                note.light = 13 | LIGHT_GLOWS | LIGHT_RED | LIGHT_GREEN;
            }
}

void AddDoor(const Face& face, int cell, int base, const Style& style, bool hasLamp)
{
    const float from = Cells(cell);
    const float to = from + 64;
    const float low = Levels(base);
    face.Add(from - 6, to + 6, low, low + 70, 32, 0, style.trim);
    // One unit deeper than the frame and one further out, so that no thin skin is left on either
    // side. What remains of the frame is six units beside the opening and above it.
    face.Cut(from, to, low, low + 64, 33, -1);
    if (!hasLamp)
        return;
    face.Add(from + 26, to - 26, low + 70, low + 76, 6, 0, Look::LAMP);
    // The lamp hangs from 70 to 76, which is within the fifth level, base + 4. It sits between the
    // door's two cells, and the first of them carries the light.
    CellNote& lamp = face.Note(cell, base + 4);
    lamp.type = LIGHT_POINT;
    lamp.light = 3 | LIGHT_RED | LIGHT_GREEN;
}

// A solid block is hollowed out, which leaves walls one cell thick. They end below the storey's
// last level, where the slab goes. Less than three cells in either direction leave no room inside.
void AddWalls(BlockModel& model, const Rectangle& house, int base, const Material& wall)
{
    constexpr float INSET = 3; // walls stand back behind trims and frames
    // Just the sides towards +x and +y stand back, for those are the ones that get a Face.
    model.AddBox({Cells(house.x1), Cells(house.y1), Levels(base)},
        {Cells(house.x2 + 1) - INSET, Cells(house.y2 + 1) - INSET, Levels(base + STOREY - 1)}, wall);
    model.CutCells(house.x1 + 1, house.y1 + 1, base, house.x2 - 1, house.y2 - 1, base + STOREY - 2);
}

// The top lies inside the band, eight units from its edges and one above its underside. It fills a
// place that the band has already taken, so it has to come second.
void AddSlab(BlockModel& model, const Rectangle& house, int level, const Material& top, const Material& band)
{
    model.AddCells(house.x1, house.y1, level, house.x2, house.y2, level, band);
    model.AddBox({Cells(house.x1) + 8, Cells(house.y1) + 8, Levels(level) + 1},
        {Cells(house.x2 + 1) - 8, Cells(house.y2 + 1) - 8, Levels(level + 1)}, top);
}

// bottom is the edge where the climb begins, not a cell: with bottom 10 and three cells the steps
// stand in cells 9, 8 and 7.
void AddStairs(
    BlockModel& model, int x, int bottom, int base, const Material& material, int cells, bool towardsX)
{
    const auto turned = [towardsX](float across, float along, float z) {
        return towardsX ? Place{along, across, z} : Place{across, along, z};
    };
    const auto cell = [&](int n) { return towardsX ? Cell{bottom - 1 - n, x} : Cell{x, bottom - 1 - n}; };
    // Cut first, or the steps would go with the slab. Three cells open six levels, just as high as
    // the last step reaches.
    model.CutBox(turned(Cells(x), Cells(bottom - cells), Levels(base)),
        turned(Cells(x + 1), Cells(bottom), Levels(base + 2 * cells)));
    const int type = towardsX ? CELL_STAIRS_MINUS_X : CELL_STAIRS_MINUS_Y;
    for (int n = 0; n < cells; n++)
    {
        for (int step = 0; step < 4; step++)
        {
            const float near = Cells(bottom - n) - static_cast<float>(step) * 8;
            // Every step is solid down to the base. In the first cell they are 8, 16, 24 and 32
            // high, and the next cell goes on with 40.
            model.AddBox(turned(Cells(x), near - 8, Levels(base)),
                turned(Cells(x + 1), near, Levels(base + 2 * n) + static_cast<float>(step + 1) * 8),
                material);
        }
        model.Note(cell(n).x, cell(n).y, base + 2 * n).type = type;
        // Relies on the type for the upper level coming right after the one for the lower, in both
        // directions.
        model.Note(cell(n).x, cell(n).y, base + 2 * n + 1).type = type + 1;
    }
}

void AddParapet(
    BlockModel& model, const Rectangle& house, int level, const Material& material, const Material& rim)
{
    const float left = Cells(house.x1);
    const float top = Cells(house.y1);
    const float right = Cells(house.x2 + 1);
    const float bottom = Cells(house.y2 + 1);
    const float low = Levels(level);
    model.AddBox({left, top, low}, {right, bottom, low + 10}, material);
    model.AddBox({left, top, low + 10}, {right, bottom, low + 14}, rim);
    // Makes a ring nine units wide out of two full plates, and goes one unit above the rim so that
    // nothing of it stays. Whatever stood on the roof inside the ring is cut as well.
    model.CutBox({left + 9, top + 9, low}, {right - 9, bottom - 9, low + 15});
}

void AddLadder(BlockModel& model, int x, int y, int foot, int roof)
{
    const float wall = Cells(x + 1);
    const float side = Cells(y);
    const float low = Levels(foot);
    const float high = Levels(roof);
    // A niche for the ladder, eight units deep. It ends at the roof, while the rails go on for
    // another 12 units to hold on to.
    model.CutBox({wall - 8, side + 5, low}, {wall, side + 27, high});
    for (float z = low + 5; z < high; z += 8)
        model.AddBox({wall - 5, side + 7, z}, {wall - 3, side + 25, z + 2}, Look::KERB);
    for (const float rail : {6.0f, 23.0f})
        model.AddBox({wall - 6, side + rail, low}, {wall - 2, side + rail + 3, high + 12}, Look::KERB);
    // With foot 4 and roof 10 the ladder is in levels 4 to 8, the exit in 9, and level 10 is
    // marked empty.
    for (int z = foot; z < roof - 1; z++)
        model.Note(x, y, z).type = CELL_LADDER;
    model.Note(x, y, roof - 1).type = CELL_LADDER_EXIT;
    model.Note(x, y, roof).type = CELL_EMPTY;
}

// Everything is measured from the inner sides of the walls. Coolers and skylight need five cells
// between the walls along x, coolers and tank four along y, or they run into each other. The dice
// are shared with the caller, so one throw more or less in here changes whatever is thrown
// afterwards.
void AddRoofThings(BlockModel& model, const Rectangle& house, int level, Dice& dice)
{
    const float z = Levels(level);
    const float right = Cells(house.x2);
    const float bottom = Cells(house.y2);
    const float left = Cells(house.x1 + 1);
    const float top = Cells(house.y1 + 1);
    const auto airCooler = [&](float x, float y)
    {
        model.AddBox({x, y, z + 3}, {x + 28, y + 28, z + 26}, Look::CONCRETE);
        model.AddColumn(x + 14, y + 14, 10, z + 20, z + 27, Look::DARK_METAL);
        model.AddBox({x + 2, y + 2, z}, {x + 26, y + 26, z + 3}, Look::DARK_METAL);
    };
    airCooler(right - 30, top + 2);
    if (dice.Chance(0.6f))
        airCooler(right - 30, top + 34);
    if (dice.Chance(0.5f))
    {
        // A water tank on legs.
        const float x = right - 30;
        const float y = bottom - 30;
        for (const Spot& leg : {Spot{-18, -18}, {14, -18}, {-18, 14}, {14, 14}})
            model.AddBox({x + leg.x, y + leg.y, z}, {x + leg.x + 4, y + leg.y + 4, z + 22}, Look::DARK_METAL);
        // Begins two units below the tops of the legs, so that no gap shows between them.
        model.AddColumn(x, y, 25, z + 20, z + 62, {{104, 82, 66}, Grain::Planks});
        model.AddColumn(x, y, 26, z + 60, z + 64, Look::METAL);
        model.AddColumn(x, y, 14, z + 64, z + 69, Look::METAL);
    }
    else
    {
        model.AddColumn(right - 16, bottom - 14, 1.5f, z, z + 78, Look::METAL);
        model.AddBox(
            {right - 30, bottom - 15, z + 62}, {right - 2, bottom - 13, z + 64}, Look::METAL, Body::Loose);
        model.AddBox(
            {right - 26, bottom - 15, z + 70}, {right - 6, bottom - 13, z + 72}, Look::METAL, Body::Loose);
        model.AddBall(
            {right - 16, bottom - 14, z + 79}, {3, 3, 3}, {{236, 72, 56}, Grain::Plain, true}, Body::Loose);
    }
    if (dice.Chance(0.5f))
    {
        model.AddBox({left + 66, top + 4, z}, {left + 108, top + 30, z + 9}, Look::DARK_METAL);
        model.AddBox({left + 69, top + 7, z + 4}, {left + 105, top + 27, z + 10},
            dice.Chance(0.5f) ? Look::LIT_GLASS : Look::GLASS);
    }
}

// Tall windows stand in every cell and plain ones in every other, while wide ones follow each
// other directly. A window is left out if it would touch one of the door's two cells: from 1 to 6
// with a door at 3, plain windows stay at 1 and 5. The dice are thrown just for windows that are
// built. The default door at -9 is too far away to stop one.
void AddWindows(
    const Face& face, int first, int last, int base, const Style& style, float lit, Dice& dice, int doorCell)
{
    const int cells = style.front == Front::WideWindows ? 2 : 1;
    for (int cell = first; cell + cells - 1 <= last; cell += style.front == Front::TallWindows ? 1 : 2)
        if (cell + cells - 1 < doorCell || cell > doorCell + 1)
            AddWindow(face, cell, cells, base, style, dice.Chance(lit), style.front == Front::TallWindows);
}

// The board is 20 units high and covers the slab's band, from six below it to four above its lower
// edge plus ten.
void AddSign(const Face& face, int first, int last, int base, const Colour& colour)
{
    const float low = Levels(base + STOREY - 1) - 6;
    const float from = Cells(first) + 4;
    const float to = Cells(last + 1) - 4;
    face.Add(from, to, low, low + 20, 6, 0, Look::DARK_METAL);
    // Letters that nobody has to read.
    int stroke = 0;
    // From cell 2 to cell 4 the board runs from 68 to 156, and six letters fit, the first at 74
    // and the last at 139.
    for (float at = from + 6; at + 9 < to - 4; at += 13, stroke++)
    {
        face.Add(at, at + 9, low + 4, low + 16, 4, -0.5f, {colour, Grain::Plain, true});
        // The cut is open to the right at odd strokes and open below at every third, so the
        // pattern repeats after six.
        face.Cut(at + 3, at + (stroke % 2 == 0 ? 6 : 10), low + (stroke % 3 == 0 ? 3 : 8), low + 12, 3, -1);
    }
}
