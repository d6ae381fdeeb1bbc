#pragma once

#include <cstdint>

// While a screen or a mission loads, a bar grows over the picture that is shown. The loader names the
// percentage it has reached; the event pump moves the bar towards it, one percent a step.

// Started again while it runs, it keeps its place and only loads its picture anew.
void StartLoadingBar(uint32_t stepMilliseconds);
// 100 means that the work is done: the bar fills at once, so that nobody waits for it.
void SetLoadingBarTarget(int percent);
int GetLoadingBarProgress();
// Clears both surfaces.
void StopLoadingBar();
