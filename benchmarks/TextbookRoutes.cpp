/*
 * Finds a walking route between two cells of a zone and, as a separate job, marks the floors that
 * units can reach. A route search first tries a straight walk on one level. Failing that, Spread
 * numbers cells in waves outward from the goal until the start has its number, and Trace walks
 * from the start down those numbers. Stairs join levels through pairs of ends that share a link.
 * Spread and MarkFloors use the same m_visited, m_queue and m_usedLinks and clear them before use,
 * so one object can do only one search at a time.
 */
#include "TextbookRoutes.h"

#include <algorithm>
#include <cstdlib>

#include "map/RoutePath.h"

// One straight step, with the cell types that mean stairs up and stairs down when met in that
// direction. Opposite directions swap the two: 42 climbs towards -x and descends towards +x.
struct Direction
{
    int dx, dy, climb, descend;
};
static constexpr Direction DIRECTIONS[4] = {{-1, 0, 42, 46}, {1, 0, 46, 42}, {0, -1, 44, 40}, {0, 1, 40, 44}};

// Tests a body four levels high with its feet at z, cut off at the top of the map. With z = 5 the
// floor is read at 4 and the body at 5 to 8; type 31 is let through only at 8.
bool TextbookRoutes::CanStand(int x, int y, int z, bool checkOccupants) const
{
    if (!MapGrid::IsColumn(x, y))
        return false;
    const int floor = m_map.grid.GetCellType(x, y, z - 1);
    if (floor == 0 || floor == 31 || floor == 41 || floor == 43 || floor == 45 || floor == 47)
        return false;
    for (int level = z; level < std::min(z + 4, MAP_LEVELS); ++level)
    {
        const int type = m_map.grid.GetCellType(x, y, level);
        if (type != 0 && type != 2 && type != 108 && type != 111 && type != 112 &&
            !(type == 31 && level == z + 3))
            return false;
    }
    const OccupancyCell& cell = m_map.occupancy.At(x, y);
    for (int i = 0; checkOccupants && i < cell.count; ++i)
    {
        const int slot = cell.occupants[i].slot;
        // The mover does not stand in its own way, and others count only if their height rounds to
        // this same level.
        if (slot != m_moverSlot && RoundedLevel(m_map.host.GetSpritePosition(slot).z) == z)
            return false;
    }
    return true;
}

// Traces at the feet and along the floor 3 units to either side of the line, and above the feet
// only down the middle. From level 5 that means 5 and 4 at the sides, then 6, 7 and 8 in the
// centre. The goal's level is not read, so the caller must see that both cells share one.
bool TextbookRoutes::IsDirectPathClear(const CellPoint& start, const CellPoint& goal) const
{
    if (start.x == goal.x && start.y == goal.y)
        return true;
    const float x0 = static_cast<float>(CellCentre(start.x));
    const float y0 = static_cast<float>(CellCentre(start.y));
    const float x1 = static_cast<float>(CellCentre(goal.x));
    const float y1 = static_cast<float>(CellCentre(goal.y));
    const float side = 90 + AngleBetweenPoints(x0, y0, x1, y1);
    const auto clear = [&](int level, float offset, TraceMode mode, int size)
    {
        WorldPoint from{x0, y0, static_cast<float>(level * LEVEL_HEIGHT)};
        WorldPoint to{x1, y1, from.z};
        PolarOffset(x0, y0, side, offset, from.x, from.y);
        PolarOffset(x1, y1, side, offset, to.x, to.y);
        return !TraceLine2DSized(m_map, from, to.x, to.y, mode, m_moverSlot, true, true, size);
    };
    if (!clear(start.z, 3, TRACE_SIGHT, 0) || !clear(start.z, -3, TRACE_SIGHT, 0))
        return false;
    for (int level = start.z + 1; level < std::min(start.z + 4, 25); ++level)
        if (!clear(level, 0, TRACE_SIGHT, 0))
            return false;
    return clear(start.z - 1, 3, TRACE_FLOOR, 1) && clear(start.z - 1, -3, TRACE_FLOOR, 1);
}

// Writes route only on success. The two ends are tested without occupants, so a unit standing on
// the goal does not rule it out, while the cells that Spread steps on are tested with them. The
// slot is set first because CanStand reads it there.
bool TextbookRoutes::FindRoute(const CellPoint& start, const CellPoint& goal, int moverSlot, Route& route)
{
    m_moverSlot = moverSlot;
    if (!CanStand(start.x, start.y, start.z, false) || !CanStand(goal.x, goal.y, goal.z, false) ||
        !IsOnPlayfield(FloorCentre(goal)))
        return false;
    if (start.z == goal.z && IsDirectPathClear(start, goal))
    {
        StoreDirectRoute(start, goal, route);
        return true;
    }
    if (!Spread(start, goal))
        return false;
    const std::vector<CellPoint> path = Trace(start);
    if (path.empty())
        return false;
    const std::vector<CellPoint> waypoints = FindWaypoints(path);
    StoreRoute(start, path.back(), waypoints, RouteLength(waypoints), route);
    return true;
}

// Makes a level's grid, all zeros, on first use. There is no range check: the searches expand only
// cells with x and y from 1 to 128, so the neighbours they ask for lie within 0 to 129.
int& TextbookRoutes::Cell(std::array<std::vector<int>, MAP_LEVELS + 1>& levels, const CellPoint& cell) const
{
    std::vector<int>& level = levels[cell.z];
    if (level.empty())
        level.resize(LEVEL_CELLS);
    return level[cell.x + cell.y * MAP_WIDTH];
}

// Marks the cell when it is queued, not when it is taken out, so that no other neighbour queues it
// again in between.
void TextbookRoutes::Put(const CellPoint& cell, int generation)
{
    Cell(m_visited, cell) = 1;
    m_queue.push_back({cell, generation});
}

// Works from the goal so that Trace can read the way forwards from the start. The goal gets 1,
// which leaves 0 to mean not reached. Each pass of the outer loop handles the entries that were
// queued when it began.
bool TextbookRoutes::Spread(const CellPoint& start, const CellPoint& goal)
{
    for (auto* levels : {&m_distance, &m_visited})
        for (std::vector<int>& level : *levels)
            std::ranges::fill(level, 0);
    m_queue.clear();
    m_usedLinks.clear();
    Put(goal, 1);
    size_t next = 0;
    for (int generation = 1; next < m_queue.size(); ++generation)
    {
        bool found = false;
        for (const size_t end = m_queue.size(); next < end && !found; ++next)
        {
            // Copied out, because a push to the queue may move its storage.
            const auto [at, due] = m_queue[next];
            // The far end of stairs is due in a later wave and goes to the back of the queue until
            // then. One queued in wave 7 and due in 11 goes round in 8, 9 and 10.
            if (due != generation)
            {
                m_queue.push_back({at, due});
                continue;
            }
            Cell(m_distance, at) = generation;
            found = at == start;
            if (found || at.x < 1 || at.x > 128 || at.y < 1 || at.y > 128)
                continue;
            for (int direction = 0; direction < 4; ++direction)
                StepStraight(at, direction, generation);
            StepAslant(at, 1, 1, generation);
            StepAslant(at, -1, -1, generation);
            StepAslant(at, 1, -1, generation);
            StepAslant(at, -1, 1, generation);
        }
        // Entries are not removed while the search runs, so this bounds all that was ever queued,
        // repeats included. It comes before the test of found: a start reached in the wave that
        // breaks the bound still fails.
        if (m_queue.size() + 10 > LEVEL_CELLS)
            return false;
        if (found)
            return true;
    }
    return false;
}

// Plain floor where one can stand joins the next wave, if the block under it blocks and its
// passage is not 0. If the cell is anything else, the step tries stairs, and for that the block
// under the present cell needs passage 1.
void TextbookRoutes::StepStraight(const CellPoint& at, int direction, int generation)
{
    const Direction& step = DIRECTIONS[direction];
    const MapGrid& grid = m_map.grid;
    const CellPoint to{at.x + step.dx, at.y + step.dy, at.z};
    if (Cell(m_visited, to))
        return;
    const int floor = grid.GetCellType(to.x, to.y, at.z - 1);
    const int below = grid.GetCellType(to.x, to.y, at.z - 2);
    if (CanStand(to.x, to.y, to.z, true) && floor != 2 && floor != 108 && below != step.descend)
    {
        if (grid.IsCellBlocking(to.x, to.y, at.z - 1) && grid.At(to.x, to.y, at.z - 1).passage != 0)
            Put(to, generation + 1);
        return;
    }
    if (grid.At(at.x, at.y, at.z - 1).passage != 1)
        return;
    const int ahead = grid.GetCellType(to.x, to.y, at.z);
    // Two types count one way only: 29 ahead is a climb towards -x or -y, and 31 as the floor is a
    // descent towards +x or +y. FloodStep takes both in every direction.
    const bool backwards = step.dx + step.dy < 0;
    const bool climbs = ahead == step.climb || (backwards && ahead == 29);
    // The cell is marked only if a link was taken; otherwise another neighbour may still try it.
    if ((climbs || below == step.descend || (!backwards && floor == 31)) &&
        TakeStairs(at, direction, climbs, generation))
        Cell(m_visited, to) = 1;
}

// Seeks an unused link with one end at this cell and level, then its other end on any level from
// 1. That end must lie ahead: for the step (1, 0), an end 3 cells to the right gives 3 and passes,
// one to the left gives a negative number and fails. A link found is spent for the rest of the
// search, even if the caller then refuses the partner.
bool TextbookRoutes::FindLink(const CellPoint& at, int direction, bool climbs, CellPoint& partner)
{
    const Direction& step = DIRECTIONS[direction];
    const StairTable& here = climbs ? m_map.stairs.bottoms : m_map.stairs.tops;
    const StairTable& there = climbs ? m_map.stairs.tops : m_map.stairs.bottoms;
    for (const StairEnd& end : here[at.z])
    {
        if (end.x != at.x || end.y != at.y || std::ranges::count(m_usedLinks, end.link) != 0)
            continue;
        for (int z = 1; z < MAP_LEVELS; ++z)
            for (const StairEnd& other : there[z])
                if (other.link == end.link && (other.x - at.x) * step.dx + (other.y - at.y) * step.dy > 0)
                {
                    m_usedLinks.push_back(end.link);
                    partner = {other.x, other.y, z};
                    return true;
                }
    }
    return false;
}

bool TextbookRoutes::TakeStairs(const CellPoint& at, int direction, bool climbs, int generation)
{
    CellPoint partner;
    if (!FindLink(at, direction, climbs, partner) ||
        !m_map.grid.IsCellWalkable(partner.x, partner.y, partner.z) || Cell(m_visited, partner))
        return false;
    // Stairs cost the levels between plus 2: from level 3 in wave 7 to level 5 gives 7 + 2 + 2 =
    // 11. FollowStairs takes off the same sum, so the two must change together.
    Put(partner, generation + std::abs(partner.z - at.z) + 2);
    return true;
}

// Costs as much as a straight step, but both cells beside the diagonal must be free to stand on,
// so that no corner is cut.
void TextbookRoutes::StepAslant(const CellPoint& at, int dx, int dy, int generation)
{
    const CellPoint to{at.x + dx, at.y + dy, at.z};
    if (to.y != 0 && !Cell(m_visited, to) && m_map.grid.At(to.x, to.y, at.z - 1).passage != 0 &&
        m_map.grid.IsCellBlocking(to.x, to.y, at.z - 1) && CanStand(to.x, to.y, at.z, true) &&
        CanStand(at.x, to.y, at.z, true) && CanStand(to.x, at.y, at.z, true))
        Put(to, generation + 1);
}

// Gives 0 off the map, on a level without a grid and for cells not reached, so Trace may ask about
// any neighbour on its level.
int TextbookRoutes::Distance(const CellPoint& cell) const
{
    const std::vector<int>& level = m_distance[cell.z];
    return MapGrid::IsColumn(cell.x, cell.y) && !level.empty() ? level[cell.x + cell.y * MAP_WIDTH] : 0;
}

// Moves cell and distance to the other end of a link, tops before bottoms. With exactly, the
// numbers must differ by what TakeStairs charged, such as 11 and 7 over two levels; without it,
// any end more than 1 nearer will do. On false both arguments stay as they were.
bool TextbookRoutes::FollowStairs(CellPoint& cell, int& distance, bool exactly) const
{
    for (const bool down : {true, false})
    {
        const StairTable& here = down ? m_map.stairs.tops : m_map.stairs.bottoms;
        const StairTable& there = down ? m_map.stairs.bottoms : m_map.stairs.tops;
        for (const StairEnd& end : here[cell.z])
            for (int z = 1; z < MAP_LEVELS && end.x == cell.x && end.y == cell.y; ++z)
                for (const StairEnd& other : there[z])
                {
                    const int reached = Distance({other.x, other.y, z});
                    if (other.link != end.link || reached < 1 ||
                        (exactly ? reached != distance - std::abs(z - cell.z) - 2 : reached >= distance - 1))
                        continue;
                    cell = {other.x, other.y, z};
                    distance = reached;
                    return true;
                }
    }
    return false;
}

// Returns the cells from start to goal, both included. It comes back empty when no step leads
// nearer or when the path would need more than 1000 cells. Straight neighbours head the list, so
// they win over aslant ones.
std::vector<CellPoint> TextbookRoutes::Trace(const CellPoint& from) const
{
    static constexpr int NEIGHBOURS[8][2] = {
        {1, 0}, {0, 1}, {-1, 0}, {0, -1}, {1, -1}, {1, 1}, {-1, -1}, {-1, 1}};
    CellPoint cell = from;
    int distance = Distance(cell);
    std::vector<CellPoint> path{cell};
    while (distance > 1)
    {
        const auto nearer = [&](const int(&step)[2]) {
            return Distance({cell.x + step[0], cell.y + step[1], cell.z}) == distance - 1;
        };
        const auto* straight = std::find_if(NEIGHBOURS, NEIGHBOURS + 4, nearer);
        // Only at the first cell do stairs come before an aslant step. Later they are tried when
        // no neighbour is nearer by one.
        if (path.size() == 1 && straight == NEIGHBOURS + 4 && FollowStairs(cell, distance, true))
        {
            path.push_back(cell);
            continue;
        }
        const auto* step = std::ranges::find_if(NEIGHBOURS, nearer);
        if (step != std::end(NEIGHBOURS))
        {
            cell = {cell.x + (*step)[0], cell.y + (*step)[1], cell.z};
            --distance;
        }
        else if (!FollowStairs(cell, distance, false))
            return {};
        if (path.size() == 1000)
            return {};
        path.push_back(cell);
    }
    return path;
}

// The step of StepStraight without waves, occupants or passage. A cell already visited does not
// end it: the stairs are still tried, since they may be reached from several sides.
void TextbookRoutes::FloodStep(const CellPoint& at, int direction)
{
    const Direction& step = DIRECTIONS[direction];
    const MapGrid& grid = m_map.grid;
    const CellPoint to{at.x + step.dx, at.y + step.dy, at.z};
    const int floor = grid.GetCellType(to.x, to.y, at.z - 1);
    const int below = grid.GetCellType(to.x, to.y, at.z - 2);
    if (!Cell(m_visited, to) && CanStand(to.x, to.y, to.z, false) && floor != 2 && floor != 108 &&
        below != step.descend)
    {
        if (grid.IsCellBlocking(to.x, to.y, at.z - 1))
            Put(to, 1);
        return;
    }
    const int ahead = grid.GetCellType(to.x, to.y, at.z);
    const bool climbs = ahead == step.climb || ahead == 29;
    if (!climbs && below != step.descend && floor != 31)
        return;
    Cell(m_visited, to) = 1;
    CellPoint partner;
    // The end of the stairs may be recorded at either of the two cells.
    if ((FindLink(at, direction, climbs, partner) || FindLink(to, direction, climbs, partner)) &&
        grid.IsCellWalkable(partner.x, partner.y, partner.z) && !Cell(m_visited, partner))
        Put(partner, 1);
}

// Floods from each entry of the accepted kinds, then writes the results to the grid in two passes.
// Marks stay from one entry to the next, so a later flood adds only what the earlier ones did not
// reach.
void TextbookRoutes::MarkFloors(const DeploymentPointTable& entries, MapGrid& grid)
{
    for (std::vector<int>& level : m_visited)
        std::ranges::fill(level, 0);
    m_usedLinks.clear();
    for (const DeploymentPoint& entry : entries.points)
    {
        const int kind = entry.kind;
        if (kind != 0 && kind != 1 && kind != 6 && (kind < 19 || kind > 56) && (kind < 72 || kind > 75))
            continue;
        m_queue.clear();
        Put({entry.x, entry.y, entry.level}, 1);
        for (size_t next = 0; next < m_queue.size(); ++next)
        {
            const CellPoint at = m_queue[next].cell;
            if (at.x >= 1 && at.x <= 128 && at.y >= 1 && at.y <= 128 && IsInsideMargins(at.x, at.y, at.z))
                for (int direction = 0; direction < 4; ++direction)
                    FloodStep(at, direction);
        }
    }

    const auto forAll = [](auto visit)
    {
        for (int z = 0; z < MAP_LEVELS - 1; ++z)
            for (int y = 0; y < MAP_DEPTH; ++y)
                for (int x = 0; x < MAP_WIDTH; ++x)
                    visit(x, y, z);
    };
    forAll(
        [&](int x, int y, int z)
        {
            const int below = grid.GetCellType(x, y, z - 1);
            const bool onStairs = below == 40 || below == 42 || below == 44 || below == 46;
            // Units stand one level above the block that carries them, so the flag at z comes from
            // the mark at z + 1.
            grid.SetCellFlag(
                x, y, z, IsInsideMargins(x, y, z) && !onStairs && Cell(m_visited, {x, y, z + 1}) != 0);
        });
    // Needs a pass of its own, as the room at a cell depends on flags at higher x and y. It is
    // kept as the size less one: a free square of 4 by 4 gives 3, a lone cell 0. A cell that is
    // not walkable keeps its old value.
    forAll(
        [&](int x, int y, int z)
        {
            const auto isFree = [&](int size)
            {
                for (int row = y; row < y + size; ++row)
                    for (int column = x; column < x + size; ++column)
                        if (!grid.At(column, row, z).walkable)
                            return false;
                return true;
            };
            for (int size = 4; size > 0; --size)
                if (isFree(size))
                {
                    grid.Edit(x, y, z)->clearance = (size - 1) & 3;
                    break;
                }
        });
}
