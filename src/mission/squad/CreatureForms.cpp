/*
 * Lets a soldier go about in the body of a creature. PrepareForms makes spare creatures and parks
 * them outside the map; WearForm puts one in the soldier's place and parks him instead, and
 * LeaveCreatureForm swaps them back so that the form can be used again. While it is worn,
 * CarrierCreature and PowerSoldier point at each other. Taking a chosen shape goes from
 * StartTransmute to OnTakeCreatureForm, and back through RevertTransform to OnReleasedByCreature.
 */
#include "mission/squad/CreatureForms.h"

#include "campaign/GameState.h"
#include "mission/creatures/Civilian.h"
#include "mission/creatures/Faithful.h"
#include "mission/creatures/Initiate.h"
#include "mission/creatures/Satyr.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Objective.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/PowerTable.h"
#include "mission/squad/Powers.h"
#include "mission/squad/Victims.h"
#include "services/Random.h"

#include <algorithm>
#include <optional>

namespace
{

constexpr WorldPoint OUTSIDE_CORNER{16, 16, 16}, OUTSIDE{32, 32, 16};

// A shape that somebody may need, as it is asked for, and the animation in which the soldier comes back.
struct FormRow
{
    int type;
    int request;
    int variant;
    int revertAnimation;
};
// The first row must stay the first: PrepareForms makes it by its index for those who confuse, and
// TakeInitiateForm looks for that very variant.
constexpr FormRow FORMS[] = {
    {MONSTER_INITIATE, FIRST_INITIATE_ALLY, FIRST_INITIATE_ALLY, 35},
    {MONSTER_INITIATE, FIRST_INITIATE_ALLY + 1, FIRST_INITIATE_ALLY + 1, 35},
    {MONSTER_INITIATE, FIRST_INITIATE_ALLY + 2, FIRST_INITIATE_ALLY + 2, 35},
    {MONSTER_FAITHFUL, 2, FAITHFUL_ALLY, 73},
    {MONSTER_CIVILIAN, CIVILIAN_ALLY, CIVILIAN_ALLY, 55},
    {MONSTER_SATYR, 1, 1, 40},
};

int RevertAnimationOf(const MonsterRecord& form)
{
    // The first row of a type will do, since all three initiates come back with the same
    // animation, 35.
    const auto* const row = std::ranges::find(FORMS, form.MonsterType, &FormRow::type);
    return row == std::end(FORMS) ? -1 : row->revertAnimation;
}

struct Likeness
{
    int type;
    int variant;
    // Refers to the name inside the creature's record, so a likeness is to be used at once and not
    // kept.
    const std::string& skin;
};
// Beasts are too big for anybody, and nobody takes the shape of a shape.
std::optional<Likeness> LikenessOf(const MonsterRecord& creature)
{
    switch (creature.MonsterType)
    {
    case MONSTER_FAITHFUL:
        return Likeness{MONSTER_FAITHFUL, FAITHFUL_ALLY, creature.SkinName};
    case MONSTER_INITIATE:
        // Variants from FIRST_INITIATE_ALLY on are forms themselves. A lower one is raised by that
        // number: variant 2 becomes FIRST_INITIATE_ALLY + 2, the third row of FORMS.
        if (creature.Variant >= FIRST_INITIATE_ALLY)
            return {};
        return Likeness{MONSTER_INITIATE, creature.Variant + FIRST_INITIATE_ALLY, creature.SkinName};
    case MONSTER_SATYR:
        if (creature.SatyrState == SATYR_BEAST)
            return Likeness{MONSTER_SATYR, 1, creature.SkinName};
        // A satyr that is not a beast passes for a civilian, so the copy is a civilian too and
        // wears the skin of the disguise.
        return Likeness{MONSTER_CIVILIAN, CIVILIAN_ALLY, creature.DisguiseSkinName};
    case MONSTER_CIVILIAN:
        return Likeness{MONSTER_CIVILIAN, CIVILIAN_ALLY, creature.SkinName};
    default:
        return {};
    }
}

void PlaceSprite(int sprite, const WorldPoint& at, float heading)
{
    SpriteSlot& placed = g_lpSprite->Slot(sprite);
    placed.x = at.x;
    placed.y = at.y;
    placed.z = at.z;
    g_lpSprite->SetAngles(sprite, heading, 0);
}

// Nothing finds it there: neither eyes nor blasts.
void Park(int sprite)
{
    PlaceSprite(sprite, OUTSIDE, 0);
    g_lpSprite->SetVisible(sprite, 0);
    g_lpSprite->Slot(sprite).owner = nullptr;
}

void MakeForm(const FormRow& row)
{
    if (!g_lpMonster->InitialiseMonsters(row.type))
        return;
    const int form = g_lpMonster->CreateMonster(row.type, {.variant = row.request, .at = OUTSIDE_CORNER});
    if (form == -1)
        return;
    MonsterRecord& creature = g_lpMonster->m_Records[form];
    if (row.type == MONSTER_SATYR)
    {
        g_lpMonster->TakeForm(form, creature.hBeastSprite);
        creature.SatyrState = SATYR_BEAST;
        creature.Stance = STANCE_STAND;
    }
    // Out of use but still with a sprite: by these two signs FindForm knows a spare form.
    creature.InUse = 0;
    g_lpSprite->Slot(creature.hSprite).compositionMode = 0; // seen through walls as one of the squad
    Park(creature.hSprite);
}

} // namespace

// Their files are read before the mission begins. Whatever is drawn for them changes nothing else in it.
void PrepareForms()
{
    const GameRandScope scope;
    const bool hasPods = g_lpObjective->m_Targets.IsAnyLeft();
    for (const SoldierRecord& soldier : Soldiers())
    {
        if (!IsPlayersSoldier(soldier.SoldierKind) || soldier.Dead)
            continue;
        if (soldier.PowerKind == POWER_CONFUSE && (hasPods || CanPay(soldier, 0)))
            MakeForm(FORMS[0]);
        // Made anew for each such soldier, because a form that is worn is in use and cannot serve
        // a second one.
        if (soldier.Speciality == SPECIALITY_SHAPES)
            std::ranges::for_each(FORMS, MakeForm);
    }
}

int FindForm(int type, int variant)
{
    const auto& records = g_lpMonster->m_Records;
    const auto form = std::ranges::find_if(records,
        [&](const MonsterRecord& creature)
        {
            return creature.MonsterType == type && creature.Variant == variant && !creature.InUse &&
                   creature.hSprite != -1;
        });
    return form == records.end() ? -1 : static_cast<int>(form - records.begin());
}

// --- There and back.

static void WearForm(int soldier, int form)
{
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    SoldierRecord& record = Soldiers()[soldier];
    MonsterRecord& creature = g_lpMonster->m_Records[form];
    // Must come before the soldier is parked, which sets the heading of his sprite to 0.
    PlaceSprite(creature.hSprite, squad.Position(soldier), g_lpSprite->Slot(record.hSprite).heading);
    g_lpSprite->SetVisible(creature.hSprite, 1);
    g_lpSprite->Slot(creature.hSprite).owner = g_lpMonster;
    creature.Level = squad.m_nTileLevel[soldier];
    creature.PowerSoldier = soldier;
    creature.InUse = 1;
    creature.Alive = creature.Activated = 0;

    Park(record.hSprite);
    record.CarrierCreature = form;
    record.Stance = STANCE_STAND;
    record.AttackingGroups = {-1, -1};
    // Hunters know their prey by its sprite, and his now stands outside. They have to forget it,
    // or they would go on aiming at the parked one.
    for (MonsterRecord& hunter : g_lpMonster->m_Records)
        if (hunter.TargetCreature == record.hSprite)
            hunter.ForgetTarget();
}

void LeaveCreatureForm(int soldier)
{
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    SoldierRecord& record = Soldiers()[soldier];
    // Makes the call harmless for a soldier who wears no form.
    if (record.CarrierCreature == -1)
        return;
    const int form = std::exchange(record.CarrierCreature, -1);
    MonsterRecord& creature = g_lpMonster->m_Records[form];
    // Read before the form is parked, since that overwrites its position. The soldier comes back
    // where the creature has got to, not where he changed.
    const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
    PlaceSprite(record.hSprite, at, g_lpSprite->Slot(creature.hSprite).heading);
    g_lpSprite->SetVisible(record.hSprite, 1);
    g_lpSprite->Slot(record.hSprite).owner = g_lpPlayerCharacter;
    // The squad keeps a place of its own for him, still the one from before the change. The level
    // is read after this call.
    squad.SetPlace(soldier, at);
    record.Level = squad.m_nTileLevel[soldier];
    squad.ResetRoute(soldier);

    g_lpMonster->HaltAtOnce(form);
    creature.PowerSoldier = -1;
    creature.InUse = 0;
    Park(creature.hSprite);
}

void TakeInitiateForm(int soldier)
{
    // Without a spare form the soldier simply stays as he is.
    if (const int form = FindForm(MONSTER_INITIATE, FIRST_INITIATE_ALLY); form != -1)
        WearForm(soldier, form);
}

// --- The shape of somebody who was pointed at.

bool CanTakeShapeOf(int sprite)
{
    const MonsterRecord* const creature = g_lpMonster->FindCreature(sprite);
    const auto likeness = creature && creature->InUse ? LikenessOf(*creature) : std::nullopt;
    return likeness && FindForm(likeness->type, likeness->variant) != -1;
}

// Only begins the change: the target and TakesShape are noted here, and the body is swapped when
// OnTakeCreatureForm is called with the soldier's sprite.
void StartTransmute(int soldier, int creature)
{
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    SpawnTeleportEffect(squad.Position(soldier));
    Soldiers()[soldier].PowerTarget = creature;
    Soldiers()[soldier].TakesShape = 1;
    squad.SetAnimation(soldier, ANIMATION_TAKE_SHAPE);
    squad.SetActions(soldier, NO_ACTIONS);
    BeginPowerAction(soldier, ACTION_POWER_EFFECT);
}

void OnTakeCreatureForm(int sprite)
{
    constexpr int32_t TURNS = 600;
    const int soldier = g_lpPlayerCharacter->FindBySprite(sprite);
    if (soldier == -1 || !Soldiers()[soldier].TakesShape)
        return;
    SoldierRecord& record = Soldiers()[soldier];
    // Looked up again rather than remembered from the start, as the creature or the last spare
    // form may be gone by now.
    const MonsterRecord* const creature = g_lpMonster->FindCreature(record.PowerTarget);
    const auto likeness = creature ? LikenessOf(*creature) : std::nullopt;
    const int form = likeness ? FindForm(likeness->type, likeness->variant) : -1;
    if (form == -1)
        return;
    WearForm(soldier, form);
    // The form was made with a skin of its own; this gives it the look of the one who was pointed
    // at.
    g_lpDirect3D->SetInstanceTexture(
        g_lpSprite->Slot(g_lpMonster->m_Records[form].hSprite).instance, likeness->skin);
    EndPowerAction(soldier);
    record.ActivePower = 1;
    record.PowerTimer = record.PowerDuration = TURNS;
}

// Only for a soldier who wears a form, as CarrierCreature serves as an index here. He keeps the
// creature's body until the animation is over.
void RevertTransform(int soldier)
{
    const int form = Soldiers()[soldier].CarrierCreature;
    SpawnTeleportEffect(g_lpPlayerCharacter->Position(soldier));
    g_lpMonster->HaltAtOnce(form);
    g_lpMonster->ClassOf(form).PlayAnimation(form, RevertAnimationOf(g_lpMonster->m_Records[form]));
    BeginPowerAction(soldier, ACTION_POWER_RELEASE);
}

// Its script says when. If it was broken off, he is back all the same.
void WatchRevertingForm(int soldier)
{
    const int form = Soldiers()[soldier].CarrierCreature;
    const MonsterRecord& creature = g_lpMonster->m_Records[form];
    // All three must hold: an animation is set, it is the one for coming back, and its script
    // still runs. If a satyr's 40 was replaced by another animation, the soldier is released at
    // once.
    const bool isReverting = creature.lpAnimationSlot &&
                             creature.lpAnimationSlot->Number == RevertAnimationOf(creature) &&
                             !g_lpSprite->IsScriptFinished(creature.hSprite);
    if (!isReverting)
        OnReleasedByCreature(creature.hSprite);
}

void OnReleasedByCreature(int sprite)
{
    const MonsterRecord* const form = g_lpMonster->FindCreature(sprite);
    // LeaveCreatureForm sets PowerSoldier to -1, so a second report for the same form ends here.
    if (!form || form->PowerSoldier == -1)
        return;
    // Copied first, because the next call clears it in the record.
    const int soldier = form->PowerSoldier;
    LeaveCreatureForm(soldier);
    Soldiers()[soldier].TakesShape = 0;
    EndPowerAction(soldier);
}
