// Whom soldiers fight: of their own accord while nobody leads them, and until a creature that they were sent
// against is gone.

#include "map/ZoneMap.h"
#include "mission/location/Location.h"
#include "mission/location/WallPoints.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/Placement.h"
#include "mission/units/UnaskedPlaces.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Shots.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

#include <algorithm>

namespace
{

// Works out who threatens the squad, lets soldiers whom nobody has selected fight back or take
// cover, and drives those sent against somebody until he is gone. UpdateThreats boils the attacker
// list down to DeferredTarget, the threat, and TargetSpare, one who is aiming; AutoTarget answers
// from these two and needs them fresh. An ordered enemy is kept in TargetMonster, a self-chosen
// one in LastTarget; EngageTarget serves the first, StepApproach both. A target below SOLDIER_ID
// indexes the monster records, from there on it is a soldier's index plus SOLDIER_ID, and -1 means
// nobody.
constexpr int ANSWER_NEAREST = 4, ANSWER_WHO_AIMS = 5, ANSWER_NOBODY = 6; // values of AnswersWhom
// Per cent as well: at or below it, a soldier at PACE_JOG loses his Retaliating flag and looks for
// cover again at his next defence.
constexpr int NOT_WORTH_A_FIGHT = 15;
constexpr int BADLY_HURT = 25; // per cent of its health

// A range setting outside 8 to 10 gives 0, so for such a soldier IsUnderAttack accepts a threat at
// distance 0 at the utmost.
int EngagementRange(const SoldierRecord& soldier)
{
    return soldier.EngageRange >= 8 && soldier.EngageRange <= 10 ? WeaponReach(soldier.EngageRange) : 0;
}

bool IsFiringAt(const MonsterRecord& creature, const SoldierRecord& soldier)
{
    return creature.TargetCreature == soldier.hSprite && creature.FiringAnimation != 0;
}

bool IsSelfDefender(const SoldierRecord& soldier)
{
    return IsPlayersSoldier(soldier.SoldierKind) && soldier.IsInPlay();
}

// In the squares around a cell, the nearest first.
CellPoint FindCarNear(const CellPoint& cell)
{
    // Ring 1 is the border of a 3 by 3 square, ring 2 that of a 5 by 5 one. The cell itself isn't
    // looked at, except at the edge of the map, where clamping folds the ring back onto it.
    constexpr int WIDEST = 2;
    const auto isCar = [&](int x, int y)
    { return g_lpZoneMap->grid.GetCellType(x, y, cell.z) == CELL_OBJECT; };
    for (int ring = 1; ring <= WIDEST; ring++)
    {
        const int left = std::max(cell.x - ring, 0);
        const int right = std::min(cell.x + ring, MAP_WIDTH - 1);
        const int top = std::max(cell.y - ring, 0);
        const int bottom = std::min(cell.y + ring, MAP_DEPTH - 1);
        // The order settles ties within a ring: first the top and bottom rows from right to left,
        // then the two side columns downwards. The corners are looked at twice, which changes
        // nothing.
        for (int x = right; x >= left; x--)
            for (const int y : {top, bottom})
                if (isCar(x, y))
                    return {x, y, cell.z};
        for (int y = top; y <= bottom; y++)
            for (const int x : {left, right})
                if (isCar(x, y))
                    return {x, y, cell.z};
    }
    return {};
}

// The one that it has thrown may be enough.
bool WaitsForGrenade(const SoldierRecord& soldier)
{
    return soldier.HeldWeaponClass == HELD_THROWABLE && g_lpWeaponSystem->IsGrenadeOut(soldier.hSprite);
}

// Whether it has tried for more steps of the mission clock than that. The first question starts the time.
bool HasTriedFor(SoldierRecord& soldier, int steps)
{
    const int32_t now = g_lpLocation->m_nMissionClock;
    // -1 stands for a clock that hasn't been started. With 2 steps and a stamp of 100 the answer
    // turns true at 103, not at 102.
    if (soldier.TickStamp == -1)
        soldier.TickStamp = now;
    return now - soldier.TickStamp > steps;
}

} // namespace

// --- What threatens the squad: looked at anew in every turn.

void CPlayerCharacter::UpdateThreats()
{
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        SoldierRecord& record = m_Soldiers[soldier];
        if (!IsSelfDefender(record))
            continue;
        record.NearCar = FindCarNear(Cell(soldier));

        const auto attackers = std::span(record.Attackers).first(record.AttackerCount);
        // Measured against the local player's team, not the soldier's own, and without asking
        // whether the attacker is still in play.
        if (record.SoldierKind == SOLDIER_OWN)
            record.UnderAttack =
                std::ranges::any_of(attackers, [&](int target) { return IsHostile(target, m_nLocalTeam); });

        CheckFriendlyFire(soldier);
        // Both are found anew in each turn, so a threat that has gone doesn't outlive the list
        // that named it.
        record.TargetSpare = record.DeferredTarget = -1;
        // Backwards, so that the entry nearest the front is written last and wins: with 7, 3 and
        // 12 in the list, all hostile and in play, DeferredTarget ends up as 7.
        for (int i = record.AttackerCount - 1; i >= 0; i--)
        {
            const int target = record.Attackers[i];
            if (!IsHostile(target, record.Team) || !IsTargetInPlay(target))
                continue;
            record.DeferredTarget = target;
            // A creature names its victim by sprite, a soldier by number plus SOLDIER_ID, hence
            // two ways of asking. Either must have a firing animation too; a target alone isn't
            // aiming.
            const bool aims = target < SOLDIER_ID
                                  ? IsFiringAt(g_lpMonster->m_Records[target], record)
                                  : m_Soldiers[target - SOLDIER_ID].FireTarget == soldier + SOLDIER_ID &&
                                        m_Soldiers[target - SOLDIER_ID].AnimFires != 0;
            // The flag is the one that IsTargetInView reads, so TargetSpare is somebody who both
            // aims at him and can be seen. It may be another than DeferredTarget, or nobody.
            if (record.AttackerFlags[i] && aims)
                record.TargetSpare = target;
        }
    }
}

// Creatures are hostile to all teams. Whether the target still lives is a separate question, for
// IsTargetInPlay.
bool CPlayerCharacter::IsHostile(int target, int team) const
{
    return target < SOLDIER_ID || m_Soldiers[target - SOLDIER_ID].Team != team;
}

// Bears -1 and creature numbers beyond the table, but a soldier's number has to belong to an
// existing soldier. One who hides counts as out of play, so the threat search passes him over.
bool CPlayerCharacter::IsTargetInPlay(int target) const
{
    if (target < SOLDIER_ID)
        return target >= 0 && target < MAX_MONSTERS && g_lpMonster->m_Records[target].InUse &&
               g_lpMonster->m_Records[target].Alive;
    const SoldierRecord& soldier = m_Soldiers[target - SOLDIER_ID];
    return soldier.IsInPlay() && !soldier.Hides();
}

// The depth of a creature's body, which is taken off the distance to its middle, so that a large
// one is in reach from its edge. Soldiers and -1 give 0.
int CPlayerCharacter::GetTargetSizeAllowance(int target)
{
    if (target < 0 || target >= MAX_MONSTERS)
        return 0;
    return g_lpMonster->BodyOf(g_lpMonster->m_Records[target]).depth;
}

bool CPlayerCharacter::IsTargetInReach(int soldier, int target) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const int sprite = GetTargetSprite(target);
    if (sprite == -1)
        return false;
    // At a distance of 130 from a creature 40 deep, 90 is compared with the weapon's reach. The
    // levels between the two count only when isHigher is set.
    const LevelDistance way = DistanceAndLevelsBetweenSprites(record.hSprite, sprite);
    return way.distance - GetTargetSizeAllowance(target) <=
           WeaponReach(record.WeaponRange, way.isHigher ? way.levels : 0);
}

// --- Those who are left to themselves.

void CPlayerCharacter::AutoTarget(int soldier)
{
    // One pass of self-defence. The checks run from "may not act at all" through "has nobody to
    // fight" to "is in no posture for it", and whoever passes them either defends himself on the
    // spot or fires while walking.
    SoldierRecord& record = m_Soldiers[soldier];
    if (!record.IsInPlay() || record.Victim || record.Panicking || g_bPaused ||
        IsDouble(record.SoldierKind) || record.CarrierCreature != -1 || record.CurrentAction == ACTION_DYING)
        return;
    if (record.Selected)
    {
        // Whoever is selected leaves the choice to the player, so the aiming enemy found by
        // UpdateThreats is dropped for him.
        record.TargetSpare = -1;
        return;
    }
    if (record.IsOnStairs())
        return;
    // What the player pointed at comes first, unless nothing leads to it.
    const bool rests = record.CurrentAction == ACTION_IDLE && record.PendingOrder == -1 && !record.ActionLock;
    // Resting means idle, with no order pending and no action lock; with NO_UNIT as his fire
    // target he answers threats in that state alone.
    if (record.FireTarget == NO_UNIT && !rests)
        return;
    // Nobody threatens him any more: the target is let go and he turns back to the goal that was
    // set for him.
    if (record.DeferredTarget == -1)
    {
        ClearTarget(soldier);
        KeepToGoal(soldier);
        return;
    }
    // The test of MaxHealth also guards DefendItself, which divides by it. A soldier at PACE_WALK
    // doesn't fight of his own accord.
    if (record.MoveSpeed == PACE_WALK || record.ActionLock || record.MaxHealth <= 0 ||
        !IsUnderAttack(soldier))
        return;

    const int animation = CurrentAnimation(soldier);
    // Animations that lead from one posture to another. Firing or turning waits until they are
    // over; the two last count only for somebody prone.
    const bool changesStance = animation == ANIMATION_CROUCH || animation == ANIMATION_RISE ||
                               (record.Stance == STANCE_PRONE && (animation == ANIMATION_LIE_DOWN ||
                                                                     animation == ANIMATION_RISE_TO_CROUCH));
    // Two rules in one: crouching or prone he may fight unless he is just changing his stance,
    // standing he must be firing or in the standing animation. So a running man fails here and
    // goes on to FireOnTheMove, while one who is getting up does nothing in this turn.
    if (record.Stance != STANCE_STAND ? !changesStance
                                      : record.CurrentAction == ACTION_FIRE || animation == ANIMATION_STAND)
    {
        // FaceThreat sets the angle at once, so a turn that is still under way is ended first.
        if (record.IsTurning())
            EndTurn(soldier);
        if (record.CurrentAction != ACTION_CRAWL) // or he would lose his way
            FaceThreat(soldier);
        DefendItself(soldier);
    }
    else if (record.Stance == STANCE_STAND &&
             (animation == ANIMATION_WALK || animation == ANIMATION_RUN || animation == ANIMATION_JOG))
        FireOnTheMove(soldier);
}

// Distance alone decides, against EngageRange and not the reach of the gun he holds. Whether the
// threat aims at him isn't asked.
bool CPlayerCharacter::IsUnderAttack(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    return record.DeferredTarget != -1 &&
           DistanceBetweenSprites(record.hSprite, GetTargetSprite(record.DeferredTarget)) <=
               EngagementRange(record);
}

// Whether he answers or not.
void CPlayerCharacter::FaceThreat(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    // Somebody who answers only those who aim still turns to the general threat while nobody aims.
    // DeferredTarget must be set here, which IsUnderAttack has made sure of.
    const bool isAimedAt = record.AnswersWhom == ANSWER_WHO_AIMS && record.TargetSpare != -1;
    const int threat = GetTargetSprite(isAimedAt ? record.TargetSpare : record.DeferredTarget);
    g_lpSprite->SetAngles(record.hSprite, AngleBetweenSprites(record.hSprite, threat), 0);
}

void CPlayerCharacter::DefendItself(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // Unlike in FaceThreat there is no falling back: if he answers only those who aim and nobody
    // does, the target is -1 and he holds his fire.
    const int target = record.AnswersWhom == ANSWER_WHO_AIMS ? record.TargetSpare : record.DeferredTarget;
    if (record.OrderX != -1 || target == -1 || record.AnswersWhom == ANSWER_NOBODY)
        return;
    if (record.HeldWeaponClass == 0) // the last grenade is gone, or it holds a medikit
    {
        // Choosing a weapon takes up this turn; the fight starts in a later one, when he holds
        // something.
        SelectPreferredWeapon(soldier);
        return;
    }
    if (WaitsForGrenade(record))
        return;
    // Whole per cent, rounded down: 30 of 130 gives 23, which is below BADLY_HURT.
    const int health = record.Health * 100 / record.MaxHealth;
    const bool seeksCover = record.MoveSpeed == PACE_JOG || health < BADLY_HURT;
    // Retaliating marks that the question of cover is settled. MoveToFiringPoint sets it when it
    // finds a place; if there is none it is set here, and he fights where he stands instead of
    // searching in every turn.
    if (!record.Retaliating && seeksCover)
    {
        if (MoveToFiringPoint(soldier, CellOfSprite(GetTargetSprite(target))))
            return;
        record.Retaliating = 1;
    }
    else if (record.MoveSpeed == PACE_JOG && health <= NOT_WORTH_A_FIGHT)
        record.Retaliating = 0;

    if (AttackOnItsOwn(soldier, target) || record.PendingOrder != -1)
        return;
    // The attack didn't come about. At PACE_JOG he doesn't chase anybody but becomes free to look
    // for cover again; the others go closer, and LastTarget tells StepApproach whom they are
    // after.
    if (record.MoveSpeed == PACE_JOG)
        record.Retaliating = 0;
    else
    {
        ApproachTarget(soldier, target);
        record.LastTarget = target;
    }
}

// Stops for a burst at whoever is before it, and walks on afterwards. Not for somebody out of reach.
void CPlayerCharacter::FireOnTheMove(int soldier)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const int target = record.DeferredTarget;
    // This is the state in which MoveToFiringPoint leaves him: an automatic move with the earlier
    // order put by. On such a way he doesn't stop for a burst.
    const bool flees = record.CurrentAction == ACTION_MOVE_AUTO && record.DeferredOrder.IsGiven();
    if (record.PendingOrder == -1 && record.MoveSpeed == PACE_RUN && record.AnswersWhom == ANSWER_NEAREST &&
        !flees && !WaitsForGrenade(record) && MayStop(soldier) && IsTargetInView(soldier, target) &&
        IsTargetInReach(soldier, target) &&
        IsInFront(soldier, g_lpSprite->GetPosition(GetTargetSprite(target))))
        AttackOnItsOwn(soldier, target);
}

// What it was told waits meanwhile.
bool CPlayerCharacter::AttackOnItsOwn(int soldier, int target)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // Read before the attack, which may put another action in its place.
    const SoldierOrder order = record.OrderUnderWay();
    const bool attacks = AttackTarget(soldier, target, false);
    // Kept only if the attack has changed what he does and nothing is waiting yet. So the order
    // that was interrupted first survives a second burst and isn't replaced by something in
    // between.
    if (record.CurrentAction != order.Action && !record.DeferredOrder.IsGiven())
        record.DeferredOrder = order;
    return attacks;
}

// Behind a wall near the threat, and with nobody close by.
bool CPlayerCharacter::MoveToFiringPoint(int soldier, const CellPoint& threat, int minimumDistance)
{
    constexpr size_t MOST_POINTS = 10;
    constexpr int FARTHEST = 544;
    SoldierRecord& record = m_Soldiers[soldier];
    // Retaliating must be 0 here, or the search is refused; ReactToCreature clears it for that
    // reason just before it calls.
    if (!record.IsInPlay() || record.hSprite == -1 || record.CurrentAction == ACTION_DYING ||
        record.ActionLock || record.Retaliating || record.MoveSpeed == PACE_WALK || record.HoldsPlace)
        return false;

    const auto isCover = [&](const CellPoint& point)
    {
        // With -1 the place must lie within 544 of the threat; otherwise it must be at least the
        // given distance away, with no upper limit. For a minimum of 300, a point at 250 is
        // refused and one at 700 will do if the way there is shorter than 544. Planning the route
        // comes last, after the simpler tests have sifted the points.
        const int distance = DistanceBetweenPoints(FloorCentre(threat), FloorCentre(point));
        return (minimumDistance == -1 ? distance < FARTHEST : distance >= minimumDistance) &&
               !IsSomebodysGoal(point) && IsFiringPointFree(soldier, point) && MayComeUnasked(point) &&
               IsWayShorterThan(soldier, point, FARTHEST);
    };
    const std::vector<CellPoint> points =
        g_lpLocation->m_WallPoints.FindPointsTowards(Cell(soldier), threat, MOST_POINTS);
    // The first point that passes is taken, not the best of them, so the order in which the points
    // are listed matters.
    const auto cover = std::ranges::find_if(points, isCover);
    if (cover == points.end())
        return false;
    // The order under way has to be put by before SetOrder replaces it, and only if none is
    // waiting already; otherwise he would forget what he was told to do.
    record.Retaliating = 1;
    if (!record.DeferredOrder.IsGiven())
        record.DeferredOrder = record.OrderUnderWay();
    record.SetOrder(ACTION_MOVE_AUTO, *cover);
    return true;
}

// Through a nest or round a house, the nearest place may be far away.
bool CPlayerCharacter::IsWayShorterThan(int soldier, const CellPoint& to, int longest) const
{
    Route route;
    if (!PlanRoute(soldier, to, false, route))
        return false;
    int length = 0;
    WorldPoint at = Position(soldier);
    // Adds up leg by leg from where he stands and stops as soon as the limit is reached. Legs of
    // 300, 200 and 100 come to 600, so against 544 the answer is no. A way of exactly that length
    // is too long as well.
    for (int node = 0; node < ROUTE_WAYPOINTS && route.WaypointX[node] != -1 && length < longest; node++)
    {
        const WorldPoint next = FloorCentre(route.Waypoint(node));
        length += DistanceBetweenPoints(at, next);
        at = next;
    }
    return length < longest;
}

bool CPlayerCharacter::IsSomebodysGoal(const CellPoint& cell) const
{
    // Both the reset cell and the cell of the current order count as goals. The asker isn't left
    // out, so a place he is bound for himself is refused too.
    return std::ranges::any_of(Soldiers(),
        [&](const SoldierRecord& soldier)
        {
            return soldier.IsInPlay() &&
                   (cell == CellPoint{soldier.ResetCellX, soldier.ResetCellY, soldier.ResetCellLevel} ||
                       cell == soldier.OrderCell());
        });
}

bool CPlayerCharacter::IsFiringPointFree(int soldier, const CellPoint& point) const
{
    // Three cells to each side on the same level, 7 by 7 in all, cut off at the map's edge: around
    // x = 2 the columns 1 to 5 are searched.
    constexpr int AROUND = 3;
    for (int y = std::max(point.y - AROUND, 1); y <= std::min(point.y + AROUND, MAP_DEPTH - 1); y++)
        for (int x = std::max(point.x - AROUND, 1); x <= std::min(point.x + AROUND, MAP_WIDTH - 1); x++)
            if (!IsCellClearOfSprites({x, y, point.z}, soldier))
                return false;
    return true;
}

void CPlayerCharacter::ReactToCreature(int sprite, const CellPoint& threat, int minimumDistance)
{
    const int soldier = FindBySprite(sprite);
    if (soldier == -1 || m_Soldiers[soldier].Selected || m_Soldiers[soldier].MoveSpeed == PACE_WALK)
        return;
    SoldierRecord& record = m_Soldiers[soldier];
    const bool isBusy = record.CurrentAction != ACTION_IDLE && record.CurrentAction != ACTION_FIRE;
    // Whoever is busy, on his way into cover or by an order, doesn't change his mind with every shot that
    // passes.
    if (isBusy || record.PendingOrder != -1 || record.route.State == ROUTE_READY ||
        record.FireTarget == NO_UNIT)
        return;
    // The creature's shot reopens the question of cover. If none is found the flag stays 0, and
    // DefendItself may search again.
    record.Retaliating = 0;
    MoveToFiringPoint(soldier, threat, minimumDistance);
}

// --- Those who were sent against somebody.

void CPlayerCharacter::SetTargetMonster(int soldier, int target)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // A walk with another purpose is broken off, but only where he has room to stand. Somebody
    // already approaching a target keeps moving, and the new target takes over from there.
    if (record.route.State == ROUTE_READY && record.CurrentAction != ACTION_APPROACH_TARGET &&
        HasStandingRoom(soldier))
        StopSoldier(soldier);
    StopBehindStairs(soldier); // it climbs for nothing else any more
    if (record.ActionLock)
        ClearTarget(soldier); // or he would go on with the one before when he has changed his stance
    record.TargetMonster = target;
    // Restarts the patience that HasTriedFor measures; otherwise time spent on the last target
    // would count against this one. An order put by for later is dropped as well, since the new
    // one replaces it.
    record.TickStamp = -1;
    record.DeferredOrder = {};
}

void CPlayerCharacter::ForgetTarget(int creature)
{
    // Wipes the number out of both fields, the ordered and the self-chosen target, as it would
    // otherwise go on naming that record. The -1 below excepts nobody.
    for (SoldierRecord& soldier : Soldiers())
    {
        if (soldier.TargetMonster == creature)
            soldier.TargetMonster = -1;
        if (soldier.LastTarget == creature)
            soldier.LastTarget = -1;
    }
    ReleaseAttackersOf(-1, creature);
}

void CPlayerCharacter::ReleaseAttackersOf(int excepted, int target)
{
    // The number is compared together with its kind, so that only shots at this creature or
    // soldier are broken off.
    const int kind = target < SOLDIER_ID ? EVENT_CLASS_CREATURE : EVENT_CLASS_SOLDIER;
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        const SoldierRecord& record = m_Soldiers[soldier];
        if (soldier == excepted || !record.Present || record.FireTarget != target ||
            record.FireTargetKind != kind)
            continue;
        EndAimedAction(soldier);
        ClearTarget(soldier);
    }
}

// While it rests.
void CPlayerCharacter::EngageTarget(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // One step a turn while he rests: first a weapon in his hands, then a weapon that can fire,
    // then the target itself. Each step returns, and the next turn goes on from there.
    if (record.TargetMonster == -1 || record.ActionLock)
        return;
    if (record.HeldWeaponClass == HELD_NOTHING)
    {
        SelectPreferredWeapon(soldier);
        return;
    }
    if (!CanFire(soldier))
    {
        ReloadOrChange(soldier);
        return;
    }
    const int target = record.TargetMonster;
    if (!IsTargetInPlay(target))
    {
        // This ends the order: the target is dead, gone or hidden.
        record.TargetMonster = -1;
        return;
    }
    // If he sees it but the attack doesn't come about, he goes closer just as if he didn't see it.
    if (IsTargetInView(soldier, target))
    {
        ClearTarget(soldier);
        if (AttackTarget(soldier, target, false))
            return;
    }
    ApproachTarget(soldier, record.TargetMonster);
}

int CPlayerCharacter::FindAttacker(const SoldierRecord& soldier, int target)
{
    // Entries beyond AttackerCount are left over and don't count. The result is an index that fits
    // AttackerFlags too, or -1.
    const auto end = soldier.Attackers.begin() + soldier.AttackerCount;
    const auto found = std::find(soldier.Attackers.begin(), end, target);
    return found == end ? -1 : static_cast<int>(found - soldier.Attackers.begin());
}

// Whoever sees somebody is seen by him, and no mate stands between them.
bool CPlayerCharacter::IsTargetInView(int soldier, int target) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const int attacker = FindAttacker(record, target);
    return attacker != -1 && record.AttackerFlags[attacker] != 0;
}

void CPlayerCharacter::ApproachTarget(int soldier, int target)
{
    constexpr int FIRST_RELOAD = 117;
    constexpr int LAST_RELOAD = 122;
    const SoldierRecord& record = m_Soldiers[soldier];
    const int animation = CurrentAnimation(soldier);
    // He finishes a reload before he walks. MayApproach is cleared by an attack order that tells
    // him to stay, and HoldsPlace binds him only while he isn't selected.
    if ((animation >= FIRST_RELOAD && animation <= LAST_RELOAD) || !record.MayApproach ||
        (!record.Selected && record.HoldsPlace) || target == -1 || !IsTargetInPlay(target))
        return;
    if (const CellPoint cell = FindMeetingCell(target); cell.x != -1)
        OrderTowards(soldier, cell);
}

CellPoint CPlayerCharacter::FindMeetingCell(int target) const
{
    // Where to walk in order to meet the target: the foot of the climb for somebody on stairs or a
    // ladder, a cell near a giant, and otherwise the cell it stands in.
    if (target < SOLDIER_ID)
    {
        const MonsterRecord& creature = g_lpMonster->m_Records[target];
        if (g_lpMonster->IsOnStairsOrLadder(target))
            return FindFootOfClimb(g_lpZoneMap->grid, creature.route, creature.RouteNode);
        if (g_lpMonster->BodyOf(creature).isHuge)
            return FindCellBeforeGiant(creature.hSprite);
    }
    else if (const SoldierRecord& other = m_Soldiers[target - SOLDIER_ID]; other.IsOnStairs())
        return FindFootOfClimb(g_lpZoneMap->grid, other.route, other.WaypointIndex);
    return CellOfSprite(GetTargetSprite(target));
}

// They stand in pits: at the rim, if possible with a view of it and room beside the others.
CellPoint CPlayerCharacter::FindCellBeforeGiant(int sprite) const
{
    const WorldPoint at = MiddleOfSprite(sprite);
    const CellPoint middle = RoundedCell(at);
    const auto isGood = [&](const CellPoint& cell)
    {
        return std::ranges::none_of(Soldiers(),
                   [&](const SoldierRecord& mate) { return mate.IsInPlay() && mate.OrderCell() == cell; }) &&
               IsChestInView(FloorCentre(cell), at);
    };
    // First a cell that nobody in play is ordered to and that has the giant in view; failing that,
    // whatever standing cell is near. The x is -1 if even that fails.
    const CellPoint found = FindNearbyStandingCell(middle, isGood);
    return found.x != -1 ? found
                         : FindNearbyStandingCell(middle, [](const CellPoint& /*cell*/) { return true; });
}

void CPlayerCharacter::OrderTowards(int soldier, const CellPoint& cell)
{
    SoldierRecord& record = m_Soldiers[soldier];
    record.SetOrder(ACTION_APPROACH_TARGET, cell);
    record.OrderParam1 = record.OrderParam2 = -1;
}

// Under way to somebody who doesn't wait.
void CPlayerCharacter::FollowTarget(int soldier, int target)
{
    constexpr int NEAR = 2;
    const int sprite = GetTargetSprite(target);
    // For a giant the cell before it was chosen with care; following its sprite would lead to its
    // own cell instead.
    if (sprite == -1 || (target < SOLDIER_ID && g_lpMonster->BodyOf(g_lpMonster->m_Records[target]).isHuge))
        return;
    const SoldierRecord& record = m_Soldiers[soldier];
    const CellPoint cell = CellOfSprite(sprite);
    // The order is renewed only when the target has strayed two cells or more on either axis,
    // which saves a new route for each small step. With a goal at x = 20, a target at 21 changes
    // nothing and one at 22 does. The level isn't compared.
    if (std::abs(cell.x - record.ResetCellX) >= NEAR || std::abs(cell.y - record.ResetCellY) >= NEAR)
        OrderTowards(soldier, cell);
}

// No way leads there. Whoever is left to himself would try again and again, whatever happens around him.
void CPlayerCharacter::TireOfTarget(int soldier)
{
    constexpr int PATIENCE = 2; // the target may come out
    SoldierRecord& record = m_Soldiers[soldier];
    // The clock starts with the first failure and is reset with the targets, so the next one gets
    // the full patience. Whoever is selected doesn't tire.
    if (!record.Selected && HasTriedFor(record, PATIENCE))
        record.TargetMonster = record.LastTarget = record.TickStamp = -1;
}

void CPlayerCharacter::StepApproach(int soldier)
{
    constexpr int PATIENCE = 10;
    SoldierRecord& record = m_Soldiers[soldier];
    // Who gives up an ordered target: at PACE_RUN nobody, at PACE_WALK everybody at once, and the
    // rest after more than 10 steps of the clock. Selected soldiers are exempt.
    if (!record.Selected && record.MoveSpeed != PACE_RUN &&
        (record.MoveSpeed == PACE_WALK || HasTriedFor(record, PATIENCE)))
        record.TargetMonster = record.TickStamp = -1;

    // What he was ordered to attack goes before what he chose himself.
    const int target = record.TargetMonster != -1 ? record.TargetMonster : record.LastTarget;
    // At a corner he sees his target before a rocket gets past it.
    const bool canFire = IsTargetInView(soldier, target) && IsTargetInReach(soldier, target) &&
                         (record.TargetMonster == -1 || !WouldBurstOnWall(soldier, target));
    // Several who come the same way would otherwise stop in one cell.
    if ((target == -1 || canFire) && MayStop(soldier) && IsCellClearOfSprites(Cell(soldier), soldier))
    {
        StopMove(soldier);
        return;
    }
    // An ordered target is followed even out of sight, a self-chosen one only while it is in his
    // attacker list. Without a target he walks on until he reaches a cell where he may stop.
    if (record.TargetMonster != -1 || FindAttacker(record, target) != -1)
        FollowTarget(soldier, target);
    else
        record.LastTarget = -1;
    WalkOrStop(soldier);
}
