#pragma once

#include "map/SlotPlan.h"

#include <cstdint>
#include <functional>
#include <span>
#include <vector>

// A map that chooses one building for each slot. Missions put what they are about into the objective slots.
std::vector<uint8_t> WriteMapLayout(
    const std::function<BuildingList(Slot)>& candidatesFor, std::span<const Slot> objectives = {});
