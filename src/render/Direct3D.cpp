/*
 * Keeps the fixed pool of model instances and works out where their points and boxes appear on the
 * screen. An instance number leads through Instance, which sends a wrong or released one to a
 * spare entry at the end, so callers need no check of their own. Rotations are stored as angles
 * plus one folded matrix, and the setters here keep the two in step.
 */
#include "render/Direct3D.h"

#include "display/ImageFile.h"
#include "render/Transform.h"

#include <algorithm>
#include <cmath>

CDirect3D* g_lpDirect3D = nullptr;

namespace
{
constexpr int HALF_CELL = 32;

Matrix3 OffsetMatrix(float heading, const ModelScale& scale, const Matrix3& camera)
{
    // The rightmost matrix acts first: scale, then heading, then camera.
    return camera * BuildRotationMatrix(0, heading, 0, ROTATION_XYZ) * ScaleMatrix(scale);
}
} // namespace

const Matrix3& TacticalCamera()
{
    // Built at the first call and then kept. SetCameraAngles changes only the member that was
    // copied from it.
    static const Matrix3 camera = BuildRotationMatrix(30, 45, 0, ROTATION_XYZ);
    return camera;
}

ProjectedOffset ProjectOffset(
    const WorldPoint& offset, float heading, const ModelScale& scale, const Matrix3& camera)
{
    const WorldPoint seen = Apply(OffsetMatrix(heading, scale, camera), offset);
    // Both axes are flipped for the screen, and x counts from half a cell to the left: a zero
    // offset gives 32 and 0.
    return {-seen.x + HALF_CELL, -seen.y};
}

CDirect3D::CDirect3D() : camera(TacticalCamera())
{
    g_lpDirect3D = this;
}

CDirect3D::~CDirect3D()
{
    g_lpDirect3D = nullptr;
}

void CDirect3D::Initialise()
{
    // Always at full size: its frames lie at fixed places of the picture.
    m_MuzzleFlash = LoadImageFile("Data/Graphics/16-Bit/Textures/muzzleflash.spr");
}

int CDirect3D::CreateInstance(SharedMesh mesh, SharedFrame texture)
{
    // The search stops before the spare entry, which must never be handed out.
    const auto end = m_Instances.end() - 1;
    const auto free = std::find_if(m_Instances.begin(), end, [](const auto& model) { return !model.inUse; });
    if (free == end)
        return -1;
    *free = {};
    free->inUse = true;
    free->mesh = std::move(mesh);
    free->textures[0] = std::move(texture);
    free->textureCount = 1;
    return static_cast<int>(free - m_Instances.begin());
}

void CDirect3D::ReleaseInstance(int instance)
{
    // Drops the instance's shares in mesh, textures and gun. Releasing the same number again only
    // resets the spare.
    Instance(instance) = {};
}

ModelInstance& CDirect3D::Instance(int instance)
{
    const bool exists = instance >= 0 && instance < MODEL_INSTANCES && m_Instances[instance].inUse;
    return exists ? m_Instances[instance] : m_Instances.back();
}

const ModelInstance& CDirect3D::Instance(int instance) const
{
    return const_cast<CDirect3D*>(this)->Instance(instance);
}

void CDirect3D::SetAngle(int instance, int axis, float angle)
{
    ModelInstance& model = Instance(instance);
    // Setting the same angle again must not lose the folded rotation, so only a real change clears
    // it.
    if (model.rotation.angles[axis] == angle)
        return;
    model.rotation.angles[axis] = angle;
    model.turned = IDENTITY;
}

void CDirect3D::ResetSecondRotation(int instance)
{
    ModelInstance& model = Instance(instance);
    // The second rotation is multiplied on from the left, as it acts after what was folded in
    // before. Clearing its angles then leaves the model's pose as it was; its order is kept.
    model.turned = model.secondRotation.Matrix() * model.turned;
    model.secondRotation.angles = {};
}

void CDirect3D::SetCameraAngles(float angleX, float angleY, float angleZ)
{
    camera = BuildRotationMatrix(angleX, angleY, angleZ, ROTATION_XYZ);
}

ScreenExtent CDirect3D::GetInstanceExtent(
    int instance, const AnimationDescriptor& animation, int frame, float heading, const Matrix3& view) const
{
    const ModelInstance& model = Instance(instance);
    if (!model.inUse)
        return {};
    const Matrix3 transform = view * ModelMatrix(model, heading);
    const AnimationFrame& shown = animation.Frame(frame);
    // Starts inside out, so that the first corner sets all four sides. All eight corners are
    // needed, since after turning any of them can be outermost.
    ScreenExtent box{65536, 65536, -65536, -65536};
    for (const float x : {shown.boxMinimum.x, shown.boxMaximum.x})
        for (const float y : {shown.boxMinimum.y, shown.boxMaximum.y})
            for (const float z : {shown.boxMinimum.z, shown.boxMaximum.z})
            {
                const WorldPoint seen = Apply(transform, {x, y, z});
                const int screenX = TruncatePixel(std::round(seen.x));
                const int screenY = TruncatePixel(std::round(seen.y));
                box = {std::min(box.left, screenX), std::min(box.top, screenY), std::max(box.right, screenX),
                    std::max(box.bottom, screenY)};
            }
    return box;
}
