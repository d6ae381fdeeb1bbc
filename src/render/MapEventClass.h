#pragma once

#include <cstdint>

// What a sprite is to whoever sees it, aims at it or hits it: its spriteClass.
enum MapEventClass : int32_t
{
    EVENT_CLASS_NONE = -1, // takes no events
    EVENT_CLASS_HYDRANT = 0,
    EVENT_CLASS_CAR_PART_1 = 1,
    EVENT_CLASS_CAR_PART_2 = 2,
    EVENT_CLASS_WRECK = 3,
    EVENT_CLASS_TARGET = 4, // of the mission
    EVENT_CLASS_CREATURE = 5,
    EVENT_CLASS_SOLDIER = 6,
    EVENT_CLASS_CREATURE_UNCREDITED = 7, // a civilian
    EVENT_CLASS_GROUND = 8,              // no sprite's: shots at a place have it
    EVENT_CLASS_LIT_CHARGE = 9,
    EVENT_CLASS_THROWABLE = 10,      // lying in the world
    EVENT_CLASS_BONUS_OBJECT_1 = 11, // damage only spoils the bonus
    EVENT_CLASS_BONUS_OBJECT_2 = 12,
    EVENT_CLASS_DOOR_OBJECT = 13, // eggs, generators, hive machines
    EVENT_CLASS_MARKER = 14,      // or an energy cell
    EVENT_CLASS_OBJECT_PART = 15,
    EVENT_CLASS_MISSION_OBJECT = 16,
    EVENT_CLASS_EGG = 17, // or a part of a vehicle
    EVENT_CLASS_WORM = 18,
    EVENT_CLASS_WORM_MINE = 19,
    EVENT_CLASS_FIXTURE = 20, // an animated part of the map
    EVENT_CLASS_ITEM_MARKER_1 = 21,
    EVENT_CLASS_ITEM_MARKER_2 = 22,
    EVENT_CLASS_CREATURE_SECTION = 23, // of one made of several models
    EVENT_CLASS_EXPLODING_WEAPON_1 = 24,
    EVENT_CLASS_EXPLODING_WEAPON_2 = 25,
    EVENT_CLASS_EXPLOSIVE_1 = 26,
    EVENT_CLASS_EXPLOSIVE_2 = 27,
    EVENT_CLASS_PLACED_DEVICE = 28,
    EVENT_CLASS_EXPLOSIVE_3 = 29,
    EVENT_CLASS_VEHICLE = 30,
    EVENT_CLASS_INERT_1 = 31,
    EVENT_CLASS_INERT_2 = 32,
    EVENT_CLASS_STATUE = 33,
    EVENT_CLASS_FLIPPER = 34,
};
