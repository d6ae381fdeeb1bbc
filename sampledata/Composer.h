#pragma once

#include <string_view>
#include <vector>

// Writes and plays the sample music.

// By the name of the file.
std::vector<float> ComposeTrack(std::string_view name);     // interleaved stereo
std::vector<float> ComposeInterlude(std::string_view name); // mono, runs on into itself
