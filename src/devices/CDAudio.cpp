/*
 * Plays numbered music files through the mixer, decoding each a little ahead of what is heard.
 * Open collects the files and joins the event pump; from then on Update keeps the queue filled and
 * notices when the voice has ended. PlayTrack opens the new track at once but, during a fade,
 * parks it in m_Next until Update finds the old voice silent. A voice of 0 means that nothing
 * plays and Update has nothing to do.
 */
#include "devices/CDAudio.h"

#include "devices/MixerVolumes.h"
#include "platform/Audio.h"
#include "platform/Files.h"
#include "services/Pacing.h"
#include "services/Random.h"
#include "services/Report.h"

#include <charconv>
#include <cstdio>
#include <utility>

CCDAudio* g_pCDAudio = nullptr;

namespace
{

constexpr uint8_t NO_TRACK = 0;
constexpr uint8_t STOP_TRACK = 255;
constexpr size_t PLAYLIST_SIZE = 100;
constexpr size_t FRAMES_AHEAD = 3 * Platform::AUDIO_RATE; // bridges a long step of a load
constexpr uint32_t FADE_MILLISECONDS_PER_STEP = 20;

// "02.wav", "Track 3.ogg": the first number in the name is the track's.
int32_t TrackNumber(const std::string& name)
{
    // A name without digits, or with a number too large for the type, gives 0, which Open passes
    // over. "Disc 2 Track 5.ogg" counts as 2.
    const size_t digit = name.find_first_of("0123456789");
    int32_t number = 0;
    if (digit != std::string::npos)
        std::from_chars(name.data() + digit, name.data() + name.size(), number);
    return number;
}

void UpdateMusic()
{
    if (g_pCDAudio)
        g_pCDAudio->Update();
}

} // namespace

CCDAudio::~CCDAudio()
{
    RemovePumpStep(UpdateMusic);
    if (g_pMixer)
        g_pMixer->Stop(m_nVoice);
}

bool CCDAudio::Open()
{
    // A second call after a success must not add the pump step again.
    if (!m_TrackFiles.empty())
        return false;
    for (const Platform::FolderEntry& entry : Platform::ListFolder("music"))
    {
        const int32_t number = TrackNumber(entry.name);
        // 255 is left out because PlayTrack takes it as the order to stop.
        if (entry.isFolder || number < 2 || number >= STOP_TRACK)
            continue;
        // File 7 makes the list 8 long; gaps hold empty names, which HasTrack reports as missing.
        // Of two files with the same number, the one listed later stays.
        if (m_TrackFiles.size() <= static_cast<size_t>(number))
            m_TrackFiles.resize(static_cast<size_t>(number) + 1);
        m_TrackFiles[static_cast<size_t>(number)] = "music/" + entry.name;
    }
    if (m_TrackFiles.empty())
        return false;
    AddPumpStep(UpdateMusic);
    return true;
}

bool CCDAudio::HasTrack(uint8_t track) const
{
    return track < m_TrackFiles.size() && !m_TrackFiles[track].empty();
}

bool CCDAudio::PlayTrack(uint8_t track, bool fadeDown, bool loop)
{
    char text[40];
    std::snprintf(text, sizeof text, "Playing Audio Track %d\n", track);
    DebugPrint(text);
    if (track == STOP_TRACK)
        DebugPrint("255 Track\n");
    if (fadeDown)
        DebugPrint("Fading Down\n");
    if (m_TrackFiles.empty() || !g_pMixer)
        return false;

    // A track still waiting behind an earlier fade is dropped: the latest request wins.
    m_Next = {};
    m_nCurrentTrack = track;
    // Must be set before OpenTrack, whose DecodeAhead may already reach the end of a short track
    // and decide whether to rewind it.
    m_bLoop = loop;
    if (HasTrack(track))
        m_Next = OpenTrack(m_TrackFiles[track]);
    // A track that is missing or can't be decoded still ends the music that plays, but is reported
    // as a failure.
    const bool done = m_Next.queue || track == NO_TRACK || track == STOP_TRACK;

    // The louder the music, the longer the fade: volume step 10 takes 200 ms. At step 0 there is
    // nothing to fade.
    const uint32_t fade = FADE_MILLISECONDS_PER_STEP * static_cast<uint32_t>(StepFromLevel(GetCDVolume()));
    // A fade already under way is not begun anew; only what follows it has changed.
    if (!fadeDown || fade == 0)
        g_pMixer->Stop(m_nVoice);
    else if (!m_bFading)
        g_pMixer->FadeOut(m_nVoice, fade);
    m_bFading = g_pMixer->IsPlaying(m_nVoice);
    if (!m_bFading)
        StartNext();
    return done;
}

CCDAudio::MusicTrack CCDAudio::OpenTrack(const std::string& path) const
{
    MusicTrack track = {Platform::MediaFile::Open(path), std::make_shared<SoundQueue>()};
    if (!track.file)
        return {};
    DecodeAhead(track);
    // Decoding before the start shows whether there is anything to hear, and gives the mixer a
    // supply from its first moment.
    return track.queue->FramesWaiting() > 0 ? std::move(track) : MusicTrack();
}

void CCDAudio::DecodeAhead(MusicTrack& track) const
{
    if (!track.file || track.queue->DecodeAhead(*track.file, FRAMES_AHEAD))
        return;
    // Music that follows itself does so without a pause.
    if (m_bLoop && m_Playlist.empty() && track.queue->FramesWaiting() > 0)
        track.file->Rewind();
    else
    {
        // With the file gone, later calls return at once and the voice can run out.
        track.queue->Finish();
        track.file.reset();
    }
}

void CCDAudio::StartNext()
{
    m_bFading = false;
    m_Track = std::exchange(m_Next, {});
    // Relies on its callers, PlayTrack and Update, to have checked g_pMixer.
    m_nVoice = m_Track.queue ? g_pMixer->Play(m_Track.queue, MixerGroup::Music) : 0;
}

bool CCDAudio::Stop()
{
    m_Next = {};
    if (m_bFading || m_nVoice == 0)
        return false;
    g_pMixer->Stop(m_nVoice);
    // Without a voice Update returns early, so even looping music does not come back.
    m_nVoice = 0;
    return true;
}

bool CCDAudio::AddToPlaylist(uint8_t track)
{
    if (!HasTrack(track) || m_Playlist.size() >= PLAYLIST_SIZE)
        return false;
    // A track may be added twice and is then drawn twice as often.
    m_Playlist.push_back(track);
    return true;
}

void CCDAudio::Update()
{
    if (m_nVoice == 0 || !g_pMixer)
        return;
    DecodeAhead(m_Track);
    if (g_pMixer->IsPlaying(m_nVoice))
        return;
    if (m_bFading)
    {
        StartNext();
        return;
    }
    m_nVoice = 0;
    // Only a track that ended by itself gets here. A playlist of three draws index 0 to 2,
    // possibly the same track again, and the draw becomes the current track.
    if (m_bLoop)
        PlayTrack(m_Playlist.empty() ? m_nCurrentTrack
                                     : m_Playlist[static_cast<size_t>(CosmeticRand()) % m_Playlist.size()],
            false, true);
}
