#include "map/Sight.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>

#include "map/Rotation.h"

// A set of cell types.
struct TypeSet
{
    constexpr TypeSet(std::initializer_list<int> types)
    {
        for (const int type : types)
            bits[type >> 6] |= uint64_t{1} << (type & 63);
    }
    constexpr bool Has(int type) const { return bits[type >> 6] >> (type & 63) & 1; }

    uint64_t bits[2]{};
};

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

    bool Blocks(int x, int y, float z) const
    {
        if (!passes.Has(map.grid.At(x, y, TruncatedLevel(z)).type))
            return true;
        return occupants && HitsOccupant(x, y, z);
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

    bool Blocks(int x, int y, float z) const
    {
        const int level = TruncatedLevel(z);
        const MapCell& cell = map.grid.At(x, y, level);
        if (filter && (!map.grid.IsCellFlagged(x, y, level) || cell.passage == 0))
            return true;
        return NO_FLOOR.Has(map.grid.GetCellType(x, y, level, filter)) || cell.clearance + 1 < size;
    }
};

} // namespace

// No line crosses more cells than this.
static constexpr int MAX_STEPS = 1024;

static bool IsInWorld(float x, float y)
{
    return x >= 0 && y >= 0 && x < WORLD_SIZE && y < WORLD_SIZE;
}

// Near the corner of a cell rounding can lead the walk past the cell where the line ends. The walk stops
// there and this has the last word.
template <class Test> static TraceResult Finish(const Test& test, TraceBlock block, const WorldPoint& to)
{
    if (IsInWorld(to.x, to.y) && test.Blocks(CellOf(to.x), CellOf(to.y), to.z))
        return {block, to};
    return {TRACE_CLEAR, to};
}

// How far a coordinate (not below 0) is into its cell.
static float IntoCell(float value, int size)
{
    return value - static_cast<float>(static_cast<int>(value) / size * size);
}

// The way to the next boundary in the direction of travel. On a boundary it is the whole cell.
static float ToBoundary(float value, bool backwards, int size, float threshold)
{
    const float into = IntoCell(value, size);
    const float way = backwards ? into : size - into;
    const float steps = way <= threshold ? static_cast<float>(size) : way;
    return backwards ? -steps : steps;
}

// A line of constant x.
template <class Test>
static TraceResult WalkColumn(const Test& test, const WorldPoint& from, const WorldPoint& to)
{
    WorldPoint at = from;
    TraceBlock block = TRACE_START;
    const bool backwards = to.y < from.y;
    for (int step = 0; step < MAX_STEPS && IsInWorld(at.x, at.y); ++step)
    {
        const int x = CellOf(at.x);
        const int y = CellOf(at.y);
        if (test.Blocks(x, y, at.z))
            return {block, at};
        if (y == CellOf(to.y))
            return x == CellOf(to.x) ? TraceResult{TRACE_CLEAR, to} : Finish(test, TRACE_X, to);
        if (x != CellOf(to.x))
            at.x = to.x;
        const float into = IntoCell(at.y, CELL_SIZE);
        const float way = into <= 0.001f ? CELL_SIZE : into;
        at.y += backwards ? -way : way;
        block = TRACE_Y;
    }
    return {TRACE_CLEAR, to};
}

template <class Test>
static TraceResult WalkLevel(const Test& test, const WorldPoint& from, float toX, float toY)
{
    const WorldPoint to{toX, toY, from.z};
    if (std::abs(to.x - from.x) <= 0.05f)
        return WalkColumn(test, from, to);

    const bool backX = to.x < from.x;
    const bool backY = to.y < from.y;
    const float threshold = backX || backY ? 0.01f : 0.001f;
    // Past a boundary towards smaller coordinates the walk must stand inside the next cell.
    constexpr float INSIDE = 0.005f;

    WorldPoint at = from;
    TraceBlock block = TRACE_START;
    for (int step = 0; step < MAX_STEPS; ++step)
    {
        if (!IsInWorld(at.x, at.y))
            return {TRACE_CLEAR, to};
        const int x = CellOf(at.x);
        const int y = CellOf(at.y);
        if (test.Blocks(x, y, at.z))
            return {block, at};
        if (x == CellOf(to.x) && y == CellOf(to.y))
            return {TRACE_CLEAR, to};

        const float dx = ToBoundary(at.x, backX, CELL_SIZE, threshold);
        const float dy = ToBoundary(at.y, backY, CELL_SIZE, threshold);
        const float slope = (to.y - at.y) / (to.x - at.x);
        if (std::abs(slope * dx) < std::abs(dy))
        {
            if (std::abs(dx) > std::abs(to.x - at.x))
                return Finish(test, TRACE_X, to);
            at.x += backX ? dx - INSIDE : dx;
            at.y += slope * dx;
            block = TRACE_X;
        }
        else
        {
            if (!(std::abs(dy) <= std::abs(to.y - at.y)))
                return Finish(test, TRACE_Y, to);
            at.x += dy / slope;
            at.y += backY ? dy - INSIDE : dy;
            block = TRACE_Y;
        }
    }
    return Finish(test, block, to);
}

// The part of the way from `at` to `to` that leads to the plane `boundary` away.
static float PartOfWay(float boundary, float way)
{
    constexpr float NEVER = 1e10f;
    return std::abs(way) <= 0.00005f ? NEVER : std::abs(boundary / way);
}

template <class Test>
static TraceResult WalkSpace(const Test& test, const WorldPoint& from, const WorldPoint& to)
{
    constexpr float HIGHEST = 672;
    const auto startInside = [](float value, bool backwards, int size)
    {
        if (value < 0 || IntoCell(value, size) > 0.005f)
            return value;
        return backwards ? value - 0.005f : value + 0.005f;
    };
    const auto toBoundary = [](float value, bool backwards, int size)
    {
        const float way = ToBoundary(value, backwards, size, 0.001f);
        return backwards ? way - 0.0005f : way;
    };
    const bool backX = to.x < from.x;
    const bool backY = to.y < from.y;
    const bool backZ = to.z < from.z;

    WorldPoint at{startInside(from.x, backX, CELL_SIZE), startInside(from.y, backY, CELL_SIZE),
        startInside(from.z, backZ, LEVEL_HEIGHT)};
    TraceBlock block = TRACE_START;
    for (int step = 0; step < MAX_STEPS; ++step)
    {
        if (!IsInWorld(at.x, at.y) || at.z < 0 || at.z > HIGHEST)
            return {TRACE_CLEAR, to};
        const int x = CellOf(at.x);
        const int y = CellOf(at.y);
        if (test.Blocks(x, y, at.z))
            return {block, at};
        if (x == CellOf(to.x) && y == CellOf(to.y) && TruncatedLevel(at.z) == TruncatedLevel(to.z))
            return {TRACE_CLEAR, to};

        const WorldPoint way{to.x - at.x, to.y - at.y, to.z - at.z};
        const float dx = toBoundary(at.x, backX, CELL_SIZE);
        const float dy = toBoundary(at.y, backY, CELL_SIZE);
        const float dz = toBoundary(at.z, backZ, LEVEL_HEIGHT);
        const float partX = PartOfWay(dx, way.x);
        const float partY = PartOfWay(dy, way.y);
        const float partZ = PartOfWay(dz, way.z);
        const float part = std::min({partX, partY, partZ});
        block = part == partX ? TRACE_X : part == partY ? TRACE_Y : TRACE_Z;
        if (part > 1)
            return Finish(test, block, to);
        at.x += block == TRACE_X ? dx : way.x * part;
        at.y += block == TRACE_Y ? dy : way.y * part;
        at.z += block == TRACE_Z ? dz : way.z * part;
    }
    return Finish(test, block, to);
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
