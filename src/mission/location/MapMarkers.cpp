// What the mission's clock undoes again.

#include "campaign/GameState.h"
#include "mission/location/Location.h"
#include "mission/units/UnitGeometry.h"
#include "services/GameFlags.h"

#include <algorithm>

// Notes a cell to be looked at again 60 steps of the mission clock later: added at 1000, it
// expires at 1060. Once there are 100 markers, no more are noted.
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
            // A cell that has become something else in the meantime is left alone, but its marker
            // goes all the same.
            if (grid.GetCellType(x, y, level) == CELL_SOLID)
                grid.SetCellType(x, y, level, CELL_CACHE);
            return true;
        });
}

void CLocation::AddTimedEntry(
    const CellPoint& cell, int turns, int size, const std::array<int32_t, 3>& values)
{
    constexpr size_t MOST = 10;
    constexpr std::array RADII = {160, 320, 480, 640};
    // An eleventh entry, or a size outside 0 to 3, is dropped without a word.
    if (m_TimedEntries.size() < MOST && size >= 0 && size < std::ssize(RADII))
        m_TimedEntries.push_back({turns, RADII.at(size), FloorCentre(cell), values});
}

const TimedEntry* CLocation::FindTimedEntryNear(const WorldPoint& at) const
{
    // The first added wins where circles overlap, and the edge itself is outside. The pointer
    // leads into the vector, so it holds only until entries are added or erased.
    const auto found = std::ranges::find_if(m_TimedEntries,
        [&](const TimedEntry& entry) { return RoundedDistance2D(at, entry.centre) < entry.radius; });
    return found == m_TimedEntries.end() ? nullptr : &*found;
}

void CLocation::UpdateTimedEntries()
{
    // Counts down before the test: an entry of 2 turns survives two updates and goes at the third.
    std::erase_if(m_TimedEntries, [](TimedEntry& entry) { return --entry.turns < 0; });
}
