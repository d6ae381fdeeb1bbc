/*
 * Keeps the animation table of cultists and hands it out as a read-only view. The row number is
 * the animation number: the enum in the header names a part of the rows, and the fighting code
 * queues, plays and compares those numbers. A row pairs the name of an animation with letters from
 * AnimationLetters, which can be combined with a bar or left out.
 */
#include "mission/creatures/FaithfulAnimations.h"

#include "mission/squad/AnimationLetters.h"

#include <array>

namespace
{

using namespace AnimationLetters;

// Moving a row shifts the numbers behind it, and the enum would then point at other animations:
// FAITHFUL_WALK is 42, the row "walk", and FAITHFUL_WALK_ARMED is 43, "walk_gun". Code that adds
// one for the armed form relies on such neighbours. A name does not identify a row, since "static"
// stands in 15, 29 and 73. A new row needs a larger array size as well.
constexpr std::array<AnimationInfo, 74> ANIMATIONS = {{
    /*  0 */ {"swingl", F},
    /*  1 */ {"swingr", F},
    /*  2 */ {"staticswingl", F},
    /*  3 */ {"staticswingr", F},
    /*  4 */ {"staticswingchop", F},
    /*  5 */ {"punchl", F},
    /*  6 */ {"punchr", F},
    /*  7 */ {"staticpunchl", F},
    /*  8 */ {"staticpunchr", F},
    /*  9 */ {"deth_forward"},
    /* 10 */ {"deth_backward"},
    /* 11 */ {"jog", M},
    /* 12 */ {"jog_gun", M},
    /* 13 */ {"run", M},
    /* 14 */ {"run_gun", M},
    /* 15 */ {"static"},
    /* 16 */ {"static_gun"},
    /* 17 */ {"sling_forward"},
    /* 18 */ {"sling_backward", E},
    /* 19 */ {"sling_forward", E},
    /* 20 */ {"firerifle", F},
    /* 21 */ {"fireshotgun", F},
    /* 22 */ {"throw", F},
    /* 23 */ {"damstat"},
    /* 24 */ {"dam_gun"},
    /* 25 */ {"runupstairz", M | V},
    /* 26 */ {"runupstairz_rifle", M | V},
    /* 27 */ {"rundownstairz", M | V},
    /* 28 */ {"rundownstairz_rifle", M | V},
    /* 29 */ {"static", P},
    /* 30 */ {"static_gun", P},
    /* 31 */ {"sling_forward_no_gun"},
    /* 32 */ {"sling_backward_no_gun", E},
    /* 33 */ {"turn180"},
    /* 34 */ {"toladderup", M | V},
    /* 35 */ {"ladderup", M | V},
    /* 36 */ {"offladderup", M | V},
    /* 37 */ {"offladderdown", M | E | V},
    /* 38 */ {"ladderdown", M | E | V},
    /* 39 */ {"toladderdown", M | E | V},
    /* 40 */ {"runwalk", M},
    /* 41 */ {"runwalk_gun", M},
    /* 42 */ {"walk", M},
    /* 43 */ {"walk_gun", M},
    /* 44 */ {"sidestep_left", M},
    /* 45 */ {"sidestep_left_gun", M},
    /* 46 */ {"sidestep_right", M | E},
    /* 47 */ {"sidestep_right_gun", M | E},
    /* 48 */ {"backstep_back", M | E},
    /* 49 */ {"backstep_back_gun", M | E},
    /* 50 */ {"backstep", M},
    /* 51 */ {"backstep_gun", M},
    /* 52 */ {"crouch_deth_gun"},
    /* 53 */ {"dethlay_gun"},
    /* 54 */ {"crouch_gun"},
    /* 55 */ {"crouch_back_gun", E},
    /* 56 */ {"tolay_gun"},
    /* 57 */ {"fromlay_gun"},
    /* 58 */ {"staticlay_gun"},
    /* 59 */ {"crawl", M},
    /* 60 */ {"LAYROLL_BACK_gun", M | E},
    /* 61 */ {"LAYROLL_FOR_gun", M},
    /* 62 */ {"layfiremg", F},
    /* 63 */ {"layfireshot"},
    /* 64 */ {"crouch_firerifle", F},
    /* 65 */ {"crouch_fireshotst", F},
    /* 66 */ {"firemgleader", F | P},
    /* 67 */ {"firemgleader", F | P},
    /* 68 */ {"firerocket", F | P},
    /* 69 */ {"firemgleader", F | P},
    /* 70 */ {"topray"},
    /* 71 */ {"pray"},
    /* 72 */ {"frompray"},
    /* 73 */ {"static"},
}};

} // namespace

std::span<const AnimationInfo> FaithfulAnimations()
{
    // The view points into a constant with static storage, so it stays valid for the whole run.
    return ANIMATIONS;
}
