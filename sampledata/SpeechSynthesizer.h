#pragma once

#include <string_view>
#include <vector>

struct SpeakerVoice
{
    float pitch = 110; // Hz
    float throat = 1;  // how high the vowels ring: above 1 for a smaller head
    float pace = 1;
    bool radio = false; // through a narrow loudspeaker, with a click at both ends
    bool flat = false;  // a machine that does not lower its voice at the end
};

// A small one has no low notes, which leaves the words louder at the same peak.
struct Loudspeaker
{
    float lowest; // what lies below this part of the rate, times 2 pi, goes
    float highest;
    float drive; // the higher, the harsher
};
void PutThroughLoudspeaker(std::vector<float>& sound, const Loudspeaker& speaker);

// Reads English aloud, roughly.
std::vector<float> Speak(std::string_view text, const SpeakerVoice& voice);
