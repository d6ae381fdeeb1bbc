/*
 * Carries on/off switches between the game's global flags and their stored text. AllOptions pairs
 * each stored name with a pointer to its flag, and loading and saving both walk that table, so a
 * new switch needs just one new row. The table is built afresh on each call, because two of its
 * rows exist only while g_pDirectInput is set.
 */
#include "interface/Options.h"

#include "devices/DirectInput.h"
#include "devices/SoundEffects.h"
#include "platform/Settings.h"
#include "services/GameFlags.h"
#include "services/IniFile.h"

#include <string>
#include <vector>

namespace
{

struct Option
{
    const char* name;
    bool* value;
};

std::vector<Option> AllOptions()
{
    std::vector<Option> options = {
        {"Translucent", &g_DetailOptions.translucent},
        {"Dynamic", &g_DetailOptions.dynamicLights},
        {"Shadows", &g_DetailOptions.shadows},
        {"Playfield", &g_DetailOptions.playfield},
        {"Particle", &g_DetailOptions.particles},
        {"ExplosionTrails", &g_DetailOptions.explosionTrails},
        {"AnimatedLights", &g_DetailOptions.animatedLights},
        {"ReplaySave", &g_GameOptions.keepReplays},
        {"InterfaceSpeech", &g_GameOptions.interfaceSpeech},
        {"ReverseStero", &g_SoundSurroundings.reverseStereo},
        {"ForceFeedback", &g_GameOptions.forceFeedback},
        {"PauseMode", &g_GameOptions.pauseMode},
    };
    // Without this object the two mouse switches are neither loaded nor saved, and what is stored
    // for them stays as it is.
    if (g_pDirectInput)
    {
        options.push_back({"IntelliMouse", &g_pDirectInput->m_bIntelliMouse});
        options.push_back({"ReverseButtons", &g_pDirectInput->m_bSwapButtons});
    }
    return options;
}

} // namespace

void LoadOptions()
{
    constexpr size_t LONGEST_NUMBER = 12;
    for (const Option& option : AllOptions())
    {
        std::string text;
        if (!RegReadString(option.name, text, LONGEST_NUMBER))
            continue;
        std::string_view rest = text;
        // Text that yields no number leaves the flag alone; 0 clears it and any other number sets
        // it.
        if (const auto number = TakeNumber(rest))
            *option.value = *number != 0;
    }
}

void SaveOptions()
{
    for (const Option& option : AllOptions())
        RegWriteString(option.name, *option.value ? "1" : "0");
}
