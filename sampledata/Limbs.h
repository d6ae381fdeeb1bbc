#pragma once

#include "BodySpace.h"

// Two bones with a joint between them.
struct Limb
{
    Axes upper; // up points back to where a bone comes from, forward to where the joint sticks out
    Axes lower;
    Vector end;
};
// Bends a limb so that it reaches the target, or as far towards it as it can, the joint towards the given
// side.
Limb Reach(const Vector& start, const Vector& target, float upper, float lower, const Vector& bend);
