/*
 * Finds cells for mission objects that leave the squad a way round them. FindDeploySpot draws
 * unused points at random by PickObjectPoint, seeks clear room near each, comes closer step by
 * step and at last takes the farthest cell that has room. LeavesWayOpen decides in each case
 * whether an area would cut the ground apart. FindReach has to run first for that last resort:
 * with m_Reach empty, FindFarthestSpot finds nothing, while CanSquadReach takes every cell as
 * reachable.
 */
#include "map/RouteFinder.h"
#include "map/ZoneMap.h"
#include "mission/location/Location.h"
#include "mission/units/Placement.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <utility>

// The places that a level offers to mission objects.

std::optional<CellPoint> CLocation::PickObjectPoint(int minimumDistance, int x, int y, ObjectLevel level)
{
    struct Candidate
    {
        CellPoint cell;
        // Points at the flag in the list the point came from, so that the choice can be marked
        // there.
        bool* used;
    };
    std::vector<Candidate> candidates;
    const auto consider = [&](const CellPoint& cell, bool& used)
    {
        const int distance = DistanceBetweenPoints(static_cast<float>(x), static_cast<float>(y),
            static_cast<float>(CellCentre(cell.x)), static_cast<float>(CellCentre(cell.y)));
        const bool isOnMainLevel = cell.z == m_nMainLevel;
        // Any takes both. Otherwise the two sides must agree: Main wants a cell on the main level,
        // another value wants one off it.
        const bool fits = level == ObjectLevel::Any || isOnMainLevel == (level == ObjectLevel::Main);
        if (!used && fits && distance > minimumDistance &&
            IsOpenFloor(m_pZoneMap->grid, cell.x, cell.y, cell.z - 1))
            candidates.push_back({cell, &used});
    };
    for (ObjectivePoint& point : m_ObjectivePoints)
        if (point.type == 0)
            consider(point.cell, point.used);
    if (level != ObjectLevel::Main)
        for (DeploymentPoint& point : m_pZoneMap->deployment.OfKind(POINT_OBJECT))
            consider(point.Cell(), point.used);
    // Must come before the draw, which would otherwise divide by zero.
    if (candidates.empty())
        return std::nullopt;

    // The point stays used even if the caller finds no room near it, so each further try draws
    // another one and the points run out in the end.
    const Candidate& chosen = candidates[GameRand() % candidates.size()];
    *chosen.used = true;
    return chosen.cell;
}

std::optional<CellPoint> CLocation::FindDeploySpot(int distance, ObjectLevel level, int radius, int size)
{
    constexpr int TRIES = 101;
    constexpr int LEAST_DISTANCE = 100;
    // Fixed from the first distance: 400 gives rounds at 400, 300, 200 and 100. A distance below
    // 100 still gets its one round.
    const int step = distance / 4;
    do
    {
        for (int i = 0; i < TRIES; ++i)
        {
            const std::optional<CellPoint> point =
                PickObjectPoint(distance, CellCentre(m_Deployed.x), CellCentre(m_Deployed.y), level);
            if (!point)
                break; // and none of the tries left would find one
            if (const std::optional<CellPoint> spot = FindClearSpot(*point, radius, size))
                return spot;
        }
        distance -= step;
    } while (distance >= LEAST_DISTANCE);
    ReportWarning("Last Resort");
    return FindFarthestSpot(std::max(size, 2), level);
}

std::optional<CellPoint> CLocation::FindFarthestSpot(int size, ObjectLevel level) const
{
    std::optional<CellPoint> farthest;
    int most = -1;
    for (int place = 0; place < static_cast<int>(m_Reach.size()); place++)
    {
        const CellPoint cell = CellOfPlace(place);
        // Counted in cells along the longer axis, not as the crow flies; levels don't matter.
        // Starting from -1, even the landing cell may qualify, and of equals the first one stays.
        const int distance = std::max(std::abs(cell.x - m_Deployed.x), std::abs(cell.y - m_Deployed.y));
        const bool fits = level != ObjectLevel::Main || cell.z == m_nMainLevel;
        // HasRoomFor comes last because it searches the surroundings, which is needed only for
        // cells farther than the best so far.
        if (!fits || distance <= most || !m_Reach[place] || !HasRoomFor(size, cell))
            continue;
        farthest = cell;
        most = distance;
    }
    return farthest;
}

std::optional<CellPoint> CLocation::FindClearSpot(const CellPoint& near, int radius, int size) const
{
    // The way round is tested for an area of at least 2 by 2, even for an object of size 1.
    return ::FindClearSpot(*m_pZoneMap, near, radius, size,
        [&](const CellPoint& corner) { return LeavesWayOpen(std::max(size, 2), corner); });
}

std::optional<CellPoint> CLocation::FindDropSpot(int x, int y, int size) const
{
    return ::FindDropSpot(
        *m_pZoneMap, x, y, size, [&](const CellPoint& corner) { return LeavesWayOpen(size, corner); });
}

// --- Where the squad can go.

void CLocation::FindReach()
{
    m_Reach.clear();
    if (m_Deployed.x != -1)
        m_Reach = m_pRouteFinder->FindReachable(m_Deployed);
}

bool CLocation::CanSquadReach(const CellPoint& cell) const
{
    if (m_Reach.empty())
        return true;
    const MapGrid& grid = m_pZoneMap->grid;
    // The bounds are tested first, since PlaceOf then gives an index into m_Reach.
    return MapGrid::IsInside(cell.x, cell.y, cell.z - 1) && m_Reach[PlaceOf(cell.x, cell.y, cell.z)] &&
           IsOpenFloor(grid, cell.x, cell.y, cell.z - 1) &&
           IsFreeType(grid.GetCellType(cell.x, cell.y, cell.z)) && IsOnPlayfield(FloorCentre(cell));
}

bool CLocation::HasRoomFor(int size, const CellPoint& corner) const
{
    return IsAreaClear(*m_pZoneMap, size, corner.x, corner.y, corner.z, false) && LeavesWayOpen(size, corner);
}

static bool IsStairNear(const StairLinks& stairs, int size, const CellPoint& corner)
{
    const auto isNear = [&](const StairEnd& end)
    {
        // The area and a ring of one cell around it: size 2 at column 10 covers columns 9 to 12.
        return end.x >= corner.x - 1 && end.x <= corner.x + size && end.y >= corner.y - 1 &&
               end.y <= corner.y + size;
    };
    return corner.z < MAP_LEVELS && (std::ranges::any_of(stairs.tops[corner.z], isNear) ||
                                        std::ranges::any_of(stairs.bottoms[corner.z], isNear));
}

// Whoever stood on one side of the area can still walk round it to all others.
bool CLocation::LeavesWayOpen(int size, const CellPoint& corner) const
{
    if (IsStairNear(m_pZoneMap->stairs, size, corner))
        return false;
    constexpr int MARGIN = 4; // how far the detour may lead
    constexpr int MOST = 16;
    // For size 2 the window is 10 cells wide, with the area at 4 and 5 and its ring from 3 to 6.
    // Up to size 8 the full margin fits on both sides.
    const int width = std::min(size + 2 * MARGIN, MOST);
    const auto isFree = [&](int x, int y)
    {
        const bool isTaken = x >= MARGIN && x < MARGIN + size && y >= MARGIN && y < MARGIN + size;
        return !isTaken && CanSquadReach({corner.x - MARGIN + x, corner.y - MARGIN + y, corner.z});
    };

    std::array<std::array<bool, MOST>, MOST> isSeen{};
    std::vector<std::pair<int, int>> queue;
    const auto visit = [&](int x, int y)
    {
        if (x < 0 || y < 0 || x >= width || y >= width || isSeen[x][y] || !isFree(x, y))
            return;
        isSeen[x][y] = true;
        queue.emplace_back(x, y);
    };
    int parts = 0;
    // Walks the ring; the cells of the area itself are never free. Each free cell not seen yet
    // starts a new part, which is then filled completely.
    for (int x = MARGIN - 1; x <= MARGIN + size; x++)
        for (int y = MARGIN - 1; y <= MARGIN + size; y++)
        {
            const size_t before = queue.size();
            visit(x, y);
            parts += queue.size() > before;
            // The queue is never emptied, so starting at before handles just the cells of this
            // part.
            for (size_t next = before; next < queue.size(); next++)
            {
                // A copy, because visit may grow the queue and move its contents.
                const auto [atX, atY] = queue[next];
                for (const auto& [dx, dy] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}})
                    visit(atX + dx, atY + dy);
            }
        }
    // Two parts mean that the area separates them; none means that nobody can stand beside it.
    return parts == 1;
}
