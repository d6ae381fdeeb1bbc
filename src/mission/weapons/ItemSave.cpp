// Things in a saved mission.

#include "map/MapGrid.h"
#include "mission/level/Level.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/WorldItems.h"
#include "services/SavedState.h"

#include <algorithm>

// Writes the items and their markers behind a tag, reads them back in the same order, and reports
// values that are out of range.
constexpr std::string_view TAG = "INVENTORY CLASS";

void CWorldItems::Save(ByteWriter& out) const
{
    WriteTag(out, TAG);
    StateWriter{out}(m_Items, m_Markers.m_Markers);
}

// The zone is held against g_lpLevel, so the level has to be there before Load.
static bool IsSound(const ItemRecord& item)
{
    constexpr int32_t LAST_KIND = 255;
    const CellPoint& cell = item.cell;
    // A default cell passes as it is. For others z may be from -1 to MAP_LEVELS, both included.
    const bool isPlace =
        cell == CellPoint() || (MapGrid::IsColumn(cell.x, cell.y) && cell.z >= -1 && cell.z <= MAP_LEVELS);
    return item.ItemState >= ITEM_FREE && item.ItemState <= ITEM_LOADED && item.ItemClass >= 0 &&
           item.ItemClass <= LAST_KIND && item.ItemId >= 0 && item.ItemId <= LAST_KIND &&
           IsItemOrNone(item.Magazine) && item.OwnerSoldier >= -1 && item.OwnerSoldier < MAX_SQUAD &&
           isPlace && item.Zone >= 0 && item.Zone < std::ssize(g_lpLevel->m_Zones);
}

bool CWorldItems::Load(ByteReader& in)
{
    if (!ReadTag(in, TAG))
        return false;
    StateReader{in}(m_Items, m_Markers.m_Markers);
    // A saved slot number means nothing among the present sprites.
    for (ItemRecord& item : m_Items)
        item.hSprite = -1;
    // The old items are overwritten by now, so after false there is nothing to go back to.
    return in.Ok() && std::ranges::all_of(m_Items, IsSound) &&
           std::ranges::all_of(m_Markers.m_Markers,
               [](const auto& marker) { return IsItemOrNone(marker.base) && IsItemOrNone(marker.item); });
}
