/*
 * Carries the outcome of a mission from the squad into the campaign's records: health, kits, new
 * finds and salvage. RecordSquadResults clears the old lists, tells Finds what all survivors
 * brought, and only then records each of them, with the salvage last. KeepItem decides for kits
 * and salvage alike what is kept, and each kept item passes through Finds, which sorts out what is
 * new. With goesOn set, the squad is on its way to another place and keeps begun magazines, too.
 */
#include "mission/location/SquadResults.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "campaign/Kits.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierRecord.h"
#include "mission/weapons/WorldItems.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace
{

KitItem KindOf(const ItemRecord& item)
{
    return {static_cast<uint8_t>(item.ItemClass), static_cast<uint8_t>(item.ItemId)};
}

int PercentLeft(const ItemRecord& item)
{
    const EquipmentRecord* const kind = g_lpCharacterDatabase->GetEquipmentById(item.ItemId);
    // Whole percent, rounded down: 7 of 30 rounds are 23. What is unknown or has no capacity
    // counts as full.
    return kind && kind->m_nCapacity > 0 ? 100 * item.Rounds / kind->m_nCapacity : 100;
}

// What of an item is worth keeping: magazines that were begun are not, and their rounds are spent.
std::vector<KitItem> KeepItem(const ItemRecord& item, bool isCarried, bool goesOn)
{
    constexpr int FULL = 100;
    constexpr int WORN_OUT = 25;
    if (!g_lpCharacterDatabase->IsWeaponOfClass(item.ItemId, item.ItemClass))
    {
        // Worn armour needs more than 25 percent, even if the mission goes on. Armour that lies on
        // the ground falls under the rule for all else: full, or goesOn.
        const bool isKept = isCarried && item.ItemClass == ITEM_ARMOUR ? PercentLeft(item) > WORN_OUT
                                                                       : goesOn || PercentLeft(item) >= FULL;
        return isKept ? std::vector{KindOf(item)} : std::vector<KitItem>();
    }
    std::vector<KitItem> kept = {KindOf(item)};
    // A weapon is kept in any case, and its magazine follows as an item of its own. Magazine is an
    // index into m_Items, or -1 for none.
    if (item.Magazine != -1 && KindOf(item) != STANDARD_ITEM)
        if (const ItemRecord& magazine = g_lpWorldItems->m_Items[item.Magazine];
            magazine.ItemClass != ITEM_OF_MISSION && (goesOn || PercentLeft(magazine) >= FULL))
            kept.push_back(KindOf(magazine));
    return kept;
}

// The survivors among the players' soldiers, each with its place in the roster.
std::vector<std::pair<const SoldierRecord*, int>> ListSurvivors()
{
    std::vector<std::pair<const SoldierRecord*, int>> survivors;
    // RosterSlot counts from 1, the place in the pair from 0.
    for (const SoldierRecord& soldier : g_lpPlayerCharacter->Soldiers())
        if (IsPlayersSoldier(soldier.SoldierKind) && !soldier.Dead && soldier.RosterSlot >= 1 &&
            soldier.RosterSlot <= CGameState::MEMBERS)
            survivors.emplace_back(&soldier, soldier.RosterSlot - 1);
    return survivors;
}

// What nobody of the survivors brought along.
class Finds
{
public:
    Finds() { g_lpGameState->m_LevelItems.fill({-1, -1}); }

    void BroughtAlong(const SoldierRecord& soldier)
    {
        // Has to be done for all survivors before the first Add, or an item handed from one to
        // another would count as found.
        m_Brought.insert(m_Brought.end(), soldier.RosterKit.begin(), soldier.RosterKit.end());
    }
    void Add(const KitItem& item)
    {
        auto& found = g_lpGameState->m_LevelItems;
        // Each match uses up one brought item: with two brought and three of the kind kept, one is
        // a find.
        if (const auto brought = std::ranges::find(m_Brought, item); brought != m_Brought.end())
            m_Brought.erase(brought);
        else if (m_nCount + 1 < found.size())
            found.at(m_nCount++) = {item.m_nClass, item.m_nId};
    }

private:
    std::vector<KitItem> m_Brought;
    size_t m_nCount = 0;
};

// What was treated in the field still has to heal at home: the worst counts. On the way to the next place it
// helps as it did, but for what wears off.
void RecordWounds(const SoldierRecord& soldier, int member, bool goesOn)
{
    if (MemberRecord* const record = g_lpCharacterDatabase->GetMemberById(member + 1))
    {
        const bool isBoosted = soldier.DelayedHealthTicks > 0;
        // A boost that is still running doesn't last: with Health 90 and DelayedHealth 60, 60 is
        // recorded.
        const int lasting = isBoosted ? std::min(soldier.Health, soldier.DelayedHealth) : soldier.Health;
        // At least 1, so a survivor is never recorded without health.
        record->m_nHealth = std::clamp(goesOn ? lasting : soldier.StartHealth, 1, record->m_nMaxHealth);
        record->m_nPowerSetting = soldier.PowerSetting;
        record->m_PowerEnergy = soldier.PowerEnergy;
    }
}

void RecordKit(const SoldierRecord& soldier, int member, Finds& finds, bool goesOn)
{
    auto& kit = g_lpGameState->m_Kits.at(member).m_Items;
    kit = {};
    size_t place = 0;
    const auto record = [&](int32_t index)
    {
        if (index == -1)
            return;
        for (const KitItem& item : KeepItem(g_lpWorldItems->m_Items[index], true, goesOn))
        {
            // Told to Finds even if the kit has no place left for it. The kit's last place stays
            // empty.
            finds.Add(item);
            if (place + 1 < kit.size())
                kit.at(place++) = item;
        }
    };
    record(soldier.ItemInHand);
    std::ranges::for_each(soldier.Inventory, record);
}

// Whoever holds the field gathers what lies there.
void RecordSalvage(Finds& finds, bool goesOn)
{
    auto& salvage = g_lpGameState->m_MissionItems; // class and id of each
    // Moves on by two for each item, so the test below needs room for a whole pair.
    size_t place = 0;
    for (const ItemRecord& lying : g_lpWorldItems->m_Items)
        if (lying.ItemState == ITEM_LYING)
            for (const KitItem& item : KeepItem(lying, false, goesOn))
            {
                finds.Add(item);
                if (place + 1 >= salvage.size())
                    return;
                salvage.at(place++) = item.m_nClass;
                salvage.at(place++) = item.m_nId;
            }
}

} // namespace

void RecordSquadResults(bool goesOn)
{
    CGameState& game = *g_lpGameState;
    const bool isTeamGame = game.IsTeamGame();
    game.m_MissionItems.fill(-1);
    g_lpPlayerCharacter->StoreSquadResults();
    // Empties all kits, so in a team game those who didn't survive are left with nothing.
    // Otherwise their kits stay untouched here.
    if (isTeamGame)
        for (KitRecord& kit : game.m_Kits)
            kit.m_Items = {};

    const auto survivors = ListSurvivors();
    Finds finds;
    for (const auto& [soldier, member] : survivors)
        finds.BroughtAlong(*soldier);
    for (const auto& [soldier, member] : survivors)
    {
        if (!isTeamGame)
            RecordWounds(*soldier, member, goesOn);
        // Whoever went through the portal stands before the Mind with what he has now.
        RecordKit(*soldier, member, finds, goesOn || game.m_Kits[member].m_nStatus == STATUS_GONE_AHEAD);
    }
    // After the kits, so that carried items are matched with the brought ones first, and a brought
    // item left on the ground still isn't taken for a find.
    if (game.m_bSuccess && !isTeamGame)
        RecordSalvage(finds, goesOn);
}
