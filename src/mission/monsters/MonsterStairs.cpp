// How creatures find, share and leave staircases and ladders.

#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/StairTraffic.h"

#include <algorithm>

// Plans the next change of level on a route and decides, before the creature steps onto the
// stairs, whether they are free. Planning runs whenever a route is taken or emptied and notes the
// passage in the record; ClimbStairs reads it from there and answers whether to go on, wait or
// give up. The lock in the record and the climbing actions of the class both mark a creature as
// being on stairs, and other code leaves its route alone during that time.
bool CMonster::IsOnStairsOrLadder(int record) const
{
    const MonsterRecord& creature = m_Records[record];
    const std::span<const int> climbing = ClassOf(record).Table().climbingActions;
    return creature.RouteLocked || std::ranges::find(climbing, creature.CurrentAction) != climbing.end();
}

void CMonster::ClaimStairLink(int record, bool upward)
{
    HoldStairs(g_lpZoneMap->stairs, m_Records[record], upward);
}

void CMonster::ReleaseStairLink(int record)
{
    LeaveStairs(g_lpZoneMap->stairs, m_Records[record]);
}

bool CMonster::PlanStairTransition(int record)
{
    MonsterRecord& creature = m_Records[record];
    // The old stairs have to be given back while the record still names them; the next lines wipe
    // that out.
    ReleaseStairLink(record);
    creature.StairEntryX = creature.StairEntryY = creature.StairExitX = creature.StairExitY = -1;
    creature.StairUpEntry = creature.StairDownEntry = creature.StairLinkUp = creature.StairLinkDown = -1;
    creature.StairTargetLevel = -1;
    // Without taking off the lock, ClearRoute below would refuse to drop a route that leads
    // nowhere.
    creature.StairWaitTurns = creature.RouteLocked = 0;

    // The levels of a route are compared with each other: they may lie lower than those of the creature.
    const Route& route = creature.route;
    const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
    CellPoint entry{CellOf(at.x), CellOf(at.y), route.StartZ == -1 ? route.WaypointZ[0] : route.StartZ};
    // In the middle of a route the waypoint behind the creature is the start, not its position.
    if (creature.RouteNode > 0)
        entry = route.Waypoint(creature.RouteNode - 1);
    // Walks on to the first waypoint on another level and keeps the last one before it. With
    // levels 1, 1 and 2 from the start on level 1, change ends at 2 and entry is the waypoint with
    // index 1.
    int change = creature.RouteNode;
    for (; change < ROUTE_WAYPOINTS && route.WaypointX[change] != -1 && route.WaypointZ[change] == entry.z;
         change++)
        entry = route.Waypoint(change);
    // The rest of the route stays on one level, so there are no stairs to plan, which counts as
    // success.
    if (change >= ROUTE_WAYPOINTS || route.WaypointX[change] == -1)
        return true;

    const int toLevel = route.WaypointZ[change];
    const StairLinks& stairs = g_lpZoneMap->stairs;
    StairPassage passage;
    // No stairs lead from there to the new level, so the whole route is given up and the caller
    // learns of it.
    if (!FindStairPassage(stairs, entry, toLevel, passage))
    {
        ClearRoute(record, true);
        return false;
    }
    NoteStairs(stairs, creature, passage, entry.z);
    creature.StairEntryX = CellCentre(entry.x);
    creature.StairEntryY = CellCentre(entry.y);
    creature.StairTargetLevel = toLevel;
    return true;
}

// Another way, not over these stairs.
RouteAnswer CMonster::RerouteAroundStairs(int record, const std::array<CellPoint, 2>& ends)
{
    // Has a name so that it lives until Reroute has returned; a temporary would be gone before the
    // search.
    const ClosedStairs closed(g_lpZoneMap->grid, ends);
    return Reroute(record);
}

// Pass lets the creature go on, also when no stairs are planned or it is on them already. Wait
// asks it to stay for this turn, and Stopped means that its route is gone.
StairAnswer CMonster::ClimbStairs(int record)
{
    constexpr int LONGEST_WAIT = 300;
    MonsterRecord& creature = m_Records[record];
    const StairPassage passage = PassageOf(creature);
    const StairEnd* const bottom = BottomOf(g_lpZoneMap->stairs, passage);
    const StairEnd* const top = TopOf(g_lpZoneMap->stairs, passage);
    if (IsOnStairsOrLadder(record) || !bottom || !top)
        return StairAnswer::Pass;

    const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
    const std::array<CellPoint, 2> ends = {
        {{bottom->x, bottom->y, passage.bottomLevel}, {top->x, top->y, passage.topLevel}}};
    const bool upward = passage.topLevel == creature.StairTargetLevel;
    // The end on which the creature itself stands counts as free.
    const auto occupantOf = [&](const CellPoint& end)
    { return end.x == CellOf(at.x) && end.y == CellOf(at.y) ? -1 : FindCellOccupant(end, record); };
    // On the way up nobody at the foot matters as long as the upper end is free.
    const int below = occupantOf(ends[0]);
    const int above = occupantOf(ends[1]);
    // With the upper end free, only one who goes down minds somebody at the foot. With it taken,
    // one who goes up looks at the foot first, since he has to pass there before.
    const int occupant = above == -1 ? (upward ? -1 : below) : upward && below != -1 ? below : above;
    const bool isOpposed = upward ? bottom->state == STAIRS_DOWN : top->state == STAIRS_UP;

    const MonsterRecord* const mate = FindCreature(occupant);
    const int soldier = g_lpPlayerCharacter->FindBySprite(occupant);
    const bool rests = mate ? !mate->MovingAnimation || mate->StairWaitTurns > 0
                            : soldier != -1 && !g_lpPlayerCharacter->Soldiers()[soldier].IsWalking();
    // There is a way round whoever rests there, or room beside him if he is a mate.
    if (!isOpposed &&
        (occupant == -1 || (rests && (RerouteAroundStairs(record, ends) == RouteAnswer::Found || mate))))
    {
        // Others read this count as a sign that the creature waits for stairs, so it must be 0 as
        // soon as it goes on.
        creature.StairWaitTurns = 0;
        return StairAnswer::Pass;
    }
    // A soldier who holds the stairs is fought from here.
    if (!(rests && !isOpposed) && ++creature.StairWaitTurns <= LONGEST_WAIT)
        return StairAnswer::Wait;
    // A soldier who rests there with no way round him ends it at once, without counting; in the
    // other cases the creature waits for 300 turns and gives up in the next.
    creature.StairWaitTurns = 0;
    StopMonster(record, true);
    ClearRoute(record, true);
    return StairAnswer::Stopped;
}
