#pragma once

#include <cstdint>
#include <string_view>

// While a screen or a mission loads, a bar grows over the picture that is shown. The loader names the
// percentage it has reached; the event pump moves the bar towards it, one percent a step.

// Fills the screen with a picture for the bar to grow over.
void ShowLoadingPicture(std::string_view path);
// Started again while it runs, it keeps its place and only loads its picture anew.
void StartLoadingBar(uint32_t stepMilliseconds);
void SetLoadingBarTarget(int percent);
int GetLoadingBarProgress();
// Call it when the work is done: the bar fills at once, because nobody should wait for finished work.
void FinishLoadingBar();
// Takes the bar away and clears both surfaces.
void StopLoadingBar();
