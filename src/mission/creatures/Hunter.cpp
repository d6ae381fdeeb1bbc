/*
 * Shared decisions of creatures that walk to a place around a target and strike from the next
 * cell. In each turn GoOn picks by CurrentAction: walking goes to FollowRouteStep, resting to
 * WaitToSetOut. When an animation ends, the derived class calls BeginChoice first and then the
 * helpers that queue the next one, such as QueueWalk, BecomeIdle or PlanAgain. They work together
 * through the record's action, route and queue, so a change of action has to agree with the route
 * it leaves behind.
 */
#include "mission/creatures/Hunter.h"

#include "map/RouteFinder.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "render/Sprite.h"
#include "services/Random.h"

#include <cstdlib>

bool CHunter::BeginChoice(int record)
{
    if (FinishClimb(record))
        return false;
    MonsterRecord& creature = Record(record);
    creature.RouteLocked = 0;
    // DiesInWall counts its rests in this field, so anything but resting starts the count anew.
    if (creature.CurrentAction != HUNTER_CREATED && creature.CurrentAction != HUNTER_IDLE)
        creature.SightCount = 0;
    return true;
}

bool CHunter::HasLiveTarget(int record)
{
    MonsterRecord& creature = Record(record);
    if (g_lpMonster->IsCreatureAlive(creature.TargetCreature))
        return true;
    // With no target the route stays as it is, since it may lead to a mere place; only a dead
    // target takes its route along.
    if (creature.TargetCreature == -1)
        return false;
    creature.ForgetTarget();
    g_lpMonster->ClearRoute(record, true);
    Stand(record);
    return false;
}

void CHunter::FollowRouteStep(int record, int arrivalAction)
{
    constexpr int WAITS_AT_LADDER = 2;
    MonsterRecord& creature = Record(record);
    switch (creature.route.State)
    {
    case ROUTE_EMPTY:
        Stand(record);
        creature.CurrentAction = arrivalAction;
        return;
    case ROUTE_FINISHED:
        // A place still waiting in AttackX asks for a new route; the action then depends on the
        // target and not on arrivalAction.
        if (creature.AttackX != -1)
        {
            GoToAttackPosition(
                record, creature.TargetCreature == -1 ? HUNTER_WALKS_TO_PLACE : HUNTER_WALKS_TO_TARGET);
            return;
        }
        break;
    case ROUTE_READY:
        break;
    default:
        return;
    }
    if (!ApproachLevelChange(record))
    {
        // This can come up turn after turn, so the pose is set only if it isn't playing yet.
        if (CurrentAnimation(record) != ReadyAnimation(record))
            Stand(record);
        return;
    }
    if (creature.RouteLocked == WAITS_AT_LADDER)
        return;
    g_lpDirect3D->SetGunMode(g_lpSprite->Slot(creature.hSprite).instance, GUN_AIMED);
    g_lpMonster->FollowRoute(record, arrivalAction);
}

void CHunter::GoOn(int record)
{
    switch (Record(record).CurrentAction)
    {
    case HUNTER_WALKS:
    case HUNTER_WALKS_TO_PLACE:
        return FollowRouteStep(record, HUNTER_IDLE);
    case HUNTER_WALKS_TO_TARGET:
        return FollowRouteStep(record, HUNTER_FIGHTS);
    case HUNTER_IDLE:
        return WaitToSetOut(record);
    case HUNTER_TURNS:
    case HUNTER_DIES:
        return;
    default:
        // An action not listed falls back to idle. A class with actions of its own must therefore
        // handle them before it calls this, or they are lost.
        Record(record).CurrentAction = HUNTER_IDLE;
    }
}

// Of a group that sets off the nearest goes first.
void CHunter::WaitToSetOut(int record)
{
    MonsterRecord& creature = Record(record);
    // A timer of 3 is counted down in three turns, and the fourth sets out.
    if (creature.ActionTimer > 0)
        creature.ActionTimer--;
    else if (creature.AttackX != -1)
        GoToAttackPosition(
            record, creature.TargetCreature == -1 ? HUNTER_WALKS_TO_PLACE : HUNTER_WALKS_TO_TARGET);
}

bool CHunter::GoToAttackPosition(int record, int action)
{
    const int animation = CurrentAnimation(record);
    const RouteAnswer answer = SetOut(record, action);
    // A way was found while it did something else: the walk starts at once, and what was queued is
    // dropped so that it can't cut in.
    if (answer == RouteAnswer::Found && animation != WalkAnimation(record))
    {
        PlayAnimation(record, WalkAnimation(record));
        Record(record).NextActions = NO_ACTIONS;
    }
    if (answer == RouteAnswer::None)
        GiveUpPlace(record);
    // Having no way is no failure in itself. The result is false only when the creature is dying
    // as well, which GiveUpPlace of a derived class can bring about.
    return answer != RouteAnswer::None || Record(record).CurrentAction != HUNTER_DIES;
}

void CHunter::QueueWalk(int record)
{
    const Route& route = Record(record).route;
    const bool hasWay = route.State == ROUTE_READY || (route.State == ROUTE_FINISHED && route.GoalX != -1);
    Queue(record, hasWay ? WalkAnimation(record) : DefaultAnimation(record));
}

void CHunter::ComeIntoRange(int record)
{
    MonsterRecord& creature = Record(record);
    creature.PreviousAction = -1;
    if (creature.route.GoalX == -1 || !g_lpMonster->FaceNextRoutePoint(record))
        return BecomeIdle(record);
    creature.CurrentAction = HUNTER_WALKS_TO_TARGET;
    creature.route.State = ROUTE_READY;
    Queue(record, WalkAnimation(record));
}

void CHunter::BecomeIdle(int record)
{
    MonsterRecord& creature = Record(record);
    creature.CurrentAction = HUNTER_IDLE;
    creature.Frame = creature.ClassPhase = 0;
    g_lpMonster->ClearRoute(record, true);
    // The stance is read before it is set to standing below, or a crouching creature would skip
    // its rise.
    if (creature.Stance == STANCE_CROUCH)
    {
        Queue(record, RiseAnimation());
        creature.ActionTick = g_lpLocation->m_nMissionClock;
    }
    else
        Queue(record, ReadyAnimation(record));
    creature.Stance = STANCE_STAND;
}

bool CHunter::PlanAgain(int record, int walking)
{
    MonsterRecord& creature = Record(record);
    FindNewPlace(record);
    if (!GoToAttackPosition(record, walking))
        return false;
    creature.PreviousAction = -1;
    if (creature.CurrentAction == walking)
        Queue(record, WalkAnimation(record));
    else
    {
        creature.CurrentAction = HUNTER_IDLE;
        Queue(record, ReadyAnimation(record));
    }
    return true;
}

bool CHunter::IsSameArea(const MonsterRecord& creature, const CellPoint& target)
{
    constexpr int NEAR = 4;
    // Up to three cells off in each direction count: a place chosen for x = 10 still serves for 7
    // to 13, on the same level.
    return std::abs(creature.TargetCellX - target.x) < NEAR &&
           std::abs(creature.TargetCellY - target.y) < NEAR && creature.TargetCellZ == target.z;
}

bool CHunter::StartBlow(int record)
{
    MonsterRecord& creature = Record(record);
    if (!g_lpMonster->IsCreatureAlive(creature.TargetCreature))
    {
        creature.ForgetTarget();
        return false;
    }
    const CellPoint own = CellOfSprite(creature.hSprite);
    const CellPoint target = CellOfSprite(creature.TargetCreature);
    // The cells may touch at a corner or be the same one. A creature with a route left doesn't
    // strike.
    if (std::abs(own.x - target.x) > 1 || std::abs(own.y - target.y) > 1 || own.z != target.z ||
        creature.route.State != ROUTE_EMPTY)
        return false;

    g_lpSprite->StopScript(creature.hSprite);
    if (creature.CurrentAction != HUNTER_FIGHTS)
        g_lpMonster->ClearRoute(record, true);
    if (creature.PreviousAction == -1)
        creature.PreviousAction = creature.CurrentAction;
    FaceTarget(record);
    if (const int soldier = g_lpPlayerCharacter->FindBySprite(creature.TargetCreature); soldier != -1)
        g_lpPlayerCharacter->PlayEngagedCue(soldier);
    creature.CurrentAction = HUNTER_FIGHTS;
    creature.Frame = 0;
    return true;
}

bool CHunter::DiesInWall(int record)
{
    constexpr int PATIENCE = 6;
    MonsterRecord& creature = Record(record);
    // One rest in five is skipped uncounted, and the first five counted ones do nothing. From the
    // sixth on, each counted rest tests whether the body fits where it stands; allies are spared.
    if (GameRand() % 5 == 3 || ++creature.SightCount < PATIENCE || IsAllied(record, true))
        return false;
    const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
    if (g_lpLocation->m_pRouteFinder->CanStand(CellOf(at.x), CellOf(at.y), TruncatedLevel(at.z),
            Table().footprint.width, Table().footprint.height))
        return false;
    g_lpMonster->SendDeathMessage(record, -1, 0, -1);
    return true;
}
