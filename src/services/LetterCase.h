#pragma once

#include <string>
#include <string_view>

// Of the letters a to z; all others stay as they are.
std::string InSmallLetters(std::string_view text);
std::string InCapitals(std::string_view text);
