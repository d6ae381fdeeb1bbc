#pragma once

#include <cstdint>

// Every mission by its number, as saved games, texts and rules know it.
enum MissionNumber : int32_t
{
    // A city's jobs against the Faithful.
    MISSION_CULTISTS = 0,
    MISSION_DISGUISED_INITIATES = 1, // the last job of the first stage
    MISSION_DEACON = 2,
    MISSION_CHARGED_CELLS = 3,
    MISSION_INSTRUMENTS = 4,
    MISSION_TWIN_GENERATORS = 5,
    MISSION_TWO_SWITCHES = 6,
    MISSION_LOST_ITEMS = 7, // what is to be found is known before

    // Later ones, as the brood grows.
    MISSION_SHIELDED_EGGS = 8,
    MISSION_VAN = 9,
    MISSION_CRATES = 10,
    MISSION_RIPE_EGGS = 11,
    MISSION_STREET_EGGS = 12,
    MISSION_GUARDED_DEVICE = 13, // it has to be defended while it works
    MISSION_DEVICE = 14,
    MISSION_CONTACT = 15, // somebody and the proof are to be brought home
    MISSION_WAIT_FOR_BROOD = 16,
    MISSION_HUNTER = 17,
    MISSION_ARTEFACT = 18,
    MISSION_DEVELOPMENT = 19,
    MISSION_DEVELOPMENTS = 20,
    MISSION_STREET_CELLS = 21,
    MISSION_CRASH_ITEM = 22,
    MISSION_TOTEM = 23,
    MISSION_PEOPLE_IN_NEED = 24,
    MISSION_ARMOURED_CAR = 25,
    MISSION_SEWER_PUMPS = 26,
    MISSION_CARS = 27,
    MISSION_BINS = 28,
    MISSION_UNBORN = 29,
    MISSION_BEACONS = 30,
    MISSION_WALKING_MACHINES = 31,
    MISSION_BROOD_MACHINES = 32,
    MISSION_UPLINK = 33,
    MISSION_HEART = 34, // it opens all nests
    MISSION_CONVOY = 35,
    MISSION_PORTAL = 36, // the way to the Mind

    // Places far away.
    MISSION_MAYA = 37,
    MISSION_SUBMARINE_BASE = 38,
    MISSION_MONASTERY = 39,

    MISSION_AMBUSH = 40, // belongs to no stage: it only delays other missions
    MISSION_HQ = 41,
    MISSION_FCP = 42,
    MISSION_SUPPLIES_OUT = 43,
    MISSION_SUPPLIES = 44,
    MISSION_SUPPLIES_BOTH_WAYS = 45,

    // Nests. Each hive has an entrance, a way down and a heart.
    MISSION_LAIR_ENTRANCE = 46,
    MISSION_LAIR = 47,
    MISSION_HIVE_ENTRANCE = 48,
    MISSION_HIVE = 50,
    MISSION_PORTAL_HIVE_ENTRANCE = 51,
    MISSION_PORTAL_HIVE = 53,
    MISSION_PLAGUE_HIVE_ENTRANCE = 54,
    MISSION_PLAGUE_HIVE = 56,

    MISSION_TRAINING = 57,
    MISSION_CULT_STRONGHOLD = 58,
    MISSION_BROOD_STRONGHOLD = 59,
    MISSION_LAB = 60,
    MISSION_LAST_LAB = 61,
    MISSION_LAST_HQ = 62,
    MISSION_LAST_FCP = 63,
    MISSION_MIND = 64, // the last battle
    MISSION_SHIP = 65, // follows a place far away

    // Players against each other.
    GAME_ONE_FLAG = 66,
    GAME_FLAGS = 67,
    GAME_ARENA = 68,
    GAME_ARENA_KILLS = 69,
    GAME_POST = 70,
    GAME_POSTS = 71,
    GAME_SURVIVAL = 72,
    GAME_SURVIVAL_RANDOM = 73,
    GAME_RUNNER_RETURNS = 74,
    GAME_RUNNER = 75,
};

constexpr bool IsTeamGame(int32_t mission)
{
    return mission >= GAME_ONE_FLAG;
}
constexpr bool IsFlagGame(int32_t mission)
{
    return mission == GAME_ONE_FLAG || mission == GAME_FLAGS;
}
// Whoever comes back has only what he finds.
constexpr bool IsSurvivalGame(int32_t mission)
{
    return mission == GAME_SURVIVAL || mission == GAME_SURVIVAL_RANDOM;
}
// Somebody runs and all others hunt him.
constexpr bool IsRunnerGame(int32_t mission)
{
    return mission == GAME_RUNNER_RETURNS || mission == GAME_RUNNER;
}
// The ways into hives: what waits below has a mission of its own.
constexpr bool IsHiveEntrance(int32_t mission)
{
    return mission == MISSION_HIVE_ENTRANCE || mission == MISSION_PORTAL_HIVE_ENTRANCE ||
           mission == MISSION_PLAGUE_HIVE_ENTRANCE;
}
