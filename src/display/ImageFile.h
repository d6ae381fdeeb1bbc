#pragma once

#include "display/SpriteFrame.h"
#include "services/Memory.h"

#include <cstddef>
#include <string_view>

// Picture files: a tag, sizes and 16-bit pixels. A loaded frame has been checked once: width times height (or
// the run-length rows) fit its data, so the drawing routines may trust it.
using FramePtr = ArenaPtr<SpriteFrame>;

// Any tag but "SP2D" fills the destination with the pixels alone. Refuses data larger than the destination.
bool ReadImageFile(std::string_view path, void* destination, size_t size, std::string_view tag);
int GetImageDataSize(std::string_view path);
FramePtr LoadImageFile(std::string_view path, std::string_view tag);
FramePtr LoadImageFromDir(std::string_view folder, std::string_view name, std::string_view tag);
bool LoadImageIntoBuffer(
    std::string_view folder, std::string_view name, void* destination, size_t size, std::string_view tag);
FramePtr LoadImageFileHalved(std::string_view path, std::string_view tag);
bool DataFileExists(std::string_view folder, std::string_view name);
