// What sprites leave on the picture of the map for good: footprints, and whatever stays where it fell.

#include "display/FrameBlits.h"
#include "render/Painting.h"
#include "render/Sprite.h"
#include "services/Random.h"

#include <algorithm>
#include <vector>

namespace
{

// What lies on the picture already must not be left there twice, or shadows would turn black: around a sprite
// that was stamped before, only blocks that have been drawn anew since then take it again.
class StampMask
{
public:
    StampMask(CPlayfield& playfield, const SpriteSlot& slot) : m_Playfield(playfield)
    {
        constexpr int MARGIN = 96; // shadows and lights reach beyond the frame
        // Reads the slot's screen place, so PlaceOnScreen for the map's picture must have run.
        // Left and top are inclusive, right and bottom exclusive, all cut to the picture so that
        // no pixel outside it is touched.
        m_nLeft = std::max(slot.screenX + slot.frameBox.x - MARGIN, 0);
        m_nTop = std::max(slot.screenY + slot.frameBox.y - MARGIN, 0);
        m_nRight = std::min(slot.screenX + slot.frameBox.x + slot.frameBox.width + MARGIN, PLAYFIELD_WIDTH);
        m_nBottom = std::min(slot.screenY + slot.frameBox.y + slot.frameBox.height + MARGIN, PLAYFIELD_DEPTH);
    }
    bool IsAnyRedrawn() const
    {
        for (int y = m_nTop; y < m_nBottom; y += BLOCK_DEPTH)
            for (int x = m_nLeft; x < m_nRight; x += BLOCK_WIDTH)
                if (m_Playfield.redrawnBlocks[BlockIndex::BlockOfPixel(x, y)])
                    return true;
        return false;
    }
    // Call it only after IsAnyRedrawn returned true: that proves left < right, while for a sprite
    // beside the picture the row's end would lie before its start.
    void Keep()
    {
        for (int y = m_nTop; y < m_nBottom; y++)
            m_Kept.insert(m_Kept.end(), m_Playfield.Picture().At(m_nLeft, y),
                m_Playfield.Picture().At(m_nLeft, y) + m_nRight - m_nLeft);
    }
    void Restore() const
    {
        // Walks the pixels in the order in which Keep stored them. The pointer advances on redrawn
        // pixels too, or all later ones would be shifted.
        const uint16_t* kept = m_Kept.data();
        for (int y = m_nTop; y < m_nBottom; y++)
            for (int x = m_nLeft; x < m_nRight; x++, kept++)
                if (!m_Playfield.redrawnBlocks[BlockIndex::BlockOfPixel(x, y)])
                    *m_Playfield.Picture().At(x, y) = *kept;
    }

private:
    CPlayfield& m_Playfield;
    int m_nLeft, m_nTop, m_nRight, m_nBottom;
    std::vector<uint16_t> m_Kept;
};

} // namespace

void CSprite::StampSprites()
{
    if (!g_lpPlayfield)
        return;
    // The picture is the same for a view that scrolls nowhere, and it must not miss turns that nobody sees.
    constexpr SpriteView picture;
    const DrawingScope drawing(true);
    // Asked once for all slots: when no block was drawn anew, sprites stamped before need no look
    // at their blocks.
    const bool isAnyRedrawn = std::ranges::count(g_lpPlayfield->redrawnBlocks, 1) != 0;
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
        // A sprite is never new and old at once, since the two ask IsStamped for opposite answers.
        const bool isNew = LeavesItself(left) && !IsStamped(left);
        const bool isOld = isAnyRedrawn && IsStamped(left);
        if (!steps && !isNew && !isOld)
            continue;

        // Needed by the footprint and the mask alike. It overwrites the screen place of the last
        // PrepareView, which must run again before DrawAll.
        PlaceOnScreen(slot, picture);
        // A footprint leaves no record in the slot, so it is not put back when its block is drawn
        // anew.
        if (steps)
            DrawFootprint(slot);
        StampMask mask(*g_lpPlayfield, left);
        // An old sprite passes only if Keep has run, so Restore below has its pixels. One that
        // merely steps is done after its footprint.
        if (isOld && mask.IsAnyRedrawn())
            mask.Keep();
        else if (!isNew)
            continue;
        if (isModel)
            ComposeModel(slot, picture, true);
        else
            StampPlayfield(DrawToScratch(left, picture), WallStyleOf(left),
                g_DetailOptions.translucent && left.fadeLevel != 0);
        left.stamp = StampOf(left);
        if (isOld)
            mask.Restore();
    }
    // Cleared only after the last slot, because several sprites can share a redrawn block and each
    // must still find it marked.
    if (isAnyRedrawn)
        std::ranges::fill(g_lpPlayfield->redrawnBlocks, uint8_t{0});
}

void CSprite::DrawFootprint(int slot)
{
    constexpr int SNOW_LEVEL = 1, GRASS_LEVEL = 17;
    constexpr int SIZE = 12;

    const SpriteSlot& walker = Slot(slot);
    if (scene.levelType != SNOW_LEVEL && scene.levelType != GRASS_LEVEL)
        return;
    const CellPoint cell = CellBelow(walker);
    // Prints are left only where the cell below is open.
    if (g_lpPlayfield->map.grid.GetCellType(cell.x, cell.y, cell.z) != CELL_OPEN)
        return;

    const int print = CosmeticRand() % 7;
    // The number runs from 0 to 6. On grass & 3 folds it to four pictures, 4 to 6 becoming 0 to 2,
    // so print 3 comes up half as often as the others.
    const FramePtr& picture = scene.levelType == SNOW_LEVEL ? m_SnowPrints[print] : m_GrassPrints[print & 3];
    // On grass only even ticks leave a print, on snow every call may.
    if (scene.levelType == GRASS_LEVEL && g_nTickCounter % 2 != 0)
        return;

    ScratchFrame frame;
    frame.width = frame.height = SIZE;
    // Centred across, with the top edge at the walker's point: 100, 200 gives 94, 200.
    frame.screen = {walker.screenX - SIZE / 2, walker.screenY + 6 - SIZE / 2};
    frame.cell = cell;
    frame.lit = false;
    // The clip box is inclusive, so 0 to 11 covers the 12 pixels.
    if (BlitFramePart(0, 0, picture.get(), {0, 0, SIZE - 1, SIZE - 1}, g_lpPlayfield->ScratchView()))
        StampPlayfield(frame, WallStyle::Hidden, true);
}
