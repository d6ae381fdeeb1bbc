#pragma once

#include "map/Geometry.h"

#include <cstdint>

struct DoorRecord;

// The living parts of a hive: eggs, and the plague generator with its core between four corners.

bool IsBroodPart(int kind);
void StepBroodPart(DoorRecord& part);

// Each room has shields of its own; once they are down, what lives there can be hurt.
int32_t& AreShieldsDown();

// Some of them are no models but pictures.
bool IsBroodPicture(int kind);
int CreateBroodPicture(int kind, const WorldPoint& at); // the sprite, or -1
