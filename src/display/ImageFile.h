#pragma once

#include "display/SpriteFrame.h"
#include "services/Memory.h"

#include <cstddef>
#include <string_view>

// Picture files: a tag, sizes and 16-bit pixels. A loaded frame has been checked once: width times height (or
// the run-length rows) fit its data, so the drawing routines may trust it.
using FramePtr = ArenaPtr<SpriteFrame>;

// With the tag "SP2D" the destination becomes a SpriteFrame. Any other tag, "TILE" above all, fills it with
// the pixels alone. The tag in the file does not matter. Refuses data larger than the destination.
bool ReadImageFile(std::string_view path, void* destination, size_t size, std::string_view tag);
// Bytes of pixel data, negative when there is no such file.
int GetImageDataSize(std::string_view path);

// Null when the file is missing or damaged.
FramePtr LoadImageFile(std::string_view path, std::string_view tag = "SP2D");
FramePtr LoadImageFromDir(std::string_view folder, std::string_view name, std::string_view tag = "SP2D");
// The folder's name ends with its separator here.
bool LoadImageIntoBuffer(
    std::string_view folder, std::string_view name, void* destination, size_t size, std::string_view tag);
FramePtr HalveFrame(const SpriteFrame& full); // of plain rows
// At half the width and height when the player's machine is set to half-size sprites.
FramePtr LoadImageFileHalved(std::string_view path, std::string_view tag = "SP2D");
bool DataFileExists(std::string_view folder, std::string_view name);
