/*
 * Answers questions about a single soldier, such as whether it obeys, what its hand holds and
 * which sprite stands for it, and gathers such answers into bit masks of units. The functions take
 * a const record and look up the rest in global objects. Items and creatures are named by index,
 * with -1 for none, so that value is tested before a lookup. Bit n of a mask stands for entry n of
 * Soldiers().
 */
#include "interface/OwnSoldiers.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "campaign/Kits.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/CarriedItems.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/WorldItems.h"
#include "network/Network.h"

#include <algorithm>

bool IsHere(const SoldierRecord& soldier)
{
    return (soldier.SoldierKind == SOLDIER_OWN || soldier.SoldierKind == SOLDIER_SHADOW) &&
           soldier.Present != 0 && soldier.Dead == 0;
}

bool IsInvisible(const SoldierRecord& soldier)
{
    return g_lpGameState->IsTeamGame() && soldier.SoldierKind == SOLDIER_ALLY && soldier.Hides();
}

bool Obeys(const SoldierRecord& soldier)
{
    return soldier.Victim == 0 && soldier.Panicking == 0;
}

bool HoldsThing(const SoldierRecord& soldier)
{
    return soldier.ItemInHand != -1 && !IsGun(g_lpWorldItems->m_Items[soldier.ItemInHand]);
}

std::string TellSelection(const SoldierRecord& soldier)
{
    return Obeys(soldier) ? "Select " + soldier.ShortName : soldier.ShortName + " obeys nobody now";
}

// An empty hand and an item that is no weapon both give the default state, so a caller has to test
// gun for -1 before the other numbers mean anything.
GunState LookAtGun(const SoldierRecord& soldier)
{
    const auto& items = g_lpWorldItems->m_Items;
    if (soldier.ItemInHand == -1)
        return {};
    const ItemRecord& gun = items[soldier.ItemInHand];
    if (!g_lpCharacterDatabase->IsWeaponOfClass(gun.ItemId, gun.ItemClass))
        return {};
    GunState state{.gun = soldier.ItemInHand};
    const WeaponRecord& weapon = *g_lpCharacterDatabase->GetWeaponById(gun.ItemId);
    // With 7 rounds in a magazine made for 20, this gives rounds 7 and capacity 20. Without a
    // magazine rounds stays 0, and the first kind of ammunition of the weapon lends its capacity.
    if (gun.Magazine != -1)
        state.rounds = items[gun.Magazine].Rounds;
    // An empty gun shows its 0; one that never runs dry has nothing to count.
    if (gun.Magazine != -1 || !CPlayerCharacter::IsGunLoaded(soldier.ItemInHand))
        if (const EquipmentRecord* const kind = g_lpCharacterDatabase->GetEquipmentById(
                gun.Magazine != -1 ? items[gun.Magazine].ItemId : weapon.m_AmmoIds[0]))
            state.capacity = std::max(kind->m_nCapacity, 0);
    // Rounds are not looked at here, so a magazine that fits counts however few it has left.
    state.magazines = static_cast<int>(std::ranges::count_if(soldier.Inventory,
        [&](int32_t item) {
            return item != -1 && items[item].ItemClass == ITEM_MAGAZINE && weapon.Fires(items[item].ItemId);
        }));
    return state;
}

std::string ItemName(const ItemRecord& item)
{
    return g_lpCharacterDatabase->GetItemName(item.ItemId, item.ItemClass);
}

int SeenSprite(const SoldierRecord& soldier)
{
    return soldier.CarrierCreature != -1 ? g_lpMonster->m_Records[soldier.CarrierCreature].hSprite
                                         : soldier.hSprite;
}

uint16_t SelectedUnits()
{
    uint16_t units = 0;
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    for (size_t unit = 0; unit < soldiers.size(); unit++)
    {
        const SoldierRecord& soldier = soldiers[unit];
        // IsHere knows own soldiers and shadows alone, so the companion needs this test of its
        // own.
        const bool isCompanion = soldier.SoldierKind == SOLDIER_COMPANION && soldier.IsInPlay() &&
                                 !IsLedBySomebodyElse(soldier, g_lpNetwork->m_nLocalPlayer);
        // Soldiers 0 and 3 give 1 | 8 = 9. An index above 15 has no bit in the mask.
        if (soldier.Selected && (IsHere(soldier) || isCompanion))
            units |= 1 << unit;
    }
    return units;
}

uint16_t WithHands(uint16_t units)
{
    return units & UnitsWhere([](const SoldierRecord& soldier)
                       { return !IsDouble(soldier.SoldierKind) && soldier.CarrierCreature == -1; });
}
