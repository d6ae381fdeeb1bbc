/*
 * Answers what sprites' scripts and painting ask of the mission, and turns script events into
 * blows, shots and actions of the squad. A question comes with a sprite slot, which is first
 * looked up as a squad index or a creature record; -1 from that lookup means that the sprite is
 * neither, and the answer is then a plain no or an empty one. The calls keep no state of their own
 * here: they read and change the mission's global objects, so an answer holds just for the moment
 * at which it was asked.
 */
#include "mission/turn/SpriteEvents.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "mission/level/Cars.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Objective.h"
#include "mission/objective/SpecialOrders.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/squad/CreatureForms.h"
#include "mission/squad/NameLabels.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/Powers.h"
#include "mission/squad/Victims.h"
#include "mission/weapons/LaidThings.h"
#include "mission/weapons/WorldItems.h"
#include "network/Network.h"

static const ItemRecord* MagazineInHand(const SoldierRecord& soldier)
{
    // Two steps through the same table: the item in hand, then the item that its Magazine names.
    // Empty hands and an item without a magazine both end in null, so callers can't tell them
    // apart.
    const auto& items = g_lpWorldItems->m_Items;
    const int32_t magazine = soldier.ItemInHand == -1 ? -1 : items[soldier.ItemInHand].Magazine;
    return magazine == -1 ? nullptr : &items[magazine];
}

SquadSprite CSpriteEvents::FindSquadSprite(int slot) const
{
    const int index = g_lpPlayerCharacter->FindBySprite(slot);
    if (index == -1)
        return {};
    const SoldierRecord& soldier = Soldiers()[index];
    return {index, soldier.HeldWeaponClass};
}

int CSpriteEvents::GetSquadSlot(int squadIndex) const
{
    // An index of -1 or one past the squad gives -1 instead of a read outside the list.
    return squadIndex >= 0 && squadIndex < std::ssize(Soldiers()) ? Soldiers()[squadIndex].hSprite : -1;
}

bool CSpriteEvents::CanSeeCreature(int slot, int target) const
{
    return g_lpMonster->CanSeeCreature(slot, target) != 0;
}

bool CSpriteEvents::UsesAltShotSound(int slot) const
{
    const int index = g_lpPlayerCharacter->FindBySprite(slot);
    return index != -1 && g_lpPlayerCharacter->UsesAltShotSound(index);
}

void CSpriteEvents::SetUnitStance(int slot, int stance)
{
    g_lpPlayerCharacter->SetStanceBySprite(slot, stance);
}

bool CSpriteEvents::RaiseEvent(int slot, ScriptEvent event)
{
    // OnShotFired is called for this event alone, and the monsters get the slot when it returns
    // false.
    if (event == EVENT_SHOT_FIRED && !g_lpPlayerCharacter->OnShotFired(slot))
        g_lpMonster->AttackTarget(slot);
    if (event == EVENT_PUT_DOWN)
        g_lpPlayerCharacter->OnPutDownEvent(slot);
    // The lookup runs for whatever event comes in; the event is tested after it.
    if (const int soldier = g_lpPlayerCharacter->FindBySprite(slot);
        event == EVENT_HEAL_MATE && soldier != -1)
        g_lpPlayerCharacter->HealMate(soldier);
    if (event == EVENT_TURNED_VICTIM)
        OnTurnedVictim(slot);
    if (event == EVENT_TAKE_SHAPE)
        OnTakeCreatureForm(slot);
    if (event == EVENT_LEAVE_SHAPE)
        OnReleasedByCreature(slot);
    // Relies on the order of the enum: a new event placed between these two would reach
    // OnPowerStrikes as well.
    if (event >= EVENT_STUN_CREATURE && event <= EVENT_STRIKE_CREATURES)
        OnPowerStrikes(slot, event);
    if (event == EVENT_STRIKE)
        g_lpMonster->ResolveCloseAttack(slot);
    if (event == EVENT_CREATURE_SHOT)
        g_lpMonster->FireScriptedShot(slot);
    // This event and EVENT_IF_HEARD hand a result back to the script; the others run through to
    // the false at the end.
    if (event == EVENT_CLING)
        return ClingToUnit(slot);
    if (event == EVENT_IF_HEARD)
        return g_lpObjective->m_Devices.TriggerScreamer(slot);
    if (event == EVENT_GO_OFF)
    {
        BreakOrder(ORDER_NO_EXPLOSIVES);
        TakeHit({.slot = slot, .direction = 0});
    }
    else if (const int creature = g_lpMonster->FindRecord(slot);
             event == EVENT_CREATURE_GUN && creature != -1)
        g_lpPlayerCharacter->SetMonsterGunModel(creature);
    return false;
}

bool CSpriteEvents::GetSoldier(int slot, SoldierLook& look) const
{
    const int index = g_lpPlayerCharacter->FindBySprite(slot);
    // On false, look is left untouched.
    if (index == -1)
        return false;
    const SoldierRecord& soldier = Soldiers()[index];
    look.squadIndex = index;
    look.kind = soldier.SoldierKind;
    look.action = soldier.CurrentAction;
    look.searchLeft = soldier.ActionCounter;
    look.stance = soldier.Stance;
    look.out = soldier.Dead != 0;
    look.stepping = soldier.AnimMoves != 0 && soldier.CueCounter == 0;
    // Selected alone isn't enough: a soldier whom another player leads is not marked on this
    // machine.
    look.selected = soldier.Selected && !IsLedBySomebodyElse(soldier, g_lpNetwork->m_nLocalPlayer);
    // Without a team game nobody is an opponent, so the label below is always filled in. An
    // opponent's label needs the option.
    look.isOpponent = g_lpGameState->IsTeamGame() && soldier.Team != g_lpPlayerCharacter->m_nLocalTeam;
    if (!look.isOpponent || g_lpGameState->m_GameOptions[OPTION_NAMES])
        look.nameLabel = GetSoldierOverheadSprite(soldier);
    look.nameLabelWidth = soldier.NameLabelWidth;
    look.health = soldier.Health;
    look.maximumHealth = soldier.MaxHealth;
    look.hasPower = soldier.PendingPower || soldier.ActivePower;
    // A power that is active but not pending sets hasPower and still gives -1 here.
    look.pendingPowerKind = soldier.PendingPower ? soldier.PowerKind : -1;
    look.powerLevel = soldier.PowerLevel;
    // A double shows the timer of the soldier PLACES_TO_DOUBLE places before it, so doubles must
    // keep that distance in the list.
    const SoldierRecord& caster =
        IsDouble(soldier.SoldierKind) ? Soldiers()[index - PLACES_TO_DOUBLE] : soldier;
    look.charge = static_cast<float>(caster.PowerTimer);
    look.maximumCharge = static_cast<float>(caster.PowerDuration);
    // Without a magazine, shots and clipCapacity keep what the caller put there, so look should
    // come in fresh.
    if (const ItemRecord* const magazine = MagazineInHand(soldier))
    {
        look.shots = magazine->Rounds;
        const EquipmentRecord* const kind = g_lpCharacterDatabase->GetEquipmentById(magazine->ItemId);
        look.clipCapacity = kind ? kind->m_nCapacity : 0;
    }
    return true;
}

// Dead giants still look like what they were.
static int FindBody(int slot)
{
    // Other sprites take the usual lookup; a creature section is compared with the sprite of each
    // record, whatever state that record is in.
    if (g_lpSprite->Slot(slot).spriteClass != EVENT_CLASS_CREATURE_SECTION)
        return g_lpMonster->FindRecord(slot);
    const auto body = std::ranges::find(g_lpMonster->m_Records, slot, &MonsterRecord::hSprite);
    return body == g_lpMonster->m_Records.end() ? -1
                                                : static_cast<int>(body - g_lpMonster->m_Records.begin());
}

bool CSpriteEvents::GetCreature(int slot, CreatureLook& look) const
{
    const int record = FindBody(slot);
    if (record == -1)
        return false;
    const MonsterRecord& creature = g_lpMonster->m_Records[record];
    look.type = creature.MonsterType;
    look.offset = g_lpMonster->BodyOf(creature).offset;
    look.variant = creature.Variant;
    look.allied = g_lpMonster->IsAlliedCreature(record, false);
    // The slot is set just for a creature that has a soldier; otherwise the caller's value stays.
    if (creature.PowerSoldier != -1)
        look.carriedSlot = GetSquadSlot(creature.PowerSoldier);
    return true;
}

int CSpriteEvents::FindCarBySprite(int slot) const
{
    return g_lpCars->FindCarBySprite(slot);
}

int CSpriteEvents::FindBigVehicle() const
{
    return Progress().squadVehicle;
}
