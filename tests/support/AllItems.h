#pragma once

#include "campaign/Depot.h"
#include "campaign/Kits.h"

// By kind: what the stock and all kits hold together. Whoever equips the squad may not change it.
inline CCampaign::ItemTable CountAllItems()
{
    CCampaign::ItemTable total{};
    for (const WeaponRecord& weapon : g_lpCharacterDatabase->m_Weapons)
        total[FindWeaponKind(weapon.m_nId)] += g_lpCampaign->m_WeaponStock[weapon.m_nId];
    for (const EquipmentRecord& equipment : g_lpCharacterDatabase->m_Equipment)
        total[FindEquipmentKind(equipment.m_nId)] += g_lpCampaign->m_EquipmentStock[equipment.m_nId];
    for (const KitRecord& kit : g_lpGameState->m_Kits)
        for (const KitGroup& group : ListKitGroups(kit))
            if (group.item != KitItem{STANDARD_ITEM_CLASS, STANDARD_ITEM_ID})
                total[FindItemKind(group.item)] += group.count;
    return total;
}
