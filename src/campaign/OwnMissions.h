#pragma once

#include "campaign/Campaign.h"

// The player sets out for something on the city map that has not asked for him: the source of an attack, a
// lair or a hive. Fills the slot OWN_MISSION with what there is to do; false, with nothing changed, when the
// cell holds nothing that he knows of.
bool OfferOwnMission(CityCell cell);
