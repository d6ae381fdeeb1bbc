// What a soldier does in every turn, and what follows when its animations have ended.

#include "campaign/GameState.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/location/Exits.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Nests.h"
#include "mission/objective/Objective.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/Powers.h"
#include "mission/squad/Victims.h"
#include "mission/turn/TurnView.h"
#include "network/Network.h"
#include "render/Sprite.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>
#include <cmath>

// All but those of powers: see Powers.h.
const CPlayerCharacter::ActionRow* CPlayerCharacter::FindActionRow(int action)
{
    using Squad = CPlayerCharacter;
    // Each row gives an action's step, run once a turn by WorkOutNextActions, and its finish, run
    // by FinishCurrentAction when the queue of animations has run out. A null step means that the
    // action only waits for its animation to end. The finish is called without a test for null, so
    // a new row needs one.
    static constexpr ActionRow ACTIONS[] = {
        {ACTION_MOVE, &Squad::StepMove, &Squad::FinishPace},
        {ACTION_CRAWL, &Squad::StepCrawl, &Squad::FinishCrawl},
        {ACTION_MOVE_TO_FIRE, &Squad::StepMoveToFire, &Squad::FinishPace},
        {ACTION_MOVE_AUTO, &Squad::StepMove, &Squad::FinishPace},
        {ACTION_MOVE_WAYPOINTS, &Squad::StepWaypoints, &Squad::FinishPace},
        {ACTION_APPROACH_TARGET, &Squad::StepApproach, &Squad::FinishPace},
        {ACTION_FIRE, &Squad::StepFire, &Squad::FinishFire},
        {ACTION_READY, &Squad::StepIdle, &Squad::FinishStanding},
        {ACTION_ON_LIFT, &Squad::StepIdle, &Squad::FinishStanding},
        {ACTION_CREATED, &Squad::StepCreated, &Squad::FinishStanding},
        {ACTION_IDLE, &Squad::StepIdle, &Squad::FinishIdle},
        {ACTION_GO_SEARCH, &Squad::StepGoToWork, &Squad::FinishPace},
        {ACTION_GO_PICK_UP, &Squad::StepGoToWork, &Squad::FinishPace},
        {ACTION_GO_EXIT, &Squad::StepGoExit, &Squad::FinishPace},
        {ACTION_GO_HOME, &Squad::StepGoHome, &Squad::FinishPace},
        {ACTION_WALK_OFF, &Squad::StepWalkOff, &Squad::FinishPace},
        {ACTION_PICK_UP, nullptr, &Squad::FinishPickUp},
        {ACTION_SEARCH_START, nullptr, &Squad::FinishSearchStart},
        {ACTION_SEARCHING, &Squad::StepSearching, &Squad::FinishSearchRound},
        {ACTION_SEARCH_FOUND, nullptr, &Squad::FinishSearchRound},
        {ACTION_RISE, nullptr, &Squad::FinishRise},
        {ACTION_RECOVER, nullptr, &Squad::FinishRise},
        {ACTION_STAIRS_UP_APPROACH, &Squad::StepClimb, &Squad::FinishClimb},
        {ACTION_STAIRS_UP, &Squad::StepClimb, &Squad::FinishClimb},
        {ACTION_STAIRS_UP_TOP, &Squad::StepClimb, &Squad::FinishClimb},
        {ACTION_STAIRS_UP_OFF, &Squad::StepClimb, &Squad::FinishClimb},
        {ACTION_STAIRS_DOWN_APPROACH, &Squad::StepClimb, &Squad::FinishClimb},
        {ACTION_STAIRS_DOWN, &Squad::StepClimb, &Squad::FinishClimb},
        {ACTION_STAIRS_DOWN_BOTTOM, &Squad::StepClimb, &Squad::FinishClimb},
        {ACTION_STAIRS_DOWN_OFF, &Squad::StepClimb, &Squad::FinishClimb},
        {ACTION_GO_SWITCH, &Squad::StepGoToWork, &Squad::FinishPace},
        {ACTION_GO_TAKE, &Squad::StepGoToWork, &Squad::FinishPace},
        {ACTION_GO_GIVE, &Squad::StepGoToWork, &Squad::FinishPace},
        {ACTION_GO_GROUND_SEARCH, &Squad::StepGoToWork, &Squad::FinishPace},
        {ACTION_GO_COLLECT, &Squad::StepGoToWork, &Squad::FinishPace},
        {ACTION_TAKE, nullptr, &Squad::FinishTake},
        {ACTION_GROUND_SEARCH, nullptr, &Squad::FinishGroundSearch},
        {ACTION_TAKE_TO_INVENTORY, &Squad::StepTake, &Squad::FinishTakeRound},
        {ACTION_TAKE_TO_SEARCH, &Squad::StepTake, &Squad::FinishTakeRound},
        {ACTION_STANCE_CHANGE, &Squad::CheckStanceChangeRoom, &Squad::FinishOnTheSpot},
        {ACTION_EVADE, &Squad::CheckStanceChangeRoom, &Squad::FinishOnTheSpot},
        {ACTION_KEY_WALK, &Squad::TurnByKeys, &Squad::FinishOnTheSpot},
        {ACTION_OPERATE_SWITCH, nullptr, &Squad::FinishRise},
        {ACTION_LADDER_UP_APPROACH, &Squad::StepClimb, &Squad::FinishClimb},
        {ACTION_LADDER_UP, &Squad::StepClimb, &Squad::FinishClimb},
        {ACTION_LADDER_UP_TOP, &Squad::StepClimb, &Squad::FinishClimb},
        {ACTION_LADDER_UP_OFF, &Squad::StepClimb, &Squad::FinishClimb},
        {ACTION_LADDER_DOWN_APPROACH, &Squad::StepClimb, &Squad::FinishClimb},
        {ACTION_LADDER_DOWN_TURN, &Squad::StepClimb, &Squad::FinishClimb},
        {ACTION_LADDER_DOWN, &Squad::StepClimb, &Squad::FinishClimb},
        {ACTION_LADDER_DOWN_BOTTOM, &Squad::StepClimb, &Squad::FinishClimb},
        {ACTION_LADDER_DOWN_OFF, &Squad::StepClimb, &Squad::FinishClimb},
        {ACTION_DYING, &Squad::AwaitReturn, &Squad::FinishDying},
        {ACTION_KNOCKED_BACK, nullptr, &Squad::FinishKnockBack},
        {ACTION_TURN_RIGHT, &Squad::StepTurn, &Squad::FinishTurnStep},
        {ACTION_TURN_LEFT, &Squad::StepTurn, &Squad::FinishTurnStep},
    };
    // The caller has to expect null here: an action without a row is reported as an error and
    // otherwise ignored.
    const auto* const row = std::ranges::find(ACTIONS, action, &ActionRow::action);
    return row == std::end(ACTIONS) ? nullptr : row;
}

// Runs the turn of each soldier in a fixed order: the floor under him first, then a power, then
// another shape, and only then the step of his action. Each of the middle two ends the turn, so
// the table is reached only by a soldier in his own shape who uses no power.
void CPlayerCharacter::WorkOutNextActions()
{
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        const SoldierRecord& record = m_Soldiers[soldier];
        // A dying soldier is let through even when he is no longer Present, since the step of
        // ACTION_DYING still has to run for him. ProcessPendingAnimations makes the same
        // exception.
        if (record.hSprite == -1 || (!record.Present && record.CurrentAction != ACTION_DYING))
            continue;
        // In another shape it only walks, and that shape does it.
        const bool isItself = record.CarrierCreature == -1;
        if (isItself)
        {
            StepOffHole(soldier);
            StartMovingFloor(soldier);
        }
        PressPlates(soldier);
        // The table has no rows for powers, so such an action must branch off before the lookup or
        // it would be reported as illegal.
        if (record.IsUsingPower())
        {
            StepPowerAction(soldier);
            continue;
        }
        if (!isItself)
        {
            ShowDestinationMarker(soldier, g_lpMonster->DestinationOf(record.CarrierCreature));
            continue;
        }
        // The action is read only now, through the reference, so a change made to it by the calls
        // above already counts in this turn.
        const ActionRow* const row = FindActionRow(record.CurrentAction);
        if (!row)
            ReportError(
                " Illegal CurrentAction in CPlayerCharacter::WorkOutNextActions - %d", record.CurrentAction);
        else if (row->step)
            (this->*row->step)(soldier);
    }
}

// PlayNext calls this when an animation has ended and no other is queued. The finish is expected
// to queue the next one or to start something at once; if it does neither, PlayNext falls back to
// ANIMATION_STAND.
void CPlayerCharacter::FinishCurrentAction(int soldier)
{
    if (m_Soldiers[soldier].IsUsingPower())
        return FinishPowerAnimation(soldier);
    const int action = m_Soldiers[soldier].CurrentAction;
    const ActionRow* const row = FindActionRow(action);
    if (row)
        (this->*row->finish)(soldier);
    else
        ReportError(" Illegal CurrentAction in CPlayerCharacter:: %d", action);
}

// Breaks a walk off at once. SetAnimation replaces what is playing, and the emptied queue makes
// the end of the pause lead to FinishIdle instead of to leftovers of the walk.
void CPlayerCharacter::StopMove(int soldier)
{
    SetAnimation(soldier, ANIMATION_PAUSE_STANDING);
    SetActions(soldier, NO_ACTIONS);
    m_Soldiers[soldier].CurrentAction = ACTION_IDLE;
    ResetRoute(soldier);
}

// The first match wins: a victim or a panicking soldier jogs whatever his MoveSpeed says, and a
// wounded one who is told to run jogs too. Whatever is left walks.
PlayerAnimation CPlayerCharacter::ContinuingPace(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    if (record.Victim || record.Panicking || record.MoveSpeed == PACE_JOG)
        return ANIMATION_JOG;
    if (record.MoveSpeed == PACE_RUN)
        return record.Wounded ? ANIMATION_JOG : ANIMATION_RUN;
    return ANIMATION_WALK;
}

// --- The floor under the feet.

static CellPoint FloorBefore(const SoldierRecord& soldier)
{
    // The floor is the cell below the feet, so a position whose rounded level is 3 gives z 2, and
    // level 0 gives -1, which PressPlates takes as no floor at all.
    return {CellOf(soldier.PosX), CellOf(soldier.PosY), RoundedLevel(soldier.PosZ) - 1};
}

// A plate stays down while anybody is on it: now, since two may leave it in the same turn.
void CPlayerCharacter::ReleasePlate(int soldier, const CellPoint& floor)
{
    // The index of the mate is worked out from his address within Soldiers(), so the parameter
    // must stay a reference to the element itself; with a copy the subtraction would be
    // meaningless. The one who is leaving doesn't count, and neither does a double.
    const auto holdsDown = [&](const SoldierRecord& mate)
    {
        const CellPoint cell = Cell(static_cast<int>(&mate - Soldiers().data()));
        return &mate != &m_Soldiers[soldier] && mate.IsInPlay() && mate.hSprite != -1 &&
               !IsDouble(mate.SoldierKind) && CellPoint{cell.x, cell.y, cell.z - 1} == floor;
    };
    MapGrid& grid = g_lpZoneMap->grid;
    // Only a plate that is down can be released, so leaving ordinary floor changes nothing here.
    if (grid.GetCellType(floor.x, floor.y, floor.z) == CELL_SWITCH_DOWN &&
        std::ranges::none_of(Soldiers(), holdsDown))
    {
        grid.SetCellType(floor.x, floor.y, floor.z, CELL_SWITCH_UP);
        g_lpPlayfieldAnims->TriggerSwitchAt(floor);
    }
}

// Compares the cell of the stored position with the present one and acts only on a change. Only x
// and y are compared: a change of level alone neither releases nor presses anything.
void CPlayerCharacter::PressPlates(int soldier)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    MapGrid& grid = g_lpZoneMap->grid;
    const CellPoint left = FloorBefore(record);
    const CellPoint now = Cell(soldier);
    if (left.z < 0 || (left.x == now.x && left.y == now.y))
        return;

    ReleasePlate(soldier, left);
    // Only a plate that is up reacts. Whoever joins a mate on a plate that is already down doesn't
    // set it off a second time.
    if (grid.GetCellType(now.x, now.y, now.z - 1) == CELL_SWITCH_UP)
    {
        DebugPrint("Switch Down\n");
        grid.SetCellType(now.x, now.y, now.z - 1, CELL_SWITCH_DOWN);
        g_lpPlayfieldAnims->UseSwitch({now.x, now.y, now.z - 1}, soldier);
    }
    // This is told of every change of cell, whether there is a plate or not.
    g_lpObjective->m_Teams.StepOn(soldier);
}

void CPlayerCharacter::LeaveByExit(int soldier)
{
    // EnterNest is tried only when he stands on a hole, because the test stops at the first
    // failure. Nothing below happens unless both succeed.
    if (!IsOnHole(Cell(soldier)) || !EnterNest(soldier))
        return; // he may have come no farther than a shut door
    g_lpGameState->m_bSuccess = 1;
    g_lpGameState->m_bObjectivesDone = 1;
    RemoveSoldierFromMap(soldier);
    if (g_lpLocation->m_lpView)
        g_lpLocation->m_lpView->HideUnitCameraWindow(soldier);
}

// --- Under way.

// True when the soldier has arrived. Without a way it stops.
bool CPlayerCharacter::WalkOrStop(int soldier)
{
    // Any state but ROUTE_READY stops him in the same turn. The result is then false, so callers
    // don't take a lost route for an arrival.
    if (m_Soldiers[soldier].route.State == ROUTE_READY)
        return FollowRoute(soldier);
    StopMove(soldier);
    return false;
}

void CPlayerCharacter::StepMove(int soldier)
{
    WalkOrStop(soldier);
}

// Arrival at one waypoint gives the order for the next, and until then this is a plain walk. With
// WaypointCount 3 and index 1, arriving makes the index 2 and orders the last point; the next
// arrival makes it 3 and no order follows.
void CPlayerCharacter::StepWaypoints(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (!WalkOrStop(soldier))
        return;
    const int next = ++record.WaypointListIndex;
    // The count comes from the record, so the size of the array is checked as well, and a negative
    // index is turned away before it can be used.
    if (next < 0 || next >= record.WaypointCount || next >= std::ssize(record.WaypointX))
        return;
    record.SetOrder(
        ACTION_MOVE_WAYPOINTS, {record.WaypointX[next], record.WaypointY[next], record.WaypointZ[next]});
}

void CPlayerCharacter::StepGoExit(int soldier)
{
    if (WalkOrStop(soldier))
        LeaveByExit(soldier);
}

void CPlayerCharacter::StepWalkOff(int soldier)
{
    const Route& route = m_Soldiers[soldier].route;
    // The goal is copied before the walk goes on, because WalkOrStop may reset the route, and
    // LetOut needs the old goal. LetOut is called in every turn, not just on arrival.
    const CellPoint goal = route.Goal();
    WalkOrStop(soldier);
    LetOut(soldier, goal);
}

void CPlayerCharacter::StepGoHome(int soldier)
{
    if (WalkOrStop(soldier))
        ReportHome(soldier);
}

// What a walk does when a cycle of its animation is over: another one, until the route ends.
void CPlayerCharacter::FinishPace(int soldier)
{
    Release(soldier);
    // The pace is worked out anew for each cycle, so a wound or panic shows from the next cycle
    // on, without a new order.
    SetActions(soldier, Animations(ContinuingPace(soldier)));
}

void CPlayerCharacter::StepCrawl(int soldier)
{
    CheckStanceChangeRoom(soldier);
    SoldierRecord& record = m_Soldiers[soldier];
    const Route& route = record.route;
    ShowDestinationMarker(soldier, route.Goal());
    // Goes on only if he still crawls after the check for room, so that the halt below can't break
    // off an action that has taken its place.
    if (record.CurrentAction != ACTION_CRAWL)
        return;
    constexpr int NEAR = 10;
    const int distance = DistanceBetweenPoints(Position(soldier), FloorCentre(route.Goal()));
    // He halts when the route is no longer ready or when he is less than 10 from the centre of the
    // goal: at 9 he stops, at 10 he crawls on.
    if (route.State != ROUTE_READY || distance < NEAR)
        HaltAndStand(soldier);
}

// The heading is set towards the goal again after every cycle, which corrects any drift. Unlike
// FinishPace it leaves ActionLock as it is.
void CPlayerCharacter::FinishCrawl(int soldier)
{
    const Route& route = m_Soldiers[soldier].route;
    FaceCell(soldier, route.Goal());
    SetActions(soldier, Animations(ANIMATION_CRAWL));
}

// --- On the spot.

void CPlayerCharacter::StepCreated(int soldier)
{
    // The first turn only makes him idle; StepIdle takes over in the next one.
    m_Soldiers[soldier].CurrentAction = ACTION_IDLE;
}

// Goes down a list of things to do and stops at the first that applies: a pending order, an
// evasion, a step into light, an order to take up, a change of stance, and last a target. The
// order of the tests is the priority.
void CPlayerCharacter::StepIdle(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    g_lpSprite->SetMuzzleFlash(record.hSprite, false);
    if (record.PendingOrder != -1)
        return;
    if (record.EvasionKind != NO_EVASION)
        return StartOrderedEvasion(soldier);
    // Under attack TakeUpOrder isn't even called, so he falls through to the fighting below.
    // ActionLock holds back everything except the step into light, which is tried before it.
    if (StepIntoLight(soldier) || record.ActionLock || (!IsUnderAttack(soldier) && TakeUpOrder(soldier)))
        return;
    if (record.EndStance == STANCE_STAND)
        record.CueState = {}; // it has time to think of something new
    // Whoever lies down looks at his target first: later he couldn't turn to it.
    const bool liesDown = record.EndStance == STANCE_PRONE;
    if (!liesDown && TakeEndStance(soldier))
        return;
    // Kept to find out below whether the fighting has started another action.
    const int before = record.CurrentAction;
    if (record.HasFireOrder())
        ContinueFireOrder(soldier);
    else
        EngageTarget(soldier);
    // He lies down only if there was nothing to fight: the action is unchanged, no order is
    // pending and nothing has locked him. Otherwise the change of stance would break off what has
    // just begun.
    if (liesDown && record.CurrentAction == before && record.PendingOrder == -1 && !record.ActionLock)
        TakeEndStance(soldier);
}

// Clears the lock that keeps StepIdle and StepFire from acting, and the stair phase, which would
// make WaitForCell give up any wait at once.
void CPlayerCharacter::Release(int soldier)
{
    m_Soldiers[soldier].ActionLock = 0;
    m_Soldiers[soldier].StairPhase = 0;
}

// CurrentAction stays as it is, so a soldier on a lift, for example, repeats his resting animation
// under the same action until something else changes it.
void CPlayerCharacter::FinishStanding(int soldier)
{
    Release(soldier);
    SetActions(soldier, Animations(RestingAnimation(m_Soldiers[soldier].Stance)));
}

void CPlayerCharacter::FinishIdle(int soldier)
{
    Release(soldier);
    // An empty hand with a weapon class still set means that what he held is used up but still
    // shown.
    if (const SoldierRecord& record = m_Soldiers[soldier];
        record.ItemInHand == -1 && record.HeldWeaponClass != 0)
        DropSpentTube(soldier);
    // The number is thrown away, but drawing it moves the game's random sequence on. Without this
    // line all later draws would come out differently.
    GameRand();
    LeadVictim(soldier);
    if (AutoReload(soldier))
        return;
    StepAside(soldier);
    // StepAside may have queued a move; an idle animation would overwrite it, so one is chosen
    // only for an empty queue.
    if (m_Soldiers[soldier].PendingAnimations[0] == -1)
        ChooseIdleAnimation(soldier);
}

// After a step or a change of stance.
void CPlayerCharacter::FinishOnTheSpot(int soldier)
{
    FinishStanding(soldier);
    ResetRoute(soldier);
    SoldierRecord& record = m_Soldiers[soldier];
    // The cell is taken from the sprite, which has moved with the animation that has just ended.
    const WorldPoint at = g_lpSprite->GetPosition(record.hSprite);
    record.ResetCellX = CellOf(at.x);
    record.ResetCellY = CellOf(at.y);
    record.ResetCellLevel = RoundedLevel(at.z);
    record.CurrentAction = ACTION_IDLE;
}

// Nothing is queued here. PlayNext accepts an empty queue from a dying soldier and starts no
// further animation.
void CPlayerCharacter::FinishDying(int soldier)
{
    m_Soldiers[soldier].ActionLock = 1;
}

// Those whom nobody watches look about now and then.
void CPlayerCharacter::ChooseIdleAnimation(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    int animation = RestingAnimation(record.Stance);
    if (!record.Selected)
    {
        constexpr int CHANCE = 6; // per cent
        // The scope lasts until the end of this block, so only the draw below is made under the
        // posted seed.
        const GameRandScope scope(g_nLastPostedSeed);
        // Remainders 0 to 5 of 100 make him look about, but only when he stands. The number is
        // drawn before the stance is tested, so it is used up either way.
        if (GameRand() % 100 < CHANCE && record.Stance == STANCE_STAND)
            animation = ANIMATION_LOOK_ABOUT;
        else
            record.ActionLock = 0;
    }
    SetActions(soldier, Animations(animation));
}

// --- Who lies turns in steps, until the heading is the one asked for.

void CPlayerCharacter::StepTurn(int soldier)
{
    constexpr int CLOSE = 2; // degrees
    const SoldierRecord& record = m_Soldiers[soldier];
    const int heading =
        static_cast<int>(GetTurnAboutHeading(soldier, record.CurrentAction == ACTION_TURN_RIGHT));
    // Measures the shorter way round the circle. With a wanted heading of 359 and a present one of
    // 1, missing is 358, the other way is 2, and that is close enough to end the turn.
    const int missing = std::abs(heading - record.Heading) % 360;
    if (std::min(missing, 360 - missing) > CLOSE)
        return;
    EndTurn(soldier);
    if (record.HasFireOrder())
        ContinueFireOrder(soldier); // now: whoever rests while nobody leads him forgets it
}

void CPlayerCharacter::EndTurn(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // Must be read before CurrentAction becomes ACTION_IDLE below, since the action says whether
    // the turn goes right or left.
    const float heading = GetTurnAboutHeading(soldier, record.CurrentAction == ACTION_TURN_RIGHT);
    g_lpSprite->StopScript(record.hSprite);
    // Sets the exact heading, which takes up the last degrees that StepTurn lets pass.
    g_lpSprite->SetAngles(record.hSprite, heading, 0);
    ResetRoute(soldier);
    record.CurrentAction = ACTION_IDLE;
    SetActions(soldier, NO_ACTIONS);
    // StartAnimation is used directly: SetAnimation would also draw three game random numbers.
    StartAnimation(soldier, RestingAnimation(record.Stance));
}

// Queues one more turning step to the same side. Only StepTurn ends the turn, when the heading
// fits.
void CPlayerCharacter::FinishTurnStep(int soldier)
{
    const bool right = m_Soldiers[soldier].CurrentAction == ACTION_TURN_RIGHT;
    SetActions(soldier, Animations(right ? ANIMATION_TURN_LYING_RIGHT : ANIMATION_TURN_LYING_LEFT));
}
