#include "mission/weapons/WorldItems.h"

CWorldItems* g_lpWorldItems = nullptr;

int CWorldItems::AddItem(const ItemRecord& item)
{
    for (int index = 0; index < MAX_ITEMS; index++)
        if (m_Items[index].ItemState == ITEM_FREE)
        {
            m_Items[index] = item;
            return index;
        }
    return -1;
}

void CWorldItems::RemoveItem(int index)
{
    if (index >= 0 && index < MAX_ITEMS)
        m_Items[index] = {};
}

void CWorldItems::ExpireDroppedItems() {}

void CWorldItems::RestoreAfterLoad() {}

void CWorldItems::Hash(StateHash& hash) const
{
    for (const ItemRecord& item : m_Items)
        if (item.ItemState != ITEM_FREE)
            hash.Add(item.ItemState, item.ItemClass, item.ItemId, item.Rounds, item.Magazine,
                item.OwnerSoldier, item.cell.x, item.cell.y, item.cell.z, item.hSprite, item.ExpiryTime);
}
