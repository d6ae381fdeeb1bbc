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
    return MapGrid::PointAt(place + LEVEL_CELLS);
}

// How far a search has come: which places it has seen, one bit each, and the distance of those it has gone
// through. Distances carry the number of their search, so that they need no clearing.
class SearchMarks
{
public:
    SearchMarks() : m_seen(MAP_CELLS / 32 + 2), m_distance(MAP_CELLS) {}

    void NewSearch()
    {
        std::ranges::fill(m_seen, 0u);
        m_search += 0x10000;
        if (m_search == 0)
        {
            std::ranges::fill(m_distance, 0u);
            m_search = 0x10000;
        }
    }

    void See(int place) { m_seen[place / 32u] |= 1u << (place & 31); }
    bool IsSeen(int place) const { return (m_seen[place / 32u] >> (place & 31) & 1) != 0; }

    // The nine places around one that is off the map's border, row by row from the lowest bit up.
    unsigned SeenAround(int place) const
    {
        return SeenInRow(place - MAP_WIDTH) | SeenInRow(place) << 3 | SeenInRow(place + MAP_WIDTH) << 6;
    }
    void SeeAround(int place, unsigned around)
    {
        SeeInRow(place - MAP_WIDTH, around & 7);
        SeeInRow(place, around >> 3 & 7);
        SeeInRow(place + MAP_WIDTH, around >> 6);
    }

    void SetDistance(int place, int distance)
    {
        m_distance[place] = m_search | static_cast<uint32_t>(distance);
    }
    // 0 for what the search has not gone through.
    int Distance(int place) const
    {
        const uint32_t distance = m_distance[place];
        return (distance & 0xffff0000) == m_search ? static_cast<int>(distance & 0xffff) : 0;
    }
    int Distance(const CellPoint& cell) const
    {
        return MapGrid::IsInside(cell.x, cell.y, cell.z - 1) ? Distance(PlaceOf(cell.x, cell.y, cell.z)) : 0;
    }

private:
    unsigned SeenInRow(int place) const
    {
        const unsigned first = static_cast<unsigned>(place - 1);
        const uint64_t two = m_seen[first / 32] | static_cast<uint64_t>(m_seen[first / 32 + 1]) << 32;
        return static_cast<unsigned>(two >> (first & 31)) & 7;
    }
    void SeeInRow(int place, uint64_t row)
    {
        const unsigned first = static_cast<unsigned>(place - 1);
        row <<= first & 31;
        m_seen[first / 32] |= static_cast<uint32_t>(row);
        m_seen[first / 32 + 1] |= static_cast<uint32_t>(row >> 32);
    }

    std::vector<uint32_t> m_seen;
    std::vector<uint32_t> m_distance;
    uint32_t m_search = 0;
};
