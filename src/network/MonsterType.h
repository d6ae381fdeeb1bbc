#pragma once

#include <cstdint>

// The kinds of creature. A command names one, so this stands below the mission.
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
constexpr int MONSTER_TYPES = 10;
