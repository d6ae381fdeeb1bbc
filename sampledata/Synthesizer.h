#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

// Makes the sample data's sounds out of sine waves, saw teeth and noise.

constexpr float SYNTHESIZER_RATE = 22050.0f;

constexpr size_t SamplesIn(float seconds)
{
    return static_cast<size_t>(seconds * SYNTHESIZER_RATE);
}

enum class LayerKind : uint8_t
{
    Sine,
    Buzz,  // saw teeth, softened
    Noise, // a band of noise around the pitch
};

// One ingredient of a sound. Times are in seconds, pitches in Hz.
struct SoundLayer
{
    LayerKind kind = LayerKind::Sine;
    float start = 0;
    float length = 0;
    float pitchFrom = 0;
    float pitchTo = 0;
    float level = 1;
    float attack = 0.002f;
    float decay = 4;  // 0 holds the level to the end; the larger, the sooner it is gone
    float width = 1;  // of the noise's band as a part of its pitch; of a buzz, its brightness
    float wobble = 0; // how often a second the level swings down and back
    int repeats = 1;  // each a little off in time and pitch
    float spacing = 0;
    float disorder = 0.05f;
};

// Small, fast and the same on every machine.
class SynthesizerNoise
{
public:
    explicit SynthesizerNoise(std::string_view seed);
    float Next(); // -1 to 1
    float Between(float low, float high) { return low + (high - low) * (Next() * 0.5f + 0.5f); }

private:
    uint32_t m_nState;
};

// A two-pole filter that rings at its pitch.
class Resonator
{
public:
    void Tune(float pitch, float bandwidth);
    float Next(float in)
    {
        const float out = m_fIn * in + m_fLast * m_fOut1 + m_fBeforeLast * m_fOut2;
        m_fOut2 = m_fOut1;
        m_fOut1 = out;
        return out;
    }

private:
    float m_fIn = 0;
    float m_fLast = 0;
    float m_fBeforeLast = 0;
    float m_fOut1 = 0;
    float m_fOut2 = 0;
};

void AddLayer(std::vector<float>& sound, const SoundLayer& layer, SynthesizerNoise& noise);
void AddEcho(std::vector<float>& sound, float delay, float level);
// Blends the last part into the beginning and cuts it off, so that the end runs on into the start.
void CloseLoop(std::vector<float>& sound, float overlap);
void SetPeak(std::span<float> sound, float peak);
// Of the loudest fifth of a second, since the ear makes little of what is shorter.
void SetLoudness(std::span<float> sound, float loudness);
// Presses the highest peaks down, as a loud noise does in the ear.
void Saturate(std::span<float> sound);
// Takes the clicks from both ends.
void SoftenEnds(std::span<float> sound, float in, float out);

// A wave file of 16 bits at 22050 Hz.
std::vector<uint8_t> ToWaveFile(std::span<const float> samples, uint16_t channels = 1);
