/*
 * Keeps one sound callback fed, either from SDL's audio thread through Serve or, while no device
 * is open, from ServeSilentAudio, which turns the time gone by into frames and throws the result
 * away. OpenAudio sets the callback and the starting time; both routes then call it under the same
 * lock.
 */
#include "platform/Audio.h"

#include "platform/Clock.h"
#include "platform/Internal.h"
#include "platform/Platform.h"

#include <SDL.h>
#include <algorithm>
#include <mutex>

namespace Platform
{
namespace
{

constexpr size_t BLOCK_FRAMES = 512;

AudioCallback g_Callback;
// Recursive, so that a thread that holds it, such as one inside the callback, may lock again.
std::recursive_mutex g_Mutex;
SDL_AudioDeviceID g_Device = 0;
uint32_t g_ServedUntil = 0;
uint32_t g_Remainder = 0; // thousandths of a frame that are still owed

void Serve(void*, Uint8* bytes, int size)
{
    const AudioGuard guard;
    g_Callback(reinterpret_cast<int16_t*>(bytes), static_cast<size_t>(size) / (2 * sizeof(int16_t)));
}

} // namespace

void OpenAudio(AudioCallback callback)
{
    CloseAudio();
    g_Callback = std::move(callback);
    g_ServedUntil = Milliseconds();
    g_Remainder = 0;
    if (IsHeadless() || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0)
        return;

    SDL_AudioSpec wanted = {};
    wanted.freq = AUDIO_RATE;
    wanted.format = AUDIO_S16SYS;
    wanted.channels = 2;
    wanted.samples = BLOCK_FRAMES;
    wanted.callback = Serve;
    g_Device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (g_Device)
        SDL_PauseAudioDevice(g_Device, 0);
}

void CloseAudio()
{
    // SDL waits for a running Serve here, so the callback is cleared only afterwards, and the
    // caller must not hold the audio lock.
    if (g_Device)
        SDL_CloseAudioDevice(g_Device);
    g_Device = 0;
    g_Callback = nullptr;
}

void LoseAudioDevice(uint32_t device)
{
    if (!g_Device || device != g_Device)
        return;
    SDL_CloseAudioDevice(g_Device);
    g_Device = 0;
    g_ServedUntil = Milliseconds();
}

void ServeSilentAudio()
{
    if (!g_Callback || g_Device)
        return;
    const uint32_t now = Milliseconds();
    // 10 ms owe 220500 thousandths: 220 frames now, 500 kept for the next call. The unsigned
    // difference survives a wrap of the clock.
    const uint64_t owed = static_cast<uint64_t>(now - g_ServedUntil) * AUDIO_RATE + g_Remainder;
    g_ServedUntil = now;
    g_Remainder = static_cast<uint32_t>(owed % 1000);

    const AudioGuard guard;
    int16_t silence[BLOCK_FRAMES * 2] = {};
    for (uint64_t frames = owed / 1000; frames > 0;)
    {
        const size_t count = static_cast<size_t>(std::min<uint64_t>(frames, BLOCK_FRAMES));
        g_Callback(silence, count);
        frames -= count;
    }
}

void LockAudio()
{
    g_Mutex.lock();
}

void UnlockAudio()
{
    g_Mutex.unlock();
}

} // namespace Platform
