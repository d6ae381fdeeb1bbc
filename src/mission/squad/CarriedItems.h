#pragma once

#include "campaign/CharacterDatabase.h"
#include "mission/weapons/WorldItems.h"

// What the items are that soldiers have to do with.

inline ItemRecord& Item(int index)
{
    return g_lpWorldItems->m_Items[index];
}
inline bool IsSameKind(const ItemRecord& item, const ItemRecord& other)
{
    return item.ItemClass == other.ItemClass && item.ItemId == other.ItemId;
}
inline bool IsGun(const ItemRecord& item)
{
    return g_lpCharacterDatabase->IsWeaponOfClass(item.ItemId, item.ItemClass);
}
