// What a map shows by codes in its cells.

#include "map/ZoneMap.h"
#include "mission/level/Level.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/location/Location.h"
#include "mission/objective/MissionVehicles.h"
#include "mission/objective/ObjectTypes.h"

// How many vehicles of a mission stand on the map from the beginning.
static size_t CountVehicles(const CLevel& level)
{
    constexpr size_t GENERATORS = 4;
    constexpr size_t TOTEMS = 2;
    if (level.m_nLevelType == LEVEL_FCP)
        return GENERATORS;
    return level.m_nLevelType == LEVEL_MONASTERY_INSIDE && level.m_nZone == 0 ? TOTEMS : 0;
}

void CLocation::CreateMapObjects()
{
    std::vector<VehicleRecord>& vehicles = m_Progress.vehicles;
    if (vehicles.empty())
        vehicles.resize(CountVehicles(*g_lpLevel));
    size_t placed = 0;
    const auto place = [&](int type, const CellPoint& cell)
    {
        if (placed < vehicles.size())
            PlaceVehicleOfMap(vehicles[placed++], type, cell);
    };

    constexpr int GENERATOR = 109;
    constexpr int TOTEM = 124;
    const std::span<const MapCell> cells = m_pZoneMap->grid.Cells();
    constexpr TypeSet SWITCHES{CELL_SWITCH_UP, CELL_SWITCH_DOWN, CELL_SWITCH_USED};
    for (size_t i = 0; i < cells.size(); i++)
    {
        const bool isSwitch = SWITCHES.Has(cells[i].type);
        if (!cells[i].object && !isSwitch)
            continue;
        const int index = static_cast<int>(i);
        const CellPoint cell{index % MAP_WIDTH, index / MAP_WIDTH % MAP_DEPTH, index / LEVEL_CELLS};
        if (isSwitch)
            m_pAnims->AddSwitch(cell);
        if (!cells[i].object)
            continue;
        if (cells[i].kind == GENERATOR)
            place(OBJECT_GENERATOR, cell);
        else if (cells[i].kind == TOTEM && g_lpLevel->m_nLevelType == LEVEL_MONASTERY_INSIDE)
            place(OBJECT_TOTEM, cell);
    }
}
