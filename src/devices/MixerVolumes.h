#pragma once

#include <cstdint>

// The player's two volumes. Levels run from 0 to 255 and come back as they were set; what is kept between
// two runs of the game is the nearest step of 0 to 22 ("CDVolume", "SFXVolume") and the mutes ("CDMute",
// "SFXMute").

void LoadGameVolumes(); // once, when the program starts

uint8_t GetCDVolume();
uint8_t GetWaveVolume();
bool GetCDMute();
bool GetSFXMute();
void SetCDVolume(uint8_t level);
void SetSFXVolume(uint8_t level);
void SetCDMute(bool mute);
void SetSFXMute(bool mute);

// While another window has the keyboard the game is silent: the first is called when that begins, the second
// when it ends.
void RestoreMixerLevels();
void ApplyGameVolumes();

int32_t StepFromLevel(int32_t level);
int32_t LevelFromStep(int32_t step);
