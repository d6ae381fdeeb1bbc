/*
 * Computes the samples of one note from tables of numbers, without any recording. PlayNote picks
 * one of four ways by where the instrument stands in its enum: held tones are oscillators behind a
 * moving filter, struck ones are sums of fading sines, plucked ones are a delay line fed with
 * noise, and drums are mixed from layers. The tables are indexed by the same order, so enum and
 * tables must change together. The caller's noise goes through all of it and supplies random
 * phases, breath and the pluck.
 */
#include "Instruments.h"

#include "Synthesizer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace
{

// A full circle in radians. Phases are counted from 0 to 1 and multiplied by this only for a sine
// or cosine.
constexpr float TURN = 2 * std::numbers::pi_v<float>;
// Hold works out its vibrato and filter once in so many samples, which spares a sine, an
// exponential and a tangent for each of the others.
constexpr size_t STEP = 16; // samples for which the ear takes a filter for still

// A bow, a breath or an oscillator behind a filter.
struct HeldSound
{
    float saw;  // part of a saw tooth in the tone; the rest is a sine
    float open; // in Hz: what the filter lets through at first
    float rest; // and later
    // Seconds in which the filter covers about 63 percent of its way from open to rest. For the
    // pad that is 500 to about 1640 Hz after 2.5 seconds.
    float sweep;
    // Seconds until full level; Hold cuts it to the length of a shorter note.
    float attack;
    // Seconds that the tone goes on after its written end. Hold divides by it, so it must not be
    // zero.
    float release;
    // Greatest change of pitch as a part of it: 0.006 at 220 Hz is 1.32 Hz up and down.
    float vibrato = 0;
    // Weight of the noise that is mixed in before the filter; zero leaves it out.
    float breath = 0;
    // Sends the tone through the three resonators of SINGERS before the filter.
    bool sings = false;
};
// In the order of Instrument from Pad to Pulse, since PlayNote uses the enum's value as the index.
// A row out of place gives another instrument's sound without any error.
constexpr HeldSound HELD[] = {
    {1, 500, 2300, 2.5f, 0.9f, 1.2f},                     // Pad
    {1, 1200, 3200, 0.2f, 0.07f, 0.25f, 0.004f},          // Strings
    {1, 200, 1300, 0.5f, 0.15f, 0.3f, 0.002f},            // Brass
    {1, 3500, 3500, 1, 0.5f, 0.8f, 0.006f, 0.02f, true},  // Choir
    {0.12f, 1800, 1800, 1, 0.07f, 0.12f, 0.006f, 0.35f},  // Flute
    {0.8f, 700, 1500, 0.1f, 0.05f, 0.12f, 0.007f, 0.05f}, // Reed
    {1, 150, 800, 4, 2, 2.5f, 0.001f},                    // Drone
    {0.9f, 1600, 330, 0.09f, 0.004f, 0.06f},              // Bass
    {0.15f, 500, 500, 1, 0.012f, 0.08f},                  // DeepBass
    {1, 3000, 700, 0.05f, 0.003f, 0.08f},                 // Pulse
};

// The zeros are what unused places in a row of STRUCK are filled with, and Strike skips a partial
// whose level is 0.
struct Partial
{
    float ratio = 0; // to the pitch
    float level = 0;
    float seconds = 0; // until a thousandth is left, at 220 Hz; higher notes are shorter
};
// The first partial sets the length of the whole sound, so the one that rings longest has to stand
// first; a longer one behind it would be cut off.
struct StruckSound
{
    // Level of a short burst of noise at the start; zero leaves it out.
    float knock; // of the mallet
    float attack;
    // Swings of the loudness in a second; zero leaves it steady.
    float tremolo;
    std::array<Partial, 6> partials;
};
// In the order of Instrument from Piano to LogDrum; PlayNote subtracts Piano's value to get the
// index. Ratios that aren't whole numbers, as in Bell or Gong, make the sound metallic.
constexpr StruckSound STRUCK[] = {
    {0.04f, 0.002f, 0,
        {{{1, 1, 3.2f}, {2, 0.25f, 1.8f}, {3, 0.10f, 1.2f}, {5, 0.06f, 0.7f}, {14, 0.08f, 0.25f}}}}, // Piano
    {0.02f, 0.002f, 5, {{{1, 1, 5}, {4, 0.16f, 1.6f}, {10, 0.04f, 0.4f}}}}, // Vibraphone
    {0.01f, 0.002f, 0, {{{1, 1, 6}, {2.76f, 0.4f, 3}, {5.4f, 0.15f, 1.5f}, {8.93f, 0.05f, 0.7f}}}}, // Bell
    {0, 0.25f, 0.7f, {{{1, 1, 6}, {2.01f, 0.3f, 5}, {3.02f, 0.12f, 4}}}},                           // Glass
    {0.25f, 0.001f, 0,
        {{{1, 0.8f, 1.1f}, {1.58f, 0.7f, 0.9f}, {2.24f, 0.5f, 0.7f}, {2.92f, 0.35f, 0.6f},
            {4.16f, 0.25f, 0.4f}, {5.43f, 0.15f, 0.3f}}}}, // Pipe
    {0, 0.03f, 0,
        {{{1, 0.7f, 9}, {1.48f, 0.6f, 7}, {2.09f, 0.6f, 6}, {2.56f, 0.5f, 5}, {3.39f, 0.45f, 4.5f},
            {5.7f, 0.35f, 3.5f}}}},                                                 // Gong
    {0.12f, 0.001f, 0, {{{1, 1, 0.7f}, {2.7f, 0.3f, 0.3f}, {3.93f, 0.15f, 0.2f}}}}, // LogDrum
};

struct PluckedSound
{
    // Part of the way that the starting noise moves towards each new random value. At 1 it is
    // plain noise; small values leave a dull sound. Zero would leave silence.
    float bright;  // 0 to 1, of the pluck
    float seconds; // until a thousandth is left, at 220 Hz
};
// In the order of Instrument from Harp to Contrabass.
constexpr PluckedSound PLUCKED[] = {
    {0.50f, 4},    // Harp
    {0.55f, 2.6f}, // Koto
    {0.14f, 1.8f}, // Contrabass
};

// Short names, so that a row of the table below fits on a line.
constexpr LayerKind Sine = LayerKind::Sine;
constexpr LayerKind Noise = LayerKind::Noise;

// In the order of Instrument from Kick to Heart; each entry is a list of layers that are mixed
// into one sound. The vectors are filled when the program starts, not by the compiler, so no
// static initializer elsewhere may play a drum.
const std::vector<SoundLayer> DRUMS[] = {
    {{Sine, 0, 0.30f, 125, 40, 1, 0.001f, 4}, {Noise, 0, 0.02f, 1800, 900, 0.15f}},               // Kick
    {{Sine, 0, 0.70f, 98, 55, 1, 0.002f, 5}, {Noise, 0, 0.16f, 420, 180, 0.6f, 0.001f, 5, 0.9f}}, // Taiko
    {{Sine, 0, 0.35f, 190, 110, 1, 0.001f, 4}, {Noise, 0, 0.06f, 900, 500, 0.3f, 0.001f, 5}},     // Tom
    {{Noise, 0, 0.20f, 1900, 1300, 1, 0.001f, 5}, {Sine, 0, 0.10f, 210, 160, 0.5f, 0.001f, 4}},   // Snare
    {{Sine, 0, 0.05f, 820, 780, 0.8f, 0.0005f, 5},
        {Noise, 0, 0.03f, 2300, 1900, 0.7f, 0.0005f, 5, 0.5f}}, // Rim
    {{Noise, 0, 0.24f, 3000, 2600, 1, 0.06f, 3, 0.9f}},         // Brush
    {{Noise, 0, 0.06f, 8000, 8000, 1, 0.001f, 5, 0.7f}},        // Hat
    {{Noise, 0, 0.09f, 5500, 6000, 1, 0.03f, 3, 0.7f}},         // Shaker
    {{Sine, 0, 0.55f, 72, 34, 1, 0.002f, 4}, {Noise, 0, 0.30f, 700, 160, 0.8f, 0.002f, 5, 1.2f},
        {Noise, 0.32f, 0.25f, 2600, 3600, 0.15f, 0.05f, 3, 0.6f}}, // Press
    {{Noise, 0, 1.8f, 3200, 4800, 1, 0.12f, 4, 0.9f}},             // Steam
    {{Noise, 0, 11, 380, 620, 1, 4, 3.5f, 0.25f, 0.31f},
        {Noise, 0, 11, 900, 700, 0.4f, 5, 3, 0.2f, 0.43f}},                                         // Wind
    {{Noise, 0, 3, 300, 3000, 1, 2.9f, 0, 0.5f}},                                                   // Swell
    {{Sine, 0, 0.10f, 620, 1350, 1, 0.003f, 4}, {Sine, 0.13f, 0.06f, 900, 1700, 0.35f, 0.002f, 4}}, // Drip
    {{Sine, 0, 0.22f, 74, 40, 1, 0.008f, 4}, {Sine, 0.26f, 0.26f, 62, 36, 0.75f, 0.01f, 4},
        {Noise, 0, 0.09f, 230, 120, 0.5f, 0.006f, 4},
        {Noise, 0.26f, 0.09f, 190, 110, 0.35f, 0.006f, 4}}, // Heart
};

// A saw tooth whose edge is rounded, so that high notes don't ring false.
float SawTooth(float phase, float advance)
{
    // Rises from -1 to 1 over a cycle and would then jump back within a single sample.
    const float value = 2 * phase - 1;
    // The first sample after the jump. With an advance of 0.01 and a phase of 0.005 the bare value
    // is -0.99, edge is -0.5, and -0.74 comes out.
    if (phase < advance)
    {
        const float edge = phase / advance - 1;
        return value + edge * edge;
    }
    // The last sample before the jump, the mirror image: a phase of 0.995 gives 0.74 instead of
    // 0.99. Both sides meet at 0. The two ranges stay apart only while advance is below a half.
    if (phase > 1 - advance)
    {
        const float edge = (phase - 1) / advance + 1;
        return value - edge * edge;
    }
    return value;
}

// Lets low tones through.
class SoftFilter
{
public:
    // Works out the two factors that Next needs for a cutoff in Hz. It leaves the filter's memory
    // alone, so it can be called in the middle of a sound without a click. Until the first call
    // both factors are zero and Next returns silence.
    void Tune(float pitch)
    {
        // The tangent grows without limit towards half the sample rate, so the cutoff stops at
        // 0.45 of it.
        m_fTuning = std::tan(TURN / 2 * std::min(pitch / SYNTHESIZER_RATE, 0.45f));
        // 1.3 is the damping: less would make the filter ring at its cutoff, more would make it
        // duller there.
        m_fLoud = 1 / (1 + m_fTuning * (m_fTuning + 1.3f));
    }
    // One step of a state variable filter with trapezoidal integration, which stays stable while
    // its cutoff moves. A constant input comes out unchanged in the end, since then middle is 0
    // and lower equals the input.
    float Next(float in)
    {
        const float middle = m_fLoud * (m_fBand + m_fTuning * (in - m_fLow));
        const float lower = m_fLow + m_fTuning * middle;
        // The computed values lie halfway through the step, so each memory is mirrored around its
        // own to reach the end of it. This must wait until middle and lower are done, since both
        // use the old memories.
        m_fBand = 2 * middle - m_fBand;
        m_fLow = 2 * lower - m_fLow;
        return lower;
    }

private:
    float m_fTuning = 0;
    float m_fLoud = 0;
    float m_fBand = 0;
    float m_fLow = 0;
};

// Each sample goes through the same chain: two slightly detuned oscillators, breath, for singers
// the mouth, then the filter, and last the loudness. The result is longer than the written note by
// the release, and its peak isn't levelled here.
std::vector<float> Hold(const HeldSound& held, float pitch, float seconds, SynthesizerNoise& noise)
{
    // The first two numbers of a row tune a resonator, the third weighs what comes out of it.
    constexpr float SINGERS[][3] = {{620, 160, 0.35f}, {1080, 180, 0.2f}, {2700, 260, 0.05f}}; // an open "ah"

    const size_t end = SamplesIn(seconds);
    const size_t count = end + SamplesIn(held.release);
    std::vector<float> sound(count);
    // A slow attack is cut to the note's length, so that the tone is at full level when the
    // release starts. A drone of half a second rises in 0.5 seconds instead of 2.
    const float attack = std::min(held.attack, seconds) * SYNTHESIZER_RATE;
    const float release = held.release * SYNTHESIZER_RATE;
    // A random start, so that several players of one note don't waver in step.
    const float vibratoPhase = noise.Next() * TURN;
    SoftFilter filter;
    std::array<Resonator, 3> mouth;
    for (size_t i = 0; i < mouth.size(); i++)
        mouth[i].Tune(SINGERS[i][0], SINGERS[i][1]);
    Resonator breath;
    // Tuned an octave above the note and in proportion to it, so that the breath follows the
    // pitch.
    breath.Tune(pitch * 2, pitch * 0.5f);
    // Two strings, a little apart.
    std::array<float, 2> phases = {noise.Next() * 0.5f + 0.5f, noise.Next() * 0.5f + 0.5f};
    // The zeros are never heard: the first pass of the loop, at i = 0, fills in the advances and
    // tunes the filter.
    std::array<float, 2> advances = {};
    for (size_t i = 0; i < count; i++)
    {
        if (i % STEP == 0)
        {
            const float time = static_cast<float>(i) / SYNTHESIZER_RATE;
            const float late = std::min(1.0f, time / 0.6f); // nobody begins with a vibrato
            // A swing of 5.2 in a second that grows to its full width over the first 0.6 seconds.
            const float bend = 1 + held.vibrato * late * std::sin(5.2f * TURN * time + vibratoPhase);
            // Cycles per sample. The second string is 0.35 percent sharp: beside 220 Hz it has
            // 220.77 Hz, so the two beat about three times in four seconds.
            advances = {pitch * bend / SYNTHESIZER_RATE, pitch * bend * 1.0035f / SYNTHESIZER_RATE};
            // Moves from open to rest, up or down. The bass falls from 1600 Hz towards 330 and is
            // near 800 after 0.09 seconds.
            filter.Tune(held.rest + (held.open - held.rest) * std::exp(-time / held.sweep));
        }
        float value = 0;
        for (size_t string = 0; string < phases.size(); string++)
        {
            float& phase = phases[string];
            phase += advances[string];
            // Keeps the phase from 0 to just below 1, which SawTooth relies on, and keeps a long
            // note from losing precision.
            phase -= std::floor(phase);
            value += held.saw * SawTooth(phase, advances[string]);
            // Only the first string has the sine, at double weight to make up for the second. With
            // 0.12 of saw the weights are 0.24 for both saws and 1.76 for the sine, 2 together as
            // for a pure saw.
            if (string == 0 && held.saw < 1)
                value += 2 * (1 - held.saw) * std::sin(TURN * phase);
        }
        if (held.breath > 0)
            value += held.breath * breath.Next(noise.Next()) * 0.2f;
        if (held.sings)
        {
            float voice = 0;
            for (size_t part = 0; part < mouth.size(); part++)
                voice += SINGERS[part][2] * mouth[part].Next(value);
            // Replaces the tone instead of adding to it; only what passes the mouth is heard.
            value = voice;
        }
        value = filter.Next(value);
        const float at = static_cast<float>(i);
        float level = std::min(1.0f, at / attack);
        // Falls in a straight line from the written end and is close to zero at the last sample,
        // so the sound stops without a click.
        if (i > end)
            level *= 1 - (at - static_cast<float>(end)) / release;
        // The level is squared, which sounds more even than a straight line: halfway through the
        // attack the tone has a quarter of its height.
        sound[i] = value * level * level;
    }
    return sound;
}

// Adds up one fading sine for each partial, then lays tremolo and knock over the sum. The length
// comes from the table and the pitch, not from the written note.
std::vector<float> Strike(const StruckSound& struck, float pitch, SynthesizerNoise& noise)
{
    // High notes are shorter.
    const float lasts = std::clamp(std::pow(220 / pitch, 0.6f), 0.25f, 2.0f);
    // At 880 Hz the times shrink to about 0.44, so a piano note of 3.2 seconds lasts about 1.4.
    // The clamp holds the factor between a quarter and double.
    std::vector<float> sound(SamplesIn(struck.partials[0].seconds * lasts));
    for (const Partial& partial : struck.partials)
    {
        // Cycles per sample. From 0.5 on a partial would fold back as a false lower tone, so those
        // above 0.45 are left out. Unused places must be skipped as well, since the fade below
        // divides by their zero seconds.
        const float part = partial.ratio * pitch / SYNTHESIZER_RATE;
        if (partial.level == 0 || part > 0.45f)
            continue;
        // A swing that fades follows from its last two samples.
        const double fade = std::pow(0.001, 1 / (partial.seconds * lasts * SYNTHESIZER_RATE));
        // Each new sample is this factor times the last one, less fade squared times the one
        // before, which needs no sine in the loop. It is in double because rounding errors are
        // carried along through thousands of steps.
        const double next = 2 * fade * std::cos(TURN * part);
        // The sine at samples 1 and 0. Starting near zero keeps the partial from beginning with a
        // click.
        double last = partial.level * std::sin(TURN * part);
        double beforeLast = 0;
        // Stops each partial when it is down to a thousandth, and in no case beyond the end of the
        // sound.
        const size_t count = std::min(sound.size(), SamplesIn(partial.seconds * lasts));
        for (size_t i = 0; i < count; i++)
        {
            sound[i] += static_cast<float>(last);
            // Has to be computed before the two memories move on.
            const double value = next * last - fade * fade * beforeLast;
            beforeLast = last;
            last = value;
        }
    }
    // The factor swings between 1 and 0.7 and begins at 1, so the stroke itself keeps its
    // strength.
    if (struck.tremolo > 0)
        for (size_t i = 0; i < sound.size(); i++)
            sound[i] *=
                0.85f + 0.15f * std::cos(TURN * struck.tremolo * static_cast<float>(i) / SYNTHESIZER_RATE);
    // Added after the tremolo, so the knock isn't changed by it. Four times the pitch is capped at
    // 4000, which takes hold above 1000 Hz.
    if (struck.knock > 0)
        AddLayer(sound, {Noise, 0, 0.03f, std::min(pitch * 4, 4000.0f), pitch * 2, struck.knock * 2}, noise);
    // Comes last, so that it covers the knock as well as the partials.
    SoftenEnds(sound, struck.attack, 0.05f);
    return sound;
}

// A string is a delay that smooths what goes round in it.
std::vector<float> Pluck(const PluckedSound& plucked, float pitch, SynthesizerNoise& noise)
{
    // The same idea as in Strike, with a gentler curve: at 880 Hz the factor is 0.5, so a harp
    // rings for 2 seconds instead of 4.
    const float lasts = plucked.seconds * std::clamp(std::pow(220 / pitch, 0.5f), 0.3f, 1.8f);
    // Averaging two neighbours in the loop below delays the sound by half a sample, which is taken
    // off here. Without it the string would be flat, most of all on high notes.
    const float period = SYNTHESIZER_RATE / pitch - 0.5f;
    const auto whole = static_cast<size_t>(period);
    // The part of a sample that a whole delay can't give. If a cycle takes 100.7 samples, period
    // is 100.2, whole is 100 and rest is 0.2.
    const float rest = period - static_cast<float>(whole);
    // The loss for one trip round the string. There are lasts * pitch trips, and after all of them
    // a thousandth is left.
    const float fade = std::pow(0.001f, 1 / (lasts * pitch));
    std::vector<float> sound(SamplesIn(lasts));
    float soft = 0;
    // Fills the first whole + 2 samples with softened noise, as many as the delay loop looks back.
    // The loop for the plucking point then runs from the end to the front, so that each sample
    // subtracts one that hasn't been changed yet.
    for (size_t i = 0; i < std::min(whole + 2, sound.size()); i++)
        sound[i] = soft += plucked.bright * (noise.Next() - soft);
    // It is plucked a fifth from its end.
    for (size_t i = whole + 1; i >= whole / 5 + 1; i--)
        sound[i] -= sound[i - whole / 5] * 0.9f;
    // Starts at whole + 2 because it reads back as far as i - whole - 2, which is then sample 0.
    for (size_t i = whole + 2; i < sound.size(); i++)
    {
        // Reads between two samples to get the delay of whole + rest; further is the same one
        // sample earlier. Their average takes away high tones on each trip, so the string grows
        // duller as it fades.
        const float before = sound[i - whole] * (1 - rest) + sound[i - whole - 1] * rest;
        const float further = sound[i - whole - 1] * (1 - rest) + sound[i - whole - 2] * rest;
        sound[i] = fade * 0.5f * (before + further);
    }
    // The noise makes each pluck differently loud, so the peak is set to a fixed height, and
    // before the ends are softened.
    SetPeak(sound, 1);
    SoftenEnds(sound, 0.001f, 0.05f);
    return sound;
}

} // namespace

// Only held instruments use seconds and tune; struck and plucked ones ring for as long as their
// table says, and drums ignore the pitch too. For instruments with a pitch it must be above zero,
// since it is divided by.
std::vector<float> PlayNote(
    Instrument instrument, float pitch, float seconds, float tune, SynthesizerNoise& noise)
{
    const auto index = static_cast<size_t>(instrument);
    // The first instrument of each group marks its border, so the groups must stay together and in
    // this order in the enum.
    constexpr auto FIRST_STRUCK = static_cast<size_t>(Instrument::Piano);
    constexpr auto FIRST_PLUCKED = static_cast<size_t>(Instrument::Harp);
    constexpr auto FIRST_DRUM = static_cast<size_t>(Instrument::Kick);
    if (index < FIRST_STRUCK)
        return Hold(HELD[index], pitch * tune, seconds, noise);
    // Bell is 12 and Piano 10, so Bell plays STRUCK[2].
    if (index < FIRST_PLUCKED)
        return Strike(STRUCK[index - FIRST_STRUCK], pitch, noise);
    if (index < FIRST_DRUM)
        return Pluck(PLUCKED[index - FIRST_PLUCKED], pitch, noise);
    // Starts empty, so the length of a drum comes from the layers that AddLayer mixes in.
    std::vector<float> sound;
    for (const SoundLayer& layer : DRUMS[index - FIRST_DRUM])
        AddLayer(sound, layer, noise);
    return sound;
}
