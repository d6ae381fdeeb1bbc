#pragma once

#include "Canvas.h"

// The city at night under the brood's glow, 800 x 600. The upper left corner is calm enough for the game's
// name, and the dark tower on the right (x 590 to 790, y 330 to 560) for the words of a menu. It is drawn on
// first use.
const Canvas& TitleArt();

// The same city as others see it from their windows, 800 x 600: at growth 0 only a glow stands behind the
// houses, at 1 veins, and at 2 the hive itself.
Canvas DrawCityView(int growth);
