/*
 * Works in place on one frame in the playfield's scratch and then copies it out. Each entry point
 * first checks that the frame fits, then masks it behind walls, mixes in floor light where wanted,
 * and blits it to the screen or into the map's picture. Masking and lighting walk the same grid of
 * triangular blocks, which ties picture coordinates to scratch coordinates. The copy has to come
 * last, since it takes the scratch as it finds it. The playfield, the blitter table and the clip
 * rectangle are shared globals.
 */
#include "render/Compositor.h"

#include "display/DirectDraw.h"
#include "display/PixelFormat.h"
#include "render/ModelPicking.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <array>
#include <vector>

namespace
{

// The blocks of the map's picture under a frame, with a border around it.
struct BlocksUnder
{
    // The shifts round down, also for negative positions, where a division would round towards
    // zero. One block is taken off first and three are added to the count, so that partly covered
    // blocks at both ends are visited. With a left edge of 100 and a width of 40, the columns are
    // 5 to 9, from pixel 80 up to 160.
    explicit BlocksUnder(const ScratchFrame& frame)
        : left(frame.screen.x + frame.scroll.x), top(frame.screen.y + frame.scroll.y),
          right(left + frame.width), bottom(top + frame.height), firstColumn((left - BLOCK_WIDTH) >> 4),
          firstRow((top - BLOCK_DEPTH) >> 3), columns(frame.width / BLOCK_WIDTH + 3),
          rows(frame.height / BLOCK_DEPTH + 3), scratchX(frame.scratch.x - left),
          scratchY(frame.scratch.y - top)
    {
    }

    // Whether a triangle that starts there reaches the frame.
    bool Touches(int column, int row) const
    {
        const int x = column * BLOCK_WIDTH, y = row * BLOCK_DEPTH;
        // A triangle is 2 * BLOCK_DEPTH - 1 pixels high, so it overlaps the next row of blocks.
        // Edges that merely meet do not count as touching.
        return x < right && x + BLOCK_WIDTH > left && y < bottom && y + 2 * BLOCK_DEPTH - 1 > top;
    }
    uint16_t* Pixels(int column, int row) const
    {
        // The offsets turn a place in the picture into one in the scratch. A border block may
        // start outside the frame's box, so call Touches first.
        return g_lpPlayfield->Scratch() + scratchX + column * BLOCK_WIDTH +
               ptrdiff_t{scratchY + row * BLOCK_DEPTH} * SCRATCH_WIDTH;
    }

    // The right and bottom edges are exclusive.
    int left, top, right, bottom; // in the picture
    int firstColumn, firstRow, columns, rows;
    int scratchX, scratchY; // of the picture's corner
};

// By the side of the triangle, right first.
using SideMasks = std::array<MaskTriangleBlitter, 2>;

SideMasks MasksFor(WallStyle walls)
{
    const BlitterTable& table = g_BlitterTable;
    switch (walls)
    {
    case WallStyle::Good:
        return {table.BlitRightMaskTriangleGood2BPP, table.BlitLeftMaskTriangleGood2BPP};
    case WallStyle::Bad:
        return {table.BlitRightMaskTriangleBad2BPP, table.BlitLeftMaskTriangleBad2BPP};
    case WallStyle::SolidGood:
        return {table.BlitRightMaskSolidTriangleGood2BPP, table.BlitLeftMaskSolidTriangleGood2BPP};
    case WallStyle::SolidBad:
        return {table.BlitRightMaskSolidTriangleBad2BPP, table.BlitLeftMaskSolidTriangleBad2BPP};
    default:
        // Hidden ends here. NoWalls never gets this far, because HideBehindWalls returns before it
        // asks for masks.
        return {table.BlitRightMaskTriangle2BPP, table.BlitLeftMaskTriangle2BPP};
    }
}

void HideBehindWalls(const ScratchFrame& frame, WallStyle walls, bool openCellsToo)
{
    if (walls == WallStyle::NoWalls)
        return;
    const SideMasks masks = MasksFor(walls);
    const BlocksUnder blocks(frame);
    for (int row = blocks.firstRow; row < blocks.firstRow + blocks.rows; row++)
        for (int column = blocks.firstColumn; column < blocks.firstColumn + blocks.columns; column++)
        {
            if (!blocks.Touches(column, row))
                continue;
            // IsLeft serves as the index: false takes the right mask, true the left one, which is
            // why SideMasks holds the right one first.
            const MaskTriangleBlitter mask = masks[BlockIndex::IsLeft(column, row)];
            // Every strip in front applies its own mask, so what stays visible is what all of them
            // leave. Open cells count only when the caller asks for them.
            for (const StripEntry& strip : g_lpPlayfield->blocks.Strips(column, row))
                if (IsInFront({strip.x, strip.y, strip.level}, frame.cell) &&
                    (openCellsToo || strip.cellClass != STRIP_OPEN))
                    mask(g_lpPlayfield->tiles.Pixels(strip.triangle), blocks.Pixels(column, row),
                        SCRATCH_PITCH);
        }
}

void HideOutsideBox(const ScratchFrame& frame)
{
    if (!frame.box)
        return;
    // Both ends of the box are inclusive. Without a box nothing is cleared.
    const auto [firstColumn, lastColumn, firstRow, lastRow] = *frame.box;
    const BlocksUnder blocks(frame);
    for (int row = blocks.firstRow; row < blocks.firstRow + blocks.rows; row++)
        for (int column = blocks.firstColumn; column < blocks.firstColumn + blocks.columns; column++)
            if (blocks.Touches(column, row) &&
                (column < firstColumn || column > lastColumn || row < firstRow || row > lastRow))
                (BlockIndex::IsLeft(column, row)
                        ? g_BlitterTable.BlitClearLeftTriangle2BPP
                        : g_BlitterTable.BlitClearRightTriangle2BPP)(blocks.Pixels(column, row));
}

// Which blocks light a frame: those beside its own.
struct LightSource
{
    int columnOffset = 0;
    int rowOffset = 0;
    // The climb through the levels stops here, and any rows left over use this level's light.
    int highestLevel = MAP_LEVELS - 1;
};

void LightFrame(const ScratchFrame& frame, const LightSource& source)
{
    const CPlayfield& playfield = *g_lpPlayfield;
    const BlocksUnder blocks(frame);
    std::vector<uint16_t> lightOfRow(blocks.rows); // in the column to the left, until this one has its own

    for (int column = blocks.firstColumn; column < blocks.firstColumn + blocks.columns; column++)
    {
        // Found anew for each column but kept from row to row: where a level has no strip, the one
        // found further down still gives the light.
        const StripEntry* strip = nullptr;
        // Starts one level below lightLevel. With a lightLevel of 3, the two lowest rows use level
        // 2, the next two level 3, and so on.
        int level = std::clamp(frame.lightLevel - 1, 0, MAP_LEVELS - 1);
        // From the feet up: every two rows of blocks belong to one level.
        for (int i = blocks.rows - 1; i >= 0; i--)
        {
            const int row = blocks.firstRow + i;
            const int lightColumn = column + source.columnOffset, lightRow = row + source.rowOffset;
            for (const StripEntry& candidate : playfield.blocks.Strips(lightColumn, lightRow))
                if (candidate.level == level)
                {
                    strip = &candidate;
                    break;
                }
            // A strip without light of its own leaves the entry alone, so the row goes on with the
            // light from the column to the left. This is why the columns must run from left to
            // right.
            if (strip && strip->firstLight != 0)
                lightOfRow[i] = strip->firstLight;
            // Until some column has given this row a light, the general light of the level stands
            // in.
            const uint16_t light = lightOfRow[i] != 0 ? lightOfRow[i] : playfield.levelLights[level];

            if (light != 0 && playfield.lights.Get(light) != UNCHANGED_LIGHT && blocks.Touches(column, row))
                (BlockIndex::IsLeft(lightColumn, lightRow)
                        ? g_BlitterTable.BlitRGBMixLeftTriangleOffScreen2BPP
                        : g_BlitterTable.BlitRGBMixRightTriangleOffScreen2BPP)(
                    blocks.Pixels(column, row), playfield.lights.Get(light));
            // The count from the bottom is 1 for the lowest row, so the level rises after the
            // second, fourth and sixth row.
            if ((blocks.rows - i) % 2 == 0 && level < source.highestLevel)
                level++;
        }
    }
}

void ShowFrame(const ScratchFrame& frame, uint8_t blend)
{
    const BlitterTable& table = g_BlitterTable;
    const std::array<ScratchBlitter, 7> blends{nullptr, table.BlitAreaMaskClear25Trans2BPP,
        table.BlitAreaMaskClear50Trans2BPP, table.BlitAreaMaskClear75Trans2BPP,
        table.BlitAreaMaskClearLight2BPP, table.BlitAreaMaskClearDark2BPP,
        table.BlitAreaMaskClearDynamic2BPP};

    // The lock must outlive the blits, which write through its pixel pointer.
    const SurfaceLock screen;
    // The program's clip rectangle includes its last column and row; these blitters leave theirs out.
    const ClipRect clip = g_BlitClipRect;
    // An inclusive clip of 0 to 639 becomes 0 to 640 here. The old rectangle is put back at the
    // end, because other drawing shares this global and expects the inclusive form.
    g_BlitClipRect = {std::max(clip.left, 0), std::max(clip.top, 0), std::min(clip.right + 1, screen.width),
        std::min(clip.bottom + 1, screen.height)};
    const auto blit = [&](ScratchBlitter blitter)
    {
        blitter(g_lpPlayfield->Scratch(), screen.pixels, frame.scratch.x, frame.scratch.y, frame.width,
            frame.height, frame.screen.x, frame.screen.y, SCRATCH_PITCH);
    };
    // Entry 0 is null and must not be called. A value past the table is ignored, and the frame
    // then gets the plain blit alone.
    if (blend != BLEND_NONE && blend < blends.size())
        blit(blends[blend]);
    blit(table.BlitAreaMaskClear2BPP);
    g_BlitClipRect = clip;
}

// Blocks reach a little beyond the frame, for which the scratch has spare rows, but no more than that.
bool IsInScratch(const ScratchFrame& frame)
{
    // The playfield is tested here because the steps that follow use it without asking. Empty
    // frames are turned away too.
    return g_lpPlayfield && frame.width > 0 && frame.height > 0 && frame.scratch.x >= 0 &&
           frame.scratch.y >= 0 && frame.scratch.x + frame.width <= SCRATCH_WIDTH &&
           frame.scratch.y + frame.height <= SCRATCH_DEPTH;
}

// Light comes from the row of blocks above in the picture.
constexpr LightSource FLOOR_BEHIND{.rowOffset = -1};

} // namespace

void BlitPlayfieldAnimsOffScreen(const ScratchFrame& frame, WallStyle walls, uint8_t blend)
{
    if (g_bSuppressDrawing || !IsInScratch(frame))
        return;
    HideOutsideBox(frame);
    HideBehindWalls(frame, walls, false);
    if (frame.lit)
        LightFrame(frame, FLOOR_BEHIND);
    ShowFrame(frame, blend);
}

void BlitPlayfieldAnimsMasked(const ScratchFrame& frame)
{
    if (g_bSuppressDrawing || !IsInScratch(frame))
        return;
    HideBehindWalls(frame, WallStyle::Hidden, true);
    // The default source reads the light of the very blocks that the frame covers.
    if (frame.lit)
        LightFrame(frame, {});
    ShowFrame(frame, BLEND_NONE);
}

void BlitPlayfieldAnimsToBackBuffer(const ScratchFrame& frame, int lightColumnOffset)
{
    if (g_bSuppressDrawing || !IsInScratch(frame))
        return;
    HideBehindWalls(frame, WallStyle::Hidden, true);
    constexpr int LIT_LEVELS = 6;
    // The frame's lit flag is not asked here. With a lightLevel of 2, the light climbs from level
    // 1 to level 8 at most, or to the map's top level if that is lower.
    LightFrame(frame, {.columnOffset = lightColumnOffset,
                          .highestLevel = std::min(frame.lightLevel + LIT_LEVELS, MAP_LEVELS - 1)});
    ShowFrame(frame, BLEND_NONE);
}

void StampPlayfield(const ScratchFrame& frame, WallStyle walls, bool translucent)
{
    // Unlike the other entry points, this one also works while g_bSuppressDrawing is set, as it
    // changes the map's picture and not the screen.
    if (!IsInScratch(frame))
        return;
    HideBehindWalls(frame, walls, false);
    if (frame.lit)
        LightFrame(frame, FLOOR_BEHIND);

    const auto blit = [&](ScratchBlitter blitter)
    {
        blitter(g_lpPlayfield->Scratch(), g_lpPlayfield->Picture().pixels, frame.scratch.x, frame.scratch.y,
            frame.width, frame.height, frame.screen.x, frame.screen.y, SCRATCH_PITCH);
    };
    if (translucent)
        blit(g_BlitterTable.BlitAreaMaskPlayfieldTrans2BPP);
    blit(g_BlitterTable.BlitAreaMaskPlayfield2BPP);
    // Empties the frame's box for the next user of the scratch, so it must follow the blits that
    // read it.
    for (int row = 0; row < frame.height; row++)
        std::fill_n(
            g_lpPlayfield->Scratch() + frame.scratch.x + ptrdiff_t{frame.scratch.y + row} * SCRATCH_WIDTH,
            frame.width, TRANSPARENT_PIXEL);
}

bool IsInFront(const CellPoint& tile, const CellPoint& cell)
{
    // A tile straight above the cell does not hide it: one of x and y must be greater and neither
    // smaller. For cell (5, 5, 2), tile (6, 5, 2) is in front, while (5, 5, 3) and (6, 4, 2) are
    // not.
    return tile.z >= cell.z && tile.x >= cell.x && tile.y >= cell.y && (tile.x > cell.x || tile.y > cell.y);
}

bool IsBehindWall(const WorldPoint& at)
{
    const ScreenPoint pixel = WorldToPlayfield(at);
    const std::optional<CellPoint> seen = g_lpPlayfield->PickPlayfieldPixel(pixel.x, pixel.y);
    // Where the pick finds no tile, nothing hides the point. The playfield must exist.
    return seen && IsInFront(*seen, TruncatedCell(at));
}

void GreenTintBackBufferRect(int x, int y, int width, int height)
{
    const SurfaceLock screen;
    // The tint uses the size of the part handed back, not the size asked for.
    const PixelView tinted = screen.Part(x, y, width, height);
    g_BlitterTable.BlitGreenArea2BPP(tinted.pixels, 0, 0, tinted.width, tinted.height);
}
