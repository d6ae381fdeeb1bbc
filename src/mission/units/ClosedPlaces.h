#pragma once

#include "map/MapGrid.h"

#include <ranges>
#include <utility>
#include <vector>

// While it lives, no way leads through these places.
class ClosedPlaces
{
public:
    explicit ClosedPlaces(MapGrid& grid) : m_Grid(grid) {}
    ~ClosedPlaces() { Open(); }
    ClosedPlaces(const ClosedPlaces&) = delete;
    ClosedPlaces& operator=(const ClosedPlaces&) = delete;

    void Close(const CellPoint& place)
    {
        m_Places.emplace_back(place, m_Grid.GetCellType(place.x, place.y, place.z));
        m_Grid.SetCellType(place.x, place.y, place.z, CELL_SOLID);
    }
    void Open() // the last one first: some have been closed twice
    {
        for (const auto& [place, type] : std::views::reverse(m_Places))
            m_Grid.SetCellType(place.x, place.y, place.z, type);
        m_Places.clear();
    }
    size_t Count() const { return m_Places.size(); }

private:
    MapGrid& m_Grid;
    std::vector<std::pair<CellPoint, int>> m_Places;
};
