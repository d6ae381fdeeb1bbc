#include "campaign/Depot.h"

#include "campaign/Campaign.h"
#include "campaign/Kits.h"

#include <algorithm>
#include <span>

namespace
{

struct ItemSet
{
    std::span<const int> weapons;
    std::span<const int> equipment;
};
constexpr int WEAPONS_0[] = {2, 3, 4, 5, 6, 7, 8, 11, 15, 32};
constexpr int WEAPONS_1[] = {9, 10, 12, 16, 20, 21, 24, 33};
constexpr int WEAPONS_2[] = {13, 14, 17, 18, 19, 22, 23, 25, 27};
constexpr int EQUIPMENT_0[] = {2, 3, 4, 5, 6, 7, 8, 12, 13, 18, 36, 38, 50, 54, 55, 68, 156};
constexpr int EQUIPMENT_1[] = {9, 10, 11, 14, 19, 25, 26, 37, 39, 45, 56, 69};
constexpr int EQUIPMENT_2[] = {15, 16, 17, 20, 21, 22, 23, 24, 27, 28, 30, 43, 46, 57};
constexpr ItemSet ITEM_SETS[] = {
    {WEAPONS_0, EQUIPMENT_0}, {WEAPONS_1, EQUIPMENT_1}, {WEAPONS_2, EQUIPMENT_2}};

constexpr int32_t WEAPON_SUPPLY = 4;
int32_t EquipmentSupply(const EquipmentRecord& equipment)
{
    return equipment.m_nClass == ITEM_MAGAZINE ? 24 : 8;
}

// Of these the depot gets more of what it has least of.
constexpr int RESTOCKED[] = {
    36, 37, 38, 39, 40, 41, 42, 50, 54, 55, 56, 57, 156, 157, 73, 44, 45, 151, 154, 155, 48, 152, 153};

int PlaceInTable(size_t place)
{
    return place < CCampaign::ITEM_KINDS ? static_cast<int>(place) : -1;
}

void Deliver(int kind, int32_t count)
{
    if (kind == -1)
        return;
    int32_t& available = g_lpCampaign->m_ItemAvailability[kind];
    available = std::max(available, 0) + count;
}

void RestockScarcest()
{
    constexpr int32_t DELIVERY = 4;

    int32_t* scarcest = nullptr;
    for (const int id : RESTOCKED)
        if (const int kind = FindEquipmentKind(id); kind != -1)
        {
            int32_t& available = g_lpCampaign->m_ItemAvailability[kind];
            if (available >= 0 && (!scarcest || available < *scarcest))
                scarcest = &available;
        }
    if (scarcest)
        *scarcest += DELIVERY;
}

} // namespace

int FindWeaponKind(int id)
{
    const WeaponRecord* weapon = g_lpCharacterDatabase->GetWeaponById(id);
    return weapon ? PlaceInTable(weapon - g_lpCharacterDatabase->m_Weapons.data()) : -1;
}

int FindEquipmentKind(int id)
{
    const CCharacterDatabase& database = *g_lpCharacterDatabase;
    const EquipmentRecord* equipment = g_lpCharacterDatabase->GetEquipmentById(id);
    return equipment ? PlaceInTable(database.m_Weapons.size() + (equipment - database.m_Equipment.data()))
                     : -1;
}

void OfferItemSet(int set)
{
    for (const int id : ITEM_SETS[set].weapons)
        Deliver(FindWeaponKind(id), WEAPON_SUPPLY);
    for (const int id : ITEM_SETS[set].equipment)
        if (const EquipmentRecord* equipment = g_lpCharacterDatabase->GetEquipmentById(id))
            Deliver(FindEquipmentKind(id), EquipmentSupply(*equipment));
}

void StockSpares()
{
    for (const KitRecord& kit : g_lpGameState->m_Kits)
        for (const KitItem& item : kit.m_Items)
        {
            if (item == KitItem() || item == KitItem{STANDARD_ITEM_CLASS, STANDARD_ITEM_ID})
                continue;
            if (g_lpCharacterDatabase->IsWeaponOfClass(item.m_nId, item.m_nClass))
                g_lpCampaign->m_WeaponStock[item.m_nId] = WEAPON_SUPPLY / 2;
            else if (const EquipmentRecord* equipment = g_lpCharacterDatabase->GetEquipmentById(item.m_nId))
                g_lpCampaign->m_EquipmentStock[item.m_nId] = EquipmentSupply(*equipment) / 2;
        }
}

void DailyRestock()
{
    constexpr int32_t MAGAZINES = 6;

    if (g_lpCampaign->m_bSuppliesHalted)
        return;
    const int days = g_lpGameState->m_nCampaignLength == 0 ? 1 : 3;
    if (g_lpGameState->m_nStrategicClock % (days * DAY) == 0)
        for (const CitySite& site : g_lpCampaign->m_Sites)
            if (site.m_bActive && (site.m_nKind == SITE_HQ || site.m_nKind == SITE_LAB))
                RestockScarcest();
    for (const EquipmentRecord& equipment : g_lpCharacterDatabase->m_Equipment)
        if (const int kind = FindEquipmentKind(equipment.m_nId);
            kind != -1 && equipment.m_nClass == ITEM_MAGAZINE && g_lpCampaign->m_ItemAvailability[kind] >= 0)
            g_lpCampaign->m_ItemAvailability[kind] += MAGAZINES;
}
