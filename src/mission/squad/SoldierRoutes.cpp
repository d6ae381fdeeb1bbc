// How soldiers find their way and follow it. Their animations carry them on; here they only steer.

#include "map/RouteFinder.h"
#include "map/RoutePath.h"
#include "mission/level/DoorTable.h"
#include "mission/location/Location.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/TurnView.h"
#include "mission/units/ClosedPlaces.h"
#include "mission/units/Placement.h"
#include "mission/units/UnaskedPlaces.h"
#include "render/Sprite.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

namespace
{

float CentreOf(int cell)
{
    return static_cast<float>(CellCentre(cell));
}

// The shown end of a raised pistol looks better than a pause.
int ArrivingAnimation(int heldWeaponClass)
{
    // EndMove plays this as the last picture of a walk. Holds other than the pistol one, empty
    // hands too if they have another hold, get the standing pause.
    return GetAnimationHold(heldWeaponClass) == HOLD_PISTOL ? ANIMATION_RAISE_GUN : ANIMATION_PAUSE_STANDING;
}

// A door on the move is still told apart elsewhere: callers that care ask g_lpDoors->IsOpening for
// it.
bool IsShut(const MapGrid& grid, const CellPoint& cell)
{
    return grid.GetCellType(cell.x, cell.y, cell.z) == CELL_CLOSED;
}

// Gives the first shut cell in the order of CellsOnWay, or nullopt when the way is free of them.
// Later shut cells on the same way go unreported.
std::optional<CellPoint> FindDoorOn(const MapGrid& grid, const CellPoint& from, const Route& route)
{
    const std::vector<CellPoint> cells = CellsOnWay(from, route);
    const auto door = std::ranges::find_if(cells, [&](const CellPoint& cell) { return IsShut(grid, cell); });
    return door == cells.end() ? std::nullopt : std::optional{*door};
}

// Counts steps as a soldier makes them, where a diagonal step costs as much as a straight one, so
// each leg adds the larger of its two differences. From (3,3) over (7,5) to (7,9) that is 4 + 4 =
// 8. Levels add nothing, and a route without waypoints gives 0.
int CountCells(CellPoint from, const Route& route)
{
    int cells = 0;
    for (int node = 0; node < ROUTE_WAYPOINTS && route.WaypointX[node] != -1; node++)
    {
        const CellPoint to = route.Waypoint(node);
        cells += std::max(std::abs(to.x - from.x), std::abs(to.y - from.y));
        from = to;
    }
    return cells;
}

// By a plate right before it. All others wait for a switch somewhere else.
bool OpensToWhoeverComes(const MapGrid& grid, const CellPoint& door)
{
    // Plates are part of the floor, hence the level below the door. A door at (10,10,2) is looked
    // at from x 8 to 12 and y 8 to 12 on level 1.
    constexpr int NEAR = 2;
    for (int x = door.x - NEAR; x <= door.x + NEAR; x++)
        for (int y = door.y - NEAR; y <= door.y + NEAR; y++)
            if (const int floor = grid.GetCellType(x, y, door.z - 1);
                floor == CELL_SWITCH_UP || floor == CELL_SWITCH_DOWN)
                return true;
    return false;
}

} // namespace

// The order of the tests decides between conflicting states: a victim jogs even when panicking,
// and a wounded soldier who was told to walk walks. Running is left for the unhurt with no slower
// pace set.
PlayerAnimation CPlayerCharacter::StartPace(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    if (record.Victim)
        return ANIMATION_JOG;
    if (record.Panicking || record.MoveSpeed == PACE_WALK)
        return ANIMATION_WALK;
    return record.MoveSpeed == PACE_JOG || record.Wounded ? ANIMATION_JOG : ANIMATION_RUN;
}

CellPoint CPlayerCharacter::FindFoothold(int soldier) const
{
    // The leading :: picks the free function. Without it the name would mean this very method.
    return ::FindFoothold(*g_lpLocation->m_pRouteFinder, g_lpZoneMap->grid, Position(soldier), Cell(soldier));
}

// Only plans: the soldier's record stays as it is until the caller hands the result to TakeRoute.
// On false the content of route must not be used. The limit mostCells bounds the search, and -1
// stands for the whole map.
bool CPlayerCharacter::PlanRoute(
    int soldier, const CellPoint& goal, bool aroundUnits, Route& route, int mostCells) const
{
    constexpr int WHOLE_MAP = 8 * LEVEL_CELLS; // with streets, houses and roofs on all levels
    const SoldierRecord& record = m_Soldiers[soldier];
    const RouteRequest request{.start = FindFoothold(soldier),
        .goal = goal,
        .checkOccupants = aroundUnits,
        .moverSlot = record.hSprite,
        .maximumQueue = mostCells == -1 ? WHOLE_MAP : mostCells};
    // Used twice with the same request, so the second way is held to the same conditions as the
    // first. When units are to be avoided, a way found can still be refused as a dangerous detour,
    // measured against the route he follows now.
    const auto find = [&](Route& way)
    {
        return FindSoldiersRoute(request, way) &&
               !(aroundUnits && IsDangerousDetour(request.start, way, record.route, record.WaypointIndex));
    };
    if (!find(route))
        return false;

    // The way may only graze a shut gate, or lead along in it, where nobody gets on: a step aside leads past.
    const MapGrid& grid = g_lpZoneMap->grid;
    const CellPoint from = request.start;
    // Only the shut cells on the first way are closed for the second search. They have to be
    // closed before find runs again, or it would come up with the same way.
    ClosedPlaces gate(g_lpZoneMap->grid); // as much of it as is in the way
    for (const CellPoint& cell : CellsOnWay(from, route))
        if (IsShut(grid, cell))
            gate.Close(cell);
    if (gate.Count() == 0)
        return true;
    // Whoever goes from one end to the other has to step back, too.
    const int longest = CountCells(from, route) + (gate.Count() > 1 ? 2 : 1);
    if (Route past; find(past) && !FindDoorOn(grid, from, past) && CountCells(from, past) <= longest)
        route = past;
    // A gate on the way is no failure. Callers who don't want to end before one ask EndsAtGate
    // themselves.
    return true;
}

// Makes a planned route the current one. All progress of the old route has to go with it, since
// the index and the last distance would otherwise be applied to the wrong waypoints.
void CPlayerCharacter::TakeRoute(int soldier, const Route& route)
{
    SoldierRecord& record = m_Soldiers[soldier];
    record.route = route;
    record.WaypointIndex = 0;
    // -1 means not measured yet, so that GoToWaypoint doesn't compare the first distance with one
    // from the old way.
    record.LastWaypointDistance = -1;
    // While he walks, the reset cell holds the goal, and EaseIntoDestination measures to it.
    // ResetRoute puts it back to where he stands.
    record.ResetCellX = route.GoalX;
    record.ResetCellY = route.GoalY;
    record.ResetCellLevel = route.GoalZ;
    record.StairWait = 0;
    FindStairLink(soldier);
    // Has to come after the route and the index are set, because it reads both.
    FaceWaypoint(soldier);
}

// True means that he is on his way with this action, on a new route or on the one he had. False
// means that he does not set out: either he rests in the cell already, which changes nothing, or
// no way was found, and then GiveUpMove has cleaned up.
bool CPlayerCharacter::RequestRoute(
    int soldier, SoldierAction action, const CellPoint& cell, bool checkStairs)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // Who only crosses the cell has to come to rest in it.
    if (record.route.State != ROUTE_READY && Cell(soldier) == cell)
        return false;
    if (record.Selected)
        record.DropGoal();
    // Whoever has stopped for a burst may have dodged: from there his old way could lead over nothing.
    if (record.OrderUnderWay().IsGiven() && record.route.Goal() == cell)
    {
        // The goal is the same, so route and waypoint are kept and just the purpose of the walk
        // changes.
        record.CurrentAction = action;
        return true;
    }

    const bool aroundUnits = record.PendingOrderArg != 0;
    // Goes before planning, so that no remains of the old route are left if the plan fails. It
    // also means that the detour test in PlanRoute has no old way to compare with here, unlike in
    // the two Reroute methods, which plan while the old route still stands.
    ResetRoute(soldier);
    SetActions(soldier, NO_ACTIONS);
    Route route;
    // A cache is searched from beside it.
    if ((action != ACTION_GO_SEARCH &&
            g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z - 1) == CELL_CACHE) ||
        !PlanRoute(soldier, cell, aroundUnits, route))
    {
        GiveUpMove(soldier);
        if (action == ACTION_APPROACH_TARGET)
            TireOfTarget(soldier);
        return false;
    }

    // Whoever handles things may go on to choose what else to carry where.
    const bool handlesThings =
        action == ACTION_GO_TAKE || action == ACTION_GO_COLLECT || action == ACTION_GO_GIVE;
    if (TurnView* const view = g_lpLocation->m_lpView; view && !handlesThings)
        view->CloseUnitPanels(soldier);
    // Kept because the next line overwrites it, and the mates below are released only if he was
    // ready himself.
    const int before = record.CurrentAction;
    record.CurrentAction = action;
    TakeRoute(soldier, route);
    if (before == ACTION_READY)
        for (int mate = 0; mate < std::ssize(Soldiers()); mate++)
            if (mate != soldier && m_Soldiers[mate].Present && m_Soldiers[mate].CurrentAction == ACTION_READY)
            {
                // One leaving ends the readiness of the others: each present mate who is still
                // ready becomes idle and loses his route.
                m_Soldiers[mate].CurrentAction = ACTION_IDLE;
                ResetRoute(mate);
            }

    const int animation = CurrentAnimation(soldier);
    // The gun is still on its way down, so this movement isn't cut off by a new pace. The stair
    // check is left out as well.
    if (animation == ANIMATION_LOWER_GUN_RUNNING)
        return true;
    // Whoever walks, runs or jogs already keeps his animation and merely steers to the new route.
    // Restarting it would show as a jerk.
    const bool isUnderWay =
        animation == ANIMATION_WALK || animation == ANIMATION_RUN || animation == ANIMATION_JOG;
    if (!isUnderWay && action != ACTION_CRAWL)
        StartAnimation(soldier, StartPace(soldier));
    if (checkStairs)
        CheckStairTraffic(soldier);
    return true;
}

// There is no way to where it was sent.
void CPlayerCharacter::GiveUpMove(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    CancelPendingOrder(soldier);
    ClearTarget(soldier);
    // Order and target are dropped in every case, but the state before decides about the rest: on
    // a lift or ready he stays so, an idle one keeps his animation, and anybody else is unlocked
    // and put to rest in his stance.
    const int before = record.CurrentAction;
    if (before == ACTION_ON_LIFT || before == ACTION_READY)
        return;
    record.CurrentAction = ACTION_IDLE;
    if (before == ACTION_IDLE)
        return;
    record.ActionLock = 0;
    StartAnimation(soldier, RestingAnimation(record.Stance));
}

// Forgets the way and takes the cell he is in now as his place. Goal and waypoints are gone
// afterwards, so whoever still needs them has to read them first.
void CPlayerCharacter::ResetRoute(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    g_lpSprite->SetVisible(record.DestinationMarker, 0);
    // Without a first waypoint there is no route to forget, and tile and reset cell keep their
    // values. The marker has been hidden by then, as it may outlast a route.
    if (record.route.WaypointX[0] == -1)
        return;
    record.route = {};
    record.WaypointIndex = 0;
    record.TileX = record.ResetCellX = CellOf(m_fPosX[soldier]);
    record.TileY = record.ResetCellY = CellOf(m_fPosY[soldier]);
    record.TileLevel = record.ResetCellLevel = RoundedLevel(m_fPosZ[soldier]);
}

// --- Past mates who stand still.

// Behind a gate that stays shut nobody gets past anybody: it is better to wait.
static bool EndsAtGate(const CellPoint& from, const Route& route)
{
    // Judged by the first shut cell on the way. One with a plate close by doesn't count as an end,
    // since walking up to it opens it.
    const MapGrid& grid = g_lpZoneMap->grid;
    const std::optional<CellPoint> door = FindDoorOn(grid, from, route);
    return door && !OpensToWhoeverComes(grid, *door);
}

// For a cell given by the caller, while RerouteToDestination keeps the goal he has. On false the
// old route is still in force and he can go on waiting. A mate resting on the cell itself rules it
// out before any search, because no way round him would help.
bool CPlayerCharacter::RerouteAroundSquad(int soldier, const CellPoint& cell)
{
    Route route;
    if (IsMateResting(cell, soldier) || !PlanRoute(soldier, cell, true, route) ||
        EndsAtGate(FindFoothold(soldier), route))
        return false;
    TakeRoute(soldier, route);
    return true;
}

bool CPlayerCharacter::RerouteToDestination(int soldier, int longest)
{
    // 841 cells, as many as lie in a flat square reaching 14 cells to each side of its middle.
    // This keeps the search for a way past a mate small.
    constexpr int MOST_CELLS = 29 * 29;
    const CellPoint goal = m_Soldiers[soldier].route.Goal();
    Route route;
    // The tests go from cheap to dear: no goal, a goal taken by a resting mate, then the search,
    // then the length the caller allows. Only a route that passes them all replaces the old one.
    if (goal.x == -1 || IsMateResting(goal, soldier) || !PlanRoute(soldier, goal, true, route, MOST_CELLS) ||
        route.Length > longest || EndsAtGate(FindFoothold(soldier), route))
        return false;
    TakeRoute(soldier, route);
    return true;
}

bool CPlayerCharacter::IsMateResting(const CellPoint& cell, int soldier) const
{
    const int mate = FindSoldierAtTile(cell);
    // A mate whose animation moves him doesn't count as resting, nor does the soldier himself.
    return mate != -1 && mate != soldier && !m_Soldiers[mate].AnimMoves;
}

// --- Step by step.

void CPlayerCharacter::FaceWaypoint(int soldier)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const WorldPoint to = FloorCentre(record.route.Waypoint(record.WaypointIndex));
    // On the very spot there is no direction to turn to, so he keeps the heading he has.
    if (RoundedDistance2D(Position(soldier), to) > 0)
        g_lpSprite->SetAngles(record.hSprite, AngleBetweenPoints(Position(soldier), to), 0);
}

void CPlayerCharacter::EndMove(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // Route and queued animations go first. Otherwise the next step of the walk would follow on
    // the arriving animation.
    ResetRoute(soldier);
    SetActions(soldier, NO_ACTIONS);
    SetAnimation(soldier, ArrivingAnimation(record.HeldWeaponClass));
    record.CurrentAction = ACTION_IDLE;
}

// Runners slow down before they arrive.
void CPlayerCharacter::EaseIntoDestination(int soldier)
{
    constexpr int NEAR = 50;
    const SoldierRecord& record = m_Soldiers[soldier];
    const int dx = static_cast<int>(m_fPosX[soldier] - CentreOf(record.ResetCellX));
    const int dy = static_cast<int>(m_fPosY[soldier] - CentreOf(record.ResetCellY));
    // Squares are compared, which saves the root: 30 and 39 units off give 2421, below 2500, and
    // he slows down, while 30 and 40 give exactly 2500 and he runs on. He also has to be on the
    // level of the goal, running, and have an order pending.
    if (dx * dx + dy * dy >= NEAR * NEAR || record.ResetCellLevel != m_nTileLevel[soldier] ||
        CurrentAnimation(soldier) != ANIMATION_RUN || record.PendingOrder == 0)
        return;
    StartAnimation(soldier, ANIMATION_SLOW_DOWN);
    SetActions(soldier, Animations(ANIMATION_WALK));
}

// Half a cell before its feet.
CellPoint CPlayerCharacter::CellAhead(int soldier) const
{
    // Goes by where the sprite looks and not by the next waypoint, so it tells what he would
    // really step into.
    float x = 0;
    float y = 0;
    PolarOffset(m_fPosX[soldier], m_fPosY[soldier], g_lpSprite->Slot(m_Soldiers[soldier].hSprite).heading,
        CELL_SIZE / 2.0F, x, y);
    return {CellOf(x), CellOf(y), m_nTileLevel[soldier]};
}

bool CPlayerCharacter::IsWaitingAtDoor(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    // The cell he waits for has to be an opening door. Waiting for a mate to clear a cell gives
    // false.
    return record.WaitingForCell &&
           g_lpDoors->IsOpening({record.WaitCellX, record.WaitCellY, m_nTileLevel[soldier]});
}

bool CPlayerCharacter::NearsMiddle(int soldier, const CellPoint& cell) const
{
    float x = 0;
    float y = 0;
    PolarOffset(
        m_fPosX[soldier], m_fPosY[soldier], g_lpSprite->Slot(m_Soldiers[soldier].hSprite).heading, 1, x, y);
    // The product of a step of length 1 along his heading with the line to the middle. It is
    // positive when the two are less than 90 degrees apart: 10 units short of the middle and
    // facing it gives 10, facing away gives -10, and right on it gives 0, which is false.
    return (x - m_fPosX[soldier]) * (CentreOf(cell.x) - m_fPosX[soldier]) +
               (y - m_fPosY[soldier]) * (CentreOf(cell.y) - m_fPosY[soldier]) >
           0;
}

bool CPlayerCharacter::IsStoppedByGround(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    // Locked actions and stairs lead over cells that would fail the tests below, so they are
    // exempt.
    if (record.ActionLock || record.StairPhase != 0)
        return false;
    const MapGrid& grid = g_lpZoneMap->grid;
    const CellPoint cell = Cell(soldier);

    const CellPoint ahead = CellAhead(soldier);
    const auto isForbidden = [&](int level)
    { return grid.GetCellType(ahead.x, ahead.y, level) == CELL_CLOSED; };
    const int own = grid.GetCellType(cell.x, cell.y, cell.z);
    // If the next waypoint is the cell he is in, he will turn there, and what lies ahead of him
    // now doesn't matter.
    const bool turnsHere = record.route.Waypoint(record.WaypointIndex) == cell;
    if (own == CELL_EMPTY && !turnsHere && (isForbidden(cell.z - 1) || isForbidden(cell.z)))
        return true;
    // His last step may have led against a shut door. From there it only goes back.
    if (own == CELL_CLOSED && NearsMiddle(soldier, cell))
        return true;

    // Over nothing, and not just round a corner.
    const int action = record.CurrentAction;
    const bool minds = action == ACTION_MOVE || action == ACTION_MOVE_TO_FIRE || action == ACTION_MOVE_AUTO ||
                       action == ACTION_APPROACH_TARGET;
    // He counts as over nothing when the level below is empty and the search for a foothold comes
    // back with his own cell. If it names another cell, he is only cutting a corner and may go on.
    return minds && grid.GetCellType(cell.x, cell.y, cell.z - 1) == CELL_EMPTY &&
           FindFoothold(soldier) == cell;
}

// One step of the walk. True means that it is over, was broken off or was held up at a stair;
// false that he walks on or waits for a door. The order matters: stairs and ground are checked
// before GoToWaypoint may steer him any further.
bool CPlayerCharacter::FollowRoute(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const Route& route = record.route;
    // The index is checked before it is used on the waypoints, so the last test can't read outside
    // of them.
    if (route.GoalX == -1 || record.WaypointIndex < 0 || record.WaypointIndex >= ROUTE_WAYPOINTS ||
        route.WaypointX[record.WaypointIndex] == -1)
    {
        // On a stair the animation there carries on, and only the route is dropped.
        if (record.StairPhase == 0)
        {
            const int pause = PausingAnimation(record.Stance);
            SetAnimation(soldier, pause);
            SetActions(soldier, Animations(pause));
            record.CurrentAction = ACTION_IDLE;
        }
        ResetRoute(soldier);
        return true;
    }
    g_lpDirect3D->SetGunMode(g_lpSprite->Slot(record.hSprite).instance, GUN_AIMED);
    if (record.CurrentAction == ACTION_MOVE || record.CurrentAction == ACTION_WALK_OFF)
        ShowDestinationMarker(soldier, route.Goal());

    EaseIntoDestination(soldier);
    if (!CheckStairEntry(soldier))
        return true;
    if (IsStoppedByGround(soldier))
    {
        const CellPoint ahead = CellAhead(soldier);
        // An opening door is worth waiting for: the route is kept, and he goes on once the way is
        // clear.
        if (g_lpDoors->IsOpening(ahead))
        {
            WaitFor(soldier, ahead);
            return false;
        }
        // The action has to be looked at before EndMove, which sets it to idle.
        if (record.CurrentAction == ACTION_APPROACH_TARGET)
            TireOfTarget(soldier);
        else if (record.CurrentAction == ACTION_MOVE_TO_FIRE)
            ClearTarget(soldier); // or he would try again and again
        EndMove(soldier);
        return true;
    }
    // Whoever has waited doesn't breathe out first.
    if (CurrentAnimation(soldier) == ANIMATION_PAUSE_STANDING && !record.WaitingForCell && !record.StairWait)
    {
        // A pause that is still queued would follow on the new pace, so the queue is emptied
        // first.
        SetActions(soldier, NO_ACTIONS);
        StartAnimation(soldier, ContinuingPace(soldier));
    }
    return GoToWaypoint(soldier);
}

// Returns true only when the last waypoint is reached and the move has ended.
bool CPlayerCharacter::GoToWaypoint(int soldier)
{
    constexpr int NEAR = 10;
    SoldierRecord& record = m_Soldiers[soldier];
    const Route& route = record.route;
    int distance = RoundedDistance2D(Position(soldier), FloorCentre(route.Waypoint(record.WaypointIndex)));
    const bool isLast =
        record.WaypointIndex + 1 == ROUTE_WAYPOINTS || route.WaypointX[record.WaypointIndex + 1] == -1;
    const bool arrives = isLast && record.CurrentAction == ACTION_MOVE;
    // Whoever is to crouch at the end of a plain move stops as soon as he is within 10 units,
    // unless there is a wall before him. A distance of 0 counts as reached below. With a wall he
    // walks on to the middle, to turn his back to it there.
    if (arrives && distance < NEAR && record.EndStance == STANCE_CROUCH && !FaceAwayFromCover(soldier, false))
        distance = 0;

    // A waypoint is reached when the soldier begins to get away from it: it seldom hits the very middle.
    if (distance != 0 && (record.LastWaypointDistance == -1 || distance <= record.LastWaypointDistance))
    {
        // Within 10 units the heading stays. If he kept turning to the waypoint after passing it,
        // he would circle around it instead of getting away from it.
        if (distance > NEAR && record.StairPhase == 0)
            FaceWaypoint(soldier);
        record.LastWaypointDistance = distance;
        return false;
    }
    record.LastWaypointDistance = -1;
    if (!isLast)
    {
        record.WaypointIndex++;
        FaceWaypoint(soldier);
        EaseIntoDestination(soldier);
        return false;
    }
    // Has to come before EndMove, which clears the goal that the wall is looked for at.
    if (arrives)
        FaceAwayFromCover(soldier, true);
    EndMove(soldier);
    return true;
}

// Soldiers rest with their backs to the wall at the end of their way. False when there is none before them.
bool CPlayerCharacter::FaceAwayFromCover(int soldier, bool turns)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    // A wall has to be four levels high to cover a standing soldier, three for other stances. With
    // three filled levels and an empty one above, he gets cover crouching but not standing.
    const int wallHeight = record.EndStance == STANCE_STAND ? 4 : 3;
    const CellPoint cell = record.route.Goal();
    const auto isWall = [&](int dx, int dy)
    {
        int height = 0;
        // Starts at the level he stands in and ends at the top of the map, so fewer than four
        // levels may be looked at there.
        for (int level = cell.z; level < std::min(cell.z + 4, MAP_LEVELS); level++)
        {
            const int type = g_lpZoneMap->grid.GetCellType(cell.x + dx, cell.y + dy, level);
            height += type != CELL_EMPTY && type != CELL_OPEN;
        }
        return height >= wallHeight;
    };

    // One or two sides lie before it.
    const float heading = g_lpSprite->Slot(record.hSprite).heading;
    // Heading 0 looks towards smaller y, 90 towards larger x. The ranges overlap by 10 degrees
    // around each diagonal: 45 gives both sides, 20 only the one in y.
    const int sideY = heading < 50 || heading >= 310 ? -1 : heading >= 130 && heading < 230 ? 1 : 0;
    const int sideX = heading >= 40 && heading < 140 ? 1 : heading >= 220 && heading < 320 ? -1 : 0;
    const bool wallX = sideX != 0 && isWall(sideX, 0);
    const bool wallY = sideY != 0 && isWall(0, sideY);
    if (!wallX && !wallY)
        return false;
    if (turns)
        g_lpSprite->SetAngles(record.hSprite, HeadingOf(-sideX, wallX && wallY ? 0 : -sideY), 0);
    return true;
}

// --- Places beside others.

// Downwards from the neighbour of a standing place. The levels between, or -1.
static int FindFloorBelow(const CPlayerCharacter& squad, CellPoint& cell, int soldier)
{
    // Up to five levels down, so a neighbour six levels lower is out of reach. The cell is changed
    // only on success.
    constexpr int DEEPEST = 5;
    constexpr int ROUGH_FLOOR = 3;
    const MapGrid& grid = g_lpZoneMap->grid;
    // The neighbour has to be empty at the height of the place itself, or there is no way across.
    // The search goes down and not up.
    if (!MapGrid::IsColumn(cell.x, cell.y) || cell.y == 0 ||
        grid.GetCellType(cell.x, cell.y, cell.z) != CELL_EMPTY)
        return -1;
    for (int depth = 0; depth <= DEEPEST && cell.z - depth >= 1; depth++)
    {
        const int level = cell.z - depth;
        const int body = grid.GetCellType(cell.x, cell.y, level);
        const MapCell& floor = grid.At(cell.x, cell.y, level - 1);
        // Room for the body, ground to stand on and nobody there. With soldier -1 the last test is
        // left out, which tells a taken place from no place at all.
        if ((body == CELL_EMPTY || body == CELL_OPEN) &&
            (floor.type == CELL_SOLID || floor.type == ROUGH_FLOOR) && floor.passage != 0 && floor.walkable &&
            (soldier == -1 || squad.IsCellOccupied(cell.x, cell.y, level, soldier) == -1))
        {
            // With the place on level 5 and ground on level 2, he stands on level 3 and the depth
            // is 2.
            cell.z = level;
            return depth;
        }
    }
    return -1;
}

// Moves the cell to the neighbour it finds and returns how many levels lower that one is. On -1
// the cell is emptied, so callers who still need the place keep a copy.
int CPlayerCharacter::FindFreeNeighbourCell(CellPoint& cell, int soldier) const
{
    constexpr std::array<StepOffset, 4> SIDES = {{{0, -1}, {1, 0}, {0, 1}, {-1, 0}}};
    // The side that faces the soldier first, by the way that it looks to the cell.
    constexpr std::array<std::array<int, 4>, 4> ORDERS = {
        {{2, 1, 3, 0}, {3, 2, 0, 1}, {0, 1, 3, 2}, {1, 2, 0, 3}}};
    std::array<int, 4> order = {2, 1, 0, 3};
    if (soldier != -1)
    {
        const float heading = AngleBetweenPoints(Position(soldier), FloorCentre(cell));
        // Quarter turns, rounded: 90 gives 135 / 90 = 1, whose order begins with the side at
        // smaller x, where he comes from, and ends with the far side. 350 gives 395 / 90 = 4,
        // which wraps around to 0.
        order = ORDERS[static_cast<int>((heading + 45) / 90) % 4];
    }
    // All four sides are tried for a place he may go to unasked before one that he may not is
    // taken. Even then deadly doors are left out.
    for (const bool isSafe : {true, false}) // he was sent to what is there
        for (const int side : order)
        {
            CellPoint beside{cell.x + SIDES[side].dx, cell.y + SIDES[side].dy, cell.z};
            if (isSafe ? !MayComeUnasked(beside) : g_lpDoors->IsDeadly(beside))
                continue;
            if (const int depth = FindFloorBelow(*this, beside, soldier); depth != -1)
            {
                cell = beside;
                return depth;
            }
        }
    cell = {};
    return -1;
}

// --- The marker lies where a soldier of this machine is going.

void CPlayerCharacter::ShowDestinationMarker(int soldier, const CellPoint& cell)
{
    // Pushes the marker behind everything else in the order of drawing, so that it doesn't cover
    // those who stand on it.
    constexpr float BELOW_ALL = -1e10F;
    SoldierRecord& record = m_Soldiers[soldier];
    // For soldiers led from elsewhere nothing is shown or made.
    if (!IsLedFromHere(record))
        return;
    if (Cell(soldier) == cell)
    {
        g_lpSprite->SetVisible(record.DestinationMarker, 0);
        return;
    }
    // Made at the first walk and used again for later ones; in between it is just hidden.
    if (record.DestinationMarker == -1 && m_MarkerFrame)
    {
        record.DestinationMarker = g_lpSprite->CreateSpriteEx({.pool = POOL_LOCAL}, m_MarkerFrames, {});
        SpriteSlot& made = g_lpSprite->Slot(record.DestinationMarker);
        // Half the picture to the left and up, so that its middle lies on the point.
        made.worldOffsetX = -m_MarkerFrame->Width() / 2;
        made.worldOffsetY = -m_MarkerFrame->Height() / 2;
        made.depthBias = BELOW_ALL;
    }
    SpriteSlot& marker = g_lpSprite->Slot(record.DestinationMarker);
    // Soldiers stand in the cell above the floor, and the marker belongs on the floor.
    const CellPoint floor{cell.x, cell.y, cell.z - 1};
    const WorldPoint at = FloorCentre(floor);
    marker.x = at.x;
    marker.y = at.y;
    marker.z = at.z;
    marker.cell = marker.occlusionCell = floor;
    g_lpSprite->SetCoordinateSystem(record.DestinationMarker, WORLD_COORDINATES);
    g_lpSprite->SetVisible(record.DestinationMarker, 1);
}
