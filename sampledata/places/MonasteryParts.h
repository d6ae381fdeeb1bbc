#pragma once

#include "CityDesigns.h"

// What stands in the monastery.

namespace Lama
{
constexpr Material SNOW = {{140, 148, 164}, Grain::Plaster};
constexpr Material SLATE = {{138, 138, 142}, Grain::Slabs};
constexpr Material WHITEWASH = {{176, 170, 156}, Grain::Plaster};
constexpr Material MAROON = {{118, 44, 40}, Grain::Plaster};
constexpr Material LACQUER = {{158, 52, 38}, Grain::Plain};
constexpr Material GOLD = {{224, 174, 74}, Grain::Metal};
constexpr Material TILES = {{84, 92, 104}, Grain::Shutter};
} // namespace Lama

// A house of stone for a small flame.
void AddLantern(BlockModel& model, Cell cell, int level = GROUND);
// In it one may find something.
void AddChest(BlockModel& model, Cell cell);
void AddPine(BlockModel& model, Cell cell, float size, float foot = GROUND_TOP);
// A string of them between two places.
void AddFlags(BlockModel& model, const Place& from, const Place& to);
void AddWheel(BlockModel& model, Cell cell);
void AddStupa(BlockModel& model, float x, float y, float size);
void AddCell(BlockModel& model, Cell cell); // for a monk, three cells square
// With eaves that stand out, above everybody's head.
void AddRoof(BlockModel& model, const Spot& low, const Spot& high, float bottom);
// A band and niches on a wall that closes the slot at its back.
void PaintWall(BlockModel& model, RoadSide side);
void AddDwellers(BlockModel& model, Cell one, Cell other); // monks, and the brood beside them
void AddMonksPlate(BlockModel& model, Cell cell, int tile, int link);
