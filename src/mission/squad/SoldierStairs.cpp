// Stairs and ladders: a route that changes its level leads over one of them. The climb interrupts what the
// soldier was doing and is a row of animations, each good for one level or more.

#include "mission/squad/PlayerCharacter.h"
#include "mission/units/StairTraffic.h"
#include "render/Sprite.h"

#include <cstdlib>

namespace
{

// The actions of a flight follow each other: the way to it, the steps, the last of them, the way off.
struct Flight
{
    // The other three actions are counted on from this one, so the four must stay consecutive in
    // the enumeration.
    int approach;
    int direction; // of the levels
    int start;
    int step;
    int end;
    // When running, this one animation replaces start, step and end, and each pass is worth two
    // levels.
    int run;

    int Steps() const { return approach + 1; }
    int LastStep() const { return approach + 2; }
    int Off() const { return approach + 3; }
};
constexpr Flight UPSTAIRS{ACTION_STAIRS_UP_APPROACH, 1, ANIMATION_STAIRS_UP_START, ANIMATION_STAIRS_UP,
    ANIMATION_STAIRS_UP_END, ANIMATION_RUN_UPSTAIRS};
constexpr Flight DOWNSTAIRS{ACTION_STAIRS_DOWN_APPROACH, -1, ANIMATION_STAIRS_DOWN_START,
    ANIMATION_STAIRS_DOWN, ANIMATION_STAIRS_DOWN_END, ANIMATION_RUN_DOWNSTAIRS};

constexpr const Flight& FlightOf(int action)
{
    // Relies on the upward actions being numbered below the downward ones, and makes sense only
    // for an action of the stairs.
    return action < ACTION_STAIRS_DOWN_APPROACH ? UPSTAIRS : DOWNSTAIRS;
}

// Over the last levels of a ladder the soldier heaves itself at once.
constexpr int LADDER_END_LEVELS = 3;

} // namespace

void CPlayerCharacter::FaceStairs(int soldier)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    // Direction 1 gives heading 0, direction 2 gives 90 and direction 3 gives 180.
    g_lpSprite->SetAngles(record.hSprite, static_cast<float>(90 * (record.StairDirection - 1)), 0);
}

// The sprite follows the animation in between.
void CPlayerCharacter::SetClimbLevel(int soldier, int level)
{
    SoldierRecord& record = m_Soldiers[soldier];
    record.Level = level;
    g_lpSprite->Slot(record.hSprite).z = static_cast<float>(level * LEVEL_HEIGHT);
}

// False when the soldier had to give up its way.
bool CPlayerCharacter::CheckStairEntry(int soldier)
{
    constexpr int IN_SIGHT = 100;
    constexpr int AT_HAND = 50;
    SoldierRecord& record = m_Soldiers[soldier];
    if (record.IsOnStairs() || record.TargetLevel == -1)
        return true;
    const int distance = DistanceBetweenPoints(m_fPosX[soldier], m_fPosY[soldier],
        static_cast<float>(record.StairEntryX), static_cast<float>(record.StairEntryY));
    // Traffic on the stairs matters only from nearby. The check can change the soldier's route or
    // make him wait, which is why the wait and the target level are read again below.
    if (distance < IN_SIGHT && !CheckStairTraffic(soldier))
        return false;
    if (record.StairWait || record.TargetLevel == -1) // a detour may need no stairs
        return true;

    const int level = record.route.WaypointZ[record.WaypointIndex];
    // A waypoint one level up or down needs no climb. As the difference is at least two here,
    // StartClimb begins with a StairStep of at least 1.
    if (distance < AT_HAND && level != -1 && std::abs(level - record.Level) > 1)
        StartClimb(soldier, level);
    else if (distance < AT_HAND && record.StairKind == STAIR_LADDER)
        SlowDownForLadder(soldier);
    return true;
}

void CPlayerCharacter::SlowDownForLadder(int soldier)
{
    // Only a run gets the slowing animation; a jog drops straight to a walk. The queued walks then
    // carry him on towards the rungs.
    const int pace = CurrentAnimation(soldier);
    if (pace == ANIMATION_RUN)
        SetAnimation(soldier, ANIMATION_SLOW_DOWN);
    else if (pace == ANIMATION_JOG)
        SetAnimation(soldier, ANIMATION_WALK);
    SetActions(soldier, {ANIMATION_WALK, ANIMATION_WALK, ANIMATION_WALK, ANIMATION_WALK, ANIMATION_WALK});
}

// Sets up the approach only. StepClimb watches the position until the foot of the stairs or ladder
// is reached, FinishClimb then moves on by one animation per call, and StepOff ends the climb.
void CPlayerCharacter::StartClimb(int soldier, int level)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const bool upward = level > record.Level;
    // Has to be saved before CurrentAction is overwritten below, since StepOff takes the
    // interrupted order up again from here.
    record.SavedOrder = record.OrderUnderWay();
    record.StairDirection = DirectionOf(record.StairExitX / CELL_SIZE - record.StairEntryX / CELL_SIZE,
        record.StairExitY / CELL_SIZE - record.StairEntryY / CELL_SIZE);
    // One less than the levels to climb: from level 2 to 10 it is 7. FinishStairs and FinishLadder
    // count it down to find the last step.
    record.StairStep = std::abs(level - record.Level) - 1;
    // The later steps read this copy instead of MoveSpeed, so the pace chosen here holds for the
    // flight.
    record.RunOnStairs = record.MoveSpeed;
    if (record.StairKind == STAIR_LADDER)
    {
        record.CurrentAction = upward ? ACTION_LADDER_UP_APPROACH : ACTION_LADDER_DOWN_APPROACH;
        SlowDownForLadder(soldier);
    }
    else
    {
        record.CurrentAction = upward ? ACTION_STAIRS_UP_APPROACH : ACTION_STAIRS_DOWN_APPROACH;
        SetActions(soldier, Animations(ContinuingPace(soldier)));
    }
    FaceStairs(soldier);
}

// Handles the parts of a climb that depend on where the soldier is: the approach and the way off.
// The steps in between need nothing here, because FinishClimb advances them.
void CPlayerCharacter::StepClimb(int soldier)
{
    switch (m_Soldiers[soldier].CurrentAction)
    {
    case ACTION_STAIRS_UP_APPROACH:
    case ACTION_STAIRS_DOWN_APPROACH:
        return StepStairApproach(soldier);
    case ACTION_LADDER_UP_APPROACH:
    case ACTION_LADDER_DOWN_APPROACH:
        return StepLadderApproach(soldier);
    case ACTION_STAIRS_UP_OFF:
    case ACTION_STAIRS_DOWN_OFF:
    case ACTION_LADDER_UP_OFF:
    case ACTION_LADDER_DOWN_OFF:
        return StepOff(soldier);
    default:
        break;
    }
}

// Up to the first step, a little behind the middle of the cell before it.
void CPlayerCharacter::StepStairApproach(int soldier)
{
    constexpr float FIRST_STEP = 13;
    SoldierRecord& record = m_Soldiers[soldier];
    // A phase other than 0 means the flight has begun, and setting it up again would count the
    // steps twice.
    if (record.StairPhase != 0)
        return;
    // The lock stays on through the climb and is taken off in StepOff.
    record.ActionLock = 1;
    const WorldPoint at = g_lpSprite->GetPosition(record.hSprite);
    // Measured from the entry along the direction of the stairs; until he is 13 past it he just
    // keeps his pace.
    if (WayAlong(record.StairDirection, at.x - static_cast<float>(record.StairEntryX),
            at.y - static_cast<float>(record.StairEntryY)) < FIRST_STEP)
    {
        SetActions(soldier, Animations(ContinuingPace(soldier)));
        return;
    }

    const Flight& flight = FlightOf(record.CurrentAction);
    FaceStairs(soldier);
    // The link is claimed only when he really steps on, and StepOff gives it back.
    OccupyStairLink(soldier, flight.direction > 0);
    SetActions(soldier, NO_ACTIONS);
    record.StairPhase = 1;
    record.CurrentAction = flight.Steps();
    if (record.RunOnStairs)
    {
        // Two levels at a time, and the last four are the last step and the way off.
        record.StairStep -= 4;
        // A rise of 4 starts with StairStep 3 and comes to -1, so the first run is already the
        // last step. A rise of 2 comes to -3 and is done in a single run, with the way off next.
        if (record.StairStep < 0)
            record.CurrentAction = record.StairStep <= -3 ? flight.Off() : flight.LastStep();
    }
    StartAnimation(soldier, record.RunOnStairs ? flight.run : flight.start);
}

void CPlayerCharacter::StepLadderApproach(int soldier)
{
    constexpr int NEAR_RUNGS = 10;
    constexpr int AT_EDGE = CELL_SIZE / 2;
    SoldierRecord& record = m_Soldiers[soldier];
    // Phase 1 is the walk to the ladder, phase 2 the wait for the animation begun below.
    // FinishLadder starts the climb only in phase 2.
    if (record.StairPhase == 2)
        return;
    record.StairPhase = 1;
    record.ActionLock = 1;
    // Ladders rise towards -x and -y, from one cell into the next.
    const bool alongX = record.StairDirection == TO_PLUS_X || record.StairDirection == TO_MINUS_X;
    const WorldPoint at = g_lpSprite->GetPosition(record.hSprite);
    const int inCell = static_cast<int>(alongX ? at.x : at.y) % CELL_SIZE;
    const bool upward = record.CurrentAction == ACTION_LADDER_UP_APPROACH;
    // Going up he walks towards smaller coordinates, so he goes on at 14 within the cell and stops
    // at 10. Going down he must first have come to the middle of the cell.
    if (upward ? inCell > NEAR_RUNGS : inCell < AT_EDGE)
        return;
    OccupyStairLink(soldier, upward);
    SetActions(soldier, NO_ACTIONS);
    // Both hands are needed on the rungs, so an armed soldier slings his weapon. An unarmed one
    // pauses, so that there is still an animation whose end starts the climb.
    SetAnimation(soldier, IsArmed(record) ? ANIMATION_SLING : ANIMATION_PAUSE_STANDING);
    record.StairPhase = 2;
}

// On the new level, on towards the next waypoint. The link stays closed until there.
void CPlayerCharacter::StepOff(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const int animation = CurrentAnimation(soldier);
    // While one of these runs he is still moving over the edge, and setting the final level now
    // would make him jump.
    for (const int climbing :
        {ANIMATION_STAIRS_UP_END, ANIMATION_STAIRS_DOWN_END, ANIMATION_RUN_UPSTAIRS, ANIMATION_RUN_DOWNSTAIRS,
            ANIMATION_LADDER_UP_END, ANIMATION_LADDER_DOWN_END, ANIMATION_TURN_ABOUT})
        if (animation == climbing)
            return;
    // The record, the sprite and the squad's arrays all have to show the new level before
    // FollowRoute goes on from there.
    SetClimbLevel(soldier, record.TargetLevel);
    m_nTileLevel[soldier] = record.Level;
    m_fPosZ[soldier] = static_cast<float>(record.Level * LEVEL_HEIGHT);

    const int waypoint = record.WaypointIndex;
    const bool ended = FollowRoute(soldier);
    // The waypoint behind the stairs isn't reached yet, so link, phase and lock are kept and the
    // next call tries again.
    if (!ended && record.WaypointIndex == waypoint)
        return;
    ReleaseStairLink(soldier);
    record.StairPhase = 0;
    record.ActionLock = 0;
    if (!ended)
    {
        record.CurrentAction = record.SavedOrder.Action;
        SetActions(soldier, Animations(ContinuingPace(soldier)));
    }
    // Another flight may begin right behind this one, so the next link is looked for and checked
    // at once.
    FindStairLink(soldier);
    if (!ended)
        CheckStairEntry(soldier);
    else if (record.SavedOrder.Action != ACTION_MOVE && record.PendingOrder == -1 && !record.HasFireOrder())
        record.SetOrder(record.SavedOrder); // what it came for is right behind the stairs
}

void CPlayerCharacter::FinishClimb(int soldier)
{
    m_Soldiers[soldier].ActionLock = 1;
    // Relies on all actions of the stairs being numbered below those of the ladders.
    if (m_Soldiers[soldier].CurrentAction < ACTION_LADDER_UP_APPROACH)
        FinishStairs(soldier);
    else
        FinishLadder(soldier);
}

void CPlayerCharacter::FinishStairs(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const Flight& flight = FlightOf(record.CurrentAction);
    const int action = record.CurrentAction;
    if (action == flight.approach || action == flight.Off())
    {
        // Sets the level outright, which makes up for levels the steps didn't count: a run over 5
        // levels counts 4 and gets the last one here.
        if (action == flight.Off())
            SetClimbLevel(soldier, record.TargetLevel);
        SetActions(soldier, Animations(ContinuingPace(soldier)));
        return;
    }

    // Running from 2 to 10, StairStep is 3 after the approach. Three runs bring him to 4, 6 and 8
    // and leave -3; the fourth ends at the target.
    const int levels = record.RunOnStairs ? 2 : 1;
    // The start animation only leads onto the first step. Walking from 2 to 10, it leaves him on
    // 2, the next seven passes bring 3 to 9, and the end animation brings 10.
    const bool hasRisen = CurrentAnimation(soldier) != flight.start;
    record.StairStep -= levels;
    SetClimbLevel(soldier, record.Level + (hasRisen ? levels * flight.direction : 0));
    if (action == flight.LastStep())
        record.CurrentAction = flight.Off();
    else if (record.StairStep < 1)
        record.CurrentAction = flight.LastStep();
    // Goes by the action before the change above, so the end animation comes one pass after the
    // last step was announced.
    const int walking = action == flight.LastStep() ? flight.end : flight.step;
    SetActions(soldier, Animations(record.RunOnStairs ? flight.run : walking));
}

void CPlayerCharacter::FinishLadder(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // Here -1 stands for no animation.
    const int gunFromBack = IsArmed(record) ? ANIMATION_UNSLING : -1;
    switch (record.CurrentAction)
    {
    case ACTION_LADDER_UP_APPROACH:
    case ACTION_LADDER_DOWN_APPROACH:
    {
        if (record.StairPhase != 2) // still on the way
            return SetActions(soldier, Animations(ANIMATION_WALK));
        const bool upward = record.CurrentAction == ACTION_LADDER_UP_APPROACH;
        FaceStairs(soldier);
        // The last animation covers three levels, so fewer single steps remain. Climbing from 2 to
        // 10, StairStep goes from 7 to 5, single steps reach level 7 and the end animation does
        // the rest.
        record.StairStep -= LADDER_END_LEVELS - 1;
        record.CurrentAction = upward ? ACTION_LADDER_UP : ACTION_LADDER_DOWN_TURN;
        return SetActions(soldier, Animations(upward ? ANIMATION_LADDER_UP_START : ANIMATION_TURN_ABOUT));
    }
    case ACTION_LADDER_UP:
        record.StairStep--;
        if (CurrentAnimation(soldier) != ANIMATION_LADDER_UP_START)
            SetClimbLevel(soldier, record.Level + 1);
        if (record.StairStep < 1)
            record.CurrentAction = ACTION_LADDER_UP_TOP;
        return SetActions(soldier, Animations(ANIMATION_LADDER_UP));
    case ACTION_LADDER_UP_TOP:
        SetClimbLevel(soldier, record.Level + 1);
        record.CurrentAction = ACTION_LADDER_UP_OFF;
        return SetActions(soldier, Animations(ANIMATION_LADDER_UP_END, gunFromBack));
    case ACTION_LADDER_DOWN_TURN:
        // Downwards the big step comes first: from 10 the turn over the edge leads to 7, and
        // single steps follow from there.
        SetClimbLevel(soldier, record.Level - LADDER_END_LEVELS);
        record.CurrentAction = ACTION_LADDER_DOWN;
        return SetActions(soldier, Animations(ANIMATION_LADDER_DOWN_START));
    case ACTION_LADDER_DOWN:
        record.StairStep--;
        SetClimbLevel(soldier, record.Level - 1);
        if (record.StairStep < 1)
            record.CurrentAction = ACTION_LADDER_DOWN_BOTTOM;
        return SetActions(soldier, Animations(ANIMATION_LADDER_DOWN));
    case ACTION_LADDER_DOWN_BOTTOM:
        record.CurrentAction = ACTION_LADDER_DOWN_OFF;
        return SetActions(soldier, Animations(ANIMATION_LADDER_DOWN_END, ANIMATION_TURN_ABOUT, gunFromBack));
    default:
        // Reached on the way off, where the level is set to the target whatever the steps added up
        // to.
        SetClimbLevel(soldier, record.TargetLevel);
        return SetActions(soldier, Animations(ContinuingPace(soldier)));
    }
}

// A soldier can't halt in the middle of a climb, so the route is cut off after the waypoint he is
// climbing to. Returns false, with nothing changed, when he isn't climbing or has no waypoint
// left.
bool CPlayerCharacter::StopBehindStairs(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const int last = record.WaypointIndex;
    if (!IsClimbing(record.CurrentAction) || last >= ROUTE_WAYPOINTS)
        return false;
    Route& route = record.route;
    for (int i = last + 1; i < ROUTE_WAYPOINTS; i++)
        route.WaypointX[i] = route.WaypointY[i] = route.WaypointZ[i] = -1;
    route.GoalX = record.ResetCellX = route.WaypointX[last];
    route.GoalY = record.ResetCellY = route.WaypointY[last];
    route.GoalZ = record.ResetCellLevel = route.WaypointZ[last];
    // StepOff doesn't give a plain move again, so what he came for is dropped and he stays behind
    // the stairs.
    record.SavedOrder.Action = ACTION_MOVE;
    return true;
}
