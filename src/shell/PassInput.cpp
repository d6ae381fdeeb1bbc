#include "shell/PassInput.h"

#include "devices/DirectInput.h"
#include "devices/Mixer.h"
#include "display/DirectDraw.h"
#include "display/Screenshot.h"
#include "interface/InGameInterface.h"
#include "map/Playfield.h"
#include "mission/level/Level.h"
#include "network/Network.h"
#include "services/GameFlags.h"
#include "services/Pacing.h"
#include "services/Report.h"

#include <cstdio>
#include <memory>

namespace
{

// Tells the player that a screenshot was written, on every screen: four short tones.
void Beep()
{
    if (!g_pMixer)
        return;
    constexpr size_t TONE = 1100; // samples, as long as the silence behind it
    constexpr size_t HALF_WAVE = 14;
    auto sound = std::make_shared<SoundData>();
    for (size_t i = 0; i < 8 * TONE; i++)
    {
        const int16_t wave = i / HALF_WAVE % 2 == 0 ? 3000 : -3000;
        sound->samples.push_back(i / TONE % 2 == 0 ? wave : int16_t{0});
    }
    g_pMixer->Play(std::move(sound), {}, false);
}

// Pictures of a mission are named after the zone, unless friends look on.
bool SavePicture(const PixelView& picture)
{
    const bool isInZone = g_lpLevel && !g_lpNetwork->IsSessionOpen();
    return PrintScreen(picture, isInZone ? g_lpLevel->Zone().mapName : std::string());
}

// Testers keep pictures of a whole map.
void TakeMapPictures()
{
    const CDirectInput& input = *g_pDirectInput;
    if (!g_lpPlayfield || !input.IsKeyDown(SCAN_LEFT_CTRL))
        return;
    if (input.WasKeyPressed(SCAN_X))
        SavePicture(g_lpPlayfield->Picture());
    if (input.WasKeyPressed(SCAN_K))
        SavePicture(g_lpInGameInterface->m_Overview.Picture());
}

} // namespace

void TakeInput()
{
    CDirectInput& input = *g_pDirectInput;
    input.FlushKeyPresses();
    input.m_nPrevPassMouseX = input.m_nPassMouseX;
    input.m_nPrevPassMouseY = input.m_nPassMouseY;
    input.m_nPassMouseX = input.GetMouseX();
    input.m_nPassMouseY = input.GetMouseY();
    if (g_bDebugKeys)
        TakeMapPictures();
    if (g_nReplayMode != 0)
        return;

    if (input.WasKeyPressed(SCAN_F))
    {
        char text[40];
        std::snprintf(text, sizeof text, "Frame Rate = %u\n", GetPassRate());
        DebugPrint(text);
    }
    const bool control = input.WasKeyPressed(SCAN_LEFT_CTRL) || input.WasKeyPressed(SCAN_RIGHT_CTRL);
    if (control && input.WasKeyPressed(SCAN_P) && SavePicture(SurfaceLock(BACK_BUFFER)))
        Beep();
}
