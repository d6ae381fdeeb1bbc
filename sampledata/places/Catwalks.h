#pragma once

#include "CityDesigns.h"

// Above the floor of halls, from one slot to the next.
struct CatwalkStyle
{
    Material frame;
    Material grating;
    Material rail;
};

constexpr int DECK = GROUND + STOREY; // where one stands on it

// Towards those sides where the hall goes on. Answers whether stairs lead up here: they do where it ends
// in x.
bool AddCatwalks(BlockModel& model, int sides, const CatwalkStyle& style);
// Over a pit, level with the ground around it, and both cells included.
void AddGangplank(BlockModel& model, int x1, int y1, int x2, int y2, const CatwalkStyle& style);
