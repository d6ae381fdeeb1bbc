#pragma once

#include "Canvas.h"

// The lines around boxes and panels, by the interface's look: its three skins, then the menus.
struct BoxLook
{
    const char* folder = nullptr;
    Colour line;
    Colour glint;
    float growth = 0; // how far the brood has overgrown the frame, 0 to 1
};
constexpr BoxLook BOX_LOOKS[] = {
    {"normal", {104, 140, 160}, {232, 246, 236}, 0},
    {"trans", {104, 172, 128}, {190, 230, 170}, 0.5f},
    {"brood", {96, 186, 78}, {204, 250, 140}, 1},
    {"frontend", {78, 150, 88}, {120, 235, 90}, 0},
};
