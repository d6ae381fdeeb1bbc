#pragma once

// The fourteen options that are kept between two runs of the game. They lie where they are used: see
// GameFlags.h, SoundEffects.h and DirectInput.h.
void LoadOptions(); // once, when the program starts; what was never stored keeps its value
void SaveOptions();
