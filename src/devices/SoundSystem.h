#pragma once

#include "devices/Mixer.h"

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

class CAwfArchive;

constexpr uint16_t NO_SOUND = 65535;

// The sounds of the archive "data/sfx/soundfx.awf" by small numbers: static sounds, loaded once and played as
// often as needed, and streams, which are played once from their start and then freed. The two kinds count
// separately. Every operation fails, without harm, for a number that is not in use and while there is no
// sound.
class CSoundSystem
{
public:
    CSoundSystem();
    ~CSoundSystem();
    CSoundSystem(const CSoundSystem&) = delete;
    CSoundSystem& operator=(const CSoundSystem&) = delete;

    // Needs the mixer. Not enabled, the game runs silent.
    bool Initialise(bool enable);
    bool IsInitialised() const { return m_bInitialised; }

    // Static sounds always count as 22050 Hz, 16 bits, mono, whatever their file says.
    bool LoadSound(std::string_view entryName, uint16_t& handle);
    bool DuplicateSound(uint16_t handle, uint16_t& newHandle);
    bool FreeSound(uint16_t handle);
    bool PlaySound(uint16_t handle, bool loop); // one that plays already carries on
    bool StopSound(uint16_t handle);
    bool SetSoundParams(uint16_t handle, uint8_t flags, const SoundParams& params);
    bool IsSoundPlaying(uint16_t handle) const;

    // Streams keep the format of their file.
    bool PlayStreamedFile(
        std::string_view entryName, uint32_t& handle, uint8_t flags, const SoundParams& params);
    bool FreeStream(uint32_t handle);
    bool StopStream(uint32_t handle);
    bool SetStreamParams(uint32_t handle, uint8_t flags, const SoundParams& params);
    bool IsStreamPlaying(uint32_t handle) const;

    void FreeAllSounds();

private:
    struct StaticSound
    {
        uint16_t handle = NO_SOUND;
        std::shared_ptr<const SoundData> data;
        SoundParams params;
        VoiceId voice = 0;
    };
    struct SoundStream
    {
        uint32_t handle = 0;
        VoiceId voice = 0;
    };

    StaticSound* FindSound(uint16_t handle);
    const SoundStream* FindStream(uint32_t handle) const;
    uint16_t AddSound(std::shared_ptr<const SoundData> data);

    std::unique_ptr<CAwfArchive> m_Archive;
    std::vector<StaticSound> m_Sounds;
    std::vector<SoundStream> m_Streams;
    uint16_t m_nNextSound = 1;
    uint32_t m_nNextStream = 0;
    bool m_bInitialised = false;
};

extern CSoundSystem* g_pSoundSystem;
