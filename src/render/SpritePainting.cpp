// Shows the sprites of a view as the last step left them.

#include "devices/DirectInput.h"
#include "display/FrameBlits.h"
#include "render/Painting.h"
#include "render/Sprite.h"

#include <algorithm>
#include <cmath>
#include <tuple>

namespace
{

// Turns the state of the sprite slots into an ordered list for one view and then paints that list.
// PrepareView places the slots on the screen, drops what is hidden or far outside the clip
// rectangle and sorts the rest; DrawAll sends each listed slot down the model, walled or flat path
// by its kind and collects the hit boxes of clickable sprites. DrawAll relies on the screen places
// that PlaceOnScreen last wrote, so PrepareView for the same view has to run first, while Blit
// places its one sprite itself. Walled sprites and lights pass through the playfield's one scratch
// view, which is filled right before it is blended.
constexpr int LIGHT_SIZES = 6;

CellPoint CellOfSprite(const SpriteSlot& slot)
{
    // The owner's cell wins; an x of -1 means that none was given.
    if (slot.cell.x != -1)
        return slot.cell;
    // Cells are 32 units wide: x = 100 gives cell 3.
    return {static_cast<int>(slot.x) >> 5, static_cast<int>(slot.y) >> 5, 0};
}

// Sprites whose frames lie a little outside still count: models may reach beyond theirs.
bool IsNear(const ClipRect& shown, const SpriteSlot& slot)
{
    constexpr int MARGIN = 64;
    const int x = slot.screenX + slot.frameBox.x, y = slot.screenY + slot.frameBox.y;
    // The clip edges are inclusive, hence the + 1: with shown.right = 639 a sprite whose box
    // starts at 704 still counts, one at 705 does not.
    return x + slot.frameBox.width >= shown.left - MARGIN && x <= shown.right + 1 + MARGIN &&
           y + slot.frameBox.height >= shown.top - MARGIN && y <= shown.bottom + 1 + MARGIN;
}

// The part of its frame that a flat sprite shows.
SpriteBox SourceOf(const SpriteSlot& slot)
{
    // Without a frame and a width of its own the box stays empty, and the drawing methods return
    // early on it.
    if (slot.source.width != 0 || !slot.frame)
        return slot.source;
    return {0, 0, slot.frame->Width(), slot.frame->Height()};
}

// Rectangles that don't meet give left > right or top > bottom, which callers must test: 0 to 9
// and 20 to 29 give left 20, right 9.
ClipRect Intersect(const ClipRect& a, const ClipRect& b)
{
    return {std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right),
        std::min(a.bottom, b.bottom)};
}

ClipRect BoxAt(const ScreenPoint& corner, int width, int height)
{
    // Right and bottom belong to the box: corner 10 and width 5 cover 10 to 14. A width of 0 ends
    // left of its start and so counts as empty.
    return {corner.x, corner.y, corner.x + width - 1, corner.y + height - 1};
}

// Where a sprite that is composed behind walls has its corner.
ScreenPoint WorldCorner(const SpriteSlot& slot)
{
    // An offset of 0 counts as not set and becomes 32: screenX 100 gives corner 132, but with an
    // offset of -20 it gives 80.
    const int offset = slot.worldOffsetX != 0 ? slot.worldOffsetX : 32;
    return {slot.screenX + offset, slot.screenY + slot.worldOffsetY};
}

void AddHit(std::vector<HitRecord>* hits, int number, const SpriteSlot& slot, const ScreenPoint& corner,
    const ClipRect& drawn)
{
    if (!hits || (!slot.clickable && !slot.clickableToo))
        return;
    // Hit records end one past the last pixel, unlike clip rectangles: drawn from 10 to 14 is
    // recorded as 10 to 15.
    HitRecord hit{drawn.left, drawn.top, drawn.right + 1, drawn.bottom + 1, number, slot.spriteClass};
    if (slot.hitRect[0] != -1)
        hit = {corner.x + slot.hitRect[0], corner.y + slot.hitRect[1], corner.x + slot.hitRect[2],
            corner.y + slot.hitRect[3], number, slot.spriteClass};
    PushHit(*hits, hit);
}

} // namespace

void CSprite::PrepareView(const SpriteView& view, const SpriteFilter& isShown)
{
    // A big vehicle stands between what lies behind it and all others.
    enum Part
    {
        BEHIND_VEHICLE,
        VEHICLE,
        FRONT,
    };
    // Without looks the number is -1, so Slot has to answer -1 with a slot that is not in use.
    const int bigVehicle = looks ? looks->FindBigVehicle() : -1;
    const bool hasVehicle = Slot(bigVehicle).inUse;
    const CellPoint vehicle = CellOfSprite(Slot(bigVehicle));

    // Part, sort key and the negative slot: of equals the later slot comes first.
    std::vector<std::tuple<Part, int64_t, int>> entries;
    const ClipRect shown = GetClipRect();
    const auto file = [&](int number)
    {
        SpriteSlot& slot = Slot(number);
        // Reset before the tests, so that a sprite dropped by one of them doesn't keep the mark of
        // the previous view.
        slot.drawn = false;
        // A slot with a next is a part of a longer chain; the chain's base, which has none, stands
        // for the whole model.
        if (!slot.inUse || slot.view != view.type || slot.next != -1 || slot.frameNumber == NO_FRAME ||
            slot.hidden || (isShown && !isShown(number)))
            return;
        // Must come before IsNear, which reads the screen place written here.
        PlaceOnScreen(number, view);
        if (!slot.alwaysProcess && !IsNear(shown, slot))
            return;
        slot.drawn = true;
        Part part = FRONT;
        if (hasVehicle)
        {
            // Both coordinates must be smaller: with the vehicle at 20, 30 a sprite at 19, 29 goes
            // behind it, one at 19, 30 stays in front.
            const CellPoint cell = CellOfSprite(slot);
            if (number == bigVehicle)
                part = VEHICLE;
            else if (cell.x < vehicle.x && cell.y < vehicle.y)
                part = BEHIND_VEHICLE;
        }
        // Slots 5 and 9 with equal keys are filed as -5 and -9; -9 sorts first, so 9 is painted
        // first and 5 over it.
        entries.emplace_back(part, slot.sortKey, -number);
    };
    for (int slot = 0; slot < SPRITE_SLOTS; slot++)
        file(slot);
    // This second range passes the same tests; the loops of StampSprites and HashSprites cover the
    // first one alone.
    for (int slot = FIRST_LOCAL_SLOT; slot < FIRST_LOCAL_SLOT + LOCAL_SLOTS; slot++)
        file(slot);

    std::sort(entries.begin(), entries.end());
    m_DrawList.clear();
    for (const auto& [part, sortKey, slot] : entries)
        m_DrawList.push_back(-slot);
}

void CSprite::PlaceOnScreen(int slot, const SpriteView& view)
{
    SpriteSlot& placed = Slot(slot);
    const bool inWorld = placed.coordinates == WORLD_COORDINATES;
    // Explosions, cars and the like stay where the last step put them, raised by their height;
    // flat sprites, pointers and models in the world replace this point below.
    ScreenPoint point{placed.playfieldX + 32, placed.playfieldY - placed.placedHeight};
    // Markers and pictures keep up with what they mark: their owners move them between the steps.
    if (placed.kind == SPRITE_FLAT || placed.kind == SPRITE_POINTER)
    {
        const int x = static_cast<int>(placed.x), y = static_cast<int>(placed.y);
        point = inWorld ? WorldToPlayfield(x, y, static_cast<int>(placed.z)) : ScreenPoint{x, y};
    }
    // The script has moved a model by its frame since then, and the frame shows it there.
    if (IsModelKind(placed.kind) && inWorld)
    {
        WorldPoint at{placed.x, placed.y, placed.z};
        // A new animation shows its first frame already, though its first step is yet to come.
        if (placed.moveForwards && placed.script.running && placed.animation)
            at = Moved(placed, placed.animation->Frame(placed.frameNumber).rootMotion);
        // Jitter is added after rounding, so it moves the model by whole units of the world.
        point = WorldToPlayfield(static_cast<int>(std::lround(at.x)) + placed.jitterX,
            static_cast<int>(std::lround(at.y)) + placed.jitterY, static_cast<int>(at.z));
    }
    // From the map's picture to the screen: point 500, camera 400 and origin 10 give 110.
    placed.screenX = point.x - view.camera.x + view.origin.x;
    placed.screenY = point.y - view.camera.y + view.origin.y;
}

void CSprite::DrawAll(const SpriteView& view, std::vector<HitRecord>& hits)
{
    hits.clear();
    // One lock spans the whole list. DrawFlat takes another inside it, so locks must be able to
    // nest.
    const SurfaceLock screen;
    for (const int slot : m_DrawList)
        if (IsModelKind(Slot(slot).kind))
            DrawModelSlot(slot, view, hits);
        else if (Slot(slot).kind == SPRITE_WORLD || Slot(slot).kind == SPRITE_FIXTURE)
            DrawInWorld(slot, view, &hits);
        else
            DrawFlat(slot, &hits);
}

// Draws one sprite at once, outside the sorted list. True means that it was handed to a drawing
// method, even if clipping left nothing of it. Models are refused, and the hidden flag is not
// looked at, so callers test it themselves.
bool CSprite::Blit(int slot, const SpriteView& view, std::vector<HitRecord>* hits)
{
    const SpriteSlot& shown = Slot(slot);
    if (!shown.inUse || g_bSuppressDrawing || shown.frameNumber == NO_FRAME || IsModelKind(shown.kind))
        return false;
    PlaceOnScreen(slot, view);
    if (shown.kind == SPRITE_WORLD || shown.kind == SPRITE_FIXTURE)
        DrawInWorld(slot, view, hits);
    else
        DrawFlat(slot, hits);
    return true;
}

void CSprite::DrawFlat(int slot, std::vector<HitRecord>* hits)
{
    const SpriteSlot& shown = Slot(slot);
    const bool inWorld = shown.coordinates == WORLD_COORDINATES;
    const ScreenPoint corner{shown.screenX + (inWorld ? shown.worldOffsetX : 0),
        shown.screenY + (inWorld ? shown.worldOffsetY : 0)};
    const SpriteBox source = SourceOf(shown);
    const ClipRect drawn = Intersect(BoxAt(corner, source.width, source.height), GetClipRect());
    if (drawn.left > drawn.right || drawn.top > drawn.bottom)
        return;
    const SurfaceLock screen;
    // The whole frame is shifted so that its wanted part lands on the corner, and the clip box
    // cuts off the rest: corner 100 and source.x 32 put the frame at 68, its column 32 at 100.
    BlitFramePart(corner.x - source.x, corner.y - source.y, shown.frame, drawn, screen);
    if (shown.kind == SPRITE_FLAT)
        AddHit(hits, slot, shown, {drawn.left, drawn.top}, drawn);
}

void CSprite::DrawInWorld(int slot, const SpriteView& view, std::vector<HitRecord>* hits)
{
    const SpriteSlot& shown = Slot(slot);
    const bool isDetail = shown.kind == SPRITE_FIXTURE && shown.detailClass != 0 && shown.detailClass != 3;
    const SpriteBox source = SourceOf(shown);
    if ((isDetail && !g_DetailOptions.playfield) || source.width <= 0 || source.height <= 0)
        return;
    const ScreenPoint corner = WorldCorner(shown);
    const ClipRect box = BoxAt(corner, source.width, source.height);
    const ClipRect drawn = Intersect(box, GetClipRect());
    // Outside the clip rectangle a sprite loses its light and hit box too, unless it is always
    // processed.
    if (!shown.alwaysProcess && (drawn.left > drawn.right || drawn.top > drawn.bottom))
        return;

    // Only the main view has walls to compose with; in other views such a sprite just leaves its
    // hit box.
    if (view.type == MAIN_VIEW && g_lpPlayfield && !g_bSuppressDrawing)
    {
        // Painted first, so that the sprite lies over its own light.
        DrawLight(shown, view, {corner.x - shown.worldOffsetX, corner.y - shown.worldOffsetY},
            OcclusionCellOf(shown));
        // A stamped sprite is part of the map's picture already; composing it again would paint it
        // twice.
        if (!IsStamped(shown))
        {
            ScratchFrame frame = DrawToScratch(shown, view);
            const uint8_t blend = g_DetailOptions.translucent ? shown.fadeLevel : uint8_t{BLEND_NONE};
            if (shown.kind == SPRITE_FIXTURE)
                BlitPlayfieldAnimsMasked(frame);
            else if (IsCar(shown) && g_DetailOptions.translucent)
            {
                // Cars take their light from the road beside them.
                const int car = looks ? looks->FindCarBySprite(slot) : -1;
                // The level starts as the cell's z, so it may fall below zero: 1 becomes -3.
                frame.lightLevel -= 4;
                BlitPlayfieldAnimsToBackBuffer(frame, car == 2 || car == 4 ? -1 : 0);
            }
            else
                BlitPlayfieldAnimsOffScreen(frame, WallStyleOf(shown), blend);
        }
    }
    // Takes the whole box, where DrawFlat records only the part inside the clip rectangle.
    AddHit(hits, slot, shown, corner, box);
}

// Copies the sprite's part into the scratch view and describes how to compose it. The result must
// be used before the next sprite or light overwrites the scratch view, and g_lpPlayfield must
// exist. Parts larger than the scratch view lose their right and bottom edges.
ScratchFrame CSprite::DrawToScratch(const SpriteSlot& slot, const SpriteView& view) const
{
    const SpriteBox source = SourceOf(slot);
    ScratchFrame frame;
    frame.width = std::min(source.width, SCRATCH_WIDTH);
    frame.height = std::min(source.height, SCRATCH_DEPTH);
    frame.screen = WorldCorner(slot);
    // Undoes the shift of PlaceOnScreen: camera 400 and origin 10 give 390, and screen place 110
    // plus 390 is 500 in the map's picture again.
    frame.scroll = {view.camera.x - view.origin.x, view.camera.y - view.origin.y};
    frame.cell = OcclusionCellOf(slot);
    frame.lightLevel = frame.cell.z;
    frame.lit = slot.wallMode == 0;
    BlitFramePart(-source.x, -source.y, slot.frame, BoxAt({0, 0}, frame.width, frame.height),
        g_lpPlayfield->ScratchView());
    return frame;
}

void CSprite::DrawLight(
    const SpriteSlot& slot, const SpriteView& view, const ScreenPoint& anchor, CellPoint cell)
{
    // Whoever fires lights the street for a moment.
    constexpr int MUZZLE_LIGHT = 3;
    const bool isModel = IsModelKind(slot.kind);
    const int size =
        isModel && g_lpDirect3D->Instance(slot.instance).muzzleFlash ? MUZZLE_LIGHT : slot.lightSize;
    // A model has no light frame of its own and takes the picture with the number of its size, so
    // a muzzle flash shows picture 3.
    const int number = isModel ? size : slot.lightFrame;
    // Numbers count from 1, and the picture is looked up at number - 1; the check keeps 0, which
    // means no light, and all above 6 away from m_Lights.
    const bool exists = size >= 1 && size <= LIGHT_SIZES && number >= 1 && number <= LIGHT_SIZES;
    if (!exists || !slot.lightAllowed || !g_DetailOptions.dynamicLights)
        return;
    const bool isSpark = size == LIGHT_SIZES;
    ScratchFrame frame;
    frame.width = isSpark ? 46 : 180;
    frame.height = isSpark ? 48 : 90;
    // Centres the light on the anchor: a width of 180 at 300 starts at 210.
    frame.screen = {anchor.x - frame.width / 2, anchor.y - frame.height / 2};
    frame.scroll = {view.camera.x - view.origin.x, view.camera.y - view.origin.y};
    frame.cell = cell;
    frame.lit = false;
    // If the picture could not be copied, the scratch view still holds something else and must not
    // be blended.
    if (BlitFramePart(0, 0, m_Lights[number - 1].get(), BoxAt({0, 0}, frame.width, frame.height),
            g_lpPlayfield->ScratchView()))
        BlitPlayfieldAnimsOffScreen(frame, WallStyle::Hidden, BLEND_ADD_LIGHT);
}

void CSprite::DrawPointer(int slot, const SpriteView& view, ScreenPoint hotSpot)
{
    const SpriteSlot& pointer = Slot(slot);
    if (pointer.kind != SPRITE_POINTER)
    {
        if (!pointer.hidden)
            Blit(slot, view);
        return;
    }
    if (!g_pDirectInput)
        return;
    // Taking the cursor away works even while drawing is suppressed; only setting a new one waits.
    if (pointer.hidden || pointer.frameNumber == NO_FRAME)
        g_pDirectInput->SetCursorSprite(nullptr);
    else if (!g_bSuppressDrawing)
    {
        g_pDirectInput->SetCursorSprite(pointer.frame);
        g_pDirectInput->SetCursorHotSpot(hotSpot.x, hotSpot.y);
    }
}
