#pragma once

#include "render/SpriteLooks.h"

#include <optional>

// Whether a tile of one cell hides what stands in the other.
bool IsInFront(const CellPoint& tile, const CellPoint& cell);

// Whether a giant covers that point of the screen: its box is mostly floor. The cell is that of the map which
// is seen there.
bool IsGiantAt(const HitRecord& giant, const ScreenPoint& at, const std::optional<CellPoint>& seen);
