#pragma once

// What the words of CLevel::m_aLevelVars mean, by the type of the level. All others are free.

enum SubBaseVariable
{
    BASE_GATE_PLATES = 0, // that are down now
    BASE_LIFT_IS_UP = 1,
    BASE_LIFT_PLATES = 2,
    BASE_REACTOR_SWITCHED = 3, // how often
    BASE_SILO_PLATES = 4,
    BASE_REACTOR_OPEN = 5,
};

enum IceVariable
{
    ICE_LAST_DOOR = 0, // 1: its plates are down; 2: it opens
    ICE_FIELD_PLATES = 1,
    ICE_FIELD_PLATES_DOWN = 2,
    ICE_SWITCH_USED = 3,
};

enum MonasteryVariable
{
    MONASTERY_TOTEMS_GONE = 0,
    MONASTERY_FIRST_GENERATORS_GONE = 1,
    MONASTERY_LAST_GENERATORS_GONE = 2,
    MONASTERY_YARD_GENERATORS_GONE = 3, // those outside
    MONASTERY_COMPANION_MET = 4,
    MONASTERY_GATE_PLATES = 5,
    MONASTERY_YARD_DOOR_OPEN = 6,
};

enum MayaVariable
{
    MAYA_DOORS = 0, // cells of the last door
    MAYA_TEMPLE_PLATES = 1,
    MAYA_BRIDGES_OUT = 2,    // of four, one a word
    MAYA_BRIDGES_CALLED = 6, // the same: the first plate of each pair is down
    MAYA_TOMB_PLATES = 12,
};

constexpr int ZONE_BEHIND_TEMPLES = 5;
constexpr int PLATES_BEFORE_LAST_TEMPLE = 2; // once they are down, the other temples lead to that zone

enum LairVariable
{
    LAIR_PLATES = 0,
};

enum HiveVariable
{
    HIVE_SHIELDS_DOWN = 0, // in all rooms: what stands there can be hurt
    HIVE_EGGS_GONE = 1,
    HIVE_GENERATORS_GONE = 2,
    HIVE_PLAGUE_GONE = 3,
    HIVE_TETRARCH_DEAD = 4, // 2: the squad has seen the way open
    HIVE_TETRARCH_DOOR = 5,
};

enum MindVariable
{
    MIND_PLATES = 0,
};
