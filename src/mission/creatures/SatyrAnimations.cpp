/*
 * Supplies the table that turns an animation number of this creature into a file name and its
 * letters, handed out as a read-only view.
 */
#include "mission/creatures/SatyrAnimations.h"

#include "mission/squad/AnimationLetters.h"

#include <array>

namespace
{

using namespace AnimationLetters;

// The position of an entry must match its number in SatyrAnimation. Some code also counts on
// neighbours: stairs come in threes, the attacks at 11 to 14 are drawn by offset, and 15 to 18 are
// tested as one range. Names may repeat with other letters, as "run" does at 4, 34 and 35.
constexpr std::array<AnimationInfo, 41> ANIMATIONS = {{
    /*  0 */ {"static"},
    /*  1 */ {"damstat"},
    /*  2 */ {"deth"},
    /*  3 */ {"stalk", M},
    /*  4 */ {"run", M},
    /*  5 */ {"todownstairz", M | V},
    /*  6 */ {"downstairz", M | V},
    /*  7 */ {"fromdownstairz", M | V},
    /*  8 */ {"toupstairz", M | V},
    /*  9 */ {"upstairz", M | V},
    /* 10 */ {"fromupstairz", M | V},
    /* 11 */ {"lkick", F},
    /* 12 */ {"rkick", F},
    /* 13 */ {"lattack", F},
    /* 14 */ {"rattack", F},
    /* 15 */ {"sidestep_left", M},
    /* 16 */ {"sidestep_right", M | E},
    /* 17 */ {"sidevault_left", M},
    /* 18 */ {"sidevault_right", M | E},
    /* 19 */ {"spinback"},
    /* 20 */ {"butt", M},
    /* 21 */ {"static"},
    /* 22 */ {"static", P},
    /* 23 */ {"humanstatic", P},
    /* 24 */ {"humanstatic"},
    /* 25 */ {"humanwalk", M},
    /* 26 */ {"humantodownstairz", M | V},
    /* 27 */ {"humandownstairz", M | V},
    /* 28 */ {"humanfromdownstairz", M | V},
    /* 29 */ {"humantoupstairz", M | V},
    /* 30 */ {"humanupstairz", M | V},
    /* 31 */ {"humanfromupstairz", M | V},
    /* 32 */ {"spint"},
    /* 33 */ {"human_spin"},
    /* 34 */ {"run", P},
    /* 35 */ {"run", M},
    /* 36 */ {"torun"},
    /* 37 */ {"fromrun"},
    /* 38 */ {"popup"},
    /* 39 */ {"wepattack", F | P},
    /* 40 */ {"static"},
}};

} // namespace

std::span<const AnimationInfo> SatyrAnimations()
{
    // The array lasts as long as the program, so the span stays valid after the return.
    return ANIMATIONS;
}
