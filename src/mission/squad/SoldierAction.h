/*
 * Numbers what a soldier can be doing and sorts those numbers into groups for the code that has to
 * treat several actions alike. The three functions at the end compare against ranges or single
 * values of SoldierAction, so the order of the enumeration is part of their logic: an action put
 * inside a range joins its group without any other change.
 */
#pragma once

#include <cstdint>

// What a soldier is doing.
enum SoldierAction : int32_t
{
    ACTION_MOVE = 0,
    ACTION_CRAWL = 1,
    ACTION_MOVE_TO_FIRE = 2,
    ACTION_MOVE_AUTO = 3,
    ACTION_MOVE_WAYPOINTS = 4,
    ACTION_APPROACH_TARGET = 5,
    ACTION_FIRE = 6,
    ACTION_READY = 7,
    ACTION_ON_LIFT = 8,
    ACTION_CREATED = 9,
    ACTION_IDLE = 10,
    ACTION_GO_SEARCH = 11,
    ACTION_GO_PICK_UP = 12,
    ACTION_GO_EXIT = 13,
    ACTION_GO_HOME = 14,
    ACTION_WALK_OFF = 15,
    ACTION_PICK_UP = 16,
    ACTION_SEARCH_START = 17,
    ACTION_SEARCHING = 18,
    ACTION_SEARCH_FOUND = 19,
    ACTION_RISE = 20,
    ACTION_RECOVER = 21,
    ACTION_STAIRS_UP_APPROACH = 22,
    ACTION_STAIRS_UP = 23,
    ACTION_STAIRS_UP_TOP = 24,
    ACTION_STAIRS_UP_OFF = 25,
    ACTION_STAIRS_DOWN_APPROACH = 26,
    ACTION_STAIRS_DOWN = 27,
    ACTION_STAIRS_DOWN_BOTTOM = 28,
    ACTION_STAIRS_DOWN_OFF = 29,
    ACTION_GO_SWITCH = 31,
    ACTION_GO_TAKE = 32,
    ACTION_GO_GIVE = 33,
    ACTION_GO_GROUND_SEARCH = 34,
    ACTION_GO_COLLECT = 35,
    ACTION_TAKE = 36,
    ACTION_GROUND_SEARCH = 37,
    ACTION_TAKE_TO_INVENTORY = 38,
    ACTION_TAKE_TO_SEARCH = 39,
    ACTION_STANCE_CHANGE = 40,
    ACTION_EVADE = 41,
    ACTION_KEY_WALK = 42,
    ACTION_OPERATE_SWITCH = 44,
    ACTION_LADDER_UP_APPROACH = 45,
    ACTION_LADDER_UP = 46,
    ACTION_LADDER_UP_TOP = 47,
    ACTION_LADDER_UP_OFF = 48,
    ACTION_LADDER_DOWN_APPROACH = 49,
    ACTION_LADDER_DOWN_TURN = 50,
    ACTION_LADDER_DOWN = 51,
    ACTION_LADDER_DOWN_BOTTOM = 52,
    ACTION_LADDER_DOWN_OFF = 53,
    ACTION_DYING = 55,
    ACTION_KNOCKED_BACK = 56,
    ACTION_TURN_RIGHT = 57,
    ACTION_TURN_LEFT = 58,
    ACTION_POWER_EFFECT = 59,
    ACTION_POWER_RELEASE = 60,
};

// Values of PutDownItem that are no item: what the soldier handles at the place of its action.
enum HandledThing : int32_t
{
    HANDLED_MISSION_ITEM = 1,
    HANDLED_BASE_1 = 2, // on which the item in hand is set
    HANDLED_BASE_2 = 3,
    HANDLED_MATE = 4,
    HANDLED_ITEM_IN_HAND = 7, // is laid down
    HANDLED_BOMBA = -2,       // with its skill it makes a charge,
    HANDLED_SHIBA = -3,       // a shield,
    HANDLED_PATIENT = -4,     // or a mate well
};

// True for 0 to 5, 11 to 15 and 31 to 35. Firing (6) and idling (10) lie between the ranges and
// don't count, nor does ACTION_KEY_WALK (42), although it is a walk too.
constexpr bool IsOnWay(int action)
{
    return (action >= ACTION_MOVE && action <= ACTION_APPROACH_TARGET) ||
           (action >= ACTION_GO_SEARCH && action <= ACTION_WALK_OFF) ||
           (action >= ACTION_GO_SWITCH && action <= ACTION_GO_COLLECT);
}
// Covers 22 to 29 and 45 to 53, from the approach to the step off at the other end, so a soldier
// counts as climbing before his foot is on the first stair.
constexpr bool IsClimbing(int action)
{
    return (action >= ACTION_STAIRS_UP_APPROACH && action <= ACTION_STAIRS_DOWN_OFF) ||
           (action >= ACTION_LADDER_UP_APPROACH && action <= ACTION_LADDER_DOWN_OFF);
}
// Each of these four also satisfies IsClimbing. Code that treats the approach differently from the
// climb has to ask this first.
constexpr bool IsStairApproach(int action)
{
    return action == ACTION_STAIRS_UP_APPROACH || action == ACTION_STAIRS_DOWN_APPROACH ||
           action == ACTION_LADDER_UP_APPROACH || action == ACTION_LADDER_DOWN_APPROACH;
}
