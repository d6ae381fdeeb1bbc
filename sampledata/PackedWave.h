#pragma once

#include <cstdint>
#include <span>
#include <vector>

// A wave file of interleaved stereo at 22050 Hz with 4 bits a sample (IMA ADPCM): a quarter of the size, for
// music, which is decoded while it plays.
std::vector<uint8_t> ToPackedWaveFile(std::span<const float> samples);
