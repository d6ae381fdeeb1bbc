#pragma once

#include "Canvas.h"

struct GearRow;

// A piece of equipment from the side, enlarged by LINE_ART_DETAIL. Ammunition shows the gun that it fits.
Canvas DrawGearFromSide(const GearRow& gear, int width, int height);
