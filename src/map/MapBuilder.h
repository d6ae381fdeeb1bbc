#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "map/BuilderScript.h"
#include "map/BuildingLibrary.h"
#include "map/ZoneMap.h"

// Puts the map of a zone together from the buildings of its kind of place. The same files and the same state
// of the game's random numbers give the same map. Every level takes a new builder for all its zones.
class CMapBuilder
{
public:
    explicit CMapBuilder(MapHost& host) : m_host(host) { host.switchCells = host.specialCells = 0; }

    // The folder ends with a slash. The building library is read again only when the set differs from the
    // last one. A build that fails leaves an empty grid.
    bool BuildLevelMap(MapGrid& grid, std::string_view dir, std::string_view layoutName, int setId);

    std::vector<BuilderPoint> m_points; // in slots, until the level moves them onto standing cells
    int m_nCars = 0;
    bool m_bFailed = false; // the last map lacks buildings that its script asked for

private:
    struct SlotLink
    {
        Slot slot;
        int link = 0;
    };

    bool LoadMegaTileData(std::string_view dir);
    void LinkBuildings(const SlotPlan& plan);
    int LinkOf(Slot slot) const;
    void StampBuilding(MapGrid& grid, Slot slot, int id);
    void LinkCell(MapCell& cell, int link);

    MapHost& m_host;
    BuildingLibrary m_library;
    int m_nLoadedSet = -1;
    std::vector<SlotLink> m_links; // of buildings whose doors and switches belong together
};
