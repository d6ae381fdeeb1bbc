// The state of sprites in saved games, and in the hash by which machines compare their turns.

#include "map/MapCell.h"
#include "render/Sprite.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <string>
#include <string_view>
#include <type_traits>

namespace
{

using namespace std::string_view_literals;
// The literal keeps its closing zero, so the tag is 13 bytes long; a plain C string would end
// after 12.
constexpr std::string_view SAVE_TAG = "SPRITE CLASS\0"sv;

// The fields in the order of the file, once for both ways.
template <class Slot, class Field> void VisitSavedFields(Slot& slot, Field field)
{
    // The fold runs from left to right, so the order of the arguments is the order in the file.
    // Adding, removing or moving a field shifts everything behind it, and older saves no longer
    // fit.
    const auto all = [&](auto&... values) { (field(values), ...); };
    all(slot.hidden, slot.angleLocked, slot.inUse, slot.visibility, slot.fadingOut, slot.fadingIn,
        slot.lightAllowed, slot.fadeStart, slot.fadeStep, slot.kind, slot.fadeLevel, slot.depthBias,
        slot.frameNumber);
    all(slot.frameBox.x, slot.frameBox.y, slot.frameBox.width, slot.frameBox.height, slot.reserved[0],
        slot.reserved[1], slot.centreX, slot.centreY);
    all(slot.x, slot.y, slot.z, slot.heading, slot.pitch, slot.reserved[2], slot.reserved[3],
        slot.reserved[4], slot.coordinates);
    all(slot.occlusionCell.x, slot.occlusionCell.y, slot.occlusionCell.z, slot.screenX, slot.screenY,
        slot.playfieldX, slot.playfieldY);
    all(slot.cell.x, slot.cell.y, slot.cell.z, slot.secondCell.x, slot.secondCell.y, slot.secondCell.z);
    for (auto& value : slot.clipOverride)
        field(value);
    all(slot.moveForwards, slot.lightSize, slot.lightFrame, slot.lightValue, slot.slotFlag, slot.scriptMode,
        slot.alwaysProcess, slot.outsidePlayfield, slot.detailClass, slot.alternateFrame, slot.view,
        slot.reserved[5]);
    all(slot.worldOffsetX, slot.worldOffsetY, slot.source.x, slot.source.y, slot.source.width,
        slot.source.height, slot.compositionMode, slot.selected, slot.spriteClass, slot.jitterX, slot.jitterY,
        slot.wallMode, slot.clickable, slot.clickableToo);
    for (auto& value : slot.hitRect)
        field(value);
}

bool IsInWorld(const SpriteSlot& slot)
{
    // Written as two comparisons that must hold, so a NaN fails: it compares false with both
    // bounds.
    const auto within = [](float value, float least, float most) { return value >= least && value <= most; };
    // Leaves one level of room above the top of the map, as the lower bound does below the ground.
    constexpr float HIGHEST = (MAP_LEVELS + 1) * LEVEL_HEIGHT;
    constexpr float TURN = 360;
    constexpr float HIGHEST_BIAS = 1e12f;
    return within(slot.x, 0, WORLD_SIZE) && within(slot.y, 0, WORLD_SIZE) &&
           within(slot.z, -LEVEL_HEIGHT, HIGHEST) && within(slot.heading, -TURN, TURN) &&
           within(slot.pitch, -TURN, TURN) && std::abs(slot.depthBias) <= HIGHEST_BIAS;
}

bool IsCellOrNone(const CellPoint& cell)
{
    // Each coordinate may be -1 for none. The height may also equal MAP_LEVELS, one above the last
    // level, while x and y must stay below their size.
    return cell.x >= -1 && cell.x < MAP_WIDTH && cell.y >= -1 && cell.y < MAP_DEPTH && cell.z >= -1 &&
           cell.z <= MAP_LEVELS;
}

// No picture is larger, no place further away.
bool ArePixels(std::initializer_list<int32_t> values)
{
    // 65536 either way, so the box of an unmeasured frame, 2560 by 2240, passes.
    constexpr int32_t FURTHEST = 1 << 16;
    return std::ranges::all_of(values, [](int32_t value) { return value >= -FURTHEST && value <= FURTHEST; });
}

// Decides whether loaded values may replace those of a slot. Ranges include their ends where the
// end has a meaning: frame 127 shows nothing, and fade level 4 is the highest. Positions must lie
// in the world even for sprites in screen coordinates. Light numbers are not judged here, since
// LoadSlot turns bad ones into no light instead of refusing the slot.
bool IsSound(const SpriteSlot& slot)
{
    return slot.view >= 0 && slot.view < SPRITE_VIEWS && slot.frameNumber >= 0 &&
           slot.frameNumber <= NO_FRAME && slot.alternateFrame >= 0 && slot.alternateFrame <= NO_FRAME &&
           slot.fadeLevel <= FADE_LEVELS && slot.fadeStart >= 0 && slot.fadeStep >= 0 &&
           slot.fadeStep <= FADE_LEVELS &&
           (slot.coordinates == SCREEN_COORDINATES || slot.coordinates == WORLD_COORDINATES) &&
           IsInWorld(slot) && IsCellOrNone(slot.cell) && IsCellOrNone(slot.secondCell) &&
           IsCellOrNone(slot.occlusionCell) &&
           ArePixels({slot.frameBox.x, slot.frameBox.y, slot.frameBox.width, slot.frameBox.height,
               slot.source.x, slot.source.y, slot.source.width, slot.source.height, slot.centreX,
               slot.centreY, slot.screenX, slot.screenY, slot.playfieldX, slot.playfieldY, slot.worldOffsetX,
               slot.worldOffsetY, slot.jitterX, slot.jitterY, slot.hitRect[0], slot.hitRect[1],
               slot.hitRect[2], slot.hitRect[3]});
}

} // namespace

// Writes the tag and then the fields that VisitSavedFields names. The type of a field decides its
// width: floats take four bytes, the kind and the fade level one, and everything else, flags
// included, goes out as a 32-bit integer. LoadSlot must choose by the same types, or the two lose
// step.
void CSprite::SaveSlot(int slot, ByteWriter& file) const
{
    file.Text(SAVE_TAG);
    VisitSavedFields(Slot(slot),
        [&file](const auto& value)
        {
            using Value = std::remove_cvref_t<decltype(value)>;
            if constexpr (std::is_same_v<Value, float>)
                file.F32(value);
            else if constexpr (std::is_same_v<Value, SpriteKind> || std::is_same_v<Value, uint8_t>)
                file.U8(value);
            else
                file.I32(value);
        });
}

// Restores a slot that its owner has already set up again. On false the slot is as it was, but the
// reader has moved on, so the caller can't simply try again from the same place.
bool CSprite::LoadSlot(int slot, ByteReader& file)
{
    const auto tag = file.Take(SAVE_TAG.size());
    if (!std::ranges::equal(tag, SAVE_TAG, [](uint8_t a, char b) { return a == static_cast<uint8_t>(b); }))
        return false;

    SpriteSlot& kept = Slot(slot);
    // Works on a copy for two reasons: a refused record leaves the slot untouched, and what the
    // file does not hold, such as owner, frames, animation, chain and script, keeps its present
    // value.
    SpriteSlot loaded = kept;
    bool flagsSound = true;
    VisitSavedFields(loaded,
        [&](auto& value)
        {
            using Value = std::remove_cvref_t<decltype(value)>;
            if constexpr (std::is_same_v<Value, float>)
                value = file.F32();
            else if constexpr (std::is_same_v<Value, SpriteKind> || std::is_same_v<Value, uint8_t>)
                value = static_cast<Value>(file.U8());
            else if constexpr (std::is_same_v<Value, bool>)
            {
                const int32_t flag = file.I32();
                // Only 0 and 1 are flags. A 2 would read as false here, but it also clears
                // flagsSound, and the whole record is refused below.
                value = flag == 1;
                flagsSound &= flag == 0 || flag == 1;
            }
            else
                value = static_cast<Value>(file.I32());
        });
    // Asked once after all reads, so nothing from a file that ended too early is taken over. The
    // slot must already be in use with the same kind and class, because the fields kept from it
    // belong to that sort of sprite.
    if (!file.Ok() || !flagsSound || !loaded.inUse || !kept.inUse || loaded.kind != kept.kind ||
        loaded.spriteClass != kept.spriteClass || !IsSound(loaded))
        return false;

    // 0 means no light, so a bad number costs the sprite its light and not the whole record.
    for (int32_t* light : {&loaded.lightSize, &loaded.lightFrame})
        if (*light < 0 || *light > 6)
            *light = 0;
    kept = std::move(loaded);
    return true;
}

// Adds the state that must agree between machines. The order of the calls counts as much as the
// values, so all machines must add the same fields in the same order. Screen places and the drawn
// mark are left out because they depend on the camera of each view.
void CSprite::HashSprites(StateHash& hash) const
{
    // Local slots, which PrepareView lists from a range of their own, are not visited.
    for (int number = 0; number < SPRITE_SLOTS; number++)
    {
        const SpriteSlot& slot = m_Slots[number];
        hash.Add(slot.inUse);
        // A free slot adds its flag alone, so what its last sprite left behind can't make two
        // machines differ.
        if (!slot.inUse)
            continue;
        // Whether it is hidden or fading is left out: every player sees what his own soldiers see.
        hash.Add(slot.kind, slot.spriteClass, slot.view, slot.alwaysProcess);
        hash.Add(slot.x, slot.y, slot.z, slot.heading, slot.pitch, slot.angleLocked, slot.coordinates,
            slot.jitterX, slot.jitterY, slot.playfieldX, slot.playfieldY);
        for (const CellPoint& cell : {slot.cell, slot.secondCell})
            hash.Add(cell.x, cell.y, cell.z);
        // The measured box counts too, so a frame must be measured in the same step on every
        // machine.
        hash.Add(slot.frameNumber, slot.alternateFrame, slot.moveForwards, slot.frameBox.x, slot.frameBox.y,
            slot.frameBox.width, slot.frameBox.height, slot.previous, slot.next);

        const ScriptState& script = slot.script;
        // How far the script has got is hashed, with its delays and loops; its labels, its bytes
        // and the started number are not.
        hash.Add(script.running, script.paused, script.finished, script.position, script.delay,
            script.delayReload);
        for (const uint8_t loop : script.loops)
            hash.Add(loop);
    }
}
