/*
 * Turns a solid model into a mesh and one texture that its skins share. The skins get rectangles
 * in the texture, all at the same density, which grows until they no longer fit. Each rectangle is
 * then painted or filled with the skin's picture, and the cells of the skin become faces that
 * point back into it. Skins, painters and rectangles belong together by index, so none of these
 * lists may be reordered alone.
 */
#include "SkinPainter.h"

#include <array>
#include <cmath>

namespace
{

struct TexturePlace
{
    int left = 0, top = 0, width = 0, height = 0;
};

// On shelves, the highest first. Empty when there is no room at this size.
std::vector<TexturePlace> PackTexture(
    std::span<const SkinPainter> painters, int width, int height, float density)
{
    std::vector<TexturePlace> places(painters.size());
    // Only this list is sorted, so each place keeps the index of its painter.
    std::vector<size_t> order(painters.size());
    for (size_t i = 0; i < order.size(); i++)
    {
        order[i] = i;
        // Two texels at least, because painting divides by the size less one. The upper limit
        // keeps a single skin from being wider than a whole shelf.
        places[i].width = std::clamp(static_cast<int>(painters[i].Width() * density), 2, width);
        places[i].height = std::clamp(static_cast<int>(painters[i].Height() * density), 2, height);
    }
    std::ranges::stable_sort(order, std::greater(), [&](size_t i) { return places[i].height; });
    int x = 0, y = 0, shelf = 0;
    for (const size_t i : order)
    {
        TexturePlace& place = places[i];
        // With a texture 64 wide and x at 50, a place of 20 would end at 70, so it opens a new
        // shelf below the highest place of this one.
        if (x + place.width > width)
        {
            y += shelf;
            x = shelf = 0;
        }
        place.left = x;
        place.top = y;
        x += place.width;
        shelf = std::max(shelf, place.height);
        if (y + shelf > height)
            return {};
    }
    return places;
}

} // namespace

// The points come skin by skin in the order of the mesh's vertices, so an index means the same
// point in both. At 0.025 metres per unit, one metre becomes 40 units.
std::vector<WorldPoint> PlaceSolid(const SolidModel& model, float metresPerUnit)
{
    std::vector<WorldPoint> places;
    for (const SolidSkin& skin : model.skins)
        for (const Vector& point : skin.points)
            places.push_back(ToModelSpace(point * (1 / metresPerUnit)));
    return places;
}

SolidFiles MakeSolidFiles(const SolidModel& model, int textureWidth, int textureHeight, float metresPerUnit)
{
    const std::vector<SkinPainter> painters(model.skins.begin(), model.skins.end());
    float density = 1;
    std::vector<TexturePlace> places = PackTexture(painters, textureWidth, textureHeight, density);
    // Each step is 4 percent finer, and the last packing that fitted stays. The limit of 2000 is
    // needed because sizes are clamped to the texture: a single skin fits at any density.
    for (float next = density * 1.04f; next < 2000; next *= 1.04f)
        if (std::vector<TexturePlace> larger = PackTexture(painters, textureWidth, textureHeight, next);
            !larger.empty())
            places = std::move(larger);
        else
            break;

    SolidFiles files{{}, Canvas(textureWidth, textureHeight)};
    files.texture.Fill({20, 22, 24});
    for (size_t i = 0; i < model.skins.size(); i++)
    {
        const SolidSkin& skin = model.skins[i];
        const SkinPainter& painter = painters[i];
        const SkinLengths& lengths = painter.Lengths();
        const TexturePlace& place = places[i];
        if (skin.picture)
            files.texture.DrawCanvas(skin.picture->Shrunk(place.width, place.height), place.left, place.top);
        for (int y = 0; y < place.height && !skin.picture; y++)
            for (int x = 0; x < place.width; x++)
            {
                // The first and last texel lie exactly on the skin's edges: of 9 rows, row 4 is
                // halfway down and row 8 at the full height. The faces below reckon the same way
                // back.
                const float down =
                    static_cast<float>(y) / static_cast<float>(place.height - 1) * painter.Height();
                const float around =
                    static_cast<float>(x) / static_cast<float>(place.width - 1) * painter.Width();
                const SkinPlace at = {
                    SkinLengths::Find(lengths.down, down), SkinLengths::Find(lengths.around, around)};
                // The model turns, so its light may only come from above; sides still differ.
                const Vector facing = painter.Facing(at);
                // A side facing straight up gets 0.98, one along z 0.82, one along x 0.58 and an
                // underside 0.42.
                const float light =
                    0.7f + 0.28f * facing.y + 0.12f * (std::abs(facing.z) - std::abs(facing.x));
                files.texture.BlendPixel(place.left + x, place.top + y,
                    painter.Lit(painter.Own(at), light, 0.5f * std::pow(std::max(facing.y, 0.0f), 6.0f)));
            }

        // Corners count from here, since vertices of earlier skins come first. With first at 8 and
        // 3 columns, row 1 and column 2 is vertex 13.
        const auto first = static_cast<uint32_t>(files.mesh.vertices.size());
        for (const Vector& point : skin.points)
            files.mesh.vertices.push_back(ToFileSpace(point * (1 / metresPerUnit)));
        const auto add = [&](std::array<std::array<int, 2>, 3> corners)
        {
            MeshFileFace face;
            for (int corner = 0; corner < 3; corner++)
            {
                const auto [row, column] = corners[corner];
                const float along =
                    lengths.around[column] / painter.Width() * static_cast<float>(place.width - 1);
                const float down =
                    lengths.down[row] / painter.Height() * static_cast<float>(place.height - 1);
                face.corners[corner] = first + static_cast<uint32_t>(row * skin.columns + column);
                // The half aims at the middle of a texel, so even the outermost corners stay
                // inside their own rectangle. With left at 10, a place 21 wide and a corner
                // halfway along, u is 20.5 texels divided by the texture's width.
                face.u[corner] =
                    (static_cast<float>(place.left) + 0.5f + along) / static_cast<float>(textureWidth);
                face.v[corner] =
                    (static_cast<float>(place.top) + 0.5f + down) / static_cast<float>(textureHeight);
            }
            const auto at = [&](int corner) { return skin.At(corners[corner][0], corners[corner][1]); };
            // The length is twice the triangle's area. Where a ring has shrunk to a point, two
            // corners coincide and the face would be empty.
            if (Length(Cross(at(1) - at(0), at(2) - at(0))) > 1e-6f) // not at tips
                files.mesh.faces.push_back(face);
        };
        for (int row = 0; row + 1 < skin.rows; row++)
            for (int column = 0; column + 1 < skin.columns; column++)
            {
                add({{{row, column}, {row + 1, column}, {row + 1, column + 1}}});
                add({{{row, column}, {row + 1, column + 1}, {row, column + 1}}});
            }
    }
    return files;
}
