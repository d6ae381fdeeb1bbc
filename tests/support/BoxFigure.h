#pragma once

#include "ModelFiles.h"
#include "Picture.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

// A person made of boxes who walks on the spot, for tests and measurements of the 3D layer. Box 3 holds
// vertex 27, and boxes 8 to 10 the hands that hold a gun.
namespace BoxFigure
{
constexpr int TEXTURE_SIZE = 64;
constexpr int FRAMES = 16;

struct Box
{
    float x, y, z; // middle, in file units
    float width, height, depth;
    float swing; // of its walk, forwards first
    int red, green, blue;
};
constexpr std::array<Box, 11> BOXES = {{
    {0, 5.6f, 0, 0.9f, 1.0f, 0.9f, 0, 226, 170, 130},
    {0, 4.2f, 0, 1.8f, 1.8f, 1.0f, 0, 60, 110, 170},
    {0, 3.0f, 0, 1.5f, 0.6f, 0.9f, 0, 40, 50, 60},
    {0.4f, 2.0f, 0, 0.6f, 1.6f, 0.7f, 0.4f, 70, 80, 70},
    {-0.4f, 2.0f, 0, 0.6f, 1.6f, 0.7f, -0.4f, 70, 80, 70},
    {0.4f, 0.7f, 0, 0.5f, 1.4f, 0.7f, 0.9f, 60, 50, 40},
    {-0.4f, 0.7f, 0, 0.5f, 1.4f, 0.7f, -0.9f, 60, 50, 40},
    {1.2f, 4.3f, 0, 0.5f, 1.5f, 0.6f, -0.2f, 50, 90, 150},
    {0.6f, 3.5f, -0.7f, 0.4f, 0.4f, 1.4f, 0, 226, 170, 130},
    {-1.2f, 4.3f, 0, 0.5f, 1.5f, 0.6f, 0.2f, 50, 90, 150},
    {-0.6f, 3.5f, -0.7f, 0.4f, 0.4f, 1.4f, 0, 226, 170, 130},
}};

inline MeshFile Mesh()
{
    // Corner i lies in front, right and up of the middle where its bits 0, 1 and 2 are set.
    static constexpr int SIDES[6][4] = {
        {1, 3, 7, 5}, {2, 0, 4, 6}, {3, 2, 6, 7}, {0, 1, 5, 4}, {5, 7, 6, 4}, {0, 2, 3, 1}};
    MeshFile mesh;
    for (const Box& box : BOXES)
    {
        const auto first = static_cast<uint32_t>(mesh.vertices.size());
        for (int corner = 0; corner < 8; corner++)
            mesh.vertices.push_back({box.x + (corner & 2 ? 0.5 : -0.5) * box.width,
                box.y + (corner & 4 ? 0.5 : -0.5) * box.height,
                box.z + (corner & 1 ? -0.5 : 0.5) * box.depth});
        // Each side has a cell of 4 x 4 texels of its own.
        for (int side = 0; side < 6; side++)
        {
            const float u = static_cast<float>(side * 4) / TEXTURE_SIZE;
            const float v = static_cast<float>((&box - BOXES.data()) * 4) / TEXTURE_SIZE;
            constexpr float CELL = 3.0f / TEXTURE_SIZE;
            const auto corner = [&](int i) { return first + SIDES[side][i]; };
            mesh.faces.push_back(
                {{corner(0), corner(1), corner(2)}, {u, u + CELL, u + CELL}, {v + CELL, v + CELL, v}});
            mesh.faces.push_back({{corner(0), corner(2), corner(3)}, {u, u + CELL, u}, {v + CELL, v, v}});
        }
    }
    return mesh;
}

inline AnimationDescriptor Walk()
{
    const MeshFile mesh = Mesh();
    std::vector<std::vector<WorldPoint>> frames(FRAMES);
    for (int frame = 0; frame < FRAMES; frame++)
        for (size_t i = 0; i < mesh.vertices.size(); i++)
        {
            const MeshFileVertex& at = mesh.vertices[i];
            const auto forwards =
                std::sin(static_cast<float>(frame) * 6.2831853f / FRAMES) * BOXES[i / 8].swing;
            frames[frame].push_back(
                {static_cast<float>(at.x) * MODEL_FILE_UNIT, static_cast<float>(at.y) * -MODEL_FILE_UNIT,
                    (static_cast<float>(at.z) - forwards) * MODEL_FILE_UNIT});
        }
    AnimationDescriptor walk = MakeAnimation(frames);
    for (AnimationFrame& frame : walk.frames)
        frame.shadow = {{{{{-12, -6}, {12, -6}, {12, 6}}}, {{{-12, -6}, {12, 6}, {-12, 6}}}}};
    return walk;
}

inline Picture Texture()
{
    Picture texture(TEXTURE_SIZE, TEXTURE_SIZE);
    static constexpr int SHADES[6] = {100, 60, 85, 70, 120, 40};
    for (size_t box = 0; box < BOXES.size(); box++)
        for (int x = 0; x < 24; x++)
            for (int y = 0; y < 4; y++)
            {
                const int shade = SHADES[x / 4] - ((x ^ y) & 1) * 6;
                const auto lit = [&](int colour) { return std::min(colour * shade / 100, 255); };
                texture.Set(x, static_cast<int>(box) * 4 + y,
                    Picture::Colour(lit(BOXES[box].red), lit(BOXES[box].green), lit(BOXES[box].blue)));
            }
    return texture;
}

// A bar along its own z axis, the muzzle at the end where z is lowest.
inline MeshFile Gun()
{
    MeshFile gun = Mesh();
    gun.vertices.resize(8);
    gun.faces.resize(12);
    for (int i = 0; i < 8; i++)
        gun.vertices[i] = {i & 2 ? 0.15 : -0.15, i & 4 ? 0.15 : -0.15, i & 1 ? -3.0 : 1.0};
    return gun;
}
} // namespace BoxFigure
