/*
 * Turns models into screen points and paints their faces, greatest depth first, onto the target
 * that is set. The calls share lists of vertices, faces and shadow points and need their order:
 * ResetFrameBuffers empties the lists, TransformInstance appends body, gun, flash and shadow,
 * SortFaces orders the faces and fills the shadow, and DrawFaces paints over it. SortFaces and
 * DrawFaces each begin extent anew and leave in it the screen rectangle they covered, so the
 * shadow's has to be read between the two.
 */
#include "render/Direct3D.h"

#include "display/DirectDraw.h"
#include "map/Playfield.h"
#include "render/Transform.h"
#include "services/GameFlags.h"
#include "services/Random.h"
#include "services/Trigonometry.h"

#include <algorithm>
#include <bit>
#include <cmath>

namespace
{
int Nearest(float value)
{
    // At this size the last bit of a float counts ones, so adding rounds, halves to even.
    constexpr float ROUNDER = 12582912.0f;
    // The difference of the bit patterns is the rounded number: 2.5 gives 2 and 3.5 gives 4. This
    // holds only while the sum stays between 2^23 and 2^24, so for values up to about 4 million
    // either way.
    return std::bit_cast<int32_t>(KeepNear(value) + ROUNDER) - std::bit_cast<int32_t>(ROUNDER);
}

WorldPoint PositionOf(const AnimationDescriptor& animation, const AnimationFrame& frame, size_t vertex)
{
    const WorldPoint& base = animation.basePositions[vertex];
    const VertexOffset& offset = frame.offsets[vertex];
    constexpr float UNIT = 1 / ANIMATION_OFFSET_SCALE;
    return {base.x + offset[0] * UNIT, base.y + offset[1] * UNIT, base.z + offset[2] * UNIT};
}

// The vertices of bodies that hold a gun: it points from the middle of the second pair to that of the first,
// and is fixed to one. Two rows for creatures, two for soldiers.
struct AttachRow
{
    // Two pairs of vertex numbers; a pair of equal ones, such as 9 and 9, stands for the vertex
    // itself.
    std::array<uint32_t, 4> aim;
    uint32_t grip;
};
constexpr std::array<AttachRow, 4> ATTACH_ROWS = {{
    {{9, 9, 10, 78}, 9},
    {{9, 10, 8, 79}, 9},
    {{65, 65, 66, 80}, 65},
    {{65, 66, 64, 81}, 65},
}};
constexpr uint32_t CARRYING_HAND = 27;
constexpr uint32_t FLASHING_HAND = 65;

// A rectangle 16 wide and 15 long that begins at the muzzle; the two faces below share its
// diagonal.
constexpr std::array<WorldPoint, 4> FLASH_CORNERS = {{{8, 0, 0}, {-8, 0, 0}, {-8, 0, 15}, {8, 0, 15}}};
constexpr int FLASH_SIZE = 7;
constexpr std::array<MeshFace, 2> FLASH_FACES = {{
    {{2, 0, 1}, {0, FLASH_SIZE, 0}, {FLASH_SIZE, 0, 0}},
    {{2, 3, 0}, {0, FLASH_SIZE, FLASH_SIZE}, {FLASH_SIZE, FLASH_SIZE, 0}},
}};

Matrix3 AimGun(const AnimationDescriptor& animation, const AnimationFrame& frame, int row)
{
    std::array<WorldPoint, 4> at;
    for (size_t i = 0; i < at.size(); i++)
        at[i] = PositionOf(animation, frame, ATTACH_ROWS[row].aim[i]);
    const float x = (at[0].x + at[1].x) / 2 - (at[2].x + at[3].x) / 2;
    const float y = (at[0].y + at[1].y) / 2 - (at[2].y + at[3].y) / 2;
    const float z = (at[0].z + at[1].z) / 2 - (at[2].z + at[3].z) / 2;
    constexpr double DEGREES = 57.29577757239293;
    const double yaw = GameAtan2(x, z) * DEGREES;
    double pitch = GameAtan2(-y, -z) * DEGREES;
    if (row % 2 == 1)
        pitch += z >= 0 ? 180 : -90;
    return BuildRotationMatrix(static_cast<float>(-pitch), static_cast<float>(yaw), 0, ROTATION_YXZ);
}
} // namespace

// TransformInstance only appends, so without this call the faces of the picture before would be
// drawn again.
void CDirect3D::ResetFrameBuffers()
{
    m_Vertices.clear();
    m_Faces.clear();
    m_DrawOrder.clear();
    m_Shadow.clear();
}

bool CDirect3D::TransformInstance(
    int instance, float heading, const AnimationDescriptor& animation, int frameNumber, bool shadow)
{
    ModelInstance& model = Instance(instance);
    // An animation must have a position for each vertex of the mesh. Otherwise nothing is added to
    // the lists.
    if (!model.inUse || !model.mesh || model.mesh->vertexCount > animation.basePositions.size())
        return false;

    const AnimationFrame& frame = animation.Frame(frameNumber);
    const Matrix3 transform = camera * ModelMatrix(model, heading);
    const auto firstVertex = static_cast<uint32_t>(m_Vertices.size());
    for (uint32_t i = 0; i < model.mesh->vertexCount; i++)
    {
        const WorldPoint position = PositionOf(animation, frame, i);
        const WorldPoint seen = Apply(transform, position);
        // x and y become whole pixels, while the depth stays a fraction for sorting. The last
        // value is the height before any turning, which DrawFace compares with heightCut.
        m_Vertices.push_back({Nearest(seen.x), Nearest(seen.y), seen.z, position.y});
    }
    ListFaces(model.mesh->faces, firstVertex, instance);
    // AddGun finds the body's vertices at the end of m_Vertices, so nothing may be appended
    // between them and this call.
    if (model.gunShown && model.gun)
        AddGun(instance, heading, animation, frame);

    if (shadow)
    {
        // Flat on the ground: it turns with the model, but does not lean with it.
        const float turn = heading - 180 + model.secondRotation.angles[1];
        const Matrix3 ground =
            camera * ScaleMatrix(model.scale) * BuildRotationMatrix(0, turn, 0, ROTATION_XYZ);
        for (const ShadowTriangle& triangle : frame.shadow)
            for (const ShadowPoint& corner : triangle)
            {
                const WorldPoint seen = Apply(ground, {corner.x, 0, corner.z});
                m_Shadow.push_back({TruncatePixel(seen.x), TruncatePixel(seen.y)});
            }
    }
    return true;
}

void CDirect3D::AddGun(
    int instance, float heading, const AnimationDescriptor& animation, const AnimationFrame& frame)
{
    ModelInstance& model = Instance(instance);
    const uint32_t vertexCount = model.mesh->vertexCount;
    const AttachRow& row = ATTACH_ROWS[model.attachRow];
    const bool aimed = model.gunPlacement == GUN_AIMED;
    // Each vertex that is read below has to exist: an aimed gun in the first row reaches vertex 78
    // and needs a body of at least 79.
    if (vertexCount <= (aimed ? std::max(std::ranges::max(row.aim), row.grip) : CARRYING_HAND))
        return;
    if (aimed)
        model.gunMatrix = AimGun(animation, frame, model.attachRow);

    // Applied from right to left: the gun's own matrix, the model's, a half turn and the camera
    // last.
    const Matrix3 transform =
        camera * BuildRotationMatrix(0, 180, 0, ROTATION_XYZ) * ModelMatrix(model, heading) * model.gunMatrix;
    const ScreenVertex* const body = &m_Vertices[m_Vertices.size() - vertexCount];
    // Copied, not referred to, because add makes m_Vertices grow, which can move its storage and
    // leave body dangling.
    const ScreenVertex grip = body[aimed ? row.grip : CARRYING_HAND];
    // The bound only keeps this read inside a smaller body; such a body returns below before a
    // flash is added.
    const ScreenVertex muzzle = body[std::min(FLASHING_HAND, vertexCount - 1)];
    const auto add = [&](const WorldPoint& point, const ScreenVertex& at)
    {
        const WorldPoint seen = Apply(transform, point);
        m_Vertices.push_back(
            {at.x + TruncatePixel(seen.x), at.y + TruncatePixel(seen.y), at.z + seen.z, at.height + point.y});
    };

    const auto firstGunVertex = static_cast<uint32_t>(m_Vertices.size());
    for (const WorldPoint& vertex : model.gun->vertices)
        add(vertex, grip);
    ListFaces(model.gun->faces, firstGunVertex, instance);
    if (!model.muzzleFlash || !m_MuzzleFlash || vertexCount <= FLASHING_HAND)
        return;

    // The mask leaves 0, 16, 32 or 48, which DrawFace adds to u to choose a part of the flash
    // texture. In a pause the choice stays, unless none has been made yet.
    if (!g_bPaused || model.muzzleFlashFrame < 0)
        model.muzzleFlashFrame = CosmeticRand() & 48;
    const auto firstFlashVertex = static_cast<uint32_t>(m_Vertices.size());
    for (WorldPoint corner : FLASH_CORNERS)
    {
        corner.z += model.gun->muzzleOffset;
        add(corner, muzzle);
    }
    ListFaces(FLASH_FACES, firstFlashVertex, instance, true);
}

void CDirect3D::ListFaces(std::span<const MeshFace> faces, uint32_t firstVertex, int instance, bool flash)
{
    for (const MeshFace& face : faces)
    {
        const ScreenVertex& a = m_Vertices[firstVertex + face.corners[0]];
        const ScreenVertex& b = m_Vertices[firstVertex + face.corners[1]];
        const ScreenVertex& c = m_Vertices[firstVertex + face.corners[2]];
        // Twice the area on the screen, with a sign. Corners (0,0), (10,0), (0,10) give 100 and
        // stay; with the last two swapped they give -100 and are dropped, as are faces without an
        // area.
        if ((c.y - a.y) * (b.x - a.x) - (b.y - a.y) * (c.x - a.x) <= 0)
            continue;
        const float depth = (a.z + b.z + c.z) / 3 * 10000;
        // The bounds keep the conversion within the range of int32_t.
        const auto key = static_cast<int32_t>(std::min(std::max(depth, -2e9f), 2e9f));
        // Flipping the sign bit makes unsigned order agree with signed order: -1 becomes
        // 0x7FFFFFFF and 0 becomes 0x80000000.
        const uint32_t ordered = static_cast<uint32_t>(key) ^ 0x80000000;
        // The lower half is the face's index, by which DrawFaces finds it again; it also settles
        // the order of equal depths.
        m_DrawOrder.push_back(uint64_t{ordered} << 32 | m_Faces.size());
        // Keeps a pointer to the face, so the mesh or gun has to live until DrawFaces is done.
        m_Faces.push_back({&face, firstVertex, static_cast<int16_t>(instance), flash});
    }
}

bool CDirect3D::SortFaces(int instance, int screenX, int screenY)
{
    // Has to be set before TargetOrigin and MoveExtent, which read it.
    Instance(instance).screen = {screenX, screenY};
    std::ranges::sort(m_DrawOrder);

    extent = {};
    const PixelView target = TargetView();
    const ScreenPoint origin = TargetOrigin(instance);
    for (size_t i = 0; i + 2 < m_Shadow.size(); i += 3)
    {
        PolygonCorners corners;
        for (size_t corner = 0; corner < 3; corner++)
        {
            // Takes the corners as 0, 2, 1, which turns the triangle the other way round.
            const ScreenPoint& point = m_Shadow[i + (3 - corner) % 3];
            corners[corner] = {origin.x + point.x, origin.y + point.y, 0, 0};
        }
        WidenExtent(corners, target);
        if (!g_bSuppressDrawing)
            FillFlatPolygon(target, corners, 0);
    }
    MoveExtent(instance);
    return !m_Shadow.empty();
}

void CDirect3D::DrawFaces(int instance)
{
    extent = {};
    const PixelView target = TargetView();
    const ScreenPoint origin = TargetOrigin(instance);
    // The keys ascend, so going backwards paints the greatest depth first and lets nearer faces
    // cover it. The cast keeps the index in the lower half.
    for (auto next = m_DrawOrder.rbegin(); next != m_DrawOrder.rend(); ++next)
        DrawFace(m_Faces[static_cast<uint32_t>(*next)], target, origin);
    MoveExtent(instance);
    // The offset holds for one drawing only.
    m_TargetOffset = {};
}

void CDirect3D::DrawFace(const ListedFace& listed, const PixelView& target, const ScreenPoint& origin)
{
    const ModelInstance& model = Instance(listed.instance);
    const SpriteFrame* const texture =
        listed.flash ? m_MuzzleFlash.get() : model.textures[model.currentTexture].get();
    if (!texture)
        return;

    PolygonCorners corners;
    float lowest = 0, highest = 0; // heights grow downwards, these are numbers
    for (int i = 0; i < 3; i++)
    {
        const ScreenVertex& vertex = m_Vertices[listed.firstVertex + listed.face->corners[i]];
        corners[i] = {origin.x + vertex.x, origin.y + vertex.y, listed.face->u[i], listed.face->v[i]};
        if (listed.flash)
            corners[i].u += model.muzzleFlashFrame;
        lowest = i == 0 ? vertex.height : std::min(lowest, vertex.height);
        highest = i == 0 ? vertex.height : std::max(highest, vertex.height);
    }
    // Comes before the height cut and the test for suppressed drawing, so extent also covers faces
    // that those leave out.
    WidenExtent(corners, target);

    // A face has to lie wholly on the side that is kept. With KeepAbove and a lower of -10, one
    // from -30 to -12 is drawn and one from -30 to -5 isn't.
    const bool upTo = heightCut.mode == HeightCut::KeepAbove;
    const bool from = heightCut.mode == HeightCut::KeepBelow || heightCut.mode == HeightCut::KeepBetween;
    if (g_bSuppressDrawing || (upTo && highest > heightCut.lower) || (from && lowest < heightCut.lower) ||
        (heightCut.mode == HeightCut::KeepBetween && highest > heightCut.upper))
        return;

    TexturePaint paint = model.colourKey ? TexturePaint::Keyed : TexturePaint::Plain;
    if (listed.flash)
        paint = TexturePaint::Keyed; // so that a flash need not be square
    else if (model.muzzleFlash && listed.face->lit)
        paint = TexturePaint::Lit;
    FillTexturedPolygon(target, corners, *texture, paint);
}

PixelView CDirect3D::TargetView() const
{
    switch (m_Target)
    {
    case TARGET_SCRATCH:
        return g_lpPlayfield ? g_lpPlayfield->ScratchView() : PixelView{};
    case TARGET_SCREEN:
        return BackBuffer();
    case TARGET_BUFFER:
        return m_TargetBuffer;
    }
    return {};
}

ScreenPoint CDirect3D::TargetOrigin(int instance) const
{
    // On the scratch target the model stands in the middle, moved by the offset, wherever it is on
    // the screen.
    if (m_Target == TARGET_SCRATCH)
        return {SCRATCH_WIDTH / 2 + m_TargetOffset.x, SCRATCH_DEPTH / 2 + m_TargetOffset.y};
    return Instance(instance).screen;
}

// In pixels of the target at first, and of what lies inside only.
void CDirect3D::WidenExtent(const PolygonCorners& corners, const PixelView& target)
{
    const auto& [a, b, c] = corners;
    const int left = std::max(std::min({a.x, b.x, c.x}), 0);
    const int top = std::max(std::min({a.y, b.y, c.y}), 0);
    const int right = std::min(std::max({a.x, b.x, c.x}), target.width - 1);
    const int bottom = std::min(std::max({a.y, b.y, c.y}), target.height - 1);
    // Polygons wholly outside add nothing; neither does an empty view, whose right edge is -1.
    if (left > right || top > bottom)
        return;
    if (extent.IsEmpty())
        extent = {left, top, right, bottom};
    else
        extent = {std::min(extent.left, left), std::min(extent.top, top), std::max(extent.right, right),
            std::max(extent.bottom, bottom)};
}

// From pixels of the target to those of the screen.
void CDirect3D::MoveExtent(int instance)
{
    const ScreenPoint origin = TargetOrigin(instance);
    const ScreenPoint screen = Instance(instance).screen;
    // On the screen and in the target buffer the two points are the same, and nothing moves.
    extent.left += screen.x - origin.x;
    extent.right += screen.x - origin.x;
    extent.top += screen.y - origin.y;
    extent.bottom += screen.y - origin.y;
}

void CDirect3D::SetGunAttachPoints(int instance, SharedGun gun, int attachRow)
{
    ModelInstance& model = Instance(instance);
    model.gun = std::move(gun);
    // AddGun uses the row as an index without a check, so it is kept within the table here.
    model.attachRow = std::clamp(attachRow, 0, static_cast<int>(ATTACH_ROWS.size()) - 1);
}

void CDirect3D::SetMuzzleFlash(int instance, bool on)
{
    ModelInstance& model = Instance(instance);
    model.muzzleFlash = on;
    // A negative number makes AddGun choose a flash even while the game is paused.
    model.muzzleFlashFrame = -1;
}
