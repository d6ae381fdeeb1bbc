#pragma once

#include "map/Route.h"
#include "mission/units/AnimationSlot.h"
#include "mission/units/Unit.h"
#include "network/MonsterType.h"
#include "render/Direct3D.h"

#include <array>
#include <cstdint>
#include <string>

constexpr int MAX_MONSTERS = 128;
constexpr int GIANT_PARTS = 4;

enum CreatureTargetKind : int32_t
{
    CREATURE_TARGET_NONE = 0,
    CREATURE_TARGET_SOLDIER = 1,
    CREATURE_TARGET_OTHER = 2, // a civilian, and for civilians a creature
    CREATURE_TARGET_ATTACKER = 3,
};

// Whether a creature overlooks a soldier is not decided anew every turn. By the turn counter.
struct StealthRolls
{
    int32_t HideDue = -1;
    int32_t NoticeDue = -1;
};

// One creature; its place in the table is its own until the location ends, also when its group comes back
// from the dead. -1 stands for none in all ids, cells and headings. Standing levels are one above the floor.
struct MonsterRecord
{
    // What it is.
    int32_t MonsterType = MONSTER_NONE; // -1 while the place is free
    int32_t Variant = 0;
    int32_t GroupId = -1;
    int32_t FootprintWidth = -1;  // cells of a square
    int32_t FootprintHeight = -1; // levels
    int32_t ClearanceClass = -1;  // of the floors that it walks on
    int32_t Weapon = 0;           // its row of statistics
    int32_t AttackRange = 0;      // world units
    std::array<SharedMesh, GIANT_PARTS> ModelParts;
    std::string SkinName;
    std::string DisguiseSkinName;

    // Whether it takes part.
    int32_t InUse = 0;     // from its creation until it leaves the game
    int32_t Activated = 0; // its group has woken
    int32_t Alive = 0;
    int32_t Health = 0;
    int32_t Stunned = 0;
    int32_t StunCountdown = 0; // turns
    int32_t Delay = 0;         // turns until it acts
    int32_t OwnerPlayer = -1;  // the soldier whom a civilian follows
    int32_t PowerSoldier = -1; // whose power holds it, or for whom it stands in
    int32_t TimerActive = 0;   // charges that go off on it
    int32_t TimerTick = 0;     // when, by the mission clock

    // Its sprites. They are its own only as long as they are in use: -1 as soon as the slot goes.
    int32_t hSprite = -1;
    std::array<int32_t, GIANT_PARTS> hSectionSprites = AllEmpty<GIANT_PARTS>(); // the first is hSprite
    int32_t SatyrState = 0; // 9 in human form, 3 as a beast
    int32_t hBeastSprite = -1;
    int32_t hDisguiseSprite = -1;
    int32_t hOldBody = -1;   // of its last life
    int32_t SpawnHeight = 0; // of the floor around a giant, which stands in a pit

    // Its animations.
    const AnimationSlot* lpAnimationSlot = nullptr;
    AnimationQueue NextActions = AllEmpty<ANIMATION_QUEUE>(); // animations
    int32_t MovingAnimation = 0;                              // the one that is played walks
    int32_t FiringAnimation = 0;                              // it strikes or shoots
    int32_t AnimationVariant = 0;

    // What it does.
    int32_t CurrentAction = 0; // by its class
    int32_t PreviousAction = -1;
    int32_t Frame = 0; // the step within the action
    int32_t SubStep = 0;
    int32_t ActionTimer = 0;
    int32_t ActionTick = 0; // by the mission clock
    int32_t ClassAction = 0;
    int32_t ClassPhase = 0;
    int32_t ClassCount = 0;
    int32_t ClassValue = 0;
    int32_t Stance = STANCE_STAND;
    int32_t Heading = 0;
    int32_t FacingCode = 0;    // 1 to 4: towards -y, +x, +y and -x
    int32_t BehaviourMode = 0; // 2: in a hurry
    int32_t GroupBehaviour = 0;
    int32_t CommandMode = 0; // 2: runs, since a player leads it
    int32_t FixedPosition = 0;
    int32_t LookAroundChance = 0; // per cent
    int32_t PatrolMark = -1;

    // Its guns.
    int32_t GunModelKind = -1; // in the hand, 0 to 23
    int32_t GunAttachment = -1;
    int32_t BaseGunModelKind = 0;
    int32_t AltGunModelKind = 0; // a leader's heavy one
    int32_t CarriesGrenades = 0;
    int32_t ShotCount = -1;
    int32_t AttackMoveTimer = -1; // by the turn counter
    float AimX = 0;               // a throw that was worked out before it
    float AimY = 0;
    float AimZ = 0;
    float AimSpeed = 0;
    float AimElevation = 0;
    float AimHeading = 0;

    // Whom it fights.
    int32_t TargetCreature = -1; // a sprite
    int32_t TargetKind = CREATURE_TARGET_NONE;
    int32_t TargetObject = -1; // in the list of the Faithful
    int32_t TargetCellX = -1;  // for which the attacking position was chosen
    int32_t TargetCellY = -1;
    int32_t TargetCellZ = -1;
    int32_t AttackX = -1; // the attacking position
    int32_t AttackY = -1;
    int32_t AttackZ = -1;
    int32_t SightCount = 0;
    std::array<StealthRolls, MAX_SQUAD> ReactionSlots; // by soldier
    int32_t AlertFlag = 0;                             // there is something to look at
    int32_t AlertX = -1;
    int32_t AlertY = -1;
    int32_t AlertZ = -1;
    std::array<int32_t, 2> RecentX{-1, -1};
    std::array<int32_t, 2> RecentY{-1, -1};
    std::array<int32_t, 2> RecentZ{-1, -1};

    // Who fights it.
    int32_t HitAngle = 0; // heading of the last hit
    int32_t WasHit = 0;
    int32_t LastHitTick = -1;    // by the mission clock
    int32_t KillerCreature = -1; // the sprite of a soldier whom it could not hear

    // Its way.
    Route route;
    int32_t RouteNode = 0;
    int32_t NodeDistance = -1; // to that waypoint, one turn ago
    int32_t Level = 0;
    int32_t CellX = -1; // where the route leads
    int32_t CellY = -1;
    int32_t CellZ = -1;
    int32_t MoveTargetX = -1; // of a walk without waypoints
    int32_t MoveTargetY = -1;
    int32_t MoveTargetZ = -1;
    int32_t WaitingForCell = 0;
    int32_t WaitTurns = 0;   // for how long
    int32_t RerouteTick = 0; // by the turn counter: not before that it looks for a way round again
    int32_t BlockedCellX = -1;
    int32_t BlockedCellY = -1;
    int32_t RouteLocked = 0; // 1 on stairs or a ladder, 2 waits at one
    int32_t StairKind = 0;   // 2 is a ladder
    int32_t StairWaitTurns = 0;
    int32_t HoldsStairLink = 0;
    int32_t StairLinkUp = -1;
    int32_t StairLinkDown = -1;
    int32_t StairUpEntry = -1;
    int32_t StairDownEntry = -1;
    int32_t StairEntryX = -1;
    int32_t StairEntryY = -1;
    int32_t StairExitX = -1;
    int32_t StairExitY = -1;
    int32_t StairTargetLevel = 0;

    // People, and soldiers in any shape: nobody has to get them out of his way by force.
    bool IsFriend() const { return MonsterType == MONSTER_CIVILIAN || PowerSoldier != -1; }
    CellPoint AttackCell() const { return {AttackX, AttackY, AttackZ}; }
    CellPoint RouteCell() const { return {CellX, CellY, CellZ}; }
    void SetAttackCell(const CellPoint& cell)
    {
        AttackX = cell.x;
        AttackY = cell.y;
        AttackZ = cell.z;
    }
    void SetRouteCell(const CellPoint& cell)
    {
        CellX = cell.x;
        CellY = cell.y;
        CellZ = cell.z;
    }
    void ForgetTarget()
    {
        TargetCreature = -1;
        TargetKind = CREATURE_TARGET_NONE;
    }
};
