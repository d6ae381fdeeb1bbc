#pragma once

#include "map/Geometry.h"

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

// The moving part of a model: where its vertices are in each frame. Two file formats hold it. All numbers are
// little-endian, points are three f32, and N frames and V vertices are meant below.
//
// ".anm", in the game's own units (MODEL_FILE_UNIT of them to a file unit, y down):
//   u8 N; u32 V; N times the corners of the frame's box, largest first; N times the root motion; start point;
//   end point; V base positions; (N - 1) * V offsets from them, three i16 of 1 / ANIMATION_OFFSET_SCALE each;
//   N times an i32 count of at most MAX_SHADOW_TRIANGLES and that many triangles of three x, z pairs.
//
// ".3da", in file units (y up), for models without a shadow:
//   three free u32; u32 V; u8 N; N * V positions; N root positions; start point; end point.
constexpr float ANIMATION_OFFSET_SCALE = 256;
constexpr int MAX_SHADOW_TRIANGLES = 256;
constexpr uint32_t MAX_ANIMATION_VERTICES = 4096;

struct AnimationOptions
{
    bool endReference = false;   // the motion is laid out from the end point backwards
    bool noShadows = false;      // the file's shadows are not wanted
    bool verticalMotion = false; // a ".3da" keeps the height of its root
    bool noRootMotion = false;   // the model stays in its place
    float heightOffset = 0;

    auto operator<=>(const AnimationOptions&) const = default;
};

using VertexOffset = std::array<int16_t, 3>;

struct ShadowPoint
{
    float x = 0;
    float z = 0;
};
using ShadowTriangle = std::array<ShadowPoint, 3>; // on the ground that the model stands on

struct AnimationFrame
{
    std::vector<VertexOffset> offsets; // from the base positions, one a vertex
    std::vector<ShadowTriangle> shadow;
    WorldPoint rootMotion; // how far showing this frame moves the model
    WorldPoint boxMaximum;
    WorldPoint boxMinimum;
};

struct AnimationDescriptor
{
    std::vector<WorldPoint> basePositions; // one a vertex
    std::vector<AnimationFrame> frames;    // 1 to 255
    WorldPoint startPoint;
    WorldPoint endPoint;

    // Past the last frame the last one stays.
    const AnimationFrame& Frame(int frame) const
    {
        return frames[std::clamp(frame, 0, static_cast<int>(frames.size()) - 1)];
    }
};

// Each frame given by the positions of all its vertices, the same number in every frame. No vertex may be 128
// units or more away from where it is in the first frame. Boxes are made too; motion and shadows are not.
AnimationDescriptor MakeAnimation(const std::vector<std::vector<WorldPoint>>& framePositions);

// Nothing when the file is damaged.
std::optional<AnimationDescriptor> ParseAnmFile(
    std::span<const uint8_t> bytes, const AnimationOptions& options);
std::optional<AnimationDescriptor> Parse3daFile(
    std::span<const uint8_t> bytes, const AnimationOptions& options);

// For a section of a model made of several: all sections keep one common origin. The sections of the
// walker "_MTRI" were built away from it; `lowered` brings them back.
std::optional<AnimationDescriptor> Parse3daSection(
    std::span<const uint8_t> bytes, const AnimationOptions& options, bool lowered);
