#pragma once

#include <string>

// The picture of a speciality, 1 to 13, in one of the interface's three looks: below "data/graphics/16-bit/",
// without ".spr". Empty for any other number.
std::string SpecialityIcon(int speciality, int skin);
