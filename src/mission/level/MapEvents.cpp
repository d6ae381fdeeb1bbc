// What a blast or a hit does to whatever a sprite shows.

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/objective/Objective.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierAction.h"
#include "mission/squad/SoldierRecord.h"
#include "mission/turn/MissionEvents.h"
#include "mission/weapons/Shots.h"
#include "mission/weapons/WorldItems.h"
#include "network/Network.h"
#include "render/Sprite.h"

#include <algorithm>

namespace
{

// One hit, as OnEvent hands it to the method for the class of the sprite.
struct MapEvent
{
    int slot;
    int damage;
    int squaredDistance;
    float direction; // from which it came; -1 for none
    int kind;        // of the damage
    int attacker;    // in the squad, or -1
};

// The client had asked to spare what was hit just now.
void SpoilBonus(int condition)
{
    if (g_lpGameState->m_nSpecialOrder != condition)
        return;
    // The flag is cleared here at once, besides the command that goes out.
    g_lpNetwork->PostCommand(COMMAND_SET_BONUS, {0});
    g_lpGameState->m_bOrderMet = 0;
}

// Gives 0 while the creature lives and 1 once it is gone. Here TakeDamage is true for a survivor,
// while the squad's TakeDamage in HitSoldier is true when there is nobody left to throw back or to
// cry out. A credited sprite without a creature record still reports a kill.
int32_t HitCreature(const MapEvent& event)
{
    constexpr int SPARE_CREATURES = 3;
    auto& creatures = g_lpMonster->m_Records;
    const auto creature = std::ranges::find_if(creatures, [&event](const MonsterRecord& record)
        { return record.MonsterType != MONSTER_NONE && record.hSprite == event.slot; });
    const bool isCredited = g_lpSprite->Slot(event.slot).spriteClass != EVENT_CLASS_CREATURE_UNCREDITED;
    if (creature != creatures.end())
    {
        // Any credited hit spoils the bonus, not just a deadly one.
        if (isCredited)
            SpoilBonus(SPARE_CREATURES);
        const bool isCivilian = creature->MonsterType == MONSTER_CIVILIAN;
        creature->HitAngle = static_cast<int32_t>(event.direction);
        if (g_lpMonster->TakeDamage(static_cast<int>(creature - creatures.begin()), event.damage, event.kind,
                isCredited ? event.attacker : -1))
            return 0;
        // Adds 1 for a credited kill, 0 for a civilian or an uncredited creature.
        g_lpGameState->m_nMissionTally += isCredited && !isCivilian;
    }
    else if (!isCredited)
        return 1;
    g_lpObjective->OnMissionEvent(event.slot, MissionEvent::CreatureKilled, -1);
    return 1;
}

// Gases that were made for the brood.
constexpr bool IsHarmlessToPeople(int kind)
{
    return kind == 15 || kind == 27 || kind == 30;
}

int32_t HitSoldier(const MapEvent& event)
{
    constexpr int STRONG_BLOW = 20;
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    if (IsHarmlessToPeople(event.kind))
        return 0;
    const int index = squad.FindBySprite(event.slot);
    if (index == -1)
        return 1;
    const SoldierRecord& soldier = squad.Soldiers()[index];
    if (!soldier.Present || soldier.Dead || soldier.CurrentAction == ACTION_DYING)
        return 1;
    if (soldier.SoldierKind == SOLDIER_SHADOW)
        return 0;

    // Decided before the damage is dealt, because TakeDamage may change the stance or the action.
    // A blow of 21 can throw a soldier back, one of 20 cannot; nor can a hit without direction or
    // of kind 0.
    const bool isThrownBack = soldier.Stance != STANCE_PRONE && !soldier.ActionLock &&
                              event.damage > STRONG_BLOW && soldier.CurrentAction != ACTION_KNOCKED_BACK &&
                              event.direction != -1 && event.kind != 0;
    if (squad.TakeDamage(index, event.damage, event.direction, event.attacker))
        return 1;
    if (isThrownBack)
        squad.KnockBack(index, event.direction, -1);
    else
        squad.PlayHurtCue(index);
    return 0;
}

int32_t HitLitCharge(const MapEvent& event)
{
    // A lit charge is not removed by a blast: its fuse is shortened according to the squared
    // distance, and the 0 says that it is still there.
    g_lpWeaponSystem->ShortenFuse(event.slot, event.squaredDistance);
    return 0;
}

int32_t LightThrowable(const MapEvent& event)
{
    const int item = g_lpWorldItems->FindBySprite(event.slot);
    if (item == -1)
        return 1;
    // Position and record have to be read while the item is still there, before RemoveItem. An
    // item without an equipment record vanishes without a blast.
    const WorldPoint at = g_lpSprite->GetPosition(event.slot);
    const EquipmentRecord* const explosive =
        g_lpCharacterDatabase->GetEquipmentById(g_lpWorldItems->m_Items[item].ItemId);
    g_lpWorldItems->RemoveItem(item);
    if (explosive)
        g_lpWeaponSystem->StartFuse(at, explosive->m_nDamage, explosive->m_nRange, event.squaredDistance);
    return 1;
}

} // namespace

// Sends a hit to the method for what the sprite shows. The result is 0 when the target remains and
// 1 when it is gone or there was nothing to hit; an unused slot counts as nothing, whatever class
// it still holds.
int32_t CPlayfieldAnims::OnEvent(int32_t slot, int32_t damage, int32_t squaredDistance, float angle,
    int32_t damageKind, int32_t squadIndex)
{
    const SpriteSlot& hit = g_lpSprite->Slot(slot);
    const MapEvent event{slot, damage, squaredDistance, angle, damageKind, squadIndex};
    switch (hit.inUse ? hit.spriteClass : EVENT_CLASS_NONE)
    {
    case EVENT_CLASS_CREATURE:
    case EVENT_CLASS_CREATURE_SECTION:
    case EVENT_CLASS_CREATURE_UNCREDITED:
        return HitCreature(event);
    case EVENT_CLASS_SOLDIER:
        return HitSoldier(event);
    case EVENT_CLASS_LIT_CHARGE:
        return HitLitCharge(event);
    case EVENT_CLASS_THROWABLE:
        return LightThrowable(event);
    default:
        return 1;
    }
}
