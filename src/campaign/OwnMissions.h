#pragma once

#include "campaign/Campaign.h"

// The player sets out for something on the city map that has not asked for him: the source of an attack, a
// lair or a hive.

// Whether the map shows something of the brood there that can be clicked. It may be too early, or too late,
// to do anything about it.
bool IsTargetShown(CityCell cell);
bool CanSetOutFor(CityCell cell);
// Fills the slot OWN_MISSION with what there is to do; false, with nothing changed, when nobody can set out.
bool OfferOwnMission(CityCell cell);

// What he sees and may set out for, the most urgent first: portal hives that he knows of, other hives,
// sources of attacks, and lairs that are so many cells from a site.
std::vector<CityCell> ListOwnTargets(int32_t lairRadius = CITY_WIDTH + CITY_HEIGHT);
