#pragma once

#include "CityDesigns.h"

// What lies about in yards, works and docks, and gives cover.
void AddSandbags(BlockModel& model, Cell cell, bool alongX);
void AddTyres(BlockModel& model, Cell cell, int count);
void AddDrums(BlockModel& model, Cell cell);
// Two cells by five, and as high as a man can reach.
void AddContainer(BlockModel& model, Cell cell, bool alongX, const Colour& paint, float bottom = GROUND_TOP);
