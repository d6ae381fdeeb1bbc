#pragma once

#include "render/Sprite.h"

// Draws the map and its sprites on the back buffer as they are seen from a camera, and lists what the mouse
// finds there.
void DrawMapView(const SpriteView& view, std::vector<HitRecord>& hits, const SpriteFilter& isShown = {});
// The same in a part of the screen that begins at the view's origin. The width is even.
void DrawMapPart(const SpriteView& view, int width, int height, std::vector<HitRecord>& hits);
