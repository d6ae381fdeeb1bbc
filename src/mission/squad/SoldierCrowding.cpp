// How soldiers get past each other, and off places where nobody can stay.

#include "map/Sight.h"
#include "mission/location/Location.h"
#include "mission/location/PlayfieldCells.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/objective/Nests.h"
#include "mission/squad/GroupMove.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnaskedPlaces.h"
#include "render/Sprite.h"

#include <algorithm>
#include <cstdlib>

// --- On the way.

static void StopWaiting(SoldierRecord& soldier)
{
    // Forgets the cell as well, so that whoever stands there next is met afresh. PassCell differs
    // in just this.
    soldier.WaitingForCell = 0;
    soldier.WaitTurns = 0;
    soldier.WaitCellX = soldier.WaitCellY = -1;
}

// The cell stays known: whoever rests there is passed.
static void PassCell(SoldierRecord& soldier, const CellPoint& cell)
{
    soldier.WaitingForCell = 0;
    soldier.WaitTurns = 0;
    soldier.WaitCellX = cell.x;
    soldier.WaitCellY = cell.y;
}

void CPlayerCharacter::WaitFor(int soldier, const CellPoint& cell)
{
    SoldierRecord& record = m_Soldiers[soldier];
    record.WaitCellX = cell.x;
    record.WaitCellY = cell.y;
    // While he waits already, only the cell is brought up to date. Going on would lose the count
    // of turns and start the animation over.
    if (record.WaitingForCell)
        return;
    record.WaitingForCell = 1;
    record.WaitTurns = 0;
    SetActions(soldier, NO_ACTIONS);
    SetAnimation(soldier, ANIMATION_PAUSE_STANDING);
}

// Looks ahead along the soldier's heading and hands whoever stands in the next cell to AvoidMate
// or AvoidCreature. When nothing is hit he stops waiting; a blocker that does not matter yet,
// being too far off or beyond his next turn, leaves his state as it is.
void CPlayerCharacter::AvoidCollisions(int soldier)
{
    constexpr float REACH = 34;
    SoldierRecord& record = m_Soldiers[soldier];
    const int next = record.WaypointIndex;
    if (!record.IsInPlay() || record.CurrentAction == ACTION_GO_PICK_UP ||
        record.CurrentAction == ACTION_KNOCKED_BACK || // or he would wait and never get up
        record.route.State != ROUTE_READY || next >= ROUTE_WAYPOINTS || record.route.WaypointX[next] == -1 ||
        !HasStandingRoom(soldier) || IsWaitingAtDoor(soldier))
        return;

    const SpriteSlot& sprite = g_lpSprite->Slot(record.hSprite);
    const WorldPoint at = g_lpSprite->GetPosition(record.hSprite);
    const TraceResult hit =
        TraceFromAngle(*g_lpZoneMap, at, sprite.heading, REACH, TRACE_SIGHT, record.hSprite, true);
    if (!hit)
        return StopWaiting(record);

    const CellPoint own{CellOf(at.x), CellOf(at.y), record.Level};
    const CellPoint cell{CellOf(hit.end.x), CellOf(hit.end.y), record.Level};
    const int blocker = IsCellOccupied(cell.x, cell.y, cell.z, soldier);
    if (blocker == -1)
        return;
    if (own == cell)
        return StopWaiting(record);
    if (std::abs(cell.x - own.x) > 1 || std::abs(cell.y - own.y) > 1)
        return;
    const CellPoint waypoint{record.route.WaypointX[next], record.route.WaypointY[next], record.Level};
    const WorldPoint turn = FloorCentre(waypoint);
    // He turns off before he gets there: with the waypoint 16 away and the hit 30 away, the
    // blocker is not in his way.
    if (waypoint != cell && RoundedDistance2D(at, turn) < RoundedDistance2D(at, hit.end))
        return;
    if (!record.AnimMoves && !record.WaitingForCell)
        return;

    if (const int mate = FindBySprite(blocker); mate != -1)
        AvoidMate(soldier, mate, cell);
    else if (const int creature = g_lpMonster->FindRecord(blocker);
             creature != -1 && g_lpMonster->m_Records[creature].MonsterType != MONSTER_NONE &&
             !g_lpMonster->m_Records[creature].RouteLocked)
        AvoidCreature(soldier, creature, cell);
}

// The cells that are left of the way.
static int WayLeft(const SoldierRecord& soldier)
{
    // Counts from the waypoint he is heading for, without the way up to it. Diagonal steps count
    // as one cell: from (2,2) by (5,4) to (5,9) makes 3 + 5 = 8.
    const Route& route = soldier.route;
    int length = 0;
    for (int i = soldier.WaypointIndex + 1; i < ROUTE_WAYPOINTS && route.WaypointX[i] != -1; i++)
        length += std::max(std::abs(route.WaypointX[i] - route.WaypointX[i - 1]),
            std::abs(route.WaypointY[i] - route.WaypointY[i - 1]));
    return length;
}

// Mates wait for each other for a moment, walk round each other where that is a short way, and otherwise
// squeeze past.
void CPlayerCharacter::AvoidMate(int soldier, int mate, const CellPoint& cell)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const SoldierRecord& other = m_Soldiers[mate];
    // A known cell without waiting is the mark that PassCell leaves. He has settled on squeezing
    // past here, and deciding again could make him wait once more.
    const bool isPassing = !record.WaitingForCell && record.WaitCellX == cell.x && record.WaitCellY == cell.y;
    if (isPassing || !other.IsInPlay() || IsDouble(other.SoldierKind))
        return;

    const bool walks = other.IsWalking() && !other.WaitingForCell;
    if (walks && !CMonster::HeadingsDiverge(record.hSprite, other.hSprite))
        return StopWaiting(record); // in a column everybody keeps pace

    const bool isAboutToWalk = other.PendingOrder != -1 || other.route.State == ROUTE_READY;
    // A mate who is himself waiting is not waited for, or two of them could stand before each
    // other for good.
    if (walks || (isAboutToWalk && !other.AnimFires && !other.WaitingForCell && !other.StairWait))
        return WaitFor(soldier, cell);

    constexpr int SHORT_WAY = 14;
    constexpr int DETOUR = 4;
    // The new way may be 4 cells longer than what is left, and 14 are allowed in any case: 6 left
    // gives a limit of 14, 20 left one of 24.
    if (RerouteToDestination(soldier, std::max(SHORT_WAY, WayLeft(record) + DETOUR)))
        StopWaiting(record);
    else
        PassCell(record, cell);
}

// Settles first what the soldier does, then whether the creature has to stop for him. The search
// for a way round is made in every case, as both halves use its result.
void CPlayerCharacter::AvoidCreature(int soldier, int creature, const CellPoint& cell)
{
    SoldierRecord& record = m_Soldiers[soldier];
    MonsterRecord& other = g_lpMonster->m_Records[creature];
    const bool isFriend = other.IsFriend();
    const bool hasWay = RerouteAroundSquad(soldier, record.route.Goal());
    if (other.MovingAnimation || hasWay || isFriend)
        StopWaiting(record);
    else if (record.Selected)
        WaitFor(soldier, cell); // the player decides whether it is worth a fight
    else
    {
        StopMove(soldier);
        StopWaiting(record);
        record.ActionLock = 0;
        CancelPendingOrder(soldier);
        ClearTarget(soldier);
    }

    // Stairs are no way round whoever stands at their end: he goes first.
    const bool leadsOver =
        hasWay && record.route.WaypointX[0] == cell.x && record.route.WaypointY[0] == cell.y;
    const bool diverge = CMonster::HeadingsDiverge(record.hSprite, other.hSprite);
    // The creature is stopped only if it moves and the new way does not begin with the blocked
    // cell. Where the headings diverge it must be a friend and the soldier must have a way; where
    // they do not, one of the two is enough.
    if (!other.MovingAnimation || leadsOver || (diverge ? !isFriend || !hasWay : !isFriend && !hasWay))
        return;
    other.WaitingForCell = 1;
    other.BlockedCellX = cell.x;
    other.BlockedCellY = cell.y;
    g_lpMonster->SetNextActions(creature);
    g_lpMonster->StandMonster(creature);
}

// --- At rest.

// Of two who rest on one cell, the one who comes later in the squad gives way.
bool CPlayerCharacter::CanRest(int soldier, const CellPoint& cell) const
{
    // With slots 2 and 5 at rest on one cell, 5 gets false and 2 is not disturbed by 5, so they do
    // not both leave. Whoever is just moving through, mate or creature, does not count.
    const int blocker = IsCellOccupied(cell.x, cell.y, cell.z, soldier);
    const int mate = FindBySprite(blocker);
    if (mate != -1 && mate < soldier && !m_Soldiers[mate].AnimMoves)
        return false;
    const int creature = g_lpMonster->FindRecord(blocker);
    return (creature == -1 || g_lpMonster->m_Records[creature].MovingAnimation) && CanStandAt(cell);
}

// Tries four directions, ahead first, and queues a single step in the first that leads to room
// within LONGEST_WAY. It gives no order and looks for no route.
void CPlayerCharacter::StepAside(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const CellPoint own = Cell(soldier);
    if (!record.Present || record.CarrierCreature != -1 || IsBelowCeiling(own) || CanRest(soldier, own))
        return;

    struct Way
    {
        int heading; // beside the soldier's own
        int animation;
        int length; // of one step
    };
    constexpr std::array<Way, 4> WAYS = {{{0, ANIMATION_STEP_AHEAD, 14}, {180, ANIMATION_STEP_BACK, 15},
        {90, ANIMATION_STEP_RIGHT, 28}, {270, ANIMATION_STEP_LEFT, 28}}};
    constexpr int LONGEST_WAY = 128;
    const float heading = g_lpSprite->Slot(record.hSprite).heading;
    // Wherever the last step ends there has to be room.
    const auto leadsOut = [&](const Way& way)
    {
        int free = 0; // so far in one piece
        for (int distance = 0; distance <= LONGEST_WAY; distance += 2)
        {
            float x = 0;
            float y = 0;
            PolarOffset(m_fPosX[soldier], m_fPosY[soldier],
                NormaliseHeading(heading + static_cast<float>(way.heading)), static_cast<float>(distance), x,
                y);
            const CellPoint cell{CellOf(x), CellOf(y), own.z};
            if (cell == own)
                continue;
            if (!CanStandAt(cell) || !IsCellOnPlayfield(cell.x, cell.y, cell.z) ||
                g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z) == CELL_CLOSED || !MayComeUnasked(cell))
                return false; // not through walls or shut doors, nor below machines
            // Samples lie 2 apart, and the free stretch has to grow longer than one step, so that
            // one of the steps must end in it. A length of 14 takes 8 free samples in a row, 28
            // takes 15. Somebody in the way starts the count again, while a wall above ends the
            // direction.
            free = IsCellClearOfSprites(cell, soldier) ? free + 2 : 0;
            if (free > way.length)
                return true;
        }
        return false;
    };
    const auto way = std::ranges::find_if(WAYS, leadsOut);
    if (way == WAYS.end())
        return;
    // The steps are made upright, so a crouching soldier has to rise first and a prone one in two
    // stages.
    if (record.Stance == STANCE_STAND)
        SetActions(soldier, Animations(way->animation));
    else if (record.Stance == STANCE_CROUCH)
        SetActions(soldier, Animations(ANIMATION_RISE, way->animation));
    else
        SetActions(soldier, Animations(ANIMATION_RISE_TO_CROUCH, ANIMATION_RISE, way->animation));
    record.EndStance = STANCE_STAND;
}

// Only who is sent down a hole goes down: all others have come to rest there, or it has opened below them.
void CPlayerCharacter::StepOffHole(int soldier)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const CellPoint own = Cell(soldier);
    if (!IsOnHole(own) || record.CurrentAction != ACTION_IDLE || record.PendingOrder != -1 ||
        record.DeferredOrder.IsGiven() || record.HasFireOrder() || record.TargetMonster != -1)
        return;
    // A group of one: the mask holds this soldier's bit alone, 8 for slot 3. An x of -1 means that
    // no place was found, and he stays where he is.
    const CellPoint beside = PlaceGroupMove(1U << soldier, own).front().cell;
    if (beside.x != -1)
        GiveOrder(soldier, ACTION_MOVE, beside);
}
