#pragma once

#include "interface/MapOrders.h"
#include "interface/PlayerHand.h"

// Orders for one soldier's hands. Of the selected, the nearest who can carries them out.

// The floor that commands name for whoever stands there.
CellPoint FloorOf(int unit);

// What a click finds to do there: searches, takes, pulls a switch. None: nothing of that.
std::optional<MapOrder> PrepareErrand(const MapTarget& target, uint16_t units);
// The two pending actions of that kind.
MapOrder PrepareItemUse(const MapTarget& target, uint16_t units);
MapOrder PrepareSkill(const MapTarget& target, uint16_t units);
