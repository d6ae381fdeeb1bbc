/*
 * Lays out meshes and animations byte by byte, and builds animations that move. The order of the
 * writes is the format: counts go before the runs they measure, and filler keeps later fields in
 * their places. MakeMovingAnimation fills in the shadows and root motion that WriteAnimationFile
 * stores.
 */
#include "ModelFiles.h"

#include "services/ByteWriter.h"

#include <bit>
#include <numbers>

std::vector<uint8_t> WriteMeshFile(const MeshFile& mesh)
{
    ByteWriter file;
    file.Fill(8);
    file.U32(static_cast<uint32_t>(mesh.vertices.size()));
    // A vertex takes four doubles, 32 bytes, of which the last is zero.
    for (const MeshFileVertex& vertex : mesh.vertices)
        for (const double value : {vertex.x, vertex.y, vertex.z, 0.0})
            file.U64(std::bit_cast<uint64_t>(value));
    file.U32(static_cast<uint32_t>(mesh.faces.size()));
    for (const MeshFileFace& face : mesh.faces)
    {
        for (const uint32_t corner : face.corners)
            file.U32(corner);
        for (const float u : face.u)
            file.F32(u);
        for (const float v : face.v)
            file.F32(v);
        file.Fill(4);
        file.U32(face.mapping);
        file.Fill(12);
    }
    file.U8(0);
    return file.TakeData();
}

std::vector<uint8_t> WriteAnimationFile(const AnimationDescriptor& animation)
{
    ByteWriter file;
    const auto point = [&](const WorldPoint& value)
    {
        file.F32(value.x);
        file.F32(value.y);
        file.F32(value.z);
    };
    // The number of frames has one byte, so an animation can have at most 255.
    file.U8(static_cast<uint8_t>(animation.frames.size()));
    file.U32(static_cast<uint32_t>(animation.basePositions.size()));
    for (const AnimationFrame& frame : animation.frames)
    {
        point(frame.boxMaximum);
        point(frame.boxMinimum);
    }
    for (const AnimationFrame& frame : animation.frames)
        point(frame.rootMotion);
    point(animation.startPoint);
    point(animation.endPoint);
    for (const WorldPoint& position : animation.basePositions)
        point(position);
    // Frame 0 gets no offsets here, so 10 frames are followed by 9 runs of them.
    for (size_t frame = 1; frame < animation.frames.size(); frame++)
        for (const VertexOffset& offset : animation.frames[frame].offsets)
            for (const int16_t part : offset)
                file.I16(part);
    for (const AnimationFrame& frame : animation.frames)
    {
        // Counts triangles, not corners; a corner is stored without its height.
        file.I32(static_cast<int32_t>(frame.shadow.size()));
        for (const ShadowTriangle& triangle : frame.shadow)
            for (const ShadowPoint& corner : triangle)
            {
                file.F32(corner.x);
                file.F32(corner.z);
            }
    }
    return file.TakeData();
}

AnimationDescriptor MakeMovingAnimation(const std::vector<std::vector<WorldPoint>>& framePositions,
    const std::vector<std::vector<ShadowTriangle>>& shadows, const std::vector<WorldPoint>& steps)
{
    // Motion is measured as it is seen, at an angle.
    constexpr float ALONG_GROUND = std::numbers::sqrt2_v<float>;
    constexpr float UPWARDS = 1.1547005f;
    AnimationDescriptor animation = MakeAnimation(framePositions);
    // The steps set the number of rounds: there must be a shadow and a frame for each of them.
    for (size_t i = 0; i < steps.size(); i++)
    {
        const WorldPoint& step = steps[i];
        animation.frames[i].shadow = shadows[i];
        // Sideways and forward motion change their sign, upward motion does not: a step of {2, 3,
        // 0} becomes about {-2.83, 3.46, 0}.
        animation.frames[i].rootMotion = {-step.x * ALONG_GROUND, step.y * UPWARDS, -step.z * ALONG_GROUND};
    }
    return animation;
}
