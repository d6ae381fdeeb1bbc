#pragma once

#include "platform/FFmpeg.h"

#include <cstdint>
#include <vector>

namespace Platform
{

// Every other rate comes from a damaged file and would cost minutes and gigabytes to convert.
constexpr bool IsSoundRate(int rate)
{
    return rate >= 1000 && rate <= 384000;
}

// Makes 16-bit stereo at 22050 Hz of decoded sound in any format, which may change on the way.
class SoundConverter
{
public:
    // The first frame is heard after the given milliseconds of silence. Empty for a frame that makes no
    // sense.
    std::vector<int16_t> Convert(const AVFrame& frame, uint32_t silence);
    std::vector<int16_t> Finish(); // what was held back; empty the second time

private:
    void Prepare(const AVFrame& frame, uint32_t silence);
    std::vector<int16_t> Run(const uint8_t** samples, int count);

    ResamplerPtr m_Resampler;
    int m_nFormat = -1; // what the resampler was made for
    int m_nRate = 0;
    int m_nChannels = 0;
};

} // namespace Platform
