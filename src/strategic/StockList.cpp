/*
 * Builds the rows of one tab from the character database. Add leaves out what no kit can carry or
 * nobody can get, and ListStock then moves groups forward without upsetting the database order
 * inside them.
 */
#include "strategic/StockList.h"

#include "campaign/Campaign.h"
#include "campaign/Depot.h"
#include "campaign/Kits.h"

#include <algorithm>

namespace
{

template <class Record> void Add(std::vector<StockRow>& rows, const Record& record, int kind)
{
    const KitItem item = record.AsItem();
    // The kind -1 must be gone before it serves as an index below.
    if (!IsClassOfKits(record.m_nClass) || item == STANDARD_ITEM || kind == -1)
        return;
    const StockRow row{item, record.m_nWeight, StockOf(item), DepotSupply(kind)};
    if (row.inStock > 0 || g_lpCampaign->m_ItemAvailability[kind] > 0 ||
        std::ranges::any_of(
            g_lpGameState->m_Kits, [item](const KitRecord& kit) { return KitHasItem(kit, item); }))
        rows.push_back(row);
}

bool FitsGunOf(const KitRecord& kit, KitItem magazine)
{
    return std::ranges::any_of(kit.m_Items,
        [magazine](const KitItem& item)
        {
            // The class is tested first, as only a weapon's id may be looked up as a weapon.
            return g_lpCharacterDatabase->IsWeaponOfClass(item.m_nId, item.m_nClass) &&
                   g_lpCharacterDatabase->GetWeaponById(item.m_nId)->Fires(magazine.m_nId);
        });
}

} // namespace

std::vector<StockRow> ListStock(StockTab tab, const KitRecord& kit)
{
    std::vector<StockRow> rows;
    if (tab == WEAPONS_TAB)
        for (const WeaponRecord& weapon : g_lpCharacterDatabase->m_Weapons)
            Add(rows, weapon, FindWeaponKind(weapon.m_nId));
    else
        for (const EquipmentRecord& equipment : g_lpCharacterDatabase->m_Equipment)
            if ((equipment.m_nClass == ITEM_MAGAZINE) == (tab == AMMUNITION_TAB))
                Add(rows, equipment, FindEquipmentKind(equipment.m_nId));
    std::ranges::stable_partition(
        rows, [&kit](const StockRow& row) { return row.inStock > 0 || KitHasItem(kit, row.item); });
    // Run last, this split outranks the one above: fitting magazines at hand, fitting ones to
    // order, then the others likewise.
    if (tab == AMMUNITION_TAB)
        std::ranges::stable_partition(rows, [&kit](const StockRow& row) { return FitsGunOf(kit, row.item); });
    return rows;
}
