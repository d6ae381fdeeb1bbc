#pragma once

#include <string>
#include <string_view>

// How English words sound, roughly: a character for each sound, as the speech synthesizer names them.
std::string SoundsOf(std::string_view text);
