// What the mission's clock undoes again.

#include "campaign/GameState.h"
#include "mission/location/Location.h"
#include "services/GameFlags.h"

#include <algorithm>

void CLocation::AddMapMarker(const CellPoint& cell)
{
    constexpr int STEPS = 60;
    constexpr size_t MOST = 100;
    // Only they go on long enough for a cache to fill again.
    if (g_lpGameState->IsTeamGame() && m_MapMarkers.size() < MOST)
        m_MapMarkers.push_back({cell, m_nMissionClock + STEPS});
}

void CLocation::UpdateMapMarkers()
{
    if (g_bPaused)
        return;
    MapGrid& grid = m_pZoneMap->grid;
    std::erase_if(m_MapMarkers,
        [&](const MapMarker& marker)
        {
            if (m_nMissionClock < marker.expiry)
                return false;
            const auto& [x, y, level] = marker.cell;
            if (grid.GetCellType(x, y, level) == CELL_SOLID)
                grid.SetCellType(x, y, level, CELL_CACHE);
            return true;
        });
}
