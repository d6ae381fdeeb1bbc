/*
 * Deals out the damage of a blast to the owners of sprites in the shared table; local sprites are
 * never hit. It measures from the blast to the nearest point of each frame box on the map's
 * picture and compares squares, so no root is taken. Owners may remove or create sprites when
 * told, so each slot is looked at only when its turn comes.
 */
#include "render/Sprite.h"

#include <algorithm>

void CSprite::ApplyBlast(int source, int x, int y, int damage, int radius, int kind, int attacker)
{
    // Weapons that never harm the one who uses them.
    constexpr int HARMLESS_CLASSES[] = {11, 14};

    if (radius < 1)
        return;
    const SquadSprite soldier = game && attacker != -1 ? game->FindSquadSprite(attacker) : SquadSprite{};
    const bool sparesAttacker =
        soldier.squadIndex != -1 &&
        std::ranges::find(HARMLESS_CLASSES, soldier.weaponClass) != std::end(HARMLESS_CLASSES);
    // The first one that is hit may remove the source.
    const bool hasSource = source != -1;
    const WorldPoint from = GetPosition(source);
    // In 64 bits, as the square of a radius of 50000 no longer fits into 32.
    const int64_t reach = static_cast<int64_t>(radius) * radius;

    for (int slot = 0; slot < SPRITE_SLOTS; slot++)
    {
        const SpriteSlot& hit = m_Slots[slot];
        if (!hit.inUse || !hit.owner || (slot == attacker && sparesAttacker))
            continue;
        // Some were made since the step began, and some show nothing that has a size.
        MeasureSprite(slot);
        const SpriteBox box = IsMeasured(hit) ? hit.frameBox : SpriteBox{};
        const int left = hit.playfieldX + box.x;
        const int top = hit.playfieldY + box.y;
        // The nearest point of the box: with left 100 and width 40, x 150 gives 10 and x 120 gives
        // 0.
        const int64_t dx = x - std::max(left, std::min(x, left + box.width));
        const int64_t dy = y - std::max(top, std::min(y, top + box.height));
        const int64_t distance = dx * dx + dy * dy;
        if (distance >= reach)
            continue;
        const bool isUnit = hit.spriteClass == EVENT_CLASS_CREATURE || hit.spriteClass == EVENT_CLASS_SOLDIER;
        if (isUnit && hasSource && kind != DAMAGE_UNSEEN_BLAST && game && !game->CanSeeCreature(source, slot))
            continue;

        const int half = damage / 2;
        // With damage 100 and radius 10, a hit 5 away feels 50 + 75 * 50 / 100 = 87.
        const int felt = half + static_cast<int>((reach - distance) * half / reach);
        const float angle = hasSource ? AngleBetweenPoints(from.x, from.y, hit.x, hit.y) : 0;
        // The distance is handed on squared. The slot isn't used afterwards, since the owner may
        // have freed it.
        hit.owner->OnEvent({slot, felt, static_cast<int32_t>(distance), angle, kind, soldier.squadIndex});
    }
}
