/*
 * Holds the table that turns an Initiate's animation number into the name and flags of its
 * animation, and hands it out as a read-only span.
 */
#include "mission/creatures/InitiateAnimations.h"

#include "mission/squad/AnimationLetters.h"

#include <array>

namespace
{

using namespace AnimationLetters;

// The position is the number, so InitiateAnimation has to be changed along with the order here:
// INITIATE_SHAMBLE is 16, and its three kinds are 16 to 18. Names may repeat, as "deth" does at 2,
// 3 and 4.
constexpr std::array<AnimationInfo, 36> ANIMATIONS = {{
    /*  0 */ {"attackl", F},
    /*  1 */ {"attackr", F},
    /*  2 */ {"deth"},
    /*  3 */ {"deth"},
    /*  4 */ {"deth"},
    /*  5 */ {"static"},
    /*  6 */ {"attacklgun", F},
    /*  7 */ {"attackrgun", F},
    /*  8 */ {"damstat"},
    /*  9 */ {"toupstairz", M | V},
    /* 10 */ {"upstairz", M | V},
    /* 11 */ {"fromupstairz", M | V},
    /* 12 */ {"todownstairz", M | V},
    /* 13 */ {"downstairz", M | V},
    /* 14 */ {"fromdownstairz", M | V},
    /* 15 */ {"static", P},
    /* 16 */ {"shamble", M},
    /* 17 */ {"shamble2", M},
    /* 18 */ {"shamble3", M},
    /* 19 */ {"sidestep_left", M},
    /* 20 */ {"sidestep_right", M | E},
    /* 21 */ {"backstep_back", M | E},
    /* 22 */ {"backstep", M},
    /* 23 */ {"deth"},
    /* 24 */ {"deth"},
    /* 25 */ {"deth"},
    /* 26 */ {"kneel"},
    /* 27 */ {"kneel_back", E},
    /* 28 */ {"turnonspot", M},
    /* 29 */ {"turnonspot_back", M},
    /* 30 */ {"munch", M},
    /* 31 */ {"lobleft", F},
    /* 32 */ {"lobright", F},
    /* 33 */ {"tolob"},
    /* 34 */ {"finishlob", E},
    /* 35 */ {"static"},
}};

} // namespace

std::span<const AnimationInfo> InitiateAnimations()
{
    // The array lasts as long as the program, so callers may keep the span.
    return ANIMATIONS;
}
