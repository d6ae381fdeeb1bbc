#pragma once

#include "places/Place.h"

extern const std::span<const Plan> JUNGLE_PLANS;
extern const std::span<const Plan> TEMPLE_PLANS;
