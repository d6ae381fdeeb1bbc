/*
 * Finds out which floors units can ever reach and writes the result into the map. A flood spreads
 * from each suitable deployment point over plain steps, stairs and ladders, and all floods share
 * one set of marks. Only when the last has ended does MarkFloors turn the marks into walkable
 * floors and their clearance, so the order of the calls matters.
 */
#include <algorithm>

#include "map/RouteFinder.h"

void CRouteFinder::PreCalculateRoute()
{
    m_map.deployment.Collect(m_map.grid);
    PreCalculateRouteForZone();
}

// Units enter play at these points, so floor that can't be reached from one is floor for nobody.
static bool StartsFlood(int kind)
{
    return kind == 0 || kind == 1 || kind == 6 || (kind >= 19 && kind <= 56) || (kind >= 72 && kind <= 75);
}

void CRouteFinder::PreCalculateRouteForZone()
{
    // FloodStep reads the footholds, so they have to match the grid before the first flood.
    m_map.footing.RefreshForMarking(m_map.grid);
    // Started once for all points, so that the marks of every flood add up for MarkFloors.
    m_marks.NewSearch();
    m_usedLinks.clear();
    for (const DeploymentPoint& point : m_map.deployment.points)
        if (StartsFlood(point.kind) && MapGrid::IsColumn(point.x, point.y) && point.level >= 1 &&
            point.level <= MAP_LEVELS)
            FloodFrom(point);
    MarkFloors();
}

void CRouteFinder::FloodFrom(const DeploymentPoint& point)
{
    m_nQueued = 0;
    Put(PlaceOf(point.x, point.y, point.level));
    for (int next = 0; next < m_nQueued; ++next)
    {
        const CellPoint at = CellOfPlace(m_queue[next]);
        // Such a place keeps its mark but leads no further. The bounds also keep the neighbours
        // looked at within 0 to 129.
        if (at.x < 1 || at.x > 128 || at.y < 1 || at.y > 128 || !IsInsideMargins(at.x, at.y, at.z))
            continue;
        for (const Step& step : STEPS)
            FloodStep(at, step);
    }
}

void CRouteFinder::FloodStep(const CellPoint& at, const Step& step)
{
    const int x = at.x + step.dx;
    const int y = at.y + step.dy;
    const int place = PlaceOf(x, y, at.z);
    const Foothold hold = m_map.footing.holds[place];
    const bool fresh = !m_marks.IsSeen(place);
    const MapGrid& grid = m_map.grid;
    const int floor = grid.GetCellType(x, y, at.z - 1);
    const int below = grid.GetCellType(x, y, at.z - 2);
    // A place without stairs, or a fresh one with plain floor underfoot, is an ordinary step.
    // Everything else goes on to the stairs below.
    if (!hold.stairs || (fresh && hold.body && !IsFreeType(floor) && below != step.descend))
    {
        if (fresh && hold.body && hold.floor)
            Put(place);
        return;
    }

    const int ahead = grid.GetCellType(x, y, at.z);
    const bool climbs = ahead == step.climb || ahead == CELL_LADDER;
    if (!climbs && below != step.descend && floor != CELL_LADDER_EXIT)
        return;
    // The foot or head of a stair is marked but not queued; the flood goes on from the partner at
    // its other end.
    m_marks.See(place);
    CellPoint partner;
    if ((FindLink(at, step, climbs, partner) || FindLink({x, y, at.z}, step, climbs, partner)) &&
        grid.IsCellWalkable(partner.x, partner.y, partner.z))
        if (const int other = PlaceOf(partner.x, partner.y, partner.z); !m_marks.IsSeen(other))
            Put(other);
}

void CRouteFinder::MarkFloors()
{
    MapCell* cells = m_map.grid.EditAll().data();
    for (int z = 0; z < MAP_LEVELS; ++z, cells += LEVEL_CELLS)
    {
        // The side of the largest walkable square that starts at each cell, in this row and the one before
        // it: a square grows by one when its three neighbours towards +x and +y allow it.
        int below[MAP_WIDTH + 1] = {};
        for (int y = MAP_DEPTH - 1; y >= 0; --y)
        {
            int sides[MAP_WIDTH + 1] = {};
            for (int x = MAP_WIDTH - 1; x >= 0; --x)
            {
                const int index = x + y * MAP_WIDTH;
                MapCell& floor = cells[index];
                const bool inside = IsInsideMargins(x, y, z);
                const int type = z > 0 ? (&floor - LEVEL_CELLS)->type : 0;
                const bool onStairs = IsStairType(type) && type % 2 == 0;
                const bool reached = inside && !onStairs && m_marks.IsSeen(PlaceOf(x, y, z + 1));
                // Nothing walks on top of the highest cells.
                if (z < MAP_LEVELS - 1)
                    floor.walkable = reached;
                // The side stays 0 here, which stops any square from growing across this cell.
                if (!floor.walkable || !inside)
                    continue;
                sides[x] = 1 + std::min({sides[x + 1], below[x], below[x + 1]});
                // Stored as side minus one, in two bits: neighbours of 2, 3 and 1 give side 2 and
                // clearance 1, and sides of 4 or more give 3.
                if (reached)
                    floor.clearance = static_cast<uint8_t>(std::min(sides[x], 4) - 1) & 3;
            }
            std::ranges::copy(sides, below);
        }
    }
}
