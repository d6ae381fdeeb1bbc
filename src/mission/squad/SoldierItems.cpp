// What soldiers carry, and what the thing in hand makes of them.

#include "campaign/GameState.h"
#include "campaign/ItemNumber.h"
#include "campaign/Kits.h"
#include "mission/location/Location.h"
#include "mission/squad/CarriedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <utility>

namespace
{

struct HeldClass
{
    int itemClass;
    int firstId; // 0 and 255: all others of the class
    int lastId;
    HeldWeapon held;
};
// The first matching row wins, so the narrow ranges must stand before the 0 to 255 row of their
// class. Grenades, canisters and devices have no such row: an id outside their ranges counts as
// HELD_NOTHING.
constexpr HeldClass HELD_CLASSES[] = {{ITEM_PISTOL, GUN_RATTLE, GUN_HORNET, HELD_MACHINE_PISTOL},
    {ITEM_PISTOL, 0, 255, HELD_PISTOL}, {ITEM_RIFLE, GUN_KETTLE, GUN_STEAMER, HELD_SHOTGUN},
    {ITEM_RIFLE, GUN_OX, GUN_OX, HELD_MACHINE_GUN}, {ITEM_RIFLE, GUN_BISON, GUN_BISON, HELD_MACHINE_GUN},
    {ITEM_RIFLE, 0, 255, HELD_RIFLE}, {ITEM_HEAVY_GUN, GUN_NEEDLE, GUN_NEEDLE, HELD_LONG_RIFLE},
    {ITEM_HEAVY_GUN, GUN_STOKER, GUN_STOKER, HELD_FLAMES},
    {ITEM_HEAVY_GUN, GUN_SWARM, GUN_SWARM, HELD_MINIGUN}, {ITEM_HEAVY_GUN, GUN_HERON, GUN_HERON, HELD_BEAM},
    {ITEM_HEAVY_GUN, 0, 255, HELD_GRENADE_LAUNCHER}, {ITEM_LAUNCHER, GUN_PIKE, GUN_GISARME, HELD_ROCKET},
    {ITEM_LAUNCHER, 0, 255, HELD_MACHINE_PISTOL},
    {ITEM_GRENADE, GEAR_SPLINTER_GRENADE, GEAR_HEAVY_GRENADE, HELD_THROWABLE},
    {ITEM_GRENADE, GEAR_WHITE_CANISTER, GEAR_AMBER_CANISTER, HELD_THROWABLE},
    {ITEM_CANISTER, GEAR_SPLINTER_GRENADE, GEAR_HEAVY_GRENADE, HELD_THROWABLE},
    {ITEM_CANISTER, GEAR_WHITE_CANISTER, GEAR_AMBER_CANISTER, HELD_THROWABLE},
    {ITEM_DEVICE, GUN_LODESTAR, GUN_LODESTAR, HELD_PLASMA_GUN},
    {ITEM_DEVICE, GUN_CHOIR, GUN_CHOIR, HELD_BORER}, {ITEM_DEVICE, GUN_HALO, GUN_HALO, HELD_RING_GUN},
    {ITEM_DEVICE, GUN_CENSER, GUN_CENSER, HELD_EMBER_GUN}};

int HeldClassOf(const ItemRecord& item)
{
    const auto* const found = std::ranges::find_if(HELD_CLASSES,
        [&](const HeldClass& row) {
            return row.itemClass == item.ItemClass && item.ItemId >= row.firstId && item.ItemId <= row.lastId;
        });
    return found == std::end(HELD_CLASSES) ? HELD_NOTHING : found->held;
}

// Takes -1 as well, so it can be run straight over the slots of a pack.
bool IsThrowable(int32_t index)
{
    return index != -1 && HeldClassOf(Item(index)) == HELD_THROWABLE;
}

// Reads HeldWeaponClass, which must already be that of the item. A higher range class gives a
// smaller number: class 1 gives 10, class 3 gives 8, and the two fire weapons get 11.
void TakeRanges(SoldierRecord& soldier, const ItemRecord& item)
{
    const WeaponRecord* const weapon = g_lpCharacterDatabase->GetWeaponById(item.ItemId);
    const int reach = weapon ? weapon->m_nRangeClass : 0;
    const int noise = weapon ? weapon->m_nNoise : 0;
    constexpr int SHORTEST = 11;
    if (soldier.HeldWeaponClass == HELD_FLAMES || soldier.HeldWeaponClass == HELD_EMBER_GUN)
        soldier.WeaponRange = SHORTEST;
    else if (reach >= 1 && reach <= 3)
        soldier.WeaponRange = SHORTEST - reach;
    // Indexed by noise: 1 gives 256 and 4 gives 768. Anything outside 1 to 4, or an item without a
    // weapon record, gives 0.
    constexpr std::array<int32_t, 5> RADII = {0, 256, 384, 576, 768};
    soldier.HeldItemRadius = noise >= 1 && noise <= 4 ? RADII[noise] : 0;
}

// The pack has no gaps.
void TakeOut(SoldierRecord& soldier, decltype(SoldierRecord::Inventory)::iterator place)
{
    // Taking 9 out of 5, 9, 7 leaves 5, 7 and an empty last slot. Afterwards the iterator points
    // at what followed, so read the item before calling this. Loops over the pack that stop at the
    // first -1 depend on it.
    std::shift_left(place, soldier.Inventory.end(), 1);
    soldier.Inventory.back() = -1;
}

} // namespace

// Derives from ItemInHand whatever hangs on it: class, ranges, gun mesh, animations and remaining
// capacity. Call it after changing the hand; UseUpThrownItem is the exception and does its own
// part.
void CPlayerCharacter::EquipHeldItem(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const ItemRecord item = record.ItemInHand == -1 ? ItemRecord() : Item(record.ItemInHand);
    // Kept before the class is overwritten, because the change of class decides below whether the
    // model and the pose are renewed.
    const int before = record.HeldWeaponClass;
    record.HeldWeaponClass = HeldClassOf(item);
    // Has to follow the line above, since UsesAltShotSound reads the new class.
    record.UnseenAttacker = UsesAltShotSound(soldier);
    const bool isGun = record.HeldWeaponClass != 0 && record.HeldWeaponClass != HELD_THROWABLE;
    if (isGun)
        TakeRanges(record, item);
    else
    {
        // Throwables have fixed values, and an empty hand has -1 in both fields.
        record.WeaponRange = record.HeldWeaponClass == HELD_THROWABLE ? 8 : -1;
        record.HeldItemRadius = record.HeldWeaponClass == HELD_THROWABLE ? 256 : -1;
    }
    g_lpDirect3D->SetGunMesh(g_lpSprite->Slot(record.hSprite).instance, isGun);

    m_Animations.LoadCommon(record.Female != 0, record.HeldWeaponClass);
    // An empty hand moves like one that has just thrown something.
    if (before != record.HeldWeaponClass && !(before == HELD_THROWABLE && record.HeldWeaponClass == 0))
    {
        record.CachedWeaponClass = before;
        SetGunModel(soldier);
        // A kneeling soldier, or one using a power, keeps his current animation; the others are
        // unlocked and put in the resting pose of their stance.
        if (!IsKneeling(soldier) && !record.IsUsingPower()) // it draws the new gun afterwards
        {
            record.ActionLock = 0;
            const int rest = RestingAnimation(record.Stance);
            SetActions(soldier, Animations(rest));
            SetAnimation(soldier, rest);
        }
    }
    // Done even if the class stayed the same, because the new item can weigh something else.
    UpdateCarryCapacity(soldier);
}

// Gives slots with items of the same kind the same number, counted from 0 in pack order: a pack of
// A, B, A gets 0, 1, 0. Call it after changes to the pack, as the numbers belong to slots and not
// to items.
void CPlayerCharacter::RegroupInventory(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    record.StackGroup = AllEmpty<INVENTORY_SLOTS>();
    int32_t groups = 0;
    for (size_t i = 0; i < record.Inventory.size(); i++)
    {
        if (record.Inventory[i] == -1 || record.StackGroup[i] != -1)
            continue;
        const ItemRecord& item = Item(record.Inventory[i]);
        // Starts at i itself, so the first of a kind gets its number here too.
        for (size_t j = i; j < record.Inventory.size() && record.Inventory[j] != -1; j++)
        {
            if (record.StackGroup[j] == -1 && IsSameKind(Item(record.Inventory[j]), item))
                record.StackGroup[j] = groups;
        }
        groups++;
    }
    // The suit he wears is found in the pack, so a changed pack can mean a changed look.
    UpdateArmourTexture(soldier);
}

// The first suit in pack order decides; one in his hand doesn't count. Without a suit the variant
// is 1, FIRST_SUIT gives 2, the next id 3.
void CPlayerCharacter::UpdateArmourTexture(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    int32_t variant = 1;
    record.ArmourItem = -1;
    for (const int32_t index : record.Inventory)
    {
        if (index == -1)
            break;
        const ItemRecord& item = Item(index);
        if (item.ItemClass != ITEM_ARMOUR || item.ItemId < FIRST_SUIT || item.ItemId > LAST_SUIT)
            continue;
        variant = item.ItemId - FIRST_SUIT + 2;
        record.ArmourItem = index;
        break;
    }
    // ArmourItem is already up to date here, so exchanging one suit for another with the same id
    // saves only the texture change.
    if (variant == record.ArmourVariant)
        return;
    record.ArmourVariant = variant;
    record.SpriteSkinName = record.SkinName + std::to_string(variant);
    g_lpDirect3D->SetInstanceTexture(g_lpSprite->Slot(record.hSprite).instance, record.SpriteSkinName);
}

// CarryCapacity is what he can still take, not his limit. It is worked out afresh from hand and
// pack each time, so calling it twice does no harm.
void CPlayerCharacter::UpdateCarryCapacity(int soldier)
{
    constexpr int32_t USUAL = 30;
    SoldierRecord& record = m_Soldiers[soldier];
    // A carrier with MaxSkill 50 starts from 30 + 30 * 50 / 100 = 45, the others from 30.
    record.CarryCapacity =
        USUAL + (record.Speciality == SPECIALITY_CARRIER ? USUAL * record.MaxSkill / 100 : 0);
    const auto carry = [&](int32_t index)
    {
        if (index == -1)
            return;
        const ItemRecord& item = Item(index);
        record.CarryCapacity -= g_lpCharacterDatabase->GetItemWeight(item.ItemId, item.ItemClass);
    };
    carry(record.ItemInHand);
    std::ranges::for_each(record.Inventory, carry);
    UpdateWoundedFlag(soldier);
}

void CPlayerCharacter::UpdateWoundedFlag(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // With a MaxHealth of 50, he is wounded at 9 but not at 10. A carrier never is.
    record.Wounded = record.Health < record.MaxHealth / 5 && record.Speciality != SPECIALITY_CARRIER;
}

// --- What changes hands.

void CPlayerCharacter::RemoveInventoryItem(int soldier, int item)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // Without this, -1 would match an empty hand or an empty slot.
    if (item == -1)
        return;
    // EquipHeldItem updates the capacity itself, so only the branch for the pack has to ask for
    // it. The item's own record isn't touched here.
    if (record.ItemInHand == item)
    {
        record.ItemInHand = -1;
        EquipHeldItem(soldier);
    }
    else if (const auto place = std::ranges::find(record.Inventory, item); place != record.Inventory.end())
    {
        TakeOut(record, place);
        UpdateCarryCapacity(soldier);
    }
    RegroupInventory(soldier);
}

// Something from the pack; what was in hand takes its place.
void CPlayerCharacter::TakeInHand(int soldier, int item)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const auto place = std::ranges::find(record.Inventory, item);
    // Searching for -1 would find an empty slot, hence the extra test.
    if (item == -1 || place == record.Inventory.end())
        return;
    // From one grenade to another it is still the gun that comes back.
    if (IsThrowable(item) && record.ItemInHand != -1 && !IsThrowable(record.ItemInHand))
        record.StowedWeapon = record.ItemInHand;
    *place = std::exchange(record.ItemInHand, item);
    // The hand was empty, so the swap has left a hole in the pack that must be closed.
    if (*place == -1)
        TakeOut(record, place);
    EquipHeldItem(soldier);
    RegroupInventory(soldier);
}

// Looks for a kind of item, in the pack only, and a dead soldier has none. Carries instead asks
// for one particular item and counts the hand too.
bool CPlayerCharacter::SoldierCarriesItem(int soldier, int itemClass, int id) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    return !record.Dead &&
           std::ranges::any_of(record.Inventory, [&](int32_t index)
               { return index != -1 && Item(index).ItemClass == itemClass && Item(index).ItemId == id; });
}

// The mate has to wait for it.
void CPlayerCharacter::GiveItem(int soldier)
{
    // The order is read from the giver's record: ActionCounter holds the receiver, PutDownItem the
    // item and ActionCell() the cell where the receiver must be.
    const SoldierRecord& giver = m_Soldiers[soldier];
    const int receiver = giver.ActionCounter;
    const int item = giver.PutDownItem;
    FaceCell(soldier, giver.ActionCell());
    // Checked at the moment of handing over; the receiver must be a valid index before m_Soldiers
    // is read with it.
    if (receiver < 0 || receiver >= std::ssize(Soldiers()) || !Carries(soldier, item))
        return;
    const SoldierRecord& taker = m_Soldiers[receiver];
    const bool isThere = taker.IsInPlay() && Cell(receiver) == giver.ActionCell();
    if (!isThere || taker.CurrentAction != ACTION_IDLE)
        return TellPlayer(soldier, taker.ShortName + (isThere ? " is busy. " : " is not there any more. ") +
                                       giver.ShortName + " keeps it.");
    const bool isHeard = IsPlayersSoldier(giver.SoldierKind) || IsPlayersSoldier(taker.SoldierKind);
    const ItemRecord given = Item(item);
    // The receiver takes it before the giver loses it, so when this fails the giver still has the
    // item and nothing needs undoing.
    if (!g_lpWorldItems->PickUpItem(given.ItemClass, given.ItemId, receiver, item, false))
    {
        if (isHeard)
            Say(receiver, WORDS_TOO_MUCH);
        return;
    }
    RegroupInventory(receiver);
    RemoveInventoryItem(soldier, item);
    if (isHeard)
        PlayHandling();
}

bool CPlayerCharacter::Carries(int soldier, int item) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    // Empty slots and an empty hand are -1 too, so a negative item has to be turned away before
    // comparing.
    return item >= 0 &&
           (record.ItemInHand == item || std::ranges::find(record.Inventory, item) != record.Inventory.end());
}

// Doesn't look at hand or pack: the caller must have taken the item out of them first, as
// UseUpThrownItem does. Outside team games the item is removed. In a team game its record stays,
// stored and without an owner.
void CPlayerCharacter::DisposeOfItem(int item)
{
    ItemRecord& used = Item(item);
    if (!g_lpGameState->IsTeamGame())
    {
        g_lpWorldItems->RemoveItem(item);
        return;
    }
    // Somebody will find it again.
    used.ItemState = ITEM_STORED;
    used.OwnerSoldier = -1;
    // The lookup goes by id alone, so the class is compared as well before the rounds are filled
    // up to that kind's capacity.
    if (const EquipmentRecord* const kind = g_lpCharacterDatabase->GetEquipmentById(used.ItemId);
        kind && kind->m_nClass == used.ItemClass)
        used.Rounds = kind->m_nCapacity;
}

// --- Choosing.

void CPlayerCharacter::HoldItem(int soldier, int item)
{
    // An item of -1 means an empty hand. The search then finds the first free slot for what he
    // holds, so with a full pack nothing happens.
    SoldierRecord& record = m_Soldiers[soldier];
    const auto place = std::ranges::find(record.Inventory, item);
    if (item == record.ItemInHand || place == record.Inventory.end() || IsClimbing(record.CurrentAction))
        return;
    // The attack ends, or he would draw his gun again at once. Whoever fires a launcher isn't free before.
    if (item == -1 || HeldClassOf(Item(item)) == HELD_NOTHING)
        record.TargetMonster = record.LastTarget = -1;
    // Kneeling gets past the lock. HaltToChange comes last because it ends what he was doing.
    if ((record.ActionLock && !IsKneeling(soldier)) || !HaltToChange(soldier))
        return;
    if (item != -1)
        TakeInHand(soldier, item);
    else
    {
        *place = std::exchange(record.ItemInHand, -1);
        // The old item went into the first free slot, so the pack still has no gap.
        EquipHeldItem(soldier);
        RegroupInventory(soldier);
    }
}

// Medicine is used only below full health and a magazine only when he isn't climbing. Other
// classes do nothing.
void CPlayerCharacter::UseItem(int soldier, int item)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    if (!Carries(soldier, item))
        return;
    const int itemClass = Item(item).ItemClass;
    if (itemClass == ITEM_MEDICINE && record.Health < record.MaxHealth)
        ApplyMedicine(soldier, item, soldier);
    else if (itemClass == ITEM_MAGAZINE && !IsClimbing(record.CurrentAction))
        ChangeMagazine(soldier, item);
}

// Stands still for it, whatever it did. False where there is no room to.
bool CPlayerCharacter::HaltToChange(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // A kneeling soldier may change as he is; his animation and action stay.
    if (IsKneeling(soldier))
        return true;
    // Refuses before anything is altered, so after false his route and action are as they were.
    // Callers should make sure there is something to take before they call it.
    if (record.IsUsingPower() || !HasStandingRoom(soldier))
        return false;
    ResetRoute(soldier);
    SetAnimation(soldier, PausingAnimation(record.Stance));
    SetActions(soldier, NO_ACTIONS);
    record.CurrentAction = ACTION_IDLE;
    return true;
}

void CPlayerCharacter::SelectPreferredWeapon(int soldier)
{
    // Item ids, best first. Only loaded guns count, so if none is loaded he keeps what he has.
    constexpr int BEST_FIRST[] = {10, 20, 19, 18, 17, 16, 15, 14, 13, 12, 11, 9, 8, 7, 6, 5, 4, 3, 2, 1};
    const SoldierRecord& record = m_Soldiers[soldier];
    // A selected soldier keeps the throwable in his hand.
    if ((record.Selected && record.HeldWeaponClass == HELD_THROWABLE) || record.StairPhase != 0 ||
        IsClimbing(record.CurrentAction))
        return;
    const auto isLoaded = [](int32_t index, int id)
    { return index != -1 && Item(index).ItemId == id && IsGunLoaded(index); };
    for (const int id : BEST_FIRST)
    {
        // The hand is asked before the pack for each id, so he doesn't swap a gun for another with
        // the same id.
        if (isLoaded(record.ItemInHand, id))
            return; // there is no better one
        const auto gun =
            std::ranges::find_if(record.Inventory, [&](int32_t index) { return isLoaded(index, id); });
        if (gun != record.Inventory.end())
            return TakeInHand(soldier, *gun);
    }
}

// Goes round the three remembered kinds, starting after the one in hand. With kind 1 in hand it
// tries 2, then 0, then 1 again, which can bring out a second gun of the same kind.
void CPlayerCharacter::SwitchToQuickWeapon(int soldier)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    constexpr int REMEMBERED = 3;
    const auto isOfPair = [&](int32_t index, int pair)
    {
        return index != -1 && record.QuickItemClass[pair] != -1 &&
               Item(index).ItemClass == record.QuickItemClass[pair] &&
               Item(index).ItemId == record.QuickItemType[pair];
    };
    // If the hand holds none of them, this makes the search begin at (2 + 1) % 3 = 0. Counting
    // down lets the lowest match win.
    int present = REMEMBERED - 1;
    for (int pair = REMEMBERED - 1; pair >= 0; pair--)
        if (isOfPair(record.ItemInHand, pair))
            present = pair;

    for (int step = 1; step <= REMEMBERED; step++)
    {
        const int pair = (present + step) % REMEMBERED;
        // Of several the one with most rounds.
        int best = -1;
        // No magazine counts as -1, which ranks below an empty one with 0. On a tie the earlier
        // slot wins.
        const auto rounds = [&](int index)
        { return Item(index).Magazine == -1 ? -1 : Item(Item(index).Magazine).Rounds; };
        for (const int32_t index : record.Inventory)
            if (isOfPair(index, pair) && (best == -1 || rounds(index) > rounds(best)))
                best = index;
        if (best == -1)
            continue;
        // Whether or not he can halt, the search ends here; no other kind is tried in its place.
        if (HaltToChange(soldier))
            TakeInHand(soldier, best);
        return;
    }
}

// Switches to and fro. With a gun in hand it takes the first throwable, and TakeInHand notes the
// gun in StowedWeapon; the next call brings that gun back.
void CPlayerCharacter::SwitchToThrowable(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (record.ActionLock)
        return;
    const bool putsAway = record.HeldWeaponClass == HELD_THROWABLE || record.HeldWeaponClass == 0;
    const auto next = putsAway ? std::ranges::find(record.Inventory, record.StowedWeapon)
                               : std::ranges::find_if(record.Inventory, IsThrowable);
    // If StowedWeapon is -1, the search may stop at an empty slot, so a found place alone proves
    // nothing.
    const bool isThere = next != record.Inventory.end() && *next != -1;
    if (!isThere && record.HeldWeaponClass == HELD_THROWABLE)
        return HoldItem(soldier, -1); // it was empty before
    if (!isThere || !HaltToChange(soldier))
        return;
    // Cleared only once the change is certain; after a refused halt the gun is still remembered.
    if (putsAway)
        record.StowedWeapon = -1;
    TakeInHand(soldier, *next);
}

void CPlayerCharacter::UseUpThrownItem(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (HasEndlessAmmunition() || record.ItemInHand == -1)
        return;
    // A copy, because the record is disposed of on the next line while its kind is still needed
    // for the search.
    const ItemRecord used = Item(record.ItemInHand);
    DisposeOfItem(std::exchange(record.ItemInHand, -1));
    const auto next = std::ranges::find_if(
        record.Inventory, [&](int32_t index) { return index != -1 && IsSameKind(Item(index), used); });
    if (next != record.Inventory.end())
    {
        // Must come before TakeOut, which moves another item under the iterator. The kind is the
        // same, so the hand needs no new class, mesh or pose.
        record.ItemInHand = *next;
        TakeOut(record, next);
    }
    else
    {
        // The class is set here without EquipHeldItem, so no resting pose is set.
        record.CachedWeaponClass = record.HeldWeaponClass;
        record.HeldWeaponClass = 0;
        g_lpDirect3D->SetGunMesh(g_lpSprite->Slot(record.hSprite).instance, false);
    }
    RegroupInventory(soldier);
    UpdateCarryCapacity(soldier);
}

bool CPlayerCharacter::UsesAltShotSound(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    // Relies on HeldWeaponClass being that of the item in hand. It also shuts out machine pistols,
    // which share ITEM_PISTOL with the pistols.
    if (record.ItemInHand == -1 ||
        (record.HeldWeaponClass != HELD_PISTOL && record.HeldWeaponClass != HELD_LONG_RIFLE))
        return false;
    const ItemRecord& item = Item(record.ItemInHand);
    return (item.ItemClass == ITEM_PISTOL && item.ItemId >= GUN_TINKER && item.ItemId <= GUN_ANVIL) ||
           (item.ItemClass == ITEM_HEAVY_GUN && item.ItemId == GUN_NEEDLE);
}
