#pragma once

#include "platform/Media.h"

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

// Everything the game lets be heard meets here and leaves as 16-bit stereo at 22050 Hz.

// Which fields of SoundParams a call sets, and whether the sound repeats.
enum SoundFlags : uint8_t
{
    SOUND_FREQUENCY = 1,
    SOUND_PAN = 2,
    SOUND_VOLUME = 4,
    SOUND_LOOP = 16,
};

struct SoundParams
{
    uint32_t frequency = 22050; // samples a second
    int32_t pan = 0;    // -10000 left to 10000 right: the other side loses |pan| hundredths of a decibel
    int32_t volume = 0; // 0 full to -10000 silent, in hundredths of a decibel

    void Set(uint8_t flags, const SoundParams& wanted);
};

struct SoundData
{
    std::vector<int16_t> samples; // interleaved
    uint32_t channels = 1;        // 1 or 2
    uint32_t rate = 22050;

    size_t Frames() const { return samples.size() / channels; }
};

// Sound handed over piece by piece, as that of films and music is: the mixer reads it beside the game, where
// nothing may be decoded. A gap is silence; after Finish the voice ends with the last frame.
class SoundQueue
{
public:
    // Decodes until so many frames wait. False when the file is at its end.
    bool DecodeAhead(Platform::MediaFile& file, size_t frames);
    void Finish();
    size_t FramesWaiting() const; // decoded and not yet heard

    // Interleaved stereo at 22050 Hz; fewer frames than asked for end the voice. The mixer calls it under the
    // audio lock.
    size_t Read(std::span<int16_t> interleaved);

private:
    void Push(std::span<const int16_t> interleaved);

    std::vector<int16_t> m_Samples;
    size_t m_nRead = 0;
    bool m_bFinished = false;
};

enum class MixerGroup
{
    Effects, // films too
    Music,
};

// A voice's number is never used twice; 0 is none. Operations on a voice that has ended do nothing.
using VoiceId = uint32_t;

class CMixer
{
public:
    CMixer();
    ~CMixer();
    CMixer(const CMixer&) = delete;
    CMixer& operator=(const CMixer&) = delete;

    // From here on the audio device renders; without it the owner does.
    void OpenDevice();
    void Render(int16_t* frames, size_t count);

    VoiceId Play(std::shared_ptr<const SoundData> data, const SoundParams& params, bool loop);
    VoiceId Play(std::shared_ptr<SoundQueue> queue, MixerGroup group);
    void SetParams(VoiceId voice, uint8_t flags, const SoundParams& params);
    // The voice counts as playing until the fade is over.
    void FadeOut(VoiceId voice, uint32_t milliseconds);
    void Stop(VoiceId voice);
    bool IsPlaying(VoiceId voice) const;

    void SetLevel(MixerGroup group, uint8_t level); // 255 is full
    // Voices go on unheard, so that whatever waits for their end goes on too.
    void SetSilent(bool silent);

private:
    struct Voice;

    Voice* Find(VoiceId id) const;
    VoiceId Add(std::unique_ptr<Voice> voice);
    void RenderBlock(int16_t* frames, size_t count);

    std::vector<std::unique_ptr<Voice>> m_Voices;
    std::array<float, 2> m_GroupGains = {1.0f, 1.0f};
    float m_fMaster = 1.0f;
    VoiceId m_nNextVoice = 1;
    bool m_bSilent = false;
    bool m_bDeviceOpen = false;
};

extern CMixer* g_pMixer;
