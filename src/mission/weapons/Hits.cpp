#include "mission/weapons/Hits.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/objective/Objective.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierAction.h"
#include "mission/squad/SoldierRecord.h"
#include "mission/weapons/Shots.h"
#include "mission/weapons/WorldItems.h"
#include "network/Network.h"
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
        const bool isCivilian = creature->MonsterType == MONSTER_CIVILIAN;
        creature->HitAngle = static_cast<int32_t>(event.direction);
        if (g_lpMonster->TakeDamage(static_cast<int>(creature - creatures.begin()), event.damage, event.kind,
                isCredited ? event.attacker : -1))
            return false;
        g_lpGameState->m_nMissionTally += isCredited && !isCivilian;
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

// What the client can have asked to spare.
constexpr int SPARE_CREATURES = 3;

// Each class that more can be done with than to look at it: what a click orders, its tolerance, whether one
// can stay near it and miss it, the special order that a hit breaks, and what a hit does.
constexpr HitRow ROWS[] = {
    {EVENT_CLASS_HYDRANT, COMMAND_FIRE_AT_POINT, 1, true, true},
    {EVENT_CLASS_TARGET, COMMAND_FIRE_AT_OBJECT, 1, true, true},
    {EVENT_CLASS_CREATURE, COMMAND_ATTACK_CREATURE, 0, false, true, SPARE_CREATURES, HitCreature},
    {EVENT_CLASS_SOLDIER, COMMAND_ATTACK_UNIT, 0, false, true, 0, HitSoldier},
    {EVENT_CLASS_CREATURE_UNCREDITED, COMMAND_NONE, 0, false, true, 0, HitCreature},
    {EVENT_CLASS_GROUND, COMMAND_NONE, 0, false, true},
    {EVENT_CLASS_LIT_CHARGE, COMMAND_FIRE_AT_ITEM, 1, true, false, 0, HitLitCharge},
    {EVENT_CLASS_THROWABLE, COMMAND_FIRE_AT_ITEM, 1, true, false, 0, LightThrowable},
    {EVENT_CLASS_DOOR_OBJECT, COMMAND_FIRE_AT_OBJECT, 1, true, true},
    {EVENT_CLASS_MARKER, COMMAND_FIRE_AT_OBJECT, 1, true, true},
    {EVENT_CLASS_OBJECT_PART, COMMAND_FIRE_AT_OBJECT, 4, true, true},
    {EVENT_CLASS_MISSION_OBJECT, COMMAND_FIRE_AT_OBJECT, 1, true, true},
    {EVENT_CLASS_EGG, COMMAND_FIRE_AT_OBJECT, 1, true, true},
    {EVENT_CLASS_WORM, COMMAND_FIRE_AT_OBJECT, 1, true, false},
    {EVENT_CLASS_WORM_MINE, COMMAND_FIRE_AT_OBJECT, 1, true, true},
    {EVENT_CLASS_FIXTURE, COMMAND_FIRE_AT_DEVICE, 1, true, false},
    {EVENT_CLASS_ITEM_MARKER_2, COMMAND_NONE, 0, true, false},
    {EVENT_CLASS_CREATURE_SECTION, COMMAND_NONE, 0, false, false, SPARE_CREATURES, HitCreature},
    {EVENT_CLASS_EXPLODING_WEAPON_1, COMMAND_NONE, 0, true, false},
    {EVENT_CLASS_EXPLODING_WEAPON_2, COMMAND_NONE, 0, true, false},
    {EVENT_CLASS_INERT_1, COMMAND_NONE, 0, true, false},
    {EVENT_CLASS_STATUE, COMMAND_FIRE_AT_OBJECT, 1, true, true},
};

void BreakSpecialOrder()
{
    g_lpNetwork->PostCommand(COMMAND_SET_BONUS, {0});
    g_lpGameState->m_bOrderMet = 0;
}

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
    if (row.sparedBy != 0 && row.sparedBy == g_lpGameState->m_nSpecialOrder)
        BreakSpecialOrder();
    return row.hit(event);
}
