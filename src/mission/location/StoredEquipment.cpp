// What a zone holds for those who look around. Its caches share it: each search finds the next thing.

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "mission/location/Location.h"
#include "mission/location/PlayfieldCells.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/WorldItems.h"
#include "services/Random.h"

namespace
{

// Goes through the grid from the lowest level up, then by x, then by y. The action may change the
// type of the cell it is given, as CheckEquipmentCells does, since each cell is looked at just
// once.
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
    // A second kind of ammunition, if the gun has one, is taken half the time: a roll of 49 takes
    // it, a roll of 50 the first kind.
    const int id = other >= 1 && GameRand() % 100 < 50 ? other : gun.m_AmmoIds[0];
    const EquipmentRecord* const ammunition = g_lpCharacterDatabase->GetEquipmentById(id);
    // Without separate ammunition to find, the gun has to be stored loaded; otherwise it lies
    // there empty beside its supply.
    if (!ammunition || ammunition->IsBuiltIn())
        return Store(gun.m_nId, gun.m_nClass, true);
    if (!Store(gun.m_nId, gun.m_nClass))
        return false;
    for (int count = 0; count < GameRand() % 5 + FEWEST; count++)
        if (!Store(id, ammunition->m_nClass))
            return false;
    return true;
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
            // A cache that nobody can stand beside becomes solid, so FindCaches no longer counts
            // it. This has to happen before PlaceStoredEquipment, which places nothing in a zone
            // without caches.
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

void CLocation::PlaceStoredEquipment()
{
    // Whatever was stored or offered before goes first, even if nothing new follows. The squad's
    // items stay in the same table from zone to zone, so the leftovers of the last zone would
    // otherwise turn up in this one.
    for (int item = 0; item < MAX_ITEMS; item++)
        if (const int state = m_pItems->m_Items[item].ItemState;
            state == ITEM_STORED || state == ITEM_OFFERED)
            m_pItems->RemoveItem(item);
    if (g_lpGameState->IsTeamGame() && !g_lpGameState->m_GameOptions[OPTION_ITEMS])
        return;

    if (FindCaches().empty())
        return;
    for (const auto& [itemClass, id] : g_lpGameState->m_LevelItems)
    {
        if (itemClass <= 0)
            return; // the end; a list that nobody filled holds zeros
        const bool isGun = g_lpCharacterDatabase->IsWeaponOfClass(id, itemClass);
        // The first thing that finds no room ends the whole list, so what stands early in it has
        // the better chance.
        if (!(isGun ? StoreGun(*g_lpCharacterDatabase->GetWeaponById(id)) : Store(id, itemClass)))
            return;
    }
}
