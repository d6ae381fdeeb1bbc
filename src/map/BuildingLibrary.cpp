/*
 * Reads a library of buildings from bytes: a header, records of fixed size, then the cells that
 * the buildings share. Columns hold places in that list, which are checked against the announced
 * cell count before the cells themselves are read. A local result collects it all and replaces the
 * library at the end; Find then looks up a building by its id.
 */
#include "map/BuildingLibrary.h"

#include <algorithm>
#include <array>
#include <cstring>

#include "map/MapLayout.h"
#include "services/ByteReader.h"
#include "services/Report.h"

// Three tables of 100 values, for first cell, lowest and highest level, then id, width and depth
// from 300 on.
static constexpr size_t BUILDING_VALUES = 304;
static constexpr size_t MAX_COLUMNS = 100;

const Building* BuildingLibrary::Find(int id) const
{
    // The first with that id. The pointer holds only until buildings changes.
    const auto building = std::ranges::find(buildings, id, &Building::id);
    return building == buildings.end() ? nullptr : &*building;
}

static bool IsUsable(const BuildingColumn& column, size_t cellCount)
{
    // The caller has ruled out lowest above highest. First cell 10 with levels 2 to 5 takes cells
    // 10 to 13, so cellCount must be at least 14.
    return column.lowest >= 0 && column.highest < MAP_LEVELS &&
           size_t{column.firstCell} + column.highest - column.lowest < cellCount;
}

// False for one that would stand on its neighbours.
static bool ReadBuilding(ByteReader& reader, size_t cellCount, Building& building)
{
    // The whole record is read before anything is refused, so the reader then stands at the next
    // one.
    std::array<int32_t, BUILDING_VALUES> values{};
    for (int32_t& value : values)
        value = reader.I32();
    building.id = values[300];
    building.width = values[301];
    building.depth = values[302];
    if (building.width <= 0 || building.depth <= 0)
        return true; // an empty lot
    if (building.width > SLOT_CELLS || building.depth > SLOT_CELLS)
        return false;

    // Columns start empty and stay so when the loop skips or refuses them.
    building.columns.resize(static_cast<size_t>(building.width) * building.depth);
    for (size_t i = 0; i < building.columns.size(); ++i)
    {
        const BuildingColumn column{
            static_cast<uint32_t>(values[i]), values[MAX_COLUMNS + i], values[2 * MAX_COLUMNS + i]};
        if (column.lowest > column.highest)
            continue;
        if (IsUsable(column, cellCount))
            building.columns[i] = column;
        else
            ReportError("Building %d has no column %d", building.id, static_cast<int>(i));
    }
    return true;
}

LibraryResult ReadBuildingLibrary(std::span<const uint8_t> bytes, BuildingLibrary& library)
{
    ByteReader reader(bytes);
    const auto magic = reader.Take(4);
    reader.Skip(4);
    if (!reader.Ok())
        return LibraryResult::DAMAGED;
    if (std::memcmp(magic.data(), "MAPC", 4) != 0)
        return LibraryResult::NOT_A_LIBRARY;

    const size_t cellCount = reader.U32();
    const size_t buildingCount = reader.U32();
    // Dividing can't overflow as a product could, and too large a count is refused before the
    // loop.
    if (buildingCount > reader.Left() / (BUILDING_VALUES * 4))
        return LibraryResult::DAMAGED;
    BuildingLibrary result;
    for (size_t i = 0; i < buildingCount; ++i)
        if (Building building; ReadBuilding(reader, cellCount, building))
            result.buildings.push_back(std::move(building));
        else
            ReportError("Building %d is too large", building.id);

    const auto cells = reader.Take(cellCount * sizeof(MapCell));
    if (!reader.Ok())
        return LibraryResult::DAMAGED;
    result.cells.resize(cellCount);
    if (!cells.empty())
        std::memcpy(result.cells.data(), cells.data(), cells.size());
    library = std::move(result);
    return LibraryResult::OK;
}
