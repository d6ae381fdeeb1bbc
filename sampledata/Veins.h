#pragma once

#include "Canvas.h"
#include "Noise.h"

#include <vector>

// A vein of the brood: it wanders, thins and forks. Each piece between two forks is a line of its own.
struct Vein
{
    std::vector<Spot> path;
    float startWidth = 0;
    float endWidth = 0;
};
void GrowVein(
    std::vector<Vein>& veins, Dice& dice, Spot place, float angle, float width, float length, int forks);
// With a lit side and a shadow, on a canvas so much larger than the finished picture.
void DrawVeins(Canvas& canvas, std::span<const Vein> veins, float detail);
