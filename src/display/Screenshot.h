#pragma once

#include "display/PixelView.h"

#include <string>
#include <string_view>

// Where screenshots are written; empty for the player's folder.
extern std::string g_szScreenshotFolder;

// Writes the picture under the first free name: "Screenshot0.tga" and so on, or "ZONE-0.tga" when a zone is
// named. False when it could not be written.
bool PrintScreen(const PixelView& picture, std::string_view zone = {});
