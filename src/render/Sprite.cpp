/*
 * Hands out the numbered slots of the sprites, fills them and frees them again. A creating call
 * finds a free number with TakeSlot, wipes the slot with ResetSlot, enters what is special to its
 * kind, and then lets SetFrame and PlaceSprite work on the filled slot, so the kind and its
 * pictures must be entered before those two. Slot turns a number into its entry in one of two
 * tables, which is why the other methods need no range checks before they write. Parts of a model
 * form a chain through previous and next, and its last sprite, the base, holds the box for all.
 */
#include "render/Sprite.h"

#include "devices/SoundEffects.h"
#include "display/ClipRect.h"
#include "map/MapGrid.h"
#include "services/Report.h"

#include <algorithm>
#include <climits>
#include <cstdio>
#include <string>
#include <utility>

CSprite* g_lpSprite = nullptr;

namespace
{

constexpr const char* SPRITE_FOLDER = "Data/Graphics/16-Bit/sprites/";

// Numbers have two digits and count up from first: seven frames from 0 are footp00.spr to
// footp06.spr. The buffer has room for three digits at most.
template <size_t COUNT> void LoadSeries(std::array<FramePtr, COUNT>& frames, const char* name, int first)
{
    for (size_t i = 0; i < COUNT; i++)
    {
        char number[8];
        std::snprintf(number, sizeof number, "%02d.spr", first + static_cast<int>(i));
        frames[i] = LoadImageFile(SPRITE_FOLDER + std::string(name) + number);
    }
}

} // namespace

CSprite::CSprite()
{
    LoadSeries(m_SnowPrints, "snow/footp", 0);
    LoadSeries(m_GrassPrints, "snow/gras", 0);
    // These files count from 1, so dynamic1.spr goes to place 0 and dynamic5.spr to place 4; the
    // ricochet takes the last place.
    for (int i = 0; i < 5; i++)
        m_Lights[i] =
            LoadImageFile(SPRITE_FOLDER + std::string("lighting/dynamic") + std::to_string(i + 1) + ".spr");
    m_Lights[5] = LoadImageFile(SPRITE_FOLDER + std::string("lighting/ricochet.spr"));
    m_SearchBase = LoadImageFile(SPRITE_FOLDER + std::string("misc/searchbase.spr"));
    m_SearchOverlay = LoadImageFile(SPRITE_FOLDER + std::string("misc/searchoverlay.spr"));
    SetClipRect(0, 0, INT_MAX, INT_MAX);
}

CSprite::~CSprite()
{
    // Gives back the instances of models that are left, so the 3D layer must outlive the sprites.
    RemoveAllSprites();
}

// Numbers 0 to 767 and 4096 to 4735 have entries. Others, -1 among them, get the spare slot, which
// is emptied at each such call, so that nothing written to it is found by the next caller.
SpriteSlot& CSprite::Slot(int slot)
{
    if (slot >= 0 && slot < SPRITE_SLOTS)
        return m_Slots[slot];
    if (slot >= FIRST_LOCAL_SLOT && slot < FIRST_LOCAL_SLOT + LOCAL_SLOTS)
        return m_LocalSlots[slot - FIRST_LOCAL_SLOT];
    m_NoSlot = {};
    return m_NoSlot;
}

const SpriteSlot& CSprite::Slot(int slot) const
{
    // A const call can't empty the spare slot, so it answers one that nobody can write to.
    static const SpriteSlot NO_SLOT;
    if (slot >= 0 && slot < SPRITE_SLOTS)
        return m_Slots[slot];
    if (slot >= FIRST_LOCAL_SLOT && slot < FIRST_LOCAL_SLOT + LOCAL_SLOTS)
        return m_LocalSlots[slot - FIRST_LOCAL_SLOT];
    return NO_SLOT;
}

// Answers the lowest free number but doesn't mark it; only ResetSlot does. Forced sprites search
// from 0 too and reach 569 to 767 only when the ordinary slots are full.
int CSprite::TakeSlot(SlotPool pool) const
{
    const int first = pool == POOL_LOCAL ? FIRST_LOCAL_SLOT : 0;
    const int end = pool == POOL_LOCAL    ? FIRST_LOCAL_SLOT + LOCAL_SLOTS
                    : pool == POOL_FORCED ? SPRITE_SLOTS
                                          : ORDINARY_SLOTS;
    for (int slot = first; slot < end; slot++)
        if (!Slot(slot).inUse)
            return slot;
    // Running out is an error only for sprites that must exist; the others just get -1.
    if (pool == POOL_FORCED)
        ReportError("Too Many Sprites");
    return -1;
}

SpriteSlot& CSprite::ResetSlot(int slot, const NewSprite& sprite)
{
    // Owners switch visibility and fades; a slot used again keeps what the last one left.
    SpriteSlot& used = Slot(slot);
    // Whatever isn't copied below falls back to its default, so nothing else of the former sprite
    // shows through.
    SpriteSlot fresh;
    fresh.visibility = used.visibility;
    fresh.fadingOut = used.fadingOut;
    fresh.fadingIn = used.fadingIn;
    fresh.fadeStart = used.fadeStart;
    fresh.fadeStep = used.fadeStep;

    fresh.inUse = true;
    fresh.x = sprite.position.x;
    fresh.y = sprite.position.y;
    fresh.z = sprite.position.z;
    fresh.view = sprite.view;
    fresh.spriteClass = sprite.spriteClass;
    fresh.clickable = sprite.clickable && !IsLocal(slot);
    used = std::move(fresh);
    return used;
}

int CSprite::CreateFlatSprite(
    const NewSprite& sprite, SpriteKind kind, FrameTable frames, const SpriteBox& source)
{
    const int slot = TakeSlot(sprite.pool);
    if (slot == -1)
        return -1;
    SpriteSlot& made = ResetSlot(slot, sprite);
    made.kind = kind;
    made.frames = frames;
    made.source = source;
    made.occlusionCell = sprite.cell;
    SetFrame(slot, sprite.frameNumber);
    // SetFrame has just entered the size of the whole frame; this marks the box as still to be
    // measured.
    made.frameBox = UNMEASURED_BOX;
    PlaceSprite(slot);
    return slot;
}

int CSprite::CreateSprite(const NewSprite& sprite, FrameTable frames)
{
    return CreateFlatSprite(sprite, SPRITE_FLAT, frames, {});
}

int CSprite::CreateSpriteEx(const NewSprite& sprite, FrameTable frames, const SpriteBox& source)
{
    // The common part enters the cell only as occlusionCell; a sprite in the world needs it as its
    // own cell too.
    const int slot = CreateFlatSprite(sprite, SPRITE_WORLD, frames, source);
    if (slot != -1)
        Slot(slot).cell = sprite.cell;
    return slot;
}

int CSprite::CreateSpriteAtWorld(const NewSprite& sprite, FrameTable frames, int offsetX, int offsetY)
{
    const int slot = CreateFlatSprite(sprite, SPRITE_FLAT, frames, {});
    if (slot == -1)
        return -1;
    SpriteSlot& made = Slot(slot);
    // Replaces the cell that the caller gave by the one in which the position lies.
    made.occlusionCell = {CellOf(made.x), CellOf(made.y), TruncatedLevel(made.z)};
    made.worldOffsetX = offsetX;
    made.worldOffsetY = offsetY;
    return slot;
}

int CSprite::CreateModelSprite(const NewSprite& sprite, float heading, SharedMesh mesh,
    std::string_view texture, SharedAnimation animation, bool clickableToo)
{
    const int slot = TakeSlot(sprite.pool);
    if (slot == -1)
        return -1;
    // The slot isn't marked yet, so when no instance can be made there is nothing to undo. In the
    // other order, a full table would leave an instance without an owner.
    const int instance = g_lpDirect3D->CreateInstance(std::move(mesh));
    if (instance == -1)
        return -1;
    g_lpDirect3D->SetInstanceTexture(instance, texture);

    SpriteSlot& made = ResetSlot(slot, sprite);
    made.kind = SPRITE_MODEL;
    made.instance = instance;
    made.animation = std::move(animation);
    made.heading = heading;
    made.pitch = -1;
    made.clickableToo = clickableToo && !IsLocal(slot);
    // Measures the model through its instance, animation and heading, so these are entered first.
    SetFrame(slot, sprite.frameNumber);
    made.frameBox = UNMEASURED_BOX;
    PlaceSprite(slot);
    return slot;
}

// May be called again for a free slot: scripts, links, sounds and the instance are touched only
// while it is in use. The kind must stay until the instance is released, since it tells whether
// there is one.
void CSprite::RemoveSprite(int slot)
{
    SpriteSlot& removed = Slot(slot);
    if (removed.inUse)
    {
        StopScript(slot);
        Unlink(slot);
        if (g_pSoundEffects && !IsLocal(slot))
            g_pSoundEffects->StopByOwner(slot);
        if (IsModelKind(removed.kind))
            g_lpDirect3D->ReleaseInstance(removed.instance);
        removed.instance = -1;
        removed.animation.reset();
        removed.owner = nullptr;
    }
    removed.inUse = false;
    removed.kind = SPRITE_FREE;
    removed.x = removed.y = removed.z = -1;
}

void CSprite::RemoveAllSprites()
{
    for (int slot = 0; slot < SPRITE_SLOTS; slot++)
        if (m_Slots[slot].inUse)
            RemoveSprite(slot);
    for (int slot = FIRST_LOCAL_SLOT; slot < FIRST_LOCAL_SLOT + LOCAL_SLOTS; slot++)
        if (Slot(slot).inUse)
            RemoveSprite(slot);
}

// Sprites of other views stay. The last loop wipes every free slot of the shared table, not only
// those freed here, and with them the visibility and fades that ResetSlot would carry over; local
// slots keep theirs.
void CSprite::RemoveViewSprites()
{
    for (int slot = 0; slot < SPRITE_SLOTS; slot++)
        if (m_Slots[slot].inUse && m_Slots[slot].view == MAIN_VIEW)
            RemoveSprite(slot);
    for (int slot = FIRST_LOCAL_SLOT; slot < FIRST_LOCAL_SLOT + LOCAL_SLOTS; slot++)
        if (Slot(slot).inUse && Slot(slot).view == MAIN_VIEW)
            RemoveSprite(slot);
    // The next zone is the same for a game that was closed meanwhile, in which no slot was ever used.
    for (SpriteSlot& slot : m_Slots)
        if (!slot.inUse)
            slot = {};
}

// Showing ends both fades and clears their level. Any other value hides the sprite and ends only
// the fade out; a fade in and its level stay as they are.
void CSprite::SetVisible(int slot, int value)
{
    SpriteSlot& changed = Slot(slot);
    changed.visibility = value;
    changed.hidden = value != 1;
    changed.fadingOut = false;
    if (value == 1)
    {
        changed.fadingIn = false;
        changed.fadeLevel = 0;
    }
}

void CSprite::SetLight(int slot, int light)
{
    SpriteSlot& changed = Slot(slot);
    changed.lightSize = light;
    changed.lightFrame = light;
    changed.lightValue = 1;
}

void CSprite::SetCoordinateSystem(int slot, CoordinateSystem system)
{
    Slot(slot).coordinates = system;
    // The place depends on the system, so it is taken anew at once.
    PlaceSprite(slot);
}

WorldPoint CSprite::GetPosition(int slot) const
{
    const SpriteSlot& asked = Slot(slot);
    return {asked.x, asked.y, asked.z};
}

bool CSprite::GetAngles(int slot, float* heading, float* pitch) const
{
    const SpriteSlot& asked = Slot(slot);
    // Negative numbers and those between the two tables get a warning, and heading and pitch are
    // then left unwritten.
    if (!IsLocal(slot) && (slot < 0 || slot >= SPRITE_SLOTS))
    {
        ReportWarning("Get sprite Angle %d", slot);
        return false;
    }
    if (heading)
        *heading = asked.heading;
    if (pitch)
        *pitch = asked.pitch;
    return true;
}

void CSprite::SetAngles(int slot, float heading, float pitch)
{
    SpriteSlot& turned = Slot(slot);
    if (turned.angleLocked)
        return;
    turned.heading = heading;
    turned.pitch = pitch;
}

CellPoint CSprite::GetCell(int slot) const
{
    const CellPoint& cell = Slot(slot).cell;
    // A unit on the highest floor stands one level above the map.
    const bool inside = MapGrid::IsColumn(cell.x, cell.y) && cell.z >= 0 && cell.z <= MAP_LEVELS;
    return inside ? cell : CellPoint{};
}

void CSprite::SetFrame(int slot, int frameNumber)
{
    SpriteSlot& shown = Slot(slot);
    // Resolved first, so that the alternate frame may itself be NO_FRAME.
    if (frameNumber == ALTERNATE_FRAME)
        frameNumber = shown.alternateFrame;
    shown.frameNumber = frameNumber;
    // Only the number changes then; the picture and box of the frame before stay in the slot.
    if (frameNumber == NO_FRAME)
        return;

    if (IsModelKind(shown.kind))
    {
        // A part changes the outline of the whole model, so the box is measured over the chain and
        // kept at the base. An empty result leaves the old box.
        const int base = BaseOf(slot);
        if (const SpriteBox box = BoxOfModel(base); box.width != 0)
            Slot(base).frameBox = box;
        return;
    }
    shown.frame = nullptr;
    // Numbers past the end show the last frame: with 4 frames, 9 shows frame 3. Negative ones must
    // be sorted out before, as they would turn into huge unsigned numbers and show the last frame
    // too.
    if (!shown.frames.empty() && frameNumber >= 0)
        shown.frame = shown.frames[std::min<size_t>(frameNumber, shown.frames.size() - 1)];
    shown.frameBox = shown.frame ? SpriteBox{0, 0, shown.frame->Width(), shown.frame->Height()} : SpriteBox{};
}

void CSprite::LinkBefore(int slot, int part)
{
    if (part == slot || !Slot(part).inUse || !Slot(slot).inUse)
        return;
    // Must come before previous is read, because the part may already stand right before the slot.
    // With 7 before the base 9, putting in 4 gives 7, 4, 9. Parts before it in its old chain don't
    // come along.
    Unlink(part);
    const int before = Slot(slot).previous;
    if (before != -1)
        Slot(before).next = part;
    Slot(part).previous = before;
    Slot(part).next = slot;
    Slot(slot).previous = part;
}

int CSprite::BaseOf(int slot) const
{
    // Ends because LinkBefore refuses to link a sprite to itself and takes a part out of its chain
    // before putting it in again.
    while (Slot(slot).next != -1)
        slot = Slot(slot).next;
    return slot;
}

// Joins the neighbours on both sides; without its base, a chain has the part before it as the new
// one. A sprite alone stays as it is.
void CSprite::Unlink(int slot)
{
    SpriteSlot& part = Slot(slot);
    if (part.previous != -1)
        Slot(part.previous).next = part.next;
    if (part.next != -1)
        Slot(part.next).previous = part.previous;
    part.previous = part.next = -1;
}
