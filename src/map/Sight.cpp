#include "map/Sight.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "map/Rotation.h"

static constexpr TypeSet PLAIN_SIGHT{CELL_EMPTY, CELL_OPENING_X, CELL_OPENING_Y};
static constexpr TypeSet FILTERED_SIGHT{
    CELL_EMPTY, CELL_OPEN, CELL_LADDER_EXIT, CELL_CLOSED, CELL_OPENING_X, CELL_OPENING_Y};
static constexpr TypeSet EXTENDED_SIGHT{CELL_EMPTY, CELL_GLASS, CELL_LADDER, CELL_LADDER_EXIT, 40, 41, 42, 43,
    44, 45, 46, 47, CELL_OPENING_X, CELL_OPENING_Y};
static constexpr TypeSet NO_FLOOR{CELL_EMPTY, 41, 43, 45, 47, CELL_OPENING_X, CELL_OPENING_Y};

namespace
{

struct SightTest
{
    static constexpr bool NEEDS_SIDES = false;
    const ZoneMap& map;
    const TypeSet& passes;
    bool occupants;
    int target;

    template <class Height> bool Blocks(int x, int y, int level, const Height& height) const
    {
        if (!passes.Has(map.grid.At(x, y, level).type))
            return true;
        return occupants && map.occupancy.At(x, y).count != 0 && HitsOccupant(x, y, height());
    }
    bool HitsOccupant(int x, int y, float z) const
    {
        const OccupancyCell& cell = map.occupancy.At(x, y);
        for (int i = 0; i < cell.count; ++i)
        {
            const Occupant& occupant = cell.occupants[i];
            if (occupant.slot == target)
                continue;
            const float feet = map.host.GetSpritePosition(occupant.slot).z;
            if (z >= feet && z < feet + occupant.height)
                return true;
        }
        return false;
    }
};

struct FloorTest
{
    static constexpr bool NEEDS_SIDES = true; // feet don't pass the corner of a hole
    const ZoneMap& map;
    bool filter;
    int size;

    template <class Height> bool Blocks(int x, int y, int level, const Height&) const
    {
        const MapCell& cell = map.grid.At(x, y, level);
        if (filter && (!map.grid.IsCellFlagged(x, y, level) || cell.passage == 0))
            return true;
        return NO_FLOOR.Has(map.grid.GetCellType(x, y, level, filter)) || cell.clearance + 1 < size;
    }
};

} // namespace

// The cells that a line crosses along one axis.
struct Crossings
{
    // An end that touches the face of a cell from above by no more than `touch` has not entered it: seen from
    // either end, a line crosses the same cells.
    Crossings(float start, float end, int cellSize, float touch)
        : from(start), way(end - start), size(cellSize), cell(CellAt(start)), step(way < 0 ? -1 : 1)
    {
        int last = CellAt(end);
        if (way < 0)
            cell = std::max(CellAt(start - touch), last);
        else if (way > 0)
            last = std::max(CellAt(end - touch), cell);
        left = std::abs(last - cell);
        FindNext();
    }
    int CellAt(float value) const
    {
        // Far outside the world one place is as good as another.
        return static_cast<int>(std::floor(std::clamp(value, -1e6f, 1e6f) / static_cast<float>(size)));
    }
    void FindNext()
    {
        constexpr float NEVER = std::numeric_limits<float>::infinity();
        const auto boundary = static_cast<float>((step > 0 ? cell + 1 : cell) * size);
        next = left > 0 ? (boundary - from) / way : NEVER;
    }
    void Cross()
    {
        cell += step;
        --left;
        FindNext();
    }
    // Where the line is after a part of its way, inside the present cell by a little at its upper end.
    float At(float part, float inside) const
    {
        if (way == 0)
            return from;
        const auto low = static_cast<float>(cell * size);
        return std::clamp(from + way * part, low, low + static_cast<float>(size) - inside);
    }

    float from;
    float way;
    int size;
    int cell;
    int step;
    int left = 0;   // boundaries between here and the line's end
    float next = 0; // the part of the way after which the next one comes
};

// From cell to cell along a line until one blocks. Counting the boundaries on each axis beforehand makes sure
// that the walk comes to the cell of the line's end. Through a corner it goes straight into the cell behind,
// since which of the two beside it came first would depend on the end where the line starts.
template <class Test>
static TraceResult Walk(const Test& test, const WorldPoint& from, const WorldPoint& to, bool level)
{
    constexpr int HIGHEST = 672 / LEVEL_HEIGHT;
    const float inside = level ? 0.005f : 0.0005f;
    const float touch = level ? 0 : 0.005f;
    Crossings x(from.x, to.x, CELL_SIZE, touch);
    Crossings y(from.y, to.y, CELL_SIZE, touch);
    Crossings z(from.z, to.z, LEVEL_HEIGHT, touch);
    if (level)
        z.cell = TruncatedLevel(from.z);

    TraceBlock block = TRACE_START;
    float part = 0;
    while (MapGrid::IsColumn(x.cell, y.cell) && (level || (z.cell >= 0 && z.cell <= HIGHEST)))
    {
        const auto height = [&] { return z.At(part, inside); };
        if (test.Blocks(x.cell, y.cell, z.cell, height))
            return {block, {x.At(part, inside), y.At(part, inside), height()}};
        if (x.left + y.left + z.left == 0)
            break;
        part = std::min({x.next, y.next, z.next});
        const bool crossesX = x.next == part && !(Test::NEEDS_SIDES && y.next == part &&
                                                    test.Blocks(x.cell, y.cell + y.step, z.cell, height));
        const bool crossesY = y.next == part && !(Test::NEEDS_SIDES && crossesX &&
                                                    test.Blocks(x.cell + x.step, y.cell, z.cell, height));
        block = crossesX && !(level && crossesY) ? TRACE_X : crossesY ? TRACE_Y : TRACE_Z;
        if (crossesX)
            x.Cross();
        if (crossesY)
            y.Cross();
        if (z.next == part)
            z.Cross();
    }
    return {TRACE_CLEAR, to};
}

// How far a coordinate is into its cell.
static float IntoCell(float value, int size)
{
    const auto cell = static_cast<float>(size);
    return value - std::floor(value / cell) * cell;
}

// A level line of constant x. It moves on by as far as it is into its row, so a line that is blocked may end
// anywhere inside the blocking cell.
template <class Test>
static TraceResult WalkColumn(const Test& test, const WorldPoint& from, const WorldPoint& to)
{
    WorldPoint at = from;
    TraceBlock block = TRACE_START;
    const int level = TruncatedLevel(from.z);
    const auto height = [&] { return from.z; };
    while (at.x >= 0 && at.x < WORLD_SIZE && at.y >= 0 && at.y < WORLD_SIZE)
    {
        const int x = CellOf(at.x);
        const int y = CellOf(at.y);
        if (test.Blocks(x, y, level, height))
            return {block, at};
        if (y == CellOf(to.y))
            break;
        block = TRACE_Y;
        const float into = IntoCell(at.y, CELL_SIZE);
        const float way = into <= 0.001f ? CELL_SIZE : into;
        at.y += to.y < from.y ? -way : way;
    }
    return {TRACE_CLEAR, to};
}

template <class Test>
static TraceResult WalkLevel(const Test& test, const WorldPoint& from, float toX, float toY)
{
    const WorldPoint to{toX, toY, from.z};
    const bool inColumn = std::abs(toX - from.x) <= 0.05f && CellOf(toX) == CellOf(from.x);
    return inColumn ? WalkColumn(test, from, to) : Walk(test, from, to, true);
}

static TraceResult TraceSight(const SightTest& test, const WorldPoint& from, const WorldPoint& to)
{
    if (std::abs(to.z - from.z) >= 0.05f)
        return Walk(test, from, to, false);
    return WalkLevel(test, from, to.x, to.y);
}

TraceResult TraceLine(const ZoneMap& map, const WorldPoint& from, const WorldPoint& to, int target)
{
    return TraceSight({map, PLAIN_SIGHT, true, target}, from, to);
}

TraceResult TraceLineToTarget(
    const ZoneMap& map, const WorldPoint& from, const WorldPoint& to, bool occupants, int target)
{
    return TraceSight({map, EXTENDED_SIGHT, occupants, target}, from, to);
}

TraceResult TraceLineNoTarget(
    const ZoneMap& map, const WorldPoint& from, const WorldPoint& to, bool occupants)
{
    return TraceSight({map, PLAIN_SIGHT, occupants, NO_SLOT}, from, to);
}

static WorldPoint Aim(const WorldPoint& from, float angleZ, float angleX, float distance)
{
    const Matrix3 turn = BuildRotationMatrix(angleX, 0, angleZ, ROTATION_ZXY);
    return {from.x - turn.rows[0][1] * distance, from.y - turn.rows[1][1] * distance,
        from.z - turn.rows[2][1] * distance};
}

TraceResult TraceLineFrom(
    const ZoneMap& map, const WorldPoint& from, float angleZ, float angleX, float distance, int target)
{
    return TraceLine(map, from, Aim(from, angleZ, angleX, distance), target);
}

TraceResult TraceLineFromNoTarget(
    const ZoneMap& map, const WorldPoint& from, float angleZ, float angleX, float distance, bool occupants)
{
    return TraceLineNoTarget(map, from, Aim(from, angleZ, angleX, distance), occupants);
}

TraceResult TraceFromAngle(const ZoneMap& map, const WorldPoint& from, float heading, float distance,
    TraceMode mode, int target, bool occupants)
{
    float toX = 0;
    float toY = 0;
    PolarOffset(from.x, from.y, heading, distance, toX, toY);
    return TraceLine2DSized(map, from, toX, toY, mode, target, false, occupants, 0);
}

TraceResult TraceLine2DSized(const ZoneMap& map, const WorldPoint& from, float toX, float toY, TraceMode mode,
    int target, bool filter, bool occupants, int size)
{
    if (mode == TRACE_FLOOR)
        return WalkLevel(FloorTest{map, filter, size}, from, toX, toY);
    return WalkLevel(
        SightTest{map, filter ? FILTERED_SIGHT : PLAIN_SIGHT, occupants, target}, from, toX, toY);
}
