#pragma once

#include "map/Geometry.h"

struct DoorRecord;

// The living parts of a hive: eggs, and the plague generator with its core between four corners.

bool IsBroodPart(int kind);
void StepBroodPart(DoorRecord& part);

// Some of them are no models but pictures.
bool IsBroodPicture(int kind);
int CreateBroodPicture(int kind, const WorldPoint& at); // the sprite, or -1
