#pragma once

#include <array>

// Sines for the 4096 steps of a full turn, and 1024 more, so that step + 1024 gives the cosine.
constexpr int SINE_STEPS = 4096;
constexpr int COSINE_OFFSET = SINE_STEPS / 4;
extern const std::array<float, SINE_STEPS + COSINE_OFFSET> g_SineTable;

// Any angle in degrees; negative ones and whole turns wrap.
int SineStep(float degrees);
