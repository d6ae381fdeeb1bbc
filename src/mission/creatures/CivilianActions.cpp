// What people do from turn to turn, and what they choose when an animation has ended.

#include "mission/creatures/Civilian.h"
#include "mission/creatures/CivilianAnimations.h"
#include "mission/monsters/Monster.h"
#include "mission/units/UnitGeometry.h"
#include "services/Random.h"

#include <algorithm>

// --- Animations.

int CCivilian::DefaultAnimation(int record) const
{
    const MonsterRecord& person = Record(record);
    // Lying down has an animation of its own for armed people alone; for the others the stance is
    // ignored.
    if (person.Variant != CIVILIAN_ARMED)
        return CIVILIAN_STAND;
    return person.Stance == STANCE_PRONE ? CIVILIAN_LIE : CIVILIAN_STAND_ARMED;
}

int CCivilian::WalkAnimation(int record) const
{
    // Climbing actions are numbered from CIVILIAN_STAIRS_UP (10) upwards, so one comparison finds
    // them all. For these the action is taken from ClassAction, and someone who flees goes on
    // running. A new action that isn't a climb must stay below 10.
    const MonsterRecord& person = Record(record);
    // Stairs don't calm anybody.
    const int action = person.CurrentAction >= CIVILIAN_STAIRS_UP ? person.ClassAction : person.CurrentAction;
    const bool isLed = person.OwnerPlayer != -1;
    // Being led matters to armed people and police, who then run if CommandMode isn't 0. Armed
    // people without a leader run in any case, the unarmed run only in flight, and allies, who end
    // in the default, run always.
    const bool runs = action == CIVILIAN_FLEES || (isLed && person.CommandMode != 0);
    switch (person.Variant)
    {
    case CIVILIAN_ARMED:
        return runs || !isLed ? CIVILIAN_RUN_ARMED : CIVILIAN_WALK_ARMED;
    case CIVILIAN_POLICE:
        return runs ? CIVILIAN_RUN : CIVILIAN_WALK_POLICE;
    case CIVILIAN_UNARMED:
        return action == CIVILIAN_FLEES ? CIVILIAN_RUN : CIVILIAN_WALK;
    default:
        return CIVILIAN_RUN;
    }
}

Flight CCivilian::StairsAnimations(int record, bool upward) const
{
    const int variant = Record(record).Variant;
    // Adds 0, 1 or 2 to the first animation, so the three for unarmed, police and armed must
    // follow one another in this order, upstairs and downstairs alike. Allies share the armed one.
    const int run =
        (upward ? CIVILIAN_RUN_UPSTAIRS : CIVILIAN_RUN_DOWNSTAIRS) + (variant == CIVILIAN_UNARMED     ? 0
                                                                         : variant == CIVILIAN_POLICE ? 1
                                                                                                      : 2);
    return {run, run, run, 2};
}

void CCivilian::WalkToLadder(int record)
{
    const int variant = Record(record).Variant;
    const int walk = variant == CIVILIAN_UNARMED  ? CIVILIAN_WALK
                     : variant == CIVILIAN_POLICE ? CIVILIAN_WALK_POLICE
                                                  : CIVILIAN_WALK_ARMED;
    if (CurrentAnimation(record) != walk)
        PlayAnimation(record, walk);
    // Fills the whole queue, so the walk goes on until something else is chosen.
    Record(record).NextActions.fill(walk);
}

int CCivilian::StowAnimation(int record) const
{
    const int variant = Record(record).Variant;
    // Unarmed people and allies have nothing to sling, and -1 says that there is no animation.
    return variant == CIVILIAN_ARMED    ? CIVILIAN_SLING
           : variant == CIVILIAN_POLICE ? CIVILIAN_SLING_PISTOL
                                        : -1;
}

int CCivilian::DrawAnimation(int record) const
{
    const int variant = Record(record).Variant;
    return variant == CIVILIAN_ARMED    ? CIVILIAN_UNSLING
           : variant == CIVILIAN_POLICE ? CIVILIAN_UNSLING_PISTOL
                                        : -1;
}

// --- Pauses: a beginning, a few repetitions and an end.

void CCivilian::StartPause(int record, int action, int animation)
{
    constexpr int SHORTEST = 2, LENGTHS = 5;
    MonsterRecord& person = Record(record);
    person.NextActions = NO_ACTIONS;
    // Gives 2 to 6. The count includes the end and the last step into GoOn, so the middle
    // animation is repeated 0 to 4 times.
    person.ClassCount = SHORTEST + GameRand() % LENGTHS;
    // Has to be saved before the next line overwrites it.
    person.PreviousAction = person.CurrentAction;
    person.CurrentAction = action;
    PlayAnimation(record, animation);
}

void CCivilian::ContinuePause(int record, int animation, int end, int nextAction)
{
    MonsterRecord& person = Record(record);
    // With a count of 3, the first call leaves 2 and repeats, the second leaves 1 and queues the
    // end, and the third reaches 0 and moves on to nextAction.
    person.ClassCount--;
    if (person.ClassCount > 0)
        person.NextActions[0] = person.ClassCount == 1 ? end : animation;
    else
        GoOn(record, nextAction);
}

// On its way again, after a moment's rest.
void CCivilian::GoOn(int record, int action)
{
    MonsterRecord& person = Record(record);
    person.NextActions = NO_ACTIONS;
    person.NextActions[0] = person.Variant == CIVILIAN_ARMED    ? CIVILIAN_READY_ARMED
                            : person.Variant == CIVILIAN_POLICE ? CIVILIAN_READY_POLICE
                                                                : CIVILIAN_READY;
    person.CurrentAction = action;
    g_lpMonster->FaceNextRoutePoint(record);
}

// --- When an animation has ended.

bool CCivilian::ChooseNextActions(int record)
{
    // A climb comes before everything else: while FinishClimb handles it, the choices below must
    // not touch the queue.
    if (FinishClimb(record))
        return true;
    MonsterRecord& person = Record(record);
    switch (person.CurrentAction)
    {
    case CIVILIAN_STROLLS:
    case CIVILIAN_WALKS:
    case CIVILIAN_FLEES:
        // Without a first waypoint there is nowhere to walk, so it stands until the route has one.
        person.NextActions[0] =
            person.route.WaypointX[0] == -1 ? DefaultAnimation(record) : WalkAnimation(record);
        break;
    case CIVILIAN_FIRES:
        GoOn(record, CIVILIAN_FLEES);
        break;
    case CIVILIAN_TAKES_COVER:
        // Getting up from lying takes two animations, from crouching one. The action becomes
        // CIVILIAN_FIRES, so when they have ended the case above sends the person into flight.
        if (person.Stance == STANCE_PRONE)
            g_lpMonster->SetNextActions(record, {CIVILIAN_RISE_TO_CROUCH, CIVILIAN_RISE, -1, -1, -1});
        else
            person.NextActions[0] = CIVILIAN_RISE;
        person.Stance = STANCE_STAND;
        person.CurrentAction = CIVILIAN_FIRES;
        break;
    case CIVILIAN_HIDES:
        ContinuePause(record, CIVILIAN_HIDE, CIVILIAN_END_HIDING, CIVILIAN_FLEES);
        break;
    case CIVILIAN_FOLDS_ARMS:
        ContinuePause(record, CIVILIAN_WAIT_FOLDED, CIVILIAN_UNFOLD_ARMS, CIVILIAN_STROLLS);
        break;
    default:
        break;
    }
    return true;
}

// --- In every turn.

void CCivilian::WorkOutNextActions(int record)
{
    constexpr int FOLDING_CHANCE = 1000, HIDING_CHANCE = 50; // one in so many turns
    if (StepClimb(record))
        return;
    MonsterRecord& person = Record(record);
    switch (person.CurrentAction)
    {
    case CIVILIAN_STROLLS:
        // The variant is tested first, so armed people and police draw no random number here. The
        // room to stand is looked at last, in about one of a thousand turns.
        if (person.Variant == CIVILIAN_UNARMED && GameRand() % FOLDING_CHANCE == 147 &&
            g_lpMonster->HasStandingRoom(record))
            return StartPause(record, CIVILIAN_FOLDS_ARMS, CIVILIAN_FOLD_ARMS);
        return FollowRouteStep(record);
    case CIVILIAN_WALKS:
        return FollowRouteStep(record);
    case CIVILIAN_FLEES:
        // Firing goes before hiding, and hiding before running on.
        if (FireAtTarget(record))
            return;
        // The chance stands before IsHidden, so the walls are examined in about one of fifty
        // turns.
        if (person.Variant == CIVILIAN_UNARMED && GameRand() % HIDING_CHANCE == 2 && IsHidden(record))
            return StartPause(record, CIVILIAN_HIDES, CIVILIAN_START_HIDING);
        return FollowRouteStep(record);
    case CIVILIAN_WAITS:
        // The timer runs only while there is a place to go to. An attack cell is preferred, and
        // without one the person flees to the move target.
        if ((person.AttackX != -1 || person.MoveTargetX != -1) && --person.ActionTimer <= 0)
            GoToTarget(record, person.AttackX == -1);
        return;
    case CIVILIAN_FIRES:
    case CIVILIAN_TAKES_COVER:
        return WatchTarget(record);
    case CIVILIAN_FOLDS_ARMS:
        if (person.TargetCreature != -1)
            person.ClassCount = std::min(person.ClassCount, 2); // no time for that
        return;
    default:
        return;
    }
}

void CCivilian::FollowRouteStep(int record)
{
    constexpr int WAITS_AT_LADDER = 2;
    MonsterRecord& person = Record(record);
    const int state = person.route.State;
    if (state == ROUTE_EMPTY)
    {
        person.CurrentAction = CIVILIAN_WAITS;
        return PlayAnimation(record, DefaultAnimation(record));
    }
    // There is a new place to go to. Until it can, it follows the old route.
    if (state != ROUTE_READY && --person.ActionTimer <= 0 && GoToTarget(record, state == ROUTE_DIRECT))
        return;
    // No waypoint yet, so there is nothing to follow in this turn.
    if (person.route.WaypointX[0] == -1)
        return;
    if (!ApproachLevelChange(record))
    {
        // The ready animations must lie side by side, from CIVILIAN_READY_ARMED to CIVILIAN_READY.
        // If one of them plays already, Stand would start it afresh in every turn of waiting.
        if (CurrentAnimation(record) < CIVILIAN_READY_ARMED || CurrentAnimation(record) > CIVILIAN_READY)
            Stand(record);
        return;
    }
    if (person.RouteLocked == WAITS_AT_LADDER)
        return;
    // Read before FollowRoute, which is given CIVILIAN_WAITS as the action for the arrival.
    const bool flees = person.CurrentAction == CIVILIAN_FLEES;
    if (!g_lpMonster->FollowRoute(record, CIVILIAN_WAITS))
        return;
    PlayAnimation(record, DefaultAnimation(record));
    if (flees)
        person.ForgetTarget(); // next time it runs from whoever it sees then
}

bool CCivilian::GoToTarget(int record, bool flees)
{
    MonsterRecord& person = Record(record);
    const CellPoint to =
        flees ? CellPoint{person.MoveTargetX, person.MoveTargetY, person.MoveTargetZ} : person.AttackCell();
    RouteAnswer answer = RouteAnswer::None;
    // With no place set, or when already in that cell, the route is cleared. The answer stays
    // None, which counts as done, so the result is true.
    if (to.x == -1 || to == CellOfSprite(person.hSprite))
        g_lpMonster->ClearRoute(record, true);
    else
        answer =
            g_lpMonster->RequestRoute(record, to, flees ? CIVILIAN_FLEES : CIVILIAN_STROLLS, CIVILIAN_WAITS);
    // The places are kept for now, so that the same request can be made again in a later turn.
    if (answer == RouteAnswer::Later)
        return false;
    // Whatever the final answer, both places are used up, also the one that wasn't asked for.
    // Otherwise the person would request the same route over and over.
    person.SetAttackCell({});
    person.MoveTargetX = person.MoveTargetY = person.MoveTargetZ = -1;
    if (answer == RouteAnswer::Found && CurrentAnimation(record) != WalkAnimation(record))
        PlayAnimation(record, WalkAnimation(record));
    return true;
}
