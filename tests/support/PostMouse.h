#pragma once

#include "map/Geometry.h"
#include "platform/Window.h"

// What the player's hand does at this moment. HeadlessPlatform::PostClick does a whole click.
inline void PostMouse(Platform::EventKind kind, const ScreenPoint& at, uint8_t button = 0)
{
    Platform::PostEvent({.kind = kind, .button = button, .x = at.x, .y = at.y});
}
