#pragma once

#include <cstdint>

// What happens in a mission, as the mission's rules hear of it through CObjective::OnMissionEvent: with the
// sprite that it happened to, and one more value.
enum class MissionEvent : int32_t
{
    EveryTurn = -1, // nobody tells it: rules that wait for nothing else
    CreatureKilled = 0,
    TriggerCellEntered = 1, // by the unit
    ObjectDamaged = 2,      // and by how much; 10000 destroys whatever it is
    ItemPickedUp = 3,       // by the unit; the item's index
    ItemPutDown = 4,        // the item's sprite
    SwitchUsed = 5,         // no sprite; the soldier who did it, or 0
    SpecialAction = 6,      // of the unit
    TimeLimitReached = 7,
    ObjectUsed = 8,
    CarBlownUp = 9,
};
