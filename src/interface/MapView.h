#pragma once

#include "render/Sprite.h"

// Draws the map and its sprites on the back buffer as they are seen from a camera, and lists what the mouse
// finds there.
void DrawMapView(const SpriteView& view, std::vector<HitRecord>& hits, const SpriteFilter& isShown = {});
