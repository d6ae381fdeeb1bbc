#pragma once

#include "HouseParts.h"
#include "places/Cavern.h"

// What stands in the stone city and its temples.

namespace Stone
{
constexpr Material PALE = {{170, 160, 132}, Grain::Slabs};
constexpr Material WORN = {{136, 130, 108}, Grain::Slabs};
constexpr Material STUCCO = {{150, 62, 44}, Grain::Plaster};
constexpr Material CARVED = {{196, 178, 138}, Grain::Plain};
constexpr Material SHADOW = {{58, 50, 42}, Grain::Plain};
constexpr Material JADE = {{70, 150, 122}, Grain::Plain};
constexpr Material MOSS = {{84, 112, 58}, Grain::Leaves};
constexpr Material FLAME = {{255, 190, 84}, Grain::Plain, true};
} // namespace Stone

// A bowl of fire on a pillar; `level` is where one stands beside it.
void AddBrazier(BlockModel& model, Cell cell, int level = GROUND);
// A standing stone with the portrait of somebody who has to be remembered.
void AddStela(BlockModel& model, Cell cell, int level = GROUND);
// In it one may find something.
void AddUrn(BlockModel& model, Cell cell, int level = GROUND);
// A row of it holds up what is no longer there. The height is in levels.
void AddPillar(BlockModel& model, Cell cell, int height, const Material& stone);
void AddPalm(BlockModel& model, Cell cell, float height, float foot = GROUND_TOP);
void AddFern(BlockModel& model, Cell cell);
// A head as high as a man, two cells by two.
void AddStoneHead(BlockModel& model, Cell cell);
// A frieze, painted and cut into a wall that closes the slot at its back.
void CarveWall(BlockModel& model, RoadSide side, const Material& ground);
// A plate in a floor, which the temples know by the number of its tile.
void AddStonePlate(BlockModel& model, Cell cell, int level, int tile, int link);
