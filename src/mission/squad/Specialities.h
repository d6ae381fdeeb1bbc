#pragma once

#include "map/Geometry.h"

// Specialities that are used on oneself: hiding, and taking the shape of somebody else.

void UseSpeciality(int soldier, int target); // or ends it
bool EndSpecialityPower(int soldier);        // false while there is no room for it

// At that place, or beside whoever stands there. x is -1 when there is none.
CellPoint FindRoomForShield(int soldier, CellPoint place);
