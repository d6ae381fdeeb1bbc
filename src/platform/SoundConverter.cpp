/*
 * Turns decoded audio frames into 16-bit stereo at the common rate. Convert sets up a new
 * resampler whenever format, rate or channel count changes, and Run does the work for both Convert
 * and Finish. Finish belongs after the last frame, to fetch what the resampler still holds.
 */
#include "platform/SoundConverter.h"

#include "platform/Audio.h"

#include <algorithm>

namespace Platform
{

// What claims to begin later than that is damaged.
constexpr uint32_t LONGEST_SILENCE = 60000;

void SoundConverter::Prepare(const AVFrame& frame, uint32_t silence)
{
    // A negative format means that no frame has come yet; only then is silence put in front.
    const bool isFirst = m_nFormat < 0;
    m_nFormat = frame.format;
    m_nRate = frame.sample_rate;
    m_nChannels = frame.ch_layout.nb_channels;
    m_Resampler.reset();
    // The new values are already noted, so further frames of a refused rate give no sound without
    // coming back here.
    if (!IsSoundRate(m_nRate))
        return;

    AVChannelLayout from = {}, to = {};
    av_channel_layout_default(&from, m_nChannels);
    av_channel_layout_default(&to, 2);
    SwrContext* resampler = nullptr;
    swr_alloc_set_opts2(&resampler, &to, AV_SAMPLE_FMT_S16, AUDIO_RATE, &from,
        static_cast<AVSampleFormat>(m_nFormat), m_nRate, 0, nullptr);
    m_Resampler.reset(resampler);
    // One channel is heard as loud from both sides, not shared between them.
    const double both[] = {1, 1};
    // The matrix has to be set before swr_init.
    if (resampler && m_nChannels == 1)
        swr_set_matrix(resampler, both, 1);
    // Silence is in milliseconds and becomes samples at the source's rate: 500 at 22050 Hz make
    // 11025.
    if (!resampler || swr_init(resampler) < 0)
        m_Resampler.reset();
    else if (isFirst && silence > 0 && silence <= LONGEST_SILENCE)
        swr_inject_silence(resampler, static_cast<int>(int64_t{silence} * m_nRate / 1000));
}

std::vector<int16_t> SoundConverter::Convert(const AVFrame& frame, uint32_t silence)
{
    if (frame.format != m_nFormat || frame.sample_rate != m_nRate ||
        frame.ch_layout.nb_channels != m_nChannels)
        Prepare(frame, silence);
    return Run(const_cast<const uint8_t**>(frame.extended_data), frame.nb_samples);
}

std::vector<int16_t> SoundConverter::Finish()
{
    return Run(nullptr, 0);
}

std::vector<int16_t> SoundConverter::Run(const uint8_t** samples, int count)
{
    // An upper estimate that includes samples held back earlier; the vector is cut to what was
    // really made, two values a frame.
    const int room = m_Resampler ? swr_get_out_samples(m_Resampler.get(), count) : 0;
    if (room <= 0)
        return {};
    std::vector<int16_t> sound(static_cast<size_t>(room) * 2);
    uint8_t* target = reinterpret_cast<uint8_t*>(sound.data());
    const int made = swr_convert(m_Resampler.get(), &target, room, samples, count);
    sound.resize(static_cast<size_t>(std::max(0, made)) * 2);
    return sound;
}

} // namespace Platform
