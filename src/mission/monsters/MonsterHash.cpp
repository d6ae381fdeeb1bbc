// What all machines must agree on about the creatures.

#include "mission/monsters/Monster.h"

// Feeds the state of the creatures into a StateHash, value by value, so that machines can be
// compared. CMonster::Hash is the entry: counters first, then the three parts of each record that
// has a type, then the shared lists, the groups and the pending spawns. The values and their order
// have to be the same on all machines. A new field that influences play belongs here too, or a
// difference in it shows up only once it has spread to a field that is hashed.
template <class... Lists> static void AddLists(StateHash& hash, const Lists&... lists)
{
    // The fold below runs this for one list after another, from left to right, so the order of the
    // arguments is part of the result.
    const auto add = [&hash](const auto& list)
    {
        for (const auto& value : list)
            hash.Add(value);
    };
    (add(lists), ...);
}

static void HashCell(StateHash& hash, const CellPoint& cell)
{
    hash.Add(cell.x, cell.y, cell.z);
}

static void HashLife(StateHash& hash, const MonsterRecord& creature)
{
    // Sprite handles are included, so machines must hand out sprites in the same order and not
    // merely show the same creatures.
    hash.Add(creature.MonsterType, creature.Variant, creature.GroupId, creature.Weapon, creature.AttackRange,
        creature.InUse, creature.Activated, creature.Alive, creature.Health, creature.Stunned,
        creature.StunCountdown, creature.Delay, creature.OwnerPlayer, creature.PowerSoldier,
        creature.TimerActive, creature.TimerTick, creature.hSprite, creature.SatyrState,
        creature.hBeastSprite, creature.hDisguiseSprite, creature.hOldBody);
    hash.Add(creature.MovingAnimation, creature.FiringAnimation, creature.CurrentAction,
        creature.PreviousAction, creature.Frame, creature.SubStep, creature.ActionTimer, creature.ActionTick,
        creature.ClassAction, creature.ClassPhase, creature.ClassCount, creature.ClassValue, creature.Stance,
        creature.Heading, creature.FacingCode, creature.BehaviourMode, creature.CommandMode,
        creature.FixedPosition, creature.LookAroundChance, creature.PatrolMark);
    AddLists(hash, creature.NextActions, creature.hSectionSprites);
}

static void HashFight(StateHash& hash, const MonsterRecord& creature)
{
    hash.Add(creature.GunModelKind, creature.BaseGunModelKind, creature.AltGunModelKind,
        creature.CarriesGrenades, creature.ShotCount, creature.AttackMoveTimer, creature.AimX, creature.AimY,
        creature.AimZ, creature.AimSpeed, creature.AimElevation, creature.AimHeading);
    hash.Add(creature.TargetCreature, creature.TargetKind, creature.TargetObject, creature.TargetCellX,
        creature.TargetCellY, creature.TargetCellZ, creature.AttackX, creature.AttackY, creature.AttackZ,
        creature.SightCount, creature.AlertFlag, creature.AlertX, creature.AlertY, creature.AlertZ,
        creature.HitAngle, creature.WasHit, creature.LastHitTick, creature.KillerCreature);
    AddLists(hash, creature.RecentX, creature.RecentY, creature.RecentZ);
    // Added member by member, as the rolls are a struct and not a plain number like the entries of
    // the lists above.
    for (const StealthRolls& rolls : creature.ReactionSlots)
        hash.Add(rolls.HideDue, rolls.NoticeDue);
}

static void HashWay(StateHash& hash, const MonsterRecord& creature)
{
    const Route& route = creature.route;
    hash.Add(route.State, route.Length, route.GoalX, route.GoalY, route.GoalZ, creature.RouteNode,
        creature.NodeDistance, creature.Level, creature.CellX, creature.CellY, creature.CellZ,
        creature.MoveTargetX, creature.MoveTargetY, creature.MoveTargetZ, creature.WaitingForCell,
        creature.WaitTurns, creature.BlockedCellX, creature.BlockedCellY);
    // Ends at the first waypoint with x -1, so what an earlier, longer route left behind it is not
    // compared. With x values 4, 7, -1, 9 two waypoints are added. The index is tested first, so a
    // full route does not read past its end.
    for (int i = 0; i < ROUTE_WAYPOINTS && route.WaypointX[i] != -1; i++)
        hash.Add(route.WaypointX[i], route.WaypointY[i], route.WaypointZ[i]);
    hash.Add(creature.RouteLocked, creature.StairKind, creature.StairWaitTurns, creature.HoldsStairLink,
        creature.RerouteTick, creature.StairLinkUp, creature.StairLinkDown, creature.StairUpEntry,
        creature.StairDownEntry, creature.StairEntryX, creature.StairEntryY, creature.StairExitX,
        creature.StairExitY, creature.StairTargetLevel);
}

static void HashGroup(StateHash& hash, const MonsterGroup& group)
{
    hash.Add(group.Id, group.Type, group.Variant, group.Behaviour, group.BaseBehaviour,
        group.CurrentBehaviour, group.Count, group.AliveCount, group.RespawnState, group.Trigger,
        group.Active, group.Alarmed, group.PreyTurn, group.PreyDistance, group.DeploymentPoint,
        group.DeploymentMode, group.WaypointCount, group.CurrentWaypoint);
    HashCell(hash, group.Fixture);
    HashCell(hash, group.Goal);
    // Unlike a route, all ten places go in, also those beyond WaypointCount. Leftovers there have
    // to agree as well.
    for (const CellPoint& waypoint : group.Waypoints)
        HashCell(hash, waypoint);
    // The order of the members counts, since Leader() takes the first one in play.
    for (const GroupMember& member : group.Members)
        hash.Add(member.Record, member.HomeRecord);
}

void CMonster::Hash(StateHash& hash) const
{
    hash.Add(m_nNextFreeRecord, m_nNextGroupId, m_nFramePhase, m_nWeaponsDropped);
    for (const MonsterRecord& creature : m_Records)
        if (creature.MonsterType != MONSTER_NONE)
        {
            HashLife(hash, creature);
            HashFight(hash, creature);
            HashWay(hash, creature);
        }
    AddLists(hash, m_DeathReported, m_TargetObjects);
    // Groups go in as the list has them, the newest first, so machines must also have made them in
    // the same order.
    for (const MonsterGroup& group : m_Groups)
        HashGroup(hash, group);
    // Variant, Behaviour and DeploymentMode are left out. QueueEmptyGroup copies them from the
    // group, whose own values are added above.
    for (const PendingSpawn& spawn : m_PendingSpawns)
        hash.Add(spawn.Type, spawn.Count, spawn.Countdown, spawn.GroupId);
}
