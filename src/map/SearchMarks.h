#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "map/MapGrid.h"

// How far a search has come on each standing level, 1 to 26. Marks carry the number of their search, so that
// a new search starts clean without clearing the levels that earlier ones touched.
class SearchMarks
{
public:
    void NewSearch()
    {
        if (m_search == 0xffff0000)
        {
            m_levels = {};
            m_search = 0;
        }
        m_search += 0x10000;
    }

    uint32_t* Level(int z)
    {
        std::vector<uint32_t>& level = m_levels[z - 1];
        if (level.empty())
            level.resize(LEVEL_CELLS);
        return level.data();
    }
    bool IsVisited(uint32_t mark) const { return (mark & 0xffff0000) == m_search; }
    uint32_t Visited(int distance = 0) const { return m_search | static_cast<uint32_t>(distance); }

    // 0 for what the search has not reached.
    int Distance(int x, int y, int z) const
    {
        if (!MapGrid::IsColumn(x, y) || z < 1 || z > MAP_LEVELS || m_levels[z - 1].empty())
            return 0;
        const uint32_t mark = m_levels[z - 1][x + y * MAP_WIDTH];
        return IsVisited(mark) ? static_cast<int>(mark & 0xffff) : 0;
    }

private:
    std::array<std::vector<uint32_t>, MAP_LEVELS> m_levels;
    uint32_t m_search = 0;
};
