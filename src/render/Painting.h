#pragma once

#include "render/Compositor.h"
#include "render/SpriteLooks.h"
#include "render/SpriteSlot.h"
#include "services/GameFlags.h"

#include <array>
#include <vector>

// What the parts of painting sprites share.

// Sets for its life whether pixels are written. Without them, models are still measured.
class DrawingScope
{
public:
    explicit DrawingScope(bool draws) : m_bBefore(g_bSuppressDrawing) { g_bSuppressDrawing = !draws; }
    ~DrawingScope() { g_bSuppressDrawing = m_bBefore; }
    DrawingScope(const DrawingScope&) = delete;
    DrawingScope& operator=(const DrawingScope&) = delete;

private:
    bool m_bBefore;
};

inline CellPoint CellBelow(const SpriteSlot& model)
{
    return {static_cast<int>(model.x) >> 5, static_cast<int>(model.y) >> 5, static_cast<int>(model.z) >> 4};
}

// The walls in front of this cell hide the sprite.
inline CellPoint OcclusionCellOf(const SpriteSlot& slot)
{
    return slot.occlusionCell.x != 0 ? slot.occlusionCell : CellBelow(slot);
}

// How a sprite shows through walls; most are simply hidden.
inline WallStyle WallStyleOf(const SpriteSlot& slot)
{
    constexpr int SOLID_GHOSTS = 2;
    const int mode = g_lpPlayfield ? g_nSeeThroughMode : 0;
    if (mode == 0 || slot.compositionMode > 1)
        return WallStyle::Hidden;
    const bool solid = mode == SOLID_GHOSTS && IsModelKind(slot.kind);
    if (slot.compositionMode == 0)
        return solid ? WallStyle::SolidGood : WallStyle::Good;
    return solid ? WallStyle::SolidBad : WallStyle::Bad;
}

constexpr bool IsCar(const SpriteSlot& slot)
{
    return slot.spriteClass >= 1 && slot.spriteClass <= 3;
}

// Sprites that leave themselves on the map's picture do so once for each place and look, as shadows and
// ghosts would thicken with every turn, and are not drawn a second time over that.
inline std::array<int32_t, 6> StampOf(const SpriteSlot& slot)
{
    return {static_cast<int>(slot.x), static_cast<int>(slot.y), static_cast<int>(slot.z), slot.frameNumber,
        static_cast<int>(slot.heading), static_cast<int>(g_lpPlayfield ? g_lpPlayfield->redraws : 0)};
}
inline bool LeavesItself(const SpriteSlot& slot)
{
    return slot.alwaysProcess && (IsModelKind(slot.kind) || (slot.kind == SPRITE_WORLD && !IsCar(slot)));
}
inline bool IsStamped(const SpriteSlot& slot)
{
    return LeavesItself(slot) && slot.stamp == StampOf(slot);
}

// Beyond the last place every record replaces the one before it.
inline void PushHit(std::vector<HitRecord>& hits, const HitRecord& hit)
{
    if (hits.size() < HIT_RECORDS)
        hits.push_back(hit);
    else
        hits.back() = hit;
}
