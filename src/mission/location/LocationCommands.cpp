/*
 * Carries out the commands that touch the mission as a whole by changing global state: the pause
 * flag, the random seed, the request for the menu, the heading of a gun. Handlers that care who
 * gave the command read it from g_lpNetwork->m_nExecutingPlayer, not from the record, so that has
 * to be set before they run.
 */
#include "mission/location/LocationCommands.h"

#include "campaign/GameState.h"
#include "mission/location/Location.h"
#include "mission/turn/TurnView.h"
#include "mission/weapons/LaidThings.h"
#include "mission/weapons/WorldItems.h"
#include "network/Network.h"
#include "network/Session.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Random.h"

bool IsTeamFight()
{
    return g_lpGameState->IsTeamGame() && g_lpNetwork->IsSessionOpen();
}

void TellOthers(std::string_view deed)
{
    const int player = g_lpNetwork->m_nExecutingPlayer;
    // The giver's own machine stays silent, and so does a game without an open session.
    if (g_lpNetwork->IsSessionOpen() && player != g_lpNetwork->m_nLocalPlayer)
        g_lpNetwork->SendChatText(
            CHAT_SYSTEM_LOCAL, g_lpNetwork->m_pSession->GetPlayerName(player) + std::string(deed));
}

void OpenMenu(const CommandRecord& /*command*/)
{
    if (IsTeamFight())
        return;
    g_lpLocation->m_bMenuAsked = true;
    TellOthers(" has opened the menu.");
}

void RestoreView(const CommandRecord& /*command*/)
{
    if (g_lpLocation->m_lpView && g_lpNetwork->m_nExecutingPlayer == g_lpNetwork->m_nLocalPlayer)
        g_lpLocation->m_lpView->RestoreView();
}

void SetPause(const CommandRecord& command)
{
    const int player = g_lpNetwork->m_nExecutingPlayer;
    if (IsTeamFight() && g_lpNetwork->m_pSession->GetLockstep().GetHost() != player)
        return;
    // Compares with the old flag, so it has to come before the flag is written: a second order to
    // pause tells nobody again.
    const bool isHalt = !g_bPaused && command.operands[0] != 0;
    g_bPaused = command.operands[0] != 0;
    if (isHalt)
        TellOthers(" has halted the fight.");
}

void SetRandomSeed(const CommandRecord& command)
{
    // The low half comes first: operands 2 and 1 give 2 + 65536 = 65538.
    g_nLastPostedSeed = command.operands[0] | uint32_t{command.operands[1]} << 16;
    SeedGameRand(g_nLastPostedSeed);
}

void TurnMissionObject(const CommandRecord& command)
{
    const auto [slot, heading, unused1, unused2] = command.operands;
    if (!IsMountedGun(g_lpSprite->Slot(slot).spriteClass)) // nobody turns other players' soldiers
        return;
    g_lpSprite->SetAngles(slot, heading, 0);
    // The marker keeps the heading too, so sprite and marker agree.
    g_lpWorldItems->m_Markers.SetItemMarkerValue(g_lpWorldItems->FindBySprite(slot), heading);
}
