// What soldiers do while nobody gives them orders: they keep a place or follow a mate.

#include "devices/SoundEffects.h"
#include "map/RouteFinder.h"
#include "map/ZoneMap.h"
#include "mission/location/Location.h"
#include "mission/location/PlayfieldCells.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Nests.h"
#include "mission/squad/GroupMove.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SquadCommands.h"
#include "mission/units/Placement.h"
#include "mission/units/UnaskedPlaces.h"
#include "mission/units/UnitGeometry.h"
#include "network/Network.h"
#include "render/Sprite.h"
#include "services/Random.h"

#include <algorithm>

constexpr int STEPS_AWAY = 3; // from a place or a leader

void CPlayerCharacter::PostMove(int soldier, const CellPoint& to) const
{
    if (!IsDouble(m_Soldiers[soldier].SoldierKind))
        g_lpNetwork->PostOutcome(
            COMMAND_MOVE, {static_cast<uint16_t>(1 << soldier), static_cast<uint16_t>(to.x),
                              static_cast<uint16_t>(to.y), static_cast<uint16_t>(to.z - 1)});
}

// --- Goals.

static bool IsGoal(std::span<const SoldierRecord> soldiers, const CellPoint& cell)
{
    return std::ranges::any_of(soldiers,
        [&](const SoldierRecord& mate) {
            return mate.GoalActive && CellPoint{mate.GoalX, mate.GoalY, mate.GoalLevel} == cell;
        });
}

CellPoint CPlayerCharacter::FindNearbyStandingCell(
    const CellPoint& near, const std::function<bool(const CellPoint&)>& isRight)
{
    constexpr int FARTHEST = 9;
    for (int ring = 1; ring <= FARTHEST; ring++)
        for (int y = near.y - ring; y <= near.y + ring; y++)
            for (int x = near.x - ring; x <= near.x + ring; x++)
            {
                if (std::max(std::abs(x - near.x), std::abs(y - near.y)) != ring)
                    continue;
                for (int level = std::min(near.z, MAP_LEVELS); level > 0; level--)
                    if (const CellPoint cell{x, y, level};
                        CanStandAt(cell) && isRight(cell) && MayComeUnasked(cell))
                        return cell;
            }
    return {};
}

// Whether somebody can keep that very place. Stairs and what stands on a floor can be clicked, too.
static bool IsFreeGoal(std::span<const SoldierRecord> soldiers, const CellPoint& cell)
{
    return !IsGoal(soldiers, cell) && !IsOnHole(cell) &&
           g_lpLocation->m_pRouteFinder->CanStand(cell.x, cell.y, cell.z, 1, 4);
}

// Otherwise beside it on the same floor, if that has room.
static CellPoint FindFreeGoal(std::span<const SoldierRecord> soldiers, const CellPoint& near)
{
    constexpr uint32_t EVERYBODY = ~0U; // they may be about to leave
    const std::vector<CellPoint> places = FindFreePlaces(near, EVERYBODY, soldiers.size() + 1);
    const auto free =
        std::ranges::find_if(places, [&](const CellPoint& cell) { return !IsGoal(soldiers, cell); });
    return free == places.end() ? CellPoint{} : *free;
}

// Whether a soldier follows the other one, or somebody who does.
static bool Follows(std::span<const SoldierRecord> soldiers, int soldier, int leader)
{
    while (soldier != leader && soldiers[soldier].GoalActive && soldiers[soldier].GoalMode == GOAL_SOLDIER)
        soldier = soldiers[soldier].GoalX;
    return soldier == leader;
}

void CPlayerCharacter::SetMovementGoal(int soldier, const CellPoint& goal, GoalMode mode)
{
    SoldierRecord& record = m_Soldiers[soldier];
    record.DropGoal();

    const bool climbs = record.StairPhase != 0 || IsClimbing(record.CurrentAction);
    CellPoint found;
    if (mode == GOAL_SOLDIER)
    {
        // In a circle everybody would send the next one on for ever.
        if (goal.x < 0 || goal.x >= std::ssize(Soldiers()) || Follows(Soldiers(), goal.x, soldier))
            return;
        found.x = goal.x;
    }
    else
    {
        if (goal.y == -1)
            return; // whatever it was, it is gone
        if (mode == GOAL_CELL)
            found = IsFreeGoal(Soldiers(), goal) ? goal : FindFreeGoal(Soldiers(), goal);
        if (found.x == -1)
            found = FindNearbyStandingCell(
                goal, [&](const CellPoint& cell) { return !IsGoal(Soldiers(), cell); });
        // Nobody tries again and again to get where no way leads.
        if (Route route; found.x == -1 || (!climbs && !PlanRoute(soldier, found, false, route)))
            return;
    }
    const bool isUnderWay = climbs || record.CarrierCreature != -1 || record.OrderUnderWay().IsGiven();
    ForgetOrders(soldier);
    if (isUnderWay && mode != GOAL_SOLDIER)
        record.SetOrder(ACTION_MOVE, found); // he turns round at once
    record.GoalActive = 1;
    record.GoalMode = mode;
    record.GoalX = found.x;
    record.GoalY = found.y;
    record.GoalLevel = found.z;
    record.Selected = 0;
}

void CPlayerCharacter::UpdateFollowers(int leader, const CellPoint& to)
{
    std::vector<CellPoint> taken; // each follower gets a cell of its own
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        SoldierRecord& record = m_Soldiers[soldier];
        if (soldier == leader || !record.GoalActive || record.GoalMode != GOAL_SOLDIER ||
            record.GoalX != leader)
            continue;
        if (!record.IsInPlay() || record.hSprite == -1)
        {
            record.DropGoal();
            continue;
        }
        std::vector<ReachedCell> cells = FindPlacesAround(to, STEPS_AWAY);
        std::erase_if(cells,
            [&](const ReachedCell& reached)
            {
                const CellPoint& cell = reached.cell;
                return !IsCellOnPlayfield(cell.x, cell.y, cell.z) || std::ranges::count(taken, cell) != 0;
            });
        if (cells.empty())
        {
            PostMove(soldier, to); // as near as there is room
            continue;
        }

        const float side = std::trunc(AngleBetweenSprites(m_Soldiers[leader].hSprite, record.hSprite));
        const auto chosen = PickOnSide(cells, side);
        taken.push_back(chosen->cell);
        PostMove(soldier, chosen->cell);
    }
}

// Mates and people alike.
void CPlayerCharacter::LoseFollowers(int leader)
{
    for (SoldierRecord& mate : m_Soldiers)
        if (mate.GoalActive && mate.GoalMode == GOAL_SOLDIER && mate.GoalX == leader)
            mate.DropGoal();
    for (MonsterRecord& person : g_lpMonster->m_Records)
        if (person.OwnerPlayer == leader)
            person.OwnerPlayer = -1;
}

// Goes back to its place, and looks around there. At once: posted for the next turn, this would undo what the
// player orders meanwhile.
void CPlayerCharacter::KeepToGoal(int soldier)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    if (!record.GoalActive || record.GoalMode == GOAL_SOLDIER || record.CurrentAction != ACTION_IDLE ||
        record.PendingOrder != -1)
        return;
    const auto isLikely = [] { return GameRand() % 100 < 50; };
    const CellPoint goal{record.GoalX, record.GoalY, record.GoalLevel};
    if (IsOnHole(goal))
        return SetMovementGoal(soldier, goal, GOAL_CELL); // it has opened: he stays beside it
    if (Cell(soldier) != goal)
    {
        // While somebody else is in it, he waits beside it and sends for nobody.
        if (isLikely() && PlaceGroupMove(1U << soldier, goal).front().cell != Cell(soldier))
            SendTo(1U << soldier, goal, true);
        return;
    }
    constexpr int END_OF_BREATH = 17;
    if (record.HoldsPlace != 0 || record.MoveSpeed == PACE_WALK ||
        g_lpSprite->Slot(record.hSprite).frameNumber != END_OF_BREATH || !isLikely())
        return;
    const std::vector<ReachedCell> cells = FindPlacesAround(goal, STEPS_AWAY);
    if (cells.empty())
        return;
    const CellPoint drawn = cells[GameRand() % cells.size()].cell;
    const CellPoint place = PlaceGroupMove(1U << soldier, drawn).front().cell;
    if (Route way;
        PlanRoute(soldier, place, false, way) && std::ranges::all_of(CellsOnWay(goal, way), MayComeUnasked))
        SendTo(1U << soldier, place, true);
}

// --- Back from the dead.

CellPoint CPlayerCharacter::PickRespawnPoint(int soldier) const
{
    constexpr int RESPAWN = 14;
    constexpr int MOST_DRAWS = 100;
    const std::span<DeploymentPoint> points = g_lpZoneMap->deployment.OfKind(RESPAWN);
    for (DeploymentPoint& point : points)
        point.used = !IsCellClearOfSprites(point.Cell(), soldier);
    const auto isFree = [&](const DeploymentPoint& point)
    { return !point.used && point.x != -1 && CanStandAt(point.Cell()); };

    const GameRandScope scope(g_nLastPostedSeed);
    for (int draw = 0; draw < MOST_DRAWS && !points.empty(); draw++)
        if (const DeploymentPoint& point = points[GameRand() % points.size()]; isFree(point))
            return point.Cell();
    const auto first = std::ranges::find_if(points, isFree);
    return first != points.end() ? first->Cell() : FindRoomAtHome(soldier);
}

void CPlayerCharacter::OnSoldierSelected(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (record.Wounded && record.SoldierKind == SOLDIER_OWN && g_pSoundEffects)
    {
        constexpr int CRIES = 55;
        const WorldPoint at = g_lpSprite->GetPosition(record.hSprite);
        g_pSoundEffects->PlayAt(record.VoiceBase + CRIES + (CosmeticRand() & 3), at.x, at.y, at.z, 0);
    }
    record.Retaliating = 0;
    record.LastTarget = -1;
}
