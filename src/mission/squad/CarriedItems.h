/*
 * Short helpers that reach the mission's shared item records by index and answer simple questions
 * about them.
 */
#pragma once

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "mission/weapons/WorldItems.h"
#include "services/GameFlags.h"

// What the items are that soldiers have to do with.

inline ItemRecord& Item(int index)
{
    return g_lpWorldItems->m_Items[index];
}
inline bool IsSameKind(const ItemRecord& item, const ItemRecord& other)
{
    // Both must agree; an equal id in another class is another kind of item.
    return item.ItemClass == other.ItemClass && item.ItemId == other.ItemId;
}
inline bool IsGun(const ItemRecord& item)
{
    return g_lpCharacterDatabase->IsWeaponOfClass(item.ItemId, item.ItemClass);
}
inline bool HasEndlessAmmunition()
{
    // Either switch alone is enough.
    return g_DebugChoice.endlessAmmunition || g_lpGameState->m_GameOptions[OPTION_ENDLESS_AMMUNITION];
}
