#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "map/Geometry.h"
#include "map/MapGrid.h"

// A standing place as one number: the index of its floor cell. Standing levels run from 1 to 26.
constexpr int PlaceOf(int x, int y, int z)
{
    return MapGrid::Index(x, y, z - 1);
}
constexpr CellPoint CellOfPlace(int place)
{
    return {place % MAP_WIDTH, place / MAP_WIDTH % MAP_DEPTH, place / LEVEL_CELLS + 1};
}

// How far a search has come: which places it has seen, one bit each, and how far those are from its origin.
class SearchMarks
{
public:
    SearchMarks() : m_seen(MAP_CELLS / 8 + 4), m_distance(MAP_CELLS) {}

    void NewSearch() { std::ranges::fill(m_seen, uint8_t{0}); }

    void See(int place, int distance = 0)
    {
        m_seen[place / 8] |= static_cast<uint8_t>(1 << (place & 7));
        m_distance[place] = static_cast<uint16_t>(distance);
    }
    bool IsSeen(int place) const { return (m_seen[place / 8] >> (place & 7) & 1) != 0; }
    // The nine places around one that is off the map's border, row by row from the lowest bit up.
    unsigned SeenAround(int place) const
    {
        return SeenInRow(place - MAP_WIDTH) | SeenInRow(place) << 3 | SeenInRow(place + MAP_WIDTH) << 6;
    }
    // 0 for what the search has not seen.
    int Distance(const CellPoint& cell) const
    {
        if (!MapGrid::IsInside(cell.x, cell.y, cell.z - 1))
            return 0;
        const int place = PlaceOf(cell.x, cell.y, cell.z);
        return IsSeen(place) ? m_distance[place] : 0;
    }

private:
    unsigned SeenInRow(int place) const
    {
        const unsigned first = static_cast<unsigned>(place - 1);
        return (m_seen[first / 8] | static_cast<unsigned>(m_seen[first / 8 + 1]) << 8) >> (first & 7) & 7;
    }

    std::vector<uint8_t> m_seen;
    std::vector<uint16_t> m_distance;
};
