// How soldiers treat wounds, their own and those of others.

#include "campaign/CharacterDatabase.h"
#include "campaign/ItemNumber.h"
#include "mission/objective/MissionObjects.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/WorldItems.h"

#include <algorithm>

// Restores health by medicine or by a healer's skill, never beyond MaxHealth, and updates the
// wounded flag afterwards. ApplyMedicine is the common way for items: TreatMate gives it the item
// in hand and a mate, AutoUseMedikit what FindMedicine has found and the soldier himself. It uses
// up one dose and then lets Treat change the health. HealMate needs no item and spends skill
// instead. A passing boost is kept in DelayedHealth and DelayedHealthTicks, where -1 means that
// none is running.
constexpr const char* NOBODY_THERE = " finds nobody to treat there.";

// True when nothing is left of the item.
static bool UseOnce(int item)
{
    ItemRecord& medicine = g_lpWorldItems->m_Items[item];
    // The last dose isn't counted down; the caller removes the item instead. With 3 rounds the
    // calls leave 2, then 1, and the third returns true.
    if (medicine.Rounds <= 1)
        return true;
    medicine.Rounds--;
    return false;
}

void CPlayerCharacter::Treat(int patient, const EquipmentRecord& medicine)
{
    constexpr int TURNS_OF_BOOST = 20;
    SoldierRecord& record = m_Soldiers[patient];
    if (medicine.m_nBoostTime > 0)
    {
        // His health from before is noted only when no boost is running, or a second dose would
        // take the boosted health for his own. The time is set anew, not added: a boost time of 3
        // gives 60.
        if (record.DelayedHealthTicks == -1)
            record.DelayedHealth = record.Health;
        record.DelayedHealthTicks = medicine.m_nBoostTime * TURNS_OF_BOOST;
    }
    else if (record.DelayedHealthTicks != -1)
    {
        // Ordinary medicine ends a boost before it heals. With 40 noted, 60 now and an amount of
        // 25, he falls to 40 and rises to 65, if his maximum allows it.
        record.Health = std::min(record.Health, record.DelayedHealth);
        record.DelayedHealth = record.DelayedHealthTicks = -1;
    }
    record.SetHealth(std::min(record.Health + medicine.m_nAmount, record.MaxHealth));
    UpdateWoundedFlag(patient);
}

void CPlayerCharacter::ApplyMedicine(int soldier, int item, int patient)
{
    const ItemRecord& medicine = g_lpWorldItems->m_Items[item];
    const EquipmentRecord* const kind = medicine.ItemClass == ITEM_MEDICINE
                                            ? g_lpCharacterDatabase->GetEquipmentById(medicine.ItemId)
                                            : nullptr;
    // Anything but known medicine leaves here, before a dose is used or a sound is heard.
    if (!kind)
        return;
    PlayHandling();
    if (UseOnce(item))
    {
        // Taken from the soldier before it is disposed of, so that his pack doesn't keep the
        // number of an item that is gone.
        RemoveInventoryItem(soldier, item);
        DisposeOfItem(item);
    }
    Treat(patient, *kind);
}

void CPlayerCharacter::TreatMate(int soldier)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    // Only the first mate in the action cell is treated, with whatever the soldier holds in his
    // hand.
    for (int mate = 0; mate < std::ssize(Soldiers()); mate++)
        if (mate != soldier && m_Soldiers[mate].IsInPlay() && !IsDouble(m_Soldiers[mate].SoldierKind) &&
            Cell(mate) == record.ActionCell())
            return ApplyMedicine(soldier, record.ItemInHand, mate);
    TellPlayer(soldier, record.ShortName + NOBODY_THERE);
}

// Goes from the highest number down and looks in the hand before the pack for each kind. A higher
// kind in the pack therefore wins over a lower one in the hand. Returns -1 when he has none.
int CPlayerCharacter::FindMedicine(const SoldierRecord& soldier)
{
    for (int id = GEAR_BLACK_AMPOULE; id >= GEAR_MEDIKIT; id--)
    {
        const auto isMedicine = [id](int32_t index)
        {
            const auto& items = g_lpWorldItems->m_Items;
            return index != -1 && items[index].ItemClass == ITEM_MEDICINE && items[index].ItemId == id;
        };
        if (isMedicine(soldier.ItemInHand))
            return soldier.ItemInHand;
        const auto carried = std::ranges::find_if(soldier.Inventory, isMedicine);
        if (carried != soldier.Inventory.end())
            return *carried;
    }
    return -1;
}

void CPlayerCharacter::HealMate(int soldier)
{
    constexpr int32_t PRICE = 5;
    constexpr int HEALING_LIGHT = 124;
    SoldierRecord& healer = m_Soldiers[soldier];
    if (!healer.IsInPlay() || !IsPlayersSoldier(healer.SoldierKind))
        return;
    healer.SpendSkill(PRICE);
    std::string whyNot = healer.ShortName + NOBODY_THERE;
    for (int mate = 0; mate < std::ssize(Soldiers()); mate++)
    {
        SoldierRecord& record = m_Soldiers[mate];
        if (mate == soldier || !record.IsInPlay() || IsDouble(record.SoldierKind) || record.hSprite == -1 ||
            Cell(mate) != healer.ActionCell())
            continue;
        // Somebody busy only changes the message; another who rests in the same cell can still be
        // healed.
        if (record.CurrentAction != ACTION_IDLE)
        {
            whyNot = record.ShortName + " is busy. Only those who rest can be healed.";
            continue;
        }
        // MaxSkill serves as a percentage of the patient's maximum: skill 40 and a maximum of 60
        // give 24, so 30 becomes 54.
        record.SetHealth(
            std::min(record.Health + healer.MaxSkill * record.MaxHealth / 100, record.MaxHealth));
        UpdateWoundedFlag(mate);
        SpriteSlot& light = g_lpSprite->Slot(LoadObject(HEALING_LIGHT, FloorCentre(Cell(mate)), 0));
        light.depthBias = 2 * 1048576; // its corner lies a row behind whoever stands in it
        light.wallMode = 1;
        return;
    }
    TellPlayer(soldier, whyNot);
}

// An order skips the AutoUse setting and the danger limit, but no other test. MaxHealth is tested
// before it divides. With a maximum of 60, a health of 15 gives 25 per cent and is treated; 16
// gives 26 and is not.
void CPlayerCharacter::AutoUseMedikit(int soldier, bool ordered)
{
    constexpr int IN_DANGER = 25; // per cent
    const SoldierRecord& record = m_Soldiers[soldier];
    if (!record.IsInPlay() || record.hSprite == -1 || record.CurrentAction == ACTION_DYING ||
        !IsPlayersSoldier(record.SoldierKind) || record.MaxHealth <= 0 || record.Health >= record.MaxHealth ||
        (!ordered && (!record.AutoUse || record.Health * 100 / record.MaxHealth > IN_DANGER)))
        return;
    if (const int item = FindMedicine(record); item != -1)
        ApplyMedicine(soldier, item, soldier);
}
