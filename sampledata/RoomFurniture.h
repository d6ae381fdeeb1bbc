#pragma once

#include "HqArt.h"

class DataSet;

// What stands in the rooms before and after a mission, 800 x 600.

// The pane on the right, for what a screen is about.
constexpr ScreenRect STAGE = {592, 724, 84, 381};

void PaintPipe(Canvas& canvas, const ScreenRect& place, const Colour& colour);
// Somebody who sits where the lamp does not reach: with short hair, a bun, long hair or a cap.
void PaintListener(Canvas& canvas, float x, float size, int hair, const Colour& rim);
// The ground of projections: a lens in the floor and the light above it.
void PaintProjector(Canvas& canvas, const HqLook& look);
void PaintPunchingBag(Canvas& canvas, const HqLook& look);
void PaintShelf(Canvas& canvas, const HqLook& look);
// The street that leads back to the headquarters, as large as the stage: at dawn, later in fog, at last under
// veins.
Canvas DrawWayHome(int skin);

// Five pictures between two skins: the brood comes in from the corners, its veins ahead of it.
void AddMorph(DataSet& set, const char* pattern, const Canvas& before, const Canvas& after);
