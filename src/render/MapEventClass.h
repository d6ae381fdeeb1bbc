#pragma once

#include <cstdint>

// What a sprite is to whoever sees it, aims at it or hits it: its spriteClass.
enum MapEventClass : int32_t
{
    EVENT_CLASS_NONE = -1, // takes no events
    EVENT_CLASS_HYDRANT = 0,
    EVENT_CLASS_CAR = 1,
    EVENT_CLASS_LORRY = 2,
    EVENT_CLASS_WRECK = 3,
    EVENT_CLASS_POD = 4, // or an embryo
    EVENT_CLASS_CREATURE = 5,
    EVENT_CLASS_SOLDIER = 6,
    EVENT_CLASS_CREATURE_UNCREDITED = 7, // a civilian, or who looks like one
    EVENT_CLASS_GROUND = 8,              // no sprite's: shots at a place have it
    EVENT_CLASS_LIT_CHARGE = 9,
    EVENT_CLASS_THROWABLE = 10, // lying in the world
    EVENT_CLASS_SPARE_11 = 11,  // nobody has the spare ones, but the rules know them
    EVENT_CLASS_SPARE_12 = 12,
    EVENT_CLASS_DOOR_OBJECT = 13, // eggs, generators and cores of far places
    EVENT_CLASS_ENERGY_CELL = 14,
    EVENT_CLASS_TRUCK = 15,
    EVENT_CLASS_MISSION_OBJECT = 16,
    EVENT_CLASS_EGG = 17,
    EVENT_CLASS_WORM = 18,
    EVENT_CLASS_WORM_MINE = 19,
    EVENT_CLASS_FIXTURE = 20, // an animated part of the map
    EVENT_CLASS_SPARE_21 = 21,
    EVENT_CLASS_WAY_HOME = 22,         // the squad's vehicle, or the beams of a portal
    EVENT_CLASS_CREATURE_SECTION = 23, // of one made of several models
    EVENT_CLASS_MOUNTED_GUN_1 = 24,
    EVENT_CLASS_MOUNTED_GUN_2 = 25,
    EVENT_CLASS_LAID_MINE = 26,
    EVENT_CLASS_TIMED_CHARGE = 27,
    EVENT_CLASS_BOMBA = 28,
    EVENT_CLASS_CLINGING_CHARGE = 29,
    EVENT_CLASS_VEHICLE = 30, // or another machine that only a charge breaks
    EVENT_CLASS_SPARE_31 = 31,
    EVENT_CLASS_SPARE_32 = 32,
    EVENT_CLASS_STATUE = 33,
    EVENT_CLASS_FLIPPER = 34,
};
