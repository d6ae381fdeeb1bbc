/*
 * Keeps two lists, loaded sounds and streams, that map small handles to voices of the mixer.
 * Loading reads an archive entry into shared sample data, so duplicates cost no further copy,
 * while a stream is read and started in one call. Nearly every operation looks up its handle first
 * and fails when there is none. Entries are added only once Initialise has found a mixer, and the
 * mixer must stay as long as they are used.
 */
#include "devices/SoundSystem.h"

#include "devices/WaveFile.h"
#include "services/SoundArchive.h"

#include <algorithm>

CSoundSystem* g_pSoundSystem = nullptr;

namespace
{

// One below NO_SOUND, so that value is never given out; 0 is not used either, and numbers run from
// 1 to 65534.
constexpr uint16_t LAST_SOUND = 65534;
constexpr uint32_t STREAM_HANDLES = 30000;

// Gives null for an unknown handle. The pointer leads into the vector and holds only until an
// entry is added or removed.
template <class List> auto FindHandle(List& list, uint32_t handle)
{
    const auto found = std::find_if(
        list.begin(), list.end(), [handle](const auto& sound) { return sound.handle == handle; });
    return found == list.end() ? nullptr : &*found;
}

} // namespace

CSoundSystem::CSoundSystem() : m_Archive(std::make_unique<CAwfArchive>("data/sfx/soundfx.awf")) {}

// Defined here, where CAwfArchive is a complete type, as the unique_ptr to it requires.
CSoundSystem::~CSoundSystem()
{
    FreeAllSounds();
}

bool CSoundSystem::Initialise(bool enable)
{
    m_bInitialised = enable && g_pMixer != nullptr;
    // True means that the state is the one asked for: switching off succeeds, and switching on
    // without a mixer fails.
    return m_bInitialised == enable;
}

CSoundSystem::StaticSound* CSoundSystem::FindSound(uint16_t handle)
{
    return FindHandle(m_Sounds, handle);
}

const CSoundSystem::SoundStream* CSoundSystem::FindStream(uint32_t handle) const
{
    return FindHandle(m_Streams, handle);
}

uint16_t CSoundSystem::AddSound(std::shared_ptr<const SoundData> data)
{
    StaticSound sound;
    sound.data = std::move(data);
    // After a long evening the numbers start again, and the first may still be in use.
    do
    {
        sound.handle = m_nNextSound;
        m_nNextSound = m_nNextSound == LAST_SOUND ? 1 : m_nNextSound + 1;
    } while (FindSound(sound.handle));
    m_Sounds.push_back(sound);
    return sound.handle;
}

bool CSoundSystem::LoadSound(std::string_view entryName, uint16_t& handle)
{
    if (!m_bInitialised)
        return false;
    const DataStreamPtr file = m_Archive->OpenEntryStream(entryName);
    auto data = file ? ReadWaveAsEffect(file->Bytes()) : std::nullopt;
    if (!data)
        return false;
    // The caller's handle is written only on success, which lets CSoundEffects::Load try again
    // later.
    handle = AddSound(std::make_shared<const SoundData>(std::move(*data)));
    return true;
}

bool CSoundSystem::DuplicateSound(uint16_t handle, uint16_t& newHandle)
{
    const StaticSound* sound = FindSound(handle);
    if (!sound)
        return false;
    // The copy shares the samples but gets default parameters and no voice, so it is set and
    // played independently of the first.
    newHandle = AddSound(sound->data);
    return true;
}

bool CSoundSystem::FreeSound(uint16_t handle)
{
    // Stopped before it is erased, because the entry holds the only record of its voice.
    if (!StopSound(handle))
        return false;
    std::erase_if(m_Sounds, [handle](const StaticSound& sound) { return sound.handle == handle; });
    return true;
}

bool CSoundSystem::PlaySound(uint16_t handle, bool loop)
{
    StaticSound* sound = FindSound(handle);
    if (!sound)
        return false;
    // A voice that has ended is replaced by a new one with the stored parameters. The result is
    // false when the mixer gives voice 0.
    if (!g_pMixer->IsPlaying(sound->voice))
        sound->voice = g_pMixer->Play(sound->data, sound->params, loop);
    return sound->voice != 0;
}

bool CSoundSystem::StopSound(uint16_t handle)
{
    const StaticSound* sound = FindSound(handle);
    if (!sound)
        return false;
    g_pMixer->Stop(sound->voice);
    return true;
}

bool CSoundSystem::SetSoundParams(uint16_t handle, uint8_t flags, const SoundParams& params)
{
    StaticSound* sound = FindSound(handle);
    if (!sound)
        return false;
    // Stored for later plays and also passed to the present voice, so it works before the start
    // and during it.
    sound->params.Set(flags, params);
    g_pMixer->SetParams(sound->voice, flags, params);
    return true;
}

bool CSoundSystem::IsSoundPlaying(uint16_t handle) const
{
    const StaticSound* sound = FindHandle(m_Sounds, handle);
    return sound && g_pMixer->IsPlaying(sound->voice);
}

bool CSoundSystem::PlayStreamedFile(
    std::string_view entryName, uint32_t& handle, uint8_t flags, const SoundParams& params)
{
    if (!m_bInitialised)
        return false;
    const DataStreamPtr file = m_Archive->OpenEntryStream(entryName);
    auto data = file ? ReadWave(file->Bytes()) : std::nullopt;
    if (!data)
        return false;
    SoundParams own;
    // The file's rate comes first, so the caller's parameters can replace it where the flags say
    // so.
    own.frequency = data->rate;
    own.Set(flags, params);
    SoundStream stream;
    stream.voice =
        g_pMixer->Play(std::make_shared<const SoundData>(std::move(*data)), own, flags & SOUND_LOOP);
    // Numbers go from 29999 back to 0 and skip those in use. Unlike with static sounds, 0 is a
    // valid handle here.
    do
    {
        stream.handle = m_nNextStream;
        m_nNextStream = (m_nNextStream + 1) % STREAM_HANDLES;
    } while (FindStream(stream.handle));
    m_Streams.push_back(stream);
    handle = stream.handle;
    return true;
}

bool CSoundSystem::FreeStream(uint32_t handle)
{
    if (!StopStream(handle))
        return false;
    std::erase_if(m_Streams, [handle](const SoundStream& stream) { return stream.handle == handle; });
    return true;
}

bool CSoundSystem::StopStream(uint32_t handle)
{
    const SoundStream* stream = FindStream(handle);
    if (!stream)
        return false;
    g_pMixer->Stop(stream->voice);
    return true;
}

bool CSoundSystem::SetStreamParams(uint32_t handle, uint8_t flags, const SoundParams& params)
{
    const SoundStream* stream = FindStream(handle);
    if (!stream)
        return false;
    // Nothing is stored, since a stream is started only once.
    g_pMixer->SetParams(stream->voice, flags, params);
    return true;
}

bool CSoundSystem::IsStreamPlaying(uint32_t handle) const
{
    const SoundStream* stream = FindStream(handle);
    return stream && g_pMixer->IsPlaying(stream->voice);
}

void CSoundSystem::FreeAllSounds()
{
    // Without a mixer nothing was ever loaded; after it is gone nothing is heard.
    if (g_pMixer)
    {
        for (const StaticSound& sound : m_Sounds)
            g_pMixer->Stop(sound.voice);
        for (const SoundStream& stream : m_Streams)
            g_pMixer->Stop(stream.voice);
    }
    // The counters are not reset, so a handle from before does not soon match a new sound.
    m_Sounds.clear();
    m_Streams.clear();
}
