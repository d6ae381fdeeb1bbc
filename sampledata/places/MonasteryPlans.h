/*
 * Gives other sources two read-only lists of plans; the spans own nothing.
 */
#pragma once

#include "places/Place.h"

extern const std::span<const Plan> MOUNTAIN_PLANS;
extern const std::span<const Plan> MONKS_PLANS;
