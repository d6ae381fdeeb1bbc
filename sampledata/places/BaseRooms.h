#pragma once

#include "CityDesigns.h"

// What stands in the rooms of bases.
enum class Furniture : uint8_t
{
    Desks,
    Bunks,
    Racks,
    Crates,
    Benches,
    Tanks,
};
// Three cells square, with room to go around.
void AddFurniture(BlockModel& model, Furniture kind, Cell cell, const Colour& paint, const Material& glow);
