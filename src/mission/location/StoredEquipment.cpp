// What a zone holds for those who look around. Its caches hide most of it and share it: each search finds the
// next thing. A little lies beside them.

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "mission/location/Location.h"
#include "mission/location/PlayfieldCells.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/WorldItems.h"
#include "services/Random.h"

#include <algorithm>
#include <cstdlib>
#include <map>

namespace
{

template <class Action> void VisitCaches(const MapGrid& grid, const Action& action)
{
    for (int level = 0; level < MAP_LEVELS; level++)
        for (int x = 0; x < MAP_WIDTH; x++)
            for (int y = 0; y < MAP_DEPTH; y++)
                if (grid.GetCellType(x, y, level) == CELL_CACHE)
                    action(CellPoint{x, y, level});
}

bool Store(int id, int itemClass, bool isLoaded = false)
{
    return g_lpWorldItems->AddItem(
               {.id = id, .itemClass = itemClass, .isLoaded = isLoaded, .state = ITEM_STORED}) != -1;
}

// With a good supply of one kind of its ammunition. False when there is no room for more.
bool StoreGun(const WeaponRecord& gun)
{
    constexpr int FEWEST = 6;
    const int other = gun.m_AmmoIds[1];
    const int id = other >= 1 && GameRand() % 100 < 50 ? other : gun.m_AmmoIds[0];
    const EquipmentRecord* const ammunition = g_lpCharacterDatabase->GetEquipmentById(id);
    if (!ammunition || ammunition->IsBuiltIn())
        return Store(gun.m_nId, gun.m_nClass, true);
    if (!Store(gun.m_nId, gun.m_nClass))
        return false;
    for (int count = 0; count < GameRand() % 5 + FEWEST; count++)
        if (!Store(id, ammunition->m_nClass))
            return false;
    return true;
}

void LayOpenly(int id, int itemClass, const CellPoint& floor)
{
    constexpr int MAGAZINES = 2;
    if (g_lpCharacterDatabase->IsWeaponOfClass(id, itemClass))
        g_lpWorldItems->LayGun(id, floor, MAGAZINES);
    else
        g_lpWorldItems->AddItem({.floor = floor, .id = id, .itemClass = itemClass});
}

} // namespace

// Whoever searches one has to stand beside it.
void CLocation::CheckEquipmentCells()
{
    MapGrid& grid = m_pZoneMap->grid;
    VisitCaches(grid,
        [&](const CellPoint& cache)
        {
            const auto& [x, y, level] = cache;
            if (!IsCellInPlayfieldInterior(x, y, level) || !IsCellOpenToSky(grid, x, y, level + 1) ||
                !IsCellOpenToSky(grid, x + 1, y + 1, level))
                return;
            CellPoint beside{x, y, level + 1};
            const bool isReached = m_pSquad->FindFreeNeighbourCell(beside, -1) != -1 &&
                                   grid.IsCellFlagged(beside.x, beside.y, beside.z - 1) &&
                                   grid.At(beside.x, beside.y, beside.z - 1).passage != 0;
            if (!isReached)
                grid.SetCellType(x, y, level, CELL_SOLID);
        });
}

std::vector<CellPoint> CLocation::FindCaches() const
{
    std::vector<CellPoint> caches;
    VisitCaches(m_pZoneMap->grid,
        [&caches](const CellPoint& cache)
        {
            if (IsCellOnPlayfield(cache.x, cache.y, cache.z))
                caches.push_back(cache);
        });
    return caches;
}

// Where a new squad comes past: floors beside caches in the open, the nearest first. Teams take turns.
std::vector<CellPoint> CLocation::FindFloorsBesideCaches() const
{
    constexpr int NEAREST = 4;
    std::map<int32_t, CellPoint> starts;
    if (g_lpGameState->IsTeamGame())
        for (const SoldierRecord& soldier : m_pSquad->Soldiers())
            starts.insert({soldier.Team, {soldier.HomeX, soldier.HomeY, soldier.HomeLevel}});
    else
        starts.insert({0, m_Deployed});

    const auto distance = [](const CellPoint& from, const CellPoint& to)
    { return std::max(std::abs(from.x - to.x), std::abs(from.y - to.y)); };
    std::vector<CellPoint> floors;
    VisitCaches(m_pZoneMap->grid,
        [&](const CellPoint& cache)
        {
            CellPoint beside{cache.x, cache.y, cache.z + 1};
            if (m_pSquad->FindFreeNeighbourCell(beside, -1) != -1 &&
                std::ranges::all_of(
                    starts, [&](const auto& start) { return distance(start.second, beside) >= NEAREST; }) &&
                IsCellInPlayfieldInterior(beside.x, beside.y, beside.z) &&
                IsCellOpenToSky(m_pZoneMap->grid, beside.x, beside.y, beside.z))
                floors.push_back({beside.x, beside.y, beside.z - 1});
        });

    auto start = starts.begin();
    for (auto next = floors.begin(); next != floors.end(); next++)
    {
        const auto nearest = std::ranges::min_element(
            next, floors.end(), {}, [&](const CellPoint& floor) { return distance(start->second, floor); });
        std::rotate(next, nearest, nearest + 1); // the others keep their order
        if (++start == starts.end())
            start = starts.begin();
    }
    return floors;
}

void CLocation::PlaceStoredEquipment(std::span<const CellPoint> openPlaces)
{
    for (int item = 0; item < MAX_ITEMS; item++)
        if (const int state = m_pItems->m_Items[item].ItemState;
            state == ITEM_STORED || state == ITEM_OFFERED)
            m_pItems->RemoveItem(item);
    if (g_lpGameState->IsTeamGame() && !g_lpGameState->m_GameOptions[OPTION_ITEMS])
        return;

    if (FindCaches().empty())
        return;
    constexpr int HIDDEN_FOR_EACH_OPEN = 5;
    int hidden = 0;
    for (const auto& [itemClass, id] : g_lpGameState->m_LevelItems)
    {
        if (itemClass <= 0)
            return; // the end; a list that nobody filled holds zeros
        if (hidden == HIDDEN_FOR_EACH_OPEN && !openPlaces.empty())
        {
            LayOpenly(id, itemClass, openPlaces.front());
            openPlaces = openPlaces.subspan(1);
            hidden = 0;
            continue;
        }
        hidden++;
        const bool isGun = g_lpCharacterDatabase->IsWeaponOfClass(id, itemClass);
        if (!(isGun ? StoreGun(*g_lpCharacterDatabase->GetWeaponById(id)) : Store(id, itemClass)))
            return;
    }
}
