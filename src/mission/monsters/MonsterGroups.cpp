// Groups: how they are made, woken, emptied and brought back.

#include "campaign/GameState.h"
#include "campaign/LevelType.h"
#include "devices/SoundEffects.h"
#include "mission/level/Level.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "services/Pacing.h"
#include "services/Random.h"

#include <algorithm>

// Carries groups through their whole life. CreateGroup picks a deployment point and CreateGroupAt
// makes the members there; a group with a trigger is hidden at once. ActivateGroup wakes members,
// RemoveFromGroup takes them out of play, and QueueEmptyGroup either deletes an emptied group or
// gives it a pending slot, from which BringBackGroup revives it. Throughout, HomeRecord keeps the
// record of a member while Record turns to -1, and the used flag of a deployment point has to be
// given back whenever a group leaves it or fails to appear.
MonsterGroup* CMonster::FindGroup(int id)
{
    const auto group = std::ranges::find(m_Groups, id, &MonsterGroup::Id);
    return id == -1 || group == m_Groups.end() ? nullptr : &*group;
}

// --- Creation.

int CMonster::ChooseStart(const NewGroup& request, const CreatureTable& table)
{
    int kind = table.deploymentKind;
    // In this mission the brood starts where civilians do, whatever its table says.
    if (kind == POINT_BROOD && g_lpGameState->m_nMission == MISSION_MONASTERY)
        kind = POINT_CIVILIANS;
    return table.walks ? ChooseGroupPoint(kind, request.deploymentMode, false) : ChooseLairPoint(kind);
}

// Returns the id of the group, or -1 if the class, a start point or every member failed.
int CMonster::CreateGroup(const NewGroup& request)
{
    PumpEvents();
    if (!InitialiseMonsters(request.type))
        return -1;
    const CreatureTable& table = m_lpClassObjects[request.type]->Table();
    const int point = ChooseStart(request, table);
    if (point == -1)
        return -1;
    MonsterGroup* const group =
        CreateGroupAt(request, CellCorner(g_lpZoneMap->deployment.points[point].Cell()));
    if (!group)
    {
        // Nobody came, so the point must be free for other groups again.
        g_lpZoneMap->deployment.points[point].used = false;
        return -1;
    }
    group->DeploymentPoint = point;
    // Needs the finished group, since hiding goes through the member list and the group is found
    // by its id.
    if (group->Trigger > 0)
        HideGroup(*group);
    if (group->Behaviour == BEHAVIOUR_PATROL)
        SetUpPatrol(*group, request.patrolsNearby);
    return group->Id;
}

// The group is built apart and joins m_Groups once it has a member, so a failure leaves no empty
// group behind and uses up no id. The pointer returned leads into the list and holds until
// DeleteGroup.
MonsterGroup* CMonster::CreateGroupAt(const NewGroup& request, const WorldPoint& at)
{
    if (!InitialiseMonsters(request.type))
        return nullptr;
    MonsterGroup group{.Id = m_nNextGroupId,
        .Type = request.type,
        .Variant = request.variant,
        .Behaviour = request.behaviour,
        .BaseBehaviour = request.behaviour,
        .CurrentBehaviour = request.behaviour,
        .Count = request.count,
        .RespawnState = request.respawnState,
        .Trigger = request.trigger,
        .DeploymentMode = request.deploymentMode};
    int variant = m_lpClassObjects[request.type]->ChooseVariant(request);
    for (int i = 0; i < request.count; i++)
    {
        const int record = CreateMonster(request.type,
            {.variant = variant, .at = at, .behaviourMode = request.behaviourMode, .isLeader = i == 0});
        // The first creature gets the leading variant, the rest variant 0.
        if (request.type == MONSTER_FAITHFUL && variant == LED_VARIANT)
            variant = 0; // one is enough
        if (record == -1)
            continue;
        m_Records[record].GroupId = group.Id;
        m_Records[record].GroupBehaviour = request.behaviour;
        // Inserted in front: records 4, 5 and 6 end up as 6, 5, 4. Leader() therefore gives 6,
        // although record 4 was made with isLeader.
        group.Members.insert(group.Members.begin(), {record, record});
    }
    if (group.Members.empty())
        return nullptr;
    // Only who exists counts, or the group would wait for the others for ever.
    group.AliveCount = static_cast<int32_t>(group.Members.size());
    // If 5 were asked for and 3 could be made, Count stays 5 and AliveCount is 3.
    m_nNextGroupId++;
    return &m_Groups.emplace_front(std::move(group));
}

// It waits for its trigger, out of play.
void CMonster::HideGroup(MonsterGroup& group)
{
    // RemoveFromGroup has to come first, as it does nothing for a record whose sprite is already
    // -1. It also sets Record to -1, which is why both calls go by HomeRecord.
    for (const GroupMember& member : group.Members)
    {
        RemoveFromGroup(member.HomeRecord, false);
        FreeSprite(member.HomeRecord);
    }
}

void CMonster::SetUpPatrol(MonsterGroup& group, bool staysNear)
{
    constexpr int FEWEST = 3, NEAREST = 100, MOST_DRAWS = 100;
    const int leader = group.Leader();
    // A group with a trigger has been hidden by now, so it has no leader and gets no waypoints.
    if (leader == -1)
        return;
    const int sprite = m_Records[leader].hSprite;
    // Gives 3 to 6 waypoints.
    group.WaypointCount = FEWEST + GameRand() % 4;
    bool hasAny = false;
    for (int i = 0, draw = 0; i < group.WaypointCount && draw < MOST_DRAWS; draw++)
    {
        const int heading = GameRand() % 360;
        // Drawn even if the group stays near, so both cases use up the same number of random
        // draws. Otherwise the distance is 100 to 199.
        const int way = GameRand() % NEAREST;
        const int distance = staysNear ? 0 : NEAREST + way;
        CellPoint cell = FindCellAlongHeading(sprite, static_cast<float>(heading), distance);
        Route route;
        if (cell.x != -1 && !SearchRoute(leader, cell, false, route))
            cell = {};
        hasAny |= cell.x != -1;
        // Draws are thrown away until the first one with a cell. After that each draw fills a
        // place, even one that found nothing, so a waypoint may have x -1. The limit on draws ends
        // the loop where no cell can be reached.
        if (hasAny)
            group.Waypoints[i++] = cell;
    }
}

// --- Waking.

void CMonster::ActivateGroup(MonsterGroup& group)
{
    // Members already awake are left alone, so waking a group twice does not start them anew. A
    // hidden group has nobody in play, and for it this comes down to setting Active.
    for (const GroupMember& member : group.Members)
        if (member.Record != -1 && !g_lpMonster->m_Records[member.Record].Activated)
        {
            MonsterRecord& creature = g_lpMonster->m_Records[member.Record];
            // Set before Wake, so the class code already finds a living creature.
            creature.Alive = creature.Activated = 1;
            g_lpMonster->ClassOf(member.Record).Wake(member.Record);
        }
    group.Active = 1;
}

bool CMonster::IsSpellbound(const MonsterGroup& group)
{
    constexpr int INNER_HALL = 1;
    return group.Type == MONSTER_MATRIARCH && !group.Active &&
           g_lpLevel->m_nLevelType == LEVEL_MONASTERY_INSIDE && g_lpLevel->m_nZone == INNER_HALL;
}

// Groups with RESPAWN_NEVER are passed over unless all is set, so after ClearGroupStates an
// ordinary trigger wakes nobody. Returns whether a group was woken.
static bool WakeGroups(std::list<MonsterGroup>& groups, int trigger, bool all)
{
    bool woke = false;
    for (MonsterGroup& group : groups)
        if (!group.Active && group.Trigger == trigger && (group.RespawnState != RESPAWN_NEVER || all))
        {
            CMonster::ActivateGroup(group);
            woke = true;
        }
    return woke;
}

bool CMonster::ActivateGroupsOnTrigger(int trigger)
{
    return WakeGroups(m_Groups, trigger, false);
}

bool CMonster::ForceActivateGroupsOnTrigger(int trigger)
{
    return WakeGroups(m_Groups, trigger, true);
}

// --- The end of a creature, and of a group.

void CMonster::RemoveFromGroup(int record, bool heard)
{
    constexpr int SOUND = 10;
    MonsterRecord& creature = m_Records[record];
    // Without a sprite the creature has been removed before, and -1 must not be used as an index
    // into m_CreatureIds below.
    if (creature.hSprite == -1)
        return;
    if (heard && g_pSoundEffects)
    {
        const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
        g_pSoundEffects->PlayAt(SOUND, at.x, at.y, at.z, CSoundEffects::Cached);
    }
    if (MonsterGroup* const group = FindGroupOfMonster(record))
        for (GroupMember& member : group->Members)
            if (member.Record == record)
            {
                // HomeRecord stays, so that BringBackGroup still knows which record to revive.
                member.Record = -1;
                group->AliveCount--;
            }

    // Given back while the record still knows which link it holds; others could find it taken
    // otherwise.
    ReleaseStairLink(record);
    creature.InUse = creature.Alive = 0;
    m_CreatureIds[creature.hSprite] = -1;
    // Creatures aim at sprites, while the squad is told the record. The sprite itself stays, so a
    // body can remain lying.
    for (MonsterRecord& other : m_Records)
        if (other.TargetCreature == creature.hSprite)
            other.ForgetTarget();
    g_lpPlayerCharacter->ForgetTarget(record);
}

// Soldiers remember groups by id, so the id is wiped there as well. References to the group are
// dead after this call.
void CMonster::DeleteGroup(int id)
{
    for (SoldierRecord& soldier : g_lpPlayerCharacter->Soldiers())
        std::ranges::replace(soldier.AttackingGroups, id, -1);
    std::erase_if(m_Groups, [id](const MonsterGroup& group) { return group.Id == id; });
}

void CMonster::ClearGroupStates()
{
    for (MonsterGroup& group : m_Groups)
        group.RespawnState = RESPAWN_NEVER;
}

// --- Coming back.

// An emptied group waits for its turn to come back, or is gone.
void CMonster::QueueEmptyGroup(MonsterGroup& group)
{
    // The point is free for others while the group is away; BringBackGroup chooses a new one.
    if (group.DeploymentPoint != -1)
        g_lpZoneMap->deployment.points[group.DeploymentPoint].used = false;
    if (group.RespawnState == RESPAWN_NEVER)
        return DeleteGroup(group.Id);
    const auto isFree = [](const PendingSpawn& spawn) { return spawn.Type == -1; };
    const auto slot = std::ranges::find_if(m_PendingSpawns, isFree);
    if (slot == m_PendingSpawns.end())
        return; // the next turn tries again
    *slot = {.Type = group.Type,
        .Count = group.Count,
        .Variant = group.Variant,
        .Behaviour = group.BaseBehaviour,
        .Countdown = g_lpGameState->m_nMission == MISSION_GUARDED_DEVICE ? 150 : 10,
        .GroupId = group.Id,
        .DeploymentMode = group.DeploymentMode};
    // The slot is already filled, so this one return still takes place. When the group is emptied
    // again, it is deleted.
    if (group.RespawnState == RESPAWN_ONCE)
        group.RespawnState = RESPAWN_NEVER;
    group.Active = group.Alarmed = 0;
}

void CMonster::BringBackGroup(int slot)
{
    constexpr int FIRST_WAVE = 10;
    // Emptied before anything can fail, so the slot is free again even if the group no longer
    // exists.
    const PendingSpawn spawn = std::exchange(m_PendingSpawns[slot], {});
    MonsterGroup* const group = FindGroup(spawn.GroupId);
    if (!group)
        return;
    const int point =
        ChooseGroupPoint(m_lpClassObjects[group->Type]->Table().deploymentKind, spawn.DeploymentMode, true);
    if (point == -1)
        return DeleteGroup(group->Id); // or the mission would wait for it for ever
    group->DeploymentPoint = point;
    group->BaseBehaviour = group->CurrentBehaviour = spawn.Behaviour;
    group->CurrentWaypoint = 0;
    group->Active = group->Alarmed = 0;
    group->AliveCount = 0;
    for (GroupMember& member : group->Members)
    {
        constexpr int IN_A_HURRY = 2;
        // All members are sent to the same point, and each has to find room near it. One that
        // fails stays out with Record -1 but keeps its HomeRecord for the next return.
        const bool lives = RecreateMonsterModel(member.HomeRecord, point, IN_A_HURRY);
        member.Record = lives ? member.HomeRecord : -1;
        // Adds 1 for a revived member and 0 for another: of 5 members with room for 3, AliveCount
        // becomes 3.
        group->AliveCount += lives;
    }
    if (group->AliveCount == 0)
    {
        g_lpZoneMap->deployment.points[point].used = false;
        return DeleteGroup(group->Id);
    }
    // Groups with these triggers are woken right away. Others, such as those with TRIGGER_AMBUSH,
    // come back asleep unless the mission is the guarded device.
    const bool comesAtOnce = g_lpGameState->m_nMission == MISSION_GUARDED_DEVICE || group->Trigger == 1 ||
                             group->Trigger == 2 || group->Trigger >= FIRST_WAVE;
    if (comesAtOnce)
        ActivateGroup(*group);
}
