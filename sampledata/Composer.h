#pragma once

#include <string_view>
#include <vector>

// Writes and plays the sample music.

std::vector<float> ComposeTrack(int track);                 // interleaved stereo
std::vector<float> ComposeInterlude(std::string_view name); // mono, runs on into itself
