#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

// The plain text of an ini file, lines ending in '\n', as the game's own files store it.
std::vector<uint8_t> WriteIniFile(std::string_view text);
