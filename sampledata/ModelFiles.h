#pragma once

#include "render/AnimationFile.h"
#include "render/MeshFile.h"

#include <cstdint>
#include <vector>

// Models as the game reads them: ".why" and ".anm" files.
std::vector<uint8_t> WriteMeshFile(const MeshFile& mesh);
std::vector<uint8_t> WriteAnimationFile(const AnimationDescriptor& animation);
