#pragma once

#include "render/Direct3D.h"

// Models outside the missions, whatever the missions' camera does.
struct FrontView
{
    float degreesAbove = 0;
    bool shadow = true;
};

// On the back buffer, with the point between its feet there.
void DrawModelFromFront(int instance, float heading, const AnimationDescriptor& animation, int frame,
    const ScreenPoint& place, const FrontView& view);
