#pragma once

#include <cstdint>

enum MonsterType : int32_t
{
    MONSTER_NONE = -1,
    MONSTER_FAITHFUL = 0,
    MONSTER_INITIATE = 1,
    MONSTER_KINDRED = 2,
    MONSTER_SATYR = 3,
    MONSTER_SPAWN = 4,
    MONSTER_TETRARCH = 5,
    MONSTER_TITAN = 6,
    MONSTER_MATRIARCH = 7,
    MONSTER_MIND = 8,
    MONSTER_CIVILIAN = 9,
};

constexpr int MAX_MONSTERS = 128;

// One creature; its place in the table is its own until the location ends.
struct MonsterRecord
{
    int32_t MonsterType = MONSTER_NONE;
    int32_t hSprite = -1;
    int32_t InUse = 0;     // from its creation until it leaves the game
    int32_t Activated = 0; // its group has woken
    int32_t Alive = 0;
    int32_t SpawnSerial = 0;     // in the order of creation
    int32_t TargetCreature = -1; // the sprite that it attacks
    int32_t HitAngle = 0;        // heading of the last hit
    int32_t Stance = 0;          // as of soldiers
    int32_t CurrentAction = 0;
    int32_t MovingAnimation = 0; // the animation that is played walks
    int32_t FiringAnimation = 0; // it strikes or shoots
    int32_t RouteLocked = 0;     // on stairs or a ladder
    int32_t WaitingForCell = 0;
    int32_t BlockedCellX = -1;
    int32_t BlockedCellY = -1;
};
