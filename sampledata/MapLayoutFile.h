#pragma once

#include "map/SlotPlan.h"

#include <cstdint>
#include <functional>
#include <span>
#include <vector>

// Where a mission may put what it is about.
struct Goal
{
    Slot slot;
    int level = 0; // on which it stands
};
constexpr size_t MOST_GOALS = 50;

// A map that chooses one building for each slot.
std::vector<uint8_t> WriteMapLayout(
    const std::function<BuildingList(Slot)>& candidatesFor, std::span<const Goal> goals = {});
