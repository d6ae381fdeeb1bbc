#pragma once

#include "render/SpriteSlot.h"

// How a burst looks, sounds and hits: the script plays the frames of any animation of firing. The class is
// that of the weapon in hand, a burst has 1 to 20 shots. Empty for weapons whose animations have scripts of
// their own. The scripts stay for good.
FrameScript GetGunfireScript(int heldWeaponClass, int shots);
