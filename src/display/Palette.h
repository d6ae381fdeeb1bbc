#pragma once

#include <array>
#include <cstdint>
#include <string_view>

// Red, green and blue of 256 colours.
using PaletteTriples = std::array<uint8_t, 768>;

// From the end of a PCX file. False, the palette unchanged, when the file is missing or too short. Any 768
// bytes make a palette, so a file with another mark at its start is reported and used all the same.
bool ReadPcxPalette(std::string_view path, PaletteTriples& palette);
