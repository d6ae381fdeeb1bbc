#pragma once

#include "mission/objective/ObjectTypes.h"
#include "render/Sprite.h"

#include <cstdint>

// Things that a mission puts on the map: each is a sprite whose look is a row of OBJECT_TYPES. Soldiers and
// items that are laid down use them, too.

// In world units and degrees. The new sprite, or -1.
int LoadObject(int type, const WorldPoint& at, float heading);
// For scripts that show an object's pictures in another order.
FrameTable FramesOfObject(int type);

int PlaceFlare(const CellPoint& cell);
