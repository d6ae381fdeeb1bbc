/*
 * Searches the map for places with room for units, squads, vehicles and mission objects, and
 * changes the cells under what has been placed. The checks look at the level of a place for room
 * and at the level below for its floor. The searches try such checks from near to far or at
 * random; those that return an optional leave it empty when nothing fits. Random places come from
 * GameRand, so the number and order of draws affect whatever is drawn later.
 */
#include "mission/units/Placement.h"

#include "mission/location/PlayfieldCells.h"
#include "services/Random.h"

#include <algorithm>
#include <array>

bool IsOpenFloor(const MapGrid& grid, int x, int y, int level)
{
    // Both marks are needed; ClearCoverInBox takes both away.
    return grid.IsCellFlagged(x, y, level) && grid.At(x, y, level).passage != 0;
}

std::vector<ReachedCell>::const_iterator PickOnSide(const std::vector<ReachedCell>& cells, float side)
{
    constexpr float SAME_SIDE = 10; // degrees
    const auto cell = std::ranges::find_if(cells, [side](const ReachedCell& reached)
        { return HeadingDifference(static_cast<float>(reached.heading), side) < SAME_SIDE; });
    // The first cell within the angle wins. Without one a random cell is drawn, and an empty list
    // would make the divisor zero.
    return cell != cells.end() ? cell : cells.begin() + GameRand() % std::ssize(cells);
}

CellPoint FindFootOfClimb(const MapGrid& grid, const Route& route, int waypoint)
{
    // Waypoint 0 has nothing before it: last becomes -1 and there is no foot.
    const int last = waypoint - 1;
    if (last < 0 || last >= ROUTE_WAYPOINTS || route.WaypointX[last] == -1)
        return {};
    const CellPoint foot = route.Waypoint(last);
    return IsOpenFloor(grid, foot.x, foot.y, foot.z - 1) ? foot : CellPoint{};
}

CellPoint FindFoothold(CRouteFinder& finder, const MapGrid& grid, const WorldPoint& at, const CellPoint& own)
{
    const auto hasRoom = [&](const CellPoint& cell) {
        return finder.CanStand(cell.x, cell.y, cell.z, 1, 4) && IsOpenFloor(grid, cell.x, cell.y, cell.z - 1);
    };
    if (hasRoom(own))
        return own;

    // If no neighbour has room either, the soldier's own cell comes back, so the result alone
    // doesn't prove that there is room.
    CellPoint nearest = own;
    // Cells whose centre is two cell widths away or more are left out. Among equally near ones the
    // first in STEP_OFFSETS stays.
    int least = 2 * CELL_SIZE;
    for (const StepOffset& step : STEP_OFFSETS)
    {
        const CellPoint cell{own.x + step.dx, own.y + step.dy, own.z};
        const WorldPoint centre = FloorCentre(cell);
        const int distance = RoundedDistance2D(at, centre);
        if (distance < least && hasRoom(cell))
        {
            least = distance;
            nearest = cell;
        }
    }
    return nearest;
}

static bool IsInPicture(int x, int y, int level)
{
    // One corner stands for the whole cell, and the limits themselves still count as inside.
    const ScreenPoint corner = WorldToPlayfield(x * CELL_SIZE, y * CELL_SIZE, level * LEVEL_HEIGHT);
    return corner.x >= 0 && corner.x <= 2560 && corner.y >= 0 && corner.y <= 2240;
}

bool IsBoxClear(const MapGrid& grid, int x0, int y0, int x1, int y1, int level, int height)
{
    // Two opposite corners on the map vouch for all columns between them, provided that the first
    // is the lower one in x and y.
    if (!MapGrid::IsColumn(x0, y0) || !MapGrid::IsColumn(x1, y1))
        return false;
    // Height above the top of the map isn't asked for: a box that would reach beyond it is checked
    // as far as the map goes.
    const int top = std::min(level + height, MAP_LEVELS);
    for (int z = level; z < top; ++z)
        for (int y = y0; y <= y1; ++y)
            for (int x = x0; x <= x1; ++x)
                if (!IsInPicture(x, y, z) || grid.GetCellType(x, y, z) != CELL_EMPTY ||
                    !IsOpenFloor(grid, x, y, level - 1) || grid.GetCellType(x, y, level - 1) == CELL_EMPTY)
                    return false;
    return true;
}

std::optional<CellPoint> FindClearPoint(
    const MapGrid& grid, const CellPoint& point, int width, int depth, int tries)
{
    constexpr int ROOM = 5;
    // The point is the low corner of the box, and both ends count: a width of 3 covers 4 columns.
    const auto isClear = [&](int x, int y)
    { return IsBoxClear(grid, x, y, x + width, y + depth, point.z, ROOM); };
    if (isClear(point.x, point.y))
        return point;

    // Straight ways come before slanting ones, so they win at the same step.
    constexpr std::array<std::array<int, 2>, 8> DIRECTIONS{
        {{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {-1, -1}, {-1, 1}, {1, -1}}};
    // The point itself counts as the first try: with tries at 3, steps 1 and 2 follow, 17 boxes in
    // all.
    for (int step = 1; step < tries; ++step)
        for (const auto& [dx, dy] : DIRECTIONS)
            if (isClear(point.x + step * dx, point.y + step * dy))
                return CellPoint{point.x + step * dx, point.y + step * dy, point.z};
    return std::nullopt;
}

bool IsAreaClear(const ZoneMap& map, int size, int x, int y, int level, bool checkUnits)
{
    // The upper limits leave one more column and row free, because the sky is also checked at cx +
    // 1 and cy + 1 below.
    if (x < 1 || y < 1 || x + size >= MAP_WIDTH || y + size >= MAP_DEPTH)
        return false;
    const MapGrid& grid = map.grid;
    // One bad cell spoils the area. Each needs a solid floor that units can reach, and open sky
    // over itself and over its neighbour at + 1, + 1. Units in the way matter only with
    // checkUnits.
    for (int cy = y; cy < y + size; ++cy)
        for (int cx = x; cx < x + size; ++cx)
            if (!IsCellInPlayfieldInterior(cx, cy, level) || !IsOpenFloor(grid, cx, cy, level - 1) ||
                grid.GetCellType(cx, cy, level - 1) != CELL_SOLID ||
                (checkUnits && map.IsOccupied(cx, cy, level)) || !IsCellOpenToSky(grid, cx, cy, level) ||
                !IsCellOpenToSky(grid, cx + 1, cy + 1, level))
                return false;
    return true;
}

std::optional<CellPoint> FindClearSpot(
    const ZoneMap& map, const CellPoint& near, int radius, int size, const SpotFilter& suits)
{
    // An x of -1 stands for no point at all.
    if (near.x == -1)
        return std::nullopt;
    std::optional<CellPoint> found;
    const auto take = [&](int x, int y)
    {
        // Even the smallest thing gets two by two cells. Units standing there don't matter, and
        // suits is asked only about areas that are already clear.
        if (IsAreaClear(map, std::max(size, 2), x, y, near.z, false) && (!suits || suits({x, y, near.z})))
            found = {x, y, near.z};
        return found.has_value();
    };
    // The radius itself is not reached: 3 gives rings 0, 1 and 2, a square of 5 by 5 corners, and
    // 0 finds nothing.
    for (int ring = 0; ring < radius; ++ring)
    {
        // A ring that leaves the map is pressed against its edge. Corners of a ring, and cells on
        // that edge, are tried more than once, so suits must give the same answer each time.
        const int left = std::max(near.x - ring, 1);
        const int right = std::min(near.x + ring, MAP_WIDTH - 1);
        const int bottom = std::max(near.y - ring, 1);
        const int top = std::min(near.y + ring, MAP_DEPTH - 1);
        for (const int y : {bottom, top})
            for (int x = left; x <= right; ++x)
                if (take(x, y))
                    return found;
        for (const int x : {left, right})
            for (int y = bottom; y <= top; ++y)
                if (take(x, y))
                    return found;
    }
    return std::nullopt;
}

static std::optional<CellPoint> FindHighestRoom(
    const ZoneMap& map, int x, int y, int size, const SpotFilter& suits)
{
    // The place is one level above its floor. Unlike in FindClearSpot, units in the way rule a
    // place out.
    for (int floor = MAP_LEVELS - 1; floor >= 0; --floor)
        if (IsAreaClear(map, size, x, y, floor + 1, true) && (!suits || suits({x, y, floor + 1})))
            return CellPoint{x, y, floor + 1};
    return std::nullopt;
}

// One draw for the sign, one for the way; an odd sign leads upwards.
static int DrawNear(int middle, int spread)
{
    // With a middle of 20 and a spread of 10 this gives 11 to 29, and 20 twice as often as any
    // other. Both draws are made even when the spread is 0.
    const bool up = GameRand() % 2 == 1;
    const int way = GameRand() % std::max(spread, 1);
    return up ? middle + way : middle - way;
}

std::optional<CellPoint> FindDropSpot(const ZoneMap& map, int x, int y, int size, const SpotFilter& suits)
{
    constexpr int TRIES = 400;
    constexpr int SPREAD = 10;
    // Each try takes four draws, so a search that fails here has used 1600 of them.
    for (int i = 0; i < TRIES; ++i)
    {
        int cx = DrawNear(x, SPREAD);
        int cy = DrawNear(y, SPREAD);
        ClampCell(&cx, &cy, nullptr);
        if (const std::optional<CellPoint> room = FindHighestRoom(map, cx, cy, size, suits))
            return room;
    }
    // Luck may have missed the one good place, so the surroundings are now searched in order: for
    // a y of 20, rows 10 to 29.
    for (int cy = std::max(y - SPREAD, 1); cy < std::min(y + SPREAD, MAP_DEPTH); ++cy)
        for (int cx = std::max(x - SPREAD, 1); cx < std::min(x + SPREAD, MAP_WIDTH); ++cx)
            if (const std::optional<CellPoint> room = FindHighestRoom(map, cx, cy, size, suits))
                return room;
    return std::nullopt;
}

std::optional<CellPoint> PickRandomCellNear(const MapGrid& grid, int x, int y, int spread)
{
    const int cx = DrawNear(x, spread);
    const int cy = DrawNear(y, spread);
    // A draw beyond the map is given up, neither moved to the edge nor repeated, so callers must
    // expect nothing even on full ground.
    if (!MapGrid::IsColumn(cx, cy))
        return std::nullopt;
    for (int level = MAP_LEVELS - 1; level >= 0; --level)
        if (grid.GetCellType(cx, cy, level) != CELL_EMPTY)
            return CellPoint{cx, cy, level};
    // The level returned above is that of the filled cell itself, not of the standing place over
    // it.
    return std::nullopt;
}

// The border of the map and its highest level always stay as they are.
static constexpr int BORDER = MAP_WIDTH - 1;

void ReplaceCellTypeInBox(
    MapGrid& grid, const CellPoint& corner, int width, int depth, int height, int from, int to)
{
    // Only the far ends are cut off at the border; the corner must lie on the map already.
    for (int x = corner.x; x < std::min(corner.x + width, BORDER); ++x)
        for (int y = corner.y; y < std::min(corner.y + depth, BORDER); ++y)
            for (int level = corner.z; level < std::min(corner.z + height, MAP_LEVELS - 1); ++level)
                if (grid.GetCellType(x, y, level) == from)
                    grid.SetCellType(x, y, level, to);
}

void ClearCoverInBox(MapGrid& grid, const CellPoint& corner, int width, int depth)
{
    for (int x = corner.x; x < std::min(corner.x + width, BORDER); ++x)
        for (int y = corner.y; y < std::min(corner.y + depth, BORDER); ++y)
        {
            // Only the floor one level below the corner changes, so corner.z must be at least 1.
            // The type of the cell stays, and IsOpenFloor says no from now on.
            grid.SetCellPassage(x, y, corner.z - 1, 0);
            grid.SetCellFlag(x, y, corner.z - 1, false);
        }
}
