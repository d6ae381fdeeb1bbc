/*
 * Keeps the street plans as rows of letters in a constant array and hands them out as a span,
 * which looks at that array without copying it.
 */
#include "places/StreetPlans.h"

namespace
{

constexpr Plan PLANS[] = {
    {"", "Two bridges over a canal",
        {
            "   sf       ",
            "  +tdk      ",
            " r+E+++     ",
            "kf+tnsPt    ",
            "~~=~~~=~~   ",
            " k+trk+ctd  ",
            "  +++++++++ ",
            "   tstPcs+##",
            "    ltPkr## ",
            "     fE###  ",
            "      ###   ",
            "       #    ",
        }},
};

} // namespace

const std::span<const Plan> STREET_PLANS = PLANS;
