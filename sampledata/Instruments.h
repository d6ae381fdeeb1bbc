#pragma once

#include <cstdint>
#include <vector>

class SynthesizerNoise;

// Whoever plays the sample music.
enum class Instrument : uint8_t
{
    // Held as long as the note is written
    Pad,
    Strings,
    Brass,
    Choir,
    Flute,
    Reed,
    Drone,
    Bass,
    DeepBass,
    Pulse,
    // Ring by themselves
    Piano,
    Vibraphone,
    Bell,
    Glass,
    Pipe,
    Gong,
    LogDrum,
    Harp,
    Koto,
    Contrabass,
    // Without a pitch
    Kick,
    Taiko,
    Tom,
    Snare,
    Rim,
    Brush,
    Hat,
    Shaker,
    Press,
    Steam,
    Wind,
    Swell,
    Drip,
    Heart,
};

constexpr bool HasPitch(Instrument instrument)
{
    return instrument < Instrument::Kick;
}
// Many play one note, so it is wide.
constexpr bool IsSection(Instrument instrument)
{
    return instrument < Instrument::Piano;
}

// One note, as long as it rings. Other players of a section are a little out of tune.
std::vector<float> PlayNote(
    Instrument instrument, float pitch, float seconds, float tune, SynthesizerNoise& noise);
