#pragma once

#include "map/Geometry.h"

#include <array>
#include <cstdint>
#include <vector>

// What a group does when nobody disturbs it.
enum GroupBehaviour : int32_t
{
    BEHAVIOUR_RETURN = 0, // to its first behaviour
    BEHAVIOUR_STAY = 1,
    BEHAVIOUR_PATROL = 2,
    BEHAVIOUR_HOLD = 3, // near its goal
    BEHAVIOUR_WANDER = 4,
    BEHAVIOUR_DESTROY_OBJECTS = 5,
    BEHAVIOUR_ATTACK = 6,
    BEHAVIOUR_GATHER = 7, // at an object of the mission
};

enum RespawnState : int32_t
{
    RESPAWN_NEVER = 0,
    RESPAWN_ALWAYS = 1,
    RESPAWN_ONCE = 2,
};

// The trigger of those who wait behind the walls of a lair.
constexpr int32_t TRIGGER_AMBUSH = 3;

// How a group finds the place where it enters play.
enum DeploymentMode : int32_t
{
    DEPLOY_NOWHERE = -1,
    DEPLOY_ANYWHERE = 0,
    DEPLOY_ANYWHERE_AGAIN = 1, // also where others have been before
    DEPLOY_FAR_AWAY = 2,
    DEPLOY_ON_MAIN_LEVEL = 3,
    DEPLOY_NEAR_SQUAD = 4,
    DEPLOY_BY_MISSION = 5,
    DEPLOY_WITHOUT_DISTANCE = 6,
};
constexpr int FAR_FROM_SQUAD = 500;

struct GroupMember
{
    int32_t Record = -1;     // -1 while it is out of play
    int32_t HomeRecord = -1; // where it comes back to life
};

constexpr int MOST_WAYPOINTS = 10;

// Creatures that enter play together, share a target and walk as one.
struct MonsterGroup
{
    int32_t Id = -1;
    int32_t Type = -1; // MonsterType of the members
    int32_t Variant = 0;
    int32_t Behaviour = BEHAVIOUR_RETURN; // the one it was made with
    int32_t BaseBehaviour = BEHAVIOUR_RETURN;
    int32_t CurrentBehaviour = BEHAVIOUR_RETURN;
    int32_t Count = 0;      // of members, whenever the group is made
    int32_t AliveCount = 0; // in play
    int32_t RespawnState = RESPAWN_NEVER;
    int32_t Trigger = 0; // 0: the squad's coming wakes it
    int32_t Active = 0;
    int32_t Alarmed = 0;      // saw a mate die
    int32_t PreyTurn = 0;     // when it last saw the civilian it hunts, or came nearer
    int32_t PreyDistance = 0; // how near it was then
    int32_t DeploymentPoint = -1;
    int32_t DeploymentMode = DEPLOY_NOWHERE;
    CellPoint Fixture{}; // the object that it destroys
    CellPoint Goal{};
    std::array<CellPoint, MOST_WAYPOINTS> Waypoints{};
    int32_t WaypointCount = 0;
    int32_t CurrentWaypoint = 0;
    std::vector<GroupMember> Members{}; // the youngest first

    int32_t Leader() const // the record of the first one in play, or -1
    {
        for (const GroupMember& member : Members)
            if (member.Record != -1)
                return member.Record;
        return -1;
    }
};

// A group that comes back when its countdown ends.
struct PendingSpawn
{
    int32_t Type = -1; // -1: the place is free
    int32_t Count = -1;
    int32_t Variant = -1;
    int32_t Behaviour = -1;
    int32_t Countdown = -1; // turns
    int32_t GroupId = -1;
    int32_t DeploymentMode = -1;
};

constexpr int32_t LED_VARIANT = 3; // the first member leads such a group

// What CMonster::CreateGroup makes of a group.
struct NewGroup
{
    int32_t type = -1;
    int32_t count = 0;
    int32_t behaviour = BEHAVIOUR_WANDER;
    bool patrolsNearby = false;
    int32_t variant = 0;
    int32_t respawnState = RESPAWN_NEVER;
    int32_t behaviourMode = 0; // of its members
    int32_t trigger = 0;
    int32_t deploymentMode = DEPLOY_FAR_AWAY;
    int32_t forcedVariant = -1;
};
