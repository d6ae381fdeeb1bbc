#include "map/Sight.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "map/Rotation.h"

static constexpr TypeSet PLAIN_SIGHT{CELL_EMPTY, CELL_OPENING_X, CELL_OPENING_Y};
static constexpr TypeSet FILTERED_SIGHT{
    CELL_EMPTY, CELL_OPEN, CELL_LADDER_EXIT, CELL_OPEN_GROUND, CELL_OPENING_X, CELL_OPENING_Y};
static constexpr TypeSet EXTENDED_SIGHT{CELL_EMPTY, CELL_GLASS, CELL_LADDER, CELL_LADDER_EXIT, 40, 41, 42, 43,
    44, 45, 46, 47, CELL_OPENING_X, CELL_OPENING_Y};
static constexpr TypeSet NO_FLOOR{CELL_EMPTY, 41, 43, 45, 47, CELL_OPENING_X, CELL_OPENING_Y};

namespace
{

struct SightTest
{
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
    Crossings(float start, float end, int cellSize)
        : from(start), way(end - start), size(cellSize), cell(CellAt(start)), step(way < 0 ? -1 : 1),
          left(std::abs(CellAt(end) - cell))
    {
        FindNext();
    }
    int CellAt(float value) const
    {
        // Far outside the world one place is as good as another.
        return static_cast<int>(std::floor(std::clamp(value, -1e6f, 1e6f) / static_cast<float>(size)));
    }
    float Boundary() const { return static_cast<float>((step > 0 ? cell + 1 : cell) * size); }
    void FindNext()
    {
        constexpr float NEVER = std::numeric_limits<float>::infinity();
        next = left > 0 ? (Boundary() - from) / way : NEVER;
    }
    void Cross()
    {
        cell += step;
        --left;
        FindNext();
    }
    // Where the line is after a part of its way. A boundary just crossed is passed by a little when the cell
    // beyond it ends there.
    float At(float part, bool crossed, float inside) const
    {
        if (!crossed)
            return from + way * part;
        return static_cast<float>((step > 0 ? cell : cell + 1) * size) - (step > 0 ? 0 : inside);
    }

    float from;
    float way;
    int size;
    int cell;
    int step;
    int left;       // boundaries between here and the line's end
    float next = 0; // the part of the way after which the next one comes
};

// From cell to cell along a line until one blocks. Counting the boundaries on each axis beforehand makes sure
// that the walk comes to the cell of the line's end, even along the corners of cells.
template <class Test>
static TraceResult Walk(const Test& test, const WorldPoint& from, const WorldPoint& to, bool level)
{
    constexpr int HIGHEST = 672 / LEVEL_HEIGHT;
    const float inside = level ? 0.005f : 0.0005f;
    Crossings x(from.x, to.x, CELL_SIZE);
    Crossings y(from.y, to.y, CELL_SIZE);
    Crossings z(from.z, to.z, LEVEL_HEIGHT);
    if (level)
        z.cell = TruncatedLevel(from.z);

    TraceBlock block = TRACE_START;
    float part = 0;
    while (MapGrid::IsColumn(x.cell, y.cell) && (level || (z.cell >= 0 && z.cell <= HIGHEST)))
    {
        const auto height = [&] { return z.At(part, block == TRACE_Z, inside); };
        if (test.Blocks(x.cell, y.cell, z.cell, height))
            return {block,
                {x.At(part, block == TRACE_X, inside), y.At(part, block == TRACE_Y, inside), height()}};
        if (x.left + y.left + z.left == 0)
            break;
        // When two boundaries come at once, a level line crosses that of y first and a rising one that of x.
        part = std::min({x.next, y.next, z.next});
        if (x.next == part && !(level && y.next == part))
        {
            block = TRACE_X;
            x.Cross();
        }
        else if (y.next == part)
        {
            block = TRACE_Y;
            y.Cross();
        }
        else
        {
            block = TRACE_Z;
            z.Cross();
        }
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
        if (x == CellOf(to.x) && y == CellOf(to.y))
            break;
        block = TRACE_Y;
        if (x != CellOf(to.x))
        {
            at.x = to.x;
            if (y == CellOf(to.y))
                continue;
        }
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
    return std::abs(toX - from.x) <= 0.05f ? WalkColumn(test, from, to) : Walk(test, from, to, true);
}

template <class Test>
static TraceResult WalkSpace(const Test& test, const WorldPoint& from, const WorldPoint& to)
{
    // What starts on the face of a cell starts in the cell that it heads for.
    const auto start = [](float value, float end, int size)
    {
        if (IntoCell(value, size) > 0.005f)
            return value;
        return end < value ? std::max(value - 0.005f, end) : value + 0.005f;
    };
    return Walk(test,
        {start(from.x, to.x, CELL_SIZE), start(from.y, to.y, CELL_SIZE), start(from.z, to.z, LEVEL_HEIGHT)},
        to, false);
}

static TraceResult TraceSight(const SightTest& test, const WorldPoint& from, const WorldPoint& to)
{
    if (std::abs(to.z - from.z) >= 0.05f)
        return WalkSpace(test, from, to);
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
