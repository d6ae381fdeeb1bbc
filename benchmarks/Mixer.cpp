/*
 * Times CMixer against repeated calls of SDL_MixAudioFormat on the same 32 voices of noise. Both
 * fill a buffer of 22050 stereo frames in each round; the voices are made before the timing
 * starts.
 */
#include "devices/Mixer.h"

#include <SDL.h>
#include <benchmark/benchmark.h>
#include <random>

// A crowded fight: one second of 32 stereo voices, each at its own volume.
namespace
{

constexpr size_t VOICES = 32;
constexpr size_t FRAMES = 22050;

std::vector<std::shared_ptr<SoundData>> MakeVoices()
{
    std::mt19937 random(1);
    std::vector<std::shared_ptr<SoundData>> voices;
    for (size_t i = 0; i < VOICES; i++)
    {
        auto& voice = voices.emplace_back(std::make_shared<SoundData>());
        voice->channels = 2;
        // Samples run from -4000 to 3999.
        for (size_t sample = 0; sample < FRAMES * 2; sample++)
            voice->samples.push_back(static_cast<int16_t>(static_cast<int32_t>(random() % 8000) - 4000));
    }
    return voices;
}

void MixOurs(benchmark::State& state)
{
    CMixer mixer;
    int32_t volume = 0;
    // Voices get volumes from -50 down to -1600 in steps of 50.
    for (const auto& voice : MakeVoices())
        mixer.Play(voice, {22050, 0, volume -= 50}, true);
    std::vector<int16_t> mixed(FRAMES * 2);
    for (auto _ : state)
    {
        mixer.Render(mixed.data(), FRAMES);
        benchmark::DoNotOptimize(mixed.data());
        benchmark::ClobberMemory();
    }
}

void MixSDL2(benchmark::State& state)
{
    const auto voices = MakeVoices();
    std::vector<int16_t> mixed(FRAMES * 2);
    for (auto _ : state)
    {
        // SDL adds each voice to what the buffer holds, so it has to start from silence.
        std::fill(mixed.begin(), mixed.end(), int16_t{0});
        // SDL's full volume is 128, so the voices go from 125 down to 32.
        int volume = SDL_MIX_MAXVOLUME;
        for (const auto& voice : voices)
            SDL_MixAudioFormat(reinterpret_cast<Uint8*>(mixed.data()),
                reinterpret_cast<const Uint8*>(voice->samples.data()), AUDIO_S16SYS,
                static_cast<Uint32>(mixed.size() * sizeof(int16_t)), volume -= 3);
        benchmark::DoNotOptimize(mixed.data());
        benchmark::ClobberMemory();
    }
}

} // namespace

BENCHMARK(MixOurs)->Name("Mix32Voices/ours");
BENCHMARK(MixSDL2)->Name("Mix32Voices/SDL2");
