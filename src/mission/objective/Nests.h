#pragma once

#include "map/Geometry.h"

// Holes that lead down, into nests and to the Mind.

void OpenSmallNest();
void OpenNest();               // which has a lid
bool IsHeart(int item);        // that opens it, among the things of the place
CellPoint FindMiddleOfMouth(); // of any kind
// Whether that floor belongs to a mouth that a heart would open.
bool IsShutMouth(const CellPoint& floor);
CellPoint FindPlaceBeforeMouth();     // whoever stands on it when it opens has to step off
bool IsMouthOpen();                   // of any kind, for the soldiers who are still here
bool IsOnHole(const CellPoint& cell); // whoever stands there
// Whether the soldier on the rim goes down. The first one decides what all others do.
bool EnterNest(int soldier);
