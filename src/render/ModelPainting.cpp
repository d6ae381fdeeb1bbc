// Models among the walls of the map.

#include "display/PixelFormat.h"
#include "render/ModelPicking.h"
#include "render/Painting.h"
#include "render/Sprite.h"

#include <algorithm>

namespace
{

constexpr int SNOW_LEVEL = 1;
constexpr int MATRIARCH = 7;

// Models are drawn 16 pixels above the floor on which they appear.
constexpr int FLOOR_OFFSET = 16;

constexpr bool IsBetween(int action, int first, int last)
{
    return action >= first && action <= last;
}

// Some creatures are larger than what hides them: their feet are drawn behind some walls, the rest of the
// body in front of all.
struct BodySlice
{
    HeightCut cut;
    int moveX = 0; // of the cell, for the walls in front of it
    int moveY = 0;
};
// The slices overlap in height, and the body is drawn after the feet. For an ordinary creature the
// feet reach from -10 to 100 and the body starts at -1; without a creature the feet end at 15.
// ComposeModel and IsGiantAt both use these slices, so that what can be hit agrees with what is
// seen.
std::array<BodySlice, 2> SlicesOf(const CreatureLook* creature)
{
    const bool isMatriarch = creature && creature->type == MATRIARCH;
    HeightCut feet{HeightCut::KeepBetween, -10, creature ? 100.0f : 15.0f};
    if (isMatriarch && creature->variant == 1)
        feet = {HeightCut::KeepBetween, -60, 15};
    const HeightCut body{HeightCut::KeepAbove, isMatriarch && creature->variant == 2 ? 25.0f : -1.0f, 0};
    return {{{feet, -2, 0}, {body, 20, 20}}};
}

// What the 3D layer has just left in the scratch.
ScratchFrame FrameOf(const SpriteSlot& model, const SpriteView& view, const ScreenPoint& centre)
{
    // The extent is that of the latest drawing, so this has to be called before anything else is
    // drawn or measured.
    const ScreenExtent& drawn = g_lpDirect3D->extent;
    const ScreenPoint place = g_lpDirect3D->Instance(model.instance).screen;
    ScratchFrame frame;
    if (drawn.IsEmpty())
        return frame;
    // The model's own place lies at the middle of the scratch, moved by centre. With left at 90,
    // place at 100 and centre at 5, the picture starts 5 pixels left of the middle.
    frame.scratch = {drawn.left - place.x + SCRATCH_WIDTH / 2 + centre.x,
        drawn.top - place.y + SCRATCH_DEPTH / 2 + centre.y};
    // Both ends of the extent belong to the picture: 10 to 19 is 10 pixels wide.
    frame.width = drawn.right - drawn.left + 1;
    frame.height = drawn.bottom - drawn.top + 1;
    frame.screen = {drawn.left, drawn.top + FLOOR_OFFSET};
    frame.scroll = {view.camera.x - view.origin.x, view.camera.y - view.origin.y};
    frame.lit = model.wallMode == 0;
    const auto& [left, right, top, bottom, hasBox] = model.clipOverride;
    if (hasBox)
        frame.box = {left, right, top, bottom};
    return frame;
}

} // namespace

// Tests the real picture instead of the box. The giant is posed and measured without drawing, to
// find where it stood in this view, and then drawn with the asked point falling on a target of one
// pixel. If that pixel gets a colour in a slice that the seen cell does not hide, the giant is
// there.
bool IsGiantAt(const HitRecord& giant, const ScreenPoint& at, const std::optional<CellPoint>& seen)
{
    const SpriteSlot& model = g_lpSprite->Slot(giant.slot);
    if (!g_lpSprite->PoseModelChain(giant.slot, false))
        return false;
    // Kept to be put back at the end, since the test sorts the faces for other places on the
    // screen.
    const ScreenPoint drawn = g_lpDirect3D->Instance(model.instance).screen;
    // Other views may have drawn it since: where it was in this one is told by its box.
    ScreenPoint place;
    {
        const DrawingScope measuring(false);
        const SpriteBox& box = model.frameBox;
        g_lpDirect3D->SetRenderTarget(TARGET_SCRATCH);
        g_lpDirect3D->SetTargetOffset(-box.x - box.width / 2, -box.y - box.height / 2);
        g_lpDirect3D->SortFaces(model.instance, 0, 0);
        g_lpDirect3D->DrawFaces(model.instance);
        // Measured from place 0, the extent tells how far the picture's corner is from the model.
        // If the box starts at 300 and the extent at -20, the model stood at 320.
        place = {giant.x1 - g_lpDirect3D->extent.left, giant.y1 - g_lpDirect3D->extent.top};
    }

    // The picture is drawn once more, into a target that has this pixel only.
    const DrawingScope drawing(true);
    uint16_t pixel = TRANSPARENT_PIXEL;
    g_lpDirect3D->SetRenderTarget(TARGET_BUFFER);
    // The target points at a local variable, so it has to be taken away again before this returns.
    g_lpDirect3D->SetTargetBuffer({&pixel, 1, 1, sizeof pixel});
    // Moves the asked point to 0, 0: a model at 320, asked about 310, is drawn at 10.
    g_lpDirect3D->SortFaces(model.instance, place.x - at.x, place.y - at.y);
    CreatureLook creature;
    const bool isCreature = g_lpSprite->looks && g_lpSprite->looks->GetCreature(giant.slot, creature);
    // Where walls are see-through, or no cell is given, nothing hides the giant.
    const bool canHide = seen && WallStyleOf(model) == WallStyle::Hidden;
    const CellPoint cell = OcclusionCellOf(model);
    bool isThere = false;
    for (const BodySlice& slice : SlicesOf(isCreature ? &creature : nullptr))
    {
        // Cleared for each slice, as a colour left by the feet would otherwise count for the body,
        // which is tested against another cell.
        pixel = TRANSPARENT_PIXEL;
        g_lpDirect3D->heightCut = slice.cut;
        g_lpDirect3D->DrawFaces(model.instance);
        isThere |= pixel != TRANSPARENT_PIXEL &&
                   !(canHide && IsInFront(*seen, {cell.x + slice.moveX, cell.y + slice.moveY, cell.z}));
    }
    g_lpDirect3D->heightCut = {};
    g_lpDirect3D->SetTargetBuffer({});
    g_lpDirect3D->SetRenderTarget(TARGET_SCRATCH);
    g_lpDirect3D->Instance(model.instance).screen = drawn;
    return isThere;
}

static WallStyle AsOpponent(WallStyle walls)
{
    return walls == WallStyle::Good        ? WallStyle::Bad
           : walls == WallStyle::SolidGood ? WallStyle::SolidBad
                                           : walls;
}

// Draws the model to the scratch and lays it among the walls, shadow first so that the model
// covers it. With stamp it goes into the map's picture, otherwise onto the current view. False
// means that the slot has no 3D animation to show and nothing was drawn. Afterwards the 3D layer's
// extent still tells what was drawn, which AddModelHit relies on.
bool CSprite::ComposeModel(int slot, const SpriteView& view, bool stamp)
{
    const SpriteSlot& model = Slot(slot);
    if (!model.animation || model.frameNumber > NO_FRAME)
        return false;
    CellPoint cell = OcclusionCellOf(model);
    // Models over an open cell in a snow level lose what is below -8 further down.
    const bool sunk = scene.levelType == SNOW_LEVEL && g_lpPlayfield &&
                      g_lpPlayfield->map.grid.GetCellType(cell.x, cell.y, cell.z) == CELL_OPEN;

    WallStyle walls = WallStyleOf(model);
    WallStyle shadowWalls = WallStyle::Hidden;
    // Soldiers who climb hang on a wall, some of them inside its cell.
    SoldierLook soldier;
    if (looks && looks->GetSoldier(slot, soldier) && !soldier.out)
    {
        if (soldier.isOpponent)
            walls = AsOpponent(walls);
        // Two levels up, for the walls as well as for the light, since compose takes the light
        // level from the cell. The other actions ignore walls altogether, shadow included; 49 is
        // not among them.
        if (IsBetween(soldier.action, 23, 25))
            cell.z += 2;
        else if ((IsBetween(soldier.action, 46, 48) || IsBetween(soldier.action, 50, 53)) &&
                 model.kind != SPRITE_MODEL_OBJECT)
            walls = shadowWalls = WallStyle::NoWalls;
    }

    // The middle of the model comes to the middle of the scratch.
    const SpriteBox box = BoxOfModel(slot);
    const ScreenPoint centre{-box.x - box.width / 2, -box.y - box.height / 2};
    // Reads the extent when called, so each call has to follow its own drawing. A stamp only
    // learns whether to blend, not how strongly.
    const auto compose = [&](const CellPoint& at, WallStyle style, uint8_t blend)
    {
        ScratchFrame frame = FrameOf(model, view, centre);
        frame.cell = at;
        frame.lightLevel = at.z;
        if (stamp)
            StampPlayfield(frame, style, blend != BLEND_NONE);
        else
            BlitPlayfieldAnimsOffScreen(frame, style, blend);
    };

    g_lpDirect3D->SetRenderTarget(TARGET_SCRATCH);
    g_lpDirect3D->SetTargetOffset(centre.x, centre.y);
    if (RenderModelToScratch(slot, sunk))
        compose(cell, shadowWalls, BLEND_HALF);

    // Without translucent details a fading model is drawn solid.
    const uint8_t blend = g_DetailOptions.translucent ? model.fadeLevel : uint8_t{BLEND_NONE};
    if (model.spriteClass == EVENT_CLASS_CREATURE_SECTION)
    {
        CreatureLook creature;
        const bool isCreature = looks && looks->GetCreature(slot, creature);
        for (const BodySlice& slice : SlicesOf(isCreature ? &creature : nullptr))
        {
            // The cut stays in the 3D layer until it is reset at the end; left there, it would
            // trim the next model too.
            g_lpDirect3D->heightCut = slice.cut;
            g_lpDirect3D->SetTargetOffset(centre.x, centre.y);
            g_lpDirect3D->DrawFaces(model.instance);
            compose({cell.x + slice.moveX, cell.y + slice.moveY, cell.z}, walls, blend);
        }
    }
    else
    {
        if (sunk)
            g_lpDirect3D->heightCut = {HeightCut::KeepAbove, -8, 0};
        g_lpDirect3D->DrawFaces(model.instance);
        compose(cell, walls, blend);
    }
    g_lpDirect3D->heightCut = {};
    return true;
}

// Light goes first, so that the model is drawn over it. A model that may not be painted here is
// still composed with drawing suppressed, because its hit record needs the extent.
void CSprite::DrawModelSlot(int slot, const SpriteView& view, std::vector<HitRecord>& hits)
{
    const SpriteSlot& model = Slot(slot);
    if (model.visibility == 0 && !model.fadingOut && !model.alwaysProcess)
        return;
    const bool seen = !g_bSuppressDrawing && view.type == MAIN_VIEW && g_lpPlayfield;
    if (seen)
        DrawLight(model, view, {model.screenX, model.screenY + FLOOR_OFFSET}, CellBelow(model));
    {
        // What is part of the map's picture already, or belongs to a view without the map, is measured only.
        const DrawingScope drawing(seen && !IsStamped(model));
        if (!ComposeModel(slot, view, false))
            return;
    }
    if (model.clickable || model.clickableToo)
        AddModelHit(slot, hits);
    DrawUnitOverlays(slot);
}

// Has to follow the composing of the same slot, since the box comes from the extent left by it. A
// soldier's box starts 16 pixels higher than his picture on the screen.
void CSprite::AddModelHit(int slot, std::vector<HitRecord>& hits) const
{
    constexpr int SMALL_CREATURE = 50;

    const SpriteSlot& model = Slot(slot);
    const ScreenExtent& drawn = g_lpDirect3D->extent;
    if (drawn.IsEmpty())
        return;
    HitRecord hit{drawn.left, drawn.top + FLOOR_OFFSET, drawn.right, drawn.bottom + FLOOR_OFFSET, slot,
        model.spriteClass};
    const int width = drawn.right - drawn.left;
    if (model.spriteClass == EVENT_CLASS_CREATURE && width < SMALL_CREATURE)
    {
        // Doubles the box about its middle to make small creatures easier to hit: 100 to 140
        // becomes 80 to 160.
        hit.x1 -= width / 2;
        hit.x2 = hit.x1 + 2 * width;
        CreatureLook creature;
        // Such an ally is recorded as a soldier, except for variant 6 of type 1.
        if (looks && looks->GetCreature(slot, creature) && creature.allied &&
            !(creature.type == 1 && creature.variant == 6))
            hit.spriteClass = EVENT_CLASS_SOLDIER;
    }
    else if (model.spriteClass == EVENT_CLASS_SOLDIER)
        hit.y1 = drawn.top;
    PushHit(hits, hit);
}
