#pragma once

#include "Synthesizer.h"
#include "devices/Mixer.h"
#include "platform/Audio.h"

#include <cstdlib>
#include <fstream>
#include <string>
#include <vector>

// Listens to all that the player hears for as long as it exists, and leaves it as a wave file in the folder
// that the environment variable SHOWCASE names.
class SoundRecording
{
public:
    explicit SoundRecording(std::string name) : m_Name(std::move(name))
    {
        Platform::OpenAudio(
            [this](int16_t* frames, size_t count)
            {
                g_pMixer->Render(frames, count);
                for (size_t i = 0; i < 2 * count; i++)
                    m_Samples.push_back(static_cast<float>(frames[i]) / 32767);
            });
    }
    ~SoundRecording()
    {
        Platform::OpenAudio([](int16_t* frames, size_t count) { g_pMixer->Render(frames, count); });
        const char* const folder = std::getenv("SHOWCASE");
        if (!folder)
            return;
        const std::vector<uint8_t> wave = ToWaveFile(m_Samples, 2);
        std::ofstream(std::string(folder) + '/' + m_Name + ".wav", std::ios::binary)
            .write(reinterpret_cast<const char*>(wave.data()), static_cast<std::streamsize>(wave.size()));
    }
    SoundRecording(const SoundRecording&) = delete;
    SoundRecording& operator=(const SoundRecording&) = delete;

private:
    std::string m_Name;
    std::vector<float> m_Samples;
};
