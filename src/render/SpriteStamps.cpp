// What sprites leave on the picture of the map for good: footprints, and whatever stays where it fell.

#include "display/FrameBlits.h"
#include "render/Painting.h"
#include "render/Sprite.h"
#include "services/Random.h"

void CSprite::StampSprites()
{
    if (!g_lpPlayfield)
        return;
    // The picture is the same for a view that scrolls nowhere, and it must not miss turns that nobody sees.
    constexpr SpriteView picture;
    const DrawingScope drawing(true);
    for (int slot = 0; slot < SPRITE_SLOTS; slot++)
    {
        SpriteSlot& left = m_Slots[slot];
        const bool isModel = IsModelKind(left.kind);
        if (!left.inUse || left.hidden || left.view != MAIN_VIEW || left.next != -1 ||
            left.frameNumber == NO_FRAME)
            continue;
        SoldierLook soldier;
        const bool steps =
            isModel && looks && looks->GetSoldier(slot, soldier) && soldier.stepping && !soldier.out;
        const bool stays = LeavesItself(left) && !IsStamped(left);
        if (!steps && !stays)
            continue;

        PlaceOnScreen(slot, picture);
        if (steps)
            DrawFootprint(slot);
        if (!stays)
            continue;
        if (isModel)
            ComposeModel(slot, picture, true);
        else
            StampPlayfield(DrawToScratch(left, picture), WallStyleOf(left),
                g_DetailOptions.translucent && left.fadeLevel != 0);
        left.stamp = StampOf(left);
    }
}

void CSprite::DrawFootprint(int slot)
{
    constexpr int SNOW_LEVEL = 1, GRASS_LEVEL = 17;
    constexpr int SIZE = 12;

    const SpriteSlot& walker = Slot(slot);
    if (scene.levelType != SNOW_LEVEL && scene.levelType != GRASS_LEVEL)
        return;
    const CellPoint cell = CellBelow(walker);
    if (g_lpPlayfield->map.grid.GetCellType(cell.x, cell.y, cell.z) != CELL_OPEN)
        return;

    const int print = CosmeticRand() % 7;
    const FramePtr& picture = scene.levelType == SNOW_LEVEL ? m_SnowPrints[print] : m_GrassPrints[print & 3];
    if (scene.levelType == GRASS_LEVEL && g_nTickCounter % 2 != 0)
        return;

    ScratchFrame frame;
    frame.width = frame.height = SIZE;
    frame.screen = {walker.screenX - SIZE / 2, walker.screenY + 6 - SIZE / 2};
    frame.cell = cell;
    frame.lit = false;
    if (BlitFramePart(0, 0, picture.get(), {0, 0, SIZE - 1, SIZE - 1}, g_lpPlayfield->ScratchView()))
        StampPlayfield(frame, WallStyle::Hidden, true);
}
