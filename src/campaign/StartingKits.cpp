/*
 * Empties a member's kit and fills it again: the standard item, a gun that depends on the place in
 * the roster, its ammunition, and equipment that is the same for everybody. Guns and equipment are
 * looked up in the character database, and what it doesn't know is left out.
 */
#include "campaign/StartingKits.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/ItemNumber.h"
#include "campaign/Kits.h"

#include <iterator>

namespace
{

struct StartingItem
{
    int id;
    int count;
};

// Each member has a gun of another kind, so that any four who go together make a squad.
constexpr int WEAPONS[] = {GUN_PLOVER, GUN_TERRIER, GUN_COOPER, GUN_WARDEN};
constexpr int MAGAZINES = 6;
constexpr StartingItem EQUIPMENT[] = {
    {GEAR_PADDED_VEST, 1},
    {GEAR_MEDIKIT, 2},
    {GEAR_GRENADE, 2},
};

void AddEquipment(int member, const StartingItem& item)
{
    if (const EquipmentRecord* equipment = g_lpCharacterDatabase->GetEquipmentById(item.id))
        for (int i = 0; i < item.count; i++)
            AddKitItem(member, item.id, equipment->m_nClass);
}

} // namespace

void GiveStartingKit(int member)
{
    KitRecord& kit = g_lpGameState->m_Kits[member];
    kit.m_Items = {};
    AddKitItem(member, STANDARD_ITEM_ID, STANDARD_ITEM_CLASS);
    // Places 0 to 3 get the four guns in turn and place 4 the first again. Without the gun, its
    // ammunition and the quick items are skipped too.
    if (const WeaponRecord* weapon =
            g_lpCharacterDatabase->GetWeaponById(WEAPONS[member % std::size(WEAPONS)]))
    {
        AddKitItem(member, weapon->m_nId, weapon->m_nClass);
        kit.m_QuickItems[0] = weapon->AsItem();
        kit.m_QuickItems[1] = STANDARD_ITEM;
        AddEquipment(member, {weapon->m_AmmoIds[0], MAGAZINES});
    }
    for (const StartingItem& item : EQUIPMENT)
        AddEquipment(member, item);
}
