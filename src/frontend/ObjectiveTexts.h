#pragma once

#include <cstdint>
#include <string>

// What the player is told of a mission before its briefing. For hives the variant, 0 to 3, says what is known
// of them, for contacts whether they are men, 0, or women.
std::string BuildObjectiveText(int32_t mission, int32_t variant);
