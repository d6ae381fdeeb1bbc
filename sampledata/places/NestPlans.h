#pragma once

#include "places/Place.h"

extern const std::span<const Plan> LAIR_PLANS;  // and the rooms of hives in which machines work
extern const std::span<const Plan> HIVE_PLANS;  // the ways into hives, and who or what is to be found there
extern const std::span<const Plan> BROOD_PLANS; // where eggs ripen and the plague is brewed
extern const std::span<const Plan> MIND_ENTRY_PLANS;
extern const std::span<const Plan> MIND_PLANS; // the squad is awaited at cell (75, 75)
