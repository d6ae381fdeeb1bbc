/*
 * Collects the small steps taken between screens: resetting input, clearing surfaces, setting the
 * mode, handling music and changing the looks. They act on the global devices and can be called
 * singly. The music calls do nothing without CD audio.
 */
#include "shell/ScreenChange.h"

#include "campaign/GameState.h"
#include "devices/CDAudio.h"
#include "devices/DirectInput.h"
#include "display/DirectDraw.h"
#include "network/Network.h"

constexpr int SCREEN_WIDTH = 800;
constexpr int SCREEN_HEIGHT = 600;

void ResetInputFlags(bool chatAllowed)
{
    g_pDirectInput->m_bChatAllowed = chatAllowed;
    g_pDirectInput->m_nChatRequest = 0;
    g_pDirectInput->m_bTextEntry = false;
    if (!g_lpNetwork->IsSessionOpen()) // friends are still to be read
        g_lpNetwork->ClearChatLines();
}

void ClearScreen()
{
    // Both surfaces are cleared, or the next flip could bring the old picture back.
    g_lpDirectDraw->ClearSurface(PRIMARY_SURFACE);
    g_lpDirectDraw->ClearSurface(BACK_BUFFER);
}

void SetScreenMode()
{
    g_lpDirectDraw->SetMode(SCREEN_WIDTH, SCREEN_HEIGHT);
    // The limits are the last pixels, 799 and 599.
    g_pDirectInput->SetMouseLimits(0, 0, SCREEN_WIDTH - 1, SCREEN_HEIGHT - 1);
}

void FadeMusic()
{
    if (g_pCDAudio)
        g_pCDAudio->PlayTrack(255, true, false);
}

void ClearPlaylist()
{
    if (g_pCDAudio)
        g_pCDAudio->ClearPlaylist();
}

bool IsSkinDue(const CGameState& game)
{
    return game.m_bSkinAdvances != 0 && game.m_nMissionSkin < 2;
}

bool AdvanceSkin()
{
    CGameState& game = *g_lpGameState;
    const bool advances = IsSkinDue(game);
    // From skin 0 this loads the graphics of skin 1. At skin 2 nothing advances, yet the request
    // below is still dropped.
    if (advances)
        g_lpNetwork->LoadMessageBoxGraphics(++game.m_nMissionSkin);
    game.m_bSkinAdvances = 0;
    return advances;
}
