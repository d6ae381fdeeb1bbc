#include "shell/GameStateMachine.h"

#include "campaign/GameState.h"
#include "campaign/TeamLobby.h"
#include "campaign/TeamSquads.h"
#include "display/DirectDraw.h"
#include "platform/Clock.h"
#include "services/GameFlags.h"
#include "shell/ScreenChange.h"
#include "shell/SessionLink.h"

#include <vector>

// Where players of one session wait for each other.

constexpr uint32_t REQUEST_INTERVAL = 5000;
constexpr uint32_t GAME_STATE_PATIENCE = 60000;

// To the HQ; players of one campaign tell each other first how their squads came back.
void CGameStateMachine::GoHome()
{
    if (m_Session.IsOpen() && IsCampaignGame(m_Session.GetGameType()))
    {
        m_Session.SendSquadRecords();
        ChangeState(STATE_MP_SQUAD_WAIT);
    }
    else if (IsSquadGame(m_Session.GetGameType()) || IsAnotherMapDue())
        ChangeState(STATE_BUILD_HQ);
    else
    {
        ReturnToLobby();
        EnterFrontEnd();
    }
}

// True when nobody is waited for. Players are known by their ids: one who has just come has no number yet.
bool CGameStateMachine::HaveAll(bool (*isAwaited)(const SessionPlayer&))
{
    std::vector<SessionPlayer> awaited = m_Session.GetPlayers();
    std::erase_if(awaited, [isAwaited](const SessionPlayer& player) { return !isAwaited(player); });
    if (awaited.empty())
        return true;
    g_lpDirectDraw->ClearSurface(BACK_BUFFER);
    m_Session.AskToGoOnWithout(awaited);
    return false;
}

void CGameStateMachine::WaitForReadyPlayers()
{
    if (ReturnToFrontEnd(0))
        return;
    if (!HaveAll([](const SessionPlayer& player) { return !player.isReady && !player.isLocal; }))
        return;
    m_Session.TakeSquadSetups();
    ChangeState(STATE_START_MISSION);
}

void CGameStateMachine::WaitForSquads()
{
    if (ReturnToFrontEnd(0) ||
        !HaveAll([](const SessionPlayer& player) { return player.isAwaitedWithSquad; }))
        return;
    if (m_bCampaignEnds)
        return EndCampaign(g_lpGameState->m_bObjectivesLost == 0);
    m_Session.BringSquadsHome();
    ChangeState(STATE_BUILD_HQ);
}

void CGameStateMachine::WaitForGameState()
{
    const uint32_t now = Platform::Milliseconds();
    if (now - m_nWaitStart >= m_nRequests * REQUEST_INTERVAL)
    {
        m_Session.RequestGameState();
        m_nRequests++;
    }
    if (ReturnToFrontEnd(0))
        return;
    if (!m_Session.HasGameState() && now - m_nWaitStart <= GAME_STATE_PATIENCE)
        return;
    if (m_bCampaignEnds)
        return GoHome(); // whoever left now would take his soldiers out of the others' last turns
    AdvanceSkin();
    OpenDebriefing(m_bSkinAdvances);
}
