#include "interface/MapView.h"

#include "display/Bitmap.h"

void DrawMapView(const SpriteView& view, std::vector<HitRecord>& hits, const SpriteFilter& isShown)
{
    CBitmap(g_lpPlayfield->Picture()).BlitScreenToBackBuffer(view.camera.x, view.camera.y);
    g_lpSprite->PrepareView(view, isShown);
    g_lpSprite->DrawAll(view, hits);
}
