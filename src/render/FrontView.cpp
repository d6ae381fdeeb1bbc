/*
 * Draws one model on the screen with a camera of its own. The shared camera is put back
 * afterwards, or the next drawing would still use this one.
 */
#include "render/FrontView.h"

void DrawModelFromFront(int instance, float heading, const AnimationDescriptor& animation, int frame,
    const ScreenPoint& place, const FrontView& view)
{
    CDirect3D& direct3D = *g_lpDirect3D;
    const Matrix3 cameraBefore = direct3D.camera;
    direct3D.SetCameraAngles(view.degreesAbove, 0, 0);
    direct3D.SetRenderTarget(TARGET_SCREEN);
    direct3D.ResetFrameBuffers();
    direct3D.TransformInstance(instance, heading, animation, frame, view.shadow);
    direct3D.SortFaces(instance, place.x, place.y);
    direct3D.DrawFaces(instance);
    direct3D.camera = cameraBefore;
}
