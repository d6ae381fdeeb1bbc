// What soldiers carry, and what the thing in hand makes of them.

#include "campaign/CharacterDatabase.h"
#include "mission/location/Location.h"
#include "mission/squad/PlayerCharacter.h"
#include "render/Sprite.h"

#include <algorithm>

namespace
{

constexpr int THROWABLE = 16; // of HeldWeaponClass
constexpr int CARRIER = 6;    // the speciality

struct HeldClass
{
    int itemClass;
    int firstId; // 0 and 255: all others of the class
    int lastId;
    int heldWeaponClass;
};
constexpr HeldClass HELD_CLASSES[] = {{1, 5, 6, 4}, {1, 0, 255, 1}, {2, 7, 8, 8}, {2, 10, 10, 3},
    {2, 14, 14, 3}, {2, 0, 255, 2}, {3, 20, 20, 9}, {3, 21, 21, 11}, {3, 22, 22, 5}, {3, 23, 23, 10},
    {3, 0, 255, 7}, {4, 24, 27, 6}, {4, 0, 255, 4}, {5, 34, 37, THROWABLE}, {5, 151, 153, THROWABLE},
    {12, 34, 37, THROWABLE}, {12, 151, 153, THROWABLE}, {11, 28, 28, 13}, {11, 29, 29, 15}, {11, 30, 30, 12},
    {11, 31, 31, 14}};

int HeldClassOf(const ItemRecord& item)
{
    const auto* const found = std::ranges::find_if(HELD_CLASSES,
        [&](const HeldClass& row) {
            return row.itemClass == item.ItemClass && item.ItemId >= row.firstId && item.ItemId <= row.lastId;
        });
    return found == std::end(HELD_CLASSES) ? 0 : found->heldWeaponClass;
}

void TakeRanges(SoldierRecord& soldier, const ItemRecord& item)
{
    const WeaponRecord* const weapon = g_lpCharacterDatabase->GetWeaponById(item.ItemId);
    const int reach = weapon ? weapon->m_nRangeClass : 0;
    const int noise = weapon ? weapon->m_nNoise : 0;
    constexpr int SHORTEST = 11;
    if (soldier.HeldWeaponClass == 11 || soldier.HeldWeaponClass == 14)
        soldier.WeaponRange = SHORTEST;
    else if (reach >= 1 && reach <= 3)
        soldier.WeaponRange = SHORTEST - reach;
    constexpr std::array<int32_t, 5> RADII = {0, 256, 384, 576, 768};
    soldier.HeldItemRadius = noise >= 1 && noise <= 4 ? RADII[noise] : 0;
}

} // namespace

void CPlayerCharacter::EquipHeldItem(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const ItemRecord item =
        record.ItemInHand == -1 ? ItemRecord() : g_lpWorldItems->m_Items[record.ItemInHand];
    constexpr int DEVICE = 8;
    constexpr int FIRST_GRIP = 71;
    const bool isGripped =
        item.ItemClass == DEVICE && (item.ItemId == FIRST_GRIP || item.ItemId == FIRST_GRIP + 1);
    record.SpecialGrip = isGripped ? item.ItemId - FIRST_GRIP + 1 : 0;

    const int before = record.HeldWeaponClass;
    record.HeldWeaponClass = HeldClassOf(item);
    const bool isGun = record.HeldWeaponClass != 0 && record.HeldWeaponClass != THROWABLE;
    if (isGun)
        TakeRanges(record, item);
    else
    {
        record.WeaponRange = record.HeldWeaponClass == THROWABLE ? 8 : -1;
        record.HeldItemRadius = record.HeldWeaponClass == THROWABLE ? 256 : -1;
    }
    g_lpDirect3D->SetGunMesh(g_lpSprite->Slot(record.hSprite).instance, isGun);

    m_Animations.LoadCommon(record.Female != 0, record.HeldWeaponClass);
    // An empty hand moves like one that has just thrown something.
    if (before != record.HeldWeaponClass && !(before == THROWABLE && record.HeldWeaponClass == 0))
    {
        record.CachedWeaponClass = before;
        SetGunModel(soldier);
        record.ActionLock = 0;
        const int rest = RestingAnimation(record.Stance);
        SetActions(soldier, {rest, -1, -1, -1, -1});
        SetAnimation(soldier, rest);
    }
    UpdateCarryCapacity(soldier);
}

void CPlayerCharacter::RegroupInventory(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const auto& items = g_lpWorldItems->m_Items;
    record.StackGroup = AllEmpty<INVENTORY_SLOTS>();
    int32_t groups = 0;
    for (size_t i = 0; i < record.Inventory.size(); i++)
    {
        if (record.Inventory[i] == -1 || record.StackGroup[i] != -1)
            continue;
        const ItemRecord& item = items[record.Inventory[i]];
        for (size_t j = i; j < record.Inventory.size() && record.Inventory[j] != -1; j++)
        {
            const ItemRecord& other = items[record.Inventory[j]];
            if (record.StackGroup[j] == -1 && other.ItemId == item.ItemId &&
                other.ItemClass == item.ItemClass)
                record.StackGroup[j] = groups;
        }
        groups++;
    }
    UpdateArmourTexture(soldier);
}

void CPlayerCharacter::UpdateArmourTexture(int soldier)
{
    constexpr int FIRST_SUIT = 38;
    constexpr int LAST_SUIT = 42;
    SoldierRecord& record = m_Soldiers[soldier];
    int32_t variant = 1;
    record.ArmourItem = -1;
    for (const int32_t index : record.Inventory)
    {
        if (index == -1)
            break;
        const ItemRecord& item = g_lpWorldItems->m_Items[index];
        if (item.ItemClass != ITEM_ARMOUR || item.ItemId < FIRST_SUIT || item.ItemId > LAST_SUIT)
            continue;
        variant = item.ItemId - FIRST_SUIT + 2;
        record.ArmourItem = index;
        break;
    }
    if (variant == record.ArmourVariant)
        return;
    record.ArmourVariant = variant;
    record.SpriteSkinName = record.SkinName + std::to_string(variant);
    g_lpDirect3D->SetInstanceTexture(g_lpSprite->Slot(record.hSprite).instance, record.SpriteSkinName);
}

void CPlayerCharacter::LoadFreshMagazine(int soldier, int item)
{
    constexpr int ENDLESS_GUN = 1;
    if (item == -1)
        return;
    auto& items = g_lpWorldItems->m_Items;
    const ItemRecord& gun = items[item];
    const WeaponRecord* const weapon = g_lpCharacterDatabase->GetWeaponById(gun.ItemId);
    if (!weapon || weapon->m_nClass != gun.ItemClass || gun.Magazine != -1 || gun.ItemId == ENDLESS_GUN)
        return;

    auto& pack = m_Soldiers[soldier].Inventory;
    for (const int32_t ammunition : weapon->m_AmmoIds)
    {
        const EquipmentRecord* const record =
            ammunition > 0 ? g_lpCharacterDatabase->GetEquipmentById(ammunition) : nullptr;
        if (!record)
            continue;
        if (record->m_nClass == ITEM_OF_MISSION)
            g_lpWorldItems->PickUpItem(ITEM_OF_MISSION, ammunition, soldier, -1, false);
        const auto found = std::ranges::find_if(pack,
            [&](int32_t index)
            {
                return index != -1 && items[index].ItemId == ammunition &&
                       (items[index].ItemClass == ITEM_MAGAZINE || items[index].ItemClass == ITEM_OF_MISSION);
            });
        if (found == pack.end())
            continue;
        items[item].Magazine = *found;
        items[*found].ItemState = ITEM_LOADED;
        std::shift_left(found, pack.end(), 1);
        pack.back() = -1;
        return;
    }
}

void CPlayerCharacter::UpdateCarryCapacity(int soldier)
{
    constexpr int32_t USUAL = 30;
    SoldierRecord& record = m_Soldiers[soldier];
    record.CarryCapacity = USUAL + (record.Speciality == CARRIER ? USUAL * record.MaxSkill / 100 : 0);
    const auto carry = [&](int32_t index)
    {
        if (index == -1)
            return;
        const ItemRecord& item = g_lpWorldItems->m_Items[index];
        record.CarryCapacity -= g_lpCharacterDatabase->GetItemWeight(item.ItemId, item.ItemClass);
    };
    carry(record.ItemInHand);
    std::ranges::for_each(record.Inventory, carry);
    UpdateWoundedFlag(soldier);
}

void CPlayerCharacter::UpdateWoundedFlag(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    record.Wounded = record.Health < record.MaxHealth / 5 && record.Speciality != CARRIER;
}

void CPlayerCharacter::AutoUseMedikit(int /*soldier*/, bool /*ordered*/) {}

bool CPlayerCharacter::Reload(int /*soldier*/, bool /*complains*/)
{
    return false;
}

bool CPlayerCharacter::AutoReload(int /*soldier*/)
{
    return false;
}

void CPlayerCharacter::SelectPreferredWeapon(int /*soldier*/) {}

void CPlayerCharacter::UseUpThrownItem(int /*soldier*/) {}

int CPlayerCharacter::GetAmmoFlag(int /*soldier*/) const
{
    return 0;
}

void CPlayerCharacter::DisposeOfItem(int /*item*/) {}

bool CPlayerCharacter::UsesAltShotSound(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    if (record.ItemInHand == -1 || (record.HeldWeaponClass != 1 && record.HeldWeaponClass != 9))
        return false;
    const ItemRecord& item = g_lpWorldItems->m_Items[record.ItemInHand];
    return (item.ItemClass == 1 && item.ItemId >= 2 && item.ItemId <= 4) ||
           (item.ItemClass == 3 && item.ItemId == 20);
}
