// Orders wait until a soldier can carry them out.

#include "map/RouteFinder.h"
#include "mission/level/DoorTable.h"
#include "mission/location/Exits.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Nests.h"
#include "mission/squad/PlayerCharacter.h"
#include "network/Network.h"
#include "render/Sprite.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace
{

// Whoever plays one of these can set out at once, or get up to do so. All others are played to their end.
constexpr int INTERRUPTED_ANYTIME[] = {ANIMATION_WALK, ANIMATION_STAND, ANIMATION_KNEEL, 3, ANIMATION_RUN,
    ANIMATION_JOG, 6, 7, 22, 29, ANIMATION_PAUSE_STANDING, ANIMATION_CRAWL, 91, ANIMATION_TURN_LYING_LEFT,
    ANIMATION_TURN_LYING_RIGHT, ANIMATION_LIE, ANIMATION_PAUSE_LYING, ANIMATION_PAUSE_KNEELING,
    ANIMATION_LOOK_ABOUT, 187};

} // namespace

// The first of two stages. An order set by GiveOrder stays in PendingOrder while DispatchOrder
// brings the soldier into a state to obey and sets OrderReady; ProcessOrders then carries out what
// is ready.
void CPlayerCharacter::DispatchOrders()
{
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
        if (m_Soldiers[soldier].Present && m_Soldiers[soldier].PendingOrder != -1)
            DispatchOrder(soldier);
}

// Called again as long as the order is pending, so most returns here simply put it off until the
// next call.
void CPlayerCharacter::DispatchOrder(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const CellPoint place = record.OrderCell();
    if (record.StairPhase != 0)
    {
        ShowDestinationMarker(soldier, place); // the order is kept for the end of the climb
        return;
    }
    // RiseForOrder sets ActionLock while somebody crawls out from under a ceiling, and the order
    // waits here for him.
    if (IsStairApproach(record.CurrentAction) || record.ActionLock || g_lpDoors->IsRiding(record.hSprite))
        return;
    // An order to be idle asks for nothing more, so it is wiped instead of being made ready.
    if (record.PendingOrder == ACTION_IDLE)
    {
        CancelPendingOrder(soldier);
        return;
    }
    ShowDestinationMarker(soldier, place);
    const bool fires = record.CurrentAction == ACTION_FIRE;
    // A standing shooter breaks off at once; neither his animation nor his foothold is looked at.
    if (fires && record.Stance == STANCE_STAND)
    {
        record.OrderReady = 1;
        SetActions(soldier, NO_ACTIONS);
        return;
    }
    const int animation = CurrentAnimation(soldier);
    // A search is brought to its proper end, not cut off. The order stays pending and is looked at
    // again in the next call.
    if (animation == ANIMATION_SEARCH || animation == ANIMATION_SEARCH_STANDING)
    {
        FinishSearch(soldier);
        return;
    }
    // The animation was read before this, so ending the turn doesn't change the test that follows.
    if (record.IsTurning())
        EndTurn(soldier);
    // A shooter who kneels or lies passes whatever he plays. Anyone else must be in one of the
    // listed animations, or the order waits until the present one is over.
    if (!fires && std::ranges::find(INTERRUPTED_ANYTIME, animation) == std::end(INTERRUPTED_ANYTIME))
        return;

    // Three cases: who stands needs only a foothold, who lies in the open may crawl off as he is,
    // and the rest must rise first. The order is kept meanwhile, and a later call finds them
    // standing.
    if (record.Stance == STANCE_STAND)
    {
        if (record.PendingOrder == ACTION_CRAWL)
            record.PendingOrder = ACTION_MOVE; // he was getting up when he heard it
        CheckOrderReady(soldier);
    }
    else if (record.PendingOrder == ACTION_CRAWL && record.Stance == STANCE_PRONE &&
             !IsBelowCeiling(Cell(soldier)))
        record.OrderReady = 1;
    else
        RiseForOrder(soldier);
}

// Somebody carried by a creature needs no ground of his own. For others a foothold where nobody
// can stand leaves OrderReady at 0, and the order is tried again later.
void CPlayerCharacter::CheckOrderReady(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const CellPoint from = FindFoothold(soldier);
    record.OrderReady =
        record.CarrierCreature != -1 || g_lpLocation->m_pRouteFinder->CanStand(from.x, from.y, from.z, 1, 4);
    if (record.OrderReady)
        SetActions(soldier, NO_ACTIONS);
}

// The nearest cell in a straight line where somebody below something low can get up.
CellPoint CPlayerCharacter::FindRoomToRise(const CellPoint& from)
{
    constexpr int FARTHEST = 8;
    const MapGrid& grid = g_lpZoneMap->grid;
    CellPoint nearest = from;
    // One more than the farthest, so that distances 1 to 8 are tried at first. After a find at 3,
    // the other directions are tried only at 1 and 2, so on a tie the earlier direction wins.
    int least = FARTHEST + 1;
    for (const StepOffset& step : STEP_OFFSETS)
        for (int distance = 1; distance < least; distance++)
        {
            const CellPoint cell{from.x + distance * step.dx, from.y + distance * step.dy, from.z};
            // A cell that can't be walked, or one without a floor below it, ends this direction:
            // he couldn't crawl past it.
            if (!grid.IsCellWalkable(cell.x, cell.y, cell.z) ||
                !grid.IsCellBlocking(cell.x, cell.y, cell.z - 1))
                break;
            if (CanStandAt(cell))
            {
                nearest = cell;
                least = distance;
            }
        }
    // Still the starting cell when no direction had room, which RiseForOrder takes as failure.
    return nearest;
}

// Drops the old route and action first, then either lets him stand up where he is or sends him
// crawling to a cell with room. The pending order survives both.
void CPlayerCharacter::RiseForOrder(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const CellPoint own = Cell(soldier);
    ResetRoute(soldier);
    SetActions(soldier, NO_ACTIONS);
    record.CurrentAction = ACTION_IDLE;
    if (record.Stance != STANCE_PRONE || !IsBelowCeiling(own))
    {
        StandUp(soldier);
        return;
    }
    // Without room to rise the order could never become ready, so it is given up.
    const CellPoint room = FindRoomToRise(own);
    if (room == own)
        return CancelPendingOrder(soldier);
    FaceCell(soldier, room);
    SetAnimation(soldier, ANIMATION_CRAWL);
    record.CurrentAction = ACTION_EVADE;
    // Keeps DispatchOrder from starting the same crawl again while he is on his way out.
    record.ActionLock = 1;
}

// The second stage. Whoever sets out on a new order no longer waits for the cell that blocked his
// last one, so those marks are cleared first.
void CPlayerCharacter::ProcessOrders()
{
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        SoldierRecord& record = m_Soldiers[soldier];
        if (!record.IsInPlay() || !record.OrderReady || record.IsOnStairs())
            continue;
        record.WaitingForCell = 0;
        record.WaitCellX = record.WaitCellY = -1;
        ProcessOrder(soldier);
    }
}

void CPlayerCharacter::ProcessOrder(int soldier)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    // A carried soldier can't walk, so his creature takes over a plain move, and all his other
    // orders lapse. The move is passed on before the cancelling, which wipes the cell to go to.
    if (record.OrderX == -1 || record.CarrierCreature != -1)
    {
        if (record.OrderX != -1 && record.PendingOrder == ACTION_MOVE)
            g_lpMonster->MoveCarrierToOrder(soldier);
        CancelPendingOrder(soldier);
        return;
    }
    switch (record.PendingOrder)
    {
    case ACTION_MOVE:
    case ACTION_MOVE_TO_FIRE:
    case ACTION_MOVE_AUTO:
    case ACTION_MOVE_WAYPOINTS:
    case ACTION_APPROACH_TARGET:
    case ACTION_GO_EXIT:
    case ACTION_WALK_OFF:
        ExecutePendingOrder(soldier);
        break;
    case ACTION_CRAWL:
        ExecutePendingOrder(soldier);
        // Only if he has really set out: while the order is delayed there is no route yet for
        // StartCrawl to read.
        if (record.CurrentAction == ACTION_CRAWL)
            StartCrawl(soldier);
        break;
    case ACTION_GO_HOME:
        GoHome(soldier);
        break;
    case ACTION_GO_SEARCH:
    case ACTION_GO_PICK_UP:
    case ACTION_GO_SWITCH:
    case ACTION_GO_TAKE:
    case ACTION_GO_GIVE:
    case ACTION_GO_GROUND_SEARCH:
    case ACTION_GO_COLLECT:
        ProcessWorkOrder(soldier);
        break;
    // An unknown order is wiped, or it would stay pending and ready and come back here in every
    // call.
    default:
        CancelPendingOrder(soldier);
    }
}

// Tries to get a route to the ordered cell. With a route it passes the details of the order on to
// the action, without one it clears them; either way the order is then used up.
void CPlayerCharacter::ExecutePendingOrder(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // Each call counts one down and keeps the order ready. With a delay of 2, the third call
    // carries it out.
    if (record.OrderDelay > 0)
    {
        record.OrderDelay--;
        return;
    }
    const CellPoint place = record.OrderCell();
    const int item = record.OrderParam1;
    const int count = record.OrderParam2;
    const bool leaves = record.PendingOrder == ACTION_WALK_OFF;
    const bool goesDown = record.PendingOrder == ACTION_GO_EXIT;
    const bool walks = RequestRoute(soldier, static_cast<SoldierAction>(record.PendingOrder), place, true);
    if (leaves && !walks)
        LetOut(soldier, place); // it came in here
    // No route is also the answer for somebody who already stands on the exit, so he leaves from
    // there.
    if (goesDown && !walks && Cell(soldier) == place)
        LeaveByExit(soldier);
    // These walk to a cell beside the one that matters.
    const bool keepsPlace =
        record.CurrentAction == ACTION_GO_GIVE || record.CurrentAction == ACTION_GO_SEARCH;
    if (!walks)
    {
        // A cell or item left over from earlier work must not be taken for part of this order.
        record.SetActionCell({});
        record.PutDownItem = 0;
    }
    else
    {
        if (!keepsPlace)
            record.SetActionCell(place);
        // OnPutDownEvent reads both later: what to put down, and whether the whole stack goes.
        record.PutDownItem = item;
        record.ActionCounter = count;
    }
    CancelPendingOrder(soldier);
    // Every other action drops the target, since only this one walks in order to fire at it.
    if (record.CurrentAction != ACTION_MOVE_TO_FIRE)
        ClearTarget(soldier);
}

// A straight way is crawled; for any other the soldier gets up.
void CPlayerCharacter::StartCrawl(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    SetActions(soldier, NO_ACTIONS);
    // A second waypoint means that the way has a corner. CurrentAction is changed to an ordinary
    // move before he stands up, so that he doesn't go on as a crawler.
    if (record.route.WaypointX[1] != -1)
    {
        record.CurrentAction = ACTION_MOVE;
        StandUp(soldier);
        return;
    }
    FaceCell(soldier, record.route.Goal());
    // Who crawls already goes on without starting the animation from its first frame.
    if (record.CurrentSlot->Number != ANIMATION_CRAWL)
        StartAnimation(soldier, ANIMATION_CRAWL);
}

// Turns the sprite at once, from where he really is to the middle of the cell.
void CPlayerCharacter::FaceCell(int soldier, const CellPoint& cell)
{
    const float heading = AngleBetweenPoints(Position(soldier), FloorCentre(cell));
    g_lpSprite->SetAngles(m_Soldiers[soldier].hSprite, heading, 0);
}

void CPlayerCharacter::GoHome(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // A companion goes where the first of the player's soldiers has his home. Home and order are
    // both overwritten, because the order is compared here and the home in ReportHome. Without
    // such a soldier his own home stands.
    if (record.SoldierKind == SOLDIER_COMPANION)
        if (const auto leader = std::ranges::find_if(
                Soldiers(), [](const SoldierRecord& mate) { return IsPlayersSoldier(mate.SoldierKind); });
            leader != Soldiers().end())
        {
            record.HomeX = record.OrderX = leader->HomeX;
            record.HomeY = record.OrderY = leader->HomeY;
            record.HomeLevel = record.OrderLevel = leader->HomeLevel;
        }
    if (Cell(soldier) != record.OrderCell())
        ExecutePendingOrder(soldier);
    else
    {
        // Must come before ReportHome, which may set the order home anew; the other way round it
        // would be wiped at once.
        CancelPendingOrder(soldier);
        ReportHome(soldier);
    }
}

// A hole under him is an exit and goes before all else. Otherwise he is reported only if he stands
// exactly at home, is no double, and the squad isn't leaving by an exit.
void CPlayerCharacter::ReportHome(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (IsOnHole(Cell(soldier)))
        return LeaveByExit(soldier);
    const CellPoint home{record.HomeX, record.HomeY, record.HomeLevel};
    const bool isLeaving = g_lpLocation->m_nExitTaken != NO_EXIT; // the squad goes on elsewhere
    if (Cell(soldier) != home || isLeaving || IsDouble(record.SoldierKind))
        return;
    record.SetOrder(ACTION_GO_HOME, home); // until he is in: somebody may fall in this very turn
    g_lpNetwork->PostOutcome(COMMAND_ARRIVED_HOME, {static_cast<uint16_t>(soldier)});
}

// Brings all order fields back to their empty state, where -1 means no order and no place, and
// puts out the muzzle flash, as the order may have come while he was firing.
void CPlayerCharacter::CancelPendingOrder(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    record.OrderX = record.OrderY = record.OrderLevel = -1;
    record.OrderParam1 = record.OrderParam2 = -1;
    record.PendingOrder = -1;
    record.PendingOrderArg = 0;
    record.OrderReady = 0;
    g_lpSprite->SetMuzzleFlash(record.hSprite, false);
}

// Clears what is pending, deferred or saved, together with target and waypoints. A walk or climb
// already begun goes on, but without the work at its end.
void CPlayerCharacter::ForgetOrders(int soldier)
{
    // Comes first, while CurrentAction still tells which kind of kneeling has to be ended.
    EndKneeling(soldier);
    ClearTarget(soldier);
    CancelPendingOrder(soldier);
    SoldierRecord& record = m_Soldiers[soldier];
    record.TargetMonster = record.LastTarget = -1;
    record.DeferredOrder = {};
    record.SavedOrder.Action = ACTION_MOVE; // it finishes a climb, but not what it climbs for
    // Relies on the order of the action values: from ACTION_GO_SEARCH upwards, somebody on his way
    // is walking to some work.
    if (IsOnWay(record.CurrentAction) && record.CurrentAction >= ACTION_GO_SEARCH)
        record.CurrentAction = ACTION_MOVE; // and a walk
    record.WaypointCount = 0;
    record.WaypointListIndex = -1;
}

bool CPlayerCharacter::TakeUpOrder(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // Taking the order out empties its place, so it is taken up only once. If none was there, a
    // pending order stays untouched and the answer is false.
    const SoldierOrder order = std::exchange(record.DeferredOrder, {});
    if (order.IsGiven())
        record.SetOrder(order);
    return order.IsGiven();
}

// What lies beside somebody takes no step, or hardly one.
static bool IsAtHand(const CellPoint& own, int order, const CellPoint& place)
{
    // Also relies on the order of the action values. Work counts as at hand in the eight cells
    // around him: from (4, 7) that includes (5, 8), but not (6, 7). A plain move must lead to his
    // own cell.
    const bool isWork = order == ACTION_GO_SEARCH || order == ACTION_GO_PICK_UP || order >= ACTION_GO_SWITCH;
    return own == place || (isWork && std::abs(own.x - place.x) <= 1 && std::abs(own.y - place.y) <= 1);
}

void CPlayerCharacter::GiveOrder(int soldier, int order, const CellPoint& to)
{
    // Has to come before SetOrder, since it cancels whatever order is pending.
    ForgetOrders(soldier);
    SoldierRecord& record = m_Soldiers[soldier];
    record.SetOrder(order, to);
    // Now: he may be left alone before he has got up to go there.
    if (record.Selected && !IsAtHand(Cell(soldier), order, to))
        record.DropGoal();
}
