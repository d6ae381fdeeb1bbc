/*
 * Builds sounds as rows of samples and turns them into the bytes of a wave file. AddLayer mixes
 * ingredients into a vector that grows as needed; the functions after it work on the whole sound
 * in place. Saturate sets a peak of its own, so a wanted peak or loudness has to be set after it.
 * The noise generator keeps its state from call to call, so the order of the layers decides what
 * each one draws.
 */
#include "Synthesizer.h"

#include "services/ByteWriter.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace
{

constexpr float TURN = 2 * std::numbers::pi_v<float>;

} // namespace

SynthesizerNoise::SynthesizerNoise(std::string_view seed) : m_nState(2166136261u)
{
    for (const char c : seed)
        m_nState = (m_nState ^ static_cast<uint8_t>(c)) * 16777619u;
    // Shifts and exclusive ors make zero out of zero, so from such a state Next would return
    // nothing else. The lowest bit keeps the state out of it.
    m_nState |= 1;
}

float SynthesizerNoise::Next()
{
    m_nState ^= m_nState << 13;
    m_nState ^= m_nState >> 17;
    m_nState ^= m_nState << 5;
    return static_cast<float>(static_cast<int32_t>(m_nState)) / 2147483648.0f;
}

void Resonator::Tune(float pitch, float bandwidth)
{
    const float radius = std::exp(-std::numbers::pi_v<float> * bandwidth / SYNTHESIZER_RATE);
    m_fBeforeLast = -radius * radius;
    m_fLast = 2 * radius * std::cos(TURN * std::min(pitch, SYNTHESIZER_RATE * 0.48f) / SYNTHESIZER_RATE);
    // Steady input comes out at its own level, since the three factors add up to 1. The last
    // outputs are left alone, so a sound goes on ringing through a new tuning.
    m_fIn = 1 - m_fLast - m_fBeforeLast;
}

static void AddOnce(
    std::vector<float>& sound, const SoundLayer& layer, float start, float tune, SynthesizerNoise& noise)
{
    // Pitches move too slowly for the ear to notice steps of this many samples.
    constexpr size_t STEP = 16;

    const size_t first = SamplesIn(start);
    const size_t count = SamplesIn(layer.length);
    if (sound.size() < first + count)
        sound.resize(first + count);

    const float attack = std::max(1.0f, layer.attack * SYNTHESIZER_RATE);
    const float release = std::min(0.004f * SYNTHESIZER_RATE, static_cast<float>(count) / 4);
    // The pitch moves by equal ratios, once in 16 samples: from 400 to 100 Hz it passes 200 half
    // way. Both pitches have to be above zero.
    const float glide = std::pow(layer.pitchTo / layer.pitchFrom, STEP / static_cast<float>(count));
    // Over the whole length the level falls to exp(-decay), with a decay of 4 to about 0.018.
    const float fall = std::exp(-layer.decay / static_cast<float>(count));
    float pitch = layer.pitchFrom * tune;
    float level = layer.level;
    float phase = 0;
    float buzz = 0;
    float low = 0;
    float band = 0;
    float tuning = 0;
    float loud = 0;
    float even = 0; // keeps the loudness about the same whatever the band
    for (size_t i = 0; i < count; i++)
    {
        if (i % STEP == 0)
        {
            pitch *= i == 0 ? 1.0f : glide;
            // The tangent below runs to infinity at half the sample rate, so the pitch stops short
            // of that.
            const float part = std::min(pitch / SYNTHESIZER_RATE, 0.45f);
            tuning = std::tan(TURN / 2 * part);
            loud = 1 / (1 + tuning * (tuning + layer.width));
            even = 0.5f * std::sqrt(layer.width / part);
        }
        float value = 0;
        if (layer.kind == LayerKind::Noise)
        {
            // A state-variable filter: low and band are its memory, and middle is the band around
            // the pitch.
            const float middle = loud * (band + tuning * (noise.Next() - low));
            const float lower = low + tuning * middle;
            band = 2 * middle - band;
            low = 2 * lower - low;
            value = middle * even;
        }
        else
        {
            phase += pitch / SYNTHESIZER_RATE;
            phase -= std::floor(phase);
            if (layer.kind == LayerKind::Sine)
                value = std::sin(TURN * phase);
            else
                value = buzz += 0.35f * layer.width * (2 * phase - 1 - buzz);
        }
        const float at = static_cast<float>(i);
        // The smallest of the three counts: full level, the rise from 0, or the fall over the last
        // 88 samples, less in a very short sound.
        float envelope = level * std::min({1.0f, at / attack, (static_cast<float>(count) - at) / release});
        if (layer.wobble > 0)
            envelope *= 0.55f - 0.45f * std::cos(TURN * layer.wobble * at / SYNTHESIZER_RATE);
        sound[first + i] += value * envelope;
        level *= fall;
    }
}

void AddLayer(std::vector<float>& sound, const SoundLayer& layer, SynthesizerNoise& noise)
{
    for (int i = 0; i < layer.repeats; i++)
    {
        // With a disorder of 0.05 a repeat strays by up to 15% of the spacing. The start that
        // comes out must not be negative, as it becomes an unsigned count.
        const float late = i == 0 ? 0.0f : noise.Next() * 3 * layer.disorder * layer.spacing;
        const float tune = 1 + noise.Next() * layer.disorder;
        AddOnce(sound, layer, layer.start + static_cast<float>(i) * layer.spacing + late, tune, noise);
    }
}

void AddEcho(std::vector<float>& sound, float delay, float level)
{
    const size_t distance = SamplesIn(delay);
    sound.resize(sound.size() + distance * 3);
    // Going forward, this reads samples that already hold an echo, so a level of 0.5 gives 0.5,
    // then 0.25, then 0.125.
    for (size_t i = distance; i < sound.size(); i++)
        sound[i] += sound[i - distance] * level;
}

void CloseLoop(std::vector<float>& sound, float overlap)
{
    const size_t count = std::min(SamplesIn(overlap), sound.size() / 2);
    const size_t length = sound.size() - count;
    for (size_t i = 0; i < count; i++)
    {
        const float angle = TURN / 4 * static_cast<float>(i) / static_cast<float>(count);
        // The squares of sine and cosine add up to 1, which keeps the power even. At i = 0 this is
        // just the sample that followed the new end.
        sound[i] = sound[i] * std::sin(angle) + sound[length + i] * std::cos(angle);
    }
    sound.resize(length);
}

void SetPeak(std::span<float> sound, float peak)
{
    float highest = 0;
    for (const float sample : sound)
        highest = std::max(highest, std::abs(sample));
    if (highest > 0)
        for (float& sample : sound)
            sample *= peak / highest;
}

void SetLoudness(std::span<float> sound, float loudness)
{
    constexpr float HIGHEST_PEAK = 0.8f;
    const size_t length = SamplesIn(0.2f);
    float loudest = 0;
    float highest = 0;
    for (size_t first = 0; first < sound.size(); first += length)
    {
        float power = 0;
        for (const float sample : sound.subspan(first, std::min(length, sound.size() - first)))
        {
            power += sample * sample;
            highest = std::max(highest, std::abs(sample));
        }
        // A shorter last piece is divided by the full length too, so 0.05 seconds at 0.4 count as
        // 0.2.
        loudest = std::max(loudest, std::sqrt(power / static_cast<float>(length)));
    }
    if (loudest > 0)
        SetPeak(sound, std::min(highest * loudness / loudest, HIGHEST_PEAK));
}

void Saturate(std::span<float> sound)
{
    // From here tanh brings the peak to 0.987, while a tenth of it, 0.25, hardly changes.
    SetPeak(sound, 2.5f);
    for (float& sample : sound)
        sample = std::tanh(sample);
}

void SoftenEnds(std::span<float> sound, float in, float out)
{
    const auto soften = [&](float seconds, bool atEnd)
    {
        const size_t count = std::min(SamplesIn(seconds), sound.size());
        for (size_t i = 0; i < count; i++)
            sound[atEnd ? sound.size() - 1 - i : i] *= static_cast<float>(i) / static_cast<float>(count);
    };
    soften(in, false);
    soften(out, true);
}

std::vector<uint8_t> ToWaveFile(std::span<const float> samples, uint16_t channels)
{
    constexpr uint32_t RATE = 22050;
    const uint32_t size = static_cast<uint32_t>(samples.size() * 2);
    ByteWriter file;
    file.Text("RIFF");
    // Sizes are in bytes, two for each sample of each channel; 36 bytes of header follow this
    // field.
    file.U32(36 + size);
    file.Text("WAVEfmt ");
    file.U32(16);
    file.U16(1);
    file.U16(channels);
    file.U32(RATE);
    file.U32(RATE * channels * 2);
    file.U16(static_cast<uint16_t>(channels * 2));
    file.U16(16);
    file.Text("data");
    file.U32(size);
    for (const float sample : samples)
        file.I16(static_cast<int16_t>(std::lrintf(std::clamp(sample, -1.0f, 1.0f) * 32767)));
    return file.TakeData();
}
