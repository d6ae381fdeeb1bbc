#pragma once

#include "map/Geometry.h"
#include "mission/monsters/MonsterRecord.h"

#include <array>

struct GiantPart
{
    const char* mesh = nullptr;
    const char* skin = nullptr; // in the folder of its kind
    int textureWidth = 0;
    int textureHeight = 0;
};

// What a giant is made of, and how its parts stand around its point of the map.
struct GiantModel
{
    std::array<GiantPart, GIANT_PARTS> parts{}; // in the order of their animations
    float scale = 1;
    WorldPoint place{};
    WorldPoint step{};      // from where it sleeps to where it lives
    CellPoint behind{};     // the walls before this cell hide it: from that of the point, its level from 0
    bool isOnFloor = false; // then the level is that below the point
};

extern const std::array<GiantModel, 3> MATRIARCH_MODELS; // by variant
extern const GiantModel TETRARCH_MODEL;
extern const GiantModel MIND_MODEL;
