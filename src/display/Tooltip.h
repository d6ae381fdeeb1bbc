#pragma once

#include "display/Font.h"
#include "services/InterfaceColours.h"

#include <string_view>

// A box in the colours of that look of the interface, wholly on the screen, on the back buffer. '\r' starts a
// new line.
void DrawTooltip(int x, int y, std::string_view text, const CFont& font, InterfaceColour ink, int skin);
