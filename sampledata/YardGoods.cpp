/*
 * Builds cover and clutter for yards out of boxes and columns, placed from the corner of a cell
 * that is 32 units wide. The functions keep nothing between calls and only add to the model they
 * are given.
 */
#include "YardGoods.h"

static constexpr Material SANDBAGS = {{146, 128, 94}, Grain::Cobbles};
static constexpr Material TYRES = {{40, 42, 46}, Grain::Tiles};

void AddSandbags(BlockModel& model, Cell cell, bool alongX)
{
    for (int row = 0; row < 3; row++)
    {
        // Each row is 8 high and drawn in at its ends, so the lengths are 96, 88 and 80, and the
        // widths 22, 18 and 14.
        const float inset = static_cast<float>(row) * 4;
        const float z = GROUND_TOP + static_cast<float>(row) * 8;
        const float x = Cells(cell.x);
        const float y = Cells(cell.y);
        if (alongX)
            model.AddBox(
                {x + inset, y + 5 + inset / 2, z}, {x + 96 - inset, y + 27 - inset / 2, z + 8}, SANDBAGS);
        else
            model.AddBox(
                {x + 5 + inset / 2, y + inset, z}, {x + 27 - inset / 2, y + 96 - inset, z + 8}, SANDBAGS);
    }
}

void AddTyres(BlockModel& model, Cell cell, int count)
{
    for (int i = 0; i < count; i++)
    {
        const float z = GROUND_TOP + static_cast<float>(i) * 8;
        // Every second tyre is pushed aside by 2, so that the pile looks uneven.
        const float shift = i % 2 == 0 ? 0.0f : 2.0f;
        model.AddColumn(Cells(cell.x) + 16 + shift, Cells(cell.y) + 16, 13, z, z + 7, TYRES);
        model.AddColumn(Cells(cell.x) + 16 + shift, Cells(cell.y) + 16, 6, z + 5, z + 8, Look::DARK_METAL);
    }
}

void AddDrums(BlockModel& model, Cell cell)
{
    static constexpr Colour PAINTS[] = {{72, 106, 122}, {176, 96, 48}, {84, 108, 70}};
    // The centres are a little over 14 apart, twice the 7 of a drum, so the drums do not cut into
    // each other, and they stay within one cell.
    const Spot places[] = {{9, 9}, {23, 11}, {14, 23}};
    for (int i = 0; i < 3; i++)
        model.AddColumn(Cells(cell.x) + places[i].x, Cells(cell.y) + places[i].y, 7, GROUND_TOP,
            GROUND_TOP + 24, {PAINTS[i], Grain::Metal});
}

void AddContainer(BlockModel& model, Cell cell, bool alongX, const Colour& paint, float bottom)
{
    constexpr float HEIGHT = 62;
    const float x = Cells(cell.x);
    const float y = Cells(cell.y);
    const float length = 156;
    const float width = 58;
    const float right = x + (alongX ? length : width);
    const float down = y + (alongX ? width : length);
    const Material walls = {paint, Grain::Shutter};
    const Material frame = {Mix(paint, {30, 34, 38}, 0.4f), Grain::Metal};
    model.AddBox({x + 3, y + 3, bottom}, {right, down, bottom + HEIGHT}, walls);
    for (const float z : {bottom, bottom + HEIGHT - 4})
        model.AddBox({x + 2, y + 2, z}, {right + 1, down + 1, z + 4}, frame);
    for (const float corner : {0.0f, 1.0f})
    {
        // The posts stand at the two ends of one long side: with alongX they begin at x + 2 and x
        // + 153, and the second ends flush with the rails at right + 1.
        const float post = alongX ? x + 2 + corner * (length - 5) : y + 2 + corner * (length - 5);
        if (alongX)
            model.AddBox({post, down - 3, bottom}, {post + 4, down + 1, bottom + HEIGHT}, frame);
        else
            model.AddBox({right - 3, post, bottom}, {right + 1, post + 4, bottom + HEIGHT}, frame);
    }
}
