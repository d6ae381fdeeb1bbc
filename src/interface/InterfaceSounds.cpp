/*
 * Plays the interface's click, refusal and spoken words, and stays silent while there is no sound
 * effects object.
 */
#include "interface/InterfaceSounds.h"

#include "devices/SoundEffects.h"
#include "services/GameFlags.h"

void PlayClick()
{
    constexpr SoundEffectId CLICK = 11;
    if (g_pSoundEffects)
        g_pSoundEffects->Play(CLICK);
}

void PlayRefusal()
{
    constexpr SoundEffectId REFUSAL = 187;
    if (g_pSoundEffects)
        g_pSoundEffects->Play(REFUSAL);
}

// Buttons without a word pass 0, which plays nothing.
void SpeakWord(SoundEffectId word)
{
    if (g_pSoundEffects && word != 0 && g_GameOptions.interfaceSpeech)
        g_pSoundEffects->PlayStreamed(word, false);
}
