#pragma once

#include "devices/Mixer.h"
#include "platform/Media.h"

#include <cstdint>
#include <memory>
#include <string_view>

// Plays a film on the back buffer, one step at a time.
class CSmackerPlayer
{
public:
    CSmackerPlayer() = default;
    ~CSmackerPlayer() { Close(); }
    CSmackerPlayer(const CSmackerPlayer&) = delete;
    CSmackerPlayer& operator=(const CSmackerPlayer&) = delete;

    void SetPosition(int x, int y); // of the film's top left corner
    // Fails on files that cannot be played and on pictures above 1024 x 768. Clears the screen. No key or
    // click ends the first milliseconds that must be seen.
    bool Open(std::string_view fileName, uint32_t mustBeSeen = 0);
    // Shows the frame that is due, if one is, and sleeps if not. False when the film is over or the player
    // pressed a key or the left button.
    bool PlayFrame();
    void Close();

private:
    void ShowFrame() const;
    void ReadNextFrame();
    void FeedSound();

    std::unique_ptr<Platform::MediaFile> m_Video;
    Platform::VideoFrame m_Frame; // the next one to be shown
    bool m_bFramesLeft = false;
    uint32_t m_nStart = 0;
    uint32_t m_nMustBeSeen = 0;
    uint32_t m_nEnd = 0;                 // when the last frame has been seen as long as the others
    std::shared_ptr<SoundQueue> m_Sound; // until all of it is decoded
    VoiceId m_nVoice = 0;
    int m_nPosX = 0;
    int m_nPosY = 0;
};

// Cleared while no film may interrupt the game: in a network session, in a game by e-mail and in training.
inline bool g_bMoviesAllowed = true;

// Shows a film in a mode of its own and comes back in 800 x 600 with a black screen. A film that is missing
// or broken is skipped.
void PlayFullScreenMovie(std::string_view path, uint32_t mustBeSeen = 0);
