#pragma once

#include "Instruments.h"

#include <algorithm>
#include <span>
#include <string_view>

// What one instrument plays from bar to bar, counted from 0. Each character of the notes is a step of time;
// they begin again when they end.
//   '1' to '9'  steps of the scale above the root of the bar's chord
//   'a' to 'z'  steps above the root of the piece; 'A' and on lead up to it from the octave below
//   '-'         the note before goes on
//   '.'         silence
// Of drums, 'x' strikes and 'o' strikes softly.
struct Phrase
{
    Instrument instrument;
    int from;
    int to;
    std::string_view notes;
    float level = 0.5f;
    float levelAtEnd = 0; // 0 stays as loud
    int octave = 0;
    std::string_view chord = "1"; // steps that sound along, in the same manner
};

struct MusicPiece
{
    std::string_view name; // in that of the file
    float tempo;           // beats a minute
    int stepsToBeat;
    int stepsToBar;
    int root;               // as a MIDI note
    std::string_view scale; // half tones above the root, in hexadecimal digits
    int bars;
    std::string_view chords; // steps of the scale, one a bar, again from the start when they end
    float swing;             // of a step by which every second one is late
    float echo;              // in steps
    float hall;              // in seconds
    bool runsOn;             // into itself; otherwise it ends
    std::span<const Phrase> phrases;
};

// Spaces part the bars for the reader.
constexpr bool FillsItsBars(const MusicPiece& piece)
{
    const auto countNotes = [](std::string_view text)
    { return static_cast<int>(std::ranges::count_if(text, [](char note) { return note != ' '; })); };
    return piece.bars % countNotes(piece.chords) == 0 &&
           std::ranges::all_of(piece.phrases, [&](const Phrase& phrase)
               { return phrase.to <= piece.bars && countNotes(phrase.notes) % piece.stepsToBar == 0; });
}

// Of the menus and the headquarters, and the short ones of the briefings.
extern const std::span<const MusicPiece> SCREEN_MUSIC;
extern const std::span<const MusicPiece> MISSION_MUSIC;
