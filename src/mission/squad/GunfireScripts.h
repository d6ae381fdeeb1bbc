#pragma once

#include "render/SpriteSlot.h"

constexpr int LONGEST_BURST = 20;

// How a burst looks, sounds and hits: the script plays the frames of any animation of firing. The class is
// that of the weapon in hand, a burst has 1 to LONGEST_BURST shots. Empty for weapons whose animations have
// scripts of their own. The scripts stay for good.
FrameScript GetGunfireScript(int heldWeaponClass, int shots);
