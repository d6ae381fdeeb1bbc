/*
 * Composes frames in a scratch buffer against the surface they will appear on. A blend routine
 * reads the surface and rewrites the scratch; BlitAreaMaskClear2BPP then copies the result to the
 * surface and wipes the source rectangle, so it has to come last. The playfield routines work on
 * the playfield bitmap instead and leave the scratch uncleared. ForEachRow does the clipping and
 * stepping for these transfers, and the lambda passed to it decides which side is written.
 */
#include "display/blit/Blends.h"
#include "display/blit/BlitterGroups.h"
#include "display/blit/SurfaceGeometry.h"

#include <algorithm>

namespace
{
// Where a frame lies in the scratch buffer and where it goes.
struct Placement
{
    int sourceX, sourceY, width, height, destinationX, destinationY;

    // Cuts the rectangle to the clip, whose right and bottom edges are exclusive, and moves source
    // and destination by the same amount. False means nothing is left to draw.
    bool ClipTo(const ClipRect& clip)
    {
        const int cutLeft = std::max(clip.left - destinationX, 0);
        const int cutTop = std::max(clip.top - destinationY, 0);
        // Needs destinationX before it is moved below. With a clip from 0 to 640, a frame 30 wide
        // at -10 gives min(30, 650) - 10 = 20, and one at 630 gives 10.
        width = std::min(width, clip.right - destinationX) - cutLeft;
        height = std::min(height, clip.bottom - destinationY) - cutTop;
        sourceX += cutLeft;
        sourceY += cutTop;
        destinationX += cutLeft;
        destinationY += cutTop;
        return width > 0 && height > 0;
    }
};

// Calls row(scratch row, surface row, width) for what lies inside the clip rectangle.
template <class Row>
void ForEachRow(uint16_t* scratch, int scratchPitch, uint16_t* surface, int surfacePitch, Placement placement,
    const ClipRect& clip, Row row)
{
    if (!placement.ClipTo(clip))
        return;
    // Has to follow the clipping, which moves both corners. The x counts pixels, the row offset
    // bytes.
    scratch = Step(scratch + placement.sourceX, placement.sourceY * scratchPitch);
    surface = Step(surface + placement.destinationX, placement.destinationY * surfacePitch);
    for (int y = 0; y < placement.height; y++)
        row(Step(scratch, y * scratchPitch), Step(surface, y * surfacePitch), placement.width);
}
} // namespace

constexpr ClipRect PLAYFIELD_BOUNDS{0, 0, PLAYFIELD_WIDTH, PLAYFIELD_DEPTH};

template <class Blend>
static void BlendScratch(uint16_t* scratch, uint16_t* surface, int sourceX, int sourceY, int width,
    int height, int destinationX, int destinationY, int scratchPitch)
{
    // BlendRow writes its second argument, so the surface goes in as the source and is only read.
    ForEachRow(scratch, scratchPitch, surface, m_dwPrimaryPitch,
        {sourceX, sourceY, width, height, destinationX, destinationY}, g_BlitClipRect,
        [](uint16_t* from, const uint16_t* onto, int count) { BlendRow<Blend>(onto, from, count); });
}

static void BlitAreaMaskClear2BPP(uint16_t* scratch, uint16_t* surface, int sourceX, int sourceY, int width,
    int height, int destinationX, int destinationY, int scratchPitch)
{
    // The other way round than in BlendScratch: transparent scratch pixels leave the surface as it
    // is.
    ForEachRow(scratch, scratchPitch, surface, m_dwPrimaryPitch,
        {sourceX, sourceY, width, height, destinationX, destinationY}, g_BlitClipRect,
        [](const uint16_t* from, uint16_t* to, int count) { BlendRow<KeyedCopy>(from, to, count); });

    // The parts that were clipped off too, or they would show up in later frames.
    for (int y = sourceY; y < sourceY + height; y++)
        std::fill_n(Step(scratch + sourceX, y * scratchPitch), width, TRANSPARENT_PIXEL);
}

static void BlitAreaMaskPlayfield2BPP(uint16_t* scratch, uint16_t* playfield, int sourceX, int sourceY,
    int width, int height, int destinationX, int destinationY, int scratchPitch)
{
    ForEachRow(scratch, scratchPitch, playfield, PLAYFIELD_PITCH,
        {sourceX, sourceY, width, height, destinationX, destinationY}, PLAYFIELD_BOUNDS,
        [](const uint16_t* from, uint16_t* to, int count) { BlendRow<KeyedCopy>(from, to, count); });
}

template <class Format>
static void BlitAreaMaskPlayfieldTrans2BPP(uint16_t* scratch, uint16_t* playfield, int sourceX, int sourceY,
    int width, int height, int destinationX, int destinationY, int scratchPitch)
{
    ForEachRow(scratch, scratchPitch, playfield, PLAYFIELD_PITCH,
        {sourceX, sourceY, width, height, destinationX, destinationY}, PLAYFIELD_BOUNDS,
        [](uint16_t* from, const uint16_t* onto, int count)
        { BlendRow<ScratchOver50<Format>>(onto, from, count); });
}

template <class Format> void FillScratchBlitters(BlitterTable& table)
{
    table.BlitAreaMaskClear25Trans2BPP = BlendScratch<ScratchOver25<Format>>;
    table.BlitAreaMaskClear50Trans2BPP = BlendScratch<ScratchOver50<Format>>;
    table.BlitAreaMaskClear75Trans2BPP = BlendScratch<ScratchOver75<Format>>;
    // Here the scratch is only a stencil: the new pixel is looked up by the surface's colour.
    table.BlitAreaMaskClearLight2BPP = BlendScratch<ScratchFromTable<&ColourTables::brighten>>;
    table.BlitAreaMaskClearDark2BPP = BlendScratch<ScratchFromTable<&ColourTables::darken>>;
    table.BlitAreaMaskClearDynamic2BPP = BlendScratch<ScratchAddsLight<Format>>;
    table.BlitAreaMaskClear2BPP = BlitAreaMaskClear2BPP;
    table.BlitAreaMaskPlayfield2BPP = BlitAreaMaskPlayfield2BPP;
    table.BlitAreaMaskPlayfieldTrans2BPP = BlitAreaMaskPlayfieldTrans2BPP<Format>;
}

// Other files see only the declaration of the template, so both formats are instantiated here.
template void FillScratchBlitters<Pixel565>(BlitterTable&);
template void FillScratchBlitters<Pixel555>(BlitterTable&);
