#pragma once

#include "Canvas.h"

// What grows over the city map: three stages of the brood, and the grounds of the two later looks. All of it
// joins with itself on each side.
constexpr int BROOD_PATTERN = 96; // three by three tiles, the nest in the middle one
constexpr int BROOD_STAGES = 3;   // threads, flesh, hive
constexpr int GROUND_PATTERN = 256;

Canvas DrawBroodPattern(int stage);
// How far the ground is overgrown, from 0 to 1.
Canvas DrawMapGround(float growth);
