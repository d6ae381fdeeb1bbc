#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>

namespace Platform
{

constexpr int AUDIO_RATE = 22050;

// Fills frames of interleaved 16-bit stereo at 22050 Hz. It runs beside the game: it may touch only what
// LockAudio guards.
using AudioCallback = std::function<void(int16_t* frames, size_t count)>;

// Always works: without a device the callback is served from the platform clock while events are taken or
// waited for, so that every voice still ends in its time.
void OpenAudio(AudioCallback callback);
void CloseAudio();

void LockAudio();
void UnlockAudio();

struct AudioGuard
{
    AudioGuard() { LockAudio(); }
    ~AudioGuard() { UnlockAudio(); }
    AudioGuard(const AudioGuard&) = delete;
    AudioGuard& operator=(const AudioGuard&) = delete;
};

} // namespace Platform
