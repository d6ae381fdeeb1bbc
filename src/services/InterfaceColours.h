#pragma once

#include <cstdint>

struct InterfaceColour
{
    uint8_t red, green, blue;
};

// What texts and lines of the HQ, the briefings and the missions are drawn in: three colours for each look of
// the interface, from dark to light. Entry 3 x skin + colour.
constexpr InterfaceColour InterfaceColourTable[] = {
    {222, 0, 0}, {255, 30, 30}, {255, 60, 60},      // normal
    {255, 75, 45}, {255, 90, 45}, {255, 120, 60},   // trans
    {100, 114, 11}, {134, 152, 15}, {168, 191, 19}, // brood
};
