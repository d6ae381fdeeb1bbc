/*
 * Turns lofts into points, meshes and shadows. Points run loft by loft, ring by ring and side by
 * side, and both the skin and the shadow rely on that order to find a point by its number alone.
 * The mesh and a pose go through the same placing step, so vertex i of a pose matches vertex i of
 * the mesh as long as both get the same lofts. Coordinates stay in the space of the bones until
 * the end, where the mesh file and the model each have their own signs.
 */
#include "Lofts.h"

#include <algorithm>

std::vector<Vector> PlaceRings(std::span<const Loft> lofts, std::span<const Axes> bones)
{
    std::vector<Vector> points;
    for (const Loft& loft : lofts)
        for (const Ring& ring : loft.rings)
        {
            Axes axes = bones[ring.bone];
            axes.origin = axes.At(ring.centre);
            if (ring.otherBone >= 0)
            {
                // The joint stays where the first bone puts it; the other bone has a say only in
                // how the ring is turned.
                const Vector joint = axes.origin;
                axes = Mix(axes, bones[ring.otherBone], 0.5f);
                axes.origin = joint;
            }
            for (int i = 0; i < loft.sides; i++)
            {
                // With 4 sides the points lie at 0, 90, 180 and 270 degrees: the first at -depth
                // along z, the second at width along x, or at -width when mirrored.
                const float angle = 360 * RADIANS * static_cast<float>(i) / static_cast<float>(loft.sides);
                const float out = loft.mirrored ? -1.0f : 1.0f;
                points.push_back(
                    axes.At({out * ring.width * std::sin(angle), 0, -ring.depth * std::cos(angle)}));
            }
        }
    return points;
}

void AddSkin(MeshFile& mesh, std::span<const Loft> lofts, std::span<const Vector> points,
    int (*vertexNumber)(int point), int textureWidth, int textureHeight)
{
    int first = 0;
    for (const Loft& loft : lofts)
    {
        // At least two rings are needed, because the place along the patch is divided by rings -
        // 1.
        const int rings = static_cast<int>(loft.rings.size());
        struct Corner
        {
            int ring, side; // the last side is the first again, at the other end of the patch
        };
        // With 8 sides, side 8 is point 0 of the ring again but keeps its own place in the
        // texture, so the seam needs no second vertex.
        const auto point = [&](const Corner& corner)
        { return first + corner.ring * loft.sides + corner.side % loft.sides; };
        const auto add = [&](Corner a, Corner b, Corner c)
        {
            // Mirrored points run round the other way; swapping two corners keeps the same side of
            // the face in front.
            if (loft.mirrored)
                std::swap(b, c);
            MeshFileFace face;
            const std::array<Corner, 3> corners{a, b, c};
            for (int i = 0; i < 3; i++)
            {
                const auto [ring, side] = corners[i];
                const SkinPatch& patch = loft.patch;
                // From the middle of the first texel to that of the last.
                const float along = static_cast<float>(ring) / static_cast<float>(rings - 1);
                const float around = static_cast<float>(side) / static_cast<float>(loft.sides);
                // A patch at 10 that is 16 wide gives 10.5 for the first side and 25.5 for the
                // last.
                const float u =
                    static_cast<float>(patch.left) + 0.5f + around * static_cast<float>(patch.width - 1);
                const float v =
                    static_cast<float>(patch.top) + 0.5f + along * static_cast<float>(patch.height - 1);
                face.corners[i] = static_cast<uint32_t>(vertexNumber(point(corners[i])));
                face.u[i] = u / static_cast<float>(textureWidth);
                face.v[i] = v / static_cast<float>(textureHeight);
            }
            mesh.faces.push_back(face);
        };
        for (int ring = 0; ring + 1 < rings; ring++)
            for (int side = 0; side < loft.sides; side++)
            {
                add({ring, side}, {ring + 1, side}, {ring + 1, side + 1});
                add({ring, side}, {ring + 1, side + 1}, {ring, side + 1});
            }
        // A fan around side 0 closes each end with sides - 2 triangles. The two fans run in
        // opposite directions because the ends face away from each other.
        for (int side = 1; side + 1 < loft.sides; side++)
        {
            add({0, 0}, {0, side}, {0, side + 1});
            add({rings - 1, 0}, {rings - 1, side + 1}, {rings - 1, side});
        }
        first += rings * loft.sides;
    }
    for (size_t i = 0; i < points.size(); i++)
    {
        // Numbers may come in any order, so the list grows to the highest one so far. If two
        // points share a number, the later one stays.
        const auto number = static_cast<size_t>(vertexNumber(static_cast<int>(i)));
        mesh.vertices.resize(std::max(mesh.vertices.size(), number + 1));
        mesh.vertices[number] = ToFileSpace(points[i]);
    }
}

MeshFileVertex ToFileSpace(const Vector& place)
{
    return {-place.x, place.y, -place.z};
}

WorldPoint ToModelSpace(const Vector& place)
{
    // Unlike in the mesh file, y changes its sign too.
    return {-place.x * MODEL_FILE_UNIT, -place.y * MODEL_FILE_UNIT, -place.z * MODEL_FILE_UNIT};
}

std::vector<ShadowTriangle> CastShadow(std::span<const WorldPoint> points, float detail)
{
    std::vector<ShadowPoint> spots;
    for (const WorldPoint& point : points)
        spots.push_back({point.x, point.z});
    std::ranges::sort(
        spots, [](const ShadowPoint& a, const ShadowPoint& b) { return a.x != b.x ? a.x < b.x : a.z < b.z; });

    // The hull, first along one side and then back along the other.
    std::vector<ShadowPoint> hull;
    const auto walk = [&](const ShadowPoint& next, size_t fixed)
    {
        while (hull.size() > fixed)
        {
            const ShadowPoint& a = hull[hull.size() - 2];
            const ShadowPoint& b = hull.back();
            // This is twice the area of the triangle a, b, next. For (0, 0), (2, -0.1) and (4, 0)
            // it is 0.4, so a detail of 2 drops b. A bend to the wrong side is negative and drops
            // b as well.
            if ((b.x - a.x) * (next.z - a.z) - (b.z - a.z) * (next.x - a.x) > detail)
                break;
            hull.pop_back();
        }
        hull.push_back(next);
    };
    for (const ShadowPoint& spot : spots)
        walk(spot, 1);
    const size_t half = hull.size();
    // The last spot already ends the first side, so the way back begins one before it. The limit
    // keeps it from removing corners of the first side.
    for (size_t i = spots.size() - 1; i-- > 0;)
        walk(spots[i], half);
    // The way back ends on the first spot, which the hull already holds.
    hull.pop_back();
    std::vector<ShadowTriangle> shadow;
    // A fan around the first corner: 5 corners make 3 triangles, fewer than 3 make none.
    for (size_t i = 1; i + 1 < hull.size(); i++)
        shadow.push_back({{hull[0], hull[i], hull[i + 1]}});
    return shadow;
}

std::vector<ShadowTriangle> CastShadow(std::span<const Loft> lofts, std::span<const Vector> points)
{
    std::vector<ShadowTriangle> shadow;
    size_t first = 0;
    size_t count = 0;
    for (const Loft& loft : lofts)
    {
        // Points are gathered until a loft without the flag closes the group: 24 and 16 points get
        // one patch around 40. The last loft must not have the flag, or its group casts nothing.
        count += loft.rings.size() * loft.sides;
        if (loft.shadesWithNext)
            continue;
        std::vector<WorldPoint> places;
        for (const Vector& point : points.subspan(first, count))
            places.push_back(ToModelSpace(point));
        const std::vector<ShadowTriangle> patch = CastShadow(places);
        shadow.insert(shadow.end(), patch.begin(), patch.end());
        first += count;
        count = 0;
    }
    return shadow;
}

static std::vector<Vector> PlaceSkin(std::span<const Loft> lofts, std::span<const Axes> bones, float size)
{
    std::vector<Vector> skin = PlaceRings(lofts, bones);
    // Scaling the finished points also scales the distances between bones, so the bones come in
    // unscaled.
    for (Vector& point : skin)
        point = point * size;
    return skin;
}

MeshFile MakeLoftMesh(
    std::span<const Loft> lofts, std::span<const Axes> bones, int textureWidth, int textureHeight, float size)
{
    MeshFile mesh;
    const auto sameVertex = [](int point) { return point; };
    AddSkin(mesh, lofts, PlaceSkin(lofts, bones, size), sameVertex, textureWidth, textureHeight);
    return mesh;
}

PosedBody PoseLofts(std::span<const Loft> lofts, std::span<const Axes> bones, float size)
{
    const std::vector<Vector> skin = PlaceSkin(lofts, bones, size);
    PosedBody posed;
    for (const Vector& point : skin)
        posed.vertices.push_back(ToModelSpace(point));
    posed.shadow = CastShadow(lofts, skin);
    return posed;
}
