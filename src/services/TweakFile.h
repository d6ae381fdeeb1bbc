#pragma once

#include <array>
#include <cstdint>
#include <vector>

// The balance figures of "data\misc data\tweak.ini", read once at the program's start.

enum GroupKind : int32_t
{
    FAITHFUL,
    INITIATE,
    SATYR,
    KINDRED_CLAW,
    KINDRED_GUN,
    KINDRED_TAIL,
    SPAWN_CLAW,
    SPAWN_GUN,
    SPAWN_MORTOR,
    TITAN_ARMS,
    TITAN_GUN,
    TITAN_ROCKET,
    GROUP_KINDS
};

struct TuningValues
{
    // Experience awards
    int32_t mission = 0;
    int32_t lowKill = 0; // for a mission of at most ten kills
    int32_t allDead = 0;
    int32_t singleKill = 0;
    int32_t teamKill = 0;
    float bulletHit = 0;

    // The campaign divides by numbers made of these: a file with a useless one does not change them.
    int32_t stageOne = 4;
    int32_t stageTwo = 6;
    int32_t stageThreeShort = 10;
    int32_t stageThreeMedium = 15;
    int32_t stageThreeLong = 20;
    int32_t lairGrowthCycle = 24; // hours

    // Percentages added to the number of monster groups
    int32_t easy = 0;
    int32_t normal = 0;
    int32_t hard = 0;
};

// The mission progress in percent from which a kind may appear; -1 never.
using IntroductionRates = std::array<int32_t, GROUP_KINDS>;

struct GroupSize
{
    int32_t minimum = 0;
    int32_t maximum = 0;
};
enum GroupSizeKind : int32_t
{
    SIZE_FAITHFUL,
    SIZE_INITIATE,
    SIZE_SATYR,
    SIZE_SPAWN,
    SIZE_TITAN,
    SIZE_KINDRED,
    GROUP_SIZE_KINDS
};
using GroupSizes = std::array<GroupSize, GROUP_SIZE_KINDS>;

// How many groups of each kind are deployed together.
using DeploymentGroup = std::array<int32_t, GROUP_KINDS>;

enum DeploymentPlace : int32_t
{
    STAGE_TWO_DEPLOYMENTS,
    STAGE_3_DEPLOYMENTS,
    LAIR,
    HIVE_ENTRANCE,
    MACHINE_ROOM,
    EGG_CHAMBER,
    TETRARCH_CHAMBER,
    PLAGUE_GENERATOR,
    MAYAN_JUNGLE,
    MAYAN_CITY,
    MAYAN_INTERIOR,
    TIBETIAN_EXTERIOR,
    TIBETAN_INTERIOR,
    RUSSIAN_EXTERIOR,
    RUSSIAN_SILOS,
    RUSSIAN_OTHER,
    UFO,
    MIND,
    DEPLOYMENT_PLACES
};

struct TweakTables
{
    TuningValues values;
    IntroductionRates stageTwoIntroduction{};
    IntroductionRates stageThreeIntroduction{};
    GroupSizes stageTwoSizes{};
    GroupSizes stageThreeSizes{};
    std::array<std::vector<DeploymentGroup>, DEPLOYMENT_PLACES> deployments;
};
extern TweakTables g_Tweak;

void LoadTweakFile();
