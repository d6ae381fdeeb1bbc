/*
 * Turns text into the samples of a voice. Speak has SoundsOf spell the text in sounds, looks each
 * one up in PHONEMES and lets the mouth glide towards it, while a buzz passes through three
 * resonators in turn and hiss from a fourth is added. If the voice is on the radio, the result
 * then goes through PutThroughRadio. One noise source, started from the text, serves breath, hiss
 * and clicks alike, so the order in which they draw from it is part of the sound.
 */
#include "SpeechSynthesizer.h"

#include "Pronunciation.h"
#include "Synthesizer.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace
{

// What the mouth does for one sound: three ringing pitches, and hiss around a fourth.
struct Phoneme
{
    char name;
    float ring[3];
    // How much of the vocal cords is heard; 0 for sounds that are hiss alone.
    float voiced;
    float hiss;
    float hissPitch;
    // At a pace of 1; a higher pace makes it longer.
    float seconds;
};
// The blank must stay last, because PhonemeOf falls back on the last entry. A full stop and a
// comma are closed mouths here, not punctuation.
constexpr Phoneme PHONEMES[] = {
    {'i', {280, 2250, 2900}, 1.0f, 0, 0, 0.10f},  // see
    {'I', {400, 1920, 2560}, 1.0f, 0, 0, 0.065f}, // sit
    {'e', {550, 1770, 2490}, 1.0f, 0, 0, 0.08f},  // set
    {'a', {690, 1660, 2490}, 1.0f, 0, 0, 0.09f},  // sat
    {'A', {710, 1100, 2540}, 1.0f, 0, 0, 0.10f},  // far
    {'O', {570, 840, 2410}, 1.0f, 0, 0, 0.09f},   // for
    {'o', {450, 850, 2400}, 1.0f, 0, 0, 0.09f},   // so
    {'u', {310, 870, 2250}, 1.0f, 0, 0, 0.09f},   // soon
    {'U', {440, 1020, 2240}, 1.0f, 0, 0, 0.075f}, // book
    {'V', {620, 1200, 2550}, 1.0f, 0, 0, 0.075f}, // sun
    {'R', {490, 1350, 1690}, 1.0f, 0, 0, 0.09f},  // sir
    {'@', {500, 1500, 2500}, 0.8f, 0, 0, 0.05f},  // the
    {'l', {360, 1100, 2600}, 0.6f, 0, 0, 0.055f},
    {'r', {330, 1060, 1380}, 0.6f, 0, 0, 0.055f},
    {'w', {300, 610, 2200}, 0.5f, 0, 0, 0.055f},
    {'y', {260, 2200, 3000}, 0.5f, 0, 0, 0.045f},
    {'m', {250, 900, 2200}, 0.4f, 0, 0, 0.065f},
    {'n', {250, 1700, 2600}, 0.4f, 0, 0, 0.055f},
    {'N', {250, 2300, 2750}, 0.4f, 0, 0, 0.065f}, // sing
    {'s', {300, 1700, 2600}, 0, 0.30f, 6000, 0.085f},
    {'z', {250, 1700, 2600}, 0.3f, 0.18f, 6000, 0.065f},
    {'S', {300, 1900, 2600}, 0, 0.32f, 2900, 0.09f},     // ship
    {'Z', {300, 1900, 2600}, 0.35f, 0.18f, 2900, 0.07f}, // measure
    {'f', {300, 1100, 2100}, 0, 0.12f, 7000, 0.075f},
    {'v', {250, 1100, 2100}, 0.35f, 0.05f, 7000, 0.05f},
    {'T', {300, 1400, 2600}, 0, 0.10f, 6500, 0.07f},    // thin
    {'D', {270, 1400, 2600}, 0.4f, 0.04f, 6500, 0.04f}, // this
    {'h', {500, 1500, 2500}, 0, 0.12f, 1500, 0.05f},
    // A closed mouth, then a burst.
    {'.', {250, 1200, 2400}, 0, 0, 0, 0.045f},
    {',', {230, 1200, 2400}, 0.15f, 0, 0, 0.035f},
    {'P', {300, 900, 2200}, 0, 0.25f, 900, 0.018f},
    {'t', {300, 1800, 2600}, 0, 0.32f, 4500, 0.025f},
    {'k', {300, 2000, 2300}, 0, 0.30f, 1900, 0.028f},
    {'B', {300, 900, 2200}, 0.5f, 0.08f, 800, 0.014f},
    {'d', {300, 1800, 2600}, 0.5f, 0.10f, 3800, 0.014f},
    {'G', {300, 2000, 2300}, 0.5f, 0.10f, 1700, 0.018f},
    {' ', {500, 1500, 2500}, 0, 0, 0, 0.05f},
};

// A letter that is not in the table becomes a pause, so the caller always gets a valid entry.
const Phoneme& PhonemeOf(char name)
{
    const auto found = std::find_if(std::begin(PHONEMES), std::end(PHONEMES),
        [name](const Phoneme& phoneme) { return phoneme.name == name; });
    return found == std::end(PHONEMES) ? std::end(PHONEMES)[-1] : *found;
}

// The loudspeaker comes first, so that the hiss and the clicks laid on top are neither filtered
// nor distorted.
void PutThroughRadio(std::vector<float>& sound, SynthesizerNoise& noise)
{
    PutThroughLoudspeaker(sound, {.lowest = 0.12f, .highest = 0.60f, .drive = 3});
    for (float& sample : sound)
        sample += noise.Next() * 0.012f;
    const SoundLayer click = {.kind = LayerKind::Noise,
        .length = 0.03f,
        .pitchFrom = 2500,
        .pitchTo = 1800,
        .level = 0.5f,
        .decay = 5};
    AddLayer(sound, click, noise);
    SoundLayer closing = click;
    // Measured only now, so the second click starts where the sound ends.
    closing.start = static_cast<float>(sound.size()) / SYNTHESIZER_RATE;
    AddLayer(sound, closing, noise);
}

} // namespace

// Keeps a band of pitches and overdrives it. One running mean follows the deep part, which is
// taken off; a second follows the rest and smooths away the highest. The tanh keeps the result
// between -1 and 1: at a drive of 3, 0.5 becomes 0.91.
void PutThroughLoudspeaker(std::vector<float>& sound, const Loudspeaker& speaker)
{
    float low = 0;
    float high = 0;
    // Brings loud and quiet sounds to the same peak, so that the drive distorts them alike.
    SetPeak(sound, 1);
    for (float& sample : sound)
    {
        low += speaker.lowest * (sample - low);
        high += speaker.highest * (sample - low - high);
        sample = std::tanh(speaker.drive * high);
    }
}

std::vector<float> Speak(std::string_view text, const SpeakerVoice& voice)
{
    constexpr size_t STEP = 32; // the mouth moves this often
    constexpr float MOVE = 0.10f;
    constexpr float HISS = 0.025f;
    constexpr float BANDWIDTHS[] = {70, 110, 170};

    const std::string sounds = SoundsOf(text);
    SynthesizerNoise noise(text);
    Resonator throat[3];
    Resonator teeth;
    // A copy, since it is changed all the time: it is the mouth as it stands, and it starts from
    // silence.
    Phoneme now = PhonemeOf(' ');
    float phase = 0;
    float before = 0;
    std::vector<float> sound;
    for (size_t index = 0; index < sounds.size(); index++)
    {
        const Phoneme& target = PhonemeOf(sounds[index]);
        // The division drops the remainder; the 1 gives even the shortest sound a step.
        const size_t steps = static_cast<size_t>(target.seconds * voice.pace * SYNTHESIZER_RATE) / STEP + 1;
        const float progress = static_cast<float>(index) / static_cast<float>(sounds.size());
        // Unless the voice is flat, the pitch sinks from 1.12 to about 0.87 over the text, with a
        // slight wave in it.
        const float melody = voice.flat ? 1.0f : 1.12f - 0.25f * progress + 0.05f * std::sin(progress * 14);
        for (size_t step = 0; step < steps; step++)
        {
            for (int i = 0; i < 3; i++)
            {
                // A tenth of what is missing at each step, so about half the way is done after
                // seven. Short sounds never quite get there, which blends them with their
                // neighbours.
                now.ring[i] += MOVE * (target.ring[i] - now.ring[i]);
                throat[i].Tune(now.ring[i] * voice.throat, BANDWIDTHS[i]);
            }
            // Voice and hiss change faster than the pitches, or bursts as short as those of P and
            // t would be lost.
            now.voiced += 0.25f * (target.voiced - now.voiced);
            now.hiss += 0.45f * (target.hiss - now.hiss);
            // Sounds without hiss have a hissPitch of 0. The teeth then keep their last tuning
            // while the hiss fades out.
            if (target.hiss > 0)
                teeth.Tune(target.hissPitch, target.hissPitch * 0.35f);
            for (size_t i = 0; i < STEP; i++)
            {
                phase += voice.pitch * melody / SYNTHESIZER_RATE;
                // Only the whole turns are taken off, and the phase runs on from sound to sound,
                // so the buzz never jumps. The curve below peaks at 0.4 with about 0.9 and has a
                // mean of 0.302, hence the 0.3.
                phase -= std::floor(phase);
                // The vocal cords open slowly and close at once; their mean is taken off.
                const float cords = (phase < 0.6f ? phase * phase * (0.6f - phase) * 28 : 0.0f) - 0.3f;
                const float breath = noise.Next();
                float ringing = (cords + breath * 0.2f) * now.voiced;
                for (Resonator& resonator : throat)
                    ringing = resonator.Next(ringing);
                // What leaves the lips is the change of pressure, which brings out the high parts.
                sound.push_back(ringing - 0.9f * before + teeth.Next(breath) * now.hiss * HISS);
                // Kept from one sound to the next, so that no click arises between them.
                before = ringing;
            }
        }
    }
    if (voice.radio)
        PutThroughRadio(sound, noise);
    return sound;
}
