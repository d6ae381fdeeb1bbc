#pragma once

#include "mission/squad/AnimationTable.h"

// The flags as the tables of animations write them.
namespace AnimationLetters
{
constexpr uint8_t N = ANIMATION_UNARMED;
constexpr uint8_t R = ANIMATION_R_NAME;
constexpr uint8_t E = ANIMATION_FROM_END;
constexpr uint8_t V = ANIMATION_VERTICAL;
constexpr uint8_t M = ANIMATION_MOVES;
constexpr uint8_t F = ANIMATION_FIRES;
constexpr uint8_t P = ANIMATION_IN_PLACE;
} // namespace AnimationLetters
