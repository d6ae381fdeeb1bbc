// Where groups go when nobody disturbs them.

#include "map/RouteFinder.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/Placement.h"
#include "mission/units/UnaskedPlaces.h"
#include "mission/units/UnitGeometry.h"
#include "services/Random.h"

#include <algorithm>

// Chooses where an undisturbed group heads next and gives its members their cells. GroupNextMove
// acts on the group's current behaviour, and patrolling, guarding, wandering, gathering and going
// for objects end in MoveGroupTo, which writes the attack cells and staggers the departures
// through ActionTimer. Guarding and wandering share RoamAround, which draws a cell from those
// within reach. The remaining methods steer single records: towards a cell, away from a target, or
// along with the soldier who owns or rides them. An index, sprite or coordinate of -1 means none.
void CMonster::GroupNextMove(MonsterGroup& group)
{
    const auto hasNoTarget = [this](const GroupMember& member)
    { return member.Record != -1 && m_Records[member.Record].TargetCreature == -1; };
    switch (group.CurrentBehaviour)
    {
    case BEHAVIOUR_RETURN:
        group.CurrentBehaviour = group.BaseBehaviour;
        break;
    case BEHAVIOUR_PATROL:
        Patrol(group);
        break;
    case BEHAVIOUR_HOLD:
        GoToGoal(group);
        break;
    case BEHAVIOUR_WANDER:
        WanderGroup(group);
        break;
    case BEHAVIOUR_DESTROY_OBJECTS:
        if (!GoToTargetObject(group))
            WanderGroup(group);
        break;
    case BEHAVIOUR_GATHER:
        if (m_nMeetingObject == -1)
            WanderGroup(group);
        else
            MoveGroupTo(group, CellOfSprite(m_nMeetingObject), true);
        break;
    case BEHAVIOUR_ATTACK:
        if (std::ranges::any_of(group.Members, hasNoTarget))
            group.CurrentBehaviour = group.BaseBehaviour;
        break;
    default:
        break;
    }
}

void CMonster::Patrol(MonsterGroup& group)
{
    constexpr int MOST_DRAWS = 100;
    // With no waypoints the loop is never entered, so the modulo cannot divide by zero. The limit
    // on draws ends the search when no other usable waypoint exists, for example when the only one
    // is already the current one; the group then gets no new destination.
    for (int draw = 0; draw < MOST_DRAWS && group.WaypointCount > 0; draw++)
    {
        const int next = GameRand() % group.WaypointCount;
        if (next == group.CurrentWaypoint || group.Waypoints[next].x == -1)
            continue;
        group.CurrentWaypoint = next;
        return MoveGroupTo(group, group.Waypoints[next]);
    }
}

// To one of the cells that the member can reach from there in so many steps, rather a far one.
bool CMonster::RoamAround(MonsterGroup& group, int record, const CellPoint& from, int steps)
{
    const MonsterRecord& creature = m_Records[record];
    const std::vector<ReachedCell> cells = g_lpLocation->m_pRouteFinder->FloodReachable({.start = from,
        .generations = steps,
        .clearanceSize = creature.ClearanceClass,
        .bodySize = creature.FootprintWidth,
        .bodyHeight = creature.FootprintHeight,
        .allowStairs = ClassOf(record).Table().climbs});
    if (cells.empty())
        return false;
    // The list is used from the first cell marked REACHED_WAITING to its end. With 40 cells and
    // the first such mark at index 25, the draw is among the 15 cells from 25 to 39; without a
    // mark it is among all 40.
    const auto far = std::ranges::find(cells, REACHED_WAITING, &ReachedCell::kind);
    const auto first = far == cells.end() ? cells.begin() : far;
    MoveGroupTo(group, first[GameRand() % (cells.end() - first)].cell);
    return true;
}

void CMonster::GoToGoal(MonsterGroup& group)
{
    constexpr int FAR_AWAY = 700, STEPS = 5;
    const int leader = group.Leader();
    if (leader == -1 || group.Goal.x == -1) // or what they guard is gone
        return;
    const WorldPoint at = g_lpSprite->GetPosition(m_Records[leader].hSprite);
    // Beyond this distance the whole group is called back to its goal. Nearer than that, it only
    // shifts to some cell within five steps of the goal.
    if (DistanceBetweenPoints(at, CellCorner(group.Goal)) > FAR_AWAY)
        return MoveGroupTo(group, group.Goal);
    // The flood starts at the goal but uses the member's own body size, so if one member finds no
    // cell the next may. The first success moves the whole group and ends the loop. A member with
    // an owner ends it too, without a move.
    for (const GroupMember& member : group.Members)
        if (member.Record != -1 && (m_Records[member.Record].OwnerPlayer != -1 ||
                                       RoamAround(group, member.Record, group.Goal, STEPS)))
            return;
}

void CMonster::WanderGroup(MonsterGroup& group)
{
    constexpr int STEPS = 10;
    // The first member without a target from whose cell the flood finds anything decides for the
    // whole group; the others are not asked.
    for (const GroupMember& member : group.Members)
    {
        if (member.Record == -1 || m_Records[member.Record].TargetCreature != -1)
            continue;
        const MonsterRecord& creature = m_Records[member.Record];
        if (creature.OwnerPlayer != -1)
            return; // they stay until their leader sends for them
        if (RoamAround(group, member.Record, CellOfSprite(creature.hSprite), STEPS))
            return;
    }
}

// Lamps begin in the pavement, and other things hang on a wall: from where it is reached, if from anywhere.
static CellPoint CellBeside(const CellPoint& object)
{
    constexpr int NEAR = 2;
    // Levels are tried from the object's own outwards, the higher one first: for level 2 that is
    // 2, 3, 1, 4, and 0 is refused. Only the level of the result changes, since MoveGroupTo
    // searches the cells around it by itself.
    for (const int level : {object.z, object.z + 1, object.z - 1, object.z + 2, object.z - 2})
        for (int x = object.x - NEAR; x <= object.x + NEAR; x++)
            for (int y = object.y - NEAR; y <= object.y + NEAR; y++)
                if (level > 0 && CMonster::CanStandOn({x, y, level}))
                    return {object.x, object.y, level};
    return object;
}

// They keep to one thing until it is gone, unless there is no way to it or a wall hides it. The next one is
// near, if chance wants it.
bool CMonster::GoToTargetObject(MonsterGroup& group)
{
    constexpr int MOST_DRAWS = 100, NEAR = 1200;
    const auto isLeft = [this](int object) { return object != -1 && m_TargetObjects[object] != -1; };
    const auto leader = std::ranges::find_if(group.Members,
        [this](const GroupMember& member) { return member.Record != -1 && m_Records[member.Record].Alive; });
    // This exit also keeps the code below finite: past it at least one object is left, so the
    // modulo has a size above zero and the search that steps through the list must end.
    if (leader == group.Members.end() ||
        std::ranges::count(m_TargetObjects, -1) == std::ssize(m_TargetObjects))
        return false;
    const MonsterRecord& first = m_Records[leader->Record];
    int object = first.TargetObject;
    // The old object is kept only while this member is still busy or has a cell to go to. Idle
    // without a cell, it makes the group draw anew.
    const bool goesOn = isLeft(object) && (first.CurrentAction != HUNTER_IDLE || first.AttackX != -1);
    for (int draw = 0; draw < MOST_DRAWS && !goesOn; draw++)
    {
        object = GameRand() % static_cast<int>(m_TargetObjects.size());
        if (isLeft(object) && DistanceBetweenSprites(first.hSprite, m_TargetObjects[object]) <= NEAR)
            break;
    }
    // If no draw hit a near object, the last one drawn may be gone already. The search then goes
    // on from there and wraps at the end: with five slots, 4 is followed by 0. Distance no longer
    // counts here.
    while (!isLeft(object))
        object = (object + 1) % static_cast<int>(m_TargetObjects.size());
    group.Fixture = CellBeside(CellOfSprite(m_TargetObjects[object]));
    MoveGroupTo(group, group.Fixture);
    // All members carry the same index, so when the first living one dies, the next in the list
    // goes on with the same object.
    for (const GroupMember& member : group.Members)
        if (member.Record != -1)
            m_Records[member.Record].TargetObject = object;
    return true;
}

// Each member gets a cell of its own around the place, and the nearest sets off first.
void CMonster::MoveGroupTo(const MonsterGroup& group, const CellPoint& to, bool gathers)
{
    constexpr int FARTHEST = 4, TURNS_BETWEEN = 8;
    std::vector<CellPoint> taken;
    // Searches growing squares around the place, from the cell itself up to 9 by 9 cells. The
    // member's own cell is left out, so it does move, and so are cells given to earlier members.
    // The empty point returned at the end is recognised by its x of -1.
    const auto findCell = [&](const CellPoint& own)
    {
        for (int ring = 0; ring <= FARTHEST; ring++)
            for (int x = std::max(to.x - ring, 0); x <= std::min(to.x + ring, MAP_WIDTH - 1); x++)
                for (int y = std::max(to.y - ring, 0); y <= std::min(to.y + ring, MAP_DEPTH - 1); y++)
                    if (const CellPoint cell{x, y, to.z}; (x != own.x || y != own.y) &&
                                                          std::ranges::find(taken, cell) == taken.end() &&
                                                          CanStandOn(cell))
                        return cell;
        return CellPoint{};
    };

    struct Starter
    {
        int distance;
        int record;
    };
    std::vector<Starter> starters;
    for (const GroupMember& member : group.Members)
    {
        if (member.Record == -1 || !m_Records[member.Record].Alive || m_Records[member.Record].Stunned)
            continue;
        MonsterRecord& creature = m_Records[member.Record];
        const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
        // A member with a Delay still gets a cell below, but it is not in the starting order and
        // keeps the timer it has.
        if (!creature.Delay)
            starters.push_back({DistanceBetweenPoints(CellCorner(to), at), member.Record});
        // When gathering, a member at most four cells away on both axes has arrived: its cell is
        // cleared and it stays, instead of being shuffled round the object at each call.
        if (const CellPoint own = CellOfSprite(creature.hSprite);
            gathers && std::max(std::abs(own.x - to.x), std::abs(own.y - to.y)) <= FARTHEST)
        {
            creature.SetAttackCell({});
            creature.ForgetTarget();
            continue;
        }
        const CellPoint cell = findCell(CellOfSprite(creature.hSprite));
        if (cell.x == -1)
            continue;
        taken.push_back(cell);
        creature.SetAttackCell(cell);
        creature.ForgetTarget();
        ClearRoute(member.Record, true);
        creature.SetRouteCell({});
    }
    // Equal distances keep the order of the members. The timers then become 0, 8, 16 and so on, so
    // that the group does not set off all at once.
    std::ranges::stable_sort(starters, {}, &Starter::distance);
    for (size_t i = 0; i < starters.size(); i++)
        m_Records[starters[i].record].ActionTimer = static_cast<int32_t>(i) * TURNS_BETWEEN;
}

// --- Single creatures.

void CMonster::SetMoveTarget(int record, const CellPoint& to)
{
    constexpr int FARTHEST = 4;
    MonsterRecord& creature = m_Records[record];
    // The first standable cell in the growing squares wins. If there is none within four cells,
    // the creature's record stays as it was.
    for (int ring = 0; ring <= FARTHEST; ring++)
        for (int x = std::max(to.x - ring, 1); x <= std::min(to.x + ring, MAP_WIDTH - 1); x++)
            for (int y = std::max(to.y - ring, 1); y <= std::min(to.y + ring, MAP_DEPTH - 1); y++)
                if (CanStandOn({x, y, to.z}))
                {
                    creature.MoveTargetX = x;
                    creature.MoveTargetY = y;
                    creature.MoveTargetZ = to.z;
                    creature.SetRouteCell({});
                    creature.route.State = ROUTE_DIRECT;
                    creature.ActionTimer = GameRand() % 3;
                    return;
                }
}

void CMonster::FleeFromTarget(int record)
{
    constexpr int DISTANCE = 300;
    MonsterRecord& creature = m_Records[record];
    if (creature.TargetCreature == -1 || creature.TargetCreature == creature.PatrolMark)
        return;
    // The mark is set before a cell is looked for, so a flight that finds no cell is not tried
    // again from the same target.
    creature.PatrolMark = creature.TargetCreature; // it runs once from each
    creature.ActionTimer = 0;
    const float away = AngleBetweenSprites(creature.hSprite, creature.TargetCreature) + 180;
    if (const CellPoint cell = FindCellAlongHeading(creature.hSprite, away, DISTANCE); cell.x != -1)
        SetMoveTarget(record, cell);
}

void CMonster::MoveCarrierToOrder(int soldier)
{
    const SoldierRecord& wearer = g_lpPlayerCharacter->Soldiers()[soldier];
    if (wearer.CarrierCreature == -1)
        return;
    MonsterRecord& creature = m_Records[wearer.CarrierCreature];
    creature.SetAttackCell(wearer.OrderCell());
    // A timer left from an earlier order would otherwise hold the carrier back.
    creature.ActionTimer = 0;
}

// Each on the side of the owner where it is now, and on no cell of another one.
void CMonster::MoveOwnedCreatures(int soldier, const CellPoint& to)
{
    constexpr int STEPS = 5;
    const auto follows = [soldier](const MonsterRecord& creature)
    { return creature.InUse && creature.hSprite != -1 && creature.OwnerPlayer == soldier; };
    if (std::ranges::none_of(m_Records, follows)) // most have nobody, and the search takes long
        return;
    const SoldierRecord& owner = g_lpPlayerCharacter->Soldiers()[soldier];
    std::vector<ReachedCell> cells = FindPlacesAround(to, STEPS);
    for (MonsterRecord& creature : m_Records)
    {
        if (!follows(creature) || cells.empty())
            continue;
        // The bearing from owner to creature selects the cell, so those on the left stay on the
        // left. It must be read before it is erased, and erasing it keeps the next creature off
        // it. Once the cells run out, the remaining creatures keep their old orders.
        const auto cell = PickOnSide(cells, AngleBetweenSprites(owner.hSprite, creature.hSprite));
        creature.SetAttackCell(cell->cell);
        creature.CommandMode = owner.MoveSpeed;
        cells.erase(cell);
    }
}
