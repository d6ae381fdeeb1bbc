#include "Composer.h"

#include "Synthesizer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string>

namespace
{

constexpr int BEATS = 4;       // to the bar
constexpr int SIXTEENTHS = 16; // too

struct MusicPiece
{
    std::string_view name;
    float tempo;             // beats a minute
    int root;                // as a MIDI note
    std::string_view chords; // steps of the minor scale, one a bar, again from the start when they end
    int bars;
    float pad; // how loud each voice is; 0 leaves it out
    float bass;
    float arpeggio;
    float melody;
    std::string_view kick; // sixteenths of a bar: 'x' strikes, 'o' strikes softly
    std::string_view snare;
    std::string_view hat;
};

constexpr int FIRST_MISSION_TRACK = 5;

constexpr MusicPiece PIECES[] = {
    {"2", 84, 50, "15634574", 16, 0.9f, 0.8f, 0.45f, 0.55f, "x.....o...x.....", "....o.......o...",
        "..o...o...o...o."},
    {"3", 66, 45, "1164", 12, 1.0f, 0.5f, 0.30f, 0.35f, "", "", ""},
    {"5", 72, 47, "16431657", 16, 0.8f, 0.8f, 0.25f, 0.40f, "x.....o...x.....", "............o...",
        "..o...o...o..oo."},
    {"9", 60, 48, "1161", 10, 1.0f, 0.6f, 0.0f, 0.25f, "x...............", "", ""},
    {"10", 96, 52, "11641175", 16, 0.6f, 0.9f, 0.40f, 0.25f, "x.....x...o.....", "............o...",
        "o.o.o.o.o.o.o.o."},
    {"11", 120, 45, "11661145", 20, 0.5f, 1.0f, 0.45f, 0.30f, "x...x...x...x.o.", "....x.......x..o",
        "o.xoo.xoo.xoo.xo"},
    {"Gooddelp", 88, 48, "3647", 4, 0.9f, 0.6f, 0.50f, 0.50f, "x.......x.......", "", "..o...o...o...o."},
    {"Faildebrief", 58, 48, "1421", 4, 1.0f, 0.6f, 0.0f, 0.40f, "x...............", "", ""},
    {"Intbrief", 92, 50, "1164", 4, 0.7f, 0.8f, 0.35f, 0.0f, "x.......o.......", "", "....o.......o..."},
    {"city1", 76, 45, "16", 2, 0.9f, 0.7f, 0.30f, 0.30f, "x.......x.......", "", ""},
    {"Preeqout", 100, 45, "14", 2, 0.9f, 0.7f, 0.40f, 0.0f, "x.......x.......", "", ""},
};

const MusicPiece& FindPiece(std::string_view name)
{
    const auto found = std::find_if(std::begin(PIECES), std::end(PIECES),
        [name](const MusicPiece& piece) { return name.find(piece.name) != std::string_view::npos; });
    return found == std::end(PIECES) ? PIECES[0] : *found;
}

class Composer
{
public:
    explicit Composer(const MusicPiece& piece)
        : m_Piece(piece), m_Noise(piece.name), m_fBeat(60 / piece.tempo),
          m_nLength(static_cast<size_t>(m_fBeat * BEATS * static_cast<float>(piece.bars) * SYNTHESIZER_RATE))
    {
        for (auto& side : m_Sides)
            side.resize(m_nLength);
    }

    void Play()
    {
        MakeMotif();
        for (int bar = 0; bar < m_Piece.bars; bar++)
        {
            const int chord = m_Piece.chords[static_cast<size_t>(bar) % m_Piece.chords.size()] - '1';
            if (m_Piece.pad > 0)
                PlayPad(bar, chord);
            if (m_Piece.bass > 0)
                PlayBass(bar, chord);
            if (m_Piece.arpeggio > 0 && bar % 8 != 7)
                PlayArpeggio(bar, chord);
            if (m_Piece.melody > 0 && bar % 8 >= 2)
                PlayMelody(bar, chord);
            PlayDrums(bar);
        }
        Echo();
    }

    std::array<std::vector<float>, 2> m_Sides;

private:
    // The scale goes on above and below its seven notes.
    float Pitch(int step, int octave) const
    {
        constexpr int MINOR[] = {0, 2, 3, 5, 7, 8, 10};
        const int note = m_Piece.root + 12 * (octave + step / 7) + MINOR[step % 7];
        return 440 * std::exp2(static_cast<float>(note - 69) / 12);
    }

    // What rings on past the end is heard at the beginning, so that a piece runs on into itself.
    void Add(float time, SoundLayer layer, float level, float pan, float spread = 0)
    {
        layer.disorder = 0;
        layer.level = level;
        for (size_t side = 0; side < 2; side++)
        {
            SoundLayer note = layer;
            const float detune = side == 0 ? 1 - spread : 1 + spread;
            note.pitchFrom *= detune;
            note.pitchTo *= detune;
            std::vector<float> sound;
            AddLayer(sound, note, m_Noise);
            const float gain = side == 0 ? std::min(1.0f, 1 - pan) : std::min(1.0f, 1 + pan);
            size_t at = static_cast<size_t>(time * SYNTHESIZER_RATE) % m_nLength;
            for (const float sample : sound)
            {
                m_Sides[side][at] += sample * gain;
                at = at + 1 == m_nLength ? 0 : at + 1;
            }
        }
    }

    float TimeOf(int bar, int sixteenth) const
    {
        return m_fBeat * (static_cast<float>(bar * BEATS) + static_cast<float>(sixteenth) / 4);
    }

    void PlayPad(int bar, int chord)
    {
        const float length = m_fBeat * BEATS * 1.35f;
        for (const int step : {0, 2, 4, 7})
        {
            const float pitch = Pitch(chord + step, step == 0 ? 0 : 1);
            Add(TimeOf(bar, 0), {LayerKind::Buzz, 0, length, pitch, pitch, 1, length * 0.35f, 1.5f, 0.45f},
                m_Piece.pad * 0.10f, 0, 0.0025f);
        }
    }

    void PlayBass(int bar, int chord)
    {
        constexpr std::string_view PATTERN = "x.....x...x.....";
        const float pitch = Pitch(chord, -1);
        for (int i = 0; i < SIXTEENTHS; i++)
            if (PATTERN[static_cast<size_t>(i)] == 'x')
            {
                const float length = m_fBeat * 1.2f;
                Add(TimeOf(bar, i), {LayerKind::Sine, 0, length, pitch, pitch, 1, 0.008f, 3},
                    m_Piece.bass * 0.11f, 0);
                Add(TimeOf(bar, i), {LayerKind::Buzz, 0, length, pitch, pitch, 1, 0.008f, 4, 0.5f},
                    m_Piece.bass * 0.12f, 0);
            }
    }

    void PlayArpeggio(int bar, int chord)
    {
        constexpr int STEPS[] = {0, 4, 7, 9, 7, 4, 2, 4};
        for (int i = 0; i < SIXTEENTHS; i += 2)
        {
            const float pitch = Pitch(chord + STEPS[i / 2], 1);
            const float accent = i % 8 == 0 ? 1.0f : 0.7f;
            Add(TimeOf(bar, i), {LayerKind::Buzz, 0, m_fBeat * 0.9f, pitch, pitch, 1, 0.003f, 6, 1.0f},
                m_Piece.arpeggio * accent * 0.14f, i % 4 == 0 ? -0.35f : 0.35f);
        }
    }

    void MakeMotif()
    {
        int step = 4;
        for (int& note : m_Motif)
        {
            note = m_Noise.Next() > -0.2f ? step : -1;
            step = std::clamp(step + static_cast<int>(std::lrintf(m_Noise.Next() * 2.4f)), 0, 9);
        }
        m_Motif[0] = 4;
    }

    // Two bars are asked and two answer: the answer ends on the root.
    void PlayMelody(int bar, int chord)
    {
        for (int i = 0; i < 4; i++)
        {
            int step = m_Motif[bar % 2 * 4 + i];
            if (bar % 4 == 3 && i >= 2)
                step = i == 2 ? 7 : -1;
            if (step < 0)
                continue;
            // Notes on the strong beats belong to the chord.
            const auto fits = [chord](int note)
            {
                const int above = (note - chord + 7) % 7;
                return above == 0 || above == 2 || above == 4;
            };
            while (i % 2 == 0 && !fits(step))
                step++;
            const float pitch = Pitch(step, 2);
            const float length = m_fBeat * 2.2f;
            Add(TimeOf(bar, i * 4), {LayerKind::Sine, 0, length, pitch, pitch, 1, 0.012f, 4},
                m_Piece.melody * 0.16f, 0.15f, 0.001f);
            Add(TimeOf(bar, i * 4), {LayerKind::Sine, 0, length * 0.4f, pitch * 2, pitch * 2, 1, 0.004f, 5},
                m_Piece.melody * 0.05f, -0.15f);
        }
    }

    void PlayDrums(int bar)
    {
        const SoundLayer kick = {LayerKind::Sine, 0, 0.28f, 130, 42, 1, 0.001f, 4};
        const SoundLayer snare = {LayerKind::Noise, 0, 0.20f, 1900, 1300, 1, 0.001f, 5, 1};
        const SoundLayer hat = {LayerKind::Noise, 0, 0.05f, 8000, 8000, 1, 0.001f, 5, 0.7f};
        PlayDrum(bar, m_Piece.kick, kick, 0.20f, 0);
        PlayDrum(bar, m_Piece.snare, snare, 0.12f, 0.1f);
        PlayDrum(bar, m_Piece.hat, hat, 0.06f, -0.3f);
    }

    void PlayDrum(int bar, std::string_view pattern, const SoundLayer& drum, float level, float pan)
    {
        for (size_t i = 0; i < pattern.size(); i++)
            if (pattern[i] != '.')
                Add(TimeOf(bar, static_cast<int>(i)), drum, pattern[i] == 'x' ? level : level * 0.5f, pan);
    }

    // Each side answers the other after three eighths. The second time round, the end already echoes into
    // the beginning.
    void Echo()
    {
        const size_t delay = static_cast<size_t>(m_fBeat * 0.75f * SYNTHESIZER_RATE);
        std::array<std::vector<float>, 2> wet = {
            std::vector<float>(m_nLength), std::vector<float>(m_nLength)};
        std::array<float, 2> damped = {};
        for (int round = 0; round < 2; round++)
            for (size_t i = 0; i < m_nLength; i++)
            {
                const size_t before = (i + m_nLength - delay) % m_nLength;
                for (size_t side = 0; side < 2; side++)
                {
                    damped[side] +=
                        0.4f *
                        ((m_Sides[1 - side][before] * 0.45f + wet[1 - side][before] * 0.5f) - damped[side]);
                    wet[side][i] = damped[side];
                }
            }
        for (size_t side = 0; side < 2; side++)
            for (size_t i = 0; i < m_nLength; i++)
                m_Sides[side][i] += wet[side][i];
    }

    const MusicPiece& m_Piece;
    SynthesizerNoise m_Noise;
    float m_fBeat;
    size_t m_nLength;
    std::array<int, 8> m_Motif = {};
};

} // namespace

std::vector<float> ComposeTrack(int track)
{
    Composer composer(FindPiece(std::to_string(track)));
    composer.Play();
    std::vector<float> music;
    // The menus' music follows itself, that of the missions gives way to another piece.
    if (track >= FIRST_MISSION_TRACK)
        for (auto& side : composer.m_Sides)
            SoftenEnds(side, 0.05f, 2.5f);
    for (size_t i = 0; i < composer.m_Sides[0].size(); i++)
        for (const auto& side : composer.m_Sides)
            music.push_back(side[i]);
    SetPeak(music, 0.6f);
    return music;
}

std::vector<float> ComposeInterlude(std::string_view name)
{
    Composer composer(FindPiece(name));
    composer.Play();
    std::vector<float>& music = composer.m_Sides[0];
    for (size_t i = 0; i < music.size(); i++)
        music[i] += composer.m_Sides[1][i];
    SetPeak(music, 0.5f);
    return music;
}
