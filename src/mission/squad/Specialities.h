#pragma once

// Specialities that are used on oneself: hiding, and taking the shape of somebody else.

void UseSpeciality(int soldier, int target); // or ends it
bool EndSpecialityPower(int soldier);        // false while there is no room for it
