#pragma once

#include "Canvas.h"

// All weapons and equipment have pictures of this size at most.
constexpr int ICON_WIDTH = 62;
constexpr int ICON_HEIGHT = 28;

// What most things are made of.
constexpr Colour ICON_STEEL = {128, 138, 150};
constexpr Colour ICON_DARK = {84, 92, 104};
constexpr Colour ICON_OLIVE = {126, 138, 82};
constexpr Colour ICON_WOOD = {172, 112, 62};
constexpr Colour ICON_VIOLET = {138, 96, 168};

// A weapon of the armoury from the side, enlarged by LINE_ART_DETAIL, as large as fits.
Canvas DrawGunFromSide(int id, int width, int height);
