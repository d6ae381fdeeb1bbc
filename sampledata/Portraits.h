#pragma once

#include "PortraitFigure.h"

#include <array>

constexpr int PORTRAIT_WIDTH = 125;
constexpr int PORTRAIT_HEIGHT = 295;

// On a transparent ground, once for each look of the interface: the more the brood has grown, the greener is
// the light from behind.
constexpr int PORTRAIT_LOOKS = 3;
using Portrait = std::array<Canvas, PORTRAIT_LOOKS>;
Portrait DrawPortrait(const Sitter& sitter);
