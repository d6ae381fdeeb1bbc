#pragma once

#include <array>
#include <cstdint>
#include <string_view>

// Red, green and blue of 256 colours.
using PaletteTriples = std::array<uint8_t, 768>;

// From the end of a PCX file. False, the palette unchanged, when the file is missing or no PCX file.
bool ReadPcxPalette(std::string_view path, PaletteTriples& palette);
