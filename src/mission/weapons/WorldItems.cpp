#include "mission/weapons/WorldItems.h"

#include "campaign/CharacterDatabase.h"
#include "mission/squad/PlayerCharacter.h"

#include <algorithm>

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

bool CWorldItems::PickUpItem(int itemClass, int itemId, int soldier, int source, bool toHand)
{
    SoldierRecord& carrier = g_lpPlayerCharacter->Soldiers()[soldier];
    const auto place = std::ranges::find(carrier.Inventory, -1);
    toHand &= carrier.ItemInHand == -1;
    if ((!toHand && place == carrier.Inventory.end()) ||
        g_lpCharacterDatabase->GetItemWeight(itemId, itemClass) > carrier.CarryCapacity)
        return false;
    if (source == -1)
    {
        const bool isWeapon = g_lpCharacterDatabase->IsWeaponOfClass(itemId, itemClass);
        const EquipmentRecord* const equipment = g_lpCharacterDatabase->GetEquipmentById(itemId);
        source = AddItem({.ItemClass = itemClass,
            .ItemId = itemId,
            .Rounds = isWeapon || !equipment ? 0 : equipment->m_nCapacity});
        if (source == -1)
            return false;
    }
    m_Items[source].ItemState = ITEM_CARRIED;
    m_Items[source].OwnerSoldier = soldier;
    (toHand ? carrier.ItemInHand : *place) = source;
    g_lpPlayerCharacter->UpdateCarryCapacity(soldier);
    return true;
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
