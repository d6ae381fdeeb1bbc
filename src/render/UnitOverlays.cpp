// What is drawn over units: their names, their bars, and the lines along which they aim.

#include "display/FrameBlits.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

#include <algorithm>

namespace
{

// Minus half of BAR_LENGTH, which centres a bar over the unit's place.
constexpr int BAR_X = -19;
constexpr int BAR_HEIGHT = 8;
constexpr float BAR_LENGTH = 38;
constexpr int ACTION_SEARCH = 18;
constexpr int KIND_OF_COMPANIONS = 3;
constexpr int KIND_OF_FRIENDS = 4; // whose names tell them from the own soldiers

// How much lower the head of a soldier is who crouches or lies.
int HeadLowered(const SoldierLook& soldier)
{
    // The clamp keeps a stance outside 0 to 2 from reading past the table.
    constexpr std::array<int, 3> LOWER{0, 12, 32};
    return LOWER[std::clamp(soldier.stance, 0, 2)];
}

// The first pixels of a bar's frame, as many as the value is of the full one.
void DrawBar(const SpriteFrame* bar, const ScreenPoint& corner, int length)
{
    // The bar is cut by narrowing the present clip rectangle, never widening it, so it also stays
    // within whatever limits drawing already has.
    ClipRect clip = GetClipRect();
    if (length < 1)
        return;
    // A length of 10 at corner.x 100 leaves columns 100 to 109, provided the right edge is
    // exclusive, and the frame itself is never scaled.
    clip = {std::max(clip.left, corner.x), std::max(clip.top, corner.y),
        std::min(clip.right, corner.x + length), std::min(clip.bottom, corner.y + BAR_HEIGHT)};
    const SurfaceLock screen;
    BlitFramePart(corner.x, corner.y, bar, clip, screen);
}

float LengthOf(float value, float full)
{
    // 50 of 100 gives 19 of the 38 pixels. A full value of zero or less gives an empty bar instead
    // of a division by zero, and values above the full one stop at 38.
    return full > 0 ? std::clamp(value * (BAR_LENGTH / full), 0.0f, BAR_LENGTH) : 0;
}

// Whoever has anything left sees it.
float VisibleLength(int value, int full)
{
    const float length = LengthOf(static_cast<float>(value), static_cast<float>(full));
    // 1 of 100 would be 0.38 pixels, which the later cast to int would cut to nothing, so it is
    // raised to one whole pixel.
    return value >= 1 && full > 0 ? std::max(length, 1.0f) : length;
}

void DrawName(const SoldierLook& soldier, const ScreenPoint& place)
{
    BlitFrameToBackBuffer(place.x - soldier.nameLabelWidth / 2, place.y - 55, soldier.nameLabel);
}

} // namespace

void CSprite::DrawUnitOverlays(int slot) const
{
    // Without a source of looks nothing is known about the unit, and nothing is drawn.
    if (!looks)
        return;
    const SpriteSlot& unit = Slot(slot);
    const ScreenPoint place{unit.screenX, unit.screenY};
    SoldierLook soldier;
    // A slot that shows a soldier is settled here, even if he is out and gets no overlays; the
    // creature lookup below is for other slots.
    if (looks->GetSoldier(slot, soldier))
    {
        if (!soldier.out)
            DrawSoldierOverlays(soldier, place);
        return;
    }

    // Whoever wears another shape is known by what stands over it.
    CreatureLook creature;
    // The creature's carriedSlot leads to the soldier whose name and bars are drawn, but they
    // stand at the creature's place on the screen. If any of these lookups fails, nothing is
    // drawn.
    if ((unit.spriteClass != EVENT_CLASS_CREATURE && unit.spriteClass != EVENT_CLASS_CREATURE_UNCREDITED) ||
        !looks->GetCreature(slot, creature) || !looks->GetSoldier(creature.carriedSlot, soldier))
        return;
    DrawSoldierOverlays(soldier, place);
}

void CSprite::DrawSoldierOverlays(const SoldierLook& soldier, const ScreenPoint& place) const
{
    if (soldier.kind == 0 && soldier.action == ACTION_SEARCH)
    {
        const ScreenPoint corner{place.x + BAR_X, place.y - (scene.displayMode == 1 ? 73 : 63)};
        BlitFrameToBackBuffer(corner.x, corner.y, m_SearchBase.get());
        // The extra pixel keeps the bar visible when searchLeft is down to 0.
        DrawBar(m_SearchOverlay.get(), corner, std::min(soldier.searchLeft, SCRATCH_WIDTH) + 1);
    }

    // Kind 1 has its power bar at all times, even when empty. The others need a charge of at least
    // 1 and a power to spend it on.
    if (soldier.kind == 1)
        DrawPowerBar(soldier, {place.x + BAR_X, place.y - 63});
    else if (soldier.charge >= 1 && soldier.hasPower)
    {
        const ScreenPoint corner{place.x + BAR_X, place.y - 68};
        // In this case only the empty base appears, whatever the charge is.
        if (soldier.pendingPowerKind == 0 && soldier.powerLevel == 1)
            BlitFrameToBackBuffer(corner.x, corner.y, m_SearchBase.get());
        else
            DrawPowerBar(soldier, corner);
    }

    if (scene.showUnitNames || soldier.kind == KIND_OF_FRIENDS)
        DrawName(soldier, place);
    const bool obeysPlayer = soldier.kind == 0 || soldier.kind == KIND_OF_COMPANIONS;
    // The status bars need display mode 1 and a selected soldier, and they give way while an order
    // is pending.
    if (scene.displayMode == 1 && obeysPlayer && soldier.selected && !scene.orderPending)
        DrawStatusBars(soldier, place);
}

void CSprite::DrawPowerBar(const SoldierLook& soldier, const ScreenPoint& corner) const
{
    BlitFrameToBackBuffer(corner.x, corner.y, m_SearchBase.get());
    // The length is truncated: a charge of 30 out of 100 gives 11.4 and so 11 pixels. A charge
    // worth less than one pixel shows the base alone, as LengthOf has no minimum.
    DrawBar(m_SearchOverlay.get(), corner, static_cast<int>(LengthOf(soldier.charge, soldier.maximumCharge)));
}

void CSprite::DrawStatusBars(const SoldierLook& soldier, const ScreenPoint& place) const
{
    // The quality is an index into scene.bars, from 0 for the best state to 2 for the worst.
    const auto draw = [&](int height, float length, int quality)
    {
        const ScreenPoint corner{place.x + BAR_X, place.y - height};
        BlitFrameToBackBuffer(corner.x, corner.y, scene.barBackground);
        DrawBar(scene.bars[quality], corner, static_cast<int>(length));
    };

    const float ammunition = VisibleLength(soldier.shots, soldier.clipCapacity);
    // The limits are pixels of the 38, about two thirds and one third. With a clip of 30, 20 shots
    // give 25.3 and quality 0, while 19 give 24.1 and quality 1.
    draw(56, ammunition, ammunition > 25 ? 0 : ammunition > 12.5f ? 1 : 2);

    const float health = VisibleLength(soldier.health, soldier.maximumHealth);
    // The colour is chosen on a scale up to 98, apart from the bar's length. At a maximum of 100,
    // health 67 gives 65.7 and quality 0, 66 gives 64.7 and quality 1, and 33 gives 32.3 and
    // quality 2.
    const float condition = soldier.maximumHealth > 0 ? static_cast<float>(soldier.health) *
                                                            (98 / static_cast<float>(soldier.maximumHealth))
                                                      : 0;
    draw(60, health, condition > 65 ? 0 : condition >= 33 ? 1 : 2);
}

void CSprite::DrawTargetLine(int soldier, int target, bool reached, const SpriteView& view)
{
    if (g_bSuppressDrawing || !Slot(soldier).inUse || !Slot(target).inUse)
        return;

    constexpr int EYES = 32;
    const auto heightOf = [&](int slot)
    {
        SoldierLook look;
        // Whatever is no soldier counts as having its eyes at full height; a soldier who lies
        // loses all 32 and aims from the ground.
        return static_cast<float>(looks && looks->GetSoldier(slot, look) ? EYES - HeadLowered(look) : EYES);
    };

    WorldPoint from = GetPosition(soldier), to = GetPosition(target);
    from.z += heightOf(soldier);
    to.z += heightOf(target);
    CreatureLook creature;
    if (looks && looks->GetCreature(target, creature))
    {
        to.x += static_cast<float>(creature.offset);
        to.y += static_cast<float>(creature.offset);
        if (creature.type == 5 || creature.type == 7) // tall ones are hit higher up
            to.z += 96;
    }

    // Both ends are projected only after all shifts in the world are done, so height and offset go
    // through the same projection as the position.
    const ScreenPoint start = WorldToPlayfield(from), end = WorldToPlayfield(to);
    g_lpDirectDraw->DrawLine(start.x, start.y, end.x, end.y, reached ? 0 : 255, reached ? 255 : 0, 0,
        {.period = MARCHING_PERIOD,
            .playfield = true,
            .scrollX = view.camera.x - view.origin.x,
            .scrollY = view.camera.y - view.origin.y});
}
