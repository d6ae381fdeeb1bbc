// How soldiers keep their guns loaded.

#include "campaign/ItemNumber.h"
#include "mission/squad/CarriedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "services/Random.h"

#include <algorithm>

namespace
{

// What the gun can be loaded with, the preferred first; nothing for anything else.
std::array<int32_t, 3> AmmunitionOf(const ItemRecord& gun)
{
    // The cricket gets no kinds because IsGunLoaded counts it as loaded without a magazine. Places
    // with -1 are skipped by those who load from this list.
    return IsGun(gun) && gun.ItemId != GUN_CRICKET
               ? g_lpCharacterDatabase->GetWeaponById(gun.ItemId)->m_AmmoIds
               : std::array<int32_t, 3>{-1, -1, -1};
}

// Gives the index of the first match in the order of the inventory, or -1. Items of the class
// ITEM_OF_MISSION count only if the caller allows it, so that topping up and swapping use real
// magazines only.
int FindMagazine(const SoldierRecord& soldier, int id, bool mayBeBuiltIn)
{
    const auto found = std::ranges::find_if(soldier.Inventory,
        [&](int32_t index)
        {
            return index != -1 && Item(index).ItemId == id &&
                   (Item(index).ItemClass == ITEM_MAGAZINE ||
                       (mayBeBuiltIn && Item(index).ItemClass == ITEM_OF_MISSION));
        });
    return found == soldier.Inventory.end() ? -1 : *found;
}

} // namespace

bool CPlayerCharacter::IsGunLoaded(int item)
{
    const ItemRecord& gun = Item(item);
    return IsGun(gun) && (gun.ItemId == GUN_CRICKET || (gun.Magazine != -1 && Item(gun.Magazine).Rounds > 0));
}

// The magazine leaves the inventory before the gun gets it; otherwise FindMagazine would offer the
// loaded one as a spare. The link to the previous magazine is overwritten, so the caller must have
// dealt with that one or kept its index.
void CPlayerCharacter::InsertMagazine(int soldier, int gun, int magazine)
{
    RemoveInventoryItem(soldier, magazine);
    Item(gun).Magazine = magazine;
    Item(magazine).ItemState = ITEM_LOADED;
}

// Does nothing for a gun that already has a magazine, even an empty one.
void CPlayerCharacter::LoadFreshMagazine(int soldier, int item)
{
    if (item == -1 || Item(item).Magazine != -1)
        return;
    for (const int32_t ammunition : AmmunitionOf(Item(item)))
    {
        const EquipmentRecord* const kind =
            ammunition > 0 ? g_lpCharacterDatabase->GetEquipmentById(ammunition) : nullptr;
        if (!kind)
            continue;
        // A built-in kind isn't carried beforehand. It is picked up here so that the search below,
        // which allows ITEM_OF_MISSION, can find it.
        if (kind->IsBuiltIn())
            g_lpWorldItems->PickUpItem(ITEM_OF_MISSION, ammunition, soldier, -1, false);
        if (const int magazine = FindMagazine(m_Soldiers[soldier], ammunition, true); magazine != -1)
            return InsertMagazine(soldier, item, magazine);
    }
}

// Fills the magazine from others of its kind. False when there are none.
bool CPlayerCharacter::TopUp(int soldier, int magazine, int capacity)
{
    ItemRecord& loaded = Item(magazine);
    const int before = loaded.Rounds;
    // With capacity 30, 10 rounds loaded and spares of 15 and 12, the first pass takes 15 and
    // disposes of the empty spare, and the second takes 5 and leaves 7. An empty spare gives
    // nothing, but is cleared away as well.
    while (loaded.Rounds < capacity)
    {
        const int spare = FindMagazine(m_Soldiers[soldier], loaded.ItemId, false);
        if (spare == -1)
            break;
        const int taken = std::min(capacity - loaded.Rounds, Item(spare).Rounds);
        loaded.Rounds += taken;
        Item(spare).Rounds -= taken;
        // Rounds left in the spare mean that the loaded magazine is full.
        if (Item(spare).Rounds > 0)
            break;
        RemoveInventoryItem(soldier, spare);
        DisposeOfItem(spare);
    }
    return loaded.Rounds > before;
}

bool CPlayerCharacter::LoadAnother(int soldier, int gun)
{
    for (const int32_t ammunition : AmmunitionOf(Item(gun)))
        if (const int magazine = ammunition > 0 ? FindMagazine(m_Soldiers[soldier], ammunition, false) : -1;
            magazine != -1)
        {
            // The old magazine is disposed of with whatever is in it, so this may be called only
            // when it is empty or missing, as Reload makes sure.
            if (const int empty = Item(gun).Magazine; empty != -1)
                DisposeOfItem(empty);
            InsertMagazine(soldier, gun, magazine);
            return true;
        }
    return false;
}

// The one before goes into the pack, whatever is left in it.
void CPlayerCharacter::ChangeMagazine(int soldier, int magazine)
{
    const int gun = m_Soldiers[soldier].ItemInHand;
    // Only a magazine whose kind is on the gun's list goes in; with any other nothing changes.
    if (gun == -1 || std::ranges::count(AmmunitionOf(Item(gun)), Item(magazine).ItemId) == 0)
        return;
    // Has to be kept now, since InsertMagazine overwrites it.
    const int before = Item(gun).Magazine;
    InsertMagazine(soldier, gun, magazine);
    if (before != -1 && Item(before).Rounds <= 0)
        DisposeOfItem(before);
    else if (before != -1)
    {
        Item(before).ItemState = ITEM_CARRIED;
        const CellPoint cell = Cell(soldier);
        // If the pack doesn't take the old magazine, it is put on the floor below his feet, so its
        // rounds aren't lost.
        if (!g_lpWorldItems->PickUpItem(ITEM_MAGAZINE, Item(before).ItemId, soldier, before, false))
            g_lpWorldItems->AddItem(
                {.soldier = soldier, .floor = {cell.x, cell.y, cell.z - 1}, .item = before});
    }
    RegroupInventory(soldier);
    StartReloadAnimation(soldier);
}

// True means that there is nothing left to complain about: he has reloaded, the magazine is full,
// the gun needs none, or he is on stairs, where nothing is done. False means no gun or no rounds.
bool CPlayerCharacter::Reload(int soldier, bool complains)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    if (record.IsOnStairs())
        return true;
    const int gun = record.ItemInHand;
    if (gun == -1 || !IsGun(Item(gun)))
        return false;
    const int magazine = Item(gun).Magazine;
    const EquipmentRecord* const kind =
        magazine == -1 ? nullptr : g_lpCharacterDatabase->GetEquipmentById(Item(magazine).ItemId);
    if (Item(gun).ItemId == GUN_CRICKET || (kind && Item(magazine).Rounds >= kind->m_nCapacity))
        return true;

    ClearTarget(soldier);
    const bool isEmpty = magazine == -1 || Item(magazine).Rounds <= 0;
    // Topping up comes first. A magazine that is partly full and finds no spare is kept as it is,
    // because LoadAnother would throw its rounds away.
    if ((kind && TopUp(soldier, magazine, kind->m_nCapacity)) || (isEmpty && LoadAnother(soldier, gun)))
    {
        StartReloadAnimation(soldier);
        return true;
    }
    constexpr int OUT_OF_ROUNDS = 13, NO_MORE = 25; // words of every voice
    // The voice is picked with CosmeticRand, which leaves the sequence of GameRand alone.
    if (complains)
        Say(soldier, (CosmeticRand() & 1) == 0 ? OUT_OF_ROUNDS : NO_MORE);
    return false;
}

void CPlayerCharacter::StartReloadAnimation(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // The rounds are in the gun by now, so kneeling or using a power costs him only the animation.
    if (IsKneeling(soldier) || record.IsUsingPower())
        return;
    record.CurrentAction = ACTION_IDLE;
    ResetRoute(soldier);
    SetActions(soldier, NO_ACTIONS);
    const bool isPistol = GetAnimationHold(record.HeldWeaponClass) == HOLD_PISTOL;
    // The animations lie in pairs, one pair for each stance, the pistol first. A stance of value 1
    // without a pistol gives the base plus 3.
    SetAnimation(soldier, ANIMATION_RELOAD_PISTOL + 2 * record.Stance + (isPistol ? 0 : 1));
    // Holds him still until the animation is over. With an empty queue and ACTION_IDLE, FinishIdle
    // comes next and releases the lock.
    record.ActionLock = 1;
}

bool CPlayerCharacter::AutoReload(int soldier)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const int gun = record.ItemInHand;
    if (!record.AutoUse || gun == -1 || IsGunLoaded(gun) || !IsGun(Item(gun)))
        return false;
    // Takes the empty magazine off the gun before disposing of it. Reload then sees a gun without
    // one, skips topping up and goes straight to LoadAnother.
    if (const int empty = std::exchange(Item(gun).Magazine, -1); empty != -1)
        DisposeOfItem(empty);
    return Reload(soldier, false);
}

int CPlayerCharacter::GetAmmoFlag(int soldier) const
{
    const int gun = m_Soldiers[soldier].ItemInHand;
    if (gun == -1)
        return 0;
    // Without a magazine the preferred kind stands in for it. A kind that the database doesn't
    // know gives 0, and larger amounts are cut to 1.
    const int id = Item(gun).Magazine != -1 ? Item(Item(gun).Magazine).ItemId : AmmunitionOf(Item(gun))[0];
    const EquipmentRecord* const ammunition = g_lpCharacterDatabase->GetEquipmentById(id);
    return ammunition ? std::min(ammunition->m_nAmount, 1) : 0;
}
