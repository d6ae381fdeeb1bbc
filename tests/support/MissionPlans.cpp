/*
 * Finds the plan for a mission in a fixed table. Each row joins the missions that are played alike
 * with their deeds in order of precedence and, where needed, the items to be made for them.
 */
#include "support/MissionPlans.h"

#include "campaign/MissionNumber.h"

#include <algorithm>
#include <iterator>

// The order of deeds matters, since an earlier one goes first as long as it is still to be done.
// Explore therefore stands last wherever it occurs, or it would keep the squad from its real work.
// Places left over in a row are filled with Deed::None and zeros: MISSION_CONTACT has three deeds
// and then three times None. Both lists hold six entries at most, and a seventh doesn't compile.
constexpr MissionPlan PLANS[] = {
    {{MISSION_CULTISTS, MISSION_DISGUISED_INITIATES, MISSION_DEACON, MISSION_WAIT_FOR_BROOD, MISSION_HUNTER,
         MISSION_PEOPLE_IN_NEED, MISSION_HQ, MISSION_FCP, MISSION_SUPPLIES_OUT, MISSION_SUPPLIES_BOTH_WAYS,
         MISSION_TRAINING, MISSION_LAB, MISSION_LAST_LAB, MISSION_LAST_HQ, MISSION_LAST_FCP},
        {Deed::Kill}},
    {{MISSION_CHARGED_CELLS, MISSION_SHIELDED_EGGS, MISSION_VAN, MISSION_CRATES, MISSION_RIPE_EGGS,
         MISSION_STREET_EGGS, MISSION_STREET_CELLS, MISSION_TOTEM, MISSION_ARMOURED_CAR, MISSION_CARS,
         MISSION_UNBORN, MISSION_BROOD_MACHINES, MISSION_CONVOY, MISSION_AMBUSH},
        {Deed::Destroy}},
    {{MISSION_SEWER_PUMPS, MISSION_CULT_STRONGHOLD, MISSION_BROOD_STRONGHOLD}, {Deed::Destroy, Deed::Kill}},
    {{MISSION_TWIN_GENERATORS, MISSION_WALKING_MACHINES}, {Deed::BlowUp}, {44, 73}},
    {{MISSION_INSTRUMENTS}, {Deed::LayDown}, {44}},
    {{MISSION_DEVICE}, {Deed::LayDown}, {170, 171, 172, 173, 174, 175}},
    {{MISSION_BEACONS}, {Deed::LayDown}, {48, 157}},
    {{MISSION_LOST_ITEMS, MISSION_ARTEFACT, MISSION_CRASH_ITEM, MISSION_UPLINK, MISSION_HEART},
        {Deed::Fetch}},
    {{MISSION_SUPPLIES}, {Deed::Fetch, Deed::Stay}},
    {{MISSION_BINS}, {Deed::Search}},
    {{MISSION_TWO_SWITCHES}, {Deed::Press}},
    {{MISSION_GUARDED_DEVICE}, {Deed::Stay}},
    {{MISSION_CONTACT}, {Deed::Meet, Deed::Fetch, Deed::GoHome}},
    {{MISSION_PORTAL}, {Deed::Kill, Deed::GoDown}},

    {{MISSION_LAIR_ENTRANCE, MISSION_HIVE_ENTRANCE, MISSION_PORTAL_HIVE_ENTRANCE,
         MISSION_PLAGUE_HIVE_ENTRANCE},
        {Deed::Fetch, Deed::OpenNest, Deed::GoDown}},
    {{MISSION_LAIR}, {Deed::StepOnPlates, Deed::KillRuler, Deed::Explore}},
    {{MISSION_HIVE, MISSION_PLAGUE_HIVE}, {Deed::KillRuler, Deed::Demolish, Deed::Explore}},
    {{MISSION_PORTAL_HIVE}, {Deed::KillRuler, Deed::GoDown, Deed::Demolish, Deed::Explore}},
    {{MISSION_MAYA, MISSION_SHIP},
        {Deed::LeavePlace, Deed::CrossBridges, Deed::StepOnPlates, Deed::Demolish, Deed::Explore}},
    {{MISSION_SUBMARINE_BASE}, {Deed::LeavePlace, Deed::ThrowSwitch, Deed::RideLift, Deed::StepOnPlates,
                                   Deed::Demolish, Deed::Explore}},
    {{MISSION_MONASTERY},
        {Deed::LeavePlace, Deed::KillRuler, Deed::LayStones, Deed::StepOnPlates, Deed::Demolish,
            Deed::Explore},
        {212}},
    {{MISSION_MIND}, {Deed::StepIntoLight, Deed::Demolish, Deed::Explore}},
};

// Goes through the rows from the top, so a mission listed twice would get the upper plan. The
// result points into the table, stays valid as long as the program runs and is not to be freed.
const MissionPlan* FindPlan(int mission)
{
    const auto* const plan =
        std::ranges::find_if(PLANS, [mission](const MissionPlan& row) { return row.missions.Has(mission); });
    // The end of the table is no row that can be read, so it is turned into null.
    return plan == std::end(PLANS) ? nullptr : plan;
}
