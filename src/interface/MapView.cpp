/*
 * Paints the map picture first and the sprites over it, for the whole screen or for one rectangle,
 * and passes the caller's hit list to the sprite drawing.
 */
#include "interface/MapView.h"

#include "display/Bitmap.h"
#include "display/ClipRect.h"
#include "interface/OwnSoldiers.h"

// What the mouse can't find either.
static bool IsVisible(int slot)
{
    // Other sprites skip the lookup and count as visible through the -1.
    const int soldier = g_lpSprite->Slot(slot).spriteClass == EVENT_CLASS_SOLDIER
                            ? g_lpPlayerCharacter->FindBySprite(slot)
                            : -1;
    return soldier == -1 || !IsInvisible(Soldier(soldier));
}

void DrawMapView(const SpriteView& view, std::vector<HitRecord>& hits, const SpriteFilter& isShown)
{
    CBitmap(g_lpPlayfield->Picture()).BlitScreenToBackBuffer(view.camera.x, view.camera.y);
    g_lpSprite->PrepareView(view, isShown ? isShown : IsVisible);
    g_lpSprite->DrawAll(view, hits);
}

void DrawMapPart(const SpriteView& view, int width, int height, std::vector<HitRecord>& hits)
{
    const auto [x, y] = view.origin;
    const ClipRect before = GetClipRect();
    // The far edges are inclusive: x 100 with width 50 ends at 149.
    SetClipRect(x, y, x + width - 1, y + height - 1);
    CBitmap(g_lpPlayfield->Picture()).BlitToBackBuffer(view.camera.x, view.camera.y, x, y, width, height);
    g_lpSprite->PrepareView(view, IsVisible);
    g_lpSprite->DrawAll(view, hits);
    SetClipRect(before.left, before.top, before.right, before.bottom);
}
