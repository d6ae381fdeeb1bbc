#pragma once

#include "render/SpriteSlot.h"

#include <cstdint>
#include <string_view>
#include <vector>

// The frame scripts of a kind of unit, by the numbers of its animations.
//
// The file is little-endian: a u32 count, and for each list a u32 length and that many bytes.
using FrameLists = std::vector<std::vector<uint8_t>>;

// The lists that could be read whole. One that never comes to an end is empty, so that its animation isn't
// started: the unit would stand still for ever in the middle of an action.
FrameLists LoadFrameLists(std::string_view path);

// Whether a model's script shows a frame and ends behind it.
bool IsWholeAnimationScript(FrameScript script);
