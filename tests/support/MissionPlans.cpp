#include "support/MissionPlans.h"

#include <algorithm>
#include <iterator>

constexpr MissionPlan PLANS[] = {
    {{0, 1, 2, 16, 17, 24, 41, 42, 43, 45, 57, 60, 61, 62, 63}, {Deed::Kill}},
    {{3, 8, 9, 10, 11, 12, 21, 23, 25, 27, 29, 32, 35, 40}, {Deed::Destroy}},
    {{26, 58, 59}, {Deed::Destroy, Deed::Kill}},
    {{5, 31}, {Deed::BlowUp}, {44, 73}},
    {{4}, {Deed::LayDown}, {44}},
    {{14}, {Deed::LayDown}, {170, 171, 172, 173, 174, 175}},
    {{30}, {Deed::LayDown}, {48, 157}},
    {{7, 18, 22, 33, 34}, {Deed::Fetch}},
    {{44}, {Deed::Fetch, Deed::Stay}},
    {{28}, {Deed::Search}},
    {{6}, {Deed::Press}},
    {{13}, {Deed::Stay}},
    {{15}, {Deed::Meet, Deed::Fetch, Deed::GoHome}},
    {{36}, {Deed::Kill, Deed::GoDown}},

    {{46, 48, 51, 54}, {Deed::Fetch, Deed::OpenNest, Deed::GoDown}},
    {{47}, {Deed::StepOnPlates, Deed::KillRuler, Deed::Explore}},
    {{50, 56}, {Deed::KillRuler, Deed::Demolish, Deed::Explore}},
    {{53}, {Deed::KillRuler, Deed::GoDown, Deed::Demolish, Deed::Explore}},
    {{37, 65}, {Deed::LeavePlace, Deed::CrossBridges, Deed::StepOnPlates, Deed::Demolish, Deed::Explore}},
    {{38}, {Deed::LeavePlace, Deed::ThrowSwitch, Deed::RideLift, Deed::StepOnPlates, Deed::Demolish,
               Deed::Explore}},
    {{39},
        {Deed::LeavePlace, Deed::KillRuler, Deed::LayStones, Deed::StepOnPlates, Deed::Demolish,
            Deed::Explore},
        {212}},
    {{64}, {Deed::StepIntoLight, Deed::Demolish, Deed::Explore}},
};

const MissionPlan* FindPlan(int mission)
{
    const auto* const plan =
        std::ranges::find_if(PLANS, [mission](const MissionPlan& row) { return row.missions.Has(mission); });
    return plan == std::end(PLANS) ? nullptr : plan;
}
