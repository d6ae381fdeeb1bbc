/*
 * Sums the playing voices into stereo blocks of up to 128 frames, with gains moving in ramps. Play
 * wraps sample data or a SoundQueue in a Voice and hands back its number; Render then lets each
 * voice add itself to a Sum and writes the limited result as 16-bit samples. Calls from the game
 * mostly change flags, levels and parameters, which the next block picks up. They do so under an
 * AudioGuard, while Render and SoundQueue::Read take none and count on the audio lock being held
 * already.
 */
#include "devices/Mixer.h"

#include "platform/Audio.h"

#include <algorithm>
#include <cmath>

// May be null: MixerVolumes.cpp tests it before each use.
CMixer* g_pMixer = nullptr;

namespace
{

// Gains change in a ramp over one block, short enough to feel immediate and long enough not to click.
constexpr size_t BLOCK = 128;

// One whole frame in the fixed point of Voice::position; ONE_FRAME - 1 masks the fraction.
constexpr uint64_t ONE_FRAME = 1ull << 32;

struct StereoGain
{
    float left = 0;
    float right = 0;
};

// One block of the sum of all voices.
struct Sum
{
    // Zeroed for each block, since AddSamples only adds to what is there.
    alignas(16) float left[BLOCK] = {};
    alignas(16) float right[BLOCK] = {};
};

// Turns hundredths of a decibel into a factor: 0 gives 1, -600 about 0.5, -2000 gives 0.1.
// Positive volumes count as 0, and -10000 is cut to true silence where the formula would still
// leave 0.00001.
float GainFromVolume(int32_t volume)
{
    return volume <= -10000 ? 0.0f : std::pow(10.0f, static_cast<float>(std::min(volume, 0)) / 2000.0f);
}

// Pan only ever takes away: -600 keeps the left at the full gain and halves the right, 0 leaves
// both equal.
StereoGain GainFromParams(const SoundParams& params)
{
    const float gain = GainFromVolume(params.volume);
    const float farSide = gain * GainFromVolume(-std::abs(params.pan));
    return params.pan < 0 ? StereoGain{gain, farSide} : StereoGain{farSide, gain};
}

// With one channel both indices fall on the same sample, with two the right one is its neighbour.
// The gain is worked out from i instead of being accumulated, so rounding does not build up along
// the ramp.
template <size_t CHANNELS>
void AddSamples(
    const int16_t* samples, size_t count, StereoGain gain, StereoGain step, float* left, float* right)
{
    for (size_t i = 0; i < count; i++)
    {
        const float at = static_cast<float>(static_cast<int32_t>(i));
        left[i] += samples[i * CHANNELS] * (gain.left + step.left * at);
        right[i] += samples[i * CHANNELS + CHANNELS - 1] * (gain.right + step.right * at);
    }
}

// Many loud voices at once bend towards the limit instead of breaking at it.
int16_t Limit(float value)
{
    // Sizes up to the knee pass unchanged. What lies above is squeezed into the remaining 8767: a
    // size of 32767 makes over 1 and comes out as 28383, and far larger sums only approach 32767,
    // so the cast stays in range.
    constexpr float KNEE = 24000.0f;
    constexpr float ROOM = 32767.0f - KNEE;
    const float size = std::abs(value);
    if (size <= KNEE)
        return static_cast<int16_t>(std::lrintf(value));
    const float over = (size - KNEE) / ROOM;
    return static_cast<int16_t>(std::copysign(KNEE + ROOM * over / (1.0f + over), value));
}

} // namespace

void SoundParams::Set(uint8_t flags, const SoundParams& wanted)
{
    if (flags & SOUND_FREQUENCY)
        frequency = wanted.frequency;
    if (flags & SOUND_PAN)
        pan = wanted.pan;
    if (flags & SOUND_VOLUME)
        volume = wanted.volume;
}

// The guard is held only inside FramesWaiting and Push, so the slow decoding never keeps the audio
// callback waiting. A piece that is not filled marks the end of the file; the queue is not
// finished by that, Finish must still be called.
bool SoundQueue::DecodeAhead(Platform::MediaFile& file, size_t frames)
{
    while (FramesWaiting() < frames)
    {
        std::array<int16_t, 4096> piece;
        const size_t count = file.ReadAudio(piece) * 2;
        Push({piece.data(), count});
        if (count < piece.size())
            return false;
    }
    return true;
}

void SoundQueue::Push(std::span<const int16_t> interleaved)
{
    const Platform::AudioGuard guard;
    // Samples already heard are dropped here, because Read only advances m_nRead. The index has to
    // return to 0 along with the erase, or it would skip new samples.
    m_Samples.erase(m_Samples.begin(), m_Samples.begin() + static_cast<ptrdiff_t>(m_nRead));
    m_nRead = 0;
    m_Samples.insert(m_Samples.end(), interleaved.begin(), interleaved.end());
}

void SoundQueue::Finish()
{
    const Platform::AudioGuard guard;
    m_bFinished = true;
}

size_t SoundQueue::FramesWaiting() const
{
    const Platform::AudioGuard guard;
    return (m_Samples.size() - m_nRead) / 2;
}

size_t SoundQueue::Read(std::span<int16_t> interleaved)
{
    const size_t count = std::min(interleaved.size(), m_Samples.size() - m_nRead);
    std::copy_n(m_Samples.begin() + static_cast<ptrdiff_t>(m_nRead), count, interleaved.begin());
    m_nRead += count;
    // Before Finish a shortage is padded and reported as a full read, so the voice lives through
    // the gap. Afterwards the short count is what tells AddBlock that the voice has ended.
    if (m_bFinished)
        return count / 2;
    std::fill(interleaved.begin() + static_cast<ptrdiff_t>(count), interleaved.end(), int16_t{0});
    return interleaved.size() / 2;
}

// Plays from either data or queue. A stopping voice can no longer be found by its number but is
// still rendered for one block, to ramp down.
struct CMixer::Voice
{
    VoiceId id = 0;
    MixerGroup group = MixerGroup::Effects;
    std::shared_ptr<const SoundData> data;
    std::shared_ptr<SoundQueue> queue; // in place of data
    SoundParams params;
    bool loop = false;

    uint64_t position = 0; // in frames of the data, 32 bits of them behind the point
    StereoGain gain;       // reached at the end of the last block
    float fade = 1.0f;
    float fadePerFrame = 0;
    bool stopping = false; // silent at the end of the next block
    bool ended = false;

    bool Playing() const { return !stopping && !ended; }

    // Copies or resamples up to count frames and says how many there were before the end of the data.
    size_t ReadData(int16_t* samples, size_t count);
    void AddBlock(Sum& sum, size_t count, float groupGain);
};

size_t CMixer::Voice::ReadData(int16_t* samples, size_t count)
{
    const uint64_t length = static_cast<uint64_t>(data->Frames()) << 32;
    // Source frames per output frame, in the same fixed point as position: 11025 Hz against an
    // output of 22050 gives 0.5, so each source frame spans two output frames.
    const uint64_t step = (static_cast<uint64_t>(params.frequency) << 32) / Platform::AUDIO_RATE;
    const size_t channels = data->channels;
    for (size_t i = 0; i < count; i++)
    {
        const size_t frame = static_cast<size_t>(position >> 32);
        // The last frame blends into the first one when looping and into itself otherwise, so
        // nothing is read past the end.
        const size_t following = frame + 1 < data->Frames() ? frame + 1 : loop ? 0 : frame;
        // Keeps 15 bits of the fraction: the largest difference, 65535 times 32767, is 2147385345
        // and still fits an int32_t.
        const int32_t fraction = static_cast<int32_t>((position & (ONE_FRAME - 1)) >> 17);
        for (size_t channel = 0; channel < channels; channel++)
        {
            const int32_t from = data->samples[frame * channels + channel];
            const int32_t to = data->samples[following * channels + channel];
            samples[i * channels + channel] = static_cast<int16_t>(from + (((to - from) * fraction) >> 15));
        }
        position += step;
        if (position >= length)
        {
            if (!loop)
                return i + 1;
            // The remainder is kept instead of starting at 0, so the loop stays in step, even if
            // one step is longer than the data.
            position %= length;
        }
    }
    return count;
}

void CMixer::Voice::AddBlock(Sum& sum, size_t count, float groupGain)
{
    // The fade is taken for the end of the block, which is where the ramp arrives.
    fade = std::max(0.0f, fade - fadePerFrame * static_cast<float>(count));
    StereoGain target = GainFromParams(params);
    const float all = stopping ? 0.0f : fade * groupGain;
    target.left *= all;
    target.right *= all;
    const StereoGain step = {(target.left - gain.left) / static_cast<float>(count),
        (target.right - gain.right) / static_cast<float>(count)};

    int16_t samples[BLOCK * 2];
    size_t done = 0;
    // A loop shorter than the block goes round several times here; the pass that reaches the end
    // of unlooped data sets ended.
    while (done < count && !ended)
    {
        const int16_t* from = samples;
        size_t part = count - done;
        size_t channels = 2;
        if (queue)
        {
            const size_t read = std::min(queue->Read({samples, part * 2}), part);
            ended = read < part;
            part = read;
        }
        else if (channels = data->channels;
                 params.frequency == Platform::AUDIO_RATE && (position & (ONE_FRAME - 1)) == 0)
        {
            // At the output rate and on a whole frame the samples are mixed straight from the
            // data, without a copy or interpolation.
            const size_t frame = static_cast<size_t>(position >> 32);
            from = &data->samples[frame * channels];
            part = std::min(part, data->Frames() - frame);
            position += part * ONE_FRAME;
            if (frame + part == data->Frames())
            {
                position = 0;
                ended = !loop;
            }
        }
        else
        {
            const size_t read = ReadData(samples, part);
            // ReadData leaves position at or past the end only when the voice does not loop.
            ended = !loop && position >= static_cast<uint64_t>(data->Frames()) << 32;
            part = read;
        }

        // Each part picks the ramp up where the last one left it: after a loop wraps at frame 100,
        // the next part starts at gain + step * 100.
        const float at = static_cast<float>(done);
        const StereoGain start = {gain.left + step.left * at, gain.right + step.right * at};
        (channels == 1 ? AddSamples<1> : AddSamples<2>)(from, part, start, step, sum.left + done,
            sum.right + done);
        done += part;
    }
    gain = target;
    // By now a stopping voice has ramped down to zero, so ending it does not click.
    ended = ended || stopping || fade == 0.0f;
}

// Defined here, as is the destructor, because destroying the unique_ptrs in m_Voices needs the
// complete Voice, which the header only declares.
CMixer::CMixer() = default;

CMixer::~CMixer()
{
    // The callback holds this, so the device has to close before the members are destroyed.
    if (m_bDeviceOpen)
        Platform::CloseAudio();
}

void CMixer::OpenDevice()
{
    if (m_bDeviceOpen)
        return;
    m_bDeviceOpen = true;
    Platform::OpenAudio([this](int16_t* frames, size_t count) { Render(frames, count); });
}

// A request of 300 frames is rendered as 128, 128 and 44, because Sum has room for one block only.
// Ramps in the last piece are shorter accordingly.
void CMixer::Render(int16_t* frames, size_t count)
{
    while (count > 0)
    {
        const size_t part = std::min(count, BLOCK);
        RenderBlock(frames, part);
        frames += part * 2;
        count -= part;
    }
}

void CMixer::RenderBlock(int16_t* frames, size_t count)
{
    Sum sum;
    for (const auto& voice : m_Voices)
        if (!voice->ended)
            voice->AddBlock(sum, count, m_GroupGains[static_cast<size_t>(voice->group)]);

    // Silence acts on the sum alone, so the voices above keep advancing. The master factor ramps
    // as well, and m_fMaster carries it into the next block.
    const float target = m_bSilent ? 0.0f : 1.0f;
    const float step = (target - m_fMaster) / static_cast<float>(count);
    for (size_t i = 0; i < count; i++)
    {
        const float master = m_fMaster + step * static_cast<float>(i);
        frames[i * 2] = Limit(sum.left[i] * master);
        frames[i * 2 + 1] = Limit(sum.right[i] * master);
    }
    m_fMaster = target;
}

// Stopping and ended voices are passed over, so a number goes dead as soon as Stop is called. The
// pointer is good only while the caller holds its guard.
CMixer::Voice* CMixer::Find(VoiceId id) const
{
    const auto found = std::find_if(m_Voices.begin(), m_Voices.end(),
        [id](const auto& voice) { return voice->id == id && voice->Playing(); });
    return found == m_Voices.end() ? nullptr : found->get();
}

VoiceId CMixer::Add(std::unique_ptr<Voice> voice)
{
    const Platform::AudioGuard guard;
    // Here and not where they end, so that the audio callback never frees memory.
    std::erase_if(m_Voices, [](const auto& old) { return old->ended; });
    voice->id = m_nNextVoice++;
    // An effect begins at its full volume: its own attack is part of it. Music and films may begin in the
    // middle of a tone and are led in.
    if (voice->data)
    {
        const float group = m_GroupGains[static_cast<size_t>(voice->group)];
        // This is the gain that AddBlock aims for, so the first block has no ramp. A queue voice
        // keeps its gain of 0 and rises over that block.
        voice->gain = GainFromParams(voice->params);
        voice->gain.left *= group;
        voice->gain.right *= group;
    }
    m_Voices.push_back(std::move(voice));
    return m_Voices.back()->id;
}

VoiceId CMixer::Play(std::shared_ptr<const SoundData> data, const SoundParams& params, bool loop)
{
    // Empty data must not become a voice: a loop over it would never fill a block, or would divide
    // by a length of 0.
    if (!data || data->Frames() == 0)
        return 0;
    auto voice = std::make_unique<Voice>();
    voice->data = std::move(data);
    voice->params = params;
    voice->loop = loop;
    return Add(std::move(voice));
}

VoiceId CMixer::Play(std::shared_ptr<SoundQueue> queue, MixerGroup group)
{
    auto voice = std::make_unique<Voice>();
    voice->queue = std::move(queue);
    voice->group = group;
    return Add(std::move(voice));
}

void CMixer::SetParams(VoiceId id, uint8_t flags, const SoundParams& params)
{
    const Platform::AudioGuard guard;
    if (Voice* voice = Find(id))
        voice->params.Set(flags, params);
}

// Sets the slope only; AddBlock does the fading. 100 ms at 22050 Hz is 1/2205 per frame, which
// full blocks of 128 bring to zero in the 18th.
void CMixer::FadeOut(VoiceId id, uint32_t milliseconds)
{
    const Platform::AudioGuard guard;
    if (Voice* voice = Find(id))
        voice->fadePerFrame =
            1000.0f / (static_cast<float>(std::max(milliseconds, 1u)) * Platform::AUDIO_RATE);
}

void CMixer::Stop(VoiceId id)
{
    const Platform::AudioGuard guard;
    if (Voice* voice = Find(id))
        voice->stopping = true;
}

bool CMixer::IsPlaying(VoiceId id) const
{
    const Platform::AudioGuard guard;
    return Find(id) != nullptr;
}

void CMixer::SetLevel(MixerGroup group, uint8_t level)
{
    const Platform::AudioGuard guard;
    // Levels are linear, unlike the decibel scale of SoundParams: 128 gives about 0.5.
    m_GroupGains[static_cast<size_t>(group)] = level / 255.0f;
}

void CMixer::SetSilent(bool silent)
{
    const Platform::AudioGuard guard;
    m_bSilent = silent;
}
