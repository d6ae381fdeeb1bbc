/*
 * Gives the people of a mission their animations as a fixed table, where an animation's number is
 * simply its row. A row joins the stem of a file name with letters that CCreature reads as traits
 * of the animation. For a table of this type, CCreature's constructor puts a folder before the
 * stem and ".3da" behind it, and makes one slot for each row in each bank. Nothing here changes
 * while the program runs.
 */
#include "mission/creatures/CivilianAnimations.h"

#include "mission/squad/AnimationLetters.h"

#include <array>

namespace
{

using namespace AnimationLetters;

// The order is the contract: a row that is inserted or removed in the middle renumbers those
// behind it. Rows may name the same file. Numbers 24 and 27 both show "_cm_arm_static", but only
// 27 carries a letter, so the choice of number also decides how the creature is treated while it
// plays.
constexpr std::array<AnimationInfo, 56> ANIMATIONS = {{
    /*  0 */ {"_cm_pol_walk", M},
    /*  1 */ {"_cm_civ_run3", M},
    /*  2 */ {"_cm_civ_finishrun3", M},
    /*  3 */ {"_cm_civ_startarmsfold"},
    /*  4 */ {"_cm_civ_armsfolded"},
    /*  5 */ {"_cm_civ_finisharmsfold"},
    /*  6 */ {"_cm_civ_starthide", P},
    /*  7 */ {"_cm_civ_hiderockin", P},
    /*  8 */ {"_cm_civ_finishhide", P},
    /*  9 */ {"_cm_arm_walk", M},
    /* 10 */ {"_cm_arm_run", M},
    /* 11 */ {"_cm_arm_finishrun", M},
    /* 12 */ {"_cm_arm_startcrouch"},
    /* 13 */ {"_cm_arm_crouch_fire", F | P},
    /* 14 */ {"_cm_arm_finishcrouch", E},
    /* 15 */ {"_cm_arm_fire", F},
    /* 16 */ {"_cm_pol_walk", M},
    /* 17 */ {"_cm_pol_run", M},
    /* 18 */ {"_cm_pol_startgun", F},
    /* 19 */ {"_cm_pol_firegun", F},
    /* 20 */ {"_cm_pol_finishgun", F},
    /* 21 */ {"_cm_pol_finishrun", M},
    /* 22 */ {"_cm_deth_forward"},
    /* 23 */ {"_cm_deth_back"},
    /* 24 */ {"_cm_arm_static"},
    /* 25 */ {"_cm_civ_static"},
    /* 26 */ {"_cm_arm_throw", F},
    /* 27 */ {"_cm_arm_static", M},
    /* 28 */ {"_cm_civ_static", M},
    /* 29 */ {"_cm_civ_static", M},
    /* 30 */ {"_cm_arm_laygunup"},
    /* 31 */ {"_cm_arm_laygundown", E},
    /* 32 */ {"_cm_arm_tolay"},
    /* 33 */ {"_cm_arm_staticlay"},
    /* 34 */ {"_cm_arm_fromlay"},
    /* 35 */ {"_cm_arm_layfirerif", F | P},
    /* 36 */ {"_cm_arm_layfirerif"},
    /* 37 */ {"_cm_arm_layfirerif"},
    /* 38 */ {"sling_pistol", M},
    /* 39 */ {"sling_rifle", M},
    /* 40 */ {"sling_pistol_back", M | E},
    /* 41 */ {"sling_rifle_back", M | E},
    /* 42 */ {"runupstairz", M | V},
    /* 43 */ {"runupstairz_pistol", M | V},
    /* 44 */ {"runupstairz_rifle", M | V},
    /* 45 */ {"rundownstairz", M | V},
    /* 46 */ {"rundownstairz_pistol", M | V},
    /* 47 */ {"rundownstairz_rifle", M | V},
    /* 48 */ {"toladderup", M | V},
    /* 49 */ {"ladderup", M | V},
    /* 50 */ {"offladderup", M | V},
    /* 51 */ {"offladderdown", M | E | V},
    /* 52 */ {"ladderdown", M | E | V},
    /* 53 */ {"toladderdown", M | E | V},
    /* 54 */ {"turn180"},
    /* 55 */ {"_cm_civ_static"},
}};

} // namespace

std::span<const AnimationInfo> CivilianAnimations()
{
    // The span points into an array with static storage, so it stays valid for the whole run and
    // may be kept without a copy.
    return ANIMATIONS;
}
