/*
 * Keeps the music and effects volumes, stores them as settings and passes them to the mixer. Each
 * setter changes its Volume, writes the setting and then applies both groups. Without a mixer the
 * values are still kept, and a later ApplyGameVolumes hands them over.
 */
#include "devices/MixerVolumes.h"

#include "devices/Mixer.h"
#include "platform/Settings.h"

#include <algorithm>

namespace
{

constexpr int32_t STEPS = 22;
constexpr int32_t FULL_LEVEL = 255;
constexpr uint32_t FIRST_STEP = 18; // of a player who never touched the volumes

struct Volume
{
    const char* volumeName = nullptr;
    const char* muteName = nullptr;
    uint8_t level = FULL_LEVEL;
    bool mute = false;
};
Volume g_CDVolume = {"CDVolume", "CDMute"};
Volume g_SFXVolume = {"SFXVolume", "SFXMute"};

void Apply(MixerGroup group, const Volume& volume)
{
    // Muting sends 0 but leaves the level alone, so unmuting brings the old volume back.
    if (g_pMixer)
        g_pMixer->SetLevel(group, volume.mute ? 0 : volume.level);
}

void ApplyBoth()
{
    Apply(MixerGroup::Music, g_CDVolume);
    Apply(MixerGroup::Effects, g_SFXVolume);
}

void Load(Volume& volume)
{
    // Steps above 22 are capped before the conversion, so the result fits a uint8_t. Step 18
    // becomes level 208.
    uint32_t step = FIRST_STEP;
    RegReadDword(volume.volumeName, step);
    volume.level = static_cast<uint8_t>(LevelFromStep(static_cast<int32_t>(std::min<uint32_t>(step, STEPS))));
    uint32_t mute = 0;
    volume.mute = RegReadDword(volume.muteName, mute) && mute != 0;
}

void SetLevel(Volume& volume, uint8_t level)
{
    volume.level = level;
    RegWriteDword(volume.volumeName, static_cast<uint32_t>(StepFromLevel(level)));
    ApplyBoth();
}

void SetMute(Volume& volume, bool mute)
{
    volume.mute = mute;
    RegWriteDword(volume.muteName, mute);
    ApplyBoth();
}

} // namespace

int32_t StepFromLevel(int32_t level)
{
    // Adding half of 255 rounds to the nearest step. This undoes the rounding down in
    // LevelFromStep: 18 becomes 208, and 4703 / 255 gives 18 again.
    return std::min((FULL_LEVEL / 2 + level * STEPS) / FULL_LEVEL, STEPS);
}
int32_t LevelFromStep(int32_t step)
{
    return step * FULL_LEVEL / STEPS;
}

void LoadGameVolumes()
{
    Load(g_CDVolume);
    Load(g_SFXVolume);
    ApplyBoth();
}

uint8_t GetCDVolume()
{
    return g_CDVolume.level;
}
uint8_t GetWaveVolume()
{
    return g_SFXVolume.level;
}
bool GetCDMute()
{
    return g_CDVolume.mute;
}
bool GetSFXMute()
{
    return g_SFXVolume.mute;
}

void SetCDVolume(uint8_t level)
{
    SetLevel(g_CDVolume, level);
}
void SetSFXVolume(uint8_t level)
{
    SetLevel(g_SFXVolume, level);
}
void SetCDMute(bool mute)
{
    SetMute(g_CDVolume, mute);
}
void SetSFXMute(bool mute)
{
    SetMute(g_SFXVolume, mute);
}

void RestoreMixerLevels()
{
    if (g_pMixer)
        g_pMixer->SetSilent(true);
}

void ApplyGameVolumes()
{
    // The levels are handed over first, so the sound returns at the current volumes.
    ApplyBoth();
    if (g_pMixer)
        g_pMixer->SetSilent(false);
}
