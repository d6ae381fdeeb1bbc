/*
 * Closes a mission on the screen: darkens the last picture, lays the banner of success or failure
 * over it with its sound, and waits. One mission gets only cleared surfaces instead.
 */
#include "interface/EndBanner.h"

#include "campaign/GameState.h"
#include "campaign/Stages.h"
#include "campaign/TeamGame.h"
#include "devices/SoundEffects.h"
#include "display/DirectDraw.h"
#include "display/Drawing2D.h"
#include "display/FrameBlits.h"
#include "display/ImageFile.h"
#include "services/Pacing.h"

#include <algorithm>
#include <array>
#include <string>

void ShowEndBanner()
{
    const CGameState& game = *g_lpGameState;
    if (game.m_nMission == MISSION_MIND) // a film tells how it ended
    {
        // Both surfaces are cleared, so that a flip can't bring the old picture back.
        g_lpDirectDraw->ClearSurface(PRIMARY_SURFACE);
        g_lpDirectDraw->ClearSurface(BACK_BUFFER);
        return;
    }

    const bool hasWon = HasLocalPlayerWon();
    DarkenRect16(0, 0, g_lpDirectDraw->GetWidth(), g_lpDirectDraw->GetHeight());
    constexpr std::array<const char*, 3> SKIN_ENDINGS = {"", "trns", "brd"};
    // A failed mission with skin 2 loads "missionfailedbrd.spr"; skins beyond 0 to 2 are clamped
    // to the nearest.
    const FramePtr banner = LoadImageFromDir("Data/Graphics/16-Bit/Sprites/Misc/",
        std::string(hasWon ? "missionsuccessful" : "missionfailed") +
            SKIN_ENDINGS.at(std::clamp(game.m_nMissionSkin, 0, 2)) + ".spr");
    constexpr int SUCCESS = 94, FAILURE = 95;
    if (g_pSoundEffects)
        g_pSoundEffects->PlayStreamed(hasWon ? SUCCESS : FAILURE, false);
    constexpr int TOP = 220;
    if (banner)
        BlitFrameToBackBuffer(g_lpDirectDraw->GetWidth() / 2 - banner->Width() / 2, TOP, banner.get());
    // Has to come before the wait, or the banner would stay unseen in the back buffer.
    g_lpDirectDraw->FlipSurface();
    WaitPumping(3000);
}
