// How creatures walk, wait and stand still.

#include "map/RouteFinder.h"
#include "mission/level/Level.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/units/Placement.h"
#include "mission/units/UnaskedPlaces.h"
#include "mission/units/UnitGeometry.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>

// Finds ways for creatures, walks them from waypoint to waypoint and decides what to do when
// something stands before them. A new route or a detour uses up one of the few searches of a turn;
// once taken, it becomes the creature's route and its next stairs are planned. Following compares
// the distance to the current waypoint from turn to turn, while a probe ahead makes the creature
// wait, go round or give up. Ordinary halts depend on there being room to stand, so one that is
// asked for between two cells does nothing and has to be asked for again.
bool CMonster::HeadingsDiverge(int sprite, int other)
{
    // A difference of exactly 90 degrees already counts as diverging; 89 does not.
    constexpr float RIGHT_ANGLE = 90;
    return HeadingDifference(g_lpSprite->Slot(sprite).heading, g_lpSprite->Slot(other).heading) >=
           RIGHT_ANGLE;
}

// Returns the sprite of the first other occupant in that column at the right height, or -1 if
// there is none. The creature's own sprite is skipped, since it is listed in the cells where it
// stands.
int CMonster::FindCellOccupant(const CellPoint& cell, int record) const
{
    const MonsterRecord& creature = m_Records[record];
    const float height = g_lpSprite->GetPosition(creature.hSprite).z;
    const OccupancyCell& column = g_lpZoneMap->occupancy.At(cell.x, cell.y);
    for (int i = 0; i < column.count; i++)
    {
        const int sprite = column.occupants[i].slot;
        const float z = g_lpSprite->GetPosition(sprite).z;
        // On stairs a creature is between two levels, so the rounded level says little: whoever is
        // within one level's height of it counts, and cell.z is not looked at.
        if (sprite != creature.hSprite &&
            (creature.RouteLocked ? std::abs(z - height) <= LEVEL_HEIGHT : RoundedLevel(z) == cell.z))
            return sprite;
    }
    return -1;
}

// Tells whether the creature could stop where it is now. One that stands or waits already has its
// place and passes unchecked; the others need free cells for the whole body, open floor below that
// is no stair, and nobody else in these cells.
bool CMonster::HasStandingRoom(int record) const
{
    constexpr TypeSet ROOM{CELL_EMPTY, CELL_OPEN, CELL_LADDER_EXIT};
    const MonsterRecord& creature = m_Records[record];
    if (!creature.MovingAnimation || creature.WaitingForCell)
        return true;
    if (IsOnStairsOrLadder(record))
        return false;

    const MapGrid& grid = g_lpZoneMap->grid;
    const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
    const bool isRaised = BodyOf(creature).isAboveThings;
    // The body fills the levels from Level up to, but not including, top: at level 1 with a height
    // of 2 these are 1 and 2. The limit keeps tall bodies from being checked above the map.
    const int top = std::min(creature.Level + creature.FootprintHeight, MAP_LEVELS);
    for (int y = CellOf(at.y); y < CellOf(at.y) + creature.FootprintWidth; y++)
        for (int x = CellOf(at.x); x < CellOf(at.x) + creature.FootprintWidth; x++)
        {
            // A body that is above things skips its lowest level, so what lies or stands there
            // does not keep it from stopping.
            for (int level = creature.Level + isRaised; level < top; level++)
                if (!ROOM.Has(grid.GetCellType(x, y, level)))
                    return false;
            if (!IsOpenFloor(grid, x, y, creature.Level - 1) ||
                IsStairType(grid.GetCellType(x, y, creature.Level - 1)) ||
                FindCellOccupant({x, y, creature.Level}, record) != -1)
                return false;
        }
    return true;
}

// Without room the request is dropped and not remembered; the creature walks on, and the caller
// has to ask again in a later turn.
void CMonster::StopMonster(int record, bool clears)
{
    MonsterRecord& creature = m_Records[record];
    if (!HasStandingRoom(record) || !creature.MovingAnimation)
        return;
    ClassOf(record).Stop(record, clears);
    // The queue and the attacking position go only after a real stop. A creature that stands
    // already keeps both, because the method has returned before.
    if (clears)
    {
        creature.NextActions = NO_ACTIONS;
        creature.SetAttackCell({});
    }
}

void CMonster::StandMonster(int record)
{
    if (!HasStandingRoom(record))
        return;
    m_Records[record].NextActions = NO_ACTIONS;
    ClassOf(record).Stand(record);
}

// Refused on stairs, where the creature still needs its route to get off them. Otherwise the state
// becomes empty in any case, but the destination and the queue are touched only if there were
// waypoints.
void CMonster::ClearRoute(int record, bool clearsQueue)
{
    MonsterRecord& creature = m_Records[record];
    if (IsOnStairsOrLadder(record))
        return;
    const bool hadRoute = creature.route.WaypointX[0] != -1;
    creature.route.State = ROUTE_EMPTY;
    if (!hadRoute)
        return;
    creature.route = {};
    creature.SetRouteCell({});
    creature.RouteNode = 0;
    if (clearsQueue)
        creature.NextActions = NO_ACTIONS;
}

// The attacking position comes before the end of the route, as a creature may have chosen a new
// one while it still walks to the old. With neither, its own cell is the answer.
CellPoint CMonster::DestinationOf(int record) const
{
    const MonsterRecord& creature = m_Records[record];
    if (creature.AttackX != -1)
        return creature.AttackCell();
    return creature.CellX != -1 ? creature.RouteCell() : CellOfSprite(creature.hSprite);
}

// Unlike StopMonster this does not ask for standing room, so it also works in the middle of a step
// or on stairs.
void CMonster::HaltAtOnce(int record)
{
    MonsterRecord& creature = m_Records[record];
    // The route has to be emptied first: planning then gives back the stairs and takes off the
    // lock without noting the same stairs again.
    creature.route = {};
    PlanStairTransition(record); // there are none any more
    creature.SetRouteCell({});
    creature.SetAttackCell({});
    creature.WaitingForCell = 0;
    creature.BlockedCellX = creature.BlockedCellY = -1;
    ClassOf(record).Stop(record, true);
    creature.NextActions = NO_ACTIONS;
}

// --- Searching.

// Four in a turn for all creatures together, or a fight would make the game halt.
bool CMonster::TakeRouteSearch()
{
    constexpr int MOST_SEARCHES = 4;
    // The count is raised only while it is below the limit, so the fifth caller in a turn gets
    // false and the count stays at 4. ProcessMonsters sets it back to 0.
    return m_nRouteRequests < MOST_SEARCHES && ++m_nRouteRequests > 0;
}

// Routes begin in the middle of a cell. Who stands beside it could run into a corner on his way to the first
// waypoint, and goes to the middle before.
static void StartFromMiddle(Route& route, const WorldPoint& at, const CellPoint& start, int sprite)
{
    const WorldPoint first = FloorCentre({route.WaypointX[0], route.WaypointY[0], start.z});
    // The route stays as it is if it is empty, begins with another level, has no place left for
    // one more waypoint, or if the way to the first waypoint is clear from where the creature
    // stands.
    if (route.WaypointX[0] == -1 || route.WaypointZ[0] != start.z ||
        route.WaypointX[ROUTE_WAYPOINTS - 1] != -1 ||
        !TraceLine2DSized(*g_lpZoneMap, at, first.x, first.y, TRACE_SIGHT, sprite, true, false, 0))
        return;
    const auto put = [](int(&waypoints)[ROUTE_WAYPOINTS], int value)
    {
        // The last entry falls out of the array here, which is why it must have been unused.
        std::shift_right(std::begin(waypoints), std::end(waypoints), 1);
        waypoints[0] = value;
    };
    put(route.WaypointX, start.x);
    put(route.WaypointY, start.y);
    put(route.WaypointZ, start.z);
}

// As long as it lives, nobody goes near that place, unless he stands there already.
class ShunnedPlace
{
public:
    // Marks the empty cells around the middle on its level, so that the search takes them for
    // something else than free ground. With no middle nothing is marked.
    ShunnedPlace(const std::optional<CellPoint>& middle, const CellPoint& start)
    {
        if (!middle)
            return;
        // With a middle at x = 20 the corner is 16, and the width of 9 covers 16 to 24.
        m_Corner = {middle->x - RADIUS, middle->y - RADIUS, middle->z};
        const bool isInside = start.z == middle->z && std::abs(start.x - middle->x) <= RADIUS &&
                              std::abs(start.y - middle->y) <= RADIUS;
        // Has to be set before Replace, which does nothing without it. Who starts inside gets no
        // marks, or he would be shut in by them.
        m_bMarked = !isInside;
        Replace(CELL_EMPTY, CELL_SHUNNED);
    }
    // Only empty cells were changed, so turning the marks back into empty ones restores the grid.
    // This relies on no other marks of the same value lying in the box.
    ~ShunnedPlace() { Replace(CELL_SHUNNED, CELL_EMPTY); }
    // A copy would take the marks away when it goes, while the first object still needs them.
    ShunnedPlace(const ShunnedPlace&) = delete;
    ShunnedPlace& operator=(const ShunnedPlace&) = delete;

private:
    static constexpr int RADIUS = 4, WIDTH = 2 * RADIUS + 1, CELL_SHUNNED = 118;
    void Replace(int from, int to) const
    {
        if (m_bMarked)
            ReplaceCellTypeInBox(g_lpZoneMap->grid, m_Corner, WIDTH, WIDTH, 1, from, to);
    }
    CellPoint m_Corner;
    bool m_bMarked = false;
};

// Only fills in the route and leaves the creature as it is; TakeRoute makes it the creature's own.
// With aroundUnits others count as obstacles and the search is kept short, otherwise they are
// ignored and it has no such limit.
bool CMonster::SearchRoute(int record, const CellPoint& to, bool aroundUnits, Route& route)
{
    constexpr int SHORT_SEARCH = 2500; // cells, round somebody who is in the way
    const MonsterRecord& creature = m_Records[record];
    const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
    CRouteFinder& finder = *g_lpLocation->m_pRouteFinder;
    // The sprite may stand partly over a cell that is no floor for it, so the search starts from a
    // foothold and not simply from the cell of its position.
    const CellPoint start =
        FindFoothold(finder, g_lpZoneMap->grid, at, {CellOf(at.x), CellOf(at.y), creature.Level});
    // Must stay alive until the search is over, since its destructor takes the marks out of the
    // grid again.
    const ShunnedPlace shunned(FindAlertMarker(record), start);
    const RouteRequest request{.start = start,
        .goal = to,
        .mode = ClassOf(record).Table().routeMode,
        .checkOccupants = aroundUnits,
        .moverSlot = creature.hSprite,
        .clearanceSize = creature.ClearanceClass,
        .bodySize = creature.FootprintWidth,
        .bodyHeight = creature.FootprintHeight,
        .maximumQueue = aroundUnits ? SHORT_SEARCH : -1};
    const bool isSoldier = creature.PowerSoldier != -1;
    if (isSoldier ? !FindSoldiersRoute(request, route) : !finder.FindRoute(request, route))
        return false;
    // Only a detour is compared with the rest of the present route; the first search for a way has
    // nothing to be compared with.
    if (isSoldier && aroundUnits && IsDangerousDetour(start, route, creature.route, creature.RouteNode))
        return false;
    StartFromMiddle(route, at, start, creature.hSprite);
    return true;
}

// The waypoint counter goes back to the start before the stairs are planned, because planning
// begins at that waypoint. The old distance is dropped too, or the first turn could take the new
// waypoint for one that was passed.
void CMonster::TakeRoute(int record, const Route& route)
{
    MonsterRecord& creature = m_Records[record];
    creature.route = route;
    creature.route.State = ROUTE_READY;
    creature.RouteNode = 0;
    creature.NodeDistance = -1;
    creature.SetRouteCell(route.Goal());
    PlanStairTransition(record);
    FaceNextRoutePoint(record);
}

// Later means that the caller should ask again: the creature is busy, on stairs, between two
// cells, or the searches of this turn are used up. Found and None have both set a new action, the
// second after giving up the old route.
RouteAnswer CMonster::RequestRoute(int record, const CellPoint& to, int action, int failureAction)
{
    MonsterRecord& creature = m_Records[record];
    const std::span<const int> busy = ClassOf(record).Table().busyActions;
    if (IsOnStairsOrLadder(record) || std::ranges::find(busy, creature.CurrentAction) != busy.end() ||
        !HasStandingRoom(record))
        return RouteAnswer::Later;
    // Comes after the test for standing room, which lets a waiting creature pass even if somebody
    // is close to it.
    creature.WaitingForCell = 0;
    creature.BlockedCellX = creature.BlockedCellY = -1;

    Route route;
    // Goals off the field or without floor are turned down before a search is counted, so they
    // take none from the others. The floor is looked up one level below, as standing levels are
    // one above it.
    const bool mayExist =
        IsOnPlayfield(FloorCentre(to)) && g_lpZoneMap->grid.IsCellFlagged(to.x, to.y, to.z - 1);
    if (mayExist && !TakeRouteSearch())
        return RouteAnswer::Later;
    if (mayExist && SearchRoute(record, to, false, route))
    {
        creature.NextActions[0] = -1;
        creature.CurrentAction = action;
        TakeRoute(record, route);
        return RouteAnswer::Found;
    }
    ClearRoute(record, false);
    creature.NextActions[0] = -1;
    creature.CurrentAction = failureAction;
    StopMonster(record, true);
    return RouteAnswer::None;
}

// Looks for a way round others to the same goal. The present route stays untouched unless a better
// one is found, so the creature can simply go on after a refusal.
RouteAnswer CMonster::Reroute(int record)
{
    constexpr int32_t TURNS_BETWEEN = 10;
    constexpr int DETOUR = 12; // cells
    MonsterRecord& creature = m_Records[record];
    const auto turn = static_cast<int32_t>(g_nTickCounter);
    // The turn is compared first, so that a creature which is still held off does not use up a
    // search.
    if (turn < creature.RerouteTick || !TakeRouteSearch())
        return RouteAnswer::Later;
    Route route;
    const CellPoint goal = creature.route.Goal();
    const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
    const WorldPoint end = FloorCentre(goal);
    // Nobody walks round the block because a mate stands before him.
    const int longest = 2 * RoundedDistance2D(at, end) / CELL_SIZE + DETOUR;
    // The detour may be twice the straight distance plus 12 cells: for a goal 10 cells away a
    // route of 32 is taken and one of 33 is not. A refusal holds off the next try for ten turns.
    if (!SearchRoute(record, goal, true, route) || route.Length > longest)
    {
        creature.RerouteTick = turn + TURNS_BETWEEN;
        return RouteAnswer::None;
    }
    TakeRoute(record, route);
    return RouteAnswer::Found;
}

// --- Following.

void CMonster::SetHeight(int record) const
{
    // Walking over stairs can leave the sprite between two heights; this puts it exactly onto its
    // level.
    g_lpSprite->Slot(m_Records[record].hSprite).z =
        static_cast<float>(m_Records[record].Level * LEVEL_HEIGHT);
}

// An index outside the array gives an empty cell with x = -1, the same as an unused waypoint.
// Callers can therefore ask for the waypoint after the last one without a check of their own.
static CellPoint WaypointOf(const Route& route, int node)
{
    if (node < 0 || node >= ROUTE_WAYPOINTS)
        return {};
    return route.Waypoint(node);
}

bool CMonster::FaceNextRoutePoint(int record)
{
    MonsterRecord& creature = m_Records[record];
    const CellPoint next = WaypointOf(creature.route, creature.RouteNode);
    if (next.x == -1)
        return false;
    const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
    const WorldPoint centre = FloorCentre(next);
    SetFacing(record, AngleBetweenPoints(at, centre));
    return true;
}

// If the class wants to turn by an animation, the sprite keeps its angle for now. Heading is set
// either way, so it tells where the creature means to face, which may differ from the sprite.
void CMonster::SetFacing(int record, float heading)
{
    MonsterRecord& creature = m_Records[record];
    const auto degrees = static_cast<int32_t>(heading);
    if (!ClassOf(record).NeedsTurn(record, degrees))
        g_lpSprite->SetAngles(creature.hSprite, heading, 0);
    creature.Heading = degrees;
}

void CMonster::FaceByFacingCode(int record)
{
    MonsterRecord& creature = m_Records[record];
    if (creature.FacingCode < 1 || creature.FacingCode > 4)
        return;
    // Codes 1 to 4 give 0, 90, 180 and 270 degrees; other codes leave the creature as it was.
    creature.Heading = 90 * (creature.FacingCode - 1);
    g_lpSprite->SetAngles(creature.hSprite, static_cast<float>(creature.Heading), 0);
}

void CMonster::EndRoute(int record, int action)
{
    MonsterRecord& creature = m_Records[record];
    ClearRoute(record, true);
    // Repeated here and below because ClearRoute returns early on stairs and for a route without
    // waypoints, and an ended route must leave nothing behind in either case.
    creature.route.State = ROUTE_EMPTY;
    g_lpSprite->StopScript(creature.hSprite);
    SetHeight(record);
    creature.NextActions = NO_ACTIONS;
    creature.CurrentAction = action;
    creature.SetRouteCell({});
    creature.SetAttackCell({});
    creature.PatrolMark = -1;
    StandMonster(record);
}

// Does one turn of following and returns true in the turn in which the route ends; the creature
// then has the arrival action. A creature that stands without having arrived is left alone.
bool CMonster::FollowRoute(int record, int arrivalAction)
{
    MonsterRecord& creature = m_Records[record];
    const CellPoint node = WaypointOf(creature.route, creature.RouteNode);
    const bool isLast = WaypointOf(creature.route, creature.RouteNode + 1).x == -1;
    const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
    const bool isThere = isLast && CellOf(at.x) == node.x && CellOf(at.y) == node.y;
    if (node.x == -1 || (!creature.MovingAnimation && isThere))
    {
        EndRoute(record, arrivalAction);
        return true;
    }
    if (!creature.MovingAnimation)
        return false;
    if (CosmeticRand() % 3 == 1 && ClassOf(record).Table().callsOnItsWay)
        PlayVoice(record);

    const CellPoint position = creature.AttackCell();
    if (position.x != -1 && position != creature.RouteCell())
    {
        // There is a better place to go to, as soon as it can stop.
        const bool canStop = HasStandingRoom(record);
        // A finished state is set while the creature still walks. MoveMonster treats it like a
        // ready one, so it goes on watching the way until the creature stands.
        creature.route.State = canStop ? ROUTE_FINISHED : ROUTE_READY;
        if (canStop)
            creature.NextActions = NO_ACTIONS;
    }

    const WorldPoint centre = FloorCentre(node);
    const int distance = RoundedDistance2D(at, centre);
    // A waypoint is rarely hit exactly, so it also counts as passed once the distance grows: after
    // 12, 4 and 3 units, a 6 ends it. Without a distance from the turn before there is nothing to
    // compare.
    const bool isPassed = distance < 1 || (creature.NodeDistance != -1 && distance > creature.NodeDistance);
    if (!isPassed)
    {
        constexpr int CLOSE = 10; // the last steps go straight on
        // Close to the point its direction swings quickly, and a new heading each turn would make
        // the creature spin. On stairs the heading is not corrected either.
        if (distance > CLOSE && !creature.RouteLocked)
            FaceNextRoutePoint(record);
        creature.NodeDistance = distance;
        return false;
    }
    // The next waypoint is farther away than this one; compared with the old distance it would
    // seem passed at once.
    creature.NodeDistance = -1;
    if (isLast)
    {
        EndRoute(record, arrivalAction);
        return true;
    }
    creature.RouteNode++;
    FaceNextRoutePoint(record);
    return false;
}

// --- Others in the way.

void CMonster::WaitFor(int record, const CellPoint& cell)
{
    MonsterRecord& creature = m_Records[record];
    creature.BlockedCellX = cell.x;
    creature.BlockedCellY = cell.y;
    // Who waits already only gets the new cell; his count of turns runs on and he is not made to
    // stand a second time.
    if (creature.WaitingForCell)
        return;
    creature.WaitingForCell = 1; // so that it may stand beside somebody else
    StandMonster(record);
    creature.WaitTurns = 0;
}

static void StopWaiting(MonsterRecord& creature)
{
    creature.WaitingForCell = 0;
    creature.BlockedCellX = creature.BlockedCellY = -1;
}

// What its body comes upon next. Broad ones have to look to both sides, too.
static TraceResult ProbeAhead(const MonsterRecord& creature)
{
    constexpr float REACH = 40, BROAD_REACH = 70, SIDE_REACH = 50, SIDE = 45;
    const WorldPoint from = MiddleOfSprite(creature.hSprite);
    const float heading = g_lpSprite->Slot(creature.hSprite).heading;
    const auto probe = [&](float turn, float reach)
    {
        return TraceFromAngle(
            *g_lpZoneMap, from, NormaliseHeading(heading + turn), reach, TRACE_SIGHT, creature.hSprite, true);
    };
    if (creature.FootprintWidth <= 1)
        return probe(0, REACH);
    TraceResult hit = probe(0, BROAD_REACH);
    // The sides are probed only as long as nothing was hit, so what is straight ahead comes first.
    for (const float side : {SIDE, -SIDE})
        if (!hit)
            hit = probe(side, SIDE_REACH);
    return hit;
}

// Initiates drown below it, and know that.
static bool IsThinIce(const MonsterRecord& creature, const CellPoint& cell)
{
    return creature.MonsterType == MONSTER_INITIATE && g_lpLevel->m_nLevelType == LEVEL_SOUTH_ICE &&
           g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z) == CELL_OPEN;
}

// Runs after the class has moved the creature on, and looks at what its body will meet next. It
// picks no waypoints itself, but stops the creature, lets it wait or hands the meeting over to
// PassOccupant.
void CMonster::MoveMonster(int record)
{
    MonsterRecord& creature = m_Records[record];
    const bool hasRoute = creature.route.State == ROUTE_READY || creature.route.State == ROUTE_FINISHED;
    if (!hasRoute || IsOnStairsOrLadder(record))
        return;
    const CellPoint node = WaypointOf(creature.route, creature.RouteNode);
    if (node.x == -1)
        return StopMonster(record, true);

    const SpriteSlot& sprite = g_lpSprite->Slot(creature.hSprite);
    const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
    // Creatures open no doors, but they come out when somebody else does.
    float x = 0;
    float y = 0;
    // The point lies half a body ahead of the sprite: half a cell for a width of 1, a whole cell
    // for a width of 2.
    PolarOffset(at.x, at.y, sprite.heading,
        static_cast<float>(CELL_SIZE * std::max(creature.FootprintWidth, 1)) / 2, x, y);
    if (const CellPoint ahead{CellOf(x), CellOf(y), RoundedLevel(at.z)};
        g_lpZoneMap->grid.GetCellType(ahead.x, ahead.y, ahead.z) == CELL_CLOSED)
        return WaitFor(record, ahead);
    // Between two cells it could not stop anyway, so meetings are dealt with only where it has
    // room.
    if (!HasStandingRoom(record))
        return;
    const TraceResult hit = ProbeAhead(creature);
    if (!hit)
        return;
    const WorldPoint middle = MiddleOfSprite(creature.hSprite);
    const CellPoint own{CellOf(middle.x), CellOf(middle.y), RoundedLevel(at.z)};
    const CellPoint cell{CellOf(hit.end.x), CellOf(hit.end.y), own.z};
    const int width = std::max(creature.FootprintWidth, 1);
    // A hit farther off than its own width is left for a later turn. With a width of 1 only its
    // own cell and the eight around it matter.
    if (std::abs(cell.x - own.x) > width || std::abs(cell.y - own.y) > width)
        return;
    const int occupant = FindCellOccupant(cell, record);
    if (occupant == -1 && IsThinIce(creature, cell))
        return StopMonster(record, true);
    // The probe met no occupant, or only something within its own cell, so there is nobody to wait
    // for.
    if (occupant == -1 || cell == own)
        return StopWaiting(creature);
    const auto isBelowBody = [width](int place, int corner)
    { return place >= corner && place < corner + width; };
    // The body covers a square that begins at the waypoint: with a width of 2 and a waypoint at x
    // = 10 the cells 10 and 11 belong to it.
    const bool isNode = isBelowBody(cell.x, node.x) && isBelowBody(cell.y, node.y);
    const WorldPoint centre = FloorCentre(node);
    const bool turnsBefore = RoundedDistance2D(at, centre) < RoundedDistance2D(at, hit.end);
    // If the creature turns off at a waypoint before it gets to the other one, they won't meet,
    // unless the other one stands on that very waypoint.
    if ((turnsBefore && !isNode) || (!creature.MovingAnimation && !creature.WaitingForCell))
        return;
    PassOccupant(
        record, occupant, cell, isNode && WaypointOf(creature.route, creature.RouteNode + 1).x == -1);
}

// Nobody is held up for long: the other one goes on, there is a way round, or room for two side by side.
void CMonster::PassOccupant(int record, int occupant, const CellPoint& cell, bool isGoal)
{
    MonsterRecord& creature = m_Records[record];
    int moves = 0;
    int fires = 0;
    GetCreatureInfo(occupant, nullptr, &moves, &fires);
    // Somebody who stands on the last waypoint would block it for good, so the route ends beside
    // him.
    if (isGoal && !moves)
    {
        StopWaiting(creature);
        StopMonster(record, true); // near enough
        return ClearRoute(record, true);
    }
    const MonsterRecord* const other = FindCreature(occupant);
    if (!other || other->RouteLocked || (fires && !moves))
        return StopWaiting(creature); // soldiers make way themselves

    // Only one who faces roughly the same way can be followed; one who comes towards the creature
    // would never clear the way by walking on.
    const bool isAhead = !other->Stunned && !HeadingsDiverge(creature.hSprite, occupant);
    const bool waits = other->WaitingForCell || other->StairWaitTurns > 0;
    if (isAhead && moves && !waits)
        return WaitFor(record, cell);
    // Reached when the other one stands, waits or comes from another direction. If there is no way
    // round, the creature queues up behind one who waits in the same direction and otherwise walks
    // on past him.
    if (Reroute(record) != RouteAnswer::Found && isAhead && waits)
        return WaitFor(record, cell);
    StopWaiting(creature);
}
