#pragma once

#include "mission/objective/ObjectTypes.h"
#include "mission/turn/MissionEvents.h"
#include "render/Sprite.h"

#include <cstdint>
#include <vector>

// Things that a mission puts on the map: each is a sprite whose look is a row of OBJECT_TYPES. Soldiers and
// items that are laid down use them, too.

// In world units and degrees. The new sprite, or -1. A charge with the heading ARMED bursts after ten
// seconds.
constexpr float ARMED = 1;
int LoadObject(int type, const WorldPoint& at, float heading);
// In a cell; a model shows its whole animation for ever.
int PlaceObject(int type, const CellPoint& cell, float heading);
// For scripts that show an object's pictures in another order.
FrameTable FramesOfObject(int type);

// Whether shots and blasts reach it, and as what.
void MakeTarget(int sprite, MapEventClass target);
void MakeUntouchable(int sprite);
// A gun that is shot to pieces leans over, and is not taken for one that still fires.
void Topple(int sprite);

int PlaceFlare(const CellPoint& cell);
std::vector<int> FindFlares(); // that burn
