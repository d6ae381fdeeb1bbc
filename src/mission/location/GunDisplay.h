#pragma once

#include "map/Geometry.h"

// For testers: each kind of gun lies on the floors around a cell where the squad stands, with two magazines.
void LayOutGuns(const CellPoint& squad);
