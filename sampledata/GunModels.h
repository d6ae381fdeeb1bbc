#pragma once

#include <span>
#include <string_view>

// A beam along the gun, in file units from the hand that holds it: from z to z, ahead being negative, its
// middle's height at both ends, and how wide and high it is there.
struct Beam
{
    float back, front;
    float backHeight, frontHeight;
    float width, backSize, frontSize;
};

// By the name of its file, without the ending.
std::span<const Beam> GunModel(std::string_view name);
