#pragma once

#include "display/ImageFile.h"
#include "map/Route.h"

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

enum SoldierStance : int32_t
{
    STANCE_STAND = 0,
    STANCE_CROUCH = 1,
    STANCE_PRONE = 2,
};

enum SoldierAction : int32_t
{
    ACTION_CREATED = 9,
    ACTION_IDLE = 10,
    ACTION_DYING = 55,
};

constexpr int MAX_SQUAD = 9; // eight, and the companion of some missions
constexpr int INVENTORY_SLOTS = 60;
constexpr int ANIMATION_QUEUE = 5;

// One soldier of a mission. Every machine holds the same records but for what only local looks depend on:
// SoldierKind tells own from allied, and the times of selections are of one clock.
struct SoldierRecord
{
    // Who it is.
    std::string ShortName;
    int32_t SoldierKind = SOLDIER_NOBODY;
    int32_t RosterSlot = -1; // counted from 1
    int32_t Team = 0;
    int32_t Female = 0;
    int32_t VoiceBase = 0; // the first sound of the voice
    int32_t Speciality = 0;
    std::string SkinName; // texture of the body
    int32_t ZoneAtCreation = -1;

    // Whether and how it takes part.
    int32_t Present = 0; // on the map
    int32_t Dead = 0;    // or out of the mission
    int32_t Selected = 0;
    uint32_t SelectionTime = 0;
    int32_t Health = 0;
    int32_t MaxHealth = 0;
    int32_t StartHealth = 0;
    int32_t HealthChangeTicks = 0; // since the last change; the hosts' word waits until it is over
    int32_t Wounded = 0;           // below a fifth

    // Where it is. A standing level is the one above the floor.
    int32_t hSprite = -1;
    int32_t CarrierCreature = -1; // that holds it
    float PosX = 0;               // one turn ago
    float PosY = 0;
    float PosZ = 0;
    int32_t TileX = 0;
    int32_t TileY = 0;
    int32_t TileLevel = 0;
    int32_t HomeX = 0; // where it was placed
    int32_t HomeY = 0;
    int32_t HomeLevel = 0;
    int32_t Level = 0;
    int32_t Heading = 0; // the one last asked for
    int32_t Stance = STANCE_STAND;
    int32_t EndStance = STANCE_STAND; // the one it takes when it rests
    std::array<int32_t, 4> NeighbourValues{};

    // What it does.
    int32_t CurrentAction = ACTION_CREATED;
    int32_t ActionLock = 0; // while nothing may interrupt it
    int32_t AnimMoves = 0;  // the animation that is played walks
    int32_t AnimFires = 0;
    std::array<int32_t, ANIMATION_QUEUE> PendingAnimations{-1, -1, -1, -1, -1};
    std::array<int32_t, ANIMATION_QUEUE> PendingParams{-1, -1, -1, -1, -1}; // headings, or -1
    int32_t CueCounter = 0; // 0 to 10 and round again, a step a turn
    Route route;

    // Settings that stay from mission to mission.
    int32_t MoveSpeed = 0;
    int32_t SettingA = 8;
    int32_t SettingB = 4;
    int32_t SettingE = 0;
    int32_t AutoUse = 1;

    // What it carries: indices of CWorldItems.
    std::array<int32_t, INVENTORY_SLOTS> Inventory = AllEmpty<INVENTORY_SLOTS>();
    int32_t ItemInHand = -1;
    int32_t HeldWeaponClass = 0;
    int32_t CarryCapacity = 0;

    // Drawn with the soldier.
    FramePtr NameLabel;
    FramePtr NameLabelHilite;
    int32_t NameLabelWidth = 0;

private:
    template <size_t COUNT> static constexpr std::array<int32_t, COUNT> AllEmpty()
    {
        std::array<int32_t, COUNT> slots{};
        slots.fill(-1);
        return slots;
    }
};
