#pragma once

#include "places/Place.h"

// The plans of all streets. Their letters are explained in Streets.cpp.
extern const std::span<const Plan> STREET_PLANS;
