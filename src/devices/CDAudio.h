#pragma once

#include "devices/Mixer.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// The music: numbered files in the folder "music" of the data. They are counted like the tracks of a disc
// whose first track holds data, so music starts at 2.
class CCDAudio
{
public:
    CCDAudio() = default;
    ~CCDAudio();
    CCDAudio(const CCDAudio&) = delete;
    CCDAudio& operator=(const CCDAudio&) = delete;

    // False when there is no music; every PlayTrack then fails and the game goes on without.
    bool Open();

    // Answers at once. With fadeDown the music that plays fades out first; with loop, music goes on after the
    // track's end: a random one of the playlist or, when that is empty, the same again. Track 0 or 255 only
    // stops.
    bool PlayTrack(uint8_t track, bool fadeDown, bool loop);
    // Lets a fade that runs finish.
    bool Stop();
    uint8_t CurrentTrack() const { return m_nCurrentTrack; } // the one last asked for

    bool AddToPlaylist(uint8_t track); // at most 100
    void ClearPlaylist() { m_Playlist.clear(); }

    // Decodes and starts what is due; the event pump calls it.
    void Update();

private:
    struct MusicTrack
    {
        std::unique_ptr<Platform::MediaFile> file; // until all of it is decoded
        std::shared_ptr<SoundQueue> queue;
    };

    bool HasTrack(uint8_t track) const;
    MusicTrack OpenTrack(const std::string& path) const; // empty when nothing can be heard
    void DecodeAhead(MusicTrack& track) const;
    void StartNext();

    std::vector<std::string> m_TrackFiles; // by track number; empty where there is none
    std::vector<uint8_t> m_Playlist;
    VoiceId m_nVoice = 0;
    MusicTrack m_Track; // plays, or did last
    MusicTrack m_Next;  // opened already, starts when the fade is over
    uint8_t m_nCurrentTrack = 0;
    bool m_bLoop = false;
    bool m_bFading = false;
};

extern CCDAudio* g_pCDAudio;
