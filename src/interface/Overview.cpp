/*
 * Shrinks the whole map to a tenth of its size, to serve as the ground of the overview map. The
 * map is drawn piece by piece on the back buffer, without creatures, soldiers and items, and each
 * block of ten by ten pixels becomes one pixel of the picture.
 */
#include "interface/Overview.h"

#include "display/DirectDraw.h"
#include "interface/MapView.h"
#include "mission/weapons/WorldItems.h"

#include <algorithm>

constexpr int SCALE = 10;

static bool BelongsToMap(int slot)
{
    switch (g_lpSprite->Slot(slot).spriteClass)
    {
    case EVENT_CLASS_SOLDIER:
    case EVENT_CLASS_CREATURE:
    case EVENT_CLASS_CREATURE_UNCREDITED:
    case EVENT_CLASS_CREATURE_SECTION:
        return false;
    default:
        return slot < FIRST_LOCAL_SLOT &&
               std::ranges::none_of(
                   g_lpWorldItems->m_Items, [slot](const ItemRecord& item) { return item.hSprite == slot; });
    }
}

void COverview::BuildOverview()
{
    constexpr int PIECE_WIDTH = 640;
    // The last two pieces overlap: 1760 + 480 = 2240, ten times DEPTH. Tops are multiples of
    // SCALE, so blocks line up with the picture's pixels.
    constexpr std::array ROWS_OF_PIECES{0, 480, 960, 1440, 1760}; // the last one reaches the lower edge
    std::vector<HitRecord> hits;
    for (const int top : ROWS_OF_PIECES)
        for (int left = 0; left < PLAYFIELD_WIDTH; left += PIECE_WIDTH)
        {
            DrawMapView({.camera = {left, top}, .origin = {}}, hits, BelongsToMap);
            // Locked only after the piece is drawn, and released at the end of each round before
            // the next one is drawn.
            const SurfaceLock piece;
            // The lowest row of the overview stays black.
            for (int y = 0; y < piece.height && (top + y) / SCALE < DEPTH - 1; y += SCALE)
                for (int x = 0; x < piece.width; x += SCALE)
                    *Picture().At((left + x) / SCALE, (top + y) / SCALE) = AverageBlockColour(x, y, piece);
        }
}

uint16_t AverageBlockColour(int x, int y, const PixelView& surface)
{
    constexpr int SIDE = 9;
    // 81 pixels are summed but divided by 100, which darkens: full red gives 81 * 31 / 100 = 25.
    constexpr int DIVISOR = 100;
    int red = 0, green = 0, blue = 0;
    for (int row = y; row < y + SIDE; row++)
        for (int column = x; column < x + SIDE; column++)
        {
            const uint16_t pixel = *surface.At(column, row);
            red += pixel >> 11;
            green += pixel >> 5 & 63;
            blue += pixel & 31;
        }
    return static_cast<uint16_t>(red / DIVISOR << 11 | green / DIVISOR << 5 | blue / DIVISOR);
}
