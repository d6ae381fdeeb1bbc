#pragma once

#include "Canvas.h"

// The city at night under the brood's glow, 800 x 600. The upper left corner is calm enough for the game's
// name, and the dark tower on the right (x 590 to 790, y 330 to 560) for the words of a menu. It is drawn on
// first use.
const Canvas& TitleArt();
