#include "devices/CDAudio.h"

#include "devices/MixerVolumes.h"
#include "platform/Files.h"
#include "platform/Media.h"
#include "services/Pacing.h"
#include "services/Random.h"
#include "services/Report.h"

#include <atomic>
#include <charconv>
#include <cstdio>

CCDAudio* g_pCDAudio = nullptr;

namespace
{

constexpr uint8_t NO_TRACK = 0;
constexpr uint8_t STOP_TRACK = 255;
constexpr size_t PLAYLIST_SIZE = 100;
constexpr uint32_t FADE_MILLISECONDS_PER_STEP = 20;

// "02.wav", "Track 3.ogg": the first number in the name is the track's.
int32_t TrackNumber(const std::string& name)
{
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

class CCDAudio::MusicTrack : public SoundSource
{
public:
    explicit MusicTrack(std::unique_ptr<Platform::MediaFile> file) : m_File(std::move(file)) {}

    size_t Read(std::span<int16_t> interleaved) override
    {
        size_t frames = m_File->ReadAudio(interleaved);
        if (m_bRepeats && frames < interleaved.size() / 2)
        {
            m_File->Rewind();
            frames += m_File->ReadAudio(interleaved.subspan(frames * 2));
        }
        return frames;
    }

    std::atomic<bool> m_bRepeats = false; // without a pause

private:
    std::unique_ptr<Platform::MediaFile> m_File;
};

CCDAudio::~CCDAudio()
{
    RemovePumpStep(UpdateMusic);
    if (g_pMixer)
        g_pMixer->Stop(m_nVoice);
}

bool CCDAudio::Open()
{
    if (!m_TrackFiles.empty())
        return false;
    for (const Platform::FolderEntry& entry : Platform::ListFolder("music"))
    {
        const int32_t number = TrackNumber(entry.name);
        if (entry.isFolder || number < 2 || number >= STOP_TRACK)
            continue;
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

    m_Next = nullptr;
    m_nCurrentTrack = track;
    m_bLoop = loop;
    if (HasTrack(track))
        if (auto file = Platform::MediaFile::Open(m_TrackFiles[track]); file && file->HasAudio())
            m_Next = std::make_shared<MusicTrack>(std::move(file));
    const bool done = m_Next || track == NO_TRACK || track == STOP_TRACK;

    const uint32_t fade = FADE_MILLISECONDS_PER_STEP * static_cast<uint32_t>(StepFromLevel(GetCDVolume()));
    if (!fadeDown || fade == 0)
        g_pMixer->Stop(m_nVoice);
    else if (!m_bFading)
        g_pMixer->FadeOut(m_nVoice, fade);
    m_bFading = g_pMixer->IsPlaying(m_nVoice);
    if (!m_bFading)
        StartNext();
    return done;
}

void CCDAudio::StartNext()
{
    m_bFading = false;
    m_Track = std::move(m_Next);
    m_nVoice = m_Track ? g_pMixer->Play(m_Track, MixerGroup::Music) : 0;
}

bool CCDAudio::Stop()
{
    m_Next = nullptr;
    if (m_bFading || m_nVoice == 0)
        return false;
    g_pMixer->Stop(m_nVoice);
    m_nVoice = 0;
    return true;
}

bool CCDAudio::AddToPlaylist(uint8_t track)
{
    if (!HasTrack(track) || m_Playlist.size() >= PLAYLIST_SIZE)
        return false;
    m_Playlist.push_back(track);
    return true;
}

void CCDAudio::Update()
{
    if (m_nVoice == 0 || !g_pMixer)
        return;
    m_Track->m_bRepeats = m_bLoop && m_Playlist.empty();
    if (g_pMixer->IsPlaying(m_nVoice))
        return;
    if (m_bFading)
    {
        StartNext();
        return;
    }
    m_nVoice = 0;
    if (m_bLoop)
        PlayTrack(m_Playlist.empty() ? m_nCurrentTrack
                                     : m_Playlist[static_cast<size_t>(CosmeticRand()) % m_Playlist.size()],
            false, true);
}
