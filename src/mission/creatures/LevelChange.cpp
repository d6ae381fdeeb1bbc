/*
 * Takes a creature over stairs and ladders as a series of numbered actions that interrupt its
 * route. ApproachLevelChange watches for the entry, and StartClimb puts the present action aside
 * in ClassAction. From then on StepClimb acts during the animations and FinishClimb at the end of
 * each, where it changes the level and queues the next one. StepOff brings the creature back to
 * its route and its old action. SubStep counts the levels left, less those kept for the ends; the
 * link claimed at the first step or rung is released in StepOff.
 */
#include "mission/creatures/LevelChange.h"

#include "mission/monsters/Monster.h"
#include "mission/units/StairTraffic.h"

#include <cstdlib>

namespace
{

constexpr int LADDER_END_LEVELS = 3; // that are climbed at once

// Unused places are -1. A missing second animation lets the third move up, so that the queue has
// no gap: 5, -1, 7 becomes 5, 7, -1, -1, -1.
constexpr AnimationQueue ClimbAnimations(int first, int second = -1, int third = -1)
{
    if (second == -1)
        return {first, third, -1, -1, -1};
    return {first, second, third, -1, -1};
}

} // namespace

bool CClimber::IsClimb(int action) const
{
    constexpr int STAIRS = 8, LADDERS = 9;
    // With stairsUp at 20, actions 20 to 27 are stairs. The test for -1 is needed because actions
    // 0 to 7 would otherwise pass as ladders.
    return (action >= m_Climb.stairsUp && action < m_Climb.stairsUp + STAIRS) ||
           (m_Climb.ladderUp != -1 && action >= m_Climb.ladderUp && action < m_Climb.ladderUp + LADDERS);
}

void CClimber::SetLevel(int record, int level) const
{
    Record(record).Level = level;
    g_lpMonster->SetHeight(record);
}

// --- The way there.

int CClimber::DistanceToLevelChange(int record)
{
    const MonsterRecord& creature = Record(record);
    const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
    // Without an entry the answer is as far as can be, so that callers comparing distances need no
    // case of their own.
    return creature.StairEntryX == -1
               ? WORLD_SIZE
               : RoundedDistance2D(at.x, at.y, static_cast<float>(creature.StairEntryX),
                     static_cast<float>(creature.StairEntryY));
}

bool CClimber::ApproachLevelChange(int record)
{
    constexpr int IN_SIGHT = 100, AT_HAND = 50;
    MonsterRecord& creature = Record(record);
    const int distance = DistanceToLevelChange(record);
    // Within 100 the stairs are asked for leave; any answer but Pass makes the creature stand.
    if (distance < IN_SIGHT && g_lpMonster->ClimbStairs(record) != StairAnswer::Pass)
        return false;
    // The distance was measured before ClimbStairs was asked, so the entry itself is looked at
    // once more.
    if (distance >= AT_HAND || creature.StairEntryX == -1)
        return true; // a detour may need no stairs

    // A waypoint level of -1 starts no climb, nor does a difference of one: from level 2, a
    // waypoint on 4 does and one on 3 does not.
    const int level = creature.route.WaypointZ[creature.RouteNode];
    if (level != -1 && std::abs(level - creature.Level) > 1)
        StartClimb(record, level);
    else if (creature.StairKind == STAIR_LADDER)
        WalkToLadder(record);
    return true;
}

void CClimber::StartClimb(int record, int level)
{
    MonsterRecord& creature = Record(record);
    const bool upward = level > creature.Level;
    // Has to be saved before CurrentAction is overwritten below; StepOff takes it up again.
    creature.ClassAction = creature.CurrentAction;
    creature.RouteLocked = 1;
    creature.NodeDistance = -1;
    // One less than the levels to go, as the way off brings the last one: from level 2 to 8 it is
    // 5.
    creature.SubStep = std::abs(level - creature.Level) - 1;
    // Whole cells are compared, so where in their cells entry and exit lie does not matter.
    creature.FacingCode = DirectionOf(creature.StairExitX / CELL_SIZE - creature.StairEntryX / CELL_SIZE,
        creature.StairExitY / CELL_SIZE - creature.StairEntryY / CELL_SIZE);
    if (creature.StairKind == STAIR_LADDER)
    {
        creature.CurrentAction = upward ? m_Climb.ladderUp : m_Climb.LadderDown();
        WalkToLadder(record);
    }
    else
    {
        creature.CurrentAction = upward ? m_Climb.stairsUp : m_Climb.StairsDown();
        creature.NextActions = ClimbAnimations(WalkAnimation(record));
    }
    g_lpMonster->FaceByFacingCode(record);
}

// Up to the first step, a little behind the middle of the cell before it.
void CClimber::StepToStairs(int record, bool upward)
{
    constexpr float FIRST_STEP = 13;
    MonsterRecord& creature = Record(record);
    const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
    g_lpMonster->FaceByFacingCode(record);
    // Measured along the way it faces, from the entry. Until 13 is reached it walks on, and the
    // link is not yet claimed.
    if (WayAlong(creature.FacingCode, at.x - static_cast<float>(creature.StairEntryX),
            at.y - static_cast<float>(creature.StairEntryY)) < FIRST_STEP)
    {
        creature.NextActions = ClimbAnimations(WalkAnimation(record));
        return;
    }
    g_lpMonster->ClaimStairLink(record, upward);
    creature.NextActions = NO_ACTIONS;
    const Flight flight = StairsAnimations(record, upward);
    const int approach = creature.CurrentAction;
    creature.CurrentAction = approach + 1;
    // Runners skip stages on short flights. Six levels give a SubStep of 5 - 4 = 1 and start at
    // stage 1; four give -1 and stage 2; two give -3 and go straight to stage 3.
    if (flight.levels > 1)
    {
        // The last four are the last step and the way off.
        creature.SubStep -= 4;
        creature.CurrentAction = approach + (creature.SubStep <= -3 ? 3 : creature.SubStep < 0 ? 2 : 1);
    }
    PlayAnimation(record, flight.start);
}

void CClimber::StepToLadder(int record, bool upward)
{
    constexpr int NEAR_RUNGS = 10, AT_EDGE = CELL_SIZE / 2;
    MonsterRecord& creature = Record(record);
    // Already at the rungs; going on would claim the link again and restart the animation.
    if (creature.RouteLocked == 2)
        return;
    // Ladders rise towards -x and -y, from one cell into the next.
    const bool alongX = creature.FacingCode == TO_PLUS_X || creature.FacingCode == TO_MINUS_X;
    const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
    const int inCell = static_cast<int>(alongX ? at.x : at.y) % CELL_SIZE;
    // Upward the place in the cell shrinks as it walks, so it waits for 10 or less; downward it
    // grows, and half a cell is the edge.
    if (upward ? inCell > NEAR_RUNGS : inCell < AT_EDGE)
        return;
    g_lpMonster->ClaimStairLink(record, upward);
    creature.NextActions = NO_ACTIONS;
    // FinishLadder takes 2 as the sign that the walk is over; with 1 it would queue more walking.
    creature.RouteLocked = 2;
    if (const int stow = StowAnimation(record); stow != -1)
        PlayAnimation(record, stow);
    else
        Stand(record);
}

bool CClimber::StepClimb(int record)
{
    const int action = Record(record).CurrentAction;
    if (!IsClimb(action))
        return false;
    // Only the approach and the way off need work at each step; in between, FinishClimb does it
    // all. The way off is the fourth action, but the fifth on a ladder down.
    if (action == m_Climb.stairsUp || action == m_Climb.StairsDown())
        StepToStairs(record, action == m_Climb.stairsUp);
    else if (action == m_Climb.ladderUp || action == m_Climb.LadderDown())
        StepToLadder(record, action == m_Climb.ladderUp);
    else if (action == m_Climb.stairsUp + 3 || action == m_Climb.StairsDown() + 3 ||
             action == m_Climb.ladderUp + 3 || action == m_Climb.LadderDown() + 4)
        StepOff(record);
    return true;
}

// --- On the steps and rungs.

bool CClimber::FinishClimb(int record)
{
    const int action = Record(record).CurrentAction;
    if (!IsClimb(action))
        return false;
    Record(record).SightCount = 0;
    // This tells ladders from stairs by number alone, so a table must place its ladder actions
    // above its stairs.
    if (m_Climb.ladderUp != -1 && action >= m_Climb.ladderUp)
        FinishLadder(record);
    else
        FinishFlight(record, action < m_Climb.StairsDown());
    return true;
}

// Six levels up at a walk: SubStep starts at 5, the start animation brings it to 4 without a
// level, and four steps bring it to 0 and the creature four levels up. The stage then becomes 2,
// whose step adds the fifth level, and the way off sets the sixth.
void CClimber::FinishFlight(int record, bool upward)
{
    MonsterRecord& creature = Record(record);
    const int approach = upward ? m_Climb.stairsUp : m_Climb.StairsDown();
    const int stage = creature.CurrentAction - approach;
    if (stage == 0 || stage == 3)
    {
        if (stage == 3)
            SetLevel(record, creature.StairTargetLevel);
        creature.NextActions = ClimbAnimations(WalkAnimation(record));
        return;
    }
    const Flight flight = StairsAnimations(record, upward);
    // At a run the start animation is the same as the others and does bring levels, so comparing
    // animations would not do.
    const bool hasRisen = flight.levels > 1 || CurrentAnimation(record) != flight.start;
    creature.SubStep -= flight.levels;
    if (hasRisen)
        SetLevel(record, creature.Level + (upward ? flight.levels : -flight.levels));
    if (stage == 2 || creature.SubStep < 1)
        creature.CurrentAction = approach + stage + 1;
    creature.NextActions = ClimbAnimations(stage == 2 ? flight.end : flight.step);
}

void CClimber::FinishLadder(int record)
{
    MonsterRecord& creature = Record(record);
    const int up = m_Climb.ladderUp;
    const int down = m_Climb.LadderDown();
    const int action = creature.CurrentAction;
    const auto goOn = [&creature](int next, const AnimationQueue& animations)
    {
        creature.CurrentAction = next;
        creature.NextActions = animations;
    };
    // A short ladder has fewer levels than its end takes.
    const auto goDown = [&](int levels)
    { SetLevel(record, std::max(creature.Level - levels, creature.StairTargetLevel)); };

    if (action == up || action == down)
    {
        if (creature.RouteLocked != 2) // still on the way
            return goOn(action, ClimbAnimations(WalkAnimation(record)));
        g_lpMonster->FaceByFacingCode(record);
        // With the one taken off in StartClimb, this keeps three levels for the end of the ladder:
        // six levels leave 5 - 2 = 3.
        creature.SubStep -= LADDER_END_LEVELS - 1;
        goOn(action + 1, ClimbAnimations(action == up ? m_Climb.toLadderUp : m_Climb.turnAbout));
    }
    else if (action == up + 1)
    {
        creature.SubStep--;
        // Getting onto the ladder brings no level; each rung animation that has ended brings one.
        if (CurrentAnimation(record) != m_Climb.toLadderUp)
            SetLevel(record, creature.Level + 1);
        goOn(creature.SubStep < 1 ? up + 2 : action, ClimbAnimations(m_Climb.ladderUpLevel));
    }
    else if (action == up + 2)
    {
        SetLevel(record, creature.Level + 1);
        goOn(up + 3, ClimbAnimations(m_Climb.offLadderUp, DrawAnimation(record)));
    }
    else if (action == down + 1)
    {
        // Downward the level changes as the animation is queued, not after it. On a ladder from
        // level 5 to 3, three levels would lead to 2, and goDown stops at 3.
        goDown(LADDER_END_LEVELS);
        goOn(down + 2, ClimbAnimations(m_Climb.toLadderDown));
    }
    else if (action == down + 2)
    {
        creature.SubStep--;
        goDown(1);
        goOn(creature.SubStep < 1 ? down + 3 : action, ClimbAnimations(m_Climb.ladderDownLevel));
    }
    else if (action == down + 3)
        goOn(down + 4, ClimbAnimations(m_Climb.offLadderDown, m_Climb.turnAbout, DrawAnimation(record)));
    else
    {
        // Set outright, so the creature ends on the right level whatever was counted before.
        SetLevel(record, creature.StairTargetLevel);
        creature.NextActions = ClimbAnimations(WalkAnimation(record));
    }
}

// --- And on.

// On the new level, on towards the next waypoint. The link stays closed until there.
void CClimber::StepOff(int record)
{
    MonsterRecord& creature = Record(record);
    const int animation = CurrentAnimation(record);
    // While one of these still runs it has not left the stairs, and the route must wait.
    for (const int climbing : {StairsAnimations(record, true).end, StairsAnimations(record, false).end,
             m_Climb.offLadderUp, m_Climb.offLadderDown, m_Climb.turnAbout, m_Climb.ladderUpLevel,
             m_Climb.ladderDownLevel, DrawAnimation(record)})
        if (animation == climbing)
            return;
    SetLevel(record, creature.StairTargetLevel);

    const int node = creature.RouteNode;
    // The same node as before means that the next waypoint has not been reached, so the link stays
    // claimed.
    const bool ended = g_lpMonster->FollowRoute(record, creature.ClassAction);
    if (!ended && creature.RouteNode == node)
        return;
    g_lpMonster->ReleaseStairLink(record);
    creature.RouteLocked = 0;
    if (ended)
        return;
    // Restored only if the route goes on; when it has ended, the action is left as FollowRoute
    // made it.
    creature.CurrentAction = creature.ClassAction;
    if (!g_lpMonster->PlanStairTransition(record))
        return;
    g_lpMonster->FaceNextRoutePoint(record);
    creature.NextActions = ClimbAnimations(WalkAnimation(record));
    // The next stairs may begin right here, and this can start that climb at once.
    ApproachLevelChange(record);
}
