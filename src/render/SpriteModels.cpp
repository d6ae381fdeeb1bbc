// Models among the sprites: how their animation moves them through the world, and how all parts of one are
// posed together.

#include "render/Painting.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

#include <algorithm>

namespace
{

// The way over the ground that moves a sprite by that much on the screen, and the change of height.
WorldPoint ProjectMotion(const WorldPoint& motion, float heading, const ModelScale& scale,
    const Matrix3& camera = TacticalCamera())
{
    // Turns a way on the screen back into one on the map, where x - y gives the way across and
    // half of x + y the way down. Ground at 52, 5 makes half 10 and the result 15, -5: their
    // difference is 20, which is 52 less 32, and half their sum is 5.
    const ProjectedOffset ground = ProjectOffset({motion.x, 0, motion.z}, heading, scale, camera);
    const ProjectedOffset height = ProjectOffset({0, motion.y, 0}, heading, scale, camera);
    const float half = (ground.x - 32) / 2;
    return {half + ground.y, ground.y - half, height.y};
}

constexpr ModelScale FULL_SIZE{1, 1, 1};

} // namespace

WorldPoint CSprite::Moved(const SpriteSlot& slot, const WorldPoint& rootMotion, float sign)
{
    // Takes the instance's scale and the tactical camera, so that positions don't depend on the
    // camera a screen has chosen.
    const WorldPoint motion =
        ProjectMotion(rootMotion, slot.heading, g_lpDirect3D->Instance(slot.instance).scale);
    return {slot.x + sign * motion.x, slot.y + sign * motion.y, slot.z - sign * motion.z};
}

WorldPoint CSprite::GetNextFramePosition(int slot) const
{
    const SpriteSlot& moved = Slot(slot);
    if (!moved.animation)
        return GetPosition(slot);
    const AnimationDescriptor& animation = *moved.animation;
    const int next = moved.frameNumber + 1;
    // After the last frame the end point counts: in an animation of 10 frames, frame 9 is followed
    // by it, as there is no frame 10. Past NO_FRAME the motion is that of frame 0.
    const bool ends = next == static_cast<int>(animation.frames.size());
    return Moved(moved, ends ? animation.endPoint : animation.Frame(next <= NO_FRAME ? next : 0).rootMotion);
}

float CSprite::HeadingOf(int part) const
{
    const int base = BaseOf(part);
    // One subtraction is enough while both headings are below 360: 200 and 200 make 400, which
    // becomes 40.
    const float heading = Slot(part).heading + (part == base ? 0 : Slot(base).heading);
    return heading >= 360 ? heading - 360 : heading;
}

SpriteBox CSprite::BoxOfModel(int base) const
{
    constexpr int FLOOR_OFFSET = 16;
    ScreenExtent all;
    // The base comes first, then each part before it. Parts without an animation or with nothing
    // to show are left out, so that their empty extent doesn't stretch the box.
    for (int part = base; part != -1; part = Slot(part).previous)
    {
        const SpriteSlot& shown = Slot(part);
        if (!shown.animation)
            continue;
        const ScreenExtent extent = g_lpDirect3D->GetInstanceExtent(
            shown.instance, *shown.animation, shown.frameNumber, HeadingOf(part), ModelCamera());
        if (extent.IsEmpty())
            continue;
        all = all.IsEmpty() ? extent
                            : ScreenExtent{std::min(all.left, extent.left), std::min(all.top, extent.top),
                                  std::max(all.right, extent.right), std::max(all.bottom, extent.bottom)};
    }
    if (all.IsEmpty())
        return {};
    // From edges to corner and size: -20, -60, 20, 4 becomes -20, -44 with a size of 40 by 64. A
    // model that shows nothing answers width 0, by which SetFrame knows to keep the old box.
    return {all.left, all.top + FLOOR_OFFSET, all.right - all.left, all.bottom - all.top};
}

bool CSprite::PoseModelChain(int slot, bool shadow)
{
    const SpriteSlot& model = Slot(slot);
    if (!IsModelKind(model.kind) || model.frameNumber > NO_FRAME)
        return false;
    // Once for the chain and not for each part, since the callers sort and draw only once for all
    // parts together.
    g_lpDirect3D->ResetFrameBuffers();

    // Starts at the base, so any part may be handed in and the whole model is posed.
    for (int part = BaseOf(slot); part != -1; part = Slot(part).previous)
    {
        const SpriteSlot& posed = Slot(part);
        if (!posed.animation)
            continue;
        g_lpDirect3D->TransformInstance(
            posed.instance, HeadingOf(part), *posed.animation, posed.frameNumber, shadow);
    }
    return true;
}

void CSprite::RenderModelSlot(int slot, int screenX, int screenY)
{
    if (!PoseModelChain(slot, g_DetailOptions.shadows))
        return;
    const ScreenPoint place = ModelPlace(slot, screenX, screenY);
    // Faces can be sorted only once they are posed, and are drawn in that order.
    g_lpDirect3D->SortFaces(Slot(slot).instance, place.x, place.y);
    g_lpDirect3D->DrawFaces(Slot(slot).instance);
}

ScreenPoint CSprite::ModelPlace(int slot, int screenX, int screenY) const
{
    const SpriteSlot& model = Slot(slot);
    if (!model.animation)
        return {screenX, screenY};
    // The root motion of the present frame shifts the model from its point on the screen, at full
    // size whatever scale the instance has.
    const WorldPoint motion = ProjectMotion(
        model.animation->Frame(model.frameNumber).rootMotion, model.heading, FULL_SIZE, ModelCamera());
    return {screenX + static_cast<int>(motion.x), screenY + static_cast<int>(motion.y - motion.z)};
}

bool CSprite::RenderModelToScratch(int slot, bool sunk)
{
    if (!PoseModelChain(slot, g_DetailOptions.shadows && !sunk))
        return false;

    const SpriteSlot& model = Slot(slot);
    // Drawing is left to the caller, who can first use the shadow in the scratch.
    return g_lpDirect3D->SortFaces(model.instance, model.screenX, model.screenY);
}
