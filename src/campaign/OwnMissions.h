#pragma once

#include "campaign/Campaign.h"

// The player sets out for something on the city map that has not asked for him: the source of an attack, a
// lair or a hive. Fills the slot OWN_MISSION with what there is to do; false, with nothing changed, when the
// cell holds nothing that he knows of.
bool OfferOwnMission(CityCell cell);

// Where he may set out for, the most urgent first: portal hives that he knows of, other hives, sources of
// attacks, and lairs that are so many cells from a site.
std::vector<CityCell> ListOwnTargets(int32_t lairRadius = CITY_WIDTH + CITY_HEIGHT);
