#pragma once

#include "BodySpace.h"

#include <span>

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
// Lies along the body: up runs forwards, and the skin begins on the back.
inline Axes Lengthwise(const Axes& axes)
{
    return {axes.origin, axes.right, axes.forward, axes.up * -1};
}
// A tail that rises behind and bows over the back, by degrees at its root and from joint to joint.
void BendTail(std::span<Axes> joints, const Axes& trunk, const Vector& root, float rise, float bow);
