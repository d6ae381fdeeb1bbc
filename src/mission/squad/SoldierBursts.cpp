// How soldiers aim a gun and fire it, burst after burst: the scripts of the animations make the shots.

#include "campaign/CharacterDatabase.h"
#include "mission/squad/GunfireScripts.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/Powers.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/WorldItems.h"
#include "render/Sprite.h"

#include <algorithm>

namespace
{

// The animations of a burst for one kind of weapon. Only a standing soldier aims up or down, so
// the other stances need just one each.
struct FiringAnimations
{
    int16_t down; // these three standing
    int16_t level;
    int16_t up;
    int16_t crouching;
    int16_t prone;
};

// Classes that aren't listed share the last set, so QueueBurst gets usable numbers whatever he
// holds.
FiringAnimations GetFiringAnimations(int heldWeaponClass)
{
    switch (heldWeaponClass)
    {
    case HELD_PISTOL:
    case HELD_PLASMA_GUN:
        return {64, 31, 62, 41, 111};
    case HELD_MACHINE_PISTOL:
        return {155, 151, 153, 157, 159};
    case HELD_RIFLE:
    case HELD_LONG_RIFLE:
        return {65, 33, 63, 42, 90};
    case HELD_SHOTGUN:
        return {127, 123, 125, 129, 131};
    default:
        return {145, 141, 143, 147, 149};
    }
}

} // namespace

// Up or down, when the target is so much lower or higher.
CPlayerCharacter::AimPitch CPlayerCharacter::GetAimPitch(int soldier) const
{
    // Up to 3 levels of difference still count as level. A soldier on level 6 aims down at a
    // target on level 2, but straight at one on level 3.
    constexpr int FLAT = 3;
    // Added for a target on the ground: on his own level this alone makes 4, so he aims down. To
    // aim up at the ground it must be at least 8 levels higher.
    constexpr int TO_THE_GROUND = 4;
    const SoldierRecord& record = m_Soldiers[soldier];
    if (record.FireTargetX == -1 || record.Stance != STANCE_STAND)
        return AimPitch::Level;
    const int levels = m_nTileLevel[soldier] - record.FireTargetLevel +
                       (record.FireTargetKind == EVENT_CLASS_GROUND ? TO_THE_GROUND : 0);
    return levels > FLAT ? AimPitch::Down : levels < -FLAT ? AimPitch::Up : AimPitch::Level;
}

// StartFiring asks for the gun to be raised first; ContinueFiring doesn't, since it is still up
// from the burst before. Aiming level, crouching or lying needs no raising.
void CPlayerCharacter::QueueBurst(int soldier, bool raisesGun)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const FiringAnimations fire = GetFiringAnimations(record.HeldWeaponClass);
    if (record.Stance != STANCE_STAND)
    {
        SetActions(soldier, Animations(record.Stance == STANCE_CROUCH ? fire.crouching : fire.prone));
        return;
    }
    const AimPitch pitch = GetAimPitch(soldier);
    const int burst = pitch == AimPitch::Down ? fire.down : pitch == AimPitch::Up ? fire.up : fire.level;
    if (!raisesGun || pitch == AimPitch::Level)
    {
        SetActions(soldier, Animations(burst));
        return;
    }
    const bool isPistol = GetAnimationHold(record.HeldWeaponClass) == HOLD_PISTOL;
    const int raise = pitch == AimPitch::Down ? (isPistol ? 67 : 71) : (isPistol ? 66 : 70);
    // The burst waits behind the raising, and FinishFire runs only when both have been played.
    SetActions(soldier, Animations(raise, burst));
}

// Without room for its own stance, with a gun too heavy for it, or where a wall would then hide the target,
// it fires from the one that it has.
bool CPlayerCharacter::TakeStanceToFire(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if ((record.EndStance == STANCE_PRONE &&
            (IsTooHeavyToFireLying(record.HeldWeaponClass) || WouldLoseTargetLying(soldier))) ||
        !TakeEndStance(soldier, true))
        return false;
    // Set after TakeEndStance, so that the end of the change of stance leads to FinishFire,
    // whatever action it was begun under.
    record.CurrentAction = ACTION_FIRE;
    record.ActionLock = 1;
    // The value -1 sends FinishFire to StartFiring again instead of to the next burst. The lock
    // keeps StepFire out meanwhile.
    record.AimState = -1; // it aims anew
    return true;
}

// True means that something is under way, either a change of stance or a burst. On false
// FinishFire gives the attack up for now and makes him idle.
bool CPlayerCharacter::StartFiring(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    g_lpDirect3D->SetGunMode(g_lpSprite->Slot(record.hSprite).instance, GUN_AIMED);
    if (TakeStanceToFire(soldier))
        return true;
    // Only a target that is a mere point is tested here for a clear shot.
    if (!IsUnitTarget(record.FireTargetKind) &&
        !CanHitPoint(GetAimPoint(soldier), soldier, record.FireTolerance))
        return false;
    if (!FaceTarget(soldier))
        return false;
    if (!record.Selected)
        PlayFiringCue(soldier);
    const WeaponRecord* const weapon =
        g_lpCharacterDatabase->GetWeaponById(g_lpWorldItems->m_Items[record.ItemInHand].ItemId);
    record.AimState = 5;
    // At least one shot is fired, even if the weapon isn't in the database. StartAnimation reads
    // BurstShots when the burst begins and picks the script by it.
    record.BurstShots = std::clamp(weapon ? weapon->m_nBurstLength : 1, 1, LONGEST_BURST);
    QueueBurst(soldier, true);
    return true;
}

// Decides after each burst whether another follows. A unit must still be the target and in reach;
// a point is fired at until FireTolerance becomes -1.
void CPlayerCharacter::ContinueFiring(int soldier)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const bool goesOn = IsUnitTarget(record.FireTargetKind)
                            ? record.FireTarget != -1 && IsTargetInReach(soldier, record.FireTarget)
                            : record.FireTolerance != -1;
    if (goesOn)
    {
        if (!TakeStanceToFire(soldier))
            QueueBurst(soldier, false);
        return;
    }
    // The gun is lowered first, because LowerWeapon works out the pitch from the target's
    // position, which EndAimedAction wipes out.
    LowerWeapon(soldier);
    ClearTarget(soldier);
    EndAimedAction(soldier);
}

void CPlayerCharacter::LowerWeapon(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const AimPitch pitch = GetAimPitch(soldier);
    const bool isPistol = GetAnimationHold(record.HeldWeaponClass) == HOLD_PISTOL;
    record.AimState = -1;
    const int pause = PausingAnimation(record.Stance);
    // The pause is queued and the lowering started at once, so the one follows the other. If he
    // aimed level there is nothing to lower and the pause plays straight away.
    SetActions(soldier, Animations(pause));
    SetAnimation(soldier, pitch == AimPitch::Down ? (isPistol ? 69 : 73)
                          : pitch == AimPitch::Up ? (isPistol ? 68 : 72)
                                                  : pause);
}

// Whoever had only stopped for a burst goes on.
void CPlayerCharacter::EndAimedAction(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (record.IsPassing())
        TakeUpOrder(soldier);
    record.DeferredTarget = -1;
    // The target and its position go together; without a position GetAimPitch answers level.
    record.FireTarget = record.FireTargetKind = record.FireTargetId = -1;
    record.FireTargetX = record.FireTargetY = record.FireTargetLevel = -1;
    record.AimState = 5;
}

// --- The action: in every turn, and whenever a burst is over.

void CPlayerCharacter::StepFire(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // He is changing stance or stepping aside; FinishFire clears the lock when that is over.
    if (record.ActionLock)
        return;
    if (record.FireTarget == -1)
    {
        LowerWeapon(soldier);
        ClearTarget(soldier);
        ResetRoute(soldier);
        record.CurrentAction = ACTION_IDLE;
        return;
    }
    if (record.EvasionKind != NO_EVASION)
        return StartOrderedEvasion(soldier);
    // A point doesn't move, so there is nothing to follow from turn to turn.
    if (!IsUnitTarget(record.FireTargetKind))
        return;

    const int target = record.FireTarget;
    const bool hasLine = IsTargetInView(soldier, target);
    if (!hasLine && record.IsPassing())
        return EndAimedAction(soldier); // a mate has come between: it goes on where it was going
    if (!hasLine)
    {
        ApproachTarget(soldier, target);
        record.LastTarget = target;
    }
    // While he can hit the target he is turned towards it in every turn, so the burst follows one
    // that moves.
    if (hasLine && IsTargetInReach(soldier, target))
    {
        g_lpSprite->SetAngles(
            record.hSprite, AngleBetweenSprites(record.hSprite, GetTargetSprite(target)), 0);
        return;
    }
    const int pause = PausingAnimation(record.Stance);
    // Tested so that the pause isn't started afresh in every turn. The rest of the burst is
    // dropped from the queue, and the muzzle flash is put out because the broken script no longer
    // does it.
    if (CurrentAnimation(soldier) != pause)
    {
        SetAnimation(soldier, pause);
        SetActions(soldier, NO_ACTIONS);
        g_lpSprite->SetMuzzleFlash(record.hSprite, false);
    }
}

void CPlayerCharacter::FinishFire(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    record.ActionLock = 0;
    // A target but no means to fire at it: he gives the target up and reloads or changes weapon.
    // Only if neither works is a resting animation queued, as otherwise it would replace theirs.
    if (record.FireTarget != -1 && !CanFire(soldier))
    {
        EndAimedAction(soldier);
        ClearTarget(soldier);
        record.CurrentAction = ACTION_IDLE;
        if (!ReloadOrChange(soldier))
            SetActions(soldier, Animations(RestingAnimation(record.Stance)));
        return;
    }
    // Any value but -1 means that a burst has just ended, while -1 means that he has yet to aim,
    // after a change of stance for example.
    if (record.AimState != -1)
    {
        StepAside(soldier); // two who fire from one cell would look like one
        // StepAside has queued a move, so he is locked until it has been played. The next burst is
        // decided when this method runs again.
        if (record.PendingAnimations[0] != -1)
            record.ActionLock = 1;
        else if (record.Stance == STANCE_CROUCH || !ChooseEvasiveMove(soldier))
            ContinueFiring(soldier);
        return;
    }
    if (record.FireTarget != -1) // or an order has come meanwhile
    {
        CancelPendingOrder(soldier);
        if (record.Hides())
            EndPower(soldier);
        if (StartFiring(soldier))
            return;
    }
    // With an order to fire the target is kept, since he may first have to walk to where he can
    // hit it.
    if (!record.HasFireOrder()) // or it has to go there first
        ClearTarget(soldier);
    ResetRoute(soldier);
    SetActions(soldier, Animations(RestingAnimation(record.Stance)));
    record.CurrentAction = ACTION_IDLE;
}
