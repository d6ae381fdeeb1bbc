#pragma once

#include "Canvas.h"

#include <cstdint>
#include <span>

// How hot gas glows: 1 is white, 0 is soot.
Colour FireColour(float heat);

// A ball of fire or smoke.
struct Billow
{
    Spot centre;
    float radius = 0;
    float heat = 0;
    float thinness = 0; // from 0, whole, to 1, gone
    uint32_t seed = 0;
    bool isSoft = false; // it thins out towards its edge
};

// What smoke looks like where the sky lights it and where not, and what burns in the middle of it.
struct SmokeLight
{
    Colour bright;
    Colour dark;
    Spot core{};
    float coreHeat = 0;
    float coreReach = 1; // in pixels
};

// The first ones lie in front.
void DrawBillows(Canvas& canvas, std::span<const Billow> billows, const SmokeLight& light);
