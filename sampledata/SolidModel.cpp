#include "SolidModel.h"

#include "Noise.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

namespace
{

constexpr Colour BLACK = {0, 0, 0};
constexpr Colour WHITE = {255, 255, 255};

// A place on a skin, counted in rows and columns.
struct SkinPlace
{
    float row = 0, column = 0;
};

// How far points lie from the first row and column, in metres: what is painted on does not stretch.
struct SkinLengths
{
    explicit SkinLengths(const SolidSkin& skin) : down(skin.rows), around(skin.columns)
    {
        for (int row = 1; row < skin.rows; row++)
        {
            float longest = 0;
            for (int column = 0; column < skin.columns; column++)
                longest = std::max(longest, Length(skin.At(row, column) - skin.At(row - 1, column)));
            down[row] = down[row - 1] + longest;
        }
        for (int column = 1; column < skin.columns; column++)
        {
            float longest = 0;
            for (int row = 0; row < skin.rows; row++)
                longest = std::max(longest, Length(skin.At(row, column) - skin.At(row, column - 1)));
            around[column] = around[column - 1] + longest;
        }
    }
    static float At(const std::vector<float>& lengths, float place)
    {
        const int first = std::clamp(static_cast<int>(place), 0, static_cast<int>(lengths.size()) - 2);
        return Mix(lengths[first], lengths[first + 1], place - static_cast<float>(first));
    }
    static float Find(const std::vector<float>& lengths, float length)
    {
        size_t next = 1;
        while (next + 1 < lengths.size() && lengths[next] < length)
            next++;
        const float span = std::max(lengths[next] - lengths[next - 1], 1e-5f);
        return static_cast<float>(next - 1) + std::clamp((length - lengths[next - 1]) / span, 0.0f, 1.0f);
    }

    std::vector<float> down, around;
};

Vector FacingAt(const SolidSkin& skin, int row, int column)
{
    // Round skins meet themselves behind the last column.
    const bool closed = skin.isRound;
    const int last = skin.columns - 1;
    const int left = column > 0 ? column - 1 : closed ? last - 1 : 0;
    const int right = column < last ? column + 1 : closed ? 1 : last;
    Vector along = skin.At(row, right) - skin.At(row, left);
    if (Length(along) < 1e-4f) // a tip: its neighbours know better
    {
        const int other = row == 0 ? 1 : row - 1;
        along = skin.At(other, right) - skin.At(other, left);
    }
    const Vector down =
        skin.At(std::min(row + 1, skin.rows - 1), column) - skin.At(std::max(row - 1, 0), column);
    return Direction(Cross(along, down), {0, 1, 0});
}

class SkinPainter
{
public:
    explicit SkinPainter(const SolidSkin& skin) : m_Skin(skin), m_Lengths(skin)
    {
        for (int row = 0; row < skin.rows; row++)
            for (int column = 0; column < skin.columns; column++)
                m_Facings.push_back(FacingAt(skin, row, column));
    }

    float Height() const { return m_Lengths.down.back(); }
    float Width() const { return m_Lengths.around.back(); }
    const SkinLengths& Lengths() const { return m_Lengths; }

    Vector Facing(const SkinPlace& place) const
    {
        const int row = std::clamp(static_cast<int>(place.row), 0, m_Skin.rows - 2);
        const int column = std::clamp(static_cast<int>(place.column), 0, m_Skin.columns - 2);
        const float down = place.row - static_cast<float>(row);
        const float along = place.column - static_cast<float>(column);
        const auto at = [&](int r, int c) { return m_Facings[static_cast<size_t>(r) * m_Skin.columns + c]; };
        return Direction(Mix(Mix(at(row, column), at(row, column + 1), along),
            Mix(at(row + 1, column), at(row + 1, column + 1), along), down));
    }

    // Its own colour there, before any light falls on it.
    Colour Own(const SkinPlace& place) const
    {
        const float down = SkinLengths::At(m_Lengths.down, place.row);
        const float around = SkinLengths::At(m_Lengths.around, place.column);
        const float edge = m_Skin.isRound ? std::min(down, Height() - down) + 0.012f
                                          : std::min({down, Height() - down, around, Width() - around});
        const Colour& colour = m_Skin.coat.colour;
        const auto seed = static_cast<uint32_t>(colour.red + 3 * colour.green);
        const auto grain = [&](float across, float along)
        { return SmoothNoise(around * across + 50, down * along + 50, seed); };
        const float cloud = CloudNoise(around * 6 + 20, down * 6 + 20, 3, seed);
        const float worn = std::clamp(1 - edge / 0.022f, 0.0f, 1.0f);
        switch (m_Skin.coat.finish)
        {
        case Finish::Metal:
            return Mix(Mix(colour, BLACK, 0.3f * grain(5, 60)), WHITE, 0.3f * worn + 0.1f * cloud);
        case Finish::Paint:
        {
            const float chipped = std::clamp((cloud - 0.6f) * 6 + worn * 0.8f, 0.0f, 0.75f);
            return Mix(Mix(colour, BLACK, 0.25f * cloud), {128, 126, 122}, chipped);
        }
        case Finish::Wood:
        {
            const float board = std::fmod(around + 0.004f, 0.17f);
            return board < 0.014f ? Mix(colour, BLACK, 0.6f)
                                  : Mix(Mix(colour, BLACK, 0.4f * grain(34, 4)), WHITE, 0.12f * worn);
        }
        case Finish::Flesh:
        {
            const float vein =
                1 - std::min(1.0f, std::abs(CloudNoise(around * 7 + 9, down * 7 + 3, 2, seed) - 0.5f) * 9);
            // Where it shines, the light comes from its middle and the veins are dark before it.
            const float heart = m_Skin.coat.light * std::pow(std::sin(180 * RADIANS * down / Height()), 2.0f);
            const Colour skin = Mix(Mix(colour, BLACK, 0.5f * cloud), {176, 226, 110}, 0.35f * vein);
            return Mix(skin, Mix(colour, {255, 255, 170}, 0.6f - 0.5f * vein), heart);
        }
        case Finish::Stone:
            return Mix(Mix(colour, BLACK, 0.55f * cloud), WHITE, 0.14f * worn);
        case Finish::Cloth:
            return Mix(colour, BLACK, 0.35f * grain(22, 5));
        case Finish::Glass:
            return Mix(
                colour, WHITE, 0.5f * std::clamp(1 - std::abs(around / Width() - 0.3f) * 9, 0.0f, 1.0f));
        case Finish::Stripes:
            return std::fmod(around + down + 5, 0.2f) < 0.1f ? Colour{232, 184, 44} : Colour{34, 32, 34};
        case Finish::Glow:
            return Mix(colour, WHITE, 0.45f * cloud);
        default:
            return Mix(colour, BLACK, 0.15f * cloud);
        }
    }

    Colour Lit(const Colour& own, float light, float gloss) const
    {
        const float shine = m_Skin.coat.finish == Finish::Glow ? 1 : m_Skin.coat.light;
        const float brightness = Mix(light, 1, shine);
        const bool isSmooth = m_Skin.coat.finish == Finish::Metal || m_Skin.coat.finish == Finish::Glass ||
                              m_Skin.coat.finish == Finish::Paint || m_Skin.coat.finish == Finish::Flesh;
        const float added = isSmooth ? gloss * 90 : 0;
        return {std::min(own.red * brightness + added, 255.0f),
            std::min(own.green * brightness + added, 255.0f),
            std::min(own.blue * brightness + added, 255.0f)};
    }

private:
    const SolidSkin& m_Skin;
    SkinLengths m_Lengths;
    std::vector<Vector> m_Facings;
};

struct TexturePlace
{
    int left = 0, top = 0, width = 0, height = 0;
};

// On shelves, the highest first. Empty when there is no room at this size.
std::vector<TexturePlace> PackTexture(
    std::span<const SkinPainter> painters, int width, int height, float density)
{
    std::vector<TexturePlace> places(painters.size());
    std::vector<size_t> order(painters.size());
    for (size_t i = 0; i < order.size(); i++)
    {
        order[i] = i;
        places[i].width = std::clamp(static_cast<int>(painters[i].Width() * density), 2, width);
        places[i].height = std::clamp(static_cast<int>(painters[i].Height() * density), 2, height);
    }
    std::ranges::stable_sort(order, std::greater(), [&](size_t i) { return places[i].height; });
    int x = 0, y = 0, shelf = 0;
    for (const size_t i : order)
    {
        TexturePlace& place = places[i];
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

// --- Solids

static SolidSkin MakeSide(
    const Axes& frame, const Vector& a, const Vector& b, const Vector& c, const Vector& d, const Coat& coat)
{
    return {2, 2, {frame.At(a), frame.At(b), frame.At(c), frame.At(d)}, coat, false};
}

void SolidModel::AddBox(const Vector& low, const Vector& high, const Coat& coat)
{
    AddWedge(low, high, 1, 1, coat);
}

void SolidModel::AddWedge(
    const Vector& low, const Vector& high, float topWidth, float topDepth, const Coat& coat)
{
    const Vector middle = (low + high) * 0.5f;
    const auto at = [&](int x, int y, int z)
    {
        const float width = y == 1 ? topWidth : 1.0f;
        const float depth = y == 1 ? topDepth : 1.0f;
        return Vector{Mix(middle.x, x == 1 ? high.x : low.x, width), y == 1 ? high.y : low.y,
            Mix(middle.z, z == 1 ? high.z : low.z, depth)};
    };
    const auto side = [&](const Vector& a, const Vector& b, const Vector& c, const Vector& d)
    { skins.push_back(MakeSide(frame, a, b, c, d, coat)); };
    side(at(0, 1, 0), at(1, 1, 0), at(0, 0, 0), at(1, 0, 0));
    side(at(1, 1, 1), at(0, 1, 1), at(1, 0, 1), at(0, 0, 1));
    side(at(1, 1, 0), at(1, 1, 1), at(1, 0, 0), at(1, 0, 1));
    side(at(0, 1, 1), at(0, 1, 0), at(0, 0, 1), at(0, 0, 0));
    side(at(0, 1, 1), at(1, 1, 1), at(0, 1, 0), at(1, 1, 0));
    if (low.y > 0.02f)
        side(at(0, 0, 0), at(1, 0, 0), at(0, 0, 1), at(1, 0, 1));
}

void SolidModel::AddTurned(
    const Vector& place, const std::vector<ProfilePoint>& profile, const Coat& coat, int sides, float depth)
{
    SolidSkin skin{static_cast<int>(profile.size()), sides + 1, {}, coat, true};
    for (const ProfilePoint& ring : profile)
        for (int i = 0; i <= sides; i++)
        {
            const float angle = 360 * RADIANS * static_cast<float>(i % sides) / static_cast<float>(sides);
            skin.points.push_back(frame.At(place + Vector{ring.radius * std::sin(angle), ring.height,
                                                       -ring.radius * depth * std::cos(angle)}));
        }
    skins.push_back(std::move(skin));
}

void SolidModel::AddBall(const Vector& centre, const Vector& radii, const Coat& coat, int sides)
{
    std::vector<ProfilePoint> profile;
    const int rings = sides / 2 + 1;
    for (int i = 0; i <= rings; i++)
    {
        const float angle = 180 * RADIANS * static_cast<float>(i) / static_cast<float>(rings);
        profile.push_back({radii.x * std::sin(angle), radii.y * std::cos(angle)});
    }
    AddTurned(centre, profile, coat, sides, radii.z / radii.x);
}

void SolidModel::AddTube(
    const std::vector<Vector>& path, float startRadius, float endRadius, const Coat& coat, int sides)
{
    const int rings = static_cast<int>(path.size());
    SolidSkin skin{rings + 2, sides + 1, {}, coat, true};
    const auto addRing = [&](int ring, float radius)
    {
        const Vector way = Direction(path[std::min(ring + 1, rings - 1)] - path[std::max(ring - 1, 0)]);
        const Vector up = way * -1;
        const Vector aside = std::abs(up.y) > 0.9f ? Vector{1, 0, 0} : Vector{0, 1, 0};
        const Vector right = Direction(Cross(up, aside));
        const Vector forward = Cross(right, up);
        for (int i = 0; i <= sides; i++)
        {
            const float angle = 360 * RADIANS * static_cast<float>(i % sides) / static_cast<float>(sides);
            skin.points.push_back(frame.At(
                path[ring] + right * (radius * std::sin(angle)) - forward * (radius * std::cos(angle))));
        }
    };
    addRing(0, 0);
    for (int ring = 0; ring < rings; ring++)
        addRing(ring, Mix(startRadius, endRadius, static_cast<float>(ring) / static_cast<float>(rings - 1)));
    addRing(rings - 1, 0);
    skins.push_back(std::move(skin));
}

// --- Files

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
        for (int y = 0; y < place.height; y++)
            for (int x = 0; x < place.width; x++)
            {
                const float down =
                    static_cast<float>(y) / static_cast<float>(place.height - 1) * painter.Height();
                const float around =
                    static_cast<float>(x) / static_cast<float>(place.width - 1) * painter.Width();
                const SkinPlace at = {
                    SkinLengths::Find(lengths.down, down), SkinLengths::Find(lengths.around, around)};
                // The model turns, so its light may only come from above; sides still differ.
                const Vector facing = painter.Facing(at);
                const float light =
                    0.7f + 0.28f * facing.y + 0.12f * (std::abs(facing.z) - std::abs(facing.x));
                files.texture.BlendPixel(place.left + x, place.top + y,
                    painter.Lit(painter.Own(at), light, 0.5f * std::pow(std::max(facing.y, 0.0f), 6.0f)));
            }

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
                face.u[corner] =
                    (static_cast<float>(place.left) + 0.5f + along) / static_cast<float>(textureWidth);
                face.v[corner] =
                    (static_cast<float>(place.top) + 0.5f + down) / static_cast<float>(textureHeight);
            }
            const auto at = [&](int corner) { return skin.At(corners[corner][0], corners[corner][1]); };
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

// --- Pictures

void PaintSolid(Canvas& canvas, const SolidModel& model, const SolidView& view)
{
    constexpr int DETAIL = 3;
    const Turn turn{view.heading, 0, 0};
    const Axes turned = Axes{}.Turned(turn);
    const float up = std::cos(view.pitch * RADIANS);
    const float ahead = std::sin(view.pitch * RADIANS);
    // To the right, down and towards the eye.
    const auto see = [&](const Vector& point)
    {
        const Vector place = turned.Way(point);
        return Vector{-place.x, place.z * ahead - place.y * up, place.z * up + place.y * ahead};
    };
    const Vector lamp = Direction(Vector{-0.55f, -0.75f, 0.6f});
    const Vector mirror = Direction(lamp + Vector{0, 0, 1});

    Canvas large(canvas.width * DETAIL, canvas.height * DETAIL);
    std::vector<float> nearest(
        static_cast<size_t>(large.width) * large.height, -std::numeric_limits<float>::max());
    std::vector<Colour> picture(nearest.size(), Colour{0, 0, 0, 0});
    const float scale = view.pixelsPerMetre * DETAIL;
    const auto paintTriangle =
        [&](const SolidSkin& skin, const SkinPainter& painter, const std::array<SkinPlace, 3>& corners)
    {
        std::array<Vector, 3> seen;
        for (int i = 0; i < 3; i++)
        {
            seen[i] = see(skin.At(static_cast<int>(corners[i].row), static_cast<int>(corners[i].column)));
            seen[i].x = view.origin.x * DETAIL + seen[i].x * scale;
            seen[i].y = view.origin.y * DETAIL + seen[i].y * scale;
        }
        const float area = (seen[1].x - seen[0].x) * (seen[2].y - seen[0].y) -
                           (seen[2].x - seen[0].x) * (seen[1].y - seen[0].y);
        if (std::abs(area) < 1e-4f)
            return;
        const auto [left, right] = std::minmax({seen[0].x, seen[1].x, seen[2].x});
        const auto [top, bottom] = std::minmax({seen[0].y, seen[1].y, seen[2].y});
        for (int y = std::max(0, static_cast<int>(top));
             y < std::min(large.height, static_cast<int>(bottom) + 1); y++)
            for (int x = std::max(0, static_cast<int>(left));
                 x < std::min(large.width, static_cast<int>(right) + 1); x++)
            {
                const float px = static_cast<float>(x) + 0.5f;
                const float py = static_cast<float>(y) + 0.5f;
                const auto share = [&](const Vector& a, const Vector& b)
                { return ((b.x - a.x) * (py - a.y) - (px - a.x) * (b.y - a.y)) / area; };
                const std::array<float, 3> shares = {
                    share(seen[1], seen[2]), share(seen[2], seen[0]), share(seen[0], seen[1])};
                if (std::ranges::min(shares) < 0)
                    continue;
                float depth = 0;
                SkinPlace place;
                for (int i = 0; i < 3; i++)
                {
                    depth += shares[i] * seen[i].z;
                    place.row += shares[i] * corners[i].row;
                    place.column += shares[i] * corners[i].column;
                }
                const size_t at = static_cast<size_t>(y) * large.width + x;
                if (depth <= nearest[at])
                    continue;
                nearest[at] = depth;
                const Vector facing = see(painter.Facing(place));
                const float light = 0.42f + 0.72f * std::max(Dot(facing, lamp), 0.0f) - 0.1f * facing.y;
                const float gloss = std::pow(std::max(Dot(facing, mirror), 0.0f), 24.0f);
                picture[at] = painter.Lit(painter.Own(place), light, gloss);
            }
    };
    for (const SolidSkin& skin : model.skins)
    {
        const SkinPainter painter(skin);
        const auto at = [](int row, int column) {
            return SkinPlace{static_cast<float>(row), static_cast<float>(column)};
        };
        for (int row = 0; row + 1 < skin.rows; row++)
            for (int column = 0; column + 1 < skin.columns; column++)
            {
                paintTriangle(skin, painter, {at(row, column), at(row + 1, column), at(row + 1, column + 1)});
                paintTriangle(skin, painter, {at(row, column), at(row + 1, column + 1), at(row, column + 1)});
            }
    }
    large.Paint([&](int x, int y) { return picture[static_cast<size_t>(y) * large.width + x]; });
    canvas.DrawCanvas(large.Shrunk(canvas.width, canvas.height), 0, 0);
}
