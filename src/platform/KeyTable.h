#pragma once

#include "platform/Keys.h"

namespace Platform
{

struct KeyNumbers
{
    uint8_t scanCode = SCAN_NONE;
    uint8_t key = 0;
};

// A key by its place on the keyboard, numbered as USB keyboards do, and by the character that the player's
// layout gives it: a letter moves with the layout, everything else stays in its place. Without Num Lock the
// keypad's digits edit and move; their scan codes stay.
KeyNumbers TranslateKey(int place, int character, bool numLock);
// The place of the key with that scan code; 0 for none.
int FindKeyPlace(uint8_t scanCode);

} // namespace Platform
