#pragma once

#include "FrameLists.h"
#include "Motions.h"

#include <span>

// A soldier's animation: the motion behind its name and what its frame list does besides.
struct SoldierAnimation
{
    const char* name = nullptr;
    bool alwaysUnarmed = false; // one file for all weapons
    bool r = false;             // a letter that the file's name begins with
    Motion (*motion)(Hold) = nullptr;
    Cue cue{};
    FrameOrder order = FORWARDS;
};

// By number, as the squad asks for them.
std::span<const SoldierAnimation> SoldierAnimations();
constexpr int TURN_FRAMES = 6; // of a lying soldier's turn by 11.25 degrees
