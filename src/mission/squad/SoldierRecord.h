#pragma once

#include "campaign/KitRecord.h"
#include "display/ImageFile.h"
#include "map/Geometry.h"
#include "map/Route.h"
#include "mission/squad/EvasiveMove.h"
#include "mission/squad/SoldierAction.h"
#include "mission/units/Unit.h"
#include "render/MapEventClass.h"

#include <array>
#include <cstdint>
#include <string>

enum SoldierKind : int32_t
{
    SOLDIER_OWN = 0,
    SOLDIER_SHADOW = 1, // of an own soldier: shows the power at work
    SOLDIER_SHADOW_OF_ALLY = 2,
    SOLDIER_COMPANION = 3,
    SOLDIER_ALLY = 4,   // another player's
    SOLDIER_NOBODY = 5, // the place was never filled
};
constexpr bool IsPlayersSoldier(int32_t kind)
{
    return kind == SOLDIER_OWN || kind == SOLDIER_ALLY;
}
// The double that a power shows. It can be led, but has neither hands nor a body that can be hurt.
constexpr bool IsDouble(int32_t kind)
{
    return kind == SOLDIER_SHADOW || kind == SOLDIER_SHADOW_OF_ALLY;
}
constexpr int PLACES_TO_DOUBLE = 4; // in the squad

enum SoldierSpeciality : int32_t
{
    SPECIALITY_EXPLOSIVES = 1,
    SPECIALITY_HEALER = 2,
    SPECIALITY_SHIELD = 3,
    SPECIALITY_HIDER = 4,
    SPECIALITY_SHAPES = 5, // takes those of creatures
    SPECIALITY_CARRIER = 6,
    SPECIALITY_TOUGH = 7,
};

enum SoldierPace : int32_t // values of MoveSpeed
{
    PACE_JOG = 1,
    PACE_RUN = 2,
    PACE_WALK = 3, // and no fight unless it is ordered
};

enum GoalMode : int32_t
{
    GOAL_NEAR_OBJECT = 0,
    GOAL_NEAR_CAR = 1,
    GOAL_SOLDIER = 3, // to follow
    GOAL_CELL = 4,    // to keep
};

// Of FireTargetKind, which is the class of what is fired at.
constexpr bool IsUnitTarget(int kind)
{
    return kind == EVENT_CLASS_CREATURE || kind == EVENT_CLASS_SOLDIER;
}
// Neither the ground nor anybody who could step aside.
constexpr bool IsThing(int kind)
{
    return !IsUnitTarget(kind) && kind != EVENT_CLASS_CREATURE_UNCREDITED && kind != EVENT_CLASS_GROUND;
}

// What the weapon in hand is to whoever fires it: values of HeldWeaponClass. The others are guns whose
// bullets hit at once.
enum HeldWeapon : int32_t
{
    HELD_NOTHING = 0,
    HELD_PISTOL = 1,
    HELD_RIFLE = 2,
    HELD_MACHINE_GUN = 3,
    HELD_MACHINE_PISTOL = 4,
    HELD_MINIGUN = 5,
    HELD_ROCKET = 6, // one, in a launcher that is thrown away
    HELD_GRENADE_LAUNCHER = 7,
    HELD_SHOTGUN = 8,
    HELD_LONG_RIFLE = 9,
    HELD_BEAM = 10,
    HELD_FLAMES = 11,
    HELD_RING_GUN = 12, // from here on weapons of the brood, stronger when several fire together
    HELD_PLASMA_GUN = 13,
    HELD_EMBER_GUN = 14,
    HELD_BORER = 15,
    HELD_THROWABLE = 16,
};

constexpr bool IsTooHeavyToFireLying(int heldWeaponClass)
{
    return heldWeaponClass == HELD_MINIGUN || heldWeaponClass == HELD_FLAMES ||
           heldWeaponClass == HELD_EMBER_GUN;
}

constexpr int INVENTORY_SLOTS = 60;
constexpr int BEARABLE_PANIC = 90; // above it a soldier obeys nobody
constexpr int NO_UNIT = 999;       // the target of those who fire at a place or a thing
constexpr int SOLDIER_ID = 1000;   // targets from here on are soldiers, below creatures
constexpr int MAX_ATTACKERS = 20;  // that a soldier keeps an eye on

struct AnimationSlot;

// What a soldier is told to do, and with what.
struct SoldierOrder
{
    int32_t Action = -1;
    CellPoint Cell;
    int32_t Param1 = -1;
    int32_t Param2 = -1;

    bool IsGiven() const { return Action != -1; }
};

// What was said lately, so that nobody says it again and again.
struct SoldierCues
{
    int32_t EngagedPlayed = 0;
    int32_t EngagedCalls = 0;
    int32_t HurtPlayed = 0;
    int32_t HurtCalls = 0;
    int32_t FiringPlayed = 0;
    int32_t FiringCalls = 0;
};

// What a soldier is busy with. It ends with every zone that the squad leaves.
struct SoldierTask
{
    // What it does.
    int32_t CurrentAction = ACTION_CREATED;
    int32_t ActionLock = 0; // while nothing may interrupt it
    int32_t ActionX = 0;
    int32_t ActionY = 0;
    int32_t ActionLevel = 0;
    int32_t ActionCounter = 0;
    int32_t ActionCount = 0; // how high above the ground it searches; from 2 on it stands
    int32_t SearchDelay = 0; // turns for each round
    int32_t SearchTurns = 0;
    int32_t PutDownItem = 0;          // or a HandledThing
    int32_t PendingBlasts = 0;        // of charges that are stuck to the soldier
    int32_t PendingBlastTime = 0;     // step of the mission clock
    int32_t EvasionKind = NO_EVASION; // the move asked for in this turn
    int32_t LastEvasionTime = -1;
    std::array<int32_t, 15> ItemList = AllEmpty<15>(); // offered by a search
    int32_t Stance = STANCE_STAND;
    int32_t PendingPower = 0;
    int32_t ActivePower = 0;
    int32_t PowerTimer = 0;
    int32_t PowerTarget = -1;     // a creature's sprite
    int32_t CarrierCreature = -1; // whose shape it wears
    int32_t TakesShape = 0;       // that of the target, by its speciality, until it is back in its own

    // Its orders.
    int32_t PendingOrder = -1;
    int32_t PendingOrderArg = 0;
    int32_t OrderX = -1;
    int32_t OrderY = -1;
    int32_t OrderLevel = -1;
    int32_t OrderParam1 = -1;
    int32_t OrderParam2 = -1;
    int32_t OrderDelay = 0;
    int32_t OrderReady = 0;
    SoldierOrder DeferredOrder; // taken up again after a fight that nobody ordered
    int32_t WalkOnForward = 0;  // the key for a step ahead starts a walk
    int32_t GoalActive = 0;
    int32_t GoalMode = GOAL_NEAR_OBJECT;
    int32_t GoalX = -1; // or who is followed
    int32_t GoalY = -1;
    int32_t GoalLevel = -1;
    int32_t WaypointCount = 0;
    int32_t WaypointListIndex = -1;
    std::array<int32_t, 100> WaypointX = AllEmpty<100>();
    std::array<int32_t, 100> WaypointY = AllEmpty<100>();
    std::array<int32_t, 100> WaypointZ = AllEmpty<100>();

    // Its way.
    Route route;
    int32_t WaypointIndex = 0;
    int32_t LastWaypointDistance = -1;
    int32_t ResetCellX = -1; // where the route leads
    int32_t ResetCellY = -1;
    int32_t ResetCellLevel = -1;
    int32_t WaitingForCell = 0;
    int32_t WaitTurns = 0; // for how long
    int32_t WaitCellX = -1;
    int32_t WaitCellY = -1;
    int32_t StairWait = 0;
    int32_t StairWaitTurns = 0; // at this link, whether it waits now or not
    int32_t HoldsStairLink = 0;
    int32_t StairPhase = 0; // 1 climbs, 2 on the rungs of a ladder
    int32_t StairKind = 0;  // 2 is a ladder
    int32_t StairDirection = 0;
    int32_t StairStep = 0;
    int32_t StairEntryX = -1;
    int32_t StairEntryY = -1;
    int32_t StairExitX = -1;
    int32_t StairExitY = -1;
    int32_t StairLinkUp = -1;
    int32_t StairLinkDown = -1;
    int32_t StairUpEntry = -1;
    int32_t StairDownEntry = -1;
    int32_t TargetLevel = -1;
    int32_t RunOnStairs = -1;
    SoldierOrder SavedOrder; // that the climb interrupts

    // Whom it fights.
    int32_t TargetMonster = -1;
    int32_t LastTarget = -1;
    int32_t AimState = -1;
    int32_t FireTarget = -1; // a creature, or a soldier from SOLDIER_ID on
    int32_t FireTargetKind = -1;
    int32_t FireTargetId = -1;
    int32_t FireTargetX = -1;
    int32_t FireTargetY = -1;
    int32_t FireTargetLevel = -1;
    int32_t FireTolerance = -1;
    int32_t TargetSpare = -1;    // the attacker who aims at it
    int32_t DeferredTarget = -1; // the nearest who attacks it
    int32_t TickStamp = -1;
    int32_t MayApproach = 0; // since an order to attack
    int32_t Retaliating = 0;
    int32_t UnseenAttacker = 0; // its gun has a silencer
    int32_t AttackerCount = 0;
    std::array<int32_t, MAX_ATTACKERS> AttackerFlags{};
    std::array<int32_t, MAX_ATTACKERS> Attackers = AllEmpty<MAX_ATTACKERS>();
    std::array<int32_t, MAX_ATTACKERS> AttackerSpare = AllEmpty<MAX_ATTACKERS>(); // distances
    std::array<int32_t, 2> AttackingGroups{-1, -1};
    int32_t BurstShots = 0;

    CellPoint OrderCell() const { return {OrderX, OrderY, OrderLevel}; }
    CellPoint ActionCell() const { return {ActionX, ActionY, ActionLevel}; }
    CellPoint FireTargetCell() const { return {FireTargetX, FireTargetY, FireTargetLevel}; }
    bool HasFireOrder() const { return FireTolerance != -1; } // for a place or a thing

    // It sets out as soon as it can.
    void SetOrder(int order, const CellPoint& to)
    {
        PendingOrder = order;
        PendingOrderArg = 0;
        OrderDelay = 0;
        OrderX = to.x;
        OrderY = to.y;
        OrderLevel = to.z;
    }
    void SetOrder(const SoldierOrder& order)
    {
        SetOrder(order.Action, order.Cell);
        OrderParam1 = order.Param1;
        OrderParam2 = order.Param2;
    }
    // What it is on its way to do.
    SoldierOrder OrderUnderWay() const
    {
        if (route.State != ROUTE_READY || !IsOnWay(CurrentAction))
            return {};
        const bool isBeside = CurrentAction == ACTION_GO_SEARCH || CurrentAction == ACTION_GO_GIVE;
        return {CurrentAction, isBeside ? ActionCell() : route.Goal(), PutDownItem, ActionCounter};
    }
    // What it was told last, also while a fight or a climb keeps it from that.
    SoldierOrder LastOrder() const
    {
        if (DeferredOrder.IsGiven())
            return DeferredOrder;
        if (PendingOrder != -1)
            return {PendingOrder, OrderCell(), OrderParam1, OrderParam2};
        return IsClimbing(CurrentAction) ? SavedOrder : OrderUnderWay();
    }
    void SetActionCell(const CellPoint& cell)
    {
        ActionX = cell.x;
        ActionY = cell.y;
        ActionLevel = cell.z;
    }
    bool IsTurning() const // while it lies; all others turn at once
    {
        return CurrentAction == ACTION_TURN_RIGHT || CurrentAction == ACTION_TURN_LEFT;
    }
    // From the last steps before the stairs until it is off them.
    bool IsOnStairs() const { return StairPhase != 0 || IsStairApproach(CurrentAction); }

    // It stopped only for a burst. From cover it goes on when nobody attacks it any more.
    bool IsPassing() const
    {
        return DeferredOrder.IsGiven() && (!Retaliating || DeferredOrder.Action == ACTION_MOVE_AUTO);
    }

    // It keeps to no place and follows nobody any more.
    void DropGoal()
    {
        GoalActive = 0;
        GoalX = GoalY = GoalLevel = -1;
    }
};

// What a soldier is and has: it lasts while the squad goes from zone to zone, and is the same on every
// machine. Numbers only, as in SoldierTask: both are hashed whole.
struct SoldierState
{
    // Who it is.
    int32_t RosterSlot = -1; // counted from 1
    int32_t Team = 0;
    int32_t Female = 0;
    int32_t VoiceBase = 0;     // the first sound of the voice
    int32_t ArmourVariant = 1; // 2 to 6 wear some
    int32_t ArmourItem = -1;
    int32_t ZoneAtCreation = -1; // the zone where it is; it moves with the squad

    // Whether and how it takes part.
    int32_t Present = 0; // on the map
    int32_t Dead = 0;    // or out of the mission
    int32_t Selected = 0;
    int32_t Leader = 0; // of the companion: the player who chose it last
    int32_t Health = 0;
    int32_t MaxHealth = 0;
    int32_t MaxHealthAtStart = 0;
    int32_t StartHealth = 0;       // the lowest of the mission
    int32_t HealthChangeTicks = 0; // since the last change; the hosts' word waits until it is over
    int32_t DelayedHealth = -1;    // what a boost falls back to
    int32_t DelayedHealthTicks = -1;
    int32_t Wounded = 0; // below a fifth
    int32_t Panic = 0;   // up to BEARABLE_PANIC nothing happens
    int32_t PanicDecayTicks = 0;
    int32_t Panicking = 0;
    int32_t Victim = 0; // seized by the brood
    int32_t CorpseSprite = -1;

    // Where it is.
    int32_t hSprite = -1;
    float PosX = 0; // one turn ago
    float PosY = 0;
    float PosZ = 0;
    int32_t TileX = 0;
    int32_t TileY = 0;
    int32_t TileLevel = 0;
    int32_t HomeX = 0; // where it was placed
    int32_t HomeY = 0;
    int32_t HomeLevel = 0;
    int32_t SavedPosX = -1; // when the squad left a zone; 0: walked out of it
    int32_t SavedPosY = -1;
    int32_t SavedPosZ = -1;
    int32_t Level = 0;
    int32_t Heading = 0;                      // the one last asked for
    std::array<int32_t, 4> NeighbourValues{}; // cover towards -y, +x, -x and +y: 0 none, 1 full, 2 partial
    CellPoint NearCar;

    // Its animations.
    int32_t AnimMoves = 0; // the animation that is played walks
    int32_t AnimFires = 0;
    AnimationQueue PendingAnimations = AllEmpty<ANIMATION_QUEUE>();
    AnimationQueue PendingParams = AllEmpty<ANIMATION_QUEUE>(); // headings
    int32_t CueCounter = 0;                                     // 0 to 10 and round again, a step a turn
    SoldierCues CueState; // some words are drawn with the game's numbers

    // What it is good at.
    int32_t Speciality = 0;
    int32_t Skill = 0;
    int32_t MaxSkill = 0;
    int32_t SkillRecoveryTicks = 0;
    int32_t SkillRecoveryInterval = 0;
    int32_t PowerBase = 0;
    int32_t PowerKind = 0; // see PowerTable.h
    int32_t PowerLevel = 0;
    int32_t PowerSetting = 0;
    std::array<int32_t, 3> PowerEnergy{};
    int32_t PowerDuration = 0;

    // Settings that stay from mission to mission.
    int32_t EndStance = STANCE_STAND; // the one it takes when it rests
    int32_t MoveSpeed = PACE_RUN;
    int32_t EngageRange = 8; // fires at up to 8: 576, 9: 384, 10: 256 units
    int32_t AnswersWhom = 4; // 4: the nearest attacker, 5: only one who aims at it, 6: nobody
    int32_t HoldsPlace = 0;
    int32_t AutoUse = 1; // reloads and treats itself

    // What it carries: indices of CWorldItems.
    std::array<int32_t, INVENTORY_SLOTS> Inventory = AllEmpty<INVENTORY_SLOTS>();
    std::array<int32_t, INVENTORY_SLOTS> StackGroup = AllEmpty<INVENTORY_SLOTS>();
    int32_t SelectedGroup = -1;
    int32_t CarryCapacity = 0;
    int32_t ItemInHand = -1;
    int32_t StowedWeapon = -1; // while a throwable is in hand
    std::array<int32_t, 3> QuickItemClass{-1, -1, -1};
    std::array<int32_t, 3> QuickItemType{-1, -1, -1};
    std::array<KitItem, INVENTORY_SLOTS> RosterKit{};
    int32_t FlagCellType = -1;

    // What the thing in hand makes of it.
    int32_t HeldWeaponClass = 0;
    int32_t CachedWeaponClass = 0; // the one before
    int32_t WeaponRange = -1;      // 7 to 11 reach 768, 576, 384, 256 and 128 units
    int32_t HeldItemRadius = -1;   // how far it is heard
    float ThrowHeading = 0;
    float ThrowElevation = 0;
    float ThrowSpeed = 0;

    // Word from other machines waits until it has settled.
    void SetHealth(int32_t health)
    {
        constexpr int32_t SETTLES = 3;
        Health = health;
        HealthChangeTicks = SETTLES;
    }
    // What it is good at tires it. Each time it takes longer until the skill has recovered.
    void SpendSkill(int32_t effort)
    {
        Skill = Skill > effort ? Skill - effort : 0;
        SkillRecoveryInterval += SkillRecoveryInterval / 4;
        SkillRecoveryTicks = SkillRecoveryInterval;
    }
    bool IsInPlay() const { return Present && !Dead; }
};

// One soldier of a mission. -1 stands for none in all ids, cells and headings. Standing levels are one above
// the floor. What stands here belongs to this machine alone: everybody sees other soldiers as his own.
struct SoldierRecord : SoldierTask, SoldierState
{
    int32_t SoldierKind = SOLDIER_NOBODY;
    int32_t UnderAttack = 0; // of own soldiers only, for the player

    std::string ShortName;
    std::string SkinName; // texture of the body, without the number of the armour
    std::string SpriteSkinName;
    const AnimationSlot* CurrentSlot = nullptr;

    // Drawn with the soldier.
    int32_t DestinationMarker = -1;
    FramePtr NameLabel;
    FramePtr NameLabelHilite;
    int32_t NameLabelWidth = 0;

    // One begins or ends.
    bool IsUsingPower() const
    {
        return CurrentAction == ACTION_POWER_EFFECT || CurrentAction == ACTION_POWER_RELEASE;
    }
    bool IsWalking() const; // and not only about to: whoever raises a gun stands still
    bool Hides() const { return Speciality == SPECIALITY_HIDER && ActivePower; } // by its power
};

// Of the skills that are used on a place, or on who stands there.
constexpr bool IsSkillReady(const SoldierRecord& soldier)
{
    return soldier.Speciality >= SPECIALITY_EXPLOSIVES && soldier.Speciality <= SPECIALITY_SHIELD &&
           soldier.Skill >= soldier.PowerBase;
}
// Of the one that needs somebody to look like.
constexpr bool IsShapeReady(const SoldierRecord& soldier)
{
    return soldier.Speciality == SPECIALITY_SHAPES && soldier.Skill >= soldier.PowerBase &&
           !soldier.ActivePower;
}
constexpr bool IsHealerReady(const SoldierRecord& soldier)
{
    return soldier.Speciality == SPECIALITY_HEALER && IsSkillReady(soldier);
}

// Carries something that has to go onto the back before both hands are free.
constexpr bool IsArmed(const SoldierRecord& soldier)
{
    return soldier.HeldWeaponClass != HELD_NOTHING && soldier.HeldWeaponClass != HELD_THROWABLE;
}

// How far the weapon in hand carries, in world units, by its WeaponRange; 0 for none. From high above it
// reaches farther.
constexpr int WeaponReach(int range, int levelsAbove = 0)
{
    constexpr std::array REACHES = {768, 576, 384, 256, 128};
    constexpr int LONGEST = 7;
    constexpr int SHORTEST = 11;
    constexpr int HIGH_ABOVE = 12;
    if (levelsAbove >= HIGH_ABOVE && range != SHORTEST)
        range--;
    if (range > SHORTEST || range < 0)
        return 0;
    return REACHES[range < LONGEST ? 0 : range - LONGEST];
}
