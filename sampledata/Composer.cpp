/*
 * Turns a written score into finished samples. FindPiece picks the piece by name, and an Orchestra
 * plays its phrases note by note into three buffers: the stereo music, what goes to the echo and
 * what goes to the hall. Only when these are full does PlayRoom add the echo and the hall to the
 * music. Then the loudness is evened out, and a piece that does not run on into itself is faded at
 * its end. Stereo samples alternate between left and right.
 */
#include "Composer.h"

#include "PackedWave.h"
#include "Scores.h"
#include "Synthesizer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string>

namespace
{

// How an instrument is placed: from -1, left, to 1, and how much of it comes back as echo and from the hall.
struct Seat
{
    float level;
    float pan;
    float echo;
    float hall;
};

// In the order of the instruments.
constexpr Seat SEATS[] = {
    {0.075f, 0, 0, 0.4f},         // Pad
    {0.060f, -0.3f, 0.1f, 0.5f},  // Strings
    {0.085f, 0.25f, 0.1f, 0.5f},  // Brass
    {0.050f, 0, 0, 0.7f},         // Choir
    {0.045f, 0.2f, 0.3f, 0.6f},   // Flute
    {0.100f, -0.15f, 0.4f, 0.5f}, // Reed
    {0.060f, 0, 0, 0.4f},         // Drone
    {0.120f, 0, 0, 0.05f},        // Bass
    {0.045f, 0, 0, 0.05f},        // DeepBass
    {0.055f, 0.3f, 0.4f, 0.3f},   // Pulse
    {0.140f, -0.2f, 0.2f, 0.3f},  // Piano
    {0.120f, 0.3f, 0.3f, 0.4f},   // Vibraphone
    {0.070f, 0.35f, 0.4f, 0.6f},  // Bell
    {0.090f, -0.4f, 0.2f, 0.8f},  // Glass
    {0.120f, -0.3f, 0.3f, 0.5f},  // Pipe
    {0.070f, 0.1f, 0, 0.6f},      // Gong
    {0.180f, 0.25f, 0.1f, 0.3f},  // LogDrum
    {0.240f, -0.25f, 0.2f, 0.3f}, // Harp
    {0.260f, -0.2f, 0.2f, 0.4f},  // Koto
    {0.380f, 0.05f, 0, 0.1f},     // Contrabass
    {0.160f, 0, 0, 0.05f},        // Kick
    {0.180f, 0.05f, 0, 0.4f},     // Taiko
    {0.180f, -0.3f, 0, 0.3f},     // Tom
    {0.120f, 0.1f, 0, 0.25f},     // Snare
    {0.100f, 0.2f, 0.3f, 0.3f},   // Rim
    {0.070f, 0.15f, 0, 0.15f},    // Brush
    {0.070f, -0.35f, 0, 0.05f},   // Hat
    {0.090f, 0.4f, 0, 0.1f},      // Shaker
    {0.170f, 0, 0.1f, 0.4f},      // Press
    {0.060f, 0.5f, 0.1f, 0.4f},   // Steam
    {0.060f, -0.2f, 0, 0.3f},     // Wind
    {0.050f, 0, 0, 0.4f},         // Swell
    {0.080f, -0.5f, 0.4f, 0.6f},  // Drip
    {0.160f, 0, 0, 0.15f},        // Heart
};

// Spaces only make the scores easier to read. They have to go before signs are counted as steps or
// bars.
std::string WithoutSpaces(std::string_view text)
{
    std::string result(text);
    std::erase(result, ' ');
    return result;
}

// What walls send back: eight ways round the room, each of which leads on into all others.
class Hall
{
public:
    explicit Hall(float seconds)
    {
        for (size_t i = 0; i < WAYS; i++)
        {
            m_Ways[i].resize(LENGTHS[i]);
            // Chosen so that sound falls to a thousandth after the given seconds, whatever way it
            // takes. A way that lasts a tenth of that time keeps about half on each round.
            m_Fades[i] = std::pow(0.001f, static_cast<float>(LENGTHS[i]) / (seconds * SYNTHESIZER_RATE));
        }
    }
    std::array<float, 2> Next(float in)
    {
        m_fDeep += 0.06f * (in - m_fDeep); // which would only boom
        in -= m_fDeep;
        std::array<float, WAYS> heard;
        float all = 0;
        // All ways are read before any is written, because each gets its share of the sum of all.
        for (size_t i = 0; i < WAYS; i++)
        {
            heard[i] = m_Ways[i][m_Places[i]];
            all += heard[i];
        }
        for (size_t i = 0; i < WAYS; i++)
        {
            // Air swallows the high tones first.
            m_Dull[i] += 0.45f * ((heard[i] - all * 2 / WAYS) * m_Fades[i] - m_Dull[i]);
            // Written where it was just read, so it is heard again exactly one length later.
            m_Ways[i][m_Places[i]] = in + m_Dull[i];
            m_Places[i] = m_Places[i] + 1 == LENGTHS[i] ? 0 : m_Places[i] + 1;
        }
        // Even ways go to the left and odd ones to the right, so the sides differ and the hall
        // sounds wide. The changing signs cancel what the ways have in common.
        return {heard[0] - heard[2] + heard[4] - heard[6], heard[1] - heard[3] + heard[5] - heard[7]};
    }

private:
    static constexpr size_t WAYS = 8;
    // All primes, so that the ways seldom come round together, which would be heard as a ringing
    // tone.
    static constexpr size_t LENGTHS[WAYS] = {653, 751, 877, 997, 1129, 1277, 1423, 1597};

    float m_fDeep = 0;
    std::array<std::vector<float>, WAYS> m_Ways;
    std::array<size_t, WAYS> m_Places = {};
    std::array<float, WAYS> m_Fades = {};
    std::array<float, WAYS> m_Dull = {};
};

class Orchestra
{
public:
    explicit Orchestra(const MusicPiece& piece)
        : m_Piece(piece), m_Noise(piece.name), m_nFrames(FramesOf(piece)),
          m_fStep(static_cast<float>(m_nFrames) / SYNTHESIZER_RATE /
                  static_cast<float>(piece.stepsToBar * piece.bars)),
          m_Chords(WithoutSpaces(piece.chords)), m_Music(2 * m_nFrames), m_ToEcho(m_nFrames),
          m_ToHall(m_nFrames)
    {
    }

    // The room has to wait for the last phrase, since late notes may still ring into the
    // beginning. The music is moved out at the end, so an Orchestra plays only once.
    std::vector<float> Play()
    {
        for (const Phrase& phrase : m_Piece.phrases)
            PlayPhrase(phrase);
        PlayRoom();
        return std::move(m_Music);
    }

private:
    // With 16 steps to a bar, 4 to a beat and 8 bars there are 32 beats, which last 16 seconds at
    // a tempo of 120. That is cut down to whole packs of PACKED_FRAMES, and the length of a step
    // is then taken from the result, so that the bars fill it exactly.
    static size_t FramesOf(const MusicPiece& piece)
    {
        const float beats =
            static_cast<float>(piece.stepsToBar * piece.bars) / static_cast<float>(piece.stepsToBeat);
        const size_t frames = SamplesIn(beats * 60 / piece.tempo);
        return frames - frames % PACKED_FRAMES; // nobody hears that it is a little faster
    }

    float PitchOf(int step) const
    {
        const int size = static_cast<int>(m_Piece.scale.size());
        // Division rounds towards zero, so steps below the root need their own case. In a scale of
        // seven, -1 gives octave -1 and the seventh tone, and -7 gives octave -1 and the first.
        const int octave = step >= 0 ? step / size : (step + 1) / size - 1;
        const char half = m_Piece.scale[static_cast<size_t>(step - octave * size)];
        // The scale lists half tones above the root, with a for 10 and b for 11. Notes are
        // numbered so that 69 is the A of 440 Hz.
        const int note = m_Piece.root + 12 * octave + (half <= '9' ? half - '0' : half - 'a' + 10);
        return 440 * std::exp2(static_cast<float>(note - 69) / 12);
    }

    // Small letters are steps of the scale from the root up, capitals the same one octave lower,
    // and digits count from the chord of the bar. With seven tones, chord 6 becomes 5 - 7 = -2,
    // and the note 3 on it gives step 0. The chords start over when there are more bars than
    // chords, so there must be at least one.
    int StepOf(char note, int bar) const
    {
        if (note >= 'a')
            return note - 'a';
        if (note >= 'A')
            return note - 'A' - static_cast<int>(m_Piece.scale.size());
        // The upper chords are taken from below, so that nobody has to leap.
        const int chord = m_Chords[static_cast<size_t>(bar) % m_Chords.size()] - '1';
        return (chord > 3 ? chord - static_cast<int>(m_Piece.scale.size()) : chord) + note - '1';
    }

    void PlayPhrase(const Phrase& phrase)
    {
        const int steps = m_Piece.stepsToBar * (phrase.to - phrase.from);
        const int first = m_Piece.stepsToBar * phrase.from;
        const std::string notes = WithoutSpaces(phrase.notes);
        // A short pattern repeats until the phrase is over. It needs at least one sign.
        const auto note = [&](int step) { return notes[static_cast<size_t>(step) % notes.size()]; };
        for (int step = 0; step < steps; step++)
        {
            if (note(step) == '.' || note(step) == '-')
                continue;
            // Dashes hold the note before them, even where the pattern starts over, but not past
            // the end of the phrase: a--. is one note of three steps and a rest.
            int length = 1;
            while (step + length < steps && note(step + length) == '-')
                length++;
            const float way = static_cast<float>(step) / static_cast<float>(steps);
            // Zero stands for no change, so a phrase cannot be told to fade to nothing this way.
            const float end = phrase.levelAtEnd == 0 ? phrase.level : phrase.levelAtEnd;
            const float level = std::lerp(phrase.level, end, way) * m_Noise.Between(0.85f, 1);
            // Counted from the start of the piece, since the chords go by its bars and not by
            // those of the phrase.
            const int at = first + step;
            // Nobody strikes like a clock.
            const float time = (static_cast<float>(at) + (step % 2 == 1 ? m_Piece.swing : 0)) * m_fStep +
                               m_Noise.Between(0, 0.008f);
            const float seconds = static_cast<float>(length) * m_fStep;
            // Without a pitch the chord does not matter, and an o is struck half as loud.
            // Otherwise each sign of the chord adds its own note, counted in steps of the scale
            // from 1: 135 gives the note itself and those two and four steps above.
            if (!HasPitch(phrase.instrument))
                PlaceNote(phrase.instrument, time, 0, seconds, note(step) == 'o' ? level * 0.5f : level);
            else
                for (const char more : phrase.chord)
                    PlaceNote(phrase.instrument, time,
                        PitchOf(StepOf(note(step), at / m_Piece.stepsToBar) + more - '1') *
                            std::exp2(static_cast<float>(phrase.octave)),
                        seconds, level);
        }
    }

    void PlaceNote(Instrument instrument, float time, float pitch, float seconds, float level)
    {
        // Looked up by the number of the instrument, so a new one needs its row at the same place
        // in SEATS.
        const Seat& seat = SEATS[static_cast<size_t>(instrument)];
        // Only the side turned away gets softer: a pan of 0.3 gives 0.7 on the left and 1 on the
        // right, and the middle gives 1 on both.
        const std::array<float, 2> gains = {std::min(1.0f, 1 - seat.pan), std::min(1.0f, 1 + seat.pan)};
        level *= seat.level;
        if (IsSection(instrument))
            for (const size_t side : {0, 1})
            {
                // A section is played twice, slightly flat on the left and slightly sharp on the
                // right, about 7 cents apart, which makes it sound like several players.
                const float tune = side == 0 ? 0.998f : 1.002f;
                AddNote(PlayNote(instrument, pitch, seconds, tune, m_Noise), time, level, seat,
                    {side == 0 ? gains[0] : 0, side == 1 ? gains[1] : 0});
            }
        else
            AddNote(PlayNote(instrument, pitch, seconds, 1, m_Noise), time, level, seat, gains);
    }

    // What rings on past the end is heard at the beginning when the piece runs on into itself.
    void AddNote(const std::vector<float>& sound, float time, float level, const Seat& seat,
        const std::array<float, 2>& gains)
    {
        size_t at = SamplesIn(time);
        for (const float sample : sound)
        {
            // Tested for each sample, so a sound may pass the end more than once.
            if (at >= m_nFrames)
            {
                if (!m_Piece.runsOn)
                    break;
                at -= m_nFrames;
            }
            // Echo and hall get the value before it is panned, so where an instrument sits does
            // not change how much of it they hear.
            const float value = sample * level;
            m_Music[2 * at] += value * gains[0];
            m_Music[2 * at + 1] += value * gains[1];
            m_ToEcho[at] += value * seat.echo;
            m_ToHall[at] += value * seat.hall;
            at++;
        }
    }

    // The echo goes from side to side. Before a piece that runs on, the room still rings from its end.
    void PlayRoom()
    {
        // At least one, since the ring buffers below must not be empty.
        const size_t delay = std::max<size_t>(1, SamplesIn(m_Piece.echo * m_fStep));
        const size_t before = m_Piece.runsOn ? std::min(m_nFrames, SamplesIn(8)) : 0;
        std::array<std::vector<float>, 2> echo = {std::vector<float>(delay), std::vector<float>(delay)};
        std::array<float, 2> dull = {};
        Hall hall(m_Piece.hall);
        size_t place = 0;
        // A piece that runs on first sends its last seconds, up to 8, through the room unheard.
        // With 20 seconds, that is from second 12 to the end, and then it starts at 0 with the
        // echo and the hall already ringing.
        for (size_t i = 0; i < before + m_nFrames; i++)
        {
            const size_t at = i < before ? m_nFrames - before + i : i - before;
            const std::array<float, 2> heard = {echo[0][place], echo[1][place]};
            // New sound enters only the left line, which feeds the right one. So it is heard on
            // the left after one delay, on the right after two, and then comes back to the left at
            // 0.55. Each pass also dulls it.
            dull[0] += 0.4f * (m_ToEcho[at] + heard[1] * 0.55f - dull[0]);
            dull[1] += 0.4f * (heard[0] - dull[1]);
            echo[0][place] = dull[0];
            echo[1][place] = dull[1];
            place = place + 1 == delay ? 0 : place + 1;
            const auto walls = hall.Next(m_ToHall[at] + 0.3f * (heard[0] + heard[1]));
            if (i >= before)
                for (const size_t side : {0, 1})
                    m_Music[2 * at + side] += heard[side] + 0.3f * walls[side];
        }
    }

    const MusicPiece& m_Piece;
    // Shared by all notes in the order they are played, so a change to one phrase also alters the
    // small chances in those after it.
    SynthesizerNoise m_Noise;
    // Must stay declared before the step length and the buffers, which are set up from it.
    size_t m_nFrames;
    float m_fStep; // in seconds
    std::string m_Chords;
    std::vector<float> m_Music;
    std::vector<float> m_ToEcho;
    std::vector<float> m_ToHall;
};

// All pieces sound as loud as each other, whatever they are played on, and soft places come nearer to the
// others, since there is a fight above them. Small loudspeakers leave out the lowest tones, and the ear makes
// little of them.
void EvenLoudness(std::vector<float>& music)
{
    constexpr float LOUDNESS = 0.07f;
    constexpr float MOST = 0.7f;
    constexpr size_t WINDOW = 2 * 8820; // two fifths of a second
    constexpr size_t AROUND = 5;        // windows on either side

    std::array<float, 2> deep = {};
    // One more than the full windows, so that the rest at the end has a place too.
    const size_t count = music.size() / WINDOW + 1;
    std::vector<float> powers(count);
    for (size_t i = 0; i < music.size(); i++)
    {
        // Each side follows its own low tones, as the samples alternate.
        float& low = deep[i % 2];
        low += 0.03f * (music[i] - low);
        powers[i / WINDOW] += (music[i] - low) * (music[i] - low) / WINDOW;
    }
    std::vector<float> levels(count);
    for (size_t i = 0; i < count; i++)
    {
        // The mean of 11 windows, running round from the end to the beginning. The count is added
        // first to keep the unsigned sum from falling below zero at the first windows, given at
        // least five of them.
        for (size_t other = 0; other <= 2 * AROUND; other++)
            levels[i] += powers[(i + count + other - AROUND) % count] / (2 * AROUND + 1);
        levels[i] = std::sqrt(levels[i]);
    }
    std::vector<float> sorted = levels;
    std::ranges::sort(sorted);
    // Two thirds of the windows are no louder than this, so a single outburst does not set the
    // measure for the piece.
    const float loud = sorted[count * 2 / 3];
    for (size_t i = 0; i < music.size(); i++)
    {
        const size_t window = i / WINDOW;
        const float level =
            std::lerp(levels[window], levels[(window + 1) % count], static_cast<float>(i % WINDOW) / WINDOW);
        // A place as loud as the measure comes out at LOUDNESS. One at a quarter of it gets twice
        // the gain and comes out at half, and below a tenth the gain rises no further, so near
        // silence is not blown up.
        const float gain = LOUDNESS / std::sqrt(loud * std::max(level, loud * 0.1f));
        music[i] = MOST * std::tanh(music[i] * gain / MOST);
    }
}

void FadeAway(std::vector<float>& music)
{
    // Runs backwards from the last sample over five seconds, which the music must at least have.
    // The curve starts and ends gently: halfway it gives 0.25 * 2 = 0.5.
    const size_t count = 2 * SamplesIn(5);
    for (size_t i = 0; i < count; i++)
    {
        const float way = static_cast<float>(i) / static_cast<float>(count);
        music[music.size() - 1 - i] *= way * way * (3 - 2 * way);
    }
}

const MusicPiece& FindPiece(std::string_view name)
{
    // The name only has to contain that of a piece. The first match wins, so a piece whose name is
    // part of another's would have to come after it. Without a match the first piece for the
    // screens is played.
    for (const auto& pieces : {SCREEN_MUSIC, MISSION_MUSIC})
        for (const MusicPiece& piece : pieces)
            if (name.find(piece.name) != std::string_view::npos)
                return piece;
    return SCREEN_MUSIC[0];
}

} // namespace

std::vector<float> ComposeTrack(std::string_view name)
{
    const MusicPiece& piece = FindPiece(name);
    std::vector<float> music = Orchestra(piece).Play();
    // Evened out before the fade, or the soft end would be lifted again.
    EvenLoudness(music);
    if (!piece.runsOn)
        FadeAway(music);
    return music;
}

// The same track with both sides mixed into one. Neither exceeds 0.7 after EvenLoudness, so the
// sum stays within 0.7 * 1.4 = 0.98 and does not clip.
std::vector<float> ComposeInterlude(std::string_view name)
{
    const std::vector<float> music = ComposeTrack(name);
    std::vector<float> both(music.size() / 2);
    for (size_t i = 0; i < both.size(); i++)
        both[i] = 0.7f * (music[2 * i] + music[2 * i + 1]);
    return both;
}
