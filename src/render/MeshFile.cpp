/*
 * Turns the bytes of a model file into the faces that are drawn. ReadMeshFile checks counts,
 * coordinates and corners, so that the code behind it can index vertices freely. ParseWhyFile also
 * demands the closing byte, then mends, lights and scales each face, drops those off the texture
 * and reverses the winding of the rest.
 */
#include "render/MeshFile.h"

#include "services/Archive.h"
#include "services/ByteReader.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <utility>

namespace
{
// A model whose file has two faulty faces: one that nobody should see and one with its texture turned.
constexpr std::string_view MENDED_MESH = "Data/Models/titan arms.why";

void MendFace(MeshFileFace& face)
{
    // Faces are known by their corners in the order of the file, so this has to run before
    // ParseWhyFile swaps them. Three equal corners leave no area, and ListFaces drops such a face.
    if (face.corners == std::array<uint32_t, 3>{76, 161, 77})
        face.corners = {0, 0, 0};
    else if (face.corners == std::array<uint32_t, 3>{77, 76, 75})
    {
        std::swap(face.u[0], face.u[1]);
        std::swap(face.v[0], face.v[1]);
    }
}

// Faces that look up at the flash, and those without an area.
bool IsLit(const MeshFile& file, const MeshFileFace& face)
{
    const MeshFileVertex& a = file.vertices[face.corners[0]];
    const MeshFileVertex& b = file.vertices[face.corners[1]];
    const MeshFileVertex& c = file.vertices[face.corners[2]];
    const MeshFileVertex p{b.x - a.x, b.y - a.y, b.z - a.z};
    const MeshFileVertex q{c.x - a.x, c.y - a.y, c.z - a.z};
    const auto turn = static_cast<float>(p.x * q.z) - static_cast<float>(q.x * p.z);
    // An upright face also has a turn of 0; only when the other two products agree as well is
    // there no area.
    const bool flat = turn == 0 && p.y * q.z == p.z * q.y && p.x * q.y == p.y * q.x;
    return turn > 0 || flat;
}
} // namespace

std::optional<MeshFile> ReadMeshFile(std::span<const uint8_t> bytes)
{
    ByteReader reader(bytes);
    reader.Skip(8);
    MeshFile file;
    const uint32_t vertexCount = reader.U32();
    // The bound comes before resize, so that a senseless count can't ask for a huge amount of
    // memory.
    if (!reader.Ok() || vertexCount > MAX_MESH_VERTICES ||
        reader.Left() < vertexCount * MESH_FILE_VERTEX_SIZE)
        return std::nullopt;
    file.vertices.resize(vertexCount);
    for (MeshFileVertex& vertex : file.vertices)
    {
        for (double* value : {&vertex.x, &vertex.y, &vertex.z})
        {
            *value = std::bit_cast<double>(reader.U64());
            // Written as a negation so that NaN, which fails each comparison, is refused too.
            if (!(std::abs(*value) < 1e6))
                return std::nullopt;
        }
        reader.Skip(8);
    }

    const uint32_t faceCount = reader.U32();
    if (!reader.Ok() || faceCount > MAX_MESH_FACES || reader.Left() < faceCount * MESH_FILE_FACE_SIZE)
        return std::nullopt;
    file.faces.resize(faceCount);
    for (MeshFileFace& face : file.faces)
    {
        for (uint32_t& corner : face.corners)
            corner = reader.U32();
        for (float& u : face.u)
            u = reader.F32();
        for (float& v : face.v)
            v = reader.F32();
        reader.Skip(4);
        face.mapping = reader.U32();
        reader.Skip(12);
        if (std::ranges::any_of(face.corners, [&](uint32_t corner) { return corner >= vertexCount; }))
            return std::nullopt;
    }
    // What the byte holds doesn't matter, only that something is left.
    file.complete = reader.Left() > 0;
    return file;
}

std::optional<MeshRecord> ParseWhyFile(
    std::span<const uint8_t> bytes, std::string_view name, float textureWidth, float textureHeight)
{
    std::optional<MeshFile> file = ReadMeshFile(bytes);
    if (!file || !file->complete)
        return std::nullopt;
    const bool mend = ArchiveNameCompare(name, MENDED_MESH) == 0;

    MeshRecord mesh;
    mesh.vertexCount = static_cast<uint32_t>(file->vertices.size());
    mesh.faces.reserve(file->faces.size());
    for (MeshFileFace& source : file->faces)
    {
        if (mend)
            MendFace(source);
        // Lit is decided with the corners still in the order of the file; after the swap below,
        // the sign would be the opposite.
        MeshFace face{source.corners, {}, {}, IsLit(*file, source)};
        bool onTexture = true;
        for (int corner = 0; corner < 3; corner++)
        {
            float u = source.u[corner];
            // With a u of 0.5 and a texture 64 wide, the left half gives column 16 and the right
            // half column 48.
            if (source.mapping == MAPPING_LEFT_HALF)
                u = u / 2;
            else if (source.mapping == MAPPING_RIGHT_HALF)
                u = u / 2 + 0.5f;
            const float column = u * textureWidth;
            const float row = source.v[corner] * textureHeight;
            // Anything above -1 is cut to 0 by the cast and still counts as on the texture. Once a
            // corner fails, the later ones aren't converted either, so numbers out of range never
            // reach the cast.
            onTexture = onTexture && column > -1 && row > -1 && column < 16384 && row < 16384;
            face.u[corner] = onTexture ? static_cast<int32_t>(column) : 0;
            face.v[corner] = onTexture ? static_cast<int32_t>(row) : 0;
        }
        // A face that reaches beyond the texture's left or upper border is one to hide.
        if (!onTexture)
            continue;
        // Swapping two corners together with their texels reverses the winding, by which ListFaces
        // tells front from back, and leaves the texture in place.
        std::swap(face.corners[0], face.corners[1]);
        std::swap(face.u[0], face.u[1]);
        std::swap(face.v[0], face.v[1]);
        mesh.faces.push_back(face);
    }
    return mesh;
}
