#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

// The fixed part of a model: triangles with the texture on them, from a ".why" file. Where the vertices are
// comes from an animation.
//
// The file, little-endian: two free words; u32 vertices, each four f64: x, y, z and a free one; u32 faces of
// MESH_FILE_FACE_SIZE bytes; one byte that ends the file. Models face -z and y points up.
constexpr size_t MESH_FILE_VERTEX_SIZE = 32;
constexpr size_t MESH_FILE_FACE_SIZE = 56;

// Bounds for files that make no sense.
constexpr uint32_t MAX_MESH_VERTICES = 4096;
constexpr uint32_t MAX_MESH_FACES = 8192;

// One unit of the files is nine of the game's, whose y points down.
constexpr float MODEL_FILE_UNIT = 9;

// The part of the texture's width that a face's u from 0 to 1 spans. Any other value means all of it.
enum MeshMapping : uint32_t
{
    MAPPING_LEFT_HALF = 0,
    MAPPING_RIGHT_HALF = 1,
    MAPPING_WHOLE = 2,
};

struct MeshFileVertex
{
    double x = 0;
    double y = 0;
    double z = 0;
};

// Corners run counter-clockwise as seen from outside; u and v are fractions of the texture. In the file: the
// three corners as u32, three f32 u, three f32 v, 4 free bytes, the mapping, 12 free bytes.
struct MeshFileFace
{
    std::array<uint32_t, 3> corners{};
    std::array<float, 3> u{};
    std::array<float, 3> v{};
    uint32_t mapping = MAPPING_WHOLE;
};

struct MeshFile
{
    std::vector<MeshFileVertex> vertices;
    std::vector<MeshFileFace> faces;
    bool complete = false; // the closing byte is there; guns do without it
};

// Nothing when the file is too short, has absurd counts or a corner without a vertex.
std::optional<MeshFile> ReadMeshFile(std::span<const uint8_t> bytes);

struct MeshFace
{
    std::array<uint32_t, 3> corners{};
    std::array<int32_t, 3> u{}; // texels
    std::array<int32_t, 3> v{};
    bool lit = false; // by the flash of the gun that the model holds
};

// A mesh as it is drawn, shared by all models that show it with a texture of the same size.
struct MeshRecord
{
    uint32_t vertexCount = 0;
    std::vector<MeshFace> faces;
};

// One known mesh has faulty faces, which are mended; it is recognised by its name.
std::optional<MeshRecord> ParseWhyFile(
    std::span<const uint8_t> bytes, std::string_view name, float textureWidth, float textureHeight);
