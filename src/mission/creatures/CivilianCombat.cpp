// What people do about the brood: those with guns fire at it, the others hide.

#include "campaign/CharacterDatabase.h"
#include "campaign/ItemNumber.h"
#include "map/ZoneMap.h"
#include "mission/creatures/Civilian.h"
#include "mission/creatures/CivilianAnimations.h"
#include "mission/monsters/Monster.h"
#include "mission/units/UnitGeometry.h"
#include "services/Random.h"
#include "services/Trigonometry.h"

#include <algorithm>

// Settles one shot by a roll against the shooter's chance: with a chance of 30, rolls of 0 to 29
// hit and 30 to 99 miss. The damage comes from the equipment row and not from the person. Without
// a record of the target, or without that row, the shot does nothing.
void CCivilian::Attack(int record, int /*targetStance*/)
{
    const MonsterRecord& person = Record(record);
    const int target = person.TargetCreature;
    const int victim = g_lpMonster->FindRecord(target);
    const EquipmentRecord* const round = g_lpCharacterDatabase->GetEquipmentById(GEAR_TINKER_MAGAZINE);
    if (victim == -1 || !round)
        return;
    const float heading = g_lpSprite->Slot(person.hSprite).heading;
    // This stands before the roll, so a shot that misses is answered as well.
    g_lpMonster->AnswerAttacker(victim, person.hSprite, CREATURE_TARGET_OTHER);
    if (GameRand() % 100 < g_lpMonster->HitChance(record))
        TakeHit({.slot = target, .damage = round->m_nDamage, .direction = heading});
}

// Only somebody who strolls or waits reacts; whoever already flees, fires or takes cover keeps to
// that. The target is stored before the choice because both TakeCoverAndFire and the flight work
// from it.
void CCivilian::ReactToAttack(int record, int attacker, bool onlyIfSeen)
{
    constexpr float IN_VIEW = 70;
    MonsterRecord& person = Record(record);
    if ((onlyIfSeen && !CMonster::CreatureInViewCone(person.hSprite, attacker, IN_VIEW)) ||
        (person.CurrentAction != CIVILIAN_STROLLS && person.CurrentAction != CIVILIAN_WAITS))
        return;
    person.TargetCreature = attacker;
    person.TargetKind = CREATURE_TARGET_OTHER;
    if (person.Variant == CIVILIAN_ARMED && TakeCoverAndFire(record))
        return;
    person.PatrolMark = -1; // even if it has run from there before
    g_lpMonster->FleeFromTarget(record);
}

// Makes the tests first and changes the person only when all of them have passed. After false he
// still stands as he was, and ReactToAttack can let him flee instead.
bool CCivilian::TakeCoverAndFire(int record)
{
    constexpr int NEAR = 100;
    MonsterRecord& person = Record(record);
    if (person.Stance != STANCE_STAND || !g_lpMonster->HasStandingRoom(record))
        return false;
    // Who lies down needs the cell before him.
    WorldPoint ahead = g_lpSprite->GetPosition(person.hSprite);
    PolarOffset(ahead.x, ahead.y, g_lpSprite->Slot(person.hSprite).heading, CELL_SIZE, ahead.x, ahead.y);
    const CellPoint cell = RoundedCell(ahead);
    // The roll comes last, so it is drawn only when the place is suitable. Of its 20 results 15
    // refuse, which leaves one chance in four. A distance of exactly 100 is still far enough.
    if (!CMonster::CanStandOn(cell) || g_lpMonster->FindCellOccupant(cell, record) != -1 ||
        DistanceBetweenSprites(person.hSprite, person.TargetCreature) < NEAR || GameRand() % 20 < 15)
        return false;

    g_lpSprite->SetAngles(person.hSprite, AngleBetweenSprites(person.hSprite, person.TargetCreature), 0);
    // Both ways begin with crouching, which is played at once; what is queued below follows when
    // it ends.
    PlayAnimation(record, CIVILIAN_CROUCH);
    if (GameRand() % 2 == 1)
    {
        person.Stance = STANCE_PRONE;
        g_lpMonster->SetNextActions(record, {CIVILIAN_LIE_DOWN, CIVILIAN_RAISE_GUN_LYING, CIVILIAN_FIRE_LYING,
                                                CIVILIAN_FIRE_LYING, CIVILIAN_LOWER_GUN_LYING});
    }
    else
    {
        person.Stance = STANCE_CROUCH;
        // The entries of -1 are empty places. Once the two shots are played, the queue has run out
        // and PlayNext asks for a new choice.
        g_lpMonster->SetNextActions(record, {CIVILIAN_FIRE_CROUCHING, CIVILIAN_FIRE_CROUCHING, -1, -1, -1});
    }
    person.CurrentAction = CIVILIAN_TAKES_COVER;
    return true;
}

// On the run. From whoever has come too near one only runs.
bool CCivilian::FireAtTarget(int record)
{
    // Both limits are themselves excluded: he stops to fire at distances from 257 to 383.
    constexpr int TOO_NEAR = 256, TOO_FAR = 384;
    MonsterRecord& person = Record(record);
    if (!IsArmed(person) || person.TargetCreature == -1)
        return false;
    const int distance = DistanceBetweenSprites(person.hSprite, person.TargetCreature);
    if (distance <= TOO_NEAR || distance >= TOO_FAR ||
        !g_lpMonster->HasLineOfFire(person.hSprite, person.TargetCreature) ||
        !g_lpMonster->HasStandingRoom(record))
        return false;
    g_lpSprite->SetAngles(person.hSprite, AngleBetweenSprites(person.hSprite, person.TargetCreature), 0);
    // What was still queued for the run must not follow the shot. The police then get a queue of
    // their own, so that the pistol is raised, fired twice and lowered; for others the queue stays
    // empty after the single firing animation.
    person.NextActions = NO_ACTIONS;
    if (person.Variant == CIVILIAN_POLICE)
        g_lpMonster->SetNextActions(
            record, {CIVILIAN_FIRE_PISTOL, CIVILIAN_FIRE_PISTOL, CIVILIAN_LOWER_PISTOL, -1, -1});
    PlayAnimation(record, person.Variant == CIVILIAN_POLICE ? CIVILIAN_RAISE_PISTOL : CIVILIAN_FIRE);
    person.CurrentAction = CIVILIAN_FIRES;
    return true;
}

// Hidden means out of the target's line of fire, with standing room and a solid cell directly
// beside him on the same level. Diagonal neighbours don't count. If the target has no record any
// more, the answer is false, since there is nobody to hide from.
bool CCivilian::IsHidden(int record) const
{
    const MonsterRecord& person = Record(record);
    if (g_lpMonster->FindRecord(person.TargetCreature) == -1 || !g_lpMonster->HasStandingRoom(record) ||
        g_lpMonster->HasLineOfFire(person.hSprite, person.TargetCreature))
        return false;
    const CellPoint cell = CellOfSprite(person.hSprite);
    constexpr std::array<StepOffset, 4> SIDES{{{1, 0}, {-1, 0}, {0, 1}, {0, -1}}};
    return std::ranges::any_of(SIDES, [&cell](const StepOffset& side)
        { return g_lpZoneMap->grid.GetCellType(cell.x + side.dx, cell.y + side.dy, cell.z) == CELL_SOLID; });
}

// Keeps a standing shooter turned towards a target that moves; one who crouches or lies is not
// turned. When the target's record is gone it is forgotten, and somebody who was firing goes over
// to fleeing, while other actions run on.
void CCivilian::WatchTarget(int record)
{
    MonsterRecord& person = Record(record);
    if (g_lpMonster->FindRecord(person.TargetCreature) != -1)
    {
        if (person.CurrentAction == CIVILIAN_FIRES && person.Stance == STANCE_STAND)
            g_lpSprite->SetAngles(
                person.hSprite, AngleBetweenSprites(person.hSprite, person.TargetCreature), 0);
        return;
    }
    person.ForgetTarget();
    if (person.CurrentAction == CIVILIAN_FIRES)
        GoOn(record, CIVILIAN_FLEES);
}
