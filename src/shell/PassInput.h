#pragma once

// Takes the player's input in for the pass that begins, and answers the keys that work on every screen.
void TakeInput();
