// What cultists do from turn to turn, and what they choose when an animation has ended.

#include "campaign/CharacterDatabase.h"
#include "campaign/ItemNumber.h"
#include "map/RouteFinder.h"
#include "mission/creatures/Faithful.h"
#include "mission/creatures/FaithfulAnimations.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/GunfireScripts.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "render/Sprite.h"
#include "services/Random.h"

#include <algorithm>

// --- Animations.

FrameScript CFaithful::NextScriptOf(int animation) const
{
    // Their rifle fires like those of the squad.
    if (animation != FAITHFUL_FIRE && animation != FAITHFUL_FIRE_CROUCHING)
        return FrameListOf(animation);
    // The script is made from the length of the weapon's burst, so a change in the weapon's data
    // changes the animation too. Without the weapon's record it is a single shot.
    const WeaponRecord* const rifle = g_lpCharacterDatabase->GetWeaponById(GUN_PSALM);
    return GetGunfireScript(HELD_RIFLE, rifle ? rifle->m_nBurstLength : 1);
}

int CFaithful::DefaultAnimation(int record) const
{
    return IsArmed(Record(record)) ? FAITHFUL_STAND_ARMED : FAITHFUL_STAND;
}

int CFaithful::ReadyAnimation(int record) const
{
    return IsArmed(Record(record)) ? FAITHFUL_READY_ARMED : FAITHFUL_READY;
}

int CFaithful::RiseAnimation() const
{
    return FAITHFUL_RISE;
}

// An order to run counts first. Without it those with guns only jog, while an ally runs in any
// case.
int CFaithful::ChooseRunAnimation(int record)
{
    constexpr int RUNS = 2; // by order
    const MonsterRecord& creature = Record(record);
    if (IsArmed(creature))
        return creature.CommandMode == RUNS ? FAITHFUL_RUN_ARMED : FAITHFUL_JOG_ARMED;
    if (creature.CommandMode == RUNS || creature.Variant == FAITHFUL_ALLY)
        return FAITHFUL_RUN;
    return creature.CurrentAction == HUNTER_FIGHTS ? FAITHFUL_JOG_ARMED : FAITHFUL_JOG;
}

int CFaithful::WalkAnimation(int record) const
{
    constexpr int HURRIES = 2;
    const MonsterRecord& creature = Record(record);
    // BehaviourMode only lifts him from a walk to the paces of ChooseRunAnimation. Whether that is
    // a run or a jog depends on CommandMode there.
    if (creature.CurrentAction == HUNTER_WALKS_TO_TARGET || creature.BehaviourMode == HURRIES ||
        creature.Variant == FAITHFUL_ALLY)
        return ChooseRunAnimation(record);
    return IsArmed(creature) ? FAITHFUL_WALK_ARMED : FAITHFUL_WALK;
}

Flight CFaithful::StairsAnimations(int record, bool upward) const
{
    // Adding the bool relies on the armed form of an animation coming right after the plain one.
    // WalkToLadder counts on the same order, so the two have to stay neighbours in the list of
    // animations.
    const int run = (upward ? FAITHFUL_RUN_UPSTAIRS : FAITHFUL_RUN_DOWNSTAIRS) + IsArmed(Record(record));
    return {run, run, run, 2};
}

void CFaithful::WalkToLadder(int record)
{
    MonsterRecord& creature = Record(record);
    const bool isArmed = IsArmed(creature);
    const int pace = CurrentAnimation(record);
    // Only a full run needs slowing down; from a jog or a walk he goes straight into the walk that
    // fills the whole queue.
    if (pace == FAITHFUL_RUN || pace == FAITHFUL_RUN_ARMED)
        PlayAnimation(record, FAITHFUL_SLOW_DOWN + isArmed);
    creature.NextActions.fill(FAITHFUL_WALK + isArmed);
}

int CFaithful::StowAnimation(int record) const
{
    const MonsterRecord& creature = Record(record);
    // Two questions in order: a model in hand at all, then whether it is a gun. A clubman has a
    // model but isn't armed, so he gets the animation without a sling; bare hands give -1.
    return creature.GunModelKind == GUN_NONE ? -1
           : IsArmed(creature)               ? FAITHFUL_SLING
                                             : FAITHFUL_SLING_NOTHING;
}

int CFaithful::DrawAnimation(int record) const
{
    const MonsterRecord& creature = Record(record);
    return creature.GunModelKind == GUN_NONE ? -1
           : IsArmed(creature)               ? FAITHFUL_UNSLING
                                             : FAITHFUL_UNSLING_NOTHING;
}

// Queues one piece of movement, or a stand if there is nothing to walk. With runs false he may
// still run, as WalkAnimation decides that for itself.
void CFaithful::QueueWalk(int record, bool runs)
{
    MonsterRecord& creature = Record(record);
    const int state = creature.route.State;
    const bool isEnding = state == ROUTE_FINISHED;
    // A finished route still passes, since its last piece has yet to be walked; any other state
    // but ready leaves him standing.
    if (state != ROUTE_READY && !isEnding)
        return Queue(record, DefaultAnimation(record));
    // Nobody walks with the rocket launcher in hand. This choice goes to changing back to the base
    // gun, and the walk is queued at the next one, when the model is no longer GUN_ROCKETS.
    if (creature.GunModelKind == GUN_ROCKETS)
    {
        creature.GunModelKind = creature.BaseGunModelKind;
        return Queue(record, FAITHFUL_CHANGE_GUN);
    }
    if (isEnding && creature.route.GoalX == -1)
        return Queue(record, DefaultAnimation(record));
    Queue(record, runs ? ChooseRunAnimation(record) : WalkAnimation(record));
}

// --- In every turn.

void CFaithful::WorkOutNextActions(int record)
{
    // While he climbs, the climb takes the whole turn, and neither fight nor route may interfere.
    if (StepClimb(record))
        return;
    MonsterRecord& creature = Record(record);
    // A dodge may be longer than the room for it, and the next move may have been chosen before it ends.
    constexpr int AHEAD = 10;
    const int animation = CurrentAnimation(record);
    // The range covers the dodges in all directions; the + 1 takes in the second form of the last
    // one. Stand breaks the dodge off, but the turn goes on below.
    if (animation >= FAITHFUL_STEP_LEFT && animation <= FAITHFUL_STEP_BACK + 1 &&
        !HasRoomToStep(record, animation, AHEAD))
        Stand(record);
    switch (creature.CurrentAction)
    {
    case HUNTER_FIGHTS:
        return WorkOutFight(record);
    case FAITHFUL_PRAYS:
        // Half of them hear the enemy in each turn.
        if (creature.Frame == STEP_PRAYS && creature.TargetCreature != -1 && GameRand() % 100 < 50)
        {
            PlayAnimation(record, FAITHFUL_END_PRAYER);
            Queue(record, FAITHFUL_UNSLING);
            creature.Frame = STEP_ENDS_PRAYER;
        }
        return;
    default:
        GoOn(record);
    }
}

// Asks whether the soldier's list has this creature, which is not the same as a line of fire. It
// is false for a target that is no soldier, and for none.
bool CFaithful::SeesTargetSoldier(int record) const
{
    const int soldier = g_lpPlayerCharacter->FindBySprite(Record(record).TargetCreature);
    return soldier != -1 && CMonster::SoldierListHasCreature(record, soldier);
}

void CFaithful::RiseAtOnce(int record)
{
    MonsterRecord& creature = Record(record);
    // What was queued was meant for a crouching man and must not follow the rise. Frame is left to
    // the caller.
    creature.NextActions = NO_ACTIONS;
    PlayAnimation(record, FAITHFUL_RISE);
    creature.ActionTick = g_lpLocation->m_nMissionClock;
}

// Runs in every turn while an animation is still playing, whereas ChooseInFight runs when one has
// ended. Both go by Frame, so a new step may need a case in each.
void CFaithful::WorkOutFight(int record)
{
    MonsterRecord& creature = Record(record);
    const int animation = CurrentAnimation(record);
    // Drops what was queued and goes to the ready pose. The check keeps that pose from starting
    // afresh in each turn in which WasHit is still set.
    const auto flinch = [&]
    {
        creature.NextActions = NO_ACTIONS;
        if (animation != ReadyAnimation(record))
            Stand(record);
    };
    switch (creature.Frame)
    {
    case STEP_DECIDES:
        // The rise has to play to its end, so neither a wound nor the target's movement may
        // disturb it. RiseAtOnce leads here, as its caller sets Frame to 0.
        if (animation == FAITHFUL_RISE)
            return;
        if (creature.WasHit)
            flinch();
        if (creature.TargetCreature != -1)
            FaceTarget(record);
        return;
    case STEP_RUNS_TO_COVER:
        return WorkOutRunToCover(record);
    case STEP_LOST_TARGET:
        // He has turned to look for his target. As soon as he could hit it the wait is over, and
        // Frame 0 lets him decide anew.
        if (g_lpMonster->HasLineOfFire(creature.hSprite, creature.TargetCreature))
        {
            Stand(record);
            EndStep(record);
        }
        return;
    case STEP_FIRED_RUNNING:
        // While the soldier is in sight he keeps turning with him during the shot; otherwise the
        // shot is broken off. Frame stays, so ChooseAfterRunningShot still puts him back on his
        // way.
        if (SeesTargetSoldier(record))
            FaceTarget(record);
        else
            flinch();
        return;
    case STEP_CROUCHES:
        if (creature.WasHit)
        {
            RiseAtOnce(record);
            creature.Frame = creature.ClassPhase = 0;
        }
        return;
    case STEP_SHOOTS_AT_OBJECT:
        // Checked in each turn, which is why ChooseInFight can go on firing without asking whether
        // the object is still there.
        if (const int object = ObjectOf(creature); object != -1)
            return g_lpSprite->SetAngles(creature.hSprite, AngleBetweenSprites(creature.hSprite, object), 0);
        EndStep(record);
        creature.CurrentAction = HUNTER_IDLE;
        return;
    default:
        return;
    }
}

void CFaithful::WorkOutRunToCover(int record)
{
    MonsterRecord& creature = Record(record);
    // An empty route with an attack position still set means that the search was put off, so it is
    // asked for again. If the position is still set after that, he waits for the route; if it was
    // given up, the end of the run is handled below.
    if (creature.route.State == ROUTE_EMPTY && creature.AttackX != -1)
    {
        // Too many have searched their way in the last turn.
        GoToAttackPosition(record, HUNTER_FIGHTS);
        if (creature.AttackX != -1)
            return;
    }
    FollowRouteStep(record, HUNTER_IDLE);
    // The action tells whether the run is over: it stays HUNTER_FIGHTS on the way and becomes
    // HUNTER_IDLE when FollowRouteStep has ended it.
    if (creature.CurrentAction != HUNTER_IDLE)
        return;
    Stand(record);
    creature.Frame = creature.ClassPhase = 0;
    if (creature.TargetCreature == -1)
        return Queue(record, DefaultAnimation(record));
    creature.CurrentAction = HUNTER_FIGHTS;
    if (g_lpMonster->HasLineOfFire(creature.hSprite, creature.TargetCreature))
    {
        g_lpMonster->ClearRoute(record, true);
        return Queue(record, ReadyAnimation(record));
    }
    // In cover with no line of fire, he turns right about to see who follows. A heading of 90
    // becomes -90, which NormaliseHeading brings back into range. WorkOutFight then waits for the
    // target to show itself, and if the animation ends first, ChooseInFight ends the step.
    creature.Frame = STEP_LOST_TARGET;
    const float heading = g_lpSprite->Slot(creature.hSprite).heading;
    g_lpSprite->SetAngles(creature.hSprite, NormaliseHeading(heading - 180), 0);
    Queue(record, DefaultAnimation(record));
}

// --- When an animation has ended.

bool CFaithful::ChooseNextActions(int record)
{
    if (!BeginChoice(record))
        return true;
    MonsterRecord& creature = Record(record);
    switch (creature.CurrentAction)
    {
    case HUNTER_WALKS:
    case HUNTER_WALKS_TO_PLACE:
        ChooseOnRoute(record);
        return true;
    case HUNTER_WALKS_TO_TARGET:
        ChooseOnWayToTarget(record);
        return true;
    case HUNTER_CREATED:
    case HUNTER_IDLE:
        return ChooseStanding(record);
    case HUNTER_TURNS:
        // After a turn he takes up what he did before, provided there is a route point to face;
        // otherwise he is idle. PreviousAction is cleared only after it has been read.
        creature.CurrentAction =
            g_lpMonster->FaceNextRoutePoint(record) ? creature.PreviousAction : HUNTER_IDLE;
        creature.PreviousAction = -1;
        Queue(record, ReadyAnimation(record));
        return true;
    case HUNTER_FIGHTS:
        return ChooseInFight(record);
    case FAITHFUL_PRAYS:
        ChoosePrayer(record);
        return true;
    default:
        return true;
    }
}

void CFaithful::ChooseOnRoute(int record)
{
    MonsterRecord& creature = Record(record);
    creature.WasHit = 0;
    creature.PreviousAction = -1;
    if (IsArmed(creature) && EngageTarget(record))
    {
        // He stops to fight, so the route is given up.
        creature.route.State = ROUTE_EMPTY;
        // He was out for a stroll, and gets ready first.
        std::ranges::rotate(creature.NextActions, creature.NextActions.end() - 1);
        creature.NextActions[0] = ReadyAnimation(record);
        return;
    }
    if (creature.TargetObject != -1 && IsArmed(creature))
        ApproachTargetObject(record);
    if (creature.Frame == STEP_LOOKS_AROUND || creature.Frame == STEP_LOOKS_FAR_AROUND)
        return LookAround(record);
    QueueWalk(record, creature.TargetCreature != -1);
}

// A little to one side and the other, less and less likely.
void CFaithful::LookAround(int record)
{
    constexpr int LEAST = 15;
    MonsterRecord& creature = Record(record);
    // With a chance of 0 this holds for any draw, so he stops looking around and the remainder
    // below is never taken by 0.
    if (GameRand() % 100 >= creature.LookAroundChance)
    {
        creature.Frame = 0;
        g_lpMonster->FaceNextRoutePoint(record);
        creature.CurrentAction = HUNTER_IDLE;
        return Queue(record, ReadyAnimation(record));
    }
    const float turn = creature.Frame == STEP_LOOKS_AROUND ? 15.0F : 30.0F;
    // Takes off 0 to one less than the chance: 60 becomes something from 1 to 60. Below 15 it
    // drops to 0, so the next call is the last.
    creature.LookAroundChance -= GameRand() % creature.LookAroundChance;
    if (creature.LookAroundChance < LEAST)
        creature.LookAroundChance = 0;
    const float heading = g_lpSprite->Slot(creature.hSprite).heading;
    // Turns from where he looks now, not from where he began, so several turns to one side add up.
    g_lpSprite->SetAngles(
        creature.hSprite, NormaliseHeading(GameRand() % 2 == 0 ? heading - turn : heading + turn), 0);
    Queue(record, DefaultAnimation(record));
}

void CFaithful::ChooseOnWayToTarget(int record)
{
    MonsterRecord& creature = Record(record);
    // Queued first, so that he keeps running if no attack is chosen.
    QueueWalk(record, true);
    // If the attack made him run for cover, the route is the one to that cover and has to stay. In
    // any other case he stops, and the route is dropped.
    if (creature.TargetCreature != -1 && IsArmed(creature) && EngageTarget(record) &&
        creature.Frame != STEP_RUNS_TO_COVER)
        creature.route.State = ROUTE_EMPTY;
}

bool CFaithful::ChooseStanding(int record)
{
    MonsterRecord& creature = Record(record);
    creature.PreviousAction = -1;
    // With a gun he looks for a target to engage, without one for somebody close enough to strike.
    // Either answers true once it has queued its move.
    if (IsArmed(creature))
    {
        if (EngageTarget(record))
            return true;
    }
    else if (StrikeAdjacentTarget(record))
        return true;
    // It may be on its way to the target now.
    if (creature.CurrentAction != HUNTER_CREATED && creature.CurrentAction != HUNTER_IDLE)
        return true;

    Queue(record, DefaultAnimation(record));
    return !DiesInWall(record);
}

// --- In a fight.

void CFaithful::EndStep(int record)
{
    // Leaves CurrentAction alone, so in a fight Frame 0 means deciding anew. Whoever wants him
    // idle, or in another step, has to set that after this call.
    MonsterRecord& creature = Record(record);
    Queue(record, ReadyAnimation(record));
    creature.Frame = creature.ClassPhase = 0;
}

bool CFaithful::ChooseInFight(int record)
{
    MonsterRecord& creature = Record(record);
    switch (creature.Frame)
    {
    case STEP_DECIDES:
        return Decide(record);
    case STEP_RUNS_TO_COVER:
        FireOnTheRun(record);
        return true;
    case STEP_FIRED_RUNNING:
        ChooseAfterRunningShot(record);
        return true;
    case STEP_CROUCHES:
        // He stays down as long as CrouchFire finds something to do. STEP_RISES has no case of its
        // own, so the default ends it after the rise.
        if (!CrouchFire(record))
        {
            Queue(record, FAITHFUL_RISE);
            creature.ActionTick = g_lpLocation->m_nMissionClock;
            creature.Frame = STEP_RISES;
        }
        return true;
    case STEP_SHOOTS_AT_CAR:
    {
        // He fires on while the target is a soldier whose car he can see, and asks again after
        // each shot.
        const int soldier = g_lpPlayerCharacter->FindBySprite(creature.TargetCreature);
        if (soldier != -1 && SeesCarOf(record, g_lpPlayerCharacter->Soldiers()[soldier]))
            Queue(record, FiringAnimation(creature));
        else
            EndStep(record);
        return true;
    }
    case STEP_SHOOTS_AT_OBJECT:
        Queue(record, FiringAnimation(creature));
        return true;
    case STEP_FIRES_HEAVY_GUN:
        // The heavy gun is good for one go, then the base gun is back in hand. Only the rocket
        // launcher takes an animation to put away. Its Frame has to be set after EndStep, which
        // would clear it.
        creature.GunModelKind = creature.BaseGunModelKind;
        EndStep(record);
        if (creature.AltGunModelKind == GUN_ROCKETS)
        {
            Queue(record, FAITHFUL_CHANGE_GUN);
            creature.Frame = STEP_PUTS_HEAVY_GUN_AWAY;
        }
        return true;
    default:
        EndStep(record);
        return true;
    }
}

bool CFaithful::Decide(int record)
{
    constexpr int MANY_MISSES = 3;
    MonsterRecord& creature = Record(record);
    const bool isArmed = IsArmed(creature);
    // With a gun he attacks if he can, and may dodge afterwards. If he can't, or has none and
    // nobody is close enough to strike, he goes after his target, or becomes idle without one.
    if (isArmed && EngageTarget(record))
    {
        const bool isRestless = creature.ShotCount > MANY_MISSES;
        // A Frame other than 0 means that the attack has begun a step of its own, which must not
        // be disturbed. Otherwise he dodges one time in five, or without a draw once ShotCount is
        // above 3.
        if (creature.Frame != STEP_DECIDES || (!isRestless && GameRand() % 5 != 3))
            return true;
        if (isRestless)
        {
            creature.ShotCount = 0;
            Queue(record, ReadyAnimation(record));
        }
        if (Evade(record))
            creature.Frame = STEP_DODGES;
        return true;
    }
    if (!isArmed && StrikeAdjacentTarget(record))
        return true;
    if (creature.TargetCreature == -1)
    {
        BecomeIdle(record);
        return true;
    }

    // The two go on differently: ChooseOnWayToTarget looks for a chance to shoot on the way, which
    // is no use without a gun.
    const int walking = isArmed ? HUNTER_WALKS_TO_TARGET : HUNTER_WALKS_TO_PLACE;
    if (!PlanAgain(record, walking))
        return false;
    // PlanAgain may have settled on something else, and then its own choice stands.
    if (creature.CurrentAction == walking)
        Queue(record, ChooseRunAnimation(record));
    return true;
}

void CFaithful::FireOnTheRun(int record)
{
    MonsterRecord& creature = Record(record);
    // One time in five at most. The draw is made only with a route and a target, and the checks of
    // room and sight come after it.
    if (creature.route.State == ROUTE_READY && creature.TargetCreature != -1 && GameRand() % 5 == 2 &&
        g_lpMonster->HasStandingRoom(record) && SeesTargetSoldier(record))
    {
        // The distance is written to the record before the range is checked, so it stays there
        // even if he doesn't shoot.
        creature.ClassValue = DistanceBetweenSprites(creature.hSprite, creature.TargetCreature);
        if (creature.ClassValue <= GunRange(creature))
        {
            FaceTarget(record);
            FireAtTarget(record);
            creature.Frame = STEP_FIRED_RUNNING;
            return;
        }
    }
    QueueWalk(record, true);
}

void CFaithful::ChooseAfterRunningShot(int record)
{
    MonsterRecord& creature = Record(record);
    // The shot had turned him towards the target, so he has to face his route again before he runs
    // on.
    g_lpMonster->FaceNextRoutePoint(record);
    creature.Frame = STEP_RUNS_TO_COVER;
    QueueWalk(record, true);
    // Without a target there is nothing to take cover from. He stops if there is room to stand,
    // and otherwise runs on with the walk queued above.
    if (creature.route.State != ROUTE_EMPTY && creature.TargetCreature == -1 &&
        g_lpMonster->HasStandingRoom(record))
    {
        EndStep(record);
        creature.CurrentAction = HUNTER_IDLE;
    }
}

// --- In the temple.

void CFaithful::ChoosePrayer(int record)
{
    // The prayer goes from its start to the prayer itself, which is queued again each time it ends
    // until InterruptPrayer has queued something else. The default case follows the end of the
    // prayer and makes him idle, so that ChooseStanding takes over.
    MonsterRecord& creature = Record(record);
    switch (creature.Frame)
    {
    case STEP_STARTS_PRAYING:
        creature.Frame = STEP_PRAYS;
        return Queue(record, FAITHFUL_PRAY);
    case STEP_PRAYS:
        if (!InterruptPrayer(record))
            Queue(record, FAITHFUL_PRAY);
        return;
    default:
        EndStep(record);
        creature.CurrentAction = HUNTER_IDLE;
    }
}
