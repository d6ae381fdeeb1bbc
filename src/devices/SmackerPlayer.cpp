/*
 * Plays a film by polling: opening decodes the first frame and fills the sound queue, and later
 * steps show the waiting frame once its time has come, then decode the next. Times count in
 * milliseconds from one start moment, so the picture follows the clock while the mixer plays the
 * queue. The full-screen routine runs this loop in its own display mode and puts the CD track and
 * the input state in order afterwards.
 */
#include "devices/SmackerPlayer.h"

#include "devices/CDAudio.h"
#include "devices/DirectInput.h"
#include "display/DirectDraw.h"
#include "platform/Audio.h"
#include "platform/Clock.h"
#include "platform/Window.h"
#include "services/Pacing.h"
#include "services/Report.h"

#include <algorithm>
#include <string>

constexpr int MAX_FILM_WIDTH = 1024;
constexpr int MAX_FILM_HEIGHT = 768;
constexpr uint32_t PUMP_INTERVAL = 10;
constexpr size_t SOUND_AHEAD = Platform::AUDIO_RATE / 2; // bridges a slow frame
constexpr uint32_t LONGEST_DELAY = 2000;

// Alt alone does not: it begins Alt and Return, which changes to full screen and back.
static bool EndsFilm(int key)
{
    return key != -1 && key != SCAN_LEFT_ALT && key != SCAN_RIGHT_ALT;
}

void CSmackerPlayer::SetPosition(int x, int y)
{
    m_nPosX = x;
    m_nPosY = y;
}

bool CSmackerPlayer::Open(std::string_view fileName, uint32_t mustBeSeen)
{
    Close();
    if (!g_lpDirectDraw)
        return false;
    m_Video = Platform::MediaFile::Open(fileName);
    if (m_Video)
        ReadNextFrame();
    // m_bFramesLeft is tested first: Close has cleared it, so when no file was opened the test
    // ends before m_Video is used.
    if (!m_bFramesLeft || m_Video->Width() > MAX_FILM_WIDTH || m_Video->Height() > MAX_FILM_HEIGHT)
    {
        Close();
        return false;
    }

    g_lpDirectDraw->ClearSurface(BACK_BUFFER);
    g_lpDirectDraw->CopyBackToPrimary();
    if (g_pDirectInput)
    {
        // The click that led here must not end the film.
        g_pDirectInput->ReadKeyboard();
        g_pDirectInput->ProcessMouseEvents();
    }
    if (m_Video->HasAudio() && g_pMixer)
    {
        // The local pointer is needed because FeedSound drops m_Sound at once when a short track
        // is decoded in one go; the mixer must still get the queue.
        const auto sound = std::make_shared<SoundQueue>();
        m_Sound = sound;
        FeedSound();
        m_nVoice = g_pMixer->Play(sound, MixerGroup::Effects);
    }
    m_nStart = Platform::Milliseconds();
    m_nMustBeSeen = mustBeSeen;
    return true;
}

void CSmackerPlayer::Close()
{
    if (m_nVoice != 0 && g_pMixer)
        g_pMixer->Stop(m_nVoice);
    m_nVoice = 0;
    m_Sound.reset();
    m_Video.reset();
    m_Frame = {};
    m_bFramesLeft = false;
}

bool CSmackerPlayer::PlayFrame()
{
    if (!m_Video)
        return false;
    PumpEvents();
    if (Platform::QuitRequested())
        return false;
    if (g_pDirectInput)
    {
        g_pDirectInput->ReadKeyboard();
        g_pDirectInput->ProcessMouseEvents();
        const bool isEnough =
            EndsFilm(g_pDirectInput->m_nLastKey) || (g_pDirectInput->GetMouseButtonsPressed() & 1) != 0;
        if (isEnough && Platform::Milliseconds() - m_nStart >= m_nMustBeSeen)
            return false;
    }
    FeedSound();

    uint32_t now = Platform::Milliseconds() - m_nStart;
    const uint32_t due = m_bFramesLeft ? m_Frame.time : m_nEnd;
    // A small delay is caught up by showing late frames one after another without waiting. Beyond
    // 2000 ms the start moves instead: with now at 65000 and a frame due at 5000, m_nStart grows
    // by 60000 and the frame is shown at once.
    if (now > due + LONGEST_DELAY) // the computer has slept, and the sound with it
    {
        m_nStart += now - due;
        now = due;
    }
    if (now < due)
    {
        Platform::WaitForEvent(std::min(due - now, PUMP_INTERVAL));
        return true;
    }
    if (!m_bFramesLeft)
        return false;
    ShowFrame();
    ReadNextFrame();
    return true;
}

void CSmackerPlayer::ReadNextFrame()
{
    const uint32_t shown = m_Frame.time;
    m_bFramesLeft = m_Video->ReadVideo(m_Frame);
    // The last frame is given the length of the step before it: frames at 100 and 200 set the end
    // to 300. The minimum keeps the unsigned difference from wrapping if a time runs backwards.
    if (m_bFramesLeft)
        m_nEnd = m_Frame.time + (m_Frame.time - std::min(shown, m_Frame.time));
}

void CSmackerPlayer::ShowFrame() const
{
    const int width = m_Video->Width();
    const PixelView shown = BackBuffer().Part(m_nPosX, m_nPosY, width, m_Video->Height());
    // With m_nPosX at -20 the copy starts at picture column 20, which lands on screen column 0.
    const int firstColumn = std::max(-m_nPosX, 0);
    const int firstRow = std::max(-m_nPosY, 0);
    for (int y = 0; y < shown.height; ++y)
        std::copy_n(
            m_Frame.pixels.data() + size_t(firstRow + y) * width + firstColumn, shown.width, shown.At(0, y));
    g_lpDirectDraw->CopyBackToPrimary();
}

void CSmackerPlayer::FeedSound()
{
    if (m_Sound && !m_Sound->DecodeAhead(*m_Video, SOUND_AHEAD))
    {
        // Only the player's share of the queue is dropped; m_nVoice stays, so Close can still stop
        // what is being heard.
        m_Sound->Finish();
        m_Sound.reset();
    }
}

void PlayFullScreenMovie(std::string_view path, uint32_t mustBeSeen)
{
    if (!g_bMoviesAllowed || !g_lpDirectDraw)
        return;

    g_lpDirectDraw->ChangeMode(640, 480);
    CSmackerPlayer player;
    if (player.Open(path, mustBeSeen))
    {
        // Read before the CD is stopped, so that the same track can be started again after the
        // film.
        const uint8_t track = g_pCDAudio ? g_pCDAudio->CurrentTrack() : 0;
        if (g_pCDAudio)
        {
            g_pCDAudio->PlayTrack(255, true, false);
            g_pCDAudio->Stop();
        }
        while (player.PlayFrame())
        {
        }
        player.Close();
        if (g_pCDAudio)
            g_pCDAudio->PlayTrack(track, false, true);
        if (g_pDirectInput)
        {
            // Nor may the key or click that ended the film do anything on the next screen.
            g_pDirectInput->ClearKeys();
            g_pDirectInput->ClearMouseButtons();
        }
    }
    else
        ReportWarning("The film %s cannot be played.\n", std::string(path).c_str());

    g_lpDirectDraw->ClearSurface(BACK_BUFFER);
    g_lpDirectDraw->CopyBackToPrimary();
    g_lpDirectDraw->SetMode(800, 600);
}
