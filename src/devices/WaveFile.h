#pragma once

#include "devices/Mixer.h"

#include <cstdint>
#include <optional>
#include <span>

// The "data" chunk of a RIFF wave file. None when the file is no wave file or has no data.
std::optional<SoundData> ReadWave(std::span<const uint8_t> file); // in its own format: PCM, 8 or 16 bits
std::optional<SoundData> ReadWaveAsEffect(std::span<const uint8_t> file); // as 22050 Hz, 16 bits, mono
