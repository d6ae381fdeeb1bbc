#pragma once

#include "render/AnimationFile.h"
#include "render/MeshFile.h"

#include <cstdint>
#include <vector>

// Models as the game reads them: ".why" and ".anm" files.
std::vector<uint8_t> WriteMeshFile(const MeshFile& mesh);
std::vector<uint8_t> WriteAnimationFile(const AnimationDescriptor& animation);

// A model on its way: the vertices in each frame, what they shade, and how far showing the frame moves it, in
// the units of the map to the right, up and forwards.
AnimationDescriptor MakeMovingAnimation(const std::vector<std::vector<WorldPoint>>& framePositions,
    const std::vector<std::vector<ShadowTriangle>>& shadows, const std::vector<WorldPoint>& steps);
