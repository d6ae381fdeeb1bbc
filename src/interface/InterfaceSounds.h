#pragma once

#include "devices/SoundEffectTable.h"

// How the interface answers the player.
void PlayClick();
void PlayRefusal();
void SpeakWord(SoundEffectId word); // if the player wants to hear the interface
