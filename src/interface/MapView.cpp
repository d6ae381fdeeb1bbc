#include "interface/MapView.h"

#include "display/Bitmap.h"
#include "display/ClipRect.h"

void DrawMapView(const SpriteView& view, std::vector<HitRecord>& hits, const SpriteFilter& isShown)
{
    CBitmap(g_lpPlayfield->Picture()).BlitScreenToBackBuffer(view.camera.x, view.camera.y);
    g_lpSprite->PrepareView(view, isShown);
    g_lpSprite->DrawAll(view, hits);
}

void DrawMapPart(const SpriteView& view, int width, int height, std::vector<HitRecord>& hits)
{
    const auto [x, y] = view.origin;
    const ClipRect before = GetClipRect();
    SetClipRect(x, y, x + width - 1, y + height - 1);
    CBitmap(g_lpPlayfield->Picture()).BlitToBackBuffer(view.camera.x, view.camera.y, x, y, width, height);
    g_lpSprite->PrepareView(view);
    g_lpSprite->DrawAll(view, hits);
    SetClipRect(before.left, before.top, before.right, before.bottom);
}
