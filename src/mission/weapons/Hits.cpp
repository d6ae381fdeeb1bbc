#include "mission/weapons/Hits.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "mission/level/DoorTable.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/objective/MissionObjects.h"
#include "mission/objective/MissionVehicles.h"
#include "mission/objective/Objective.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierAction.h"
#include "mission/squad/SoldierRecord.h"
#include "mission/weapons/LaidThings.h"
#include "mission/weapons/Shots.h"
#include "mission/weapons/WorldItems.h"
#include "render/Sprite.h"

#include <algorithm>

namespace
{

bool HitCreature(const MapEvent& event)
{
    auto& creatures = g_lpMonster->m_Records;
    const auto creature = std::ranges::find_if(creatures, [&event](const MonsterRecord& record)
        { return record.MonsterType != MONSTER_NONE && record.hSprite == event.slot; });
    const bool isCredited = g_lpSprite->Slot(event.slot).spriteClass != EVENT_CLASS_CREATURE_UNCREDITED;
    if (creature != creatures.end())
    {
        const int32_t type = creature->MonsterType;
        creature->HitAngle = static_cast<int32_t>(event.direction);
        if (g_lpMonster->TakeDamage(static_cast<int>(creature - creatures.begin()), event.damage, event.kind,
                isCredited ? event.attacker : -1))
            return false;
        g_lpGameState->m_nMissionTally += isCredited && type != MONSTER_CIVILIAN;
        // Thrown off its feet, but whole.
        constexpr int SHOVE = 14;
        if (event.kind == SHOVE && g_lpGameState->m_nSpecialOrder == ORDER_SPECIMEN &&
            type == g_lpGameState->m_nSpecimenKind)
            SetOrderMet(true);
    }
    else if (!isCredited)
        return true;
    g_lpObjective->OnMissionEvent(event.slot, MissionEvent::CreatureKilled, -1);
    return true;
}

// Gases that were made for the brood.
constexpr bool IsHarmlessToPeople(int kind)
{
    return kind == 15 || kind == 27 || kind == 30;
}

bool HitSoldier(const MapEvent& event)
{
    constexpr int STRONG_BLOW = 20;
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    if (IsHarmlessToPeople(event.kind))
        return false;
    const int index = squad.FindBySprite(event.slot);
    if (index == -1)
        return true;
    const SoldierRecord& soldier = squad.Soldiers()[index];
    if (!soldier.Present || soldier.Dead || soldier.CurrentAction == ACTION_DYING)
        return true;
    if (soldier.SoldierKind == SOLDIER_SHADOW)
        return false;

    const bool isThrownBack = soldier.Stance != STANCE_PRONE && !soldier.ActionLock &&
                              event.damage > STRONG_BLOW && soldier.CurrentAction != ACTION_KNOCKED_BACK &&
                              event.direction != -1 && event.kind != 0;
    if (squad.TakeDamage(index, event.damage, event.direction, event.attacker))
        return true;
    if (isThrownBack)
        squad.KnockBack(index, event.direction, -1);
    else
        squad.PlayPainCry(index);
    return false;
}

bool HitLitCharge(const MapEvent& event)
{
    g_lpWeaponSystem->ShortenFuse(event.slot, event.squaredDistance);
    return false;
}

bool LightThrowable(const MapEvent& event)
{
    const int item = g_lpWorldItems->FindBySprite(event.slot);
    if (item == -1)
        return true;
    const WorldPoint at = g_lpSprite->GetPosition(event.slot);
    const EquipmentRecord* const explosive =
        g_lpCharacterDatabase->GetEquipmentById(g_lpWorldItems->m_Items[item].ItemId);
    g_lpWorldItems->RemoveItem(item);
    if (explosive)
        g_lpWeaponSystem->StartFuse(at, explosive->m_nDamage, explosive->m_nRange, event.squaredDistance);
    return true;
}

// --- Things that a mission is about: its rules know what becomes of them.

bool HitMissionObject(const MapEvent& event)
{
    return g_lpObjective->OnMissionEvent(event.slot, MissionEvent::ObjectDamaged, event.damage);
}

// Eggs do not break because others beside them burst.
bool HitEgg(const MapEvent& event)
{
    constexpr int BURST_EGG = 5;
    return event.kind != BURST_EGG && HitMissionObject(event);
}

// The squad needs a charge for these. What the Faithful fire at them wears them down.
bool HitMachine(const MapEvent& event)
{
    constexpr int CHARGE = 4, FAITHFUL_GUN = 2;
    if (event.kind == CHARGE)
        g_lpObjective->OnMissionEvent(event.slot, MissionEvent::ObjectUsed, 0);
    VehicleRecord* const machine = event.kind == FAITHFUL_GUN ? FindVehicle(event.slot) : nullptr;
    return machine && (machine->strength -= event.damage) < 0 &&
           g_lpObjective->OnMissionEvent(event.slot, MissionEvent::ObjectUsed, 0);
}

bool HitLaidThing(const MapEvent& event)
{
    if (const int item = g_lpWorldItems->FindBySprite(event.slot); item != -1)
        BurstItem(item);
    return false;
}

bool HitPod(const MapEvent& event)
{
    return g_lpObjective->m_Targets.Damage(event.slot, event.damage);
}

bool HitWorm(const MapEvent& event)
{
    constexpr int TEARING = 1;
    return event.kind == TEARING && g_lpObjective->m_Worms.Damage(event.slot, event.damage);
}

bool HitWormsMine(const MapEvent& event)
{
    return g_lpObjective->m_Worms.TripMine(event.slot);
}

bool HitBomba(const MapEvent& event)
{
    g_lpObjective->m_Devices.BurstBomba(event.slot);
    return false;
}

// Whatever is left of them takes no more hits.
bool HitDoorObject(const MapEvent& event)
{
    const bool isStatue = g_lpSprite->Slot(event.slot).spriteClass == EVENT_CLASS_STATUE;
    const bool isGone = isStatue ? g_lpDoors->DamageStatue(event.slot, event.damage)
                                 : g_lpDoors->TakeHit(event.slot, event.damage);
    if (isGone)
        MakeUntouchable(event.slot);
    return isGone;
}

bool HitFlipper(const MapEvent& event)
{
    g_lpObjective->m_Devices.BurstFlipper(event.slot);
    return false;
}

// Each class that more can be done with than to look at it: what a click orders, its tolerance, whether one
// can stay near it and miss it, the special order that a hit breaks, and what a hit does.
constexpr HitRow ROWS[] = {
    {EVENT_CLASS_HYDRANT, COMMAND_FIRE_AT_POINT, 1, true, true},
    {EVENT_CLASS_TARGET, COMMAND_FIRE_AT_OBJECT, 1, true, true, ORDER_SPARE_PROPERTY, HitPod},
    {EVENT_CLASS_CREATURE, COMMAND_ATTACK_CREATURE, 0, false, true, ORDER_SPARE_CREATURES, HitCreature},
    {EVENT_CLASS_SOLDIER, COMMAND_ATTACK_UNIT, 0, false, true, ORDER_NONE, HitSoldier},
    {EVENT_CLASS_CREATURE_UNCREDITED, COMMAND_NONE, 0, false, true, ORDER_NONE, HitCreature},
    {EVENT_CLASS_GROUND, COMMAND_NONE, 0, false, true},
    {EVENT_CLASS_LIT_CHARGE, COMMAND_FIRE_AT_ITEM, 1, true, false, ORDER_NONE, HitLitCharge},
    {EVENT_CLASS_THROWABLE, COMMAND_FIRE_AT_ITEM, 1, true, false, ORDER_NONE, LightThrowable},
    {EVENT_CLASS_DOOR_OBJECT, COMMAND_FIRE_AT_OBJECT, 1, true, true, ORDER_SPARE_PROPERTY, HitDoorObject},
    {EVENT_CLASS_MARKER, COMMAND_FIRE_AT_OBJECT, 1, true, true, ORDER_SPARE_PROPERTY, HitEgg},
    {EVENT_CLASS_OBJECT_PART, COMMAND_FIRE_AT_OBJECT, 4, true, true, ORDER_SPARE_PROPERTY, HitMissionObject},
    {EVENT_CLASS_MISSION_OBJECT, COMMAND_FIRE_AT_OBJECT, 1, true, true, ORDER_SPARE_PROPERTY,
        HitMissionObject},
    {EVENT_CLASS_EGG, COMMAND_FIRE_AT_OBJECT, 1, true, true, ORDER_SPARE_PROPERTY, HitEgg},
    {EVENT_CLASS_WORM, COMMAND_FIRE_AT_OBJECT, 1, true, false, ORDER_NONE, HitWorm},
    {EVENT_CLASS_WORM_MINE, COMMAND_FIRE_AT_OBJECT, 1, true, true, ORDER_SPARE_PROPERTY, HitWormsMine},
    {EVENT_CLASS_FIXTURE, COMMAND_FIRE_AT_DEVICE, 1, true, false},
    {EVENT_CLASS_ITEM_MARKER_2, COMMAND_NONE, 0, true, false},
    {EVENT_CLASS_CREATURE_SECTION, COMMAND_NONE, 0, false, false, ORDER_SPARE_CREATURES, HitCreature},
    {EVENT_CLASS_EXPLODING_WEAPON_1, COMMAND_NONE, 0, true, false, ORDER_NONE, HitLaidThing},
    {EVENT_CLASS_EXPLODING_WEAPON_2, COMMAND_NONE, 0, true, false, ORDER_NONE, HitLaidThing},
    {EVENT_CLASS_EXPLOSIVE_1, COMMAND_NONE, 0, false, false, ORDER_SPARE_PROPERTY, HitLaidThing},
    {EVENT_CLASS_EXPLOSIVE_2, COMMAND_NONE, 0, false, false, ORDER_NONE, HitLaidThing},
    {EVENT_CLASS_EXPLOSIVE_3, COMMAND_NONE, 0, false, false, ORDER_SPARE_PROPERTY, HitLaidThing},
    {EVENT_CLASS_PLACED_DEVICE, COMMAND_FIRE_AT_OBJECT, 1, false, true, ORDER_SPARE_PROPERTY, HitBomba},
    {EVENT_CLASS_VEHICLE, COMMAND_NONE, 0, false, false, ORDER_NONE, HitMachine},
    {EVENT_CLASS_INERT_1, COMMAND_NONE, 0, true, false},
    {EVENT_CLASS_STATUE, COMMAND_FIRE_AT_OBJECT, 1, true, true, ORDER_NONE, HitDoorObject},
    {EVENT_CLASS_FLIPPER, COMMAND_NONE, 0, false, false, ORDER_NONE, HitFlipper},
};

} // namespace

const HitRow& FindHitRow(int spriteClass)
{
    static constexpr HitRow NOTHING;
    const auto* const row = std::ranges::find(ROWS, spriteClass, &HitRow::target);
    return row == std::end(ROWS) ? NOTHING : *row;
}

bool TakeHit(const MapEvent& event)
{
    const SpriteSlot& sprite = g_lpSprite->Slot(event.slot);
    const HitRow& row = FindHitRow(sprite.inUse ? sprite.spriteClass : EVENT_CLASS_NONE);
    if (!row.hit)
        return true;
    // The tread of a heavy beast sets off what lies there, and does nothing else.
    constexpr int TEARING = 1;
    if (event.damage == 0 && event.kind == TEARING && sprite.spriteClass != EVENT_CLASS_LIT_CHARGE &&
        sprite.spriteClass != EVENT_CLASS_THROWABLE)
        return false;
    BreakOrder(row.sparedBy);
    return row.hit(event);
}

constexpr int WHATEVER_IT_BEARS = 10000;

void DestroyObject(const CommandRecord& command)
{
    const int slot = command.operands[0];
    const int32_t object = g_lpSprite->Slot(slot).spriteClass;
    if (object >= EVENT_CLASS_MARKER && object <= EVENT_CLASS_EGG)
        g_lpObjective->OnMissionEvent(slot, MissionEvent::ObjectDamaged, WHATEVER_IT_BEARS);
}

void UseObject(const CommandRecord& command)
{
    const int slot = command.operands[0];
    if (g_lpSprite->Slot(slot).spriteClass == EVENT_CLASS_VEHICLE)
        g_lpObjective->OnMissionEvent(slot, MissionEvent::ObjectUsed, WHATEVER_IT_BEARS);
}
