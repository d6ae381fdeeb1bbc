/*
 * Turns the ladders and staircases in the grid into pairs of ends that share a link number, finds
 * the floors at both ends of one staircase, and marks narrow gaps. BuildStairLists scans upwards
 * and hands each lowest cell to a tracer, which sets work on the cells it passes so that the scan
 * doesn't start on them again. It therefore needs a grid whose work fields are still 0. The other
 * two functions read cell types alone.
 */
#include "map/Stairs.h"

#include "services/Report.h"

struct Step
{
    int x = 0;
    int y = 0;
};

// Both ends, or neither: an end without a partner would lead a route to wherever its number turns up again.
static bool AddStair(StairLinks& stairs, int link, int kind, int bottomX, int bottomY, int bottomZ, int topX,
    int topY, int topZ)
{
    // The top column needs no test, as both tracers have just edited a cell in it. A ladder's top
    // level can lie one above the grid, though.
    if (!MapGrid::IsColumn(bottomX, bottomY) || topZ >= MAP_LEVELS)
        return false;
    // Nothing stands at level 0, where the ground lies.
    if (bottomZ > 0)
        stairs.bottoms[bottomZ].push_back({.x = bottomX, .y = bottomY, .link = link, .kind = kind});
    if (topZ > 0)
        stairs.tops[topZ].push_back({.x = topX, .y = topY, .link = link, .kind = kind});
    return true;
}

// For a ladder from (5,5,2) with free space at (6,5,2) and its exit at level 6, the bottom end is
// (6,5,2) and the top end (5,5,7). Without an exit up to the highest level there is no link.
static bool TraceLadder(MapGrid& grid, StairLinks& stairs, int link, int x, int y, int z)
{
    Step side;
    for (const Step step : {Step{1, 0}, Step{-1, 0}, Step{0, 1}, Step{0, -1}})
        if (grid.GetCellType(x + step.x, y + step.y, z) == CELL_EMPTY)
        {
            side = step;
            break;
        }
    if (side.x == 0 && side.y == 0)
        ReportError("No Free Space At Bottom Of Stairs");

    for (int level = z; level < MAP_LEVELS; ++level)
    {
        MapCell& cell = *grid.Edit(x, y, level);
        if (cell.type != CELL_LADDER_EXIT)
        {
            cell.work = 1;
            continue;
        }
        // The exit becomes floor; the cell before it shows routes where the way down begins.
        cell.work = 0;
        cell.type = CELL_SOLID;
        if (MapCell* before = grid.Edit(x + side.x, y + side.y, level))
            before->type = CELL_LADDER_EXIT;
        return AddStair(stairs, link, STAIR_LADDER, x + side.x, y + side.y, z, x, y, level + 1);
    }
    return false;
}

// Answers only for the lower cell of a step. The zero step for all else doubles as the test
// whether a staircase begins here.
static Step StairDirection(int type)
{
    switch (type)
    {
    case CELL_STAIRS_PLUS_Y:
        return {0, 1};
    case CELL_STAIRS_MINUS_X:
        return {-1, 0};
    case CELL_STAIRS_MINUS_Y:
        return {0, -1};
    case CELL_STAIRS_PLUS_X:
        return {1, 0};
    default:
        return {};
    }
}

// Each step lies one column on and two levels up. Steps at (4,4,1), (5,4,3) and (6,4,5) towards +x
// give a top end at (7,4,7) and a bottom end at (3,4,1). Solid matter at the top means no link.
static bool TraceStaircase(MapGrid& grid, StairLinks& stairs, int link, int x, int y, int z)
{
    const int type = grid.GetCellType(x, y, z);
    const Step step = StairDirection(type);
    int topX = x;
    int topY = y;
    int topZ = z;
    while (MapCell* cell = grid.Edit(topX, topY, topZ))
    {
        cell->work = 1;
        if (cell->type != type || topZ > 23)
        {
            if (cell->type == CELL_SOLID)
                return false;
            // This cell is no longer part of the stairs, so the scan must still be able to visit
            // it.
            cell->work = 0;
            return AddStair(stairs, link, STAIR_STAIRCASE, x - step.x, y - step.y, z, topX, topY, topZ);
        }
        topX += step.x;
        topY += step.y;
        topZ += 2;
    }
    return false;
}

void BuildStairLists(MapGrid& grid, StairLinks& stairs)
{
    stairs = {};
    int link = 0;
    for (int z = 0; z < MAP_LEVELS; ++z)
        for (int y = 0; y < MAP_DEPTH; ++y)
            for (int x = 0; x < MAP_WIDTH; ++x)
            {
                const MapCell& cell = grid.At(x, y, z);
                if (cell.work != 0)
                    continue;
                // The tracers return whether they added a pair, so a number moves on only when it
                // was used.
                if (cell.type == CELL_LADDER)
                    link += TraceLadder(grid, stairs, link, x, y, z);
                else if (const Step step = StairDirection(cell.type); step.x != 0 || step.y != 0)
                    link += TraceStaircase(grid, stairs, link, x, y, z);
            }
}

std::vector<CellPoint> FindEndsOfStaircase(const MapGrid& grid, const CellPoint& cell)
{
    const int seen = grid.GetCellType(cell.x, cell.y, cell.z);
    if (!IsStairType(seen))
        return {};
    // Stair types come in pairs, even for the lower cell and odd for the one above. Subtracting
    // side gives the lower cell, from which steps are counted.
    const int side = seen % 2; // it lies above its step
    const Step way = StairDirection(seen - side);
    const auto stepAt = [&](int steps) {
        return CellPoint{cell.x + steps * way.x, cell.y + steps * way.y, cell.z - side + 2 * steps};
    };
    const auto countSteps = [&](int direction)
    {
        int steps = direction;
        for (CellPoint next = stepAt(steps); grid.GetCellType(next.x, next.y, next.z) == seen - side;
             next = stepAt(steps))
            steps += direction;
        return steps;
    };
    // Both counts stop at the first place without a step. From (5,4,4) in a staircase with steps
    // at (4,4,1), (5,4,3) and (6,4,5) they are 2 and -2, giving the floors (7,4,6) and (3,4,0). On
    // a tie the top comes first.
    const int up = countSteps(1), down = countSteps(-1);
    CellPoint top = stepAt(up), bottom = stepAt(down);
    top.z--;
    bottom.z++;
    return up <= -down ? std::vector{top, bottom} : std::vector{bottom, top};
}

// For width 2 and posts 2 at x = 10, columns 8, 9, 12 and 13 must be solid and 10 and 11 empty.
// All six need four empty levels above, and no stairs may lie up to four levels below the gap.
static bool IsOpening(const MapGrid& grid, int x, int y, int z, Step across, int width, int posts)
{
    for (int i = -posts; i < width + posts; ++i)
    {
        const int column = x + i * across.x;
        const int row = y + i * across.y;
        const bool gap = i >= 0 && i < width;
        if (!MapGrid::IsColumn(column, row) ||
            grid.GetCellType(column, row, z) != (gap ? CELL_EMPTY : CELL_SOLID))
            return false;
        for (int level = z + 1; level <= z + 4; ++level)
            if (grid.GetCellType(column, row, level) != CELL_EMPTY)
                return false;
        for (int level = z - 4; gap && level < z; ++level)
            if (level >= 0 && IsStairType(grid.GetCellType(column, row, level)))
                return false;
    }
    return true;
}

static bool MarkOpening(MapGrid& grid, int x, int y, int z, Step across, CellType type)
{
    // Most cells fail already here.
    if (grid.GetCellType(x - across.x, y - across.y, z) != CELL_SOLID)
        return false;
    // The cell is always the first of its gap, so a wide gap is found once, from its low end.
    for (const int width : {2, 1})
        if (IsOpening(grid, x, y, z, across, width, width))
        {
            for (int i = 0; i < width; ++i)
                grid.Edit(x + i * across.x, y + i * across.y, z)->type = type;
            return true;
        }
    return false;
}

void MarkOpenings(MapGrid& grid)
{
    // Starting at 1 keeps the look at the cell before within the grid. A gap that fits both ways
    // is marked along x.
    for (int z = 1; z < MAP_LEVELS; ++z)
        for (int y = 1; y <= 127; ++y)
            for (int x = 1; x <= 127; ++x)
                if (grid.GetCellType(x, y, z) == CELL_EMPTY &&
                    !MarkOpening(grid, x, y, z, {1, 0}, CELL_OPENING_X))
                    MarkOpening(grid, x, y, z, {0, 1}, CELL_OPENING_Y);
}
