#pragma once

#include "map/MapCell.h"

#include <array>

// What somebody does who has read the briefing.
enum class Deed
{
    None,
    Kill,    // whoever is there
    Destroy, // by shots, what the mission has put there
    BlowUp,  // two machines at once, which bear all else
    LayDown, // what the client has sent along, at the marked places
    Fetch,   // what lies there for him
    Search,  // bins
    Press,   // two plates, one shortly after the other
    Meet,    // somebody who comes along
    Stay,    // near the marked place
    GoDown,  // a hole in the ground

    // Below the city and far away.
    OpenNest,      // with the heart of another one
    KillRuler,     // of a lair or a hive, wherever it is
    StepIntoLight, // before the Mind
    LayStones,     // which wake the Matriarch of the monastery
    CrossBridges,  // that slide back when nobody holds them out
    StepOnPlates,  // to see what opens
    ThrowSwitch,   // in the wall beyond a chasm
    RideLift,      // where no stairs lead
    Demolish,      // what keeps doors and fields shut
    LeavePlace,    // by the exit that leads out of it
    Explore,       // from zone to zone, until there is something else to do

    GoHome, // before the game says so
};

// The first deed that is still to be done is done next. When none is, the player waits.
struct MissionPlan
{
    TypeSet missions;
    std::array<Deed, 6> deeds;
    std::array<int, 6> supplies{}; // the items that are made for it
};
const MissionPlan* FindPlan(int mission); // null: nobody knows what to do there
