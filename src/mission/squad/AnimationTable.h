#pragma once

#include "render/AnimationFile.h"

#include <cstdint>
#include <string>

constexpr int PLAYER_ANIMATIONS = 189;

// The animations of soldiers that are asked for by name; the table has them all.
enum PlayerAnimation : int32_t
{
    ANIMATION_WALK = 0,
    ANIMATION_STAND = 1,
    ANIMATION_KNEEL = 2,
    ANIMATION_RUN = 4,
    ANIMATION_JOG = 5,
    ANIMATION_SLOW_DOWN = 7,  // from running to walking
    ANIMATION_SLING = 8,      // the gun goes onto the back
    ANIMATION_KNEEL_DOWN = 9, // with empty hands, as all that follow up to the gun's return
    ANIMATION_PICK_UP_FROM_PACK = 10,
    ANIMATION_REACH_BACK = 11,
    ANIMATION_REACH_IN = 12, // into what is searched
    ANIMATION_SEARCH = 13,
    ANIMATION_REACH_OUT = 14,
    ANIMATION_REACH_UP = 15,
    ANIMATION_SEARCH_STANDING = 16,
    ANIMATION_SEARCH_STANDING_ONCE = 17,
    ANIMATION_REACH_DOWN = 18,
    ANIMATION_UNSLING = 19,
    ANIMATION_GET_UP = 20,
    ANIMATION_STAIRS_UP_START = 23,
    ANIMATION_STAIRS_UP = 24, // a level
    ANIMATION_STAIRS_UP_END = 25,
    ANIMATION_STAIRS_DOWN_START = 26,
    ANIMATION_STAIRS_DOWN = 27,
    ANIMATION_STAIRS_DOWN_END = 28,
    ANIMATION_RAISE_GUN = 29,
    ANIMATION_LOWER_GUN_RUNNING = 30,
    ANIMATION_LOWER_PISTOL = 32,
    ANIMATION_STAGGER = 34,
    ANIMATION_CROUCH = 39,
    ANIMATION_RISE = 40,
    ANIMATION_USE_SWITCH = 46,
    ANIMATION_LADDER_UP_START = 47,
    ANIMATION_LADDER_UP = 48,         // a level
    ANIMATION_LADDER_UP_END = 49,     // three levels
    ANIMATION_LADDER_DOWN_START = 50, // three levels
    ANIMATION_LADDER_DOWN = 51,       // a level
    ANIMATION_LADDER_DOWN_END = 52,
    ANIMATION_PAUSE_STANDING = 53, // between two actions
    ANIMATION_TURN_ABOUT = 55,
    ANIMATION_KNOCKED_OVER = 60,
    ANIMATION_FLIP_UP = 61,
    ANIMATION_RUN_UPSTAIRS = 79,   // two levels
    ANIMATION_RUN_DOWNSTAIRS = 83, // two levels
    ANIMATION_LIE_DOWN = 86,
    ANIMATION_CRAWL = 87,
    ANIMATION_RISE_TO_CROUCH = 92,
    ANIMATION_STEP_LEFT = 93,
    ANIMATION_STEP_RIGHT = 94,
    ANIMATION_STEP_BACK = 95,
    ANIMATION_STEP_AHEAD = 96,
    ANIMATION_CRAWL_BACK = 97,
    ANIMATION_TURN_LYING_LEFT = 98,
    ANIMATION_TURN_LYING_RIGHT = 99,
    ANIMATION_LYING_ROLL_RIGHT = 102,
    ANIMATION_LYING_ROLL_LEFT = 103,
    ANIMATION_LIE = 106,
    ANIMATION_PAUSE_LYING = 113,
    ANIMATION_PAUSE_KNEELING = 116,
    ANIMATION_RELOAD_PISTOL = 117, // then with a longer gun; two more for each lower stance
    ANIMATION_ROLL_RIGHT = 161,
    ANIMATION_ROLL_LEFT = 162,
    ANIMATION_LOOK_ABOUT = 163,
    ANIMATION_FLIP_BACK = 164,
    ANIMATION_FLIP_AHEAD = 165,
    ANIMATION_ROLL_AHEAD = 166,
    ANIMATION_ROLL_OVER = 167,
    ANIMATION_HOP_LEFT = 168,
    ANIMATION_HOP_RIGHT = 169,
    ANIMATION_TAKE = 170, // from the ground
    ANIMATION_PUT_DOWN = 171,
    ANIMATION_CONFUSE = 172,
    ANIMATION_DISPLACE = 176,
    ANIMATION_ASSAULT = 182, // one for each level
    ANIMATION_KNEELING_STAGGER = 185,
    ANIMATION_KNEELING_KNOCKED_OVER = 186,
    ANIMATION_TAKE_SHAPE = 187,
};

enum AnimationFlag : uint8_t
{
    ANIMATION_UNARMED = 1,   // one file, whatever is in hand
    ANIMATION_R_NAME = 2,    // the letter r begins the file's name
    ANIMATION_FROM_END = 4,  // its way is measured from the last frame
    ANIMATION_VERTICAL = 8,  // keeps the way up or down, without a shadow
    ANIMATION_MOVES = 16,    // the soldier gets on
    ANIMATION_FIRES = 32,    // the gun's own script plays it
    ANIMATION_IN_PLACE = 64, // without the way of the file
};

struct AnimationInfo
{
    const char* name = nullptr;
    uint8_t flags = 0;

    bool Has(AnimationFlag flag) const { return (flags & flag) != 0; }
    AnimationOptions Options() const
    {
        return {.endReference = Has(ANIMATION_FROM_END),
            .noShadows = Has(ANIMATION_VERTICAL),
            .verticalMotion = Has(ANIMATION_VERTICAL),
            .noRootMotion = Has(ANIMATION_IN_PLACE)};
    }
};

const AnimationInfo& GetAnimationInfo(int animation); // 0 to 188

// Weapons that are held alike share their animations.
enum AnimationHold : uint8_t
{
    HOLD_NOTHING,
    HOLD_PISTOL,
    HOLD_RIFLE,
};
AnimationHold GetAnimationHold(int heldWeaponClass);
std::string GetAnimationFile(int animation, bool female, AnimationHold hold);

constexpr PlayerAnimation RestingAnimation(int stance)
{
    return stance == 1 ? ANIMATION_KNEEL : stance == 2 ? ANIMATION_LIE : ANIMATION_STAND;
}
constexpr PlayerAnimation PausingAnimation(int stance)
{
    return stance == 1   ? ANIMATION_PAUSE_KNEELING
           : stance == 2 ? ANIMATION_PAUSE_LYING
                         : ANIMATION_PAUSE_STANDING;
}
