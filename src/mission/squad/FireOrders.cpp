// How soldiers get to fire: at a unit, or at a place or a thing that the player pointed at.

#include "map/RouteFinder.h"
#include "map/SearchMarks.h"
#include "map/Sight.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/Powers.h"
#include "mission/units/UnitGeometry.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

#include <algorithm>

bool CPlayerCharacter::AttackTarget(int soldier, int target, bool ordered)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (g_bPaused || !IsTargetInPlay(target))
        return false;
    if (record.CarrierCreature != -1)
    {
        EndPower(soldier); // that shape holds no gun
        return false;
    }
    // Whoever has to draw first does so where he stands: see EngageTarget.
    if (record.HeldWeaponClass == HELD_NOTHING || record.IsUsingPower() || !HasStandingRoom(soldier))
        return false;
    if (record.Selected)
        record.DropGoal();
    if (!IsTargetInReach(soldier, target) || (ordered && WouldBurstOnWall(soldier, target)))
    {
        if (ordered)
            ComeNearer(soldier, target);
        else
            GiveUpDistantTarget(soldier, target);
        return false;
    }
    if (record.ActionLock)
        return false;

    const WorldPoint at = MiddleOfSprite(GetTargetSprite(target));
    record.FireTarget = target;
    record.FireTargetKind = target < SOLDIER_ID ? EVENT_CLASS_CREATURE : EVENT_CLASS_SOLDIER;
    record.FireTargetX = CellOf(at.x);
    record.FireTargetY = CellOf(at.y);
    record.FireTargetLevel = RoundedLevel(at.z);
    record.FireTolerance = -1;
    record.OrderReady = 0;
    if (record.Selected)
    {
        ResetRoute(soldier);
        SetActions(soldier, NO_ACTIONS);
    }
    if (record.CurrentAction != ACTION_FIRE)
        CancelPendingOrder(soldier);
    FireWeapon(soldier);
    return true;
}

// Grenades fly as far as they can, for everything else the soldier goes there.
void CPlayerCharacter::ComeNearer(int soldier, int target)
{
    SetActions(soldier, NO_ACTIONS);
    if (m_Soldiers[soldier].Selected && m_Soldiers[soldier].HeldWeaponClass == HELD_THROWABLE)
    {
        Halt(soldier);
        Throw(soldier, ClampThrow(soldier, MiddleOfSprite(GetTargetSprite(target))));
    }
    else
        ApproachTarget(soldier, target);
}

void CPlayerCharacter::GiveUpDistantTarget(int soldier, int target)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    if (record.DeferredOrder.IsGiven())
        return EndAimedAction(soldier);
    const int distance =
        DistanceBetweenSprites(record.hSprite, GetTargetSprite(target)) - GetTargetSizeAllowance(target);
    const bool isEngaged = distance <= WeaponReach(record.EngageRange);
    if (!record.HoldsPlace && isEngaged)
        return; // whoever asked sees to it that the soldier follows
    if (record.HoldsPlace && !record.Selected && isEngaged)
        SwitchToLongerRangeWeapon(soldier, distance);
    HaltAndStand(soldier);
}

// --- Places and things.

// Where it is now; x is -1 when it is no longer what the order was given for.
static CellPoint FindPlace(int kind, int object, const CellPoint& ground)
{
    if (kind == EVENT_CLASS_GROUND)
        return ground;
    const SpriteSlot& sprite = g_lpSprite->Slot(object);
    return sprite.inUse && sprite.spriteClass == kind ? g_lpSprite->GetCell(object) : CellPoint{};
}

void CPlayerCharacter::ExecuteFireOrder(int soldier, const FireOrder& order)
{
    SoldierRecord& record = m_Soldiers[soldier];
    CellPoint place = FindPlace(order.kind, order.object, order.cell);
    if (g_bPaused)
        return;
    if (record.CarrierCreature != -1)
    {
        EndPower(soldier);
        return;
    }
    if (!HasStandingRoom(soldier))
        return;
    if (record.HeldWeaponClass == 0 || place.x == -1)
    {
        ClearTarget(soldier);
        return;
    }
    if (record.Selected)
        record.DropGoal();
    // The ground under the soldier's feet is aimed at from above.
    if (order.kind == EVENT_CLASS_GROUND && place.z == m_nTileLevel[soldier] - 1)
        place.z++;
    record.DeferredOrder = {};
    record.TargetMonster = record.LastTarget = -1;
    record.FireTarget = NO_UNIT;
    record.FireTargetKind = order.kind;
    record.FireTargetId = order.object;
    record.FireTargetX = place.x;
    record.FireTargetY = place.y;
    record.FireTargetLevel = place.z;
    record.FireTolerance = order.tolerance;
    if (record.ActionLock)
    {
        record.AimState = -1; // it aims anew as soon as it can
        return CancelPendingOrder(soldier);
    }

    if (record.Selected && CanFireAtPlace(soldier))
    {
        if (record.IsTurning() && record.HeldWeaponClass != HELD_THROWABLE && !FaceTarget(soldier))
            return CancelPendingOrder(soldier); // he fires when he has turned
        HaltAndFire(soldier);
    }
    else
        GoToFire(soldier);
}

// Grenades fly as far as they can.
void CPlayerCharacter::GoToFire(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (record.HeldWeaponClass == HELD_THROWABLE)
    {
        Halt(soldier);
        Throw(soldier, ClampThrow(soldier, GetThrowPoint(soldier)));
        return;
    }
    const CellPoint from = FindFiringCell(soldier);
    if (from.x == -1)
        return ClearTarget(soldier);
    CancelPendingOrder(soldier);
    record.WaypointCount = 0;
    record.WaypointListIndex = -1;
    record.SetOrder(ACTION_MOVE_TO_FIRE, from);
}

bool CPlayerCharacter::CanFireAtPlace(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const WorldPoint target = FloorCentre(record.FireTargetCell());
    CellPoint end;
    return CanHitPoint(target, soldier, record.FireTolerance, &end) &&
           RoundedDistance2D(Position(soldier), FloorCentre(end)) < WeaponReach(record.WeaponRange);
}

// The nearest to the target from where it can be hit, and to which a way leads: the target may bar one.
CellPoint CPlayerCharacter::FindFiringCell(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const CellPoint target = record.FireTargetCell();
    const WorldPoint aim = FloorCentre(target);
    const std::vector<bool> reach = g_lpLocation->m_pRouteFinder->FindReachable(FindFoothold(soldier));
    return FindNearbyStandingCell({target.x, target.y, target.z + 1},
        [&](const CellPoint& cell)
        {
            constexpr float EYES = 47;
            WorldPoint eye = FloorCentre(cell);
            eye.z += EYES;
            return reach[PlaceOf(cell.x, cell.y, cell.z)] && IsCellClearOfSprites(cell, soldier) &&
                   IsWithinCells(
                       TraceLine(*g_lpZoneMap, eye, aim, record.hSprite).end, aim, record.FireTolerance);
        });
}

void CPlayerCharacter::ContinueFireOrder(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (!MayStop(soldier))
        return;
    const CellPoint aim = record.FireTargetCell();
    if (record.HeldWeaponClass == 0 || !record.HasFireOrder() || aim.x == -1 ||
        FindPlace(record.FireTargetKind, record.FireTargetId, aim).x == -1)
    {
        HaltAndStand(soldier);
        return;
    }
    if (CanFireAtPlace(soldier))
        HaltAndFire(soldier);
    else if (record.CurrentAction == ACTION_IDLE)
        GoToFire(soldier);
}

void CPlayerCharacter::StepMoveToFire(int soldier)
{
    WalkOrStop(soldier);
    ContinueFireOrder(soldier);
}

void CPlayerCharacter::Halt(int soldier)
{
    m_Soldiers[soldier].CurrentAction = ACTION_IDLE;
    ResetRoute(soldier);
    SetActions(soldier, NO_ACTIONS);
    CancelPendingOrder(soldier);
}

// With an empty gun he only halts, and doesn't run on.
void CPlayerCharacter::HaltAndFire(int soldier)
{
    Halt(soldier);
    FireWeapon(soldier);
    const SoldierRecord& record = m_Soldiers[soldier];
    if (!record.ActionLock && record.IsWalking())
        SetAnimation(soldier, RestingAnimation(record.Stance));
}

// --- From here on each kind of weapon has its own way.

void CPlayerCharacter::FireWeapon(int soldier)
{
    constexpr int SHELL = 8;
    constexpr int ROCKET = 5;
    const SoldierRecord& record = m_Soldiers[soldier];
    switch (record.HeldWeaponClass)
    {
    case HELD_ROCKET:
        FireLauncher(soldier, ROCKET, 82);
        break;
    case HELD_RING_GUN:
        FireLauncher(soldier, 42, 227);
        break;
    case HELD_BORER:
        FireLauncher(soldier, 44, 225);
        break;
    case HELD_BEAM:
        FireLauncher(soldier, 39, 217);
        break;
    case HELD_GRENADE_LAUNCHER:
        FireGrenadeLauncher(soldier, SHELL);
        break;
    case HELD_THROWABLE:
        Throw(soldier, GetThrowPoint(soldier));
        break;
    default:
        TakeAim(soldier);
    }
}

// The guns' own scripts fire the shots.
void CPlayerCharacter::TakeAim(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (!FaceTarget(soldier) || record.CurrentAction == ACTION_FIRE)
        return;
    record.CurrentAction = ACTION_FIRE;
    record.AimState = -1;
    SetActions(soldier, NO_ACTIONS);
    SetAnimation(soldier, PausingAnimation(record.Stance));
}

// Whoever lies fires only at what is before him, until the player turns him.
bool CPlayerCharacter::FaceTarget(int soldier)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const WorldPoint target = GetAimPoint(soldier);
    if (record.Stance == STANCE_PRONE)
        return !IsTooHeavyToFireLying(record.HeldWeaponClass) && IsInFront(soldier, target);
    g_lpSprite->SetAngles(record.hSprite, AngleBetweenPoints(Position(soldier), target), 0);
    return true;
}

WorldPoint CPlayerCharacter::GetAimPoint(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    return IsUnitTarget(record.FireTargetKind) ? MiddleOfSprite(GetTargetSprite(record.FireTarget))
                                               : FloorCentre(record.FireTargetCell());
}

// What is thrown comes to rest on the floor: for a giant in its pit that is the rim on this side, for a car
// the street before it.
WorldPoint CPlayerCharacter::GetThrowPoint(int soldier) const
{
    constexpr int WIDEST = 10; // cells
    const SoldierRecord& record = m_Soldiers[soldier];
    const CellPoint target = record.FireTargetCell();
    const bool isGiant = record.FireTargetKind == EVENT_CLASS_CREATURE &&
                         g_lpMonster->BodyOf(g_lpMonster->m_Records[record.FireTarget]).isHuge;
    const bool isBulky = IsThing(record.FireTargetKind) && !CMonster::CanStandOn(target);
    if (!isGiant && !isBulky)
        return FloorCentre(target);
    const WorldPoint middle = GetAimPoint(soldier);
    const float way = AngleBetweenPoints(middle, Position(soldier));
    for (int step = 1; step <= WIDEST; step++)
    {
        WorldPoint at = middle;
        PolarOffset(middle.x, middle.y, way, static_cast<float>(step * CELL_SIZE), at.x, at.y);
        const CellPoint cell = RoundedCell(at);
        if (CMonster::CanStandOn(cell))
            return FloorCentre(cell);
    }
    return middle;
}
