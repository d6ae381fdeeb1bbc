#pragma once

#include "HouseParts.h"
#include "places/NestDesigns.h"

// What several rooms of a nest have.

// A hollow under a lid of flesh. One may find something in it.
void AddCocoon(BlockModel& model, Cell cell, const NestStyle& style);
// Something that moves by itself; like other fixtures it has its shape on the map, too.
void AddGrowth(BlockModel& model, Cell cell, int code);
void AddSpike(BlockModel& model, Cell cell, int height, const NestStyle& style); // in levels
void AddNestPlate(BlockModel& model, Cell cell, const NestStyle& style, int number);

// Across the way that leads on towards that side.
void AddBarrier(BlockModel& model, RoadSide side, const NestStyle& style, Barrier barrier, int number);
