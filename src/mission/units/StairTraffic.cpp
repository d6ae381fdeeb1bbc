/*
 * Keeps account of who is on which stairs, and decides whether a soldier climbs, waits, goes round
 * or stops. A passage is a pair of ends, one in the table of bottoms and one in the table of tops,
 * and both always change together. For a soldier, FindStairLink notes the next change of level on
 * his route, CheckStairTraffic judges the passage noted, and OccupyStairLink and ReleaseStairLink
 * take it and give it back. Whoever leaves the stairs in another way is caught by
 * ReleaseLeftStairLinks, as a passage that is never released would keep its direction.
 */
#include "mission/units/StairTraffic.h"

#include "map/ZoneMap.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "render/Sprite.h"

#include <algorithm>

StairDirection DirectionOf(int dx, int dy)
{
    // x goes before y, so a step of 1, -1 counts as TO_PLUS_X. No step at all counts as TO_PLUS_Y.
    return dx > 0 ? TO_PLUS_X : dx < 0 ? TO_MINUS_X : dy < 0 ? TO_MINUS_Y : TO_PLUS_Y;
}

float WayAlong(int direction, float dx, float dy)
{
    // Positive while the movement follows the direction: a dx of -3 gives 3 for TO_MINUS_X. Values
    // other than the first three are treated as TO_MINUS_Y.
    switch (direction)
    {
    case TO_PLUS_X:
        return dx;
    case TO_PLUS_Y:
        return dy;
    case TO_MINUS_X:
        return -dx;
    default:
        return -dy;
    }
}

static const StairEnd* EndOf(const StairTable& table, int level, int index)
{
    // The level is checked before the table is read with it, so an index of -1 in a passage ends
    // in null.
    const bool exists = level >= 0 && level < MAP_LEVELS && index >= 0 && index < std::ssize(table[level]);
    return exists ? &table[level][index] : nullptr;
}

const StairEnd* BottomOf(const StairLinks& stairs, const StairPassage& passage)
{
    return EndOf(stairs.bottoms, passage.bottomLevel, passage.bottom);
}

const StairEnd* TopOf(const StairLinks& stairs, const StairPassage& passage)
{
    return EndOf(stairs.tops, passage.topLevel, passage.top);
}

bool FindStairPassage(const StairLinks& stairs, const CellPoint& from, int toLevel, StairPassage& passage)
{
    // Both levels serve as indexes below.
    if (from.z < 0 || from.z >= MAP_LEVELS || toLevel < 0 || toLevel >= MAP_LEVELS)
        return false;
    const bool upward = toLevel > from.z;
    const StairList& here = (upward ? stairs.bottoms : stairs.tops)[from.z];
    const StairList& there = (upward ? stairs.tops : stairs.bottoms)[toLevel];
    for (const StairEnd& end : here)
    {
        // The two ends of a flight share their link number. Stairs that start in the right cell
        // but have no partner on the wanted level are passed over.
        const auto other = std::ranges::find(there, end.link, &StairEnd::link);
        if (end.x != from.x || end.y != from.y || other == there.end())
            continue;
        // The index comes from the address, so end must stay a reference into the list and not
        // become a copy.
        const int near = static_cast<int>(&end - here.data());
        const int far = static_cast<int>(other - there.begin());
        // The bottom always comes first, whichever way the soldier goes: from level 3 down to 2 it
        // is {2, far, 3, near}.
        passage =
            upward ? StairPassage{from.z, near, toLevel, far} : StairPassage{toLevel, far, from.z, near};
        return true;
    }
    return false;
}

template <class Change> static void ChangeEnds(StairLinks& stairs, const StairPassage& passage, Change change)
{
    // Both ends or neither: changing one alone would put their counts out of step.
    if (!BottomOf(stairs, passage) || !TopOf(stairs, passage))
        return;
    change(stairs.bottoms[passage.bottomLevel][passage.bottom]);
    change(stairs.tops[passage.topLevel][passage.top]);
}

void OccupyStairPassage(StairLinks& stairs, const StairPassage& passage, bool upward)
{
    ChangeEnds(stairs, passage,
        [upward](StairEnd& end)
        {
            // Several may use the stairs at once; the last to enter sets the direction.
            end.users++;
            end.state = upward ? STAIRS_UP : STAIRS_DOWN;
        });
}

void ReleaseStairPassage(StairLinks& stairs, const StairPassage& passage)
{
    ChangeEnds(stairs, passage,
        [](StairEnd& end)
        {
            // Stops at 0, so a release that comes after FreeStairs does no harm. Of two users the
            // first to leave brings the count to 1, and the direction stays until the second has
            // gone.
            end.users = std::max(end.users - 1, 0);
            if (end.users == 0)
                end.state = STAIRS_FREE;
        });
}

void FreeStairs(StairLinks& stairs)
{
    for (StairTable* const table : {&stairs.bottoms, &stairs.tops})
        for (StairList& list : *table)
            for (StairEnd& end : list)
                end.state = end.users = 0;
}

ClosedStairs::ClosedStairs(MapGrid& grid, const std::array<CellPoint, 2>& ends) : m_Grid(grid), m_Ends(ends)
{
    constexpr int IN_USE = 2;
    for (size_t i = 0; i < ends.size(); i++)
    {
        // The old passage is kept before it is overwritten, since the destructor puts it back. The
        // mark goes on the floor, one level below the end.
        m_Passages[i] = grid.At(ends[i].x, ends[i].y, ends[i].z - 1).passage;
        grid.SetCellPassage(ends[i].x, ends[i].y, ends[i].z - 1, IN_USE);
    }
}

ClosedStairs::~ClosedStairs()
{
    for (size_t i = 0; i < m_Ends.size(); i++)
        m_Grid.SetCellPassage(m_Ends[i].x, m_Ends[i].y, m_Ends[i].z - 1, m_Passages[i]);
}

// --- What soldiers make of it.

constexpr int LONGEST_WAIT = 300; // then they go on, whoever is there

void CPlayerCharacter::OccupyStairLink(int soldier, bool upward)
{
    HoldStairs(g_lpZoneMap->stairs, m_Soldiers[soldier], upward);
}

void CPlayerCharacter::ReleaseStairLink(int soldier)
{
    LeaveStairs(g_lpZoneMap->stairs, m_Soldiers[soldier]);
}

// Whatever took them off the stairs: a blow, death, a power.
void CPlayerCharacter::ReleaseLeftStairLinks()
{
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        SoldierRecord& record = m_Soldiers[soldier];
        // A link is kept only by a soldier who is in play and still climbing. Those who hold none
        // are skipped, so nothing is released twice.
        if (!record.HoldsStairLink || (record.IsInPlay() && IsClimbing(record.CurrentAction)))
            continue;
        ReleaseStairLink(soldier);
        record.StairPhase = 0;
    }
}

void CPlayerCharacter::FindStairLink(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // On the stairs the notes are still in use and must not be wiped.
    if (record.IsOnStairs())
        return;
    // Wiped before the search, so that leaving early means no stairs ahead: CheckStairTraffic lets
    // a soldier with a TargetLevel of -1 pass.
    record.StairEntryX = record.StairEntryY = record.StairExitX = record.StairExitY = -1;
    record.StairLinkUp = record.StairLinkDown = record.StairUpEntry = record.StairDownEntry = -1;
    record.TargetLevel = -1;
    record.StairWaitTurns = 0;

    const Route& route = record.route;
    // Looks for the first waypoint, from the present one on, that lies on another level. The limit
    // is tested before the arrays are read.
    int change = record.WaypointIndex;
    while (change < ROUTE_WAYPOINTS && route.WaypointX[change] != -1 &&
           route.WaypointZ[change] == m_nTileLevel[soldier])
        change++;
    if (change >= ROUTE_WAYPOINTS || route.WaypointX[change] == -1)
        return;

    // Set before the stairs are sought, so it stays set when no passage is found.
    record.TargetLevel = route.WaypointZ[change];
    CellPoint entry = Cell(soldier);
    record.StairEntryX = static_cast<int>(m_fPosX[soldier]);
    record.StairEntryY = static_cast<int>(m_fPosY[soldier]);
    // The stairs begin at the waypoint before the change. For levels 1, 1, 2 the change is at 2
    // and the entry at waypoint 1; if the very first waypoint changes level, the soldier's own
    // cell is the entry.
    if (change > 0)
    {
        entry = {route.WaypointX[change - 1], route.WaypointY[change - 1], entry.z};
        record.StairEntryX = CellCentre(entry.x);
        record.StairEntryY = CellCentre(entry.y);
    }
    const StairLinks& stairs = g_lpZoneMap->stairs;
    StairPassage passage;
    if (!FindStairPassage(stairs, entry, record.TargetLevel, passage))
        return;
    NoteStairs(stairs, record, passage, entry.z);
}

void CPlayerCharacter::WaitAtStairs(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // Set only once, so that the animation doesn't start afresh in every turn of waiting.
    if (CurrentAnimation(soldier) != ANIMATION_PAUSE_STANDING)
        SetAnimation(soldier, ANIMATION_PAUSE_STANDING);
    SetActions(soldier, Animations(ANIMATION_PAUSE_STANDING));
    record.StairWait = 1;
    record.StairWaitTurns++;
}

bool CPlayerCharacter::CheckStairTraffic(int soldier)
{
    constexpr int LONGEST_DETOUR = 25; // round a selected mate, who will soon be sent on
    SoldierRecord& record = m_Soldiers[soldier];
    // True means that the move isn't broken off, not that the way is free: a soldier who has to
    // wait gets true as well, with StairWait set. False comes back when the stairs have no ends or
    // an unfriendly creature blocks them.
    if (record.IsOnStairs() || record.TargetLevel == -1)
        return true;
    const StairLinks& stairs = g_lpZoneMap->stairs;
    const StairPassage passage = PassageOf(record);
    const StairEnd* const bottom = BottomOf(stairs, passage);
    const StairEnd* const top = TopOf(stairs, passage);
    if (!bottom || !top)
    {
        if (StopSoldier(soldier))
            ResetRoute(soldier);
        return false;
    }
    record.StairWait = 0;
    // Also reached at once after a detour or beside a blocking mate, as both set the count to the
    // limit. FindStairLink sets it back to 0.
    if (record.StairWaitTurns >= LONGEST_WAIT)
        return true;

    // Who stands at the ends, by their sprites. The soldier's own end doesn't count as free.
    const std::array<CellPoint, 2> ends = {
        {{bottom->x, bottom->y, passage.bottomLevel}, {top->x, top->y, passage.topLevel}}};
    const auto isOwn = [&](const CellPoint& end)
    { return end.x == m_nTileX[soldier] && end.y == m_nTileY[soldier]; };
    const auto occupantOf = [&](const CellPoint& end)
    { return isOwn(end) ? -1 : IsCellOccupied(end.x, end.y, end.z, soldier); };
    const auto isClear = [&](const CellPoint& end) { return !isOwn(end) && occupantOf(end) == -1; };
    const bool upward = record.TargetLevel > record.Level;
    // With the top end clear, a soldier on his way up has nobody to look out for, while one on his
    // way down still has to check the bottom.
    int occupant = -1;
    if (!isClear(ends[1]))
        occupant = occupantOf(upward && !isClear(ends[0]) ? ends[0] : ends[1]);
    else if (!upward)
        occupant = occupantOf(ends[0]);

    const int mate = FindBySprite(occupant);
    const int creature = g_lpMonster->FindRecord(occupant);
    // Worth waiting for: a mate who moves, has an order pending or a route ready, or a creature
    // that is moving.
    const bool goesAway = mate != -1 ? m_Soldiers[mate].AnimMoves || m_Soldiers[mate].PendingOrder != -1 ||
                                           m_Soldiers[mate].route.State == ROUTE_READY
                                     : creature != -1 && g_lpMonster->m_Records[creature].MovingAnimation;
    // Each looks at the end where his climb begins; somebody is already coming the other way.
    const bool isOpposed = upward ? bottom->state == STAIRS_DOWN : top->state == STAIRS_UP;
    if (goesAway || isOpposed)
    {
        WaitAtStairs(soldier);
        return true;
    }
    // A detour is planned only if somebody is in the way. The limit of -1 allows any length, and
    // on success the soldier already has his new route.
    if (occupant == -1 ||
        FindDetour(soldier, ends, mate != -1 && m_Soldiers[mate].Selected ? LONGEST_DETOUR : -1))
        return true;
    if (creature != -1 && !g_lpMonster->m_Records[creature].IsFriend())
    {
        StopMove(soldier);
        return false;
    }
    record.StairWaitTurns = LONGEST_WAIT; // past a mate in any shape, or people who follow one
    return true;
}

// Another way to where the soldier is going, not over these stairs.
bool CPlayerCharacter::FindDetour(int soldier, const std::array<CellPoint, 2>& ends, int longest)
{
    const Route& present = m_Soldiers[soldier].route;
    // Planned apart from the present route, which stays as it was if the search fails or the way
    // is too long.
    Route route;
    {
        // Closed just for the planning: the block ends before the route is taken, and the grid is
        // then as it was.
        const ClosedStairs closed(g_lpZoneMap->grid, ends);
        if (!PlanRoute(soldier, present.Goal(), true, route) || (longest != -1 && route.Length > longest))
            return false;
    }
    TakeRoute(soldier, route);
    m_Soldiers[soldier].StairWaitTurns = LONGEST_WAIT; // one detour is enough
    return true;
}
