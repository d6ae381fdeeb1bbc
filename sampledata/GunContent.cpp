// What people hold in their hands. Guns have one colour, so only their outlines count.

#include "Contents.h"
#include "DataSet.h"
#include "GunModels.h"
#include "ModelFiles.h"

#include <algorithm>
#include <string>
#include <vector>

namespace
{

struct Gun
{
    // The file name without its ending, and also the key that GunModel looks for.
    std::string_view name;
    std::vector<Beam> beams;
};

const std::vector<Gun>& Guns()
{
    // Shared by the guns that have a separate grip. The numbers follow Beam: back, front, both
    // heights, width, both sizes. So it reaches from 0.16 behind the hand to 0.1 ahead of it and
    // narrows from 0.36 to 0.3.
    static constexpr Beam GRIP{0.16f, -0.1f, -0.12f, -0.1f, 0.13f, 0.36f, 0.3f};
    static const std::vector<Gun> GUNS = {
        {"pistol", {GRIP, {0.25f, -0.85f, 0.12f, 0.12f, 0.19f, 0.28f, 0.22f}}},
        {"rifle", {GRIP, {0.9f, 0.1f, 0, 0.1f, 0.16f, 0.42f, 0.26f},
                      {0.2f, -1.3f, 0.12f, 0.12f, 0.22f, 0.34f, 0.3f},
                      {-1.3f, -2.6f, 0.16f, 0.16f, 0.2f, 0.2f, 0.2f},
                      {-0.45f, -0.8f, -0.22f, -0.3f, 0.16f, 0.5f, 0.5f}}},
        {"mg",
            {GRIP, {0.9f, 0.1f, 0, 0.1f, 0.2f, 0.46f, 0.3f}, {0.2f, -1.6f, 0.12f, 0.12f, 0.3f, 0.44f, 0.38f},
                {-1.6f, -2.8f, 0.16f, 0.16f, 0.2f, 0.2f, 0.2f},
                {-0.4f, -1.0f, -0.24f, -0.24f, 0.46f, 0.46f, 0.46f}}},
        {"uzi", {GRIP, {0.45f, -1.4f, 0.14f, 0.14f, 0.22f, 0.34f, 0.3f},
                    {-0.1f, -0.35f, -0.35f, -0.35f, 0.16f, 0.7f, 0.7f},
                    {-1.4f, -2.2f, 0.16f, 0.16f, 0.2f, 0.2f, 0.2f}}},
        {"shotgun",
            {{0.9f, 0, -0.06f, 0.08f, 0.17f, 0.42f, 0.24f}, {0, -2.1f, 0.12f, 0.12f, 0.2f, 0.24f, 0.22f},
                {-0.9f, -1.5f, -0.02f, -0.02f, 0.24f, 0.26f, 0.26f}}},
        {"mini", {{0.7f, -0.8f, 0, 0, 0.5f, 0.7f, 0.7f}, {-0.8f, -2.3f, 0, 0, 0.4f, 0.42f, 0.38f},
                     {-0.1f, -0.6f, -0.5f, -0.5f, 0.5f, 0.5f, 0.5f}}},
        {"rocket", {GRIP, {1.4f, 0.8f, 0.3f, 0.3f, 0.55f, 0.58f, 0.4f},
                       {0.8f, -2.0f, 0.3f, 0.3f, 0.4f, 0.42f, 0.42f},
                       {-2.0f, -2.7f, 0.3f, 0.3f, 0.5f, 0.42f, 0.55f}}},
        {"sniper",
            {GRIP, {1.0f, 0.1f, 0, 0.1f, 0.16f, 0.4f, 0.24f}, {0.2f, -1.2f, 0.12f, 0.12f, 0.2f, 0.3f, 0.26f},
                {-1.2f, -3.1f, 0.16f, 0.16f, 0.2f, 0.2f, 0.2f},
                {-0.1f, -0.9f, 0.42f, 0.42f, 0.18f, 0.2f, 0.22f}}},
        {"baseballbat", {{0.3f, -1.2f, 0, 0, 0.12f, 0.12f, 0.14f}, {-1.2f, -3.4f, 0, 0, 0.24f, 0.16f, 0.3f}}},
        {"doubleaxe", {{0.6f, -3.4f, 0, 0, 0.2f, 0.2f, 0.2f}, {-2.4f, -3.3f, 0.45f, 0.45f, 0.08f, 0.5f, 0.9f},
                          {-2.4f, -3.3f, -0.45f, -0.45f, 0.08f, 0.5f, 0.9f}}},
        {"hoe", {{0.8f, -3.6f, 0, 0, 0.2f, 0.2f, 0.2f}, {-3.4f, -3.6f, -0.3f, -0.4f, 0.4f, 0.7f, 0.6f}}},
        {"pickaxe", {{0.6f, -3.4f, 0, 0, 0.2f, 0.2f, 0.2f}, {-3.1f, -3.4f, 0, 0, 0.12f, 1.9f, 1.3f}}},
        {"pipe", {{0.3f, -3.2f, 0, 0, 0.17f, 0.17f, 0.17f}, {-3.0f, -3.3f, 0, 0, 0.26f, 0.28f, 0.28f}}},
        {"railing", {{0.4f, -3.6f, 0, 0, 0.14f, 0.14f, 0.14f}, {-3.4f, -3.9f, 0, 0, 0.16f, 0.3f, 0.05f}}},
        {"singleaxe",
            {{0.6f, -3.3f, 0, 0, 0.2f, 0.2f, 0.2f}, {-2.5f, -3.2f, -0.4f, -0.45f, 0.08f, 0.5f, 0.9f}}},
    };
    // Built at the first call and never changed afterwards, so spans into its beams stay valid
    // while the program runs.
    return GUNS;
}

// Each beam becomes a closed box of its own with 8 corners and 12 triangles. The pistol's two
// beams thus give 16 vertices and 24 faces; where beams overlap, nothing is merged.
MeshFile MakeGun(const Gun& gun)
{
    // Corner i of a beam lies in front, right and up where its bits 0, 1 and 2 are set.
    static constexpr int SIDES[6][4] = {
        {1, 3, 7, 5}, {2, 0, 4, 6}, {3, 2, 6, 7}, {0, 1, 5, 4}, {5, 7, 6, 4}, {0, 2, 3, 1}};
    MeshFile mesh;
    for (const Beam& beam : gun.beams)
    {
        // Corner numbers in SIDES count from 0 within a beam, so they must be moved past the
        // vertices of the beams before it. It has to be read before the new corners are added.
        const auto first = static_cast<uint32_t>(mesh.vertices.size());
        for (int i = 0; i < 8; i++)
        {
            const bool front = i & 1;
            const float height = front ? beam.frontHeight : beam.backHeight;
            const float size = front ? beam.frontSize : beam.backSize;
            // Corner 5 has bits 0 and 2 set: it lies at the front, half a width to the left and
            // half the front size above the middle.
            mesh.vertices.push_back({(i & 2 ? 0.5 : -0.5) * beam.width, height + (i & 4 ? 0.5 : -0.5) * size,
                front ? beam.front : beam.back});
        }
        // Splits a side into two triangles that share its first corner: 1, 3, 7, 5 becomes 1, 3, 7
        // and 1, 7, 5. Both keep the turning direction of the side, which is the same for all six.
        for (const auto& side : SIDES)
            for (const int third : {2, 3})
                mesh.faces.push_back({{first + side[0], first + side[third - 1], first + side[third]}});
    }
    return mesh;
}

} // namespace

std::span<const Beam> GunModel(std::string_view name)
{
    // The name must match exactly, capitals included. An unknown one gives an empty span instead
    // of an error.
    const auto found = std::ranges::find(Guns(), name, &Gun::name);
    return found == Guns().end() ? std::span<const Beam>{} : found->beams;
}

void AddGuns(DataSet& set)
{
    for (const Gun& gun : Guns())
        set.Add(DataSet::Archive::Animations, "data/models/holdable items/" + std::string(gun.name) + ".why",
            WriteMeshFile(MakeGun(gun)));
}
