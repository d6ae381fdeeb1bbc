#pragma once

#include "places/Place.h"

constexpr Material PLYWOOD = {{176, 142, 98}, Grain::Planks};

void AddYard(BlockModel& model); // its floor
// The road is only painted on.
void AddPaintedRoad(BlockModel& model, int sides);
// A wall of boards with somebody's idea of windows on it.
void AddFront(
    BlockModel& model, bool towardsX, float plane, float from, float to, float height, const Colour& paint);
// Where the squad trains: a yard of the headquarters, whose tiles it shares.
SlotDesign DesignTrainingGround(char letter);
