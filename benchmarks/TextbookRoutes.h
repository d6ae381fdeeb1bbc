#pragma once

#include <array>
#include <vector>

#include "map/RouteFinder.h"

// The route search as one writes it first: it clears its grids for each search and asks the map about every
// cell each time it comes by.
class TextbookRoutes
{
public:
    explicit TextbookRoutes(const ZoneMap& map) : m_map(map) {}

    // The search across levels that soldiers use.
    bool FindRoute(const CellPoint& start, const CellPoint& goal, int moverSlot, Route& route);
    // Marks what units reach from the entries, and the room there, on the grid of the same map.
    void MarkFloors(const DeploymentPointTable& entries, MapGrid& grid);

private:
    struct Entry
    {
        CellPoint cell;
        int generation = 0;
    };

    bool CanStand(int x, int y, int z, bool checkOccupants) const;
    bool IsDirectPathClear(const CellPoint& start, const CellPoint& goal) const;
    bool Spread(const CellPoint& start, const CellPoint& goal);
    void StepStraight(const CellPoint& at, int direction, int generation);
    void StepAslant(const CellPoint& at, int dx, int dy, int generation);
    void FloodStep(const CellPoint& at, int direction);
    bool FindLink(const CellPoint& at, int direction, bool climbs, CellPoint& partner);
    bool TakeStairs(const CellPoint& at, int direction, bool climbs, int generation);
    void Put(const CellPoint& cell, int generation);
    std::vector<CellPoint> Trace(const CellPoint& from) const;
    bool FollowStairs(CellPoint& cell, int& distance, bool exactly) const;
    int Distance(const CellPoint& cell) const;
    int& Cell(std::array<std::vector<int>, MAP_LEVELS + 1>& levels, const CellPoint& cell) const;

    const ZoneMap& m_map;
    int m_moverSlot = NO_SLOT;
    // By standing level, made when a search first comes there.
    std::array<std::vector<int>, MAP_LEVELS + 1> m_distance;
    std::array<std::vector<int>, MAP_LEVELS + 1> m_visited;
    std::vector<Entry> m_queue;
    std::vector<int> m_usedLinks;
};
