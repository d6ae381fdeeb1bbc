#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

// Music is packed in blocks of so many frames. Silence fills up the last one, so music that runs on into
// itself has to fill them all.
constexpr size_t PACKED_FRAMES = 1017;

// A wave file of interleaved stereo at 22050 Hz with 4 bits a sample (IMA ADPCM): a quarter of the size, for
// music, which is decoded while it plays.
std::vector<uint8_t> ToPackedWaveFile(std::span<const float> samples);
