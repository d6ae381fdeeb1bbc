// What happens to all sprites once a turn, whether anybody looks or not.

#include "map/BlockIndex.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <cmath>
#include <cstring>

// Works in whole passes over the slots, so no script runs before every sprite in use has its
// place. Each later pass tests inUse again and so passes over a slot that has been given up in the
// meantime.
void CSprite::StepSprites(int32_t locationTick)
{
    // All places first: a blast of any script reaches every sprite where it stood when the turn began.
    for (int slot = 0; slot < SPRITE_SLOTS; slot++)
        if (m_Slots[slot].inUse)
        {
            // Measuring comes first, since PlaceSprite needs the size of the frame box to tell
            // whether the sprite is outside the playfield.
            MeasureSprite(slot);
            PlaceSprite(slot);
        }
    // A halted game still gets fresh places above, but no script, fade or stamp moves on.
    if (g_bPaused || g_bFrozen)
        return;

    for (int slot = 0; slot < SPRITE_SLOTS; slot++)
        if (m_Slots[slot].inUse)
            RunFrameScript(slot);
    for (int slot = 0; slot < SPRITE_SLOTS; slot++)
        if (m_Slots[slot].inUse)
            StepLooks(slot, locationTick);
    StampSprites();
}

void CSprite::StepLocalSprites()
{
    for (int slot = FIRST_LOCAL_SLOT; slot < FIRST_LOCAL_SLOT + LOCAL_SLOTS; slot++)
    {
        if (!Slot(slot).inUse)
            continue;
        MeasureSprite(slot);
        PlaceSprite(slot);
        // A pause leaves the pointer running, while a freeze stops it too. Either way the place is
        // already up to date.
        if (g_bFrozen || (g_bPaused && Slot(slot).kind != SPRITE_POINTER))
            continue;
        RunFrameScript(slot);
        // The script may have given up its own slot, so the flag is read again before the looks
        // are touched.
        if (Slot(slot).inUse)
            StepLooks(slot, 0);
    }
}

void CSprite::MeasureSprite(int slot)
{
    const SpriteSlot& measured = Slot(slot);
    // Setting the frame number that the slot already has makes up for a measurement that is still
    // due.
    if (!IsMeasured(measured) && measured.frameNumber != NO_FRAME)
        SetFrame(slot, measured.frameNumber);
}

void CSprite::PlaceSprite(int slot)
{
    SpriteSlot& placed = Slot(slot);
    if (placed.coordinates == WORLD_COORDINATES)
    {
        const int x = static_cast<int>(std::lround(placed.x + static_cast<float>(placed.jitterX)));
        const int y = static_cast<int>(std::lround(placed.y + static_cast<float>(placed.jitterY)));
        const ScreenPoint ground = WorldToPlayfield(x, y, 0);
        placed.playfieldX = ground.x - 32;
        placed.playfieldY = ground.y;
        placed.placedHeight = static_cast<int>(placed.z);
    }
    else
    {
        placed.playfieldX = static_cast<int>(placed.x) - 32;
        placed.playfieldY = static_cast<int>(placed.y);
        placed.placedHeight = 0;
    }
    // Some sprites are raised by biases that need more than 32 bits.
    placed.sortKey =
        static_cast<int64_t>(static_cast<double>(placed.y) * 32768 + static_cast<double>(placed.x) +
                             static_cast<double>(placed.depthBias));
    // The box has to be wholly past an edge: one 64 wide is outside on the left only when
    // playfieldX is below -96.
    placed.outsidePlayfield =
        placed.playfieldX + placed.frameBox.width + 32 < 0 || placed.playfieldX > PLAYFIELD_WIDTH ||
        placed.playfieldY + placed.frameBox.height < 0 || placed.playfieldY > PLAYFIELD_DEPTH;
}

void CSprite::StepLooks(int slot, int32_t locationTick)
{
    constexpr int32_t FADE_DELAY = 7;

    SpriteSlot& shown = Slot(slot);
    if (!IsModelKind(shown.kind))
        return;
    g_lpDirect3D->StepTextures(shown.instance);

    // The parts of a larger model look like its base.
    if (shown.next != -1 || shown.hidden || shown.frameNumber == NO_FRAME)
        return;
    if (shown.fadingOut)
    {
        // With fadeStart 100, ticks up to 106 change nothing, and tick 107 sets the first level.
        if (locationTick - shown.fadeStart < FADE_DELAY)
            return;
        if (shown.fadeStep < FADE_LEVELS)
        {
            // The level takes the step before it is raised, so the last one shown is FADE_LEVELS -
            // 1. The call after that hides the sprite.
            shown.fadeLevel = static_cast<uint8_t>(shown.fadeStep++);
            return;
        }
        shown.fadingOut = false;
        shown.fadeStart = 0;
        shown.fadeStep = FADE_LEVELS - 1; // where fading in begins
        shown.hidden = true;
    }
    else if (shown.visibility == 0 && !shown.alwaysProcess)
        shown.hidden = true;
    else if (shown.fadingIn)
    {
        // Fading in counts down to level 1, and one more call ends it at level 0.
        if (shown.fadeStep >= 1)
        {
            shown.fadeLevel = static_cast<uint8_t>(shown.fadeStep--);
            return;
        }
        shown.fadingIn = false;
        shown.fadeStart = 0;
        shown.fadeStep = 0;
        shown.fadeLevel = 0;
    }
}
